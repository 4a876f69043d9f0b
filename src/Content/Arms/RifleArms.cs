namespace Quellor.Content;

/// <summary>What hands do with a gun that has a stock.</summary>
internal static class RifleArms
{
    /// <summary>While a magazine is changed: before the chest, muzzle up, the magazine's side to the eyes.</summary>
    private static readonly Vector3 Up = new(-0.035f, 0.020f, 0.050f), UpTurn = new(-15f, 9f, -32f);

    /// <summary>A gun that is filled from above leans over to the left, where the hand comes from.</summary>
    private static readonly Vector3 Low = new(0.020f, -0.030f, 0.100f), LowTurn = new(-12f, 16f, 58f);

    private static readonly Reach Pouch = new(On.Free, new Vector3(-0.20f, -0.44f, 0.30f), new Vector3(35f, 20f, 0f), Carries: 1f);

    public static IEnumerable<ArmKeys> All()
    {
        yield return new ArmKeys("idle_rifle", 1f, loop: true).At(0f, Reach.Grip);
        yield return new ArmKeys("sprint_rifle", 1f, loop: true).At(0f, Reach.Grip, new(0.020f, -0.075f, -0.020f), new(-10f, -44f, 20f));
        yield return Reload("reload_rifle", Up, UpTurn);
        yield return ReloadFromAbove();
        yield return Shells();
        yield return Pump();
        yield return Bolt();
        yield return Tube();
        yield return Rocket();
    }

    /// <summary>The magazine clicks in at 1.21 s. Whoever had rounds left is done at 1.3 s; the others still slap the catch of the bolt.</summary>
    private static ArmKeys Reload(string name, Vector3 up, Vector3 turn) => new ArmKeys(name, 1.95f)
        .At(0f, Reach.Grip)
        .At(0.16f, Reach.Magazine(-0.045f, -0.030f, 0.020f, closed: 0.15f), up * 0.7f, turn * 0.7f)
        .At(0.26f, Reach.Magazine(), up, turn)
        .At(0.30f, Reach.Magazine(), up + new Vector3(0f, 0.004f, 0f), turn + new Vector3(-1f, 0f, 1f))
        .At(0.38f, Reach.Magazine(-0.004f, -0.075f, 0.012f), up + new Vector3(0f, -0.008f, 0f), turn + new Vector3(2f, 0f, -3f))
        .At(0.56f, Pouch, up, turn)
        .At(0.68f, Pouch with { At = Pouch.At + new Vector3(0.01f, 0.01f, 0f) }, up + new Vector3(0f, 0.003f, 0f), turn + new Vector3(-1f, 1f, 2f))
        .At(0.98f, Reach.Magazine(-0.010f, -0.105f, 0.006f), up, turn)
        .At(1.10f, Reach.Magazine(0f, -0.050f, 0.002f), up + new Vector3(0f, -0.003f, 0f), turn)
        .At(1.21f, Reach.Magazine(), up + new Vector3(0f, 0.016f, 0f), turn + new Vector3(-3f, 0f, 2f))
        .At(1.30f, Reach.Magazine(-0.002f, -0.004f), up, turn)
        .At(1.46f, new Reach(On.Bolt, new Vector3(-0.035f, 0.004f, -0.010f), new Vector3(0f, 14f, 0f), 0.25f), up * 0.85f, turn * 0.8f)
        .At(1.56f, new Reach(On.Bolt, default, new Vector3(0f, 14f, 0f), 0.25f), up * 0.75f + new Vector3(0.008f, 0f, 0f), turn * 0.7f + new Vector3(0f, 2f, 4f))
        .At(1.64f, new Reach(On.Bolt, new Vector3(-0.030f, -0.010f, 0.010f), new Vector3(0f, 14f, 0f), 0.35f), up * 0.6f, turn * 0.55f)
        .At(1.95f, Reach.Grip)
        .Event(0.28f, "mag_grab").Event(0.40f, "mag_drop").Event(0.60f, "mag_new").Event(1.21f, "mag_attach").Event(1.56f, "charge_grab").Event(1.66f, "charge_release");

    /// <summary>The tube comes back and its mouth up to the eyes; the next rocket goes in from the front, and clicks at 1.61 s.</summary>
    private static ArmKeys Rocket()
    {
        var (back, turn) = (new Vector3(-0.030f, 0.010f, -0.170f), new Vector3(-20f, -13f, 10f));
        var pouch = Pouch with { At = new Vector3(-0.24f, -0.46f, 0.24f) };
        return new ArmKeys("reload_rocket", 2.6f)
            .At(0f, Reach.Grip)
            .At(0.35f, Reach.Grip, back * 0.5f, turn * 0.5f)
            .At(0.61f, pouch, back, turn)
            .At(0.78f, pouch, back + new Vector3(0f, 0.004f, 0f), turn + new Vector3(-1f, 0f, 1f))
            .At(1.22f, Reach.Magazine(-0.040f, -0.020f, 0.190f), back, turn)
            .At(1.38f, Reach.Magazine(0f, 0f, 0.120f), back, turn)
            .At(1.61f, Reach.Magazine(), back + new Vector3(0f, 0f, -0.012f), turn + new Vector3(-2f, 0f, 0f))
            .At(1.73f, Reach.Magazine(), back, turn + new Vector3(0f, 0f, -6f))
            .At(2.20f, Reach.Grip, back * 0.4f, turn * 0.4f)
            .At(2.6f, Reach.Grip)
            .Event(0.69f, "mag_gone").Event(0.71f, "mag_new").Event(1.61f, "mag_attach");
    }

    /// <summary>Lifted off and carried around the gun's left side.</summary>
    private static ArmKeys ReloadFromAbove() => new ArmKeys("reload_top", 1.95f)
        .At(0f, Reach.Grip)
        .At(0.18f, Reach.Magazine(-0.06f, 0.05f, 0f, closed: 0.15f), Low, LowTurn)
        .At(0.27f, Reach.Magazine(), Low, LowTurn)
        .At(0.38f, Reach.Magazine(-0.02f, 0.050f, 0f), Low + new Vector3(0f, -0.006f, 0f), LowTurn)
        .At(0.48f, Reach.Magazine(-0.16f, 0.020f, 0f), Low, LowTurn)
        .At(0.62f, Pouch, Low, LowTurn)
        .At(0.70f, Pouch, Low, LowTurn)
        .At(0.90f, Reach.Magazine(-0.16f, 0.030f, 0f), Low, LowTurn)
        .At(1.06f, Reach.Magazine(-0.01f, 0.045f, 0f), Low, LowTurn)
        .At(1.21f, Reach.Magazine(), Low + new Vector3(0f, -0.014f, 0f), LowTurn + new Vector3(3f, 0f, 0f))
        .At(1.30f, Reach.Magazine(0f, 0.004f, 0f), Low, LowTurn)
        .At(1.46f, Reach.Magazine(-0.08f, 0.010f, 0.020f, closed: 0.6f), Low * 0.7f, LowTurn * 0.7f)
        .At(1.95f, Reach.Grip)
        .Event(0.28f, "mag_grab").Event(0.66f, "mag_gone").Event(0.68f, "mag_new").Event(1.21f, "mag_attach");

    /// <summary>Once for every shell: from the gun's belly to the pouch and back.</summary>
    private static ArmKeys Shells()
    {
        var (up, turn) = (new Vector3(-0.030f, 0.010f, 0.040f), new Vector3(-12f, 8f, -38f));
        var low = new Reach(On.Free, new Vector3(-0.14f, -0.40f, 0.34f), new Vector3(-30f, 25f, 30f));
        return new ArmKeys("reload_shells", 1f)
            .At(0f, new Reach(On.Port, new Vector3(0f, -0.020f, 0.020f), new Vector3(-30f, 0f, 60f), 0.8f), up, turn)
            .At(0.14f, new Reach(On.Port, new Vector3(-0.03f, -0.080f, -0.020f), new Vector3(-30f, 0f, 60f), 0.5f), up, turn)
            .At(0.40f, low, up, turn)
            .At(0.48f, low, up, turn)
            .At(0.78f, new Reach(On.Port, new Vector3(-0.01f, -0.065f, -0.035f), new Vector3(-30f, 0f, 60f), 0.9f), up, turn)
            .At(0.90f, new Reach(On.Port, new Vector3(0f, -0.030f, -0.010f), new Vector3(-30f, 0f, 60f), 0.9f), up + new Vector3(0f, 0.003f, 0f), turn)
            .At(1f, new Reach(On.Port, new Vector3(0f, -0.020f, 0.020f), new Vector3(-30f, 0f, 60f), 0.8f), up + new Vector3(0f, 0.008f, 0.006f), turn + new Vector3(-2f, 0f, 1f))
            .Event(0.44f, "round_show").Event(0.97f, "round_insert");
    }

    /// <summary>After a shot the fore-end is pulled and pushed, and the whole gun feels it.</summary>
    private static ArmKeys Pump() => new ArmKeys("fire_pump", 0.75f)
        .At(0f, Reach.Grip)
        .At(0.20f, Reach.Grip)
        .At(0.36f, Reach.Grip, new(-0.004f, -0.012f, -0.014f), new(-5f, 2f, -7f))
        .At(0.42f, Reach.Grip, new(-0.004f, -0.012f, -0.010f), new(-5f, 2f, -7f))
        .At(0.54f, Reach.Grip, new(0f, 0.004f, 0.012f), new(1.5f, 0f, 2f))
        .At(0.75f, Reach.Grip)
        .Event(0.36f, "bolt_back").Event(0.42f, "bolt_forward");

    /// <summary>The right hand lifts the handle, pulls, pushes and lays it down again. The gun goes low enough for the eyes to see past the hand.</summary>
    private static ArmKeys Bolt()
    {
        var (low, turn) = (new Vector3(-0.055f, -0.048f, 0.090f), new Vector3(-3f, 3f, 8f));
        var knob = new Reach(On.Bolt);
        return new ArmKeys("fire_bolt", 1.06f)
            .At(0f, Reach.Grip)
            .At(0.16f, Reach.Grip)
            .At(0.32f, Reach.Grip, low, turn, knob)
            .At(0.42f, Reach.Grip, low + new Vector3(0f, 0.004f, 0f), turn + new Vector3(0f, 0f, -5f), knob)
            .At(0.56f, Reach.Grip, low + new Vector3(0f, 0f, -0.014f), turn + new Vector3(-3f, 0f, -4f), knob)
            .At(0.72f, Reach.Grip, low + new Vector3(0f, 0f, 0.010f), turn + new Vector3(1f, 0f, -3f), knob)
            .At(0.84f, Reach.Grip, low, turn + new Vector3(0f, 0f, 4f), knob)
            .At(1.06f, Reach.Grip)
            .Event(0.32f, "bolt_up").Event(0.56f, "bolt_back").Event(0.58f, "bolt_forward").Event(0.84f, "bolt_down");
    }

    /// <summary>What hangs under the barrel is loaded from behind.</summary>
    private static ArmKeys Tube() => new ArmKeys("reload_ugl_rifle", 2f)
        .At(0f, Reach.Grip)
        .At(0.24f, new Reach(On.Breech, default, default, 0.4f), Up, UpTurn)
        .At(0.56f, Pouch with { Carries = 0f }, Up, UpTurn)
        .At(0.72f, Pouch with { Carries = 0f }, Up, UpTurn)
        .At(1.02f, new Reach(On.Breech, new Vector3(-0.01f, -0.05f, -0.05f), default, 0.9f), Up, UpTurn)
        .At(1.20f, new Reach(On.Breech, default, default, 0.9f), Up + new Vector3(0f, 0.008f, 0.008f), UpTurn)
        .At(1.42f, new Reach(On.Breech, new Vector3(-0.02f, -0.03f, 0f), default, 0.3f), Up, UpTurn)
        .At(2f, Reach.Grip)
        .Event(0.64f, "round_show").Event(1.20f, "round_insert");
}
