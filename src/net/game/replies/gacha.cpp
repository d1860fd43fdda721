// Draws.
#include "model/lists.hpp"
#include "model/popups/summon.hpp"
#include "model/results.hpp"
#include "model/rules/item_numbers.hpp"
#include "net/game/replies/reply.hpp"

using Define::EPOPUP_TYPE;

namespace {

using Draws = List<Ref<GachaResultData>>;

// A draw changes the player's state first; then the summon screen shows what came.
template <class Announcement>
void Announce(const Ref<ResultData>& changes, const Draws& draws, Announcement& event) {
  // Apply has to come before the event, because listeners that read the player's state while the
  // summon screen opens would otherwise find the old one. Both steps take the same changes, so the
  // screen is built from exactly what was applied.
  Apply(changes);
  event.Fire(NewGachaItemInfoGroup(changes, draws));
}

}  // namespace

// Logs and hands on to ChoiceGachaAck, so a plain single draw and one with a chosen item end in
// the same two events, OnGachaResultAck or its error event. A change made there alters both.
void GameServerClient::GachaAck(Errors error, const Ref<ResultData>& changes, const Ref<GachaResultData>& gachaResult) {
  LogInfo("Call Gacha");
  ChoiceGachaAck(error, changes, gachaResult);
}
void GameServerClient::GachaTenAck(Errors error, const Ref<ResultData>& changes, const Draws& gachaResult) {
  // A failure leaves the player's state as it was, and the screen hears of it through the error
  // event alone.
  if (Failed(error)) return OnGachaTenResultAck_Error.Fire(error);
  Announce(changes, gachaResult, OnGachaTenResultAck);
}
void GameServerClient::GachaTutorialAck(Errors error, const Ref<ResultData>& changes, const Draws& gachaResult) {
  // A failed tutorial draw fires no event from here, so a listener on OnGachaTutorialAck hears of
  // success only.
  if (!Failed(error)) Announce(changes, gachaResult, OnGachaTutorialAck);
}
void GameServerClient::Gacha1001EventAck(Errors error, const Draws& draws, const Ref<ResultData>& changes) {
  LogInfo("Call Gacha");
  if (Failed(error)) return OnGacha1001ResultAck_Error.Fire(error);
  Announce(changes, draws, OnGacha1001ResultAck);
}

// With a chosen item
void GameServerClient::ChoiceGachaAck(Errors error, const Ref<ResultData>& changes,
                                      const Ref<GachaResultData>& gachaResult) {
  if (Failed(error)) return OnGachaResultAck_Error.Fire(error);
  // The braces make a list of one, so a single draw goes through the same code as ten.
  Announce(changes, {gachaResult}, OnGachaResultAck);
}
void GameServerClient::ChoiceGachaTenAck(Errors error, const Ref<ResultData>& changes, const Draws& gachaResult) {
  GachaTenAck(error, changes, gachaResult);
}
void GameServerClient::SelectChoiceGachaItemAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnSelectChoiceGachaItemAck_Error.Fire(error);
  Apply(changes);
  OnSelectChoiceGachaItemAck.Fire();
}

// Drawn again and again until the player takes one
void GameServerClient::PlaySelectionGachaAck(Errors error, const Draws& draws) {
  if (Failed(error)) return OnPlaySelectionGachaAck_Error.Fire(error);
  // The draws are only shown here and nothing is applied, hence the null changes. What the player
  // gains arrives later, with DecideSelectionGachaAck.
  OnPlaySelectionGachaAck.Fire(NewGachaItemInfoGroup(nullptr, draws));
}
// The unit comes first, then its weapon, and the rest when both were seen.
void GameServerClient::DecideSelectionGachaAck(Errors error, const Draws& draws, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnDecideSelectionGachaAck_Error.Fire(error);
  Apply(changes);
  // With no draw to show there is no popup to wait for, so the event fires at once. This test also
  // protects the use of draws[0] further down.
  if (draws.empty()) return OnDecideSelectionGachaAck.Fire();
  // Mileage is left out of the rewards shown at the end. An entry without changeData is kept, and
  // testing that first keeps the dereference from meeting a null.
  auto rest = FindAll(ItemsOf(changes), [](auto& change) {
    return !change.changeData || ExtendedHelper::GetItemType(*change.changeData) != Defines::ItemType::GachaMileage;
  });
  // Runs when the last popup is done, long after this method has returned, so it holds its own
  // copy of the rewards and reaches the events through Managers.
  std::function<void()> decided = [rest] {
    Managers::Server().Events().OnDecideSelectionGachaAck.Fire();
    ShowRewards(rest);
  };
  auto unit = New<PBGetNewUnit>();
  // The order of the draws matters: the first is read as the unit, the second as the weapon. A
  // unit goes in by the ID that GetItemType2ID gives, a weapon by its whole ItemType.
  unit->newUnitList = List<std::int32_t>{ExtendedHelper::GetItemType2ID(draws[0]->gachaResult)};
  unit->otherwise = unit->onClose = decided;
  if (draws.size() > 1) {
    auto weapon = New<PBGetNewWeapon>();
    weapon->newWeaponList = List<std::int64_t>{draws[1]->gachaResult->ItemType};
    weapon->otherwise = weapon->onClose = decided;
    // Replaces the callbacks set above. With two draws the chain is unit, weapon, decided; with
    // one it is unit, decided. Leaving decided on the unit as well would announce the choice
    // twice.
    unit->otherwise = unit->onClose = [weapon] {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetNewWeapon, weapon);
    };
  }
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetNewUnit, unit);
}

// Ancients
void GameServerClient::AncientGachaAck(Errors error, const Ref<ResultData>& changes,
                                       const Ref<GachaResultData>& gachaResult) {
  LogInfo("Call Gacha");
  // Ancient draws share the error events of the ordinary ones and differ only in the event for
  // success.
  if (Failed(error)) return OnGachaResultAck_Error.Fire(error);
  Announce(changes, {gachaResult}, OnAncientGachaAck);
}
void GameServerClient::AncientGachaTenAck(Errors error, const Ref<ResultData>& changes, const Draws& gachaResult) {
  if (Failed(error)) return OnGachaTenResultAck_Error.Fire(error);
  Announce(changes, gachaResult, OnAncientGachaTenAck);
}
void GameServerClient::GetAncientGachaMileageRewardAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Items and new units are tested separately, so a reward holding both opens both displays, and
  // one holding neither still fires the event.
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
  if (changes && !changes->changeUnits.empty()) ShowNewUnits(changes);
  OnGetAncientGachaMileageRewardAck.Fire();
}

// With several chosen items
void GameServerClient::SelectMultiSelectGachaAck(
    Errors error, const List<std::int64_t>& itemTypeList, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnSelectMultiSelectGachaAck.Fire(itemTypeList);
}
void GameServerClient::PlayMutilSelectGachaAck(Errors error, const Draws& draws, const Ref<ResultData>& changes) {
  if (Failed(error)) return OnPlayMutilSelectGachaAck_Error.Fire(error);
  Announce(changes, draws, OnPlayMutilSelectGachaAck);
}
void GameServerClient::ConfirmMultiSelectGachaAck(
    Errors error, const Ref<GachaResultData>& gachaResultData, const Ref<ResultData>& changes) {
  // The single result is wrapped in a list as for a single draw; on failure no event is fired from
  // here.
  if (!Failed(error)) Announce(changes, {gachaResultData}, OnConfirmMultiSelectGachaAck);
}

void GameServerClient::TestGachaAck(Errors, const Ref<ResultData>&) { NotHandled("TestGachaAck"); }
