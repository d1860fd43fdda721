// Profiles, from the training field, with the sample server behind it.
#include "../../scenes/training_field.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "engine/ui/input_field.hpp"
#include "state/change_set.hpp"
#include "model/operations.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "ui/widgets/reward_list.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Runs the profile popups in the training scene with the sample server in reach, so a test can
// look at both sides: world.server for what the server holds, ZKUserInfo for what the client
// believes. Open enters the scene if none is there, clears other popups and returns the node of
// the new one, which Press and Pick then search for buttons and list slots. Requests are answered
// some frames later, so their effects are awaited with Happens. What a test changes directly on
// the server's player reaches the client only when the test hands it over.
struct Profiles : InTraining {
  Node* Open(EPOPUP_TYPE type) {
    if (!scene) Enter();
    Managers::Popup().ClearPopupBox();
    Managers::Popup().ShowPopupBox(type);
    // The popup's node carries the name of its enumerator, and FindNode searches for that below.
    std::string name(EnumName(type));
    EXPECT_TRUE(Happens([&] { return Managers::Popup().IsPopupActive(type); }));
    Loop::Frames(3, 0.05);
    return Scene::FindNode(name);
  }
  static void Press(Node* popup, const char* member) { popup->Find(member)->Get<Button>()->Click(); }
  static void Pick(Node* popup, const char* list, int id) {
    // Slots are searched in the whole scene, so IsBelow keeps those of the other list out. An id
    // is the last three digits of the item type: 8'003'002 answers to 2. If no slot fits, nothing
    // is tapped and nothing fails here.
    for (auto* slot : Scene::FindAll<UserInfoProfileChangeScrollViewItem>())
      if (slot->node().IsBelow(*popup->Find(list)) && slot->itemData->ItemType % 1000 == id)
        Pointers::Tap(slot->node());
    Loop::Frames(3, 0.05);
  }
};

}  // namespace

TEST_F(Profiles, TheFirstNameIsFreeAndATicketBuysTheNext) {
  Enter();
  auto ticket = New<ItemData>();
  auto& me = *world.server.players.All()[0];
  ResultData changes;
  // The server gets the ticket first, because the client's copy needs the UID it was given there.
  // These changes are never handed over, hence the push into the client's list.
  me.Gain(changes, 15'011'000, 1);
  ticket->ItemType = 15'011'000, ticket->ItemUID = me.lastItem, ticket->ItemCount = 1;
  ZKUserInfo::my.Items.push_back(ticket);
  auto* popup = Open(EPOPUP_TYPE::PopupNicknameChange);
  auto& name = *popup->Find("nickName")->Get<InputField>();
  name.text.Set("Mira Ann");                           // a space
  Press(popup, "okBtn");
  EXPECT_FALSE(popup->Find("ConfirmObj")->Active());
  // Each of these seven letters counts as two: 14 is too wide, so the last is cut and six remain,
  // 12 in all.
  name.text.Set("가나다라마바사");                     // wider than twelve letters
  EXPECT_EQ(name.text.Get(), "가나다라마바");
  Press(popup, "okBtn");
  Press(popup, "ConfirmBtn");
  EXPECT_TRUE(Happens([] { return ZKUserInfo::my.accountInfo->NickName == "가나다라마바"; }));
  // The first change left the ticket alone; the second, further down, brings the count to 0.
  EXPECT_EQ(ZKUserInfo::GetResourceValue(15'011'000), 1);
  EXPECT_TRUE(Happens([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupNicknameChange); }));

  popup = Open(EPOPUP_TYPE::PopupNicknameChange);
  popup->Find("nickName")->Get<InputField>()->text.Set("Mira");
  Press(popup, "okBtn");
  Press(popup, "ConfirmBtn");
  EXPECT_TRUE(Happens([] { return ZKUserInfo::my.accountInfo->NickName == "Mira"; }));
  EXPECT_EQ(ZKUserInfo::GetResourceValue(15'011'000), 0);
}

TEST_F(Profiles, ItKeepsUpWithTheLevelAndWithThePartyEditorThatItLeadsTo) {
  auto* popup = Open(EPOPUP_TYPE::PopupUserinfo);
  auto rewards = [&] {
    auto buttons = popup->GetAllInChildren<Button>();
    return std::ranges::count(buttons, "rewardBtn", [](auto* button) { return button->node().name; });
  };
  EXPECT_EQ(rewards(), 0);
  // Only the client's own data is changed, so both events are fired by hand. The popup stays open
  // and has to add its reward buttons by itself.
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 10'000;  // the training goes on behind it
  ZKUserInfo::my.OnUserLevelUp.Fire(1, 10);
  ZKUserInfo::my.OnChangeResult.Fire();
  EXPECT_GT(rewards(), 0);

  Press(popup, "active1");                             // an empty place
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPartyInfo); }));
  // A copy is edited, not the stored party. Otherwise the wait below would be over before the
  // server had answered.
  auto party = CopyInstance(*ZKUserInfo::GetPartyInfo(Defines::PartyType::AFKTraning));
  party->CharacterType3 = 0;
  Managers::Server().Send(SetPartyReq(party));
  ASSERT_TRUE(Happens([] { return !ZKUserInfo::GetPartyInfo(Defines::PartyType::AFKTraning)->CharacterType3; }));
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupPartyInfo);
  // The profile lay open under the party editor all the while and must have followed the change
  // without being opened again.
  EXPECT_FALSE(popup->Find("slot3")->Active());
}

TEST_F(Profiles, WhatIsSavedIsSeenOnTheProfile) {
  auto* popup = Open(EPOPUP_TYPE::PopupUserinfoProfileChange);
  int first = ZKUserInfo::my.subProfileSet->mainProfileUnit, other = ZKUserInfo::my.Units[3]->UnitID;
  popup->Find("settingCharacterItem2")->Get<Toggle>()->Click();
  Pick(popup, "characterScrollView", first);           // stands in the first place already
  Pick(popup, "characterScrollView", other);
  // Cancel leaves both the popup and the choice as they were, so saving still works afterwards.
  BackKey::Press();                                    // asks before it forgets that
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo); }));
  Press(Scene::FindNode("PopupYesNo"), "CancelBtn");
  Press(popup, "ProfileChangeBtn");
  ASSERT_TRUE(Happens([&] { return ZKUserInfo::my.subProfileSet->subProfileUnit1 == other; }));
  EXPECT_EQ(ZKUserInfo::my.subProfileSet->mainProfileUnit, first);

  popup->Find("backgroundTab")->Get<Toggle>()->Click();
  // 25 frames of 0.05 make 1.25 seconds, enough to outlast that rest after the first save.
  Loop::Frames(25, 0.05);                              // the button rests for a second
  Pick(popup, "backgroundScrollView", 2);              // still to be earned
  Press(popup, "ProfileChangeBtn");
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupConfirm); }));
  EXPECT_EQ(Scene::FindNode("PopupConfirm")->Find("descText")->Get<Label>()->text,
            "This background isn't yours yet.(1944)");
}

TEST_F(Profiles, ABackgroundThatWasPaidForIsNotOfferedAgain) {
  auto* popup = Open(EPOPUP_TYPE::PopupUserinfoProfileChange);
  popup->Find("backgroundTab")->Get<Toggle>()->Click();
  Pick(popup, "backgroundScrollView", 2);
  ASSERT_TRUE(popup->Find("lockIcon")->Active());
  ResultData changes;
  // The purchase is played by hand in the order of a real one: the server's player gains the
  // background, the client takes over the changes, then the event announces it. The lock must go
  // from the background that is already picked, without another tap.
  world.server.players.All()[0]->Gain(changes, 8'003'002, 1);
  ZKUserInfo::SetResultData(changes);
  Managers::Server().Events().OnCashPurchaseRewardAck.Fire(New<ShopBuyData>());
  EXPECT_FALSE(popup->Find("lockIcon")->Active());
}

TEST_F(Profiles, ALevelThatTrainingBringsIsPaidAtOnce) {
  auto* popup = Open(EPOPUP_TYPE::PopupUserinfo);
  auto payable = [&] {
    int levels = 0;
    // The comma makes the callback return true whatever the name was, so the walk goes on through
    // the whole popup. Hidden nodes are skipped: only buttons that can be seen count.
    popup->Walk(Hidden::Skip, [&](Node& node) { return levels += node.name == "rewardBtn", true; });
    return levels;
  };
  int before = payable();
  auto& me = *world.server.players.All()[0];
  ResultData changes;
  me.Gain(changes, Extension::ToID(Defines::ItemExperienceType::UnitExp), 1'000);
  // The changes are completed on the server's player before the client takes them over, so that
  // what the new experience brings travels along in the same result.
  me.Complete(changes);
  ZKUserInfo::SetResultData(changes);
  EXPECT_GT(payable(), before);
}
