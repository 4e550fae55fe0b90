#include "battle/rules/timing_table.h"

#include "battle/rules/formation.h"
#include "battle/rules/role.h"
#include "engine/figure.h"
#include "host/log.h"
#include "runtime/repository.h"

namespace {

std::string inFull(double number) {
    char text[64];
    std::snprintf(text, sizeof text, "%.20f", number);
    return text;
}

// Writes one level of the timing table. Each entry is written to `out` at once, and is also stored in `record`.
struct Entries {
    std::ostream& out;
    std::string path;
    Value& record;

    Entries table(const std::string& key) const {
        out << "\n" << path << "." << key << " = {}";
        return {out, path + "." + key, record[key] = Value::object()};
    }
    // Stores a number in single precision, as the table does.
    void number(const std::string& key, double value) const {
        record[key] = double(float(value));
        out << "\n" << path << "." << key << " = " << inFull(double(float(value)));
    }
    void text(const std::string& key, const std::string& value) const {
        record[key] = value;
        out << "\n" << path << "." << key << " = \"" << value << "\"";
    }
};

double lengthOf(const FigureData& data, const std::string& animation) {
    return data.animation(animation) ? data.animation(animation)->seconds : -1;
}

void writeCast(const Entries& cast, const FigureData& data, const std::string& animation) {
    auto moment = [&](const Entries& entry, const std::string& name) {
        auto event = data.event(animation, name);
        entry.number("eventTime", event ? event->at : -1);
        if (event && !event->text.empty()) entry.text("eventString", event->text);
    };
    std::vector<std::pair<std::string, Entries>> points;
    for (const std::string name : {"Point", "Point2", "Point3", "Point4", "Point5"}) {
        const Entries& point = points.emplace_back(name, cast.table(name)).second;
        if (!data.hasSlot(name)) continue;
        const Vec2 at = data.slot(name, animation, PerFrameTime);
        point.number("x", at.x);
        point.number("y", at.y);
    }
    for (auto& [name, point] : points) moment(point, name);
    for (const char* name : {"Point6", "Stop"}) moment(cast.table(name), name);
    cast.number("durationtTime", lengthOf(data, animation));
    cast.number("GetHit", 0);
}

std::string keyText(const std::string& key) {
    const bool numeric = !key.empty() && key.find_first_not_of("0123456789") == key.npos;
    return numeric ? "[\"" + key + "\"]" : key;
}

}  // namespace

Value CreateConfigData(std::ostream& out, std::ostream& notes) {
    Value ConfigData = Value::object();
    const Entries models{out, "ConfigData", ConfigData};
    out << "\nConfigData = {}";
    for (int64_t id : Repository.Card.ids()) {
        const auto card = Repository.Card[id];
        const std::string prefix = card->Model.substr(0, card->Model.find(".json"));
        const FigureData* data = card->Model.ends_with(".json") ? figureData(prefix) : nullptr;
        if (!data) {
            notes << "path1 : " << prefix << ".json path2 : " << prefix << ".atlas\n";
            continue;
        }
        if (ConfigData.contains(prefix)) {
            notes << "prefix : " << prefix << " 的数据已存在\n";
            continue;
        }
        const Entries model = models.table(prefix);
        for (auto [slot, skill] :
             {std::pair("SkillID1", card->SkillID[0]), {"SkillID2", card->SkillID[1]}, {"Skill0", card->Skill0}}) {
            const Entries cast = model.table(slot);
            const std::string animation = Repository.Skill[skill]->SkillAction1;
            if (skill > 0 && !animation.empty()) writeCast(cast, *data, animation);
        }
        model.table("Die").number("durationtTime", lengthOf(*data, "Die"));
    }
    out << "\n";
    return ConfigData;
}

bool writeTable(std::ostream& out, const Value& table, const std::string& name, int depth) {
    if (!table.is_structured())
        return force_print(table.is_null() ? "the table is nil" : "the param is not table"), false;
    const std::string line = "\n" + std::string(size_t(depth), '\t');
    out << line << keyText(name) << " = {";
    int place = 0;
    for (auto& [own, value] : table.items()) {
        const std::string key = table.is_array() ? "[" + std::to_string(++place) + "]" : own;
        if (value.is_structured()) writeTable(out, value, key, depth + 1);
        else
            out << line << '\t' << keyText(key) << " = " << (value.is_number() ? inFull(number(value)) : value.dump())
                << ";";
    }
    out << line << "};";
    return true;
}

void writeConfigData(std::ostream& out, const Value& ConfigData) {
    writeTable(out, ConfigData, "ConfigData");
    Value templates = Value::object();
    for (auto& [code, formation] : measuredFormations())
        for (auto& row : formation) {
            Value places = Value::array();
            for (Vec2 place : row) places.push_back({{"x", place.x}, {"y", place.y}});
            templates[code].push_back(places);
        }
    writeTable(out, templates, "posTemp2");
    out << "\n";
}
