using System.Globalization;

namespace Quellor;

// The last of a wave mustn't sit in a corner while the squad looks for them.
public sealed partial class WaveDirector
{
    private const string StallTag = "[WAVE-STALL 1020]";

    private const int PointsAsked = 8;

    /// <summary>Metres from one place on a way to the next that is looked at.</summary>
    private const float WayStep = 3f;

    /// <summary>Seconds between two looks for those who have left a post and are still far away, and for those who come for a player who sees nobody.</summary>
    private const float LooksBehindEvery = 3f, HurriesEvery = 1f;

    /// <summary>Where they stood at the last act, and their metres on foot to the squad.</summary>
    private readonly Dictionary<EnemyAI, (Vector3 At, float Way)> _stallPlaces = [];
    private readonly List<Transform> _nearPoints = [];
    private WaveStallRules.Clock _stallClock;
    private float _stallSeenAt, _calmSince, _moreCameAt, _looksBehindAt, _hurriesAt;
    private float _stallDiagAt;

    private void ResetStall()
    {
        _stallClock = default;
        _stallPlaces.Clear();
        _stallSeenAt = _stallDiagAt = _calmSince = _moreCameAt = Clock.Time;
    }

    private void StallStep()
    {
        var now = Clock.Time;
        if (EnemiesRemaining is < 1 or > WaveStallRules.TailMax) _stallDiagAt = now;
        else if (WaveStallRules.DiagDue(Phase == WavePhase.Active, EnemiesRemaining, now, _stallDiagAt))
        {
            _stallDiagAt = now;
            WaveStallDiag();
        }

        var hurt = AnybodyHurtSince(_stallSeenAt);
        _stallSeenAt = now;
        if (hurt) _calmSince = now;
        if (!NobodyComesForNow) _moreCameAt = now;
        var (left, toFind, coming) = Left();
        var inTail = WaveStallRules.InTail(Phase == WavePhase.Active, NobodyComesForNow, toFind, GoesOn);
        var progress = inTail && hurt;
        if (!inTail || progress) _stallPlaces.Clear();
        var act = WaveStallRules.Step(ref _stallClock, inTail, left, progress, now);
        // Who has nobody to fight isn't to wait until his squad has none either.
        var (who, lonely) = LongestWithoutFoe();
        if (WaveStallRules.LeavesPosts(coming, Math.Min(Math.Max(now - _calmSince, lonely), now - _moreCameAt))) CallFromPosts();
        if (who is not null && WaveStallRules.SendsBosses(lonely)) SendBosses(who, lonely);
        if (who is not null && WaveStallRules.Hurries(lonely)) HurryTo(who);
        SendSoldiersInside(alone: coming == 0, who, lonely);
        if (inTail) SendAircraftHome(now);
        if (act == WaveStallRules.Act.None) return;
        foreach (var enemy in EnemyAI.Alive)
            if (!enemy.IsDead && !IsLaunched(enemy) && !ServesBoss(enemy) && !SetsUpGun(enemy) && enemy.Archetype is { } type) GoAfterSquad(enemy, type, act, who);
    }

    /// <summary>
    /// How many are left, after how many of them the squad would have to look, and how many come by themselves. Crews and aircraft never look for the squad, however many there are.
    /// Whoever is left beside them counts, or else they would keep a wave open together. Drones that somebody launches would do so without end.
    /// </summary>
    private static (int All, int ToFind, int Coming) Left()
    {
        var (all, toFind, coming) = (0, 0, 0);
        foreach (var enemy in EnemyAI.Alive)
        {
            if (IsLaunched(enemy)) continue;
            all++;
            if (!HoldsPost(enemy.Archetype) && enemy.Archetype?.Is(EnemyTraits.ComesFromAfar) != true) toFind++;
            if (!enemy.Flies && !Waits(enemy)) coming++;
        }

        return (all, Math.Max(toFind, Math.Min(all, 1)), coming);
    }

    private static bool IsLaunched(EnemyAI enemy) => enemy is { Flies: true, BossMaster.IsDead: false };

    /// <summary>He has a place of his own, from which he doesn't come by himself.</summary>
    internal static bool Waits(EnemyAI enemy) => HoldsPost(enemy.Archetype) || (enemy is { IsBoss: false, Archetype.tactics: EnemyTactics.Snipes });

    /// <summary>The crew of a boss works for him as long as he lives, and leaves with him.</summary>
    private static bool ServesBoss(EnemyAI enemy) => HoldsPost(enemy.Archetype) && enemy is { BossMaster.IsDead: false };

    /// <summary>Whoever was called away now would have carried it there for nothing, and be back with his own gun no sooner.</summary>
    private static bool SetsUpGun(EnemyAI enemy) => enemy.Object.Get<GunCrew>() is { SetsUp: true };

    /// <summary>Whoever was in sight as he left can be brought further on his way later.</summary>
    private void CallFromPosts()
    {
        var looksAgain = Clock.Time >= _looksBehindAt;
        if (looksAgain) _looksBehindAt = Clock.Time + LooksBehindEvery;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy is not { IsDead: false, WoundedActive: false, SeesTarget: false } || (enemy.StallHunting && !looksAgain) || !Waits(enemy) || ServesBoss(enemy) || SetsUpGun(enemy)) continue;
            var target = NearestHuman(enemy.Transform.Position);
            if (IsFarBehind(enemy, enemy.Archetype!, target)) BringNear(enemy, enemy.Archetype!, target, isFarBehind: true);
            if (enemy.StallHunting) continue;
            enemy.ServerStallHunt(target);
            StallLog($"POST: {enemy.Name} leaves its post -> after {target.Live()?.callsign ?? "-"}");
        }
    }

    /// <summary>
    /// The first two who come for a player turn up where nobody sees them do so. His squad leaves them to him. Crews and marksmen stay where their work is, until they are sent after somebody.
    /// So does a boss who is sent after him: he left in somebody's sight, and has the whole map to cross.
    /// </summary>
    private void HurryTo(Combatant who)
    {
        if (Clock.Time < _hurriesAt) return;
        _hurriesAt = Clock.Time + HurriesEvery;
        foreach (var enemy in EnemyAI.Alive)
            if (enemy is { IsDead: false, WoundedActive: false } && (enemy.IsLeftToPlayer || (enemy.IsBoss && enemy.IsSentAfter(who))) && enemy.Target == who && (enemy.StallHunting || !Waits(enemy))
                && IsFarBehind(enemy, enemy.Archetype!, who) && BringNear(enemy, enemy.Archetype!, who, isFarBehind: true)) return;
    }

    /// <summary>
    /// A boss fights whom he has before him, so a player who hides while his squad does that would wait for minutes. He would wait for ever for one who shells him
    /// from where neither sees the other. As long as soldiers are about, they come instead.
    /// </summary>
    /// <param name="lonely">Seconds for which this player has had nobody in sight.</param>
    private void SendBosses(Combatant who, float lonely)
    {
        if (EnemyAI.Alive.Exists(static enemy => enemy is { IsBoss: false, Flies: false, BossMaster: not { IsDead: false } } && !Waits(enemy))) return;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy is not { IsBoss: true, IsDead: false, Flies: false, WoundedActive: false } || enemy.IsSentAfter(who)) continue;
            if (enemy.Target == who && !WaveStallRules.BossComesOut(lonely, Clock.Time - enemy.Health!.LastDamageTime)) continue;
            if (enemy.Target is { isHuman: true, IsTargetable: true } fought && fought != who && !WaveStallRules.BossLeavesPlayer(lonely)) continue;
            if (IsFarBehind(enemy, enemy.Archetype!, who)) BringNear(enemy, enemy.Archetype!, who, isFarBehind: true);
            enemy.ServerStallHunt(who);
            StallLog($"BOSS: {enemy.Name} leaves where he fights from -> after {who.callsign}");
        }
    }

    /// <summary>Whoever holds out under a roof gets his fight all the same: soldiers come down beside him, and the gunship flies away once they are there.</summary>
    /// <param name="lonely">Seconds for which this player has had nobody in sight, though his squad may fight it.</param>
    private void SendSoldiersInside(bool alone, Combatant? who, float lonely)
    {
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.IsDead || enemy.Object.Get<KiteFlight>() is not { IsLeaving: false } flight) continue;
            var idle = alone && !enemy.IsBoss ? Math.Max(flight.IdleFor, Math.Min(lonely, flight.HereFor)) : flight.IdleFor;
            var missed = alone && who is not null && SkyCheck.Covered(who.Transform.Position) ? Math.Min(lonely, flight.HereFor) : 0f;
            if (WaveStallRules.SendsSoldiers(idle, missed, alone, flight.Calls.Times, Clock.Time - flight.Calls.At, enemy.IsBoss))
            {
                flight.Calls = (flight.Calls.Times + 1, Clock.Time);
                DropSoldiers();
            }
            else if (!enemy.IsBoss && flight.Calls.Times > 0 && WaveStallRules.LeavesToSoldiers(idle, alone) && NobodyComesForNow)
            {
                flight.GiveUp();
                for (var left = _queue.RemoveAll(static order => order.role == EnemyRole.Kite); left > 0; left--) DropSoldiers();
            }
        }
    }

    /// <summary>A squad that stays under its roof would keep them circling for ever, one after the other: those who wait for their turn don't come any more.</summary>
    private void SendAircraftHome(float now)
    {
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.IsDead || enemy.Object.Get<KiteFlight>() is not { IsLeaving: false } flight) continue;
            if (!(enemy.IsBoss ? WaveStallRules.BossGivesUp(now - enemy.Health!.LastDamageTime, flight.SparedFor, flight.HereFor) : WaveStallRules.GivesUp(_stallClock, now, flight.HereFor))) continue;
            flight.GiveUp();
            _queue.RemoveAll(static order => order.role == EnemyRole.Kite);
            StallLog($"HOME: {enemy.Name} flies away {Clock.Time - _calmSince:0} s after the last damage");
        }
    }

    private static bool HoldsPost(EnemyArchetype? type) => type is { role: EnemyRole.MortarCrew or EnemyRole.GunCrew };

    /// <param name="lonely">The player who has had nobody in sight for longest.</param>
    private void GoAfterSquad(EnemyAI enemy, EnemyArchetype type, WaveStallRules.Act act, Combatant? lonely)
    {
        var isAircraft = type.Is(EnemyTraits.ComesFromAfar);
        if (isAircraft && act == WaveStallRules.Act.Storm) enemy.Object.Get<KiteFlight>()?.Storm();
        // A fight with a boss takes minutes, and he tires by himself.
        if (enemy.IsBoss && !isAircraft && act == WaveStallRules.Act.Storm) return;
        if (WaveStallRules.Exempt(isAircraft, enemy.WoundedActive))
        {
            StallLog($"{act}: {enemy.Name} ({type.role}) exempt, left as it is");
            return;
        }

        var target = Sought();
        // A bulwark at the far end of the map would take half a minute.
        var isFarBehind = act == WaveStallRules.Act.Hunt && IsFarBehind(enemy, type, target);
        if ((isFarBehind || act == WaveStallRules.Act.Relocate) && BringNear(enemy, type, target, isFarBehind)) target = Sought();
        // Whoever still stands in sight by then, and nobody fights him, comes closer.
        enemy.ServerStallHunt(target, storm: act == WaveStallRules.Act.Storm || (act == WaveStallRules.Act.Relocate && enemy.SeesTarget));
        var way = WayTo(target, enemy.Transform.Position);
        _stallPlaces[enemy] = (enemy.Transform.Position, way);
        if (act == WaveStallRules.Act.Storm) StallLog($"STORM: {enemy.Name} ({type.role}) fights without end -> at {target.Live()?.callsign ?? "-"} from {way:0} m");
        if (act == WaveStallRules.Act.Hunt)
            StallLog($"HUNT: {enemy.Name} ({type.role}) {WaveStallRules.HuntAfter:0} s with no damage either way -> after {target.Live()?.callsign ?? "-"} at {way:0} m");

        // A boss on his way from one player to another would turn back to the one he comes from.
        Combatant? Sought() => enemy.IsBoss && lonely is not null && enemy.IsSentAfter(lonely) ? lonely : NearestHuman(enemy.Transform.Position);
    }

    /// <summary>Whoever goes round to where he sees somebody on a roof would begin that way anew.</summary>
    private bool IsFarBehind(EnemyAI enemy, EnemyArchetype type, Combatant? target) => enemy is { SeesTarget: false, GoesRound: false } && WaveStallRules.IsFarBehind(WayTo(target, enemy.Transform.Position), type.runSpeed);

    /// <summary>Metres on foot: as the crow flies, whoever runs around a cliff gets nowhere.</summary>
    private float WayTo(Combatant? target, Vector3 from) => target.Exists() ? NavDistance(from, target.Transform.Position) : 0f;

    /// <summary>Puts an enemy that gets nowhere on a hidden spawn point near the squad, and one who comes from far away further on his way. Nobody sees him go.</summary>
    /// <param name="isFarBehind">It does come, but would take too long.</param>
    private bool BringNear(EnemyAI enemy, EnemyArchetype type, Combatant? target, bool isFarBehind)
    {
        var at = enemy.Transform.Position;
        var known = _stallPlaces.TryGetValue(enemy, out var last);
        // Whoever stood still has got nowhere, however near the squad came by itself.
        var closed = !known ? float.MaxValue : Math.Min(enemy.GoesRound ? float.MaxValue : last.Way - WayTo(target, at), Vector3.Distance(last.At, at));
        var (onGround, hasWay) = (enemy.Walk.OnMesh, LateSpots.ReachesHuman(enemy.Walk.Foothold));
        if (!isFarBehind && !WaveStallRules.NeedsRelocate(onGround, hasWay, closed)) return false;
        // To a squad on top of containers nobody has a way, and he isn't lost for that.
        if (onGround && (hasWay || isFarBehind) && (PlayerEquipment.AnyMissileFlies || !IsUnseen(at, 0f))) return false;
        if ((Nearer(target, UnseenOnWay(at, target), isFarBehind ? HiddenPointBeside(target) : null) ?? HiddenPointNearSquad(at)) is not { } place || (isFarBehind && WayTo(target, place) >= WayTo(target, at)) || !enemy.ServerPutAt(place))
        {
            if (!isFarBehind) StallLog($"RELOCATE: {enemy.Name} ({type.role}) no hidden point near the squad right now, kept");
            return false;
        }

        StallLog($"RELOCATE: {enemy.Name} ({type.role}) {(onGround ? "" : "off the NavMesh, ")}{(hasWay ? "" : "no path, ")}closed {(known ? closed.ToString("0", CultureInfo.InvariantCulture) : "-")} m in {Clock.Time - _calmSince:0} s idle -> hidden point {place:F0}");
        return true;
    }

    /// <summary>The last place on somebody's way to the squad at which he can turn up.</summary>
    private Vector3? UnseenOnWay(Vector3 from, Combatant? target)
    {
        if (!target.Exists() || !Navigation.FindPath(from, target.Transform.Position, _navPath) || _navPath.Status != PathStatus.Complete) return null;
        for (var corner = _navPath.Corners.Count - 1; corner > 0; corner--)
        {
            var (near, far) = (_navPath.Corners[corner], _navPath.Corners[corner - 1]);
            var length = Vector3.Distance(near, far);
            for (var back = 0f; back < length; back += WayStep)
                if (Navigation.Sample(Vector3.Lerp(near, far, back / length), 1f, out var ground) && Vector3.Distance(ground, from) >= WaveStallRules.CloseMin && IsHidden(ground)) return ground;
        }

        return null;
    }

    /// <summary>Behind the gate that is nearest to somebody as the crow flies: on open ground, all of a way may be in sight.</summary>
    private Vector3? HiddenPointBeside(Combatant? target)
    {
        if (!target.Exists()) return null;
        var (best, least) = ((Vector3?)null, float.MaxValue);
        for (var i = 0; i < _regions.Length; i++)
        {
            if (!IsOpen(i) || Vector3.DistanceSquared(_regions[i].GatePosition, target.Transform.Position) is var away && away >= least) continue;
            foreach (var point in _regions[i].points)
            {
                if (!PointValid(point) || !Navigation.Sample(point.Position, NearGround, out var ground)) continue;
                (best, least) = (ground, away);
                break;
            }
        }

        return best;
    }

    private Vector3? Nearer(Combatant? target, Vector3? one, Vector3? other) =>
        one is { } first && other is { } second ? WayTo(target, first) <= WayTo(target, second) ? one : other : one ?? other;

    /// <summary>From where the way on foot is shortest. Looking for one takes time, so only the nearest as the crow flies are asked.</summary>
    /// <param name="stuck">Somebody gets no further here.</param>
    private Vector3? HiddenPointNearSquad(Vector3 stuck)
    {
        var centre = GatherRefs();
        _nearPoints.Clear();
        for (var i = 0; i < _regions.Length; i++)
            if (IsOpen(i)) _nearPoints.AddRange(_regions[i].points);
        _nearPoints.Sort((one, other) => Vector3.DistanceSquared(one.Position, centre).CompareTo(Vector3.DistanceSquared(other.Position, centre)));
        var (best, least, asked) = ((Vector3?)null, float.MaxValue, 0);
        foreach (var point in _nearPoints)
        {
            if (!PointValid(point) || !Navigation.Sample(point.Position, NearGround, out var ground) || Vector3.Distance(ground, stuck) < WaveStallRules.CloseMin || !LateSpots.ReachesHuman(ground)) continue;
            var way = WayTo(NearestHuman(ground), ground);
            if (way < least) (best, least) = (ground, way);
            if (++asked == PointsAsked) break;
        }

        return best ?? GateToSquad(centre);
    }

    private static bool AnybodyHurtSince(float time)
    {
        foreach (var enemy in EnemyAI.Alive)
            if (!IsLaunched(enemy) && enemy.Health.Live()?.LastDamageTime >= time) return true;
        foreach (var body in Combatant.PlayerSide)
            if (body.health.Live()?.LastDamageTime >= time) return true;
        foreach (var built in Combatant.Structures)
            if (built.health.Live()?.LastDamageTime >= time) return true;
        return false;
    }

    /// <summary>Everything that could keep the wave from ending.</summary>
    private void WaveStallDiag()
    {
        var side = string.Concat(Combatant.PlayerSide.Select(static body => string.Create(CultureInfo.InvariantCulture,
            $" {body.callsign}({(body.isHuman ? "H" : "AI")}{(body.IsTargetable ? "" : ",untargetable")})@{body.Transform.Position:F0}")));
        var (pushes, idle, humans) = (_def?.pushes.Length ?? 0, _stallClock.running ? Clock.Time - _stallClock.since : 0f, Combatant.PlayerSide.Count(static body => body.isHuman));
        StallLog($"remaining={EnemiesRemaining} alive={EnemyAI.Alive.Count} queued={_queue.Count} heavyPending={_heavyPending.Count} late={_late.Count} pushes={_pushIndex}/{pushes} idle={idle:0}s stage={_stallClock.stage} humans={humans} side:{side}",
            "DIAG ");
        foreach (var enemy in EnemyAI.Alive)
            Log.Info($"{StallTag} DIAG  - {enemy.ServerStallDiag(_navPath, NearestHuman(enemy.Transform.Position))}{(enemy.IsSpawned ? "" : " NOT-SPAWNED")}");
    }

    private void StallLog(FormattableString words, string kind = "") => Log.Info(string.Create(CultureInfo.InvariantCulture, $"{StallTag} {kind}w={CurrentWave} ") + words.ToString(CultureInfo.InvariantCulture));
}
