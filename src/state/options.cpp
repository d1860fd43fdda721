/*
 * Keeps the player's options in memory, on the device and in step with the server, and puts them
 * into effect. InitGamePlayOptionData has to fill the four groups first, from stored records or
 * defaults; later the server's records are merged in. Changes of a single value go through
 * SetOption, which writes the record in memory and then calls Apply for sound, graphics, pushes
 * and unloading. Storing a whole group is a separate step, SaveGameOption. The helpers at the end
 * compare, read and complete records.
 */
#include "state/options.hpp"

#include "core/assets/asset.hpp"
#include "core/device_manager.hpp"
#include "core/game_connection.hpp"
#include "core/languages.hpp"
#include "core/sound_manager.hpp"
#include "core/zelv_setting.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/base64.hpp"
#include "model/codec.hpp"
#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/push.hpp"
#include "state/user_info.hpp"

using Defines::GamePlayOption, Defines::SystemLanguage;

namespace {

// The index is the number of the GamePlayOption, so the order must match the enum and the lists in
// Defaults.
constexpr const char* Keys[] = {"hlv_option_data_InGame", "hlv_option_data_Graphic", "hlv_option_data_Sound",
                                "hlv_option_data_Push"};
// The space at the head of the DayPushes key is part of it. Without it, answers already stored
// under that key would no longer be found.
constexpr const char *NightPushes = "HLV_TERM_NIGHT_ADS", *DayPushes = " HLV_TERM_DAY_ADS",
                     *EarlyDownload = "HLV_PREDOWNLOAD_OPTION", *PieceWarning = "HLV_LEGEND_PIECE_USE_WARN";
// Level 0 unloads on each tenth occasion, level 4 on each one. DowngradeAssetUnloadOption stops at
// 4, the last index here.
constexpr int UnloadEvery[] = {10, 6, 3, 2, 1};  // occasions, by level
// Turns an index from 0 to 9 into the field optionValue1 to optionValue10.
constexpr std::int64_t ClientOptionData::*Values[] = {
    &ClientOptionData::optionValue1, &ClientOptionData::optionValue2, &ClientOptionData::optionValue3,
    &ClientOptionData::optionValue4, &ClientOptionData::optionValue5, &ClientOptionData::optionValue6,
    &ClientOptionData::optionValue7, &ClientOptionData::optionValue8, &ClientOptionData::optionValue9,
    &ClientOptionData::optionValue10};

// A language already in use comes before the build and the device. French is chosen only in a
// global build on a French device; other devices there get English.
SystemLanguage FirstLanguage() {
  if (Prefs::Has(Languages::InUse)) return SystemLanguage(Prefs::GetInt(Languages::InUse));
  auto& device = Managers::Device();
  if (device.CheckKoreanBuild()) return SystemLanguage::Korean;
  bool french = device.CheckGlobalBuild() && Languages::OfDevice() == SystemLanguage::French;
  return french ? SystemLanguage::French : SystemLanguage::English;
}

Ref<ClientOptionData> Defaults(GamePlayOption group) {
  auto& settings = ZelvSetting::Instance();
  const std::vector<int>* lists[] = {&settings.ingameOptionAOS, &settings.graphicOption, &settings.soundOption,
                                     &settings.pushOption};
  auto record = New<ClientOptionData>();
  record->optionType = group;
  auto& values = *lists[int(group)];
  // The settings may list fewer or more than ten values: extra ones are ignored, and missing ones
  // leave the fields as the new record has them.
  for (std::size_t i = 0; i < std::min(values.size(), std::size(Values)); ++i) (*record).*Values[i] = values[i];
  if (group == GamePlayOption::InGame) record->optionValue5 = int(FirstLanguage());
  if (group == GamePlayOption::Push) {
    // The consent keys hold the opposite of the option: a stored 0 becomes 1 here, a stored 1
    // becomes 0. Apply turns it round again when it writes them.
    if (Prefs::Has(NightPushes)) record->optionValue2 = 1 - Prefs::GetInt(NightPushes);
    if (Prefs::Has(DayPushes)) record->optionValue7 = 1 - Prefs::GetInt(DayPushes);
  }
  return record;
}

void Store(const Ref<ClientOptionData>& record) {
  if (record && std::size_t(record->optionType) < std::size(Keys))
    Prefs::SetString(Keys[int(record->optionType)], ToBase64(Encode(record)));
}

// Consents and the early download have keys of their own, which count more than the groups.
std::int64_t Standing(const ClientOptionData& record, int index) {
  bool push = record.optionType == GamePlayOption::Push;
  if (push && index == 1) return 1 - Prefs::GetInt(NightPushes);
  if (push && index == 6) return 1 - Prefs::GetInt(DayPushes);
  if (record.optionType == GamePlayOption::InGame && index == int(Defines::InGame::PreDownload))
    return Prefs::GetInt(EarlyDownload);
  return record.*Values[index];
}

}  // namespace

void StoredOptions::InitGamePlayOptionData() {
  for (int i = 0; i < 4; ++i) {
    auto group = GamePlayOption(i);
    auto& record = groups_[std::size_t(i)];
    // Cleared first, so that a record which can't be decoded leaves null and is replaced by
    // defaults below, instead of an older one staying in place.
    record = nullptr;
    if (auto stored = Prefs::GetString(Keys[i]); !stored.empty())
      Guarded("stored options", [&] { record = Decode<ClientOptionData>(FromBase64(stored).value_or("")); });
    if (!record) {
      Store(record = Defaults(group));
      if (group == GamePlayOption::InGame) Prefs::SetInt(Languages::InUse, int(record->optionValue5));
    } else if (DataManagerExtension::ApplyDefaultOption(*record, *Defaults(group))) {
      // Only written back when a default filled a gap, for instance an option that the stored
      // record still has as -1.
      Store(record);
    }
    // Setting each value again brings the separate keys into the record and puts the options into
    // effect, which loading alone doesn't do.
    for (int index = 0; index < 10; ++index) SetOption(group, index, Standing(*record, index));
  }
  // Has to follow the loop, because the Memory option may have changed unloadLevel_ there.
  untilUnload_ = UnloadEvery[unloadLevel_];
}

// Gives -1 for an index outside 0 to 9 or a group not loaded yet. The group itself isn't checked
// and must be one of the four.
std::int64_t StoredOptions::GetGamePlayOption(GamePlayOption group, int index) const {
  auto& record = groups_[std::size_t(group)];
  return record && index >= 0 && index < 10 ? (*record).*Values[index] : -1;
}

// What the server knows wins. It is told of options that it lacks, and otherwise what it knows is kept here too.
void StoredOptions::SetGamePlayOptionByServerData(const List<Ref<ClientOptionData>>& server) {
  bool serverLacks = server.empty(), differs = false;
  for (auto& theirs : server) {
    if (!theirs || std::size_t(theirs->optionType) >= groups_.size()) continue;
    auto& mine = groups_[std::size_t(theirs->optionType)];
    if (!mine) {
      mine = New<ClientOptionData>(*theirs);
    } else {
      // Equal records are left alone, so their options aren't applied a second time.
      if (DataManagerExtension::CompareOptionData(*mine, *theirs)) continue;
      differs = true;
      serverLacks |= DataManagerExtension::CheckServerOptionDataOld(*mine, *theirs);
    }
    // A server value of 5 replaces a local 3, while -1 leaves the 3 and makes the whole set go to
    // the server below. Through Standing, this device's consents and early download still come
    // before the server's values.
    for (int index = 0; index < 10; ++index) SetOption(theirs->optionType, index, Standing(*theirs, index));
  }
  if (serverLacks) Managers::Server().Send(SaveOptionDataReq(All()));
  else if (differs) SaveGameOption(server);
}
void StoredOptions::SaveGameOption(const List<Ref<ClientOptionData>>& groups) {
  auto pushes = [] { return Prefs::GetString(Keys[int(GamePlayOption::Push)]); };
  // Read before the loop overwrites it. Permission is asked for only if an earlier push record
  // existed and its text has changed; PushSetting follows whenever the push group was among those
  // saved.
  auto before = pushes();
  for (auto& group : groups) Store(group);
  if (!Find(groups, &ClientOptionData::optionType, GamePlayOption::Push)) return;
  if (!before.empty() && before != pushes()) Start(Managers::Firebase().RequestPostNotificationPermission());
  Managers::Firebase().PushSetting();
}
void StoredOptions::SetOption(GamePlayOption group, int index, std::int64_t value) {
  if (value == -1) return;
  // The record is written before Apply, since FrameInit reads the frame rate back from it. Without
  // a record the value still takes effect.
  if (auto& record = groups_[std::size_t(group)]; record && index < int(std::size(Values)))
    (*record).*Values[index] = value;
  Apply(group, index, value);
}

// Takes effect at once, but the group's stored record stays as it is until SaveGameOption. Changed
// means different from the server's copy: if that has 2, setting 3 notes the option once, and
// setting 2 again removes it.
void StoredOptions::SetModifyOption(GamePlayOption group, int index, std::int64_t value) {
  std::pair option{group, index};
  bool saved = ZKUserInfo::GetOptionData(group, index) == value;
  if (saved) std::erase(modified_, option);
  else if (!std::ranges::count(modified_, option)) modified_.push_back(option);
  SetOption(group, index, value);
}
void StoredOptions::ReturnModifyOption() {
  // The exchange empties the list before the values go back, so IsModify is false afterwards.
  for (auto [group, index] : std::exchange(modified_, {}))
    SetOption(group, index, ZKUserInfo::GetOptionData(group, index));
}

void StoredOptions::Apply(GamePlayOption group, int index, std::int64_t value) {
  static constexpr Define::Sound channels[] = {
      Define::Sound::Master, Define::Sound::Bgm, Define::Sound::Effect, Define::Sound::Voice};
  bool yesOrNo = value == 0 || value == 1;
  switch (group) {
    case GamePlayOption::InGame:
      // Option 1 means level 0, unloading every 10 occasions; option 0 means level 2, every 3.
      // Either one overrides a level that DowngradeAssetUnloadOption had raised.
      if (index == int(Defines::InGame::Memory) && yesOrNo) unloadLevel_ = value ? 0 : 2;
      if (index == int(Defines::InGame::PreDownload)) Prefs::SetInt(EarlyDownload, int(value));
      if (index == int(Defines::InGame::LegendPiece)) Prefs::SetInt(PieceWarning, int(value));
      break;
    case GamePlayOption::Graphic:
      if (index == int(Defines::Graphic::Frame)) FrameInit();
      if (index == int(Defines::Graphic::Resolution)) Managers::Device().SetScreenResolution(value);
      break;
    case GamePlayOption::Sound:
      if (index < 4 && value >= 0) Managers::Sound().SetSound(channels[index], float(value));
      break;
    case GamePlayOption::Push:
      if (!yesOrNo || !Prefs::Has(NightPushes)) break;       // the player was never asked for his consent
      if (index == int(Defines::Push::NightPush)) Prefs::SetInt(NightPushes, 1 - int(value));
      if (index == int(Defines::Push::DayPush)) Prefs::SetInt(DayPushes, 1 - int(value));
      break;
    default: break;
  }
}
void StoredOptions::FrameInit() {
  auto wanted = GetGamePlayOption(GamePlayOption::Graphic, int(Defines::Graphic::Frame));
  // Google Play Games on a PC gets 60 whatever the option says. Elsewhere a value of 0 or less,
  // including the -1 of a missing group, becomes 30.
  Managers::Device().SetTargetFrameRate(Managers::Device().IsOnPCForGooglePlayGames() ? 60
                                        : wanted > 0                                  ? int(wanted)
                                                                                      : 30);
}
void StoredOptions::UnloadUnusedAssets() {
  // With level 0 nine calls only count down and the tenth releases. A changed level is read at the
  // next refill, so the count already running is finished first.
  if (--untilUnload_ > 0) return;
  untilUnload_ = UnloadEvery[unloadLevel_];
  ZKAsset::ReleaseReference();
  Bundle::ReleaseUnused();
}

namespace DataManagerExtension {

static constexpr auto values = NUMBERED(ClientOptionData, optionValue, 10);

// The account and the group count too: the same ten numbers under another AccountID are not equal.
bool CompareOptionData(const ClientOptionData& one, const ClientOptionData& other) {
  return one.AccountID == other.AccountID && one.optionType == other.optionType &&
         std::ranges::all_of(values, [&](auto value) { return one.*value == other.*value; });
}
std::int64_t GetOptionData(const List<Ref<ClientOptionData>>& options, GamePlayOption type, std::int32_t index) {
  auto record = Find(options, &ClientOptionData::optionType, type);
  // Get counts the values from 1, callers from 0, hence index + 1. A missing record and an index
  // without a value both give -1.
  return record ? values.Get(*record, index + 1, -1) : -1;
}
bool CheckServerOptionDataOld(const ClientOptionData& local, const ClientOptionData& server) {
  return std::ranges::any_of(values, [&](auto value) { return local.*value >= 0 && server.*value == -1; });
}
bool ApplyDefaultOption(ClientOptionData& options, const ClientOptionData& defaults) {
  bool applied = false;
  // Fills only gaps, so a choice of the player's is never overwritten, and a default that is
  // itself negative isn't taken over.
  for (auto value : values)
    if (options.*value == -1 && defaults.*value >= 0) {
      options.*value = defaults.*value;
      applied = true;
    }
  return applied;
}
SystemLanguage ConvertLanguage(std::int32_t deviceLanguage) {
  return deviceLanguage >= 0 && deviceLanguage < int(SystemLanguage::Unknown) ? SystemLanguage(deviceLanguage)
                                                                              : SystemLanguage::English;
}

}  // namespace DataManagerExtension

namespace ZKUserInfo {

void SetOptionData(const Ref<ClientOptionData>& option) {
  Replace(my.OptionDatas, option, &ClientOptionData::optionType);
}
std::int64_t GetOptionData(GamePlayOption type, int index) {
  auto option = Find(my.OptionDatas, &ClientOptionData::optionType, type);
  return option ? NUMBERED(ClientOptionData, optionValue, 10).Get(*option, index + 1, -1) : -1;
}

}  // namespace ZKUserInfo
