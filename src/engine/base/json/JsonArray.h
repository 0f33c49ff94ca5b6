#pragma once

#include "engine/base/json/Json.h"

// A document node that is an array, for places where handlers are chosen by the kind of what they take.
class JsonArray : public Json
{
public:
    JsonArray() : Json(Json::Array()) {}
    explicit JsonArray(Json array) : Json(std::move(array)) {}
};
