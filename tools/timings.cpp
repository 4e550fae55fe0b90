// Writes the times that fights read from the figures' animations, such as when a blow hits and how long a move takes.
// Programs that run fights without animated figures use these files.
// Usage: timings FOLDER
// ConfigData1.txt gets them as statements, ConfigData2.txt as records, together with the formation templates.
#include <fstream>
#include <iostream>

#include "battle/rules/timing_table.h"
#include "runtime/repository.h"

int main(int count, char** words) {
    if (count != 2) return std::cerr << "timings FOLDER\n", 1;
    const std::string folder = words[1];
    std::ofstream statements(folder + "/ConfigData1.txt"), records(folder + "/ConfigData2.txt");
    loadRepository();
    writeConfigData(records, CreateConfigData(statements, std::cout));
    if (statements.flush() && records.flush()) return 0;
    return std::cerr << "Nothing can be written in " << folder << "\n", 1;
}
