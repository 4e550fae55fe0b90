#include "battle/rules/skill_script.h"

#include "battle/rules/targets.h"
#include "engine/figure.h"

namespace {

constexpr int ATriggerMaxNum = 10;

Card* firstTarget(const Skill& skill, int kind) {
    std::vector<Card*> found;
    GetTargetFunc(kind)(
        {*skill.world, skill.owner, skill.target, skill.kind->row->TargetValue1, skill.kind->row->TargetValue2}, found);
    return found.empty() ? nullptr : found[0];
}

}  // namespace

void AStep::update(double seconds) {
    delta = seconds;
    time += seconds;
    if (!std::exchange(isWorking, true)) begin();
    if (!isEnd) step();
}

// ---- Steps that show effects. Fights without a view keep the effects, too, because later steps look for them.

ACreateAnimation::ACreateAnimation(Skill& skill, std::string name, const std::string& file,
                                   const std::string& animation, bool loops, double seconds, int targetKind)
    : AStep(skill), name(std::move(name)), targetKind(targetKind) {
    prop.model = NameId(file), prop.effect = NameId(animation);
    prop.seconds = loops && seconds == 0 ? InfiniteTime : seconds;
}

void ACreateAnimation::begin() {
    isEnd = true;
    const Card* card = targetKind ? firstTarget(skill, targetKind) : skill.owner;
    if (!card) return;
    prop.from = card->position();
    if (targetKind) prop.bearer = card;
    skill.tbActionMap[name] = skill.props.size();
    skill.props.push_back(prop);
}

void ARemoveAnimation::begin() {
    isEnd = true;
    if (auto found = skill.tbActionMap.find(name); found != skill.tbActionMap.end())
        skill.props[found->second].removed = true;
}

void ATrackTo::begin() {
    auto found = skill.tbActionMap.find(name);
    if (found == skill.tbActionMap.end()) {
        isEnd = true;
        return;
    }
    skill.props[found->second].bearer = nullptr;
    way.setPos(skill.props[found->second].from);
    way.moveTo(end.x, end.y, pace);
}

void ATrackTo::step() {
    way.delta = delta;
    isEnd = way._move();
    Prop& prop = skill.props[skill.tbActionMap[name]];
    prop.from = way.position();
    prop.turn = rotateVector({way.speedX, way.speedY - way.gravity * way.moveTime});
}

// ---- Steps of a skill's script that change fighters

void ABuff::begin() {
    isEnd = true;
    if (Card* card = firstTarget(skill, targetKind))
        card->handleBuff(skill.world->tables.buff(buffID), skill.hit(), chance);
}

void ACardAction::begin() {
    isEnd = true;
    if (!skill.owner->isDead()) skill.owner->setAnimationName(animation, loops);
}

// ---- Steps of a skill's script that contain other steps

void AQueue::insertAction(size_t position, StepPtr step) {
    if (!isWorking) queue.insert(queue.begin() + ptrdiff_t(std::min(position - 1, queue.size())), std::move(step));
}

void AQueue::step() {
    if (index < queue.size()) {
        queue[index]->update(delta);
        if (queue[index]->isEnd) ++index;
    }
    isEnd = index >= queue.size();
}

void AQueue::interrupt() {
    if (index < queue.size()) queue[index]->interrupt();
}

void AGroup::step() {
    for (auto& step : group)
        if (!step->isEnd) step->update(delta);
    isEnd = std::ranges::all_of(group, [](auto& step) { return step->isEnd; });
}

void AGroup::interrupt() {
    for (auto& step : group) step->interrupt();
}

ATrigger::ATrigger(Skill& skill, const std::string& file, const std::string& animation, Steps steps)
    : AStep(skill), content(skill, {}) {
    const FigureData* data = figureData(file);
    std::vector<double> moments;
    for (int i = 1; data && i <= ATriggerMaxNum; ++i) {
        auto event = data->event(animation, i == 1 ? "Point" : "Point" + std::to_string(i));
        if (!event) break;
        moments.push_back(event->at);
    }
    for (size_t i = 0; !moments.empty() && i < steps.size(); ++i) {
        const double wait = i < moments.size() ? moments[i] - moments[0] : 0;
        content.group.push_back(std::make_shared<AQueue>(skill, Steps{std::make_shared<AGap>(skill, wait), steps[i]}));
    }
}

void ATrigger::step() {
    content.update(delta);
    isEnd = content.isEnd;
}

void ACondition::begin() {
    if (!condition()) branch = nullptr;
}

void ACondition::step() {
    if (branch) branch->update(delta);
    isEnd = !branch || branch->isEnd;
}
