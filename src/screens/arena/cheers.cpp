// Cheers for a fighter of the world ranker war: what one brings to who cheers, and who was cheered.
#include "core/game_connection.hpp"
#include "model/popups/arena.hpp"
#include "screens/arena/war_parts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;

namespace {

// Shows one fighter with the rewards for cheering them. The fighter comes with the argument, while
// the limit and the bonus come from the tables and are filled in even without one.
class PopupTotalRankerwarCheer final : public PopupOf<PBTotalRankerwarCheer> {
 public:
  Link<BossRankRow> ranking{this, "ranking"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<ZWTMPro> bonusText{this, "bonusText"}, cheerCountText{this, "cheerCountText"};
  Link<Button> okBtn{this, "okBtn"}, cancelBtn{this, "cancelBtn"};

 private:
  void Start() override {
    for (auto* button : {&okBtn, &cancelBtn}) (*button)->clicked.Subscribe(this, [this] { Close(); });
    // An answer with the cheered players ends the popup, wherever the request for it came from.
    Managers::Server().Events().OnGetLikeWorldRankerArenaPlayerAck.Subscribe(this, [this] { Close(); });
    auto most = DataManager::GetConstValue(ConstDefType::WorldRankerArenaLikeMaxCount);
    cheerCountText->SetText(0, most);
    // With a limit of 0 the ok button can't be pressed, which leaves cancel as the way out.
    okBtn->interactable = most > 0;
    // The table holds whole numbers of tenths: 15 there is shown as 1.5.
    bonusText->SetText(float(DataManager::GetConstValue(ConstDefType::WorldRankerArenaLikeReward)) * 0.1f);
    // Show reads playData without a check, so both pointers are tested here first.
    if (arg->rankerInfo && arg->rankerInfo->playData) Show(*arg->rankerInfo);
  }
  void Show(const WorldRankerArenaPlayAccountData& ranker) {
    constexpr Color NoBonus{0.5f, 0.5f, 0.5f, 1};          // it is for those of the player's own channel
    ranking->Init(Wars::RankOf(ranker.warRank, ranker.arenaPoint, *ranker.playData, ranker.userType,
                               PartyType::WordRankerArena));
    if (ranker.playData->channel != ZKUserInfo::my.accountInfo->Channel) bonusText->SetColor(NoBonus);
    // The rewards depend on the fighter's war rank. A rank without a row leaves the list unfilled.
    if (auto row = Wars::WorldRankOf(ranker.warRank))
      rewards->SetItemList(
          ItemsOf({{row->likeRewardType1, row->likeRewardCount1}, {row->likeRewardType2, row->likeRewardCount2}}));
  }
};

class PopupTotalRankerwarCheerInfo final : public PopupBase {
 public:
  Link<BossRankList> rankings{this, "rankings"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<Button> okBtn{this, "okBtn"};

 private:
  void Start() override { okBtn->clicked.Subscribe(this, [this] { Close(); }); }
};

}  // namespace
static const RegisteredPopup<PopupTotalRankerwarCheer> cheer("PopupTotalRankerwarCheer", {
    .example = Examples::Of<PBTotalRankerwarCheer>([](auto& arg) {
      // The account and its playData are both needed, otherwise Start skips Show and the example
      // has no fighter.
      arg.rankerInfo = New<WorldRankerArenaPlayAccountData>();
      arg.rankerInfo->warRank = 2;
      arg.rankerInfo->playData = New<AccountSimpleData>();
      arg.rankerInfo->playData->NickName = "Berin";
      arg.rankerInfo->playData->profileUnit = Examples::Mir;
    })});
static const RegisteredPopup<PopupTotalRankerwarCheerInfo> cheered("PopupTotalRankerwarCheerInfo");
