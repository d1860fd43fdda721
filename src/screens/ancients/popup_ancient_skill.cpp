// The skills of the ancient, and the choice among the ancients of a season.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/sound_manager.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/ancients/skill_view.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/time_events.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "tables/constants.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Text ID of the yes button in both questions that Choose may ask.
constexpr int ChooseLabel = 71469;

namespace {

// Shows the skills of the one ancient whose unit ID the opener passes in arg->ancientID. Nothing
// is chosen here, so no season check runs.
class PopupAncientSkill final : public PopupOf<PBAncientSkill> {
 public:
  Link<Button> btnClose{this, "btnClose"};
  Link<AncientSkillView> skills{this, "skills"};

 private:
  void Start() override {
    silence_.emplace();
    btnClose->clicked.Subscribe(this, [this] { PressBackButton(); });
    skills->Show(arg->ancientID);
  }
  std::optional<MutedMusic> silence_;
};

// Both records are needed: the event gives the end time for the countdown, and the season pass
// gives the eventSubID that Choose sends.
bool SeasonRuns() { return ZKUserInfo::GetAncientEvent() && ZKUserInfo::GetAncientSeasonPassEvent(); }

// Closes, when the player has read that the season is over.
Task<> EndWithSeason(Handle<PopupBase> popup, double interval) {
  constexpr int Over = 71827;
  while (popup && SeasonRuns()) co_await Seconds(interval);
  co_await Managers::Get<PopupStack>().End(popup, Over);
}

// The way in to the choice. It opens PopupSelectAncientSkill and stays open beneath it until the
// server acknowledges a choice, which closes it whatever the acknowledgement carries.
class PopupSelectAncient final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, selectBtn{this, "selectBtn"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"};
  Setting<int> checkTime{this, "checkTime", 15};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    selectBtn->clicked.SubscribeFirst(0.5, this, [] {
      // The season is tested again at the click, since the last poll may be up to checkTime
      // seconds old.
      if (SeasonRuns()) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectAncientSkill);
    });
    Managers::Server().Events().OnSetChoiceAcientDataAck.Subscribe(this, [this](auto&&...) { Close(); });
    // Without an event no countdown starts; EndWithSeason then finds the season over on its first
    // test.
    if (auto event = ZKUserInfo::GetAncientEvent())
      ends_.To(event->endTime,
               [this](TimeSpan left) { remainTimeText->SetText(left.Days(), left.Hours(), left.Minutes()); });
    Run(EndWithSeason(this, checkTime));
  }
  Countdown ends_{this};
};

// Leafs through the ancients on offer and lets the player choose one. at_ is the place of the one
// shown, and Unit, Present and Choose all work on it, so Show must be the only one to move it.
class PopupSelectAncientSkill final : public PopupBase {
 public:
  Link<AncientSkillView> skills{this, "skills"};
  Link<Image> classImg{this, "classImg"};
  Link<ZWTMPro> classText{this, "classText"}, roleText{this, "roleText"};
  Link<Button> closeBtn{this, "closeBtn"}, showMovieBtn{this, "showMovieBtn"}, selectBtn{this, "selectBtn"};
  Link<Button> previousBtn{this, "previousBtn"}, nextBtn{this, "nextBtn"}, guideOpenBtn{this, "guideOpenBtn"};
  Link<Node> guideObj{this, "guideObj"};
  Setting<int> checkTime{this, "checkTime", 15};

 private:
  void Start() override {
    silence_.emplace();
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    Run(EndWithSeason(this, checkTime));
    // Rows whose unit is unknown are left out here, which is why Show and Choose can use
    // GetUnitInfo without testing its result.
    for (auto& row : DataManager::GetAncientSelectInfoList())
      if (DataManager::GetUnitInfo(UnitOf(*row))) ancients_.push_back(row);
    // Must come before the buttons are connected and before Show, which divides by the size of the
    // list.
    if (ancients_.empty()) return Close();
    // at_ is unsigned, so going back adds the size less one instead of subtracting. With 5
    // ancients, place 0 becomes 4, the last; going forward from 4 gives 5, which wraps to 0.
    previousBtn->clicked.SubscribeFirst(0.5, this, [this] { Show(at_ + ancients_.size() - 1); });
    nextBtn->clicked.SubscribeFirst(0.5, this, [this] { Show(at_ + 1); });
    showMovieBtn->clicked.SubscribeFirst(0.5, this, [this] { Present(); });
    guideOpenBtn->clicked.SubscribeFirst(0.5, this, [this] { guideObj->SetActive(!guideObj->ActiveSelf()); });
    // chooses_ covers the questions as well as the request, so a second click cannot start another
    // Choose while the first still waits.
    selectBtn->clicked.SubscribeFirst(1, this, [this] { if (!chooses_) Run(Choose()); });
    Show(0);
  }
  static int UnitOf(const AncientSelectInfoScript& ancient) {
    return ExtendedHelper::GetItemType2ID(ancient.ancientInteType);
  }
  int Unit() const { return UnitOf(*ancients_[at_]); }

  // Takes a place past the end as well and wraps it round; callers need not keep it in range.
  void Show(std::size_t place) {
    at_ = place % ancients_.size();
    auto unit = DataManager::GetUnitInfo(Unit());
    skills->Show(Unit());
    Run(Icons::LoadClassTypeIconAsync(classImg, unit->classType, "a"));
    classText->SetPlain(GameTexts::GetUnitClassString(unit->classType));
    roleText->SetPlain(GameTexts::GetRoleString(unit->Role));
  }
  // The view's own movie is stopped first so that two do not play at once. A closeText of 0 leaves
  // the closeStrID that PBADMovie starts with.
  void Present(int closeText = 0) {
    skills->StopMovie();
    auto movie = New<PBADMovie>();
    movie->ancientID = Unit();
    if (closeText) movie->closeStrID = closeText;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupADMovie, movie);
  }

  // Any answer other than Yes counts as a refusal.
  static Task<bool> Agrees(std::string text) {
    auto question = New<PBYesNo>();
    question->strDesc = std::move(text);
    question->strYesBtn = ChooseLabel;
    co_return co_await Ask(question) == Answer::Yes;
  }
  // Whoever has the ancient fully awakened already is asked twice.
  Task<> Choose() {
    chooses_ = true;
    auto say = [](int id) { return Managers::String().GetString(id); };
    auto name = say(DataManager::GetUnitInfo(Unit())->nameID);
    auto own = ZKUserInfo::GetUnitInfo(Unit());
    auto first = DataManager::GetConstValue(ConstDefType::UnitMaxAwaken),
         all = DataManager::GetConstValue(ConstDefType::UnitMaxAwaken2);
    // The awakening is split at the first limit. If that limit were 5, an awake of 7 would be
    // shown as 5 and 2, and an awake of 3 as 3 and 0. Without the unit, a shorter question with
    // only the name is asked.
    bool agrees = co_await Agrees(own ? Format(say(75716), name, std::min<std::int64_t>(own->awake, first),
                                               std::max<std::int64_t>(0, own->awake - first))
                                      : Format(say(75444), name));
    if (agrees && own && own->awake >= all) agrees = co_await Agrees(Format(say(71931), name));
    // Read only after the questions, because the season may have ended while the player was
    // deciding. Without it nothing is sent.
    auto season = ZKUserInfo::GetAncientSeasonPassEvent();
    if (agrees && season &&
        co_await asked_.Send(SetChoiceAcientDataReq(season->eventSubID, ancients_[at_]->index)) == Errors::S_OK) {
      constexpr int Chosen = 76294;
      // Shown before Close, since Present still uses this popup's view and list. After a refusal
      // or a failed request the popup stays open, and clearing chooses_ lets the player try again.
      Present(Chosen);
      Close();
    }
    chooses_ = false;
  }

  std::vector<Ref<AncientSelectInfoScript>> ancients_;
  std::size_t at_ = 0;
  bool chooses_ = false;
  RequestGuard asked_{selectBtn};
  std::optional<MutedMusic> silence_;
};

static const RegisteredPopup<PopupAncientSkill> skills(
    "PopupAncientSkill", {.example = Examples::Of<PBAncientSkill>([](auto& arg) { arg.ancientID = 111; })});
static const RegisteredPopup<PopupSelectAncient> entry("PopupSelectAncient");
static const RegisteredPopup<PopupSelectAncientSkill> choice("PopupSelectAncientSkill");

}  // namespace
