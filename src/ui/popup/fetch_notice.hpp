#pragma once
// Seen while something that the player asked for is still being downloaded. He may leave it for later.
#include "core/patch/patcher.hpp"
#include "ui/text/zw_tmpro.hpp"

class FetchNotice final : public Component {
 public:
  Link<Node> box{this, "box"};
  Link<ZWTMPro> progressText{this, "progressText"};
  Link<Button> laterBtn{this, "laterBtn"};

  // Ends when a bundle is on this device with all that it needs: at once for most. False: not now, as the player says
  // or the network does, or because it isn't wanted any more.
  static Task<bool> Fetch(Handle<FetchNotice> notice, std::string bundle, std::function<bool()> wanted);

 private:
  void Awake() override;
  void OnEnable() override;
  void Update() override;
  Task<> Show(const ZKPatcher::Missing& missing, const std::function<bool()>& wanted);

  std::vector<const ZKPatcher::Missing*> fetched_;
  double since_ = 0;
  int left_ = 0;  // how often the player has left it for later
};
