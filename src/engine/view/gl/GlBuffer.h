#pragma once

#include <epoxy/gl.h>

#include <cstddef>
#include <vector>

// For the .cpp files of this folder only: they alone know OpenGL.

// New content for a buffer that changes in every frame.
template <class T>
void Stream(uint32_t kind, uint32_t buffer, const std::vector<T>& data)
{
    glBindBuffer(kind, buffer);
    glBufferData(kind, std::ptrdiff_t(data.size() * sizeof(T)), data.data(), GL_STREAM_DRAW);
}

// OpenGL takes places in a buffer as pointers.
inline const void* Offset(size_t bytes)
{
    return reinterpret_cast<const void*>(bytes);
}

// One member of the corners in the bound array buffer; whole numbers stand for parts of their largest.
inline void Attribute(uint32_t place, int count, uint32_t type, size_t stride, size_t offset)
{
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, type != GL_FLOAT, int(stride), Offset(offset));
}
