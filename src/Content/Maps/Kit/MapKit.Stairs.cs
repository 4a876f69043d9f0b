namespace Quellor.Content;

/// <summary>Ways up. Their rectangles are whole footprints; feet glide over a slope where steps are seen.</summary>
internal sealed partial class MapKit
{
    private const float Thick = 0.3f, StepsOpen = 0.4f;

    /// <summary>A ramp that rises towards a yaw.</summary>
    /// <param name="open">One walks under it.</param>
    public SceneObject Ramp(string name, (float From, float To) x, (float From, float To) z, Storey y, float towards, Material? material = null, bool open = false)
    {
        var way = Incline.Over(x, z, y, towards);
        var (shape, trodden) = (new MeshBuilder(), new Color(0.9f, 0.89f, 0.87f));
        if (open)
        {
            way.Slab(shape.Painted(trodden), -Thick, 0f);
        }
        else
        {
            // Its sides are as dirty as the walls that they go on from.
            Grime(Wedge(shape, way), y);
            shape.Repaint((_, normal, color) => normal.Y > 0.1f ? trodden : color);
        }

        var mesh = shape.Build(name);
        var made = Put(name, mesh, material ?? Palette.Concrete, Vector3.Zero);
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, true));
        return made;
    }

    /// <summary>Solid steps of stone that rise towards a yaw.</summary>
    public SceneObject Steps(string name, (float From, float To) x, (float From, float To) z, Storey y, float towards, Material? material = null)
    {
        var way = Incline.Over(x, z, y, towards);
        var count = Count(y);
        var shape = new MeshBuilder().Painted(new Color(0.88f, 0.87f, 0.85f), Color.White);
        shape.Push(way.Foot, Look.Yaw(way.Yaw));
        for (var i = 0; i < count; i++)
        {
            var top = y.Height * (i + 1f) / count;
            shape.BevelBox(new Vector3(0f, top * 0.5f, way.Run * (i + 0.5f) / count), new Vector3(way.Width, top, way.Run / count + 0.01f), 0.015f);
        }

        return Slope(name, OnCourse(shape.Pop()), material ?? Palette.Concrete, Wedge(new MeshBuilder(), way), way, count);
    }

    /// <summary>Open steps that rise towards a yaw. One walks and shoots under them.</summary>
    /// <param name="material">Steel unless it is wood.</param>
    /// <param name="rails">Compass letters of the sides that have a railing.</param>
    public SceneObject Stairs(string name, (float From, float To) x, (float From, float To) z, Storey y, float towards, Material? material = null, string rails = "")
    {
        var way = Incline.Over(x, z, y, towards);
        var count = Count(y);
        var shape = new MeshBuilder().Painted(new Color(0.72f, 0.74f, 0.76f), Color.White);
        shape.Push(way.Foot, Look.Yaw(way.Yaw));
        for (var i = 0; i < count; i++)
            shape.BevelBox(new Vector3(0f, y.Height * (i + 1f) / count - 0.03f, way.Run * (i + 0.5f) / count), new Vector3(way.Width, 0.06f, way.Run / count + 0.03f), 0.01f);
        // Seen from the side, steps that stick out over their strings would be the teeth of a saw.
        const float Low = 0.16f, Thin = 0.06f;
        float above = y.Height / count + 0.01f, last = way.Run * (1f - 1f / count);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            shape.Push(new Vector3(side * (way.Width * 0.5f + 0.01f) + Thin * 0.5f, 0f, 0f), Look.Yaw(-90f))
                .Extrude([new(0.015f, 0f), new(0.015f, above), new(last, y.Height + 0.01f), new(way.Run, y.Height + 0.01f), new(way.Run, y.Height - Low), new(way.Run * Low / y.Height, 0f)], Thin).Pop();
        shape.Pop();

        // One may step on from the side, so a railing begins where nobody can any more.
        var start = Vector3.Lerp(way.Foot, way.Head, Math.Min(StepsOpen / y.Height, 0.5f));
        foreach (var side in rails)
        {
            var edge = Compass(side) * (way.Width * 0.5f - 0.04f);
            Rail(start + edge, way.Head + edge);
        }

        return Slope(name, shape, material ?? Palette.Steel, way.Slab(new MeshBuilder(), -Thick, 0f), way, count);
    }

    private static int Count(Storey y) => Math.Max(1, (int)MathF.Ceiling(y.Height / 0.19f));

    private SceneObject Slope(string name, MeshBuilder seen, Material material, MeshBuilder walked, Incline way, int steps)
    {
        var made = Put(name, seen.Build(name), material, Vector3.Zero);
        var slope = walked.Build(name + " slope");
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (slope, true));
        Bed(made);
        if (steps == 1) return made;
        // Who walks never feels the edges of the steps; who has fallen lies on them.
        var edges = (way with { Head = Vector3.Lerp(way.Foot, way.Head, 1f - 1f / steps) }).Slab(new MeshBuilder(), 0f, (way.Head.Y - way.Foot.Y) / steps).Build(name + " edges");
        new SceneObject("Edges", made.Transform) { Layer = GameLayers.NoQuery }.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (edges, true));
        return made;
    }

    private static MeshBuilder Wedge(MeshBuilder shape, Incline way)
    {
        var size = new Vector3(way.Width, way.Head.Y - way.Foot.Y, way.Run);
        return OnCourse(shape.Push((way.Foot + way.Head) * 0.5f, Look.Yaw(way.Yaw)).Wedge(Vector3.Zero, size).Pop());
    }

    /// <summary>Stones and boards of its upright sides run on from the walls beside it, whose texture begins at the map's own zero.</summary>
    private static MeshBuilder OnCourse(MeshBuilder shape) =>
        shape.Lay(static (at, normal, old) => MathF.Abs(normal.Y) > 0.75f ? old : new Vector2(MathF.Abs(normal.X) > MathF.Abs(normal.Z) ? at.Z : at.X, at.Y));

    internal static Vector3 Compass(char side) => side switch
    {
        'N' => Vector3.UnitZ, 'S' => -Vector3.UnitZ, 'E' => Vector3.UnitX, 'W' => -Vector3.UnitX, _ => throw new FormatException($"'{side}' is no side."),
    };
}
