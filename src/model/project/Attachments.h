#pragma once
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "model/services/Storage.h"
#include "model/text/JsonValues.h"
#include "utility/Guid.h"

namespace tessor {

// A photo, comment or value that belongs to the project or to one of its elements.
struct IAttachment {
  explicit IAttachment(Guid attachmentId, std::string stringIdentifier = {})
      : AttachmentId(attachmentId), AttachmentStringIdentifier(std::move(stringIdentifier)) {}
  virtual ~IAttachment() = default;

  virtual bool IsMetaAttachment() const = 0;  // true if the attachment is a value, not a file
  virtual std::string_view GetSerializationType() const = 0;
  virtual Bytes GetSerializationData() const = 0;  // the content of the attached file
  virtual Json GetAttachmentMetadata() const = 0;
  virtual bool IsEmpty() const = 0;  // true if there is nothing worth showing

  const Guid AttachmentId;
  const std::string AttachmentStringIdentifier;  // the field of the form that the value was typed into
};

class ImageAttachment : public IAttachment {
 public:
  static constexpr std::string_view SerializationType = "ImageAttachment";

  ImageAttachment(std::string imageName, Ref<IStorageFile> image);
  ImageAttachment(Guid attachmentId, const Json& metadata, Ref<IStorageFile> image);

  Bytes GetImageData() const { return _image->GetBytes(); }

  bool IsMetaAttachment() const override { return false; }
  std::string_view GetSerializationType() const override { return SerializationType; }
  Bytes GetSerializationData() const override { return GetImageData(); }
  Json GetAttachmentMetadata() const override;
  bool IsEmpty() const override { return false; }

  std::string ImageName;

 private:
  Ref<IStorageFile> _image;
};

using AttachmentValue = std::variant<std::monostate, std::string, bool, int>;

struct IMetaAttachment : IAttachment {
  using IAttachment::IAttachment;

  virtual AttachmentValue GetValue() const = 0;
  // Raises an InvalidOperationError for a value of another type.
  virtual void SetValue(const AttachmentValue& value) = 0;

  bool IsMetaAttachment() const override { return true; }
  Bytes GetSerializationData() const override { return {}; }
};

template <class T>
struct ValueAttachment : IMetaAttachment {
  static const std::string_view SerializationType;

  ValueAttachment(std::string id, T data) : IMetaAttachment(Guid::New(), std::move(id)), Value(std::move(data)) {}
  ValueAttachment(Guid attachmentId, const Json& metadata);

  AttachmentValue GetValue() const override { return Value; }
  void SetValue(const AttachmentValue& value) override;
  std::string_view GetSerializationType() const override { return SerializationType; }
  Json GetAttachmentMetadata() const override;
  bool IsEmpty() const override;

  T Value;
};

using TextAttachment = ValueAttachment<std::string>;
using BooleanAttachment = ValueAttachment<bool>;
using IntAttachment = ValueAttachment<int>;

namespace AttachmentLookupHelper {

// The attachments with these ids, in the order of `attachments`. An id that is given twice yields its attachment twice.
std::vector<Ref<IAttachment>> FindAttachments(const std::vector<Ref<IAttachment>>& attachments,
                                              const std::vector<Guid>& guids);

}  // namespace AttachmentLookupHelper
}  // namespace tessor
