#pragma once
// How the service stands: whether this client may run, where content and servers are, the channels,
// maintenance, and the texts that must exist before any string table is loaded.
#include "core/managers.hpp"
#include "engine/http.hpp"

class ServiceInfoManager {
 public:
  std::string baseUrl;                                             // of the endpoint
  Defines::AreaGroupType area = Defines::AreaGroupType::Asia;
  Ref<AGameService> service;                                       // the latest answer
  std::string ChatHostName;  // the chat server's whole address, once the game server has told it

  // Asks, stores the answer (none when it is unusable) and gives the finished request to its caller.
  Task<HttpRequest> GetGameServiceInfoReq();

  int language() const;                                            // the stored option as it is
  Defines::SystemLanguage Language() const;

  Defines::ClientStateType ClientState() const { return service->serviceInfo->ClientState; }
  std::string CDNInfo() const;                                     // empty without an answer
  std::string GameServerURL() const;
  std::string ServerceTargetVersion() const { return service->serverceTargetVersion; }
  Ref<TotalServiceStateInfo> TotalServiceState() const { return service ? service->serviceState : nullptr; }
  bool IsReview() const;

  List<Ref<ChannelInfo>> ServiceChannels() const {
    return service ? service->serviceChannels : List<Ref<ChannelInfo>>();
  }
  Ref<ChannelInfo> GetServiceChannelInfo(int channel) const;
  Ref<ChannelInfo> GetServiceRecommandChannelInfo() const;
  bool IsServerFullUser(int channel) const { return GetServiceChannelInfo(channel)->fullUser; }

  template <class State>
  static bool IsMaintenance(const State& state) {                  // of the whole service or of an area
    auto now = Clock::Utc();
    return state.ServiceState == Defines::ServiceStateType::Maintenance && state.StartMaintenance <= now &&
           now < state.EndMaintenance;
  }
  Defines::ServiceStateType GetAreaServiceState(Defines::AreaGroupType area) const;
  Defines::ServiceStateType ServiceState() const;
  Ref<TotalServiceStateInfo> GetMaintenanceStateInfo() const;      // none when there is no maintenance

  std::string GetServiceString(int id) const;                      // "" when this language has none
  std::string GetServerString(int id) const;
  Ref<MarketInfo2> GetMarketInfo(int platform, std::string_view package) const;

  std::string GetHomePageAddress() const;
  std::string GetcustomerServiceAddress() const;
  std::string GetFAQAddress() const;
  std::string GetpolicyAddress() const;
  std::string GettermsAddress() const;
};

namespace Managers {
inline ServiceInfoManager& ServiceInfo() { return Get<ServiceInfoManager>(); }
}
