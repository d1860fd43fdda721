/*
 * Turns the events of a battle into a short animation and a voice. Start subscribes to them: SORT
 * plays the entry, and each event but START is passed to Speak. Speak picks a unit of the player's
 * own party and a voice line, and stays silent if it finds no unit.
 */
#include "battle/hud/start_effect.hpp"

#include "battle/hud.hpp"
#include "battle/mode.hpp"
#include "battle/rules.hpp"
#include "battle/scene.hpp"
#include "battle/side.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/graphic.hpp"

using Define::GameVoiceType;

void BattleStartEffectUI::Start() {
  onBattleStart.Subscribe(this, [this](EBATTLE_EVENT event) {
    if (event == EBATTLE_EVENT::SORT) Run(ShowEntry());
    if (event != EBATTLE_EVENT::START) Speak(event);
  });
}

Task<> BattleStartEffectUI::ShowEntry() {
  skeletonGraphic->node().SetActive(true);
  skeletonGraphic->StartPlay();
  co_await Seconds(seconds);
  skeletonGraphic->SetActive(false);
}

void BattleStartEffectUI::Speak(EBATTLE_EVENT event) {
  auto scene = CurrentScene<IGameData>();
  auto* party = scene && scene->BattleInfo ? scene->BattleInfo->GetLocalPlayer() : nullptr;
  // Without a battle, or in a home mode, there is no speaker.
  auto* speaker = party && !scene->Mode().home ? party->AnyUnit() : nullptr;
  bool won = event == EBATTLE_EVENT::END;
  // Whoever was picked may have fallen by the end, so the first one still alive takes his place.
  // If nobody is, no voice is played.
  if (won && speaker && speaker->IsDie()) speaker = party->FirstAlive();
  if (!speaker) return;
  auto win = scene->Mode().duel ? GameVoiceType::gIngameWin_02 : GameVoiceType::gIngameWin_01;
  Managers::Sound().PlaySoundVoiceUI(won ? win : GameVoiceType::gWaveStart_01, speaker->unitInfoScript->prefabName);
}

namespace {

// The ring under who fights for the player.
class UnitSelectIcon final : public IUnitSelectIcon {
 public:
  Link<Image> renderer{this, "renderer"};
  void Init(UnitLogic& unit) override { renderer->node().SetActive(!unit.owner->IsMonster); }
};

const Registered<BattleStartEffectUI> entry("BattleStartEffectUI");
const Registered<UnitSelectIcon> ring("UnitSelectIcon");

}  // namespace
