#pragma once
// What acts on a unit, as icons that drain while it runs out: its buffs and debuffs, and its crowd control.
#include "battle/unit/unit.hpp"
#include "ui/text/zw_tmpro.hpp"

// A row for each effect as long as it lasts. Two effects of one kind have two rows, and one that is renewed keeps its
// own. Rows that are done serve again.
template <class Row>
class EffectRows {
 public:
  EffectRows(const Link<Row>& original, const Link<Node>& parent) : original_(original), parent_(parent) {}

  template <class Effect>
  void Show(const std::vector<Ref<Effect>>& effects, auto&& wanted) {
    for (auto& row : rows_)
      if (!std::ranges::count(effects, row->effect) || !wanted(*row->effect)) row->node().SetActive(false);
    for (auto& effect : effects) {
      if (Of(effect) || !wanted(*effect)) continue;
      auto& row = Free();
      row.Init(effect);
      row.node().SetAsLastSibling();
      row.node().SetActive(true);
    }
  }
  template <class Effect>
  Row* Of(const Ref<Effect>& effect) const {
    for (auto& row : rows_) if (row->node().ActiveSelf() && row->effect == effect) return row.get();
    return nullptr;
  }

 private:
  Row& Free() {
    for (auto& row : rows_) if (!row->node().ActiveSelf()) return *row;
    rows_.push_back(original_->node().Copy(parent_.get()).template Get<Row>());
    return *rows_.back();
  }
  const Link<Row>& original_;
  const Link<Node>& parent_;
  std::vector<Handle<Row>> rows_;
};

template <class Effect>
class EffectIcon : public Component {
 public:
  Link<Image> backImage{this, "backImage"}, progressImage{this, "progressImage"};
  Ref<Effect> effect;
  void Init(Ref<Effect> shown);

 private:
  void Update() override { if (effect) progressImage->fillAmount = 1 - effect->Progress(); }
};
class BuffIconUI final : public EffectIcon<BuffInfo> {};
class DebuffIconUI final : public EffectIcon<DeBuffInfo> {};

class CCIconUI final : public EffectIcon<CrowdControl> {
 public:
  Link<ZWTMPro> ccname{this, "ccname", Optional};
  void Init(Ref<CrowdControl> shown);
};

// The icons of a unit's buffs and debuffs. A tap tells more about them.
class BuffDebuffUI final : public Component {
 public:
  Link<Node> buffUI{this, "buffUI"}, debuffUI{this, "debuffUI"};
  Link<BuffIconUI> buffIconOrigin{this, "buffIconOrigin"};
  Link<DebuffIconUI> debuffIconOrigin{this, "debuffIconOrigin"};
  UnitRef targetUnit;

 private:
  void Start() override;
  void UpdateUI();
  EffectRows<BuffIconUI> buffs_{buffIconOrigin, buffUI};
  EffectRows<DebuffIconUI> debuffs_{debuffIconOrigin, debuffUI};
};

void ShowEffectDetails(UnitLogic& unit);     // effect_details.cpp: where the display has a panel for them
