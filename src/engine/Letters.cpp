/*
 * Finds a font for each letter, measures it and paints it with FreeType, and keeps the result as a
 * white picture on a shared texture. FindLetter gives a Letter whose face is a number in the one
 * table of Fonts; Kerning, PaintLetter and PictureOf look the font up by it. Measures are kept for
 * the life of the process, pictures until ForgetLetters. Tables, faces and the stroker are shared
 * without a lock, so calls have to come one at a time.
 */
#include "engine/Letters.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <array>
#include <filesystem>
#include <unordered_map>

#include "engine/App.h"
#include "engine/Log.h"

namespace KorvGame::Engine {
namespace {

// The game's own fonts, as Debian installs them. The first that has a letter draws it: DejaVu Sans also has the joined
// forms of Arabic and Persian, the second one has the ideographs and the Korean syllables, the third one Thai.
const char* const kRegular[] = {"/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
                                "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
                                "/usr/share/fonts/truetype/tlwg/Loma.ttf"};
const char* const kBold = "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf";
// Letters are drawn a little narrower than the font has them: a phone's buttons are small, and German words long.
constexpr float kNarrow = 0.92f;

constexpr char32_t kMissing = 0x25A1;
constexpr int kFirmer = 28;  // 1/64 pixels
constexpr float kSlant = 0.2f;
constexpr int kLargest = 300 * 4;  // quarter pixels; larger letters are this large

// narrow goes into the measures as well as the painting, so that letters are as wide as the space
// laid out for them.
struct Face {
  FT_Face face = nullptr;
  bool bold = false;
  float narrow = 1;
};

// The fonts a text's letters are looked for in, and the letters found so far by 256s.
struct Family {
  // Numbers in Fonts::faces_, in the order they are asked.
  std::vector<uint16_t> faces;
  struct Page {
    std::array<Letter, 256> letters;
    std::array<bool, 256> known{};
  };
  // 0x1100 pages of 256 hold every code up to 0x10FFFF, and each is made when first needed: 0x4E2D
  // is entry 0x2D of page 0x4E.
  std::array<std::unique_ptr<Page>, 0x1100> pages;
};

class Fonts {
 public:
  static Fonts& Get() {
    static Fonts& fonts = *new Fonts;  // labels of static life may still ask when the process ends
    return fonts;
  }

  Family& FamilyOf(const std::string& font, bool bold) {
    auto& family = families_[{font, bold}];
    if (family) return *family;
    family = std::make_unique<Family>();
    // A name with a slash is not looked up as a file; its texts get the game's own fonts.
    if (!font.empty() && font.find('/') == font.npos) {
      const std::string file = App::Get().ContentFolder() + "fonts/" + font + ".ttf";
      if (std::filesystem::exists(file)) Add(*family, file.c_str(), 1);
    }
    // The bold font stands before the regular ones. Letters it lacks come from those, and Look
    // marks them to be thickened.
    if (bold) Add(*family, kBold, kNarrow);
    for (const char* file : kRegular) Add(*family, file, file == kRegular[0] ? kNarrow : 1);
    return *family;
  }

  // The reference holds until another font is added, which may move the table.
  const Face& FaceOf(const Letter& letter) const { return faces_[letter.face]; }
  FT_Library Library() const { return library_; }
  FT_Stroker Stroker() const { return stroker_; }

 private:
  Fonts() {
    if (FT_Init_FreeType(&library_) != 0 || FT_Stroker_New(library_, &stroker_) != 0) Log::Error("no fonts: FreeType");
    faces_.emplace_back();  // number 0: no font has the letter
  }

  void Add(Family& family, const char* file, float narrow) {
    // Entered as 0 before the file is opened: one that can't be read stays 0, is reported once and
    // joins no family. Families that name the same file share one face.
    auto [known, isNew] = files_.try_emplace(file, 0);
    if (isNew) {
      FT_Face face = nullptr;
      if (FT_New_Face(library_, file, 0, &face) != 0) {
        Log::Error(std::string("font can't be read: ") + file);
      } else {
        known->second = uint16_t(faces_.size());
        faces_.push_back({face, (face->style_flags & FT_STYLE_FLAG_BOLD) != 0, narrow});
      }
    }
    if (known->second) family.faces.push_back(known->second);
  }

  FT_Library library_ = nullptr;
  FT_Stroker stroker_ = nullptr;
  std::vector<Face> faces_;
  std::map<std::string, uint16_t> files_;
  std::map<std::pair<std::string, bool>, std::unique_ptr<Family>> families_;
};

float Ems(const Face& face, FT_Pos units) {
  // From the font's own units to parts of the font size: 1024 of 2048 units, narrowed by 0.92,
  // make 0.46.
  return face.narrow * units / face.face->units_per_EM;
}

Letter Look(const Family& family, char32_t code, bool bold) {
  auto& fonts = Fonts::Get();
  Letter letter;
  for (uint16_t number : family.faces) {
    letter.face = number;
    const Face& face = fonts.FaceOf(letter);
    letter.glyph = FT_Get_Char_Index(face.face, code);
    if (!letter.glyph) continue;
    letter.thicken = bold && !face.bold;
    // Unscaled, so the advance is in font units and doesn't depend on the size last painted.
    FT_Load_Glyph(face.face, letter.glyph, FT_LOAD_NO_SCALE);
    letter.advance = Ems(face, face.face->glyph->metrics.horiAdvance);
    return letter;
  }
  // No font has it: a box stands in.
  if (code != kMissing && !family.faces.empty()) return Look(family, kMissing, bold);
  // Face 0 has no font, so PaintLetter gives nothing for it, but the text still leaves a gap.
  return {.advance = 0.6f};
}

// Adds what a bitmap covers, the pen at the image's own.
LetterImage Take(const FT_Bitmap& bitmap, int left, int top) {
  LetterImage image;
  if (bitmap.pixel_mode != FT_PIXEL_MODE_GRAY || !bitmap.width || !bitmap.rows) return image;
  // An empty pixel all around keeps the edges soft when the screen scales letters.
  image = {left - 1, top - int(bitmap.rows) - 1, int(bitmap.width) + 2, int(bitmap.rows) + 2, {}};
  // Resizing fills with zeros, which is the empty rim; the rows are then copied one in from each
  // side. A bitmap of 10 by 12 becomes 12 by 14.
  image.cover.resize(size_t(image.width) * image.height);
  for (unsigned y = 0; y < bitmap.rows; ++y)
    std::copy_n(bitmap.buffer + std::ptrdiff_t(y) * bitmap.pitch, bitmap.width,
                &image.cover[(y + 1) * image.width + 1]);
  return image;
}

}  // namespace

Letter FindLetter(char32_t code, const std::string& font, bool bold) {
  // A code beyond Unicode would lie outside the pages.
  if (code > 0x10FFFF) code = 0xFFFD;
  static Family* own[2] = {&Fonts::Get().FamilyOf("", false), &Fonts::Get().FamilyOf("", true)};
  Family& family = font.empty() ? *own[bold] : Fonts::Get().FamilyOf(font, bold);
  auto& page = family.pages[code >> 8];
  if (!page) page = std::make_unique<Family::Page>();
  Letter& letter = page->letters[code & 255];
  if (!page->known[code & 255]) {
    letter = Look(family, code, bold);
    page->known[code & 255] = true;
  }
  return letter;
}

float Kerning(const Letter& left, const Letter& right) {
  const Face& face = Fonts::Get().FaceOf(left);
  // A kerning pair has a meaning within one font only. Face 0 has none to ask.
  if (left.face != right.face || !face.face || !FT_HAS_KERNING(face.face)) return 0;
  FT_Vector by{};
  FT_Get_Kerning(face.face, left.glyph, right.glyph, FT_KERNING_UNSCALED, &by);
  return Ems(face, by.x);
}

LetterImage PaintLetter(const Letter& letter, const LetterShape& shape) {
  const Face& own = Fonts::Get().FaceOf(letter);
  if (!own.face) return {};
  // Quarter pixels times 16 are FreeType's 1/64 pixels: 80 gives 1280, which is 20 pixels. At 72
  // dots per inch a point is a pixel.
  const int size = std::clamp(shape.size, 4, kLargest) * 16;  // 1/64 pixels
  FT_Set_Char_Size(own.face, FT_F26Dot6(size * own.narrow), size, 72, 72);
  // Light hinting puts the letters' feet and shoulders on whole pixels and leaves their width alone.
  if (FT_Load_Glyph(own.face, letter.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};
  FT_GlyphSlot slot = own.face->glyph;
  if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return {};
  if (letter.thicken) FT_Outline_Embolden(&slot->outline, size / 28);
  if (shape.outlined) {
    FT_Outline_Embolden(&slot->outline, kFirmer);
    // Emboldening grows the outline to the right and upwards; moving it back by half keeps the
    // letter in the middle of its rim.
    FT_Outline_Translate(&slot->outline, -kFirmer / 2, -kFirmer / 2);
  }
  if (shape.italic) {
    // In 16.16 fixed point. A point 10 pixels above the baseline moves 2 to the right, one on the
    // baseline stays.
    const FT_Matrix slant{0x10000, FT_Fixed(kSlant * 0x10000), 0, 0x10000};
    FT_Outline_Transform(&slot->outline, &slant);
  }
  // Comes after the hinting, which would otherwise pull the letter back: quarter 3 is 48/64, three
  // quarters of a pixel.
  FT_Outline_Translate(&slot->outline, shape.quarter * 16, 0);
  if (!shape.outline) {
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return {};
    return Take(slot->bitmap, slot->bitmap_left, slot->bitmap_top);
  }
  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(slot, &glyph) != 0) return {};
  // The rim's reach in 1/64 pixels: size 1280 gives 71, a little over one pixel; the clamp holds
  // it between 0.875 and 2.5.
  FT_Stroker_Set(Fonts::Get().Stroker(), std::clamp(size / 18, 56, 160), FT_STROKER_LINECAP_ROUND,
                 FT_STROKER_LINEJOIN_ROUND, 0);
  LetterImage image;
  // Each call puts its result in glyph and frees what was there; a failing one leaves glyph as it
  // was. So one FT_Done_Glyph is right in either case, after Take has copied the pixels.
  if (FT_Glyph_Stroke(&glyph, Fonts::Get().Stroker(), 1) == 0 &&
      FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
    auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
    image = Take(bitmap->bitmap, bitmap->left, bitmap->top);
  }
  FT_Done_Glyph(glyph);
  return image;
}

static std::unordered_map<uint64_t, LetterPicture>& Made() {
  static auto& made = *new std::unordered_map<uint64_t, LetterPicture>;
  return made;
}

void ForgetLetters() {
  // References that PictureOf returned end here.
  Made().clear();
}

const LetterPicture& PictureOf(const Letter& letter, const LetterShape& shape) {
  // Each property has bits of its own: the flags 0 to 3, quarter from 4, size from 8, glyph from
  // 20, face from 48. So size has to stay below 4096. A new property of the shape needs a place
  // here, or two pictures would share a key.
  const uint64_t key = uint64_t(letter.face) << 48 | uint64_t(letter.glyph) << 20 | uint64_t(shape.size) << 8 |
                       shape.quarter << 4 | letter.thicken << 3 | shape.outlined << 2 | shape.italic << 1 |
                       int(shape.outline);
  auto [found, isNew] = Made().try_emplace(key);
  if (!isNew) return found->second;
  const LetterImage image = PaintLetter(letter, shape);
  found->second.left = image.left;
  found->second.bottom = image.bottom;
  // A blank letter keeps its entry without a texture, so it isn't painted again.
  if (image.cover.empty()) return found->second;
  std::vector<uint32_t> pixels(image.cover.size());
  // White, with the cover as alpha in the top byte: 128 becomes 0x80FFFFFF.
  for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = 0xFFFFFF | uint32_t(image.cover[i]) << 24;
  found->second.patch = Texture::Share(image.width, image.height, pixels.data());
  return found->second;
}

const Texture::Patch& WhitePatch() {
  static auto& white = *new Texture::Patch;
  if (!white.texture) {
    const std::vector<uint32_t> pixels(16, 0xFFFFFFFF);
    white = Texture::Share(4, 4, pixels.data());
    // Only the inner 2 by 2 pixels are used, so that scaling blends white with white.
    white.area = {white.area.x + 1, white.area.y + 1, 2, 2};
  }
  return white;
}

}  // namespace KorvGame::Engine
