/*
 * Shows the buffs of the running week and of the one after it. The user's weekly info names a
 * group, the tables give that group's buffs, and the panel copies one row for each. The panel is
 * rebuilt when the server answers an attendance check.
 */
#include "ui/widgets/weekly_buffs.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "state/user_info.hpp"

using Buffs = List<Ref<BuffGroupDescScript>>;

static Buffs BuffsOf(int group) {
  return SortedByKey(Tables().BuffGroupDesc.All(&BuffGroupDescScript::GroupID, group),
                     [](auto& buff) { return buff.BuffIndex; });
}
static int CurrentGroup() {  // 0: there is none
  auto& week = ZKUserInfo::my.weeklyContentsBuffInfo;
  return week && !week->weeklyContentsBuffList.empty() ? week->weeklyContentsBuffList[0]->targetBuffGroup : 0;
}
Buffs WeeklyBuffs::Now() { return BuffsOf(CurrentGroup()); }
// If groups 1 to 3 exist and 3 is running, group 4 comes back empty and group 1 is taken; this
// needs groups numbered from 1 without gaps.
Buffs WeeklyBuffs::Next() {  // after the last group comes the first one again
  auto next = BuffsOf(CurrentGroup() + 1);
  return next.empty() ? BuffsOf(1) : next;
}

void BuffContentObject::Init(int text, Defines::ShortCut shortcut) {
  contentBuffText->SetStringID(text);
  shortcut_ = shortcut;
}
void BuffContentObject::Start() {
  shortcutButton->clicked.SubscribeFirst(1, this, [this] {
    // The shortcut is read at the click, so a later Init changes where the button leads.
    Managers::Mission().MissionShortcut(shortcut_, -1);
    Managers::Popup().ClosePopupBox(Define::EPOPUP_TYPE::PopupBurningTime);
  });
}

void WeeklyBuffUI::Start() {                   // a new week begins with a day
  Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this] { Init(); });
}
void WeeklyBuffUI::Init() {
  constexpr int ThisWeek = 64300, NextWeek = 64301;
  // Cleared before anything else, so a repeated Init doesn't pile up rows, and without a group the
  // lists stay empty.
  now_.Clear();
  next_.Clear();
  if (!CurrentGroup()) return;
  currentContentsBuffDueDate->SetStringID(ThisWeek);
  nextContentsBuffDueDate->SetStringID(NextWeek);
  for (auto& buff : WeeklyBuffs::Now()) now_.Add().Init(buff->BuffDesc, buff->Shortcut);
  for (auto& buff : WeeklyBuffs::Next()) next_.Add().SetNextBuffText(buff->BuffTitle);
}

static const Registered<NextBuffContentInfo> line("NextBuffContentInfo");
static const Registered<BuffContentObject> buff("BuffContentObject");
static const Registered<WeeklyBuffUI> week("WeeklyBuffUI");
