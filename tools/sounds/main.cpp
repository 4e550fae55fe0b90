// Makes the game's music and effects from assets/sounds/music.txt and effects.txt: sounds MUSIC EFFECTS OUT-FOLDER.
// Both files say how they are written.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <map>
#include <optional>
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
    // What rings beyond the end of a loop rings on at its beginning.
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

// The echo of a hall: four rows of reflections a side.
void addHall(Stereo& piece, double wet) {
    int salt = 0;
    for (Samples* side : {&piece.left, &piece.right}) {
        const Samples dry = *side;
        for (double delay : {.0297, .0371, .0411, .0437}) {
            std::vector<float> echo(size_t((delay + .0007 * salt) * RATE));
            float soft = 0;
            size_t at = 0;
            // Twice round a loop, so that its end is heard in its beginning.
            for (int round = piece.loops ? 0 : 1; round < 2; ++round)
                for (size_t i = 0; i < dry.size(); ++i, at = (at + 1) % echo.size()) {
                    const float back = echo[at];
                    soft += (back - soft) * .45f;
                    echo[at] = dry[i] + soft * .8f;
                    if (round == 1) (*side)[i] += back * float(wet / 4);
                }
        }
        ++salt;
    }
}

void write(const std::string& file, std::vector<const Samples*> channels, double peak) {
    float highest = 1e-6f;
    for (auto channel : channels)
        for (float one : *channel) highest = std::max(highest, std::abs(one));
    const size_t count = channels[0]->size();
    std::vector<int16_t> data;
    data.reserve(count * channels.size());
    for (size_t i = 0; i < count; ++i)
        for (auto channel : channels) data.push_back(int16_t((*channel)[i] / highest * float(peak * 32000)));

    std::ofstream out(file, std::ios::binary);
    auto number = [&](uint32_t value, int bytes) { out.write(reinterpret_cast<const char*>(&value), bytes); };
    const uint32_t size = uint32_t(data.size() * 2), frame = uint32_t(channels.size() * 2);
    out << "RIFF", number(size + 36, 4), out << "WAVEfmt ", number(16, 4), number(1, 2),
        number(uint32_t(channels.size()), 2);
    number(RATE, 4), number(RATE * frame, 4), number(frame, 2), number(16, 2), out << "data", number(size, 4);
    out.write(reinterpret_cast<const char*>(data.data()), std::streamsize(size));
    if (!out) fault(file, "can't be written");
}

// "from>to" or one number for both.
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
    double beat = .5, key = 293.66, hall = .5, peak = .6;
    bool loops = true;
    std::map<char, std::vector<Line>> parts;
};

struct Note {
    double at, beats;
    int tone;  // 1 to 7, 0 for a rest
    int octave = 0;
    bool trembles = false;
};

// The notes of a line and how many beats it lasts. Its bars are all as long as the first one.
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

void playLine(const Piece& piece, const Line& line, double start, Stereo& to) {
    int count = 0;
    for (const Note& note : readNotes(line).first) {
        if (note.tone == 0) continue;
        const double hertz = hertzOf(piece, note), seconds = note.beats * piece.beat;
        const double human = .004 * ((count * 7) % 5), accent = note.at == std::floor(note.at) ? 1 : .82;
        ++count;
        const int strokes = note.trembles ? std::max(2, int(seconds / .085)) : 1;
        for (int i = 0; i < strokes; ++i)
            to.add(play(line.instrument, hertz, hertz, seconds / strokes),
                   start + note.at * piece.beat + human + i * seconds / strokes, line.loud * accent * (i % 2 ? .75 : 1),
                   line.side);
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
    write(folder + "/" + piece.name + ".wav", {&sound.left, &sound.right}, piece.peak);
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
                else if (key == "order") piece->order = value;
                else if (key == "once") piece->loops = false;
                else fault(place, "no setting " + key);
            }
            continue;
        }
        Line line{place, "", ""};
        if (!piece || first.size() != 1 || !(words >> line.instrument >> line.loud >> line.side))
            fault(place, "belongs to no part");
        else if (play(line.instrument, 200, 200, .01).empty()) fault(place, "no instrument " + line.instrument);
        else std::getline(words, line.notes), piece->parts[first[0]].push_back(line);
    }
    finish();
}

// ---- Effects

void makeEffects(const std::string& file, const std::string& folder) {
    std::ifstream text(file);
    if (!text) return fault(file, "missing");
    int number = 0;
    for (std::string row; std::getline(text, row);) {
        const std::string place = file + ":" + std::to_string(++number);
        std::istringstream words(row);
        std::string name;
        if (!(words >> name) || name[0] == '#') continue;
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
            const Samples one = play(instrument, from, to, seconds);
            if (one.empty()) fault(place, "no instrument " + instrument);
            const size_t begin = size_t(start * RATE);
            sound.resize(std::max(sound.size(), begin + one.size()));
            for (size_t i = 0; i < one.size(); ++i) sound[begin + i] += one[i] * float(loud);
        }
        if (!sound.empty()) write(folder + "/" + name + ".wav", {&sound}, .5);
    }
}

}  // namespace

int main(int count, char** words) {
    if (count != 4) return std::cerr << "sounds MUSIC EFFECTS OUT-FOLDER\n", 2;
    makeMusic(words[1], words[3]);
    makeEffects(words[2], words[3]);
    return faults ? 1 : 0;
}
