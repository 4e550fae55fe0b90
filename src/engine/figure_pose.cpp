#include "engine/figure_pose.h"

#include <numbers>

namespace {

constexpr std::array<std::string_view, TURNS> NAMES{"x",      "y",       "lean",    "body",    "head", "arm",  "fore",
                                                    "weapon", "farArm",  "farFore", "farHold", "grip", "leg",  "shin",
                                                    "farLeg", "farShin", "wind",    "squash",  "drop", "alpha"};

constexpr double RADIANS = std::numbers::pi / 180;

Transform turned(double degreesForward, Vec2 at) {
    const double c = std::cos(degreesForward * RADIANS), s = std::sin(degreesForward * RADIANS);
    return {c, -s, s, c, at.x, at.y};
}
Vec2 upward(double degrees, double length) {
    return {std::sin(degrees * RADIANS) * length, std::cos(degrees * RADIANS) * length};
}
Vec2 downward(double degrees, double length) {
    return {std::sin(degrees * RADIANS) * length, -std::cos(degrees * RADIANS) * length};
}
Transform hanging(double degrees, Vec2 at) { return turned(-degrees, at); }

struct Limb {
    double upper, lower;  // the angles of a limb's two parts, in degrees
};

// The place of a weapon that falls from the hand. It turns in the air and then lies flat on the ground before the
// figure.
Transform dropped(const Transform& held, double part, double size) {
    constexpr double FLAT = 90, WHOLE_TURN = 360, HIGH = 70;
    constexpr Vec2 GROUND{46, 5};
    const double from = std::atan2(-held.b, held.a) / RADIANS;
    const Vec2 at = Vec2{held.tx, held.ty} * (1 - part) + GROUND * part + Vec2{0, HIGH * 4 * part * (1 - part)};
    return Transform{size, 0, 0, size, 0, 0}.within(turned(from + (FLAT + WHOLE_TURN - from) * part, at));
}

// Returns the angles with which an arm reaches a place. The elbow stays low.
Limb reach(const Build& build, Vec2 shoulder, Vec2 hand) {
    const double upper = build.upperArm, lower = build.forearm;
    const Vec2 way = hand - shoulder;
    const double length = std::clamp(way.length(), std::abs(upper - lower) + 1, upper + lower - .5);
    const double toward = std::atan2(way.x, -way.y) / RADIANS;
    auto corner = [](double a, double b, double across) {
        return std::acos((a * a + b * b - across * across) / (2 * a * b)) / RADIANS;
    };
    const double atShoulder = corner(length, upper, lower), atHand = corner(length, lower, upper);
    return {toward - atShoulder, toward + atHand};
}

}  // namespace

const Pose STANDING = [] {
    Pose pose{};
    auto set = [&](Turn turn, double value) { pose[size_t(turn)] = value; };
    set(Turn::Arm, 32), set(Turn::Fore, 80), set(Turn::Weapon, 10);
    set(Turn::FarArm, 14), set(Turn::FarFore, 52);
    set(Turn::Leg, 10), set(Turn::Shin, 2), set(Turn::FarLeg, -12), set(Turn::FarShin, -16);
    set(Turn::Squash, 1), set(Turn::Alpha, 1);
    return pose;
}();

std::optional<Turn> turnNamed(std::string_view name) {
    auto found = std::ranges::find(NAMES, name);
    if (found == NAMES.end()) return {};
    return Turn(found - NAMES.begin());
}

// Returns the value of an animated property at a time. Its curve is smooth, flat where the direction changes, and never
// goes beyond the values of the keys.
double Track::value(double seconds) const {
    if (seconds <= keys.front().at) return keys.front().value;
    if (seconds >= keys.back().at) return keys.back().value;
    const size_t to = size_t(std::ranges::upper_bound(keys, seconds, {}, &Key::at) - keys.begin()), from = to - 1;
    auto slope = [&](size_t i) { return (keys[i + 1].value - keys[i].value) / (keys[i + 1].at - keys[i].at); };
    auto bend = [&](size_t i) {
        if (i == 0 || i + 1 == keys.size()) return 0.;
        const double before = slope(i - 1), after = slope(i);
        return before * after <= 0 ? 0 : 2 * before * after / (before + after);
    };
    const double length = keys[to].at - keys[from].at, t = (seconds - keys[from].at) / length;
    return keys[from].value * (1 + 2 * t) * (1 - t) * (1 - t) + keys[to].value * t * t * (3 - 2 * t) +
           length * (bend(from) * t * (1 - t) * (1 - t) - bend(to) * t * t * (1 - t));
}

Pose creaturePose(const FigureLook& look, Pose pose, double seconds, double part) {
    if (look.moves.empty()) return pose;
    pose[size_t(Turn::Drop)] = 0;  // creatures never drop a weapon, because they have a part of the body in its place
    auto set = [&](Turn turn) -> double& { return pose[size_t(turn)]; };
    // A creature that falls over stops its own movements, such as beating its wings.
    const double lying = std::clamp(std::abs(set(Turn::Lean)) / 80, 0., 1.), up = 1 - lying;
    // Returns a wave with a whole number of beats in the animation, so that the movement continues smoothly when the
    // animation repeats.
    auto beat = [&](double length, double late = 0) {
        return std::sin((part * std::max(1., std::round(seconds / length)) - late) * 2 * std::numbers::pi) * up;
    };
    if (look.moves == "bird") {
        set(Turn::Y) += up * (48 + 6 * beat(.5, .25));
        set(Turn::Arm) = 250 - 48 * beat(.5), set(Turn::Fore) = 250 - 70 * beat(.5, .12);
        set(Turn::FarArm) = 236 - 48 * beat(.5), set(Turn::FarFore) = 236 - 70 * beat(.5, .12);
        set(Turn::Leg) = -50, set(Turn::Shin) = -20, set(Turn::FarLeg) = -56, set(Turn::FarShin) = -26;
        set(Turn::Body) = set(Turn::Body) * .4, set(Turn::Wind) = 6 * beat(.5);
    } else if (look.moves == "kite") {
        set(Turn::Y) += up * (44 + 7 * beat(1.5));
        set(Turn::Leg) = 16 + 8 * beat(1.5, .2), set(Turn::Shin) = -14, set(Turn::FarLeg) = -8 + 8 * beat(1.5, .3),
        set(Turn::FarShin) = -44;
        set(Turn::Wind) = 3 * beat(1.5, .1);
    } else if (look.moves == "dragon") {
        set(Turn::Y) += up * (14 + 8 * beat(1.5));
        set(Turn::Body) = set(Turn::Body) * .4 + 3 * beat(1.5, .2),
        set(Turn::Head) = set(Turn::Head) * .5 + 6 * beat(1.5, .4);
        set(Turn::Arm) = 20 + 14 * beat(1.5, .1), set(Turn::FarArm) = 40 + 14 * beat(1.5, .5);
        set(Turn::Leg) = -20 + 12 * beat(1.5, .6), set(Turn::FarLeg) = 6 + 12 * beat(1.5, .9),
        set(Turn::Wind) = 9 * beat(1.5, .7);
    } else if (look.moves == "camp") {  // an army's base camp shakes when it is hit, and collapses in the end
        pose = STANDING;
        set(Turn::Lean) = 0, set(Turn::X) = 4 * beat(.1) * lying * (1 - lying) * 4;
        set(Turn::Squash) = 1 - .6 * lying, set(Turn::Wind) = 8 * beat(.75);
    } else if (look.moves == "sheep") {
        const double step = set(Turn::Leg) - STANDING[size_t(Turn::Leg)],
                     far = set(Turn::FarLeg) - STANDING[size_t(Turn::FarLeg)];
        set(Turn::Leg) = step * .7, set(Turn::FarLeg) = far * .7, set(Turn::Arm) = far * .7,
        set(Turn::FarArm) = step * .7;
        set(Turn::Body) = set(Turn::Body) * .2, set(Turn::Head) = set(Turn::Head) * .6 + 3 * beat(1.5);
    }
    return pose;
}

JointPlaces placeJoints(const Pose& pose, const FigureLook& look) {
    auto turn = [&](Turn name) { return pose[size_t(name)]; };
    const Build& build = look.build;
    JointPlaces places;
    auto put = [&](Joint joint, Transform transform) { places[size_t(joint)] = transform; };

    const double squash = turn(Turn::Squash);
    Transform whole = turned(turn(Turn::Lean), Vec2{turn(Turn::X), turn(Turn::Y)} + build.hip);
    whole = whole.within({look.size * (2 - squash), 0, 0, look.size * squash, 0, 0});

    const double lean = turn(Turn::Body), legs = (turn(Turn::Leg) + turn(Turn::FarLeg)) / 2;
    const Transform body = turned(lean, build.waist);
    const Vec2 shoulder = body.apply(build.shoulder), farShoulder = body.apply(build.farShoulder),
               neck = body.apply(build.neck);

    put(Joint::Body, body);
    put(Joint::Skirt, hanging(legs * .5 - lean * .3, {}));
    put(Joint::Head, turned(turn(Turn::Head), neck));
    put(Joint::Hair, turned(turn(Turn::Head) + turn(Turn::Wind) * .6, neck));
    put(Joint::Back, hanging(-turn(Turn::Wind) - lean * .3, body.apply(build.back)));

    put(Joint::Leg, hanging(turn(Turn::Leg), build.thigh));
    put(Joint::Shin, hanging(turn(Turn::Shin), build.thigh + downward(turn(Turn::Leg), build.upperLeg)));
    put(Joint::FarLeg, hanging(turn(Turn::FarLeg), build.farThigh));
    put(Joint::FarShin, hanging(turn(Turn::FarShin), build.farThigh + downward(turn(Turn::FarLeg), build.upperLeg)));

    const Vec2 elbow = shoulder + downward(turn(Turn::Arm), build.upperArm),
               hand = elbow + downward(turn(Turn::Fore), build.forearm);
    put(Joint::Arm, hanging(turn(Turn::Arm), shoulder));
    put(Joint::Fore, hanging(turn(Turn::Fore), elbow));
    put(Joint::Weapon, turned(turn(Turn::Weapon), hand));

    Limb far{turn(Turn::FarArm), turn(Turn::FarFore)};
    if (const double grip = look.twoHanded ? turn(Turn::Grip) : 0; grip > 0) {
        const Vec2 free = farShoulder + downward(far.upper, build.upperArm) + downward(far.lower, build.forearm);
        const Vec2 held = hand + upward(turn(Turn::Weapon), look.grip);
        far = reach(build, farShoulder, free * (1 - grip) + held * grip);
    }
    const Vec2 farElbow = farShoulder + downward(far.upper, build.upperArm);
    put(Joint::FarArm, hanging(far.upper, farShoulder));
    put(Joint::FarFore, hanging(far.lower, farElbow));
    put(Joint::FarHold, turned(turn(Turn::FarHold), farElbow + downward(far.lower, build.forearm)));

    for (Transform& place : places) place = place.within(whole);
    if (const double drop = turn(Turn::Drop); drop > 0)
        places[size_t(Joint::Weapon)] = dropped(places[size_t(Joint::Weapon)], drop, look.size);
    return places;
}
