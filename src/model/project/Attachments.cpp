/*
 * Writes attachments as JSON metadata and restores them from it. A new attachment gets a fresh
 * Guid, whereas a restored one is given its id by the caller and reads its fields under the keys
 * that GetAttachmentMetadata writes. Text, flags and numbers share one template. What differs
 * between them sits in FormOf and the overloads of ReadValue and IsBlank, so a further type needs
 * an entry in each, an explicit instantiation and a place in AttachmentValue.
 */
#include "model/project/Attachments.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "utility/Errors.h"
#include "utility/Text.h"

namespace tessor {
namespace {

// Key serves both writing and reading, so with a changed key the values in existing project files
// are no longer found.
struct ValueForm {
  const char* Type;
  const char* Key;  // of the value in the project file
  const char* WrongType;
};

// The general form holds only null pointers. A type has to have its own specialization before
// ValueAttachment can work with it.
template <class T>
constexpr ValueForm FormOf{};
template <>
constexpr ValueForm FormOf<std::string>{"TextAttachment", "commentData",
                                        "Comment attachment only supports string type!"};
template <>
constexpr ValueForm FormOf<bool>{"BooleanAttachment", "value", "Bool attachment only supports bool type!"};
template <>
constexpr ValueForm FormOf<int>{"IntAttachment", "value", "Int attachment only supports int type!"};

void ReadValue(const Json& metadata, const char* key, std::string& value) {
  value = JsonExtensions::ReadString(metadata, key);
}
void ReadValue(const Json& metadata, const char* key, bool& value) { value = JsonExtensions::ReadBool(metadata, key); }
void ReadValue(const Json& metadata, const char* key, int& value) { value = JsonExtensions::ReadInt(metadata, key); }

// Text made up of white space counts as blank, but it is stored untrimmed.
bool IsBlank(const std::string& text) { return Trim(text).empty(); }
bool IsBlank(bool flag) { return !flag; }
// A number attachment is the reverse of a flag: every value but 0 counts as blank.
bool IsBlank(int number) { return number != 0; }

}  // namespace

ImageAttachment::ImageAttachment(std::string imageName, Ref<IStorageFile> image)
    : IAttachment(Guid::New()), ImageName(std::move(imageName)), _image(std::move(image)) {}

ImageAttachment::ImageAttachment(Guid attachmentId, const Json& metadata, Ref<IStorageFile> image)
    : IAttachment(attachmentId),
      ImageName(JsonExtensions::ReadString(metadata, "imageName")),
      _image(std::move(image)) {}

Json ImageAttachment::GetAttachmentMetadata() const {
  // The bytes of the image aren't part of the metadata; GetSerializationData supplies them. Each
  // inner pair begins with a string, which is why the JSON library makes an object of the list and
  // not an array.
  return {{"id", AttachmentId.ToString()}, {"imageName", ImageName}, {"imageCommentData", ""}};
}

template <class T>
const std::string_view ValueAttachment<T>::SerializationType = FormOf<T>.Type;

template <class T>
ValueAttachment<T>::ValueAttachment(Guid attachmentId, const Json& metadata)
    : IMetaAttachment(attachmentId, JsonExtensions::ReadString(metadata, "fieldId")) {
  ReadValue(metadata, FormOf<T>.Key, Value);
}

template <class T>
void ValueAttachment<T>::SetValue(const AttachmentValue& value) {
  // The variant has to hold exactly T, as nothing is converted: a flag refuses the int 1, and an
  // empty variant is refused too. Value keeps its old content when this raises an error.
  const T* typed = std::get_if<T>(&value);
  if (!typed) throw InvalidOperationError(FormOf<T>.WrongType);
  Value = *typed;
}

template <class T>
Json ValueAttachment<T>::GetAttachmentMetadata() const {
  return {{"id", AttachmentId.ToString()}, {"fieldId", AttachmentStringIdentifier}, {FormOf<T>.Key, Value}};
}

template <class T>
bool ValueAttachment<T>::IsEmpty() const {
  return IsBlank(Value);
}

// The template's longer members are defined here and not in the header, so other sources can link
// only to the types instantiated below.
template struct ValueAttachment<std::string>;
template struct ValueAttachment<bool>;
template struct ValueAttachment<int>;

std::vector<Ref<IAttachment>> AttachmentLookupHelper::FindAttachments(const std::vector<Ref<IAttachment>>& attachments,
                                                                      const std::vector<Guid>& guids) {
  std::vector<Ref<IAttachment>> found;
  // Adds each attachment as often as its id occurs in `guids`: attachments A, B with the ids B, A,
  // B give A, B, B. Ids that match no attachment are ignored.
  for (const Ref<IAttachment>& attachment : attachments)
    found.insert(found.end(), std::count(guids.begin(), guids.end(), attachment->AttachmentId), attachment);
  return found;
}

}  // namespace tessor
