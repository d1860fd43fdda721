#include "model/popup_arg.hpp"

const engine::Ref<PopupArg>& PopupArg::empty() {
  static const engine::Ref<PopupArg> none(new PopupArg);
  return none;
}
