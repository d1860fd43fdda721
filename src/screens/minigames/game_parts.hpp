#pragma once
// What the minigames of events have in common: machines that play their parts one after the other, stamps, sounds, and
// the rewards for going on.
#include "core/managers.hpp"
#include "core/request_guard.hpp"
#include "engine/world/figure.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/reward_list.hpp"

namespace Minigames {

void PlaySound(std::string name, std::string bundle = "ui_sfx/event/minigames");
// For as long as the text is there. With the next period its game is shown anew, as soon as nothing plays there.
void ShowTimeLeft(ZWTMPro& text, const UserTimeEvent& event, std::function<bool()> plays);
void ShowRewards(const List<Ref<ItemData>>& items, std::function<void()> onClose = {});
std::string NameOf(std::int64_t itemType);

}  // namespace Minigames

// Several figures that play as one: an oven and its door, a chest and its lid.
class Machine final : public Component {
 public:
  Setting<std::string> looks{this, "looks"};  // of bundles/ui/minigames, from back to front: chest_back+chest_front
  Event<const std::string&> happened;                        // moments of the first one

  void Rest();                                               // its idle animation, over and over
  Task<> Play(std::string animation);                        // until it ends; at once if there is none
  void SetSpeed(float speed);                                // of this and all that follows

 private:
  void Awake() override;
  Task<> Load(Handle<Figure> figure, std::string look);
  void PlayAll(const std::string& animation, bool loop, std::function<void()> onEnd = {});
  std::vector<Handle<Figure>> figures_;
  int loading_ = 0;
  float speed_ = 1;
};

// A stamp that is pressed onto something
class StampImage final : public Component {
 public:
  Link<Label> stampImg{this, "stampImg"};
  Setting<float> punchTime{this, "punchTime", 0.8f}, fadeDuration{this, "fadeDuration", 0.4f};

  void Show(bool stamped);
  Task<> Press();                                            // until it is seen in full

 private:
  Tween punch_, fade_;
};

// A goal with one or two rewards, which a tap takes once it is reached.
struct Milestone {
  int goal = 0;
  List<Ref<ItemData>> rewards;                               // two at most
  std::function<std::pair<int, int>()> progress;             // how far the player is, and up to where he has taken them
  std::function<void(RequestGuard&)> take;                   // all that are reached
};
class MilestoneRow final : public BaseScrollViewItem<Milestone> {
 public:
  Link<ZWTMPro> txtTitle{this, "txtTitle"}, txtCount{this, "txtCount"};
  Link<ResourceRewardScrollViewItem> reward01{this, "reward01"}, reward02{this, "reward02"};
  Link<Button> takeBtn{this, "takeBtn"};
  Link<Node> completeObj{this, "completeObj", Optional};     // taken
  Setting<Color> titleColor{this, "titleColor", {1, 1, 1, 1}}, countColor{this, "countColor", Color::Hex(0xfffde4ff)},
      takenTitleColor{this, "takenTitleColor", Color::Hex(0xcb7c47ff)},
      takenCountColor{this, "takenCountColor", Color::Hex(0xff8b3dff)};

  void Init(const Milestone& milestone, int index = 0) override;
  void UpdateUI();
  int Goal() const { return shown_.goal; }

 private:
  void Start() override;
  bool IsReady() const;
  Milestone shown_;
  RequestGuard asked_{takeBtn};
};
class MilestoneList final : public BaseScrollView<MilestoneRow, Milestone> {
 public:
  void UpdateUI() { for (auto& row : GetItem()) row->UpdateUI(); }
  void ShowFrom(int taken) { Run(GlideTo(taken)); }          // glides to the last one that was taken

 private:
  Task<> GlideTo(int taken);
};
