#pragma once

#include <rapidjson/fwd.h>

#include <memory>
#include <string_view>

#include "framework/value/TDData.h"
#include "framework/value/TDString.h"

namespace tandrel2d {

// Owns one parsed JSON text. The views on its values (TDJsonObject) keep it alive.
class TDJsonDocument final : public engine::Ref {
public:
    static TDJsonDocument* create(std::string_view text, bool skipByteOrderMark);  // null for bad JSON

    TDJsonDocument();
    ~TDJsonDocument() override;

    // Strict JSON up to the first NUL. The document that was held before goes in any case.
    bool parse(std::string_view text, bool skipByteOrderMark);
    bool parse(const TDData* data);

    const rapidjson::Value* getJsonRoot() const;  // null when nothing is held

    TDString* writeJson() const;
    TDData* writeData() const;
    bool writeToData(TDData* data) const;
    bool writeToBuffer(rapidjson::StringBuffer& buffer) const;

private:
    std::unique_ptr<rapidjson::Document> document_;
};

}  // namespace tandrel2d
