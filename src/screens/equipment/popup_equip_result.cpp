// What became of a piece of equipment that was to grow, with what came back of the materials.
#include "core/sound_manager.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/artifacts.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/reward_show.hpp"
#include "ui/text/game_texts.hpp"

using Define::EEQUIP_RESULT_TYPE, Define::EPOPUP_TYPE, Define::EquipUpgradeType;
using Clip = Setting<Ref<AudioClip>>;

namespace {

// Shows the outcome of growing a piece of equipment, together with the materials that came back.
// The shared base lists the returned materials, lets the concrete popup fill in its texts and art,
// and then plays one timed sequence: rewards first, then the faded texts, and OK last. Until OK is
// active the popup can't be left by the back button. Closing it also closes the popup that blocks
// input, and then runs the callback that the argument carries. One popup handles success and
// failures of an item, the other an artifact, which has no failing outcome here.
constexpr int Succeeded = 1612, Failed = 51008;

// Derived popups supply Fill for the content and Next for what follows closing. Members of the
// base are reached through this->, since that base depends on Arg and plain names wouldn't be
// looked up in it.
template <class Arg>
class EquipResult : public RewardShow<Arg> {
 public:
  Link<Button> OkBtn{this, "OkBtn"};                         // comes when all was shown
  Link<ZWTMPro> textDesc{this, "textDesc"}, textDesc2{this, "textDesc2"};  // the title, and what happened to which item
  Link<Node> successObj{this, "successObj", Optional}, success{this, "success", Optional};
  Setting<float> okBtnDelayTime{this, "okBtnDelayTime", 1.5f};
  Setting<float> interval{this, "interval", 0.3f}, interval2{this, "interval2", 0.05f},
      interval3{this, "interval3", 0.3f};
  Clip sfx_success{this, "sfx_success"};

 protected:
  virtual void Fill() = 0;
  virtual std::function<void()> Next() const = 0;

  void Start() override {
    OkBtn->node().SetActive(false);
    OkBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    int place = 0;
    // Null entries and counts of zero are skipped, and place moves on only for a reward that is
    // added. Counts of 3, 0 and 5 therefore take places 0 and 1, without a gap.
    for (auto& change : this->arg->resourceList)
      if (change && change->changeData && change->changeData->ItemCount != 0)
        this->AddReward(*change->changeData, place++, -1);
    // Must come before Reveal is run, because Fill collects the labels that Reveal fades in.
    Fill();
    this->Run(Reveal());
  }
  void PressBackButton() override {
    // The button doubles as the state of the sequence: while it is hidden, back does nothing. A
    // click on it comes through here too and passes.
    if (!OkBtn->node().ActiveSelf()) return;
    this->Close();
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupBlockInputUI);
    if (auto next = Next()) next();
  }

  // With the default settings the rewards start after 0.1 s, fade for 0.3 s and follow each other
  // by 0.05 s.
  Task<> Reveal() {
    co_await this->Show(true, {.start = 0.1f, .fade = interval, .step = interval2, .rest = interval3});
    if (!this->materialLayout->ChildCount()) co_await Seconds(interval3);
    // The fades aren't awaited, so all labels appear together and the delay for OK counts from
    // their start. With 0.3 s of fade and 1.5 s of delay, OK comes 1.2 s after the texts are fully
    // visible.
    for (auto* text : notices_) Tweens::Fade(*text, 1, interval).SetEase(Ease::OutQuart);
    co_await Seconds(okBtnDelayTime);
    OkBtn->node().SetActive(true);
  }
  // Makes the label transparent at once and queues it for Reveal. Only the alpha changes, so the
  // text may be set before or after.
  void ShowLater(ZWTMPro& notice) {
    auto* label = notice.text();
    if (!label) return;
    label->color = label->color->WithAlpha(0);
    notices_.push_back(label);
  }
  static void PlaySound(const Clip& sound) { if (sound.value) Managers::Sound().Play(sound, Define::Sound::Effect); }

 private:
  // Plain pointers that own nothing; the labels belong to the popup's nodes.
  std::vector<Label*> notices_;
};

class PopupEquipItemResult final : public EquipResult<PBEquipItemResult> {
 public:
  Link<ZWTMPro> textDesc3{this, "textDesc3"};                // the level that it reached
  Link<Node> failObj{this, "failObj", Optional}, bicFailObj{this, "bicFailObj", Optional};
  Link<Node> fail{this, "fail", Optional}, bigFail{this, "bigFail", Optional};
  Link<Node> ignitionSuccess{this, "ignitionSuccess", Optional}, ignitionFail{this, "ignitionFail", Optional};
  Link<Node> ignitionBigFail{this, "ignitionBigFail", Optional}, faileReward{this, "faileReward", Optional};
  Clip sfx_fail{this, "sfx_fail"};

 private:
  std::function<void()> Next() const override { return arg->TriggerWhenClosePopup; }
  void Fill() override {
    // The title goes by isSuccess, but art and sound go by type, so whoever fills the argument
    // must keep the two in agreement.
    textDesc->SetStringID(arg->isSuccess ? Succeeded : Failed);
    textDesc2->SetStringID(arg->noticeStringID2);
    textDesc3->node().SetActive(false);
    // With neither an item nor an option, only the title and the plain notice are shown, without
    // fade, art or sound.
    if (!arg->resultItem && arg->optionIndex < 1) return;
    if (auto subject = Subject(); !subject.empty()) textDesc2->SetText(subject);
    ShowLater(*textDesc2);
    ShowLevel();
    ShowOutcome({&successObj, &failObj, &bicFailObj});
    // An ignition weapon has three nodes of its own. Only the chosen set is switched; the other
    // stays as it was laid out.
    bool ignition = arg->resultItem && ExtendedHelper::GetItemEquipType(arg->resultItem->ItemType) ==
                                           Defines::ItemEquipType::IgnitionWeapon;
    if (ignition) ShowOutcome({&ignitionSuccess, &ignitionFail, &ignitionBigFail});
    else ShowOutcome({&success, &fail, &bigFail});
    if (faileReward) faileReward->SetActive(arg->showFaileReward);
    PlaySound(arg->type == EEQUIP_RESULT_TYPE::SUCCESS ? sfx_success : sfx_fail);
  }

  // The item, or the stat of an artifact that was bettered
  std::string Subject() const {
    // Fill can get here without an item when optionIndex is 1 or more; the empty result then
    // leaves the notice without a subject.
    if (!arg->resultItem) return "";
    if (arg->optionIndex < 1) return GameTexts::GetItemName(*arg->resultItem);
    auto artifact = ZKUserInfo::GetArtifactDataByItemUID(arg->resultItem->ItemUID);
    return artifact ? GameTexts::GetStatTypeString(ZKUserInfo::GetArtifactOptionStat(*artifact, arg->optionIndex).first)
                    : "";
  }
  void ShowLevel() {
    // A negative id means that there is no level to tell, and the text stays hidden as Fill left
    // it. Zero still counts as an id.
    if (arg->noticeStringID3 < 0) return;
    textDesc3->node().SetActive(true);
    textDesc3->SetStringID(arg->noticeStringID3);
    if (arg->resultItem && arg->upgradeType == EquipUpgradeType::GlobalEnhanced)
      textDesc3->SetText(arg->resultItem->enhance);
    if (arg->resultItem && arg->upgradeType == EquipUpgradeType::GlobalAwaken)
      textDesc3->SetText(arg->resultItem->awake);
    ShowLater(*textDesc3);
  }
  void ShowOutcome(std::initializer_list<const Link<Node>*> art) const {  // by the order of the outcomes
    int outcome = 0;
    for (auto* part : art) {
      // A missing node is skipped but still counted, so the later ones keep their outcome. If type
      // is 1, the second node is shown and the others are hidden.
      if (*part) (*part)->SetActive(outcome == int(arg->type));
      ++outcome;
    }
  }
};

class PopupEquipArtifactResult final : public EquipResult<PBEquipArtifactResult> {
 public:
  Link<EquipItemArtifactOptionUI> artifactOptionUI{this, "artifactOptionUI"};

 private:
  std::function<void()> Next() const override { return arg->onClose; }
  void Fill() override {
    textDesc->SetStringID(Succeeded);
    textDesc2->SetStringID(arg->noticeStringID2);
    if (!arg->resultItem) return;
    if (auto name = GameTexts::GetItemName(*arg->resultItem); !name.empty()) textDesc2->SetText(name);
    ShowLater(*textDesc2);
    for (auto* part : {&successObj, &success}) if (*part) (*part)->SetActive(true);
    // The option display appears only if the index rose: from 1 to 2 it is shown, from 2 to 2 it
    // is hidden.
    bool opened = arg->beforeIndex < arg->afterIndex;
    artifactOptionUI->node().SetActive(opened);
    if (opened)
      artifactOptionUI->Init(arg->resultItem->ItemType, arg->resultItem->ItemUID, arg->beforeIndex, arg->afterIndex);
    PlaySound(sfx_success);
  }
};

List<Ref<ChangeItemData>> Returned() {
  auto changes = List<Ref<ChangeItemData>>::Empty();
  for (auto& item : Examples::Rewards()) {
    changes.push_back(New<ChangeItemData>());
    changes.back()->changeData = item;
  }
  return changes;
}
Ref<ItemData> Sword() {
  auto sword = Examples::Unowned(Examples::Sword);
  sword->enhance = 8;
  return sword;
}

static const RegisteredPopup<PopupEquipItemResult> item("PopupEquipItemResult", {
    .example = Examples::Of<PBEquipItemResult>([](auto& arg) {
      arg.resultItem = Sword(), arg.noticeStringID2 = 16378, arg.resourceList = Returned();
    })});
static const RegisteredPopup<PopupEquipArtifactResult> artifact("PopupEquipArtifactResult", {
    .example = Examples::Of<PBEquipArtifactResult>([](auto& arg) {
      arg.resultItem = Sword(), arg.noticeStringID2 = 16375, arg.resourceList = Returned();
    })});

}  // namespace
