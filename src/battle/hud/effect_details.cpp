// All that acts on a unit, line by line: what it does, whose skill brought it, and how long it still lasts. What runs
// out and what stays are two tabs.
#include "battle/hud/effect_icons.hpp"
#include "battle/hud/effect_texts.hpp"
#include "battle/rules.hpp"
#include "state/icons.hpp"
#include "state/time_texts.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/widgets/tab_choice.hpp"
#include "ui/widgets/unit_profile.hpp"

// Common part of the two kinds of row. A derived Init must store the effect before it calls Show,
// because Show reads the effect to find its text.
template <class Effect>
class EffectDetail : public Component {
 public:
  Link<Image> backImage{this, "backImage"};
  Link<ZWTMPro> title{this, "title"}, remainTime{this, "remainTime"}, desc{this, "desc"};
  Ref<Effect> effect;

 protected:
  // The extra values go to the description as arguments for its text. Debuffs pass their strength,
  // buffs pass none.
  template <class... Value>
  void Show(int skillName, bool lasts, const Value&... value) {
    auto& strings = Managers::String();
    auto info = EffectTexts::InfoOf(*effect);
    // An effect without a text row hides its title and description, but its icon and remaining
    // time are still shown.
    title->node().SetActive(bool(info));
    desc->node().SetActive(bool(info));
    if (info) {
      title->SetText(strings.GetString(skillName));
      desc->SetText(strings.GetString(info->nameStr), value...);
    }
    remainTime->node().SetActive(!lasts);
  }

 private:
  // Whether the time is visible doubles as the mark that the effect runs out, so lasting effects
  // cost no text update and need no flag of their own.
  void Update() override {
    if (effect && remainTime->node().ActiveSelf())
      remainTime->SetText(ZKUserInfo::GetLeftMinuteSecondString(effect->RemainTime()));
  }
};
class BuffDetailUI final : public EffectDetail<BuffInfo> {
 public:
  void Init(Ref<BuffInfo> shown) {
    effect = std::move(shown);
    // Works on the member from here on, since the parameter was moved from and no longer holds the
    // effect.
    Show(effect->buffEffectorName, effect->IsInfiniteBuff());
    Run(Icons::GetBuffIcon(backImage, effect->buffType));
  }
};
class DebuffDetailUI final : public EffectDetail<DeBuffInfo> {
 public:
  void Init(Ref<DeBuffInfo> shown) {
    effect = std::move(shown);
    Show(effect->debuffEffectorName, effect->debuffTime == Unlimited, EffectTexts::ValueOf(*effect));
    Run(Icons::GetDeBuffIcon(backImage, effect->debuffType));
  }
};

class BuffDebuffDetailUI final : public Component {
 public:
  Link<Node> activeObj{this, "activeObj"}, passiveObj{this, "passiveObj"}, activeParent{this, "activeParent"},
      passiveParent{this, "passiveParent"};
  Link<Toggle> toggleActice{this, "toggleActice"}, togglePassive{this, "togglePassive"};
  Link<ResourceProfileUI> profileImage{this, "profileImage"};
  Link<ZWTMPro> nameText{this, "nameText"}, levelText{this, "levelText"};
  Link<Image> elementIcon{this, "elementIcon"}, regionTypeIcon{this, "regionTypeIcon"};
  Link<BuffDetailUI> buffIconOrigin{this, "buffIconOrigin"};
  Link<DebuffDetailUI> debuffIconOrigin{this, "debuffIconOrigin"};
  Link<Button> closeBtn{this, "closeBtn"}, closeBtn2{this, "closeBtn2"};

  void Init(UnitLogic& unit) {
    // Must be set before the panel is refreshed, because UpdateUI closes the panel again when it
    // has no unit.
    targetUnit = &unit;
    node().SetActive(true);
    auto row = DataManager::GetUnitInfo(unit.UnitID());
    if (!row) return;
    profileImage->Init(unit.UnitID());
    nameText->SetStringID(row->nameID);
    levelText->SetText(unit.GetLevel());
    Run(Icons::LoadClassTypeIconAsync(elementIcon, row->classType, "a"));
    Run(Icons::LoadRegionTypeAsync(regionTypeIcon, unit.GetUnitRegion(), "a"));
  }

 private:
  void Start() override {
    // The two originals are patterns that EffectRows copies. They stay hidden, or each would stand
    // in the list as a row without an effect.
    buffIconOrigin->node().SetActive(false);
    debuffIconOrigin->node().SetActive(false);
    // False stands for the tab of effects that run out and true for the lasting ones. The panel
    // starts on the first.
    FollowChoice<bool>(this, {{toggleActice, false}, {togglePassive, true}}, false, [this](bool lasting) {
      activeObj->SetActive(!lasting);
      passiveObj->SetActive(lasting);
    });
    for (auto* button : {&closeBtn, &closeBtn2})
      (*button)->clicked.Subscribe(this, [this] { node().SetActive(false); });
    // Looks at the unit's lists ten times a second, which is how expired effects leave the panel;
    // the subscriptions below cover effects that are applied.
    Every(0.1, this, [this] { UpdateUI(); }, FirstTick::AtOnce);
    if (auto scene = CurrentScene<IGameData>(); scene && scene->BattleInfo) {
      scene->BattleInfo->OnBuff.Subscribe(
          this, [this](UnitLogic&, const Ref<BuffInfo>& buff) { Renew(buff, passingBuffs_, lastingBuffs_); });
      scene->BattleInfo->OnDeBuff.Subscribe(
          this, [this](UnitLogic&, const Ref<DeBuffInfo>& debuff) { Renew(debuff, passingDebuffs_, lastingDebuffs_); });
    }
  }
  // Show leaves an effect that already has a row untouched, so a renewed one has to be filled in
  // again here. Events of other units arrive too, but no row holds their effects, so Of gives null
  // and just the refresh remains. That refresh also moves an effect to the other tab if it changed
  // from passing to lasting.
  void Renew(const auto& effect, auto&... rows) {
    for (auto* row : {rows.Of(effect)...}) if (row) row->Init(effect);
    UpdateUI();
  }
  void UpdateUI() {
    if (!ActiveAndEnabled()) return;
    if (!targetUnit || targetUnit->IsDie()) return node().SetActive(false);
    // Each list is gone through twice with opposite tests, so an effect stands in exactly one of
    // the tabs. Change both tests of a pair together.
    passingBuffs_.Show(targetUnit->effects.listBuff, [](auto& buff) { return !buff.IsInfiniteBuff(); });
    lastingBuffs_.Show(targetUnit->effects.listBuff, [](auto& buff) { return buff.IsInfiniteBuff(); });
    passingDebuffs_.Show(targetUnit->effects.listDebuff, [](auto& debuff) { return debuff.debuffTime != Unlimited; });
    lastingDebuffs_.Show(targetUnit->effects.listDebuff, [](auto& debuff) { return debuff.debuffTime == Unlimited; });
  }

  UnitRef targetUnit;
  // The rows keep references to the links and follow them when a copy is needed, so the links may
  // still be unfilled while this object is constructed.
  EffectRows<BuffDetailUI> passingBuffs_{buffIconOrigin, activeParent}, lastingBuffs_{buffIconOrigin, passiveParent};
  EffectRows<DebuffDetailUI> passingDebuffs_{debuffIconOrigin, activeParent},
      lastingDebuffs_{debuffIconOrigin, passiveParent};
};

void ShowEffectDetails(UnitLogic& unit) {
  // A closed panel is an inactive node, so the search has to include hidden ones. A display
  // without the panel ignores the call.
  if (auto* details = Scene::FindFirst<BuffDebuffDetailUI>(Hidden::Include)) details->Init(unit);
}

static const Registered<BuffDetailUI> buffRow("BuffDetailUI");
static const Registered<DebuffDetailUI> debuffRow("DebuffDetailUI");
static const Registered<BuffDebuffDetailUI> details("BuffDebuffDetailUI");
