/*
 * Asks the service endpoint how things stand and answers the client's questions from that one
 * reply. GetGameServiceInfoReq replaces `service`, and the getters read it anew at each call, so a
 * new answer counts at once. GameServerURL and the two channel look-ups go straight into `service`
 * and need an answer to be there; the others cope without one. Maintenance is judged against the
 * clock at the moment of the call, so the same answer can give another state later.
 */
#include "core/service_info.hpp"

#include "core/app_config.hpp"
#include "core/device_manager.hpp"
#include "core/languages.hpp"
#include "model/json.hpp"

using Defines::ServiceStateType;
using Defines::SystemLanguage;

namespace {

// A number outside the three listed languages becomes English, so the text look-ups never search
// for a language that isn't listed here.
SystemLanguage Supported(int language) {
  for (auto one : {SystemLanguage::English, SystemLanguage::French, SystemLanguage::Korean})
    if (language == int(one)) return one;
  return SystemLanguage::English;
}

// Language and id must both fit, and the first such row wins. There is no second try in another
// language: the result is then empty, which AddressOr takes as its sign to use a fallback.
template <class Row>
std::string Localized(const List<Ref<Row>>& table, SystemLanguage language, int id) {
  for (auto& row : table)
    if (row && row->languegeType == language && row->stringID == id) return row->stringData;
  return {};
}

// A row counts only for this area, this client's platform and a maintenance window that is open
// now.
Ref<ServiceStateInfo> ClosedArea(const ServiceInfoManager& info, Defines::AreaGroupType area) {
  if (info.service)
    for (auto& state : info.service->serviceStateInfos)
      if (state && state->AreaGroup == area && state->PlatformType == App().Platform() && info.IsMaintenance(*state))
        return state;
  return {};
}

}  // namespace

Task<HttpRequest> ServiceInfoManager::GetGameServiceInfoReq() {
  auto ask = New<RGameService>();
  ask->serviceVersion = App().version;
  ask->platformType = App().Platform();
  ask->areaGroup = area;
  ask->selLanguage = Language();
  // Kept apart from the request, so that the same call can be sent again below.
  HttpCall call{.url = baseUrl + "/PostServiceInfoV2/",
                .method = "POST",
                .body = ToJson(ask),
                .headers = {"Content-Type: application/json"},
                .silence = 10,
                .publicKey = App().serviceKey};
  HttpRequest request(call);
  co_await request.Finished();
  // Only silence is tried again, at most twice, which makes three requests in all. Any other
  // result, a failure included, ends the loop at once.
  for (int attempt = 1; attempt < 3 && request.Result() == HttpResult::Silent; ++attempt) {
    request = HttpRequest(call);
    co_await request.Finished();
  }
  // Emptied before the reading, so that an empty or unreadable reply leaves no answer instead of
  // the former one.
  service = nullptr;
  if (!request.Text().empty())
    Guarded("service information", [&] { service = FromJson<AGameService>(request.Text()); });
  co_return request;
}

int ServiceInfoManager::language() const {
  int stored = Prefs::GetInt(Languages::InUse);
  // A negative stored value is replaced by the language of the build; zero and above go through
  // Supported.
  return int(stored < 0 ? Managers::Device().CheckKoreanBuild() ? SystemLanguage::Korean : SystemLanguage::English
                        : Supported(stored));
}
SystemLanguage ServiceInfoManager::Language() const { return SystemLanguage(language()); }

std::string ServiceInfoManager::CDNInfo() const {
  return service && service->serviceInfo ? service->serviceInfo->CDNInfo.str() : "";
}
std::string ServiceInfoManager::GameServerURL() const {
  return service->serviceGameServer ? service->serviceGameServer->HostName.str() : "";
}
bool ServiceInfoManager::IsReview() const {
  auto total = TotalServiceState();
  return total && total->serverStateType == Defines::ServerStateType::Review;
}

Ref<ChannelInfo> ServiceInfoManager::GetServiceChannelInfo(int channel) const {
  for (auto& one : service->serviceChannels) if (one && one->channel == channel) return one;
  return {};
}
Ref<ChannelInfo> ServiceInfoManager::GetServiceRecommandChannelInfo() const {
  for (auto& one : service->serviceChannels) if (one && one->recomChannel) return one;
  return {};
}

// A row that is marked as maintenance but lies outside its start and end still gives Service.
ServiceStateType ServiceInfoManager::GetAreaServiceState(Defines::AreaGroupType one) const {
  return ClosedArea(*this, one) ? ServiceStateType::Maintenance : ServiceStateType::Service;
}
// The whole service goes before the area, and the area looked at is Asia, whatever `area` holds.
// GetMaintenanceStateInfo keeps the same order, so that the two agree.
ServiceStateType ServiceInfoManager::ServiceState() const {
  if (auto total = TotalServiceState(); total && IsMaintenance(*total)) return ServiceStateType::Maintenance;
  return GetAreaServiceState(Defines::AreaGroupType::Asia);
}
Ref<TotalServiceStateInfo> ServiceInfoManager::GetMaintenanceStateInfo() const {
  if (auto total = TotalServiceState(); total && IsMaintenance(*total)) return total;
  auto closed = ClosedArea(*this, Defines::AreaGroupType::Asia);
  if (!closed) return {};
  // An area's state is copied into the type of the whole service, so that callers handle one type.
  // Only these four fields are filled.
  auto state = New<TotalServiceStateInfo>();
  state->ServiceState = closed->ServiceState;
  state->serverStateType = closed->serverStateType;
  state->StartMaintenance = closed->StartMaintenance;
  state->EndMaintenance = closed->EndMaintenance;
  return state;
}

std::string ServiceInfoManager::GetServiceString(int id) const {
  return service ? Localized(service->serviceStringTable, Language(), id) : "";
}
std::string ServiceInfoManager::GetServerString(int id) const {
  return service ? Localized(service->serverStringTable, Language(), id) : "";
}
Ref<MarketInfo2> ServiceInfoManager::GetMarketInfo(int platform, std::string_view package) const {
  if (service)
    for (auto& market : service->serviceMarketInfo)
      if (market && int(market->PlatformType) == platform && market->packageName == package) return market;
  return {};
}

namespace {
// The server's text wins. The fallback serves for a missing answer, a missing row and an empty
// text alike: without a text 34, the policy address is webHost followed by "/Pages/10702".
std::string AddressOr(const ServiceInfoManager& info, int id, const char* path) {
  auto address = info.GetServerString(id);
  return address.empty() ? App().webHost + path : address;
}
}  // namespace
std::string ServiceInfoManager::GetHomePageAddress() const { return AddressOr(*this, 32, "/community"); }
std::string ServiceInfoManager::GetcustomerServiceAddress() const {
  return AddressOr(*this, 33, "/ko/support/tickets/new");
}
std::string ServiceInfoManager::GetFAQAddress() const { return AddressOr(*this, 306, "/kr/support/discussions"); }
std::string ServiceInfoManager::GetpolicyAddress() const { return AddressOr(*this, 34, "/Pages/10702"); }
std::string ServiceInfoManager::GettermsAddress() const { return AddressOr(*this, 35, "/Pages/10701"); }
