namespace Quellor.Content;

/// <summary>What hands do with a gun that they hold together.</summary>
internal static class PistolArms
{
    private static readonly Vector3 Up = new(-0.030f, 0.026f, 0.010f), UpTurn = new(-16f, 10f, -20f);

    private static readonly Reach Pouch = new(On.Free, new Vector3(-0.16f, -0.40f, 0.28f), new Vector3(10f, 20f, 0f), Carries: 1f);

    public static IEnumerable<ArmKeys> All()
    {
        yield return new ArmKeys("idle_pistol", 1f, loop: true).At(0f, Reach.Grip);
        yield return new ArmKeys("sprint_pistol", 1f, loop: true).At(0f, Reach.Grip, new(-0.015f, -0.010f, -0.030f), new(-20f, -14f, 12f));
        yield return Reload();
        yield return Revolver();
    }

    /// <summary>The magazine clicks in at 0.7 s; an empty pistol's slide falls shut at 1.05 s, by the thumb.</summary>
    private static ArmKeys Reload() => new ArmKeys("reload_pistol", 1.125f)
        .At(0f, Reach.Grip)
        .At(0.10f, Reach.Magazine(-0.020f, -0.040f, 0f, closed: 0.3f), Up * 0.8f, UpTurn * 0.8f)
        .At(0.16f, Reach.Magazine(closed: 0.8f), Up, UpTurn)
        .At(0.24f, Reach.Magazine(-0.010f, -0.100f, -0.020f), Up + new Vector3(0f, 0.004f, 0f), UpTurn)
        .At(0.36f, Pouch, Up, UpTurn)
        .At(0.42f, Pouch, Up, UpTurn)
        .At(0.58f, Reach.Magazine(-0.006f, -0.105f, -0.024f), Up, UpTurn)
        .At(0.70f, Reach.Magazine(), Up + new Vector3(0f, 0.014f, 0f), UpTurn + new Vector3(-4f, 0f, 2f))
        .At(0.76f, Reach.Magazine(0f, -0.004f, 0f), Up, UpTurn)
        .At(0.94f, Reach.Grip, Up * 0.4f, UpTurn * 0.4f)
        .At(1.05f, Reach.Grip, Up * 0.2f, UpTurn * 0.2f + new Vector3(2f, 0f, 0f))
        .At(1.125f, Reach.Grip)
        .Event(0.12f, "mag_drop").Event(0.17f, "mag_grab").Event(0.38f, "mag_gone").Event(0.40f, "mag_new").Event(0.70f, "mag_attach").Event(1.04f, "charge_grab").Event(1.05f, "charge_release");

    /// <summary>Muzzle up, and the cases fall out; muzzle down, and the loader brings the next ones.</summary>
    private static ArmKeys Revolver()
    {
        var (up, upTurn) = (new Vector3(-0.040f, 0.030f, 0f), new Vector3(-38f, 14f, -16f));
        var (down, downTurn) = (new Vector3(-0.045f, -0.030f, 0.050f), new Vector3(14f, 14f, -14f));
        var pouch = Pouch with { Carries = 0f };
        var behind = new Vector3(0f, 20f, 0f);
        return new ArmKeys("reload_revolver", 2f)
            .At(0f, Reach.Grip)
            .At(0.16f, new Reach(On.Drum, new Vector3(-0.010f, -0.010f, 0.030f), default, 0.5f), up * 0.5f, upTurn * 0.5f)
            .At(0.40f, new Reach(On.Drum, new Vector3(-0.012f, -0.010f, 0.085f), default, 0.5f), up, upTurn)
            .At(0.52f, new Reach(On.Drum, new Vector3(-0.012f, -0.010f, 0.070f), default, 0.5f), up + new Vector3(0f, -0.008f, 0f), upTurn + new Vector3(-4f, 0f, 0f))
            .At(0.62f, new Reach(On.Drum, new Vector3(-0.030f, -0.030f, 0.060f), default, 0.4f), up, upTurn)
            .At(0.82f, pouch, down * 0.6f, downTurn * 0.4f)
            .At(0.90f, pouch, down, downTurn)
            .At(1.08f, new Reach(On.Drum, new Vector3(-0.010f, 0f, -0.050f), behind), down, downTurn)
            .At(1.22f, new Reach(On.Drum, default, behind), down + new Vector3(0f, 0f, 0.006f), downTurn + new Vector3(2f, 0f, 0f))
            .At(1.34f, new Reach(On.Drum, new Vector3(-0.010f, -0.010f, -0.030f), behind, 0.5f), down, downTurn)
            .At(1.54f, new Reach(On.Drum, new Vector3(-0.020f, -0.010f, 0.020f), default, 0.2f), down * 0.5f, downTurn * 0.4f)
            .At(1.64f, new Reach(On.Drum, new Vector3(0.012f, 0f, 0.020f), default, 0.2f), down * 0.4f + new Vector3(0.010f, 0f, 0f), downTurn * 0.3f + new Vector3(0f, 0f, 10f))
            .At(2f, Reach.Grip)
            .Event(0.14f, "cyl_open").Event(0.52f, "cases_out").Event(0.86f, "loader_show").Event(1.22f, "rounds_in").Event(1.34f, "loader_drop").Event(1.58f, "cyl_close");
    }
}
