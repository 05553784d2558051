#include "support/Tables.h"

#include <gtest/gtest.h>

#include "engine/files/Files.h"
#include "framework/json/TDJson.h"

using namespace tandrel2d;

void openPack() {
    ASSERT_TRUE(engine::Files::shared().folderExists(VELMORRAND_ASSETS)) << "build the target `pack`";
    engine::Files::shared().setRoot(VELMORRAND_ASSETS);
}

TDArray* tableOf(std::string_view rows) {
    TDArray* table = TDJson::parseJson(rows)->arrayValue();
    EXPECT_NE(table, nullptr) << rows;
    return table;
}

TDDictionary* rowOf(std::string_view values) {
    TDDictionary* row = TDJson::parseJson(values)->dictionaryValue();
    EXPECT_NE(row, nullptr) << values;
    return row;
}
