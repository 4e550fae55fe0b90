// Pictures, colours and short texts for a hero's stars, quality, job, position and country.
#pragma once

#include "engine/figure.h"
#include "engine/geometry.h"

// Names of pictures. For values out of range, the last column of the table in hero_looks.cpp decides, or the result is
// "".
std::string GetCardCountryWithFlag(int country);
std::string GetCardJobFlag(int job);
std::string GetCardTypeFlag(int job);
std::string GetCardChartFlag(int element);
std::string GetCardChartNameFlag(int element);
std::string GetCardQualityBlankFlag3(int quality);
std::string getCardQualitySpriteFrame2(int tier);
std::string getCardRefineArrowSpriteFrame(int way);  // the picture of an arrow; `way` is 1 for down, 2 for up

const char* CardJobNameIamgeFlag(int job);
const char* GetCardPosType(int row);
Colour GetCardNameColorFlag(int quality);
Colour GetCardNameColorByStar(int star);

// The qualities 1 to 26 are divided into six tiers with 1, 3, 4, 5, 6 and 7 steps.
struct QualityStep {
    int step, tier;  // a hero's quality: its tier from 1 on, and its step in the tier from 0 on
    bool operator==(const QualityStep&) const = default;
};
QualityStep GetCardShowQuality(int quality);
std::string nameWithQuality(int64_t dataId, int64_t quality);  // the hero's name with the step of the quality: "赵云+2"

// Returns a hero's portrait; "" if there is no row or picture.
std::string GetCardAvatar(int64_t dataId);
// Returns a hero's figure, standing still; null if the id has no row.
std::shared_ptr<Figure> GetCardSprite(int64_t dataId, double factor = 1);
std::shared_ptr<Figure> GetEnsignSprite(double factor = 1);
// Fills a card of HeroCard.xml with the background of the hero's country and the frame of the tier. Heroes that the
// player doesn't have are shown as shadows.
void showHeroCard(Node& card, int64_t dataId, int tier, bool owned);
// Shows a hero's figure as the only one in a node, unless it is already there. Id 0 shows nobody.
void standHero(Node& place, int64_t dataId, double factor);
void standEnemy(Node& place, int64_t dataId, double factor);  // shows an enemy, who looks to the left
