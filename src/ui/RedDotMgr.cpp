/*
 * Keeps a tree of counts and the badges that show them. A change climbs through Propagate, which
 * adds the same difference to each node up to the root and has RedDotMgr broadcast the new count
 * under the node's key. A RedDot holds no node: it listens for its key and reads the tree once,
 * when it is bound. _map finds nodes by key while the tree keeps their sums, so adding or removing
 * a module has to touch both.
 */
#include "ui/RedDotMgr.h"

#include <algorithm>
#include <limits>

#include "assets/ResourceMgr.h"
#include "core/GlobalEventMgr.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "net/MailCategory.h"
#include "ui/FromAbove.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/Whole.h"

namespace KorvGame {
namespace {

constexpr int kPrivateChats = int(MailCategory::Message);  // they share it

// A node tells its count under its own key.
Notice<int> CountOf(const std::string& key) {
  return Notice<int>(key.c_str());
}

}  // namespace

// ---- DotTreeNode ----

bool DotTreeNode::AddChild(std::shared_ptr<DotTreeNode> node) {
  HOTFIX(this, node);
  if (std::ranges::any_of(_childNodes, [&](auto& child) { return child == node || child->Key == node->Key; })) {
    Engine::Log::Error("[dot][repeated add]--->" + node->Key);
    return false;
  }
  node->Parent = this;
  // Read before the node is moved away. A child that already counts 2 raises this node and those
  // above it by 2 each; its own count stays.
  const int64_t count = node->_count;
  _childNodes.push_back(std::move(node));
  if (count != 0) Propagate(count);
  return true;
}

bool DotTreeNode::RemoveChild(const std::shared_ptr<DotTreeNode>& node) {
  HOTFIX(this, node);
  if (std::ranges::find(_childNodes, node) == _childNodes.end()) {
    Engine::Log::Error("[dot][remove no exist]--->" + node->Key);
    return false;
  }
  const auto kept = node;  // the caller's may be the one in the list
  kept->Parent = nullptr;
  std::erase(_childNodes, kept);
  // Starts at this node, since the removed one keeps its count: without a child of 2, a sum of 5
  // falls to 3.
  if (kept->_count != 0) Propagate(-kept->_count);
  return true;
}

void DotTreeNode::IncrementUpdate(int count) {
  HOTFIX(this, count);
  // A count put directly on a parent would no longer match the sum of its children.
  if (!_childNodes.empty()) return Engine::Log::Error("[dot][modify] not lowest node]--->" + Key);
  if (count != 0) Propagate(count);
}

void DotTreeNode::FullUpdate(int count) {
  HOTFIX(this, count);
  // Only the difference climbs: going from 5 to 2 sends -3 up. The same count again tells nobody.
  if (count != _count) Propagate(count - _count);
}

void DotTreeNode::Propagate(int64_t modify) {
  HOTFIX(this, modify);
  _count += modify;
  // Told before the parent is updated, so at this moment the nodes above still hold their old
  // sums.
  RedDotMgr::Instance()->MarkChange(*this);
  if (Parent) Parent->Propagate(modify);
}

void DotTreeNode::Reset() {
  HOTFIX(this);
  _count = 0;
}

// Others may hold a node by shared pointer after its parent is gone, so the raw Parent pointers
// are cleared on the way down.
void DotTreeNode::Dispose() {
  HOTFIX(this);
  Parent = nullptr;
  for (auto& child : _childNodes) child->Dispose();
  _childNodes.clear();
}

void DotTreeNode::ClearChildren() {
  HOTFIX(this);
  _childNodes.clear();
}

int DotTreeNode::NoticeCount() const {
  HOTFIX(this);
  return Whole(_count);
}

// ---- RedDotMgr ----

void RedDotMgr::Init() {
  HOTFIX(this);
  if (_init) return;
  _init = true;
  // The mail root comes first, since AddSubModule finds it through _map.
  AddModule(MailRoot);
  for (int category = 1; category <= kMailCategories; ++category)
    AddSubModule(MailRoot, MailCategory + std::to_string(category));
}

RedDotMgr::Node RedDotMgr::Get(const std::string& key) const {
  HOTFIX(this, key);
  return _map.Get(key);
}

RedDotMgr::Node RedDotMgr::GetMailNode(int category) const {
  HOTFIX(this, category);
  return Get(MailCategory + std::to_string(category));
}

RedDotMgr::Node RedDotMgr::GetPCNode() const {
  HOTFIX(this);
  return GetMailNode(kPrivateChats);
}

void RedDotMgr::MarkChange(const DotTreeNode& node) {
  HOTFIX(this, node);
  if (&node != RootNode.get()) GlobalEventMgr::Instance()->Broadcast(CountOf(node.Key), node.NoticeCount());
}

void RedDotMgr::ClearAllNotice() {
  HOTFIX(this);
  // Reset doesn't climb, so each node is set to 0 by itself; the root isn't in _map and needs its
  // own call.
  for (auto& [key, node] : _map) node->Reset();
  RootNode->Reset();
  Above::ChatProxy::ResetPCRedDot();
}

void RedDotMgr::Clear() {
  HOTFIX(this);
  _map.Clear();
  RootNode->Dispose();
}

std::string RedDotMgr::ToString() const {
  HOTFIX(this);
  std::string text;
  for (auto& [key, node] : _map) text += key + "--->" + std::to_string(node->NoticeCount()) + "\n";
  return "<color=red>" + text + "</color>";
}

RedDot* RedDotMgr::CreateAndSetKey(SceneObject* parent, const std::string& key, bool showNum) {
  HOTFIX(parent, key, showNum);
  SceneObject* badge = ResourceMgr::Instance()->LoadObject(RedDot::BadgeAssetPath, PoolType::UI);
  if (!badge) return nullptr;
  ComUtil::AttachIdentity(parent, badge);
  auto* dot = badge->Get<RedDot>();
  dot->SetBindingKey(key, showNum);
  return dot;
}

void RedDotMgr::AddBelow(DotTreeNode& parent, const std::string& name) {
  HOTFIX(this, parent, name);
  auto node = std::make_shared<DotTreeNode>(name);
  // A name that the parent refuses leaves the map's present entry as it is.
  if (parent.AddChild(node)) _map.Set(name, node);
}

void RedDotMgr::AddModule(const std::string& moduleName) {
  HOTFIX(this, moduleName);
  AddBelow(*RootNode, moduleName);
}

void RedDotMgr::AddSubModule(const std::string& mainName, const std::string& subName) {
  HOTFIX(this, mainName, subName);
  if (auto main = Get(mainName)) return AddBelow(*main, subName);
  Engine::Log::Error("[dot][main module null]");
}

void RedDotMgr::RemoveModule(const std::string& moduleName) {
  HOTFIX(this, moduleName);
  auto module = Get(moduleName);
  if (!module) return Engine::Log::Error("[dot][main module null]");
  RootNode->RemoveChild(module);
  _map.Remove(moduleName);
}

void RedDotMgr::RemoveSubModule(const std::string& mainName, const std::string& subName) {
  HOTFIX(this, mainName, subName);
  auto main = Get(mainName), sub = Get(subName);
  if (!main || !sub) return Engine::Log::Error("[dot][main module null]");
  // Takes the count out of main and the nodes above it; removal from the map alone would leave it
  // in their sums.
  main->RemoveChild(sub);
  _map.Remove(subName);
}

// ---- RedDot ----

KORV_COMPONENT(RedDot)

void RedDot::Settings(Fields& fields) {
  fields("Text", Text);
  fields("NewImage", NewImage);
  fields("NumBg", NumBg);
}

void RedDot::SetBindingKey(const std::string& key, bool showNum) {
  HOTFIX(this, key, showNum);
  // Has to come first: it needs the old _key to remove that listener.
  ClearEvent();
  _key = key;
  _showNum = showNum;
  GlobalEventMgr::Instance()->AddListener(CountOf(key), {this, &RedDot::SetCount});
  // Events tell only changes, so the present count is fetched here. Without a node the badge keeps
  // its look until the first event.
  if (auto node = RedDotMgr::Instance()->Get(key)) SetCount(node->NoticeCount());
}

// At 0 both pictures are off, otherwise exactly one is on: a count of 3 turns on NumBg when
// numbers are wanted, else NewImage.
void RedDot::SetCount(int num) {
  HOTFIX(this, num);
  NewImage->Object()->SetActive(!_showNum && num != 0);
  NumBg->Object()->SetActive(_showNum && num != 0);
  if (_showNum) Text->SetText(UIUtil::IntToMax99String(num));
}

void RedDot::Destroyed() {
  HOTFIX(this);
  ClearEvent();
}

// An empty _key means that nothing listens, so a second call does nothing.
void RedDot::ClearEvent() {
  HOTFIX(this);
  if (!_key.empty()) GlobalEventMgr::Instance()->RemoveListener(CountOf(_key), {this, &RedDot::SetCount});
  _key.clear();
}

}  // namespace KorvGame
