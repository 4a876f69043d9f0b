namespace Quellor.Game.Tests;

/// <summary>A missing model costs a good look, never a fight.</summary>
public sealed class StandInTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static void Lose(params string[] families)
    {
        foreach (var model in Templates.All.Select(static model => model.Name).Where(name => families.Any(name.StartsWith)).ToArray()) Templates.Remove(model);
    }

    [Fact]
    public void Every_enemy_can_be_seen_hit_and_killed_without_a_model_of_his_own()
    {
        Lose([.. AircraftArt.Helicopters, AircraftArt.Hornet, AircraftArt.Bomber, AircraftArt.Rocket, "Body_", "Enemy_"]);
        TrickYard.Enter();
        foreach (var type in GameAssets.I!.enemies)
        {
            var enemy = TrickYard.Meet(type.role, 14f, walks: true);
            Assert.True(enemy.Body!.Object.GetInChildren<Renderer>().Exists(), $"{type.role} can't be seen");
            Assert.True(enemy.Body.Object.GetInChildren<Hitbox>(includeInactive: true).Exists(), $"{type.role} can't be hit");
            Loop.StepFor(0.5f);
            enemy.Health!.Kill(default);
            Loop.StepFor(0.3f);
            Assert.Empty(Errors);
        }
    }

    [Fact]
    public void A_dog_of_blocks_runs_somebody_down_and_blows_up_like_any_other()
    {
        Lose("Enemy_Hound_");
        TrickYard.Enter();
        Player.health!.Invulnerable.Release(Player);
        var hound = TrickYard.Meet(EnemyRole.Hound, 16f, variant: EnemyVariant.Bomb, walks: true);
        Assert.True(TrickYard.Until(() => Player.DogPinned, 12f));
        Assert.True(((HoundBody)hound.Body!).Pack.Exists());
        hound.Health!.Kill(default);
        Loop.StepFor(0.5f);
        Assert.Single(BombCorpse.All);
        Loop.StepFor(BombCorpse.Fuse);
        Assert.Empty(BombCorpse.All);
        Assert.Empty(Errors);
    }
}
