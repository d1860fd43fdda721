#pragma once
// Lies over the results of a draw and presents what is new among them, one after the other. The player leads on, but
// not before he has seen each.
#include "engine/audio/clip.hpp"
#include "screens/summon/unit_reveal.hpp"

class GachaResultNewUI final : public Component {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Node> unitObj{this, "unitObj"}, weaponObj{this, "weaponObj"};  // one of them is seen
  UnitReveal unit{this};
  Link<Image> weaponIamge{this, "weaponIamge"};
  Link<ZWTMPro> weaponNameText{this, "weaponNameText"};
  Setting<Ref<AudioClip>> sfx_newUnit{this, "sfx_newUnit"}, sfx_newWeapon{this, "sfx_newWeapon"};

  void AddShowItem(std::int64_t itemType);                   // a unit or a weapon; it waits for its turn
  bool IsShowing() const { return isShowing_; }
  void Close();                                              // the one that is seen

 private:
  void Awake() override;
  Task<> ShowNext();
  Task<> ShowUnit(Ref<UnitInfoScript> shown);
  Task<> Greet(Ref<UnitInfoScript> shown);
  Task<> ShowWeapon(std::int64_t itemType);
  std::deque<std::int64_t> waiting_;
  bool isShowing_ = false, isEnableClose_ = false;
};
