#pragma once
// How a new unit is presented: popups do it for those that a reward brings, the results of a draw for those that came
// with it.
#include "engine/audio/movie.hpp"
#include "engine/ui/canvas.hpp"
#include "ui/items/featured_item.hpp"

// Who it is: name, class, region, and a figure or else a portrait.
class UnitCard {
 public:
  explicit UnitCard(Component* owner) : owner_(owner) {}
  Task<> Load(Ref<UnitInfoScript> unit);

 protected:
  Component* owner_;

 public:
  Link<Image> regionImage{owner_, "regionImage"}, unitClassImage{owner_, "unitClassImage"};
  Link<Image> regionLight{owner_, "regionLight"};            // behind him, in his region's colour
  Link<Node> regionEffect{owner_, "regionEffect"};           // and its sparks
  Link<ZWTMPro> unitNameText{owner_, "unitNameText"}, unitClassText{owner_, "unitClassText"};
  Link<ResourceProfileUI> profileUI{owner_, "profileUI"};
  Link<Figure> graphic{owner_, "graphic"};

 protected:
  LargeFigure figure_{owner_, graphic, profileUI};
};

// The figure comes out of the dark, then the rest of the card. Ancients show a skill before.
class UnitReveal final : public UnitCard {
 public:
  using UnitCard::UnitCard;
  Link<CanvasGroup> regionDissolbe{owner_, "regionDissolbe", Optional}, infoDissolbe{owner_, "infoDissolbe", Optional};
  Link<Button> stopBtn{owner_, "stopBtn"};
  Link<Node> videoParent{owner_, "videoParent"};
  Link<MoviePlayer> mediaPlayer{owner_, "mediaPlayer"};

  void Start();
  Task<> PlaySkill(Ref<UnitInfoScript> unit);                // with his voice; nothing for others than ancients
  Task<> Unveil(Ref<UnitInfoScript> unit, float shadow);  // seconds that he is one, and that his colours take to come
  static bool IsAncient(const UnitInfoScript& unit);
  static void Speak(const UnitInfoScript& unit);

 private:
  void ShowMovie(bool shown);
};
