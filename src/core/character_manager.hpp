#pragma once
// The party of a scene, which may change while it runs.
#include "client.hpp"

class ICharacterManager {
 public:
  virtual void RefreshParty() = 0;
  virtual bool IsChangeParty() = 0;
  virtual bool IsNotBattle() = 0;
  virtual void SetLockChangeParty(bool closed) = 0;  // the party editor was closed; false: it opens
  virtual bool IsChangingParty() = 0;
  virtual Defines::PartyType PartyInFight() = 0;

 protected:
  ~ICharacterManager() = default;
};
