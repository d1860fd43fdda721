// Tabs at the edge of the house, one for each thing that waits there. When the house has come near they tell
// what it is.
#include "engine/ui/widget_tweens.hpp"
#include "scenes/house/agit_scene.hpp"
#include "state/house/house_alarms.hpp"
#include "state/user_info.hpp"
#include "ui/text/zw_tmpro.hpp"

using Define::AgitNotice;

namespace {

// Shows a tab while the thing it stands for is waiting, and slides a text box out to say what. The
// table pairs each notice type with a text and a test; a tab finds its row by noticeType at Start,
// then runs the test every second and after each change of the player's data. Tell runs when the
// tab is pressed or the house opens, and Show brings the box out, holds it and takes it back.
struct Kind {
  AgitNotice type;
  int text;
  bool (*waits)();
};
constexpr Kind kinds[] = {{AgitNotice::FriendshipReward, 35032, HouseAlarms::UnitReward},
                          {AgitNotice::CitizenReward, 35033, HouseAlarms::CitizenReward},
                          {AgitNotice::SeafishReward, 35034, HouseAlarms::GuardianReward},
                          {AgitNotice::AgitExpeditionReward, 35035, HouseAlarms::ExpeditionBack},
                          {AgitNotice::CitizenArrangement, 35037, HouseAlarms::RoomForCitizen},
                          {AgitNotice::UnitArrangement, 35036, HouseAlarms::RoomForUnit},
                          {AgitNotice::AgitLevelup, 35038, HouseAlarms::LevelUp},
                          {AgitNotice::SeafishLevelUp, 35039, HouseAlarms::GuardianLevelUp}};

}  // namespace

class AgitNoticeUI final : public Component {
 public:
  Setting<AgitNotice> noticeType{this, "noticeType"};
  Link<Button> openBtn{this, "openBtn"};
  Link<CanvasGroup> descBox{this, "descBox"};
  Link<ZWTMPro> desc{this, "desc"};
  Setting<float> viewtimer{this, "viewtimer", 10}, moveDuration{this, "moveDuration", 0.5f};

 private:
  void Start() override {
    for (auto& kind : kinds)
      if (kind.type == noticeType) kind_ = &kind;
    // A type without a row hides the tab before anything is subscribed, so UpdateOnOff never meets
    // a null kind_.
    if (!kind_) return node().SetActive(false);
    desc->SetStringID(kind_->text);
    descBox->node().SetActive(false);
    openBtn->clicked.Subscribe(this, [this] { Tell(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateOnOff(); });
    Every(1, this, [this] { UpdateOnOff(); });  // expeditions come back
    UpdateOnOff();
    AgitSceneInit::Current()->bAgitOpen.Watch(this, [this](bool open) {
      if (open && node().Active()) Tell();
    });
  }
  void UpdateOnOff() { node().SetActive(kind_->waits()); }

  void Tell() {
    // The box stays active from the start of Show to its end, so further presses meanwhile don't
    // start a second run.
    if (!descBox->node().ActiveSelf()) Run(Show());
  }
  Task<> Show() {
    auto& box = *descBox->node().rect();
    descBox->node().SetActive(true);
    descBox->alpha = 0;
    co_await NextFrame();  // its place is known once it is laid out
    if (place_ < 0) place_ = box.AnchoredPosition().x;
    // It starts one width to the side: with place_ at 40 and a width of 300 it slides from 340 to
    // 40, and later back.
    box.SetAnchoredPosition({place_ + box.Width(), box.AnchoredPosition().y});
    co_await Slide(place_, 1);
    co_await Seconds(viewtimer);
    co_await Slide(place_ + box.Width(), 0);
    descBox->node().SetActive(false);
  }
  Task<> Slide(float to, float alpha) {
    // Move and fade share moveDuration, so waiting for the fade covers both.
    Tweens::AnchoredX(*descBox->node().rect(), to, moveDuration).SetEase(Ease::OutExpo);
    co_await Tweens::Fade(*descBox, alpha, moveDuration).SetEase(Ease::OutExpo).Ended();
  }
  const Kind* kind_ = nullptr;
  float place_ = -1;  // of the box when it is out
};

static const Registered<AgitNoticeUI> registered("AgitNoticeUI");
