using System.Runtime.InteropServices;

namespace Quellor.Engine;

// Moving points ends where a thing is made of many boxes: each keeps its six sides, however far away it is. So whole pieces go as well.
internal sealed partial class MeshSimplifier
{
    /// <summary>A piece by itself, such as gravel, goes when it is less than so many times as long and as wide as what goes unnoticed.</summary>
    private const float SpeckLength = 4f, SpeckWidth = 0.3f;

    /// <summary>One that lies on a solid box, such as a frame or a hinge, may stand out so far. It is as thick as this in the colour of the box, or as wide as that.</summary>
    private const float TrimHeight = 0.5f, TrimThickness = 1f, StrangeTrimWidth = 0.4f;

    /// <summary>Share of its bounds that a solid box fills, and how much two colours may differ.</summary>
    private const float Solid = 0.9f, AlikeInColor = 0.15f;

    /// <summary>Share of a box that must be covered before it shows nothing of its own, as the core of a chimney behind its bricks.</summary>
    private const float Covered = 0.4f;

    /// <summary>Many that cover a box go when they are less than so many times as wide as what goes unnoticed, shortly before halves of them would.</summary>
    private const float CoverWidth = 1.2f;

    /// <summary>Metres: letters are thinner, and of more corners than a plate. Painted ones have no sides, as a sheet has none.</summary>
    private const float SheetThickness = 0.035f, PaintThickness = 0.001f;

    private const int PlateCorners = 36, SheetCorners = 6;

    /// <summary>Metres. Only on weak machines whole pieces go, so that boards have to be spared there, too.</summary>
    private const float LongestLetter = 1.2f;

    /// <summary>People read letters long after they have stopped to see a hinge.</summary>
    private const float Legible = 0.14f;

    /// <summary>Metres: from farther away still, a stack of logs is a dark spot, but one that is missed.</summary>
    private const float LargestTrifle = 1.28f;

    /// <summary>What hangs together.</summary>
    private sealed class Piece
    {
        public Bounds Bounds = Bounds.Empty;
        public float Volume;

        /// <summary>Of its faces.</summary>
        public float Area;
        public Vector4 Colors, OwnColors;
        public int Corners;

        /// <summary>One of many that cover a box, which has their colour.</summary>
        public bool Covers;

        public float Length => Math.Max(Bounds.Size.X, Math.Max(Bounds.Size.Y, Bounds.Size.Z));

        public float Thickness => Math.Min(Bounds.Size.X, Math.Min(Bounds.Size.Y, Bounds.Size.Z));

        /// <summary>The second of its three measures.</summary>
        public float Width => Bounds.Size.X + Bounds.Size.Y + Bounds.Size.Z - Length - Thickness;

        public float Room => Bounds.Size.X * Bounds.Size.Y * Bounds.Size.Z;

        /// <summary>What it hides of what it lies on. A slanted bar or a string around a bale has wide bounds, but hides little.</summary>
        public float Cover => Math.Min(Length * Width, Area);

        public float Surface => 2f * (Length * Width + Width * Thickness + Thickness * Length);

        public Vector4 Color => Colors / Corners;

        /// <summary>Before it took on the colour of what covers it.</summary>
        public Vector4 OwnColor => OwnColors / Corners;
    }

    /// <summary>Thin pieces with more corners than a plate are letters and signs, which have to stay legible for longer than other things keep their shape.</summary>
    private void FindWriting(Dictionary<int, Piece> pieces)
    {
        foreach (var (point, piece) in pieces)
            _written[point] = piece.Thickness < SheetThickness && piece.Corners > (piece.Thickness < PaintThickness ? SheetCorners : PlateCorners) && (_rough || piece.Length < LongestLetter);
    }

    private float Unnoticed(int point, float unnoticed) => _written[point] ? unnoticed * Legible : unnoticed;

    /// <param name="whole">Nothing has been simplified yet for this distance.</param>
    private void DropTrifles(float unnoticed, bool whole)
    {
        var pieces = FindPieces();
        var boxes = pieces.Values.Where(piece => piece.Thickness > TrimThickness * unnoticed && piece.Volume > piece.Room * Solid).Distinct().ToArray();
        if (whole) Dress(pieces, boxes, unnoticed);
        var gone = pieces.DistinctBy(found => found.Value).Where(found => IsTrifle(found.Value, boxes, Unnoticed(found.Key, unnoticed))).Select(found => found.Value).ToHashSet();
        for (var face = 0; face < _parts.Count; face++)
            if (gone.Contains(pieces[_points[face * 3]])) _points[face * 3] = -1;
        DropEmpty();
    }

    /// <summary>What covers a box gives it its colour: once bricks are gone, the dark of their joints would be all that is left.</summary>
    private void Dress(Dictionary<int, Piece> pieces, Piece[] boxes, float unnoticed)
    {
        if (_colors.Length == 0) return;
        var trims = pieces.Values.Where(piece => piece.Thickness <= TrimThickness * unnoticed).Distinct().ToArray();
        foreach (var box in boxes)
        {
            var cover = trims.Where(trim => Beyond(trim, box) <= TrimHeight * unnoticed).ToArray();
            var (area, sum) = (0f, Vector4.Zero);
            foreach (var trim in cover) (area, sum) = (area + trim.Cover, sum + trim.Color * trim.Cover);
            if (area < Covered * box.Surface) continue;
            foreach (var trim in cover) trim.Covers = true;
            // Corners that lie in the shade stay darker than others.
            var change = sum / area / Vector4.Max(box.Color, new Vector4(0.02f));
            if (ReferenceEquals(_colors, _mesh.Colors)) _colors = [.. _colors];
            var looks = new HashSet<int>();
            for (var i = 0; i < _points.Count; i++)
                if (pieces[_points[i]] == box) looks.Add(_look[i]);
            foreach (var look in looks) _colors[look] = (ColorOf(look) * new Color(change.X, change.Y, change.Z)).ToBytes();
            box.Colors = sum / area * box.Corners;
        }
    }

    /// <summary>Metres by which one piece stands out of another.</summary>
    private static float Beyond(Piece piece, Piece box)
    {
        var beyond = Vector3.Abs(piece.Bounds.Center - box.Bounds.Center) + (piece.Bounds.Size - box.Bounds.Size) * 0.5f;
        return Math.Max(beyond.X, Math.Max(beyond.Y, beyond.Z));
    }

    private bool IsTrifle(Piece piece, Piece[] boxes, float unnoticed)
    {
        if (piece.Thickness > TrimThickness * unnoticed) return false;
        if (piece.Length < SpeckLength * unnoticed && piece.Width < SpeckWidth * unnoticed) return true;
        foreach (var box in boxes)
        {
            if (Beyond(piece, box) > TrimHeight * unnoticed) continue;
            if (_outline || piece.Width < (piece.Covers ? CoverWidth : StrangeTrimWidth) * unnoticed || Math.Min(Vector4.Distance(piece.Color, box.Color), Vector4.Distance(piece.OwnColor, box.OwnColor)) < AlikeInColor) return true;
        }

        return false;
    }

    /// <returns>By each of its points.</returns>
    private Dictionary<int, Piece> FindPieces()
    {
        var next = new int[_places.Length];
        for (var i = 0; i < next.Length; i++) next[i] = i;
        for (var i = 0; i < _points.Count; i++) next[Last(_points[i])] = Last(_points[Next(i)]);
        var pieces = new Dictionary<int, Piece>();
        for (var i = 0; i < _points.Count; i++)
        {
            ref var last = ref CollectionsMarshal.GetValueRefOrAddDefault(pieces, Last(_points[i]), out _);
            var piece = last ??= new Piece();
            pieces[_points[i]] = piece;
            piece.Bounds = piece.Bounds.With(_places[_points[i]]);
            piece.Colors += Tone(_colors, _look[i]);
            piece.OwnColors += Tone(_mesh.Colors, _look[i]);
            piece.Corners++;
            if (i % 3 != 0) continue;
            Vector3 a = _places[_points[i]], b = _places[_points[i + 1]], c = _places[_points[i + 2]];
            piece.Volume += Vector3.Dot(a, Vector3.Cross(b, c)) / 6f;
            piece.Area += Vector3.Cross(b - a, c - a).Length() * 0.5f;
        }

        return pieces;

        int Last(int at)
        {
            while (next[at] != at) at = next[at] = next[next[at]];
            return at;
        }
    }

    private static Vector4 Tone(uint[] colors, int look)
    {
        var color = look < colors.Length ? Color.FromBytes(colors[look]) : Color.White;
        return new Vector4(color.R, color.G, color.B, color.A);
    }
}
