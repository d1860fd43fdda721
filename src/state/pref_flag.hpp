#pragma once
// A switch that this device keeps, whoever signs in: `if (!seen) seen = true;`
#include "client.hpp"

class PrefFlag {
 public:
  PrefFlag(std::string name) : name_(std::move(name)) {}
  PrefFlag(const char* name) : name_(name) {}
  operator bool() const { return Prefs::GetInt(name_) != 0; }
  const PrefFlag& operator=(bool on) const {
    Prefs::SetInt(name_, on);
    return *this;
  }

 private:
  std::string name_;
};
