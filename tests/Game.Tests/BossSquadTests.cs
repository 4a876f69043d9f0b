namespace Quellor.Game.Tests;

/// <summary>Bosses who work together, and the one who jams what others work with.</summary>
public sealed class BossSquadTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static float Harm => 10_000f - Player.health!.Current;

    [Fact]
    public void The_twins_rack_one_after_the_other_and_nobody_is_hurt_before()
    {
        var (one, other) = Twins(4.5f);
        var (racked, harm) = (new List<float>(), Harm);
        var phases = (one.BossMove!.Phase, other.BossMove!.Phase);
        for (var left = 12f; left > 0f; left -= 1f / 30f)
        {
            Loop.StepFor(1f / 30f, 1f / 30f);
            if (racked.Count < 1) harm = Harm;
            foreach (var (before, now) in new[] { (phases.Item1, one.BossMove!.Phase), (phases.Item2, other.BossMove!.Phase) })
                if (now == 1 && before != 1) racked.Add(Clock.Time);
            phases = (one.BossMove!.Phase, other.BossMove!.Phase);
        }

        Assert.Equal(0f, harm);
        Assert.True(Harm > 10f);
        Assert.True(racked.Count >= 4);
        Assert.All(racked.Zip(racked.Skip(1)), pair => Assert.True(pair.Second - pair.First >= 0.78f));
        Assert.Empty(Errors);
    }

    [Theory]
    //          how far   he fires
    [InlineData(5f,   2)]
    [InlineData(10f,  3)]
    public void A_twin_stands_still_to_fire_at_somebody_near_and_a_flash_stops_him(float ahead, byte step)
    {
        var (one, _) = Twins(ahead);
        Assert.True(TrickYard.Until(() => one.BossMove!.Phase > 1, 10f));
        Assert.Equal(step, one.BossMove!.Phase);
        one.ReactFlash(1f);
        Assert.Equal(0, one.BossMove.Phase);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whichever_twin_is_left_goes_wild(bool leaderFalls)
    {
        var (leader, other) = Twins(14f);
        Loop.StepFor(0.5f);
        var (falls, stays) = leaderFalls ? (leader, other) : (other, leader);
        falls.Health!.Kill(default);
        Assert.True(TrickYard.Until(() => stays.BossMove!.Phase == 5, 5f));
        Assert.Equal("ENRAGED", stays.BossMove!.StateWord);
        Assert.True(TrickYard.Until(() => stays.BossMove!.Phase == 0, 2.4f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_twin_kicks_in_the_door_that_he_runs_through()
    {
        TrickYard.Enter();
        // Wherever he comes through, it is a door.
        for (var post = -12; post <= 12; post++) Block(new Vector3(post * 1.5f, 1.5f, 16f), new Vector3(0.2f, 3f, 1.6f));
        Block(new Vector3(0f, 2.6f, 16f), new Vector3(36f, 0.8f, 1.6f));
        var twin = TrickYard.Meet(EnemyRole.ShotgunTwins, 24f, walks: true);
        Assert.True(TrickYard.Until(() => twin.BossMove!.Phase == 4, 15f));
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<KickedDoor>().Exists(), 1f));
        Assert.Empty(Errors);
    }

    private static void Block(Vector3 at, Vector3 size) => new SceneObject("Block") { Transform = { Position = at } }.Add<BoxCollider>(box => box.Size = size);

    private static (EnemyAI Leader, EnemyAI Other) Twins(float ahead)
    {
        TrickYard.Enter();
        Player.health!.Invulnerable.Release(Player);
        Player.health.max = 10_000f;
        Player.health.ResetFull(10_000f);
        var leader = TrickYard.Meet(EnemyRole.ShotgunTwins, ahead);
        var other = TrickYard.Meet(EnemyRole.ShotgunTwinB, ahead, 2f);
        other.ServerSetBossMaster(leader);
        return (leader, other);
    }
}
