// The floor that the player has left and the one he has reached, by what each yields in a minute.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/hub.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/tables/indexes.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

// Compares two training floors by their gold and experience per minute. Start needs table rows for
// both floors and fills the left side once from prevfloor; the side of the reached floor goes
// through ShowReached, which also runs when the server reports a newly started training. Both
// sides share SetUnitPerMin, which turns a yield per tick into one per minute and picks the unit
// to match.
class PopupAFKFloorClearInfo final : public PopupOf<PBAFKFloorClearInfo> {
 public:
  Link<ZWTMPro> prevFloorValueText{this, "prevFloorValueText"};
  Link<ZWTMPro> prevFloorGoldPerMinText{this, "prevFloorGoldPerMinText"},
      prevFloorGoldPerMinUnitText{this, "prevFloorGoldPerMinUnitText"};
  Link<ZWTMPro> prevFloorExpPerMinText{this, "prevFloorExpPerMinText"},
      prevFloorExpPerMinUnitText{this, "prevFloorExpPerMinUnitText"};
  Link<ZWTMPro> curFloorValueText{this, "curFloorValueText"};
  Link<ZWTMPro> curFloorGoldPerMinText{this, "curFloorGoldPerMinText"},
      curFloorGoldPerMinUnitText{this, "curFloorGoldPerMinUnitText"};
  Link<ZWTMPro> curFloorExpPerMinText{this, "curFloorExpPerMinText"},
      curFloorExpPerMinUnitText{this, "curFloorExpPerMinUnitText"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    auto previous = DataManager::TryGetAFKTrainingInfo(arg->prevfloor);
    // Both rows are needed before anything is shown: if one is missing, the texts stay untouched
    // and later floors are not followed.
    if (!previous || !DataManager::TryGetAFKTrainingInfo(arg->curfloor)) return;
    auto& row = *previous->floorScript;
    prevFloorValueText->SetText(row.floor);
    SetUnitPerMin(row.gold, *prevFloorGoldPerMinText, *prevFloorGoldPerMinUnitText);
    SetUnitPerMin(row.exp, *prevFloorExpPerMinText, *prevFloorExpPerMinUnitText);
    ShowReached(arg->curfloor);
    // The popup may still be open when the training starts on another floor. Only the reached side
    // is redrawn; the floor left behind stays as it was.
    Managers::Server().Events().OnStartAFKTraningAckAfterEndEffect.Subscribe(
        this, [this](auto& training) { ShowReached(training->floor); });
  }
  void ShowReached(int floor) {
    auto reached = DataManager::TryGetAFKTrainingInfo(floor);
    // An unknown floor leaves the values shown before in place.
    if (!reached) return;
    auto& row = *reached->floorScript;
    curFloorValueText->SetText(row.floor);
    SetUnitPerMin(row.gold, *curFloorGoldPerMinText, *curFloorGoldPerMinUnitText);
    SetUnitPerMin(row.exp, *curFloorExpPerMinText, *curFloorExpPerMinUnitText);
  }
  static void SetUnitPerMin(std::int64_t perTick, ZWTMPro& text, ZWTMPro& unit) {
    constexpr int Thousands = 49856, Ones = 50049;
    auto seconds = DataManager::GetConstValue(Defines::ConstDefType::AFKTraningRewardTickTime);
    // Counts the whole ticks in a minute. With a tick of 10 seconds and 250 gold per tick, that is
    // 250 * 6 = 1500, shown as 1.50 with the thousands unit. A tick time of 0 gives 0 instead of a
    // division by zero.
    auto value = perTick * (seconds ? 60 / seconds : 0);
    if (value > 999) text.SetPlain(Format("{0:N2}", float(value) * 0.001f));
    else text.SetText(value);
    // Uses the same limit as the number above, so the two agree: 999 stays 999 with the plain
    // unit, 1000 becomes 1.00 with the other.
    unit.SetStringID(value > 999 ? Thousands : Ones);
  }
};

static const RegisteredPopup<PopupAFKFloorClearInfo> registered(
    "PopupAFKFloorClearInfo", {.stopsGame = false, .example = Examples::Of<PBAFKFloorClearInfo>([](auto& arg) {
                                                     arg.prevfloor = 1, arg.curfloor = 2;
                                                   })});
