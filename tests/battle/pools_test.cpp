/*
 * Checks that units and effects are handed out, given back and used again, with the data of the
 * sample world. The fixture prepares and registers the pools before a test and empties them after
 * it. Creation is a coroutine, so a helper runs frames until its result arrives. Units are pushed
 * and popped by hand, while effects return without a push, which shows in the list of those still
 * out.
 */
#include <gtest/gtest.h>

#include "battle/presentation/particle.hpp"
#include "battle/presentation/unit_render.hpp"
#include "fight.hpp"

namespace {

struct SamplePools : testing::Test {
  PoolManager pools;
  SamplePools() {
    LoadSampleWorld();
    pools.Init();
    Managers::Set<BattlePools>(&pools);
  }
  // The pools are emptied and a last frame runs while they are still registered. The pointer is
  // cleared before the member it points to dies.
  ~SamplePools() override {
    pools.ClearParticlePool();
    pools.Clear();
    Loop::Frame(0);
    Managers::Set<BattlePools>(nullptr);
  }
  template <class T>
  static T* Wait(Task<T*> task) {
    T* result = nullptr;
    // The lambda captures nothing: a coroutine keeps its parameters in its own frame, but captures
    // would die with the temporary lambda.
    Start([](Task<T*> task, T*& result) -> Task<> { result = co_await std::move(task); }(std::move(task), result));
    for (int i = 0; i < 100 && !result; ++i) Loop::Frame(0.02);
    return result;
  }
};

TEST_F(SamplePools, UnitsComeBackAndGoOutAgain) {
  auto row = DataManager::GetUnitInfo(104);
  EXPECT_FALSE(pools.PopUnit(*row));
  auto* unit = Wait(pools.CreateUnitPool(row));
  ASSERT_TRUE(unit);
  for (int round = 0; round < 3; ++round) {
    // Counted in every round, since a reused unit must not gather a second renderer.
    int pictures = 0;
    for (auto& part : unit->node().Components()) pictures += dynamic_cast<IUnitRender*>(part.get()) != nullptr;
    EXPECT_EQ(pictures, 1);
    unit->unitInfoScript = row;
    pools.PushUnit(*unit);
    EXPECT_EQ(pools.GetUnitPoolSize(), 1);
    EXPECT_FALSE(unit->node().Active());
    EXPECT_EQ(pools.PopUnit(*row), unit);
    EXPECT_FALSE(unit->node().Active());     // until it has its place
    unit->node().SetActive(true);
  }
}

TEST_F(SamplePools, EffectsGoBackWhenTheyHavePlayedOrAreHidden) {
  auto& out = ZRParticle::particleList();
  auto* blast = Wait(pools.CreateParticle("particle/battle", "blast"));
  ASSERT_TRUE(blast);
  blast->Init(true);
  EXPECT_EQ(out.size(), 1u);
  for (int i = 0; i < 100; ++i) Loop::Frame(0.02);
  EXPECT_TRUE(out.empty());
  EXPECT_FALSE(blast->node().Active());

  auto* next = pools.PopParticle("particle/battle", "blast");
  ASSERT_TRUE(next);
  EXPECT_NE(next, blast);                    // the one that rested longest
  next->Init(false);
  next->node().SetActive(false);             // by somebody else
  Loop::Frame(0.02);
  EXPECT_TRUE(out.empty());

  next = pools.PopParticle("particle/battle", "blast");
  next->durationTime = 1.f;
  next->delay = 0.5f;
  next->Init(false);
  // 70 frames make 1.4 s, beyond the duration of 1 s but short of the 1.5 s with the delay. Ten
  // more make 1.6 s.
  for (int i = 0; i < 70; ++i) Loop::Frame(0.02);
  EXPECT_EQ(out.size(), 1u);                 // its time began when it was shown
  for (int i = 0; i < 10; ++i) Loop::Frame(0.02);
  EXPECT_TRUE(out.empty());
}

}  // namespace
