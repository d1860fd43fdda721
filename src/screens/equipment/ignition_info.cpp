/*
 * Shows one ignition weapon, held or not, with tabs for its description, enhancement and
 * awakening. Init ties the tabs to the mode of the shared EquipSelection and must come before
 * Show, which uses it. Show takes a weapon and sets its pictures, while UpdateUI redraws what
 * changes as the weapon grows. A tab's click only sets the mode; ShowTab then reads it back to
 * mark the toggle and open the panel, so the mode decides what is visible.
 */
#include "screens/equipment/ignition_info.hpp"

#include "core/zelv_setting.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/rules/numbers.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/ignition.hpp"
#include "state/items/items.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/text/game_texts.hpp"

using enum Defines::PopupEquipInfo_EEQUIP_UI_TYPE;

// The one place that pairs modes with toggles. Init wires the clicks from it, and ShowTab sets the
// marks from it.
std::array<std::pair<EquipMode, Toggle*>, 3> IgnitionInfoUI::Tabs() const {
  return {{{DEFAULT, infoToggle.get()}, {ENHANCE, enhanceToggle.get()}, {AWAKE, awakeToggle.get()}}};
}
void IgnitionInfoUI::Init(EquipSelection& screen) {
  screen_ = &screen;
  infoObj->SetActive(false);
  for (auto* panel : {&enhanceUI, &awakeUI}) (*panel)->Get<GrowthPanel>()->Init(screen);
  for (auto [mode, toggle] : Tabs()) toggle->clicked.Subscribe(this, [this, mode] { screen_->state.Force(mode); });
  screen.state.Changed().Subscribe(this, [this](EquipMode) { ShowTab(); });
}

void IgnitionInfoUI::Show(const Ref<ItemInfoScript>& weapon) {
  weapon_ = weapon;
  infoObj->SetActive(true);
  emptyIgnitionObj->SetActive(false);
  auto held = ZKUserInfo::GetItemInfoByItemType(weapon->ItemType);
  ignitionImage->material = held ? nullptr : Material::Gray();
  Run(Icons::LoadResourceIconAsync(ignitionImage, weapon->ItemType, Icons::Scale::Large));
  if (ignitionImageAni) ignitionImageAni->StartPlay();
  Run(Icons::LoadIgnitionBackgroundImage(ignitionBackOutImage, int(weapon->rarity)));
  // The glow of the previous weapon repeats forever, so it is stopped before the new colour is
  // set. Otherwise it would go on changing the image, even for a weapon that shouldn't glow.
  Tween::Kill(*ignitionBackInImage);
  ignitionBackInImage->color = ZelvSetting::Instance().GetIgnitionRarityBackColor(weapon->rarity);
  // Each fade is 0.3 seconds shorter per step of rarity: at a value of 3 it lasts 1.5 seconds, at
  // 5 it lasts 0.9.
  if (held && weapon->rarity > Defines::ItemRarity::Normal)  // the rarer, the livelier it glows
    Tweens::Fade(*ignitionBackInImage, 0.3f, 2.4f - 0.3f * float(weapon->rarity)).SetLoops(-1, Repeat::Yoyo);
  rarityText->SetPlain(GameTexts::GetEquipItemRarityToString(int(weapon->rarity), 0));
  limitIcon->node().SetActive(ShowWhoWears(limitIcon, weapon->ItemType));
  limitText->SetPlain(WhoWears(weapon->ItemType));
  // A weapon that isn't held can't grow, so its growth tabs are left before the item becomes null.
  // The change is silent because UpdateUI below draws the tab anyway.
  if (!held) screen_->state.SetSilently(DEFAULT);
  screen_->currentItem.Set(held);
  UpdateUI();
  // An open unit list moves on to the new weapon's wearer. This follows UpdateUI, which hands the
  // weapon to the description while its tab is open.
  if (auto& units = descUI->unitListUI; units->node().ActiveSelf()) units->SelectOnlyWearer();
}

void IgnitionInfoUI::UpdateUI() {
  // May be called before a weapon was shown, and then does nothing.
  if (!weapon_) return;
  auto held = ZKUserInfo::GetItemInfoByItemType(weapon_->ItemType);
  ShowName(held);
  auto pieces = ZKUserInfo::GetResourceValue(DataManager::PieceOfIgnitionWeapon(weapon_->ItemType));
  ignitionPieceText->node().SetActive(pieces > 0);
  ignitionPieceText->SetText(Extension::ValueToString(pieces));
  stars_.Clear();
  // Testing held within the condition gives an unheld weapon no stars and never reads its
  // awakening.
  for (int i = 0; held && i < held->awake; ++i)
    Run(Icons::LoadWeaponGradeIconAsync(&stars_.Add(), int(weapon_->rarity), Icons::GradeSize::M));
  enhanceToggle->interactable = held && !DataManager::IsMaxEquipEnhance(held);
  // Besides being held and unfinished, the weapon needs a table row for its next awakening;
  // without one the tab can't be opened.
  awakeToggle->interactable = held && !DataManager::IsMaxEquipAwake(held) &&
                              DataManager::GetIgnitionAwakeInfo(weapon_->rarity, held->awake);
  ShowTab();
}
void IgnitionInfoUI::ShowName(const Ref<ItemData>& held) {
  constexpr int NotOwned = 27375;
  // A held weapon at enhancement 0 uses the plain name, like one that isn't held; the latter gets
  // the "not owned" text appended.
  bool enhanced = held && held->enhance > 0;
  nameTextEnchance->node().SetActive(enhanced);
  nameTextNoEnchance->node().SetActive(!enhanced);
  auto name = held ? GameTexts::GetItemName(*held) : NameOf(weapon_->ItemType) + Managers::String().GetString(NotOwned);
  if (enhanced) nameTextEnchance->SetText(name, held->enhance);
  else nameTextNoEnchance->SetPlain(name);
}
void IgnitionInfoUI::ShowTab() {
  auto open = screen_->state.Get();
  for (auto [mode, toggle] : Tabs()) {
    toggle->isOn.Set(mode == open);
    if (mode == open) tabMark_.MoveTo(*toggle);
  }
  descUI->node().SetActive(open == DEFAULT);
  // The mode can change before the first weapon is shown, so the description waits for one.
  if (open == DEFAULT && weapon_) descUI->Init(weapon_);
  for (auto [mode, panel] : {std::pair(ENHANCE, &enhanceUI), {AWAKE, &awakeUI}}) {
    (*panel)->SetActive(open == mode);
    // Only the open panel is updated. The closed one may be out of date until its tab opens and
    // this line runs for it.
    if (open == mode) (*panel)->Get<GrowthPanel>()->UpdateUI();
  }
}

static const Registered<IgnitionInfoUI> registered("IgnitionInfoUI");
