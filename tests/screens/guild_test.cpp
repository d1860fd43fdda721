// The guild, with two players on one server.
#include "state/guild/guild.hpp"
#include "../sample/visitor.hpp"
#include "battle/hud/monster_hp_bar.hpp"
#include "core/game_connection.hpp"
#include "engine/ui/input_field.hpp"
#include "guest.hpp"
#include "scenes/battle/battle_scene.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/guild/guild_missions.hpp"
#include "state/party/parties.hpp"
#include "tables/constants.hpp"
#include "ui/menu/menu_button.hpp"

using namespace Defines;

namespace {

// Plays a guild through the client's windows while a second player acts on the same server by
// direct requests. The fixture signs both in; a test then either lets the guest found the guild
// with Una as its member, or lets Una found one that he joins. Buttons are pressed by member path
// inside the window that popup points at, so Sees has to succeed for a window before its buttons
// are pressed. What the client holds about the guild, read through Mine, is compared with what the
// server answers Una.
UserGuildData& Mine() { return *ZKUserInfo::my.guildData; }

// Adds the second player to Guest. As a member of the derived fixture, una is destroyed before the
// World of the base, on whose server she was built.
struct InAGuild : Guest {
  std::unique_ptr<Visitor> una;
  std::int64_t unaID = 0;

  // Set in the constructor, which runs before SetUp, so the flag stands before the guest boots and
  // signs in.
  InAGuild() { world.server.game.rich = true; }
  void SetUp() override {
    Guest::SetUp();
    una = std::make_unique<Visitor>(world.server);
    // Her number is kept because requests about her, such as an appointment or an expulsion, name
    // the account and not the nickname.
    unaID = una->SignIn("Una")->AccountID;
  }
  // Founds it, and lets the other player in.
  void Found(const std::string& intro = "") {
    // Open makes the list the place where the next members are looked up. The ASSERTs here leave
    // this helper by a plain return, which is why it has to be void.
    Open(EPOPUP_TYPE::PopupGuildList);
    Click("createBtn");
    Part<InputField>("guildNameInputField").text.Set("Lanterns");
    Part<InputField>("guildDescInputField").text.Set(intro);
    // The form has a createBtn of its own. Find takes the first match by name, so the path through
    // guildCreateObj is what tells it from the one pressed above.
    Click("guildCreateObj/createBtn");
    // Sees waits for the question and moves popup to it; without that, ConfirmBtn would be looked
    // for in the list.
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
    Click("ConfirmBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuild));
    // Una searches by the beginning of the name, "Lant" for "Lanterns". Exactly one match is
    // required before its first entry is used for joining.
    auto found = una->Ask("FindGuildInfo", {{"strGuildName", "Lant"}})["guildInfo"];
    ASSERT_EQ(found.size(), 1u);
    // The answer to joining lists the members: the founder and Una make 2.
    EXPECT_EQ(una->Ask("JoinGuild", {{"guildUID", found[0]["guildUID"]}})["guildMembers"].size(), 2u);
  }
  // Una is the founder here and the guest stays outside. With freeJoin he gets in by JoinGuildReq,
  // with Admission he applies and waits for her approval. Returns the guild's UID for those
  // requests.
  std::int64_t UnaFounds(GuildJoinType lets) {
    return una->Ask("CreateGuild", {{"guildName", "Stones"}, {"guildIntro", ""}, {"joinType", int(lets)}, {"logo", 1},
                                    {"back", 1}, {"color", 1}, {"backColor", 1}})["guild"]["guildUID"];
  }
  // Shows the guild as the server knows it now. Tests call it after others have joined or applied,
  // so that the window starts from a new answer.
  void OpenGuild() {
    Stack().CloseAllPopupBox();
    // Runs int(0.2 * 20 + 1) = 5 frames of 0.05 seconds between the closing and the request.
    Pass();
    // The window comes up through the answer to this request, hence the waiting with Sees and not
    // a call of Open.
    Managers::Server().Send(GetMyGuildInfoReq());
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuild));
    Pass(3);  // the mark has shown itself
  }
};

}  // namespace

TEST_F(InAGuild, IsToldEachDayThatHeMayDonate) {
  Found();
  Stack().CloseAllPopupBox();                            // he is at home
  // The count is raised to its maximum in the client's own record, which spares the test the
  // donations themselves.
  Mine().myGuilmemberInfo->donationCount = int(DataManager::GetConstValue(ConstDefType::GuildDonationCountMax));
  EXPECT_FALSE(GuildDonationWaits());
  // A whole day further on, the date has changed whatever the hour was at the start, so the result
  // doesn't depend on when the test runs.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  EXPECT_TRUE(Happens(GuildDonationWaits));
}

TEST_F(InAGuild, IsFoundedSharedHandedOverAndLeft) {
  Found("We walk by night.\nBring a light.");
  // The line break has to survive the way from the input field to the stored introduction.
  EXPECT_EQ(Mine().guildInfo->guildIntro, "We walk by night.\nBring a light.");
  // Asks for the guild anew, so that the member list holds the guest's own entry before its power
  // is compared.
  OpenGuild();
  EXPECT_EQ(Mine().GetGuildMemberAccountInfo(ZKUserInfo::GetAccountID())->TotalBattlePoint,
            ZKUserInfo::GetPartyBattlePoint(PartyType::AFKTraning));  // others see the power that he sees

  // Noted before the donation, because the test wants to see growth and doesn't fix the amount.
  auto before = Mine().guildInfo->guildExp;
  Click("donationToggle");
  // The parent "normal" picks one kind of donation; a bare donationBtn would be the first one
  // found.
  Click("normal/donationBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDonationResult));
  EXPECT_GT(Mine().guildInfo->guildExp, before);
  EXPECT_EQ(Mine().myGuilmemberInfo->donationCount, 1);
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGuildDonationResult);
  // popup still points at the result that was just closed. Sees sets it back to the guild window,
  // or the next Click would find nothing there.
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuild));
  Click("missionToggle");
  // The first clearBtn in the list is pressed, and typeClearCnt1 going to 1 shows that this
  // mission was counted.
  Click("scrollView/clearBtn");  // everybody has come today
  EXPECT_TRUE(Happens([] { return Mine().myGuilmemberInfo->typeClearCnt1 == 1; }));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuild));

  Click("mainToggle");
  Part<InputField>("guildMessageInput").text.Set("Who is there?");
  Click("sendBtn");
  // The emptied field is the sign that the message has gone out; Una asks for the board after
  // that.
  ASSERT_TRUE(Happens([this] { return Part<InputField>("guildMessageInput").text->empty(); }));
  // Una reads the board from its beginning, and the guest's words have to be the last entry.
  auto posts = una->Ask("GetGuildBoardList", {{"lastBoardUID", 0}})["boards"];
  EXPECT_EQ(posts.back()["boardMessage"], "Who is there?");
  una->Ask("AddGuildBoard", {{"lastBoardUID", 0}, {"strBoard", "I am."}});
  Click("reflashBtn");
  // Una's reply gets into the client's list through the reload button. The global ::Text is named
  // in full because Guest::Text, which takes a number, would hide it inside the fixture.
  EXPECT_TRUE(Happens([] { return Has(Mine().guildBoardInfos, &GuildBoardInfo::boardMessage, ::Text("I am.")); }));

  Click("guildOpenLetterBtn");
  // The back key has to put away the letter field alone; the guild window stays, as its button is
  // pressed again right after.
  BackKey::Press();
  EXPECT_FALSE(Find("guildLetterInput"));
  Pass(1);
  Click("guildOpenLetterBtn");
  // The letter has a line break and an @. The break is shown as a space in the mail further down,
  // and the @ stays.
  Part<InputField>("guildLetterInput").text.Set("Bring lamps\n@ dawn");
  Click("guildLetterSendBtn");
  // Looks into the server's own record of Una, so the letter is proved to have been delivered and
  // not just sent.
  EXPECT_TRUE(Happens([this] {
    return Has(world.server.players.Find(unaID)->All<PostData>(), &PostData::postType, UserPostType::GuildMessage);
  }));
  Managers::Server().Send(PostListReq());
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  Click("menu3");
  // The reference is kept over the taps, since the same list is asked for its scroll position at
  // the end.
  auto& letters = Part<ScrollView>("postScrollView");
  letters.movement = ScrollMovement::Free;                   // a single one would fit
  // Moves the list away from its resting place by 20, so that a rebuilt list that jumps back to
  // the start would be noticed.
  letters.MoveContent({0, 20});
  Pass();
  // Two taps follow quickly, with int(0.1 * 20 + 1) = 3 frames between them. The letter must still
  // open normally, without a PopupConfirm over it.
  Part("postScrollView/rowBtn").Click();
  Pass(0.1);
  Click("postScrollView/rowBtn");
  EXPECT_EQ(Words("descText"), "Bring lamps @ dawn");
  Pass(1);
  // Reading a letter must leave the list where the reader had scrolled it.
  EXPECT_EQ(letters.content->AnchoredPosition(), Vec2(0, 20));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConfirm));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupPost);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuild));

  // The last argument is the error that Una expects: while she is a plain member, the notice isn't
  // hers to change.
  una->Ask("ChangeGuildNotice", {{"guildNotice", "Mine now"}}, Errors::E_ChangeGuildNotice_NotManager);
  Managers::Server().Send(AppointmentGuildMasterReq(unaID));
  // The client has to learn that it lost its rank before the missing letter button means anything.
  ASSERT_TRUE(Happens([] { return !Mine().IsGuildMaster(); }));
  EXPECT_FALSE(Find("guildOpenLetterBtn"));
  // The same request that was refused above now goes through, and its answer names Una as master.
  EXPECT_EQ(una->Ask("ChangeGuildNotice", {{"guildNotice", "Mine now"}})["changeGuildInfo"]["masterUID"], unaID);

  // The guest's letter went out a short while ago, so the new master's first one is already too
  // soon.
  una->Ask("AddGuildBoard", {{"boardType", int(GuildBoardType::GuildPostMessage)}, {"strBoard", "Again"}},
           Errors::E_AddGuildBoard_MessagesFrequent);

  Click("guildmanageBtn");
  Click("guildLeaveBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  // Both have to hold at once: the record is cleared and the window is gone. For Una, one member
  // is left.
  ASSERT_TRUE(Happens([] { return Mine().myGuilmemberInfo->guildUID == 0 && !IsOpen(EPOPUP_TYPE::PopupGuild); }));
  EXPECT_EQ(una->Ask("GetMyGuildInfo")["members"].size(), 1u);
}

TEST_F(InAGuild, StaysInTheReadersLanguageWhenHeLooksAgain) {
  // Set before the guild is founded and the texts arrive; the translations expected below are
  // French.
  setenv("LC_ALL", "fr_FR.UTF-8", 1);
  Found();
  Managers::Server().Send(ChangeGuildNoticeReq("Hello friend"));
  ASSERT_TRUE(Happens([&] { return Words("GuildNotice") == "Hello friend"; }));
  // Posts as Una and then runs three seconds. The guest sees the message after the next press of
  // reflashBtn.
  auto say = [this](const char* text) {
    una->Ask("AddGuildBoard", {{"boardType", int(GuildBoardType::Message)}, {"strBoard", text}});
    Pass(3);
  };
  say("Hello friend");
  Click("reflashBtn");
  ASSERT_TRUE(Happens([&] { return Find("scrollView/translationButton"); }));
  // The two buttons share a name: the one under mainObj belongs to the notice, the one under
  // scrollView to the message.
  Click("mainObj/translationButton");
  Click("scrollView/translationButton");
  // Words throws if nobody sees the label, so Find is asked first and && stops there while the
  // translation is still missing.
  auto translated = [&] {
    return Words("GuildNotice") == "bonjour ami" && Find("scrollView/transMessage") &&
           Words("scrollView/transMessage") == "bonjour ami";
  };
  ASSERT_TRUE(Happens(translated));
  // A further message makes the list load again, and what was translated before has to remain so.
  say("Who comes along?");
  Click("reflashBtn");
  Pass(1);
  EXPECT_TRUE(translated());
  // The variable belongs to the whole process, so it is taken back for the tests that follow.
  unsetenv("LC_ALL");
}

// Signing in tells of the guild, but not who is in it.
TEST_F(InAGuild, IsSeenAsItIsAfterALostAnswer) {
  Found();
  OpenGuild();
  // Breaks all connections at the moment one of the two requests arrives. The client gets no
  // answer to it and has to find out the result once it is connected again.
  auto cuts = world.server.game.asked.Subscribe([this](auto& name, auto&) {
    if (name == "ExpulsionGuildMemberReq" || name == "WithdrawalGuildMemberReq") world.server.game.CutAll();
  });
  auto members = [this] { return Words("guildInfo/guildMemberCountText"); };
  auto before = members();
  Managers::Server().Send(ExpulsionGuildMemberReq(unaID));
  // The label is compared as a text, so the test doesn't depend on how the count is worded.
  EXPECT_TRUE(Happens([&] { return members() != before; })) << before;
  Pass(1);
  Managers::Server().Send(WithdrawalGuildMemberReq());
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupGuild); }));
}

TEST_F(InAGuild, TakesNoLetterOfSomebodyElseForOnesOwn) {
  Found();
  Managers::Server().Send(AppointmentGuildMasterReq(unaID));
  ASSERT_TRUE(Happens([] { return !Mine().IsGuildMaster(); }));
  // The check at the end asks whether a notice is open, whoever caused it. These five seconds let
  // earlier ones pass.
  Pass(5);
  una->Ask("AddGuildBoard", {{"boardType", int(GuildBoardType::GuildPostMessage)}, {"strBoard", "Bring lamps"}});
  // Sending a message of his own makes the guest's board take in what is new, Una's letter among
  // it.
  Part<InputField>("guildMessageInput").text.Set("Who is there?");
  Click("sendBtn");
  EXPECT_TRUE(Happens([this] { return Part<InputField>("guildMessageInput").text->empty(); }));
  // A notice would need some frames to appear, so its absence is checked a second later.
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupPush));  // that a letter was sent
}

TEST_F(InAGuild, TakesWhomItChooses) {
  // With Admission the guest can't simply join; he has to apply and be approved.
  auto guildUID = UnaFounds(GuildJoinType::Admission);
  Open(EPOPUP_TYPE::PopupGuildList);
  Managers::Server().Send(GetMyGuildInfoReq());               // he has tapped twice
  Click("recommandBtn");
  ASSERT_TRUE(
      Happens([] { return Mine().FindGuild.size() == 3; }));  // with those of the people who live there
  Pass(1);
  // The request sent above while he had no guild must not have put a second window over the list.
  EXPECT_EQ(Stack().GetCountActivePopupbox(), 1u);
  Part<InputField>("findGuildNameInput").text.Set("Stones");
  Click("findBtn");
  ASSERT_TRUE(Happens([] { return Mine().FindGuild.size() == 1; }));
  // The row is reached through its mark: Find gives the guildMark node, and the button sits on its
  // parent.
  Find("guildRecommandListObj/scrollView/guildMark")->Parent()->Get<Button>()->Click();
  ASSERT_TRUE(Happens([this] { return Find("guildinfoUI/applyBtn"); }));
  Click("guildinfoUI/applyBtn");
  ASSERT_TRUE(Happens([] { return Mine().applyGuildInfos.size() == 1; }));
  auto me = ZKUserInfo::GetAccountID();
  EXPECT_EQ(una->Ask("GetApplyGuildMember")["applyInfos"][0]["AccountID"], me);
  una->Ask("ApprovalGuildMember", {{"accountID", me}});
  Mine().applyGuildInfos = List<Ref<ApplyGuildInfo>>::Empty();            // he applied before he signed in
  Stack().CloseAllPopupBox();
  Pass();
  // The way into the guild is looked up in the scene, since no popup is open after
  // CloseAllPopupBox and popup has nothing to search.
  for (auto* menu : Scene::FindAll<MenuButton>())
    if (menu->node().name == "IngameGuildBtn") menu->button->Click();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuild));
  Click("guildDungeonBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI));
  EXPECT_EQ(Mine().guildInfo->guildUID, guildUID);
  // An entry is put into the guild's chat by hand, so that the list can be seen to be emptied
  // after the expulsion.
  ZKUserInfo::my.guildCustomChatList.push_back(New<CustomChatMessageAccountInfo>());
  // The client isn't asked here: it still shows the guild and the dungeon, and learns of the
  // expulsion from the requests below.
  una->Ask("ExpulsionGuildMember", {{"accountID", me}});
  Managers::Server().Send(GetGuildDungeonDataReq());                      // as its lobby does now and then
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI); }));
  // The refused dungeon request closed the upper window; the refused donation has to close the
  // guild itself.
  Managers::Server().Send(GuildDonationReq(GuildDonationType::Normal));
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupGuild); }));  // nothing is left to be seen
  EXPECT_EQ(Mine().guildInfo->guildUID, 0);                               // nor named elsewhere
  EXPECT_TRUE(ZKUserInfo::my.guildCustomChatList.empty());
  EXPECT_TRUE(Mine().guildBoardInfos.empty());
}

// Several may decide about who applies.
TEST_F(InAGuild, ListsNobodyWhomAnotherOneHasLetIn) {
  Found();
  // Una needs a rank that lets her approve, and the guild must ask for applications, or Ivo would
  // have nothing to wait for.
  Managers::Server().Send(ChangeGuildMemberReq(unaID, GuildMemberType::subMaster));
  Managers::Server().Send(ChangeGuildInfoReq(GuildJoinType::Admission, "", 0));
  ASSERT_TRUE(Happens([] { return Mine().guildInfo->joinType == GuildJoinType::Admission; }));
  Visitor ivo(world.server);
  auto ivoID = ivo.SignIn("Ivo")->AccountID;
  ivo.Ask("ApplyGuild", {{"guildUID", Mine().guildInfo->guildUID}});
  OpenGuild();
  Click("guildMemberToggle");
  Click("applicantBtn");
  ASSERT_TRUE(Happens([this] { return Find("memberApplyBtn"); }));
  // Una approves first, while the guest's window still offers the button. His own press then comes
  // too late, and the row has to go all the same.
  una->Ask("ApprovalGuildMember", {{"accountID", ivoID}});
  Click("memberApplyBtn");
  EXPECT_TRUE(Happens([this] { return !Find("memberApplyBtn"); }));
}

// The list may be sorted anew behind the question.
TEST_F(InAGuild, SendsAwayTheOneWhoWasAskedAbout) {
  Found();
  Visitor ivo(world.server);
  auto ivoID = ivo.SignIn("Ivo")->AccountID;
  ivo.Ask("JoinGuild", {{"guildUID", Mine().guildInfo->guildUID}});
  OpenGuild();
  Click("guildMemberToggle");
  // Click would reach just the first button of this name, so they are gathered in the order of the
  // rows. Returning true keeps the walk going.
  std::vector<Button*> sendAway;
  popup->Walk(Hidden::Skip, [&](Node& node) {
    if (node.name == "memberExpulsionBtn") sendAway.push_back(node.Get<Button>());
    return true;
  });
  ASSERT_EQ(sendAway.size(), 3u);
  sendAway[1]->Click();                                       // Una's
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  // Ivo is set to one rank and then to another, which can move the rows while the question about
  // Una stays open.
  for (auto rank : {GuildMemberType::memeber, GuildMemberType::subMaster}) {
    Managers::Server().Send(ChangeGuildMemberReq(ivoID, rank));
    Pass(1);
  }
  Click("OkBtn");
  // Two members are left and Ivo is one of them, so it was Una who went, as asked.
  EXPECT_TRUE(Happens([] { return Mine().guildMemberInfos.size() == 2; }));
  EXPECT_TRUE(Mine().GetGuildMemberAccountInfo(ivoID));
}

// Each window may be open then, and each request is refused in its own way.
TEST_F(InAGuild, IsClosedToWhomItHasSentAwayWhateverHeDoesThere) {
  auto guild = UnaFounds(GuildJoinType::freeJoin);
  auto me = ZKUserInfo::GetAccountID();
  // A round presses opens, waits for the window over, and presses the button named in presses
  // there. Where over is left out, that button is in the guild window itself.
  struct Case {
    const char *opens, *presses;
    EPOPUP_TYPE over = EPOPUP_TYPE::PopupGuild;
  };
  for (auto& [opens, presses, over] : {Case{"mainToggle", "sendBtn"},
                                       {"mainToggle", "reflashBtn"},
                                       {"guildMemberToggle", "applicantBtn"},
                                       {"guildmanageBtn", "guildLeaveBtn"},
                                       {"noticeChangeBtn", "OkBtn", EPOPUP_TYPE::PopupGuildNoticeChange},
                                       {"guildDungeonBtn", "updateBtn", EPOPUP_TYPE::PopupGuildDungeonBossSelectUI},
                                       {"guildDungeonBtn", "guildBattleLogBtn",
                                        EPOPUP_TYPE::PopupGuildDungeonBossSelectUI}}) {
    // The round before ended with his expulsion, so he joins again and is given the rank anew.
    Managers::Server().Send(JoinGuildReq(guild));
    Pass(1);
    una->Ask("ChangeGuildMember", {{"accountID", me}, {"memberType", int(GuildMemberType::subMaster)}});
    OpenGuild();
    Click(opens);
    ASSERT_TRUE(Sees(over));
    Pass(8);                                                  // the bosses have shown themselves
    // Fills whichever input the window has, so that a press on sendBtn or OkBtn has something to
    // send.
    for (auto* words : {"guildMessageInput", "guildDescInput"})
      if (Find(words)) Part<InputField>(words).text.Set("Who is there?");
    una->Ask("ExpulsionGuildMember", {{"accountID", me}});
    Click(presses);
    // Leaving asks a question first. IsOpen comes before Sees so that the other rounds don't wait
    // for a question that never comes.
    if (IsOpen(EPOPUP_TYPE::PopupYesNo) && Sees(EPOPUP_TYPE::PopupYesNo)) Click("OkBtn");
    // The count of 1 together with the open PopupConfirm means that the guild, the dungeon and the
    // other windows are all closed.
    EXPECT_TRUE(Happens([] { return Stack().GetCountActivePopupbox() == 1 && IsOpen(EPOPUP_TYPE::PopupConfirm); }))
        << presses;                                           // that he doesn't belong to it any more
    EXPECT_EQ(Mine().guildInfo->guildUID, 0) << presses;
  }
}

TEST_F(InAGuild, BeatsItsBossesTogether) {
  Found();
  OpenGuild();
  Click("guildDungeonBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI));
  ASSERT_TRUE(Happens([this] { return Find("guardBoss1/joinBtn"); }));
  Pass(5);
  Click("mainBoss/joinBtn");
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGuildDungeonSelectParty));  // the guards come first
  Click("guardBoss1/joinBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonSelectParty));
  // A copy of the story party is made and given the dungeon's party number; changing the original
  // would renumber the story party.
  auto party = New<Party>(*ZKUserInfo::GetPartyInfo(PartyType::Story));
  party->PartyID = Mine().GetGuildDungeonParty().first;
  Managers::Server().Send(SetPartyReq(party));
  ASSERT_TRUE(Happens([&] { return bool(ZKUserInfo::GetPartyInfo(party->PartyID)); }));
  Click("party1/partyBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonEntrance));
  // Writes the damage into the client's record and fires the event of an arrived answer, so the
  // window refreshes without a request.
  auto told = [](std::int64_t damage) {           // that others have fought him meanwhile
    Mine().guildDungeonDealData->totalMiddleBossDeal1 = damage;
    Managers::Server().Events().OnGetGuildDungeonDataAck.Fire(Errors::S_OK, false);
  };
  // With the largest possible number no health can be left, so the fight can't be started; with 0
  // it can again.
  told(std::numeric_limits<std::int64_t>::max());
  EXPECT_FALSE(Part("startBtn").interactable);
  told(0);
  Click("startBtn");
  ASSERT_TRUE(Reaches("GuildBossLocalBase"));
  BossBattleInfo* fight = nullptr;
  // The assignment inside the condition is meant: it stores the pointer and, being null until the
  // fight exists, also tells Happens whether to go on waiting.
  ASSERT_TRUE(Happens([&] { return fight = Scene::FindFirst<BossBattleInfo>(); }));
  // The clock of the fight must be running before the boss is killed, or there would be no fight
  // to end.
  ASSERT_TRUE(Happens([&] { return fight->scoreDungeonData.currentTime > 0; }));
  auto* bar = Scene::FindFirst<MonsterHpBarUI>();
  ASSERT_TRUE(bar);
  EXPECT_EQ(bar->monsterName->text()->text.Get(), "Guard");
  fight->CheatKill();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonResult));
  Click("confirm");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonResultSelect));
  Click("recordBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI));
  auto boss = DataManager::GetGuildDungeonBossInfo(Mine().GetGuildDungeonType(), GuildBoss::GuardBoss1, 1);
  // Killing the guard has to be recorded as damage of exactly its full health at level 1.
  EXPECT_EQ(Mine().GetGuildDungeonBossDeal(GuildBoss::GuardBoss1), boss->maxHP);
  ASSERT_TRUE(Happens([this] { return Find("guardBoss1/lockBtn"); }));
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonClear));  // what the guard leaves
  EXPECT_EQ(Mine().GetGuildDungeonPlayCount(), 1);
  Stack().End(*Stack().GetActivePopupBox(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI));  // the season is over
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

// The dungeon's lobby would tell it again.
TEST_F(InAGuild, ReadsOnceThatItSentHimAwayDuringItsFight) {
  auto guild = UnaFounds(GuildJoinType::freeJoin);
  Managers::Server().Send(JoinGuildReq(guild));
  // The dungeon's data has to be there before GetGuildDungeonParty is read below.
  Managers::Server().Send(GetGuildDungeonDataReq());
  Pass(1);
  auto party = New<Party>(*ZKUserInfo::GetPartyInfo(PartyType::Story));
  party->PartyID = Mine().GetGuildDungeonParty().first;
  Managers::Server().Send(SetPartyReq(party));
  // The fight is started by request, without the selection windows, since the test is about how it
  // ends.
  Managers::Server().Send(StartGuildDungeonReq(GuildBoss::GuardBoss1, party->PartyID, 1));
  BossBattleInfo* fight = nullptr;
  ASSERT_TRUE(Happens([&] { return fight = Scene::FindFirst<BossBattleInfo>(); }));
  ASSERT_TRUE(Happens([&] { return fight->scoreDungeonData.currentTime > 0; }));
  // He is sent away while the fight runs, so its result is reported by somebody who is no longer a
  // member.
  una->Ask("ExpulsionGuildMember", {{"accountID", ZKUserInfo::GetAccountID()}});
  fight->CheatKill();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonResult));
  Click("confirm");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonResultSelect));
  Click("recordBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
  Click("ConfirmBtn");
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  // Five more seconds at home give a second message the time to show itself.
  Pass(5);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConfirm));
}

TEST_F(InAGuild, TellsWhoFoughtAlsoToThoseWhoHaveNotLookedAtItsMembers) {
  // Founding by request leaves the guild window closed, so the client hasn't been shown the
  // members when the battle log asks for a name.
  Managers::Server().Send(CreateGuildReq(GuildJoinType::freeJoin, "Lanterns", "", 0, 1, 1, 1, 1));
  ASSERT_TRUE(Happens([] { return Mine().guildInfo->guildUID > 0; }));
  Open(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI);          // a mission may lead there
  Pass(10);
  Click("guildBattleLogBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGuildDungeonBattleLog));
  EXPECT_TRUE(Find("scrollView/nickNameText"));
}

TEST_F(InAGuild, MeetsTheBossesOfANewSeasonInTheOpenDungeon) {
  Managers::Server().Send(CreateGuildReq(GuildJoinType::freeJoin, "Lanterns", "", 0, 1, 1, 1, 1));
  ASSERT_TRUE(Happens([] { return Mine().guildInfo->guildUID > 0; }));
  Open(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI);
  Pass(10);
  // The name of the boss now, to be compared with that of the next season; a week further on it
  // has to differ.
  auto before = Words("mainBoss/bossNameText");
  auto now = Clock::Utc();
  Clock::SetUtc(now + TimeSpan::Days(7));
  Click("updateBtn");                                        // who looks again hears of it before its time is asked for
  EXPECT_TRUE(Happens([&] { return Words("mainBoss/bossNameText") != before; }));
  Clock::SetUtc(now);
}
