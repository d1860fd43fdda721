#pragma once
// The player's own house: decoration, expeditions, relics, collections and the two daily rewards.
#include "client.hpp"

struct UserAgitData : engine::Shared {
  Ref<AgitData> agitData;
  List<Ref<AgitArrangement>> agitArrangements;
  List<Ref<AgitExpeditionImproveData>> agitExpeditionDatas;
  List<Ref<AgitExpeditionUnitData>> agitExpeditionUnitDatas;
  List<Ref<AgitRelic>> agitRelic;
  List<Ref<AgitCollectionData>> agitCollectionData;
  List<Ref<AgitCollectionEventData>> agitCollectionEventData;
  List<Ref<AgitCitizenCollectionData>> agitCitizenCollection = List<Ref<AgitCitizenCollectionData>>::Empty();
  List<Ref<AgitSeafishData>> agitSeafishs = List<Ref<AgitSeafishData>>::Empty();
};
