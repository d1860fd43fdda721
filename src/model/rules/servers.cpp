/*
 * Builds the address at which one server process reaches another. ConvertHostData picks the
 * nearest route from where the caller runs, and the three functions after it each supply protocol,
 * host and port to Address, which adds the service path.
 */
#include "model/rules/servers.hpp"

namespace ExtendedHelper {
namespace {

std::string Address(std::string_view protocol, std::string_view host, std::int32_t port,
                    const ServerProcessData& process) {
  return Format("{0}://{1}:{2}/{3}", protocol, host, port, GetServiceName(process.serverType));
}

}  // namespace

const char* GetServiceName(Defines::ServiceServerType type) {
  using enum Defines::ServiceServerType;
  // A type without a case gives an empty path, so its address ends in the slash.
  switch (type) {
    case GameServer: return "GameServer";
    case SignServer: return "SignServer";
    case ServiceInfoServer: return "api/GameService";
    case MultiServer: return "MultiServer";
    case MarketServiceServer: return "MarketServer";
    case ChatServer: return "ChatServer";
    default: return "";
  }
}

std::string ConvertHostData(const ServerProcessData& process, const Ref<ServerInstanceData>& current,
                            const ServerInstanceData& instance) {
  // The same instance is tested before the area, since it would match its own area too. An unknown
  // caller falls through to the public address.
  if (current && current->serverInstanceID == instance.serverInstanceID) return ConvertLocalHostData(process, *current);
  if (current && current->areaGroup == instance.areaGroup) return ConvertPrivateHostData(process, instance);
  return ConvertPublicHostData(process, instance);
}
// Only this route uses plain http and the inside port; the other two take the instance's protocol
// and the outside port.
std::string ConvertLocalHostData(const ServerProcessData& process, const ServerInstanceData&) {
  return Address("http", "localhost", process.serverInsidePort, process);
}
std::string ConvertPrivateHostData(const ServerProcessData& process, const ServerInstanceData& instance) {
  return Address(instance.hostProtocol, instance.serverPrivateIP, process.serverOutsidePort, process);
}
std::string ConvertPublicHostData(const ServerProcessData& process, const ServerInstanceData& instance) {
  return Address(instance.hostProtocol, instance.hostName, process.serverOutsidePort, process);
}

}  // namespace ExtendedHelper
