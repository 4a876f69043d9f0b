using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>The boss waves of each map: whether as many bosses come as are planned, and whether the wave ends. Name a map to play that one alone.</summary>
public sealed class BossWavesBench : Bench
{
    private const float Longest = 900f;

    private static readonly (int Wave, string Gun, int Mark)[] Waves = [(25, "Kestrel", 2), (50, "Osprey", 3), (75, "Goshawk", 4), (100, "Mammoth", 4)];

    public override string Name => "boss-waves";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        foreach (var map in MapCatalog.Available())
        {
            if (Only is not null && map.sceneName != Only) continue;
            foreach (var (wave, gun, mark) in Waves)
            {
                HashSet<EnemyRole> met = [];
                var (seconds, cleared) = OneWave.Play(map.sceneName, wave, gun, mark, Longest, () =>
                {
                    foreach (var boss in BossMove.All) met.Add(boss.Enemy.Archetype!.role);
                });
                report.AtLeast($"{map.sceneName}, wave {wave}: bosses ({string.Join(", ", met)})", met.Count, "", BossSchedule.RolesAt(map.id, wave).Length);
                report.AtMost($"{map.sceneName}, wave {wave}: {(cleared ? "ended after" : "NOT ended in")}", seconds, "s", Longest);
            }
        }
    }
}
