#include "config/Tables.h"

#include "framework/value/ValueCast.h"

using namespace tandrel2d;

engine::Vector<TDDictionary*> tableRows(const TDArray* table) {
    engine::Vector<TDDictionary*> rows;
    if (!table) return rows;
    for (engine::Ref* entry : *table)
        if (auto* row = valueCast<TDDictionary>(entry)) rows.append(row);
    return rows;
}

const std::string& tableText(const TDDictionary* row, std::string_view key) {
    static const std::string kNone;
    const TDString* text = TDDictionary::tryToGetStringValue(row, key);
    return text ? text->getString() : kNone;
}

engine::Vec2 tablePoint(const TDDictionary* row, std::string_view x, std::string_view y) {
    return {TDDictionary::tryToGetFloatValue(row, x), TDDictionary::tryToGetFloatValue(row, y)};
}
