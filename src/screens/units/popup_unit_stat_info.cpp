// Every stat of a unit, in three sections of one striped list.
#include "engine/ui/controls.hpp"
#include "model/popups/units.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "ui/items/stat_lines.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

namespace {

// Lists a unit's stats under the headings attack, defence and others. Start works out the stats
// from the player's build, then goes through them once for each section, and copies the hidden
// line for those that belong there. UnitDetailStatUI fills such a copy with name, value and
// stripe. A single counter runs through the three sections, so the stripes alternate across their
// borders.
class UnitDetailStatUI final : public Component {
 public:
  Link<ZWTMPro> stat1TitleText{this, "stat1TitleText"}, stat1ValueText{this, "stat1ValueText"};
  Link<Image> back{this, "back"};
  void Init(EStatType stat, std::int64_t value, bool striped) {
    back->node().SetActive(striped);
    stat1TitleText->SetPlain(GameTexts::GetStatTypeString(stat));
    stat1ValueText->SetPlain(GameTexts::GetStatValueToString(stat, value));
  }
};
static const Registered<UnitDetailStatUI> line("UnitDetailStatUI");

class PopupUnitStatInfo final : public PopupOf<PBUnitStatInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<UnitDetailStatUI> origin{this, "origin"};
  Link<Node> parentAtk{this, "parentAtk"}, parentDef{this, "parentDef"}, parentEtc{this, "parentEtc"};
  Link<Node> atkTitleBack{this, "atkTitleBack"}, DefTitleBack{this, "DefTitleBack"}, EtcTitleBack{this, "EtcTitleBack"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // Serves only as the pattern, so each copy has to be switched on again below.
    origin->node().SetActive(false);
    // With no unit, or one without a table row, the popup stays empty and can only be closed.
    auto row = arg->unitData ? DataManager::GetUnitInfo(arg->unitData->UnitID) : nullptr;
    if (!row) return;
    auto build = DataManagerExtension::PlayerBuild(*arg->unitData, *row);
    auto power = DataManagerExtension::GetUnitAllStatInfo(build, *row);
    struct Section {
      EstatCategory category;
      Node& parent;
      Node& titleBack;
    } sections[] = {{EstatCategory::ATK, *parentAtk, *atkTitleBack},
                    {EstatCategory::DEF, *parentDef, *DefTitleBack},
                    {EstatCategory::ETC, *parentEtc, *EtcTitleBack}};
    // An even place gets the stripe. The first title is 0 and striped, two lines under it are 1
    // plain and 2 striped, and the next title is 3 and plain.
    int place = 0;  // titles count, too
    for (auto& section : sections) {
      section.titleBack.SetActive(place++ % 2 == 0);
      for (auto& [stat, value] : power.stats) {
        auto price = DataManager::GetStatBattlePointType(stat);
        // The category comes from the stat's price row, so a stat without one appears nowhere.
        // Those not meant for the unit's class or region are left out as well. Skipped stats don't
        // raise the counter, or two stripes could meet.
        if (!price || price->statCategory != section.category ||
            !DataManager::AppliesTo(*price, row->classType, build.region))
          continue;
        auto& made = origin->node().Copy(&section.parent);
        made.SetActive(true);
        made.Get<UnitDetailStatUI>()->Init(stat, value, place++ % 2 == 0);
      }
    }
  }
};
static const RegisteredPopup<PopupUnitStatInfo> registered(
    "PopupUnitStatInfo", {.example = Examples::Of<PBUnitStatInfo>([](auto& arg) {
                            arg.unitData = DataManager::GetDummyUnitData(Examples::Mir);
                          })});

}  // namespace
