#pragma once
// Lays a chat message out below a node: texts as labels, <007> as a face and <12:34> as a link, side by side and in
// lines. The pieces come from the interface's pool.

#include <string>
#include <string_view>
#include <vector>

#include "engine/SceneObject.h"

namespace KorvGame {

enum class ChatMergeShowType { Brief = 1, ChatMain = 2 };  // Brief: one line, then "..."

class ChatMergeTools {
 public:
  ChatMergeTools() = default;
  ChatMergeTools(int maxLinWidth, int lineHeight, SceneObject* root, ChatMergeShowType showType);
  void Init(int maxLinWidth, int lineHeight, SceneObject* root, ChatMergeShowType showType);

  void SetContent(const std::string& text);  // an empty one leaves what is shown
  void Reset();
  void Clear();
  int GetMergeWidth() const;
  int GetMergeHeight() const;

  // ---- for the pieces ----
  int MaxLinWidth = 0, LineHeight = 0;
  int posX = 0, posY = 0;     // the pen: the upper left corner of the next piece
  int width = 0, height = 0;  // the height is that of the lines below the first
  int lineNum = 1;
  std::vector<std::string> lines{""};  // what each line holds, as it is written
  ChatMergeShowType showType = ChatMergeShowType::ChatMain;

  bool NewLine();  // false where there is only one
  SceneObject* TakeLabel(const char* path);

 private:
  void LayOut(std::string_view rest);
  void SetFromTheRight(const char* ending);
  void MoveLine(int dx);
  void HandleSpeStr(const std::string& inner);
  void CreateTextLabel(const std::string& text);
  void CreateClickLabel(const std::string& text);
  void CreateSprite(const std::string& symbol);
  void AddPointsAtEnd();

  Ref<SceneObject> root, spriteObj, labelObj;
  bool init = false;
};

}  // namespace KorvGame
