#pragma once

#include <string>

#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

namespace tandrel2d {

class TDCoder;
class TDDictionary;

// Says whether anything in a tree of records has changed since the last save. The root makes it, the records
// that it owns are constructed with it.
class TDCodingMark : public engine::Ref {
public:
    bool isCoderNeed() const { return isChanged_; }
    void dataChanged() { isChanged_ = true; }
    void coderCompleted() { isChanged_ = false; }

private:
    bool isChanged_ = false;
};

// What every record that can be saved has: a share in its tree's mark.
class TDCodingBase : public engine::Ref {
public:
    TDCodingBase() : TDCodingBase(nullptr) {}
    explicit TDCodingBase(TDCodingMark* mark);  // null: a mark of its own

    void dataChanged();
    // By the time alone, which would do it again after a restart: the next save takes it along. Where a
    // screen shows it, `didChange` says so.
    void dataRenewed();
    bool isCoderNeed() const;
    void coderCompleted();

protected:
    engine::Ptr<TDCodingMark> codingMark;
};

// A record that writes itself into a coder under short keys and reads itself back, each field with its
// default.
class TDCoding : public TDCodingBase {
public:
    using TDCodingBase::TDCodingBase;

    virtual void encodeWithCoder(TDCoder* coder) = 0;
    virtual void initWithCoder(TDCoder* coder) = 0;
};

// A record that writes itself into a plain dictionary.
class TDDicCoding : public TDCodingBase {
public:
    using TDCodingBase::TDCodingBase;

    virtual void encodeToDictionary(TDDictionary* dictionary) = 0;
    virtual void initWithDictionary(TDDictionary* dictionary) = 0;

    static void setEncodeIntValue(TDDictionary* dictionary, int value, const std::string& key);
    static void setEncodeDoubleValue(TDDictionary* dictionary, double value, const std::string& key);
    static void setEncodeBoolValue(TDDictionary* dictionary, bool value, const std::string& key);
};

}  // namespace tandrel2d
