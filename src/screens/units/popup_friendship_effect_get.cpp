// What a gift or a new grade has done for a friendship.
#include "core/notices.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "engine/world/figure.hpp"
#include "screens/units/friendship_page.hpp"
#include "state/icons.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/friendship_skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"

namespace {

// Tells the gain in two parts: first the two figures with a short notice, then lines of text that
// fade in one after another. Start hides everything and prepares the lines unseen in shown_; the
// coroutine Reveal then switches the parts on in their order. A new grade skips the figures and
// begins with the lines. The skip button only sets a flag, which Reveal reads as it goes from line
// to line.
class PopupFriendShipEffectGet final : public PopupOf<PBFriendShipEffectGet> {
 public:
  Link<Figure> figureZub{this, "figureZub"}, figureFriend{this, "figureFriend"};
  Link<UIOpenAni> sdObj{this, "sdObj"};  // both of them
  Link<Node> getObj{this, "getObj"};      // then what it gives
  Link<Node> uiEffect1{this, "uiEffect1"}, uiEffect2{this, "uiEffect2"},
      uiEffect3{this, "uiEffect3"};       // no level, a level, many
  Link<Button> OkBtn{this, "OkBtn"}, skipBtn{this, "skipBtn"};
  Link<ZWTMPro> textOrigin{this, "textOrigin"}, textTitle{this, "textTitle"};
  Setting<float> sdUnitFadeOut{this, "sdUnitFadeOut", 2.5f};
  Setting<float> interval{this, "interval", 0.3f}, interval2{this, "interval2", 0.3f},
      interval3{this, "interval3", 0.3f};  // a line, its rest, no line

 private:
  bool Graded() const { return arg->state == Defines::PopupFriendShipEffectGet_ESTATE::GRADEUP; }

  void Start() override {
    // Reveal switches on only what its case needs, such as one of the three effects, so all of
    // them must be off at the start.
    for (auto* part : {getObj.get(), &sdObj->node(), &skipBtn->node(), &OkBtn->node(), uiEffect1.get(),
                       uiEffect2.get(), uiEffect3.get()})
      part->SetActive(false);
    OkBtn->clicked.Subscribe(this, [this] { Close(); });
    skipBtn->clicked.Subscribe(this, [this] { skipped_ = true; });
    lines_.Clear();
    // Without unitData no line is made, and Reveal then takes the pause meant for an empty list.
    if (arg->unitData) Graded() ? AddGrade() : AddLevels();
    Run(Reveal());
  }
  // OkBtn appears as the last step of Reveal, so the back button can't cut the show short.
  void PressBackButton() override {
    if (OkBtn->node().ActiveSelf()) Close();
  }

  void AddLine(std::string text) {
    auto& line = lines_.Add();
    line.SetPlain(std::move(text));
    // Only the alpha goes to 0 and the colour is kept, so that Reveal can fade the line in to 1.
    line.text()->color = line.text()->color->WithAlpha(0);
    shown_.push_back(&line);
  }
  void AddLevels() {
    int level = DataManager::GetFriendShipLevel(*arg->unitData);
    // Covers just the levels won: level 7 with an offset of 2 starts at 7 - 2 + 1 = 6 and gives 6
    // and 7. An offset of 0 starts at 8 and adds nothing. Levels without a text are left out.
    for (int i = level - arg->levelOffset + 1; i <= level; ++i)
      if (auto line = FriendshipStatLine(arg->unitData->UnitID, i); !line.empty()) AddLine(line);
    auto& zubs = DataManager::GetZubList();
    auto load = [this](const Link<Figure>& figure, int unitID) {
      if (auto row = DataManager::GetUnitInfo(unitID)) Run(Icons::LoadUnitSpine(figure, row, "default", "idle", true));
    };
    // The list may be empty, and then only the friend is loaded.
    if (!zubs.empty()) load(figureZub, zubs[0]);
    load(figureFriend, arg->unitData->UnitID);
    figureFriend->left = true;  // they look at each other
  }
  void AddGrade() {  // it lets a skill grow further
    constexpr int UpTo = 25834, NothingNew = 65149;
    for (auto& pair : Tables().FriendshipUnit.All(&FriendshipUnitScript::friendshipUnit, arg->unitData->UnitID)) {
      auto skill = Tables().Skillinfo.Find(&SkillinfoScript::skillID, pair->friendShipSkillID);
      if (!skill) continue;
      int most = DataManager::GetFriendShipSkillMaxLevel(DataManager::GetUnitRarity(arg->unitData->UnitID),
                                                         arg->unitData->friendshipGrade, skill->skillType);
      // A negative level ends the search and leads to the title for nothing new, while a missing
      // skill above only moves on to the next row.
      if (most < 0) break;
      auto text = [](int id) { return Managers::String().GetString(id); };
      // The first skill that fits ends the method, so a grade never gives more than one line. A
      // result of 4 from the table function is shown as Lv.5.
      return AddLine(fmt::format("{} {} Lv.{}", text(skill->nameID), text(UpTo), most + 1));
    }
    textTitle->SetStringID(NothingNew);
  }

  // An offset of 0 or less takes the first text and effect, 1 and 2 the second, 3 and more the
  // third.
  void TellGain() {  // below the two
    constexpr int NoLevel = 26643, ALevel = 26644, ManyLevels = 26645;
    auto [text, effect] = arg->levelOffset < 1   ? std::pair(NoLevel, uiEffect1.get())
                          : arg->levelOffset < 3 ? std::pair(ALevel, uiEffect2.get())
                                                 : std::pair(ManyLevels, uiEffect3.get());
    effect->SetActive(true);
    ShowPush(text, 2, PushState::UP, PushPlace::DOWN);
  }
  Task<> Reveal() {
    co_await Seconds(0.2);
    if (!Graded()) {
      sdObj->SetActive(true);
      figureZub->Play("sc_smile", true);
      co_await Seconds(1);
      TellGain();
      figureFriend->Play("sc_smile", true);
      co_await Seconds(sdUnitFadeOut);
      co_await sdObj->SetFadeOut();
      // Without a new level there are no lines to show, so the popup closes by itself and the OK
      // button never appears.
      if (arg->levelOffset < 1) co_return Close();
    }
    getObj->SetActive(true);
    // A single line leaves nothing to skip.
    skipBtn->node().SetActive(shown_.size() > 1);
    for (auto& line : shown_) {
      Tweens::Fade(*line->text(), 1, interval);
      // Skipping drops the waits still to come, not the one that is running. The remaining lines
      // then start to fade in together.
      if (!skipped_) co_await Seconds(interval2);
    }
    if (shown_.empty()) co_await Seconds(interval3);
    skipBtn->node().SetActive(false);
    OkBtn->node().SetActive(true);
  }

  Copies<ZWTMPro> lines_{textOrigin};
  std::vector<Handle<ZWTMPro>> shown_;
  bool skipped_ = false;
};

static const RegisteredPopup<PopupFriendShipEffectGet> registered(
    "PopupFriendShipEffectGet", {.example = Examples::Of<PBFriendShipEffectGet>([](auto& arg) {
                                   arg.unitData = DataManager::GetDummyUnitData(Examples::Mir),
                                   arg.unitData->friendshipGrade = 1, arg.unitData->friendshipPoint = 2000;
                                   arg.state = Defines::PopupFriendShipEffectGet_ESTATE::LEVELUP, arg.levelOffset = 2;
                                 })});

}  // namespace
