/*
 * Fills a unit's card and stages its entrance. Callers await PlaySkill first, which shows a movie
 * for ancients only, and then Unveil, which blackens the figure, loads the card and brings in the
 * colours. Background loads run on the owner component.
 */
#include "screens/summon/unit_reveal.hpp"

#include "core/sound_manager.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/rules/texts.hpp"
#include "state/units/unit_stats.hpp"
#include "ui/extension/movies.hpp"
#include "ui/text/game_texts.hpp"

Task<> UnitCard::Load(Ref<UnitInfoScript> unit) {
  unitNameText->SetStringID(unit->nameID);
  unitClassText->SetPlain(GameTexts::GetUnitClassString(unit->classType));
  owner_->Run(Icons::LoadRegionTypeAsync(regionImage, unit->regionType, "d"));
  // Only the hue changes; the light keeps the alpha it had.
  regionLight->color = ExtendedHelper::GetRegionColor(unit->regionType).WithAlpha(regionLight->color->a);
  owner_->Run(Icons::ShowEffect(regionEffect.get(), Define::EffectPrefabType::Gacha,
                                fmt::format("ef_ui_gacha_quorvel_{}", int(unit->regionType))));
  owner_->Run(Icons::LoadClassTypeIconAsync(unitClassImage, unit->classType, "f"));
  // Only the figure is awaited. Icons and sparks may arrive later.
  co_await figure_.Load(unit);
}

void UnitReveal::Start() {
  stopBtn->clicked.SubscribeFirst(0.5, owner_, [this] { mediaPlayer->Stop(); });
  ShowMovie(false);
}
void UnitReveal::ShowMovie(bool shown) {
  videoParent->SetActive(shown);
  stopBtn->node().SetActive(shown);
}
Task<> UnitReveal::PlaySkill(Ref<UnitInfoScript> unit) {
  if (!IsAncient(*unit)) co_return;
  ShowMovie(true);
  // If the movie can't be played, there is no voice either, and the player is hidden again at
  // once.
  if (ExtendedHelper::PlayMovie(*mediaPlayer, "skill/" + std::string(unit->prefabName) + ".mp4")) {
    Speak(*unit);
    co_await ExtendedHelper::PlaysOut(mediaPlayer);
  }
  ShowMovie(false);
}

Task<> UnitReveal::Unveil(Ref<UnitInfoScript> unit, float shadow) {
  constexpr double InTheDark = 2;
  auto& figure = *graphic;
  // A tint still running from the unit before would lighten this one too early.
  Tween::Kill(figure);
  figure.tint = {0, 0, 0, 1};
  for (auto* part : {&regionDissolbe, &infoDissolbe}) if (*part) (*part)->alpha = 0;
  co_await Load(unit);
  // shadow is both delay and duration. With 1 the colours come from second 1 to 2 and are complete
  // when the rest of the card fades in; with 2 they only begin then and take until second 4.
  Tween::Value<Color>(
      figure, "tint", [&] { return figure.tint; }, [&](Color tint) { figure.tint = tint; }, Color(), shadow)
      .SetDelay(shadow);
  // A portrait has no such entrance, so the rest follows at once.
  if (figure_.IsFigure()) co_await Seconds(InTheDark);
  for (auto* part : {&regionDissolbe, &infoDissolbe}) if (*part) Tweens::Fade(**part, 1, 0.5f);
}

bool UnitReveal::IsAncient(const UnitInfoScript& unit) {
  return DataManager::GetUnitRarity(unit.unitID) == Defines::ItemRarity::Ancient;
}
void UnitReveal::Speak(const UnitInfoScript& unit) {
  Managers::Sound().PlaySoundVoiceUI(Define::GameVoiceType::uGetUnit, unit.prefabName, true);
}
