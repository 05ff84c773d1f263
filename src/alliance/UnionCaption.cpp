#include "alliance/UnionWindow.h"

namespace KorvGame {

// A fixed text that the template itself names: "label UnionCaption key=Alliance_Translate".
class UnionCaption : public Component {
 public:
  void Settings(Fields& fields) override { fields("key", key_); }
  void Created() override {
    HOTFIX(this);
    Caption(UITransform(Object()), key_);
  }

 private:
  std::string key_;
};
KORV_COMPONENT(UnionCaption)

}  // namespace KorvGame
