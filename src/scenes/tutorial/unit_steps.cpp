// Steps of tutorials that present units.
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_filter.hpp"
#include "state/units/unit_lists.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"
#include "ui/widgets/unit_profile.hpp"

namespace {

// The player's list, of which only the protagonist can be chosen.
class CreateTutorialUnitList final : public Component {
 public:
  Link<UnitInfoScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override {
    constexpr int Protagonist = 2;
    auto units = ZKUserInfo::my.characterFilter->GetFilteredList(ZKUserInfo::GetUnitsWithUnowned());
    std::vector<int> others;
    // SetDarkUnit takes the units to shade, not the one to leave, so each listed UnitID except 2
    // is gathered.
    for (auto& unit : units) if (unit->UnitID != Protagonist) others.push_back(unit->UnitID);
    scrollView->SetItemList(units);
    scrollView->SetDarkUnit(others);
    scrollView->selectUnit.Set(Protagonist);
  }
};

// One unit, for some seconds or until a tap.
class TutorialGStarTest final : public Component {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  // With the defaults a tap counts from second 1, and without one the step ends by itself after 1
  // + 5 = 6 seconds.
  Setting<float> waitTime{this, "waitTime", 1}, AddWaitTime{this, "AddWaitTime", 5};
  Setting<int> tutorialUnitID{this, "tutorialUnitID", -1};
  Link<Label> unitNameText{this, "unitNameText"};
  Link<ResourceProfileUI> graphic{this, "graphic"};

 private:
  void Start() override {
    // The start time is captured as the handler is made; a tap before waitTime has passed is
    // dropped, not kept for later.
    closeBtn->clicked.Subscribe(this, [this, begin = Clock::Game()] { if (Clock::Game() - begin >= waitTime) GoOn(); });
    // Without a unit for the ID, picture and name stay as they are, but the tap and the timer
    // still move the step on.
    if (auto unit = DataManager::GetUnitInfo(tutorialUnitID)) {
      graphic->Init(unit->unitID);
      unitNameText->text = Managers::String().GetString(unit->nameID);
    }
    Run(Wait());
  }
  Task<> Wait() {
    co_await Seconds(waitTime + AddWaitTime);
    GoOn();
  }
  // Both a tap and the end of Wait lead here. The exchange lets the first through, so NextStep is
  // sent once.
  void GoOn() { if (!std::exchange(done_, true)) Managers::Tutorial().SendEvent(TutorialEventType::NextStep); }
  bool done_ = false;
};

const Registered<CreateTutorialUnitList> list("CreateTutorialUnitList");
const Registered<TutorialGStarTest> one("TutorialGStarTest");

}  // namespace
