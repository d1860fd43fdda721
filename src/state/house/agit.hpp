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

  void SetData(const LoginAccountData& login);
  void SetData(const ResultData& result);
  void SetAgitArrangement(const List<Ref<AgitArrangement>>& changed);  // all of every floor that it names
  void SetAgitRelic(const Ref<AgitRelic>& relic);

  List<Ref<AgitArrangement>> Placed(Defines::AgitObjectType type) const;

  // Expeditions
  Ref<UnitInfoScript> currentAgitExpeditionUnitInfo;  // led the one that was ended last
  bool CheckEnoughFreeTicket() const;
  static bool CheckEnoughTicket();
  std::vector<int> GetAgitExpeditionUnitIdList(int expeditionIndex) const;
  bool CheckExpeditionInProgressUnit(int unitID) const;

  // Shows how far new citizens awakened.
  static void CheckAgitCitizenAwake(const List<Ref<ChangeItemData>>& items);

  // Claims the day's reward of the units or citizens in the house, after the questions that it raises.
  // `resume` is called once as soon as the player can go on.
  void SendAgitUnitDayRewardReq(std::function<void()> resume);
  void SendAgitCitizenDayRewardReq(std::function<void()> resume);

 private:
  Task<> ClaimUnitReward(std::function<void()> resume);
  Task<> ClaimCitizenReward(std::function<void()> resume);
  bool claimsUnitReward_ = false, claimsCitizenReward_ = false;  // until the reply came
};
UserAgitData& House();  // the player's own
