using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class DamageNumberTests : GameTest
{
    [Fact]
    public void Own_hits_show_their_damage_once_it_is_wanted()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        var player = PlayerCombat.Local!;
        player.Object.Get<ScriptedPlayer>()!.Destroy();
        var enemy = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Standard), player.Transform.Position + player.Transform.Forward * 8f, Quaternion.Identity,
            ScalingTuning.ForWave(3, WaveModifier.None, false, EnemyRole.Standard), EnemyVariant.None)!;
        Hit(12.5f);
        Assert.Empty(Shown());
        DamageNumbers.SetOn(true);
        Hit(12.5f);
        Assert.Equal("13", Assert.Single(Shown()).Text);
        Loop.StepFor(0.7f, 1f / 30f);
        Assert.Empty(Shown());

        void Hit(float amount)
        {
            enemy.Health!.ApplyDamage(new DamageInfo { amount = amount, kind = DamageKind.Explosion, attacker = player.Object, point = enemy.Combatant!.ChestPoint });
            Loop.StepFor(0.1f, 1f / 30f);
        }

        static List<LocText> Shown() => Scenes.FindAll<LocText>().FindAll(text => text.Object.Name.StartsWith("Num", StringComparison.Ordinal));
    }
}
