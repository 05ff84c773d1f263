#pragma once
// A small table of texts with lines between them; its first row is the head. Put it in with use=UI/Common/Sheet.

#include <string>
#include <vector>

#include "engine/Text.h"

namespace KorvGame {

class SheetView : public Component {
 public:
  int Rows = 0, Cols = 0;  // of the last table
  int Width = 0;           // 0: as wide as its place when it is first drawn
  int cellYMin = 46;       // the least height of a row

  // Rows of columns; as many columns as the first row has. Takes the place of the table before.
  void DrawSheet(const std::vector<std::vector<std::string>>& texts);

  void Prepared() override;
  void Settings(Fields& fields) override;

 private:
  void Draw(const std::vector<std::vector<std::string>>& texts);
  void DrawLine(Vec3 at, int width, int height);

  int _w = 0, cellX = 0;
  Ref<Widget> wrap;
  Ref<Label> labelObj;
  Ref<Sprite> lineObj;
  Ref<SceneObject> root;
};

}  // namespace KorvGame
