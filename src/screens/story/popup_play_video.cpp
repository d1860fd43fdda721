// A movie of the story, seen once more.
#include "core/sound_manager.hpp"
#include "engine/audio/movie.hpp"
#include "model/popups/common.hpp"
#include "ui/extension/movies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

// Movies lie with the stage that they were made for; a few are shown in others, too.
std::string FolderOf(const PBVideo& video) {
  // The name of the video alone decides, and a match overrides the given path. The file keeps its
  // own name: ch8_9_end_hs is played from stage/8-9/ch8_9_end_hs.mp4, while promise_hs with the
  // path 1-3 is played from stage/1-3/promise_hs.mp4.
  constexpr std::pair<const char*, const char*> elsewhere[] = {
      {"0-3-2_hs", "Bossdungeon01"},
      {"0-B-1_hs", "Bossdungeon01"},
      {"1-10ending1920_hs", "1-10"},
      {"ch8_9_end_hs", "8-9"}};
  for (auto [name, folder] : elsewhere) if (video.videoName == name) return folder;
  return video.path;
}

class PopupPlayVideo final : public PopupOf<PBVideo> {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<Node> videoParent{this, "videoParent"};
  Link<MoviePlayer> currentMediaPlayer{this, "currentMediaPlayer"};
  Link<ZWTMPro> titleText{this, "titleText"};

 private:
  void Start() override {
    // Taken before the movie starts and held until OnDestroy, so it covers every way in which the
    // popup can go.
    quiet_.emplace();
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    titleText->SetStringID(arg->titleString);
    // Subscribed before PlayMovie, so that no end of the movie is missed. It leaves by the same
    // way as the back button, after hiding the picture.
    currentMediaPlayer->Finished.Subscribe(this, [this] {
      videoParent->SetActive(false);
      PressBackButton();
    });
    videoParent->SetActive(true);
    ExtendedHelper::PlayMovie(*currentMediaPlayer, fmt::format("stage/{}/{}.mp4", FolderOf(*arg), arg->videoName.str()));
  }
  void OnDestroy() override { quiet_.reset(); }
  std::optional<MutedMusic> quiet_;
};

const RegisteredPopup<PopupPlayVideo> registered("PopupPlayVideo", {.example = Examples::Of<PBVideo>([](auto& arg) {
  arg.path = "1-3";
  arg.videoName = "promise_hs";
  arg.titleString = 937109;
})});

}  // namespace
