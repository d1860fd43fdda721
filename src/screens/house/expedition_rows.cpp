/*
 * Fills the parts that the expedition screens share. A portrait gets its unit and its marks in
 * Init; afterwards Select alone changes its tick. ShowRecommended can also hand back handles to
 * the portraits it made, so that a screen can tick them as its choice changes.
 */
#include "screens/house/expedition_rows.hpp"

#include "core/sound_manager.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "state/house/agit.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using namespace Defines;

void AgitExpeditionRecomUnitProfileUI::Init(int unit) {
  unitID = unit;
  profileUnit->Init(ExtendedHelper::GetItemTypeNum(ItemType::Profile, int(ProfileType::ProfileImage), unit));
  disableObj->SetActive(!ZKUserInfo::GetUnitInfo(unit));
  ingObj->SetActive(ZKUserInfo::my.agitData->CheckExpeditionInProgressUnit(unit));
  Select(false);
}

bool ShowRecommended(int group, Copies<AgitExpeditionRecomUnitProfileUI>& units,
                     std::vector<Handle<AgitExpeditionRecomUnitProfileUI>>* made) {
  static constexpr auto members = NUMBERED(ExpeditionRecomUnitListScript, unitID, 6);
  // Portraits and handles go before the lookup, so an unknown group leaves none of the previous
  // group's behind.
  units.Clear();
  if (made) made->clear();
  auto row = Tables().ExpeditionRecomUnitList.Find(&ExpeditionRecomUnitListScript::groupID, group);
  if (!row) return false;
  for (auto member : members) {
    // A slot of zero or less names no unit, so a group may show fewer portraits than the row has
    // slots.
    if ((*row).*member <= 0) continue;
    auto& unit = units.Add();
    unit.Init((*row).*member);
    if (made) made->push_back(&unit);
  }
  return true;
}
void ShowRewards(const Expeditions::Record& expedition, Copies<ResourceRewardUI>& rewards) {
  rewards.Clear();
  for (auto& reward : Expeditions::Rewards(expedition)) rewards.Add().Init(reward->ItemType, reward->ItemCount);
}
void GreetLeader(bool mustPlay) {
  if (auto& leader = ZKUserInfo::my.agitData->currentAgitExpeditionUnitInfo)
    Managers::Sound().PlaySoundVoiceUI(Define::GameVoiceType::uExpeditionEnd, leader->prefabName, mustPlay);
}

static const Registered<AgitExpeditionRecomUnitProfileUI> registered("AgitExpeditionRecomUnitProfileUI");
