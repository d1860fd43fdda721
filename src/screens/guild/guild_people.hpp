#pragma once
// People in the lists of a guild: who he is, whether he is there, and how strong he is.
#include "model/rules/numbers.hpp"
#include "state/clock.hpp"
#include "state/time_texts.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/user_profile.hpp"

template <class Person>
class GuildPersonRow : public BaseScrollViewItem<Ref<Person>> {
 public:
  Link<UserProfileUI> profile{this, "profile"};
  Link<Node> OnLine{this, "OnLine"}, OffLine{this, "OffLine"};
  Link<Label> reftTime{this, "reftTime"}, power{this, "power"};
  Ref<Person> info;

  void Init(const Ref<Person>& person, int) override {
    info = person;
    profile->Init(*person);
    bool here = person->playType == Defines::UserPlayType::Connect;
    OnLine->SetActive(here);
    OffLine->SetActive(!here);
    reftTime->text = ZKUserInfo::GetTimeOverString(ZKUserInfo::GetTime(Define::TimeType::ServerUTC) -
                                                   person->lastPlayTime);
    power->text = Extension::ValueToString(person->TotalBattlePoint);
    Redraw();
  }

 protected:
  virtual void Redraw() {}
};

// A member, with his rank
class GuildMemberRow : public GuildPersonRow<GuildMemberAccountInfo> {
 public:
  Link<ZWTMPro> memberTypeText{this, "memberTypeText"};

 protected:
  void Redraw() override;
};
class GuildMemberListScrollViewItem final : public GuildMemberRow {};
class GuildMemberListScrollView final
    : public BaseScrollView<GuildMemberListScrollViewItem, Ref<GuildMemberAccountInfo>> {};  // of any guild
