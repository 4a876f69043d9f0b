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

    private readonly (int Left, int Right, int Bottom, int Top, int First, int Last)[] _reach = new (int, int, int, int, int, int)[MostLamps];
    private readonly int[] _counts = new int[Columns * Rows * Slices];
    private readonly Vector4[] _data = new Vector4[MostLamps * DataRows];
    private readonly uint[] _cells = new uint[Columns * Rows * Slices * 2];
    private ushort[] _list = new ushort[4096];
    private int _listLength;

    public static readonly float SliceScale = Slices / MathF.Log(Far / Near);

    public int Count { get; private set; }

    /// <summary>Place and range; colour and whether there is more to know; cone; layers.</summary>
    public ReadOnlySpan<Vector4> Data => _data.AsSpan(0, Count * DataRows);

    /// <summary>Start and count in <see cref="List"/> of each cell.</summary>
    public ReadOnlySpan<uint> Cells => _cells;

    public ReadOnlySpan<ushort> List => _list.AsSpan(0, Math.Max(1, _listLength));

    /// <param name="sun">Has a place of its own in the shaders; other suns count as lamps that reach everywhere.</param>
    public void Fill(Camera camera, in Matrix4x4 view, Light? sun)
    {
        Count = 0;
        Array.Clear(_counts);
        var tall = camera.Orthographic ? 1f : MathF.Tan(camera.FieldOfView * 0.5f * Maths.DegreesToRadians);
        var wide = tall * camera.Aspect;
        foreach (var light in Light.All)
        {
            if (Count == MostLamps) break;
            if (!light.Running || ReferenceEquals(light, sun) || (light.Mask & camera.Mask) == 0 || light.Intensity <= 0f) continue;
            if (!Place(light, view, wide, tall, camera.Orthographic)) continue;
            Write(light);
            var (left, right, bottom, top, first, last) = _reach[Count++];
            for (var z = first; z <= last; z++)
                for (var y = bottom; y <= top; y++)
                    for (var x = left; x <= right; x++) _counts[(z * Rows + y) * Columns + x]++;
        }

        FillCells();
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
            var (left, right, bottom, top, first, last) = _reach[lamp];
            for (var z = first; z <= last; z++)
                for (var y = bottom; y <= top; y++)
                    for (var x = left; x <= right; x++)
                    {
                        var cell = ((z * Rows + y) * Columns + x) * 2;
                        _list[_cells[cell] + _cells[cell + 1]++] = (ushort)lamp;
                    }
        }
    }

    private bool Place(Light light, in Matrix4x4 view, float wide, float tall, bool everywhere)
    {
        if (light.Kind == LightKind.Sun || everywhere)
        {
            _reach[Count] = (0, Columns - 1, 0, Rows - 1, 0, Slices - 1);
            return true;
        }

        var at = Vector3.Transform(light.Transform.Position, view);
        var range = light.Range;
        float near = at.Z - range, far = at.Z + range;
        if (far <= Near || near >= Far) return false;
        var nearest = Math.Max(near, Near);
        var left = Column((at.X - range) / (at.X - range < 0f ? nearest : far) / wide, Columns);
        var right = Column((at.X + range) / (at.X + range > 0f ? nearest : far) / wide, Columns);
        var bottom = Column((at.Y - range) / (at.Y - range < 0f ? nearest : far) / tall, Rows);
        var top = Column((at.Y + range) / (at.Y + range > 0f ? nearest : far) / tall, Rows);
        if (right < 0 || left >= Columns || top < 0 || bottom >= Rows) return false;
        _reach[Count] = (Math.Max(left, 0), Math.Min(right, Columns - 1), Math.Max(bottom, 0), Math.Min(top, Rows - 1), Slice(nearest), Slice(far));
        return true;
    }

    private void Write(Light light)
    {
        var isSpot = light.Kind == LightKind.Spot;
        var forward = light.Transform.Forward;
        var more = isSpot || light.Mask != ~0;
        var row = Count * DataRows;
        _data[row] = light.Kind == LightKind.Sun ? new Vector4(-forward, -1f) : new Vector4(light.Transform.Position, light.Range);
        _data[row + 1] = new Vector4(light.Color.ToLinear() * light.Intensity, more ? 1f : 0f);
        _data[row + 2] = new Vector4(forward, isSpot ? MathF.Cos(light.SpotAngle * 0.5f * Maths.DegreesToRadians) : -2f);
        // Halves of the mask, as a float holds only 24 bits exactly.
        _data[row + 3] = new Vector4(light.Mask & 0xFFFF, (light.Mask >> 16) & 0xFFFF, 0f, 0f);
    }

    private static int Column(float across, int count) => (int)MathF.Floor(Math.Clamp(across * 0.5f + 0.5f, -1f, 2f) * count);

    private static int Slice(float ahead) => Math.Clamp((int)(MathF.Log(Math.Max(ahead, Near) / Near) * SliceScale), 0, Slices - 1);
}
