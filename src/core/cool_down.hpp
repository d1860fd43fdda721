#pragma once
#include "client.hpp"

// A button that rests for a while once it was pressed:
//
//   if (rest_.Ready()) rest_.Start(DataManager::GetConstValue(ConstDefType::TradeRefreshTime));
class CoolDown {
 public:
  void Start(double seconds) { end_ = Clock::Utc() + TimeSpan::Seconds(seconds); }
  bool Resting() const { return Clock::Utc() < end_; }
  bool Ready() const;  // tells the player how many seconds are left when it isn't

 private:
  DateTime end_;
};
