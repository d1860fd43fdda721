#pragma once

class ICharacterManager {  // a party that may change while the scene runs
 public:
  virtual void RefreshParty() = 0;
  virtual bool IsChangeParty() = 0;
  virtual bool IsNotBattle() = 0;
  virtual void SetLockChangeParty(bool lock) = 0;
  virtual bool IsChangingParty() = 0;
  virtual Defines::PartyType PartyInFight() = 0;

 protected:
  ~ICharacterManager() = default;
};
