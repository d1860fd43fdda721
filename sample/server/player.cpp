#include "player.hpp"

#include <nlohmann/json.hpp>

#include "model/field_value.hpp"
#include "model/json.hpp"
#include "model/lists.hpp"
#include "model/operations.hpp"
#include "model/rules/items.hpp"

namespace sample {

void Fresh(Record& record, std::int64_t accountID) {
  for (auto& field : record.Type().fields)
    VisitField(record, field, [&]<class T>(T& value) {
      if constexpr (std::is_same_v<T, AnyRecord>) {
        value = field.type.record->make();
        for (auto* name : {"AccountID", "accountID"})
          if (auto* owner = value->Type().Find(name)) FieldOf<std::int64_t>(*value, *owner) = accountID;
      } else if constexpr (requires { value.Present(); value.Make(); }) {
        value.Make();
      }
    });
}

Ref<ResultData> Player::Changes() const {
  auto changes = ::New<ResultData>();
  changes->currentTime = Clock::Utc();
  changes->accountInfo = data->accountInfo;
  changes->gameProgressInfo = data->gameProgressInfo;
  changes->agitData = data->agitData;
  changes->advertisingDatas = data->advertisingDatas;        // these lists replace what the client has
  changes->otherBossDungeonInfos = data->otherBossDungeonInfos;
  changes->serverEvent = data->serverEvent;
  changes->forgeOptions = data->forgeOptions;
  return changes;
}

static void Note(ResultData& changes, const Ref<ItemData>& item, std::int64_t ItemData::*count, std::int64_t by) {
  auto change = ::New<ChangeItemData>();
  change->data = item;
  change->changeData = CreateAdd(*item);
  (*change->changeData).*count = by;
  changes.changeItems.push_back(change);
}

void Player::Gain(ResultData& changes, std::int64_t itemType, std::int64_t count) {
  if (!itemType || count <= 0) return;
  if (ExtendedHelper::GetItemType(itemType) == Defines::ItemType::Experience) return Learn(changes, count);
  bool counted = ExtendedHelper::CheckCountItem(ExtendedHelper::GetItemType(itemType));
  auto item = counted ? ::Find(data->items, &ItemData::ItemType, itemType) : Ref<ItemData>();
  for (auto pieces = counted ? 1 : count; pieces > 0; --pieces) {
    if (!item || !counted) {
      item = ::New<ItemData>();
      item->AccountID = Id();
      item->ItemUID = ++lastItem;
      item->ItemType = itemType;
      data->items.push_back(item);
    }
    auto gained = counted ? count : 1;
    item->ItemCount += gained;
    Note(changes, item, &ItemData::ItemCount, gained);
  }
}

bool Player::Spend(ResultData& changes, std::int64_t itemType, std::int64_t count) {
  if (!itemType || count <= 0) return true;
  auto item = ::Find(data->items, &ItemData::ItemType, itemType);
  if (!item || item->ItemCount - item->UsedCount < count) return false;
  item->UsedCount += count;
  Note(changes, item, &ItemData::UsedCount, count);
  return true;
}

void Player::Learn(ResultData& changes, std::int64_t experience) {
  if (experience <= 0) return;
  auto& progress = data->gameProgressInfo;
  progress->unitLevelExp += experience;
  auto change = CreateAdd(*progress);
  change->unitLevelExp = experience;
  changes.changeGameProgressInfo.push_back(change);
}

List<Ref<AccountSimpleData>> Player::Card() const {
  auto card = ::New<AccountSimpleData>();
  auto& account = *data->accountInfo;
  card->accountID = Id();
  card->channel = account.Channel;
  card->channelGroup = account.ChannelGroup;
  card->NickName = account.NickName;
  card->profileUnit = account.profileUnit;
  card->nationCode = account.nationCode;
  card->unitLevelExp = data->gameProgressInfo->unitLevelExp;
  card->lastPlayTime = account.LogoutTime;
  if (guild) {
    card->guildUID = guild->guildInfo->guildUID;
    card->guildName = guild->guildInfo->guildName;
  }
  return {card};
}

// The file: one object for each player, his data as the model writes it.
Players::Players(fs::path file) : file_(std::move(file)) {
  auto text = file_.empty() ? std::nullopt : ReadFile(file_);
  if (!text) return;
  auto stored = Json::parse(*text, nullptr, false);
  if (!stored.is_array()) LogWarning("{} holds no players", file_.string()), stored = Json::array();
  for (auto& one : stored)
    Guarded(file_.string(), [&] {
      auto player = std::make_unique<Player>();
      player->owner = one.at("owner");
      player->lastItem = one.at("lastItem");
      player->data = FromJson<LoginAccountData>(one.at("data").dump());
      auto shop = FromJson<ServerShopData>(Json{{"userPurchaseInfos", one.at("purchases")}}.dump());
      player->purchases = shop->userPurchaseInfos;
      if (one.contains("orders")) ReadValue(one["orders"], player->orders);
      if (one.contains("guild")) {
        player->guild = FromJson<GuildLoginData>(one["guild"].dump());
        for (auto* member : MembersOf(player->guild->guildInfo->guildUID)) player->guild->guildInfo = member->guild->guildInfo;
      }
      if (one.contains("worldBosses")) player->worldBosses = FromJson<PGetWorldBossDugeonDataAck>(one["worldBosses"].dump());
      player->worldBossFight = Defines::WorldBossDungeonType(one.value("worldBossFight", 0));
      all_.push_back(std::move(player));
    });
}

void Players::Save() const {
  if (file_.empty()) return;
  auto stored = Json::array();
  for (auto& player : all_) {
    ServerShopData shop;
    shop.userPurchaseInfos = player->purchases;
    Json orders;
    WriteValue(orders, player->orders);
    stored.push_back({{"owner", player->owner}, {"lastItem", player->lastItem}, {"data", Json::parse(ToJson(player->data))},
                      {"purchases", Json::parse(ToJson(&shop))["userPurchaseInfos"]}, {"orders", orders},
                      {"worldBosses", Json::parse(ToJson(player->worldBosses))}, {"worldBossFight", int(player->worldBossFight)}});
    if (player->guild) stored.back()["guild"] = Json::parse(ToJson(player->guild));
  }
  if (!WriteFile(file_, stored.dump(), Access::OwnerOnly)) LogError("{} can't be written", file_.string());
}

Player& Players::SignIn(Defines::AuthType type, const std::string& userId, int channel) {
  auto owner = Owner(type, userId);
  for (auto& player : all_)
    if (player->owner == owner && player->data->accountInfo->Channel == channel) return *player;
  return New(std::move(owner), channel);
}

List<Ref<AccountSimpleData>> Players::AccountsOf(Defines::AuthType type, const std::string& userId) const {
  auto accounts = List<Ref<AccountSimpleData>>::Empty();
  for (auto& player : all_)
    if (player->owner == Owner(type, userId)) accounts.push_back(player->Card()[0]);
  return accounts;
}

Player* Players::Find(std::int64_t accountID) const {
  for (auto& player : all_)
    if (player->Id() == accountID) return player.get();
  return nullptr;
}
Player* Players::Find(std::int64_t userUID, std::int64_t accountID) const {
  auto* player = Find(accountID);
  return player && player->data->accountInfo->UserUID == userUID ? player : nullptr;
}

std::vector<Player*> Players::MembersOf(std::int64_t guildUID) const {
  std::vector<Player*> members;
  for (auto& player : all_)
    if (player->guild && player->guild->guildInfo->guildUID == guildUID) members.push_back(player.get());
  return members;
}

std::vector<Ref<GuildInfo>> Players::Guilds() const {
  std::vector<Ref<GuildInfo>> guilds;
  for (auto& player : all_)
    if (player->guild && player->guild->guildInfo->masterUID == player->Id()) guilds.push_back(player->guild->guildInfo);
  return guilds;
}

Player& Players::New(std::string owner, int channel) {
  auto& player = *all_.emplace_back(std::make_unique<Player>());
  player.owner = std::move(owner);
  auto id = std::int64_t(all_.size());
  auto& data = *(player.data = ::New<LoginAccountData>());
  Fresh(data, id);
  data.AccountID = id;
  data.blockUser = nullptr;

  auto& account = *data.accountInfo;
  account.UserUID = 1000 + id;
  account.Channel = channel;
  account.ChannelGroup = 1;
  account.NickName = fmt::format("Traveller{}", id);
  account.RegTime = account.LogoutTime = Clock::Utc();
  account.nationCode = Defines::NationCode::EN;

  std::vector<std::int32_t> team;
  for (auto& row : Tables().StartParty) {
    auto unit = ::New<UnitData>();
    unit->AccountID = id;
    unit->UnitID = row->unitID;
    data.units.push_back(unit);
    team.push_back(row->unitID);
  }
  if (!team.empty()) account.profileUnit = team[0];
  team.resize(6);
  for (auto& row : Tables().PartyConfig) {
    auto party = ::New<Party>();
    party->AccountID = id;
    party->PartyID = row->partyType;
    party->selFormation = Defines::PartyFormation(1);
    std::size_t place = 0;
    for (auto slot : {&Party::CharacterType1, &Party::CharacterType2, &Party::CharacterType3, &Party::CharacterType4, &Party::CharacterType5,
                      &Party::CharacterType6})
      (*party).*slot = team[place++];
    data.partys.push_back(party);
  }
  auto first = player.Changes();  // nobody has to be told
  for (auto& row : Tables().Startgamereward) player.Gain(*first, row->rewardType, row->value1);
  for (auto& row : Tables().IgnitionWeaponInfo) {  // who starts with the weapon made for him wears it
    auto weapon = ::Find(data.items, &ItemData::ItemType, row->itemType);
    auto unit = row->targetType == Defines::EquipLimitTargetType::UnitID ? ::Find(data.units, &UnitData::UnitID, row->targetID) : nullptr;
    if (weapon && unit) unit->ignitionWeapon = weapon->ItemUID;
  }
  for (auto& row : Tables().MissionInfo) {
    auto mission = ::New<MissionData>();
    mission->AccountID = id;
    mission->missionID = row->missionID;
    mission->clearState = Defines::MissionClearStateType::Going;
    mission->startTime = Clock::Utc();
    data.missions.push_back(mission);
  }
  auto& training = *data.afkTraningData;
  training.floor = training.savePoint = training.currentPoint = 1;
  training.startTrade = Clock::Utc();
  return player;
}

}  // namespace sample
