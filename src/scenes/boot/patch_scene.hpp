#pragma once
// The second scene: brings the content up to date, and reads what the whole game needs of it.
#include "engine/audio/clip.hpp"
#include "scenes/boot/maintenance.hpp"
#include "scenes/boot/movie_work.hpp"
#include "scenes/boot/notices.hpp"

class ResourceDownloadSceneInit final : public Component {
 public:
  Link<MovieWork> introMovie{this, "introMovie"};
  Link<Node> downlaodObj{this, "downlaodObj"};
  Link<Label> downloadNotice{this, "downloadNotice"};
  Link<RectTransform> downloadBarPercent{this, "downloadBarPercent"};
  Link<Label> downloadBarPer{this, "downloadBarPer"};
  Link<Label> downloadProgressText{this, "downloadProgressText"};
  Link<PopupMaintenanceBox> maintenanceBox{this, "maintenanceBox"};
  Link<PopupAppUpdateBox> appUpdateBox{this, "appUpdateBox"};
  Link<PopupOptionalDownload> optionalDownloadBox{this, "optionalDownloadBox"};
  Link<Image> loadingImage{this, "loadingImage", Optional};
  Link<Label> loadingText{this, "loadingText"};
  Setting<Ref<AudioClip>> audioClip{this, "audioClip"};

 private:
  void Start() override;
  Task<> Prepare();                               // until it is done or the player quits
  Task<> Leave(std::string next);
  Task<> AwaitService();  // after a failure: it may have moved, be looked after, or want a newer client
  Task<> Patch();
  Task<> Download();
  void ShowProgress(std::uint64_t done, std::uint64_t all);
  void SampleSpeed();
  Task<> LoadTables();
  void SetBar(float width);

  float width_ = 270;
  std::uint64_t sampled_ = 0, done_ = 0;
  std::vector<std::uint64_t> samples_;            // bytes of the last seconds
};
