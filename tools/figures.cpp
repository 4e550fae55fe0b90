// Draws figures in their animations into contact sheets: `figures OUT.svg FIGURE… [-a ANIMATION…] [-n PICTURES]`.
#include <fstream>

#include "engine/figure_parts.h"

int main(int count, char** words) {
    if (count < 3) return std::puts("figures OUT.svg FIGURE… [-a ANIMATION…] [-n PICTURES]"), 2;
    std::vector<std::string> figures, animations;
    int pictures = 1;
    double cell = 260;
    for (int i = 2; i < count; ++i) {
        const std::string word = words[i];
        if (word == "-n") pictures = std::stoi(words[++i]);
        else if (word == "-c") cell = std::stod(words[++i]);
        else if (word == "-a") while (i + 1 < count && words[i + 1][0] != '-') animations.push_back(words[++i]);
        else figures.push_back(word);
    }
    if (animations.empty()) animations.push_back("Standby");
    std::string shapes;
    int place = 0, columns = pictures > 1 ? pictures : std::min(8, int(figures.size() * animations.size()));
    for (auto& figure : figures)
        for (auto& animation : animations)
            for (int i = 0; i < pictures; ++i, ++place) {
                auto look = figureLook(figure);
                auto motion = figureData(figure)->parts->motion(animation);
                if (!look || !motion) continue;
                const double seconds = motion->animation.seconds * i / std::max(1, pictures - (motion->animation.loop ? 0 : 1));
                shapes += "<g transform=\"translate(" + std::to_string(cell * (place % columns + .45)) + "," +
                          std::to_string(250 * (place / columns + 1) - 20) + ")\"><text font-size=\"14\" y=\"16\" text-anchor=\"middle\" font-family=\"AR PL UKai CN\">" + look->who + " " +
                          (pictures > 1 ? animation + " " + std::to_string(seconds).substr(0, 4) : figure.substr(4)) + "</text>" + figureShapes(*look, motion->pose(seconds)) + "</g>";
            }
    const int rows = (place + columns - 1) / columns;
    std::ofstream(words[1]) << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << cell * columns << "\" height=\"" << 250 * rows
                            << "\"><rect width=\"100%\" height=\"100%\" fill=\"#dccfa8\"/>" << shapes << "</svg>";
}
