/*
 * Tests thrown weapons in small staged scenes: the fuse and the throw back, the warning on the
 * screen, the planning of arcs, and the heavy's launcher. Enter prepares the scenes with a soldier
 * and must run before Player is used, while the tests of arcs build their own walls and roofs.
 * Grenades are mostly launched by hand with a known place, speed and fuse, so the steps of the
 * loop must be counted against that fuse.
 */
namespace Quellor.Game.Tests;

/// <summary>What the enemy throws, what it does, and how it comes back.</summary>
public sealed class GrenadeTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>Alone with one soldier who does nothing by himself.</summary>
    private static EnemyAI Enter(float ahead, EnemyRole role = EnemyRole.Standard, EnemyVariant variant = EnemyVariant.None)
    {
        // The order matters: the street brings the player and the wave director, and the director
        // goes at once so that no wave adds soldiers. Without armor a blast shows in the player's
        // health. The soldier gets a moment to run before he is switched off, and his agent is
        // stopped separately because it is a component of its own.
        PortStreet.Enter();
        WaveDirector.I!.Object.DestroyNow();
        Player.health!.LoseArmor();
        var enemy = EnemyPool.Spawn(role, Player.Transform.Position + Player.Transform.Forward * ahead, variant: variant);
        Loop.StepFor(0.1f);
        enemy.Enabled = false;
        enemy.Object.Get<NavigationAgent>()!.Stopped = true;
        return enemy;
    }

    /// <summary>
    /// The first grenade lies 3 ahead with no speed and a fuse of 0.6, so it has burst after 0.8
    /// and must cost at least 25 of 100 health without killing. The second lies within reach and
    /// burns for 2.4, which leaves time to look down and return it.
    /// </summary>
    [Fact]
    public void A_frag_hurts_whoever_stays_and_comes_back_to_whoever_threw_it()
    {
        var enemy = Enter(17f);
        var feet = Player.Transform.Position;
        enemy.LaunchGrenade(EnemyGrenadeKind.Frag, feet + Player.Transform.Forward * 3f + Vector3.UnitY * 0.3f, Vector3.Zero, 0.6f);
        Loop.StepFor(0.8f);
        Assert.InRange(Player.health!.Current, 5f, 75f);
        Assert.Empty(EnemyGrenade.Live);

        Player.health.Heal(100f);
        enemy.LaunchGrenade(EnemyGrenadeKind.Frag, feet + Player.Transform.Forward * 0.9f + Vector3.UnitY * 0.3f, Vector3.Zero, 2.4f);
        Loop.StepFor(0.7f);
        Assert.False(EnemyGrenade.Live[0].CanThrowBack(Player), "one has to look at it");
        Player.motor!.AddLook(0f, 62f);
        Loop.Step(1f / 60f);
        Assert.True(EnemyGrenade.Live[0].CanThrowBack(Player));
        EnemyGrenade.Live[0].RequestThrowBack(Player);
        // Single shows that the same grenade changes sides; no second one appears beside it.
        Assert.Equal(Team.Players, Assert.Single(EnemyGrenade.Live).Team);
        Loop.StepFor(2f);
        Assert.Equal(100f, Player.health.Current);
        Assert.True(enemy.Health!.Fraction < 1f, $"it flew back to the soldier, {enemy.Transform.Position}");
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nobody_is_told_to_throw_one_back_with_a_sentry_in_his_hands_or_a_dog_upon_him()
    {
        var enemy = Enter(17f);
        Player.motor!.AddLook(0f, 62f);
        Player.Object.Get<PlayerEquipment>()!.AddSentries(1);
        enemy.LaunchGrenade(EnemyGrenadeKind.Frag, Player.Transform.Position + Player.Transform.Forward * 0.9f + Vector3.UnitY * 0.3f, Vector3.Zero, 2.4f);
        Loop.StepFor(0.7f);
        Assert.True(GrenadeIndicator.OffersThrowBack);
        // Takes the sentry in hand, which hides the offer; the right button puts it away again.
        // All of this has to happen within the fuse of 2.4, or the offer would vanish for another
        // reason.
        Press("key/3");
        Assert.False(GrenadeIndicator.OffersThrowBack);
        Press("mouse/rightButton");
        Assert.True(GrenadeIndicator.OffersThrowBack);
        Player.BeginPin(enemy, HoundAttack.PinWindow);
        Loop.Step(1f / 60f);
        Assert.False(GrenadeIndicator.OffersThrowBack);
    }

    [Theory]
    [InlineData("tablet", 2.5f)]
    [InlineData("tablet", 4f)]
    [InlineData("small", 2.5f)]
    [InlineData("small", 5f)]
    public void The_warning_of_a_grenade_lies_under_no_button_on_the_glass(string device, float away)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        var enemy = Enter(17f);
        enemy.LaunchGrenade(EnemyGrenadeKind.Frag, Player.Transform.Position + Player.Transform.Forward * away + Vector3.UnitY * 0.2f, Vector3.Zero, 3f);
        Loop.StepFor(0.2f);
        var plate = Scenes.FindAll<UiImage>().First(static image => image.Object.Name == "Plate" && image.Rect.Parent!.Object.Name == "Grenade0").Rect;
        // 36 turns of 0.05 take 1.8 seconds. With the 0.2 before them that stays below the fuse of
        // 3, so the warning is there all the way round.
        for (var turn = 0f; turn < 360f; turn += 10f)
        {
            Player.motor!.SetLook(PortStreet.Yaw - turn, 0f);
            Loop.StepFor(0.05f);
            Assert.True(plate.Object.Active);
            // Keys without a button on this device give null and are skipped. The others count as
            // circles, and the middle of the plate must lie outside each.
            foreach (var key in Enum.GetValues<TouchKey>())
                if (Player.Object.Get<TouchControls>()!.ButtonRectPx(key) is { } button)
                    Assert.True(Vector2.Distance(plate.ToScreen(plate.Size * 0.5f), button.Center) > 0.5f * button.Width, $"{key} at {turn}");
        }
    }

    [Fact]
    public void A_throw_goes_over_what_stands_in_the_way_or_is_not_tried()
    {
        var from = new Vector3(0f, 1.7f, 0f);
        var aim = new Vector3(0f, 0f, 16f);
        var wall = new SceneObject("Wall");
        wall.Add<BoxCollider>(box => box.Size = new Vector3(30f, 5f, 0.4f));
        // The wall is 5 high with its middle at 2.5, so it stands on the ground halfway to the
        // aim.
        wall.Transform.Position = new Vector3(0f, 2.5f, 8f);
        Assert.True(EnemyAI.PlanThrow(from, aim, out var high));
        // Sunk to a top of -17.5, it leaves the way free for the flat throw to compare with.
        wall.Transform.Position = new Vector3(0f, -20f, 8f);
        Assert.True(EnemyAI.PlanThrow(from, aim, out var flat));
        Assert.True(high.Y > flat.Y + 1f);
        wall.Transform.Position = new Vector3(0f, 2.5f, 8f);
        // Eight times as high, the wall reaches up to 22.5, and no throw may be planned.
        wall.Transform.LocalScale = new Vector3(1f, 8f, 1f);
        Assert.False(EnemyAI.PlanThrow(from, aim, out _));
    }

    [Fact]
    public void What_strikes_a_ceiling_comes_down_below_it()
    {
        TrickYard.Enter();
        var roof = new SceneObject("Roof") { Transform = { Position = new Vector3(0f, 3f, 10f) } };
        roof.Add<BoxCollider>(box => box.Size = new Vector3(10f, 0.3f, 10f));
        var hand = new Vector3(0f, 1.5f, 6f);
        // The aim lies on top of the roof, whose underside is at 2.85, but the hand is below it.
        // The solved landing must therefore be the ground.
        Assert.InRange(Lob.Solve(hand, new Vector3(0f, 3.15f, 14f), 0.9f).Landing.Y, -0.1f, 0.1f);
        GasCloud.Throw(hand, new Vector3(0f, 8f, 3f));
        Loop.StepFor(0.6f);
        Assert.InRange(Assert.Single(GasCloud.Active).Transform.Position.Y, -0.1f, 0.1f);
    }

    [Fact]
    public void A_launcher_heavy_shells_from_afar_and_fears_blasts()
    {
        var heavy = Enter(20f, EnemyRole.Heavy, EnemyVariant.Explosive);
        // Keeps the player unhurt, so that he lives through up to 30 seconds of shelling.
        Player.health!.IncomingScale.Hold(this, 0f);
        heavy.Enabled = true;
        var shells = 0;
        for (var left = 30f; left > 0f && shells < 2; left -= 0.1f)
        {
            Loop.StepFor(0.1f, 1f / 60f);
            // Keeps the highest number of shells in the air at one moment, not their sum, since
            // shells that burst leave the list.
            shells = Math.Max(shells, EnemyGrenade.Live.Count);
        }

        Assert.Equal(2, shells);
        Assert.False(heavy.GrenadeWindingUp, "the launcher throws, not his hand");
        Assert.Equal(2f, EnemyAI.BlastDamageScale(heavy.Combatant, heavy.Transform.Position + Vector3.UnitX));
        Assert.Empty(Errors);
    }
}
