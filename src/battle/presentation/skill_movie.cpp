#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/presentation/skill_movie.hpp"

void SkillMovie::PlayVideo(const std::string& path) { NotBuiltYet(); }
void SkillMovie::StopAndEndMovie() { NotBuiltYet(); }
void SkillMovie::EndMovie() { NotBuiltYet(); }
bool SkillMovie::IsPlaying() const { NotBuiltYet(); }
void SkillMovie::ActiveFalse() { NotBuiltYet(); }
void SkillMovie::PlayMovie() { NotBuiltYet(); }
void SkillMovie::Start() { NotBuiltYet(); }
void SkillMovie::Update() { NotBuiltYet(); }
