// What a member does for his guild each day, and what he gets for it: missions of all together, and
// donations.
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/rules/numbers.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/guild/guild_missions.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/reward_cell.hpp"

using namespace Defines;

namespace {

// The leading :: picks the shared function of three arguments, not this short form. Both the guild
// and the player's own member record are dereferenced, so they must be loaded before a mission is
// drawn.
GuildMissionState StateOf(const GuildMissionScript& mission) {
  return ::StateOf(mission, *Guild().guildInfo, *Guild().myGuilmemberInfo);
}
// The one type that counts cleared missions instead of a task of its own. GuildMissionUI uses this
// test to put that row above the list and to keep it out of the list.
bool IsTotal(const GuildMissionScript& mission) {
  return mission.guildMissionType == GuildMissionClearType::GuildMissionClear;
}

// Missions ----------------------------------------------------------------------------------------

// Also the sum of all of them, above the list
class GuildMissionScrollViewItem final : public BaseScrollViewItem<Ref<GuildMissionScript>> {
 public:
  Link<Image> progressHandlerIcon{this, "progressHandlerIcon"}, progressGaugeImage{this, "progressGaugeImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, progressStepText{this, "progressStepText"},
      progressCountText{this, "progressCountText"};
  Link<ZWTMPro> percentText{this, "percentText", Optional};  // of the sum
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<Node> progressObj{this, "progressObj"}, completeObj{this, "completeObj"};
  Link<Node> rewardCompleteObj{this, "rewardCompleteObj"};  // over a reward that was taken for the last time
  Link<Button> clearBtn{this, "clearBtn"};
  Ref<GuildMissionScript> Info;

  void Init(const Ref<GuildMissionScript>& mission, int) override {
    Info = mission;
    titleText->SetStringID(mission->missionDesc);
    UpdateUI();
  }
  // Works the whole row out anew from Info and the current guild data, so it can be called again
  // after any answer of the server. Init must have set Info before.
  void UpdateUI() {
    auto state = StateOf(*Info);
    int last = Info->endClearCount;
    // The step shown is the one being worked on, so it is one more than those cleared: with 2 of 5
    // cleared it reads 3 and 5. After the last one min keeps it at 5 instead of 6.
    progressStepText->SetText(std::min(state.cleared + 1, last), last);
    // The guild may do more than the goal asks: 130 done of 100 is shown as 100 and 100.
    progressCountText->SetText(std::min(state.done, state.goal), state.goal);
    completeObj->SetActive(state.finished);
    rewardCompleteObj->SetActive(state.finished);
    // Progress is hidden as soon as the goal is reached, not only when the mission is finished.
    // The button below follows Claimable() on its own.
    progressObj->SetActive(!state.finished && !state.Reached());
    clearBtn->node().SetActive(state.Claimable());
    // The step chooses the reward count here and both sprites below, so all three move on together
    // when a step is cleared.
    reward->Init(Info->rewardType, DataManagerExtension::GetRewardCount(*Info, state.step));
    Run(Icons::LoadGuildMissionProgressBarSprite(progressGaugeImage, state.step));
    Run(Icons::LoadGuildMissionIcon(progressHandlerIcon, state.step));
    // A finished mission gets a full bar whatever Percent() says. Otherwise 45 percent becomes
    // 0.45, with the cast made before the division so that the fraction is kept.
    progressGaugeImage->fillAmount = state.finished ? 1 : float(state.Percent()) / 100;
    // The link is optional, so a row without this text skips the block and keeps its count
    // visible.
    if (percentText) {
      percentText->SetText(state.finished ? 100 : state.Percent());
      progressCountText->node().SetActive(!state.finished);  // 100% says it all
    }
    auto& colors = ZelvSetting::Instance();
    for (auto* text : {&titleText, &progressStepText, &progressCountText})
      (*text)->SetColor(state.Reached() || state.finished ? colors.completeColor : colors.progressColor);
  }

 private:
  void Start() override {
    // Info is read at the click, not when subscribing, so a row that was given another mission
    // asks for the reward of the one it shows. The mission is named by its type alone.
    clearBtn->clicked.SubscribeFirst(2, this, [this] { asked_.Send(GuildMissionRewardReq(Info->guildMissionType)); });
  }
  // Must stay below clearBtn: members are initialised in the order of their declaration, and the
  // guard is built from that link.
  RequestGuard asked_{clearBtn};
};
class GuildMissionScrollView final : public BaseScrollView<GuildMissionScrollViewItem, Ref<GuildMissionScript>> {};

// Splits the mission table in two: the sum goes into a single row on top, the rest into the list.
// Afterwards the rows are only redrawn, since the set of missions stays and just their state
// changes.
class GuildMissionUI final : public Component {
 public:
  Link<GuildMissionScrollViewItem> totalMissionUI{this, "totalMissionUI"};
  Link<GuildMissionScrollView> scrollView{this, "scrollView"};
  Link<Button> AllReceiveBtn{this, "AllReceiveBtn"};

 private:
  void Start() override {
    if (auto total = Tables().GuildMission.Find(IsTotal)) totalMissionUI->Init(total, 0);
    scrollView->SetItemList(Tables().GuildMission.All([](auto& mission) { return !IsTotal(mission); }));
    AllReceiveBtn->clicked.SubscribeFirst(2, this, [this] { asked_.Send(GuildMissionRewardAllReq()); });
    AllReceiveBtn->interactable = GuildMissionWaits();
    auto& events = Managers::Server().Events();
    auto update = [this] { UpdateUI(); };
    events.OnGuildMissionRewardAck.Subscribe(this, update);
    events.OnGuildMissionRewardAllAck.Subscribe(this, update);
    // Mission state is computed from guild and member data, so the page is redrawn after a
    // donation as well as after a claimed reward.
    events.OnGuildDonationAck.Subscribe(this, update);
  }
  void UpdateUI() {
    totalMissionUI->UpdateUI();
    // Redraws the rows that exist instead of calling SetItemList again, so the list is not filled
    // anew for a changed count.
    for (auto& row : scrollView->GetItem()) row->UpdateUI();
    AllReceiveBtn->interactable = GuildMissionWaits();
  }
  RequestGuard asked_{AllReceiveBtn};
};

// Donations ---------------------------------------------------------------------------------------

class GuildDonationItem final : public Component {
 public:
  Link<Image> backgroundImage{this, "backgroundImage"}, resourceIcon{this, "resourceIcon"};
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<ZWTMPro> resourceValueText{this, "resourceValueText"}, donationExpText{this, "donationExpText"};
  Link<ResourceRewardUI> rewardItem{this, "rewardItem"};
  Link<Button> donationBtn{this, "donationBtn"};
  Link<ZWTMPro> donationCompleteText{this, "donationCompleteText"};
  // Says which row of the donation table this item stands for. The page holds three of these
  // items, which differ by their settings and share the code.
  Setting<GuildDonationType> donationType{this, "donationType"};
  Setting<int> titleStringID{this, "titleStringID"};

  void UpdateUI() {
    // Button and text get opposite answers of the same question, so one of the two is seen and not
    // both.
    donationBtn->node().SetActive(GuildDonationWaits());
    donationCompleteText->node().SetActive(!GuildDonationWaits());
  }

 private:
  void Start() override {
    auto row = Tables().GuildDonationInfo.Find(&GuildDonationInfoScript::donationType, donationType.value);
    // A type without a row in the table hides the whole item, and Start ends before it would read
    // costs or rewards from nothing.
    node().SetActive(bool(row));
    if (!row) return;
    // Donation types count from 1 and the backgrounds from 0, so type 1 takes background 0.
    Run(Icons::LoadGuildDonationBackgroundSprite(backgroundImage, int(donationType.value) - 1));
    Run(Icons::LoadResourceIconAsync(resourceIcon, row->costType));
    titleText->SetStringID(titleStringID);
    resourceValueText->SetText(Extension::ValueToString(row->costVal));
    donationExpText->SetText(Extension::ValueToString(row->rewardGuildExp));
    rewardItem->Init(row->rewardType, row->rewardCount);
    donationBtn->clicked.SubscribeFirst(0.5, this, [this] {
      // Asked again at the click, because the answer may have changed since the button was drawn.
      // If no donation is left, the player gets an error and no request is sent.
      if (GuildDonationWaits()) asked_.Send(GuildDonationReq(donationType));
      else Managers::Popup().ShowClientError(Errors::E_Client_GuildDonationCountOver, true);
    });
    UpdateUI();
  }
  RequestGuard asked_{donationBtn};
};

// Listens for the donation answer on behalf of its three items, which do not subscribe themselves.
// One donation can use up the chance for all kinds, so all three are redrawn.
class GuildDonationUI final : public Component {
 public:
  Link<ZWTMPro> donationRemainText{this, "donationRemainText"};  // of all members today
  Link<GuildDonationItem> normal{this, "normal"}, advanced{this, "advanced"}, best{this, "best"};

 private:
  void Start() override {
    Managers::Server().Events().OnGuildDonationAck.Subscribe(this, [this] {
      UpdateUI();
      for (auto* kind : {&normal, &advanced, &best}) (*kind)->UpdateUI();
    });
    UpdateUI();
  }
  void UpdateUI() {
    constexpr int Left = 25404, Enough = 42299;
    auto& guild = *Guild().guildInfo;
    // The day's limit for the guild equals the number of members its level allows, not the number
    // it has. With room for 30 and 12 donations made, the text gets 18 and 30.
    int most = DataManager::GetGuildLevelInfo(guild.guildExp)->guildMemberMax;
    // Reaching or passing the limit ends here, so the subtraction below cannot give zero or less.
    if (guild.totalDonationCount >= most) return donationRemainText->SetStringID(Enough, ZelvSetting::Instance().GRAY);
    // White is set each time, since an earlier call may have left the text grey.
    donationRemainText->SetStringID(Left, {1, 1, 1, 1});
    donationRemainText->SetText(most - guild.totalDonationCount, most);
  }
};

}  // namespace
static const Registered<GuildMissionScrollViewItem> mission("GuildMissionScrollViewItem");
static const Registered<GuildMissionScrollView> missions("GuildMissionScrollView");
static const Registered<GuildMissionUI> missionPage("GuildMissionUI");
static const Registered<GuildDonationItem> donation("GuildDonationItem");
static const Registered<GuildDonationUI> donationPage("GuildDonationUI");
