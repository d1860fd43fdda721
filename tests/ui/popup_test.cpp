/*
 * Drives the popup stack frame by frame against small bundles written to a temporary folder, with
 * a popup class that logs its own life. A request only queues a popup; the frames that follow load
 * its template, fill it and show it, so the tests ask, let time pass and then compare the log or
 * the canvas state. The log is static and emptied by reading, so a comparison covers what happened
 * since the last reading. The fixture registers its managers before it starts the stack, because
 * they are reached through global pointers.
 */
#include <gtest/gtest.h>

#include "core/app_config.hpp"
#include "core/notices.hpp"
#include "core/option.hpp"
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher_state.hpp"
#include "core/resource_manager.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/widgets.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Logs its calls in order and adds the number when the argument carries one, so a test can tell
// which of several requests filled it.
struct Probe : PopupBase {
  static inline std::vector<std::string> calls;
  void InitPopupbox(Ref<PopupArg> arg) override {
    calls.push_back(dynamic_cast<PBLong*>(arg.get()) ? "init " + std::to_string(Ref<PBLong>(arg)->value) : "init");
  }
  void Start() override { calls.push_back("start"); }
  void OnClosePopup() override { PopupBase::OnClosePopup(); calls.push_back("close"); }
};
const Registered<Probe> probe("ProbePopup");
// Reading empties the log, so the next comparison starts from nothing.
std::vector<std::string> Calls() { return std::exchange(Probe::calls, {}); }

struct Options : ZKOption {
  std::int64_t GetGamePlayOption(Defines::GamePlayOption, int) const override { return -1; }
  void FrameInit() override {}
};
// Reports a scene change for as long as a test sets the flag; loading a scene does nothing.
struct Scenes : SceneManagerEx {
  bool moves = false;
  void LoadScene(Define::Scene) override {}
  Define::Scene CurrentSceneType() const override { return {}; }
  BaseScene* CurrentScene() const override { return nullptr; }
  bool MoveScene() const override { return moves; }
};

// The stack is declared last and so destroyed first, while the resources, options and scenes it
// can reach through the managers still exist.
struct Popups : testing::Test {
  ResourceManager resources;
  Options options;
  Scenes scenes;
  PopupStack stack;

  Popups() {
    // A new random folder per test keeps bundles apart, also between runs at the same time; the
    // destructor deletes it.
    App().packageFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
    std::string canvas =
        R"({"components": [{"type": "Canvas"}, {"type": "PopupCovers", "overlay": "overlay", "wait": "wait", "blockInput": "block", "black": "black"}], "children": [
        {"name": "overlay", "components": [{"type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1], "size": [0, 0]}, {"type": "Image"}, {"type": "Button"}]},
        {"name": "wait", "active": false}, {"name": "block", "active": false}, {"name": "black", "active": false}]})";
    WriteBundle(Folder() / "builtin", "builtin",
                {{"TouchCanvas", canvas}, {"TutorialCanvas", canvas}, {"PopupCanvas", canvas}});
    Resources::Open(Folder() / "builtin");
    ZKPatcher::My().record = New<AssetDonwloadInfo>();
    ZKPatcher::My().dependencies = New<AssetBundleDependencyInfo>();
    // Four kinds are enough for the rules: shop and trade are full and have an image, the option
    // popup is not full, and the equipment box is full but has no image. The last two leave what
    // lies below visible.
    for (auto type :
         {EPOPUP_TYPE::PopupShop, EPOPUP_TYPE::PopupOption, EPOPUP_TYPE::PopupEquipInfo, EPOPUP_TYPE::PopupTrade}) {
      std::string name(EnumName(type));
      bool full = type != EPOPUP_TYPE::PopupOption;
      // The dependency key and the bundle's file name come from the same KeyOf call; if they
      // differed, the template would not be found.
      ZKPatcher::My().dependencies->data.Make()[AssetBundlePool::KeyOf("popup/" + name)] = New<AssetBundleDependecy>();
      WriteBundle(ZKAssetPath::packageBundles() / AssetBundlePool::KeyOf("popup/" + name), "popup/" + name,
                  {{name + ".prefab", R"({"components": [{"type": "Canvas"}, {"type": "ProbePopup", "isFullPopup": )" +
                                          std::string(full ? "true" : "false") + "}" +
                                          (type == EPOPUP_TYPE::PopupEquipInfo ? "" : R"(, {"type": "Image"})") +
                                          "]}"}});  // that one leaves those below in sight
    }
    Managers::Set<ResourceManager>(&resources);
    Managers::Set<ZKOption>(&options);
    Managers::Set<SceneManagerEx>(&scenes);
    // One object serves under both types, so code that asks for either reaches the same stack.
    Managers::Set<PopupManager>(&stack);
    Managers::Set<PopupStack>(&stack);
    stack.Init();
    // Drops what an earlier test left in the static log.
    Calls();
  }
  ~Popups() override { fs::remove_all(Folder()); }
  fs::path Folder() { return App().packageFolder; }
  // Ten frames of 0.01 s, so 0.1 s: enough here for a popup to load and show, or to close.
  void Pass() { Loop::Frames(10, 0.01); }
  Ref<PopupArg> Number(int value) { auto arg = New<PBLong>(); arg->value = value; return arg; }
};

}  // namespace

TEST_F(Popups, OpenLaterAndCloseOnce) {
  int id = stack.ShowPopupBox(EPOPUP_TYPE::PopupShop, Number(7));
  // Right after the request nothing is shown yet; it only waits.
  EXPECT_FALSE(stack.IsShowPopup());
  EXPECT_TRUE(stack.IsWaitPopup());
  Pass();
  EXPECT_EQ(Calls(), (std::vector<std::string>{"init 7", "start"}));  // filled while it is still hidden
  EXPECT_TRUE(stack.IsGameStopPopup());
  stack.ClosePopupBox(id);
  // Closing takes effect over later frames, so the popup still counts as active here, but the
  // second call must not log another "close".
  stack.ClosePopupBox(id);
  EXPECT_TRUE(stack.IsPopupActive(EPOPUP_TYPE::PopupShop));
  EXPECT_EQ(Calls(), std::vector<std::string>{"close"});
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
  // Cancelled while it still waits: the popup is neither filled nor started, so the log stays
  // empty.
  stack.ClosePopupBox(stack.ShowPopupBox(EPOPUP_TYPE::PopupShop));  // before it was shown
  Pass();
  EXPECT_TRUE(Calls().empty());
  // The two requests before took ids 1 and 2. An unknown type uses up an id as well, hence 3 and
  // not -1.
  EXPECT_EQ(stack.ShowPopupBox(EPOPUP_TYPE(9999)), 3);  // names no template: nothing opens
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
}

TEST_F(Popups, FullOnesDisableThoseBelowAndTheFrontOneTakesTheBackKey) {
  stack.ShowPopupBox(EPOPUP_TYPE::PopupShop);
  Pass();
  stack.ShowPopupBox(EPOPUP_TYPE::PopupTrade);
  Pass();
  auto* shop = stack.GetActivePopupBox(EPOPUP_TYPE::PopupShop);
  EXPECT_FALSE(shop->node().Get<Canvas>()->Enabled());
  stack.CloseFrontPopupBox();  // a tap beside a full popup does nothing
  // The -1 also shows that the trade popup survived the tap, since only one of its kind may be
  // open.
  EXPECT_EQ(stack.ShowPopupBox(EPOPUP_TYPE::PopupTrade), -1);
  BackKey::Press();
  Pass();
  EXPECT_FALSE(stack.IsPopupActive(EPOPUP_TYPE::PopupTrade));
  EXPECT_TRUE(shop->node().Get<Canvas>()->Enabled());
  stack.ShowPopupBox(EPOPUP_TYPE::PopupOption);
  Pass();
  EXPECT_TRUE(shop->node().Get<Canvas>()->Enabled());
  // The option popup is not full, so the same call that spared the trade popup closes this one and
  // leaves the shop alone.
  stack.CloseFrontPopupBox();
  Pass();
  EXPECT_EQ(stack.GetCountActivePopupbox(), 1u);
  stack.ShowPopupBox(EPOPUP_TYPE::PopupEquipInfo);
  Pass();
  EXPECT_TRUE(shop->node().Get<Canvas>()->Enabled());  // a box leaves its screen in sight
  // A later sibling is drawn above and gets touches first, so the order must be shop, shade, box:
  // the shade keeps fingers off the shop but not off the box.
  auto& shade = *shop->node().Parent()->Find("overlay");
  EXPECT_GT(shade.SiblingIndex(), shop->node().SiblingIndex());  // and out of reach
  EXPECT_LT(shade.SiblingIndex(), stack.GetActivePopupBox(EPOPUP_TYPE::PopupEquipInfo)->node().SiblingIndex());
}

TEST_F(Popups, TheScreenStaysDarkBetweenTwoInARow) {
  auto& shade = *stack.PopupCanvas().node().Find("overlay");
  // Checks the shade after each frame of 1 ms, so even a flicker of one frame fails. The limit of
  // 1000 frames ends the wait if the popup doesn't come.
  auto staysDarkUntil = [&](EPOPUP_TYPE next) {
    for (int i = 0; i < 1000 && !stack.IsPopupActive(next); ++i) {
      Loop::Frame(0.001);
      EXPECT_TRUE(shade.ActiveSelf());
    }
  };
  stack.ShowPopupBox(EPOPUP_TYPE::PopupOption);
  Pass();
  stack.ClosePopupBox(EPOPUP_TYPE::PopupOption);
  stack.ShowPopupBox(EPOPUP_TYPE::PopupEquipInfo);
  staysDarkUntil(EPOPUP_TYPE::PopupEquipInfo);
  stack.ClosePopupBox(EPOPUP_TYPE::PopupEquipInfo);
  Loop::Frame(0.001);                        // who has waited for its answer goes on
  stack.ShowPopupBox(EPOPUP_TYPE::PopupOption);
  staysDarkUntil(EPOPUP_TYPE::PopupOption);
  stack.ClosePopupBox(EPOPUP_TYPE::PopupOption);
  // The shade is held for a popup that was asked for. When that one can't open, the shade has to
  // go too, or the screen would stay dark.
  stack.ShowPopupBox(EPOPUP_TYPE(9999));     // names no template: nothing opens
  Pass();
  EXPECT_FALSE(shade.ActiveSelf());
}

TEST_F(Popups, OneThatOpensOnlyOnceDoesSoAlsoWhenTwoAnswersAskForItTogether) {
  // Neither is open when the second request arrives, so looking at the open popups can't refuse it
  // then. The first request wins, with its argument.
  for (int answer : {1, 2}) stack.ShowPopupBox(EPOPUP_TYPE::PopupTrade, Number(answer));
  Pass();
  EXPECT_EQ(Calls(), (std::vector<std::string>{"init 1", "start"}));
}

TEST_F(Popups, ABoxComesBackWithTheScreenThatItStandsOn) {
  // The trade popup hides both below it. When it closes, the shop must return along with the box,
  // because the box doesn't cover it.
  for (auto type : {EPOPUP_TYPE::PopupShop, EPOPUP_TYPE::PopupEquipInfo, EPOPUP_TYPE::PopupTrade}) {
    stack.ShowPopupBox(type);
    Pass();
  }
  auto seen = [&](EPOPUP_TYPE type) { return stack.GetActivePopupBox(type)->node().Get<Canvas>()->Enabled(); };
  EXPECT_FALSE(seen(EPOPUP_TYPE::PopupShop) || seen(EPOPUP_TYPE::PopupEquipInfo));
  stack.ClosePopupBox(EPOPUP_TYPE::PopupTrade);
  Pass();
  EXPECT_TRUE(seen(EPOPUP_TYPE::PopupShop) && seen(EPOPUP_TYPE::PopupEquipInfo));
}

TEST_F(Popups, AReusedTypeIsFilledAgain) {
  stack.ShowPopupBox(EPOPUP_TYPE::PopupEquipInfo, Number(1));
  Pass();
  auto* first = stack.GetActivePopupBox(EPOPUP_TYPE::PopupEquipInfo);
  // Removes "init 1" and "start" from the log, so that only the second request is compared.
  Calls();
  stack.ShowPopupBox(EPOPUP_TYPE::PopupEquipInfo, Number(2));
  Pass();
  EXPECT_EQ(stack.GetActivePopupBox(EPOPUP_TYPE::PopupEquipInfo), first);
  EXPECT_TRUE(first->isRecycle);
  // The same object is closed and filled again. "start" is missing because it runs once for an
  // object, not once for a filling.
  EXPECT_EQ(Calls(), (std::vector<std::string>{"close", "init 2"}));
  stack.ClosePopupBox(first);
  stack.ShowPopupBox(EPOPUP_TYPE::PopupEquipInfo, Number(3));  // one that closes is not used again
  Pass();
  EXPECT_TRUE(stack.IsPopupActive(EPOPUP_TYPE::PopupEquipInfo));
}

TEST_F(Popups, ASceneChangeLeavesNothing) {
  stack.ShowPopupBox(EPOPUP_TYPE::PopupShop);
  Pass();
  stack.ShowPopupBox(EPOPUP_TYPE::PopupTrade);
  Loop::Frame(0.001);  // its template is on its way
  // At this moment one popup is open and another is loading. Clearing must drop both, and the
  // option popup asked for during the change has to wait until it is over. The count of 1 at the
  // end is that popup.
  scenes.moves = true;
  stack.ClearPopupBox();
  stack.ShowPopupBox(EPOPUP_TYPE::PopupOption);
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
  scenes.moves = false;
  Pass();
  EXPECT_EQ(stack.GetCountActivePopupbox(), 1u);
}

TEST_F(Popups, OneThatIsOpenAlreadyNeedsNoWaiting) {
  for (int i = 0; i < 2; ++i) {  // the second request is refused: only one may be open
    bool open = false;
    // The flag goes in as a parameter, which the coroutine keeps in its own frame. A capture would
    // live in the temporary lambda and be gone after this statement, while the task still waits.
    Start([](bool* open) -> Task<> { *open = co_await OpenPopup(EPOPUP_TYPE::PopupTrade, PopupArg::empty()); }(&open));
    Pass();
    EXPECT_TRUE(open);
  }
}

TEST_F(Popups, TheBackKeyIsNotForOneThatIsStillHidden) {
  stack.ShowPopupBox(EPOPUP_TYPE::PopupShop);
  Pass();
  stack.ShowPopupBox(EPOPUP_TYPE::PopupTrade);
  // 5 frames of 0.001 s make 0.005 s, half of what it takes to be seen. The key therefore goes to
  // the shop below.
  Loop::Frames(5, 0.001);  // it is there, and seen after 0.01 seconds
  BackKey::Press();
  Pass();
  EXPECT_FALSE(stack.IsPopupActive(EPOPUP_TYPE::PopupShop));
  EXPECT_TRUE(stack.IsPopupActive(EPOPUP_TYPE::PopupTrade));
}
