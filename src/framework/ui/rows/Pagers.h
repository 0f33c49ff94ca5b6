#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// A carousel of maps: the current one between its neighbours. Next and Prev report the id of the new one.
class MapListHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void Next() { MoveTo(current + 1 < Count() ? current + 1 : 0); }
    void Prev() { MoveTo(current > 0 ? current - 1 : Count() - 1); }

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void BindList(const Json& array) override;

private:
    int32_t Count() const { return int32_t(kept.Count()); }
    void MoveTo(int32_t place);

    Ref<NodeHelper> center;
    Ref<NodeHelper> right;
    Ref<NodeHelper> left;
    Ref<NodeHelper> rightButton;
    Ref<NodeHelper> leftButton;
    SelectKey currentKey;
    SelectKey openKey;
    SelectKey soloKey;
    SelectKey idKey;
    SelectKey peopleKey;

    Json kept;
    int32_t current = -1;
};

// The pages of a tutorial, one at a time. Next and Prev report the new index.
class TeachListHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void Next() { Change(Page() + 1); }
    void Prev() { Change(Page() - 1); }
    void Close() { Emit(UIEvent::Close); }

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void BindList(const Json& array) override;

private:
    int32_t Page() const { return indexKey.Get(data).ToInt(); }

    Ref<NodeHelper> center;
    Ref<NodeHelper> right;
    Ref<NodeHelper> left;
    Ref<NodeHelper> btn;
    SelectKey indexKey;
};

}
