#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/test_ai.hpp"

void TestAI::Init(const AIData& data, int teamIndex) { NotBuiltYet(); }
void TestAI::Play() { NotBuiltYet(); }
void TestAI::Stop() { NotBuiltYet(); }
void TestAI::SetTarget(const Node& target) { NotBuiltYet(); }
void TestAI::SetDetectPosition(const Node& target) { NotBuiltYet(); }
void TestAI::Start() { NotBuiltYet(); }
void TestAI::Think() { NotBuiltYet(); }
void TestAI::NextStep() { NotBuiltYet(); }
