#pragma once
// Whether something waits for the player behind the buttons of the menus.

bool GuildNeedsPlayer();                   // donations, missions or turns in the dungeon are left today
bool FriendsWait();                        // someone asked to be a friend, or sent a gift
bool AttendanceWaits();
bool AchievementsOpen();                   // the server may close them
bool AchievementsWait();                   // a reward can be taken
bool HouseWaits();
bool YsolaWaits();                         // one of her missions can be collected
bool TalksWait();                          // a unit on the members' road has written
