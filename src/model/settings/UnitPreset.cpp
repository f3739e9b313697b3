#include "model/settings/UnitPreset.h"

namespace tessor {

UnitPreset UnitPreset::Of(Settings::Units units) {
  if (units == Settings::Units::Imperial) {
    return {.GridStep = Distance::FromInches(4),
            .WallHeight = Distance::FromInches(96),
            .WallThickness = Distance::FromInches(6),
            .BlockSize = Distance3::FromInches(40, 8, 28),
            .DividerSize = Distance3::FromInches(8, 40, 79)};
  }
  return {.GridStep = Distance::FromCM(10),
          .WallHeight = Distance::FromCM(250),
          .WallThickness = Distance::FromCM(15),
          .BlockSize = Distance3::FromCM(100, 20, 120),
          .DividerSize = Distance3::FromCM(20, 100, 200)};
}

}  // namespace tessor
