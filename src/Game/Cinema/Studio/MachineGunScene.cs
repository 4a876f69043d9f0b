/*
 * Lets one burst fell three men in turn, with Squad as the timetable for both the walking and the
 * shooting. Play starts the walkers, then fires a round every Pause from FiresFrom on. TargetAt
 * picks the man for each round from the DiesAt times, so these must rise from entry to entry.
 */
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
        Enter();
        Stage.Ground(new Vector3(11.6f, 0f, 0.8f), new Vector2(9f, 8f));
        var enemies = Array.ConvertAll(Squad, one =>
        {
            var enemy = CineEnemy.Create(Stage, one.Mark + new Vector3(one.DiesAt * one.Speed, 0f, 0f), -Downrange);
            enemy.WalkTo(one.Mark, one.Speed);
            return enemy;
        });
        yield return 1.45f;
        Hero.AimAt(enemies[0].Place + Vector3.UnitY * 1.2f);
        yield return 1.8f;
        Stage.Watch(new Vector3(-4.6f, 2f, -1.7f), new Vector3(6f, 1.1f, 0.6f), 25f);
        for (var round = 0; round < Rounds; round++)
        {
            var at = FiresFrom + round * Pause;
            yield return at;
            var who = TargetAt(at);
            // The round due at 3.53 s finds all three down, since the last DiesAt is 3.45, and
            // ends the burst unfired.
            if (who == Squad.Length) break;
            Hero.Fires = true;
            Hero.AimAt(enemies[who].Place + Vector3.UnitY * 1.2f);
            // The burst walks over the ground up to him.
            var off = 1f - Maths.Clamp01((at - (who == 0 ? FiresFrom : Squad[who - 1].DiesAt)) / WalksOn);
            // In the second round, at 2.09 s, off is 0.7 and the bullet lands 0.3 + 1.6 * 0.7 =
            // 1.42 short of the first man.
            var hit = enemies[who].Place + (off > 0f ? new Vector3(-0.3f - 1.6f * off, 0.02f, -0.5f * off) : new Vector3(-0.2f, 1.2f, 0f));
            Shoot(hit, 0.22f);
            Strike(hit, off > 0f ? Vector3.UnitY : -Vector3.UnitX, off > 0f ? SurfaceType.Dirt : SurfaceType.Flesh);
            // He falls with the last round of his turn: at 2.99 s the next one, due at 3.08, is
            // past the second man's 3.
            if (TargetAt(at + Pause) != who) enemies[who].Die(Squad[who].Death);
        }

        Hero.Fires = false;
        yield return 4.3f;
        Hero.AimAt(null);
    }

    /// <summary>Whose turn it is; beyond the last when all have fallen.</summary>
    private static int TargetAt(float time) => Array.FindIndex(Squad, one => one.DiesAt > time) is >= 0 and var who ? who : Squad.Length;
}
