/*
 * Reads a table of event tokens from the resources and sends reports to the attribution service
 * under the token for this build's store. StartAdjust must run first: until the table is read, the
 * lookup finds no token. Where no service is registered, nothing is started or sent.
 */
#include "state/attribution.hpp"

#include <nlohmann/json.hpp>

#include "core/device_manager.hpp"
#include "engine/assets/bundle.hpp"
#include "state/user_info.hpp"

using Define::AdjustEventType;

namespace {

struct Tokens {
  int AdjustEventID = 0;
  std::string Korean, OneStore, GalaxyStore, Global;
  template <class V>
  void Fields(V& v) {
    // These strings are the keys under which the fields are read from the JSON, so they must match
    // the table.
    v("AdjustEventID", AdjustEventID);
    v("Korean", Korean);
    v("OneStore", OneStore);
    v("GalaxyStore", GalaxyStore);
    v("Global", Global);
  }
};
std::vector<Tokens> tokens;

void Track(const AttributionService::Report& report) {
  if (Managers::Has<AttributionService>())
    Guarded("attribution", [&] { Managers::Get<AttributionService>().Track(report); });
}

}  // namespace

void ZKAdjust::StartAdjust() {
  if (auto table = Resources::Load<TextAsset>("zelvadjust"))
    Guarded("zelvadjust", [&] { ReadValue(ReadJson(table->text), tokens); });
  // After the table is read, because the app token is itself a row in it.
  if (Managers::Has<AttributionService>())
    Managers::Get<AttributionService>().Start(GetEventToken(AdjustEventType::AppToken));
}

std::string ZKAdjust::GetEventToken(AdjustEventType event) {
  auto& device = Managers::Device();
  // The store builds are asked about before the global one, so a build that answers yes to both
  // uses its store's token. Korean is what remains.
  for (auto& row : tokens)
    if (row.AdjustEventID == int(event))
      return device.IsOneStoreApp()      ? row.OneStore
             : device.IsGalaxyStoreApp() ? row.GalaxyStore
             : device.CheckGlobalBuild() ? row.Global
                                         : row.Korean;
  return {};
}

void ZKAdjust::TrackEvent(AdjustEventType event) {
  auto token = GetEventToken(event);
  if (!token.empty()) Track({.token = token, .account = std::to_string(ZKUserInfo::GetAccountID())});
}
void ZKAdjust::Revenue(const std::string& currency, double price, const std::string& transaction) {
  // One purchase makes two reports with the same price and transaction, under different tokens.
  for (auto event : {AdjustEventType::Revenue, AdjustEventType::Purchase})
    Track({.token = GetEventToken(event), .currency = currency, .transaction = transaction, .revenue = price});
}
