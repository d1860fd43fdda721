#pragma once
// Tells the attribution service of a player's milestones and purchases. Each store's build has its own
// token for an event; without one the event is not reported.
#include "core/managers.hpp"

// The service itself. The local one only remembers what it was told.
class AttributionService {
 public:
  struct Report { std::string token, account, currency, transaction; double revenue = 0; };
  virtual void Start(const std::string& appToken) = 0;
  virtual void Track(const Report& report) = 0;

 protected:
  ~AttributionService() = default;
};
class LocalAttribution final : public AttributionService {
 public:
  std::string appToken;
  std::vector<Report> reports;
  void Start(const std::string& token) override { appToken = token; }
  void Track(const Report& report) override { reports.push_back(report); }
};

namespace ZKAdjust {
void StartAdjust();  // reads the built-in token table
std::string GetEventToken(Define::AdjustEventType event);
void TrackEvent(Define::AdjustEventType event);
void Revenue(const std::string& currency, double price, const std::string& transaction);
}  // namespace ZKAdjust
