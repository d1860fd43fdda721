// The training field, from signing in on.
#include "../world.hpp"
#include "engine/world/figure.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/afk_training_scene.hpp"

TEST(TrainingField, ThePartyOfANewGuestStandsThere) {
  World world;
  world.application->Boot();
  Start(EnterAsGuest());
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  EXPECT_TRUE(Happens([] { return Scene::FindAll<Figure>().size() >= 5; }));
}
