/*
 * Ties the toggles for taking equipment apart to settings stored on the device, and shows a notice
 * when a grade takes effect. Bind() does the storing, and Start() adds the notices and shows the
 * grades only while the main toggle is on.
 */
#include "scenes/tower/decomposition_choice.hpp"

#include "core/notices.hpp"

using namespace LocalData::KeyType;

void Bind(Component* owner, Toggle& toggle, const LocalData::Key<bool>& key) {
  // Set before the subscription, so loading the value doesn't write it back. The lambda keeps a
  // reference to the key, which must therefore outlive the toggle.
  toggle.isOn.Set(LocalData::Get(key));
  toggle.isOn.Changed().Subscribe(owner, [&key](bool on) { LocalData::Set(key, on); });
}

void DecompositionChoice::Start() {
  struct Grade { Toggle& toggle; const LocalData::Key<bool>& key; int notice; };
  const Grade grades[] = {{*normalToggle, RPADNormal, 31135},
                          {*higherToggle, RPADHigher, 31136},
                          {*godInvenToggle, RPADGodInvenCheck, 31144}};
  Bind(this, *autoToggle, RicePotAutoDecomposition);
  auto show = [this](bool on) {
    compositionUI->SetActive(on);
    for (auto [toggle, text] : {std::pair{&normalToggle, 31135}, {&higherToggle, 31136}})
      if (on && tells && (*toggle)->isOn) Managers::Popup().ShowMiniPushPopup(Managers::String().GetString(text));
  };
  for (auto& [toggle, key, notice] : grades) {
    Bind(this, toggle, key);
    // The notice is copied, because the table of grades is gone when Start() returns.
    auto tell = [this, notice = notice](bool on) {
      if (on && tells && autoToggle->isOn) ShowPush(notice);
    };
    tell(toggle.isOn);
    toggle.isOn.Changed().Subscribe(this, tell);
  }
  compositionUI->SetActive(autoToggle->isOn);
  autoToggle->isOn.Changed().Subscribe(this, show);
}

static const Registered<DecompositionChoice> registered("DecompositionChoice");
