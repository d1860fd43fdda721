// Clears a floor of the tower several times at once. The membership's clears go first, then the tickets for it.
#include <cmath>

#include "core/request_guard.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/records.hpp"
#include "scenes/tower/decomposition_choice.hpp"
#include "state/dungeons/tower.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/shop/memberships.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/reward_list.hpp"

using namespace Defines;

namespace {

constexpr std::int64_t AlwaysNamed = 6026064;

// The chosen count drives everything: a change runs Show, which works out the costs and the
// expected loot, and Sweep sends the same count to the server.
class PopupRicePotImmediate final : public PopupOf<PBRicePotImmediate> {
 public:
  Link<ZWTMPro> titleDesc{this, "titleDesc"};
  CountPicker count{this, "slider", "plus", "minus"};
  Link<Button> maxBtn{this, "maxBtn"};
  Link<ZWTMPro> sweepCountText{this, "sweepCountText"}, monthlyTicketText{this, "monthlyTicketText"},
      freeTicketText{this, "freeTicketText"};
  Link<ResourceDictScrollView> scrollViewDict{this, "scrollViewDict"};
  Link<DecompositionChoice> decompositionUI{this, "decompositionUI"};
  Link<Button> CancelBtn{this, "CancelBtn"}, sweepBtn{this, "sweepBtn"};

  // While the request is under way the popup stays, for Cancel as well as for back.
  void PressBackButton() override { if (!asked_.Waiting()) Close(); }

 private:
  void Start() override {
    titleDesc->SetText(arg->floor);
    sweepBtn->clicked.Subscribe(this, [this] { Run(Sweep()); });
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    maxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    // Payable is handed over as a function and bounds the count from above; Show runs with the
    // number picked.
    count.Offer(1, Payable, [this](int times) { Show(times); });
  }
  static std::int64_t Free() { return ZKUserInfo::GetRicePotImmediatelyFreeTicket(); }
  static std::int64_t Monthly() { return ZKUserInfo::GetRicePotSweeps(); }
  // Each sweep takes one ticket and one clear, so the scarcer of them sets the limit: 5 tickets
  // with 2 free and 1 monthly clear allow 3.
  static std::int64_t Payable() {
    return std::min(ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket), Free() + Monthly());
  }

  void Show(int times) {
    sweepCountText->SetText(times, count.Most());
    // Monthly clears are counted first: 5 sweeps with 3 of them show 3 here and 2 in the free
    // text. The second line stops at 0 when the monthly ones suffice.
    monthlyTicketText->SetText(std::min<std::int64_t>(times, Monthly()), Monthly());
    freeTicketText->SetText(std::max<std::int64_t>(0, times - Monthly()), Free());
    // Keyed by item type, so several entries of one type become a single sum.
    std::map<std::int64_t, Ref<ItemData>> expected;
    auto add = [&](std::int64_t type, std::int64_t amount) {
      // The first access creates an empty entry, which gets an item with a count of 0 to add to.
      auto& item = expected[type];
      if (!item) item = ExtendedHelper::ItemOf(type, 0);
      item->ItemCount += amount;
    };
    // Fractions are cut off after multiplying by the number of sweeps: 15 each, 3 times, at a
    // factor of 1.1 make 49.5 and show 49.
    for (auto& item : arg->itemDataList)
      if (item->ItemCount >= 1 && !IsWorthless(*item))
        add(item->ItemType, std::int64_t(double(item->ItemCount * times) * Factor(item->ItemType)));
    // Adding 0 makes sure that this item is listed even when the floor doesn't bring it.
    add(AlwaysNamed, 0);
    scrollViewDict->UpdateData(expected);
  }
  // Points for the world boss, once nobody fights it any more
  static bool IsWorthless(const ItemData& item) {
    // Just NameHunt items are affected, and just in the two season states named below; all other
    // items count as usual.
    int state = ZKUserInfo::SeasonState(SeasonType::WorldBossDungeon);
    return item.ItemType == Extension::ToID(ItemNameHunt::NameHunt) &&
           (state == int(WorldBossDungeonSeasonState::ResultAndTrade) ||
            state == int(WorldBossDungeonSeasonState::ViewResult));
  }
  static double Factor(std::int64_t itemType) {
    // Without a running membership there is no buff, and the factor is 1.
    auto buff =
        ZKUserInfo::GetRunningMembership(MembershipType::Mirelo)
            ? DataManager::GetMonthlyMembershipBuff(MembershipType::Mirelo, BuffType::AddItemCountRate, itemType)
            : nullptr;
    // The rate is in millionths and rounded to a thousandth: 125,400 becomes 125.4, then 125, and
    // gives 1.125.
    return buff ? 1 + std::round(double(buff->buffValue) / 1000) / 1000 : 1;
  }

  Task<> Sweep() {
    auto& choice = *decompositionUI;
    // A grade counts only while the main toggle is on as well, whatever its own toggle shows.
    auto asked = [&](const Link<Toggle>& grade) { return choice.autoToggle->isOn && grade->isOn; };
    co_await asked_.Send(RicePotImmediatelyClearReq(arg->floor, count.Count(), asked(choice.normalToggle),
                                                        asked(choice.higherToggle), asked(choice.godInvenToggle)));
    Close();
  }
  // Takes in the picker's controls beside the button, and must stay declared after them so that
  // they exist when it is built.
  RequestGuard asked_{sweepBtn, count.slider, count.plus, count.minus, maxBtn};
};

}  // namespace
static const RegisteredPopup<PopupRicePotImmediate> registered(
    "PopupRicePotImmediate", {.example = Examples::Of<PBRicePotImmediate>([](auto& arg) {
                                arg.floor = 1;
                                arg.itemDataList = Examples::Rewards();
                              })});
