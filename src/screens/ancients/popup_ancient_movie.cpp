// The movie that introduces an ancient, with its subtitles, and then the ancient himself. Without the movie he comes at
// once.
#include "core/sound_manager.hpp"
#include "engine/audio/movie.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/time_events.hpp"
#include "state/local_data.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/extension/movies.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// The two titles: the first when the argument has isLast set, the second otherwise.
constexpr int AncientOfSeason = 62330, AnAncient = 71926;

namespace {

struct CcInfo {                                              // a line of the subtitles
  int descID = 22;
  // With these defaults a line fades in during its first 0.3 seconds, begins to fade out after 3
  // and makes room for the next after 3.3.
  float fadeIn = 0.3f, fadeOut = 0.3f, durationTime = 3;     // seconds; the last from the beginning of the line
  template <class V>
  void Fields(V& v) {
    v("descID", descID);
    v("fadeIn", fadeIn);
    v("fadeOut", fadeOut);
    v("durationTime", durationTime);
  }
};
// The subtitles of one ancient, in the order in which they are shown.
struct SubtitlesInfo {
  int ancientID = 0;
  std::vector<CcInfo> listCc;
  template <class V> void Fields(V& v) { v("ancientID", ancientID); v("listCc", listCc); }
};

// Play leads through the popup: movie, fade, voice, and last the close button. Until that button
// is active, going back is refused as well.
class PopupADMovie final : public PopupOf<PBADMovie> {
 public:
  Link<Button> stopBtn{this, "stopBtn"}, closeBtn{this, "closeBtn"};
  Link<Node> videoParent{this, "videoParent"}, appearEffectParent{this, "appearEffectParent"};
  Link<MoviePlayer> currentMediaPlayer{this, "currentMediaPlayer"};
  Link<CanvasGroup> textCG{this, "textCG"}, backImage{this, "backImage"};
  Link<ZWTMPro> text{this, "text"}, titleText{this, "titleText"}, closeText{this, "closeText"},
      unitClassText{this, "unitClassText"};
  // May be missing from the layout, so it is tested before use.
  Link<Image> unitClassImage{this, "unitClassImage", Optional};
  Link<FeaturedItem> featured{this, "featured"};
  Setting<std::vector<SubtitlesInfo>> listCc2{this, "listCc2"};
  Setting<int> backFadeDuration{this, "backFadeDuration", 1}, tutorialStrID{this, "tutorialStrID", 900086};
  Setting<Define::GameVoiceType> voiceType{this, "voiceType", Define::GameVoiceType::uDialogMain_03};

  void PressBackButton() override;

 private:
  void Start() override;
  Task<> Play();
  Task<> ShowSubtitles();
  void ShowUnit(const UnitInfoScript& unit);
  // Empty until Start fills it, and then kept as long as the popup lives.
  std::optional<MutedMusic> silence_;
};

void PopupADMovie::Start() {
  silence_.emplace();
  closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
  // Stops just the movie. What follows is left to Play, so the ancient isn't skipped with it.
  stopBtn->clicked.SubscribeFirst(0.5, this, [this] { currentMediaPlayer->Stop(); });
  closeBtn->node().SetActive(false);
  appearEffectParent->SetActive(false);
  textCG->alpha = 0;
  titleText->SetStringID(arg->isLast ? AncientOfSeason : AnAncient);
  // In the prologue the tutorial's text takes precedence over the one in the argument.
  closeText->SetStringID(arg->isPrologue ? int(tutorialStrID) : arg->closeStrID);
  // An unknown ID leaves out the class and the picture, but Play still runs.
  if (auto unit = DataManager::GetUnitInfo(arg->ancientID)) ShowUnit(*unit);
  Run(Play());
}
void PopupADMovie::ShowUnit(const UnitInfoScript& unit) {
  featured->Show(ExtendedHelper::GetUnitItemTypeNum(unit));
  unitClassText->SetPlain(GameTexts::GetUnitClassString(unit.classType));
  if (unitClassImage) Run(Icons::LoadClassTypeIconAsync(unitClassImage, unit.classType, "f"));
}

Task<> PopupADMovie::Play() {
  // isSkip is asked first, so a skipped movie isn't even started. If it can't be played, the
  // ancient appears at once, too.
  if (!arg->isSkip && ExtendedHelper::PlayMovie(*currentMediaPlayer, fmt::format("ancient/{}.mp4", arg->ancientID))) {
    // Not awaited: the subtitles run beside the movie, and Play waits for the movie alone.
    RunWhileActive(ShowSubtitles());
    co_await ExtendedHelper::PlaysOut(currentMediaPlayer);
  }
  videoParent->SetActive(false);
  appearEffectParent->SetActive(true);
  Tweens::Fade(*backImage, 0, float(backFadeDuration));
  // The fade was only started above, so the same time is waited here before the voice and the
  // close button come.
  co_await Seconds(backFadeDuration);
  auto unit = DataManager::GetUnitInfo(arg->ancientID);
  // Both ends of the range are included, and the default is its upper end. A voice outside it is
  // left out.
  if (unit && voiceType >= Define::GameVoiceType::uAgitDialog_01 && voiceType <= Define::GameVoiceType::uDialogMain_03)
    Managers::Sound().PlaySoundVoiceUI(voiceType, unit->prefabName);
  closeBtn->node().SetActive(true);
}
Task<> PopupADMovie::ShowSubtitles() {
  auto lines = std::ranges::find(listCc2.value, arg->ancientID, &SubtitlesInfo::ancientID);
  // An ancient without subtitles is an ordinary case.
  if (lines == listCc2.value.end()) co_return;
  for (auto line : lines->listCc) {
    text->SetStringID(line.descID);
    Tweens::Fade(*textCG, 1, line.fadeIn);
    // The fade-in is part of this time, the fade-out is not and is waited for below.
    co_await Seconds(line.durationTime);
    Tweens::Fade(*textCG, 0, line.fadeOut);
    co_await Seconds(line.fadeOut);
  }
}

void PopupADMovie::PressBackButton() {
  // Covers the back key as well as the button: nothing is noted or opened before Play has come to
  // its end.
  if (!closeBtn->node().ActiveSelf()) return;
  if (auto ancient = DataManager::GetLastestAncientInfo())   // its movie has been seen
    LocalData::Set(LocalData::KeyType::AncientMovie, ExtendedHelper::GetItemType2ID(ancient->ancientInteType));
  auto next = arg->afterOpenPopup;
  // The next popup is opened only if one was named, this isn't the prologue, and it isn't open
  // already.
  if (next != EPOPUP_TYPE() && !arg->isPrologue && !Managers::Popup().IsPopupActive(next)) {
    // Only the main popup needs the event, without which it closes itself. Others get an empty
    // argument.
    auto main = New<PBAncientMain>();
    main->ancientEvent = ZKUserInfo::GetAncientEvent();
    Managers::Popup().ShowPopupBox(next,
                                   next == EPOPUP_TYPE::PopupAncientMain ? Ref<PopupArg>(main) : PopupArg::empty());
  }
  Close();
}

static const RegisteredPopup<PopupADMovie> registered(
    "PopupADMovie", {.example = Examples::Of<PBADMovie>([](auto& arg) { arg.ancientID = 111; })});

}  // namespace
