#pragma once
// A unit or an ignition weapon in large, as banners feature them: picture, name, rarity, and where it belongs.
#include "ui/widgets/unit_profile.hpp"

// The large figure of a unit, or his portrait if he has none. One that comes late, when another unit is wanted, is
// dropped.
class LargeFigure {
 public:
  LargeFigure(Component* owner, const Link<Figure>& figure, const Link<ResourceProfileUI>& portrait)
      : owner_(owner), figure_(figure), portrait_(portrait) {}
  void Show(const Ref<UnitInfoScript>& unit) { owner_->Run(Load(unit)); }
  Task<> Load(Ref<UnitInfoScript> unit);                     // ends when he is there
  bool IsFigure() const { return figure_->node().ActiveSelf(); }

 private:
  Component* owner_;
  const Link<Figure>& figure_;
  const Link<ResourceProfileUI>& portrait_;
  int turn_ = 0;
};

class FeaturedItem final : public Component {
 public:
  Link<Node> unitObj{this, "unitObj"};
  Link<Figure> graphic{this, "graphic"};
  Link<ResourceProfileUI> profileUI{this, "profileUI"};
  Link<Image> weaponImage{this, "weaponImage"};
  Link<Image> classIcon{this, "classIcon"};                  // of the unit
  Link<Image> regionIcon{this, "regionIcon"};                // of the unit, or whom the weapon serves
  Link<ZWTMPro> nameText{this, "nameText"}, rarityText{this, "rarityText"};
  Link<Button> weaponInfoButton{this, "weaponInfoButton"};

  void Show(std::int64_t itemType);

 private:
  void Start() override;
  LargeFigure figure_{this, graphic, profileUI};
  std::int64_t shown_ = 0;
};

std::string NameOf(std::int64_t itemType);                   // of a unit or an item
// Whom an ignition weapon serves: one unit, or all of a region, whose sign has several styles. False when anybody may
// wear it.
bool ShowWhoWears(Handle<Image> icon, std::int64_t weapon, const std::string& regionStyle = "d");
std::string WhoWears(std::int64_t weapon);                   // his name, or the region's
