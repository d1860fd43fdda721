// Stands for every popup that has no class of its own yet: it shows its name, closes, and lets go on what waits for that.
#include "engine/ui/widgets.hpp"
#include "model/popups/common.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/story.hpp"
#include "model/popups/summon.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

template <class Arg>
void Take(const PopupArg* arg, std::function<void()> Arg::* next, std::function<void()>& found) {
  if (auto* own = dynamic_cast<const Arg*>(arg)) found = own->*next;
}
std::function<void()> NextOf(const Ref<PopupArg>& arg) {
  std::function<void()> next;
  Take(arg.get(), &PBGetReward::onClose, next);
  Take(arg.get(), &PBPushGetReward::onClose, next);
  Take(arg.get(), &PBGetNewUnit::onClose, next);
  Take(arg.get(), &PBGetNewWeapon::onClose, next);
  Take(arg.get(), &PBSubStoryClear::subjectEnd, next);
  Take(arg.get(), &PBAutoForge::action, next);
  return next;
}

class PlainPopup final : public PopupBase {
 public:
  Link<Label> title{this, "title"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void InitPopupbox(Ref<PopupArg> arg) override { next_ = NextOf(arg); }
  void Start() override {
    if (title) title->text = std::string(EnumName(popupboxType));
    if (closeBtn) closeBtn->clicked.Subscribe(this, [this] { Close(); });
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (auto next = std::exchange(next_, {})) next();
  }
  std::function<void()> next_;
};

}  // namespace

static const Registered<PlainPopup> registered("PlainPopup");
