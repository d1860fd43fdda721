// What the popup manager says by itself, and what lies over the screen beside its popups.
#include <nlohmann/json.hpp>
#include <thread>

#include "core/notices.hpp"
#include "open_popups.hpp"
#include "ui/popup/block_popup_controller.hpp"

// Clears the player's data, which is global, before a test begins, so nothing a former test
// granted can unlock content here. The new progress record starts without the experience that the
// first test adds.
struct PopupRules : OpenPopups {
  PopupRules() {
    ZKUserInfo::my = {};
    ZKUserInfo::my.gameProgressInfo = New<GameProgressInfo>();
  }
  static std::string Say(int id) { return Managers::String().GetString(id); }
  // Opens nothing itself: it waits for a popup already asked for, at most 500 frames of 1 ms, so
  // half a second. One more frame follows before the lookup. Null means that it didn't come in
  // that time or has gone again.
  Node* Open(EPOPUP_TYPE type) {
    for (int i = 0; i < 500 && !stack.IsPopupActive(type); ++i) Loop::Frame(0.001);
    Loop::Frame(0.001);
    auto* popup = stack.GetActivePopupBox(type);
    return popup ? &popup->node() : nullptr;
  }
};

TEST_F(PopupRules, LockedContentStaysClosedAndTellsWhy) {
  constexpr int FromLevel = 600001;
  // A refusal gives -1 instead of an id, and the reason arrives as a separate push popup.
  EXPECT_EQ(stack.ShowPopupBox(EPOPUP_TYPE::PopupRicePot), -1);
  auto* push = Open(EPOPUP_TYPE::PopupPush);
  ASSERT_TRUE(push);
  EXPECT_EQ(Words(push, "textDesc"), Format(Say(FromLevel), 3));
  // The same request now yields a positive id, so the refusal came from the player's level alone.
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 1'000'000'000;
  EXPECT_GT(stack.ShowPopupBox(EPOPUP_TYPE::PopupRicePot), 0);
}

TEST_F(PopupRules, AnErrorIsNamedWithItsCode) {
  constexpr int NotEnoughMaterials = 700002, Unknown = 25185;
  int confirmed = 0;
  // A code with a text of its own uses it, and -7 falls back to the unknown one. The code stays in
  // brackets either way, so the second box ends in "(-7)".
  for (auto [code, text] : {std::pair{13, NotEnoughMaterials}, {-7, Unknown}}) {
    stack.ShowServerError(Errors(code), false, [&] { ++confirmed; });
    auto* box = Open(EPOPUP_TYPE::PopupConfirm);
    ASSERT_TRUE(box);
    EXPECT_EQ(Words(box, "descText"), fmt::format("{}({})", Say(text), code));
    Click(box, "ConfirmBtn");
    Pass();
  }
  EXPECT_EQ(confirmed, 2);
  // Unlike the server's error 13, the same code from the client queues no popup.
  stack.ShowClientError(Errors(13), false);
  EXPECT_FALSE(stack.IsWaitPopup());
}

TEST_F(PopupRules, TheServersTextsReplaceThoseOfThePresentLanguage) {
  constexpr int Yes = 10267;
  auto text = New<StringInfo>();
  text->stringID = Yes;
  text->stringTag = "Aye";
  auto before = Say(Yes);
  Managers::String().SetExchangeString({text});
  EXPECT_EQ(Say(Yes), "Aye");
  // The replacement belongs to the language it was set under: another language brings back its own
  // text.
  Prefs::SetInt("HLV_LOCAL_LANGUAGE_OPTION", int(Defines::SystemLanguage::French));
  EXPECT_NE(Say(Yes), "Aye");
  Prefs::Delete("HLV_LOCAL_LANGUAGE_OPTION");
  // The string table outlives this test, so the former text is put back under the language it was
  // replaced in.
  text->stringTag = before;
  Managers::String().SetExchangeString({text});
}

TEST_F(PopupRules, AnAdvertThatEndsOnAnotherThreadUncoversTheScreen) {
  auto shown = [&](const char* cover) { return stack.PopupCanvas().node().Child(cover)->ActiveSelf(); };
  stack.OpenBlackUI();
  stack.ShowWait();
  Pass();
  EXPECT_TRUE(shown("black") && shown("wait"));
  // The join ends the call before a frame runs. The covers are looked at only after further frames
  // on this thread.
  std::thread([] { BlockPopupController::ClosePopup(); }).join();
  Pass();
  EXPECT_FALSE(shown("black") || shown("wait"));
}

TEST_F(PopupRules, TheServerHidesOrLocksAContentsButton) {
  constexpr auto Content = Defines::ServerEventType::NameHuntLock;
  auto templated = Template(ReadJson(R"({"name": "Entry", "components": [{"type": "Button"},
      {"type": "ContentBtnLockServer", "parentObj": "Feature", "lockBtn": "Lock", "lockStrID": 10267, "serverEventType": "NameHuntLock",
       "objsToHide": ["Offer"]}],
      "children": [{"name": "Feature"}, {"name": "Lock", "components": [{"type": "Button"}]}, {"name": "Offer"}]})"),
                            "entry");
  // Without an event the entry looks as built. Verdict 0 hides the feature but leaves the offer;
  // verdict 1 shows the lock, hides the offer and disables the entry's own button.
  struct {
    std::optional<int> verdict;
    const char* shown;
    bool usable;
  } cases[] = {{{}, "Feature Offer ", true}, {0, "Offer ", true}, {1, "Feature Lock ", false}};
  for (auto& one : cases) {
    ZKUserInfo::my.serverEvents = {};
    if (one.verdict) {
      auto event = New<TimeEvent>();
      event->eventSubID = int(Content);
      event->eventSubID2 = *one.verdict;
      // Ends a day ahead, so the event is running when the entry reads it.
      event->endTime = Clock::Utc() + TimeSpan::Days(1);
      ZKUserInfo::my.serverEvents.push_back(event);
    }
    auto& entry = templated.Create(&stack.PopupCanvas().node());
    Pass();
    std::string shown;
    for (auto* part : {"Feature", "Lock", "Offer"})
      if (entry.Child(part)->ActiveSelf()) shown += std::string(part) + " ";
    EXPECT_EQ(shown, one.shown);
    EXPECT_EQ(entry.Get<Button>()->IsInteractable(), one.usable);
    entry.DestroyNow();
  }
}
