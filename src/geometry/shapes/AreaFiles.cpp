// Writes an Area to a file and reads it back. The file holds two lists. The first has the degree of each Curve of the
// outline (GetOrder: 0 for the start of a ring, 1 for a line, 2 for a quadratic and 3 for a cubic curve). The second
// has the points of these curves, degree + 1 for each: its start, its control points and its end.
#include <algorithm>
#include <cmath>
#include <filesystem>

#include "geometry/PackedList.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/sweep/Order0.h"

namespace tessor::Geom2D {

void Area::ToFile(const std::string& fileName) const {
  std::vector<uint8_t> orders;
  std::vector<double> points;
  for (const CurvePtr& piece : Curves()) {
    const int order = piece->GetOrder();
    double coords[8] = {piece->GetX0(), piece->GetY0()};
    if (order > 0) piece->GetSegment(coords + 2);
    orders.push_back((uint8_t)order);
    points.insert(points.end(), coords, coords + 2 * (order + 1));
  }
  FileStream file(fileName, FileMode::Create);
  PackedList::Write<uint8_t>(file, orders);
  PackedList::Write<double>(file, points, 2);
}

Area Area::FromFile(const std::string& fileName) {
  FileStream file(fileName, FileMode::Read);
  const auto orders = PackedList::Read<uint8_t>(file);
  auto points = PackedList::Read<double>(file, 2);
  if (!std::all_of(points.begin(), points.end(), [](double value) { return std::isfinite(value); }))
    throw FormatError("The area has a point that is no number.");

  CurveList curves;
  size_t next = 0;
  for (const uint8_t order : orders) {
    const size_t start = next;
    next += 2 * (order + 1);
    if (order > 3 || next > points.size() || (curves.empty() && order > 0))
      throw FormatError("The area's pieces are damaged.");
    if (order == 0) {
      curves.push_back(New<Order0>(points[start], points[start + 1]));
    } else {
      Curve::InsertPiece(curves, &points[start], order + 1, Curve::Increasing);
    }
  }
  Area area;
  area.SetCurves(std::move(curves));
  return area;
}

void Area::ToFileInDir(const std::string& dirName, const std::string& filePrefix) const {
  for (int number = 10000; number < 20000; ++number) {
    const auto path = std::filesystem::path(dirName) / (filePrefix + std::to_string(number).substr(1) + ".area");
    if (!std::filesystem::exists(path)) return ToFile(path);
  }
  throw IoError(dirName + " has maximum allowed number of files, please empty this dir.");
}

}  // namespace tessor::Geom2D
