/*
 * Works out the amounts of damage and heal settings, fixed in the graph or looked up in the skill,
 * and makes a node refresh its particle before handing itself out.
 */
#include "battle/graph/info_nodes.hpp"

float GetDamageInfoNode::GetDamage() const {
  return isFixedValue ? damageRate : SkillRate(effectArg, ESKILL_EFFECT_TYPE::DAMAGE);
}
float GetHealInfoNode::GetHealValue() const {
  return isFixedValue ? buffValue : SkillRate(effectArg, ESKILL_EFFECT_TYPE::HEAL);
}

// Pull keeps the answer in the port, so whoever receives this node can read damageParticle without
// asking the graph again.
GraphValue GetDamageInfoNode::GetValue() { Pull(damageParticle); return InfoNode::GetValue(); }
GraphValue GetHealInfoNode::GetValue() { Pull(healParticle); return InfoNode::GetValue(); }
GraphValue GetUtilityInfoNode::GetValue() { Pull(damageParticle); return InfoNode::GetValue(); }

static const RegisteredNode<GetDamageInfoNode> damage("GetDamageInfoNode");
static const RegisteredNode<GetHealInfoNode> heal("GetHealInfoNode");
static const RegisteredNode<GetParticleInfoNode> particle("GetParticleInfoNode");
static const RegisteredNode<GetUtilityInfoNode> utility("GetUtilityInfoNode");
