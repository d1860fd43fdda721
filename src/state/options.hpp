#pragma once
// The player's options: four groups of ten numbers, each kept as one stored record on this device, and as one at the
// server.
#include "core/option.hpp"

class StoredOptions final : public ZKOption {
 public:
  void InitGamePlayOptionData() override;
  std::int64_t GetGamePlayOption(Defines::GamePlayOption group, int index) const override;
  void SetGamePlayOptionByServerData(const List<Ref<ClientOptionData>>& server) override;
  void SaveGameOption(const List<Ref<ClientOptionData>>& groups) override;
  void FrameInit() override;
  void UnloadUnusedAssets() override;
  void DowngradeAssetUnloadOption() override { unloadLevel_ = std::min(unloadLevel_ + 1, 4); }
  void SetModifyOption(Defines::GamePlayOption group, int index, std::int64_t value) override;
  bool IsModify() const override { return !modified_.empty(); }
  void ReturnModifyOption() override;
  void ClearModify() override { modified_.clear(); }
  List<Ref<ClientOptionData>> All() const override { return {groups_[0], groups_[1], groups_[2], groups_[3]}; }

 private:
  void SetOption(Defines::GamePlayOption group, int index, std::int64_t value);  // -1 leaves it as it is
  void Apply(Defines::GamePlayOption group, int index, std::int64_t value);
  std::array<Ref<ClientOptionData>, 4> groups_;  // by Defines::GamePlayOption
  std::vector<std::pair<Defines::GamePlayOption, int>> modified_;  // in the order in which the player changed them
  int unloadLevel_ = 0, untilUnload_ = 1;
};

namespace DataManagerExtension {

// A record has ten values, counted from 0; -1 says that one was never set.
bool CompareOptionData(const ClientOptionData& one, const ClientOptionData& other);
std::int64_t GetOptionData(const List<Ref<ClientOptionData>>& options, Defines::GamePlayOption type,
                           std::int32_t index);
bool CheckServerOptionDataOld(const ClientOptionData& local,
                              const ClientOptionData& server);  // the server's lacks what is set here
bool ApplyDefaultOption(ClientOptionData& options, const ClientOptionData& defaults);  // something was missing
Defines::SystemLanguage ConvertLanguage(std::int32_t deviceLanguage);  // English when there is none like it

}  // namespace DataManagerExtension

namespace ZKUserInfo {

// The server's copy of them
void SetOptionData(const Ref<ClientOptionData>& option);
std::int64_t GetOptionData(Defines::GamePlayOption type, int index);  // -1 when there is none

}  // namespace ZKUserInfo
