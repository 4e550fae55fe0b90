#include "instruments.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <functional>
#include <map>
#include <numbers>
#include <random>
#include <utility>

namespace {

constexpr double TURN = 2 * std::numbers::pi;

std::minstd_rand chance(7);  // a fixed seed, so that every build makes the same sounds
float hiss() { return float(chance() % 20001) / 10000 - 1; }
double uneven(double part) { return 1 + part * hiss(); }

double pitchOf(const Tone& tone, double at) {
    if (tone.end == tone.hertz) return tone.hertz;
    const double part = at / (tone.slide > 0 ? tone.slide : tone.seconds);
    return tone.hertz * std::pow(tone.end / tone.hertz, std::clamp(part, 0., 1.));
}

Samples silence(double seconds) { return Samples(size_t(std::max(seconds, .01) * RATE)); }

// A filter that lets one band of frequencies through. The band's middle may change while a sound is filtered.
class Band {
public:
    float operator()(float in, double hertz, double narrow) {
        if (hertz != at) f = 2 * std::sin(std::numbers::pi * std::min(at = hertz, RATE / 6.5) / RATE);
        low += f * band;
        const double high = in - low - band / narrow;
        band += f * high;
        return float(band);
    }

private:
    double at = 0, f = 0, low = 0, band = 0;
};

// A string that swings in one plane. The string's wave is stored in a loop, and becomes smoother each time it is
// played.
class Swing {
public:
    // A string that is plucked at a part of its length starts as a pulse of that width. It can slide down an octave.
    Swing(double period, double place, double bright) : loop(std::bit_ceil(size_t(period * 2) + 6)) {
        double soft = 0;
        for (int round = 0; round < 2; ++round)
            for (size_t i = 0; i < loop.size(); ++i) {
                const double phase = std::fmod(double(i) / period, 1);
                loop[i] = soft += ((phase < place ? 1 - place : -place) * uneven(.15) - soft) * bright;
            }
    }
    double next(double period, double dull, double keep) {
        const double place = double(at + loop.size()) - std::min(period - dull, double(loop.size()) - 3);
        const size_t whole = size_t(place);
        // Reads between two samples by a curve through four points. A line through two would make some notes far duller
        // than others.
        const double d = place - double(whole), a = one(whole - 1), b = one(whole), c = one(whole + 1),
                     e = one(whole + 2);
        const double now =
            b + d * (c - a / 3 - b / 2 - e / 6 + d * ((a + c) / 2 - b + d * ((e - a) / 6 + (b - c) / 2)));
        const double out = (now + (before - now) * dull) * keep;
        before = now;
        loop[at] = out;
        at = (at + 1) % loop.size();
        return out;
    }

private:
    double one(size_t place) const { return loop[place & (loop.size() - 1)]; }

    std::vector<double> loop;
    size_t at = 0;
    double before = 0;
};

struct Lute {
    double place;                // where the finger plucks, as a part of the string
    double bright;               // how bright the fingernail makes the tone
    double dull;                 // how fast the tone gets duller
    double ring;                 // seconds until a string of 262 Hz is silent
    double knock;                // how loud the finger knocks on the wood
    double release;              // seconds from the end of the tone until a hand has stopped the string
    double loud;                 // volume that makes all lutes equally loud
    std::array<double, 4> body;  // frequencies at which the wooden body resounds
};

// A plucked string in a wooden body. It swings in two planes, which fade at different speeds and beat against each
// other.
Samples plucked(const Tone& tone, const Lute& lute) {
    const double ring = lute.ring * std::pow(262 / tone.hertz, .3);
    const double length = std::min(tone.seconds + lute.release, ring);
    Samples out = silence(length);
    const double period = RATE / tone.hertz, dull = std::clamp(lute.dull / tone.hertz, .01, .5);
    const double bright = std::clamp(lute.bright * (.4 + .6 * tone.force), .05, .95);
    Swing up(period, lute.place * uneven(.1), bright), across(period, lute.place, bright * .6);
    const double keep = std::pow(.001, 1 / (tone.hertz * ring)), keepUp = std::pow(.001, 2.6 / (tone.hertz * ring));
    double knock = lute.knock;
    std::array<Band, 4> wood;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE, hertz = pitchOf(tone, now);
        const double sum = up.next(RATE / hertz, dull, keepUp) + .7 * across.next(RATE / hertz * 1.0007, dull, keep);
        const float in = float(sum + hiss() * (knock *= .99));
        double body = 0;
        for (size_t k = 0; k < wood.size(); ++k) body += wood[k](in, lute.body[k], 6) / 6;
        const double stopped = std::clamp((length - now) / std::min(lute.release, .25), 0., 1.);
        out[i] = float((sum * .55 + body * .9) * lute.loud * stopped * std::min(now / .0008, 1.));
    }
    return out;
}

struct Pipe {
    std::vector<double> partials;
    double breath, attack;
    int players;     // the number of musicians who play the same tone together
    double vibrato;  // depth of the vibrato, as a part of the pitch
};

// A blown or bowed tone. The higher partials come later and go earlier, and a long tone begins to tremble.
Samples blown(const Tone& tone, const Pipe& pipe) {
    Samples out = silence(tone.seconds + .18);
    for (int player = 0; player < pipe.players; ++player) {
        double phase = player * .37;
        const double apart = pipe.players > 1 ? uneven(.003) : 1, rate = 5.1 * uneven(.08), begins = .22 * uneven(.3);
        std::vector<double> partials = pipe.partials;
        for (size_t k = 0; k < partials.size(); ++k) {
            const double hertz = tone.hertz * double(k + 1);
            partials[k] *= hertz > RATE * .45 ? 0 : .35 / (1 + std::pow(hertz / 4500, 4)) / std::sqrt(pipe.players);
        }
        Band air;
        for (size_t i = 0; i < out.size(); ++i) {
            const double now = double(i) / RATE;
            const double wave = std::sin(TURN * rate * now) * std::clamp((now - begins) * 2.5, 0., 1.);
            const double loud = std::min(now / pipe.attack, 1.) * std::clamp((tone.seconds + .16 - now) / .16, 0., 1.) *
                                (1 - .18 * std::min(now, 1.)) * (1 + wave * pipe.vibrato * 18);
            phase += pitchOf(tone, now) * apart * (1 + wave * pipe.vibrato - .012 * std::exp(-now * 40)) / RATE;
            phase -= std::floor(phase);
            // Computes the sine of each partial from the two before: sin kx = 2 cos x sin (k-1)x - sin (k-2)x.
            const double twice = 2 * std::cos(TURN * phase), brighter = std::min(.55 + .3 * tone.force + .2 * loud, 1.);
            double sum = 0, one = std::sin(TURN * phase), last = 0, part = 1;
            for (double partial : partials) {
                sum += partial * part * one;
                last = std::exchange(one, twice * one - last);
                part *= brighter;
            }
            const double blow = pipe.breath * (1 + 3 * std::exp(-now * 30)) / pipe.players;
            out[i] += float((sum + air(hiss(), tone.hertz * 2, 3) * blow) * loud);
        }
    }
    return out;
}

struct Partial {
    double times, loud, seconds;
};

// A struck drum, bell or gong: partials that die away one after the other, and a stroke of noise. The partials vary,
// because no two strokes meet the same spot.
Samples struck(const Tone& tone, std::vector<Partial> partials, double stroke, double drop = 1, double swell = .001) {
    double length = .1;
    for (auto& one : partials) length = std::max(length, one.seconds);
    Samples out = silence(length * 1.1);
    std::vector<double> phases(partials.size()), fades;
    for (auto& one : partials) {
        fades.push_back(std::exp(-6 / one.seconds / RATE));
        if (&one != &partials[0]) one.loud *= uneven(.2) * (.5 + .5 * tone.force);
    }
    Band skin;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE, fall = 1 + (drop - 1) * std::exp(-now * 28);
        double sum = skin(hiss(), std::max(tone.hertz * 6, 300.), 1.2) * stroke * tone.force * std::exp(-now * 70);
        for (size_t k = 0; k < partials.size(); ++k) {
            phases[k] += tone.hertz * partials[k].times * fall / RATE;
            sum += std::sin(TURN * phases[k]) * partials[k].loud;
            partials[k].loud *= fades[k];
        }
        out[i] = float(sum * std::min(now / swell, 1.));
    }
    return out;
}

// Flattens a drum's stroke, as a tight skin does. This adds overtones, which small speakers play in place of the deep
// tone.
Samples tight(Samples sound) {
    for (float& one : sound) one = std::tanh(one * 1.4f) / 1.4f;
    return sound;
}

Samples wind(const Tone& tone, double narrow, double attack) {
    Samples out = silence(tone.seconds);
    Band band;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE, part = now / tone.seconds;
        out[i] =
            float(band(hiss(), pitchOf(tone, now), narrow) * std::min(part / attack, 1.) * std::pow(1 - part, 1.5));
    }
    return out;
}

Samples beep(const Tone& tone) {
    Samples out = silence(tone.seconds);
    double phase = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE;
        phase += pitchOf(tone, now) / RATE;
        out[i] = float((std::sin(TURN * phase) + .25 * std::sin(TURN * phase * 2)) * std::min(now / .005, 1.) *
                       std::pow(1 - now / tone.seconds, 2) * .7);
    }
    return out;
}

// A shout: the buzz of vocal cords, filtered by the three resonances of a mouth.
Samples shout(const Tone& tone, std::array<double, 3> openings, double rough) {
    Samples out = silence(tone.seconds);
    std::array<Band, 3> mouth;
    double phase = 0, growl = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double now = double(i) / RATE, part = now / tone.seconds;
        growl += (hiss() - growl) * .004;
        phase += pitchOf(tone, now) * (1 + .25 * std::sin(part * std::numbers::pi)) * (1 + rough * growl * 8) / RATE;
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
    {"zheng",   [](const Tone& t) { return plucked(t, {.1, .85, 18, 4.6, .35, 1.6, .4, {185, 330, 700, 1600}}); }},
    {"pipa",    [](const Tone& t) { return plucked(t, {.07, .95, 22, 2.4, .8, .35, .7, {390, 700, 1250, 2400}}); }},
    {"bass",    [](const Tone& t) { return plucked(t, {.22, .4, 60, 2.6, .2, .5, .35, {98, 175, 290, 520}}); }},
    {"flute",   [](const Tone& t) { return blown(t, {{1, .62, .4, .26, .2, .13, .09, .06}, .1, .05, 1, .006}); }},
    {"strings", [](const Tone& t) { return blown(t, {{1, .7, .5, .4, .3, .24, .18, .14, .1}, .03, .18, 3, .004}); }},
    {"drum",    [](const Tone& t) { return tight(struck(t, {{1, .62, .5}, {1.51, .5, .42}, {1.99, .4, .32}, {2.44, .3, .24}, {3.4, .2, .14}}, 1.7, 1.35)); }},
    {"rim",     [](const Tone& t) { return struck(t, {{1, .5, .07}, {1.52, .4, .05}, {2.9, .2, .03}}, .9); }},
    {"wood",    [](const Tone& t) { return struck(t, {{1, .8, .11}, {2.42, .3, .06}}, .35, 1.05); }},
    {"bell",    [](const Tone& t) { return struck(t, {{1, .6, t.seconds}, {2.76, .3, t.seconds * .6}, {5.4, .14, t.seconds * .3}}, .1); }},
    {"gong",    [](const Tone& t) { return struck(t, {{1, .5, 4}, {1.007, .3, 3.6}, {1.48, .45, 3.2}, {2.06, .4, 2.6}, {2.08, .25, 2.4}, {2.71, .35, 2}, {3.9, .3, 1.4}, {5.3, .2, 1}}, .3, .985, .02); }},
    {"cymbal",  [](const Tone& t) { return wind({9000, 5200, t.seconds}, .8, .01); }},
    {"noise",   [](const Tone& t) { return wind(t, 2.2, .12); }},
    {"tone",    beep},
    {"man",     [](const Tone& t) { return shout(t, {760, 1150, 2600}, .15); }},
    {"woman",   [](const Tone& t) { return shout(t, {950, 1450, 3000}, .08); }},
    {"beast",   [](const Tone& t) { return shout(t, {420, 900, 2100}, .8); }},
};
// clang-format on

}  // namespace

Samples play(const std::string& instrument, Tone tone) {
    tone.seconds = std::max(tone.seconds, .01);
    auto found = INSTRUMENTS.find(instrument);
    return found == INSTRUMENTS.end() ? Samples{} : found->second(tone);
}
