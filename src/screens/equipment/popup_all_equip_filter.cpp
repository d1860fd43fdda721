// Many units wear the same thing: all of those that a filter leaves.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_filter.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_filter_toggles.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using namespace Defines;

namespace {

// Each change of the filter rebuilds units_, and that one list is both shown and sent, so the
// player agrees to exactly the units he sees. The item itself comes from the argument and stays
// the same while the popup is open.
class PopupAllEquipFilter final : public PopupOf<PBAllEquipFilter> {
 public:
  UnitFilterToggles filter{this};
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};
  Link<Button> cancelmBtn{this, "cancelmBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  void Start() override {
    cancelmBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Confirm()); });
    filter.Wire([this] { ShowUnits(); });
    ShowUnits();
  }
  void ShowUnits() {
    units_ = CharacterFilter2::GetFilteringList(filter.Bits(), ZKUserInfo::my.Units);
    unitScrollView->SetItemList(units_);
  }
  Task<> Confirm() {
    constexpr int NobodyLeft = 40771, WearIt = 40650, TheyDo = 40770;
    // An empty list ends with a notice and leaves the popup open, so the filter can be loosened.
    if (units_.empty()) co_return ShowPush(NobodyLeft, 1);
    auto row = DataManager::GetItemInfoScriptData(arg->itemType);
    auto item = ZKUserInfo::GetItemInfo(arg->itemUID);
    // The row is needed for the title of the question, the owned item for its slot and uid.
    if (!row || !item) co_return;
    auto question = New<PBYesNo>();
    question->strName = row->nameID;
    question->strDesc = Managers::String().GetString(WearIt);
    auto units = List<std::int32_t>::Empty();
    // The ids are copied before the question is asked, so a later change of units_ cannot alter
    // what was agreed to.
    for (auto& unit : units_) units.push_back(unit->UnitID);
    if (co_await Ask(question) != Answer::Yes) co_return;
    if (arg->onEquipAll) arg->onEquipAll();
    // On an error the popup stays open with its filter untouched, ready for another try.
    if (co_await asked_.Send(
            EquipMountTargetUnitReq(ExtendedHelper::GetItemEquipSlotType(item), units, item->ItemUID)) != Errors::S_OK)
      co_return;
    ShowPush(TheyDo, 1);
    Close();
  }
  List<Ref<UnitData>> units_;
  RequestGuard asked_{confirmBtn};
};

static const RegisteredPopup<PopupAllEquipFilter> registered(
    "PopupAllEquipFilter", {.example = Examples::Of<PBAllEquipFilter>([](auto& arg) {
                              arg.itemUID = Examples::SwordUID, arg.itemType = Examples::Sword;
                            })});

}  // namespace
