// How heroes are shown: pictures, colours and short texts for their star, quality, job, row and country.
#pragma once

#include "engine/figure.h"
#include "engine/geometry.h"

// Pictures by name. Values out of range show what the last column of the table in hero_looks.cpp says, or "".
std::string GetCardCountryWithFlag(int country);
std::string GetCardJobFlag(int job);
std::string GetCardTypeFlag(int job);
std::string GetCardChartFlag(int element);
std::string GetCardChartNameFlag(int element);
std::string GetCardQualityBlankFlag3(int quality);
std::string getCardQualitySpriteFrame2(int tier);
std::string getCardRefineArrowSpriteFrame(int way);  // 1 down, 2 up

const char* CardJobNameIamgeFlag(int job);
const char* GetCardPosType(int row);
Colour GetCardNameColorFlag(int quality);
Colour GetCardNameColorByStar(int star);

// Qualities 1 to 26 stand in six tiers that hold 1, 3, 4, 5, 6 and 7 of them.
struct QualityStep {
    int step, tier;  // from 0; from 1
    bool operator==(const QualityStep&) const = default;
};
QualityStep GetCardShowQuality(int quality);
std::string nameWithQuality(int64_t dataId, int64_t quality);  // "赵云+2": with that step

// "" for an id without a row or picture.
std::string GetCardAvatar(int64_t dataId);
// The hero on his feet, at rest. None for an id without a row.
std::shared_ptr<Figure> GetCardSprite(int64_t dataId, double factor = 1);
std::shared_ptr<Figure> GetEnsignSprite(double factor = 1);
// Makes him the one figure of that node, unless he stands there already. Nobody for the id 0.
// Fills a card of HeroCard.xml: on the ground of his country, in the frame of that tier; a shadow if nobody owns him.
void showHeroCard(Node& card, int64_t dataId, int tier, bool owned);
void standHero(Node& place, int64_t dataId, double factor);
void standEnemy(Node& place, int64_t dataId, double factor);  // facing left
