// A player raises his units in every way that there is, with the sample server behind the screens.
#include "../../ui/bare.hpp"
#include "../guest.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/units/friendship_board.hpp"
#include "screens/units/friendship_page.hpp"
#include "state/items/items.hpp"
#include "state/units/partners.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/units.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using namespace Defines;

namespace {

// Raises units through their windows, by skills, awakening, gifts and friendship, and checks both
// the numbers and what the open pages show. The server is made rich, so a test that needs a lack
// creates it, on the client, on the server or on both. A usual path is to open a page, click,
// agree to the question, close the result and call Back, since `popup` otherwise stays on the
// window that was seen last. Events such as OnChangeResult are fired by hand to make open pages
// read changed data. Two tests build a single page or icon without its window.
constexpr std::int64_t Gold = Extension::ToID(ItemCoinType::Gold);
constexpr int Aren = 2, Mir = 101, ArensSkill = 201;

struct UnitGrowth : Guest {
  // The constructor runs before SetUp, so the server is already rich when the guest is set up.
  UnitGrowth() { world.server.game.rich = true; }
  void OpenUnit(int unitID, PopupUnitInfo_ESTATE page) {
    auto arg = New<PBUnitInfo>();
    arg->unitID = unitID;
    arg->firstState = page;
    Open(EPOPUP_TYPE::PopupUnitInfo, arg);
  }
  void OpenFriend(PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE tab) {
    auto arg = New<PBUnitFriendShip>();
    arg->friendUnitID = Mir;
    arg->tabType = tab;
    Open(EPOPUP_TYPE::PopupUnitFriendShip, arg);
  }
  void Befriend(std::int64_t points) {  // all units
    auto& friends = world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID)->data->units;
    // The braces copy the two lists, but their entries are references, so the points reach the
    // units of both the server and the client. No event is fired, so this belongs before the page
    // is opened.
    for (auto& units : {friends, ZKUserInfo::my.Units})
      for (auto& unit : units) unit->friendshipPoint = points;
  }
  // The window has to be open, as its box is used without a check. Unlike Sees, this doesn't wait.
  void Back(EPOPUP_TYPE type) { popup = &Stack().GetActivePopupBox(type)->node(); }
  void Agree() {  // to the question that has opened
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
    Click("OkBtn");
  }
  // The result gets four seconds before its button is clicked. Afterwards `popup` still points to
  // the closed window, so callers go on with Back or open something else.
  bool Closes(EPOPUP_TYPE result) {  // once it has been seen for a while
    if (!Sees(result)) return false;
    Pass(4);
    Click("OkBtn");
    return Happens([=] { return !IsOpen(result); });
  }
  static std::int64_t Held(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
  static void Lose(std::int64_t item) {  // as far as the client knows
    // What can be spent is ItemCount less UsedCount, so both are cleared; with the first alone at
    // zero, an earlier use would leave a number below it. The server still has the item.
    for (auto& held : ZKUserInfo::my.Items)
      if (held->ItemType == item) held->ItemCount = held->UsedCount = 0;
  }
};

}  // namespace

TEST_F(UnitGrowth, BackFromThePictureAloneTheTabOfTheSeenPageIsTheChosenOne) {
  OpenUnit(Aren, PopupUnitInfo_ESTATE::BASE);
  Click("skilltoggle");
  Click("viewModetoggle");
  Pass(2);
  EXPECT_FALSE(Find("skilltoggle"));
  Click("viewModetoggle");
  // The tabs are hidden in the picture view. The page that returns is the info page and not the
  // skills, so its toggle has to be the one that is on.
  EXPECT_TRUE(Find("infoUI"));
  EXPECT_TRUE(Part<Toggle>("infoToggle").isOn);
  EXPECT_FALSE(Part<Toggle>("skilltoggle").isOn);
}

TEST_F(UnitGrowth, ASkillGrowsByOneLevelOrSeveralAndCanBeReset) {
  OpenUnit(Aren, PopupUnitInfo_ESTATE::SKILL_GROW_UP);
  int level = ZKUserInfo::GetSkillLevel(ArensSkill);
  auto gold = Held(Gold);
  // Measured from the scroll view itself, so only a shift of the list inside it counts, not a move
  // of the whole window.
  auto place = [&] {       // of the skills in their list
    return (Find("skillIconScrollView/Origin")->WorldPosition() - Find("skillIconScrollView")->WorldPosition()).y;
  };
  auto before = place();
  // Relies on a lower level at which the button comes alive; each click goes one level down.
  while (!Part("skillEnhance").IsInteractable())
    Click("preLevelBtn");  // down from the levels that growth has added
  auto price = Words("requireGold/textCompareCount");
  // Makes a million of the client's gold count as used. The event then has to change the text that
  // compares the price with what is held.
  ZKUserInfo::GetItemDataByItemType(Gold)->UsedCount += 1'000'000;
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  EXPECT_NE(Words("requireGold/textCompareCount"), price);
  Click("skillEnhance");
  Agree();
  ASSERT_TRUE(Closes(EPOPUP_TYPE::PopupUnitSkillGrowUpSuccess));
  EXPECT_EQ(ZKUserInfo::GetSkillLevel(ArensSkill), level + 1);
  EXPECT_LT(Held(Gold), gold);

  Back(EPOPUP_TYPE::PopupUnitInfo);
  EXPECT_TRUE(Find("resetLevelBtn"));
  EXPECT_FLOAT_EQ(place(), before);  // the new button has moved the list
  Click("skillFixEnhance");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupUnitLevelFixEnhance));
  EXPECT_FALSE(Part("confirmBtn").IsInteractable());
  // The window starts with nothing to confirm. Two clicks add two levels to the one gained above,
  // so a skill that began at 4 went to 5 and is now at 7.
  Click("plusBtn");
  Click("plusBtn");
  Click("confirmBtn");
  ASSERT_TRUE(Closes(EPOPUP_TYPE::PopupUnitSkillGrowUpSuccess));
  EXPECT_EQ(ZKUserInfo::GetSkillLevel(ArensSkill), level + 3);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupUnitLevelFixEnhance));

  Back(EPOPUP_TYPE::PopupUnitInfo);
  Click("resetLevelBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNoReward));
  Click("okBtn");
  // A reset goes down to 1 and not to the level that the test started with.
  EXPECT_TRUE(Happens([] { return ZKUserInfo::GetSkillLevel(ArensSkill) == 1; }));
}

TEST_F(UnitGrowth, ALevelThatIsReachedMeanwhileLetsASkillGrowFurther) {
  auto& experience = ZKUserInfo::my.gameProgressInfo->unitLevelExp;
  // `experience` refers to the player's own field, so this really lowers him until the value is
  // put back. It happens before the windows open, which therefore start without a further level to
  // offer.
  auto reached = std::exchange(experience, 0);
  OpenUnit(Aren, PopupUnitInfo_ESTATE::SKILL_GROW_UP);
  auto several = New<PBUnitLevelFixEnhance>();
  several->Info = Tables().Skillinfo.Find(&SkillinfoScript::skillID, ArensSkill);
  several->selectUnit = ZKUserInfo::GetUnitInfo(Aren);
  Open(EPOPUP_TYPE::PopupUnitLevelFixEnhance, several);
  EXPECT_FALSE(Part("plusBtn").IsInteractable());
  experience = reached;
  // The window is already open and isn't opened again: the event alone has to bring plusBtn back
  // to life.
  ZKUserInfo::my.OnChangeResult.Fire();
  EXPECT_TRUE(Part("plusBtn").IsInteractable());
}

TEST_F(UnitGrowth, WhatAFriendTeachesIsLearntFromItsBook) {
  constexpr int MirsSkill = 222;
  auto arg = New<PBUnitInfo>();
  arg->unitID = Aren;
  arg->firstState = PopupUnitInfo_ESTATE::SKILL_GROW_UP;
  // Opens the page on this skill at once. As it isn't learnt yet, the page offers to learn it in
  // place of raising it.
  arg->selectSkillID = MirsSkill;
  Open(EPOPUP_TYPE::PopupUnitInfo, arg);
  EXPECT_FALSE(Find("skillEnhance"));
  Click("skillLearn");
  Agree();
  ASSERT_TRUE(Closes(EPOPUP_TYPE::PopupUnitSkillGrowUpSuccess));
  EXPECT_EQ(ZKUserInfo::GetSkillLevel(MirsSkill), 1);
  // The one book is used up by the lesson, and the page then changes from learning to raising.
  EXPECT_EQ(Held(DataManager::GetSkillBook(MirsSkill)), 0);
  Back(EPOPUP_TYPE::PopupUnitInfo);
  EXPECT_FALSE(Find("skillLearn"));
  EXPECT_TRUE(Find("skillEnhance"));
}

TEST_F(UnitGrowth, ARefusalLeavesTheSkillPageUsable) {
  OpenUnit(Aren, PopupUnitInfo_ESTATE::SKILL_GROW_UP);
  int level = ZKUserInfo::GetSkillLevel(ArensSkill);
  while (!Part("skillEnhance").IsInteractable()) Click("preLevelBtn");
  // The client still believes that it can pay, so it asks the question and sends the request, and
  // the refusal comes from the server. The level and the button have to be as they were before.
  world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID)
      ->data->items.clear();  // the server knows better
  Click("skillEnhance");
  Agree();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupConfirm);
  Pass(1);
  Back(EPOPUP_TYPE::PopupUnitInfo);
  EXPECT_TRUE(Part("skillEnhance").IsInteractable());
  EXPECT_EQ(ZKUserInfo::GetSkillLevel(ArensSkill), level);

  // Now the client itself knows that the gold is missing, so it has to say so before the question
  // is asked.
  Lose(Gold);
  Click("skillEnhance");  // and here the client does
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupYesNo));
}

TEST_F(UnitGrowth, AUnitAwakensThenOvercomesItsLimitAndHasItsRevolution) {
  OpenUnit(Mir, PopupUnitInfo_ESTATE::AWAKE_UP);
  // Looks the unit up at each call, so the value is the one that holds after the server's answer.
  auto awake = [] { return ZKUserInfo::GetUnitInfo(Mir)->awake; };
  while (awake() < 6) {
    int before = awake();
    Pass(2);
    Click("awakeBtn");
    ASSERT_TRUE(Closes(EPOPUP_TYPE::PopupUnitAwakeSuccess)) << before;
    // This also keeps the loop from going round for ever: an awakening that doesn't count ends the
    // test.
    ASSERT_EQ(awake(), before + 1);
    Back(EPOPUP_TYPE::PopupUnitInfo);
  }
  Click("infoToggle");
  Click("overcomeLevelUpBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupUnitOvercomeLevelUp));
  // One click raises the amount before it is confirmed, and the two steps are then bought
  // together.
  Click("plusBtn");
  Click("okBtn");
  ASSERT_TRUE(Closes(EPOPUP_TYPE::PopupUnitOvercomeLevelUpSuccess));
  EXPECT_EQ(ZKUserInfo::GetUnitInfo(Mir)->overcome, 2);

  Back(EPOPUP_TYPE::PopupUnitInfo);
  Click("revolutionBtn");  // the page, then the button on it
  Click("revolutionUI/revolutionBtn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupUnitRevolutionAwakeSuccess));
  EXPECT_EQ(ZKUserInfo::GetUnitInfo(Mir)->revolution, 1);

  Back(EPOPUP_TYPE::PopupUnitInfo);
  // The revolution page is open while another unit is selected. This one has no such page yet, so
  // the window has to fall back to the info page.
  popup->GetInChildren<UnitInfoScrollView>()->selectUnit.Set(Aren);  // has a long way to go to its own
  Pass();
  EXPECT_FALSE(Find("revolutionUI"));
  EXPECT_TRUE(Find("infoUI"));
}

TEST_F(UnitGrowth, GiftsRaiseAFriendshipAndItsGrade) {
  OpenFriend(PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE::GIFT);
  auto points = ZKUserInfo::GetUnitInfo(Mir)->friendshipPoint;
  EXPECT_FALSE(Part("giftSendBtn").IsInteractable());
  Find("itemScrollViewObj")->GetInChildren<Button>()->Click();  // the first gift
  // Each item is replaced by an equal copy, so the objects that the page has seen are no longer
  // the player's. The chosen gift has to outlast that, and the send button has to stay alive.
  for (auto& item : ZKUserInfo::my.Items) item = New<ItemData>(*item);
  ZKUserInfo::my.OnChangeResult.Fire();                         // he is signed in again, or the training goes on
  Pass();
  EXPECT_TRUE(Part("giftSendBtn").IsInteractable());
  Click("btnMax");
  Click("giftSendBtn");
  Agree();  // some points are lost
  ASSERT_TRUE(Happens([=] { return ZKUserInfo::GetUnitInfo(Mir)->friendshipPoint > points; }));

  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupFriendShipEffectGet));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupFriendShipEffectGet);
  Pass();
  Back(EPOPUP_TYPE::PopupUnitFriendShip);
  // The gifts have filled the grade, so the page offers the next grade in place of more gifts.
  // Once that is taken, its button goes as well.
  EXPECT_FALSE(Find("giftSendBtn"));  // the grade is full
  Click("gradeUpBtn");
  Agree();
  EXPECT_TRUE(Happens([] { return ZKUserInfo::GetUnitInfo(Mir)->friendshipGrade == 2; }));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupFriendShipEffectGet));
  constexpr int NothingNew = 65149;
  EXPECT_NE(Words("textTitle"), Managers::String().GetString(NothingNew));  // his skill can grow further
  Back(EPOPUP_TYPE::PopupUnitFriendShip);
  EXPECT_FALSE(Find("gradeUpBtn"));
}

// Or they would be given twice.
TEST_F(UnitGrowth, GiftsAreNoLongerChosenWhenTheLineBreaksAsTheyAreGiven) {
  OpenFriend(PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE::GIFT);
  auto points = ZKUserInfo::GetUnitInfo(Mir)->friendshipPoint;
  Find("itemScrollViewObj")->GetInChildren<Button>()->Click();
  auto cut = world.server.game.asked.Subscribe([this](auto& name, auto&) {
    // Cuts the connection as soon as the server hears the gift request. The points still have to
    // rise on the client, and the count of chosen gifts has to return to 0.
    if (name == "UnitFriendshipGiftReq") world.server.game.CutAll();
  });
  Click("giftSendBtn");
  ASSERT_TRUE(Happens([=] { return ZKUserInfo::GetUnitInfo(Mir)->friendshipPoint > points; }));
  EXPECT_TRUE(Happens([this] { return Words("txt_itemCount") == "0"; }));
  EXPECT_FALSE(Part("giftSendBtn").interactable);
}

TEST_F(UnitGrowth, WhoTeachesNothingDoesNotOfferTheGradeOfTheFriendBefore) {
  Befriend(1'000'000);
  OpenFriend(PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE::ENHANCE);
  // The reference is kept while the friend changes, so the same button is looked at before and
  // after. It has to be alive first, or its being dead for the next friend would prove nothing.
  auto& raise = Part("skillEnhance");
  ASSERT_TRUE(raise.IsInteractable());
  Find("friendsUnitScrollView")->GetInChildren<Button>()->Click();  // the rarest
  Pass();
  // Makes sure that the click has really led to another friend before the button is judged.
  ASSERT_EQ(Words("unitNameText"), "Ra");
  EXPECT_FALSE(raise.IsInteractable());
}

TEST_F(UnitGrowth, WhatIsBoughtOverAPageThatLackedItCanBeUsedThere) {
  Befriend(1'000'000);
  OpenFriend(PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE::ENHANCE);
  // Opens over the friendship page, so both pages are there at once. Their buttons are kept by
  // reference and can be read whichever window is in front.
  OpenUnit(Mir, PopupUnitInfo_ESTATE::AWAKE_UP);
  auto& awaken = Part("awakeBtn");
  Back(EPOPUP_TYPE::PopupUnitFriendShip);
  auto& raise = Part("skillEnhance");
  auto gold = ZKUserInfo::GetItemDataByItemType(Gold);
  for (bool rich : {false, true}) {
    // Using all that is held leaves nothing to spend, and using none gives it all back. The poor
    // case comes first, so the second round shows both open pages recovering.
    gold->UsedCount = rich ? 0 : gold->ItemCount;
    ZKUserInfo::my.OnChangeResult.Fire();
    Pass();
    EXPECT_EQ(awaken.IsInteractable(), rich);
    EXPECT_EQ(raise.IsInteractable(), rich);
  }
}

TEST_F(UnitGrowth, WhatThePlayerLooksAtStaysThereWhileHisCompanionsGrow) {
  OpenUnit(Mir, PopupUnitInfo_ESTATE::AWAKE_UP);
  Click("awakeUIList4/clickBtn");
  auto awakening = Words("awakeUpUI/nameText");
  // Fires what the screens hear when companions grow. The chosen awakening and the previewed skill
  // level have to survive it.
  auto grow = [] {
    ZKUserInfo::my.OnChangeUnit.Fire(-1);
    ZKUserInfo::my.OnChangeResult.Fire();
    Pass();
  };
  grow();
  EXPECT_EQ(Words("awakeUpUI/nameText"), awakening);
  Click("skilltoggle");
  Click("nextLevelBtn");
  auto level = Words("preLevel");
  grow();
  EXPECT_EQ(Words("preLevel"), level);
  Click("infoToggle");
  auto experience = Words("expLevelText");
  // Here something shown has really changed, so the same events have to alter the text: the pages
  // do refresh, they only keep the choice.
  ++ZKUserInfo::my.gameProgressInfo->unitLevelExp;
  grow();
  EXPECT_NE(Words("expLevelText"), experience);
}

TEST_F(UnitGrowth, ACompanionIsMarkedAsLongAsItCanBeAwakened) {
  for (auto stone : {Extension::ToID(ItemCoinType::LegendSoulStone), Extension::ToID(ItemMaterialType::LegendUnitPiece)})
    Lose(stone);                              // awakening doesn't need them
  for (auto& unit : ZKUserInfo::my.Units) {
    unit->awake = 6;                          // of ten
    // The order matters, as Lose can't be undone: first with the unit's own pieces, then without
    // them.
    for (bool held : {true, false}) {
      if (!held) Lose(Extension::ToID(ItemPieceType::Awake2, unit->UnitID));
      // The expected answer isn't fixed but comes from the seventh step, the one after awake 6:
      // the mark has to agree with whether that step can be paid.
      EXPECT_EQ(ZKUserInfo::HasAwakenMaterial(*unit),
                DataManager::GetAwakeStep(unit->UnitID, 7, &ZKUserInfo::GetResourceValue).payable)
          << unit->UnitID << " " << held;
    }
  }
}

TEST_F(UnitGrowth, BesideTheSkillsOnlyStonesDecideWhetherAGradeCanBeAskedFor) {
  // The page is built without its window, so it is given its choice through Init and has to be
  // destroyed by hand at the end.
  auto& price = Bare<FriendshipPage>("FriendShipSkillLearnUI");
  auto& raise = *price.node().Find("enhanceUPBtn")->Get<Button>();
  FriendSelection chosen;
  chosen.unit = Mir;
  chosen.state = PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE::ENHANCE;
  // Gold is gone before the page is filled, and the button stays alive all the same. Only when the
  // stones are gone too does UpdateUI turn it off.
  Lose(Gold);
  price.Init(chosen);
  EXPECT_TRUE(raise.interactable);
  Lose(Extension::ToID(ItemMaterialType::FriendshipGradeUp));
  price.UpdateUI();
  EXPECT_FALSE(raise.interactable);
  price.node().DestroyNow();
}

TEST_F(UnitGrowth, TheGiftsOfAGradeCanBeTakenBack) {
  constexpr std::int64_t HoneyPot = 22001002;  // which Mir likes: 300 points
  Befriend(900);
  auto pots = Held(HoneyPot);
  OpenFriend(PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE::DEFAULT);
  Click("refundBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupFriendShipPointRecall));
  EXPECT_EQ(Held(HoneyPot), pots);  // it only asks
  Click("confirmBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  // 900 points at 300 a pot make three pots. The points return to 0, and with nothing left to take
  // back the button disappears.
  EXPECT_EQ(Held(HoneyPot), pots + 3);
  EXPECT_EQ(ZKUserInfo::GetUnitInfo(Mir)->friendshipPoint, 0);
  Back(EPOPUP_TYPE::PopupUnitFriendShip);
  EXPECT_FALSE(Find("refundBtn"));
}

TEST_F(UnitGrowth, FriendsHaveAnAlbumVoicesRewardsAndStories) {
  Befriend(900);
  OpenFriend(PopupUnitFriendShip_EFRIENDSHIP_UI_TYPE::ALBUM);
  EXPECT_TRUE(Find("descText"));  // the first page is open, the second one isn't
  Click("nextPageBtn");
  Pass(1);
  EXPECT_FALSE(Find("descText"));
  EXPECT_FALSE(Find("nextPageBtn"));

  auto gold = Held(Gold);
  Click("getBtn");  // for the points of all friends
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  // The reward is fixed at 5000 gold and is added to what was held just before the click.
  EXPECT_EQ(Held(Gold), gold + 5000);
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  Back(EPOPUP_TYPE::PopupUnitFriendShip);

  Click("tabToggles4");
  Click("celebrationVoiceBtn");
  Click("celebrationVoiceUI/openButton");  // only the second one is for sale
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupCelebrationVoiceConfirm));
  Click("purchaseBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupCelebrationVoiceConfirm); }));
  Back(EPOPUP_TYPE::PopupUnitFriendShip);
  EXPECT_FALSE(Find("celebrationVoiceUI/openButton"));
  Click("celebrationVoiceUI/voiceButton");
  // The refresh mustn't take away the words of the voice that was just started.
  ZKUserInfo::my.OnChangeResult.Fire();      // the training goes on
  Pass();
  EXPECT_TRUE(Find("celebrationVoiceUI/voiceDescText"));

  auto stories = Find("scrollview")->GetAllInChildren<Button>();
  constexpr int Slime = 201, HasToBeThere = 932236;
  auto& needed = DataManager::GetFriendShipStoryInfoList(Mir)[0]->zubID;  // for all of them
  // The story's own table entry is changed for a moment, so that it asks for a unit whose name
  // then has to appear in the text. The old value goes back before a story is entered.
  auto protagonist = std::exchange(needed, Slime);
  stories[1]->Click();
  EXPECT_EQ(Words("zubAcquisitionText"), Format(Text(HasToBeThere), Text(DataManager::GetUnitInfo(Slime)->nameID)));
  needed = protagonist;
  stories[0]->Click();
  Pass();
  Click("enterBtn");
  Agree();
  EXPECT_TRUE(Reaches("EventDungeonScene"));
}

TEST_F(UnitGrowth, AFriendGrowsWithHisGradeOnABoardAndIsJoinedToItsMiddle) {
  auto& icon = Bare<UnitFriendShipIconUI>("UnitFriendShipIconUI");
  // The line is put beside the icon under the same parent, so both positions are measured from the
  // same middle.
  auto& line = icon.node().Parent()->AddChild("line").Add<Image>();
  auto friendly = ZKUserInfo::GetUnitInfo(Mir);
  std::vector<int> chosen;
  icon.OnSelectUnit = [&](int unitID) { chosen.push_back(unitID); };
  icon.node().rect()->SetAnchoredPosition({0, 300});
  friendly->friendshipGrade = 0;
  icon.Init(line, Mir);
  EXPECT_EQ(line.material, Material::Gray());
  // The icon is 300 above the middle, so the line is centred halfway, at 150, and is 300 long and
  // 20 wide.
  EXPECT_EQ(line.node().rect()->AnchoredPosition(), Vec2(0, 150));
  EXPECT_EQ(line.node().rect()->SizeDelta(), Vec2(20, 300));
  EXPECT_NEAR(std::abs(line.node().rotation.Euler().z), 180, 0.1);
  // The icon grows with the grade: 58/108, about 0.54, at grade 0; 78/108, about 0.72, at grade 3;
  // and full size at grade 7. The line is grey at first and loses that material by grade 3.
  EXPECT_NEAR(icon.rects[0]->scale.x, 58 / 108.f, 0.001);
  friendly->friendshipGrade = 3;
  // The new grade arrives as the server's event here, while the next one is shown by a direct
  // UpdateUI; both have to resize the icon.
  Managers::Server().Events().OnUnitFriendshipGradeUpAck.Fire(friendly);
  EXPECT_EQ(line.material, nullptr);
  EXPECT_NEAR(icon.rects[0]->scale.x, 78 / 108.f, 0.001);
  friendly->friendshipGrade = 7;
  icon.UpdateUI();
  EXPECT_NEAR(icon.rects[0]->scale.x, 1, 0.001);
  icon.node().Get<Button>()->clicked.Fire();
  EXPECT_EQ(chosen, std::vector{Mir});
  icon.node().DestroyNow();
}
