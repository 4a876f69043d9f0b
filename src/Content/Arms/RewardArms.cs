namespace Quellor.Content;

/// <summary>What hands do with the guns that maps pay: pairs, crossbows, drums of wide chambers.</summary>
internal static class RewardArms
{
    private static readonly Reach Pouch = new(On.Free, new Vector3(-0.20f, -0.44f, 0.30f), new Vector3(35f, 20f, 0f));

    public static IEnumerable<ArmKeys> All()
    {
        yield return new ArmKeys("idle_akimbo", 1f, loop: true).At(0f, Reach.Grip);
        yield return new ArmKeys("sprint_akimbo", 1f, loop: true).At(0f, Reach.Grip, new(0f, -0.050f, -0.040f), new(-30f, 0f, 0f));
        yield return PairReload();
        yield return Crossbow();
        yield return Drum();
    }

    /// <summary>Both magazines fall at 0.3 s. The next ones wait at the belt, where the guns find them.</summary>
    private static ArmKeys PairReload()
    {
        var (low, lowTurn) = (new Vector3(0f, -0.330f, -0.060f), new Vector3(30f, 0f, 0f));
        return new ArmKeys("reload_akimbo", 1.8f)
            .At(0f, Reach.Grip)
            .At(0.22f, Reach.Grip, new(0f, 0.040f, -0.010f), new(-26f, 0f, 0f))
            .At(0.32f, Reach.Grip, new(0f, 0.046f, -0.010f), new(-30f, 0f, 0f))
            .At(0.66f, Reach.Grip, low, lowTurn)
            .At(0.90f, Reach.Grip, low + new Vector3(0f, -0.030f, 0f), lowTurn)
            .At(1.00f, Reach.Grip, low + new Vector3(0f, 0.014f, 0f), lowTurn)
            .At(1.34f, Reach.Grip, new(0f, 0.012f, 0f), new(-10f, 0f, 0f))
            .At(1.46f, Reach.Grip, new(0f, 0.004f, -0.016f), new(-5f, 0f, 0f))
            .At(1.8f, Reach.Grip)
            .Event(0.30f, "mag_drop_both").Event(1.00f, "mag_attach");
    }

    /// <summary>The string is drawn back first, then a bolt is laid before it. The rounds count from 1.8 s on.</summary>
    private static ArmKeys Crossbow()
    {
        var (up, turn) = (new Vector3(-0.030f, -0.020f, 0.030f), new Vector3(-14f, 12f, -14f));
        var rail = Reach.Magazine(0f, 0.020f, 0.040f);
        return new ArmKeys("reload_crossbow", 2.4f)
            .At(0f, Reach.Grip)
            .At(0.26f, new Reach(On.Port, new Vector3(-0.010f, 0.075f, 0.220f), new Vector3(0f, 20f, 60f), 0.6f), up, turn)
            .At(0.36f, new Reach(On.Port, new Vector3(-0.010f, 0.070f, 0.220f), new Vector3(0f, 20f, 60f)), up, turn)
            .At(0.66f, new Reach(On.Port, new Vector3(-0.010f, 0.070f, 0.020f), new Vector3(0f, 20f, 60f)), up + new Vector3(0f, 0f, -0.026f), turn + new Vector3(-4f, 0f, 0f))
            .At(0.76f, new Reach(On.Port, new Vector3(-0.030f, 0.080f, 0.020f), new Vector3(0f, 20f, 60f), 0.3f), up, turn)
            .At(1.06f, Pouch with { Carries = 1f }, up, turn)
            .At(1.18f, Pouch with { Carries = 1f }, up, turn)
            .At(1.52f, rail with { At = new Vector3(-0.030f, 0.050f, 0.110f) }, up, turn)
            .At(1.80f, Reach.Magazine(), up + new Vector3(0f, 0f, -0.008f), turn + new Vector3(-2f, 0f, 2f))
            .At(1.92f, rail with { At = new Vector3(-0.030f, 0.030f, 0f), Closed = 0.2f }, up, turn)
            .At(2.4f, Reach.Grip)
            .Event(0.90f, "mag_gone").Event(1.10f, "mag_new").Event(1.80f, "mag_attach");
    }

    /// <summary>Three shells, one after another; the drum turns on after each.</summary>
    private static ArmKeys Drum()
    {
        var (up, turn) = (new Vector3(-0.035f, 0.010f, 0.020f), new Vector3(-16f, 12f, -30f));
        var mouth = new Reach(On.Drum, new Vector3(-0.020f, 0.020f, -0.050f), new Vector3(10f, 20f, 40f), 0.9f);
        var back = mouth with { At = new Vector3(-0.060f, -0.050f, -0.120f) };
        var clip = new ArmKeys("reload_drum", RewardGunRules.LauncherClip).At(0f, Reach.Grip).At(0.26f, Pouch, up, turn);
        foreach (var shown in (ReadOnlySpan<float>)[0.36f, 0.76f, 1.16f])
            clip.At(shown, Pouch with { At = Pouch.At + new Vector3(0.03f, 0.06f, 0.03f) }, up, turn)
                .At(shown + 0.16f, back, up, turn)
                .At(shown + 0.26f, mouth, up + new Vector3(0f, 0.004f, 0.006f), turn + new Vector3(-1f, 0f, 2f))
                .Event(shown, "round_show").Event(shown + 0.26f, "round_insert").Event(shown + 0.28f, "drum_turn");
        return clip.At(1.60f, new Reach(On.Drum, new Vector3(-0.060f, 0f, -0.020f), default, 0.3f), up * 0.8f, turn * 0.8f).At(2.1f, Reach.Grip, up * 0.2f, turn * 0.2f).At(RewardGunRules.LauncherClip, Reach.Grip);
    }
}
