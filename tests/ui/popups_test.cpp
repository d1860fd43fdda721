/*
 * Opens the real popups through the shared fixture and checks what holds for all of them, then how
 * single ones answer, time out and close. Two tests walk the whole enum of popup types and fill
 * them from their registered examples, so a newly added type is covered without a change here.
 * Others press buttons by name and move the clock, because many popups act only after a delay.
 * Clock settings, scene manager and player data are global, so a test that replaces them has to
 * mind what the next one finds.
 */
#include "core/assets/asset.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/pointer.hpp"
#include "engine/hooks.hpp"
#include "engine/task_root.hpp"
#include "model/popups/common.hpp"
#include "open_popups.hpp"
#include "surface.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/content_open.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/examples.hpp"
#include "ui/widgets/buttons.hpp"

namespace {
struct Staying final : SceneManagerEx {          // some popups lead home when they close
  void LoadScene(Define::Scene) override {}
  Define::Scene CurrentSceneType() const override { return Define::Scene(); }
  BaseScene* CurrentScene() const override { return nullptr; }
  bool MoveScene() const override { return false; }
};
}  // namespace

TEST_F(OpenPopups, NoneOfThemLeavesAnythingBehind) {
  ShowRoom::EnterPlayer();
  auto known = New<CheckTutorialData>();     // else it follows the banner of a chapter
  known->tutorialID = TeamFormationTutorialID;
  ZKUserInfo::my.popupTutorialClearList.push_back(known);
  Staying staying;
  // The local manager dies with this test, so the former pointer is kept and put back at the end.
  auto* scenes = std::exchange(Managers::instance<SceneManagerEx>, &staying);
  int shown = 0;
  auto counting = stack.OnshowPopupSubject.Subscribe([&] { ++shown; });
  for (auto& popup : NamesOf(EPOPUP_TYPE()).members) {
    // Types without a component class can't be opened, and tooltips need arguments of their own.
    if (!ComponentType::Find(popup.name) || ShowRoom::IsTooltip(popup.name)) continue;
    auto type = EPOPUP_TYPE(popup.value);
    // Assets still cached from the round before would raise the baseline and hide a leak, so they
    // go before the counting.
    ZKAsset::Clear();
    Pass();
    auto objects = LivingObjects(), tasks = engine::WaitingTasks();
    shown = 0;
    auto* example = PopupTraits::Of(type).example;
    Show(type, example ? example() : PopupArg::empty());
    // Exactly one popup may report itself shown, the one asked for; another that opens along with
    // it fails here.
    EXPECT_EQ(shown, 1) << popup.name;
    Pass(2);
    stack.ClosePopupBox(type);
    Pass();
    // The order matters: first the popups, then the tutorial over them, then the assets they used.
    // Only after the frames that follow is the count compared with the one from before.
    stack.CloseAllPopupBox();  // notices that it opened
    stack.TutorialCanvasClear();  // what leads through it at the first visit
    Managers::Tutorial().playTutorialID = -1;
    ZKAsset::Clear();
    Pass();
    EXPECT_FALSE(stack.IsShowPopup()) << popup.name;
    EXPECT_LE(LivingObjects(), objects) << popup.name;  // fewer when unused assets were let go
    // Tasks must match exactly: one more would be a wait that never ended, such as for an answer
    // from a closed popup.
    EXPECT_EQ(engine::WaitingTasks(), tasks) << popup.name;
  }
  counting.End();
  Managers::Set(scenes);
}

// Buttons that no finger can reach: nothing of them takes touches, or something else lies over all of them. Locks are
// meant to.
static std::string Covered(const Node& popup) {
  // Climbs from the covering node up to the popup. A name with one of the words on the way marks a
  // cover that is intended, and reaching the root without meeting the popup means that the cover
  // belongs to something else. The popup's own name is not looked at.
  auto meant = [&](const Node* over) {               // or another popup has opened
    for (; over != &popup; over = over->Parent()) {
      if (!over) return true;
      for (auto* word : {"lock", "Lock", "omplete", "etReward"})
        if (over->name.find(word) != std::string::npos) return true;
    }
    return false;
  };
  std::string covered;
  for (auto* button : popup.GetAllInChildren<Selectable>()) {
    if (!button->IsInteractable()) continue;
    if (!HasSurface(*button)) covered += button->node().name + " by nothing, ";
    auto corners = button->rect().Corners();
    // Corners 0 and 2 lie diagonally opposite, so their difference spans width and height.
    auto from = corners[0], size = corners[2] - corners[0];
    auto* canvas = button->node().GetInParents<Canvas>();
    const Node* over = nullptr;
    bool free = false;
    // The middle and four points a tenth in from the edges: for a button of 200 by 100 one of them
    // is 20 and 10 from its corner. A single free point is enough.
    for (auto [x, y] : {std::pair{0.5f, 0.5f}, {0.1f, 0.1f}, {0.9f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.9f}}) {
      auto hits = Pointers::HitsAt(canvas->ToScreen(from + Vec3{size.x * x, size.y * y, 0}));
      // Hits come front first. A label or icon inside the button counts as the button, since its
      // nearest selectable parent is this one.
      auto own =
          std::ranges::find_if(hits, [&](auto* hit) { return hit->template GetInParents<Selectable>() == button; });
      if (own == hits.begin() && own != hits.end()) free = true;
      else if (own != hits.end()) over = hits[0];
    }
    // A button that is missing from the hits at all points has no cover recorded and isn't
    // reported here.
    if (!free && over && !meant(over)) covered += fmt::format("{} by {}, ", button->node().name, over->name);
  }
  return covered;
}

TEST_F(OpenPopups, NothingLiesOverTheirButtons) {
  ShowRoom::EnterPlayer();
  Staying staying;
  auto* scenes = std::exchange(Managers::instance<SceneManagerEx>, &staying);
  for (auto& popup : NamesOf(EPOPUP_TYPE()).members) {
    if (!ComponentType::Find(popup.name) || ShowRoom::IsTooltip(popup.name)) continue;
    auto type = EPOPUP_TYPE(popup.value);
    auto* example = PopupTraits::Of(type).example;
    Show(type, example ? example() : PopupArg::empty());
    Pass(1);
    // A locked popup would stay shut, and the check below would be skipped without a word; this
    // makes it fail instead.
    EXPECT_TRUE(ZKUserInfo::CheckContentOpen(PopupTraits::Of(type).content).open) << popup.name;
    if (auto* open = stack.GetActivePopupBox(type))  // some go by themselves
      EXPECT_EQ(Covered(open->node()), "") << popup.name;
    stack.CloseAllPopupBox();
    Pass();
  }
  Managers::Set(scenes);
}

TEST_F(OpenPopups, SoundWhenTheyOpenAndWhenTheirButtonsArePressed) {
  auto* popup = Show(EPOPUP_TYPE::PopupYesNo, New<PBYesNo>());
  EXPECT_TRUE(popup->Get<PopupBase>()->alarmAudioSource.value);
  for (auto* button : popup->GetAllInChildren<Button>()) {
    auto* sound = button->node().Get<ButtonSound>();
    // The sound must play at the press, so the component, its switch and the clip are all needed.
    EXPECT_TRUE(sound && sound->bUseDownSound && sound->downButtonSound.value) << button->node().name;
  }
}

TEST_F(OpenPopups, AQuestionIsAnsweredOnceHoweverItCloses) {
  // Collects the answers in order, so a missing, doubled or wrong one shows in a single comparison
  // at the end.
  std::string answers;
  auto question = New<PBYesNo>();
  question->strDesc = "Leave?";
  question->subjectYes = [&] { answers += "yes "; };
  question->subjectNo = [&] { answers += "no "; };
  auto* popup = Show(EPOPUP_TYPE::PopupYesNo, question);
  EXPECT_EQ(Words(popup, "textDesc"), "Leave?");
  EXPECT_EQ(Words(popup, "textTitle"), Managers::String().GetString(10269));
  Click(popup, "OkBtn");
  // The first click has already answered; this second one must add nothing.
  Click(popup, "CancelBtn");
  Pass();
  // Without a strName the title is text 10269; with one, it is the text of that number.
  question->strName = 1;
  popup = Show(EPOPUP_TYPE::PopupYesNo, question);
  EXPECT_EQ(Words(popup, "textTitle"), Managers::String().GetString(1));
  BackKey::Press();
  Pass();
  Show(EPOPUP_TYPE::PopupYesNo, question);
  // Closing from outside counts as "no", as the back key does while no subjectClosed is set.
  stack.CloseAllPopupBox();
  Pass();
  // From here the back key reports "closed" instead of "no", while the cancel button still says
  // "no". The five rounds thus give yes, no, no, no, closed.
  question->subjectClosed = [&] { answers += "closed "; };
  Click(Show(EPOPUP_TYPE::PopupYesNo, question), "CancelBtn");
  Pass();
  Show(EPOPUP_TYPE::PopupYesNo, question);
  BackKey::Press();
  Pass();
  EXPECT_EQ(answers, "yes no no no closed ");
}

TEST_F(OpenPopups, ABlockedAccountSeesTheTimeLeft) {
  auto block = New<PBBlockConfirm>();
  block->BlockUser = New<BlockUser>();
  block->BlockUser->userUid = 77;
  block->BlockUser->blockType = Defines::BlockType::Refund;
  Clock::SetUtc(DateTime::Of(2030, 1, 1));
  // From midnight on the 1st this is 1 day, 2 hours and 3 minutes; the 59 seconds are dropped and
  // not rounded up.
  block->endTime = DateTime::Of(2030, 1, 2, 2, 3, 59);
  auto* popup = Show(EPOPUP_TYPE::PopupBlockConfirm, block);
  EXPECT_EQ(Words(popup, "descText"), Managers::String().GetString(27822));
  EXPECT_EQ(Words(popup, "timeDesc"), Format(Managers::String().GetString(900004), 1, 2, 3));
  Click(popup, "copyAccountUID");
  EXPECT_EQ(Input::Clipboard(), "77");
  Clock::SetUtc(DateTime::Of(2030, 2, 1));
  // The text is renewed while the popup is open, and after the end it stays at zeros instead of
  // going negative.
  Pass(1.2);
  EXPECT_EQ(Words(popup, "timeDesc"), Format(Managers::String().GetString(900004), 0, 0, 0));
}

TEST_F(OpenPopups, ANoticeLeavesByItself) {
  int closed = 0;
  auto push = New<PBPush>();
  push->strDesc = "Saved";
  push->onClose = [&] { ++closed; };
  Show(EPOPUP_TYPE::PopupPush, push);
  BackKey::Press();
  // The back key must not have closed it, and 2.2 s are still too short. It goes within the next
  // 0.2 s and calls onClose once.
  Pass(2.2);
  EXPECT_EQ(closed, 0);
  Pass(0.2);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(stack.IsShowPopup());
}

TEST_F(OpenPopups, ATooltipGoesWithTheRewardThatItExplains) {
  auto reward = New<PBPushGetReward>();
  reward->resourceItemDataList = Examples::Rewards();
  reward->autoCloseTime = 5;
  Show(EPOPUP_TYPE::PopupPushGetReward, reward);
  // Opened over a reward that closes after 5 s: at 3 s both stand, at 6 s the tooltip must have
  // left too, though nobody touched it.
  Show(EPOPUP_TYPE::PopupToolTipTouchOff, ShowRoom::Tooltip(Define::ETOOLTIP_TYPE::PopupToolTipCommon));
  Pass(3);
  EXPECT_TRUE(stack.IsPopupActive(EPOPUP_TYPE::PopupToolTipTouchOff));
  Pass(3);
  EXPECT_FALSE(stack.IsShowPopup());
}

TEST_F(OpenPopups, ANoticeLocksNothingWhileTheGameStandsStill) {
  // Game time stands still, so the lock can only be released by a timer that ignores the scale.
  // The scale is global and set back at the end.
  Clock::SetScale(0);
  auto* popup = Show(EPOPUP_TYPE::PopupPush, New<PBPush>());
  EXPECT_TRUE(Part(*popup, "touchLock").ActiveSelf());
  Pass(0.8);
  EXPECT_FALSE(Part(*popup, "touchLock").ActiveSelf());
  EXPECT_FALSE(stack.PopupCanvas().node().Child("overlay")->ActiveSelf());
  // False means that nobody took the key: the notice doesn't hold it back from the game.
  EXPECT_FALSE(BackKey::Press());
  Clock::SetScale(1);
}

TEST_F(OpenPopups, AButtonThatADoubleTapUsesUpGivesNoReason) {
  auto& node = stack.PopupCanvas().node().AddChild("takes all");
  node.Add<Image>().rect().SetSizeDelta({100, 50});
  auto& button = node.Add<Button>();
  auto& reason = node.Add<ButtonExtension>();
  reason.usePushWhenPress = true;
  reason.strDescPush = 80069;                // there is nothing to take
  // The first tap disables the button, as taking a reward does. The second comes 0.05 s later and
  // hits a disabled button, which would normally explain itself.
  button.clicked.Subscribe(&button, [&] { button.interactable = false; });
  Pass();
  for (int tap : {1, 2}) Pointers::Tap(node), Pass(tap * 0.05);
  EXPECT_FALSE(Await(EPOPUP_TYPE::PopupPush));
  // By now the double tap is over, so a tap on the disabled button has to give the reason.
  Pointers::Tap(node);
  EXPECT_TRUE(Await(EPOPUP_TYPE::PopupPush));
  node.DestroyNow();
}

TEST_F(OpenPopups, ShortNoticesQueueInOnePopup) {
  stack.ShowMiniPushPopup("one");
  stack.ShowMiniPushPopup("two");
  std::vector<std::string> seen;
  // At most 800 frames of 0.02 s, so 16 s for the four texts.
  for (int i = 0; i < 800; ++i) {
    Loop::Frame(0.02);
    if (auto* popup = stack.GetActivePopupBox(EPOPUP_TYPE::PopupMiniPush))
      if (auto text = Words(&popup->node(), "textDesc"); !text.empty() && (seen.empty() || seen.back() != text)) {
        seen.push_back(text);
        // Asked for while the last of the queue is on show, so it has to join the open popup.
        if (text == "two") stack.ShowMiniPushPopup("three");
      }
    auto* open = stack.GetActivePopupBox(EPOPUP_TYPE::PopupMiniPush);
    // Asked for when the popup already closes and may take nothing more, yet the text must not be
    // lost. This can run on several frames; a text seen again in a row is noted once.
    if (seen.size() == 3 && open && open->Closing()) stack.ShowMiniPushPopup("late");
  }
  EXPECT_EQ(seen, (std::vector<std::string>{"one", "two", "three", "late"}));
}

TEST_F(OpenPopups, AnEffectThatIsNotThereClosesItsPopup) {
  int ended = 0;
  auto effect = New<PBAniEffect>();
  effect->effectAddress = "effect/none";
  effect->effectName = "none";
  // Whoever waits for the effect's end must be told even if it can't be loaded, or the game would
  // wait forever.
  effect->subjectEnd = [&] { ++ended; };
  stack.ShowPopupBox(EPOPUP_TYPE::PopupAniEffectStop, effect);
  Pass(1);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(stack.IsShowPopup());
}

TEST_F(OpenPopups, APriceThatThePlayerCantPayLeavesOnlyNo) {
  ZKUserInfo::my = {};
  auto coins = New<ItemData>();
  coins->ItemUID = 1;
  coins->ItemType = 1'002'000;
  coins->ItemCount = 50;
  ZKUserInfo::my.Items = {coins};
  auto price = New<PBCostNo>();
  price->itemType = coins->ItemType;
  std::vector<Color> colors;
  // The player holds 50: a price of 50 can just be paid, one of 51 can't, and then the yes button
  // is disabled and the number has another colour.
  for (int cost : {50, 51}) {
    price->costCount = cost;
    auto* popup = Show(EPOPUP_TYPE::PopupCostNo, price);
    auto& yes = *Part(*popup, "OkBtn").Get<Button>();
    auto& shown = *Part(*popup, "cash/textCount").Get<Label>();
    EXPECT_EQ(yes.IsInteractable(), cost == 50);
    EXPECT_EQ(shown.text, std::to_string(cost));
    colors.push_back(shown.color);
    // 51 coins cover both prices. The open popup must notice the change from the event, enable the
    // button and take the colour of a price that can be paid.
    coins->ItemCount = 51;  // bought meanwhile
    ZKUserInfo::my.OnChangeResult.Fire();
    EXPECT_TRUE(yes.IsInteractable());
    EXPECT_EQ(shown.color.value, colors[0]);
    // Back to 50 for the next round, whose price of 51 has to start out too high.
    coins->ItemCount = 50;
    Click(popup, "CancelBtn");
    Pass();
  }
  EXPECT_NE(colors[0], colors[1]);
}

TEST_F(OpenPopups, WhomALessonShowsLeadsOnOnceHeWasSeen) {
  int steps = 0;
  auto counting = Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(
      [&](auto& event) { steps += event.tutorialEventType == TutorialEventType::NextStep; });
  auto* popup = Show("PopupTutorialGetNewUnit");
  ASSERT_TRUE(popup);
  EXPECT_EQ(Words(popup, "unitNameText"), Managers::String().GetString(DataManager::GetUnitInfo(2)->nameID));
  Click(popup, "closeBtn");
  // Clicked at once, before the unit has been seen, so no step is counted.
  EXPECT_EQ(steps, 0);
  Pass(3.1);
  // The back key must not lead on even after the wait: with the click below, the count is 1 and
  // not 2.
  BackKey::Press();
  Click(popup, "closeBtn");
  EXPECT_EQ(steps, 1);
  EXPECT_TRUE(stack.IsShowPopup());            // the lesson closes it
  counting.End();
}
