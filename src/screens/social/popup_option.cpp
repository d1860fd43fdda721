// The player's options. Each is applied as soon as it is changed; saving tells the server, leaving takes it back.
#include "core/game_server_events.hpp"
#include "core/languages.hpp"
#include "core/notices.hpp"
#include "core/open_address.hpp"
#include "core/option.hpp"
#include "core/request_guard.hpp"
#include "core/service_info.hpp"
#include "engine/prefs.hpp"
#include "state/server_events.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/drop_down.hpp"

using Defines::GamePlayOption;

// Builds the pages of options from one table and keeps each change in Managers::Option until it is
// saved or taken back. OptionsOf describes the options of a group, OptionCategoryListInfo makes a
// row for each, and OptionUI shows it as a pair of toggles, a list or a slider. Whatever the
// control, the row's value_ passes the change on. PopupOption then sends all options to the
// server, or returns the changes when it closes unsaved.
constexpr int AskChangeLanguage = 59303;

namespace {

// What can be chosen -----------------------------------------------------------------------------

struct Choice { int value, text; };
// index is the option's number within its group, name the id of its text. The same index can occur
// in several groups, so it means something only together with the group.
struct Option {
  int index, name;
  std::vector<Choice> choices{};                 // two stand side by side, more in a list; none: an amount up to 100
  const char* key = nullptr;                     // where the device keeps it, if that counts more than the record
};

// The group's number picks the list, so the blocks have to stand in the order of GamePlayOption.
// The table is static, which keeps the pointers that the rows hold into it valid.
const std::vector<Option>& OptionsOf(GamePlayOption group) {
  using namespace Defines;
  // on0 and on1 show the same texts in the same places, but with opposite values: the left one,
  // 917001, stores 0 with on0 and 1 with on1. Exchanging them would turn the stored option round.
  static const std::vector<Choice> on0{{0, 917001}, {1, 917002}}, on1{{1, 917001}, {0, 917002}},
      often{{0, 917037}, {1, 917038}};
  static const std::vector<Option> all[] = {
      {{int(InGame::Language),
        917010,
        {{int(SystemLanguage::English), 917003},
         {int(SystemLanguage::Korean), 917004},
         {int(SystemLanguage::French), 917005}}},
       {int(InGame::CameraShake), 917011, on0},
       {int(InGame::SkillExDirecting), 917012, often},
       {int(InGame::SkillTrDirecting), 917013, often},
       {int(InGame::AncientSkillMoive), 917014, often},
       {int(InGame::ShowUnownedUnits), 917015, on0},
       {int(InGame::AutoLockScreen), 917016, on0},
       {int(InGame::ChatPreview), 917017, on0},
       {int(InGame::LegendPiece), 917018, on0, "HLV_LEGEND_PIECE_USE_WARN"},
       {int(InGame::PreDownload), 917019, on1, "HLV_PREDOWNLOAD_OPTION"},
       {int(InGame::Memory), 917020, on1}},
      {{int(Defines::Graphic::Resolution), 917021, {{0, 917006}, {1, 917007}, {2, 917008}, {3, 917009}}},
       {int(Defines::Graphic::Frame), 917022, {{30, 917023}, {60, 917024}}}},
      {{int(Sound::TotalSound), 917025, on1},
       {int(Sound::BGM), 917026},
       {int(Sound::Effect), 917027},
       {int(Sound::Voice), 917028}},
      {{int(Push::TotalPush), 917030, on0},
       {int(Push::DayPush), 917031, on0, " HLV_TERM_DAY_ADS"},
       {int(Push::NightPush), 917032, on0, "HLV_TERM_NIGHT_ADS"},
       {int(Push::GachaPush), 917033, on0},
       {int(Push::ExclusiveWeaponPush), 917034, on0},
       {int(Push::AgitArtifactPush), 917035, on0},
       {int(Push::RankerEnterPush), 917036, on0}}};
  return all[int(group)];
}

// An option and what it is set with --------------------------------------------------------------

struct OptionInfo {
  GamePlayOption group{};
  // Points into the static table of OptionsOf and is not owned.
  const Option* option = nullptr;
};

class OptionUI final : public BaseScrollViewItem<OptionInfo> {
 public:
  Link<ZWTMPro> nameText{this, "nameText"}, silderValue{this, "silderValue"};
  Link<Node> pairObj{this, "pairObj"}, amountObj{this, "amountObj"};
  Link<Toggle> leftToggle{this, "leftToggle"}, rightToggle{this, "rightToggle"};
  Link<DropDown> dropDown{this, "dropDown"};
  Link<Slider> optionSlider{this, "optionSlider"};

  // The number of choices decides the control: none gives the slider, two the toggles, as for 30
  // and 60 of Frame, and more the list, as for the four of Resolution.
  void Init(const OptionInfo& info, int) override {
    info_ = info;
    auto& choices = Choices();
    nameText->SetStringID(info.option->name);
    pairObj->SetActive(choices.size() == 2);
    dropDown->node().SetActive(choices.size() > 2);
    amountObj->SetActive(choices.empty());
    // Silently, because the listener in Start would otherwise record the mere showing of an option
    // as a change.
    value_.SetSilently(Present());
    if (choices.empty()) ShowAmount();
    else if (choices.size() == 2) ShowPair();
    else ShowList();
  }

 private:
  const std::vector<Choice>& Choices() const { return info_.option->choices; }
  bool IsLanguage() const {
    return info_.group == GamePlayOption::InGame && info_.option->index == int(Defines::InGame::Language);
  }

  void Start() override {
    // The one way from a row to the options: the controls only set value_, and this passes it on
    // at once.
    value_.Changed().Subscribe(
        this, [this](auto value) { Managers::Option().SetModifyOption(info_.group, info_.option->index, value); });
    // A choice also switches the other toggle off. That change is ignored, and the value comes
    // from the one switched on.
    leftToggle->isOn.Changed().Subscribe(this, [this](bool on) { if (on) value_.Set(Choices()[0].value); });
    rightToggle->isOn.Changed().Subscribe(this, [this](bool on) { if (on) value_.Set(Choices()[1].value); });
    dropDown->chosen.Changed().Subscribe(this, [this](int place) { value_.Set(Choices()[std::size_t(place)].value); });
    optionSlider->value.Changed().Subscribe(this, [this](float amount) {
      // The fraction is cut off, 42.9 becoming 42, and the text is taken from value_ so that it
      // shows what is stored.
      value_.Set(std::int64_t(amount));
      silderValue->SetText(value_.Get());
    });
    GameServerEvents::OnSignUserAck.Subscribe(this, [this] {  // which has brought back what the server knows
      auto& options = Managers::Option();
      // Signing in again may have replaced a change that isn't saved yet. Where the two differ,
      // what the row shows is put back into the options.
      if (value_ != options.GetGamePlayOption(info_.group, info_.option->index))
        options.SetModifyOption(info_.group, info_.option->index, value_);
    });
  }

  // Consents are kept as what the player agreed to, their option tells what is off.
  std::int64_t Present() const {
    auto& [index, name, choices, key] = *info_.option;
    // The language comes from the service info, whatever the record holds. After it the device's
    // key counts, and the record only where there is no key.
    if (IsLanguage()) return Managers::ServiceInfo().language();
    if (!key) return Managers::Option().GetGamePlayOption(info_.group, index);
    // An agreed consent, kept as 1, gives option value 0, and a refused one, 0, gives 1. Keys
    // outside the Push group are taken as they are.
    return info_.group == GamePlayOption::Push ? 1 - Prefs::GetInt(key) : Prefs::GetInt(key);
  }
  void ShowPair() {
    for (auto [toggle, choice] : {std::pair{leftToggle.get(), Choices()[0]}, {rightToggle.get(), Choices()[1]}}) {
      toggle->node().GetInChildren<Label>()->text = Managers::String().GetString(choice.text);
      // This may run the listeners above, but the toggle switched on only sets value_ to what it
      // already is.
      toggle->isOn.Set(value_ == choice.value);
    }
  }
  void ShowList() {
    std::vector<std::string> texts;
    for (auto& choice : Choices()) texts.push_back(Managers::String().GetString(choice.text));
    // Searches by value because a value needn't equal its place in the list. If it isn't among the
    // choices, the first one is displayed.
    auto present = std::ranges::find(Choices(), value_.Get(), &Choice::value);
    dropDown->SetChoices(std::move(texts));
    // Silently, so that displaying the first choice in place of an unknown value doesn't store it.
    dropDown->chosen.SetSilently(present == Choices().end() ? 0 : int(present - Choices().begin()));
    dropDown->ShowChosen();
    bool settled = IsLanguage() && ZKUserInfo::CheckClientCustomTimeEvent(Define::ClientCustomTimeEventType::Client6);
    // Only the language row is ever hidden here, while the check for Client6 holds; other lists
    // are always turned on.
    node().SetActive(!settled);
  }
  void ShowAmount() {
    // The range is set before the value, so that the value is placed within the right one.
    optionSlider->maxValue = 100;
    optionSlider->value.Set(float(value_));
    silderValue->SetText(value_.Get());
  }

  OptionInfo info_;
  // What the row stands at now. Init fills it before any control is shown.
  Value<std::int64_t> value_ = -1;
};

class OptionCategoryListInfo final : public BaseScrollView<OptionUI, OptionInfo> {
 public:
  // Set for each page; it alone decides which options the list holds.
  Setting<GamePlayOption> group{this, "group"};

 private:
  void Start() override {
    std::vector<OptionInfo> options;
    // A reference, so that the pointer leads into the static table and not to a copy that ends
    // with the loop.
    for (auto& option : OptionsOf(group)) options.push_back({group, &option});
    SetItemList(options);
  }
};

// The popup --------------------------------------------------------------------------------------

class PopupOption final : public PopupBase {
 public:
  Link<Button> saveBtn{this, "saveBtn"}, cancleBtn{this, "cancleBtn"}, customerServiceBtn{this, "customerServiceBtn"};
  Links<Toggle> menu{this, "menu"};
  Links<Node> pages{this, "pages"};                // of the menu, in its order

  void OnClosePopup() override {                   // whoever closes it
    PopupBase::OnClosePopup();
    // After a successful save nothing is left to return, since the changes were cleared before
    // closing.
    Managers::Option().ReturnModifyOption();
  }

 private:
  void Start() override {
    cancleBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    saveBtn->clicked.Subscribe(this, [this] { Run(Save()); });
    customerServiceBtn->clicked.SubscribeFirst(
        1, this, [] { OpenAddress(Managers::ServiceInfo().GetcustomerServiceAddress()); });
    // Pages are matched to toggles by place, so there must be at least as many pages as toggles.
    for (std::size_t i = 0; i < menu.size(); ++i)
      menu[i]->isOn.Watch(this, [page = pages[i]](bool on) { page->SetActive(on); });
    // Comes after the watching above, so that the first page opens with its toggle.
    menu[0]->isOn.Set(true);
    // Another device may have saved another language, which the player isn't shown and didn't choose here.
    Managers::Option().SetModifyOption(GamePlayOption::InGame, int(Defines::InGame::Language),
                                       Managers::ServiceInfo().language());
    Managers::Server().Events().OnSaveOptionDataAck.Subscribe(this, [this](bool otherLanguage) {
      // Has to come before Close: closing returns whatever still counts as modified, and would
      // undo what was just saved.
      Managers::Option().ClearModify();
      Close();
      if (otherLanguage) Managers::Scene().ReturnAfkScene();
    });
  }

  // Another language is loaded with the hub, so the player is asked first.
  Task<> Save() {
    auto wanted = int(Managers::Option().GetGamePlayOption(GamePlayOption::InGame, int(Defines::InGame::Language)));
    auto inUse = Prefs::GetInt(Languages::InUse);
    // A value below 1 counts as no language recorded yet, so there is nothing to change from and
    // no question.
    bool otherLanguage = inUse >= 1 && inUse != wanted;
    // Any answer but Yes leaves the popup open with the changes neither saved nor taken back.
    if (otherLanguage && co_await Ask(AskChangeLanguage) != Answer::Yes) co_return;
    // The rest, closing and the way back to the hub, follows in OnSaveOptionDataAck.
    if (Managers::Option().IsModify()) co_return void(saving_.Send(SaveOptionDataReq(Managers::Option().All())));
    // Nothing was modified and the language stays, so saving is the same as leaving.
    if (!otherLanguage) co_return PressBackButton();
    // Reached when no option is modified but the language in use is another than the option's. The
    // server has nothing to store, so the device's record and the texts are renewed here.
    Prefs::SetInt(Languages::InUse, wanted);
    Managers::String().Init();
    Managers::Scene().ReturnAfkScene();
  }
  RequestGuard saving_{saveBtn};
};

const Registered<OptionUI> option("OptionUI");
const Registered<OptionCategoryListInfo> category("OptionCategoryListInfo");
const RegisteredPopup<PopupOption> popup("PopupOption", {.window = true});

}  // namespace
