#include "heroes/hero_looks.h"

#include "engine/pictures.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "host/log.h"
#include "runtime/repository.h"

namespace {

// Names the picture for a value, such as a hero's job. `numbers` has the numbers of the pictures for the values 1, 2, 3
// … Any other value gets the picture of the value `otherwise`, or none if that is 0.
struct Frames {
    const char* sheet;
    std::vector<int> numbers;
    int otherwise = 0;

    std::string of(int value) const {
        if (value < 1 || value > int(numbers.size())) value = otherwise;
        if (value == 0) return "";
        char name[64];
        std::snprintf(name, sizeof name, "%s_%02d.png", sheet, numbers[size_t(value - 1)]);
        return name;
    }
};

const Frames COUNTRY{"QVUI02", {18, 20, 19, 21}, 4};
const Frames JOB{"QVUI02", {15, 14, 16, 17}, 4};
const Frames TYPE{"QVUI03", {7, 6, 8, 9}};
const Frames CHART{"QVUI02", {6, 7, 8, 9, 10, 11}, 1};
const Frames CHART_NAME{"QVUI02", {57, 56, 58, 59, 60, 61}, 1};
const Frames QUALITY3{"QVCommon08", {1, 2, 3, 4, 5, 6}};
const Frames BADGE{"QVUI02", {50, 51, 52, 53, 54, 55}};
const Frames ARROW{"QVCommon11", {11, 12}};

const Colour TIERS[] = {{255, 255, 255}, {186, 255, 88}, {104, 240, 255},
                        {242, 95, 255},  {235, 118, 55}, {255, 84, 84}};
constexpr int QUALITY_MAX = 26;

int tierOf(int quality) { return GetCardShowQuality(quality).tier; }

std::shared_ptr<Figure> standing(const std::string& model, double factor) {
    auto figure = make<Figure>(figureData(model) ? model : "Card001");
    figure->play("Standby", true);
    figure->scale = {.5 * factor, .5 * factor};
    return figure;
}

}  // namespace

std::string GetCardCountryWithFlag(int country) { return COUNTRY.of(country); }
std::string GetCardJobFlag(int job) { return JOB.of(job); }
std::string GetCardTypeFlag(int job) { return TYPE.of(job); }
std::string GetCardChartFlag(int element) { return CHART.of(element); }
std::string GetCardChartNameFlag(int element) { return CHART_NAME.of(element); }
std::string GetCardQualityBlankFlag3(int quality) { return QUALITY3.of(tierOf(quality)); }
std::string getCardQualitySpriteFrame2(int tier) { return BADGE.of(tier); }
std::string getCardRefineArrowSpriteFrame(int way) { return ARROW.of(way); }

const char* CardJobNameIamgeFlag(int job) {
    static const char* const NAMES[] = {"战将", "御将", "法师", "牧师"};
    return NAMES[job >= 1 && job <= 4 ? job - 1 : 3];
}
const char* GetCardPosType(int row) { return row == 2 ? "中排" : row == 3 ? "后排" : "前排"; }

Colour GetCardNameColorFlag(int quality) { return TIERS[tierOf(quality) - 1]; }
Colour GetCardNameColorByStar(int star) { return TIERS[star >= 1 && star <= 6 ? star - 1 : 5]; }

QualityStep GetCardShowQuality(int quality) {
    static constexpr int STARTS[] = {1, 2, 5, 9, 14, 20};
    if (quality < 1 || quality > QUALITY_MAX) {
        dlog("flag wrong!");
        quality = QUALITY_MAX;
    }
    int tier = int(std::ranges::upper_bound(STARTS, quality) - STARTS);
    return {quality - STARTS[tier - 1], tier};
}

std::string nameWithQuality(int64_t dataId, int64_t quality) {
    const int step = GetCardShowQuality(int(quality)).step;
    return Repository.Card[dataId]->Name + (step ? "+" + std::to_string(step) : "");
}

std::string GetCardAvatar(int64_t dataId) {
    auto row = Repository.Card[dataId];
    if (!row) return dlog("[GetCardAvatar] no ID : %lld", (long long)dataId), "";
    if (!pictureExists(row->Picture)) return dlog("[GetCardAvatar] NO file exists : %s", row->Picture.c_str()), "";
    return row->Picture;
}

std::shared_ptr<Figure> GetCardSprite(int64_t dataId, double factor) {
    auto row = Repository.Card[dataId];
    return row ? standing(row->Model.substr(0, row->Model.find(".json")), factor) : nullptr;
}
std::shared_ptr<Figure> GetEnsignSprite(double factor) { return standing("LHQ", factor); }

void standHero(Node& place, int64_t dataId, double factor) {
    if (std::exchange(place.tag, int(dataId)) == dataId && !place.children().empty()) return;
    place.removeChildren();
    if (auto figure = GetCardSprite(dataId, factor)) place.add(figure);
}

void standEnemy(Node& place, int64_t dataId, double factor) {
    standHero(place, dataId, factor);
    for (auto& figure : place.children()) figure->scale.x = -std::abs(figure->scale.x);
}

void showHeroCard(Node& card, int64_t dataId, int tier, bool owned) {
    auto row = Repository.Card[dataId];
    // The name of the hero's figure, such as "Card024".
    const std::string model = row->Model.substr(0, row->Model.find('.'));
    tier = std::clamp(tier, 1, 6);
    card.child<Sprite>("ground")->show("hero.ground." + std::to_string(std::clamp(int(row->Country), 1, 4)));
    card.child<Sprite>("body")->show("hero.body." + model.substr(std::min<size_t>(4, model.size())));
    card.child<Sprite>("frame")->show("hero.frame." + std::to_string(tier));
    card.child<Sprite>("ribbon")->show("hero.ribbon." + std::to_string(tier));
    card.child("body")->tint = owned ? WHITE : colourOf("#2b3a5c");
    card.child("ground")->tint = owned ? WHITE : colourOf("#b9bfce");
    card.child<Sprite>("country")->show(GetCardCountryWithFlag(row->Country));
    card.child<Sprite>("job")->show(GetCardJobFlag(row->CardType));
    card.child<Label>("name")->set(row->Name);
    auto stars = card.child<Stars>("stars");
    stars->count = stars->of = row->Star;
}
