using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Fights in fog, with a whiteout in every other wave: nobody is hit by a shooter whom the fog hid when he fired.
/// <c>./bench fog Chaffmoor</c> plays on another map.
/// </summary>
public sealed class FogBench : Bench
{
    private const int Waves = 12;

    /// <summary>A body is hit at its rim, not where its eyes are.</summary>
    private const float Rim = 1.5f;

    public override string Name => "fog";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var map = Only ?? "Stillcrane";
        var (hits, hidden, farthest) = (0, 0, 0f);
        var wave = 0;
        Trial.Play<RoamingPlayer>(map, 4, Waves, prepare: hand =>
        {
            hand.HasCredit = true;
            // Hits are counted and then forgotten.
            Health.SquadRule.Hold(hand, (body, hit, _) =>
            {
                if (hit is not { kind: DamageKind.Bullet, attackerTeam: Team.Enemies }) return 0f;
                hits++;
                Look(hit.origin, body.Transform.Position);
                return 0f;
            });
        }, eachSecond: () =>
        {
            if (WaveDirector.I!.CurrentWave == wave) return;
            wave = WaveDirector.I.CurrentWave;
            if (wave % 2 == 0) WaveDirector.ModifierActivated.Raise(WaveModifier.Haze);
        });
        report.AtLeast($"{map}: waves played", wave, "", Waves);
        report.AtLeast($"{map}: bullets that hit the player", hits, "", 100);
        report.Row($"{map}: the farthest of them", farthest, "m");
        report.Row($"{map}: as far as one sees now", FogSight.Reach, "m");
        report.AtMost($"{map}: hits by a shooter whom the fog hid", hidden, "", 0);

        void Look(Vector3 from, Vector3 to)
        {
            var away = Vector3.Distance(from, to);
            farthest = Math.Max(farthest, away);
            if (away > FogSight.Reach + Rim) hidden++;
        }
    }
}
