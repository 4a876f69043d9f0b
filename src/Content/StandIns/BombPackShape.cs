namespace Quellor.Content;

/// <summary>
/// A charge for the back of any dog: a pad over his trunk, two straps around it, and on the pad two taped bricks with a detonator between
/// them. It bends with his spine.
/// </summary>
/// <param name="trunk">Whom it is made for.</param>
internal sealed class BombPackShape(BombPackShape.Trunk trunk)
{
    /// <summary>Corners around the trunk. The pad lies on those from <see cref="PadFrom"/> to <see cref="PadTo"/>.</summary>
    private const int Around = 14, PadFrom = 2, PadTo = 6;

    private const float PadThick = 0.022f, StrapOnPad = 0.026f, StrapOff = 0.0135f, StrapThick = 0.012f, StrapHalf = 0.011f;

    /// <summary>Where bricks begin and end along the back.</summary>
    private const float BrickFrom = 0.045f, BrickTo = 0.145f;

    private static readonly float[] PadStations = [-0.005f, 0f, 0.05f, 0.10f, 0.145f, 0.19f], StrapStations = [0.025f, 0.165f], TapeStations = [0.063f, 0.119f];

    private static readonly Color Red = Color.Hex("#8f2018"), Strap = Color.Hex("#191b1d"), Metal = Color.Hex("#4a4f53"), Putty = Color.Hex("#9a8c68"), Tape = Color.Hex("#5e1612"), Lamp = Color.Hex("#d0301c");

    private readonly MeshBuilder _pack = new();

    /// <summary>A cross-section of the trunk; keel is how much it narrows below.</summary>
    public readonly record struct Station(float Z, float Top, float Bottom, float HalfWidth, float Keel);

    /// <param name="Stations">From the tail on.</param>
    public sealed record Trunk(Station[] Stations)
    {
        /// <summary>Between two stations their mean; beyond the ends, the last one.</summary>
        public Station At(float z)
        {
            var next = Math.Clamp(Array.FindIndex(Stations, station => station.Z >= z), 0, Stations.Length - 1);
            if (z > Stations[^1].Z) next = Stations.Length - 1;
            if (next == 0) return Stations[0] with { Z = z };
            var (a, b) = (Stations[next - 1], Stations[next]);
            var part = Maths.InverseLerp(a.Z, b.Z, z);
            return new(z, Maths.Lerp(a.Top, b.Top, part), Maths.Lerp(a.Bottom, b.Bottom, part), Maths.Lerp(a.HalfWidth, b.HalfWidth, part), Maths.Lerp(a.Keel, b.Keel, part));
        }
    }

    /// <param name="bones">Has a pelvis, a loin and a chest.</param>
    public Mesh Build(string name, BoneLayout bones)
    {
        Pad();
        foreach (var z in StrapStations) AddStrap(z);
        foreach (var side in (ReadOnlySpan<float>)[1f, -1f])
        {
            Box(Brick(0.006f * side, 0.072f * side, BrickFrom, BrickTo, 0.046f, 0.004f), Putty);
            foreach (var z in TapeStations) Box(Brick(0.003f * side, 0.075f * side, z, z + 0.012f, 0.052f, 0.007f), Tape);
        }

        Detonator();
        var worn = new Sculptor(bones);
        worn.Append(_pack, at => Pull(worn, at.Z));
        return worn.Build(name);
    }

    /// <summary>Hips behind, then the loin, then the chest.</summary>
    private static BoneWeights Pull(Sculptor dog, float z)
    {
        float past = Maths.SmoothStep(0f, 1f, (z + 0.13f) / 0.14f), ahead = Maths.SmoothStep(0f, 1f, (z - 0.03f) / 0.14f);
        return past < 1f ? dog.Between("Pelvis", "Loin", past) : dog.Between("Loin", "Chest", ahead);
    }

    /// <summary>Corner 0 is just below his right side; from there on they go up over his back.</summary>
    private static float Angle(int corner) => (corner * 360f / Around - 180f / Around) * Maths.DegreesToRadians;

    private static float Power(float value, float power) => Math.Sign(value) * MathF.Pow(Math.Abs(value), power);

    /// <summary>A place on his coat, or as far outside it.</summary>
    private Vector3 On(int corner, float z, float outside)
    {
        var at = trunk.At(z);
        var (sin, cos) = MathF.SinCos(Angle(corner));
        var square = sin >= 0f ? 0.72f : 0.8f;
        var x = Power(cos, square) * (at.HalfWidth + outside) * (1f - at.Keel * Math.Max(0f, -sin) - 0.18f * Math.Max(0f, sin));
        return new(x, (at.Top + at.Bottom) / 2f + Power(sin, square) * ((at.Top - at.Bottom) / 2f + outside), z);
    }

    private Vector3 Core(float z) => new(0f, (trunk.At(z).Top + trunk.At(z).Bottom) / 2f, z);

    private void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 outside)
    {
        var normal = Vector3.Cross(b - a, c - a).Direction();
        _pack.Quad(a, b, c, d, Vector3.Dot(normal, outside) < 0f ? -normal : normal);
    }

    private void Pad()
    {
        _pack.Painted(Red);
        for (var i = 1; i < PadStations.Length; i++)
        {
            var (from, to) = (PadStations[i - 1], PadStations[i]);
            for (var corner = PadFrom; corner < PadTo; corner++)
                Face(On(corner, from, PadThick), On(corner + 1, from, PadThick), On(corner + 1, to, PadThick), On(corner, to, PadThick), On(corner, from, PadThick) - Core(from));
            foreach (var (rim, inner) in (ReadOnlySpan<(int, int)>)[(PadFrom, PadFrom + 1), (PadTo, PadTo - 1)])
                Face(On(rim, from, PadThick), On(rim, to, PadThick), On(rim, to, 0f), On(rim, from, 0f), On(rim, from, PadThick) - On(inner, from, PadThick));
        }

        foreach (var (z, way) in (ReadOnlySpan<(float, float)>)[(PadStations[0], -1f), (PadStations[^1], 1f)])
            for (var corner = PadFrom; corner < PadTo; corner++)
                Face(On(corner, z, PadThick), On(corner + 1, z, PadThick), On(corner + 1, z, 0f), On(corner, z, 0f), Vector3.UnitZ * way);
    }

    private void AddStrap(float z)
    {
        static float Outside(int corner) => corner is >= PadFrom and <= PadTo ? StrapOnPad : StrapOff;
        var (from, to) = (z - StrapHalf, z + StrapHalf);
        _pack.Painted(Strap);
        for (var corner = 0; corner < Around; corner++)
        {
            var next = (corner + 1) % Around;
            Face(On(corner, from, Outside(corner)), On(next, from, Outside(next)), On(next, to, Outside(next)), On(corner, to, Outside(corner)), On(corner, from, Outside(corner)) - Core(from));
            foreach (var (edge, way) in (ReadOnlySpan<(float, float)>)[(from, -1f), (to, 1f)])
                Face(On(corner, edge, Outside(corner)), On(next, edge, Outside(next)), On(next, edge, Outside(next) - StrapThick), On(corner, edge, Outside(corner) - StrapThick), Vector3.UnitZ * way);
        }

        // A buckle on either flank.
        _pack.Painted(Metal);
        foreach (var corner in (ReadOnlySpan<int>)[0, Around / 2])
        {
            var at = On(corner, z, StrapOff);
            _pack.Push(at, Look.Along(Vector3.UnitZ, at - Core(z))).Box(new(0f, 0.0015f, 0f), new(0.026f, 0.011f, 0.030f)).Pop();
        }
    }

    /// <summary>How high the pad is there.</summary>
    private Vector3 OnPad(float x, float z)
    {
        var right = On(PadFrom, z, PadThick);
        if (x >= right.X) return new(x, right.Y, z);
        for (var corner = PadFrom + 1; corner <= PadTo; corner++)
        {
            var left = On(corner, z, PadThick);
            if (x >= left.X) return new(x, Maths.Lerp(left.Y, right.Y, Maths.InverseLerp(left.X, right.X, x)), z);
            right = left;
        }

        return new(x, right.Y, z);
    }

    /// <summary>Lies on the slope of the pad, sunk into it a little. First its four corners behind, then those ahead.</summary>
    private Vector3[] Brick(float inner, float outer, float from, float to, float height, float sunk)
    {
        var corners = new Vector3[8];
        for (var end = 0; end < 2; end++)
        {
            var z = end == 0 ? from : to;
            var (a, b) = (OnPad(inner, z), OnPad(outer, z));
            var up = new Vector3(a.Y - b.Y, b.X - a.X, 0f).Direction();
            if (up.Y < 0f) up = -up;
            (corners[end * 4], corners[end * 4 + 1], corners[end * 4 + 2], corners[end * 4 + 3]) = (a - up * sunk, b - up * sunk, b + up * (height - sunk), a + up * (height - sunk));
        }

        return corners;
    }

    /// <summary>Without its base, which lies on something.</summary>
    private void Box(Vector3[] c, Color paint)
    {
        _pack.Painted(paint);
        var middle = c.Aggregate(Vector3.Zero, static (sum, corner) => sum + corner) / c.Length;
        foreach (var (i, j, k, l) in (ReadOnlySpan<(int, int, int, int)>)[(0, 1, 2, 3), (4, 5, 6, 7), (3, 2, 6, 7), (0, 3, 7, 4), (1, 2, 6, 5)])
            Face(c[i], c[j], c[k], c[l], (c[i] + c[j] + c[k] + c[l]) / 4f - middle);
    }

    private void Detonator()
    {
        // In the groove between the bricks, on the lower one's top.
        float Below(float z) => Math.Min(OnPad(0.02f, z).Y, OnPad(-0.02f, z).Y) + 0.039f;
        Vector3[] Upright(float half, float from, float to, float lift, float height) =>
        [
            new(-half, Below(from) + lift, from), new(half, Below(from) + lift, from), new(half, Below(from) + lift + height, from), new(-half, Below(from) + lift + height, from),
            new(-half, Below(to) + lift, to), new(half, Below(to) + lift, to), new(half, Below(to) + lift + height, to), new(-half, Below(to) + lift + height, to),
        ];
        Box(Upright(0.020f, 0.075f, 0.115f, 0f, 0.026f), Metal);
        Box(Upright(0.008f, 0.083f, 0.101f, 0.025f, 0.012f), Lamp);
    }
}
