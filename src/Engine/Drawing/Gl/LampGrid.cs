namespace Quellor.Engine;

/// <summary>
/// Sorts lamps into the cells of a grid that fans out from the camera, so that a pixel only looks at those that may reach it.
/// </summary>
internal sealed class LampGrid
{
    public const int Columns = 16, Rows = 9, Slices = 24;
    public const float Near = 0.4f, Far = 160f;

    /// <summary>Vectors a lamp in <see cref="Data"/>.</summary>
    private const int DataRows = 4;

    private const int MostLamps = 256;

    /// <summary>Metres from the eye to the nearest thing that is ever drawn.</summary>
    private const float Nearest = 0.01f;

    /// <summary>For each lamp and slice.</summary>
    private readonly Span[] _reach = new Span[MostLamps * Slices];
    private readonly int[] _counts = new int[Columns * Rows * Slices];

    /// <summary>Knows neither layers nor shadows.</summary>
    private readonly bool[] _isPlain = new bool[MostLamps];
    private readonly Vector4[] _data = new Vector4[MostLamps * DataRows];
    private readonly uint[] _cells = new uint[Columns * Rows * Slices * 2];
    private ushort[] _list = new ushort[4096];
    private int _listLength;
    private float _range;

    public static readonly float SliceScale = Slices / MathF.Log(Far / Near);

    /// <summary>Metres ahead at which the slices begin, and where the last one ends.</summary>
    private static readonly float[] Depths = [.. Enumerable.Range(0, Slices + 1).Select(static slice => Near * MathF.Exp(slice / SliceScale))];

    /// <summary>Cells of one slice that a lamp may reach, both ends included.</summary>
    private readonly record struct Span(int Left, int Right, int Bottom, int Top)
    {
        public static readonly Span None = new(0, -1, 0, -1), All = new(0, Columns - 1, 0, Rows - 1);
    }

    /// <summary>Light that nobody misses where so much comes from all around: lamps reach no farther than it. 0 for their whole range.</summary>
    public float Faint { get; set; }

    public int Count { get; private set; }

    /// <summary>Place and range; colour and whether there is more to know; cone; layers and shadows.</summary>
    public ReadOnlySpan<Vector4> Data => _data.AsSpan(0, Count * DataRows);

    /// <summary>Start and count in <see cref="List"/> of each cell.</summary>
    public ReadOnlySpan<uint> Cells => _cells;

    public ReadOnlySpan<ushort> List => _list.AsSpan(0, Math.Max(1, _listLength));

    /// <param name="sun">Has a place of its own in the shaders, and so has the second one; further suns count as lamps that reach everywhere.</param>
    public void Fill(Camera camera, in Matrix4x4 view, Light? sun, Light? fill = null)
    {
        Count = 0;
        Array.Clear(_counts);
        var tall = camera.Orthographic ? 1f : MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
        var wide = tall * camera.Aspect;
        foreach (var light in Light.All)
        {
            if (Count == MostLamps) break;
            if (!light.Running || ReferenceEquals(light, sun) || ReferenceEquals(light, fill) || !camera.IsLitBy(light) || light.Intensity <= 0f) continue;
            if (!Place(light, view, wide, tall, camera.Orthographic)) continue;
            Write(light);
            for (var z = 0; z < Slices; z++)
            {
                var span = _reach[Count * Slices + z];
                for (var y = span.Bottom; y <= span.Top; y++)
                    for (var x = span.Left; x <= span.Right; x++) _counts[(z * Rows + y) * Columns + x]++;
            }

            Count++;
        }

        FillCells();
    }

    /// <summary>The lamps that may light something in a box.</summary>
    public NearLamps Around(Vector3 center, Vector3 extents)
    {
        var near = default(NearLamps);
        var size = extents.Length();
        for (var row = 0; row < Count * DataRows; row += DataRows)
        {
            var lamp = _data[row];
            if (lamp.W < 0f) return NearLamps.Many; // a further sun
            var way = center - lamp.AsVector3();
            if (Vector3.Max(Vector3.Abs(way) - extents, Vector3.Zero).LengthSquared() >= lamp.W * lamp.W) continue;
            // It may still lie beside the cone.
            var cone = _data[row + 2];
            var ahead = Vector3.Dot(way, cone.AsVector3());
            var off = MathF.Sqrt(Math.Max(way.LengthSquared() - ahead * ahead, 0f)) * cone.W - ahead * MathF.Sqrt(Math.Max(1f - cone.W * cone.W, 0f));
            if (cone.W >= 0f && off >= size) continue;
            near = _isPlain[row / DataRows] ? near.With(row / DataRows) : NearLamps.Many;
            if (near.Source == LampSource.Grid) break;
        }

        return near;
    }

    /// <summary>Writes lamps as a draw brings them along: place and 1 / range to the fourth, colour, and the cone as a line that rises from 0 at its edge.</summary>
    public void Write(NearLamps lamps, Span<Vector4> numbers)
    {
        numbers.Clear();
        for (var i = 0; i < lamps.Count; i++)
        {
            var lamp = _data.AsSpan(lamps[i] * DataRows, DataRows);
            var squared = lamp[0].W * lamp[0].W;
            numbers[i * 3] = lamp[0] with { W = 1f / (squared * squared) };
            numbers[i * 3 + 1] = lamp[1];
            var edge = lamp[2].W;
            var steep = 1f / Math.Max(0.35f * (1f - edge), 1e-4f);
            numbers[i * 3 + 2] = edge < -1.5f ? Vector4.UnitW : new Vector4(-lamp[2].AsVector3() * steep, -edge * steep);
        }
    }

    private void FillCells()
    {
        var start = 0;
        for (var i = 0; i < _counts.Length; i++)
        {
            _cells[i * 2] = (uint)start;
            _cells[i * 2 + 1] = 0;
            start += _counts[i];
        }

        _listLength = start;
        if (_list.Length < start) _list = new ushort[start * 2];
        for (var lamp = 0; lamp < Count; lamp++)
        {
            for (var z = 0; z < Slices; z++)
            {
                var span = _reach[lamp * Slices + z];
                for (var y = span.Bottom; y <= span.Top; y++)
                    for (var x = span.Left; x <= span.Right; x++)
                    {
                        var cell = ((z * Rows + y) * Columns + x) * 2;
                        _list[_cells[cell] + _cells[cell + 1]++] = (ushort)lamp;
                    }
            }
        }
    }

    /// <summary>Notes which cells a lamp may reach; false when there are none.</summary>
    private bool Place(Light light, in Matrix4x4 view, float wide, float tall, bool everywhere)
    {
        _range = RangeOf(light);
        var reach = _reach.AsSpan(Count * Slices, Slices);
        if (light.Kind == LightKind.Sun || everywhere)
        {
            reach.Fill(Span.All);
            return true;
        }

        reach.Fill(Span.None);
        var at = Vector3.Transform(light.Transform.Position, view);
        var (low, high) = Box(light, at, Vector3.TransformNormal(light.Transform.Forward, view));
        if (high.Z <= 0f || low.Z >= Far) return false;
        var found = false;
        for (var z = Slice(low.Z); z <= Slice(high.Z); z++)
        {
            // What is nearer than the first slice counts as in it, and so does all beyond the last one.
            float near = z == 0 ? Nearest : Depths[z], far = z == Slices - 1 ? float.MaxValue : Depths[z + 1];
            var off = Math.Max(Math.Max(near - at.Z, at.Z - far), 0f);
            var round = _range * _range - off * off;
            if (round <= 0f) continue;
            round = MathF.Sqrt(round);
            (near, far) = (Math.Max(near, low.Z), Math.Min(far, high.Z));
            float left = Math.Max(low.X, at.X - round), right = Math.Min(high.X, at.X + round), bottom = Math.Max(low.Y, at.Y - round), top = Math.Min(high.Y, at.Y + round);
            var span = new Span(
                Math.Max(Column(left / (left < 0f ? near : far) / wide, Columns), 0), Math.Min(Column(right / (right > 0f ? near : far) / wide, Columns), Columns - 1),
                Math.Max(Column(bottom / (bottom < 0f ? near : far) / tall, Rows), 0), Math.Min(Column(top / (top > 0f ? near : far) / tall, Rows), Rows - 1));
            if (span.Left > span.Right || span.Bottom > span.Top) continue;
            reach[z] = span;
            found = true;
        }

        return found;
    }

    /// <summary>Around all that a lamp can light, as the camera sees it: a spot has nothing behind it.</summary>
    private (Vector3 Low, Vector3 High) Box(Light light, Vector3 at, Vector3 forward)
    {
        var range = new Vector3(_range);
        if (light.Kind != LightKind.Spot) return (at - range, at + range);
        var half = Math.Min(light.SpotAngle * 0.5f * Maths.DegreesToRadians, MathF.PI);
        return (at - _range * new Vector3(Towards(-forward.X), Towards(-forward.Y), Towards(-forward.Z)), at + _range * new Vector3(Towards(forward.X), Towards(forward.Y), Towards(forward.Z)));

        // How far the cone comes along an axis, as a share of its length.
        float Towards(float along)
        {
            var off = MathF.Acos(Math.Clamp(along, -1f, 1f)) - half;
            return off <= 0f ? 1f : Math.Max(MathF.Cos(off), 0f);
        }
    }

    private void Write(Light light)
    {
        var isSpot = light.Kind == LightKind.Spot;
        var forward = light.Transform.Forward;
        var more = isSpot || light.Mask != ~0 || light.ShadowMap > 0;
        var row = Count * DataRows;
        _isPlain[Count] = light.Mask == ~0 && light.ShadowMap <= 0;
        _data[row] = light.Kind == LightKind.Sun ? new Vector4(-forward, -1f) : new Vector4(light.Transform.Position, _range);
        _data[row + 1] = new Vector4(light.Color.ToLinear() * light.Intensity, more ? 1f : 0f);
        _data[row + 2] = new Vector4(forward, isSpot ? MathF.Cos(light.SpotAngle * 0.5f * Maths.DegreesToRadians) : -2f);
        // Halves of the mask, as a float holds only 24 bits exactly.
        _data[row + 3] = new Vector4(light.Mask & 0xFFFF, (light.Mask >> 16) & 0xFFFF, light.ShadowMap, 0f);
    }

    /// <summary>Metres that a lamp lights by more than <see cref="Faint"/>.</summary>
    private float RangeOf(Light light)
    {
        if (Faint <= 0f) return light.Range;
        var (near, far) = (0f, light.Range);
        for (var step = 0; step < 6; step++)
        {
            var middle = (near + far) * 0.5f;
            var edge = 1f - MathF.Pow(middle / light.Range, 4f);
            if (light.Intensity * edge * edge > Faint * middle * middle) near = middle;
            else far = middle;
        }

        return far;
    }

    private static int Column(float across, int count) => (int)MathF.Floor(Math.Clamp(across * 0.5f + 0.5f, -1f, 2f) * count);

    private static int Slice(float ahead) => Math.Clamp((int)(MathF.Log(Math.Max(ahead, Near) / Near) * SliceScale), 0, Slices - 1);
}
