// The engine's own components, by the names that templates know them by.

#include "engine/Audio.h"
#include "engine/ClipArea.h"
#include "engine/Controls.h"
#include "engine/Scroll.h"
#include "engine/Text.h"
#include "engine/Touch.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {

// The panel has to sit on this same object; one further up is not looked for, and without it no
// point is inside.
bool ClipArea::Contains(Vec3 local) const {
  const Panel* panel = Object()->Get<Panel>();
  // The rectangle is asked for anew at each call, so a clip that has changed counts at once. The
  // point is compared as it comes, in this object's own coordinates.
  return panel && panel->ClipRect().Contains(local);
}

KORV_COMPONENT(Widget)
KORV_COMPONENT(Panel)
KORV_COMPONENT(ScreenFit)
KORV_COMPONENT(Sprite)
KORV_COMPONENT(TextureView)
KORV_COMPONENT(FrameAnimation)
KORV_COMPONENT(Label)
KORV_COMPONENT(BoxArea)
KORV_COMPONENT(RoundArea)
KORV_COMPONENT(ClipArea)
KORV_COMPONENT(Button)
KORV_COMPONENT(Toggle)
KORV_COMPONENT(ProgressBar)
KORV_COMPONENT(Slider)
KORV_COMPONENT(Input)
KORV_COMPONENT(ScrollView)
KORV_COMPONENT(DragRelay)
KORV_COMPONENT(SpringMover)
KORV_COMPONENT(CenterOnChild)
KORV_COMPONENT(CenterOnTap)
KORV_COMPONENT(WrapContent)
KORV_COMPONENT(Grid)
KORV_COMPONENT(Table)
KORV_COMPONENT(AudioSource)
KORV_COMPONENT(FilmPlayer)

}  // namespace KorvGame::Engine
