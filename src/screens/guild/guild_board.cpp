// The guild's notice, and its board: what members write, and what happens in the guild.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/translation.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/utf16.hpp"
#include "model/lists.hpp"
#include "model/rules/texts.hpp"
#include "state/clock.hpp"
#include "state/guild/guild.hpp"
#include "state/seasons.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/widgets/guild_mark.hpp"
#include "ui/widgets/unit_profile.hpp"

using namespace Defines;

constexpr int NoticeChanged = 1469, WriteFirst = 23778, MessageTooLong = 51551, NoticeTooLong = 23763,
              NoNotice = 935081;

namespace {

// Both callers take an empty result as a failed translation and leave the text as it is.
void Translate(const std::string& text, std::function<void(const std::string&)> then) {
  Managers::Get<TranslationManager>().HandleTranslate(
      text, std::move(then), Define::TranslationType::GoogleAPIFree, Define::TranslationOrderType::Guild);
}

// After a translation the button gives way to a mark.
Task<> GiveWay(Handle<Node> button, Handle<Node> mark) {
  constexpr float FadeSeconds = 1;
  auto& old = button->GetOrAdd<CanvasGroup>();
  // Puts the old state back for the length of the fade, as the caller may have shown the mark
  // already.
  button->SetActive(true);
  mark->SetActive(false);
  co_await Tweens::Fade(old, 0, FadeSeconds).Ended();
  // Offer() sets the opacity back to 1, which is how this task notices that the button is in use
  // again. The handles are tested first, because old lives on the button's node and may be gone
  // with it after the wait.
  if (!button || !mark || old.alpha > 0) co_return;  // there is something else to translate
  button->SetActive(false);
  mark->SetActive(true);
  Tweens::FadeIn(*mark, FadeSeconds);
}
// The opacity is restored each time, since GiveWay() leaves it at 0 and a button switched on again
// would stay invisible.
void Offer(Node& button, bool offered) {
  SetOpacity(button.GetOrAdd<CanvasGroup>(), 1);
  button.SetActive(offered);
}

// A post ------------------------------------------------------------------------------------------

// What the guild itself tells: {0} is whom it concerns, {1} who did it. Other kinds aren't shown.
struct News {
  GuildBoardType type;
  int text;
  bool byGuild = false;  // it is about the guild: its mark stands there
};
// The order is free, as entries are found by type. A kind added here appears on the board at once;
// if its text names just the doer, it has to be added to NamesDoer() as well.
constexpr News news[] = {{GuildBoardType::Join, 12795},
                         {GuildBoardType::FreeJoin, 12596},
                         {GuildBoardType::Withdrawal, 12597},
                         {GuildBoardType::Expulsion, 12598},
                         {GuildBoardType::Attendence, 12599},
                         {GuildBoardType::ChangeSubGuildMaster, 12601},
                         {GuildBoardType::ChangeGuildMember, 12602},
                         {GuildBoardType::Appointment, 12600},
                         {GuildBoardType::ChangeGuildNoticeInfo, 12604, true},
                         {GuildBoardType::ChangeGuildEmblemInfo, 12603, true},
                         {GuildBoardType::GuildBossDie, 32199, true}};
// Null means that the kind isn't told, and ShowPosts() drops such posts unless they are messages.
// The pointer stays valid, as the table lives as long as the program.
const News* NewsOf(GuildBoardType type) {
  auto found = std::ranges::find(news, type, &News::type);
  return found == std::end(news) ? nullptr : found;
}
// For these kinds the nickname fills {0}. All others get boardMessage as {0} and the nickname as
// {1}.
bool NamesDoer(GuildBoardType type) {  // and nobody else
  return type == GuildBoardType::Attendence || type == GuildBoardType::ChangeGuildNoticeInfo ||
         type == GuildBoardType::ChangeGuildEmblemInfo;
}

class GuildBoardListScrollViewItem final : public BaseScrollViewItem<Ref<GuildBoardInfo>> {
 public:
  Link<Node> back{this, "back"};  // brightens the player's own words
  Link<ResourceSmallProfileUI> profileIcon{this, "profileIcon"};
  Link<GuildSmallMarkUI> markUI{this, "markUI"};
  Link<Label> nickName{this, "nickName"}, message{this, "message"}, transMessage{this, "transMessage"},
      systemText{this, "systemText"};
  Link<Label> reftTime{this, "reftTime"};
  Link<Button> translationButton{this, "translationButton"};
  Link<Node> successBtn{this, "successBtn"};  // it is translated

  // A cell is filled again for other posts, so each part is switched on or off here and nothing is
  // left over from the post before.
  void Init(const Ref<GuildBoardInfo>& post, int) override {
    post_ = post;
    bool said = post->boardType == GuildBoardType::Message, mine = post->AccountID == ZKUserInfo::GetAccountID();
    auto* tells = NewsOf(post->boardType);
    bool byGuild = tells && tells->byGuild;
    back->SetActive(said && mine);
    reftTime->text = ZKUserInfo::GetTimeOverString(ZKUserInfo::GetTime(Define::TimeType::ServerUTC) - post->regTime);
    profileIcon->node().SetActive(!byGuild);
    markUI->node().SetActive(byGuild);
    if (byGuild) markUI->SetInfo(Guild().guildInfo->logo, Guild().guildInfo->backColor);
    else profileIcon->Init(post->profileUnit, post->profileBorder);
    systemText->node().SetActive(!said);
    nickName->node().SetActive(said);
    // ShowText() at the end asks whether this node is active, so it has to be set before that
    // call.
    message->node().SetActive(said);
    nickName->text = post->nickName.str() + ":";
    if (tells) systemText->text = Tell(*tells, *post);
    ShowText();
  }

 private:
  void Start() override {
    translationButton->clicked.SubscribeFirst(1, this, [this] { Translate(); });
  }
  static std::string Tell(const News& news, const GuildBoardInfo& post) {
    auto words = Managers::String().GetString(news.text);
    return NamesDoer(post.boardType) ? Format(words, post.nickName.str())
                                     : Format(words, post.boardMessage.str(), post.nickName.str());
  }
  // A translation stands behind the text, so that it is there whenever the post is shown.
  void ShowText() {
    // A plain message gives one part, a translated one gives two: the original, then what follows
    // the mark. An empty message may give none, hence the check before the first is read.
    auto parts = TranslationManager::Parts(post_->boardMessage);
    bool translated = parts.size() > 1, mine = post_->AccountID == ZKUserInfo::GetAccountID();
    message->text = parts.empty() ? "" : parts[0];
    transMessage->node().SetActive(translated && message->node().ActiveSelf());
    transMessage->text = translated ? parts[1] : "";
    // Offered for the words of another member that have no translation yet, and only where there
    // is a manager to make one.
    Offer(translationButton->node(),
          message->node().ActiveSelf() && !mine && !translated && Managers::Has<TranslationManager>());
    successBtn->SetActive(message->node().ActiveSelf() && !mine && translated);
    // Translate() switches the button off. After a failed translation ShowText() runs as well, so
    // the player can try again.
    translationButton->interactable = true;
  }
  // Sends the original part that is on the screen, not boardMessage with its mark. The leading
  // colons below are needed because this method hides the free function of the same name.
  void Translate() {
    translationButton->interactable = false;
    ::Translate(message->text, [self = Handle<GuildBoardListScrollViewItem>(this),
                                post = post_](const std::string& translation) {
      // Stored in the post even when the cell is gone or shows another one, so the translation is
      // there the next time this post comes into view.
      if (!translation.empty())
        post->boardMessage = post->boardMessage.str() + std::string(TranslationManager::Mark) + translation;
      // The cell may have been destroyed or given a different post while the answer was under way;
      // its new content must not be touched.
      if (!self || self->post_ != post) return;
      self->ShowText();
      // ShowText() has already swapped button and mark; GiveWay() puts them back for a moment to
      // fade from one to the other.
      if (!translation.empty()) self->Run(GiveWay(&self->translationButton->node(), self->successBtn.get()));
    });
  }
  Ref<GuildBoardInfo> post_;
};
class GuildBoardListScrollView final : public BaseScrollView<GuildBoardListScrollViewItem, Ref<GuildBoardInfo>> {};

// The page ----------------------------------------------------------------------------------------

class GuildMainBoardUI final : public Component {
 public:
  Link<Label> GuildNotice{this, "GuildNotice"};
  Link<Button> noticeChangeBtn{this, "noticeChangeBtn"}, translationButton{this, "translationButton"},
      reflashBtn{this, "reflashBtn"}, sendBtn{this, "sendBtn"};
  Link<Node> successBtn{this, "successBtn"};  // the notice is translated
  Link<GuildBoardListScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<InputField> guildMessageInput{this, "guildMessageInput"};

 private:
  void Start() override {
    // Limits the typing. Send() measures the text once more, against a constant of its own.
    guildMessageInput->characterLimit = int(DataManager::GetConstValue(ConstDefType::GuildBoardStringMax));
    noticeChangeBtn->clicked.Subscribe(
        this, [] { Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupGuildNoticeChange); });
    translationButton->clicked.SubscribeFirst(1, this, [this] { TranslateNotice(); });
    sendBtn->clicked.SubscribeFirst(3, this, [this] { Run(Send()); });
    reflashBtn->clicked.SubscribeFirst(3, this, [this] { Refresh(); });
    Follow();
    ShowNotice();
    ShowPosts();
    Run(ShowEnd(0));
  }
  // Most events don't repaint the page themselves. They ask for newer posts, and the answer comes
  // back through OnGetGuildBoardListAck, which repaints if there are some.
  void Follow() {
    auto& events = Managers::Server().Events();
    auto look = [this](auto&&...) { UpdateBoardUI(); };  // the server has written about it
    events.OnChangeGuildEmblemAck.Subscribe(this, look);
    events.OnChangeGuildInfoAck.Subscribe(this, look);
    events.OnAppointmentGuildMasterAck.Subscribe(this, look);
    events.OnChangeGuildMemberAck.Subscribe(this, look);
    events.OnExpulsionGuildMemberAck.Subscribe(this, look);
    events.OnRefusalGuildMemberAck.Subscribe(this, look);
    events.OnApprovalGuildMemberAck.Subscribe(this, look);
    events.OnChangeGuildNoticeAck.Subscribe(this, [this](Errors) {
      ShowPush(NoticeChanged);
      ShowNotice();
      UpdateBoardUI();
    });
    events.OnGetGuildBoardListAck.Subscribe(this, [this](bool newer) {
      if (newer) UpdateUI();
    });
    // The list is rebuilt and scrolled only if the last post is no longer the one on the screen.
    events.OnGuildDonationAck.Subscribe(this, [this] {
      ShowNotice();
      if (Guild().LastPost() != lastPost_) UpdateUI();
    });
    // A second handler for this event: whoever may change the notice can be different now, and
    // ShowNotice() sets the button for it.
    events.OnAppointmentGuildMasterAck.Subscribe(this, [this](Errors) { ShowNotice(); });
    events.OnGetSeasonDataAck.Subscribe(this, [this](Errors) {
      if (day_.IsOver()) Refresh();                        // donations and missions begin anew
    });
    events.OnAddGuildBoardAck.Subscribe(this, [this](auto&) { UpdateUI(); });
    GameServerEvents::OnSignUserAck.Subscribe(
        this, [] { engine::Start(LookAtGuild()); });       // again: an answer may have been lost
  }

  void ShowNotice() {
    // Stands before the early return, so that a change of rights is seen even when the notice is
    // the same.
    noticeChangeBtn->node().SetActive(Guild().IsManageGuild());
    auto& notice = Guild().guildInfo->guildNotice.str();
    if (notice_ == notice) return;                         // he may have had it translated
    notice_ = notice;
    GuildNotice->text = notice.empty() ? Managers::String().GetString(NoNotice) : notice;
    Offer(translationButton->node(), !notice.empty() && Managers::Has<TranslationManager>());
    successBtn->SetActive(false);
    translationButton->interactable = true;
  }
  void TranslateNotice() {
    translationButton->interactable = false;
    Translate(GuildNotice->text, [self = Handle<GuildMainBoardUI>(this),
                                  notice = Guild().guildInfo->guildNotice](const std::string& translation) {
      // If the notice was changed while the answer was under way, the translation belongs to the
      // old one and is dropped.
      if (!self || notice != Guild().guildInfo->guildNotice) return;
      self->translationButton->interactable = true;
      if (translation.empty()) return;
      // Only the label changes. notice_ keeps the original, so ShowNotice() finds it unchanged and
      // leaves the translation in place.
      self->GuildNotice->text = translation;
      self->Run(GiveWay(&self->translationButton->node(), self->successBtn.get()));
    });
  }

  Task<> Send() {
    // The text is tested here first, for being empty, for its words and for its length, so a
    // request goes out only for one that passes.
    auto& text = guildMessageInput->text.Get();
    if (text.empty()) co_return ShowPush(WriteFirst, PushState::DOWN);
    if (CheckSlagText(text, SlangList::Chat)) co_return;
    // Measured in UTF-16 units: a character beyond U+FFFF, as many emoji are, counts as two.
    if (int(engine::Utf16Length(text)) > DataManager::GetConstValue(ConstDefType::MaxGuildCommentInputTextLength))
      co_return ShowPush(MessageTooLong, PushState::DOWN);
    // The input is emptied on success alone, so a text that failed to go out can be sent again.
    // The new post appears through OnAddGuildBoardAck.
    if (co_await asked_.Send(AddGuildBoardReq(Guild().LastPost(), GuildBoardType::Message, text)) == Errors::S_OK)
      guildMessageInput->text.Set("");
  }
  void Refresh() { engine::Start(LookAgain()); }
  // Static and started apart from the page, so it uses none of its members and doesn't depend on
  // its staying open. The guild is asked for only if the board was answered.
  static Task<> LookAgain() {                              // for the window's other pages, too
    if (co_await Managers::Server().Send(GetGuildBoardListReq(Guild().LastPost())) == Errors::S_OK)
      co_await LookAtGuild();
  }
  static Task<> LookAtGuild() {
    // Raised just for the time of the request. The answer isn't tested, so the flag is lowered
    // after a failure too.
    Guild().looksAgain = true;
    co_await Managers::Server().Send(GetMyGuildInfoReq());
    Guild().looksAgain = false;
    // Read after the answer, which may have changed the player's rights.
    if (Guild().IsManageGuild()) Managers::Server().Send(GetApplyGuildMemberReq());  // he may no longer be asked
  }
  void UpdateBoardUI() { Managers::Server().Send(GetGuildBoardListReq(Guild().LastPost())); }

  void ShowPosts() {
    // Kept in step with the list, as the donation handler compares it to decide whether to
    // rebuild.
    lastPost_ = Guild().LastPost();
    auto posts = FindAll(Guild().GetGuildBoardInfo(), [](auto& post) {
      return post.boardType == GuildBoardType::Message || NewsOf(post.boardType);
    });
    emptyObj->SetActive(posts.empty());
    scrollView->SetItemList(posts);
  }
  void UpdateUI() {
    // The position is remembered before the list is replaced and restored after it, so that
    // ShowEnd() glides from where the reader was to the newest post in half a second.
    auto before = scrollView->scrollRect->content->AnchoredPosition();
    ShowPosts();
    scrollView->scrollRect->MoveContent(before);
    Run(ShowEnd(0.5f));
  }
  Task<> ShowEnd(float seconds) {
    co_await EndOfFrame();  // the posts have their places
    Tweens::Scroll(*scrollView->scrollRect, {0, 0}, seconds);
  }
  RequestGuard asked_{sendBtn};
  std::int64_t lastPost_ = 0;                              // that is shown
  // Empty at first, which differs even from a notice without text, so the first ShowNotice() fills
  // the page in that case too.
  std::optional<std::string> notice_;                      // the same
  ZKUserInfo::SeenSeason day_{SeasonType::Day};
};

// A new notice --------------------------------------------------------------------------------------

class PopupGuildNoticeChange final : public PopupBase {
 public:
  Link<InputField> guildDescInput{this, "guildDescInput"};
  Link<ZWTMPro> guildDescTextCount{this, "guildDescTextCount"};
  Link<Button> OkBtn{this, "OkBtn"}, CancelBtn{this, "CancelBtn"};

 private:
  void Start() override {
    // The input limits characters, while the counter and Save() go by CountDbString(), so Save()
    // has to test the length itself.
    guildDescInput->characterLimit = Widest();
    guildDescInput->text.Watch(
        this, [this](auto& text) { guildDescTextCount->SetText(Extension::CountDbString(text), Widest()); });
    OkBtn->clicked.SubscribeFirst(3, this, [this] { Run(Save()); });
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  }
  static int Widest() { return int(DataManager::GetConstValue(ConstDefType::GuildNoticeLenthMax)); }
  Task<> Save() {
    auto& text = guildDescInput->text.Get();
    if (text.empty()) co_return ShowPush(WriteFirst, PushState::DOWN);
    if (CheckSlagText(text, SlangList::Chat)) co_return;
    if (Extension::CountDbString(text) > Widest()) co_return ShowPush(NoticeTooLong, PushState::DOWN);
    // Closes on success and otherwise stays open with the text. The page behind shows the new
    // notice through OnChangeGuildNoticeAck.
    if (co_await asked_.Send(ChangeGuildNoticeReq(text)) == Errors::S_OK) Close();
  }
  RequestGuard asked_{OkBtn};
};

}  // namespace
static const Registered<GuildBoardListScrollViewItem> post("GuildBoardListScrollViewItem");
static const Registered<GuildBoardListScrollView> posts("GuildBoardListScrollView");
static const Registered<GuildMainBoardUI> page("GuildMainBoardUI");
static const RegisteredPopup<PopupGuildNoticeChange> notice("PopupGuildNoticeChange");
