// Awakening events: who or what is chosen stays chosen as long as the event runs, and opens part by part.
#include "goals.hpp"
#include "state/events/awakening.hpp"

namespace sample {
namespace {

void Choose(Visit& my, TimeEventType type, std::int64_t chosen) {
  auto event = my.Running(type);
  Need(!Has(my->choiceAwakenEventData, &ChoiceAwakenEventData::eventUID, event->UUID));
  auto choice = my.Record(&ChoiceAwakenEventData::eventUID, event->UUID);
  choice->selectedUnitID = chosen;
  my.Tell(choice);
}
// A new one comes as it is, one that he has with what it lacks.
void Give(Visit& my, Awakening event, std::int64_t chosen, std::int64_t itemType, std::optional<int> awake) {
  if (awake) my.Gain(ZKUserInfo::GetAwakenGains(event, chosen, *awake, [&](auto item) { return my.Held(item); }));
  else my.Gain(itemType);
}

ANSWER(SelectUnitAwakenEvent) {
  Need(Tables().AwakenSelectInfo.Find(&AwakenSelectInfoScript::unitID, ask.unitID));
  Choose(my, TimeEventType::AwakenEvent, ask.unitID);
  auto own = my.Unit(ask.unitID);
  Give(my, Awakening::Unit, ask.unitID, ExtendedHelper::GetItemTypeNum(ItemType::Unit, ask.unitID),
       own ? std::optional(own->awake) : std::nullopt);
}
ANSWER(SelectIgnitionAwakenEvent) {
  Need(Tables().IGAwakenSelectInfo.Find(&IGAwakenSelectInfoScript::itemType, ask.ItemType));
  Choose(my, TimeEventType::IgnitionAwakenEvent, ask.ItemType);
  auto own = Find(my->items, &ItemData::ItemType, ask.ItemType);
  Give(my, Awakening::Weapon, ask.ItemType, ask.ItemType, own ? std::optional(own->awake) : std::nullopt);
}

// What is needed has to be earned. It stays, and may also be spent already.
AwakenPart OpenPart(Visit& my, Awakening event, TimeEventType type, int missionID) {
  auto choice = Need(Find(my->choiceAwakenEventData, &ChoiceAwakenEventData::eventUID, my.Running(type)->UUID));
  auto parts = ZKUserInfo::GetAwakenParts(event, choice->selectedUnitID);
  auto part = std::ranges::find(parts, missionID, &AwakenPart::missionID);
  Need(part != parts.end() &&
       (!part->previousMission || std::ranges::count(my->clearedMissionIDs, part->previousMission)));
  Need(SumOf(&ItemData::ItemCount, my->items, &ItemData::ItemType, part->requireItemType) >= part->requireItemCount &&
       !Has(my->missions, &MissionData::missionID, missionID));
  BeginMission(my, *Need(Tables().MissionInfo.Find(&MissionInfoScript::missionID, missionID)));
  for (auto& mission : part->Missions()) BeginMission(my, *mission);
  return *part;
}
ANSWER(OpenAwakenEventPartMission) {
  auto part = OpenPart(my, Awakening::Unit, TimeEventType::AwakenEvent, ask.partMissionID);
  say.unitID = int(part.chosen);
  say.partNum = part.number;
}
ANSWER(OpenIgnitionAwakenEventPartMission) {
  auto part = OpenPart(my, Awakening::Weapon, TimeEventType::IgnitionAwakenEvent, ask.partMissionID);
  say.itemType = part.chosen;
  say.partNum = part.number;
}

}  // namespace
}  // namespace sample
