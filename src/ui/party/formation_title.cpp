/*
 * Looks up a formation's name and fills the level, name and picture widgets that a caller hands
 * in.
 */
#include "ui/party/formation_title.hpp"

#include "state/icons.hpp"

int FormationNameID(Defines::PartyFormation formation) {
  auto row = Tables().FormationName.Find(&FormationNameScript::formationType, formation);
  return row ? row->nameStr : 0;
}

void ShowFormation(Defines::PartyFormation formation, int level, ZWTMPro& levelText, ZWTMPro& nameText,
                   Handle<Image> picture) {
  bool any = formation != Defines::PartyFormation::formationNone;
  // The picture is dereferenced even when there is no formation, so it must be valid.
  for (auto* part : {&levelText.node(), &nameText.node(), &picture->node()}) part->SetActive(any);
  if (!any) return;
  levelText.SetText(level);
  // Without a known name the text stays as it was.
  if (int name = FormationNameID(formation)) nameText.SetStringID(name);
  Start(Icons::Show(picture, Icons::Named("ui/scene/battle", "battle_type_{}", int(formation))));
}
