#include "instruments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <numbers>
#include <numeric>
#include <random>

namespace {

constexpr double TURN = 2 * std::numbers::pi;

std::minstd_rand chance(7);  // the same sounds in every build
float hiss() { return float(chance() % 20001) / 10000 - 1; }

struct Tone {
    double hertz, end, seconds;
    double pitch(double at) const { return hertz * std::pow(end / hertz, std::clamp(at / seconds, 0., 1.)); }
};

Samples silence(double seconds) { return Samples(size_t(std::max(seconds, .01) * RATE)); }

// Lets a band of the spectrum through; the band may move.
class Band {
public:
    float operator()(float in, double hertz, double narrow) {
        const double f = 2 * std::sin(std::numbers::pi * std::min(hertz, RATE / 6.5) / RATE);
        low += f * band;
        const double high = in - low - band / narrow;
        band += f * high;
        return float(band);
    }

private:
    double low = 0, band = 0;
};

// A string: a burst of noise that runs round in a loop and loses its edge at each turn.
Samples string(const Tone& tone, double bright, double ring, double shiver) {
    const double length = tone.seconds + ring;
    Samples out = silence(length);
    const double period = RATE / tone.hertz;
    std::vector<double> loop(size_t(period) + 4);
    double soft = 0;
    for (double& one : loop) one = soft += (hiss() - soft) * bright;
    const double middle = std::accumulate(loop.begin(), loop.end(), 0.) / double(loop.size());
    for (double& one : loop) one -= middle;
    const double dull = std::clamp(130 / tone.hertz, .06, .5);             // short strings would fall silent at once
    const double keep = std::pow(.001, 1 / (tone.hertz * length * 1.15));  // down to a thousandth at the end
    const size_t size = loop.size();
    size_t at = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE;
        const double bend = 1 + shiver * std::sin(TURN * 5.2 * now) * std::clamp((now - .25) * 2, 0., 1.);
        const double back = std::min(RATE / (tone.pitch(now) * bend) - dull, double(size) - 2);
        const double place = double(at + size) - back;
        const size_t whole = size_t(place);
        const double part = place - double(whole);
        const double first = loop[whole % size], second = loop[(whole + 1) % size],
                     before = loop[(whole + size - 1) % size];
        const double fresh = first + (second - first) * part, old = before + (first - before) * part;
        loop[at] = (fresh + (old - fresh) * dull) * keep;
        out[i] = float(loop[at]);
        at = (at + 1) % size;
    }
    return out;
}

// Pipe and bow: a few partials with a slow beginning, breath and a shiver of the hand.
Samples blown(const Tone& tone, const std::vector<double>& partials, double breath, double attack) {
    Samples out = silence(tone.seconds + .18);
    double phase = 0;
    Band air;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE;
        const double shiver = 1 + .006 * std::sin(TURN * 5 * now) * std::clamp((now - .3) * 2, 0., 1.);
        phase += tone.pitch(now) * shiver / RATE;
        double sum = 0;
        for (size_t k = 0; k < partials.size(); ++k) sum += partials[k] * std::sin(TURN * phase * double(k + 1));
        const double loud = std::min(now / attack, 1.) * std::clamp((tone.seconds + .16 - now) / .16, 0., 1.);
        out[i] = float((sum * .4 + air(hiss(), tone.hertz * 2, 3) * breath) * loud);
    }
    return out;
}

struct Partial {
    double times, loud, seconds;
};

// Skins, bells and gongs: partials that die away one after the other, and a stroke of noise.
Samples struck(const Tone& tone, const std::vector<Partial>& partials, double stroke, double drop = 1,
               double swell = .001) {
    double length = .1;
    for (auto& one : partials) length = std::max(length, one.seconds);
    Samples out = silence(length * 1.1);
    std::vector<double> phases(partials.size());
    Band skin;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE, fall = 1 + (drop - 1) * std::exp(-now * 28);
        double sum = skin(hiss(), std::max(tone.hertz * 6, 300.), 1.2) * stroke * std::exp(-now * 70);
        for (size_t k = 0; k < partials.size(); ++k) {
            phases[k] += tone.hertz * partials[k].times * fall / RATE;
            sum += std::sin(TURN * phases[k]) * partials[k].loud * std::exp(-now * 6 / partials[k].seconds);
        }
        out[i] = float(sum * std::min(now / swell, 1.));
    }
    return out;
}

Samples wind(const Tone& tone, double narrow, double attack) {
    Samples out = silence(tone.seconds);
    Band band;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE, part = now / tone.seconds;
        out[i] = float(band(hiss(), tone.pitch(now), narrow) * std::min(part / attack, 1.) * std::pow(1 - part, 1.5));
    }
    return out;
}

Samples beep(const Tone& tone) {
    Samples out = silence(tone.seconds);
    double phase = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE;
        phase += tone.pitch(now) / RATE;
        out[i] = float((std::sin(TURN * phase) + .25 * std::sin(TURN * phase * 2)) * std::min(now / .005, 1.) *
                       std::pow(1 - now / tone.seconds, 2) * .7);
    }
    return out;
}

// A shout: the buzz of vocal cords through the mouth's three openings.
Samples shout(const Tone& tone, std::array<double, 3> openings, double rough) {
    Samples out = silence(tone.seconds);
    std::array<Band, 3> mouth;
    double phase = 0, growl = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE, part = now / tone.seconds;
        growl += (hiss() - growl) * .004;
        phase += tone.pitch(now) * (1 + .25 * std::sin(part * std::numbers::pi)) * (1 + rough * growl * 8) / RATE;
        const float buzz =
            float(1 - 2 * (phase - std::floor(phase))) + hiss() * float(.2 + rough * .5 + .6 * std::exp(-now * 40));
        double sum = 0;
        for (size_t k = 0; k < 3; ++k) sum += mouth[k](buzz, openings[k] * (1 + .15 * part), 7) * (k == 0 ? 1 : .5);
        out[i] = float(sum * .16 * std::min(now / .03, 1.) * std::pow(1 - part, .8));
    }
    return out;
}

using Maker = std::function<Samples(const Tone&)>;
// clang-format off
const std::map<std::string, Maker> INSTRUMENTS{
    {"zheng",   [](const Tone& t) { return string(t, .55, 1.9, .004); }},
    {"pipa",    [](const Tone& t) { return string(t, .9, .45, 0); }},
    {"bass",    [](const Tone& t) { return string(t, .25, 1.2, 0); }},
    {"flute",   [](const Tone& t) { return blown(t, {1, .32, .12, .05}, .22, .07); }},
    {"strings", [](const Tone& t) { return blown(t, {1, .6, .42, .3, .2, .12, .08}, .05, .16); }},
    {"drum",    [](const Tone& t) { return struck(t, {{1, 1, .7}, {1.6, .5, .35}, {2.3, .25, .2}}, 1.2, 1.7); }},
    {"rim",     [](const Tone& t) { return struck(t, {{1, .5, .07}, {1.52, .4, .05}, {2.9, .2, .03}}, .9); }},
    {"wood",    [](const Tone& t) { return struck(t, {{1, .8, .11}, {2.42, .3, .06}}, .35, 1.05); }},
    {"bell",    [](const Tone& t) { return struck(t, {{1, .6, t.seconds}, {2.76, .3, t.seconds * .6}, {5.4, .14, t.seconds * .3}}, .1); }},
    {"gong",    [](const Tone& t) { return struck(t, {{1, .6, 4}, {1.48, .45, 3.2}, {2.06, .4, 2.6}, {2.71, .3, 2}, {3.9, .2, 1.4}}, .3, .985, .03); }},
    {"cymbal",  [](const Tone& t) { return wind({9000, 5200, t.seconds}, .8, .01); }},
    {"noise",   [](const Tone& t) { return wind(t, 2.2, .12); }},
    {"tone",    beep},
    {"man",     [](const Tone& t) { return shout(t, {760, 1150, 2600}, .15); }},
    {"woman",   [](const Tone& t) { return shout(t, {950, 1450, 3000}, .08); }},
    {"beast",   [](const Tone& t) { return shout(t, {420, 900, 2100}, .8); }},
};
// clang-format on

}  // namespace

Samples play(const std::string& instrument, double hertz, double end, double seconds) {
    auto found = INSTRUMENTS.find(instrument);
    return found == INSTRUMENTS.end() ? Samples{} : found->second({hertz, end, std::max(seconds, .01)});
}
