namespace Quellor;

/// <summary>
/// The net of a marking on the ground: rows from the middle outwards (across, for a lane), columns around (along, for a lane).
/// Plan where its corners lie, measure the ground below each, then <see cref="Fit"/>.
/// </summary>
public sealed class GroundRingShape
{
    public enum Kind : byte { Disc, Band, Lane }

    public const float BlanketRadius = 0.15f;

    /// <summary>Metres that the marking floats above the ground.</summary>
    public const float Lift = 0.025f;

    private const int MinSegments = 12, MostOnDisc = 80, MostOnBand = 192, MostOnLane = 48, MostFillRows = 4;
    private const float FillStep = 1.1f, FadeSpan = 2.2f;

    /// <summary>Metres that clutter stands above the ground from which the marking fades, and where it ends. The next step of a stair is none.</summary>
    private const float ClutterFades = 0.2f, ClutterEnds = 0.4f;

    /// <summary>Ground that steps by more than this between two corners is a ledge.</summary>
    private const float StepBase = 0.2f, StepSlope = 0.45f;

    private const float LaneEndFade = 0.6f;

    /// <summary>An arc of a whole turn, less a breath.</summary>
    private const float FullTurn = MathF.Tau - 0.001f;

    private readonly List<(float At, bool Drapes)> _rows = new(16);
    private float[] _height = [];
    private bool[] _ledge = [];
    private (int Columns, int Rows, Kind Kind) _triangulated = (-1, -1, Kind.Disc);

    public Kind Form { get; private set; }

    public float Radius { get; private set; }

    public float Feather { get; private set; }

    /// <summary>Radians.</summary>
    public float Arc { get; private set; }

    public float Length { get; private set; }

    public float HalfWidth { get; private set; }

    public bool FullCircle { get; private set; }

    public int Columns { get; private set; }

    public int Rows => _rows.Count;

    public int Count => Columns * Rows;

    /// <summary>Where the edge line runs.</summary>
    public float Nominal => Form == Kind.Lane ? HalfWidth : Radius;

    public float Extent => (Form == Kind.Lane ? Length + HalfWidth : Radius) + Feather * FadeSpan;

    /// <summary>For each corner: metres sideways and forward from the middle.</summary>
    public Vector2[] Plan { get; private set; } = [];

    /// <summary>For each corner: how far out it lies (1 on the edge), and how far around or along.</summary>
    public Vector2[] Coordinates { get; private set; } = [];

    /// <summary>Height of the ground below each corner; not a number where there is none.</summary>
    public float[] Ground { get; private set; } = [];

    /// <summary>Height at which a small ball would come to rest there.</summary>
    public float[] Clutter { get; private set; } = [];

    public float[] Alpha { get; private set; } = [];

    public int[] Triangles { get; private set; } = [];

    public bool Drapes(int row) => _rows[row].Drapes;

    public float HeightAt(int corner) => _height[corner];

    /// <returns>Whether there are other triangles than before.</returns>
    /// <param name="feather">Metres over which the edge fades; 0 or less for what suits the size.</param>
    /// <param name="arc">Radians; 0 for a whole turn.</param>
    /// <param name="segment">Metres between two columns.</param>
    public bool Lay(Kind form, float radius, float feather, float arc, float length, float halfWidth, float segment)
    {
        segment = Math.Max(0.1f, segment);
        (Form, Radius, Length, HalfWidth) = (form, Math.Max(0.05f, radius), Math.Max(0.2f, length), Math.Max(0.05f, halfWidth));
        Feather = feather > 0f ? feather : form == Kind.Lane ? Math.Clamp(HalfWidth * 0.4f, 0.05f, 0.2f) : Math.Clamp(Radius * 0.045f, 0.07f, 0.3f);
        _rows.Clear();
        var segments = form == Kind.Lane ? LayLane(segment) : LayCircle(arc, segment);
        Columns = segments + 1;
        Place(segments);
        if (_triangulated == (Columns, Rows, Form)) return false;
        _triangulated = (Columns, Rows, Form);
        Triangulate();
        return true;
    }

    /// <summary>Heights and opacity from what was measured: draped over small things, faded at ledges and where there is no ground.</summary>
    public void Fit()
    {
        for (var i = 0; i < Count; i++)
        {
            var (ground, clutter) = (Ground[i], Clutter[i]);
            _ledge[i] = false;
            (_height[i], Alpha[i]) = float.IsNaN(ground) ? (float.NaN, 0f)
                : clutter > ground ? (clutter, Maths.SmoothStep(1f, 0f, Maths.InverseLerp(ClutterFades, ClutterEnds, clutter - ground)))
                : (ground, 1f);
        }

        for (var i = 0; i < Count; i++)
            if (float.IsNaN(_height[i])) _height[i] = Nearest(i);
        MarkLedges();
        for (var i = 0; i < Count; i++)
        {
            if (_ledge[i]) Alpha[i] = 0f;
            if (Form == Kind.Lane) Alpha[i] *= Math.Min(Maths.Clamp01(Plan[i].Y / LaneEndFade + 0.25f), Maths.Clamp01((Length - Plan[i].Y) / LaneEndFade));
        }
    }

    private int LayLane(float segment)
    {
        (FullCircle, Arc) = (false, 0f);
        var fade = HalfWidth + Feather * FadeSpan;
        foreach (var at in (ReadOnlySpan<float>)[-fade, -HalfWidth, 0f, HalfWidth, fade]) _rows.Add((at, true));
        return Math.Clamp((int)MathF.Ceiling(Length / segment), 2, MostOnLane);
    }

    private int LayCircle(float arc, float segment)
    {
        FullCircle = arc is <= 0f or >= FullTurn;
        Arc = FullCircle ? MathF.Tau : arc;
        var fade = Feather * FadeSpan;
        var inner = Radius - fade;
        if (Form == Kind.Band)
        {
            _rows.Add((Math.Max(0.02f, inner), true));
        }
        else
        {
            _rows.Add((0f, false));
            if (inner > 0.05f)
            {
                var fill = Math.Clamp((int)MathF.Ceiling(inner / FillStep) - 1, 0, MostFillRows);
                for (var i = 1; i <= fill; i++) _rows.Add((inner * i / (fill + 1), false));
                _rows.Add((inner, true));
            }
        }

        _rows.Add((Radius, true));
        _rows.Add((Radius + fade, true));
        var least = Math.Max(4, (int)MathF.Ceiling(Arc / MathF.Tau * MinSegments));
        return Math.Max(least, Math.Min((int)MathF.Ceiling((Radius + fade) * Arc / segment), Form == Kind.Band ? MostOnBand : MostOnDisc));
    }

    private void Place(int segments)
    {
        if (Plan.Length != Count)
        {
            (Plan, Coordinates, Ground, Clutter) = (new Vector2[Count], new Vector2[Count], new float[Count], new float[Count]);
            (Alpha, _height, _ledge) = (new float[Count], new float[Count], new bool[Count]);
        }

        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                var (i, at, along) = (column + row * Columns, _rows[row].At, column / (float)segments);
                var turn = (FullCircle ? 0f : -Arc * 0.5f) + along * Arc;
                Plan[i] = Form == Kind.Lane ? new Vector2(at, along * Length) : new Vector2(MathF.Sin(turn), MathF.Cos(turn)) * at;
                Coordinates[i] = new Vector2(Math.Abs(at) / Nominal, along);
            }
    }

    private void Triangulate()
    {
        var made = new List<int>((Columns - 1) * (Rows - 1) * 6);
        for (var row = 0; row < Rows - 1; row++)
            for (var column = 0; column < Columns - 1; column++)
            {
                var inner = column + row * Columns;
                var outer = inner + Columns;
                if (Form == Kind.Disc && row == 0) made.AddRange([inner, outer, outer + 1]);
                else made.AddRange([inner, outer, inner + 1, inner + 1, outer, outer + 1]);
            }

        Triangles = [.. made];
    }

    /// <summary>Height of the nearest ground: along the row first, then across.</summary>
    private float Nearest(int corner)
    {
        var (row, column) = (corner / Columns, corner % Columns);
        for (var step = 1; step < Columns; step++)
        {
            if (column - step >= 0 && !float.IsNaN(Ground[corner - step])) return _height[corner - step];
            if (column + step < Columns && !float.IsNaN(Ground[corner + step])) return _height[corner + step];
        }

        for (var step = 1; step < Rows; step++)
        {
            if (row - step >= 0 && !float.IsNaN(Ground[corner - step * Columns])) return _height[corner - step * Columns];
            if (row + step < Rows && !float.IsNaN(Ground[corner + step * Columns])) return _height[corner + step * Columns];
        }

        return 0f;
    }

    private void MarkLedges()
    {
        for (var row = 0; row < Rows - 1; row++)
            for (var column = 0; column < Columns - 1; column++)
            {
                var i = column + row * Columns;
                var j = i + Columns;
                if (IsLedge(i, i + 1) || IsLedge(i, j) || IsLedge(i + 1, j + 1) || IsLedge(j, j + 1) || IsLedge(i + 1, j))
                    _ledge[i] = _ledge[i + 1] = _ledge[j] = _ledge[j + 1] = true;
            }
    }

    private bool IsLedge(int a, int b)
    {
        var (has, hasToo) = (!float.IsNaN(Ground[a]), !float.IsNaN(Ground[b]));
        if (has != hasToo) return true;
        if (!has) return false;
        var apart = Vector2.Distance(Plan[a], Plan[b]);
        return apart >= 0.0001f && Math.Abs(_height[a] - _height[b]) > apart * StepSlope + StepBase;
    }
}
