#pragma once
// The levels of a pass: points lead from one to the next, each with a reward for everybody and one for those who bought
// the pass.
//
//   levels->Show(PassLevels(pass));
//   levels->OnItemClick.Subscribe(this, [this](auto* row) { if (row->Waits()) Claim(); });
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/reward_cell.hpp"

using PassLevel = Ref<SeasonpassRewardInfoScript>;

std::vector<PassLevel> PassLevels(int pass);                 // by the points that they take

struct PassStep {
  std::int64_t points = 0, needed = 0;                       // since the last level, and up to the next
  float Share() const { return needed ? float(points) / float(needed) : 0; }
};
PassStep StepOf(const std::vector<PassLevel>& levels, std::int64_t points);

struct OwnedPass {
  bool bought = false;
  int base = 0, cash = 0;                                    // levels whose rewards the player has taken
  bool operator==(const OwnedPass&) const = default;
};
OwnedPass OwnedPassOf(int pass);
void BuySeasonPass(const UserTimeEvent& pass);               // asks first

class SeasonPassRewardScrollViewItem final : public BaseScrollViewItem<PassLevel> {
 public:
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<ResourceRewardUI> normalReward{this, "normalReward"}, primeumReward{this, "primeumReward"};
  Link<Node> checkObj_norm{this, "checkObj_norm"}, checkObj_pri{this, "checkObj_pri"};  // taken
  Link<Node> completeObj_norm{this, "completeObj_norm"}, completeObj_pri{this, "completeObj_pri"};  // can be taken
  Link<Node> lockObj_pri{this, "lockObj_pri"}, specialObj{this, "specialObj"};
  Link<Image> rightgaugeRect{this, "rightgaugeRect"};        // the way to this level
  Link<Image> handleRect{this, "handleRect"};                // stands on the way where the player is
  Setting<Color> levelOn{this, "levelOn"}, levelOff{this, "levelOff"};  // of a level that was reached, and wasn't

  bool Waits() const {
    return completeObj_norm->ActiveSelf() || completeObj_pri->ActiveSelf();
  }  // for the player to take it
  void Init(const PassLevel& level, int index = 0) override;
};

class SeasonPassRewardScrollView final : public BaseScrollView<SeasonPassRewardScrollViewItem, PassLevel> {
 public:
  void Show(const std::vector<PassLevel>& levels);           // from where the player has come

 private:
  void OnEnable() override { shown_.reset(); }
  Task<> ScrollToTaken(int taken);
  void InitFirstItem(SeasonPassRewardScrollViewItem& item) override;
  std::vector<PassLevel> levels_;
  std::optional<std::tuple<int, std::int64_t, OwnedPass>> shown_;  // the pass, its points, and what was taken
};
