#pragma once
// Small rules on stored options, profiles, tutorials and mail.
#include "client.hpp"

namespace DataManagerExtension {

// Options: a record has ten values; -1 says that one was never set.
bool CompareOptionData(const ClientOptionData& one, const ClientOptionData& other);
// From 0.
std::int64_t GetOptionData(const List<Ref<ClientOptionData>>& options, Defines::GamePlayOption type,
                           std::int32_t index);
// Lacks what is set here.
bool CheckServerOptionDataOld(const ClientOptionData& local, const ClientOptionData& server);
// True when something was missing.
bool ApplyDefaultOption(ClientOptionData& options, const ClientOptionData& defaults);
Defines::SystemLanguage ConvertLanguage(std::int32_t deviceLanguage);  // English when there is none like it

// What a list of players shows of them
Ref<AccountSimpleData> GetUserSimpleData(const FriendAccountData& player);
Ref<AccountSimpleData> GetUserSimpleData(const GuildMemberAccountInfo& player);
Ref<AccountSimpleData> GetUserSimpleData(const ApplyGuildAccountInfo& player);

bool CheckOpenTutorial(const TutorialInfoScript& tutorial);
constexpr bool IsPostNormalType(Defines::UserPostRecvType state) { return state != Defines::UserPostRecvType::Reward; }
constexpr bool IsPostNormalType(Defines::UserPostType type) {
  return type != Defines::UserPostType::OverInventoryItems && type != Defines::UserPostType::Client_Received;
}

}  // namespace DataManagerExtension
