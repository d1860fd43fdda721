// Packages and passes.
#include "net/game/replies/reply.hpp"

void GameServerClient::LevelUpRewardAck(Errors error,
                                        const Ref<GameRewardProgressInfo>& gameRewardProgressInfo,
                                        const Ref<ResultData>& addDatas) {
  NotHandled("LevelUpRewardAck");
}
void GameServerClient::RewardShopDayRewardPackageDataAck(Errors error,
                                                         const Ref<ShopDayRewardPackageData>& dayRewardData,
                                                         const List<Ref<ItemData>>& rewardItems,
                                                         const Ref<ResultData>& changeDatas) {
  NotHandled("RewardShopDayRewardPackageDataAck");
}
void GameServerClient::OpenPopupshopAck(Errors error, const List<Ref<PopupShopData>>& openInfos,
                                        const List<Ref<PointPackageData>>& pointerPackageDataList) {
  NotHandled("OpenPopupshopAck");
}
void GameServerClient::ShopLevelRewardPackageDataAck(Errors error,
                                                     const Ref<ShopLevelRewardPackageData>& levelRewardData,
                                                     const List<Ref<ItemData>>& rewardItems,
                                                     const Ref<ResultData>& changeDatas) {
  NotHandled("ShopLevelRewardPackageDataAck");
}
void GameServerClient::SeasonPassRewardAck(Errors error, const Ref<SeasonPassData>& sesonPassData,
                                           const List<Ref<ItemData>>& rewards,
                                           const Ref<ResultData>& addDatas) {
  NotHandled("SeasonPassRewardAck");
}
void GameServerClient::GetPopupBannerAck(Errors error, const List<Ref<PopupBanner>>& popupBanners) {
  NotHandled("GetPopupBannerAck");
}
void GameServerClient::AncientSeasonPassRewardAck(Errors error, const Ref<SeasonPassData>& sesonPassData,
                                                  const List<Ref<ItemData>>& rewards,
                                                  const Ref<ResultData>& addDatas) {
  NotHandled("AncientSeasonPassRewardAck");
}
void GameServerClient::OpenStarterPackageAck(Errors error, const List<Ref<PopupShopData>>& openInfos) {
  NotHandled("OpenStarterPackageAck");
}
