/*
 * Checks attachments to a project: text, flag, number and image. Each is turned into JSON metadata
 * and built again from it, with the image's bytes travelling separately as a storage file. Further
 * tests cover the fixed type of a value and the lookup by id.
 */
#include "model/project/Attachments.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "utility/Errors.h"

namespace tessor {
namespace {

// Keeps three bytes in memory; GetStream hands out a reference to its own stream, which lives no
// longer than the photo.
struct Photo : IStorageFile {
  std::string FileName() const override { return "photo.tmp"; }
  Stream& GetStream() override { return Content; }
  Bytes GetBytes() const override { return Content.Content; }
  std::uint64_t Length() const override { return Content.Length(); }
  MemoryStream Content{{1, 2, 3}};
};

TEST(Attachments, AreReadFromTheirMetadata) {
  const TextAttachment text("NOTE", "damp");
  const BooleanAttachment flag("DONE", true);
  const IntAttachment number("FLOOR", -2);
  const ImageAttachment photo("Corner", New<Photo>());

  const TextAttachment text2(text.AttachmentId, text.GetAttachmentMetadata());
  EXPECT_EQ(text2.AttachmentStringIdentifier, "NOTE");
  EXPECT_EQ(text2.GetValue(), AttachmentValue("damp"));
  EXPECT_EQ(BooleanAttachment(Guid(), flag.GetAttachmentMetadata()).Value, true);
  EXPECT_EQ(IntAttachment(Guid(), number.GetAttachmentMetadata()).Value, -2);
  EXPECT_EQ(ImageAttachment(Guid(), photo.GetAttachmentMetadata(), New<Photo>()).ImageName, "Corner");

  EXPECT_EQ(photo.GetSerializationData(), (Bytes{1, 2, 3}));
  // The whole text is compared, so the order of the keys counts. JSON objects that sort their keys
  // would put imageCommentData before imageName and fail.
  EXPECT_EQ(WriteJson(photo.GetAttachmentMetadata()),
            "{\"id\":\"" + photo.AttachmentId.ToString() + "\",\"imageName\":\"Corner\",\"imageCommentData\":\"\"}");
  EXPECT_EQ(WriteJson(text.GetAttachmentMetadata()),
            "{\"id\":\"" + text.AttachmentId.ToString() + "\",\"fieldId\":\"NOTE\",\"commentData\":\"damp\"}");
}

TEST(Attachments, KeepTheTypeOfTheirValue) {
  TextAttachment text("NOTE", "   ");
  EXPECT_TRUE(text.IsEmpty());
  text.SetValue("damp");
  EXPECT_FALSE(text.IsEmpty());
  // Neither a number nor an empty value may replace a text, and a refused value leaves the old one
  // in place.
  EXPECT_THROW(text.SetValue(1), InvalidOperationError);
  EXPECT_THROW(text.SetValue({}), InvalidOperationError);
  EXPECT_EQ(text.Value, "damp");
}

TEST(Attachments, AreFoundByTheirIds) {
  const Ref<IAttachment> a = New<TextAttachment>("A", ""), b = New<TextAttachment>("B", ""),
                         c = New<TextAttachment>("C", "");
  using Found = std::vector<Ref<IAttachment>>;
  // The result follows the order of the attachments, not of the ids. An id given twice yields its
  // attachment twice, and an unknown one yields nothing.
  EXPECT_EQ(AttachmentLookupHelper::FindAttachments({a, b, c},
                                                    {c->AttachmentId, a->AttachmentId, Guid::New(), c->AttachmentId}),
            (Found{a, c, c}));
}

}  // namespace
}  // namespace tessor
