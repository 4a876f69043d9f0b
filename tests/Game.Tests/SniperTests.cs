/*
 * Checks when a marksman holds, moves or backs off, first through SniperRules alone and then with
 * a spawned one. The live tests load a map without waves, or enter TrickYard, and step the game
 * with TrickYard.Until until he does what is expected or the time is up. They wait for his laser
 * or his journey first, because what they disturb must already be under way.
 */
namespace Quellor.Game.Tests;

/// <summary>Marksmen who watch from afar.</summary>
public sealed class SniperTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// The second row is the one to compare with: he sees his target, and nothing drives him off. 4
    /// shots instead of 3, 31 s on the spot against a holdLimit of 30, or a range of 61 make him
    /// move. Out of sight for 3 s he stays only if the spot still watches the target, and after 12
    /// s not even then.
    /// </summary>
    [Theory]
    //          threat sight since watches shots onSpot range  does
    [InlineData(11f,  true,  0f,  true,  0, 1f,  35f, SniperMove.BackOff)]
    [InlineData(30f,  true,  0f,  true,  3, 1f,  35f, SniperMove.Hold)]
    [InlineData(30f,  true,  0f,  true,  4, 1f,  35f, SniperMove.Relocate)]
    [InlineData(30f,  true,  0f,  true,  0, 31f, 35f, SniperMove.Relocate)]
    [InlineData(30f,  false, 3f,  true,  0, 1f,  35f, SniperMove.Hold)]
    [InlineData(30f,  false, 3f,  false, 0, 1f,  35f, SniperMove.Relocate)]
    [InlineData(30f,  false, 12f, true,  0, 1f,  35f, SniperMove.Relocate)]
    [InlineData(30f,  true,  0f,  true,  0, 1f,  61f, SniperMove.Relocate)]
    public void He_moves_on_for_a_reason(float threat, bool sight, float since, bool watches, int shots, float onSpot, float range, SniperMove expected) =>
        Assert.Equal(expected, SniperRules.Decide(new SniperSituation
        {
            hasSpot = true, hasSight = sight, sinceSeen = since, spotWatchesHim = watches, shotsHere = shots, onSpot = onSpot, holdLimit = 30f, nearestThreat = threat, targetDist = range,
        }, SniperRules.Spotter));

    [Fact]
    public void On_a_map_he_takes_a_far_place_with_a_view_aims_before_each_shot_and_leaves_it_after_four()
    {
        LoadWithoutWaves("Zirodidez");
        var gate = Scenes.FindAll<SpawnRegion>()[0];
        var man = EnemyPool.Spawn(EnemyRole.Marksman, gate.points[0].Position);
        man.SetPressureTarget(Player.Object.Get<Combatant>());

        Assert.True(TrickYard.Until(() => man.LaserOn, 60f));
        Assert.InRange(SniperOverwatch.Count, 100, 520);
        var range = (man.Transform.Position - Player.Transform.Position).Flat().Length();
        Assert.InRange(range, 24f, 60f);
        var (first, shots, aims, lastShot, aimedFor) = (man.Transform.Position, 0, 0f, man.LastShotTime, float.MaxValue);
        Assert.True(TrickYard.Until(() =>
        {
            aims = man.LaserOn ? aims + 1f / 30f : aims;
            // The right side is worked out before anything is assigned, so Math.Min still sees the
            // time aimed before this shot, and only then does aims go back to 0.
            if (man.LastShotTime > lastShot) (shots, lastShot, aimedFor, aims) = (shots + 1, man.LastShotTime, Math.Min(aimedFor, aims), 0f);
            return (man.Transform.Position - first).Flat().Length() > 5f;
        }, 60f));
        Assert.InRange(shots, 3, 6);
        Assert.InRange(aimedFor, 0.7f, 3f);

        // Whoever comes close drives him away.
        Assert.True(TrickYard.Until(() => man.LaserOn, 60f));
        Player.motor!.Teleport(man.Transform.Position + man.Transform.Forward * 10f, 0f);
        Assert.True(TrickYard.Until(() => (man.Transform.Position - Player.Transform.Position).Flat().Length() > 20f, 20f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Cornered_he_doesnt_stand_still()
    {
        LoadWithoutWaves("Nightweir");
        // Beside the coal heap, with the player in the only way out.
        Player.motor!.Teleport(new Vector3(41f, 1f, 16f), 0f);
        // The player stands about 8.1 away, closer than the 11 at which the table has him back
        // off.
        var man = EnemyPool.Spawn(EnemyRole.Marksman, new Vector3(46.7f, 0.5f, 10.2f));
        var start = man.Transform.Position;
        Assert.True(TrickYard.Until(() => (man.Transform.Position - start).Flat().Length() > 1f, 12f));
    }

    [Fact]
    public void Who_has_thrown_himself_away_from_a_grenade_goes_on_to_his_place()
    {
        LoadWithoutWaves("Zirodidez");
        var man = EnemyPool.Spawn(EnemyRole.Marksman, Scenes.FindAll<SpawnRegion>()[0].points[0].Position);
        man.SetPressureTarget(Player.Object.Get<Combatant>());
        var sniping = man.Object.Get<Sniping>()!;
        // With more than 10 still to go, he can't have arrived by the time the dive is checked.
        Assert.True(TrickYard.Until(() => sniping is { Overwatch: "travel", Spot: { } spot } && Vector3.Distance(spot, man.Transform.Position) > 10f, 20f));
        man.Interrupt(Interruption.Dives);
        Loop.StepFor(0.5f);
        Assert.Equal("travel", sniping.Overwatch);
    }

    [Fact]
    public void Disturbed_while_he_aims_he_keeps_his_laser_on_whoever_runs()
    {
        TrickYard.Enter();
        var target = Player.Object.Get<Combatant>()!;
        var man = TrickYard.Meet(EnemyRole.Marksman, 30f);
        man.SetPressureTarget(target);
        Assert.True(TrickYard.Until(() => man.LaserOn, 10f));
        man.DisturbAim(0.6f);
        Player.motor!.Teleport(Player.Transform.Position + Vector3.UnitX * 3f, 0f);
        // Half of the 0.6 s of disturbance has passed. A laser left on the old place would be
        // about 3 off, far over the 0.5 allowed.
        Loop.StepFor(0.3f);
        Assert.True(man.LaserOn);
        Assert.InRange(Vector3.Distance(man.LaserPoint, target.ChestPoint), 0f, 0.5f);
    }

    /// <summary>Nobody comes but those of the test, and the player lives through it.</summary>
    private static void LoadWithoutWaves(string map)
    {
        // Player and WaveDirector.I are used only after the map has run for half a second. The
        // hold on Invulnerable isn't released here, so it lasts for the rest of the test.
        Scenes.LoadNow(map);
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
    }
}
