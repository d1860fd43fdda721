// Awakens ignition weapons by pieces of their own; legendary ones can take pieces that serve them all.
#include "core/notices.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/equipment/awaken_steps.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/ignition.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/items.hpp"
#include "state/pref_flag.hpp"
#include "ui/widgets/awaken_marks.hpp"

using namespace Defines;

// Sends the awakening request and shows its result for two panels that draw the step in their own
// ways. In both, Draw shows the item's state and the cost of the next awakening, and Grow ends in
// Awaken. The first panel's Draw also settles, through Piece, whether shared pieces would be
// spent, and its Grow reads that decision, so the item has to be drawn before it is grown. The
// second panel offers only the weapon's own pieces and therefore asks nothing.
class IgnitionAwakening : public GrowthPanel {
 protected:
  Task<> Awaken(Ref<ItemData> item) {
    constexpr int Awakened = 16373;
    auto answer = co_await asked_.Send(EquipIgnitionWeaponAwakenReq(item->ItemUID));
    // A failed answer carries no result to show, so the coroutine ends here and ShowResult is not
    // reached.
    if (answer != Errors::S_OK) co_return ReactiveUI();
    co_await ShowResult(ResultOf(answer->resultItem, answer->addDatas, Define::EEQUIP_RESULT_TYPE::SUCCESS, Awakened));
  }
  static constexpr std::int64_t Tarnvel = Extension::ToID(ItemMaterialType::Tarnvel);
};

class IgnitionAwakeUI final : public IgnitionAwakening {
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
    awakenStatInfoUI->StayFor(*item);
    // A fully awakened weapon has no next step. Leaving here keeps ShowStars and ShowEffect from
    // drawing an awakening beyond the last.
    if (DataManager::IsMaxEquipAwake(item)) return Leave();
    ShowStars(item->awake, int(row.rarity));
    ShowEffect(*item);
    // The step may be null, and then both the condition and the button are hidden. Otherwise
    // exactly one of them shows: with a condition of 20, a weapon enhanced to 15 shows the
    // condition, and one at 20 shows the button.
    auto step = DataManager::GetIgnitionAwakeInfo(row.rarity, item->awake);
    bool ready = step && item->enhance >= step->enhanceCondition;
    conditionText->node().SetActive(step && !ready);
    delayButton->node().SetActive(ready);
    if (!step) return;
    conditionText->SetText(step->enhanceCondition);
    // The cost is filled in even while the condition is unmet. Piece is called within this line
    // and sets takesCommonPieces_, so the flag is renewed with the cost that is displayed.
    delayButton->interactable = cost.Show(
        {{Piece(row, *step), step->ingnitionMaterialCount}, {Tarnvel, step->tarnvelCount}}, step->gold);
  }
  void ShowStars(int awake, int rarity) {
    stars_.Clear();
    // The loop runs one past the present awakening, and that last star is the larger one. At
    // awakening 2 it draws two medium stars and then a large one for the third.
    for (int i = 0; i <= awake; ++i)
      Run(Icons::LoadIgnitionAwakeStarImage(&stars_.Add(), rarity,
                                            i == awake ? Icons::GradeSize::L : Icons::GradeSize::M));
  }
  void ShowEffect(const ItemData& item) {
    effectDescText->SetPlain(BasePassiveText(item.ItemType, item.awake));
    effectNextDescText->SetPlain(BasePassiveText(item.ItemType, item.awake + 1));
    options_.Clear();
    // Looks for an option that opens exactly at the next awakening: at awakening 2, one whose
    // openAwake is 3. The size check keeps the first match only, and without a match the title
    // below is hidden too.
    for (auto& option : DataManager::GetIgnitionAwakeStatList(item.ItemType))
      if (option->openAwake == item.awake + 1 && !options_.size())
        options_.Add().InitNext(option->statType, option->value, 0, item.awake, 0);
    awakeStatTitleObj->SetActive(options_.size() > 0);
  }
  // Its own, as long as there is one.
  std::int64_t Piece(const ItemInfoScript& weapon, const IgnitionWeaponAwakeInfoScript& step) {
    constexpr std::int64_t ForAll = Extension::ToID(ItemMaterialType::LegendIgnitionWeaponPiece);
    auto own = DataManager::PieceOfIgnitionWeapon(weapon.ItemType);
    // Shared pieces step in only when not a single own piece is left and at least one shared piece
    // is held. With one own piece and a step that takes five, the own kind is still returned. The
    // rarity, the step and the collaboration check can each rule the shared ones out.
    takesCommonPieces_ = weapon.rarity == ItemRarity::Legend && step.useLegendIngnitionWeaponPiece &&
                         !DataManager::IsCollaboIgnitionWeapon(weapon.ItemType) &&
                         ZKUserInfo::GetResourceValue(own) <= 0 && ZKUserInfo::GetResourceValue(ForAll) >= 1;
    return takesCommonPieces_ ? ForAll : own;
  }

  Task<> Grow(Ref<ItemData> item) override {
    constexpr int TakeCommonPieces = 60553;
    static const PrefFlag asksNoMore = "HLV_LEGEND_PIECE_USE_WARN";
    // The checks run from left to right, so the question appears only when shared pieces would be
    // spent and the preference doesn't silence it. An answer other than Yes ends here, before a
    // request is sent.
    if (takesCommonPieces_ && !asksNoMore && co_await Ask(TakeCommonPieces) != Answer::Yes) co_return ReactiveUI();
    co_await Awaken(std::move(item));
  }
  // Written by Piece while drawing and read by Grow. It belongs to the item and step drawn last.
  bool takesCommonPieces_ = false;
  Copies<Image> stars_{starOrigin};
  Copies<AwakeStatDescUI> options_{awakeStatOrigin};
};

// The same step at a glance: the weapon's marks before and after it, and all options that it has.
class IgnitionWeaponItemTranscendUI final : public IgnitionAwakening {
 public:
  Link<Image> gradeLeftImage{this, "gradeLeftImage"}, gradeRightImage{this, "gradeRightImage"};
  Link<Image> transcendObj{this, "transcendObj"};  // copied for each awakening, as are the next two
  Link<Image> beforeTranscendObj{this, "beforeTranscendObj"}, nextTranscendObj{this, "nextTranscendObj"};
  Link<Node> stepObj{this, "stepObj"};             // what the next step takes and brings
  Link<Node> conditionParent{this, "conditionParent"}, awakeUpPerObj{this, "awakeUpPerObj"};  // not yet ready; ready
  Link<ZWTMPro> conditionText{this, "conditionText"};  // how far it must be enhanced first
  Link<AwakeStatDescUI> awakeOrigin{this, "awakeOrigin"};
  Link<Button> awakeInfoBtn{this, "awakeInfoBtn"};
  Link<AwakenStatInfoUI> awakenStatInfoUI{this, "awakenStatInfoUI"};  // the options at each awakening

 private:
  void Start() override {
    GrowthPanel::Start();
    awakeInfoBtn->clicked.Subscribe(this, [this] {
      if (item_) awakenStatInfoUI->Init(item_);
    });
  }
  void Draw(const Ref<ItemData>& item, const ItemInfoScript& row) override {
    // The picture's number is one below the rarity's and stops at 5: rarity 4 takes
    // weapon_grade_3, and rarity 7 takes weapon_grade_5.
    for (auto* image : {&gradeLeftImage, &gradeRightImage})
      Run(Icons::Show(*image, Icons::Named("ui/resource/weapon", "weapon_grade_{}", std::min(5, int(row.rarity) - 1))));
    marks_.ShowItem(*item);
    // Null stands for both a finished weapon and a missing table row, so one check covers the two.
    auto step =
        DataManager::IsMaxEquipAwake(item) ? nullptr : DataManager::GetIgnitionAwakeInfo(row.rarity, item->awake);
    stepObj->SetActive(bool(step));
    delayButton->node().SetActive(bool(step));
    if (!step) return;
    before_.ShowItem(*item);
    after_.Clear();
    // Draws one mark more than the weapon has, the new one larger. At awakening 0 that is a single
    // large mark.
    for (int i = 0; i <= item->awake; ++i)
      Run(Icons::LoadWeaponGradeIconAsync(&after_.Add(), int(row.rarity),
                                          i == item->awake ? Icons::GradeSize::L : Icons::GradeSize::M));
    bool ready = item->enhance >= step->enhanceCondition;
    conditionParent->SetActive(!ready);
    conditionText->SetText(step->enhanceCondition);
    awakeUpPerObj->SetActive(ready);
    auto piece = DataManager::PieceOfIgnitionWeapon(row.ItemType);
    // Cost.Show has to stand before ready. The other way round, the short circuit would skip it
    // for a weapon that isn't ready, and the cost would not be drawn. Unlike in the first panel,
    // the button stays visible then and merely can't be pressed.
    delayButton->interactable = cost.Show({{piece, 1}, {Tarnvel, step->tarnvelCount}}, step->gold) && ready;
    options_.Clear();
    for (auto& option : DataManager::GetIgnitionWeaponItemOptionStat(item->ItemType))
      if (option->value > 0)
        options_.Add().Init({option->statType, option->value, option->value, item->awake, 0}, -1);
  }
  bool CheckErrorWhenPressButton() override {
    // Without an item this returns true, and with an item that can still be awakened it returns
    // false. Only a fully awakened one goes on to the message.
    if (!item_ || !DataManager::IsMaxEquipAwake(item_)) return !item_;
    Managers::Popup().ShowClientError(Errors::E_Client_AlreadyMaxTranscend);
    return true;
  }
  Task<> Grow(Ref<ItemData> item) override { return Awaken(std::move(item)); }

  AwakenMarks marks_{transcendObj, Icons::GradeSize::M}, before_{beforeTranscendObj, Icons::GradeSize::M};
  Copies<Image> after_{nextTranscendObj};
  Copies<AwakeStatDescUI> options_{awakeOrigin};
};

static const Registered<IgnitionAwakeUI> registered("IgnitionAwakeUI");
static const Registered<IgnitionWeaponItemTranscendUI> glance("IgnitionWeaponItemTranscendUI");
