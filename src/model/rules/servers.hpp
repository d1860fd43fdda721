#pragma once
// How one server process reaches another. Only tools for running the servers ask for this.
#include "client.hpp"

namespace ExtendedHelper {

const char* GetServiceName(Defines::ServiceServerType type);  // the path under which it serves

// The address of a process on `instance`, for a caller that runs on `current`, if that is known: on the
// same machine, in the same area, or from outside.
std::string ConvertHostData(const ServerProcessData& process, const Ref<ServerInstanceData>& current,
                            const ServerInstanceData& instance);
std::string ConvertLocalHostData(const ServerProcessData& process, const ServerInstanceData& instance);
std::string ConvertPrivateHostData(const ServerProcessData& process, const ServerInstanceData& instance);
std::string ConvertPublicHostData(const ServerProcessData& process, const ServerInstanceData& instance);

}  // namespace ExtendedHelper
