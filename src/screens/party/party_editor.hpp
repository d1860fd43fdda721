#pragma once
// The party editor as its parts see it: what is chosen in it, and what they ask of it. Nothing here changes a party;
// what the player does is sent to the server, and all parts draw anew when the answer is there.
#include "core/notices.hpp"
#include "engine/event.hpp"
#include "model/popups/party.hpp"

class IPopupPartyManage {
 public:
  using SkillSlot = Defines::ZubEquipSkillSlot;

  Value<int> selectUnit = 0;                                             // in a list; the next touched place gets it
  Value<Defines::PartyType> selectParty = Defines::PartyType::Story;     // told again whenever a party was saved
  Value<int> selectBattleForm = 1;                                       // the formation that is looked at
  Value<SkillSlot> selectFriendShipSkillSlot;                            // none: 0

  virtual void Select(int unitID) = 0;
  virtual void AddParty(int slot) = 0;                                   // the chosen unit
  virtual void ReleaseParty(int slot) = 0;
  virtual void WearSkill(SkillSlot slot, int skillID) = 0;               // 0 takes it off
  virtual bool CheckFixUnit(int unitID) const = 0;                       // the mode wants it to stay
  virtual int GetTeamClassBuff() const = 0;  // the class that the mode strengthens; -1: none

 protected:
  ~IPopupPartyManage() = default;
};
