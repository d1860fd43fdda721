/*
 * Drives the two popups after a boss fight, the result and the choice whether to keep it. Derived
 * popups call Show; the choice then runs their End once, with the player's answer.
 */
#include "screens/bosses/boss_result.hpp"

#include "core/notices.hpp"
#include "model/popups/common.hpp"
#include "model/rules/numbers.hpp"
#include "ui/party/fighters.hpp"

using Define::EPOPUP_TYPE;

void OpensDamageTable(const Link<Button>& button, Component* popup) {
  button->clicked.Subscribe(popup, [] {
    if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupDamageInfo))
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDamageInfo);
  });
}

Task<> FoughtParty::ShowParty(Defines::PartyType type) {
  if (damageBtn) OpensDamageTable(damageBtn, this);
  ShowFighters({&profileImage1, &profileImage2, &profileImage3, &profileImage4, &profileImage5, &profileImage6}, type,
               {});
  // The caller's wait for ShowParty covers this delay, so it can go on as bottomObj starts to
  // play.
  co_await Seconds(infoDelay);
  bottomObj->StartPlay();
}

void BossResult::Show(Defines::PartyType party, std::int64_t score) {
  scoreText->SetPlain(Extension::ValueToString(score));
  Run(ShowParty(party));
}

void BossResultSelect::Show(std::int64_t score) {
  scoreText->SetPlain(Extension::ValueToString(score));
  recordBtn->clicked.Subscribe(this, [this] { Choose(true); });
  cancelBtn->clicked.Subscribe(this, [this] { Choose(false); });
}
void BossResultSelect::Choose(bool save) {
  // Only the first press counts; later ones find chosen_ set.
  if (std::exchange(chosen_, true)) return;
  for (auto* button : {&recordBtn, &cancelBtn}) (*button)->interactable = false;
  Run(End(save));
}
void BossResultSelect::Tell(bool wished, bool saved, float seconds) {
  constexpr int Saved = 31486, Refused = 31487, Dropped = 31488;
  // Wished but not saved reads Refused; neither wished nor saved reads Dropped.
  ShowPush(saved ? Saved : wished ? Refused : Dropped, seconds);
}
