/*
 * Fills the portrait of a unit and keeps the lines between board nodes stretched. Init stores the
 * unit's ID and Connect reads it on both ends, so both nodes need their Init before they are
 * joined. After that Update calls Stretch for the stored connections, and the lines follow nodes
 * that move.
 */
#include "screens/units/constellation_nodes.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/constellations.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"

static const Registered<ConstellationUnitProfileUI> registered("ConstellationUnitProfileUI");

static int NameOf(const UnitInfoScript& unit, bool asNode) {  // some are called otherwise among the stars
  auto other = asNode ? DataManager::GetConstellationReplaceNameID(unit.unitID) : nullptr;
  // A replacement counts with a positive string ID; otherwise the unit's ordinary name is used.
  return other && other->constellationStringID > 0 ? other->constellationStringID : unit.nameID;
}

void ConstellationUnitProfileUI::Init(int unit, bool asNode) {
  unitID = unit;
  auto row = unit > 0 ? DataManager::GetUnitInfo(unit) : nullptr;
  node().SetActive(bool(row));
  // Leaves the old name, icon and stars in place, which the hidden node does not show.
  if (!row) return;
  auto item = ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unit);
  auto own = ZKUserInfo::GetUnitInfo(unit);
  nameText->SetStringID(NameOf(*row, asNode));
  profileIcon->Init(item, true);
  // Set both ways, so that a portrait used again for an owned unit loses its gray.
  profileIcon->imgIcon->material = own ? nullptr : Material::Gray();
  bool ancient = DataManager::GetItemRarityEnum(item) == Defines::ItemRarity::Ancient;
  revolutionObj->SetActive(own && own->revolution > 0 && !ancient);
  if (activateObj) activateObj->SetActive(own && asNode);
  if (own) stars_.Show(*own, showGradePossibleUI);
  else stars_.Clear();
}

void ConstellationUnitProfileUI::Connect(ConstellationUnitProfileUI& partner, RectTransform& line) {
  // Worked out once, here; Stretch changes the line's place and size but not whether it is lit.
  bool lit = ZKUserInfo::GetUnitInfo(unitID) && ZKUserInfo::GetUnitInfo(partner.unitID);
  if (line.node().ChildCount()) line.node().ChildAt(0).SetActive(lit);
  line.node().SetActive(true);
  connections_.push_back({&partner, &line});
  // Placed at once instead of waiting for the next Update.
  Stretch(connections_.back());
}
void ConstellationUnitProfileUI::Stretch(const Connection& connection) const {
  constexpr float Thickness = 20;
  if (!connection.partner || !connection.line) return;
  Vec2 above{0, float(yInterval)};
  auto from = node().rect()->AnchoredPosition() + above,
       to = connection.partner->node().rect()->AnchoredPosition() + above;
  // With yInterval 0, nodes at (0, 0) and (300, 400) give a line centred at (150, 200) and 500
  // long.
  auto way = from - to;
  connection.line->SetAnchoredPosition((from + to) / 2);
  connection.line->node().rotation = Quat::Euler({0, 0, std::atan2(way.y, way.x) * 180 / Pi});
  connection.line->SetSizeDelta({way.Length(), Thickness});
}
