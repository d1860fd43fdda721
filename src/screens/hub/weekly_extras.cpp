// What the week gives more of: a line for each in the hub, and a popup that tells them in full, with those of the next week.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

using Define::EPOPUP_TYPE;
using Buffs = List<Ref<BuffGroupDescScript>>;

namespace {

Buffs BuffsOf(int group) {
  return SortedByKey(Tables().BuffGroupDesc.All(&BuffGroupDescScript::GroupID, group), [](auto& buff) { return buff.BuffIndex; });
}
int CurrentGroup() {                         // 0: there is none
  auto& week = ZKUserInfo::my.weeklyContentsBuffInfo;
  return week && !week->weeklyContentsBuffList.empty() ? week->weeklyContentsBuffList[0]->targetBuffGroup : 0;
}
int GroupAfter(int group) { return BuffsOf(group + 1).empty() ? 1 : group + 1; }

class NextBuffContentInfo final : public Component {
 public:
  Link<ZWTMPro> contentBuffText{this, "contentBuffText"};
  void SetNextBuffText(int text) { contentBuffText->SetStringID(text); }
};

class GuideWeeklyContentUI final : public Component {
 public:
  Link<Button> button{this, "button"};
  Link<NextBuffContentInfo> buffInfoObj{this, "buffInfoObj"};

 private:
  void Start() override {
    button->clicked.SubscribeFirst(1, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBurningTime, New<PBBurningTime>()); });
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this](auto&&...) { Init(); });  // a new week begins with a day
    Init();
  }
  void Init() {
    auto buffs = BuffsOf(CurrentGroup());
    node().SetActive(!buffs.empty());
    lines_.Clear();
    for (auto& buff : buffs) lines_.Add().SetNextBuffText(buff->BuffTitle);
  }
  Copies<NextBuffContentInfo> lines_{buffInfoObj};
};

class BuffContentObject final : public Component {
 public:
  Link<ZWTMPro> contentBuffText{this, "contentBuffText"};
  Link<Button> shortcutButton{this, "shortcutButton"};

  void Init(int text, Defines::ShortCut shortcut) {
    contentBuffText->SetStringID(text);
    shortcut_ = shortcut;
  }

 private:
  void Start() override {
    shortcutButton->clicked.SubscribeFirst(1, this, [this] {
      Managers::Mission().MissionShortcut(shortcut_, -1);
      Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupBurningTime);
    });
  }
  Defines::ShortCut shortcut_{};
};

class PopupBurningTime final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> currentContentsBuffDueDate{this, "currentContentsBuffDueDate"}, nextContentsBuffDueDate{this, "nextContentsBuffDueDate"};
  Link<BuffContentObject> buffContent{this, "buffContent"};
  Link<NextBuffContentInfo> nextBuffInfo{this, "nextBuffInfo"};

 private:
  void Start() override {
    constexpr int ThisWeek = 64300, NextWeek = 64301;
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    now_.Clear();
    next_.Clear();
    int group = CurrentGroup();
    if (!group) return;
    currentContentsBuffDueDate->SetStringID(ThisWeek);
    nextContentsBuffDueDate->SetStringID(NextWeek);
    for (auto& buff : BuffsOf(group)) now_.Add().Init(buff->BuffDesc, buff->Shortcut);
    for (auto& buff : BuffsOf(GroupAfter(group))) next_.Add().SetNextBuffText(buff->BuffTitle);
  }
  Copies<BuffContentObject> now_{buffContent};
  Copies<NextBuffContentInfo> next_{nextBuffInfo};
};

const Registered<NextBuffContentInfo> line("NextBuffContentInfo");
const Registered<GuideWeeklyContentUI> guide("GuideWeeklyContentUI");
const Registered<BuffContentObject> buff("BuffContentObject");
const RegisteredPopup<PopupBurningTime> popup("PopupBurningTime");

}  // namespace
