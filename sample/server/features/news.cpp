// What is told to players when they come.
#include "../answer.hpp"

namespace sample {
namespace {

List<Ref<PopupBanner>> News(Visit& my) {
  if (!my.hub.gifts || my.IsNewcomer()) return {};
  for (auto& banner : my.hub.news) banner->endTime = Clock::Utc() + TimeSpan::Days(14);
  return my.hub.news;
}
AT(SignIn) { my->popupBanners = News(my); }
ANSWER(GetPopupBanner) { say.popupBanners = News(my); }

}  // namespace
}  // namespace sample
