/*
 * Fills a card with one relic's name, icon, own stat and set bonus from the script tables. Show
 * looks up the item row first and leaves the card as it was when there is none. Otherwise it
 * passes the id to ShowStat and the row to ShowSet, which each hide their texts when their table
 * has no entry for the relic.
 */
#include "ui/items/relic_card.hpp"

#include "state/items/item_catalogue.hpp"
#include "ui/items/stat_lines.hpp"
#include "ui/text/game_texts.hpp"

void RelicCard::Show(std::int64_t relic) {
  auto row = DataManager::GetItemInfoScriptData(relic);
  if (!row) return;
  relicName->SetStringID(row->nameID, GameTexts::GetNameColor(row->rarity));
  relicIcon->Init(relic, true, Define::AgitRelicResult::None);
  ShowStat(relic);
  ShowSet(*row);
}
void RelicCard::ShowStat(std::int64_t relic) {
  auto row = Tables().AgitRelicStat.Find(&AgitRelicStatScript::relicID, relic);
  // For a PASSIVE stat, statVal is a skill id and not an amount, hence PassiveSkillText below,
  // with the item's rarity as level.
  bool passive = row && row->statType == Defines::EStatType::PASSIVE;
  statTypeText->node().SetActive(row && !passive);
  if (passiveText) passiveText->node().SetActive(passive);
  if (passive && passiveText) passiveText->SetPlain(PassiveSkillText(row->statVal, DataManager::GetItemRarity(relic)));
  if (row && !passive)
    statTypeText->SetText(GameTexts::GetStatTypeString(row->statType),
                          GameTexts::GetStatValueToString(row->statType, row->statVal));
}
void RelicCard::ShowSet(const ItemInfoScript& relic) {
  auto row =
      Tables().RelicSetStat.Find([&](auto& set) { return set.setID == relic.setID && set.rarity == relic.rarity; });
  // A setID of 0 or less counts as no set, whatever the lookup found.
  bool shown = relic.setID > 0 && row;
  for (auto* text : {&setNameText, &setStatNameText, &setStatValueText}) (*text)->node().SetActive(shown);
  if (!shown) return;
  setNameText->SetStringID(row->setName, GameTexts::GetRelicSetColor(relic.setID));
  setStatNameText->SetText(GameTexts::GetStatTypeString(row->statType));
  setStatValueText->SetText(GameTexts::GetStatValueToString(row->statType, row->value));
}
