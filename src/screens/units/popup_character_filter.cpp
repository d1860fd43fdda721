// Narrows all lists of units by region, class and kind of damage. A preview shows who is left.
#include "core/notices.hpp"
#include "model/popups/units.hpp"
#include "state/party/party_types.hpp"
#include "state/units/unit_filter.hpp"
#include "state/units/unit_lists.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using namespace Defines;

namespace {

class PopupCharacterFilter final : public PopupOf<CharacterFilterInfo> {
 public:
  Link<Toggle> regionAllBtn{this, "regionAllBtn"}, regionRegularBtn{this, "regionRegularBtn"}, regionFamilyBtn{this, "regionFamilyBtn"},
      regionVORNBtn{this, "regionVORNBtn"}, regionFreedomBtn{this, "regionFreedomBtn"};
  Link<Toggle> classAllBtn{this, "classAllBtn"}, classRevavovezBtn{this, "classRevavovezBtn"}, classSpearBearerBtn{this, "classSpearBearerBtn"},
      classLightBearerBtn{this, "classLightBearerBtn"}, classScoutBtn{this, "classScoutBtn"}, classWaveControllerBtn{this, "classWaveControllerBtn"};
  Link<Toggle> damageAllBtn{this, "damageAllBtn"}, damagePhysicalBtn{this, "damagePhysicalBtn"}, damageMagicalBtn{this, "damageMagicalBtn"};
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};
  Link<Button> cancelmBtn{this, "cancelmBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  // A row of toggles: the one for all of them, and one for each value, whose bits stand side by side in the filter.
  struct Group {
    Toggle* all;
    int firstBit;
    std::vector<std::pair<Toggle*, int>> values;
    int everything;                                    // also the bits that have no toggle
    bool AllOn() const { return std::ranges::all_of(values, [](auto& value) { return value.first->isOn.Get(); }); }
    bool AllOff() const { return std::ranges::none_of(values, [](auto& value) { return value.first->isOn.Get(); }); }
    int Bits() const {
      if (AllOn() || AllOff()) return everything << firstBit;
      int bits = 0;
      for (auto& [toggle, value] : values) bits |= toggle->isOn.Get() << (firstBit + value);
      return bits;
    }
  };

  void Start() override {
    groups_ = {{regionAllBtn.get(), 16, {{regionRegularBtn.get(), 1}, {regionFamilyBtn.get(), 2}, {regionVORNBtn.get(), 3}, {regionFreedomBtn.get(), 4}}, 0b11111},
               {classAllBtn.get(), 8, {{classRevavovezBtn.get(), 0}, {classSpearBearerBtn.get(), 1}, {classLightBearerBtn.get(), 2}, {classScoutBtn.get(), 3}, {classWaveControllerBtn.get(), 4}}, 0b11111},
               {damageAllBtn.get(), 0, {{damagePhysicalBtn.get(), 0}, {damageMagicalBtn.get(), 1}}, 0b11}};
    cancelmBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.Subscribe(this, [this] { Confirm(); });
    if (int stored = ZKUserInfo::my.characterFilter->filterValue) Restore(stored);
    for (auto& group : groups_) Wire(group);
    if (DataManagerExtension::CheckRegionDailyDungeon(arg->partyType)) StartWithFloor();
    Preview();
  }
  void Restore(int filter) {
    for (auto& group : groups_) {
      for (auto& [toggle, value] : group.values) toggle->isOn.Set(filter >> (group.firstBit + value) & 1);
      group.all->isOn.Set(group.AllOn());
    }
  }
  void Wire(const Group& group) {
    group.all->clicked.Subscribe(this, [this, &group] {
      for (auto& [toggle, value] : group.values) toggle->isOn.Set(group.all->isOn.Get());
      Preview();
    });
    for (auto& [toggle, value] : group.values)
      toggle->clicked.Subscribe(this, [this, &group, toggle = toggle] {
        if (!toggle->isOn.Get()) group.all->isOn.Set(false);
        Preview();
      });
  }
  void StartWithFloor() {                              // without a filter, with its own region alone
    auto& regions = groups_[0];
    int stored = ZKUserInfo::my.characterFilter->filterValue;
    if (!stored)
      for (auto& [toggle, value] : regions.values) toggle->isOn.Set(int(arg->partyType) - int(PartyType::RegionFloorRegular) + 1 == value);
    regions.all->isOn.Set(regions.AllOn());
  }

  void Preview() {
    filterValue_ = 0;
    for (auto& group : groups_) filterValue_ |= group.Bits();
    unitScrollView->SetItemList(CharacterFilter2::GetFilteringList(filterValue_, arg->info));
  }
  void Confirm() {
    constexpr int NobodyLeft = 61775;
    if (!unitScrollView->GetItemCount()) return ShowPush(NobodyLeft);
    ZKUserInfo::my.characterFilter->filterValue = filterValue_;
    ZKUserInfo::my.characterFilter->OnNext();
    Close();
  }

  std::vector<Group> groups_;
  int filterValue_ = 0;
};

}  // namespace

static const RegisteredPopup<PopupCharacterFilter> registered("PopupCharacterFilter", {
    .example = Examples::Of<CharacterFilterInfo>([](auto& arg) { arg.info = ZKUserInfo::GetUnitListData(); })});
