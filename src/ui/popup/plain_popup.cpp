// Stands for every popup that has no class of its own yet: it shows its name, closes, and lets go on what waits for that.
#include "engine/ui/widgets.hpp"
#include "model/popups/arena.hpp"
#include "model/popups/events.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

std::function<void()> NextOf(const PopupArg* arg) {
  if (auto* tier = dynamic_cast<const PBArenaTierUp*>(arg)) return tier->subject;
  if (auto* news = dynamic_cast<const PBEventBanner*>(arg)) return news->OnClose;
  return {};
}

class PlainPopup final : public PopupBase {
 public:
  Link<Label> title{this, "title"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void InitPopupbox(Ref<PopupArg> arg) override { next_ = NextOf(arg.get()); }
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
