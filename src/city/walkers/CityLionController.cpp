/*
 * Plays the lion's clips by weighted chance and shows, hides and re-skins it as its data changes.
 * Updated runs the clips on a timer of its own, while events from LionDataCenter and the global
 * event manager drive the rest. The subscriptions last from Created to Destroyed, so a hidden lion
 * can still be called back.
 */
#include "city/walkers/CityLionController.h"

#include "core/GlobalEventMgr.h"
#include "engine/Clock.h"
#include "model/city/CityNotifyPublic.h"
#include "model/player/LionDataCenter.h"
#include "state/UserDataMgr.h"
#include "util/Random.h"

namespace KorvGame {

KORV_COMPONENT(CityLionController)

namespace {
constexpr CityLionController::LionAniconfig kClips[] = {{"Attack", 1, 100},
                                                        {"Idel", 4.666f, 800, 0.7f},
                                                        {"Jump", 1.5f, 50, 0.85f},
                                                        {"Leisure", 2.5f, 200},
                                                        {"Roar", 2, 10}};
// A reference, not a copy: Updated compares addresses to tell whether the lion is resting.
constexpr const auto& kIdel = kClips[1];
}  // namespace

void CityLionController::Created() {
  HOTFIX(this);
  ani = Object()->GetBelow<ModelAnimator>(/*inactiveToo=*/true);
  maxRandV = 0;
  for (const LionAniconfig& clip : kClips) maxRandV += clip.randomV;
  curConfig = &kIdel;
  auto* lions = LionDataCenter::Instance();
  lions->OnLionLocationChange.Add({this, &CityLionController::OnLocation});
  lions->OnLionCharacterChange.Add({this, &CityLionController::OnCharacter});
  GlobalEventMgr::Instance()->AddListener(CityNotifyPublic::CITY_LION_CHANGE_LOCK,
                                          {this, &CityLionController::OnChangeLock});
  // _location is stored before the call because OnLocation returns early while the lion is locked,
  // and OnChangeLock needs the value later.
  if (const auto lion = lions->GetCurLion()) OnLocation(_location = lion->location);
  OnCharacter(0);
}

void CityLionController::Destroyed() {
  HOTFIX(this);
  auto* lions = LionDataCenter::Instance();
  lions->OnLionLocationChange.Remove({this, &CityLionController::OnLocation});
  lions->OnLionCharacterChange.Remove({this, &CityLionController::OnCharacter});
  GlobalEventMgr::Instance()->RemoveListener(CityNotifyPublic::CITY_LION_CHANGE_LOCK,
                                             {this, &CityLionController::OnChangeLock});
}

const CityLionController::LionAniconfig& CityLionController::Draw(int number) {
  HOTFIX(number);
  // Each weight is taken off until nothing is left: 920 becomes 820, then 20, then -30, so it
  // means Jump. 101 to 900 mean Idel.
  for (const LionAniconfig& clip : kClips)
    if ((number -= clip.randomV) <= 0) return clip;
  return kIdel;
}

// It always comes to rest between two tricks.
void CityLionController::Updated() {
  HOTFIX(this);
  // speed scales the playing time, so Idel lasts 4.666 * 0.7, about 3.27 seconds. Draw may pick
  // Idel again, which prolongs the rest.
  if (t > curConfig->length * curConfig->speed) {
    curConfig = curConfig == &kIdel ? &Draw(Random::Range(1, maxRandV)) : &kIdel;
    t = 0;
    if (ani) ani->Play(curConfig->name);
  }
  t += float(Engine::Clock::FrameTime());
}

void CityLionController::OnLocation(int location) {
  HOTFIX(this, location);
  if (UserDataMgr::Instance()->IsLockLion()) return;
  _location = location;
  Object()->SetActive(location == 0);
}

void CityLionController::OnChangeLock(bool isThere) {
  HOTFIX(this, isThere);
  // OnLocation asks IsLockLion again, so the lock must already be open when this event arrives.
  isThere ? OnLocation(_location) : Object()->SetActive(false);
}

void CityLionController::OnCharacter(int id) {
  HOTFIX(this, id);
  const auto texture = LionDataCenter::Instance()->CurLionTexture();
  if (!texture) return;
  for (SceneMesh* skin : Object()->GetAllBelow<SceneMesh>(/*inactiveToo=*/true)) skin->SetTexture(texture);
}

}  // namespace KorvGame
