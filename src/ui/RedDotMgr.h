#pragma once
// The small badges on buttons that say how much waits behind them. Features count on leaves; every node shows the sum
// of what lies below it and tells each new count as an event of its own key:
//
//   RedDotMgr::Instance()->GetMailNode(category)->IncrementUpdate(1);
//   RedDotMgr::CreateAndSetKey(mailButton, RedDotMgr::MailRoot, /*showNum=*/true);

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Text.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"

namespace KorvGame {

class DotTreeNode {
 public:
  explicit DotTreeNode(std::string key) : Key(std::move(key)) { HOTFIX_CONSTRUCTED(this, Key); }

  bool AddChild(std::shared_ptr<DotTreeNode> node);
  bool RemoveChild(const std::shared_ptr<DotTreeNode>& node);
  void IncrementUpdate(int count);  // leaves only
  void FullUpdate(int count);       // sets a leaf's count
  void Reset();                     // this node alone, without a word
  void Dispose();
  void ClearChildren();
  int NoticeCount() const;

  const std::string Key;
  DotTreeNode* Parent = nullptr;

 private:
  void Propagate(int64_t modify);
  std::vector<std::shared_ptr<DotTreeNode>> _childNodes;
  int64_t _count = 0;  // sums may be larger than what is shown
};

// The badge of one node.
class RedDot : public Component {
 public:
  static constexpr const char* BadgeAssetPath = "Prefabs/UI/Common/RedDot";

  void SetBindingKey(const std::string& key, bool showNum);
  void SetCount(int num);
  void ClearEvent();

  void Destroyed() override;
  void Settings(Fields& fields) override;

 private:
  Ref<Label> Text;
  Ref<Sprite> NewImage, NumBg;  // the plain dot, and what lies under a number
  std::string _key;
  bool _showNum = true;
};

class RedDotMgr : public Singleton<RedDotMgr> {
 public:
  using Node = std::shared_ptr<DotTreeNode>;
  static constexpr const char* MailRoot = "MailRoot";
  static constexpr const char* MailCategory = "MailCategory_";  // and its number

  void Init();  // once; later calls do nothing
  Node Get(const std::string& key) const;
  Node GetMailNode(int category) const;
  Node GetPCNode() const;  // private chats
  void MarkChange(const DotTreeNode& node);
  void ClearAllNotice();  // badges that are shown keep their number until it changes
  void Clear();
  std::string ToString() const;

  static RedDot* CreateAndSetKey(SceneObject* parent, const std::string& key, bool showNum);

 private:
  void AddModule(const std::string& moduleName);
  void AddSubModule(const std::string& mainName, const std::string& subName);
  void RemoveModule(const std::string& moduleName);
  void RemoveSubModule(const std::string& mainName, const std::string& subName);
  void AddBelow(DotTreeNode& parent, const std::string& name);

  bool _init = false;
  Node RootNode = std::make_shared<DotTreeNode>("RooTNode");
  OrderedMap<std::string, Node> _map;
};

}  // namespace KorvGame
