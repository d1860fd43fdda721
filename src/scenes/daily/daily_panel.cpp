// What lies over a daily dungeon: how its game stands.
#include "scenes/daily/daily_games.hpp"
#include "ui/text/zw_tmpro.hpp"

// Looks for the map's game and then shows its state anew in each frame. It only reads the game,
// and one of the three parts is switched on by the Show that fits the game's type.
class DailyDungeonUI final : public Component {
 public:
  Link<Node> crownUI{this, "crownUI"}, pelinraUI{this, "pelinraUI"}, defenseUI{this, "defenseUI"};
  Link<Image> conquestProgress{this, "conquestProgress"}, defenseProgress{this, "defenseProgress"};
  Link<Image> pelinraIcon{this, "pelinraIcon"}, playerIcon{this, "playerIcon"};  // on one track
  Link<ZWTMPro> crownTimer{this, "crownTimer"}, desc{this, "desc"}, pelinraRunTimeText{this, "pelinraRunTimeText"},
      remainText{this, "remainText"};

 private:
  void Start() override {
    for (Node* part : {crownUI.get(), pelinraUI.get(), defenseUI.get()}) part->SetActive(false);
    EachFrame(this, [this] {
      // Searched for again until there is one. Till then the casts below give null and all parts
      // stay hidden.
      if (!game_) game_ = Scene::FindFirst<DailyGame>();
      if (auto* crown = dynamic_cast<DailyDungeonCrownRule*>(game_.get())) Show(*crown);
      if (auto* pelinra = dynamic_cast<DailyDungeonPelinraFlowerRule*>(game_.get())) Show(*pelinra);
      if (auto* defence = dynamic_cast<DailyDungeonDefenseRule*>(game_.get())) Show(*defence);
    });
  }
  void Show(const DailyDungeonCrownRule& game) {
    constexpr int Soon = 18721, Bring = 18722, Hold = 18723, Done = 18724;
    crownUI->SetActive(true);
    Fill(*conquestProgress, game.GetProgress() / 100);
    // Rounded up, so 0.2 s still shows 1, and 0 means that the time is over.
    crownTimer->SetText(int(std::ceil(game.GetCrownTimer())));
    desc->SetStringID(!game.IsConquestActivate()  ? Soon
                      : game.IsConquestOverlap()  ? Hold
                      : game.GetProgress() >= 100 ? Done
                                                  : Bring);
  }
  void Show(const DailyDungeonPelinraFlowerRule& game) {
    pelinraUI->SetActive(true);
    Place(*pelinraIcon, game.GetPelinraProgress());
    Place(*playerIcon, game.GetLocalPlayerProgress());
    pelinraRunTimeText->node().SetActive(game.AllFallen());
    pelinraRunTimeText->SetText(int(std::ceil(game.RunTime())));
  }
  void Show(const DailyDungeonDefenseRule& game) {
    defenseUI->SetActive(true);
    // This progress is already a share of 1, while the crown's is of 100.
    Fill(*defenseProgress, game.GetProgress());
    remainText->SetText(game.RemainTime());
  }
  static void Fill(Image& bar, float share) {  // its beginning is always seen
    constexpr float Least = 12;
    // A bar 200 wide is filled to at least 0.06. The inner max keeps the divisor at 12 or more, so
    // a bar without width gets 1 instead of a division by zero.
    bar.fillAmount = std::max(share, Least / std::max(Least, bar.rect().Width()));
  }
  static void Place(Image& marker, float share) {
    // The marker's own width is taken off its way: on a track of 300, a marker of 20 moves 140 at
    // a share of 0.5.
    float way = marker.node().Parent()->rect()->Width() - marker.rect().Width();
    marker.rect().SetAnchoredPosition({share * way, 0});
  }
  Handle<DailyGame> game_;
};

static const Registered<DailyDungeonUI> registered("DailyDungeonUI");
