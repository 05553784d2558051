#include "engine/base/Value.h"

#include <type_traits>

#include "engine/base/Text.h"

namespace engine {
namespace {

template <class T>
constexpr bool isScalar = std::is_arithmetic_v<T>;

template <class To, class Data>
To readWhole(const Data& data) {
    return std::visit(
        [](const auto& held) -> To {
            using Held = std::decay_t<decltype(held)>;
            if constexpr (std::is_same_v<Held, bool>) return held ? 1 : 0;
            else if constexpr (isScalar<Held>) return saturate<To>(held);
            else if constexpr (std::is_same_v<Held, std::string>) return saturate<To>(parseInt64(held));
            else return 0;
        },
        data);
}

template <class Container, class Data>
const Container& readContainer(const Data& data) {
    static const Container* empty = new Container;  // never destroyed: read until the process ends
    const Container* held = std::get_if<Container>(&data);
    return held ? *held : *empty;
}

}  // namespace

uint8_t Value::asByte() const { return readWhole<uint8_t>(data_); }
int Value::asInt() const { return readWhole<int>(data_); }
unsigned int Value::asUnsignedInt() const { return readWhole<unsigned int>(data_); }

double Value::asDouble() const {
    return std::visit(
        [](const auto& held) -> double {
            using Held = std::decay_t<decltype(held)>;
            if constexpr (isScalar<Held>) return held;
            else if constexpr (std::is_same_v<Held, std::string>) return parseDouble(held);
            else return 0;
        },
        data_);
}

bool Value::asBool() const {
    if (const auto* text = std::get_if<std::string>(&data_))
        return !text->empty() && *text != "0" && *text != "false";
    return asDouble() != 0;
}

std::string Value::asText() const {
    return std::visit(
        [](const auto& held) -> std::string {
            using Held = std::decay_t<decltype(held)>;
            if constexpr (std::is_same_v<Held, bool>) return held ? "true" : "false";
            else if constexpr (isScalar<Held>) return toText(held);
            else if constexpr (std::is_same_v<Held, std::string>) return held;
            else return {};
        },
        data_);
}

const ValueList& Value::asList() const { return readContainer<ValueList>(data_); }
const ValueMap& Value::asMap() const { return readContainer<ValueMap>(data_); }
const ValueIntMap& Value::asIntMap() const { return readContainer<ValueIntMap>(data_); }

}  // namespace engine
