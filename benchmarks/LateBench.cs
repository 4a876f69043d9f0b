using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// The first wave of each late role on each map, against somebody who doesn't fall: whether they come, do their work, and are gone at the end.
/// Name a map to try that one alone.
/// </summary>
public sealed class LateBench : Bench
{
    private const float Step = 1f / 30f, Longest = 240f;

    private static readonly EnemyRole[] Roles = [EnemyRole.Marksman, EnemyRole.MortarCrew, EnemyRole.Leader, EnemyRole.Medic, EnemyRole.Jammer, EnemyRole.GunCrew];

    private readonly Dictionary<EnemyRole, HashSet<ulong>> _met = [];
    private readonly HashSet<object> _works = [];
    private readonly Dictionary<EnemyRole, int> _work = [];

    public override string Name => "late";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        foreach (var map in MapCatalog.Available())
        {
            if (Only is not null && map.sceneName != Only) continue;
            MapCatalog.Supposed = map;
            var waves = Roles.Select(role => (Role: role, Wave: Enumerable.Range(30, 70).FirstOrDefault(wave => Brings(wave, role)))).Where(static one => one.Wave > 0).ToArray();
            MapCatalog.Supposed = null;
            foreach (var group in waves.GroupBy(static one => one.Wave))
            {
                _met.Clear();
                _work.Clear();
                _works.Clear();
                var (seconds, cleared) = Play(map.sceneName, group.Key);
                var roles = string.Join(", ", group.Select(one => $"{one.Role}: {_met.GetValueOrDefault(one.Role)?.Count ?? 0} came, worked {_work.GetValueOrDefault(one.Role)} times"));
                report.Row($"{map.sceneName}, wave {group.Key} ({roles}), {(cleared ? "cleared after" : "NOT cleared in")}", seconds, "s");
            }
        }
    }

    private static bool Brings(int wave, EnemyRole role) => WaveDefinitions.Get(wave).pushes.Any(push => push.groups.Any(group => group.role == role && group.count > 0));

    private (float Seconds, bool Cleared) Play(string scene, int wave)
    {
        if (Clock.Frame > 0) Loop.Begin();
        Loop.Start("");
        Dice.Rules.Seed(wave);
        GameSession.SquadInstead = [];
        Scenes.LoadNow(scene);
        var director = WaveDirector.I!;
        director.startWave = wave;
        Loop.StepFor(0.3f, Step);
        MatchBench.Tough(PlayerCombat.Local!.Object.Add<ClimbingPlayer>());
        while (director.Phase != WavePhase.Active)
        {
            if (director.Phase == WavePhase.Intermission && director.IntermissionTimeLeft > 2f) director.ServerSetBreak(1f);
            Loop.StepFor(0.5f, Step);
        }

        var began = Clock.Time;
        while (director.Phase == WavePhase.Active && Clock.Time - began < Longest)
        {
            Loop.StepFor(0.2f, Step);
            Look();
        }

        return (Clock.Time - began, director.Phase != WavePhase.Active);
    }

    private void Look()
    {
        foreach (var enemy in EnemyAI.Alive)
        {
            var role = enemy.Archetype!.role;
            if (Array.IndexOf(Roles, role) < 0) continue;
            if (!_met.TryGetValue(role, out var met)) _met[role] = met = [];
            met.Add(enemy.ObjectId);
            if (role == EnemyRole.Medic && enemy.IsTending) Worked(role, (enemy, (int)(Clock.Time / 3f)));
            if (role == EnemyRole.Marksman && enemy.LaserOn) Worked(role, (enemy, (int)(Clock.Time / 2f)));
            if (role == EnemyRole.Jammer && Vector3.Distance(enemy.Transform.Position, PlayerCombat.Local!.Transform.Position) < 15f) Worked(role, enemy);
        }

        foreach (var barrage in Scenes.FindAll<MortarBarrage>()) Worked(EnemyRole.MortarCrew, barrage);
        foreach (var strike in Scenes.FindAll<LeaderStrike>()) Worked(EnemyRole.Leader, strike);
        foreach (var gun in Scenes.FindAll<HeavyGun>())
            if (gun.IsReady) Worked(EnemyRole.GunCrew, gun);
    }

    private void Worked(EnemyRole role, object what)
    {
        if (_works.Add(what)) _work[role] = _work.GetValueOrDefault(role) + 1;
    }
}
