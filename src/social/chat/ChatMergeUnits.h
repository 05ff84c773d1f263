#pragma once
// The pieces of a laid-out message. Each places itself at the pen of its ChatMergeTools, and moves that on.

#include <string>
#include <vector>

#include "engine/Text.h"
#include "engine/Touch.h"
#include "social/ChatMergeTools.h"

namespace KorvGame {

class ChatMergeUnitBase : public Component {
 public:
  int unitWidth = 0, unitHeight = 0;

  virtual void SetMerge(ChatMergeTools* tools);
  void ReleaseSelf();

 protected:
  void StandAtPen();
  ChatMergeTools* merge = nullptr;  // only for as long as it is laid out
};

// As much of a text as stands on one line.
class ChatText : public ChatMergeUnitBase {
 public:
  static constexpr const char* Template = "Prefabs/UI/Chat/chatTextLabel";
  std::string oriColorStr = "341f08ff";

  int FontSize() const;
  void SetFontSize(int size);
  void SetMerge(ChatMergeTools* tools) override;
  void Created() override;
  virtual void _Set(const std::string& line);
  virtual void FormatSet(const std::string& text);
  virtual void CreateText(ChatMergeTools* tools, const std::string& value);  // takes further labels for further lines

  std::string GetWrapText(const std::string& value) const;      // for the room that the line has left
  static std::string GetBBCodeString(const std::string& line);  // the styles that a line leaves open
  static std::vector<std::string> RegexMatches(const std::string& text);
  static bool IsSymbleEnd(const std::string& tag);
  static bool IsBBCodeHead(const std::string& tag);
  static bool IsColorChar(const std::string& text);
  static std::string TrimSymbol(const std::string& text);  // without its colours

 protected:
  Ref<Label> mLabel;

 private:
  std::vector<std::string> BreakIntoLines(const std::string& value) const;
  int _fontSize = 22;
};

// A link to a tile. It is never split.
class ChatClickText : public ChatText {
 public:
  static constexpr const char* Template = "Prefabs/UI/Chat/chatClickLabel";
  bool boxEnable = true;

  void Created() override;
  void FormatSet(const std::string& text) override;
  void CreateText(ChatMergeTools* tools, const std::string& value) override;
  virtual std::string GetReplaceText(const std::string& text);
  static bool ParsePosData(const std::string& value, std::pair<int, int>& tile);

 private:
  void _OnClick();
  Ref<BoxArea> box;
  std::pair<int, int> posData;
};

// A face: in a message, or without a layout as a button of the picker.
class ChatFace : public ChatMergeUnitBase {
 public:
  static constexpr const char* Template = "Prefabs/UI/Chat/chatFaceSpr";

  void Created() override;
  void Set(ChatMergeTools* tools, const std::string& number);

 private:
  void OnFaceClick();
  Ref<Sprite> mSprite;
  Ref<BoxArea> mBox;
  std::string symbol;
};

}  // namespace KorvGame
