namespace Quellor.Engine;

/// <summary>
/// Sorts lamps into the cells of a grid that fans out from the camera, so that a pixel only looks at those that may reach it.
/// </summary>
internal sealed class LampGrid
{
    public const int Columns = 16, Rows = 9, Slices = 24;
    public const float Near = 0.4f, Far = 160f;
    private const int MostLamps = 256;

    private readonly List<Light> _seen = [];
    private readonly (int Left, int Right, int Bottom, int Top, int First, int Last)[] _reach = new (int, int, int, int, int, int)[MostLamps];
    private readonly int[] _counts = new int[Columns * Rows * Slices];

    public static readonly float SliceScale = Slices / MathF.Log(Far / Near);

    /// <summary>Three rows a lamp: place and range, colour, cone.</summary>
    public Vector4[] Data { get; } = new Vector4[MostLamps * 3];

    /// <summary>Start and count in <see cref="List"/> of each cell.</summary>
    public uint[] Cells { get; } = new uint[Columns * Rows * Slices * 2];

    public ushort[] List { get; private set; } = new ushort[4096];

    public int ListLength { get; private set; }

    public int Count { get; private set; }

    public void Fill(Camera camera, in Matrix4x4 view, Light? sun)
    {
        _seen.Clear();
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
            Cells[i * 2] = (uint)start;
            Cells[i * 2 + 1] = 0;
            start += _counts[i];
        }

        ListLength = start;
        if (List.Length < start) List = new ushort[start * 2];
        for (var lamp = 0; lamp < Count; lamp++)
        {
            var (left, right, bottom, top, first, last) = _reach[lamp];
            for (var z = first; z <= last; z++)
                for (var y = bottom; y <= top; y++)
                    for (var x = left; x <= right; x++)
                    {
                        var cell = ((z * Rows + y) * Columns + x) * 2;
                        List[Cells[cell] + Cells[cell + 1]++] = (ushort)lamp;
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
        var position = light.Transform.Position;
        var forward = light.Transform.Forward;
        var isSun = light.Kind == LightKind.Sun;
        Data[Count * 3] = isSun ? new Vector4(-forward, -1f) : new Vector4(position, light.Range);
        Data[Count * 3 + 1] = new Vector4(light.Color.ToLinear() * light.Intensity, 0f);
        Data[Count * 3 + 2] = new Vector4(forward, light.Kind == LightKind.Spot ? MathF.Cos(light.SpotAngle * 0.5f * Maths.DegreesToRadians) : -2f);
    }

    private static int Column(float across, int count) => (int)MathF.Floor(Math.Clamp(across * 0.5f + 0.5f, -1f, 2f) * count);

    private static int Slice(float ahead) => Math.Clamp((int)(MathF.Log(Math.Max(ahead, Near) / Near) * SliceScale), 0, Slices - 1);
}
