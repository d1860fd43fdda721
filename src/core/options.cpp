/*
 * Holds four groups of up to ten option values, each group stored on the device as an encoded
 * record in Base64. Starting up reads each group or falls back to the defaults, then passes value
 * by value to Apply, which sets volumes, the frame rate and the unload level. That level decides
 * how many calls of UnloadUnusedAssets pass between two releases.
 */
#include "core/options.hpp"

#include "core/assets/asset.hpp"
#include "core/device_manager.hpp"
#include "core/sound_manager.hpp"
#include "core/zelv_setting.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/base64.hpp"
#include "model/codec.hpp"

using Defines::GamePlayOption;

namespace {

// Indexed by the group's number, as are the lists in Defaults; both must keep the order of the
// enum.
constexpr const char* Keys[] = {"hlv_option_data_InGame", "hlv_option_data_Graphic", "hlv_option_data_Sound", "hlv_option_data_Push"};
constexpr int UnloadEvery[] = {10, 6, 3, 2, 1};  // occasions, by level
// Makes the numbered fields reachable by index: index 0 is optionValue1, index 9 optionValue10.
constexpr std::int64_t ClientOptionData::*Values[] = {
    &ClientOptionData::optionValue1, &ClientOptionData::optionValue2, &ClientOptionData::optionValue3, &ClientOptionData::optionValue4,
    &ClientOptionData::optionValue5, &ClientOptionData::optionValue6, &ClientOptionData::optionValue7, &ClientOptionData::optionValue8,
    &ClientOptionData::optionValue9, &ClientOptionData::optionValue10};

Ref<ClientOptionData> Defaults(GamePlayOption group) {
  auto& settings = ZelvSetting::Instance();
  const std::vector<int>* lists[] = {&settings.ingameOptionAOS, &settings.graphicOption, &settings.soundOption, &settings.pushOption};
  auto record = New<ClientOptionData>();
  record->optionType = group;
  auto& values = *lists[int(group)];
  // Stops at the shorter of the two: a list of three fills the first three values and leaves the
  // rest as the new record has them.
  for (std::size_t i = 0; i < std::min(values.size(), std::size(Values)); ++i) (*record).*Values[i] = values[i];
  auto& device = Managers::Device();
  // Index 4 is the language; the build decides it, whatever the settings list says.
  if (group == GamePlayOption::InGame) record->optionValue5 = int(device.CheckKoreanBuild() ? Defines::SystemLanguage::Korean : Defines::SystemLanguage::English);
  if (group == GamePlayOption::Push) {
    // The stored flag is turned round: 1 gives 0, and 0 gives 1. Without a stored flag the value
    // from the list stays.
    if (Prefs::Has("HLV_TERM_NIGHT_ADS")) record->optionValue2 = 1 - Prefs::GetInt("HLV_TERM_NIGHT_ADS");
    if (Prefs::Has(" HLV_TERM_DAY_ADS")) record->optionValue7 = 1 - Prefs::GetInt(" HLV_TERM_DAY_ADS");
  }
  return record;
}

}  // namespace

void StoredOptions::InitGamePlayOptionData() {
  for (int i = 0; i < 4; ++i) {
    auto group = GamePlayOption(i);
    auto& record = groups_[std::size_t(i)];
    // Emptied first, so that a record that can't be decoded leaves null and is replaced by the
    // defaults below.
    record = nullptr;
    if (auto stored = Prefs::GetString(Keys[i]); !stored.empty())
      Guarded("stored options", [&] { record = Decode<ClientOptionData>(FromBase64(stored).value_or("")); });
    if (!record) {
      record = Defaults(group);
      Prefs::SetString(Keys[i], ToBase64(Encode(record)));
    }
    // Runs only once the record is there, as Apply may read the group again through FrameInit.
    for (int index = 0; index < 10; ++index) Apply(group, index, GetGamePlayOption(group, index));
  }
}

std::int64_t StoredOptions::GetGamePlayOption(GamePlayOption group, int index) const {
  auto& record = groups_[std::size_t(group)];
  // A missing record or an index outside 0 to 9 gives -1; the group itself isn't checked and must
  // be one of the four.
  return record && index >= 0 && index < 10 ? (*record).*Values[index] : -1;
}

void StoredOptions::Apply(GamePlayOption group, int index, std::int64_t value) {
  static constexpr Define::Sound channels[] = {Define::Sound::Master, Define::Sound::Bgm, Define::Sound::Effect, Define::Sound::Voice};
  // The first four sound values belong to the channels in this order; a negative one changes
  // nothing.
  if (group == GamePlayOption::Sound && index < 4 && value >= 0) Managers::Sound().SetSound(channels[index], float(value));
  if (group == GamePlayOption::Graphic && index == int(Defines::Graphic::Frame)) FrameInit();
  // 1 chooses level 0, a release at every tenth occasion; 0 chooses level 2, at every third. Other
  // values leave the level alone.
  if (group == GamePlayOption::InGame && index == int(Defines::InGame::Memory) && (value == 0 || value == 1)) unloadLevel_ = value ? 0 : 2;
}
void StoredOptions::FrameInit() {
  auto wanted = GetGamePlayOption(GamePlayOption::Graphic, int(Defines::Graphic::Frame));
  // The PC has 60 whatever is stored; elsewhere 0 or -1, the sign of a missing value, becomes 30.
  Managers::Device().targetFrameRate = Managers::Device().IsOnPCForGooglePlayGames() ? 60 : wanted > 0 ? int(wanted) : 30;
}
void StoredOptions::UnloadUnusedAssets() {
  if (--untilUnload_ > 0) return;
  // The level is read only here, so a change takes effect after the present count has run out. At
  // level 2 the next two calls return early and the third releases.
  untilUnload_ = UnloadEvery[unloadLevel_];
  ZKAsset::ReleaseReference();
  Bundle::ReleaseUnused();
}
