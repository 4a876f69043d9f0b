namespace Quellor.Content;

/// <summary>What bosses hold up, throw and swing. Larger than life, as one must know it from the other end of a street.</summary>
internal static class BossArms
{
    private static readonly Color Putty = Color.Hex("#77804e"), Tape = Color.Hex("#ff6b10"), Black = Color.Hex("#1c1e20"), Steel = Color.Hex("#8d9297");
    private static readonly Color Glass = Color.Hex("#4c7a3a"), Rag = Color.Hex("#d9cda9"), Grip = Color.Hex("#3a2a1d"), Band = Color.Hex("#a3231c"), Signal = Color.Hex("#ffb01f");

    private static readonly string[] Names = ["BossCharge", "BossChargeInHand", "BossRemote", "BossBottle", "BossFlag", "BossKukri", "KickedDoor", "JammerRemote"];

    private static readonly Material Lamp = new("Boss_Lamp") { Color = new Color(1f, 0.12f, 0.06f), Glow = new Color(9f, 0.7f, 0.35f) };

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("BossCharge", () => Charge(1f), new Vector3(0.055f, 0.088f, 0.045f));
        Define("BossChargeInHand", () => Charge(1.4f), new Vector3(0.077f, 0.123f, 0.063f));
        Define("BossRemote", Remote, new Vector3(0f, 0.21f, 0f));
        Define("BossBottle", Bottle);
        Define("BossFlag", Flag);
        BodyModels.MakeForMatch(Names);
        Define("KickedDoor", Door);
        Define("JammerRemote", Dial, new Vector3(0.028f, 0.125f, 0.034f));
        Define("BossKukri", () => Blade(0.50f, 0.072f, 0.22f));
    }

    /// <param name="lamp">Where a red light shines.</param>
    private static void Define(string name, Func<MeshBuilder> shape, Vector3? lamp = null)
    {
        Mesh? mesh = null, bulb = null;
        Templates.Define(name, thing =>
        {
            if (!mesh.Exists()) mesh = shape().Occlude(0.04f, 0.4f).Build(name);
            thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Polymer));
            if (lamp is not { } at) return;
            if (!bulb.Exists()) bulb = new MeshBuilder().Sphere(Vector3.Zero, 0.022f, 10).Build("Boss lamp");
            var light = new SceneObject("Lamp", thing.Transform);
            light.Transform.LocalPosition = at;
            light.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material, renderer.Shadows) = (bulb, Lamp, ShadowMode.Off));
        });
    }

    /// <summary>A brick of putty in orange tape, with a receiver on it. It lies on its back, 28 cm long.</summary>
    private static MeshBuilder Charge(float size)
    {
        var made = new MeshBuilder().Push(Vector3.Zero, scale: new Vector3(size));
        made.Painted(Putty, Putty.Times(1.25f));
        foreach (var side in (ReadOnlySpan<float>)[-0.043f, 0.043f]) made.BevelBox(new Vector3(side, 0.034f, 0f), new Vector3(0.084f, 0.066f, 0.280f), 0.010f);
        made.Painted(Tape, Tape.Times(1.2f));
        foreach (var along in (ReadOnlySpan<float>)[-0.085f, 0.085f]) made.BevelBox(new Vector3(0f, 0.034f, along), new Vector3(0.180f, 0.073f, 0.044f), 0.010f);
        made.Painted(Black, Black.Times(2f)).BevelBox(new Vector3(0f, 0.078f, 0f), new Vector3(0.130f, 0.030f, 0.110f), 0.006f);
        made.Cylinder(new Vector3(-0.050f, 0.08f, -0.04f), new Vector3(-0.075f, 0.20f, -0.06f), 0.004f, 6);
        made.Painted(Band).Tube([new(0.03f, 0.088f, -0.045f), new(0.04f, 0.110f, -0.085f), new(0.05f, 0.080f, -0.125f), new(0.05f, 0.055f, -0.130f)], 0.005f, 6);
        return made.Pop();
    }

    /// <summary>A stick with a key on top, held like a torch.</summary>
    private static MeshBuilder Remote()
    {
        var made = new MeshBuilder().Painted(Black, Black.Times(2f)).Cylinder(new Vector3(0f, -0.10f, 0f), new Vector3(0f, 0.10f, 0f), 0.024f, 12);
        made.Painted(Tape, Tape.Times(1.2f)).BevelBox(new Vector3(0f, 0.135f, 0f), new Vector3(0.084f, 0.080f, 0.060f), 0.010f);
        made.Painted(Steel, Steel.Times(1.3f)).Cylinder(new Vector3(0f, 0.175f, 0f), new Vector3(0f, 0.195f, 0f), 0.016f, 12);
        return made.Cylinder(new Vector3(0.028f, 0.17f, 0f), new Vector3(0.036f, 0.33f, -0.02f), 0.004f, 6, 0.002f);
    }

    /// <summary>A handset with a dial and two aerials.</summary>
    private static MeshBuilder Dial()
    {
        var made = new MeshBuilder().Painted(Black, Black.Times(2f)).BevelBox(new Vector3(0f, 0.03f, 0f), new Vector3(0.095f, 0.225f, 0.055f), 0.012f);
        made.Painted(Tape, Tape.Times(1.2f)).BevelBox(new Vector3(0f, 0.145f, 0f), new Vector3(0.100f, 0.020f, 0.060f), 0.004f);
        made.Painted(Steel, Steel.Times(1.4f)).Cylinder(new Vector3(0f, 0.045f, 0.026f), new Vector3(0f, 0.045f, 0.042f), 0.032f, 14);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) made.Cylinder(new Vector3(0.034f * side, 0.15f, 0f), new Vector3(0.085f * side, 0.36f, 0f), 0.006f, 6);
        return made;
    }

    /// <summary>A bottle whose neck is stuffed with a rag.</summary>
    private static MeshBuilder Bottle()
    {
        var made = new MeshBuilder().Painted(Glass, Glass.Times(1.6f));
        made.Lathe([new(0f, -0.13f), new(0.044f, -0.13f), new(0.050f, -0.12f), new(0.050f, 0.02f), new(0.044f, 0.05f), new(0.022f, 0.09f), new(0.018f, 0.14f), new(0.022f, 0.145f), new(0f, 0.145f)], 16);
        made.Painted(Rag, Rag.Times(1.1f)).Cylinder(new Vector3(0f, 0.13f, 0f), new Vector3(0.012f, 0.20f, 0.01f), 0.019f, 8, 0.028f);
        return made.Painted(Band).Cylinder(new Vector3(0f, -0.075f, 0f), new Vector3(0f, -0.015f, 0f), 0.0515f, 16);
    }

    /// <summary>What tells dogs from afar where to go.</summary>
    private static MeshBuilder Flag()
    {
        var made = new MeshBuilder().Painted(Grip, Grip.Times(1.5f)).Cylinder(new Vector3(0f, -0.12f, 0f), new Vector3(0f, 0.78f, 0f), 0.013f, 8);
        made.Painted(Signal).Push(new Vector3(0f, 0.56f, 0.004f), Look.Yaw(90f)).Extrude([new(0f, 0.20f), new(0.62f, 0.02f), new(0f, -0.18f)], 0.012f).Pop();
        return made.Push(new Vector3(0f, 0.56f, 0f)).Extrude([new(0f, 0.20f), new(-0.62f, 0.02f), new(0f, -0.18f)], 0.012f).Pop();
    }

    /// <summary>A steel door a metre wide, with what is left of its hinges. Its middle is its origin.</summary>
    private static MeshBuilder Door()
    {
        var paint = Color.Hex("#6d7f7a");
        var made = new MeshBuilder().Painted(paint, paint.Times(1.5f)).BevelBox(default, new Vector3(1f, 2.05f, 0.045f), 0.008f);
        foreach (var face in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.Painted(paint.Times(0.8f), paint.Times(1.5f));
            foreach (var height in (ReadOnlySpan<float>)[0.48f, -0.48f]) made.BevelBox(new Vector3(0f, height, 0.024f * face), new Vector3(0.74f, 0.80f, 0.012f), 0.005f);
            made.Painted(Steel, Steel.Times(1.4f)).BevelBox(new Vector3(0.42f, -0.02f, 0.040f * face), new Vector3(0.12f, 0.03f, 0.05f), 0.006f).BevelBox(new Vector3(0f, -0.94f, 0.028f * face), new Vector3(0.96f, 0.14f, 0.008f), 0.002f);
        }

        foreach (var height in (ReadOnlySpan<float>)[0.80f, 0f, -0.80f]) made.BevelBox(new Vector3(-0.52f, height, 0f), new Vector3(0.07f, 0.12f, 0.03f), 0.004f);
        return made;
    }

    /// <summary>A broad blade that is held by its lower end and points up.</summary>
    /// <param name="bend">Share of its length by which it bends forward.</param>
    private static MeshBuilder Blade(float length, float width, float bend)
    {
        var made = new MeshBuilder().Painted(Grip, Grip.Times(1.5f)).BevelBox(new Vector3(0f, -0.01f, 0f), new Vector3(0.026f, 0.14f, 0.036f), 0.008f);
        made.Painted(Band).BevelBox(new Vector3(0f, 0.055f, 0f), new Vector3(0.032f, 0.020f, 0.050f), 0.004f);
        Span<Vector2> outline = stackalloc Vector2[14];
        for (var i = 0; i < 7; i++)
        {
            var part = i / 6f;
            var (along, aside) = (0.06f + part * length, bend * length * part * part);
            var broad = width * (0.55f + 0.75f * part) * (i == 6 ? 0.25f : 1f);
            (outline[i], outline[13 - i]) = (new Vector2(aside - 0.4f * broad, along), new Vector2(aside + 0.6f * broad, along - (i == 6 ? 0.05f * length : 0f)));
        }

        made.Painted(Steel.Times(0.8f), Steel.Times(1.7f)).Push(new Vector3(0.004f, 0f, 0f), Look.Yaw(-90f)).Extrude(outline, 0.008f, 0.003f).Pop();
        return made;
    }
}
