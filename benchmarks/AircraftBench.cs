using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Whether gunships always keep in the fight and out of the walls, how long a rifle needs for one, and what drones cost.</summary>
public sealed class AircraftBench : Bench
{
    /// <summary>Seconds for which a gunship may see nobody while the player is in the open. Whoever else it fights meanwhile, it is in the fight.</summary>
    private const float Lost = 20f;

    private const float HullRadius = 1.6f;
    private const int Frames = 1200, Drones = 4;

    private static readonly Dictionary<KiteFlight, float> Unseen = [];
    private static readonly List<string> Faults = [];
    private static int _flown;

    public override string Name => "aircraft";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        EnemyAI.AnySpawned.ListenAlways(enemy => _flown += enemy.Archetype!.role == EnemyRole.Kite ? 1 : 0);
        Cost(report);
        var (bullets, seconds) = ShootDown(report);
        report.AtMost("a rifle brings down the gunship of wave 6", seconds, "s", 60);
        report.Row("rounds that took", bullets, "");
        foreach (var map in MapCatalog.Available())
            Trial.Play<ClimbingPlayer>(map.sceneName, 5, 30, longest: 6_000f, prepare: MatchBench.Tough, eachSecond: Look);
        foreach (var fault in Faults) Console.WriteLine(fault);
        report.Row("helicopters that came", _flown, "");
        report.AtMost("in a wall, or seeing nobody with the player in the open", Faults.Count, "", 0);
    }

    private static void Look()
    {
        if (PlayerCombat.Local.Live()?.Object.Get<Combatant>() is not { IsTargetable: true } player) return;
        var open = !Physics.Ray(player.EyePoint, Vector3.UnitY, 60f, Combatant.EnvMask, out _);
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.Object.Get<KiteFlight>() is not { } flight) continue;
            var at = enemy.Transform.Position;
            if (Physics.OverlapSphere(at, HullRadius, Combatant.EnvMask, Touched) > 0) Note(enemy, $"in {Touched[0].Object.Name}");
            if (!open || flight.SeesTarget || AirSpace.Sees(at, player)) Unseen[flight] = Clock.Time;
            else if (Clock.Time - Unseen.GetValueOrDefault(flight, Clock.Time) > Lost)
            {
                Unseen[flight] = Clock.Time;
                Note(enemy, $"saw nobody for {Lost:0} s, with the player in the open at {player.Transform.Position:0}");
            }

            Unseen.TryAdd(flight, Clock.Time);
        }
    }

    private static readonly Collider[] Touched = new Collider[4];

    private static void Note(EnemyAI craft, string what) => Faults.Add($"{Scenes.Active.Name}, wave {WaveDirector.I!.CurrentWave}: {craft.Variant} at {craft.Transform.Position:0} {what}");

    /// <summary>One player, alone with a gunship as tough as the first one, with the rifle that he can afford by then.</summary>
    private static (int Bullets, float Seconds) ShootDown(Report report)
    {
        Trial.Play<InTheOpen>("Zirodidez", 4, 1, longest: 1f, prepare: MatchBench.Tough);
        WaveDirector.I!.Enabled = false;
        EnemyPool.DespawnAll();
        var player = PlayerCombat.Local!;
        player.AddWeapon(Array.Find(GameAssets.I!.weapons, gun => gun.weaponClass == WeaponClass.Rifle), equip: true);
        var type = GameAssets.I.Enemy(EnemyRole.Kite)!;
        var scaling = ScalingTuning.ForWave(6, WaveModifier.None, false, EnemyRole.Kite);
        scaling.health = ScalingTuning.SpawnHealthScale(EnemyRole.Kite, EnemyVariant.None, 6, scaling.health, 1f, 1f, 1f, 1f, type.health, 100f);
        var craft = EnemyPool.Spawn(type, new Vector3(30f, 0f, 0f), Quaternion.Identity, scaling, EnemyVariant.None)!;
        report.Row("health of that gunship", craft.Health!.max, "");
        var hand = player.Object.Get<ScriptedPlayer>()!;
        hand.HasCredit = true;
        while (hand.Shots == 0 && Clock.Time < 300f) Loop.Step(1f / 30f);
        var (began, shots) = (Clock.Time, hand.Shots);
        while (!craft.IsDead && Clock.Time - began < 180f) Loop.Step(1f / 30f);
        return (hand.Shots - shots, Clock.Time - began);
    }

    /// <summary>Stands where one sees the sky.</summary>
    private sealed class InTheOpen : ScriptedPlayer
    {
        protected override void Decide() => Post = new Vector3(-29.3f, 0f, 10.2f);
    }

    private static void Cost(Report report)
    {
        Trial.Play("Zirodidez", 4, 1, longest: 1f, prepare: MatchBench.Tough);
        WaveDirector.I!.Enabled = false;
        EnemyPool.DespawnAll();
        PlayerCombat.Local!.Object.Get<ScriptedPlayer>()!.Enabled = false;
        var (empty, _) = Frame();
        Spawn(EnemyRole.Hornet, Drones);
        var (drones, bytes) = Frame();
        report.AtMost("four drones, a frame", (drones - empty) * 1e6, "us", 500);
        report.Row("allocated a frame", bytes, "bytes");
        EnemyPool.DespawnAll();
        Spawn(EnemyRole.Kite, 1);
        var (kite, more) = Frame();
        report.AtMost("a gunship, a frame", (kite - empty) * 1e6, "us", 250);
        report.Row("allocated a frame", more, "bytes");
        EnemyPool.DespawnAll();
    }

    private static void Spawn(EnemyRole role, int count)
    {
        for (var i = 0; i < count; i++) EnemyPool.Spawn(role, PlayerCombat.Local!.Transform.Position + new Vector3(8f, 0f, i * 2f)).Health!.Invulnerable.Hold(WaveDirector.I!);
    }

    /// <summary>The quietest of some rounds: other programs run meanwhile.</summary>
    private static (double Seconds, double Bytes) Frame()
    {
        Loop.StepFor(2f, 1f / 60f);
        var (best, bytes) = (double.MaxValue, 0d);
        for (var round = 0; round < 6; round++)
        {
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < Frames / 6; i++) Loop.Step(1f / 60f);
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalSeconds / (Frames / 6));
            bytes = (GC.GetAllocatedBytesForCurrentThread() - allocated) / (double)(Frames / 6);
        }

        return (best, bytes);
    }
}
