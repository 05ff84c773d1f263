#pragma once
// Walking figures have a clip for each of eight directions of the map.

#include <array>
#include <string>

#include "engine/Math.h"

namespace KorvGame {

enum class DirectionType {
  None = 0,
  left = 1,
  right = 2,
  forward = 3,
  back = 4,
  leftForward = 5,
  leftback = 6,
  rightForward = 7,
  rightback = 8,
  Count = 9
};

struct DefaultConstantsValue {
  static constexpr float sqr2 = 1.41421354f;
  static constexpr float tenThousand = 10000;  // rates and bonuses are kept in ten-thousandths
  // Where a task leads: above, a position of the main window; up to here, a kind of building.
  static constexpr int taskBorder = 100;
};

// All of one length, so that the largest dot product tells the nearest.
struct DirectionDefine {
  static constexpr float s = DefaultConstantsValue::sqr2;
  static constexpr Vec3 forward{0, s}, back{0, -s}, left{-s, 0}, right{s, 0};
  static constexpr Vec3 leftForward{-1, 1}, rightForward{1, 1}, leftBack{-1, -1}, rightBack{1, -1};
};

struct SinCosPair {
  float SinVal, CosVal;
};

class AIUtil {
 public:
  static constexpr float kHalf = 0.70710677f;  // the square root of one half
  static constexpr float Sin0 = 0, Sin45 = kHalf, Sin90 = 1, Sin135 = kHalf, Sin180 = 0, Sin225 = -kHalf, Sin270 = -1,
                         Sin315 = -kHalf;
  static constexpr float Cos0 = 1, Cos45 = kHalf, Cos90 = 0, Cos135 = -kHalf, Cos180 = -1, Cos225 = -kHalf, Cos270 = 0,
                         Cos315 = kHalf;
  static constexpr std::array<SinCosPair, 8> SinCosPairs{{{Sin0, Cos0},
                                                          {Sin45, Cos45},
                                                          {Sin90, Cos90},
                                                          {Sin135, Cos135},
                                                          {Sin180, Cos180},
                                                          {Sin225, Cos225},
                                                          {Sin270, Cos270},
                                                          {Sin315, Cos315}}};

  static inline const std::string Left = "walkleft", Right = "walkright", Forward = "walkforward", Back = "walkback",
                                  LeftForward = "walkleftforward", LeftBack = "walkleftback",
                                  RightForward = "walkrightforward", RightBack = "walkrightback";
  static inline const std::string AttackLeft = "attackleft", AttackRight = "attackright",
                                  AttackForward = "attackforward", AttackBack = "attackback",
                                  AttackLeftForward = "attackleftforward", AttackLeftBack = "attackleftback",
                                  AttackRightForward = "attackrightforward", AttackRightBack = "attackrightback";

  static Vec3 GetXYComponent(Vec3 velocity);
  static DirectionType GetDirection(Vec3 velocity);  // the nearest one; rightback when it stands still
  // state 1 walks, every other attacks.
  static const std::string& GetAnimatorName(Vec3 velocity, int state);
};

}  // namespace KorvGame
