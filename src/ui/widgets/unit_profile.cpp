/*
 * Shows a unit as a small figure, as large animated art or as a flat picture, and also draws a
 * profile badge with a border and plays simple decorating animations. Show picks the form from
 * sdOn and spineOn, and art that can't be loaded falls back to the picture. Loading takes frames,
 * so each load carries the turn it was started with and gives up if turn_ has changed by the time
 * it is done. The voice methods build on what Show leaves behind: unitID and the current
 * skeletonGraphic.
 */
#include "ui/widgets/unit_profile.hpp"

#include "core/option.hpp"
#include "core/sound_manager.hpp"
#include "engine/draw/screen.hpp"
#include "engine/ui/layout.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/units/voices.hpp"
#include "ui/widgets/canvas_fit.hpp"

// Here, so that it is compiled once and not in every screen.
ResourceProfileUI::ResourceProfileUI() = default;

static const Registered<ResourceProfileUI> resourceProfileUI("ResourceProfileUI");
static const Registered<ResourceSmallProfileUI> resourceSmallProfileUI("ResourceSmallProfileUI");
static const Registered<SpineAniUI> spineAniUI("SpineAniUI");

using Define::GameVoiceType, Defines::ItemRarity;

// Units -----------------------------------------------------------------------------------------

void ResourceProfileUI::Awake() {
  SetUp();
  if (skeletonGraphic) originSkeletonGraphicScale = skeletonGraphic->node().scale;
}
void ResourceProfileUI::SetUp() {
  // Awake and Show both call this, and whichever comes first does the work.
  if (std::exchange(bInit_, true)) return;
  if (!profileImage) profileImage.Set(&node().GetOrAdd<Image>());
  // How many releases CountRelease lets pass before it has unused assets unloaded: 2 or 4,
  // depending on the option.
  unLoadInitCount_ = unLoadCount_ =
      Managers::Option().GetGamePlayOption(Defines::GamePlayOption::InGame, 7) == 0 ? 2 : 4;
  if (scaleOn) SetScaler();
  if (soundBtn) soundBtn->node().SetActive(false);
  if (skeletonGraphic) skeletonGraphic->node().SetActive(sdOn);  // the large art brings its own
}
void ResourceProfileUI::SetScaler() {
  auto screen = Screen::Size(), design = ScreenFit::targetResolution;
  float aspect = screen.x / screen.y, wanted = design.x / design.y;
  // Enlarges on screens narrower than the design and leaves wider ones alone. With a design of
  // 1920 x 1080 and a screen of 1024 x 768, the factor is 1.778 / 1.333, about 1.33.
  if (aspect < wanted) node().scale = node().scale * (wanted / aspect);
}
void ResourceProfileUI::Start() {
  if (soundBtn) soundBtn->clicked.SubscribeFirst(3, this, [this] { PlayMainDialgoue(); });
}

Task<> ResourceProfileUI::Show(int id, int turn) {
  SetUp();
  auto unit = DataManager::GetUnitInfo(id);
  if (!unit) {
    profileImage->node().SetActive(false);
    co_return;
  }
  unitID = id;
  if (sdOn) {
    // Just the image is switched off, not its node: SetUp may have put it on this very node, and
    // hiding that would hide the figure as well.
    profileImage->SetEnabled(false);
    co_await ShowFigure(*unit, turn);
  } else if (spineOn) {
    co_await ShowArt(*unit, turn);
  } else {
    if (soundBtn) soundBtn->node().SetActive(false);
    UpdateProfile(id);
  }
}

// The special art is for legendary units of others, and for the player's own with a legendary weapon.
bool ResourceProfileUI::HasSpecialArt(const UnitInfoScript& unit) const {
  auto legend = [](std::int64_t item) { return DataManager::GetItemRarityEnum(item) >= ItemRarity::Legend; };
  if (!spmode_) return false;
  if (spOtherUser_ && legend(ExtendedHelper::GetUnitItemTypeNum(unit))) return true;
  auto own = ZKUserInfo::GetUnitInfo(unit.unitID);
  // A unit that the player doesn't own, or whose weapon isn't found, gets no special art this way.
  auto weapon = own ? ZKUserInfo::GetItemInfo(own->ignitionWeapon) : nullptr;
  return weapon && legend(weapon->ItemType);
}

Task<> ResourceProfileUI::ShowArt(const UnitInfoScript& row, int turn) {
  Ref<UnitInfoScript> unit(const_cast<UnitInfoScript*>(&row));
  if (soundBtn) {
    soundBtn->node().SetActive(true);
    if (voiceBox) voiceBox->OffUI();
  }
  UnloadSpineAsset();
  // For a unit named "abc" the bundle is "player/unit/abc/detail_abc-hd" and the asset
  // "detail_abc.prefab"; the special art puts "_sp" after the name in both.
  std::string name = unit->prefabName, art = "detail_" + name, folder = "player/unit/" + name + "/";
  Ref<Template> found;
  if (HasSpecialArt(*unit))
    found = co_await Managers::Resource().LoadAsyncGameObject(folder + art + "_sp-hd", art + "_sp.prefab");
  // Also reached when the special art was wanted but didn't load.
  if (!found) found = co_await Managers::Resource().LoadAsyncGameObject(folder + art + "-hd", art + ".prefab");
  if (turn != turn_) co_return;
  if (!found) {
    UpdateProfile(unitID);
    co_return;
  }
  // Without unLoadSpine the former art stays up during the load and goes only now that its
  // successor is here.
  if (spineObj_) spineObj_->Destroy();
  profileImage->SetEnabled(false);
  profileImage->node().SetActive(true);  // a picture that was still loading had hidden it
  auto& placed = found->Create(&node());
  placed.SetAsFirstSibling();  // behind what stands on it
  placed.GetOrAdd<LayoutElement>().ignoreLayout = true;
  placed.SetActive(true);
  spineObj_ = &placed;
  // From here on Touch and the voice lines animate the new art's figure.
  skeletonGraphic.Set(placed.GetInChildren<Figure>());
  if (skeletonGraphic) {
    originSkeletonGraphicScale = skeletonGraphic->node().scale;
    skeletonGraphic->Play(Idle(), true);
  }
  if (spineSetting) spineSetting();
}

Task<> ResourceProfileUI::ShowFigure(const UnitInfoScript& row, int turn) {
  // Read before the wait, so that row isn't needed after it.
  int size = row.profileSize;
  auto data = co_await Icons::FigureOf(row);
  if (turn == turn_ && skeletonGraphic) ShowUnitFigure(*skeletonGraphic, data, originSkeletonGraphicScale, size);
}
void ShowUnitFigure(Figure& figure, const Ref<FigureData>& data, Vec3 scale, int size) {
  figure.SetData(data);
  // size is a percentage: 150 gives 1.5 times the scale, and anything below 1 counts as 100. It is
  // applied to the original scale that the caller passes, so repeated calls don't add up.
  figure.node().scale = scale * (size < 1 ? 1.f : float(size) / 100);
  if (figure.Data().Skin("wp_01")) figure.SetSkin("wp_01");
  figure.Play("idle", true);
}

void ResourceProfileUI::UpdateProfile(int profile) {
  if (spineObj_) spineObj_->SetActive(false);
  profileImage->SetEnabled(true);
  // The number may be a profile picture's id or a unit's own: if the table has no such picture, it
  // is taken as the unit's id.
  auto row = Tables().ProfileImg.Find(&ProfileImgScript::profileImgID, profile);
  unitID = row ? row->unitID : profile;
  Run(ShowPicture(turn_));
}
// As large as the picture is, within the frame.
static void FitInto(Vec2 frame, Image& image) {
  image.SetNativeSize();
  auto size = image.rect().Size();
  // The tighter side decides: a picture of 600 x 500 in a frame of 300 x 400 has shares of 0.5 and
  // 0.8 and becomes 300 x 250. Smaller pictures aren't enlarged, and a frame without a size leaves
  // the picture as it is.
  float share = std::min(frame.x / size.x, frame.y / size.y);
  if (share > 0 && share < 1) image.rect().SetSizeDelta(size * share);
}
Task<> ResourceProfileUI::ShowPicture(int turn) {
  profileImage->node().SetActive(false);
  if (backImage) backImage->SetEnabled(unitID <= 0);
  if (unitID <= 0) co_return;
  if (profileImage->sprite.Get()) {
    // Let go before the count, which may unload unused assets at once and should find this picture
    // among them.
    profileImage->sprite = nullptr;
    CountRelease();
  }
  auto sprite = co_await Icons::GetUnitProfileIcon(unitID, std::to_string(profileNum.value)).Load();
  co_await EndOfFrame();  // a picture that was there at once would come before the frame has its size
  // During the two waits another picture may have been asked for, or the image may be gone.
  if (turn != turn_ || !profileImage) co_return;
  profileImage->sprite = sprite;
  FitInto(node().rect() ? node().rect()->Size() : Vec2(), *profileImage);
  profileImage->node().SetActive(true);
  if (!dissolvePlay) co_return;
  profileImage->color = profileImage->color->WithAlpha(0);
  Tweens::Fade(*profileImage, 1, duration);
}

void ResourceProfileUI::UnloadSpineAsset() {
  if (!unLoadSpine || !spineObj_) return;
  // Destroyed at once, so that the art no longer holds its assets when CountRelease has the unused
  // ones unloaded.
  spineObj_->DestroyNow();
  CountRelease();
}
void ResourceProfileUI::CountRelease() {
  // Starting from 2, the first release leaves 1 and returns; the second reaches 0, unloads and
  // starts the count over.
  if (--unLoadCount_ >= 1) return;
  unLoadCount_ = unLoadInitCount_;
  Managers::Option().UnloadUnusedAssets();
}

void ResourceProfileUI::SpineObjFadeInOut(bool on) {
  if (!spineObj_) return;
  auto& group = spineObj_->GetOrAdd<CanvasGroup>();
  // A fade still under way would go on changing the alpha set below. Hiding happens at once; only
  // showing takes time.
  Tween::Kill(group);
  group.alpha = 0;
  if (on) Tweens::Fade(group, 1, 0.3f);
}

// Voices ----------------------------------------------------------------------------------------

std::string ResourceProfileUI::Idle() const { return bgxAnimOn && ExistIdlebgx() ? "idle_bgx" : "idle"; }
void ResourceProfileUI::Touch() {
  if (!skeletonGraphic) return;
  // The touch animation matches the idle one in use, which is queued to loop again afterwards.
  skeletonGraphic->Play(Idle() == "idle_bgx" ? "touch_bgx" : "touch");
  skeletonGraphic->Queue(Idle(), true);
}
void ResourceProfileUI::PlayDialogue(GameVoiceType line) {
  auto unit = DataManager::GetUnitInfo(unitID);
  if (!unit) return;
  // The text box depends on this check, but the voice is asked for and the touch animation played
  // either way.
  if (voiceBox && Managers::Sound().CheckPlayUiVoiceSount()) voiceBox->AddNotice(unitID, line);
  Managers::Sound().PlaySoundVoiceUI(line, unit->prefabName);
  Touch();
}
void ResourceProfileUI::PlayMainDialgoue() {
  static constexpr GameVoiceType lines[] = {GameVoiceType::uDialogMain_03, GameVoiceType::uDialogMain_02,
                                            GameVoiceType::uDialogMain_01};
  auto unit = DataManager::GetUnitInfo(unitID);
  if (!unit) return;
  auto [celebration, bought] = ZKUserInfo::IsCelebrationVoiceMode(unitID);
  // The celebration's own text and sound need both values; if either is missing, one of the three
  // usual lines is drawn at random.
  if (!celebration || !bought)
    return PlayDialogue(DataManager::GetVoiceTypeBySpecialMode(lines[Random::Range(0, 3)], *unit, spmode_));
  if (voiceBox && Managers::Sound().CheckPlayUiVoiceSount()) voiceBox->AddNotice(celebration->desc);
  Managers::Sound().PlaySoundVoiceEtc(celebration->filename, unit->prefabName);
  Touch();
}

// The badge -------------------------------------------------------------------------------------

void ResourceSmallProfileUI::Init(int picture, int border) {
  unitID_ = picture;
  // Turns both ids into item types for the other Init. A border below 1 is passed on as it is, and
  // SetBorder takes that to mean none.
  Init(Extension::ToID(Defines::ProfileType::ProfileImage, picture),
       border < 1 ? border : Extension::ToID(Defines::ProfileType::ProfileBoarder, border));
}
void ResourceSmallProfileUI::Init(std::int64_t pictureItem, std::int64_t borderItem) {
  unitItemtype_ = pictureItem;
  borderItemtype_ = borderItem;
  UpdateImg();
}
int ResourceSmallProfileUI::GetUnitID() const {
  if (unitID_ > 0) return unitID_;
  return unitItemtype_ < 1 ? -1 : ExtendedHelper::GetItemType2ID(unitItemtype_);
}
void ResourceSmallProfileUI::UpdateImg() {
  profileUnit->Init(unitItemtype_);
  // Hidden first, so that a badge without a valid border doesn't keep the one from before.
  if (profileBorder_) profileBorder_->node().SetActive(false);
  Run(SetBorder());
}
Task<> ResourceSmallProfileUI::SetBorder() {
  bool valid = borderItemtype_ >= 1 && ExtendedHelper::GetItemType3ID(borderItemtype_) >= 1;
  if (!profileUnit || !valid) co_return;
  if (!profileBorder_) {
    auto made = co_await Managers::Resource().Instantiate("common", "borderImage", &profileUnit->node());
    if (!made) co_return;
    if (profileBorder_) made->Destroy();  // another wish was faster
    else profileBorder_ = made->Get<ResourceIconUI>();
  }
  // With a division of 10 the anchors run from -0.1 to 1.1, which makes the border 1.2 times as
  // wide and as high as the picture.
  float over = 1 / sizeDeltaDivision;        // of the picture, whatever size that gets
  profileBorder_->node().GetOrAdd<RectTransform>().Stretch().SetAnchors({-over, -over}, {1 + over, 1 + over});
  // Reads the member after the wait, so when two calls overlap, both end up with the latest
  // border.
  profileBorder_->Init(borderItemtype_);
  profileBorder_->node().SetActive(true);
  profileBorder_->SetOffRaycastTarget();
}

// Decorating figures ----------------------------------------------------------------------------

bool SpineAniUI::SetAnimation(const std::string& name, bool loop, std::function<void()> onEnd) {
  // False means that the figure or the animation is missing or didn't start; SetEntry and SetTouch
  // then go on to the idle one themselves.
  auto* figure = node().Get<Figure>();
  return figure && figure->Has(name) && figure->Play(name, loop, 1, std::move(onEnd));
}
void SpineAniUI::SetEntry() {
  // entryAniComplete fires at the end of the entry animation; if that can't be played, the idle
  // loop starts without the event.
  bool enters = SetAnimation(entryAniString, false, [this] {
    entryAniComplete.Fire();
    SetAnimation(idleString, true);
  });
  if (!enters) SetAnimation(idleString, true);
}
void SpineAniUI::SetTouch(std::function<void()> onEnd) {
  auto done = [this, onEnd] {
    if (onEnd) onEnd();
    SetAnimation(idleString, true);
  };
  // Without a touch animation done runs right away, so the caller's onEnd is called in that case,
  // too.
  if (!SetAnimation(touchString, false, done)) done();
}
Task<> SpineAniUI::Load(std::string bundle, std::string asset, bool flipx) {
  auto data = co_await Managers::Resource().LoadAsync<FigureData>(bundle, asset + ".asset");
  auto& figure = node().GetOrAdd<Figure>();
  figure.SetData(data);
  figure.left = flipx;
  figure.Play("idle", true);
}
