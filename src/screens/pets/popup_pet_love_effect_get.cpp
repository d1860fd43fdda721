// A pet likes its master more than before: both of them, and then what that gives.
#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "engine/world/figure.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"

namespace {

// Plays a short timed scene: master and pet appear together, the pet's win pose comes with a push
// that names it, then the pair fades out and the gain fades in with the button that closes the
// popup. Start hides these parts, finds the table rows for the pet in arg, then starts the loading
// of the figures and Reveal as separate tasks, so the scene runs on its own clock and doesn't wait
// for the pictures. pet_ has to be set before both, as each of them reads it.
class PopupPetLoveEffectGet final : public PopupOf<PBPetLoveEffectGet> {
 public:
  Link<Figure> figureZub{this, "figureZub"}, figurePet{this, "figurePet"};
  Link<UIOpenAni> sdObj{this, "sdObj"};                             // both of them
  Link<Node> uiEffect1{this, "uiEffect1"}, getObj{this, "getObj"};  // between them; then what it gives
  Link<ZWTMPro> textOrigin{this, "textOrigin"};
  Link<Button> OkBtn{this, "OkBtn"}, skipBtn{this, "skipBtn", Optional};
  Setting<float> sdUnitFadeOut{this, "sdUnitFadeOut", 2.5f}, interval{this, "interval", 0.3f},
      interval2{this, "interval2", 0.3f};

 private:
  void Start() override {
    for (auto* part : {getObj.get(), &sdObj->node(), uiEffect1.get(), &OkBtn->node()}) part->SetActive(false);
    OkBtn->clicked.Subscribe(this, [this] { Close(); });
    // Reveal reads interval2 anew at each check of its wait, so setting it to 0 ends that wait
    // without cancelling the task.
    if (skipBtn) skipBtn->clicked.Subscribe(this, [this] { interval2 = 0; });
    ShowSkip(false);
    if (!arg->petData) return Close();
    int petID = ExtendedHelper::GetItemType3ID(arg->petData);
    pet_ = Tables().PetInfo.Find(&PetInfoScript::petID, petID);
    // The table has rows for each pet and level, so the id alone isn't enough: a pet with enhance
    // 1 needs its row with affectionLevel 1. Without such a row the text stays hidden.
    auto stat = Tables().PetaffectionStat.Find(&PetaffectionStatScript::petID, petID, [this](auto& row) {
      return row.affectionLevel == arg->petData->enhance;
    });
    textOrigin->node().SetActive(bool(stat));
    if (stat)
      textOrigin->SetPlain(GameTexts::GetStatTypeString(stat->statType) + " + " +
                           GameTexts::GetStatValueToString(stat->statType, stat->statVal));
    LoadFigures();
    Run(Reveal());
  }
  void PressBackButton() override {
    if (OkBtn->node().ActiveSelf()) Close();
  }

  void ShowSkip(bool on) {
    if (skipBtn) skipBtn->node().SetActive(on);
  }

  void LoadFigures() {
    auto& zubs = DataManager::GetZubList();
    // The smallest entry of the list stands as the master. The check for an empty list has to come
    // first, because std::ranges::min needs at least one element.
    if (auto master = zubs.empty() ? nullptr : DataManager::GetUnitInfo(std::ranges::min(zubs)))
      Run(Icons::LoadUnitSpine(figureZub, master, "default", "idle", true));
    if (pet_) Run(LoadPet());
  }
  Task<> LoadPet() {
    // With assetPath "cat" and prefabName "Tom" this asks for "Tom_SkeletonData.asset" in
    // "player/cat/Tom".
    std::string name = pet_->prefabName;
    auto data = co_await Managers::Resource().LoadAsync<FigureData>(
        "player/" + std::string(pet_->assetPath) + "/" + name, name + "_SkeletonData.asset");
    if (!data) co_return;
    figurePet->SetData(data);
    figurePet->left = true;  // towards its master
    figurePet->Play("idle", true);
  }

  Task<> Reveal() {
    constexpr int LikesYouMore = 49833;
    co_await Seconds(0.2);
    sdObj->SetActive(true);
    figureZub->Play("sc_smile", true);
    co_await Seconds(1);
    auto name = Managers::String().GetString(DataManager::GetItemName(arg->petData->ItemType));
    // Below the two.
    ShowPush(Format(Managers::String().GetString(LikesYouMore), name), 2, PushState::UP, PushPlace::DOWN);
    uiEffect1->SetActive(true);
    figurePet->Play("win", true);
    // Run as a task of its own, so that loading the clip doesn't hold up the fade that follows.
    if (pet_ && !pet_->equipSound.str().empty()) Run(PlaySound());
    co_await Seconds(sdUnitFadeOut);
    // Awaited, so what the pet gives doesn't appear while the pair is still fading.
    co_await sdObj->SetFadeOut();
    getObj->SetActive(true);
    ShowSkip(true);
    Tweens::FadeIn(*getObj, interval).SetEase(Ease::OutQuart);
    // With the default 0.3 this ends once the game clock reaches shown + 0.3; after a press on
    // skip the condition is shown + 0, which already holds. The skip button is visible just for
    // this wait.
    co_await Until([this, shown = Clock::Game()] { return Clock::Game() >= shown + interval2; });
    ShowSkip(false);
    OkBtn->node().SetActive(true);
  }
  Task<> PlaySound() {
    auto clip = co_await Managers::Resource().LoadAsync<AudioClip>("ui_sfx/pet/petEquip",
                                                                   pet_->equipSound.str() + ".wav");
    if (clip) Managers::Sound().PlayAudioClipEffectSound(clip);
  }

  Ref<PetInfoScript> pet_;
};

static const RegisteredPopup<PopupPetLoveEffectGet> registered(
    "PopupPetLoveEffectGet", {.example = Examples::Of<PBPetLoveEffectGet>([](auto& arg) {
                                arg.petData = Examples::Unowned(Examples::Otter), arg.petData->enhance = 1;
                              })});

}  // namespace
