#pragma once
// The value of a record's field in its own type. This is where all that works on field tables meets the
// types of the data model: codecs, comparing, adding up.
#include "model/record.hpp"

// Fields hold a Ref<X>, a List<Ref<X>> or a Map<Ref<X>>. They are handled as those of any record, which
// are laid out alike: a Ref keeps its record as what all records derive from.
using AnyRecord = Ref<Record>;

template <class R, class F>
decltype(auto) VisitField(R& record, const Field& field, F&& visit) {
  switch (field.type.kind) {
    case FieldKind::Bool: return visit(FieldOf<bool>(record, field));
    case FieldKind::Int32: case FieldKind::Enum: case FieldKind::Stars:
      return visit(FieldOf<std::int32_t>(record, field));
    case FieldKind::Int64: return visit(FieldOf<std::int64_t>(record, field));
    case FieldKind::UInt32: return visit(FieldOf<std::uint32_t>(record, field));
    case FieldKind::UInt64: return visit(FieldOf<std::uint64_t>(record, field));
    case FieldKind::Float32: return visit(FieldOf<float>(record, field));
    case FieldKind::Float64: return visit(FieldOf<double>(record, field));
    case FieldKind::Text: case FieldKind::Words: return visit(FieldOf<Text>(record, field));
    case FieldKind::Time: return visit(FieldOf<DateTime>(record, field));
    case FieldKind::Guid: return visit(FieldOf<Guid>(record, field));
    case FieldKind::Record: return visit(FieldOf<AnyRecord>(record, field));
    case FieldKind::Map: return visit(FieldOf<Map<AnyRecord>>(record, field));
    case FieldKind::List: break;
  }
  switch (field.type.element) {
    case FieldKind::Int32: case FieldKind::Enum: return visit(FieldOf<List<std::int32_t>>(record, field));
    case FieldKind::Int64: return visit(FieldOf<List<std::int64_t>>(record, field));
    case FieldKind::Text: return visit(FieldOf<List<Text>>(record, field));
    default: return visit(FieldOf<List<AnyRecord>>(record, field));
  }
}
