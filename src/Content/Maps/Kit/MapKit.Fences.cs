namespace Quellor.Content;

/// <summary>Wire fences: one sees and shoots through them, but nobody walks through, and what is thrown comes back.</summary>
internal sealed partial class MapKit
{
    /// <summary>It runs along its longer side, with three barbed wires on top. Gaps are ranges on that axis.</summary>
    public void Fence((float From, float To) x, (float From, float To) z, Storey y, params ReadOnlySpan<Gap> gaps)
    {
        const float Field = 3f, Post = 0.045f;
        var alongX = x.To - x.From > z.To - z.From;
        var aside = alongX ? (z.From + z.To) * 0.5f : (x.From + x.To) * 0.5f;
        var breaks = new List<(float, float)>();
        foreach (var gap in gaps) breaks.Add((gap.From, gap.To));
        MeshBuilder net = new(), posts = new MeshBuilder().Painted(Color.Hex("#7d8486"));
        var solid = new Piece("DX_Net fence_Metal");
        var wires = new List<(Vector3, Vector3, float)>();
        foreach (var (from, to) in Between(alongX ? x : z, breaks))
        {
            net.Quad(At(from, y.Floor), At(from, y.Top), At(to, y.Top), At(to, y.Floor), alongX ? Vector3.UnitZ : Vector3.UnitX);
            Vector3 low = At(from, y.Floor), high = At(to, y.Top), thick = (alongX ? Vector3.UnitZ : Vector3.UnitX) * 0.05f;
            solid.Solid(Vector3.Min(low, high) - thick, Vector3.Max(low, high) + thick);
            var count = Math.Max(1, (int)MathF.Round((to - from) / Field));
            for (var i = 0; i <= count; i++)
            {
                var at = Maths.Lerp(from, to, (float)i / count);
                posts.Cylinder(At(at, y.Floor), At(at, y.Top + 0.5f), Post, 5, caps: false);
            }

            posts.Cylinder(At(from, y.Top), At(to, y.Top), Post * 0.7f, 4, caps: false);
            foreach (var up in (ReadOnlySpan<float>)[0.16f, 0.32f, 0.48f]) wires.Add((At(from, y.Top + up), At(to, y.Top + up), 0f));
        }

        solid.Stand(_group).Layer = GameLayers.Destructible;
        Backdrop("Fence net", net.Build("Fence net"), ChainLink);
        Backdrop("Fence posts", posts.Build("Fence posts"), Palette.Painted, shadows: true);
        Wires(0.014f, [.. wires]);

        Vector3 At(float along, float up) => alongX ? new Vector3(along, up, aside) : new Vector3(aside, up, along);
    }

    private static Material ChainLink
    {
        get
        {
            if (Assets.Load<Texture>("Surfaces/ChainLink") is not { } net)
            {
                Assets.Define("Surfaces/ChainLink", () => Texture.Paint(64, 64, static (u, v) =>
                {
                    float a = MathF.Abs((u + v) * 2f % 1f - 0.5f), b = MathF.Abs((u - v + 1f) * 2f % 1f - 0.5f);
                    var wire = Maths.SmoothStep(0f, 1f, (0.1f - Math.Min(a, b)) * 14f);
                    return new Color(0.49f, 0.52f, 0.53f, wire);
                }, "Chain link"));
                net = Assets.Load<Texture>("Surfaces/ChainLink")!;
            }

            // What glances off a see-through thing shines in its holes, too: a low sun would make a white wall of it.
            return new Material("Fence_Metal") { Texture = net, Tiling = new Vector4(6f, 6f, 0f, 0f), Blend = Blend.Alpha, TwoSided = true, Smoothness = 0f };
        }
    }
}
