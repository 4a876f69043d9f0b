using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Whether each late role comes and does its work on each map, against somebody who doesn't fall. One wave may give a role no occasion: its medic falls
/// before anybody is wounded, or its jammer far from the player. Then the next waves that bring it are played. Leaders call their strikes only at whoever is
/// under the sky. Whoever goes down is left alone: the rest of a burst would kill him before a medic sets out. Name a map to try that one alone.
/// </summary>
public sealed class LateBench : Bench
{
    private const float Longest = 700f;
    private const int Tries = 12;

    private static readonly EnemyRole[] Roles = [EnemyRole.Marksman, EnemyRole.MortarCrew, EnemyRole.Leader, EnemyRole.Medic, EnemyRole.Jammer, EnemyRole.GunCrew];

    private readonly Dictionary<EnemyRole, HashSet<ulong>> _met = [];
    private readonly Dictionary<EnemyRole, HashSet<object>> _works = [];

    public override string Name => "late";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        foreach (var map in MapCatalog.Available())
        {
            if (Only is not null && map.sceneName != Only) continue;
            MapCatalog.Supposed = map;
            var waves = Roles.ToDictionary(static role => role, static role => Enumerable.Range(30, 70).Where(wave => Brings(wave, role)).Take(Tries).ToArray());
            MapCatalog.Supposed = null;
            _met.Clear();
            _works.Clear();
            HashSet<(int Wave, bool UnderSky)> played = [];
            foreach (var role in Roles)
            {
                var underSky = role == EnemyRole.Leader;
                foreach (var wave in waves[role])
                {
                    if (_works.ContainsKey(role) || !played.Add((wave, underSky))) continue;
                    var (seconds, cleared) = OneWave.Play(map.sceneName, wave, gun: null, mark: 1, Longest, Look, underSky, sparesWounded: true);
                    report.AtMost($"{map.sceneName}, wave {wave}: {(cleared ? "cleared after" : "NOT cleared in")}", seconds, "s", Longest);
                }

                if (waves[role].Length > 0) report.AtLeast($"{map.sceneName}: {role}, {_met.GetValueOrDefault(role)?.Count ?? 0} came, worked", _works.GetValueOrDefault(role)?.Count ?? 0, "times", 1);
            }
        }
    }

    private static bool Brings(int wave, EnemyRole role) => WaveDefinitions.Get(wave).pushes.Any(push => push.groups.Any(group => group.role == role && group.count > 0));

    private void Look()
    {
        foreach (var enemy in EnemyAI.Alive)
        {
            var role = enemy.Archetype!.role;
            if (Array.IndexOf(Roles, role) < 0) continue;
            Note(_met, role, enemy.ObjectId);
            if (role == EnemyRole.Medic && enemy.Object.Get<Helping>() is { IsBusy: true }) Note(_works, role, (enemy, (int)(Clock.Time / 8f)));
            if (role == EnemyRole.Marksman && enemy.LaserOn) Note(_works, role, (enemy, (int)(Clock.Time / 2f)));
            if (role == EnemyRole.Jammer && Jamming.Reaches(PlayerCombat.Local!.Transform.Position)) Note(_works, role, enemy);
        }

        foreach (var barrage in Scenes.FindAll<MortarBarrage>()) Note(_works, EnemyRole.MortarCrew, barrage);
        foreach (var strike in Scenes.FindAll<LeaderStrike>()) Note(_works, EnemyRole.Leader, strike);
        foreach (var gun in Scenes.FindAll<HeavyGun>())
            if (gun.IsReady) Note(_works, EnemyRole.GunCrew, gun);
    }

    private static void Note<T>(Dictionary<EnemyRole, HashSet<T>> book, EnemyRole role, T what)
    {
        if (!book.TryGetValue(role, out var known)) book[role] = known = [];
        known.Add(what);
    }
}
