#pragma once
// What is shown where no art exists: calm plates, chosen by the words in a picture's name.

#include <string>

#include "engine/Canvas.h"

namespace KorvGame::Engine {

Picture MakePlate(const std::string& name);
Picture MakeScenery(const std::string& name);  // the same for what stands in scenes
uint32_t Pack(const Color& color);
std::shared_ptr<Texture> MakeView(const std::string& name);  // instead of a whole image
// White letters or a symbol with a soft shadow; its longer side takes so many pixels.
const Picture& SignPicture(const std::string& text, int size);
void ForgetSigns();  // another size of screen wants others

}  // namespace KorvGame::Engine
