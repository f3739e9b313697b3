#pragma once
#include <memory_resource>
#include <queue>
#include <set>
#include <vector>

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/Curve.h"

namespace tessor::Geom2D {

struct ChainEnd;

// Curves that hardly part could cut a sweep into endless thin rows.
class PruneEdgesCyclingException : public InternalError {
 public:
  PruneEdgesCyclingException() : InternalError("Cycling in PruneEdges !!") {}
};

// How often the outlines of the two operands of a sweep go round a place.
struct Winding {
  int Left = 0, Right = 0;

  bool operator==(const Winding&) const = default;
  Winding operator+(const Winding& other) const { return {Left + other.Left, Right + other.Right}; }
  Winding operator-(const Winding& other) const { return {Left - other.Left, Right - other.Right}; }
};

// A level line that moves over two lists of pieces, from smaller y to larger y, and keeps those that it meets in order
// from left to right. It stops where one starts, ends or changes places with its neighbour; between two stops lies a
// row. A stop costs as much as changes there, however many edges pass it by.
class Scanline {
 public:
  struct Edge;

 private:
  // A place in the order. Places count as equal, so that each stays where it is put, and are looked up by x.
  struct Place {
    mutable Edge* Holder;
  };
  struct ByX {
    using is_transparent = void;
    const double* Y;
    bool operator()(const Place&, const Place&) const { return false; }
    bool operator()(double x, const Place& place) const;
  };
  using Places = std::pmr::multiset<Place, ByX>;

 public:
  struct Edge {
    Edge(const Curve& piece, Winding step) : Piece(&piece), Bottom(piece.GetYBot()), Step(step) {}

    const Curve* Piece;
    double Bottom;
    Winding Step;               // what crossing it adds
    Winding After;              // on its right
    Edge* Next = nullptr;       // on its right in the row below the line
    Edge* NextAbove = nullptr;  // and in the row above
    ChainEnd* End = nullptr;    // for the caller: the outline that runs along it
    bool CoincidesWithNext = false;

   private:
    friend Scanline;
    bool _isChanged = false;
    int _cuts = 0;
    Edge* _previous = nullptr;
    Places::iterator _place;
    // It is known to lie before that one, down to the limit.
    const Edge* _before = nullptr;
    double _orderLimit = 0;
  };

  // Neighbouring edges among which the two rows differ. The first and the last one are in both, and so are the windings
  // beside them. Edges that coincide are never parted.
  struct Stretch {
    Edge *First, *Last;
  };

  Scanline(const CurveList& left, const CurveList& right);
  Scanline(const Scanline&) = delete;

  // Moves to the next stop; false if there is none.
  bool Advance();
  double Y() const { return _y; }
  // From left to right.
  const std::vector<Stretch>& Changes() const { return _changes; }

 private:
  struct Start {
    double Y, X;
    const Curve* Piece;
    Winding Step;
  };
  struct Stop {
    double Y;
    Edge* Of;
    bool operator<(const Stop& other) const { return Y > other.Y; }  // the highest one first
  };

  void AddStarts(const CurveList& pieces, bool isRight);
  void ForgetChanges();
  double NextStop() const;
  void RemoveEndedEdges();
  void InsertStartingEdges();
  void RestoreOrder();
  void Compare(Edge& edge, Edge& next);
  void Swap(Edge& edge, Edge& next);
  void MarkChanged(Edge& edge);
  void FindStretches();
  Edge& UpdateWindings(Edge& first);

  double _y;
  std::vector<Start> _starts;  // of the edges still to come, the next one last
  std::vector<Edge> _edges;    // those reached so far; they never move
  std::pmr::monotonic_buffer_resource _memory;
  Places _places{ByX{&_y}, &_memory};
  std::priority_queue<Stop> _ends, _crossings;

  std::vector<Edge*> _unsettled;  // may be out of order with the next one
  std::vector<Edge*> _changed;
  std::vector<Stretch> _changes;
};

}  // namespace tessor::Geom2D
