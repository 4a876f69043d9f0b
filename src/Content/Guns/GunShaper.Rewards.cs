namespace Quellor.Content;

/// <summary>Pieces that only the guns have which maps pay: bows, shell drums, launch tubes.</summary>
internal sealed partial class GunShaper
{
    /// <summary>Two limbs with their wheels, the string drawn back over the bolt.</summary>
    /// <param name="z">Where the limbs sit.</param>
    /// <param name="drawn">Where the string is held.</param>
    public GunShaper Limbs(float z, float drawn, float reach)
    {
        const float y = Bore - 0.004f;
        InMetal().Block(z - 0.030f, z + 0.022f, y - 0.016f, y + 0.012f, 0.060f, 0.006f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Vector3 tip = new(side * reach, y, z - reach * 0.42f);
            InFurniture(1.1f);
            foreach (var up in (ReadOnlySpan<float>)[-0.007f, 0.007f]) _mesh.Tube([new(side * 0.026f, y + up, z + 0.004f), new(side * reach * 0.42f, y + up, z + 0.012f), new(side * reach * 0.78f, y + up, z - reach * 0.14f), tip with { Y = y + up }], 0.0055f, 6);
            InSteel()._mesh.Cylinder(tip - Vector3.UnitY * 0.006f, tip + Vector3.UnitY * 0.006f, 0.017f, 14);
            InShadow()._mesh.Cylinder(tip - Vector3.UnitY * 0.0066f, tip + Vector3.UnitY * 0.0066f, 0.007f, 10);
            Painted(Color.Hex("#d8d2c2"), 1f, Furniture, 1f)._mesh.Cylinder(tip + new Vector3(side * -0.010f, 0f, -0.013f), new Vector3(side * 0.004f, y, drawn), 0.0014f, 5);
        }

        return this;
    }

    /// <summary>An upright grip on an arm to the left, for guns that are swung from the hip.</summary>
    public GunShaper SideGrip(float z, float aside)
    {
        Vector3 top = new(-aside, Bore + 0.046f, z), foot = top with { Y = Bore - 0.062f };
        InMetal()._mesh.Tube([new(-0.03f, Bore + 0.03f, z), top with { Y = Bore + 0.050f }, top], 0.0065f, 8);
        _mesh.Tube([new(-0.03f, Bore - 0.04f, z), foot with { Y = Bore - 0.064f }, foot], 0.0065f, 8);
        InFurniture()._mesh.Cylinder(foot, top, 0.0145f, 14);
        return Point("Socket_GripL", -aside, Bore - 0.008f, z).Point("Foregrip", -aside, Bore, z);
    }

    /// <summary>Copper rings that a charge runs along.</summary>
    public GunShaper Coils(float from, float to, int count, float radius)
    {
        for (var i = 0; i < count; i++)
        {
            var z = Maths.Lerp(from, to, i / (count - 1f));
            Painted(Color.Hex("#b8703a"), 0.4f, Furniture, 1f).Rod(z, z + 0.018f, Bore, radius - 0.010f * i / count, 18);
        }

        return this;
    }

    /// <summary>A bolt on its rail. It is the magazine: gone once it is shot.</summary>
    public GunShaper Bolt(float back, float front)
    {
        const float y = Bore - 0.001f;
        Piece("Mag", new Vector3(0f, y, back)).InMetal(0.7f).Rod(back, front - 0.030f, y, 0.0032f, 8);
        InSteel().Rod(front - 0.030f, front, y, 0.0058f, 6, 0.0006f);
        for (var i = 0; i < 3; i++) Painted(Color.Hex("#d88a2c"), 1f, Furniture, 1.2f)._mesh.Push(new Vector3(0f, y, back + 0.030f), Look.Euler(0f, 0f, i * 120f)).BevelBox(new Vector3(0f, 0.008f, 0f), new Vector3(0.001f, 0.012f, 0.046f), 0.0002f).Pop();
        return Body();
    }

    /// <summary>A drum of wide chambers that turns from shell to shell, in its frame.</summary>
    public GunShaper ShellDrum(float back, float front, float radius, int chambers)
    {
        const float y = Bore - 0.012f;
        var middle = new Vector3(0f, y, (back + front) * 0.5f);
        Piece("Cylinder", middle).InMetal(1.1f).Rod(back, front, y, radius, 24);
        for (var i = 0; i < chambers; i++)
        {
            var at = Look.Euler(0f, 0f, i * 360f / chambers).Up() * (radius * 0.62f) + new Vector3(0f, y, 0f);
            InShadow()._mesh.Cylinder(at with { Z = front }, at with { Z = front + 0.0006f }, radius * 0.30f, 12);
            Painted(Color.Hex("#b9862e"), 1f, Furniture, 1.2f)._mesh.Cylinder(at with { Z = front - 0.020f }, at with { Z = front + 0.0012f }, radius * 0.26f, 12).Cylinder(at with { Z = back - 0.0012f }, at with { Z = back + 0.002f }, radius * 0.27f, 12);
            InMetal(0.7f)._mesh.Push(new Vector3(0f, y, (back + front) * 0.5f), Look.Euler(0f, 0f, (i + 0.5f) * 360f / chambers)).BevelBox(new Vector3(0f, radius, 0f), new Vector3(radius * 0.34f, 0.004f, (front - back) * 0.7f), 0.001f).Pop();
        }

        return Body().InMetal().Block(back - 0.016f, back - 0.002f, y - radius * 0.9f, y + radius * 1.05f, radius * 1.5f, 0.004f).Block(front + 0.002f, front + 0.014f, y - radius * 0.9f, y + radius * 1.05f, radius * 1.5f, 0.004f)
            .Block(back - 0.016f, front + 0.014f, y + radius + 0.003f, y + radius + 0.015f, 0.022f, 0.003f).Block(back - 0.016f, front + 0.014f, y - radius - 0.012f, y - radius - 0.003f, 0.018f, 0.003f);
    }

    /// <summary>A tube that one aims over the shoulder, flared behind, with the tip of its rocket in front.</summary>
    public GunShaper ShoulderTube(float back, float front, float radius)
    {
        const float y = Bore + 0.012f;
        InFurniture();
        _mesh.Loft([(new(0f, y, back), radius * 1.32f), (new(0f, y, back + 0.05f), radius * 1.05f), (new(0f, y, back + 0.07f), radius), (new(0f, y, front - 0.03f), radius), (new(0f, y, front - 0.02f), radius * 1.1f), (new(0f, y, front), radius * 1.1f)], 20);
        InMetal(1.2f);
        foreach (var part in (ReadOnlySpan<float>)[0.22f, 0.48f, 0.8f]) Rod(Maths.Lerp(back, front, part), Maths.Lerp(back, front, part) + 0.014f, y, radius + 0.004f, 20);
        InShadow().Rod(back - 0.0008f, back, y, radius * 1.1f, 18).Rod(front, front + 0.0008f, y, radius * 0.94f, 18);
        Piece("Mag", new Vector3(0f, y, front)).Painted(Color.Hex("#7d8a5a"), 1f, Furniture, 1.3f)._mesh.Loft([(new(0f, y, front - 0.02f), radius * 0.8f), (new(0f, y, front + 0.02f), radius * 0.74f), (new(0f, y, front + 0.062f), radius * 0.4f), (new(0f, y, front + 0.078f), radius * 0.12f)], 16);
        return Body().Point("Socket_Muzzle", 0f, y, front + 0.01f);
    }
}
