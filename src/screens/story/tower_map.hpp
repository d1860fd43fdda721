#pragma once
// The stages of a chapter along a path that winds up a tower. The map knows them by their place in the chapter, from 0.
#include "engine/audio/clip.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/scroll.hpp"

// Ahead, to be played, done, to be played with a higher level.
enum class EMISSION_MAP_PATH_POINT_TYPE { CLOSE, OPEN, CLEAR, LIMIT };

class MissionMapPathPoint final : public Component {  // a dot of the path, or a stage
 public:
  Link<Image> sprite{this, "sprite"};
  Setting<Ref<Sprite>> off{this, "off"}, on{this, "on"};     // of a dot: unlit, lit
  Link<Image> story{this, "story", Optional};
  Setting<Ref<Sprite>> storyWait{this, "storyWait"}, storyContact{this, "storyContact"}, storyClear{this, "storyClear"},
      storyLimit{this, "storyLimit"};
  Setting<Ref<AudioClip>> sfx_point{this, "sfx_point"};      // for each stage that is shown as done

  int StroyIndex = -1;                       // -1: a dot
  EMISSION_MAP_PATH_POINT_TYPE state{};
  void ShowDot(bool lit);
  void ShowStage(int index, EMISSION_MAP_PATH_POINT_TYPE as);
};

class MissionMapPath final : public Component {  // a part of the tower
 public:
  Link<MissionMapPathPoint> pointOrigin{this, "pointOrigin"};

  // Numbers count along the path of all parts; `start` is this one's first.
  void Init(int start, int maxStage, int current);
  // Draws the way, one stage in each frame.
  Task<> PlayAnimation(int start, int maxStage, int end, std::function<void(int)> onPass, bool levelLimit,
                       CancelToken cancel);
  MissionMapPathPoint* GetStory(int index) const;
  int GetMaxStoryIndex() const;
  int Length() const { return int(points_.size()); }

 private:
  void MakePoints();
  std::vector<Handle<MissionMapPathPoint>> points_;
  int spacing_ = 0;                          // from stage to stage
};

class MissionMapUI final : public Component {
 public:
  Link<MissionMapPath> originTower{this, "originTower"};
  Link<Node> topTower{this, "topTower"};     // the roof, while there is but one part
  Link<ScrollView> sr{this, "sr"};
  Link<Image> landscape{this, "landscape"};
  Setting<std::vector<Ref<Sprite>>> landscapes{this, "landscapes"};  // of chapters 1, 2, ..., then from the first again

  void Init(int chapter, int maxStage, bool levelLimit);
  void MoveMap(int floor);                   // shows all stages before it as done

 private:
  void Update() override;                    // keeps the current stage in view
  Task<> Move();
  MissionMapPathPoint* Current() const;

  std::vector<Handle<MissionMapPath>> towers_;
  int current_ = 0, next_ = 0, maxStage_ = 0;
  bool levelLimit_ = false;
  CancelSource moves_;
  bool moving_ = false;
};
