// What each week gives more of.
#include "boosts.hpp"

namespace sample {
namespace {

void Renew(Visit& my) {
  // Starts from an empty list, so nothing of an earlier week remains.
  auto info = my->weeklyContentsBuffInfo = New<WeeklyContentsBuffInfo>();
  info->seasonCount = my.Week();
  for (auto& row : Tables().WeeklyContentsBuff.All(&WeeklyContentsBuffScript::buffGroup, BuffGroupOf(my.Week()))) {
    auto buff = New<WeeklyContentsBuff>();
    CopySame(*row, *buff);
    // Set by hand, because the row calls its group buffGroup and CopySame can't match the two
    // names.
    buff->targetBuffGroup = row->buffGroup;
    buff->seasonCount = my.Week();
    info->weeklyContentsBuffList.push_back(buff);
  }
}
AT(SignIn) { Renew(my); }
AT(NewWeek) {
  Renew(my);
  my.Tell(my->weeklyContentsBuffInfo);
}

}  // namespace
}  // namespace sample
