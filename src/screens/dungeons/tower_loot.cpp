// What the present visit to the tower has brought: loot, kills, and the equipment that was taken apart on the way.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/sequences.hpp"
#include "state/dungeons/tower.hpp"
#include "state/local_data.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_list.hpp"

namespace {

// Keeps no loot of its own: each update reads the chosen TowerRun. Loot and decomposition are
// redrawn on server events, the clock and the kills once a second.
class PopupRicePotRewardUI final : public PopupOf<PBRicePotRewardUI> {
 public:
  Link<Image> back{this, "back"};
  Link<ZWTMPro> playTimer{this, "playTimer"}, monsterKillCount{this, "monsterKillCount"},
      bossKillCount{this, "bossKillCount"};
  Link<ResourceBindDictScrollView> scrollViewDict{this, "scrollViewDict"};
  Link<Node> emptyObj{this, "emptyObj"};
  Link<Button> closeBtn{this, "closeBtn"}, decompBtn{this, "decompBtn"}, decompCloseBtn{this, "decompCloseBtn"};
  Link<ZWTMPro> decompCount{this, "decompCount"};
  Link<Node> decompObj{this, "decompObj"};
  Link<ResourceDictScrollView> decompDictScrollView{this, "decompDictScrollView"};
  // Milliseconds in which a press that meant the fight doesn't close it.
  Setting<int> activePopupDelay{this, "activePopupDelay", 500};

  // closeBtn comes through here too, so both ways out are shut until the delay has passed.
  void PressBackButton() override { if (active_) Close(); }

 private:
  void Start() override {
    contentsType = arg->contentsType;
    auto color = back->color.value;
    // Just the opacity is replaced, from a value out of 255: 51 gives 0.2.
    color.a = float(arg->alpha) / 255;
    back->color = color;
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    decompCloseBtn->clicked.Subscribe(this, [this] { decompObj->SetActive(false); });
    decompBtn->clicked.Subscribe(this, [this] {
      // The panel has to be active first, because UpdateDecomposition fills its list only then.
      decompObj->SetActive(true);
      UpdateDecomposition();
    });
    // Closed before the first UpdateUI, which spares filling a list nobody sees.
    decompObj->SetActive(false);
    auto& events = Managers::Server().Events();
    // The run adds its loot up first, and this shows the sums.
    events.OnRealTimeCheckRewardAck.Subscribe(
        this, [this](const List<Ref<ItemData>>&) { NextUpdate(this, [this] { UpdateUI(); }); });
    events.OnResultRicePotAck.Subscribe(
        this, [this](int, int, const List<Ref<ItemData>>&) { NextUpdate(this, [this] { UpdateUI(); }); });
    // The popup may open in the middle of a run, so it shows what is there without waiting for an
    // event.
    UpdateUI();
    Every(1, this, [this] { ShowNumbers(); }, FirstTick::AtOnce);
    // The popup is handed over as a parameter, not captured: the lambda is a temporary and its
    // captures would be gone after the first co_await.
    Run([](PopupRicePotRewardUI& self) -> Task<> {
      // The setting is in milliseconds: 500 waits half a second.
      co_await Seconds(self.activePopupDelay * 0.001);
      self.active_ = true;
    }(*this));
  }
  void ShowNumbers() {
    auto& run = EnsureChosen<TowerRun>();
    int seconds = int(run.seconds);
    // Hours, minutes and seconds: 3725 becomes 1, 2 and 5. Hours aren't wrapped at a day.
    playTimer->SetText(seconds / 3600, seconds / 60 % 60, seconds % 60);
    monsterKillCount->SetText(run.monsterKills);
    bossKillCount->SetText(run.guardianKills);
  }
  void UpdateUI() {
    auto& loot = EnsureChosen<TowerRun>().loot;
    emptyObj->SetActive(loot.empty());
    scrollViewDict->UpdateData(loot);
    UpdateDecomposition();
  }
  void UpdateDecomposition() {
    auto& apart = EnsureChosen<TowerRun>().decomposed;
    // With automatic decomposition switched on, the button is there even before anything was taken
    // apart.
    decompBtn->node().SetActive(!apart.empty() || LocalData::Get(LocalData::KeyType::RicePotAutoDecomposition));
    std::int64_t count = 0;
    // Adds up amounts, not kinds: entries of 3 and 5 give 8.
    for (auto& [type, item] : apart) count += item->ItemCount;
    decompCount->SetText(count);
    if (decompObj->ActiveSelf()) decompDictScrollView->UpdateData(apart);
  }
  bool active_ = false;
};

}  // namespace
static const RegisteredPopup<PopupRicePotRewardUI> registered("PopupRicePotRewardUI", {.stopsGame = false});
