// The client's popups on the packed world.
#include <gtest/gtest.h>

#include "core/app_config.hpp"
#include "core/application.hpp"
#include "core/assets/asset.hpp"
#include "engine/hooks.hpp"
#include "engine/task_root.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/popup/show_room.hpp"

using Define::EPOPUP_TYPE;

namespace {

struct OpenPopups : testing::Test {
  PopupStack& stack = Client();

  static PopupStack& Client() {  // there is one in a process
    App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
    static auto& application = *new Application;
    static bool open = false;
    (void)application;
    if (!open)
      Start([]() -> Task<> {
        co_await ShowRoom::Open();
        open = true;
      }());
    for (int i = 0; i < 20'000 && !open; ++i) Loop::Frame(0.001);
    EXPECT_TRUE(open);
    return Managers::Get<PopupStack>();
  }
  ~OpenPopups() override {
    stack.ClearPopupBox();
    fs::remove_all(App().saveFolder);
  }
  void Pass(double seconds = 0.1) { Loop::Frames(int(seconds * 50 + 0.5), 0.02); }
  Node* Show(EPOPUP_TYPE type, Ref<PopupArg> arg) {
    stack.ShowPopupBox(type, arg);
    for (int i = 0; i < 500 && !stack.IsPopupActive(type); ++i)
      Loop::Frame(0.001);  // its template is loaded from disk
    Loop::Frame(0.001);
    auto* popup = stack.GetActivePopupBox(type);
    return popup ? &popup->node() : nullptr;
  }
  static void Click(Node* popup, const char* path) { popup->Child(path)->Get<Button>()->Click(); }
  static std::string Words(Node* popup, const char* path) { return popup->Child(path)->Get<Label>()->text; }
};

}  // namespace

TEST_F(OpenPopups, NoneOfThemLeavesAnythingBehind) {
  int shown = 0;
  auto counting = stack.OnshowPopupSubject.Subscribe([&] { ++shown; });
  for (auto& popup : NamesOf(EPOPUP_TYPE()).members) {
    if (!ComponentType::Find(popup.name)) continue;
    auto type = EPOPUP_TYPE(popup.value);
    ZKAsset::Clear();
    Pass();
    auto objects = LivingObjects(), tasks = engine::detail::WaitingTasks();
    shown = 0;
    Show(type, PopupArg::empty());
    EXPECT_EQ(shown, 1) << popup.name;
    Pass(2);
    stack.ClosePopupBox(type);
    Pass();
    stack.CloseAllPopupBox();  // notices that it opened
    ZKAsset::Clear();
    Pass();
    EXPECT_FALSE(stack.IsShowPopup()) << popup.name;
    EXPECT_LE(LivingObjects(), objects) << popup.name;  // fewer when unused assets were let go
    EXPECT_EQ(engine::detail::WaitingTasks(), tasks) << popup.name;
  }
  counting.End();
}

TEST_F(OpenPopups, AQuestionIsAnsweredOnceHoweverItCloses) {
  std::string answers;
  auto question = New<PBYesNo>();
  question->strDesc = "Leave?";
  question->subjectYes = [&] { answers += "yes "; };
  question->subjectNo = [&] { answers += "no "; };
  auto* popup = Show(EPOPUP_TYPE::PopupYesNo, question);
  EXPECT_EQ(Words(popup, "Window/Desc"), "Leave?");
  EXPECT_EQ(Words(popup, "Window/Title"), Managers::String().GetString(10269));
  Click(popup, "Window/Ok");
  Click(popup, "Window/Cancel");
  Pass();
  question->strName = 1;
  popup = Show(EPOPUP_TYPE::PopupYesNo, question);
  EXPECT_EQ(Words(popup, "Window/Title"), Managers::String().GetString(1));
  BackKey::Press();
  Pass();
  Show(EPOPUP_TYPE::PopupYesNo, question);
  stack.CloseAllPopupBox();
  Pass();
  EXPECT_EQ(answers, "yes no no ");
}

TEST_F(OpenPopups, ABlockedAccountSeesTheTimeLeft) {
  auto block = New<PBBlockConfirm>();
  block->BlockUser = New<BlockUser>();
  block->BlockUser->userUid = 77;
  block->BlockUser->blockType = Defines::BlockType::Refund;
  Clock::SetUtc(DateTime::Of(2030, 1, 1));
  block->endTime = DateTime::Of(2030, 1, 2, 2, 3, 59);
  auto* popup = Show(EPOPUP_TYPE::PopupBlockConfirm, block);
  EXPECT_EQ(Words(popup, "Window/Desc"), Managers::String().GetString(27822));
  EXPECT_EQ(Words(popup, "Window/Time"), Format(Managers::String().GetString(900004), 1, 2, 3));
  Click(popup, "Window/Account/Copy");
  EXPECT_EQ(Input::Clipboard(), "77");
  Clock::SetUtc(DateTime::Of(2030, 2, 1));
  Pass(1.2);
  EXPECT_EQ(Words(popup, "Window/Time"), Format(Managers::String().GetString(900004), 0, 0, 0));
}

TEST_F(OpenPopups, ANoticeLeavesByItself) {
  int closed = 0;
  auto push = New<PBPush>();
  push->strDesc = "Saved";
  push->onClose = [&] { ++closed; };
  Show(EPOPUP_TYPE::PopupPush, push);
  BackKey::Press();
  Pass(2.2);
  EXPECT_EQ(closed, 0);
  Pass(0.2);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(stack.IsShowPopup());
}

TEST_F(OpenPopups, ShortNoticesQueueInOnePopup) {
  stack.ShowMiniPushPopup("one");
  stack.ShowMiniPushPopup("two");
  std::vector<std::string> seen;
  for (int i = 0; i < 800; ++i) {
    Loop::Frame(0.02);
    if (auto* popup = stack.GetActivePopupBox(EPOPUP_TYPE::PopupMiniPush))
      if (auto text = Words(&popup->node(), "Banner/Text");
          !text.empty() && (seen.empty() || seen.back() != text)) {
        seen.push_back(text);
        if (text == "two") stack.ShowMiniPushPopup("three");
      }
    auto* open = stack.GetActivePopupBox(EPOPUP_TYPE::PopupMiniPush);
    if (seen.size() == 3 && open && open->Closing()) stack.ShowMiniPushPopup("late");
  }
  EXPECT_EQ(seen, (std::vector<std::string>{"one", "two", "three", "late"}));
}

TEST_F(OpenPopups, AnEffectThatIsNotThereClosesItsPopup) {
  int ended = 0;
  auto effect = New<PBAniEffect>();
  effect->effectAddress = "effect/none";
  effect->effectName = "none";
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
  for (int cost : {50, 51}) {
    price->costCount = cost;
    auto* popup = Show(EPOPUP_TYPE::PopupCostNo, price);
    EXPECT_EQ(popup->Child("Window/Ok")->Get<Button>()->IsInteractable(), cost == 50);
    EXPECT_EQ(Words(popup, "Window/Cash/Count"), std::to_string(cost));
    Click(popup, "Window/Cancel");
    Pass();
  }
}

TEST_F(OpenPopups, ATooltipStandsOnTheCanvasAndATouchBesideItClosesIt) {
  auto item = New<PBToolTipTouchOff>();
  item->type = Define::ETOOLTIP_TYPE::PopupToolTipCommon;
  item->itemType = 1'002'000;
  item->position = {1200, 600, 0};
  auto* popup = Show(EPOPUP_TYPE::PopupToolTipTouchOff, item);
  Pass();
  auto& panel = *popup->Child("PopupToolTipCommon");
  EXPECT_TRUE(panel.Active());
  EXPECT_NEAR(panel.rect()->Corners()[2].x, 1150, 1);
  EXPECT_NEAR(panel.rect()->Corners()[2].y, 550, 1);
  EXPECT_EQ(Words(&panel, "Title"), Managers::String().GetString(101'002'000));
  Pointers::Tap(panel);
  Pass();
  EXPECT_TRUE(stack.IsShowPopup());
  Input::PressPointer({20, 20});
  Pass();
  Input::ReleasePointer({20, 20});
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
  item->type = {};  // names no panel
  stack.ShowPopupBox(EPOPUP_TYPE::PopupToolTipTouchOff, item);
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
}
