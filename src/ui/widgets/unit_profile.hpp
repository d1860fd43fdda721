#pragma once
// Units on screens: a still picture, the animated art, or a small figure; the player's badge; and figures
// that decorate a screen.
#include "engine/world/figure.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/bubble.hpp"
#include "ui/widgets/item_icon.hpp"

// A figure of a unit on a screen; the size is a percentage of the scale, 0 as much as 100.
void ShowUnitFigure(Figure& figure, const Ref<FigureData>& data, Vec3 scale, int size);

class ResourceProfileUI final : public Component {
 public:
  ResourceProfileUI();
  Setting<bool> dissolvePlay{this, "dissolvePlay", true};    // the still picture fades in
  Setting<int> profileNum{this, "profileNum", 2};            // which of the unit's pictures
  Link<Image> profileImage{this, "profileImage"}, backImage{this, "backImage"};
  Setting<float> duration{this, "duration", 0.3f};
  Link<Figure> skeletonGraphic{this, "skeletonGraphic"};
  Setting<bool> sdOn{this, "sdOn", false}, spineOn{this, "spineOn", false};  // the small figure; the animated art
  Setting<bool> scaleOn{this, "scaleOn", false};             // larger on screens narrower than the design
  Setting<bool> unLoadSpine{this, "unLoadSpine", true};
  Link<Button> soundBtn{this, "soundBtn"};
  Link<UnitVoiceUI> voiceBox{this, "voiceBox"};
  int unitID = 0;
  bool bgxAnimOn = false;                                    // with its background, where the art has one
  std::function<void()> spineSetting;                        // the art was placed

  void Init(int unit) { Run(Show(unit, ++turn_)); }
  // The unit's special art; before Init.
  void SetSpMode(bool on, bool otherUser) { spmode_ = on; spOtherUser_ = otherUser; }
  void PlayDialogue(Define::GameVoiceType line);
  void PlayMainDialgoue();
  void UpdateProfile(int profile);                           // the still picture
  void SpineObjFadeInOut(bool on);
  bool ExistIdlebgx() const { return skeletonGraphic && skeletonGraphic->Has("idle_bgx"); }  // the art has a background
  void SetGrayScale() { profileImage->material = Material::Gray(); }
  bool IsOverSize(float maxSize) const {
    return skeletonGraphic->node().scale.Length() >= Vec3{maxSize, maxSize, maxSize}.Length();
  }
  bool IsUnderSize() const { return skeletonGraphic->node().scale.Length() <= originSkeletonGraphicScale.Length(); }
  Vec3 originSkeletonGraphicScale{1, 1, 1};

 private:
  void Awake() override;
  void Start() override;
  void SetUp();
  void SetScaler();
  Task<> Show(int unit, int turn);
  Task<> ShowArt(const UnitInfoScript& unit, int turn);
  Task<> ShowFigure(const UnitInfoScript& unit, int turn);
  Task<> ShowPicture(int turn);
  bool HasSpecialArt(const UnitInfoScript& unit) const;
  void UnloadSpineAsset();
  void CountRelease();
  std::string Idle() const;
  void Touch();

  Handle<Node> spineObj_;
  int unLoadInitCount_ = 4, unLoadCount_ = 4;                // releases until unused assets may go
  int turn_ = 0;
  bool spmode_ = false, spOtherUser_ = false, bInit_ = false;
};

// The player's badge: a picture, and maybe a border that stands out around it.
class ResourceSmallProfileUI final : public Component {
 public:
  Link<ResourceIconUI> profileUnit{this, "profileUnit"};
  Setting<float> sizeDeltaDivision{this, "sizeDeltaDivision", 7.5f};
  Setting<bool> bUseDisabledColor{this, "bUseDisabledColor", false};
  Link<Node> disableObj{this, "disableObj"};

  void Init(int picture, int border);                        // by their ids
  void Init(std::int64_t pictureItem, std::int64_t borderItem);  // by their item numbers
  void SetDisabled() { Disable(true); }
  void SetAbled() { Disable(false); }
  int GetUnitID() const;

 private:
  void Disable(bool disabled) { if (bUseDisabledColor && disableObj) disableObj->SetActive(disabled); }
  void UpdateImg();
  Task<> SetBorder();
  std::int64_t unitItemtype_ = 0, borderItemtype_ = -1;
  Handle<ResourceIconUI> profileBorder_;
  int unitID_ = 0;
};

// Enters once, then idles, and answers a touch.
class SpineAniUI final : public Component {
 public:
  Setting<std::string> entryAniString{this, "entryAniString", "entry_01"}, idleString{this, "idleString", "idle"},
      touchString{this, "touchString", "touch"};
  Event<> entryAniComplete;
  void Init(std::string bundle, std::string asset, bool flipx) {
    Run(Load(std::move(bundle), std::move(asset), flipx));
  }
  bool SetAnimation(const std::string& name, bool loop, std::function<void()> onEnd = {});
  void SetTouch(std::function<void()> onEnd = {});
  void SetEntry();

 private:
  void OnEnable() override { SetEntry(); }
  Task<> Load(std::string bundle, std::string asset, bool flipx);
};
