/*
 * Checks how an XML aperture description becomes a tree of model elements. Describe wraps element
 * markup in a constant document, which LoadAperture turns into an aperture holding metadata, size,
 * openings and elements. The tests follow values from attributes to fields, the defaults for what
 * is left out, and the kind of error raised for each sort of unusable input.
 */
#include "model/products/ApertureSerializer.h"

#include <gtest/gtest.h>

#include "model/products/ApertureElements.h"
#include "model/products/ConstructiveAperture.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// The second argument replaces the default attributes, so a caller that adds one has to repeat
// OpeningType. The Unknown attribute is there to be ignored.
std::string Describe(const std::string& elements, const std::string& attributes = "OpeningType='Door'") {
  return "<?xml version='1.0'?><ApertureDescriptor xmlns:xsi='http://www.w3.org/2001/XMLSchema-instance' Name='D 1' " +
         attributes + "><SizeDescriptor FixedWidth='860' FixedHeight='2010.5' Depth='20' Unknown='1'/><Elements>" +
         elements +
         "</Elements><Materials><MaterialDescription MaterialID='7' Template='Wood_oak'/></Materials>"
         "<ApertureOpenings><ApertureOpeningDescriptor Size='0.5' HingeDirection='Left'/>"
         "<ApertureOpeningDescriptor Size='1' HingeDirection='Right'/></ApertureOpenings>"
         "<Translations><TranslationDescriptor Language='German' Translation='Tür'/>"
         "<TranslationDescriptor Language='English' Translation='Door'/></Translations></ApertureDescriptor>";
}

template <class T>
Ref<T> ReadElement(const std::string& element) {
  // The aperture is dropped on return and only the element is kept, so callers should read the
  // element's own fields and not its ParentAperture.
  return As<T>(ApertureSerializer::LoadAperture(Describe(element))->Elements.at(0));
}

TEST(ApertureSerializer, ReadsADoor) {
  const auto door = ApertureSerializer::LoadAperture(Describe(
      "<ElementDescriptor xsi:type='DoubleSideFrameDescriptor' InnerMaterialID='7' OuterMaterialID='8' WidthAbs='5'"
      " FrameWidthAbs='60' DestinationOrientation='LEFT'><ProfileShape>0 0,0 1,1 1;0,1,2,-1</ProfileShape>"
      "<ChildElements><ElementDescriptor xsi:type='GlassElementDescriptor' ElementType='Glass' GlassNumber='2'"
      " GlassThickness='4' Thickness='24' IsTransformable='true'><Transformation xsi:type='RotateTransformDescriptor' "
      "MaxAngle='90'/>"
      "</ElementDescriptor></ChildElements></ElementDescriptor>",
      "OpeningType='Door' CanChangeHinges='1'"));
  EXPECT_EQ(door->Metadata->GetInfo().Id, "D 1");
  EXPECT_EQ(*door->Metadata->Name.GetValue("German"), "Tür");
  // Width and height come from the description, with the height as third component. The middle one
  // is expected to be the default from the settings, although the description gives a Depth of 20.
  EXPECT_EQ(door->BaseScale,
            Distance3(Distance::FromMM(860), Settings::DefaultApertureThickness, Distance::FromMM(2010.5f)));
  // This agrees with the first of the two openings; the second one is hinged on the right.
  EXPECT_EQ(door->DefaultHingesDirection, HingesDirections::Left);
  EXPECT_EQ(door->DoorTransformationType, DoorTransformationType::Rotate) << "by a part of a part";
  ASSERT_EQ(door->ApertureOpeningsData.size(), 2);
  EXPECT_EQ(door->ApertureOpeningsData[1].hingeDirection, HingesDirections::Right);

  const Ref<DoubleSideFrameElement> frame = As<DoubleSideFrameElement>(door->Elements.at(0));
  // The material is found by its ID 7, and its template name Wood_oak is put in upper case. ID 8
  // has no description, so the outer material stays null without an error.
  EXPECT_EQ(frame->InnerMaterial->String["preset"], "WOOD_OAK");
  EXPECT_FALSE(frame->OuterMaterial) << "not described";
  // The orientation is read from LEFT whatever its case, whereas an OpeningType of 'door' is
  // refused further down.
  EXPECT_EQ(frame->DestinationOrientation, TransformOrientation::Left);
  EXPECT_TRUE(frame->BottomFrame);
  EXPECT_EQ(frame->Profile.Coords.size(), 3);
  // WidthAbs is given, so the relative width is 0. No height is given, so the relative one becomes
  // 100.
  EXPECT_EQ(frame->Layout.WidthRel, 0);
  EXPECT_EQ(frame->Layout.HeightRel, 100) << "it fills its parent where nothing is said";
  const Ref<GlassElement> glass = As<GlassElement>(frame->ChildElements.at(0));
  EXPECT_EQ(glass->ParentElement, frame.get());
  EXPECT_EQ(glass->ParentAperture, door.get());
  EXPECT_EQ(glass->GlassNumber, 2);
  EXPECT_TRUE(glass->IsTransformable);
  // A transformable child sets the door's transformation type but doesn't make the frame around it
  // transformable.
  EXPECT_FALSE(frame->IsTransformable);
}

TEST(ApertureSerializer, ReadsTheOtherElements) {
  const auto bar = ReadElement<SingleProfileElement>(
      "<ElementDescriptor xsi:type='SingleProfileDescriptor' ProfileWidth='10' ShiftZRel='50'><Profile>0 0;0</Profile>"
      "<Length HeightRelative='100' LengthAbsolute='-60'/><Rotation X='0' Y='1.5' Z='0'/></ElementDescriptor>");
  EXPECT_EQ(bar->Rotation, Float3(0, 1.5f, 0));
  // A negative length is valid here, next to a relative one of 100.
  EXPECT_EQ(bar->LengthAbs, Distance::FromMM(-60));
  EXPECT_EQ(bar->ShiftZRelative, 50);
  const auto handle =
      ReadElement<HandleElement>("<ElementDescriptor xsi:type='HandleElementDescriptor' HandleID='4294967295'/>");
  // 4294967295 is 2^32 - 1, which as a signed 32-bit number is -1. A reader that refused values
  // above the signed range would fail here.
  EXPECT_EQ(handle->HandleID, -1);
  const auto seal = ReadElement<RubberSealantElement>(
      "<ElementDescriptor xsi:type='RubberElementDescriptor' ProfileWidth='6'><ProfileShape>0 0;0</ProfileShape>"
      "</ElementDescriptor>");
  EXPECT_EQ(seal->Width, Distance::FromMM(6));

  // With no element that says how it moves, a door slides and a window has no transformation.
  EXPECT_EQ(ApertureSerializer::LoadAperture(Describe(""))->DoorTransformationType, DoorTransformationType::Slide);
  EXPECT_EQ(ApertureSerializer::LoadAperture(Describe("", "OpeningType='Window'"))->DoorTransformationType,
            DoorTransformationType::none);
}

TEST(ApertureSerializer, RefusesWhatItCannotBuild) {
  const auto load = [](const std::string& text) { return ApertureSerializer::LoadAperture(text); };
  const auto item = [](const std::string& attributes) { return Describe("<ElementDescriptor " + attributes + "/>"); };
  // Text that can't be understood gives a FormatError: unclosed markup, another root, an unknown
  // word, a bad number, or a bar without its inner parts. The other error types stand for
  // descriptions that are readable but can't be turned into an element, such as a glass descriptor
  // that calls itself a handle.
  EXPECT_THROW(load("<ApertureDescriptor>"), FormatError);
  EXPECT_THROW(load("<Other/>"), FormatError);
  EXPECT_THROW(load(Describe("", "OpeningType='door'")), FormatError);
  EXPECT_THROW(load(item("xsi:type='GlassElementDescriptor' Thickness='thick'")), FormatError);
  EXPECT_THROW(load(item("xsi:type='SingleProfileDescriptor'")), FormatError);
  EXPECT_THROW(load(item("xsi:type='FrameElementDescriptor'")), InvalidOperationError);
  EXPECT_THROW(load(item("xsi:type='GlassElementDescriptor' ElementType='Handle'")), InvalidCastError);
  EXPECT_THROW(load(item("xsi:type='SanitaryElementDescriptor'")), NotImplementedError);

  std::string nested;
  // Each pass wraps the text in one more handle element. The result is well-formed but 1000 levels
  // deep, and the loader must answer with an error instead of following it down.
  for (int i = 0; i < 1000; i++)
    nested = "<ElementDescriptor xsi:type='HandleElementDescriptor'><ChildElements>" + nested +
             "</ChildElements></ElementDescriptor>";
  EXPECT_THROW(load(Describe(nested)), FormatError);
}

}  // namespace
}  // namespace tessor
