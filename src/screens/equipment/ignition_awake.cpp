// Awakens ignition weapons by pieces of their own; legendary ones can take pieces that serve them all.
#include "core/notices.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/equipment/awaken_steps.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/equipment/ignition.hpp"
#include "state/items/items.hpp"
#include "state/pref_flag.hpp"

using namespace Defines;

class IgnitionAwakeUI final : public GrowthPanel {
 public:
  Link<Image> starOrigin{this, "starOrigin"};  // copied for each awakening, with the next one
  Link<ZWTMPro> effectDescText{this, "effectDescText"}, effectNextDescText{this, "effectNextDescText"};
  Link<Node> awakeStatTitleObj{this, "awakeStatTitleObj"};
  Link<AwakeStatDescUI> awakeStatOrigin{this, "awakeStatOrigin"};  // the option that it opens
  Link<ZWTMPro> conditionText{this, "conditionText"};              // how far it must be enhanced first
  Link<Button> helpBtn{this, "helpBtn"};
  Link<AwakenStatInfoUI> awakenStatInfoUI{this, "awakenStatInfoUI"};  // the options at each awakening

 private:
  void Start() override {
    GrowthPanel::Start();
    helpBtn->clicked.SubscribeFirst(1, this, [this] {
      if (item_) awakenStatInfoUI->Init(item_);
    });
  }
  void Draw(const Ref<ItemData>& item, const ItemInfoScript& row) override {
    if (DataManager::IsMaxEquipAwake(item)) return Leave();
    ShowStars(item->awake, int(row.rarity));
    ShowEffect(*item);
    auto step = DataManager::GetIgnitionAwakeInfo(row.rarity, item->awake);
    bool ready = step && item->enhance >= step->enhanceCondition;
    conditionText->node().SetActive(step && !ready);
    delayButton->node().SetActive(ready);
    if (!step) return;
    conditionText->SetText(step->enhanceCondition);
    constexpr std::int64_t Tarnvel = Extension::ToID(ItemMaterialType::Tarnvel);
    delayButton->interactable = cost.Show(
        {{Piece(row, *step), step->ingnitionMaterialCount}, {Tarnvel, step->tarnvelCount}}, step->gold);
  }
  void ShowStars(int awake, int rarity) {
    stars_.Clear();
    for (int i = 0; i <= awake; ++i)
      Run(Icons::LoadIgnitionAwakeStarImage(&stars_.Add(), rarity,
                                            i == awake ? Icons::GradeSize::L : Icons::GradeSize::M));
  }
  void ShowEffect(const ItemData& item) {
    effectDescText->SetPlain(BasePassiveText(item.ItemType, item.awake));
    effectNextDescText->SetPlain(BasePassiveText(item.ItemType, item.awake + 1));
    options_.Clear();
    for (auto& option : DataManager::GetIgnitionAwakeStatList(item.ItemType))
      if (option->openAwake == item.awake + 1 && !options_.size())
        options_.Add().InitNext(option->statType, option->value, 0, item.awake, 0);
    awakeStatTitleObj->SetActive(options_.size() > 0);
  }
  // Its own, as long as there is one.
  std::int64_t Piece(const ItemInfoScript& weapon, const IgnitionWeaponAwakeInfoScript& step) {
    constexpr std::int64_t ForAll = Extension::ToID(ItemMaterialType::LegendIgnitionWeaponPiece);
    auto own = DataManager::PieceOfIgnitionWeapon(weapon.ItemType);
    takesCommonPieces_ = weapon.rarity == ItemRarity::Legend && step.useLegendIngnitionWeaponPiece &&
                         !DataManager::IsCollaboIgnitionWeapon(weapon.ItemType) &&
                         ZKUserInfo::GetResourceValue(own) <= 0 && ZKUserInfo::GetResourceValue(ForAll) >= 1;
    return takesCommonPieces_ ? ForAll : own;
  }

  Task<> Grow(Ref<ItemData> item) override {
    constexpr int TakeCommonPieces = 60553, Awakened = 16373;
    static const PrefFlag asksNoMore = "HLV_LEGEND_PIECE_USE_WARN";
    if (takesCommonPieces_ && !asksNoMore && co_await Ask(TakeCommonPieces) != Answer::Yes) co_return ReactiveUI();
    auto answer = co_await asked_.Send(EquipIgnitionWeaponAwakenReq(item->ItemUID));
    if (answer != Errors::S_OK) co_return ReactiveUI();
    co_await ShowResult(ResultOf(answer->resultItem, answer->addDatas, Define::EEQUIP_RESULT_TYPE::SUCCESS, Awakened));
  }
  bool takesCommonPieces_ = false;
  Copies<Image> stars_{starOrigin};
  Copies<AwakeStatDescUI> options_{awakeStatOrigin};
};

static const Registered<IgnitionAwakeUI> registered("IgnitionAwakeUI");
