namespace Quellor;

/// <summary>Dunlin: three come at him, and one long burst goes from man to man.</summary>
public sealed class MachineGunScene : CompanionScene
{
    private const float FiresFrom = 2f, Pause = 0.09f, WalksOn = 0.3f;
    private const int Rounds = 18;

    private static readonly (Vector3 Mark, float Speed, float DiesAt, CineEnemy.Death Death)[] Squad =
    [
        (new(9.8f, 0f, -0.9f), 0.95f, 2.45f, CineEnemy.Death.Backward),
        (new(11.1f, 0f, 0.8f), 1f, 3f, CineEnemy.Death.FromRight),
        (new(12.4f, 0f, 2.4f), 0.9f, 3.45f, CineEnemy.Death.Backward),
    ];

    public override float Length => 5f;

    protected override IEnumerable<float> Play()
    {
        Stage.Watch(new Vector3(4.1f, 1.35f, -3.0f), new Vector3(0.35f, 0.98f, 0f), 27f, wide: 2.3f);
        Stage.Ground(new Vector3(0.1f, 0f, 0f), new Vector2(4.6f, 2.6f));
        Stage.Ground(new Vector3(11.6f, 0f, 0.8f), new Vector2(9f, 8f));
        var enemies = Array.ConvertAll(Squad, one =>
        {
            var enemy = CineEnemy.Create(Stage, one.Mark + new Vector3(one.DiesAt * one.Speed, 0f, 0f), -Downrange);
            enemy.WalkTo(one.Mark, one.Speed);
            return enemy;
        });
        Hero.Stand(new Vector3(-1.9f, 0f, 0.4f), Downrange);
        Hero.WalkTo(Vector3.Zero, Downrange);
        yield return 1.45f;
        Hero.AimAt(enemies[0].Place + Vector3.UnitY * 1.2f);
        yield return 1.8f;
        Stage.Watch(new Vector3(-4.6f, 2f, -1.7f), new Vector3(6f, 1.1f, 0.6f), 25f);
        for (var round = 0; round < Rounds; round++)
        {
            var at = FiresFrom + round * Pause;
            yield return at;
            Hero.Fires = true;
            var who = Array.FindIndex(Squad, one => one.DiesAt > at);
            if (who < 0) break;
            // Each is missed at first; the burst walks up to him.
            var on = Maths.Clamp01((at - (who == 0 ? FiresFrom : Squad[who - 1].DiesAt)) / WalksOn);
            var target = enemies[who].Place + new Vector3(-0.15f, 0.05f + 1.15f * on, -0.8f * (1f - on));
            Hero.AimAt(enemies[who].Place + Vector3.UnitY * 1.2f);
            Shoot(target, 0.22f);
            Strike(target, on < 1f ? Vector3.UnitY : -Vector3.UnitX, on < 1f ? SurfaceType.Dirt : SurfaceType.Flesh);
            if (at + Pause > Squad[who].DiesAt) enemies[who].Die(Squad[who].Death);
        }

        Hero.Fires = false;
        yield return 4.3f;
        Hero.AimAt(null);
    }
}
