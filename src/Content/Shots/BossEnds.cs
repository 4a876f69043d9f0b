/*
 * Makes a strip of nine stills for the death of each boss that waves bring and that isn't a
 * helicopter. For each one Play spawns him, sets a second camera beside him, kills him with a shot
 * from the front, and then lets time pass between stills. Strip, body and ragdolls are removed
 * before the next, or they would stand in his pictures.
 */
namespace Quellor.Content;

/// <summary>How each boss on foot dies of a shot from the front, from the first moment until he lies.</summary>
public sealed class BossEnds : YardFight
{
    private static readonly float[] Moments = [0.15f, 0.45f, 0.8f, 1.2f, 1.6f, 2f, 2.5f, 3.2f, 5f];

    public override string Name => "bosses-dying";

    public override IEnumerable<string> Play()
    {
        Enter(50, seed: 5);
        var eyes = new SceneObject("Beside").Add<Camera>(eyes => (eyes.Order, eyes.Mask, eyes.FieldOfView) = (10, ~(1 << GameLayers.ViewModel), 40f));
        foreach (var boss in BossDefs.All.Concat(Bosses2.Rows))
        {
            if (!WaveDirector.Brings(boss.role) || Bosses2.IsHeli(boss.role)) continue;
            var dying = Bring(boss.role, 9f);
            // Taken before the shot, so the camera stays on the spot where he stood however he
            // falls. It ends up about 4.5 away, ahead and to his right.
            var (at, ahead, right) = (dying.Transform.Position, dying.Transform.Forward, dying.Transform.Right);
            eyes.Transform.Position = at + ahead * 3.8f + right * 2.4f + Vector3.UnitY * 1.4f;
            eyes.Transform.LookAt(at + Vector3.UnitY * 0.9f);
            dying.Health!.Kill(new DamageInfo { kind = DamageKind.Bullet, amount = 30f, origin = Player.Transform.Position, point = dying.EyePoint, direction = -ahead, attacker = Player.Object, attackerTeam = Team.Players });
            var (strip, time) = (new Filmstrip(), 0f);
            foreach (var moment in Moments)
            {
                // Moments count from the shot, so only the difference is run: 0.15, then 0.30,
                // then 0.35.
                Run(moment - time);
                time = moment;
                strip.Take(FormattableString.Invariant($"{boss.name} {moment:0.00}"));
            }

            strip.Show();
            yield return $"{boss.role}";
            Scenes.FindObject("Filmstrip")?.DestroyNow();
            EnemyPool.Despawn(dying);
            foreach (var fallen in Scenes.FindAll<Ragdoll>()) fallen.Object.DestroyNow();
        }
    }
}
