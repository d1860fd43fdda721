// Narrows all lists of units by region, class and kind of damage. A preview shows who is left.
#include "core/notices.hpp"
#include "model/popups/units.hpp"
#include "state/party/party_types.hpp"
#include "state/units/unit_filter.hpp"
#include "state/units/unit_lists.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_filter_toggles.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using namespace Defines;

namespace {

// Turns the state of the toggles into bits and shows which units of arg->info pass them. Start
// sets the toggles, from the stored value or from the region of the party type, and draws the
// first preview; the toggles hold Preview as their callback for later changes. Only Confirm writes
// the bits back, so cancel leaves the stored filter as it was.
class PopupCharacterFilter final : public PopupOf<CharacterFilterInfo> {
 public:
  UnitFilterToggles filter{this};
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};
  Link<Button> cancelmBtn{this, "cancelmBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    cancelmBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.Subscribe(this, [this] { Confirm(); });
    filter.Wire([this] { Preview(); });
    int stored = ZKUserInfo::my.characterFilter->filterValue;
    // Zero counts as nothing stored. Only then is the region tried, so a stored filter wins over
    // it.
    if (stored) filter.Restore(stored);
    else if (DataManagerExtension::CheckRegionDailyDungeon(arg->partyType))  // a region's floor starts with its own
      filter.regions.Choose([this](int region) {
        return DataManagerExtension::GetRegionFloorPartyType(UnitRegionType(region)) == arg->partyType;
      });
    Preview();
  }
  void Preview() { unitScrollView->SetItemList(CharacterFilter2::GetFilteringList(filter.Bits(), arg->info)); }
  void Confirm() {
    constexpr int NobodyLeft = 61775;
    // Counts the rows that the last Preview put into the list.
    if (!unitScrollView->GetItemCount()) return ShowPush(NobodyLeft);
    ZKUserInfo::my.characterFilter->filterValue = filter.Bits();
    // Comes after the value is written, so whoever is told reads the new one.
    ZKUserInfo::my.characterFilter->OnNext();
    Close();
  }
};

}  // namespace

static const RegisteredPopup<PopupCharacterFilter> registered("PopupCharacterFilter", {
    .example = Examples::Of<CharacterFilterInfo>([](auto& arg) { arg.info = ZKUserInfo::GetUnitListData(); })});
