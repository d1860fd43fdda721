#pragma once
// Ways to other players, to one's house and to the party, as several menus have them.
#include "ui/menu/menu_button.hpp"

MenuSpec ToRankings(Menu menu, int place);
MenuSpec ToGuild(Menu menu, int place);
MenuSpec ToFriends(Menu menu, int place);
MenuSpec ToHouse(Menu menu, int place);
Task<> EditParty(MenuButton&);             // the party of the present scene
