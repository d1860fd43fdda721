// Options, friends, mail and rankings, against the sample world's server.
#include "../sample/visitor.hpp"
#include "core/game_server_events.hpp"
#include "core/option.hpp"
#include "core/translation.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/scroll.hpp"
#include "guest.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "net/auth/auth_manager.hpp"
#include "state/adverts.hpp"
#include "state/change_set.hpp"
#include "state/items/items.hpp"
#include "state/options.hpp"
#include "state/shop/shop.hpp"
#include "state/social/friends.hpp"
#include "state/social/posts.hpp"
#include "ui/widgets/drop_down.hpp"

using namespace Defines;

namespace {

// Plays the client against a sample server and checks both ends: what the popups show and the
// managers hold, and what the server's records and its stream of asked requests contain. Options
// adds helpers that read an option from either store, and that cut the line and wait for the next
// sign-in. The other tests build on Guest directly. A test usually opens a popup, clicks in it,
// and waits with Happens or Sees for the answer before it compares. Faults are set up through the
// server's fields, such as refuse, ignore and CutAll, ahead of the step that must survive them.
struct Options : Guest {
  static std::int64_t Here(GamePlayOption group, int index) {
    return Managers::Option().GetGamePlayOption(group, index);
  }
  // Reads ZKUserInfo rather than the option manager. An unsaved change therefore shows in Here but
  // not yet in OnServer, and the tests compare the two to tell applied from saved.
  static std::int64_t OnServer(GamePlayOption group, int index) { return ZKUserInfo::GetOptionData(group, index); }
  bool Closes() { return Happens([] { return !IsOpen(EPOPUP_TYPE::PopupOption); }); }
  void LoseTheLine() {                             // until he is signed in again
    bool again = false;
    // Listens before the line is cut, so that a quick sign-in can't slip by unheard. The handler
    // writes to a local by reference, which is why the subscription ends before the helper
    // returns.
    auto listening = GameServerEvents::OnSignUserAck.Subscribe([&] { again = true; });
    world.server.game.CutAll();
    ASSERT_TRUE(Happens([&] { return again; }));
    listening.End();
    Pass();
  }
};

// It has asked the player, who agreed.
struct AskingAdverts final : AdvertService {
  // One flag plays three parts: the answer to Consent, whether he was Asked, and the trace of
  // ForgetConsent. A test that sees it turn false knows the button got through to the service.
  bool agreed = true;
  Task<bool> Consent() override { co_return agreed; }
  Task<> Start() override { co_return; }
  Task<Showing> Show(AdvertisingType) override { co_return Showing(); }
  bool Asked() const override { return agreed; }
  void ForgetConsent() override { agreed = false; }
};

}  // namespace

// The reset button depends on whether the advert service has asked for consent. It is looked for
// first with the usual manager, where it must be missing, then with one whose service reports that
// it has asked.
TEST_F(Options, ConsentToAdvertsCanBeTakenBackWhereItWasAskedFor) {
  Open(EPOPUP_TYPE::PopupOption);
  Click("menu5");
  EXPECT_FALSE(Find("GdprResetBtn"));
  Stack().CloseAllPopupBox();
  Pass();
  AskingAdverts service;
  MobileAdsManager adverts(service);
  // Remembered because the replacement lives on this test's stack. It has to be put back before
  // the test ends, or the registry would be left pointing at a destroyed manager.
  auto& usual = Managers::MobileAds();
  Managers::Set<MobileAdsManager>(&adverts);
  adverts.Init();
  Pass();
  Open(EPOPUP_TYPE::PopupOption);
  Click("menu5");
  Click("GdprResetBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  EXPECT_TRUE(Happens([&] { return !service.agreed; }));
  Stack().CloseAllPopupBox();
  Pass();
  Managers::Set<MobileAdsManager>(&usual);
}

// Three rounds with the same toggle: changed and cancelled, changed and saved, then saved without
// a change. A change takes effect at once, so cancelling has to restore the old value and not
// merely close the window.
TEST_F(Options, AreKeptWhenSavedAndTakenBackOtherwise) {
  constexpr auto Shake = int(InGame::CameraShake);
  auto before = OnServer(GamePlayOption::InGame, Shake);
  Open(EPOPUP_TYPE::PopupOption);
  // The rows share the names of their toggles, so the right one is found by the text of its label.
  // It is looked up anew on each call because the popup is closed and opened again between the
  // rounds.
  auto shake = [this]() -> Node& {  // its row
    for (auto* label : popup->GetAllInChildren<Label>())
      if (label->text == Text(917011)) return *label->node().Parent();
    throw std::runtime_error("no such option");
  };
  auto set = [&](const char* to) { shake().Find(to)->Get<Toggle>()->Click(); };
  // Picks the side that isn't set now, so the click is a real change whatever the option started
  // as. From 0 the right toggle makes it 1, from 1 the left one makes it 0, and both are 1 -
  // before.
  auto other = before == 0 ? "rightToggle" : "leftToggle";
  set(other);
  EXPECT_EQ(Here(GamePlayOption::InGame, Shake), 1 - before);  // applied at once
  EXPECT_TRUE(Managers::Option().IsModify());
  Click("cancleBtn");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(Here(GamePlayOption::InGame, Shake), before);

  int saved = 0;
  auto counting = world.server.game.asked.Subscribe([&](auto& name, auto&) { saved += name == "SaveOptionDataReq"; });
  Open(EPOPUP_TYPE::PopupOption);
  set(other);
  Click("saveBtn");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(OnServer(GamePlayOption::InGame, Shake), 1 - before);
  EXPECT_EQ(Here(GamePlayOption::InGame, Shake), 1 - before);
  EXPECT_FALSE(Managers::Option().IsModify());
  Open(EPOPUP_TYPE::PopupOption);                             // nothing was changed: nothing is sent
  Click("saveBtn");
  ASSERT_TRUE(Closes());
  // The save button was clicked twice, but only the first time with something changed, so one
  // request is right. A count of 2 would mean that an untouched window still writes to the server.
  EXPECT_EQ(saved, 1);
  counting.End();
}

// The slider is moved but not saved when the line breaks. Signing in again must not overwrite the
// pending 12 with the server's older value, and the window, still open, must be able to save it
// afterwards.
TEST_F(Options, WhatWasSetBeforeTheLineBrokeCanStillBeSaved) {
  Open(EPOPUP_TYPE::PopupOption);
  Click("menu3");
  Part<Slider>("pages3/optionSlider").value.Set(12);
  LoseTheLine();
  EXPECT_EQ(Here(GamePlayOption::Sound, int(Sound::BGM)), 12);
  Click("saveBtn");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(OnServer(GamePlayOption::Sound, int(Sound::BGM)), 12);
}

TEST_F(Options, TheServersValuesCountAndItIsToldWhatItLacks) {
  // Works on a copy, so the manager's own record stays as it was and the difference is there to be
  // noticed when the copy is handed in as the server's data.
  auto theirs =
      New<ClientOptionData>(*::Find(Managers::Option().All(), &ClientOptionData::optionType, GamePlayOption::Sound));
  auto music = Here(GamePlayOption::Sound, int(Sound::BGM));
  // The two fields stand for the two cases. The -1 counts as no value, so the music keeps what it
  // had and the client sends its options to fill the gap. The 33 is a real value and replaces the
  // one for the voice.
  theirs->optionValue2 = -1;
  theirs->optionValue4 = 33;
  bool told = false;
  auto listening = world.server.game.asked.Subscribe([&](auto& name, auto&) { told |= name == "SaveOptionDataReq"; });
  Managers::Option().SetGamePlayOptionByServerData({theirs});
  EXPECT_EQ(Here(GamePlayOption::Sound, int(Sound::BGM)), music);
  EXPECT_EQ(Here(GamePlayOption::Sound, int(Sound::Voice)), 33);
  EXPECT_TRUE(Happens([&] { return told; }));
  listening.End();
}

TEST_F(Options, TheLanguageOfAnotherDeviceIsNoneOfThisOne) {
  // Changes a copy and puts it into the server's records in place of the one with the same
  // optionType. The client learns of it only through the sign-in that LoseTheLine waits for.
  auto theirs =
      New<ClientOptionData>(*::Find(Managers::Option().All(), &ClientOptionData::optionType, GamePlayOption::InGame));
  theirs->optionValue5 = int(Defines::SystemLanguage::French);
  Replace(world.server.players.Find(ZKUserInfo::GetAccountID())->data->optionDatas, theirs,
          &ClientOptionData::optionType);
  LoseTheLine();
  EXPECT_EQ(Here(GamePlayOption::InGame, int(InGame::Language)), int(Defines::SystemLanguage::French));
  Open(EPOPUP_TYPE::PopupOption);
  Click("menu3");
  Part<Slider>("pages3/optionSlider").value.Set(12);
  LoseTheLine();
  // The language that came from the server must not count as one chosen here. A chosen one makes
  // saving ask through PopupYesNo, as in AnotherLanguageComesWithTheHub, and then the window would
  // not simply close.
  Click("saveBtn");
  EXPECT_TRUE(Closes());
  EXPECT_EQ(OnServer(GamePlayOption::Sound, int(Sound::BGM)), 12);
}

TEST_F(Options, ARefusedSaveLeavesThemOpen) {
  // Requests named in this map are answered with the given error. The refusal has to reach the
  // player as a message, while the options window stays with his 12 still applied, so that he can
  // try again or cancel.
  world.server.game.refuse["SaveOptionDataReq"] = Errors::E_Client_Unknown;
  Open(EPOPUP_TYPE::PopupOption);
  Click("menu3");
  auto& music = Part<Slider>("pages3/optionSlider");
  auto before = OnServer(GamePlayOption::Sound, int(Sound::BGM));
  music.value.Set(12);
  Click("saveBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupConfirm);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOption));
  EXPECT_EQ(Here(GamePlayOption::Sound, int(Sound::BGM)), 12);
  Click("cancleBtn");
  // Cancelling goes back to the value from before the change. The refused save must not have made
  // 12 the new value to fall back on.
  EXPECT_EQ(Here(GamePlayOption::Sound, int(Sound::BGM)), before);
}

TEST_F(Options, AnotherLanguageComesWithTheHub) {
  auto& notice = *Stack().PopupCanvas().node().GetInChildren<FetchNotice>(Hidden::Include);  // outlasts the hub
  // Switches the notice on and off again before reading, so that its label has been active under
  // the current language. The label is inactive when it is read, hence Hidden::Include.
  auto later = [&] {
    notice.node().SetActive(true);
    notice.box->SetActive(true);
    notice.node().SetActive(false);
    return notice.laterBtn->node().GetInChildren<Label>(Hidden::Include)->text.Get();
  };
  EXPECT_EQ(later(), "Later");
  Open(EPOPUP_TYPE::PopupOption);
  Part<DropDown>("dropDown").Choose(2);
  Click("saveBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  EXPECT_EQ(Words("textDesc"), Text(59303));
  Click("OkBtn");
  // Waits for three things together: the new texts, the end of the scene change, and the closed
  // window. The texts alone could already be there while the hub is still loading, and the notice
  // would be read too early.
  EXPECT_TRUE(Happens([this] {
    return Text(10268) == "Annuler" && !Managers::Scene().MoveScene() && !IsOpen(EPOPUP_TYPE::PopupOption);
  }));
  EXPECT_EQ(later(), "Plus tard");
}

TEST_F(Guest, FriendsAskAnswerAndGiveGifts) {
  // A second player with a connection of her own. Post sends from her side and Take waits for her
  // answer, so the test decides exactly what has happened at the server before the first player
  // clicks a button that is out of date.
  Visitor other(world.server);
  auto otherID = other.SignIn("Una")->AccountID;
  auto name = world.server.players.Find(otherID)->data->accountInfo->NickName.str();
  auto me = ZKUserInfo::GetAccountID();
  Managers::Server().Send(GetFriendInfoReq());
  Pass(1);
  Open(EPOPUP_TYPE::PopupFriends);
  EXPECT_TRUE(Find("newObj"));                                // two of the people there want to know him
  EXPECT_EQ(Words("orderDropDown/chosenText"), Text(12667));   // who was here last
  Click("menu4");
  Click("friendScrollView/acceptBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetFriendCount() == 1; }));

  Click("menu2");
  Part<InputField>("nickNameInput").text = name;
  Click("findBtn");
  ASSERT_TRUE(Happens([this] { return Find("friendScrollView/sendBtn"); }));
  Click("friendScrollView/sendBtn");
  ASSERT_TRUE(Happens([=] { return ZKUserInfo::GetFriendState(otherID) == FriendStateType::Send; }));
  EXPECT_TRUE(Happens([this] { return Find("friendScrollView/cancelBtn") && !Find("friendScrollView/sendBtn"); }));
  // She accepts while his row still offers to cancel. His click on that old button then meets a
  // friendship that already exists, and the row has to turn to deleteBtn instead of pretending
  // that the request was withdrawn.
  Post(other.hub, AcceptFriendReq(me));
  EXPECT_EQ(other.Take<PAcceptFriendAck>()->friendAccountData->FriendState, FriendStateType::Friend);
  Click("friendScrollView/cancelBtn");                        // too late
  EXPECT_TRUE(Happens([this] { return Find("friendScrollView/deleteBtn"); }));

  Click("menu1");                                             // asks for what has changed meanwhile
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetFriendCount() == 2; }));
  Pass(1);
  Click("giftBtn");                                           // sends to both, and takes what the resident has sent
  EXPECT_TRUE(Happens([] {
    return ZKUserInfo::my.friendsData->giftSendCount == 2 && ZKUserInfo::my.friendsData->giftReceiveCount == 1;
  }));
  Pass(1);
  EXPECT_FALSE(Part("giftBtn").interactable);
  Post(other.hub, RecvFriendGiftReq(me));
  EXPECT_EQ(other.Take<PRecvFriendGiftAck>()->recvCount, 1);
  // The gift was taken by the request before, so the same request must now fail with the named
  // error. A second success would hand out the gift twice.
  Post(other.hub, RecvFriendGiftReq(me));                     // once
  other.Take<PRecvFriendGiftAck>(Errors::E_RecvFriendGift_NotRecvStateSend);

  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));            // the window stays open over midnight
  Managers::Server().Send(GetSeasonDataReq());
  EXPECT_TRUE(Happens([this] { return bool(Part("giftBtn").interactable); }));
  for (auto& mate : ZKUserInfo::GetFriendList()) Managers::Server().Send(DeleteFriendReq(mate->FriendID));
  EXPECT_TRUE(Happens([this] { return !Part("giftBtn").interactable; }));  // nobody is left to give to

  Click("menu2");                                             // who was found may have asked before
  Part<InputField>("nickNameInput").text = ZKUserInfo::GetReceiveFriendList()[0]->NickName.str();
  Click("findBtn");
  ASSERT_TRUE(Happens([this] { return Find("friendScrollView/acceptBtn"); }));
  Click("friendScrollView/acceptBtn");
  EXPECT_TRUE(Happens([this] { return Find("friendScrollView/deleteBtn"); }));

  // Ends whatever is left between the two before she asks again, so that the next search finds her
  // as someone who waits for an answer. Her PSendFriendAck is awaited for the same reason.
  Post(other.hub, DeleteFriendReq(me));
  Post(other.hub, SendFriendReq(me));
  other.Take<PSendFriendAck>();
  Part<InputField>("nickNameInput").text = name;
  Pass(3);
  Click("findBtn");
  ASSERT_TRUE(Happens([this] { return Find("friendScrollView/acceptBtn"); }));
  Post(other.hub, DeleteFriendReq(me));                       // and thinks better of it
  other.Take<PDeleteFriendAck>();
  // The row still shows the accept button of a request she has just withdrawn. The server can't
  // accept what is gone, so the row must fall back to offering a request of his own.
  Click("friendScrollView/acceptBtn");
  EXPECT_TRUE(Happens([this] { return Find("friendScrollView/sendBtn"); }));

  Click("menu3");                                             // she is listed, and asks him meanwhile
  Post(other.hub, SendFriendReq(me));
  other.Take<PSendFriendAck>();
  auto count = Words("countText");
  // Sent directly, because she has asked him since the list was drawn. Two requests that cross
  // must still bring the list up to date, which the changed count shows.
  Managers::Server().Send(SendFriendReq(otherID));
  EXPECT_TRUE(Happens([&] { return Words("countText") != count; }));
}

TEST_F(Guest, FriendsStayWhereThePlayerLooks) {
  Managers::Server().Send(GetFriendInfoReq());
  Pass(1);
  Open(EPOPUP_TYPE::PopupFriends);
  Click("menu4");
  Pass(1);
  auto& list = Part<ScrollView>("friendScrollView");
  list.movement = ScrollMovement::Free;                       // these few would all fit
  // The content is moved by 90 and must stay there when a row is accepted and when the whole list
  // is fetched again. Only the change to another tab, further down, puts it back to zero.
  list.MoveContent({0, 90});
  Pass();
  Click("friendScrollView/acceptBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetFriendCount() == 1; }));
  Pass();
  EXPECT_EQ(list.content->AnchoredPosition(), Vec2(0, 90));
  Managers::Server().Send(GetFriendInfoReq());                // as after a lost line
  Pass(1);
  EXPECT_EQ(list.content->AnchoredPosition(), Vec2(0, 90));
  Click("menu1");
  Pass(1);
  EXPECT_EQ(list.content->AnchoredPosition(), Vec2());
}

// Follows the letters through reading, a lost line, collecting and a coupon. Throughout, what was
// seen stays seen, and what was paid is never paid again.
TEST_F(Guest, ALetterIsTakenOnce) {
  constexpr auto Gold = Extension::ToID(ItemCoinType::Gold);
  auto gold = [&] { return ZKUserInfo::GetResourceValue(Gold); };
  Managers::Server().Send(PostListReq());
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  auto letters = ZKUserInfo::my.Posts.size();
  ASSERT_GE(letters, 3u);
  EXPECT_EQ(ZKUserInfo::GetNewPostCount(), 0);               // all have been seen,
  bool again = false;
  auto listening = GameServerEvents::OnSignUserAck.Subscribe([&] { again = true; });
  world.server.game.CutAll();
  ASSERT_TRUE(Happens([&] { return again; }));
  listening.End();
  EXPECT_EQ(ZKUserInfo::GetNewPostCount(), 0);               // whatever the server thinks

  auto count = Words("countText");
  world.server.game.CutAll();                                 // one more comes meanwhile
  auto& letter = world.server.players.Find(ZKUserInfo::GetAccountID())->All<PostData>();
  // The extra letter is a copy of the first and needs a PostUID of its own, or it would pass for
  // the letter already listed. It is added to the server's records only, so it reaches the client
  // with the next sign-in.
  letter.push_back(New<PostData>(*letter[0]));
  letter.back()->PostUID = 1'000'000;
  EXPECT_TRUE(Happens([&] { return Words("countText") != count; }));
  ++letters;
  auto before = gold();
  Click("receiveAllBtn");
  ASSERT_TRUE(Happens([&] { return gold() > before; }));
  auto after = gold();
  // Claims each letter a second time past the screen, whose button is of no use by now. The gold
  // must stay exactly where receiveAllBtn left it.
  for (auto& post : ZKUserInfo::my.Posts) Managers::Server().Send(PostRewardReq(post->PostUID));
  Pass(1);
  EXPECT_EQ(gold(), after);
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  EXPECT_TRUE(Find("emptyObj"));
  EXPECT_FALSE(Part("receiveAllBtn").IsInteractable());
  Click("menu5");
  EXPECT_TRUE(Find("postScrollView/completeObj"));
  Stack().CloseAllPopupBox();
  Pass();

  Open(EPOPUP_TYPE::PopupCoupon);
  Part<InputField>("inpuField").text = "HARBOUR";
  Click("confirmBtn");
  // With three letters at first, the one added while the line was down makes four, and the
  // coupon's makes five. The letters already collected still count, since they stay in the list as
  // completed.
  EXPECT_TRUE(Happens([&] { return ZKUserInfo::my.Posts.size() == letters + 1; }));
}

TEST_F(Guest, AnAdvertThatPaysForASummonIsNotTakenForOneOfTheLetters) {
  Managers::Server().Send(PostListReq());
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  Open(EPOPUP_TYPE::PopupGacha);             // a letter's goods have led him to the shop, and that there
  world.server.game.luck = {0, 0};           // it brings things, not only a companion
  Managers::Server().Send(AdvertisingRewardReq(AdvertisingType::Gacha));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  // That a window does not appear can't be waited for, so a second passes to give it the chance.
  // The post window is still open underneath and must not announce the summon's goods as the
  // contents of a letter.
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGetReward));
}

TEST_F(Guest, ALongLetterIsReadFromItsTopAndCanBeTaken) {
  // Forty line breaks make the text taller than its view, so it can be scrolled. Position 0 is the
  // lower end and 1 the top, which is how the two comparisons with 0.5 tell them apart.
  for (auto& letter : ZKUserInfo::my.Posts) letter->descData = std::string(40, '\n');
  Managers::Server().Send(PostListReq());
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  auto& view = Part<ScrollView>("letterView");
  view.SetVerticalPosition(0);
  Pass();
  EXPECT_LT(view.NormalizedPosition().y, 0.5f);
  // Brings the button's place into the popup's own coordinates, to check that a long text hasn't
  // pushed it out of the window. A click by name alone might not notice that.
  auto button = popup->ToLocal(Find("getRewardBtn")->WorldPosition());
  EXPECT_TRUE(popup->rect()->Area().Contains({button.x, button.y}));
  Click("getRewardBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetNotRewardPostCount() == 2; }));
  EXPECT_TRUE(Happens([&] { return view.NormalizedPosition().y > 0.5f; }));  // of the next one
}

TEST_F(Guest, ALetterOfTheGuildCanBeOpenedAgainAfterALostLine) {
  auto& letters = world.server.players.Find(ZKUserInfo::GetAccountID())->All<PostData>();
  auto letter = New<PostData>(*letters[0]);
  letter->PostUID = 1'000'000;
  letter->postType = UserPostType::GuildMessage;
  letters.push_back(letter);
  Managers::Server().Send(PostListReq());
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  Click("menu3");
  // The first click's request gets no answer, and then the line breaks. The client must give up
  // waiting for it, or the row would stay blocked and the second click would do nothing.
  world.server.game.ignore = {"PostRewardReq"};
  Click("postScrollView/rowBtn");
  world.server.game.ignore.clear();
  world.server.game.CutAll();
  // Waits for the loss first and for the return after it. Asking only for a connection could
  // succeed at once, before the client has noticed the cut.
  ASSERT_TRUE(Happens([] { return !Managers::Server().IsConnected(); }));
  ASSERT_TRUE(Happens([] { return Managers::Server().IsConnected(); }));
  Pass(1);
  Click("postScrollView/rowBtn");
  // The server's list holds this same object, so its state can be read here directly without
  // asking the client.
  EXPECT_TRUE(Happens([&] { return letter->recv == UserPostRecvType::Reward; }));
}

TEST_F(Guest, ALetterThatComesMeanwhileIsListedAndDisturbsNobodyWhoReads) {
  Managers::Server().Send(PostListReq());
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  auto read = Words("postInfo/titleText");
  auto count = Words("countText");
  PChangeUserPostDataNot news;
  news.changePostDatas = {New<PostData>()};                   // is the next to be thrown away: comes first
  world.server.game.Tell(ZKUserInfo::GetAccountID(), news);
  EXPECT_TRUE(Happens([&] { return Words("countText") != count; }));
  EXPECT_EQ(Words("postInfo/titleText"), read);
  EXPECT_TRUE(Find("postScrollView/newObj"));                 // nobody has seen that one

  count = Words("countText");
  // Letters can also arrive inside the result of some other action and not only by a notice of
  // their own. Both ways have to bring the open list up to date.
  ResultData changes;
  world.server.players.All()[0]->Complete(changes);
  changes.changePost = {New<PostData>()};                     // with what the bag can't hold
  changes.changePost[0]->PostUID = 1'000'000;
  ZKUserInfo::SetResultData(changes);
  EXPECT_TRUE(Happens([&] { return Words("countText") != count; }));
}

TEST_F(Guest, AdvertsAndMembershipsPayByMail) {
  constexpr auto Gold = Extension::ToID(ItemCoinType::Gold);
  constexpr int Membership = 71;
  Open(EPOPUP_TYPE::PopupAFKFloorInfo);
  ZKUserInfo::my.shopData->OnPurchase(Membership);
  EXPECT_TRUE(Happens([&] { return Find("membershipBuffObj"); }));  // it tells at once what members earn
  ASSERT_TRUE(Happens(
      [] { return Has(ZKUserInfo::my.Posts, &PostData::postType, UserPostType::MonthlyMemberShipDailyReward); }));
  Stack().CloseAllPopupBox();
  Pass();
  Managers::Server().Send(PostListReq());
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  auto before = ZKUserInfo::GetResourceValue(Gold);
  Click("postScrollView/adBtn");
  // The advert's letter pays 1000 and the membership's another 5000, so the second check expects
  // 6000 above the start. Both are measured from the same starting sum, so neither may be paid
  // twice or left out.
  ASSERT_TRUE(Happens([=] { return ZKUserInfo::GetResourceValue(Gold) == before + 1000; }));
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPost));
  Click("menu4");
  Click("postScrollView/rowBtn");
  Click("getRewardBtn");
  EXPECT_TRUE(Happens([=] { return ZKUserInfo::GetResourceValue(Gold) == before + 6000; }));
}

TEST_F(Guest, RankingsCoverTheChannelOrAll) {
  std::vector<std::string> asked;
  auto listening = world.server.game.asked.Subscribe([&](auto& name, const Record& packet) {
    // The handler hears all requests, and the cast picks out those for rankings. Each is noted as
    // its type and channel, so "4 2" is ranking type 4 on channel 2.
    if (auto* ask = dynamic_cast<const PGetRangkingReq*>(&packet))
      asked.push_back(fmt::format("{} {}", int(ask->rankType), int(ask->channel)));
  });
  Open(EPOPUP_TYPE::PopupRanking);
  ASSERT_TRUE(Happens([this] { return Find("userScrollView/nameText"); }));
  EXPECT_EQ(Words("userScrollView/nameText"), "Arla");
  EXPECT_FALSE(Find("menu4"));
  Click("toggleAllServer");
  Click("menu4");
  Click("toggleMyServer");                                    // which has no rankings of guilds
  // Opening asks for "1 1", the wider channel for "1 2", and the guild tab for "4 2". Going back
  // to his own server takes that tab away, so the screen must return to type 1 and ask for "1 1"
  // again.
  EXPECT_EQ(asked, (std::vector<std::string>{"1 1", "1 2", "4 2", "1 1"}));
  listening.End();
}

TEST_F(Guest, TranslationsAreAskedForUntilTheyCome) {
  setenv("LC_ALL", "fr_FR.UTF-8", 1);
  std::string translated;
  int told = 0, sent = 0;
  auto& service = Managers::Get<TranslationManager>();
  service.OnActionAfterTranslation.Subscribe([&](auto) { ++told; });
  bool fails = true;
  // Sees the web calls and may alter their answers. While fails is set, a translation gets status
  // 429, the one for too many requests, and the caller should receive an empty text.
  world.server.sent = [&](const sample::WebCall& call, auto& answer) {
    if (!call.path.starts_with("/Translation")) return;
    ++sent;
    if (fails) answer.status = 429;
  };
  auto ask = [&] {
    service.HandleTranslate(
        "Hello friend & boss", [&](auto& text) { translated = text; }, Define::TranslationType::GoogleAPIFree,
        Define::TranslationOrderType::Chat);
  };
  translated = "?";
  ask();
  EXPECT_TRUE(Happens([&] { return translated.empty(); }));     // who asked can try again
  fails = false;
  ask();
  EXPECT_TRUE(Happens([&] { return translated == "bonjour ami & boss"; }));
  translated.clear();
  ask();
  EXPECT_EQ(translated, "bonjour ami & boss");
  // Three questions were asked, and the listeners were told of each, the failed one included. Only
  // two calls went out, because the third was answered at once from the translation already held;
  // a failure must not be held in that way.
  EXPECT_EQ(std::pair(told, sent), std::pair(3, 2));
  unsetenv("LC_ALL");
  // Two separators make three parts: "a", "b" and the empty one after the last separator.
  EXPECT_EQ(TranslationManager::Parts("a</Translate/>b</Translate/>").size(), 3u);
}

TEST_F(Guest, AProviderLeadsToThePlayersOwnAccountOnceItIsLinked) {
  App().googleAccount = "me";
  auto& players = world.server.players;
  // One whole attempt through the options window. Success and failure alike end in a PopupConfirm,
  // so the outcome is read from SaveAuthType, and withdrawalBtn must be there exactly when he is
  // no longer a guest.
  auto link = [&] {
    Open(EPOPUP_TYPE::PopupOption);
    Click("menu5");
    Click("listSignInUI1/signInBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupOption));
    EXPECT_EQ(bool(Find("withdrawalBtn")), Managers::Auth().SaveAuthType() != AuthType::GuestAuth);
    Stack().CloseAllPopupBox();
    Pass();
  };
  // The three attempts differ only in the server: the provider's account belongs to somebody else,
  // then the request is refused, then nothing stands in the way. The first two must leave him a
  // guest on his own account.
  auto other = players.Add(AuthType::GoogleAuth, "account-me", 1).owner;  // somebody else
  link();
  EXPECT_EQ(Managers::Auth().SaveAuthType(), AuthType::GuestAuth);
  players.Remove(other);
  world.server.game.refuse["RegistSignUserReq"] = Errors::E_Client_Unknown;
  link();
  EXPECT_EQ(Managers::Auth().SaveAuthType(), AuthType::GuestAuth);
  world.server.game.refuse.clear();
  link();
  EXPECT_EQ(Managers::Auth().SaveAuthType(), AuthType::GoogleAuth);
  auto accounts = players.AccountsOf(AuthType::GoogleAuth, "account-me");
  ASSERT_EQ(accounts.size(), 1u);
  EXPECT_EQ(accounts[0]->accountID, ZKUserInfo::GetAccountID());
}

TEST_F(Guest, AnAccountIsLinkedWhateverBecomesOfItsScreenAndTheLine) {
  App().googleAccount = "me";
  Open(EPOPUP_TYPE::PopupOption);
  Click("menu5");
  auto subscription = world.server.game.asked.Subscribe([&](auto& name, auto&) {
    EXPECT_EQ(Managers::Auth().SaveAuthType(), AuthType::GuestAuth);  // until the server has linked it
    // Strikes at the moment the server is asked: the window closes and the line is cut before the
    // answer can arrive. Linking must not depend on the screen that began it, and has to be
    // finished after the client is connected again.
    if (name == "RegistSignUserReq") Stack().CloseAllPopupBox(), world.server.game.CutAll();
  });
  Click("listSignInUI1/signInBtn");
  EXPECT_TRUE(Happens([] { return Managers::Auth().SaveAuthType() == AuthType::GoogleAuth; }));
  // The request may reach the server more than once because of the cut. There must still be a
  // single account behind the provider's name.
  EXPECT_EQ(world.server.players.AccountsOf(AuthType::GoogleAuth, "account-me").size(), 1u);
}
