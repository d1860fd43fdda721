#pragma once
// Small things that templates put on objects: pictures that take turns, page marks, and objects that hide
// where they don't belong.
#include "core/managers.hpp"
#include "core/serializable_dictionary.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/scroll.hpp"

// Pictures at one place, turned by buttons and by themselves.
class ImageSwap final : public Component {
 public:
  Links<Image> listImage{this, "listImage"};
  Setting<float> delayTime{this, "delayTime", 1.5f};
  Setting<bool> automatic{this, "automatic", true};
  Link<Button> prevBtn{this, "prevBtn"}, nextBtn{this, "nextBtn"};
  int MovePage(int page);                                    // fades it in over the others; gives the page that it is

 private:
  void Start() override;
  Task<> Swap();
  int index_ = 0;
};

// A mark for each page, and buttons to the next ones.
class NavigationUI final : public Component {
 public:
  Link<Button> prevBtn{this, "prevBtn"}, nextBtn{this, "nextBtn"};
  Link<Node> iconParent{this, "iconParent"};
  Link<Toggle> iconOrigin{this, "iconOrigin"};
  std::function<void(int)> OnSelect;                         // another page is the current one
  void Init(int maxCount, int cursor);
  int GetIndex() const { return cur_; }

 private:
  void Start() override;
  void ShowButtons();
  std::vector<Handle<Toggle>> icons_;
  Value<int> cur_;
  int max_ = 0;
};

class SimpleSpriteAnimation final : public Component {
 public:
  Setting<float> timer{this, "timer", 0.1f};                 // seconds of each picture
  Setting<std::vector<Ref<Sprite>>> sprites{this, "sprites"};

 private:
  void Start() override;
  std::size_t index_ = 0;
};

class ObjectHide final : public Component {
 public:
  Setting<Defines::RuntimePlatform> hidePlatform{this, "hidePlatform", Defines::RuntimePlatform::Android};

 private:
  void Start() override;
};

// Hides its object once, at its start: where one of the conditions holds or, turned around, where one fails.
class ObjectHide2 final : public Component {
 public:
  Setting<bool> bOption{this, "bOption", true};
  Setting<std::vector<int>> platformList{this, "platformList"};
  Setting<std::vector<Define::Scene>> sceneList{this, "sceneList"};
  Setting<std::vector<std::string>> versionList{this, "versionList"}, packageNameList{this, "packageNameList"};
  Setting<std::vector<Defines::SystemLanguage>> languageList{this, "languageList"};
  Setting<std::int64_t> storyCompleteUID{this, "storyCompleteUID", -1};
  SerializableDictionary<Defines::ServerEventType, int> dicServerTimeEvent{this, "dicServerTimeEvent"};

 private:
  void Start() override { if (Hides()) node().SetActive(false); }
  bool Hides() const;
};

// On a computer there are keys in place of touches: what is only for one of them comes or goes there.
class GooglePlayGameDetector final : public Component {
 public:
  enum class ActionWhenGPG { TurnOff, TurnOn };
  Setting<ActionWhenGPG> actionWhenGPG{this, "actionWhenGPG"};

 private:
  void Awake() override { Trigger(); }
  void OnEnable() override { Trigger(); }
  void Trigger();
};

// Pages ------------------------------------------------------------------------------------------

using HorizontalScrollSnapRect = PageSnapper;

// A mark for each page of a pager; switching one on goes there.
class HorizontalScrollSnapRectNavigation final : public Component {
 public:
  Link<PageSnapper> snapRect{this, "snapRect", Optional};      // a carousel tells its own
  Link<Toggle> originNavigationIcon{this, "originNavigationIcon"};

 private:
  void Start() override;
  void Rebuild(int pages);
  std::vector<Handle<Toggle>> navigations_;
};

// Hands the drags that it can't use to another view, as a list in a pager does.
class ScrollRectDoubleScroll final : public ScrollView {
 public:
  Link<Node> targetTransFrom{this, "targetTransFrom"};
  void OnInitializeDrag(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 private:
  void Route(void (DragHandler::*call)(PointerEvent&), PointerEvent& event);
  bool routeToParent_ = false;
};

// A smooth path through points, and places along it at even steps.
class CatmullRomSpline final : public Component {
 public:
  Links<Node> controlPointsList{this, "controlPointsList"};  // the first and the last two only steer
  Setting<float> offset{this, "offset", 0};                  // between the even places
  Setting<int> missionIconOffset{this, "missionIconOffset", 10};
  void GetPath(std::vector<Vec3>& paths, std::vector<Vec3>& point) const;  // appends to both
  static Vec3 GetCatmullRomPosition(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3);
  int ClampListPos(int pos) const;
};
