namespace Quellor.Engine;

/// <summary>Everything that goes around an axis.</summary>
public sealed partial class MeshBuilder
{
    /// <summary>Also cones and truncated ones.</summary>
    public MeshBuilder Cylinder(Vector3 from, Vector3 to, float radius, int sides = 10, float? endRadius = null, bool caps = true) =>
        Loft([(from, radius), (to, endRadius ?? radius)], sides, caps);

    /// <summary>Rings of different width along a line, such as a limb or a bottle. Smooth around, and along where the line runs on.</summary>
    /// <param name="flatten">Height of a ring as a share of its width.</param>
    public MeshBuilder Loft(ReadOnlySpan<(Vector3 At, float Radius)> rings, int sides, bool caps = true, float flatten = 1f)
    {
        var first = _positions.Count;
        var axis = (rings[^1].At - rings[0].At).Direction();
        var (right, up) = Across(axis);
        float length = 0f, around = 0f;
        foreach (var (_, radius) in rings) around += radius / rings.Length;
        for (var i = 0; i < rings.Length; i++)
        {
            if (i > 0) length += Vector3.Distance(rings[i].At, rings[i - 1].At);
            var before = rings[Math.Max(0, i - 1)];
            var after = rings[Math.Min(rings.Length - 1, i + 1)];
            var lean = (before.Radius - after.Radius) / Math.Max(1e-4f, Vector3.Distance(before.At, after.At));
            Ring(rings[i].At, right, up * flatten, axis * lean, rings[i].Radius, sides, length, around);
        }

        for (var i = 0; i < rings.Length - 1; i++) Band(first + i * (sides + 1), first + (i + 1) * (sides + 1), sides);
        if (!caps) return this;
        Disc(rings[0].At, -axis, right, up * flatten, rings[0].Radius, sides);
        Disc(rings[^1].At, axis, right, up * flatten, rings[^1].Radius, sides);
        return this;
    }

    /// <summary>An outline turned around the y axis: barrels, wheels, bottles, shells. Points are (radius, height), from the bottom up.</summary>
    /// <param name="crease">Degrees from which a bend in the outline stays a sharp edge.</param>
    public MeshBuilder Lathe(ReadOnlySpan<Vector2> profile, int sides = 12, float crease = 35f)
    {
        float length = 0f, around = 0f;
        foreach (var point in profile) around = Math.Max(around, point.X);
        for (var i = 0; i < profile.Length - 1; i++)
        {
            var here = Outwards(profile, i);
            var before = i > 0 && Bend(profile, i) < crease ? (Outwards(profile, i - 1) + here) * 0.5f : here;
            var after = i < profile.Length - 2 && Bend(profile, i + 1) < crease ? (Outwards(profile, i + 1) + here) * 0.5f : here;
            var low = _positions.Count;
            TurnedRing(profile[i], before, sides, length, around);
            length += Vector2.Distance(profile[i], profile[i + 1]);
            var high = _positions.Count;
            TurnedRing(profile[i + 1], after, sides, length, around);
            Band(low, high, sides);
        }

        return this;
    }

    /// <summary>A pipe, cable or rail along a path.</summary>
    public MeshBuilder Tube(ReadOnlySpan<Vector3> path, float radius, int sides = 8, bool caps = true)
    {
        var first = _positions.Count;
        var (right, _) = Across((path[1] - path[0]).Direction());
        var length = 0f;
        for (var i = 0; i < path.Length; i++)
        {
            if (i > 0) length += Vector3.Distance(path[i], path[i - 1]);
            var along = (path[Math.Min(i + 1, path.Length - 1)] - path[Math.Max(i - 1, 0)]).Direction();
            // Carried along instead of made anew, so that the pipe doesn't twist.
            right = right.OnPlane(along).Direction();
            Ring(path[i], right, Vector3.Cross(along, right), Vector3.Zero, radius, sides, length, radius);
        }

        for (var i = 0; i < path.Length - 1; i++) Band(first + i * (sides + 1), first + (i + 1) * (sides + 1), sides);
        if (!caps) return this;
        Cap(path[0], path[0] - path[1], radius, sides);
        Cap(path[^1], path[^1] - path[^2], radius, sides);
        return this;
    }

    public MeshBuilder Sphere(Vector3 center, float radius, int sides = 10) => Ellipsoid(center, new Vector3(radius), sides);

    public MeshBuilder Ellipsoid(Vector3 center, Vector3 radii, int sides = 10)
    {
        var rows = Math.Max(3, sides / 2);
        var first = _positions.Count;
        for (var row = 0; row <= rows; row++)
            for (var side = 0; side <= sides; side++)
            {
                var down = row * MathF.PI / rows;
                var around = side * MathF.Tau / sides;
                var outward = new Vector3(MathF.Sin(down) * MathF.Cos(around), MathF.Cos(down), MathF.Sin(down) * MathF.Sin(around));
                Add(center + outward * radii, (outward / radii).Direction(), new Vector2(side / (float)sides, row / (float)rows) * radii.X * 3f);
            }

        for (var row = 0; row < rows; row++) Band(first + (row + 1) * (sides + 1), first + row * (sides + 1), sides);
        return this;
    }

    public MeshBuilder Capsule(Vector3 from, Vector3 to, float radius, int sides = 10)
    {
        var axis = (to - from).Direction();
        Span<(Vector3, float)> rings = stackalloc (Vector3, float)[8];
        for (var i = 0; i < 4; i++)
        {
            var angle = (3 - i) * MathF.PI / 6f;
            rings[i] = (from - axis * (radius * MathF.Sin(angle)), Math.Max(0.001f, radius * MathF.Cos(angle)));
            rings[7 - i] = (to + axis * (radius * MathF.Sin(angle)), Math.Max(0.001f, radius * MathF.Cos(angle)));
        }

        return Loft(rings, sides, caps: false);
    }

    /// <summary>Two directions across an axis, so that (right, up, axis) stand like (x, y, z).</summary>
    private static (Vector3 Right, Vector3 Up) Across(Vector3 axis)
    {
        var right = (MathF.Abs(axis.Y) > 0.9f ? Vector3.UnitX : Vector3.Cross(Vector3.UnitY, axis)).OnPlane(axis).Direction();
        return (right, Vector3.Cross(axis, right));
    }

    /// <param name="around">Radius by which the texture is laid around: the same for all rings of a piece, or it would run askew between them.</param>
    private void Ring(Vector3 center, Vector3 right, Vector3 up, Vector3 lean, float radius, int sides, float length, float around)
    {
        for (var side = 0; side <= sides; side++)
        {
            var (sine, cosine) = MathF.SinCos(side * MathF.Tau / sides);
            var outward = right * cosine + up * sine;
            Add(center + outward * radius, (outward + lean).Direction(), new Vector2(side / (float)sides * MathF.Tau * around, length));
        }
    }

    private void TurnedRing(Vector2 point, Vector2 outwards, int sides, float length, float around)
    {
        for (var side = 0; side <= sides; side++)
        {
            var (sine, cosine) = MathF.SinCos(side * MathF.Tau / sides);
            Add(new Vector3(point.X * cosine, point.Y, point.X * sine), new Vector3(outwards.X * cosine, outwards.Y, outwards.X * sine).Direction(),
                new Vector2(side / (float)sides * MathF.Tau * around, length));
        }
    }

    /// <summary>Joins two rings of vertices; triangles without area, as at the tip of a cone, are left out.</summary>
    private void Band(int low, int high, int sides)
    {
        for (var side = 0; side < sides; side++)
        {
            int a = low + side, b = high + side, c = high + side + 1, d = low + side + 1;
            var outward = _normals[a] + _normals[b] + _normals[c] + _normals[d];
            Outward(a, b, c, outward);
            Outward(a, c, d, outward);
        }
    }

    private void Outward(int a, int b, int c, Vector3 outward)
    {
        var face = Vector3.Cross(_positions[b] - _positions[a], _positions[c] - _positions[a]);
        if (face.LengthSquared() < 1e-16f) return;
        if (Vector3.Dot(face, outward) < 0f) (b, c) = (c, b);
        Corners(a, b, c);
    }

    private void Cap(Vector3 center, Vector3 outwards, float radius, int sides)
    {
        var normal = outwards.Direction();
        var (right, up) = Across(normal);
        Disc(center, normal, right, up, radius, sides);
    }

    private void Disc(Vector3 center, Vector3 normal, Vector3 right, Vector3 up, float radius, int sides)
    {
        if (radius < 0.002f) return;
        var first = _positions.Count;
        for (var side = 0; side < sides; side++)
        {
            var (sine, cosine) = MathF.SinCos(side * MathF.Tau / sides);
            Add(center + (right * cosine + up * sine) * radius, normal, new Vector2(cosine, sine) * radius);
        }

        for (var side = 1; side < sides - 1; side++) Facing(first, first + side, first + side + 1, normal);
    }

    private static Vector2 Outwards(ReadOnlySpan<Vector2> profile, int piece)
    {
        var along = profile[piece + 1] - profile[piece];
        var length = along.Length();
        return length < 1e-6f ? Vector2.UnitX : new Vector2(along.Y, -along.X) / length;
    }

    private static float Bend(ReadOnlySpan<Vector2> profile, int corner) =>
        MathF.Acos(Math.Clamp(Vector2.Dot(Outwards(profile, corner - 1), Outwards(profile, corner)), -1f, 1f)) * Maths.RadiansToDegrees;
}
