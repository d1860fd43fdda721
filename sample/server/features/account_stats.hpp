#pragma once
// Stats that the whole account has from one source. The client is told of those that changed; 0 takes one away.
#include "../answer.hpp"

namespace sample {

inline void SetAccountStats(Visit& my, AccountStatType source, const List<Ref<AccountStatData>>& now, int group = 0) {
  for (auto& old :
       FindAll(my->accountStatData, &AccountStatData::accountStatType, source, &AccountStatData::groupType, group))
    if (!Has(now, &AccountStatData::accountStatType, source, &AccountStatData::statType, old->statType) &&
        std::exchange(old->totalVal, 0))
      my.Tell(old);
  for (auto& stat : now) {
    if (stat->accountStatType != source) continue;
    auto own = Find(my->accountStatData, &AccountStatData::accountStatType, source, &AccountStatData::groupType, group,
                    &AccountStatData::statType, stat->statType);
    if (!own && !stat->totalVal) continue;
    if (!own) {
      own = New<AccountStatData>(*stat);
      own->groupType = group;
      my->accountStatData.push_back(own);
    } else if (std::exchange(own->totalVal, stat->totalVal) == stat->totalVal) continue;
    my.Tell(own);
  }
}

}  // namespace sample
