#pragma once
// The first scene: splash and logos, then how the service stands, terms and updates.
#include "net/auth/terms.hpp"
#include "scenes/boot/movie_work.hpp"
#include "scenes/boot/notices.hpp"

class StartSceneInit final : public Component {
 public:
  Link<MovieWork> splash{this, "splash"};
  Link<Image> splashBack{this, "splashBack"};
  Link<CanvasGroup> intro1backcg{this, "intro1backcg"};    // behind the logos
  Link<CanvasGroup> intro1cg{this, "intro1cg"};            // the first logo
  Link<CanvasGroup> intro1_2cg{this, "intro1_2cg"};        // what goes with it
  Link<Label> connectingText{this, "connectingText"};      // while the service hasn't answered
  Link<TermsUI> termUI{this, "termUI"};
  Link<Node> noticeBackObj{this, "noticeBackObj"};
  Link<UpdateNoticeUI> updateNoticeUI{this, "updateNoticeUI"};
  Link<Node> closeNoticeUI{this, "closeNoticeUI", Optional};
  Setting<float> fadeInDuration{this, "fadeInDuration", 2};
  Setting<float> viewDuration{this, "viewDuration", 2};
  Setting<float> fadeOutDuration{this, "fadeOutDuration", 1};
  Setting<Defines::AreaGroupType> area{this, "area", Defines::AreaGroupType::Asia};
  Setting<std::string> baseUrl{this, "baseUrl"};

 private:
  void Awake() override;
  void Start() override;
  Task<> Intro();
  Task<> Logos();
  Task<> AskService();        // until it has answered, or the player goes on without
  Task<> Terms();
  Task<> ShowTerms(bool onlyPush);
};
