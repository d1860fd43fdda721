// What the party has earned since the player last took it, and what the floor yields in a minute.
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/hub.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "scenes/battle/afk_training_rules.hpp"
#include "state/dungeons/waves.hpp"
#include "state/holders.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/records.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/stats.hpp"
#include "tables/constants.hpp"
#include "ui/widgets/reward_list.hpp"

using Defines::ConstDefType;

class PopupAFKFloorInfoNew final : public PopupOf<PBAFKFloorInfoNew> {
 public:
  Link<ZWTMPro> expPlusText{this, "expPlusText"}, countTickText{this, "countTickText"};
  Link<ZWTMPro> getAbleGoldText{this, "getAbleGoldText"}, goldUnitText{this, "goldUnitText"};
  Link<ZWTMPro> getAbleExpText{this, "getAbleExpText"}, expUnitText{this, "expUnitText"};
  Link<ResourceRewardScrollView> scrollViewDict{this, "scrollViewDict"};
  Link<Node> emptyObject{this, "emptyObject"};
  Link<Button> receiveRewardBtn{this, "receiveRewardBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    receiveRewardBtn->clicked.Subscribe(this, [this] {
      if (Record().rewardCheckTick > 0) asked_.Send(RewardAFKTraningReq(""));
    });
    auto bonus = ZKUserInfo::GetExpBuff();
    expPlusText->node().SetActive(bonus > 0);
    expPlusText->SetText(double(bonus / 100) / 100);
    if (auto* rules = dynamic_cast<AFKTrainingBattleInfo*>(arg->info.get())) SetGoldExpPerMin(rules->Floor());
    SetAFKRecevieData();
    auto& events = Managers::Server().Events();
    events.OnRewardAFKTraningAck.Subscribe(this, [this] { SetAFKRecevieData(); });
    events.OnStartAFKTraningAckAfterEndEffect.Subscribe(this, [this](auto& training) { SetGoldExpPerMin(training->floor); });
    events.OnCheckAttendanceAck.Subscribe(this, [this] { Close(); });
  }
  static const AFKTraningData& Record() { return *ZKUserInfo::GetAFKData().data; }

  void SetGoldExpPerMin(int floor) {
    auto info = DataManager::TryGetAFKTrainingInfo(floor);
    if (!info) return;
    ShowRate(info->floorScript->gold, *getAbleGoldText, *goldUnitText);
    ShowRate(info->floorScript->exp, *getAbleExpText, *expUnitText);
  }
  static void ShowRate(std::int64_t perTick, ZWTMPro& text, ZWTMPro& unit) {
    constexpr int Thousands = 49856, Ones = 50049;
    auto seconds = DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime);
    auto rate = seconds ? perTick * 60 / seconds : 0;
    if (rate > 999) text.SetText(Extension::DecimalRound(double(rate) * 0.001, Define::DECIMALROUND::RoundDown, 2));
    else text.SetText(rate);
    unit.SetStringID(rate > 999 ? Thousands : Ones);
  }

  // The base first, then what dropped, the rarest first; what the service holds back is left out.
  void SetAFKRecevieData() {
    List<Ref<ItemData>> items;
    auto locked = ZKUserInfo::GetLockItemList();
    auto add = [&](std::int64_t item, std::int64_t count) {
      if (count < 1 || std::ranges::count(locked, item)) return;
      if (auto same = Find(items, &ItemData::ItemType, item)) same->ItemCount += count;
      else items.push_back(ExtendedHelper::ItemOf(item, count));
    };
    auto& earned = ZKUserInfo::GetAFKData();
    for (auto& base : earned.baseReward) {
      if (base->itemType == Extension::ToID(Defines::ItemNameHunt::NameHunt) && HuntIsOver()) continue;
      bool experience = base->itemType == Extension::ToID(Defines::ItemExperienceType::UnitExp);
      add(base->itemType, experience ? std::int64_t(double(base->itemCount) * (1 + double(ZKUserInfo::GetExpBuff()) * 1e-6)) : base->itemCount);
    }
    std::vector<Ref<AFKTraningRewardData>> drops(earned.reward.begin(), earned.reward.end());
    std::ranges::stable_sort(drops, std::greater(), [](auto& drop) { return DataManager::GetItemRarityEnum(drop->itemType); });
    for (auto& drop : drops) add(drop->itemType, drop->itemCount);
    scrollViewDict->SetItemList(items);
    emptyObject->SetActive(items.empty());
    countTickText->SetText(Record().rewardCheckTick * DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime) / 60);
  }
  RequestGuard asked_{receiveRewardBtn};

  static bool HuntIsOver() {                 // the world boss's season only shows its results
    auto season = ZKUserInfo::GetSeasonData(Defines::SeasonType::WorldBossDungeon);
    return season && (season->seasonState == 2 || season->seasonState == 3);
  }
};

static const RegisteredPopup<PopupAFKFloorInfoNew> registered("PopupAFKFloorInfo", {.stopsGame = false});
