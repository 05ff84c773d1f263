// A new player chooses his lord's portrait and name. The portraits go round without end, the chosen one stands in the
// middle.

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "login/RoleCreateMgr.h"
#include "login/RoleCreateProxy.h"
#include "ui/Carousel.h"
#include "ui/ConstColor.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Utf16.h"

namespace KorvGame {

// Two ways lead to a choice: the arrows go through Step, a drag ends in OnDragFinished. Both set
// mCurIndex, move the highlight, load the large picture and keep mCurPos in line, so that one can
// follow the other. Confirm only broadcasts what is chosen; the mediator below checks and sends
// it.
class RoleCreateWnd : public Mediated<UIFullScreen> {
 public:
  static constexpr Notice<std::string, int> msg_confirm{"msg_confirm"};  // name, portrait

  static constexpr const char* scroll_view = "containerName/containerSV/scrollview";
  static constexpr const char* grid = "containerName/containerSV/scrollview/grid";
  static constexpr const char* item_path = "containerName/containerSV/scrollview/item";
  static constexpr const char* left_btn = "containerName/leftBtn";
  static constexpr const char* right_btn = "containerName/rightBtn";
  static constexpr const char* input = "containerName/input";
  static constexpr const char* random_btn = "containerName/randomBtn";
  static constexpr const char* confirm_btn = "containerName/confirmBtn";
  static constexpr const char* confirm_lbl = "containerName/confirmBtn/lbl";
  static constexpr const char* title_lbl = "titleLbl";
  static constexpr const char* lord_tex = "lordTex";
  static constexpr const char* tip_lbl = "containerName/tipLbl";

  static constexpr float cMinScale = 0.2f, cMaxScale = 0.6f;  // of a new portrait, of the one in the middle
  // One place from the middle, 180 units, costs 180 * 0.0016 = 0.288, so a neighbour has 0.6 -
  // 0.288 = 0.312.
  static constexpr float cScaleFall = 0.0016f;                // for each unit away from there
  // Step moves the view by cItemOffset for one portrait, so it has to equal the spacing of the
  // grid, or the chosen one comes to rest beside the middle.
  static constexpr float cItemOffset = 180, cStrength = 8;

  void OnInit() override;
  void OnInitEvent() override;
  void Started() override;
  void Updated() override;

 private:
  void CreateItems();
  std::vector<SceneObject*> Items();
  void RandomName();
  void OnLeft();
  void OnRight();
  void OnConfirm();
  void Step(int by);
  void OnDragFinished(SceneObject* item);
  void OnItemWrapped(SceneObject* item, int wrapIndex, int realIndex);
  void SetHighLight(SceneObject* chosen);
  void ShowLord(const std::string& texture);

  // Once something is chosen, mCurIndex counts from 1. Step takes it as a place in the grid and
  // OnDragFinished as the id of a table row, so the ids have to run from 1 in the order of the
  // table.
  int mItemCount = 0, mCurIndex = 0;
  Vec3 mCurPos;  // where the scroll view comes to rest
  // The path asked for last; ShowLord compares each finished load with it.
  std::string _picture;
};
KORV_COMPONENT(RoleCreateWnd)

void RoleCreateWnd::OnInit() {
  HOTFIX(this);
  mItemCount = TableDataMgr::GetTable<PlayerImageTable>()->GetCount();
}

void RoleCreateWnd::OnInitEvent() {
  HOTFIX(this);
  Trans()[left_btn].SetOnClick({this, &RoleCreateWnd::OnLeft});
  Trans()[right_btn].SetOnClick({this, &RoleCreateWnd::OnRight});
  Trans()[random_btn].SetOnClick({this, &RoleCreateWnd::RandomName});
  Trans()[confirm_btn].SetOnClick({this, &RoleCreateWnd::OnConfirm});
  if (auto* centre = Trans()[grid].centerOnChild()) centre->onPicked.Add({this, &RoleCreateWnd::OnDragFinished});
  if (auto* wrap = Trans()[grid].GetComponent<WrapContent>()) wrap->onFill.Add({this, &RoleCreateWnd::OnItemWrapped});
}

void RoleCreateWnd::Started() {
  HOTFIX(this);
  Trans()[confirm_lbl].SetText(UIUtil::XLAT("Confirm", true));
  Trans()[title_lbl].SetText(UIUtil::XLAT("CreateRole", true));
  Trans()[tip_lbl].SetText(UIUtil::XLAT("LordName_Desc01"));
  if (Input* name = Trans()[input].input()) name->activeColor = ConstColor::LightYellow;
  if (Label* name = Trans()[input].label()) name->SetColor(ConstColor::LightYellow);
  RandomName();
  CreateItems();
}

void RoleCreateWnd::CreateItems() {
  HOTFIX(this);
  // The item in the prefab is only the pattern. Its copies are switched on one by one, whatever
  // state the pattern has.
  SceneObject *asset = Trans()[item_path].gameObject(), *parent = Trans()[grid].gameObject();
  if (mItemCount == 0) return Debuger::LogError("RoleCreateWnd CreateItems() Get All Data Error");
  if (!asset || !parent) return;
  for (auto& image : TableDataMgr::GetTable<PlayerImageTable>()->GetAllData()) {
    SceneObject* item = asset->Copy(parent);
    item->SetActive(true);
    item->SetLocalScale({cMinScale, cMinScale, cMinScale});
    if (auto* sprite = item->Get<Sprite>()) sprite->SetSpriteName(image->icon());
  }
  // Only now, when all the copies are in the grid, can it lay them out.
  if (Grid* items = Trans()[grid].grid()) items->Reposition();
}

void RoleCreateWnd::RandomName() {
  HOTFIX(this);
  // The first name comes first because its length decides how much room the last name gets. It is
  // measured without its marks, as that is how it goes into the input field.
  const std::string first = UIUtil::XLAT(RoleCreateMgr::Instance()->RandomFirstName());
  const std::string last =
      RoleCreateMgr::Instance()->RandomLastNameLimit(Utf16Length(LocalizationMgr::Unmarked(first)));
  Input* name = Trans()[input].input();
  if (name)
    name->SetValue(LocalizationMgr::Unmarked(
        last.empty() ? first : LocalizationMgr::ConcatLanguageText("{0}·{1}", first, UIUtil::XLAT(last))));
}

void RoleCreateWnd::OnConfirm() {
  HOTFIX(this);
  if (const Input* name = Trans()[input].input()) Broadcast(msg_confirm, name->Value(), mCurIndex);
}

// ---- the portraits ----

std::vector<SceneObject*> RoleCreateWnd::Items() {
  HOTFIX(this);
  SceneObject* items = Trans()[grid].gameObject();
  return items ? items->Children() : std::vector<SceneObject*>();
}

// The nearer to the middle, the larger.
void RoleCreateWnd::Updated() {
  HOTFIX(this);
  ScaleTowardsMiddle(Trans()[scroll_view], Trans()[grid], cMaxScale, cScaleFall);
}

void RoleCreateWnd::OnLeft() {
  HOTFIX(this);
  Step(-1);
}
void RoleCreateWnd::OnRight() {
  HOTFIX(this);
  Step(1);
}

void RoleCreateWnd::Step(int by) {
  HOTFIX(this, by);
  if (mItemCount == 0) return;
  // Counts round from 1 to mItemCount. With 5 portraits, a step right from 5 gives (4 + 1 + 5) % 5
  // + 1 = 1, and a step left from 1 gives (0 - 1 + 5) % 5 + 1 = 5. Adding mItemCount keeps the
  // left side of % from going below zero.
  mCurIndex = (mCurIndex - 1 + by + mItemCount) % mItemCount + 1;
  // A step right moves the view left. The position does not go round with the index: from 5 to 1
  // it moves on by another 180 units, and the wrapping grid supplies the portraits.
  mCurPos.x -= cItemOffset * by;
  const auto items = Items();
  const bool isThere = mCurIndex <= int(items.size());
  if (!isThere) Debuger::LogError("RoleCreateWnd SetHighLightState() Index Too Great {0}", mCurIndex);
  // Without such an item all the highlights go out, while the picture and the movement still
  // follow the index.
  SetHighLight(isThere ? items[mCurIndex - 1] : nullptr);
  // Two digits at least: 3 gives "JS_LingZhu03" and 12 gives "JS_LingZhu12".
  ShowLord(Format("JS_LingZhu{0}{1}", mCurIndex < 10 ? "0" : "", mCurIndex));
  // Heads for mCurPos and not for a place relative to where the view is now, so two quick clicks
  // add up to 360 units even if the first movement is not over.
  if (SceneObject* view = Trans()[scroll_view].gameObject()) SpringMover::Begin(view, mCurPos, cStrength);
}

void RoleCreateWnd::OnDragFinished(SceneObject* item) {
  HOTFIX(this, item);
  // Takes over where the drag comes to rest; otherwise the next Step would start from the position
  // before the drag.
  if (auto* mover = Trans()[scroll_view].GetComponent<SpringMover>()) mCurPos = mover->target;
  SetHighLight(item);
  const auto* sprite = item->Get<Sprite>();
  if (!sprite) Debuger::LogError("RoleCreateWnd OnDragFinished() No Find Component UISprite");
  // A wrapped item changes its sprite, so the row is found by the sprite's name and not by the
  // item's place in the grid. Without a row, index and picture stay as they were.
  const auto image = TableDataMgr::GetTable<PlayerImageTable>()->GetDataByImageName(sprite ? sprite->SpriteName() : "");
  if (!image) return;
  mCurIndex = image->id();  // not only when its picture has come: who is quick gets what he sees
  ShowLord(image->resouce());
}

void RoleCreateWnd::OnItemWrapped(SceneObject* item, int wrapIndex, int realIndex) {
  HOTFIX(this, item, wrapIndex, realIndex);
  if (mItemCount == 0) return;
  // realIndex can be negative, and % keeps the sign in C++. With 5 portraits, -1 gives (-1 + 5) %
  // 5 = 4, the last one, and 7 gives 2.
  const int r = (realIndex % mItemCount + mItemCount) % mItemCount;
  if (auto* sprite = item->Get<Sprite>()) sprite->SetSpriteName("lingzhu0" + std::to_string(r + 1));
}

// Goes through all the items, so the former highlight goes out without being remembered. With
// nullptr none stays lit.
void RoleCreateWnd::SetHighLight(SceneObject* chosen) {
  HOTFIX(this, chosen);
  for (SceneObject* item : Items())
    if (SceneObject* light = item->Find("hightLight"))
      light->SetActive(item == chosen);
    else
      Debuger::LogError("RoleCreateWnd SetGOHighLightState No Find High Light GO");
}

void RoleCreateWnd::ShowLord(const std::string& texture) {
  HOTFIX(this, texture);
  // Set before the load begins. If A and then B are chosen and A arrives last, its captured path
  // differs from _picture and it is dropped.
  _picture = "Textures/PlayerAllImage/" + texture;
  ResourceMgr::Instance()->LoadAsync<Texture>(
      _picture, {this, [this, path = _picture](AssetResource& picture) {
                   if (path != _picture) return;  // another one was chosen meanwhile
                   const auto found = picture.resObj.As<Texture>();
                   if (!found) return Debuger::LogError("RoleCreateWnd OnDragFinished() No Find Texture {0}", path);
                   if (TextureView* lord = Trans()[lord_tex].texture()) lord->SetTexture(found);
                 }});
}

// ---- when it opens ----

class RoleCreateMediator : public WindowMediator<RoleCreateMediator, RoleCreateWnd> {
 public:
  RoleCreateMediator() { On(NotifyPublic::SHOW_ROLE_CREATE_WND, &RoleCreateMediator::HandleShow); }

 private:
  void HandleShow() {
    HOTFIX(this);
    UIMgr::Instance()->ChangeUIAsync<RoleCreateWnd>("Prefabs/UI/Panel/RoleCreate/RoleCreate Panel",
                                                    {this, &RoleCreateMediator::AddEvent}, UIMgr::Layer::UI);
  }
  void AddEvent(RoleCreateWnd* window) {
    HOTFIX(this, window);
    // The window arrives later than HandleShow returns, and may be none.
    if (!window) return Debuger::LogError("RoleCreateMediator AddEvent() View Is Null");
    Hold(window);
    Hear(RoleCreateWnd::msg_confirm, &RoleCreateMediator::OnConfirm);
  }
  void OnConfirm(const std::string& name, int portrait) {
    HOTFIX(this, name, portrait);
    // On a refused name Validate has already told the player why, so nothing is sent and nothing
    // more is shown.
    if (RoleCreateMgr::Instance()->Validate(name)) RoleCreateProxy::Instance()->SendRoleCreateReq(portrait, name);
  }
};
KORV_MEDIATOR(RoleCreateMediator)

}  // namespace KorvGame
