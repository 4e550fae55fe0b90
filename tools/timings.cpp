// Writes the moments and lengths that fights take from the skeletons, as a table for whoever runs fights without them:
// timings FILE
#include <fstream>
#include <iostream>
#include <set>

#include "engine/figure.h"
#include "runtime/repository.h"

namespace {

class TimingTable {
public:
    explicit TimingTable(std::ostream& out) : out(out) {}
    void table(const std::string& path) { out << "\n" << path << " = {}"; }
    void number(const std::string& path, double value) {
        char text[64];
        std::snprintf(text, sizeof text, "%.20f", double(float(value)));
        out << "\n" << path << " = " << text;
    }
    void text(const std::string& path, const std::string& value) { out << "\n" << path << " = \"" << value << "\""; }

private:
    std::ostream& out;
};

void writeCast(TimingTable& table, const FigureData& data, const std::string& path, const std::string& animation) {
    constexpr double FIRST_FRAME = 1. / 30;
    auto event = [&](const std::string& name) {
        auto found = data.event(animation, name);
        table.number(path + "." + name + ".eventTime", found ? found->at : -1);
        if (found && !found->text.empty()) table.text(path + "." + name + ".eventString", found->text);
    };
    for (const std::string name : {"Point", "Point2", "Point3", "Point4", "Point5", "Point6"}) {
        table.table(path + "." + name);
        if (name != "Point6" && data.hasSlot(name)) {
            const Vec2 at = data.slot(name, animation, FIRST_FRAME);
            table.number(path + "." + name + ".x", at.x);
            table.number(path + "." + name + ".y", at.y);
        }
        event(name);
    }
    table.table(path + ".Stop");
    event("Stop");
    auto length = data.animation(animation);
    table.number(path + ".durationtTime", length ? length->seconds : -1);
    table.number(path + ".GetHit", 0);
}

}  // namespace

int main(int count, char** words) {
    if (count != 2) return std::cerr << "timings FILE\n", 1;
    loadRepository();
    std::ofstream file(words[1]);
    TimingTable table(file);
    table.table("ConfigData");
    std::set<std::string> done;
    for (int64_t id : Repository.Card.ids()) {
        const auto card = Repository.Card[id];
        const std::string model = card->Model.substr(0, card->Model.find(".json"));
        const FigureData* data = card->Model.ends_with(".json") ? figureData(model) : nullptr;
        if (!data || !done.insert(model).second) continue;
        const std::string path = "ConfigData." + model;
        table.table(path);
        for (auto [slot, skill] : {std::pair("SkillID1", card->SkillID[0]), {"SkillID2", card->SkillID[1]}, {"Skill0", card->Skill0}}) {
            table.table(path + "." + slot);
            const std::string cast = Repository.Skill[skill]->SkillAction1;
            if (skill > 0 && !cast.empty()) writeCast(table, *data, path + "." + slot, cast);
        }
        table.table(path + ".Die");
        table.number(path + ".Die.durationtTime", data->animation("Die") ? data->animation("Die")->seconds : -1);
    }
    file << "\n";
    return file.good() ? 0 : (std::cerr << words[1] << " can't be written\n", 1);
}
