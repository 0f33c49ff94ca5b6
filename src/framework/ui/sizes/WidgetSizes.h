#pragma once

#include "framework/ui/sizes/SizeLimits.h"

namespace Qel {

// Size components that pass the shape of the screen on to a widget.

class DragListHelper;
class ListHelper;
class PopupHelper;
class ShowHelper;

class PopupSize : public CappedSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Ref<PopupHelper> popup;
};

class ListSize : public CappedSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Ref<ListHelper> list;
};

class DragListSize : public LimitedSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Ref<DragListHelper> dragList;
};

// Shows something only on screens that are wider than a ratio.
class ShowSize : public NodeSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Ref<ShowHelper> showHelper;
    float maxWidthRatio = 0;
    float maxHeightRation = 0;
};

}
