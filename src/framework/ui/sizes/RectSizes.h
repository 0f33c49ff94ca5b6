#pragma once

#include "framework/ui/sizes/SizeLimits.h"

class Image;
class Rect;

namespace Qel {

// Size components that fit a box to the shape of the screen: "rectTransform", or else their own.

class MaxRectSize : public LimitedSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Ref<Rect> rectTransform;
    float offsetWidth = 0;
    float offsetHeight = 0;
};

class BoxSize : public NodeSize
{
public:
    static const FieldTable& Fields();

protected:
    Rect& Box() const;

private:
    Ref<Rect> rectTransform;
};

// A picture that covers the screen without being stretched.
class ImageSize : public BoxSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Ref<Image> image;
};

// These three blend from min to max by ScreenShape::GetRatio.
class LocationSize : public BoxSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Vec3f min;
    Vec3f max;
};

class RectSize : public BoxSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Vec2f min;
    Vec2f max;
};

class ScaleSize : public BoxSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    Vec3f min;
    Vec3f max;
};

// Switches between two places at a ratio.
class MaxLocationSize : public BoxSize
{
public:
    struct MaxAnchorsItem
    {
        static const FieldTable& Fields();

        Vec2f max = {0.5f, 0.5f};
        Vec2f min = {0.5f, 0.5f};
        Vec2f pivot = {0.5f, 0.5f};
    };

    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    float maxWidthRatio = 0;
    float maxHeightRation = 0;
    Vec3f position;
    Vec3f maxPosition;
    bool anchor = false;
    MaxAnchorsItem anchors;
    MaxAnchorsItem maxAnchors;
};

// Keeps clear of the camera hole of a phone that lies on its side.
class SafeSize : public BoxSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const ScreenShape& screen) override;

private:
    float offset = 80;
};

}
