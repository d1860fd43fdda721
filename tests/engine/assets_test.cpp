/*
 * Writes two small bundles for each test, one with an atlas and its picture, one with a prefab
 * that refers to it, and loads from them by name and type. The tests cover what a load refuses,
 * how long assets live, damaged files and pictures, and sprites whose atlas arrives later. In text
 * and JSON alike a reference reads "bundle:name".
 */
#include <SDL_image.h>
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"
#include "engine/assets/sprite.hpp"
#include "engine/engine.hpp"

using namespace engine;

namespace {

// Fields names the JSON members for reading, which is all a Shared type needs here to be loaded as
// an asset.
struct Palette : Shared {
  Color white;
  std::vector<int> options;
  template <class V>
  void Fields(V& v) {
    v("white", white);
    v("options", options);
  }
};
struct Face : Component {
  Setting<Ref<Sprite>> sprite{this, "sprite"};
  Setting<Ref<Palette>> palette{this, "palette"};
};
// Makes the name "Face" known, so that the prefab's component entry can be turned into this type.
const Registered<Face> face("Face");

class Assets : public testing::Test {
 protected:
  Assets() {
    Picture sheet(8, 4);
    // Gives each byte a value that follows from its position, so a test can tell whether pixels
    // are still where they belong.
    for (std::size_t i = 0; i < sheet.Pixels().size(); ++i) sheet.Pixels()[i] = std::uint8_t(i * 7);
    // "box" ends exactly at the right edge of the 8 by 4 sheet (4 + 4 = 8), while "bad" would
    // reach 6 + 4 = 10. The atlas file is named after its bundle, with ^ in place of the slash.
    WriteBundle(
        folder / "art", "ui/art",
        {
            {"ui^art^sa.spriteatlas",
             R"({"sprites": {"box": {"picture": "sheet.png", "area": [4, 1, 4, 2], "border": [1, 1, 1, 1]}, "bad": {"picture": "sheet.png", "area": [6, 0, 4, 2]}}})"},
            {"sheet.png", EncodePng(sheet)},
        });
    WriteBundle(
        folder / "screen", "ui/screen",
        {
            {"face.prefab",
             R"({"name": "face", "components": [{"type": "Face", "sprite": "ui/art:box", "palette": "ui/screen:palette.asset"}]})"},
            {"palette.asset", R"({"white": [1, 0.5, 1], "options": [3, 4]})"},
            {"broken.prefab", "{"},
        });
  }
  ~Assets() { fs::remove_all(folder); }

  fs::path folder = fs::temp_directory_path() / Random::NewGuid();
};

}  // namespace

TEST_F(Assets, AreReadByExactNameAndKind) {
  auto bundle = Bundle::Open(folder / "screen");
  ASSERT_TRUE(bundle);
  EXPECT_EQ(bundle->Name(), "ui/screen");
  auto palette = bundle->Load<Palette>("palette.asset");
  ASSERT_TRUE(palette);
  EXPECT_EQ(palette->options, (std::vector{3, 4}));
  EXPECT_EQ(palette->white.g, 0.5f);
  EXPECT_EQ(bundle->Load<TextAsset>("broken.prefab")->text, "{");
  // The same file was just loaded as text; it is the kind asked for that decides whether the
  // content has to make sense.
  EXPECT_FALSE(bundle->Load<Template>("broken.prefab"));
  EXPECT_FALSE(bundle->Load<SpriteAtlas>("palette.asset"));
  EXPECT_FALSE(bundle->Load<Palette>("Palette.asset"));
  EXPECT_FALSE(Bundle::Open(folder / "none"));
}

TEST_F(Assets, LiveAsLongAsSomebodyHoldsThem) {
  auto bundle = Bundle::Open(folder / "screen");
  auto held = bundle->Load<Palette>("palette.asset");
  // A bare pointer holds nothing. The next load still gives the same object, since unused assets
  // stay until ReleaseUnused; after that the pointer must not be followed.
  auto* let = bundle->Load<TextAsset>("broken.prefab").get();
  EXPECT_EQ(bundle->Load<TextAsset>("broken.prefab").get(), let);
  Bundle::ReleaseUnused();
  EXPECT_EQ(bundle->Load<Palette>("palette.asset"), held);
  bundle->Close();
  // Closing ends loading and finding, but an asset that somebody holds remains whole.
  EXPECT_EQ(held->options.size(), 2u);
  EXPECT_FALSE(bundle->Load<Palette>("palette.asset"));
  EXPECT_FALSE(Bundle::Find("ui/screen"));
}

TEST_F(Assets, DamagedFilesGiveNone) {
  auto content = *ReadFile(folder / "screen");
  auto damaged = content;
  // Changes one byte beyond the name. The bundle still opens and its other files load; only this
  // one is refused.
  damaged[content.find("face.prefab") + 30] ^= 0x55;
  WriteFile(folder / "damaged", damaged);
  WriteFile(folder / "half", content.substr(0, content.size() / 2));
  EXPECT_FALSE(Bundle::Open(folder / "half"));
  auto bundle = Bundle::Open(folder / "damaged");
  ASSERT_TRUE(bundle && bundle->Load<TextAsset>("palette.asset"));
  EXPECT_FALSE(bundle->Load<TextAsset>("face.prefab"));
}

TEST_F(Assets, PicturesAreLookedAtBeforeTheyTakeRoom) {
  // Larger than either picture needs; the bytes after the picture must not disturb decoding.
  std::string file(4096, '\0');
  auto* surface = SDL_CreateRGBSurfaceWithFormat(0, 5, 3, 32, SDL_PIXELFORMAT_RGBA32);
  auto write = [&](auto save) {
    auto* memory = SDL_RWFromMem(file.data(), int(file.size()));
    save(memory);
    SDL_RWclose(memory);
  };
  write([&](auto* to) { IMG_SaveJPG_RW(surface, to, 0, 90); });
  ASSERT_TRUE(Picture::Decode(file));
  EXPECT_EQ(Picture::Decode(file)->width, 5);
  // FF C0 starts a JPEG's frame header, and seven bytes on is the high byte of the width: 0x7F05
  // is 127 * 256 + 5 = 32517.
  file[file.find("\xff\xc0") + 7] = '\x7f';      // 32517 wide
  EXPECT_FALSE(Picture::Decode(file));
  write([&](auto* to) { SDL_SaveBMP_RW(surface, to, 0); });  // other kinds don't come, and could hold anything
  EXPECT_FALSE(Picture::Decode(file));
  SDL_FreeSurface(surface);
}

TEST_F(Assets, SpritesGetTheirPictureWhenTheirAtlasComes) {
  AtlasAnswer answer;
  // Must be in place before the prefab is loaded and created, for that is when the atlas is asked
  // for. The answer is kept, so the test decides when it arrives.
  auto subscription = AtlasWanted().Subscribe([&](const std::string& tag, AtlasAnswer to) {
    EXPECT_EQ(tag, "ui^art^sa");
    answer = to;
  });
  auto screen = Bundle::Open(folder / "screen");
  auto& node = screen->Load<Template>("face.prefab")->Create();
  auto* shown = node.Get<Face>();
  EXPECT_EQ(shown->palette.value->options.size(), 2u);
  auto sprite = shown->sprite.value;
  ASSERT_TRUE(sprite && answer);
  // Until then the sprite exists and has its name, but no picture.
  EXPECT_FALSE(sprite->picture);
  EXPECT_EQ(sprite->name, "box");

  auto art = Bundle::Open(folder / "art");
  auto atlas = art->Load<SpriteAtlas>("ui^art^sa.spriteatlas");
  ASSERT_TRUE(atlas);
  // An area outside the sheet costs only that sprite, not the atlas.
  EXPECT_FALSE(atlas->Find("bad"));
  answer(atlas);
  ASSERT_TRUE(sprite->picture);
  EXPECT_EQ(sprite->x, 4);
  EXPECT_EQ(sprite->left, 1);
  // Looks once at the picture as it came and once after Repack. Byte 38 is the third of pixel 9,
  // in the second row; 38 * 7 = 266 is 10 in a byte.
  for (int turn = 0; turn < 2; ++turn, sprite->picture->Repack())
    EXPECT_EQ(sprite->picture->Pixels()[4 * 9 + 2], std::uint8_t((4 * 9 + 2) * 7));
  EXPECT_TRUE(LateSprite("ui/art", "box")->picture);  // from now on at once

  Json written;
  WriteValue(written, sprite);
  // Written as the same reference the prefab was read from, not as content.
  EXPECT_EQ(written, "ui/art:box");
  WriteValue(written, shown->palette.value);
  EXPECT_EQ(written, "ui/screen:palette.asset");
}

TEST_F(Assets, ScenesComeFromOpenBundlesAndFromWhatIsBuiltIn) {
  WriteBundle(folder / "resources", "resources",
              {{"Start.scene", R"([{"name": "a"}, {"name": "b"}])"}, {"version", "1.2"}});
  Resources::Open(folder / "resources");
  EXPECT_EQ(Resources::Load<TextAsset>("version")->text, "1.2");
  auto load = []() -> Task<> { co_await Scene::Load("Start"); };
  Start(load());
  // The change of scene takes place between frames, so it needs the loop to turn.
  Loop::Frames(2, 0.01);
  EXPECT_EQ(Scene::Active().name, "Start");
  EXPECT_TRUE(Scene::FindNode("b"));
}
