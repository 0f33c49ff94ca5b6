#pragma once

#include "engine/base/values/Value.h"
#include "framework/core/interfaces/GameObjects.h"

#include <memory>

namespace Qel {

// The values of one object, one for each attribute that its numbering holds. What it does not hold is told in
// the log, reads 0 and stores nothing. One thread at a time.
class AttrVector : public ObjectAttrInf
{
public:
    int32_t Length() const { return static_cast<int32_t>(real.size()); }
    int32_t Get(int32_t position) const;
    void Set(int32_t position, int32_t value);
    int32_t Get(std::string_view key) const;
    void Set(std::string_view key, int32_t value);

    int32_t GetWithId(int32_t id) const final;
    void SetWithId(int32_t id, int32_t value) final;
    int32_t GetWithIndex(int32_t attrIndex) const final { return Get(ToPosition(attrIndex)); }
    void SetWithIndex(int32_t attrIndex, int32_t value) final { Set(ToPosition(attrIndex), value); }
    const AttrManager& Manager() const final { return *manager; }

    // Id and value in turn of each value that is not 0: a new vector can be made from them.
    std::vector<int32_t> Object() const;
    std::span<int32_t> Data() { return real; }
    std::span<const int32_t> Data() const { return real; }
    // All values, from the first position on. The destination must not be shorter.
    void CopyFrom(std::span<const int32_t> values);
    void CopyFrom(const AttrVector& other) { CopyFrom(other.Data()); }
    void CopyTo(std::span<int32_t> values) const;
    void CopyTo(AttrVector& other) const { CopyTo(other.Data()); }

    std::string ToString() const;

protected:
    AttrVector(std::shared_ptr<const AttrManager> manager, int32_t length);

    // The defaults of the battle attributes, then the pairs of id and value. Unknown ids are passed over.
    void Fill(std::span<const int32_t> pairs);

private:
    virtual std::string_view Name() const = 0;
    // From the place in the table of attributes, and back. -1 for what is not held.
    virtual int32_t ToPosition(int32_t attrIndex) const = 0;
    virtual int32_t ToAttrIndex(int32_t position) const = 0;

    std::shared_ptr<const AttrManager> manager;
    std::vector<int32_t> real;
};

// All attributes, numbered as in their table.
class ObjectAttr final : public AttrVector
{
public:
    explicit ObjectAttr(std::shared_ptr<const AttrManager> manager);
    ObjectAttr(std::span<const int32_t> pairs, std::shared_ptr<const AttrManager> manager);
    // From a list of numbers, or nil.
    ObjectAttr(const Value& pairs, std::shared_ptr<const AttrManager> manager);

    void SetId(int32_t id, int32_t value) { SetWithId(id, value); }
    // Stores as well, whatever its name says.
    void GetId(int32_t id, int32_t value) { SetWithId(id, value); }
    // Adds the other's values to these.
    void Merge(const ObjectAttr& other);

private:
    std::string_view Name() const override { return "ObjectAttr"; }
    int32_t ToPosition(int32_t attrIndex) const override { return attrIndex; }
    int32_t ToAttrIndex(int32_t position) const override { return position; }
};

// The battle attributes alone.
class ObjectBattleAttr final : public AttrVector
{
public:
    explicit ObjectBattleAttr(std::shared_ptr<const AttrManager> manager);
    ObjectBattleAttr(std::span<const int32_t> pairs, std::shared_ptr<const AttrManager> manager);
    ObjectBattleAttr(const Value& pairs, std::shared_ptr<const AttrManager> manager);

private:
    std::string_view Name() const override { return "ObjectBattleAttr"; }
    int32_t ToPosition(int32_t attrIndex) const override;
    int32_t ToAttrIndex(int32_t position) const override;
};

}
