using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// Takes points out of a mesh, one after another, as long as what one sees stays where it was: each moves along an edge into its neighbour,
/// and the faces around it go along. They keep their own light and colours wherever those of the neighbour would show.
/// </summary>
internal sealed partial class MeshSimplifier
{
    /// <summary>A pass that takes out fewer corners than this share of the faces is the last one.</summary>
    private const float Worthwhile = 0.01f;

    /// <summary>Looks that differ less can stand for one another.</summary>
    private const float Alike = 0.08f;

    /// <summary>By how much the colour of a place may change. Faint stains on wide ground would be seen to come and go; where triangles are dear, they may.</summary>
    private const float Recolouring = 0.015f;

    /// <summary>Faces are seen as such when they are so many times longer than what goes unnoticed, and may move by this part of it, within limits in metres.</summary>
    private const float Large = 3f, ShiftOfLarge = 0.2f, LeastShift = 0.003f, MostShift = 0.01f;

    /// <summary>Faces that are long and so many times wider than what goes unnoticed are missed by themselves.</summary>
    private const float Broad = 2f;

    /// <summary>
    /// Where triangles are dear, worn edges become sharp ones: a face may sink by this part of what goes unnoticed and of its own width, if it does so
    /// at a slant. Straight down it would sink into what it lies on.
    /// </summary>
    private const float SunkPart = 0.4f, SunkOfWidth = 0.25f, SunkOfWay = 0.75f;

    /// <summary>How strongly the rims of open surfaces hold on to their line.</summary>
    private const double RimWeight = 4.0;

    private readonly Mesh _mesh;
    private readonly bool _outline, _rough;

    /// <summary>Corners of the mesh that share a place are one point.</summary>
    private readonly int[] _pointOf;

    private readonly Vector3[] _places;
    private readonly List<int>[] _looks;
    private readonly Planes[] _planes;
    private readonly bool[] _rim, _busy, _written;

    /// <summary>How much the colours around a point may have changed already: many small steps would lead from grass to sand.</summary>
    private readonly float[] _strayed;

    private readonly List<Move> _moves = [];
    private readonly List<(int From, int To)> _pairs = [];
    private readonly List<(int Corner, int Look)> _turned = [];

    /// <summary>Those of the mesh, until something takes on the colour of what lay on it.</summary>
    private uint[] _colors;

    /// <summary>What is left: of each face the three points, whose look each corner has, and the part.</summary>
    private readonly List<int> _points = [], _look = [], _parts = [];

    private int[] _first = [], _around = [];

    /// <param name="outline">Only its outline counts, as for shadows.</param>
    /// <param name="rough">Triangles are dear, and pixels large.</param>
    public MeshSimplifier(Mesh mesh, bool outline, bool rough)
    {
        (_mesh, _outline, _rough, _colors) = (mesh, outline, rough, mesh.Colors);
        _pointOf = new int[mesh.Positions.Length];
        var known = new Dictionary<Vector3, int>(_pointOf.Length);
        for (var i = 0; i < _pointOf.Length; i++)
        {
            ref var point = ref CollectionsMarshal.GetValueRefOrAddDefault(known, mesh.Positions[i], out var exists);
            if (!exists) point = known.Count - 1;
            _pointOf[i] = point;
        }

        _places = new Vector3[known.Count];
        _looks = new List<int>[known.Count];
        _planes = new Planes[known.Count];
        _rim = new bool[known.Count];
        _busy = new bool[known.Count];
        _written = new bool[known.Count];
        _strayed = new float[known.Count];
        for (var i = 0; i < _pointOf.Length; i++)
        {
            _places[_pointOf[i]] = mesh.Positions[i];
            (_looks[_pointOf[i]] ??= []).Add(i);
        }

        for (var part = 0; part < mesh.Parts.Length; part++)
        {
            var (start, count) = mesh.Parts[part];
            for (var i = start; i + 2 < start + count; i += 3)
            {
                int a = _pointOf[mesh.Indices[i]], b = _pointOf[mesh.Indices[i + 1]], c = _pointOf[mesh.Indices[i + 2]];
                if (a == b || b == c || c == a) continue;
                _points.AddRange([a, b, c]);
                _look.AddRange([mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]]);
                _parts.Add(part);
            }
        }

        Measure();
        if (outline) return;
        var pieces = FindPieces();
        FindWriting(pieces);
        if (!rough) return;
        FindLeaves();
        FindHeap(pieces);
    }

    public int Faces => _isHeap ? _boxes.Count * BoxFaces : _parts.Count;

    /// <param name="unnoticed">Metres that may go unnoticed.</param>
    public void Reduce(float unnoticed)
    {
        if (_leaves.Count > 0)
        {
            ThinLeaves(unnoticed);
            return;
        }

        _isHeap = unnoticed >= _heapFrom;
        if (_isHeap) return;
        // Before their corners go, or halves of bricks would be left.
        if (_rough && !_outline) DropTrifles(Math.Min(unnoticed, LargestTrifle), whole: true);
        int taken;
        do
        {
            FindNeighbours();
            taken = Pass(unnoticed);
            DropEmpty();
        }
        while (taken > _parts.Count * Worthwhile);
        if (_rough) DropTrifles(Math.Min(unnoticed, LargestTrifle), whole: false);
    }

    public Mesh Build()
    {
        if (_isHeap) return AsBoxes();
        var known = new Dictionary<(int Point, int Look), int>(_points.Count);
        var indices = new int[_points.Count];
        for (var i = 0; i < indices.Length; i++)
        {
            ref var place = ref CollectionsMarshal.GetValueRefOrAddDefault(known, (_points[i], _look[i]), out var exists);
            if (!exists) place = known.Count - 1;
            indices[i] = place;
        }

        var parts = new SubMesh[_mesh.Parts.Length];
        for (int part = 0, face = 0; part < parts.Length; part++)
        {
            var first = face;
            while (face < _parts.Count && _parts[face] == part) face++;
            parts[part] = new SubMesh(first * 3, (face - first) * 3);
        }

        var kept = new (int Point, int Look)[known.Count];
        foreach (var (corner, place) in known) kept[place] = corner;
        return new Mesh
        {
            Name = _mesh.Name, BindPoses = _mesh.BindPoses, Indices = indices, Parts = parts,
            Positions = Array.ConvertAll(kept, corner => _places[corner.Point]),
            Normals = Pick(_mesh.Normals), Coordinates = Pick(_mesh.Coordinates), Colors = Pick(_colors),
            // A place hangs on the same bones whatever it looks like, or the surface would tear.
            Weights = _mesh.Weights.Length == 0 ? [] : Array.ConvertAll(kept, corner => _mesh.Weights[_looks[corner.Point][0]]),
        }.Changed();

        T[] Pick<T>(T[] all) => all.Length < _pointOf.Length ? [] : Array.ConvertAll(kept, corner => all[corner.Look]);
    }

    private readonly record struct Move(float Cost, int From, int To) : IComparable<Move>
    {
        public int CompareTo(Move other) => Cost != other.Cost ? Cost.CompareTo(other.Cost) : From != other.From ? From.CompareTo(other.From) : To.CompareTo(other.To);
    }

    /// <summary>The faces that a point once had, as planes: gives any place's distance from them, as the root of the mean square.</summary>
    private struct Planes
    {
        private double _xx, _xy, _xz, _xw, _yy, _yz, _yw, _zz, _zw, _ww, _weight;

        public void Add(Vector3 normal, Vector3 on, double weight)
        {
            double x = normal.X, y = normal.Y, z = normal.Z, w = -(x * on.X + y * on.Y + z * on.Z);
            _xx += weight * x * x;
            _xy += weight * x * y;
            _xz += weight * x * z;
            _xw += weight * x * w;
            _yy += weight * y * y;
            _yz += weight * y * z;
            _yw += weight * y * w;
            _zz += weight * z * z;
            _zw += weight * z * w;
            _ww += weight * w * w;
            _weight += weight;
        }

        public void Add(in Planes other)
        {
            _xx += other._xx;
            _xy += other._xy;
            _xz += other._xz;
            _xw += other._xw;
            _yy += other._yy;
            _yz += other._yz;
            _yw += other._yw;
            _zz += other._zz;
            _zw += other._zw;
            _ww += other._ww;
            _weight += other._weight;
        }

        public readonly float Distance(Vector3 place)
        {
            double x = place.X, y = place.Y, z = place.Z;
            var sum = x * (_xx * x + 2.0 * (_xy * y + _xz * z + _xw)) + y * (_yy * y + 2.0 * (_yz * z + _yw)) + z * (_zz * z + 2.0 * _zw) + _ww;
            return _weight > 0.0 ? (float)Math.Sqrt(Math.Max(0.0, sum / _weight)) : 0f;
        }
    }

    /// <summary>Gives each point the planes of its faces and finds the rims, where a face has no neighbour. The back of a cloth is none.</summary>
    private void Measure()
    {
        // The third point of the face that each side belongs to.
        const int Several = -1;
        var sides = new Dictionary<(int, int), int>(_points.Count);
        for (var i = 0; i < _points.Count; i++)
        {
            ref var third = ref CollectionsMarshal.GetValueRefOrAddDefault(sides, (_points[i], _points[Next(i)]), out var exists);
            third = exists ? Several : _points[Next(Next(i))];
        }

        for (var i = 0; i < _points.Count; i += 3)
        {
            int a = _points[i], b = _points[i + 1], c = _points[i + 2];
            var cross = Vector3.Cross(_places[b] - _places[a], _places[c] - _places[a]);
            var area = cross.Length();
            if (area < 1e-12f) continue;
            var normal = cross / area;
            foreach (var point in (ReadOnlySpan<int>)[a, b, c]) _planes[point].Add(normal, _places[a], area);
            for (var side = i; side < i + 3; side++)
            {
                int from = _points[side], to = _points[Next(side)];
                if (sides.TryGetValue((to, from), out var third) && third != _points[Next(Next(side))]) continue;
                var along = _places[to] - _places[from];
                var outwards = Vector3.Cross(along, normal).Direction();
                _rim[from] = _rim[to] = true;
                _planes[from].Add(outwards, _places[from], RimWeight * along.LengthSquared());
                _planes[to].Add(outwards, _places[from], RimWeight * along.LengthSquared());
            }
        }
    }

    /// <summary>The next corner of the same face.</summary>
    private static int Next(int corner) => corner % 3 == 2 ? corner - 2 : corner + 1;

    private void FindNeighbours()
    {
        if (_first.Length == 0) _first = new int[_places.Length + 1];
        if (_around.Length < _points.Count) _around = new int[_points.Count];
        Array.Clear(_first);
        for (var i = 0; i < _points.Count; i++) _first[_points[i]]++;
        for (int point = 0, sum = 0; point < _first.Length; point++) _first[point] = sum += _first[point];
        // Filled from behind, each list ends up where it begins.
        for (var i = _points.Count - 1; i >= 0; i--) _around[--_first[_points[i]]] = i;
    }

    /// <summary>Makes all moves that get in one another's way at no point, cheap ones first.</summary>
    private int Pass(float unnoticed)
    {
        _moves.Clear();
        Array.Clear(_busy);
        for (var i = 0; i < _points.Count; i++)
        {
            int a = _points[i], b = _points[Next(i)];
            // Most sides belong to two faces: one of them asks.
            if (a > b && !(_rim[a] && _rim[b])) continue;
            float there = _planes[a].Distance(_places[b]), back = _planes[b].Distance(_places[a]);
            if (Math.Min(there, back) <= Unnoticed(a, unnoticed)) _moves.Add(there <= back ? new Move(there, a, b) : new Move(back, b, a));
        }

        _moves.Sort();
        var taken = 0;
        foreach (var move in _moves)
        {
            if (_busy[move.From] || _busy[move.To] || !Take(move.From, move.To, Unnoticed(move.From, unnoticed))) continue;
            _busy[move.From] = _busy[move.To] = true;
            taken++;
        }

        return taken;
    }

    private bool Take(int from, int to, float unnoticed)
    {
        var length = Vector3.Distance(_places[from], _places[to]);
        if (length > unnoticed && !HangTogether(from, to)) return false;
        _pairs.Clear();
        _turned.Clear();
        var (start, end) = (_first[from], _first[from + 1]);
        for (var i = start; i < end; i++)
        {
            var corner = _around[i];
            int second = Next(corner), third = Next(second);
            if (_points[second] == to) _pairs.Add((_look[corner], _look[second]));
            else if (_points[third] == to) _pairs.Add((_look[corner], _look[third]));
        }

        var longest = 0f;
        var shift = Math.Clamp(ShiftOfLarge * unnoticed, LeastShift, MostShift);
        for (var i = start; i < end; i++)
        {
            var corner = _around[i];
            int second = Next(corner), third = Next(second);
            if (_points[corner] < 0) continue;
            Vector3 b = _places[_points[second]], c = _places[_points[third]];
            var reach = Math.Max(Vector3.Distance(_places[from], b), Math.Max(Vector3.Distance(b, c), Vector3.Distance(c, _places[from])));
            longest = Math.Max(longest, reach);
            if (_points[second] == to || _points[third] == to) continue;
            Vector3 before = Vector3.Cross(b - _places[from], c - _places[from]), after = Vector3.Cross(b - _places[to], c - _places[to]);
            if (reach > unnoticed)
            {
                if (Vector3.Dot(before, after) < 0.3f * before.Length() * after.Length() + 1e-12f) return false;
                // What is long, as a pole or a letter on a wall, would get too thin to be seen, or sink into what lies behind it.
                var (rise, width) = (Vector3.Dot(before.Direction(), _places[to] - _places[from]), before.Length() / reach);
                if (!_outline && reach > Large * unnoticed && Math.Abs(rise) > shift && !(_rough && -rise < Sinks(width, length, unnoticed))) return false;
                // However thin a sheet of paper is, its face may not fall onto its own back, which lies in the wall.
                if (!_outline && reach > Large * unnoticed && width > Broad * unnoticed && -rise > SunkOfWay * length) return false;
            }

            if (LookAt(to, _look[corner]) is { } look) _turned.Add((corner, look));
            else if (length <= unnoticed) _turned.Add((corner, _look[corner]));
            else return false;
        }

        var strayed = _strayed[from];
        if (!_outline && length > unnoticed && _mesh.Colors.Length > 0 && (strayed += Recoloured(_places[from], to)) > (_rough ? Alike : Recolouring)) return false;

        // Wires and blades get thin, but never vanish.
        if (_turned.Count == 0 && longest > unnoticed) return false;
        for (var i = start; i < end; i++)
        {
            var face = _around[i] - _around[i] % 3;
            if (_points[face] == to || _points[face + 1] == to || _points[face + 2] == to) _points[face] = _points[face + 1] = _points[face + 2] = -1;
        }

        foreach (var (corner, look) in _turned)
        {
            (_points[corner], _look[corner]) = (to, look);
            foreach (var point in (ReadOnlySpan<int>)[to, _points[Next(corner)], _points[Next(Next(corner))]]) _strayed[point] = Math.Max(_strayed[point], strayed);
        }

        _planes[to].Add(_planes[from]);
        _rim[to] |= _rim[from];
        return true;
    }

    /// <summary>How far a face may sink.</summary>
    private static float Sinks(float width, float way, float unnoticed) => Math.Min(SunkPart * unnoticed, Math.Min(SunkOfWidth * width, SunkOfWay * way));

    private bool HangTogether(int one, int other) =>
        _mesh.Weights.Length == 0 || _mesh.Weights[_looks[one][0]].Bone0 == _mesh.Weights[_looks[other][0]].Bone0;

    /// <summary>Which look at a point goes on where this one ends, if any does.</summary>
    private int? LookAt(int point, int look)
    {
        if (_outline) return look;
        foreach (var (from, to) in _pairs)
            if (from == look && Difference(from, to) < Alike) return to;
        foreach (var other in _looks[point])
        {
            // No face runs from one to the other: even their places in the texture may have nothing in common.
            var apart = look < _mesh.Coordinates.Length ? Vector2.Distance(_mesh.Coordinates[look], _mesh.Coordinates[other]) : 0f;
            if (apart + Difference(look, other) < Alike) return other;
        }

        return null;
    }

    private float Difference(int a, int b) => (a >= _mesh.Colors.Length || _colors[a] == _colors[b] ? 0f : Apart(ColorOf(a), ColorOf(b))) + (a < _mesh.Normals.Length ? 1f - Vector3.Dot(_mesh.Normals[a], _mesh.Normals[b]) : 0f);

    /// <summary>How much the colour changes at a place whose point moves away: the faces that then lie there run from one far corner to another.</summary>
    private float Recoloured(Vector3 place, int to)
    {
        var (within, change) = (float.MinValue, 0f);
        foreach (var (corner, look) in _turned)
        {
            int second = Next(corner), third = Next(second);
            Vector3 b = _places[_points[second]] - _places[to], c = _places[_points[third]] - _places[to], off = place - _places[to];
            var normal = Vector3.Cross(b, c);
            var area = normal.LengthSquared();
            if (area < 1e-14f) continue;
            float shareB = Vector3.Dot(Vector3.Cross(off, c), normal) / area, shareC = Vector3.Dot(Vector3.Cross(b, off), normal) / area;
            var least = Math.Min(1f - shareB - shareC, Math.Min(shareB, shareC));
            if (least <= within) continue;
            within = least;
            (shareB, shareC) = (Maths.Clamp01(shareB), Maths.Clamp01(shareC));
            var along = Color.Lerp(ColorOf(_look[second]), ColorOf(_look[third]), shareB + shareC > 0f ? shareC / (shareB + shareC) : 0f);
            change = Apart(ColorOf(_look[corner]), Color.Lerp(ColorOf(look), along, Math.Min(1f, shareB + shareC)));
        }

        return change;
    }

    private Color ColorOf(int look) => Color.FromBytes(_colors[look]);

    private static float Apart(Color one, Color other) =>
        Math.Max(Math.Max(Math.Abs(one.R - other.R), Math.Abs(one.G - other.G)), Math.Max(Math.Abs(one.B - other.B), Math.Abs(one.A - other.A)));

    private void DropEmpty()
    {
        var kept = 0;
        for (var face = 0; face < _parts.Count; face++)
        {
            if (_points[face * 3] < 0) continue;
            for (var i = 0; i < 3; i++) (_points[kept * 3 + i], _look[kept * 3 + i]) = (_points[face * 3 + i], _look[face * 3 + i]);
            _parts[kept++] = _parts[face];
        }

        _parts.RemoveRange(kept, _parts.Count - kept);
        _points.RemoveRange(kept * 3, _points.Count - kept * 3);
        _look.RemoveRange(kept * 3, _look.Count - kept * 3);
    }
}
