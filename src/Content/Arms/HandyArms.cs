namespace Quellor.Content;

/// <summary>What hands do whatever gun they hold: change it, strike, throw, plant, use things.</summary>
internal static class HandyArms
{
    /// <summary>Out of the way of the left hand, and out of view.</summary>
    private static readonly Vector3 Aside = new(0.045f, -0.055f, -0.030f), AsideTurn = new(8f, 10f, 14f);

    private static readonly Vector3 Away = new(0.060f, -0.300f, -0.040f), AwayTurn = new(26f, 10f, 14f);

    private static readonly Vector3 Below = new(0.020f, -0.300f, -0.020f), BelowTurn = new(38f, -8f, 10f);

    /// <summary>The left hand at the belt, out of view, and holding something up.</summary>
    private static readonly Reach AtBelt = new(On.Free, new(-0.20f, -0.40f, 0.34f), new(20f, 30f, 0f)), HeldUp = new(On.Free, new(-0.170f, -0.115f, 0.46f), new(-12f, 26f, 10f));

    public static IEnumerable<ArmKeys> For(string set)
    {
        yield return new ArmKeys($"swap_out_{set}", 0.5f).At(0f, Reach.Grip).At(0.12f, Reach.Grip, new(0.004f, 0.006f, -0.006f), new(-3f, -3f, 5f)).At(0.5f, Reach.Grip, Below, BelowTurn).Event(0.49f, "swap_done");
        yield return new ArmKeys($"swap_in_{set}", 0.5f).At(0f, Reach.Grip, Below, BelowTurn).At(0.32f, Reach.Grip, new(-0.004f, 0.009f, 0.008f), new(-3.5f, 1f, -4f)).At(0.42f, Reach.Grip, new(0f, -0.002f, 0f), new(0.6f, 0f, 0.8f)).At(0.5f, Reach.Grip);
        yield return Strike(set);
        yield return Throw(set);
        yield return PutAway(set);
        yield return Plant(set);
        foreach (var use in Use(set)) yield return use;
    }

    /// <summary>A knife from the left, across the view.</summary>
    private static ArmKeys Strike(string set) => new ArmKeys($"melee_{set}", 0.64f)
        .At(0f, Reach.Grip)
        .At(0.10f, new Reach(On.Free, new(-0.30f, -0.20f, 0.36f), new(-10f, 40f, 50f)), Aside, AsideTurn)
        .At(0.20f, new Reach(On.Free, new(-0.25f, -0.01f, 0.42f), new(-10f, 30f, 20f)), Aside, AsideTurn)
        .At(0.30f, new Reach(On.Free, new(-0.03f, -0.01f, 0.60f), new(10f, 40f, -60f)), Aside * 1.3f, AsideTurn * 1.3f)
        .At(0.38f, new Reach(On.Free, new(0.10f, -0.10f, 0.54f), new(20f, 60f, -90f)), Aside * 1.3f, AsideTurn * 1.3f)
        .At(0.50f, new Reach(On.Free, new(-0.08f, -0.36f, 0.36f), new(30f, 40f, -60f)), Aside, AsideTurn)
        .At(0.64f, Reach.Grip)
        .Event(0.05f, "knife_show").Event(0.49f, "knife_hide");

    /// <summary>Held at 0.3 s until the key is let go; it flies at 0.5 s.</summary>
    private static ArmKeys Throw(string set) => new ArmKeys($"grenade_throw_{set}", 1.05f)
        .At(0f, Reach.Grip)
        .At(0.12f, AtBelt, Aside * 0.7f, AsideTurn * 0.7f)
        .At(0.28f, HeldUp, Aside, AsideTurn)
        .At(0.32f, HeldUp, Aside, AsideTurn)
        .At(0.41f, new Reach(On.Free, new(-0.260f, 0.000f, 0.300f), new(-55f, 20f, 10f)), Aside, AsideTurn + new Vector3(0f, 4f, 4f))
        .At(0.50f, new Reach(On.Free, new(-0.060f, 0.060f, 0.640f), new(-10f, 10f, 0f), 0.7f), Aside * 1.2f, AsideTurn * 1.2f)
        .At(0.60f, new Reach(On.Free, new(0.050f, -0.130f, 0.600f), new(50f, 20f, -20f), 0.1f), Aside * 1.3f, AsideTurn * 1.2f)
        .At(0.78f, new Reach(On.Free, new(-0.060f, -0.340f, 0.440f), new(40f, 20f, -10f), 0.3f), Aside * 0.7f, AsideTurn * 0.6f)
        .At(1.05f, Reach.Grip)
        .Event(0.13f, "grenade_show").Event(0.50f, "grenade_release");

    /// <summary>What was held up goes back to the belt before the hand returns to the gun.</summary>
    private static ArmKeys PutAway(string set) => new ArmKeys($"put_away_{set}", 0.32f)
        .At(0f, HeldUp, Aside, AsideTurn)
        .At(0.12f, AtBelt, Aside * 0.7f, AsideTurn * 0.7f)
        .At(0.32f, Reach.Grip)
        .Event(0.12f, "remote_hide");

    /// <summary>Held at 0.42 s until a place is chosen, low at the left so that the place stays in view, then pushed into the ground.</summary>
    private static ArmKeys Plant(string set)
    {
        var held = new Reach(On.Free, new(-0.200f, -0.260f, 0.560f), new(0f, 16f, 10f));
        return new ArmKeys($"claymore_plant_{set}", 1.1f)
            .At(0f, Reach.Grip)
            .At(0.14f, held with { At = new(-0.22f, -0.46f, 0.36f) }, Away * 0.6f, AwayTurn)
            .At(0.38f, held, Away, AwayTurn)
            .At(0.46f, held, Away, AwayTurn)
            .At(0.64f, held with { At = new(-0.040f, -0.400f, 0.620f) }, Away, AwayTurn)
            .At(0.72f, held with { At = new(-0.060f, -0.460f, 0.600f), Closed = 0.2f }, Away, AwayTurn)
            .At(1.1f, Reach.Grip)
            .Event(0.12f, "claymore_show").Event(0.64f, "claymore_place");
    }

    /// <summary>A hand on whatever is being used, and back.</summary>
    private static IEnumerable<ArmKeys> Use(string set)
    {
        var hand = new Reach(On.Free, new(-0.120f, -0.130f, 0.560f), new(-18f, 16f, 40f), 0.2f);
        yield return new ArmKeys($"interact_in_{set}", 0.3f).At(0f, Reach.Grip).At(0.3f, hand, Aside, AsideTurn);
        yield return new ArmKeys($"interact_hold_{set}", 1.2f, loop: true).At(0f, hand, Aside, AsideTurn).At(0.4f, hand with { At = hand.At + new Vector3(0.010f, -0.006f, 0.010f), Closed = 0.5f }, Aside, AsideTurn)
            .At(0.8f, hand with { At = hand.At + new Vector3(-0.006f, 0.004f, 0.004f), Closed = 0.35f }, Aside, AsideTurn).At(1.2f, hand, Aside, AsideTurn);
        yield return new ArmKeys($"interact_out_{set}", 0.3f).At(0f, hand, Aside, AsideTurn).At(0.3f, Reach.Grip);
    }
}
