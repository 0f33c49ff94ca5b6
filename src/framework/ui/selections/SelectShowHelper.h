#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Shows the one of several objects that its key names, and binds it.
class SelectShowHelper : public NodeHelper
{
public:
    struct SelectShowItem
    {
        static const FieldTable& Fields();

        std::string key;
        Ref<::SceneObject> obj;
    };

    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void Init() override;
    void BindText(std::string_view text) override;

private:
    void Show(::SceneObject& object);

    std::vector<SelectShowItem> list;
    Ref<::SceneObject> other;
};

}
