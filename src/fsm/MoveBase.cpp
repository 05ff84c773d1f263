/*
 * Walks pooled figures along a list of points, one step for each call of Updated. Take fetches a
 * figure and stops the walkers left on it, Initialize sets it on the first point, and GoOn
 * prepares each stretch, along which UpdatePos moves it until IsArriveDestination holds. At the
 * last point the base walker gives the figure back to the pool, while Patrol turns round; Nav adds
 * a fade-in. Nodes needs at least two points before Initialize, or the walker stays disabled.
 */
#include "fsm/MoveBase.h"

#include "assets/PoolMgr.h"
#include "fsm/AIUtil.h"
#include "util/BaseCalls.h"
#include "util/BaseUtil.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

using ObjectPool::PoolMgr;

namespace {
// The same as the starting value of mRatio in the header; change both together, or ResetSpeed
// leads to another pace than a new walker has.
constexpr float kSpeed = 0.015f;
constexpr int kFadeFrames = 49;
}  // namespace

KORV_BASE_CALL(MoveBase, Initialize)
KORV_BASE_CALL(MoveBase, OnGetRatio)
KORV_BASE_CALL(MoveBase, ResetBaseData)
KORV_BASE_CALL(MoveBase, Updated)

MoveBase::Points MoveBase::Way(std::vector<Vec3> points) {
  HOTFIX(points);
  return std::make_shared<std::vector<Vec3>>(std::move(points));
}
const Vec3& MoveBase::From() const {
  HOTFIX(this);
  return (*Nodes)[mCurPointCount];
}
const Vec3& MoveBase::To() const {
  HOTFIX(this);
  return (*Nodes)[mNextPointCount];
}

SceneObject* MoveBase::Take(SceneObject* model, SceneObject* root) {
  HOTFIX(model, root);
  SceneObject* figure = root ? PoolMgr::Instance()->InitPool(model, PoolType::Entity) : nullptr;
  if (!figure) return nullptr;
  ComUtil::AttachIdentity(root, figure);
  // The last one who had it may have walked elsewhere, or have left before he was wholly there.
  for (Component* component : figure->Components())
    if (auto* walker = dynamic_cast<MoveBase*>(component)) walker->SetEnabled(false);
  if (auto* picture = figure->Get<ScenePicture>()) picture->SetAlpha(1);
  return figure;
}

void MoveBase::Initialize() {
  HOTFIX(this);
  ResetBaseData();
  // Holds through each early return below, so a figure that lacks something is not left enabled.
  SetEnabled(false);
  mAnimator = Object()->Get<ModelAnimator>();
  if (!mAnimator) return Debuger::LogError("MoveBase Initialize() Animator Is Null {0}", Object()->Name());
  auto* picture = Object()->Get<ScenePicture>();
  if (!picture) return Debuger::LogError("MoveBase Initialize() SpriteRenderer Is Null {0}", Object()->Name());
  picture->SetSortingOrder(mSortingOrder);
  if (!Nodes || Nodes->size() < 2)
    return Debuger::LogError("MoveBase Initialize() Node Count Less Than 2 {0}", Object()->Name());
  // Must come before the figure is placed and GoOn measures the stretch, as both use the points
  // with their final depth.
  UpdatePointsZPos();
  Object()->SetPosition(Nodes->front());
  if (!GoOn(0, 1)) Debuger::LogError("index 0 to 1 path length is 0!");
  SetEnabled(true);
}

void MoveBase::ResetBaseData() {
  HOTFIX(this);
  mProportion = 0;
  mCurPointCount = 0;
  mNextPointCount = 1;
  mTranslateCount = 0;
}

float MoveBase::OnGetRatio() const {
  HOTFIX(this);
  return mRatio;
}
void MoveBase::ResetSpeed() {
  HOTFIX(this);
  mRatio = kSpeed;
}
void MoveBase::SetSortingOrder(int order) {
  HOTFIX(this, order);
  mSortingOrder = order;
}

void MoveBase::UpdatePointsZPos() {
  HOTFIX(this);
  // Writes into the list itself, so whoever shares Nodes sees the change.
  for (Vec3& point : *Nodes) point = BaseUtil::SyncHeight(point);
}

bool MoveBase::GoOn(int from, int to) {
  HOTFIX(this, from, to);
  // Set before measuring, because From and To read these indices. They stay advanced when the
  // result is false, and so the next arrival check already looks at the new goal.
  mCurPointCount = from;
  mNextPointCount = to;
  const float length = (To() - From()).Length();
  if (length == 0) return false;
  CalProportion(length);
  mTranslateCount = 0;
  ChangeAnimState();
  return true;
}

void MoveBase::CalProportion(float length) {
  HOTFIX(this, length);
  // Gives the same pace on long and short stretches: a length of 3 at a ratio of 0.015 makes 0.005
  // a frame, about 200 frames. Length must not be 0, which GoOn rules out. OnGetRatio is virtual,
  // so a patrol's own ratio counts here.
  mProportion = 1 / length * OnGetRatio();
}

void MoveBase::UpdatePos() {
  HOTFIX(this);
  // The first call after GoOn uses 0 and puts the figure on From. With mProportion 0.25 five calls
  // give 0, 0.25, 0.5, 0.75 and 1, and the count ends at 5.
  const float part = float(mTranslateCount++) * mProportion;
  Object()->SetPosition(part < 1 ? Lerp(From(), To(), part) : To());
}

bool MoveBase::IsArriveDestination() const {
  HOTFIX(this);
  const Vec3 way = To() - Object()->Position();
  // Nearer than 0.00001 units counts as there, compared squared. The count is one ahead of the
  // step last shown, hence the minus 1: after five calls at 0.25, 4 * 0.25 reaches 1.
  return way.x * way.x + way.y * way.y + way.z * way.z < 1e-10f || float(mTranslateCount - 1) * mProportion >= 1;
}

void MoveBase::ChangeAnimState() {
  HOTFIX(this);
  if (!mAnimator) return;
  _animationName = AIUtil::GetAnimatorName(To() - From(), /*state=*/1);
  mAnimator->Play(_animationName);
}

void MoveBase::Updated() {
  HOTFIX(this);
  if (IsArriveDestination()) {
    if (mNextPointCount == int(Nodes->size()) - 1) {
      SetEnabled(false);
      return PoolMgr::Instance()->ReleasePool(Object(), PoolType::Entity);
    }
    const int at = mNextPointCount;
    // A stretch without length costs one frame: the figure already stands on its new goal, so the
    // next Updated goes on from there.
    if (!GoOn(at, at + 1)) return Debuger::LogError("index {0} to {1} path length is 0!", at + 1, at);
  }
  UpdatePos();
}

// ---- to and fro ----

float Patrol::OnGetRatio() const {
  // This mRatio hides the one in MoveBase, so ResetSpeed, which writes the base's, does not alter
  // a patrol's pace.
  HOTFIX(this);
  return mRatio;
}

void Patrol::ResetBaseData() {
  HOTFIX(this);
  MoveBase::ResetBaseData();
  bForwardTraverse = true;
}

void Patrol::Updated() {
  HOTFIX(this);
  if (IsArriveDestination()) {
    const int at = mNextPointCount;
    // The direction changes only at the ends. With three points the goals run 1, 2, 1, 0, 1.
    if (at == 0 || at == int(Nodes->size()) - 1) bForwardTraverse = at == 0;
    GoOn(at, bForwardTraverse ? at + 1 : at - 1);
  }
  UpdatePos();
}

// ---- once ----

void Nav::SetRatio(float ratio) {
  HOTFIX(this, ratio);
  // Read when a stretch begins, so a change during one counts from the next point on. Set it
  // before Initialize to have it from the start.
  MoveBase::mRatio = ratio;
}

void Nav::ResetBaseData() {
  HOTFIX(this);
  MoveBase::ResetBaseData();
  mAlphaCount = 0;
}

void Nav::Initialize() {
  HOTFIX(this);
  mRenderer = Object()->Get<ScenePicture>();
  // Invisible before the base switches the walker on, so that it doesn't show whole ahead of the
  // first Updated.
  if (mRenderer) mRenderer->SetAlpha(0);
  MoveBase::Initialize();
}

void Nav::Updated() {
  HOTFIX(this);
  // Goes from 0/49 to 49/49 in fifty updates and then leaves the picture alone. It comes before
  // the base's Updated, which may give the figure back to the pool.
  if (mRenderer && mAlphaCount <= kFadeFrames) mRenderer->SetAlpha(float(mAlphaCount++) / kFadeFrames);
  MoveBase::Updated();
}

}  // namespace KorvGame
