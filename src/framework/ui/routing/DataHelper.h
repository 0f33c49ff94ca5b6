/*
 * Passes a bound value on to a listener, with the type it was bound as. The setting dataType tells
 * the node base which kind to bind, and the Bind methods all go through Notify, which drops the
 * value while there is no listener.
 */
#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Hands its value to a listener in code.
class DataHelper : public NodeHelper
{
public:
    class Notice
    {
    public:
        virtual ~Notice() = default;

        virtual void SetData(std::string_view text) = 0;
        virtual void SetData(int32_t value) = 0;
        virtual void SetData(bool value) = 0;
        virtual void SetData(float value) = 0;
        virtual void SetData(const Json& object) = 0;
        virtual void SetData(const JsonArray& array) = 0;
    };

    static const FieldTable& Fields();

    Ref<Notice> notice;

protected:
    BindDataType bindDataType() const override { return dataType; }
    void BindText(std::string_view text) override { Notify(text); }
    void BindInt(int32_t value) override { Notify(value); }
    void BindBool(bool value) override { Notify(value); }
    void BindFloat(float value) override { Notify(value); }
    void BindObject(const Json& object) override { Notify(object); }
    // The wrapper picks the overload for arrays; a bare Json would reach the listener as an
    // object.
    void BindList(const Json& array) override { Notify(JsonArray{array}); }

private:
    // A template, so that the value keeps its own type and the overload of SetData is chosen by
    // it.
    template <class T>
    void Notify(const T& value)
    {
        if (notice)
            notice->SetData(value);
    }

    BindDataType dataType = BindDataType::None;
};

}
