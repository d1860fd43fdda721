#pragma once
// Small holders of the player state.
#include "client.hpp"

struct FriendData : engine::Shared {  // today's friend gifts
  int giftReceiveCount = 0;
  int giftSendCount = 0;
};

struct TopRankings : engine::Shared {
  Ref<AccountSimpleData> myRanker;
  List<Ref<AccountSimpleData>> ranker;
  Ref<GuildSimpleData> myGuildRanker;
  List<Ref<GuildSimpleData>> guildRanker;
};

struct AfkData : engine::Shared {  // idle training
  Ref<AFKTraningData> data;
  List<Ref<AFKTraningBaseRewardData>> baseReward;
  List<Ref<AFKTraningRewardData>> reward;
};
