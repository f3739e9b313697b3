#pragma once
#include <memory_resource>
#include <queue>
#include <set>
#include <vector>

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

struct ChainEnd;

// Raised when a curve has been cut too often. Curves that run very close together could otherwise divide a sweep into
// endless thin rows.
class PruneEdgesCyclingException : public InternalError {
 public:
  PruneEdgesCyclingException() : InternalError("Cycling in PruneEdges !!") {}
};

// The winding numbers at a point: how often the outlines of the Scanline's `left` and `right` CurveList go round it.
struct Winding {
  int Left = 0, Right = 0;

  bool operator==(const Winding&) const = default;
  Winding operator+(const Winding& other) const { return {Left + other.Left, Right + other.Right}; }
  Winding operator-(const Winding& other) const { return {Left - other.Left, Right - other.Right}; }
};

// A horizontal sweep line that moves over two lists of Curves, from smaller y to larger y, and keeps the curves that it
// meets (its edges) in order from left to right. It stops where an edge starts, ends or crosses its neighbour; the band
// between two stops is a row. The work at a stop depends on how many edges change there, not on how many the line
// meets.
class Scanline {
 public:
  struct Edge;

 private:
  // An edge's place in the order from left to right. All places compare as equal, so that each stays where it is
  // inserted; ByX finds one by the x of its edge at the scanline.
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
    Winding Step;               // what crossing the edge from left to right adds to the winding
    Winding After;              // the winding on the right of the edge
    Edge* Next = nullptr;       // the edge on its right in the row below the scanline
    Edge* NextAbove = nullptr;  // the edge on its right in the row above the scanline
    ChainEnd* End = nullptr;    // for the caller's use: the open end of the result ring being built along this edge
    bool CoincidesWithNext = false;

   private:
    friend Scanline;
    bool _isChanged = false;
    int _cuts = 0;
    Edge* _previous = nullptr;
    Places::iterator _place;
    // This edge is known to lie left of _before down to the height _orderLimit, so the two needn't be compared again
    // until then.
    const Edge* _before = nullptr;
    double _orderLimit = 0;
  };

  // A run of neighbouring edges that holds changes at the scanline's present y: edges that start, end or cross. First
  // and Last exist both above and below the scanline, with the same windings beside them. A stretch never ends between
  // edges that coincide.
  struct Stretch {
    Edge *First, *Last;
  };

  Scanline(const CurveList& left, const CurveList& right);
  Scanline(const Scanline&) = delete;

  // Moves the scanline to the next y at which an edge starts, ends or crosses another; false if there is none.
  bool Advance();
  double Y() const { return _y; }
  // The runs of edges in which an edge starts, ends or crosses another at the present Y(), from left to right.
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
    bool operator<(const Stop& other) const { return Y > other.Y; }  // a heap gives the smallest Y first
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
  std::vector<Start> _starts;  // where the edges not yet reached start; the next one is last
  std::vector<Edge> _edges;    // the edges reached so far; they never move in memory
  std::pmr::monotonic_buffer_resource _memory;
  Places _places{ByX{&_y}, &_memory};
  std::priority_queue<Stop> _ends, _crossings;

  std::vector<Edge*> _unsettled;  // edges that may be out of order with their right neighbours
  std::vector<Edge*> _changed;
  std::vector<Stretch> _changes;
};

}  // namespace tessor::Geom2D
