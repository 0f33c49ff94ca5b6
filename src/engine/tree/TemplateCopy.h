#pragma once

#include "engine/base/FieldTable.h"
#include "engine/tree/Component.h"
#include "engine/tree/Template.h"

// Puts a copy of a template below its object, so that several scenes can show the same thing.
class TemplateCopy : public Component
{
public:
    static const FieldTable& Fields();

    Ref<Template> source;

    void OnCreate() override;
};
