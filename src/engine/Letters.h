#pragma once
// Fonts: how wide letters are, and their pictures. Only texts need this.

#include <string>
#include <vector>

#include "engine/Canvas.h"

namespace KorvGame::Engine {

// A letter in the first font that has it.
struct Letter {
  uint16_t face = 0;
  bool thicken = false;  // bold is asked for and that font has none
  uint32_t glyph = 0;
  float advance = 0;  // in parts of the font size, as all measures here
};
Letter FindLetter(char32_t code, const std::string& font, bool bold);
float Kerning(const Letter& left, const Letter& right);

struct LetterShape {
  bool italic = false;
  bool outline = false;   // the rim around the letter
  bool outlined = false;  // the letter within one: a little stronger, since the rim darkens its edges
  int size = 0;           // quarter pixels
  int quarter = 0;        // how far right of a whole pixel it stands, 0 to 3
};
// How much of each pixel a letter covers, rows from the top; left and bottom are pixels from its pen.
struct LetterImage {
  int left = 0, bottom = 0, width = 0, height = 0;
  std::vector<uint8_t> cover;
};
LetterImage PaintLetter(const Letter& letter, const LetterShape& shape);

// The same as a picture on a shared texture, made once.
struct LetterPicture {
  int left = 0, bottom = 0;
  Texture::Patch patch;  // no texture: nothing to see
};
const LetterPicture& PictureOf(const Letter& letter, const LetterShape& shape);
void ForgetLetters();                // another size of screen wants others
const Texture::Patch& WhitePatch();  // for lines under and through letters

}  // namespace KorvGame::Engine
