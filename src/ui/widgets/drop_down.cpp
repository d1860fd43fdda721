/*
 * Shows the chosen text on a button and lays a sheet of choices over the canvas when it is
 * pressed. SetChoices makes a button for each text, a press on one goes through Choose into the
 * observed value, and its watcher renews the text. Open moves the sheet out to the canvas, which
 * is why it is destroyed separately.
 */
#include "ui/widgets/drop_down.hpp"

#include "engine/ui/canvas.hpp"

void DropDown::Start() {
  openBtn->clicked.Subscribe(this, [this] { Open(); });
  sheetBtn->clicked.Subscribe(this, [this] { Close(); });
  chosen.Watch(this, [this](int) { ShowChosen(); });
}
void DropDown::OnDestroy() { if (sheetBtn) sheetBtn->node().Destroy(); }  // it may stand elsewhere by now

void DropDown::SetChoices(std::vector<std::string> texts) {
  texts_ = std::move(texts);
  buttons_.Clear();
  for (int place = 0; place < int(texts_.size()); ++place) {
    auto& button = buttons_.Add();
    button.node().GetInChildren<Label>(Hidden::Include)->text = texts_[std::size_t(place)];
    button.clicked.Subscribe(this, [this, place] { Choose(place); });
  }
  ShowChosen();
}
void DropDown::Choose(int place) {
  Close();
  chosen.Set(place);
}
void DropDown::ShowChosen() {
  auto place = std::size_t(chosen.Get());
  // A place outside the list shows an empty text; a negative one turns into a huge index and is
  // caught as well.
  chosenText->text = place < texts_.size() ? texts_[place] : "";
}

// Over everything else on the canvas, below the button or, where there is no room, above it.
void DropDown::Open() {
  auto& sheet = sheetBtn->node();
  sheet.SetParent(&node().GetInParents<Canvas>()->node(), false);
  sheet.rect()->Stretch();
  sheet.SetAsLastSibling();
  sheet.SetActive(true);
  auto button = openBtn->node().rect()->Corners();   // lower left, upper left, ...
  choices->node().SetWorldPosition(button[0]);
  bool fits = choices->Corners()[0].y >= sheet.rect()->Corners()[0].y;
  // The second term is the height of the choices, so they move up by it from the button's upper
  // edge.
  if (!fits) choices->node().SetWorldPosition(button[1] + (choices->Corners()[1] - choices->Corners()[0]));
  auto screen = sheet.rect()->Corners();
  // Compares the two centres, both doubled, which spares the halving.
  bool atRight = button[0].x + button[3].x > screen[0].x + screen[3].x;  // there they end where the button does
  float over = atRight ? choices->Corners()[3].x - button[3].x : 0;
  choices->node().SetWorldPosition(choices->node().WorldPosition() - Vec3{over, 0, 0});
}

static const Registered<DropDown> registered("DropDown");
