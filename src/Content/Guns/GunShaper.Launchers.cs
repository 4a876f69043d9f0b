namespace Quellor.Content;

/// <summary>Pieces of what is carried on the shoulder.</summary>
internal sealed partial class GunShaper
{
    /// <summary>Above the grip: the middle of the tube.</summary>
    private const float Tube = 0.090f;

    /// <summary>An open tube with a cone behind, which lets the fire out, and a collar before, which holds the rocket.</summary>
    public GunShaper LaunchTube(float back, float front, float radius = 0.047f)
    {
        // Rings close together: light and shade are known at corners only, and those under a band are dark.
        const int rings = 40;
        Span<MeshBuilder.Section> wall = stackalloc MeshBuilder.Section[rings + 1];
        for (var i = 0; i <= rings; i++) wall[i] = new(new Vector3(0f, Tube, Maths.Lerp(back, front, i / (float)rings)), new Vector3(radius, 0f, 0f), new Vector3(0f, radius, 0f), 0f);
        InFurniture();
        _mesh.Skin(wall, 28);
        InMetal(0.9f).Rod(back - 0.085f, back + 0.010f, Tube, radius * 1.42f, 28, radius * 0.98f).Rod(back - 0.092f, back - 0.085f, Tube, radius * 1.50f, 28);
        InShadow().Rod(back - 0.0928f, back - 0.092f, Tube, radius * 1.30f, 24);
        InMetal(0.95f).Rod(front - 0.055f, front, Tube, radius + 0.006f, 28).Rod(front - 0.004f, front + 0.003f, Tube, radius + 0.009f, 28);
        InShadow().Rod(front + 0.003f, front + 0.0036f, Tube, radius * 0.92f, 24);
        // Bands with a clasp each, where tube and fittings are screwed together.
        foreach (var at in (ReadOnlySpan<float>)[back + 0.055f, -0.105f, 0.125f, front - 0.135f])
        {
            InMetal(1.05f).Rod(at, at + 0.017f, Tube, radius + 0.0035f, 28);
            Block(at + 0.001f, at + 0.016f, Tube + radius, Tube + radius + 0.010f, 0.020f, 0.002f);
            InSteel();
            _mesh.Cylinder(new Vector3(-0.013f, Tube + radius + 0.005f, at + 0.0085f), new Vector3(0.013f, Tube + radius + 0.005f, at + 0.0085f), 0.0026f, 8);
        }

        return Stencils(front, radius).Point("Socket_Muzzle", 0f, Tube, front + 0.01f);
    }

    /// <summary>What somebody reads who has to use it in a hurry: a yellow ring, an arrow to the front, and small print.</summary>
    private GunShaper Stencils(float front, float radius)
    {
        Painted(Color.Hex("#d8a62c"), 1f, Furniture, 1f).Rod(front - 0.086f, front - 0.072f, Tube, radius + 0.0006f, 28);
        Painted(Color.Hex("#b9b7a6"), 1f, Furniture, 1f);
        _mesh.EdgePaint = null;
        var left = -radius - 0.0002f;
        Side([new(0.245f, Tube - 0.004f), new(0.245f, Tube + 0.004f), new(0.285f, Tube + 0.004f), new(0.285f, Tube + 0.012f), new(0.305f, Tube), new(0.285f, Tube - 0.012f), new(0.285f, Tube - 0.004f)], 0.0022f, 0.0002f, left);
        for (var line = 0; line < 3; line++)
        {
            var at = 0.165f;
            foreach (var width in (ReadOnlySpan<float>)[0.010f, 0.006f, 0.012f, 0.004f, 0.009f])
            {
                if (line < 2 || width > 0.005f) Block(at, at + width, Tube + 0.010f - line * 0.009f, Tube + 0.0145f - line * 0.009f, 0.0020f, 0.0001f, left + (line == 1 ? 0f : 0.0016f));
                at += width + 0.003f;
            }
        }

        return this;
    }

    /// <summary>Below the tube: the housing of the trigger, a pad for the shoulder, and an upright grip for the left hand.</summary>
    public GunShaper ShoulderFittings(float pad, float grip)
    {
        InMetal().Side([new(-0.080f, -0.016f), new(-0.088f, 0.046f), new(0.112f, 0.046f), new(0.098f, 0.006f), new(0.078f, -0.016f)], 0.040f, 0.005f);
        InMetal(1.25f).Block(-0.050f, 0.060f, 0.008f, 0.030f, 0.043f, 0.002f);
        Pin(-0.066f, 0.012f, 0.046f).Pin(0.088f, 0.024f, 0.046f);
        // The hammer stands cocked behind the grip.
        InSteel().Side([new(-0.092f, 0.004f), new(-0.104f, 0.026f), new(-0.096f, 0.030f), new(-0.080f, 0.012f)], 0.012f, 0.002f);
        InFurniture(0.45f).Carved(
            (pad - 0.085f, Tube - 0.040f, Tube - 0.060f, 0.060f, 0.5f), (pad - 0.060f, Tube - 0.036f, Tube - 0.074f, 0.078f, 0.45f), (pad, Tube - 0.036f, Tube - 0.066f, 0.082f, 0.45f),
            (pad + 0.060f, Tube - 0.036f, Tube - 0.074f, 0.078f, 0.45f), (pad + 0.085f, Tube - 0.040f, Tube - 0.060f, 0.060f, 0.5f));
        InMetal().Block(grip - 0.030f, grip + 0.030f, 0.026f, 0.050f, 0.036f, 0.004f);
        InFurniture(0.5f).CarvedDown((0.030f, grip - 0.017f, grip + 0.019f, 0.030f), (0.006f, grip - 0.018f, grip + 0.018f, 0.031f), (-0.030f, grip - 0.017f, grip + 0.020f, 0.033f), (-0.070f, grip - 0.019f, grip + 0.020f, 0.034f), (-0.078f, grip - 0.016f, grip + 0.017f, 0.030f));
        InFurniture(0.35f);
        for (var y = 0.010f; y > -0.066f; y -= 0.0105f) Block(grip - 0.012f, grip + 0.013f, y - 0.0032f, y, 0.0345f, 0.0008f);
        return Point("Socket_GripL", 0f, -0.024f, grip).Point("Foregrip", 0f, -0.024f, grip);
    }

    /// <summary>A glass on the left, at the eye of whoever carries it, with a hood before and rubber behind.</summary>
    public GunShaper SideGlass(float z)
    {
        const float x = -0.078f, y = Tube + 0.030f;
        InMetal().Block(z - 0.018f, z + 0.022f, Tube + 0.006f, Tube + 0.034f, 0.040f, 0.004f, -0.052f);
        InMetal(0.9f).Rod(z - 0.055f, z + 0.060f, y, 0.0175f, 20, x: x).Rod(z + 0.060f, z + 0.085f, y, 0.0205f, 20, 0.0225f, x).Rod(z - 0.080f, z - 0.055f, y, 0.0205f, 20, 0.0175f, x);
        InShadow().Rod(z + 0.0850f, z + 0.0856f, y, 0.0195f, 18, x: x);
        Painted(Color.Hex("#2f6d74"), 1f, Furniture, 1f).Rod(z - 0.0806f, z - 0.0800f, y, 0.0150f, 18, x: x).Rod(z + 0.0852f, z + 0.0862f, y, 0.0170f, 18, x: x);
        InMetal(1.2f);
        _mesh.Cylinder(new Vector3(x, y + 0.015f, z + 0.004f), new Vector3(x, y + 0.029f, z + 0.004f), 0.0085f, 14).Cylinder(new Vector3(x - 0.015f, y, z + 0.004f), new Vector3(x - 0.027f, y, z + 0.004f), 0.0085f, 14);
        // Nobody lays anything else on top of it.
        return Point("SightRear", x, y, z - 0.080f).Point("SightFront", x, y, z + 0.085f);
    }

    /// <summary>What is fired: it sits in the collar with its head out, and is loaded from there.</summary>
    public GunShaper LoadedRocket(float front)
    {
        Piece("Mag", new Vector3(0f, Tube - 0.001f, front)).InMetal(1.1f).Rod(front - 0.100f, front + 0.012f, Tube, 0.0400f, 24);
        Painted(Color.Hex("#4f5b3c"), 1f, Furniture, 1.35f).Rod(front + 0.012f, front + 0.042f, Tube, 0.0400f, 24, 0.0490f).Rod(front + 0.042f, front + 0.150f, Tube, 0.0490f, 24);
        Painted(Color.Hex("#d8a62c"), 1f, Furniture, 1f).Rod(front + 0.120f, front + 0.132f, Tube, 0.0494f, 24);
        Painted(Color.Hex("#4f5b3c"), 1f, Furniture, 1.35f).Rod(front + 0.150f, front + 0.190f, Tube, 0.0490f, 24, 0.0400f).Rod(front + 0.190f, front + 0.232f, Tube, 0.0400f, 24, 0.0230f);
        InSteel().Rod(front + 0.232f, front + 0.252f, Tube, 0.0130f, 16, 0.0110f).Rod(front + 0.252f, front + 0.258f, Tube, 0.0110f, 16, 0.0050f);
        return Body();
    }
}
