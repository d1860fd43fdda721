#pragma once
// Ways to other players and to one's house, as several menus have them.
#include "ui/menu/menu_button.hpp"

MenuSpec ToRankings(Menu menu, int place);
MenuSpec ToGuild(Menu menu, int place);
MenuSpec ToFriends(Menu menu, int place);
MenuSpec ToHouse(Menu menu, int place);
