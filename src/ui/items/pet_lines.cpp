/*
 * Draws two kinds of pet stat lines, each open or locked by comparing the pet with a threshold in
 * the stat's row. PetStatDescUI compares rarity and lets BaseStatDesc fill the line before it
 * adjusts colours and sockets; PetAffectionStat compares the level and writes its texts itself.
 * Reaching the threshold exactly is enough to open a line.
 */
#include "ui/items/pet_lines.hpp"

#include "core/zelv_setting.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "ui/text/game_texts.hpp"

static const Registered<PetStatDescUI> statLine("PetStatDescUI");
static const Registered<PetAffectionStat> affectionLine("PetAffectionStat");

void PetStatDescUI::Init(const PetStatScript& stat, Defines::ItemRarity petRarity, std::int64_t petUID, bool isBoost) {
  constexpr int EmptySocket = 41380;
  bool open = petRarity >= stat.rarity, socket = ExtendedHelper::IsStatValueNoView(stat.statType);
  Run(Icons::LoadWeaponGradeIconAsync(rarityImage, int(stat.rarity), Icons::GradeSize::S));
  // Runs first because the colours and the socket title below are laid over what it sets. Sockets
  // keep the plain value even when boosted.
  BaseStatDesc::Init(stat.statType, isBoost && !socket ? stat.enhancestatVal : stat.statVal);
  stat1TitleText->SetColor(open ? statTypeColor : diactiveColor);
  stat1ValueText->SetColor(!open ? diactiveColor : isBoost ? boostStatValueColor : statValueColor);
  stat1ValueText->node().SetActive(!socket);
  lockObj->SetActive(!open);
  // A locked socket keeps its ordinary title; only an open one is looked up.
  if (!socket || !open) return;
  auto pet = ZKUserInfo::GetItemInfo(petUID);
  // The socket is found by the pet's type id and the stat's rarity. If the pet or the jewel is not
  // found, the line gets the empty socket text.
  auto jewel =
      pet ? ZKUserInfo::GetItemInfo(ZKUserInfo::GetEquipedJewelSocket(ExtendedHelper::GetItemType3ID(pet), stat.rarity))
          : nullptr;
  stat1TitleText->SetText(
      Managers::String().GetString(jewel ? DataManager::GetItemName(jewel->ItemType) : EmptySocket));
}

void PetAffectionStat::Init(const PetaffectionStatScript& stat, int petLevel) {
  constexpr Color Gained{1, 0xDC / 255.f, 0x89 / 255.f, 1};
  bool open = petLevel >= stat.affectionLevel;
  auto name = GameTexts::GetStatTypeString(stat.statType),
       value = GameTexts::GetStatValueToString(stat.statType, stat.statVal);
  auto locked = ZelvSetting::Instance().GRAY;
  levelText->SetText(stat.affectionLevel);
  // Without a value text both parts share the title, as in "Attack + 5", and the title then takes
  // the gained colour.
  titleText->SetText(valueText ? name : name + " + " + value);
  titleText->SetColor(!open ? locked : valueText ? Color() : Gained);
  if (valueText) {
    valueText->SetText(value);
    valueText->SetColor(open ? Gained : locked);
  }
  if (lockObj) lockObj->SetActive(!open);
}
