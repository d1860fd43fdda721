// A start for trying things out: nothing is locked, every unit is there and some of everything else.
#include "../answer.hpp"
#include "state/story/chapters.hpp"

namespace sample {
namespace {

constexpr int RichLevel = 60;

std::int64_t CountOf(std::int64_t itemType) {
  constexpr int Finds = 6026023;                           // only stands for others
  if (itemType == Finds) return 0;
  switch (ExtendedHelper::GetItemType(itemType)) {
    case ItemType::Coin: return 100'000'000;
    case ItemType::Material:
    case ItemType::Cash:
    case ItemType::Piece:
    case ItemType::GodsInventoryPoint: return 100'000;
    // Nobody is taken yet.
    case ItemType::GachaMileage:
      return ExtendedHelper::GetItemType2ID(itemType) == int(GachaMileageType::Selection) ? 0 : 150;
    case ItemType::Ticket: case ItemType::FriendshipGift: return 500;
    case ItemType::Equipment:
    case ItemType::AgitRelic:
    case ItemType::PetJewel:
    case ItemType::Pet:
    case ItemType::CitizenPiece: return 5;
    case ItemType::RandomBox: case ItemType::PackageBox: case ItemType::SelectBox: case ItemType::GachaBox: return 10;
    case ItemType::Experience: case ItemType::LimitedRandomShopPass: return 0;  // what opens a stock would hide it
    case ItemType::MultiSelectGacha: return 0;             // these come from draws, once there are picks
    default: return 1;
  }
}

AT(RichStart) {
  auto level = Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, RichLevel);
  my->gameProgressInfo->unitLevelExp = level ? level->unitExp : 0;
  for (auto& row : Tables().Substoryinfo)
    my->gameProgressInfo->completeStoryUID =
        std::max(my->gameProgressInfo->completeStoryUID, std::int64_t(row->subStoryUID));
  my->gameProgressInfo->currentStoryUID = my->gameProgressInfo->completeStoryUID;
  if (auto hard = DataManager::GetStoryHardFirstChapter()) my->afkTraningData->floor = hard->OpenAFKTrainingFloor;
  for (auto& row : Tables().TutorialInfo) my.Record(&CheckTutorialData::tutorialID, row->tutorialID);
  for (auto& row : Tables().ItemInfo) my.Gain(row->ItemType, CountOf(row->ItemType));
}

}  // namespace
}  // namespace sample
