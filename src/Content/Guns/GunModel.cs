namespace Quellor.Content;

/// <summary>The finished shape of a gun: its parts, the points where hands go, and what the gunsmith has to know.</summary>
internal sealed class GunModel(List<GunModel.Part> parts, Dictionary<string, Vector3> points, GunsmithArt.Sockets sockets, GunsmithArt.SightVariants? variants)
{
    /// <summary>Metres from the middle of the gun within which something counts as its top.</summary>
    private const float HalfTop = 0.035f;

    public GunsmithArt.Sockets Sockets => sockets;

    public GunsmithArt.SightVariants? Variants => variants;

    public Mesh Body => parts.Find(static part => part.Name.Length == 0).Mesh;

    /// <summary>Fills a scene object with the gun.</summary>
    public void Fill(SceneObject onto)
    {
        foreach (var part in parts)
        {
            var made = part.Name.Length == 0 ? onto : new SceneObject(part.Name, onto.Transform);
            if (part.Name.Length > 0) made.Transform.LocalPosition = part.Pivot;
            if (part.On.Length > 0) made.Transform.SetParent(onto.Transform.FindDeep(part.On));
            var renderer = made.Add<MeshRenderer>();
            renderer.Shadows = ShadowMode.Minor;
            renderer.Mesh = part.Mesh;
            renderer.Materials = part.Materials;
        }

        foreach (var (name, at) in points) new SceneObject(name, onto.Transform).Transform.LocalPosition = at;
    }

    /// <summary>The highest point of each slice of a body. It lies on an edge of a triangle, so walking along the edges finds it.</summary>
    public static GunsmithArt.TopProfile TopOf(Mesh body)
    {
        const float first = -0.6f, step = 0.01f;
        var heights = new float[180];
        Array.Fill(heights, float.MinValue);
        for (var i = 0; i < body.Indices.Length; i++)
        {
            var from = body.Positions[body.Indices[i]];
            var to = body.Positions[body.Indices[i % 3 == 2 ? i - 2 : i + 1]];
            var steps = (int)(Vector3.Distance(from, to) / (step * 0.4f)) + 1;
            for (var part = 0; part <= steps; part++)
            {
                var at = Vector3.Lerp(from, to, part / (float)steps);
                var slice = (int)MathF.Round((at.Z - first) / step);
                if (Math.Abs(at.X) < HalfTop && slice >= 0 && slice < heights.Length) heights[slice] = Math.Max(heights[slice], at.Y);
            }
        }

        return new GunsmithArt.TopProfile(heights, first, step);
    }

    /// <param name="Name">Empty for the gun itself.</param>
    /// <param name="On">The part that it moves with; empty for the gun.</param>
    internal readonly record struct Part(string Name, string On, Vector3 Pivot, Mesh Mesh, Material[] Materials);
}
