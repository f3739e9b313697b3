/*
 * Clones room objects together with their data and position.
 */
#include "model/RoomObject.h"

namespace tessor {

Ref<RoomObjectData> RoomObjectData::Clone() const {
  Ref<RoomObjectData> clone = New<RoomObjectData>(*this);
  // The copy constructor copied only the references, so without this step both records would share
  // their points.
  for (Ref<Punkt>& punkt : clone->Punkts) punkt = New<Punkt>(*punkt);
  return clone;
}

Ref<IPickableItem> RoomObject::Clone() const {
  Ref<RoomObject> clone = New<RoomObject>(Data->Clone());
  // A separate record keeps a move of the clone from moving the original.
  clone->Position = New<BoxObjectPositionInfo>(*Position);
  return clone;
}

}  // namespace tessor
