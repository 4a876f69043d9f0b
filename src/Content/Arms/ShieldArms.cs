namespace Quellor.Content;

/// <summary>What hands do with a shield on the left arm and a gun in the right hand.</summary>
internal static class ShieldArms
{
    /// <summary>The bar behind the shield: out of the way, before the body, and where it comes from.</summary>
    private static readonly Reach
        Beside = Bar(new(-0.47f, -0.86f, 0.50f), new(-2f, 30f, 9f)),
        Before = Bar(new(-0.155f, -0.81f, 0.52f), new(-4f, 10f, 3f)),
        Below = Bar(new(-0.55f, -1.50f, 0.30f), new(10f, 40f, 20f));

    private static readonly Vector3 Low = new(-0.010f, -0.290f, -0.040f), LowTurn = new(28f, -10f, 14f);

    /// <summary>Where the gun meets its next magazine.</summary>
    private static readonly Vector3 Rim = new(-0.150f, -0.060f, -0.020f), RimTurn = new(-26f, -18f, -20f);

    public static IEnumerable<ArmKeys> All()
    {
        yield return new ArmKeys("idle_shieldgun", 1f, loop: true).At(0f, Beside, new(0.012f, 0f, 0f));
        yield return new ArmKeys("guard_shieldgun", 1f, loop: true).At(0f, Before, new(0.045f, 0.012f, 0.030f), new(0f, 0f, -6f));
        yield return new ArmKeys("sprint_shieldgun", 1f, loop: true).At(0f, Bar(new(-0.50f, -0.95f, 0.46f), new(6f, 44f, 16f)), new(-0.015f, -0.010f, -0.030f), new(-20f, -14f, 12f));
        yield return new ArmKeys("arm_shieldgun", 0.42f).At(0f, Below).At(0.12f, Below).At(0.34f, Beside with { At = Beside.At + new Vector3(0.02f, 0.05f, 0f) }).At(0.42f, Beside).Event(0.11f, "shield_show");
        yield return new ArmKeys("sling_shieldgun", 0.30f).At(0f, Beside).At(0.08f, Beside with { At = Beside.At + new Vector3(0.02f, 0.04f, 0f) }).At(0.30f, Below);
        yield return new ArmKeys("swap_out_shieldgun", 0.5f).At(0f, Beside).At(0.5f, Beside, Low, LowTurn).Event(0.49f, "swap_done");
        yield return new ArmKeys("swap_in_shieldgun", 0.5f).At(0f, Beside, Low, LowTurn).At(0.34f, Beside, new(0.008f, 0.009f, 0.008f), new(-3.5f, 1f, -4f)).At(0.5f, Beside, new(0.012f, 0f, 0f));
        yield return Bash();
        yield return Throw();
        yield return Reload();
    }

    private static Reach Bar(Vector3 at, Vector3 turn) => new(On.Free, at, turn);

    /// <summary>The whole slab is thrown forward, with the shoulder behind it.</summary>
    private static ArmKeys Bash() => new ArmKeys("melee_shieldgun", 0.60f)
        .At(0f, Beside)
        .At(0.10f, Bar(new(-0.22f, -0.70f, 0.40f), new(4f, 20f, 6f)), new(0.05f, -0.04f, -0.06f), new(6f, 6f, 10f))
        .At(0.20f, Bar(new(-0.08f, -0.52f, 0.86f), new(-16f, 2f, 2f)), new(0.07f, -0.05f, -0.08f), new(8f, 8f, 12f))
        .At(0.28f, Bar(new(-0.08f, -0.54f, 0.82f), new(-12f, 4f, 2f)), new(0.07f, -0.05f, -0.08f), new(8f, 8f, 12f))
        .At(0.60f, Beside, new(0.012f, 0f, 0f));

    /// <summary>The gun goes to the belt, and the right hand throws past the shield. The moments are those of a throw with the left.</summary>
    private static ArmKeys Throw()
    {
        var held = new Reach(On.Free, new(0.200f, -0.125f, 0.46f), new(-12f, -26f, -10f));
        return new ArmKeys("grenade_throw_shieldgun", 1.05f)
            .At(0f, Beside)
            .At(0.12f, Beside, Low, LowTurn, held with { At = new(0.20f, -0.40f, 0.34f) })
            .At(0.28f, Beside, Low, LowTurn, held)
            .At(0.32f, Beside, Low, LowTurn, held)
            .At(0.41f, Beside, Low, LowTurn, new Reach(On.Free, new(0.280f, 0.000f, 0.300f), new(-55f, -20f, -10f)))
            .At(0.50f, Beside, Low, LowTurn, new Reach(On.Free, new(0.080f, 0.060f, 0.640f), new(-10f, -10f, 0f), 0.7f))
            .At(0.60f, Beside, Low, LowTurn, new Reach(On.Free, new(-0.020f, -0.130f, 0.600f), new(50f, -20f, 20f), 0.1f))
            .At(0.78f, Beside, Low, LowTurn, new Reach(On.Free, new(0.100f, -0.340f, 0.440f), new(40f, -20f, 10f), 0.3f))
            .At(1.05f, Beside, new(0.012f, 0f, 0f))
            .Event(0.13f, "grenade_show").Event(0.50f, "grenade_release");
    }

    /// <summary>One hand alone: the magazine falls, and the gun finds the next one behind the rim of the shield.</summary>
    private static ArmKeys Reload() => new ArmKeys("reload_shieldgun", 1.125f)
        .At(0f, Beside)
        .At(0.12f, Beside, new(-0.020f, 0.030f, 0f), new(-20f, 6f, -24f))
        .At(0.18f, Beside, new(-0.020f, 0.034f, 0f), new(-22f, 6f, -28f))
        .At(0.36f, Beside, Rim, RimTurn)
        .At(0.50f, Beside, Rim + new Vector3(0f, 0.02f, 0f), RimTurn)
        .At(0.54f, Beside, Rim + new Vector3(0f, -0.015f, 0f), RimTurn)
        .At(0.74f, Beside, new(0.012f, 0.004f, 0f), new(-3f, 0f, 0f))
        .At(0.90f, Beside, new(-0.030f, 0.010f, -0.020f), new(-8f, -12f, 20f))
        .At(0.98f, Beside, new(-0.030f, 0.010f, 0.010f), new(-6f, -12f, 20f))
        .At(1.125f, Beside, new(0.012f, 0f, 0f))
        .Event(0.16f, "mag_drop").Event(0.34f, "mag_gone").Event(0.54f, "mag_attach").Event(0.90f, "charge_grab").Event(0.98f, "charge_release");
}
