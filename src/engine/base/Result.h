#pragma once

#include <stdexcept>
#include <string>
#include <utility>
#include <variant>

// What went wrong, with file and place where they are known.
struct Error
{
    std::string text;
};

// What readers of outside bytes and files return: a value, or the text of an error.
template <class T>
class [[nodiscard]] Result
{
public:
    Result(T value) : state(std::in_place_index<0>, std::move(value)) {}
    Result(Error error) : state(std::in_place_index<1>, std::move(error)) {}

    explicit operator bool() const { return state.index() == 0; }

    // Check first: these throw std::bad_variant_access on a failed result.
    const T& operator*() const& { return std::get<0>(state); }
    T& operator*() & { return std::get<0>(state); }
    T&& operator*() && { return std::get<0>(std::move(state)); }
    const T* operator->() const { return &std::get<0>(state); }
    T* operator->() { return &std::get<0>(state); }

    const std::string& ErrorText() const { return std::get<1>(state).text; }

private:
    std::variant<T, Error> state;
};

template <>
class [[nodiscard]] Result<void>
{
public:
    Result() = default;
    Result(Error error) : text(std::move(error.text)), failed(true) {}

    explicit operator bool() const { return !failed; }
    const std::string& ErrorText() const { return text; }

private:
    std::string text;
    bool failed = false;
};

// Thrown by value conversions, row constructors and rule runs.
class DataError : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};
