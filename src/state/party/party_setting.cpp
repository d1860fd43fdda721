// Opens the party editor from inside a scene.
#include "core/character_manager.hpp"
#include "core/notices.hpp"
#include "core/scene/base_scene.hpp"
#include "model/popups/party.hpp"

using namespace Defines;

namespace ZKUserInfo {

// A question of 0 means that there is nothing to ask.
static Task<> OpenEditor(PartyType party, int question) {
  if (question && co_await Ask(question) != Answer::Yes) co_return;
  auto arg = New<PBPartyInfo>();
  arg->partyType = party;
  // Looked up only after the answer, because the scene may have changed while the question was
  // open.
  auto* characters = dynamic_cast<ICharacterManager*>(Managers::Scene().CurrentScene());
  if (characters) arg->otherwise = [characters] { characters->SetLockChangeParty(true); };
  // A negative result means that the editor didn't open; the lock on changing the party is then
  // left alone.
  if (Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPartyInfo, arg) < 0) co_return;
  if (characters) characters->SetLockChangeParty(false);
}

void PartySetting() {
  auto* characters = dynamic_cast<ICharacterManager*>(Managers::Scene().CurrentScene());
  if (!characters || !characters->IsChangeParty())
    return Managers::Popup().ShowClientError(Errors::E_Client_CANT_CHANGE_PARTY, true);
  auto party = characters->PartyInFight();
  int question = 0;  // before a fight is left
  if (party == PartyType::AFKTraning) question = 26579;
  // A story party is asked about only while a battle is on.
  if (party == PartyType::Story && !characters->IsNotBattle()) question = 27222;
  Start(OpenEditor(party, question));
}

}  // namespace ZKUserInfo
