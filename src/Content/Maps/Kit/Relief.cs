namespace Quellor.Content;

/// <summary>
/// The shape of land, put together from plain forms: <c>new Relief(0f).Bench(...).Channel(...).Berm(...)</c>. Later forms lie over earlier ones.
/// Wherever something must stand at an exact height, a bench makes the ground flat.
/// </summary>
internal sealed class Relief(float level)
{
    private readonly List<Func<Vector2, float, float>> _forms = [];

    public float this[float x, float z]
    {
        get
        {
            var height = level;
            var at = new Vector2(x, z);
            foreach (var form in _forms) height = form(at, height);
            return height;
        }
    }

    /// <summary>Level ground at a height, whose sides run out over some metres.</summary>
    public Relief Bench((float From, float To) x, (float From, float To) z, float height, float slope) => Form((at, before) =>
        Maths.Lerp(height, before, Eased(Outside(at, x, z) / Math.Max(0.01f, slope))));

    /// <summary>A bed along points: a stream, a sunken lane, a ditch. Its floor is flat.</summary>
    /// <param name="wide">Of the floor.</param>
    /// <param name="bank">Metres from the floor's edge to the land.</param>
    public Relief Channel(float floor, float wide, float bank, params Vector2[] points) => Form((at, before) =>
        Math.Min(before, Maths.Lerp(floor, before, Eased((Away(at, points) - wide * 0.5f) / bank))));

    /// <summary>A rounded ridge along points: snow that was pushed aside, an earth bank.</summary>
    public Relief Berm(float height, float wide, params Vector2[] points) => Form((at, before) =>
    {
        var away = Away(at, points) / (wide * 0.5f);
        return away >= 1f ? before : before + height * (1f - away * away) * (1f - away * away) * (0.8f + 0.4f * Noise.At(at.X * 0.5f, at.Y * 0.5f));
    });

    /// <summary>A heap, round or long.</summary>
    public Relief Heap(Vector2 middle, Vector2 radii, float height) => Form((at, before) =>
    {
        var away = ((at - middle) / radii).Length();
        return away >= 1f ? before : before + height * (1f - Maths.SmoothStep(0f, 1f, away));
    });

    /// <summary>A way that climbs evenly between two points: dug in where the land is higher, banked up where it is lower.</summary>
    /// <param name="side">Metres from the way's edge to the land.</param>
    public Relief Way(Vector3 from, Vector3 to, float wide, float side) => Form((at, before) =>
    {
        var way = new Vector2(to.X - from.X, to.Z - from.Z);
        var length = way.Length();
        way /= length;
        var apart = at - new Vector2(from.X, from.Z);
        var along = Vector2.Dot(apart, way);
        if (along < -0.01f || along > length + 0.01f) return before;
        return Maths.Lerp(Maths.Lerp(from.Y, to.Y, along / length), before, Eased((MathF.Abs(apart.X * way.Y - apart.Y * way.X) - wide * 0.5f) / side));
    });

    /// <summary>Uneven ground; none where <paramref name="isFlat"/> says so.</summary>
    /// <param name="waves">Metres from hump to hump.</param>
    public Relief Rough(float height, float waves, Func<float, float, bool>? isFlat = null) => Form((at, before) =>
        isFlat?.Invoke(at.X, at.Y) == true ? before : before + height * (Noise.Layered(at.X / waves, at.Y / waves, 3) - 0.5f) * 2f);

    private Relief Form(Func<Vector2, float, float> form)
    {
        _forms.Add(form);
        return this;
    }

    private static float Eased(float share) => Maths.SmoothStep(0f, 1f, Maths.Clamp01(share));

    private static float Outside(Vector2 at, (float From, float To) x, (float From, float To) z) =>
        new Vector2(Math.Max(0f, Math.Max(x.From - at.X, at.X - x.To)), Math.Max(0f, Math.Max(z.From - at.Y, at.Y - z.To))).Length();

    private static float Away(Vector2 at, Vector2[] points)
    {
        var least = float.MaxValue;
        for (var i = 1; i < points.Length; i++) least = Math.Min(least, Maths.DistanceToLine(at, points[i - 1], points[i]));
        return least;
    }
}
