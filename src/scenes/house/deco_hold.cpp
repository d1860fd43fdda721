/*
 * Lets the player drag a held decoration over the grid of a room, then store it, put it away or
 * give up. Init makes the preview, Update passes the finger on to Drag, and Drag changes at_ only
 * to places where the piece fits. The buttons lead to Save or Close. Nothing reacts to the finger
 * while there is no preview or the room is saving.
 */
#include "engine/ui/input.hpp"
#include "engine/ui/pointer.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/house/agit_scene.hpp"
#include "scenes/house/deco_edit.hpp"

constexpr float CellSize = DecorationGrid::CellSize;

void DecoModifyUI::Start() {
  decoClose->clicked.Subscribe(this, [this] { Close(); });
  for (auto* button : {&okBtn, &moveBtn, &delBtn})
    (*button)->clicked.Subscribe(this, [this, putsAway = button == &delBtn] { Run(Save(putsAway)); });
  decoCanvas->SetActive(bool(preview_));
}

void DecoModifyUI::Init(AgitRoom& room, Ref<AgitDecoInfoScript> item, Cell at, bool isPlaced) {
  // A preview left from an earlier Init is destroyed here, before preview_ is overwritten.
  End();
  room_ = &room;
  item_ = item;
  from_ = at_ = at;
  pressed_ = dragged_ = false;
  preview_ = &room.housingSystem->node().AddChild("Held").Add<DecoItem>();
  preview_->Init(item->itemType,
                 {at, ExtendedHelper::GetItemDecoType(item->itemType), item->decoWidth, item->decoHeight},
                 HouseWorld::Depth::Held);
  preview_->SelectUI();
  if (auto place = room.housingSystem->PlaceOf(at)) preview_->SetPosition(*place);
  decoCanvas->SetActive(true);
  delBtn->node().SetActive(isPlaced);
  moveBtn->node().SetActive(isPlaced);
  okBtn->node().SetActive(!isPlaced);
}
void DecoModifyUI::End() {
  if (preview_) preview_->node().Destroy();
  preview_ = nullptr;
  decoCanvas->SetActive(false);
}
void DecoModifyUI::Close() {
  End();
  if (!room_) return;
  room_->Restore();
  room_->state.Set(AgitRoom::State::DECO);
}

Task<> DecoModifyUI::Save(bool putsAway) {
  if (!preview_ || room_->Saving()) co_return;
  decoCanvas->SetActive(false);
  // The preview serves as a token: if it is still the same after the wait, this edit is still open
  // and has to be closed here. If another Init has run meanwhile, its new preview is left alone.
  auto held = preview_;
  co_await (putsAway ? room_->RemoveDeco(item_->itemType, from_) : room_->AddDeco(item_, at_));
  if (held && held == preview_) Close();  // refused: everything is where it was
}

void DecoModifyUI::Update() {
  if (!preview_ || room_->Saving()) return;
  if (Input::PointerDown()) pressed_ = true;
  if (Input::PointerUp()) pressed_ = dragged_ = false;
  else if (pressed_ && !Pointers::OverUi()) Drag();
  if (auto* scene = AgitSceneInit::Current()) {
    auto area = preview_->Area();
    auto pixel = scene->View().ToScreen({area.middle.x, area.middle.y - area.size.y / 2, 0});
    decoCanvas->SetWorldPosition({pixel.x, pixel.y - 40, 0});
  }
}
void DecoModifyUI::Drag() {
  auto finger = HouseWorld::Pointer();
  if (!dragged_) {
    // Until the finger lies on the piece the grip is set anew in each call, so a press that begins
    // beside the piece can still slide onto it.
    grip_ = finger;
    dragged_ = Holds(finger);
    return;
  }
  // Whole cells, cut towards zero: a finger 0.6 right of the grip gives 0.6 / 0.25 = 2.4, so 2
  // cells. The grip then follows by 0.5 and the remaining 0.1 counts on. Where the piece doesn't
  // fit the grip stays, so the way adds up and the piece can jump over an obstacle.
  Cell step{int((finger.x - grip_.x) / CellSize), int((finger.y - grip_.y) / CellSize)};
  auto piece = preview_->piece;
  piece.at = at_ + step;
  if (step == Cell{} || !room_->housingSystem->Grid().Fits(piece)) return;
  at_ = piece.at;
  grip_ = grip_ + Vec3(float(step.x), float(step.y), 0) * CellSize;
  preview_->piece = piece;
  preview_->SetPosition(*room_->housingSystem->PlaceOf(at_));
}

static const Registered<DecoModifyUI> registered("DecoModifyUI");
