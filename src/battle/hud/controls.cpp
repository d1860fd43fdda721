// The controls over a fight: its menu, and whether the party fights by itself.
#include "battle/mode.hpp"
#include "battle/hud/sides.hpp"
#include "engine/ui/input.hpp"
#include "state/local_data.hpp"
#include "state/story/lessons.hpp"

using LocalData::KeyType::StoryAutoBattle;

// The button shows nothing itself. It sets the scene's observable, which IngamePauseMenu watches.
class IngamePauseBtn final : public Component {
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [] {
      if (auto scene = CurrentScene<IDungeonState>()) scene->MenuVisibleObservable().Set(true);
    });
  }
};

// What is seen while the fight stands still for its menu.
class IngamePauseMenu final : public Component {
 public:
  Link<Node> menuObj{this, "menuObj"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    auto scene = CurrentScene<IDungeonState>();
    if (!scene) return node().SetActive(false);
    auto& menu = scene->MenuVisibleObservable();
    // The observable alone says whether the menu is open. The close button and the back key just
    // write to it, and the visible node follows here.
    menu.Watch(this, [this](bool visible) { menuObj->SetActive(visible); });
    closeBtn->clicked.Subscribe(this, [&menu] { menu.Set(false); });
    BackKey::Subscribe(this, [&menu] {
      // Read before it is set to false, as the return value tells whether the key was used. With
      // the menu closed it returns false and leaves the key to others.
      bool open = menu;
      menu.Set(false);
      return open;
    });
  }
};

class IngameAutoToggle final : public Component {
 public:
  Link<Button> autoBtn{this, "autoBtn", Optional};
  Link<Node> onEffect{this, "onEffect"};

 private:
  void Awake() override {
    constexpr int FirstFight = 1, AutoButton = 2;
    // Until the first fight is passed the toggle stays hidden, and a tutorial event for this
    // button brings it out.
    if (ZKUserInfo::Passed(FirstFight)) return;
    node().SetActive(false);
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      if (event.tutorialEventType == TutorialEventType::ActiveUI && event.arg1 == AutoButton) node().SetActive(true);
    });
  }
  void Start() override {
    scene_ = CurrentScene<IGameData>();
    if (autoBtn)
      autoBtn->clicked.Subscribe(this, [this] {
        if (auto* side = Side()) Toggle(!side->autoData.isAutoMoveAndUltimateSkill);
      });
  }
  // Null until loading has completed, so the click and Update have to test it.
  DungeonPlayerInfo* Side() const { return scene_ && scene_->OnLoadingComplete.Last() ? SideOf(*scene_, -1) : nullptr; }

  // Follows Side() without a test, so call it only after one, as the click does.
  void Toggle(bool on) {  // the device remembers it for all stages of the story; elsewhere it holds for one fight
    Side()->autoData.isAutoMoveAndUltimateSkill = on;
    if (scene_->Mode().chapter) LocalData::Set(StoryAutoBattle, on);
  }

  void Update() override {
    auto* side = Side();
    if (!side) return;
    auto& byItself = side->autoData.isAutoMoveAndUltimateSkill;
    // The stored setting can only switch the side on here, never off. Switching off works because
    // Toggle clears both values; if it cleared the side's alone, the next Update in a story
    // chapter would switch it on again.
    if (scene_->Mode().chapter && LocalData::Get(StoryAutoBattle)) byItself = true;
    onEffect->SetActive(byItself);
  }
  Face<IGameData> scene_;
};

static const Registered<IngamePauseBtn> pauseBtn("IngamePauseBtn");
static const Registered<IngamePauseMenu> pauseMenu("IngamePauseMenu");
static const Registered<IngameAutoToggle> autoToggle("IngameAutoToggle");
