namespace Quellor.Content;

/// <summary>What one stands on.</summary>
internal sealed partial class MapKit
{
    private const float Depth = 1f;

    /// <summary>A floor whose surface is painted point by point.</summary>
    /// <param name="field">Metres between two points.</param>
    public SceneObject Land(string name, (float From, float To) x, (float From, float To) z, float y, Material material, float field, Func<float, float, Color> paint)
    {
        var made = Put(name, Field(name, x, z, y, field, paint), material, Vector3.Zero);
        made.Add<BoxCollider>(box => (box.Center, box.Size) = (
            new Vector3((x.From + x.To) * 0.5f, y - Depth * 0.5f, (z.From + z.To) * 0.5f), new Vector3(x.To - x.From, Depth, z.To - z.From)));
        return made;
    }

    /// <summary>A solid floor above the ground: a quay, a plinth, a slab.</summary>
    public SceneObject Deck(string name, (float From, float To) x, (float From, float To) z, float top, Material material, float bottom = 0f)
    {
        var piece = new Piece(name);
        piece.Block(new Vector3(x.From, bottom, z.From), new Vector3(x.To, top, z.To));
        Weather(piece.Shape, bottom, top + 3f);
        return piece.Stand(_group, material);
    }

    /// <summary>A ramp that rises towards a yaw. The ranges are its whole footprint.</summary>
    public SceneObject Ramp(string name, (float From, float To) x, (float From, float To) z, float bottom, float top, float towards)
    {
        var size = new Vector3(x.To - x.From, top - bottom, z.To - z.From);
        if (MathF.Abs(MathF.Sin(towards * Maths.DegreesToRadians)) > 0.5f) (size.X, size.Z) = (size.Z, size.X);
        var shape = new MeshBuilder { Paint = new Color(0.9f, 0.89f, 0.87f) };
        shape.Wedge(Vector3.Zero, size);
        var made = Put(name, shape.Build(name), Palette.Concrete, new Vector3((x.From + x.To) * 0.5f, (top + bottom) * 0.5f, (z.From + z.To) * 0.5f), towards);
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (made.Get<MeshRenderer>()!.Mesh, true));
        return made;
    }

    /// <summary>Steps that rise towards a yaw, on a slope that feet glide over.</summary>
    public SceneObject Stairs(string name, (float From, float To) x, (float From, float To) z, float bottom, float top, float towards)
    {
        var size = new Vector3(x.To - x.From, top - bottom, z.To - z.From);
        if (MathF.Abs(MathF.Sin(towards * Maths.DegreesToRadians)) > 0.5f) (size.X, size.Z) = (size.Z, size.X);
        var steps = (int)MathF.Ceiling(size.Y / 0.19f);
        var shape = new MeshBuilder().Painted(new Color(0.72f, 0.74f, 0.76f), Color.White);
        for (var i = 0; i < steps; i++)
            shape.BevelBox(
                new Vector3(0f, size.Y * (i + 1f) / steps - 0.03f - size.Y * 0.5f, size.Z * ((i + 0.5f) / steps - 0.5f)), new Vector3(size.X, 0.06f, size.Z / steps + 0.03f), 0.01f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Push(new Vector3(side * (size.X * 0.5f + 0.02f), -0.12f, 0f), Look.Euler(-MathF.Atan2(size.Y, size.Z) * Maths.RadiansToDegrees, 0f));
            shape.Box(Vector3.Zero, new Vector3(0.06f, 0.3f, MathF.Sqrt(size.Y * size.Y + size.Z * size.Z))).Pop();
        }

        var made = Put(name, shape.Build(name), Palette.Steel, new Vector3((x.From + x.To) * 0.5f, (top + bottom) * 0.5f, (z.From + z.To) * 0.5f), towards);
        var slope = new MeshBuilder().Wedge(Vector3.Zero, size).Build(name + " slope");
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (slope, true));
        return made;
    }

    /// <summary>A flat surface with a colour of its own at every point.</summary>
    public static Mesh Field(string name, (float From, float To) x, (float From, float To) z, float y, float field, Func<float, float, Color> paint)
    {
        int wide = Math.Max(1, (int)MathF.Round((x.To - x.From) / field)), deep = Math.Max(1, (int)MathF.Round((z.To - z.From) / field));
        var count = (wide + 1) * (deep + 1);
        var mesh = new Mesh
        {
            Name = name, Positions = new Vector3[count], Normals = new Vector3[count], Coordinates = new Vector2[count], Colors = new uint[count], Indices = new int[wide * deep * 6],
        };
        for (var i = 0; i < count; i++)
        {
            var at = new Vector2(x.From + (x.To - x.From) * (i % (wide + 1)) / wide, z.From + (z.To - z.From) * (i / (wide + 1)) / deep);
            mesh.Positions[i] = new Vector3(at.X, y, at.Y);
            mesh.Normals[i] = Vector3.UnitY;
            mesh.Coordinates[i] = at;
            mesh.Colors[i] = paint(at.X, at.Y).ToBytes();
        }

        var next = 0;
        for (var row = 0; row < deep; row++)
            for (var column = 0; column < wide; column++)
            {
                int a = row * (wide + 1) + column, b = a + wide + 1;
                foreach (var corner in (ReadOnlySpan<int>)[a, b, b + 1, a, b + 1, a + 1]) mesh.Indices[next++] = corner;
            }

        return mesh.Changed();
    }
}
