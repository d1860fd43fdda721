#pragma once
// The citizens of the house. Sets of up to four, each awakened far enough, can be registered.
#include "client.hpp"

namespace ZKUserInfo {

using Category = Defines::CitizenCollectionCategory;

Ref<AgitCitizenCollectionData> GetAgitCitizenCollectionData(int collectionID);  // a registered one
Ref<AgitSeafishData> GetAgitSeafishData(int seafishID);

List<Ref<ItemData>> GetAgitCitizenItem();
List<Ref<ItemData>> GetAgitCitizenItemByRarity(Defines::ItemRarity rarity);  // None: all
List<Ref<ItemData>> GetAgitCitizenPieceItem();
bool CheckHaveAgitCitizenItem(std::int64_t itemType, int awake);

struct CollectedCitizen {
  std::int64_t itemType = 0;
  int awake = 0;
};
std::vector<CollectedCitizen> CitizensOf(const CitizenCollectionInfoScript& set);

bool CheckForActiveCitizenCollection();  // some set can be registered now
bool CheckForActiveCitizenCollection(Category category);
int GetCountOfCitizenColletionWitchAllOwn(Category category);  // registered sets; None: of all categories

std::int64_t GetAgitCitizenRewardValue(const ItemData& citizen);
std::int64_t GetAllAgitCitizenRewardValue();  // of those placed in the house

}  // namespace ZKUserInfo
