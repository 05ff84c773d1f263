#pragma once
// A template while it is read: the tree of its lines, and the boxes that the layout gives them.

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace KorvGame::Engine {

struct TemplateNode {
  struct Word {
    std::string name, value = {};
    bool isSetting = false;
    int line = 0;
  };

  std::string name;
  TemplateNode* parent = nullptr;
  std::vector<std::unique_ptr<TemplateNode>> children;
  std::vector<Word> words;  // kinds, own classes and settings, as written

  // Geometry somebody gave.
  std::optional<Vec3> at;
  std::optional<Vec2> size;
  std::string share;  // nodes of one name share a place
  bool off = false;
  bool across = false;  // children stand side by side
  bool loose = false;   // takes no part in the layout of its parent
  int gap = -1;

  // What the layout worked out: centre in the parent's space, and the box.
  Vec2 place, box;

  bool Has(std::string_view kind) const;
  const std::string* Setting(std::string_view key) const;
  TemplateNode* Child(std::string_view name, bool make);
  TemplateNode* Find(std::string_view path, bool make);
};

// Gives every node without a place one. The rules go by kind and name; docs/templates.md tells them.
void LayOut(TemplateNode& root);

}  // namespace KorvGame::Engine
