using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// A hundred waves each on two maps: wherever a soldier throws something, it must come down where it was meant to, away from himself and his
/// friends. And what three clouds of smoke add to a look.
/// </summary>
public sealed class TricksBench : Bench
{
    private const int Looks = 4_000;

    /// <summary>Metres from the thrower, from a friend, and from the nearest player, companion or sentry.</summary>
    private const float OwnFeet = EnemyGrenade.FragRadius, Friend = 3f, Missed = 12f;

    private static readonly HashSet<int> Seen = [];
    private static readonly List<string> Faults = [];
    private static readonly int[] Thrown = new int[4];

    public override string Name => "tricks";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        See(report);
        var waves = 0;
        foreach (var map in (string[])["Zirodidez", "Rimeyard"]) waves += Trial.Play<ClimbingPlayer>(map, 5, ClimbTuning.FinalWave, longest: 40_000f, prepare: Begin).Wave;
        Loop.Off(FramePhase.Devices, "tricks");
        foreach (var fault in Faults) Console.WriteLine(fault);
        report.AtLeast("waves watched", waves, "", 200);
        report.Row("grenades", Thrown[0], "");
        report.Row("cans of smoke", Thrown[1], "");
        report.Row("cans of gas", Thrown[2], "");
        report.Row("mines", Thrown[3], "");
        report.AtLeast("thrown altogether", Thrown.Sum(), "", 200);
        report.AtMost("thrown at his own feet, into a wall or beside a friend", Faults.Count, "", 0);
    }

    /// <summary>A match begins with nobody watching, and counts what is thrown from the start.</summary>
    private static void Begin(ScriptedPlayer player)
    {
        MatchBench.Tough(player);
        Seen.Clear();
        Loop.On(FramePhase.Devices, "tricks", Watch);
    }

    private static void See(Report report)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f);
        Scenes.FindFirst<WaveDirector>()!.Enabled = false;
        var dice = new Dice(5);
        var looks = new (Vector3 From, Vector3 To)[Looks];
        for (var i = 0; i < Looks; i++) looks[i] = (new Vector3(dice.Range(-30f, 30f), 1.6f, dice.Range(-30f, 30f)), new Vector3(dice.Range(-30f, 30f), 1.3f, dice.Range(-30f, 30f)));
        for (var i = 0; i < 3; i++) SmokeScreen.Create(new Vector3(i * 14f - 14f, 0f, 4f), SmokeScreen.DefaultRadius, 60f, age: 2f);
        var seen = 0;
        var (smoky, clear) = Measure.Compare(() =>
        {
            foreach (var (from, to) in looks)
                if (Combatant.CanSee(from, to)) seen++;
        }, () =>
        {
            foreach (var (from, to) in looks)
                if (!Combatant.SightBlocked(from, to)) seen++;
        }, runs: 10, turns: 20);
        report.Row("a look", clear.Microseconds / Looks, "us");
        report.AtMost("a look with three clouds about, against one that smoke doesn't hinder", smoky.Microseconds / clear.Microseconds, "x", 1.1);
        report.AtMost("allocated", smoky.Bytes, "bytes", 0);
        var spots = Scenes.FindAll<SpawnRegion>().Select(region => region.points[0].Position).ToArray();
        var next = 0;
        var place = Measure.Of(() => MineSpots.Pick(spots[next++ % spots.Length], PlayerCombat.Local!.Transform.Position), runs: 20);
        report.AtMost("choosing a place for a mine", place.Microseconds / 1000, "ms", 2);
    }

    /// <summary>Every frame: whatever is new in the air is foretold to its end.</summary>
    private static void Watch()
    {
        foreach (var grenade in EnemyGrenade.Live)
        {
            // A drone hangs right above whom it means, and has flown off when its grenade bursts.
            if (grenade is { IsEnemy: true, FuseLeft: <= 0f } && grenade.Attacker.Live()?.Get<EnemyAI>() is { IsDead: false, Flies: true } drone && Vector3.Distance(grenade.Position, drone.Transform.Position) < OwnFeet)
                Note(drone, "and stayed above it", grenade.Position);
            // What falls from a dying hand has a fuse of its own.
            if (!grenade.IsEnemy || !Seen.Add(grenade.GrenadeId) || grenade.Attacker.Live()?.Get<EnemyAI>() is not { IsDead: false, IsWounded: false } thrower) continue;
            Thrown[0]++;
            var flight = new ThrowFlight(ThrowForm.Grenade, grenade.Position, grenade.Object.Get<ThrownGrenade>()!.Velocity) { SolidGlass = true };
            var end = flight.Foretell(grenade.FuseLeft, new Vector3[128]).End;
            var frag = grenade.Kind == EnemyGrenadeKind.Frag;
            if (frag && !thrower.Flies && Vector3.Distance(end, thrower.Transform.Position) < OwnFeet) Note(thrower, "at his own feet", end);
            if (frag && EnemyAI.Alive.Exists(one => one != thrower && !one.IsDead && one.Archetype?.Is(EnemyTraits.Flies) != true && Vector3.Distance(one.Transform.Position, end) < Friend)) Note(thrower, "beside a friend", end);
            // Whoever has run away since is missed, and rightly so.
            if (!IsNear(thrower.LastSeenPlace) && !Combatant.PlayerSide.Concat(Combatant.Structures).Any(one => one.IsActive && IsNear(one.Transform.Position))) Note(thrower, "far from everybody", end);

            bool IsNear(Vector3 place) => Vector3.Distance(place, end) <= Missed;
        }

        foreach (var bomb in PlantedBomb.All)
            if (Seen.Add(bomb.BombId)) Thrown[3]++;
        foreach (var can in Canister.All)
            if (Seen.Add(can.ThrownId)) Thrown[can is SmokeCanister ? 1 : 2]++;
    }

    private static void Note(EnemyAI who, string what, Vector3 end) =>
        Faults.Add($"{Scenes.Active.Name}, wave {WaveDirector.I!.CurrentWave}: {who.Archetype!.displayName} at {who.Transform.Position:0.0} threw {what}, to {end:0.0}; the player at {PlayerCombat.Local!.Transform.Position:0.0}");
}
