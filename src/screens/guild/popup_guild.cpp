// The player's guild: its board, members, missions and donations, its settings, letters to all, and the way
// to its dungeon. The pages follow the server's answers themselves.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/service_info.hpp"
#include "model/rules/texts.hpp"
#include "screens/guild/guild_info.hpp"
#include "screens/guild/guild_manage.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_missions.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/tab_panels.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Runs the window of the player's own guild and the letter form inside it. Start sets up the tabs,
// subscribes to the server's answers, draws once and then plays the opening picture. ShowInfo and
// ShowDots take their data from Guild() and not from an answer, so they can be called after each
// of them. The letter form and the management page lie over the tabs and are left before the
// window is. Going back can't close the window until IntroPlay has set loaded_.
constexpr int GuildEnded = 23753, GuildLeft = 23776;

namespace {

// A letter to all members ------------------------------------------------------------------------

class GuildLetterUI final : public Component {
 public:
  Link<InputField> guildLetterInput{this, "guildLetterInput"};
  Link<ZWTMPro> guildDescTextCount{this, "guildDescTextCount"};
  Link<Button> guildLetterCancelBtn{this, "guildLetterCancelBtn"}, guildLetterSendBtn{this, "guildLetterSendBtn"};

  // Serves cancelling, going back and a letter that was sent. The text is emptied so that the next
  // letter starts blank.
  void Leave() {
    guildLetterInput->text.Set("");
    node().SetActive(false);
  }

 private:
  void Start() override {
    widest_ = int(DataManager::GetConstValue(ConstDefType::GuildPostMessasgeStringMax));
    // The field's own limit counts characters, while CheckWidth measures width with the same
    // number, so a text can pass here and still be cut there.
    guildLetterInput->characterLimit = widest_;
    guildLetterInput->text.Watch(this, [this](auto&) { CheckWidth(); });
    guildLetterCancelBtn->clicked.SubscribeFirst(1, this, [this] { Leave(); });
    guildLetterSendBtn->clicked.SubscribeFirst(2, this, [this] { Run(Send()); });
  }
  // A text that is too wide is cut and set again. That change calls this watcher once more, now
  // with a text that fits, and the second pass updates the button and the counter; hence the early
  // return.
  void CheckWidth() {
    auto& text = guildLetterInput->text.Get();
    auto fits = Extension::FirstOfWidth(text, widest_);
    if (fits.size() < text.size()) return guildLetterInput->text.Set(std::string(fits));
    guildLetterSendBtn->interactable = !text.empty();
    guildDescTextCount->SetText(Extension::CountDbString(text), widest_);
  }
  Task<> Send() {
    constexpr int LetterSent = 61834;
    auto text = guildLetterInput->text.Get();
    // Each line break becomes one space, so words on two lines don't run together and the length
    // stays the same.
    std::ranges::replace(text, '\n', ' ');
    auto mark = Managers::ServiceInfo().GetServerString(621);  // stands before the writer's name
    // Takes the mark out of the text wherever it is found, going on from the place of the last
    // cut. If the mark were "#", "a#b#c" would become "ab#c" and then "abc". An empty mark must be
    // ruled out first, because find would match it at once each time and the loop would never end.
    for (std::size_t at = 0; !mark.empty() && (at = text.find(mark, at)) != text.npos;) text.erase(at, mark.size());
    auto answer = co_await asked_.Send(AddGuildBoardReq(Guild().LastPost(), GuildBoardType::GuildPostMessage, text));
    if (answer != Errors::S_OK) co_return;       // it can be sent again
    ShowPush(LetterSent);
    Leave();
  }
  RequestGuard asked_{guildLetterSendBtn};
  int widest_ = 0;
};

// The window -------------------------------------------------------------------------------------

class PopupGuild final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Toggle> mainToggle{this, "mainToggle"}, guildMemberToggle{this, "guildMemberToggle"},
      missionToggle{this, "missionToggle"}, donationToggle{this, "donationToggle"};
  Link<Node> toggleObj{this, "toggleObj"}, pages{this, "pages"};
  Link<Node> mainObj{this, "mainObj"}, guildMemberObj{this, "guildMemberObj"}, missionObj{this, "missionObj"},
      donationObj{this, "donationObj"};
  Link<Node> donationNewIcon{this, "donationNewIcon"}, missionNewIcon{this, "missionNewIcon"},
      guildDungeonNewIcon{this, "guildDungeonNewIcon"};
  Link<GuildInfoUI> guildInfo{this, "guildInfo"};
  Link<UserProfileUI> myProfile{this, "myProfile"};
  Link<Button> guildDungeonBtn{this, "guildDungeonBtn"}, guildmanageBtn{this, "guildmanageBtn"},
      guildOpenLetterBtn{this, "guildOpenLetterBtn"};
  Link<GuildManageUI> guildManageObj{this, "guildManageObj"};
  Link<GuildLetterUI> guildLetterObj{this, "guildLetterObj"};
  Link<Image> back{this, "back"};  // behind the mark that opens the window
  Link<GuildMarkUI> intro{this, "intro"};

  // Leaves one layer at a time: the letter, then the management page, then the window. Close() of
  // the management page may return false, and then the page stays open. closeBtn takes the same
  // way.
  void PressBackButton() override {
    if (guildLetterObj->node().Active()) {
      guildLetterObj->Leave();
    } else if (guildManageObj->node().Active()) {
      if (guildManageObj->Close()) Manage(false);
    } else if (loaded_) {
      Close();
    }
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    tabs_.Set(this, {{mainToggle.get(), mainObj.get()},
                     {guildMemberToggle.get(), guildMemberObj.get()},
                     {missionToggle.get(), missionObj.get()},
                     {donationToggle.get(), donationObj.get()}});
    tabs_.Choose(0);
    // The player's own profile belongs to the main tab, but lies outside mainObj, so it has to
    // follow the toggle separately.
    mainToggle->isOn.Watch(this, [this](bool on) { myProfile->node().SetActive(on); });
    guildLetterObj->node().SetActive(false);
    guildOpenLetterBtn->clicked.SubscribeFirst(1, this, [this] { guildLetterObj->node().SetActive(true); });
    guildDungeonBtn->clicked.SubscribeFirst(1, this, [this] { OpenDungeon(); });
    guildmanageBtn->clicked.Subscribe(this, [this] { Manage(true); });
    Manage(false);
    CloseWithGuild(*this);
    Follow();
    // Applications are requested only for a player who may manage the guild.
    if (Guild().IsManageGuild()) Managers::Server().Send(GetApplyGuildMemberReq());
    guildDungeonBtn->node().SetActive(ZKUserInfo::IsGuildDungeonEvent());
    UpdateUI();
    Run(IntroPlay());
  }

  void Follow() {
    auto& events = Managers::Server().Events();
    // Takes arguments of whatever kind and number and ignores them, so that one handler fits
    // events with different signatures.
    auto info = [this](auto&&...) { ShowInfo(); };
    events.OnChangeGuildEmblemAck.Subscribe(this, info);
    events.OnChangeGuildInfoAck.Subscribe(this, info);
    // A new master can change the player's own rank, and the letter button depends on it, so
    // ShowInfo alone would not do.
    events.OnAppointmentGuildMasterAck.Subscribe(this, [this](Errors) { UpdateUI(); });
    events.OnChangeGuildMemberAck.Subscribe(this, info);
    events.OnApprovalGuildMemberAck.Subscribe(this, info);
    events.OnExpulsionGuildMemberAck.Subscribe(this, info);
    events.OnGuildDonationAck.Subscribe(this, [this] { UpdateUI(); });
    events.OnGuildMissionRewardAck.Subscribe(this, [this] { ShowDots(); });
    events.OnGuildMissionRewardAllAck.Subscribe(this, [this] { ShowDots(); });
    events.OnGetGuildDungeonDataAck.Subscribe(this, [this](Errors error, bool) {
      // Only this error hides the button. The dots are drawn again whether or not there was an
      // error.
      if (error == Errors::E_GuildDungeon_GuildDungeonLock) guildDungeonBtn->node().SetActive(false);
      ShowDots();
    });
    // Closes directly, past the order of PressBackButton, since the guild is no longer the
    // player's. The flag only chooses the message.
    events.OnWithdrawalGuildMemberAck.Subscribe(this, [this](bool master) {
      ShowPush(master ? GuildEnded : GuildLeft);
      Close();
    });
  }

  void UpdateUI() {
    ShowInfo();
    ShowDots();
    // The comparison relies on the values of GuildMemberType rising with the rank: a subMaster and
    // whoever stands above him may write letters.
    guildOpenLetterBtn->node().SetActive(Guild().GetGuildMemberType(ZKUserInfo::GetAccountID()) >=
                                         GuildMemberType::subMaster);
  }
  void ShowInfo() {
    // If the player isn't found among the members, his profile keeps what it showed before.
    if (auto me = Guild().GetGuildMemberAccountInfo(ZKUserInfo::GetAccountID())) myProfile->Init(*me);
    guildInfo->SetInfo(Guild().guildInfo, Guild().guildMemberInfos);
  }
  void ShowDots() {
    donationNewIcon->SetActive(GuildDonationWaits());
    missionNewIcon->SetActive(GuildMissionWaits());
    guildDungeonNewIcon->SetActive(Guild().IsRemainJoinCount());
  }

  // Swaps the management page with the tabs and the guild's info; Open() follows once the page is
  // active.
  void Manage(bool open) {
    guildManageObj->node().SetActive(open);
    guildmanageBtn->node().SetActive(!open);
    toggleObj->SetActive(!open);
    pages->SetActive(!open);
    guildInfo->node().SetActive(!open);
    // The profile is shown during management whatever the tab. With the member tab chosen, it
    // appears on opening and goes again on closing, because mainToggle is off.
    myProfile->node().SetActive(open || mainToggle->isOn);
    if (open) guildManageObj->Open();
  }
  void OpenDungeon() {
    constexpr int Closed = 53759;
    // Checked again at the tap, because the event may have ended since Start showed the button.
    if (!ZKUserInfo::IsGuildDungeonEvent()) {
      ShowPush(Closed, 1.5f);
      return guildDungeonBtn->node().SetActive(false);
    }
    // Keeps a second tap from opening the same popup twice.
    if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI))
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI);
  }

  // The guild's mark grows out of the picture, unless it is still being fetched; until then the window stays.
  Task<> IntroPlay() {
    constexpr double Patience = 1;               // seconds
    auto& guild = *Guild().guildInfo;
    intro->SetInfo(guild);
    auto picture = Icons::Named("ui/scene/guild", "guild_titleicon_m_{}_1", guild.logo).Load();
    auto end = Clock::Real() + Patience;
    // Waits for the picture, but for one second at most. If it arrives after 0.3 seconds, the mark
    // grows; if it is still missing after one, the animation is left out. Done() is asked again
    // below because the wait can end for either reason.
    co_await Until([&] { return picture.Done() || Clock::Real() > end; });
    if (picture.Done()) co_await GrowMark();
    back->node().SetActive(false);
    intro->node().SetActive(false);
    // Reached with or without the animation, so a slow picture can't keep the window from being
    // closed.
    loaded_ = true;
  }
  Task<> GrowMark() {
    auto& mark = intro->node();
    auto& group = mark.GetOrAdd<CanvasGroup>();
    Tweens::Tint(*back, {1, 1, 1, 1}, 0.7f).SetDelay(0.3f);
    Tweens::Fade(*back, 0, 0.7f).SetDelay(0.5f);
    Tween::Scale(mark, {5, 5, 5}, 0.8f).SetEase(Ease::InOutCubic).SetDelay(0.5f);
    Tweens::Fade(group, 0, 0.7f).SetDelay(0.5f);
    // The tweens run side by side, and the wait has to outlast the longest: the scale ends at 0.5
    // + 0.8 = 1.3 seconds. IntroPlay hides both nodes afterwards, so a wait below that would cut
    // the movement short.
    co_await Seconds(2);
  }
  bool loaded_ = false;
  TabPanels tabs_;
};

}  // namespace
static const Registered<GuildLetterUI> letter("GuildLetterUI");
static const RegisteredPopup<PopupGuild> popup("PopupGuild");
