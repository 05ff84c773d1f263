/*
 * Turns TMX text into a TmxDocument. The map's own attributes are read and checked first, then its
 * tilesets, then its layers, whose cells come from CSV, from Base64 or from tile elements. All
 * three ways end in raw 32-bit numbers, which TilesOfLayer splits into a picture and its flips.
 */
#include "model/map/TmxDocument.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <charconv>
#include <cstring>
#include <pugixml.hpp>

namespace KorvGame {
namespace {

constexpr int kLongestTmxSide = 4096;

std::vector<uint32_t> NumbersOfCsv(std::string_view text) {
  std::vector<uint32_t> numbers;
  for (const char *at = text.data(), *end = at + text.size(); at < end;) {
    uint32_t number = 0;
    const char* next = std::from_chars(at, end, number).ptr;
    if (next != at) numbers.push_back(number);
    // Steps over the character that stopped from_chars, so "1,,2" gives 1 and 2. A number too big
    // for 32 bits is kept as 0, and the cells after it keep their places.
    at = next + (next != end);
  }
  return numbers;
}

std::vector<uint32_t> NumbersOfBase64(std::string text, bool isPacked, size_t count) {
  std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
  std::vector<unsigned char> bytes(text.size());
  const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
  if (size <= 0) return {};
  // EVP_DecodeBlock counts the padding as up to two bytes more, which the division drops: four
  // cells are 16 bytes, reported as 18, and 18 / 4 is 4.
  std::vector<uint32_t> numbers(isPacked ? count : size_t(size) / 4);
  if (!isPacked) return std::memcpy(numbers.data(), bytes.data(), numbers.size() * 4), numbers;
  // Adding 32 lets zlib tell by the header which of the two formats it has.
  constexpr int kZlibOrGzip = MAX_WBITS + 32;
  z_stream stream{.next_in = bytes.data(), .avail_in = uInt(size)};
  if (inflateInit2(&stream, kZlibOrGzip) != Z_OK) return {};
  stream.next_out = reinterpret_cast<Bytef*>(numbers.data());
  stream.avail_out = uInt(count * 4);
  inflate(&stream, Z_FINISH);
  // Data that ends early gives fewer cells, as only those that came out whole are kept.
  numbers.resize(stream.total_out / 4);
  inflateEnd(&stream);
  return numbers;
}

std::vector<TmxTile> TilesOfLayer(pugi::xml_node data, size_t count) {
  const std::string_view encoding = data.attribute("encoding").value();
  std::vector<uint32_t> numbers;
  if (encoding == "csv") numbers = NumbersOfCsv(data.child_value());
  if (encoding == "base64")
    numbers = NumbersOfBase64(data.child_value(), *data.attribute("compression").value(), count);
  for (pugi::xml_node tile : data.children("tile")) numbers.push_back(tile.attribute("gid").as_uint());
  std::vector<TmxTile> tiles;
  // The top three bits are flips, the rest is the picture: 0xA0000005 is picture 5, flipped
  // horizontally and diagonally.
  for (uint32_t n : numbers) tiles.push_back({n & 0x1FFFFFFF, n >> 29 & 1, n >> 30 & 1, n >> 31});
  return tiles;
}

}  // namespace

std::optional<TmxDocument> ReadTmx(std::string_view xml) {
  pugi::xml_document file;
  if (!file.load_buffer(xml.data(), xml.size())) return std::nullopt;
  const auto number = [](pugi::xml_node node, const char* name) { return std::max(node.attribute(name).as_int(), 0); };
  const pugi::xml_node map = file.child("map");
  TmxDocument read{number(map, "width"), number(map, "height"), number(map, "tilewidth"), number(map, "tileheight"),
                   map.attribute("orientation").value()};
  // Text without a map element has a TileWidth of 0 and ends here. The limit on the sides must
  // come before the layers are read, since it keeps Width * Height within an int: at most
  // 16,777,216.
  if (!read.TileWidth || std::max(read.Width, read.Height) > kLongestTmxSide) return std::nullopt;
  for (pugi::xml_node set : map.children("tileset"))
    read.Tilesets.push_back({set.attribute("name").value(), number(set, "firstgid"), number(set, "tilewidth"),
                             number(set, "tileheight"), number(set, "margin"), number(set, "spacing"),
                             number(set.child("image"), "width"), number(set.child("image"), "height")});
  for (pugi::xml_node layer : map.children("layer"))
    read.Layers.push_back(
        {layer.attribute("name").value(), TilesOfLayer(layer.child("data"), size_t(read.Width * read.Height))});
  return read;
}

}  // namespace KorvGame
