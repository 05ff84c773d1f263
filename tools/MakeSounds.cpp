// Plays content/sounds.txt into .wav files: MakeSounds <notes> <folder>. The text itself says how it is written.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <random>
#include <sstream>
#include <string>
#include <vector>

namespace {

constexpr int kRate = 22050;
constexpr float kTurn = 6.2831853f;

std::minstd_rand dice(1);  // the same noise in every build
float Noise() {
  return std::uniform_real_distribution<float>(-1, 1)(dice);
}

// A note of an instrument: "seconds" is how long it is held; what it returns may ring on.
using Samples = std::vector<float>;
using Instrument = std::function<Samples(float pitch, float seconds)>;

// Each sample from its time in seconds, for a length in seconds.
template <class F>
Samples Each(float seconds, F&& at) {
  Samples s(size_t(seconds * kRate));
  for (size_t i = 0; i < s.size(); ++i) s[i] = at(float(i) / kRate);
  return s;
}

// Swells, is held and fades.
float Held(float t, float seconds, float swell, float fade) {
  return std::min({1.f, t / swell, std::max(0.f, (seconds + fade - t) / fade)});
}

// Noise without what lies above "cut" (0..1).
std::function<float()> Dull(float cut) {
  return [cut, last = 0.f]() mutable { return last += cut * (Noise() - last); };
}

Samples Pluck(float pitch, float) {  // a string: the higher partials end sooner
  return Each(1.6f, [&](float t) {
    float sum = 0;
    for (int n = 1; n <= 8; ++n) sum += std::sin(kTurn * pitch * n * t) / n * std::exp(-(1.2f + 1.6f * n) * t);
    return sum * std::min({1.f, t * 400, (1.6f - t) * 4});
  });
}

Samples Bell(float pitch, float) {
  static const float kPartials[][3] = {{1, 1, 2.5f}, {2, .5f, 4}, {2.76f, .35f, 6}, {5.4f, .2f, 10}};
  return Each(1.4f, [&](float t) {
    float sum = 0;
    for (auto& [ratio, loud, fade] : kPartials) sum += loud * std::sin(kTurn * pitch * ratio * t) * std::exp(-fade * t);
    return sum * std::min(1.f, t * 500) * std::min(1.f, (1.4f - t) * 5);
  });
}

Samples Flute(float pitch, float seconds) {
  auto breath = Dull(0.3f);
  return Each(seconds + 0.15f, [&](float t) {
    const float turn = kTurn * (pitch * t + 0.04f * std::sin(kTurn * 5 * t));
    return (std::sin(turn) + 0.2f * std::sin(2 * turn) + 0.05f * breath()) * Held(t, seconds, 0.06f, 0.15f);
  });
}

Samples Horn(float pitch, float seconds) {
  return Each(seconds + 0.3f, [&](float t) {
    float sum = 0;
    for (int n = 1; n <= 7; ++n) sum += std::sin(kTurn * pitch * n * t) / n * std::min(1.f, t * 12 / n);
    return sum * Held(t, seconds, 0.08f, 0.3f);
  });
}

Samples Drum(float pitch, float) {
  auto skin = Dull(0.4f);
  float turn = 0;
  return Each(0.5f, [&](float t) {
    turn += kTurn * pitch * (1 + 2 * std::exp(-40 * t)) / kRate;
    return std::sin(turn) * std::exp(-9 * t) + 0.5f * skin() * std::exp(-50 * t);
  });
}

Samples Tick(float pitch, float) {  // wood on wood
  return Each(0.09f, [&](float t) {
    return (std::sin(kTurn * pitch * t) + 0.4f * std::sin(kTurn * pitch * 2.6f * t)) * std::exp(-60 * t);
  });
}

Samples Metal(float pitch, float) {  // hammer, sword
  return Each(0.6f, [&](float t) {
    float sum = 0.4f * Noise() * std::exp(-90 * t);
    for (float ratio : {1.f, 1.47f, 2.09f, 2.56f, 3.9f}) sum += 0.3f * std::sin(kTurn * pitch * ratio * t);
    return sum * std::exp(-9 * t);
  });
}

Samples Wind(float pitch, float seconds) {  // the higher the pitch, the brighter
  auto air = Dull(std::min(0.9f, pitch / 2000));
  return Each(seconds + 0.2f, [&](float t) {
    return air() * (0.7f + 0.3f * std::sin(kTurn * 0.9f * t)) * Held(t, seconds, seconds * 0.3f, 0.2f);
  });
}

Samples Growl(float pitch, float seconds) {
  auto throat = Dull(0.2f);
  float turn = 0, voice = 0;
  return Each(seconds + 0.3f, [&](float t) {
    turn += pitch * (1 + 0.5f * std::sin(3.1416f * std::min(1.f, t / seconds))) / kRate;
    voice += 0.1f * (2 * (turn - std::floor(turn)) - 1 - voice);  // its bare edge would buzz like a machine
    return (voice + throat()) * (0.7f + 0.3f * std::sin(kTurn * 27 * t)) * Held(t, seconds, 0.12f, 0.3f);
  });
}

const std::map<std::string, std::pair<Instrument, float>> kInstruments = {  // and how loud
    {"pluck", {Pluck, 0.5f}}, {"bell", {Bell, 0.4f}}, {"flute", {Flute, 0.25f}},
    {"horn", {Horn, 0.2f}},   {"drum", {Drum, 0.8f}}, {"tick", {Tick, 0.5f}},
    {"metal", {Metal, 0.4f}}, {"wind", {Wind, 0.6f}}, {"growl", {Growl, 0.5f}}};

// "A4" is 440; "#" raises by a half tone. 0 for anything else.
float Pitch(const std::string& note) {
  const size_t place = std::string("C D EF G A B").find(note.empty() ? ' ' : note[0]);
  if (place == std::string::npos || note[0] == ' ' || !isdigit(note.back())) return 0;
  return 440 * std::exp2((int(place) - 9 + (note.size() > 2 && note[1] == '#')) / 12.f + (note.back() - '4'));
}

void Add(Samples& to, const Samples& what, size_t at, float loud) {
  if (to.size() < at + what.size()) to.resize(at + what.size());
  for (size_t i = 0; i < what.size(); ++i) to[at + i] += loud * what[i];
}

struct Piece {
  Samples samples;
  size_t loop = 0;  // in samples; what rings on at the end is heard at the start
  bool soft = false;
};

// What makes all of a kind equally loud to the ear: by their loudest tenth of a second, the lowest notes counting less.
// By its highest sample alone, a horn would be four times as loud as a tick.
float Loudness(const Samples& s, float wanted, float highest) {
  float peak = 0.01f, low = 0, most = 1e-6f, sum = 0;
  std::vector<float> heard;
  for (float f : s) {
    peak = std::max(peak, std::abs(f));
    low += 0.07f * (f - low);  // below 250 Hz
    heard.push_back((f - low) * (f - low));
    sum += heard.back();
    if (heard.size() > kRate / 10) sum -= heard[heard.size() - 1 - kRate / 10];
    most = std::max(most, sum / (kRate / 10));
  }
  return std::min(wanted / std::sqrt(most), highest / peak);
}

bool Save(const std::string& file, Piece piece) {
  Samples& s = piece.samples;
  if (piece.loop) {
    for (size_t i = piece.loop; i < s.size(); ++i) s[i % piece.loop] += s[i];
    s.resize(piece.loop);
  }
  const float loud = Loudness(s, piece.soft ? 0.07f : 0.11f, 0.5f) * 32767;
  std::vector<int16_t> out(s.size());
  for (size_t i = 0; i < s.size(); ++i) out[i] = int16_t(std::lround(s[i] * loud));
  const uint32_t bytes = uint32_t(out.size() * 2);
  const uint32_t header[] = {0x46464952, bytes + 36, 0x45564157, 0x20746D66, 16,   0x00010001,
                             kRate,      kRate * 2,  0x00100002, 0x61746164, bytes};
  std::ofstream stream(file, std::ios::binary);
  stream.write(reinterpret_cast<const char*>(header), sizeof header);
  stream.write(reinterpret_cast<const char*>(out.data()), bytes);
  return bool(stream);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) return std::cerr << "MakeSounds <notes> <folder>\n", 2;
  std::ifstream notes(arguments[1]);
  std::map<std::string, Piece> pieces;
  int number = 0;
  for (std::string line; std::getline(notes, line);) {
    ++number;
    std::istringstream words(line);
    std::string name, instrument, word;
    float beat = 0;
    if (!(words >> name) || name[0] == '#') continue;
    auto wrong = [&](const std::string& what) {
      std::cerr << arguments[1] << ":" << number << ": " << what << "\n";
      return 1;
    };
    words >> instrument >> beat;
    const auto kind = kInstruments.find(instrument);
    if (kind == kInstruments.end() || beat <= 0) return wrong("an instrument and the length of a beat must follow");
    Piece& piece = pieces[name];
    float at = 0;  // beats
    while (words >> word) {
      if (word == "loop") {
        piece.loop = std::max(piece.loop, size_t(at * beat * kRate));
        continue;
      }
      if (word == "soft") {
        piece.soft = true;
        continue;
      }
      float beats = 1;
      if (const size_t colon = word.find(':'); colon != word.npos) {
        beats = std::strtof(word.c_str() + colon + 1, nullptr);
        word.resize(colon);
      }
      std::istringstream chord(word);
      for (std::string note; word != "." && std::getline(chord, note, '+');) {
        const float pitch = Pitch(note);
        if (pitch == 0) return wrong("no note: " + note);
        Add(piece.samples, kind->second.first(pitch, beats * beat), size_t(at * beat * kRate), kind->second.second);
      }
      at += beats;
    }
  }
  for (auto& [name, piece] : pieces)
    if (!Save(std::string(arguments[2]) + "/" + name + ".wav", std::move(piece)))
      return std::cerr << "can't write\n", 1;
  return pieces.empty();
}
