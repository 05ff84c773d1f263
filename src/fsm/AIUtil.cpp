/*
 * Chooses the name of an animation clip from a figure's velocity. GetAnimatorName has GetDirection
 * find the nearest of eight directions, then looks up the walking or attacking clip for it. Only x
 * and y count; z is dropped.
 */
#include "fsm/AIUtil.h"

#include "util/Hotfix.h"

namespace KorvGame {
namespace {

// Of directions equally near, the later one counts.
constexpr std::pair<Vec3, DirectionType> kDirections[] = {
    {DirectionDefine::forward, DirectionType::forward},
    {DirectionDefine::back, DirectionType::back},
    {DirectionDefine::left, DirectionType::left},
    {DirectionDefine::right, DirectionType::right},
    {DirectionDefine::leftForward, DirectionType::leftForward},
    {DirectionDefine::leftBack, DirectionType::leftback},
    {DirectionDefine::rightForward, DirectionType::rightForward},
    {DirectionDefine::rightBack, DirectionType::rightback},
};

struct Clips {
  // References to AIUtil's static strings, so GetAnimatorName can hand one out by reference.
  const std::string &walk, &attack;
};
const Clips& ClipsOf(DirectionType direction) {  // by number
  using A = AIUtil;
  // Must keep the order of DirectionType, which starts with left at 1: forward is 3 and finds
  // clips[2]. None would fall before the table, but GetDirection never returns it.
  static const Clips clips[] = {
      {A::Left, A::AttackLeft},
      {A::Right, A::AttackRight},
      {A::Forward, A::AttackForward},
      {A::Back, A::AttackBack},
      {A::LeftForward, A::AttackLeftForward},
      {A::LeftBack, A::AttackLeftBack},
      {A::RightForward, A::AttackRightForward},
      {A::RightBack, A::AttackRightBack},
  };
  return clips[int(direction) - 1];
}

}  // namespace

Vec3 AIUtil::GetXYComponent(Vec3 velocity) {
  HOTFIX(velocity);
  return {velocity.x, velocity.y, 0};
}

DirectionType AIUtil::GetDirection(Vec3 velocity) {
  HOTFIX(velocity);
  const Vec3 v = GetXYComponent(velocity);
  DirectionType nearest = DirectionType::forward;
  float most = -INFINITY;
  // For (3, 1), right gives 3 * 1.414 = 4.24 and rightForward 3 + 1 = 4, so right wins.
  for (const auto& [direction, type] : kDirections)
    if (const float dot = v.x * direction.x + v.y * direction.y; dot >= most) most = dot, nearest = type;
  return nearest;
}

const std::string& AIUtil::GetAnimatorName(Vec3 velocity, int state) {
  HOTFIX(velocity, state);
  const Clips& clips = ClipsOf(GetDirection(velocity));
  return state == 1 ? clips.walk : clips.attack;
}

}  // namespace KorvGame
