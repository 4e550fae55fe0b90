// The fixture of the tests that check the game's own table files. Each finding names file, line and column.
#pragma once

#include <gtest/gtest.h>

#include "runtime/repository.h"

class TablesTest : public testing::Test {
protected:
    using Line = TableBase::Line;

    // Reads all tables anew, without the lines that other tests have added.
    static void SetUpTestSuite() {
        for (int index = 1; index <= 39; ++index) readDataFile(index);
    }

    void TearDown() override {
        std::string all;
        for (size_t i = 0; i < findings.size() && i < 60; ++i) all += "\n  " + findings[i];
        EXPECT_TRUE(findings.empty()) << findings.size() << " findings:" << all;
    }

    void found(const Line& line, const std::string& column, const std::string& what) {
        findings.push_back(line.place + ", " + column + ": " + what);
    }
    // Notes a fault in a row, and names the first table line that holds this row.
    void found(const TableBase& table, int64_t id, const std::string& column, const std::string& what) {
        auto line = std::ranges::find_if(table.allLines(), [&](const Line& one) { return one.position(id) >= 0; });
        if (line == table.allLines().end()) findings.push_back(table.name + ": no row " + std::to_string(id));
        else found(*line, column, what);
    }

    // Returns the ids of the first and the last row of each line in a table's file. One line can describe many rows.
    // A value that grows from row to row is lowest in the first one and highest in the last one.
    static std::set<int64_t> ends(const TableBase& table) {
        std::set<int64_t> ids;
        for (const Line& line : table.allLines()) ids.insert({line.first, line.first + (line.count - 1) * line.step});
        return ids;
    }

    std::vector<std::string> findings;
};
