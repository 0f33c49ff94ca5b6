/*
 * Stores what a value holds, either in its own 14 bytes or in a counted block on the heap; a
 * length of 255 marks the block. Constructors and factories build content through SetCharacters,
 * List and NewBlock. Copies share a block and count it with Hold, and the last holder frees it in
 * Release. Edits pass through OwnSlots first, which gives this value slots that nobody else sees.
 * Empty lists have no block, so code must ask IsCounted before it touches one.
 */
#include "engine/base/values/Value.h"

#include "engine/base/values/ValueBlock.h"

#include <new>
#include <stdexcept>

Value::Value(float value) noexcept
{
    SetBits(value, Kind::Float32);
}

Value::Value(double value) noexcept
{
    SetBits(value, Kind::Float64);
}

Value::Value(Vec2i cell) noexcept
{
    SetBits(cell, Kind::Cell);
}

Value::Value(std::string_view text)
{
    SetCharacters(text, Kind::Text);
}

Value::Value(ValueArray items) : Value(List(Kind::Array, items.size()))
{
    std::move(items.begin(), items.end(), Slots().begin());
}

Value Value::Array(size_t size)
{
    return List(Kind::Array, size);
}

Value Value::Bytes(std::span<const uint8_t> bytes)
{
    return Bytes(std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
}

Value Value::Bytes(std::string_view bytes)
{
    Value value;
    value.SetCharacters(bytes, Kind::Bytes);
    return value;
}

Value Value::Map(ValueMap entries)
{
    // Keys and values alternate in the slots, the layout that Entries reads back as pairs. Order
    // and repeated keys are kept as given.
    Value map = List(Kind::Map, entries.size() * 2);
    Value* slot = map.Slots().data();
    for (ValueEntry& entry : entries)
    {
        *slot++ = std::move(entry.first);
        *slot++ = std::move(entry.second);
    }
    return map;
}

Value Value::FromObject(std::shared_ptr<const void> record, const std::type_info& type, ToWire toWire)
{
    if (!record)
        return {};
    Shared* block = NewBlock(0, sizeof(ObjectBox));
    new (block->Content()) ObjectBox{std::move(record), &type, toWire};
    return Value(block, Kind::Object);
}

std::shared_ptr<const void> Value::ObjectOf(const std::type_info& type) const
{
    if (kind != Kind::Object)
        return nullptr;
    const auto* box = static_cast<const ObjectBox*>(Block()->Content());
    // Only the exact type matches; asking for a base class of the record gives null.
    return *box->type == type ? box->record : nullptr;
}

Value Value::WireForm() const
{
    const auto* box = kind == Kind::Object ? static_cast<const ObjectBox*>(Block()->Content()) : nullptr;
    if (!box || !box->toWire)
        throw std::logic_error("this object value has no wire form");
    return box->toWire(box->record.get());
}

// Head and content share one allocation. The content is raw memory that the caller must fill, and
// the count starts at 1 for the value that will own the block.
Value::Shared* Value::NewBlock(size_t size, size_t contentBytes)
{
    auto* block = new (::operator new(sizeof(Shared) + contentBytes)) Shared;
    block->size = size;
    return block;
}

// Takes over the hold that NewBlock counted, so it must not call Hold.
Value::Value(Shared* block, Kind kind) noexcept : length(counted)
{
    SetBits(block, kind);
}

// Relaxed order is enough: the value being copied holds the block already, so it cannot vanish
// meanwhile.
void Value::Hold() const noexcept
{
    Block()->holders.fetch_add(1, std::memory_order_relaxed);
}

void Value::Release() noexcept
{
    // A list is emptied from its end. When one of its items is a list that goes too, that one comes first and
    // the outer one waits: however deep they are nested, the stack stays flat.
    Shared* list = nullptr;
    const auto letGo = [&list](const Value& value) {
        Shared* block = value.Block();
        if (!block->LetGo())
            return;
        if (value.kind == Kind::Array || value.kind == Kind::Map)
        {
            // Next shares its memory with capacity, which a list that is being freed no longer
            // needs.
            block->next = std::exchange(list, block);
            return;
        }
        if (value.kind == Kind::Object)
            static_cast<ObjectBox*>(block->Content())->~ObjectBox();
        ::operator delete(block);
    };

    letGo(*this);
    while (list)
    {
        // The size drops before the last slot is let go, so no slot is visited twice. For an array
        // of a long text and an inner list, the inner list goes to the front and is emptied and
        // freed; then the outer one continues with size 1 and frees the text. Slots without blocks
        // need no destructor.
        if (list->size == 0 || !list->holdsBlocks)
            ::operator delete(std::exchange(list, list->next));
        else if (const Value& last = list->Slots()[--list->size]; last.IsCounted())
            letGo(last);
    }
}

// For a value that holds no block yet, since nothing is released here. 14 characters stay inside
// with length 14; 15 go into a block.
void Value::SetCharacters(std::string_view text, Kind newKind)
{
    kind = newKind;
    if (text.size() <= sizeof data)
    {
        std::copy(text.begin(), text.end(), data);
        length = static_cast<uint8_t>(text.size());
        return;
    }
    Shared* block = NewBlock(text.size(), text.size());
    std::memcpy(block->Content(), text.data(), text.size());
    SetBits(block, newKind);
    length = counted;
}

// For short content the view points into this very value and ends with it.
std::string_view Value::Characters() const
{
    if (IsCounted())
        return {static_cast<const char*>(Block()->Content()), Block()->size};
    return {reinterpret_cast<const char*>(data), length};
}

Value Value::List(Kind kind, size_t slots)
{
    if (slots == 0)
    {
        Value empty;
        empty.kind = kind;
        return empty;
    }
    Shared* block = NewBlock(slots, slots * sizeof(Value));
    block->capacity = slots;
    // Starts the slots as nil, so that the reader may construct over them without releasing
    // anything.
    std::uninitialized_default_construct_n(block->Slots(), slots);
    return Value(block, kind);
}

void Value::OwnSlots(size_t capacity)
{
    if (capacity == 0)
        return;
    // The acquire pairs with the release in LetGo: what former holders did with the slots is
    // finished before this one edits them.
    const bool alone = IsCounted() && Block()->holders.load(std::memory_order_acquire) == 1;
    if (alone && Block()->capacity >= capacity)
    {
        // The caller may now store items with blocks. If the flag stayed false, Release would skip
        // them.
        Block()->holdsBlocks = true;
        return;
    }
    const std::span<Value> old = Slots();
    Value list = List(kind, capacity);
    // List sets the size to the full capacity; only the old items count, and the rest stay nil as
    // spare room.
    list.Block()->size = old.size();
    if (alone)
        std::move(old.begin(), old.end(), list.Block()->Slots());
    else
        std::copy(old.begin(), old.end(), list.Block()->Slots());
    *this = std::move(list);
}

size_t Value::Size() const
{
    return Items().size();
}

std::span<const Value> Value::Items() const&
{
    if (kind != Kind::Array && kind != Kind::Nil)
        Refuse("an array");
    return Slots();
}

const Value& Value::At(size_t index) const&
{
    if (const Value* item = Find(index))
        return *item;
    throw DataError("index " + std::to_string(index) + " is past the end of an array of " +
                    std::to_string(Size()));
}

const Value* Value::Find(size_t index) const&
{
    const std::span<const Value> items = Items();
    return index < items.size() ? &items[index] : nullptr;
}

// Write through the span before the value is copied, since a copy shares the slots, and before an
// append, which may move them. Nil stays nil and gives an empty span.
std::span<Value> Value::EditItems()
{
    OwnSlots(Items().size());
    return Slots();
}

// The item comes by value, so an array can append one of its own items even when the slots move.
void Value::Append(Value item)
{
    const size_t size = Items().size();
    // Must come before OwnSlots, which builds the new list with this kind.
    kind = Kind::Array;
    const bool full = !IsCounted() || Block()->capacity == size;
    // Growth doubles: an empty array gets room for 4, a full one of 4 gets 8. A block with room to
    // spare asks for only one more slot, so if it is shared, its copy has no spare room.
    OwnSlots(full ? std::max<size_t>(4, size * 2) : size + 1);
    // Slots past the size are nil and need no clean-up.
    Block()->Slots()[size] = std::move(item);
    Block()->size = size + 1;
}

std::span<const ValueEntry> Value::Entries() const&
{
    if (kind != Kind::Map && kind != Kind::Nil)
        Refuse("a map");
    const std::span<Value> slots = Slots();
    // Relies on a pair being two values side by side, as Map and the reader lay them out.
    return {reinterpret_cast<const ValueEntry*>(slots.data()), slots.size() / 2};
}
