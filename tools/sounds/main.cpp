// Makes the game's music and effects from assets/sounds/music.txt and effects.txt: sounds MUSIC EFFECTS OUT-FOLDER.
// Both files say how they are written.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <map>
#include <numbers>
#include <optional>
#include <random>
#include <sstream>

#include "instruments.h"

namespace {

int faults = 0;
void fault(const std::string& place, const std::string& what) {
    std::cerr << place << ": " << what << "\n";
    ++faults;
}

struct Stereo {
    Samples left, right;
    bool loops = false;

    void resize(double seconds) {
        left.resize(size_t(seconds * RATE));
        right.resize(left.size());
    }
    // Mixes a sound into the piece. What rings beyond the end of a loop rings on at its beginning.
    void add(const Samples& sound, double at, double loud, double side) {
        const size_t start = size_t(at * RATE), size = left.size();
        for (size_t i = 0; i < sound.size(); ++i) {
            if (start + i >= size && !loops) break;
            const size_t to = (start + i) % size;
            left[to] += sound[i] * float(loud * (1 - side));
            right[to] += sound[i] * float(loud * (1 + side));
        }
    }
};

struct Wall {
    std::vector<float> way;  // the samples that are on their way to the wall and back, which delays the echo
    float keep;
    float soft = 0;
    size_t at = 0;
};

// Adds the echo of a hall. Each of eight walls sends its sound on to the others. Every other wall stands on the right.
void addHall(Stereo& piece, double wet) {
    constexpr double FADES = 1.5;  // seconds until the echo has died away
    std::vector<Wall> walls;
    for (double delay : {.0231, .0273, .0311, .0353, .0397, .0431, .0463, .0509})
        walls.push_back({std::vector<float>(size_t(delay * RATE)), float(std::pow(.001, delay / FADES))});
    float deep[2]{};  // deep tones of the left and right channel, which get no echo, because drums would boom
    // A loop passes the hall twice, so that the echo of its end is heard at its beginning.
    for (int round = piece.loops ? 0 : 1; round < 2; ++round)
        for (size_t i = 0; i < piece.left.size(); ++i) {
            float* sides[]{&piece.left[i], &piece.right[i]};
            float in[2], echo[2]{}, all = 0;
            for (int side = 0; side < 2; ++side) {
                deep[side] += (*sides[side] - deep[side]) * .04f;
                in[side] = *sides[side] - deep[side];
            }
            for (size_t k = 0; k < walls.size(); ++k) {
                Wall& wall = walls[k];
                wall.soft += (wall.way[wall.at] - wall.soft) * .6f;
                echo[k % 2] += k % 4 < 2 ? wall.soft : -wall.soft;
                all += wall.soft;
            }
            for (size_t k = 0; k < walls.size(); ++k) {
                Wall& wall = walls[k];
                wall.way[wall.at] = in[k % 2] + (wall.soft - all / 4) * wall.keep;
                if (++wall.at == wall.way.size()) wall.at = 0;
            }
            for (int side = 0; side < 2; ++side)
                if (round == 1) *sides[side] += echo[side] * float(wet / 4);
        }
}

// The loudness that an ear perceives, in LUFS (ITU-R BS.1770): high tones count more than low ones, and pauses not at
// all. An effect, which has one channel, is as loud as its loudest moment.
double loudness(const std::vector<const Samples*>& channels) {
    constexpr size_t STEP = RATE / 10;
    // Filter coefficients b0 b1 b2 a1 a2 for 32000 samples a second.
    constexpr double EAR[2][5]{{1.51118, -2.46489, 1.04163, -1.53905, .626967}, {1, -2, 1, -1.98509, .985145}};
    std::vector<double> steps(channels[0]->size() / STEP + 4);
    for (auto channel : channels) {
        double kept[2][2]{};
        for (size_t i = 0; i < channel->size(); ++i) {
            double one = (*channel)[i];
            for (int k = 0; k < 2; ++k) {
                const double in = one, *f = EAR[k];
                one = f[0] * in + kept[k][0];
                kept[k][0] = f[1] * in - f[3] * one + kept[k][1];
                kept[k][1] = f[2] * in - f[4] * one;
            }
            steps[i / STEP] += one * one / STEP / 4 * (channels.size() == 1 ? 2 : 1);
        }
    }
    std::vector<double> moments;
    for (size_t i = 0; i + 3 < steps.size(); ++i)
        moments.push_back(steps[i] + steps[i + 1] + steps[i + 2] + steps[i + 3]);
    const double most = *std::max_element(moments.begin(), moments.end());
    const double least = channels.size() == 1 ? most : most / 16;
    double sum = 1e-12, count = 1e-12;
    for (double one : moments)
        if (one >= least) sum += one, ++count;
    return 10 * std::log10(sum / count) - .69;
}

void write(const std::string& file, std::vector<const Samples*> channels, double loud) {
    float highest = 1e-6f;
    for (auto channel : channels)
        for (float one : *channel) highest = std::max(highest, std::abs(one));
    constexpr double HIGHEST = .6;  // the highest sample allowed, since other sounds play at the same time
    const float gain = float(std::min(std::pow(10, (loud - loudness(channels)) / 20), HIGHEST / highest) * 32767);
    const size_t count = channels[0]->size();
    std::vector<int16_t> data;
    data.reserve(count * channels.size());
    for (size_t i = 0; i < count; ++i)
        for (auto channel : channels) data.push_back(int16_t(std::lround((*channel)[i] * gain)));

    std::ofstream out(file, std::ios::binary);
    auto number = [&](uint32_t value, int bytes) { out.write(reinterpret_cast<const char*>(&value), bytes); };
    const uint32_t size = uint32_t(data.size() * 2), frame = uint32_t(channels.size() * 2);
    out << "RIFF", number(size + 36, 4), out << "WAVEfmt ", number(16, 4), number(1, 2),
        number(uint32_t(channels.size()), 2);
    number(RATE, 4), number(RATE * frame, 4), number(frame, 2), number(16, 2), out << "data", number(size, 4);
    out.write(reinterpret_cast<const char*>(data.data()), std::streamsize(size));
    if (!out) fault(file, "can't be written");
}

// Reads a pitch: "from>to", or one number for both.
std::pair<double, double> slide(const std::string& word) {
    const double from = std::atof(word.c_str());
    const size_t arrow = word.find('>');
    return {from, arrow == std::string::npos ? from : std::atof(word.c_str() + arrow + 1)};
}

// ---- Music

struct Line {
    std::string place, instrument, notes;
    double loud = 1, side = 0;
};
struct Piece {
    std::string name, order;
    double beat = .5, key = 293.66, hall = .5, loud = -24;
    bool loops = true;
    std::map<char, std::vector<Line>> parts;
};

struct Note {
    double at, beats;
    int tone;  // a step of the scale, 1 to 7; 0 for a rest
    int octave = 0;
    bool trembles = false;
    int slide = 0;  // slides to the note from the step below (-1) or above (1)
};

// Reads a line's notes and its length in beats. All bars must be as long as the first one.
std::pair<std::vector<Note>, double> readNotes(const Line& line) {
    std::vector<Note> notes;
    double at = 0, bar = 0, began = 0;
    std::istringstream words(line.notes + " |");
    for (std::string word; words >> word;) {
        if (word == "|") {
            if (bar == 0) bar = at;
            if (at - began != bar)
                fault(line.place, "the bar that ends at beat " + std::to_string(int(at)) + " has another length");
            began = at;
            continue;
        }
        if (word == "-") {
            if (!notes.empty()) notes.back().beats += 1;
            at += 1;
            continue;
        }
        Note note{at, 1, word[0] == 'x' ? 1 : word[0] - '0'};
        if (note.tone < 0 || note.tone > 7) fault(line.place, "no note " + word);
        for (char mark : word.substr(1)) {
            if (mark == '\'') ++note.octave;
            else if (mark == ',') --note.octave;
            else if (mark == '_') note.beats /= 2;
            else if (mark == '.') note.beats *= 1.5;
            else if (mark == '~') note.trembles = true;
            else if (mark == '/') note.slide = -1;
            else if (mark == '\\') note.slide = 1;
            else fault(line.place, "no mark " + std::string(1, mark));
        }
        at += note.beats;
        notes.push_back(note);
    }
    return {notes, at};
}

double hertzOf(const Piece& piece, const Note& note) {
    constexpr int STEPS[]{0, 0, 2, 4, 5, 7, 9, 11};
    return piece.key * std::pow(2, note.octave + STEPS[note.tone] / 12.);
}

// Plays a line as a musician would: notes come a little early or late, a phrase of four bars swells and ebbs, and notes
// on a beat are stronger.
void playLine(const Piece& piece, const Line& line, double start, Stereo& to) {
    static std::minstd_rand chance(11);  // a fixed seed, so that every build makes the same performance
    auto uneven = [] { return double(chance() % 2001) / 1000 - 1; };
    double late = 0;
    for (const Note& note : readNotes(line).first) {
        if (note.tone == 0) continue;
        const double hertz = hertzOf(piece, note), seconds = note.beats * piece.beat;
        const double from = hertz * std::pow(2, note.slide / 6.);
        const double accent = std::fmod(note.at, 4) == 0 ? 1 : note.at == std::floor(note.at) ? .88 : .76;
        const double swell = .86 + .14 * std::sin(std::numbers::pi * std::fmod(note.at / 16, 1));
        late = late * .7 + .004 * uneven();
        const int strokes = note.trembles ? std::max(2, int(seconds / .082)) : 1;
        for (int i = 0; i < strokes; ++i) {
            const double part = double(i) / strokes, when = part * seconds + late + (i ? .006 * uneven() : 0);
            const double force = accent * swell * (1 + .09 * uneven()) * (i ? .34 + .18 * part : 1);
            to.add(play(line.instrument, {i ? hertz : from, hertz, seconds / strokes, .11, force}),
                   std::max(start + note.at * piece.beat + when, 0.), line.loud * force, line.side);
        }
    }
}

void perform(const Piece& piece, const std::string& folder) {
    std::vector<std::pair<char, double>> starts;
    double length = 0;
    for (char part : piece.order) {
        auto found = piece.parts.find(part);
        if (found == piece.parts.end()) {
            fault(piece.name, std::string("no part ") + part);
            continue;
        }
        starts.emplace_back(part, length);
        const double beats = readNotes(found->second.front()).second;
        for (auto& line : found->second)
            if (readNotes(line).second != beats) fault(line.place, "is not as long as the first line of its part");
        length += beats * piece.beat;
    }
    Stereo sound;
    sound.loops = piece.loops;
    sound.resize(length + (piece.loops ? 0 : 2));
    for (auto [part, start] : starts)
        for (auto& line : piece.parts.at(part)) playLine(piece, line, start, sound);
    addHall(sound, piece.hall);
    write(folder + "/" + piece.name + ".wav", {&sound.left, &sound.right}, piece.loud);
}

void makeMusic(const std::string& file, const std::string& folder) {
    std::ifstream text(file);
    if (!text) return fault(file, "missing");
    std::optional<Piece> piece;
    auto finish = [&] {
        if (piece) perform(*piece, folder);
    };
    int number = 0;
    for (std::string row; std::getline(text, row);) {
        const std::string place = file + ":" + std::to_string(++number);
        std::istringstream words(row);
        std::string first;
        if (!(words >> first) || first[0] == '#') continue;
        if (first == "piece") {
            finish();
            piece.emplace();
            words >> piece->name;
            for (std::string word; words >> word;) {
                const size_t equals = word.find('=');
                const std::string key = word.substr(0, equals),
                                  value = equals == std::string::npos ? "" : word.substr(equals + 1);
                if (key == "beat") piece->beat = std::stod(value);
                else if (key == "key") piece->key = std::stod(value);
                else if (key == "hall") piece->hall = std::stod(value);
                else if (key == "loud") piece->loud = std::stod(value);
                else if (key == "order") piece->order = value;
                else if (key == "once") piece->loops = false;
                else fault(place, "no setting " + key);
            }
            continue;
        }
        Line line{place, "", ""};
        if (!piece || !(words >> line.instrument >> line.loud >> line.side)) fault(place, "belongs to no part");
        else if (play(line.instrument, {200, 200, .01}).empty()) fault(place, "no instrument " + line.instrument);
        else {
            std::getline(words, line.notes);
            for (char part : first) piece->parts[part].push_back(line);
        }
    }
    finish();
}

// ---- Effects

// Cuts off the silent end of an effect, which would keep other effects from being played.
void endWhenSilent(Samples& sound) {
    constexpr size_t FADE = RATE / 100;
    float highest = 0;
    for (float one : sound) highest = std::max(highest, std::abs(one));
    while (sound.size() > FADE && std::abs(sound.back()) < highest / 300) sound.pop_back();
    for (size_t i = 0; i < std::min(FADE, sound.size()); ++i) sound[sound.size() - 1 - i] *= float(i) / FADE;
}

void makeEffects(const std::string& file, const std::string& folder) {
    std::ifstream text(file);
    if (!text) return fault(file, "missing");
    int number = 0;
    for (std::string row; std::getline(text, row);) {
        const std::string place = file + ":" + std::to_string(++number);
        std::istringstream words(row);
        std::string name;
        if (!(words >> name) || name[0] == '#') continue;
        double level = 0;
        if (!(words >> level)) fault(place, "doesn't say how loud it is");
        Samples sound;
        for (std::string layer; std::getline(words, layer, ';');) {
            std::istringstream values(layer);
            std::string instrument, pitch;
            double seconds = 0, loud = 1, start = 0;
            if (!(values >> instrument >> pitch >> seconds)) {
                fault(place, "\"" + layer + "\" needs an instrument, a pitch and a length");
                continue;
            }
            for (std::string word; values >> word;)
                (word[0] == '@' ? start : loud) = std::atof(word.c_str() + (word[0] == '@'));
            const auto [from, to] = slide(pitch);
            const Samples one = play(instrument, {from, to, seconds});
            if (one.empty()) fault(place, "no instrument " + instrument);
            const size_t begin = size_t(start * RATE);
            sound.resize(std::max(sound.size(), begin + one.size()));
            for (size_t i = 0; i < one.size(); ++i) sound[begin + i] += one[i] * float(loud);
        }
        if (sound.empty()) continue;
        endWhenSilent(sound);
        write(folder + "/" + name + ".wav", {&sound}, level);
    }
}

}  // namespace

int main(int count, char** words) {
    if (count != 4) return std::cerr << "sounds MUSIC EFFECTS OUT-FOLDER\n", 2;
    makeMusic(words[1], words[3]);
    makeEffects(words[2], words[3]);
    return faults ? 1 : 0;
}
