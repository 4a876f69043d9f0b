namespace Quellor.Content;

/// <summary>A riot shield as tall as a crouching man, worn and scratched. Its middle is the origin, its face looks along +z.</summary>
internal static class RiotShield
{
    /// <summary>That of a soldier, and the black one of a warlord's guards with its red and golden band.</summary>
    public const string Name = "RiotShield", Guards = "GuardShield";

    /// <summary>The middle of the bar that a hand closes around.</summary>
    public static readonly Vector3 Grip = new(0.02f, 0.04f, -0.0975f);

    private static readonly Color Paint = Color.Hex("#3b464b"), Steel = Color.Hex("#2b2e31"), Rubber = Color.Hex("#121315"), Mark = Color.Hex("#c9bd92"), Lining = Color.Hex("#5a5f52");
    private static readonly Color Black = Color.Hex("#1e1e20"), Red = Color.Hex("#a3160f"), Gold = Color.Hex("#d8a93a");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define(Name, static () => Shape(Paint, Color.Hex("#7b8588")).Build("Riot shield"));
        Define(Guards, static () => Banded(Shape(Black, Black.Times(2.6f))).Build("Guard shield"));
    }

    private static void Define(string name, Func<Mesh> shape)
    {
        Mesh? made = null;
        Templates.Define(name, shield =>
        {
            var look = shield.Add<MeshRenderer>();
            look.Mesh = made.Exists() ? made : made = shape();
            look.Materials = [new Material("Shield") { Smoothness = 0.42f, Metal = 0.25f }];
            new SceneObject("Grip", shield.Transform).Transform.LocalPosition = Grip;
        });
    }

    /// <summary>Across the lower half, seen from afar.</summary>
    private static MeshBuilder Banded(MeshBuilder shield)
    {
        shield.Painted(Red, Red.Times(1.4f)).BevelBox(new(0f, -0.20f, 0.036f), new(0.60f, 0.15f, 0.012f), 0.003f).Painted(Gold, Gold.Times(1.4f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shield.BevelBox(new(0f, -0.20f + 0.082f * side, 0.038f), new(0.60f, 0.018f, 0.014f), 0.003f);
        return shield;
    }

    private static MeshBuilder Shape(Color paint, Color worn)
    {
        var shield = new MeshBuilder().Painted(paint, worn);
        Vector2[] slab = [new(-0.275f, -0.71f), new(0.275f, -0.71f), new(0.32f, -0.665f), new(0.32f, 0.625f), new(0.235f, 0.71f), new(-0.235f, 0.71f), new(-0.32f, 0.625f), new(-0.32f, -0.665f)];
        shield.Push(new Vector3(0f, 0f, -0.0225f)).Extrude(slab, 0.045f, 0.012f).Pop();
        shield.BevelBox(new(0f, -0.10f, 0.028f), new(0.05f, 0.54f, 0.012f), 0.004f).BevelBox(new(-0.17f, -0.10f, 0.025f), new(0.035f, 0.50f, 0.008f), 0.003f).BevelBox(new(0.17f, -0.10f, 0.025f), new(0.035f, 0.50f, 0.008f), 0.003f);

        shield.Painted(Rubber);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shield.Box(new(0.326f * side, -0.02f, 0f), new(0.022f, 1.16f, 0.062f));
        shield.Box(new(0f, 0.714f, 0f), new(0.45f, 0.022f, 0.062f));
        // The slit he looks through.
        shield.Painted(Color.Hex("#05090d"), Color.Hex("#2b4656")).BevelBox(new(0f, 0.36f, 0.0245f), new(0.30f, 0.085f, 0.014f), 0.004f);
        shield.Painted(Steel, Steel.Times(2.4f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shield.BevelBox(new(0f, 0.36f + 0.053f * side, 0.031f), new(0.35f, 0.022f, 0.026f), 0.005f).BevelBox(new(0.165f * side, 0.36f, 0.031f), new(0.024f, 0.13f, 0.026f), 0.005f);
            for (var i = 0; i < 5; i++) shield.Cylinder(new(0.275f * side, -0.55f + i * 0.265f, 0.02f), new(0.275f * side, -0.55f + i * 0.265f, 0.031f), 0.013f, 6);
            shield.BevelBox(new(0.1f * side, 0.04f, -0.0425f), new(0.035f, 0.36f, 0.04f), 0.006f);
        }

        shield.Push(new(0f, 0.445f, 0.05f), Look.Euler(18f, 0f)).BevelBox(default, new(0.40f, 0.018f, 0.07f), 0.005f).Pop();
        shield.BevelBox(new(0f, -0.665f, 0.0285f), new(0.51f, 0.07f, 0.014f), 0.004f);
        shield.Cylinder(new(0.22f, 0.61f, 0.03f), new(0.22f, 0.61f, 0.098f), 0.030f, 10).Painted(Color.Hex("#f2e6b0")).Cylinder(new(0.22f, 0.61f, 0.098f), new(0.22f, 0.61f, 0.104f), 0.024f, 10);

        // Warning stripes at the foot, and a ring with a chevron below the slit.
        shield.Painted(Mark);
        for (var i = 0; i < 6; i++) shield.Push(new(-0.25f + i * 0.1f, -0.585f, 0.0235f), Look.Euler(0f, 0f, -32f)).Box(default, new(0.034f, 0.105f, 0.003f)).Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shield.Push(new(0.055f * side, 0.195f, 0.036f), Look.Euler(0f, 0f, -45f * side)).Box(default, new(0.022f, 0.15f, 0.004f)).Pop();

        Inside(shield);
        shield.Painted(Rubber).Cylinder(new(0.02f, -0.05f, -0.0975f), new(0.02f, 0.13f, -0.0975f), 0.018f, 8).BevelBox(new(-0.03f, 0.30f, -0.06f), new(0.16f, 0.07f, 0.035f), 0.01f);
        return shield.Occlude(0.05f, 0.6f);
    }

    /// <summary>What its bearer looks at: padding in fields, braces with their bolts, the box and cable of the lamp, and a plate with the maker's words.</summary>
    private static void Inside(MeshBuilder shield)
    {
        const float back = -0.0225f;
        for (var row = 0; row < 9; row++)
            for (var column = 0; column < 4; column++)
            {
                if (row == 7 && column is 1 or 2) continue;
                var (x, y) = (-0.2175f + column * 0.145f, -0.58f + row * 0.135f);
                shield.Painted(Lining, Lining.Times(1.5f)).BevelBox(new(x, y, back - 0.007f), new(0.137f, 0.127f, 0.014f), 0.005f);
            }

        shield.Painted(Steel.Times(2.2f), Steel.Times(4f));
        foreach (var y in (ReadOnlySpan<float>)[-0.655f, 0.24f, 0.585f])
        {
            shield.BevelBox(new(0f, y, back - 0.014f), new(0.56f, 0.030f, 0.016f), 0.004f);
            for (var i = 0; i < 7; i++) shield.Cylinder(new(-0.255f + i * 0.085f, y, back - 0.021f), new(-0.255f + i * 0.085f, y, back - 0.027f), 0.0085f, 8);
        }

        shield.BevelBox(new(0f, 0.36f, back - 0.008f), new(0.33f, 0.115f, 0.014f), 0.006f).Painted(Color.Hex("#6f98a2"), Color.Hex("#9cc0c6")).BevelBox(new(0f, 0.36f, back - 0.014f), new(0.285f, 0.072f, 0.006f), 0.002f);
        shield.Painted(Steel.Times(1.6f), Steel.Times(3f)).BevelBox(new(0.215f, 0.645f, back - 0.016f), new(0.075f, 0.055f, 0.032f), 0.006f);
        shield.Painted(Color.Hex("#c23a2a")).Cylinder(new(0.215f, 0.645f, back - 0.032f), new(0.215f, 0.645f, back - 0.038f), 0.010f, 10);
        shield.Painted(Rubber).Tube([new(0.18f, 0.64f, back - 0.016f), new(0.12f, 0.655f, back - 0.012f), new(0.06f, 0.64f, back - 0.012f), new(0.045f, 0.60f, back - 0.020f)], 0.005f, 6);
        shield.Painted(Mark).BevelBox(new(-0.13f, 0.645f, back - 0.003f), new(0.15f, 0.042f, 0.006f), 0.002f).Painted(Steel);
        for (var line = 0; line < 3; line++) shield.Box(new(-0.135f + line * 0.006f, 0.657f - line * 0.012f, back - 0.0065f), new(0.120f - line * 0.022f, 0.005f, 0.001f));
    }
}
