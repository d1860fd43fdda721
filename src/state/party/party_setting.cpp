// Opens the party editor from inside a scene.
#include "core/character_manager.hpp"
#include "core/notices.hpp"
#include "core/scene/base_scene.hpp"
#include "model/popups/party.hpp"
#include "state/local_temp_data.hpp"
#include "state/story/story.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using SceneType = Define::Scene;

namespace ZKUserInfo {

static PartyType PartyOfScene(SceneType scene) {
  switch (scene) {
    case SceneType::AFKTrainingScene: return PartyType::AFKTraning;
    case SceneType::GameScene:
      return Managers::LocalTempData().SelectChapter >=
                     DataManager::GetConstValue(ConstDefType::StartSeason2Chapter)
                 ? PartyType::Season2Story
                 : PartyType::Story;
    case SceneType::RicePotScene:
    case SceneType::RicePotLocalScene: return PartyType::RicePot;
    case SceneType::DailyDungeonScene: return PartyType::DailyDungeon1;
    case SceneType::RankerWar: return PartyType::RankerWar;
    case SceneType::BossRaid: return PartyType::MultiRaid;
    case SceneType::BossScoreDungeon:
    case SceneType::BossScoreDungeonUI: return PartyType::BossScoreDungeon;
    case SceneType::EventDungeon: return PartyType::revolutionRoadDungeon;
    case SceneType::HardStoryDungeon: return PartyType::Season2Story;
    default: return PartyType::Story;
  }
}

static Task<> OpenEditor(PartyType party, int question) {
  if (question && co_await Ask(question) != Answer::Yes) co_return;
  auto arg = New<PBPartyInfo>();
  arg->partyType = party;
  if (Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPartyInfo, arg) < 0) co_return;
  if (auto* characters = dynamic_cast<ICharacterManager*>(Managers::Scene().CurrentScene()))
    characters->SetLockChangeParty(false);
}

void PartySetting() {
  auto* characters = dynamic_cast<ICharacterManager*>(Managers::Scene().CurrentScene());
  if (!characters || !characters->IsChangeParty())
    return Managers::Popup().ShowClientError(Errors::E_Client_CANT_CHANGE_PARTY, true);
  auto party = PartyOfScene(Managers::Scene().CurrentSceneType());
  int question = 0;  // before a fight is left
  if (party == PartyType::AFKTraning) question = 26579;
  if (party == PartyType::Story && !characters->IsNotBattle()) question = 27222;
  Start(OpenEditor(party, question));
}

}  // namespace ZKUserInfo
