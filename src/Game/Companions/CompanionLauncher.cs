namespace Quellor;

/// <summary>
/// A grenade launcher for groups and plates, and a heavy gun for whoever comes too close for it. It never fires where a friend would feel it.
/// </summary>
public sealed class CompanionLauncher : CompanionKit
{
    // Metres at which the gun comes up, and beyond which it goes down again; farther out when the launcher is empty.
    private const float GunWithin = 5f, GunUntil = 7f, GunWithinWhenDry = 12f, GunUntilWhenDry = 14f;

    /// <summary>Degrees that he may look past the place at which he fires.</summary>
    private const float AimedWithin = 14f;

    /// <summary>Metres that a grenade may end from where it is meant to, as something stands in its way.</summary>
    private const float BurstsWithin = 2.5f;

    /// <summary>A blast close by harms no friend, but players don't like it next to them.</summary>
    private const float PlayerRoom = 3f;

    /// <summary>Metres that it must pass above whatever is in front of the target.</summary>
    private const float Clears = 0.15f;

    /// <summary>Metres before whatever it strikes: a blast doesn't begin inside a wall.</summary>
    private const float OffWalls = 0.05f;

    private const float Arms = 1.5f, DudDamage = 55f, RemembersFor = 1.5f;
    private const int ArcSteps = 12;

    private static readonly RemoteCall<CompanionLauncher, (int id, Vector3 origin, Vector3 velocity)> Launched = new(SendTo.Everyone, (kit, shot) => kit.Fly(shot.id, shot.origin, shot.velocity));

    private static readonly RemoteCall<CompanionLauncher, (int id, Vector3 at)> Burst = new(SendTo.Everyone, (kit, burst) =>
    {
        if (kit._flying.Remove(burst.id, out var grenade) && grenade.Exists()) grenade.Remove();
        PlayerEquipment.Blast(burst.at, 0.9f, claymore: false);
    });

    private readonly Replicated<bool> _gunUp = new();
    private readonly Dictionary<int, LauncherGrenade> _flying = [];

    private AnimHookup.CloseRangeSwitch _switch;
    private float _handsReadyAt, _nextLaunch, _restockAt;
    private int _lastId;
    private bool _saidEmpty;

    /// <summary>He has his gun in his hands, and the launcher on his back.</summary>
    public bool IsGunUp => _gunUp.Value;

    /// <summary>Known on the host.</summary>
    public int Rounds { get; private set; }

    /// <summary>Raised on every peer when a grenade leaves it.</summary>
    public Signal Fired { get; } = new();

    public override float Reach => Companion.Def.launchMaxRange;

    public override bool HoldsGun => !_switch.smg || Clock.Time < _handsReadyAt;

    public override bool IsLoaded => Rounds > 0;

    public override void Begin()
    {
        Refill();
        _nextLaunch = Clock.Time + 2f;
    }

    public override void Refill() => (Rounds, _saidEmpty, _restockAt) = (Companion.Def.roundsPerWave, false, 0f);

    public override void Act(float delta)
    {
        var dry = Rounds < 1;
        if (_switch.Step(NearestEnemy(), delta, dry ? GunWithinWhenDry : GunWithin, dry ? GunUntilWhenDry : GunUntil)) Take(gun: _switch.smg);
    }

    /// <summary>On the ground one hand has to do.</summary>
    public override void Broken(CompanionBreak why)
    {
        _switch.Reset(toSmg: why == CompanionBreak.Downed);
        _gunUp.Value = _switch.smg;
    }

    public override float Preference(CompanionAI.Track track)
    {
        if (!track.visible) return 0f;
        var neighbours = 0;
        foreach (var other in Companion.Tracks)
            if (other != track && other.visible && Vector3.Distance(other.At, track.At) <= Companion.Def.blastRadius) neighbours++;
        return LauncherRules.Preference(Companion.Def, track.distance, IsPlated(track), neighbours);
    }

    public override void Think()
    {
        var now = Clock.Time;
        if (Rounds < 1) Restock(now);
        if (Rounds < 1 || _switch.smg || now < Math.Max(_nextLaunch, _handsReadyAt) || !Companion.HandsFree || Companion.IsHurried || Companion.ReadyTarget is not { } target) return;
        var (def, eye) = (Companion.Def, Companion.Eye);
        var aim = MiddleAround(target);
        var way = (aim - eye).Flat();
        if (way.Length() < def.launchMinRange || way.Length() > def.launchMaxRange || Look.Angle(Companion.AimDirection.Flat(), way) > AimedWithin) return;
        // Whoever hides behind something low is hit himself: beside his feet it would burst on the wrong side.
        var feet = aim + Vector3.UnitY * 0.2f;
        var harms = Harms(feet, target, out var velocity, out var burst) || Harms(target.body.ChestPoint, target, out velocity, out burst);
        if (!harms || Companion.FriendInLine(eye, velocity.Direction(), way.Length()) || Companion.FriendInLine(eye, (target.body.ChestPoint - eye).Direction(), target.distance))
        {
            _nextLaunch = now + 0.5f;
            Companion.TellBlocked();
        }
        else if (!IsSafe(burst, aim, way.Length())) _nextLaunch = now + 0.5f;
        else
        {
            Rounds--;
            _nextLaunch = now + def.launchInterval;
            Companion.TellFired(target.body.ChestPoint);
            Launched.Send(this, (++_lastId, eye, velocity));
        }
    }

    private static bool IsPlated(CompanionAI.Track track) => track.type.Is(EnemyTraits.Plated);

    private void Take(bool gun)
    {
        _handsReadyAt = Clock.Time + (gun ? AnimHookup.ToSmgInHands : AnimHookup.ToLauncherInHands);
        _gunUp.Value = gun;
        Companion.HoldFire();
    }

    /// <summary>A mine on his way is a task for the gun.</summary>
    private float NearestEnemy()
    {
        if (Companion.IsBeforeMine) return 0f;
        var nearest = float.MaxValue;
        foreach (var track in Companion.Tracks)
            if (track.KnownWithin(1f) && track.enemy.Exists() && !track.enemy.IsDead) nearest = Math.Min(nearest, Maths.FlatDistance(track.At, Transform.Position));
        return nearest;
    }

    /// <summary>The middle of all whom one blast would reach together with the target.</summary>
    private Vector3 MiddleAround(CompanionAI.Track target)
    {
        var (sum, count) = (target.At, 1);
        foreach (var track in Companion.Tracks)
        {
            if (track == target || !track.KnownWithin(RemembersFor) || Vector3.Distance(track.At, target.At) > Companion.Def.blastRadius) continue;
            sum += track.At;
            count++;
        }

        return sum / count;
    }

    /// <summary>A grenade for this place can be fired, ends near it, and reaches the target from there.</summary>
    private bool Harms(Vector3 aim, CompanionAI.Track target, out Vector3 velocity, out Vector3 burst)
    {
        var eye = Companion.Eye;
        burst = aim;
        if (!LauncherRules.LaunchVelocity(eye, aim, LauncherGrenade.MuzzleSpeed, out velocity)) return false;
        burst = Foretell(eye, velocity, aim);
        return Vector3.Distance(burst, aim) <= BurstsWithin && !Explosions.BlastBlocked(Explosions.BlastEye(burst), target.body.ChestPoint);
    }

    /// <summary>Where it will burst: at its goal, or at the first thing in its way. Panes let it through.</summary>
    private static Vector3 Foretell(Vector3 from, Vector3 velocity, Vector3 aim)
    {
        var time = Maths.FlatDistance(aim, from) / Math.Max(0.1f, velocity.Flat().Length()) * 1.15f;
        var at = from;
        for (var step = 1; step <= ArcSteps; step++)
        {
            var t = time * step / ArcSteps;
            var next = from + velocity * t + Physics.Gravity * (0.5f * t * t) - Vector3.UnitY * (Clears * step / ArcSteps);
            var way = next - at;
            if (ThrowGlass.Cast(at, ThrowForm.Shell.Radius, way.Direction(), out var hit, way.Length(), Combatant.EnvMask, StartOverlap.Skip)) return hit.Point + hit.Normal * OffWalls;
            at = next;
        }

        return aim;
    }

    /// <summary>Nobody of ours is near; when it has to be close, at least no player.</summary>
    private bool IsSafe(Vector3 burst, Vector3 aim, float distance)
    {
        var close = distance < LauncherRules.CloseRange;
        var room = close ? PlayerRoom : Companion.Def.friendlySafeRadius;
        foreach (var friend in Combatant.PlayerSide)
        {
            if (!friend.IsActive || (close && !friend.isHuman)) continue;
            var at = friend.Transform.Position;
            if (Vector3.Distance(at, burst) < room || Vector3.Distance(at, aim) < room) return false;
        }

        return true;
    }

    /// <summary>Whoever has fired all of them finds one more now and then.</summary>
    private void Restock(float now)
    {
        if (!_saidEmpty) Companion.Say(CompanionVoice.Line.OutOfAmmo, Transform.Position);
        _saidEmpty = true;
        var seconds = Companion.Def.launcherRestockSeconds;
        if (seconds <= 0f) return;
        if (_restockAt <= 0f) _restockAt = now + seconds;
        if (now < _restockAt) return;
        (Rounds, _restockAt) = (1, 0f);
    }

    private void Fly(int id, Vector3 origin, Vector3 velocity)
    {
        // Duds leave without a word.
        foreach (var (old, gone) in _flying)
            if (!gone.Exists()) _flying.Remove(old);
        var mouth = Companion.Body.MuzzlePosition ?? origin;
        _flying[id] = LauncherGrenade.Spawn(id, Transform, origin, velocity, mouth, IsServer ? OnBurst : null, IsServer ? OnDud : null, Arms);
        PlayerEquipment.ShowLaunch(mouth, velocity);
        Fired.Raise();
    }

    private void OnBurst(LaunchedRound grenade, Vector3 at)
    {
        if (!IsSpawned) return;
        var def = Companion.Def;
        Explosions.ServerDamage(at, def.blastRadius, def.blastDamage * Companion.LeaderScale, Object, Team.Players, out var kills, def.blastEdge);
        Burst.Send(this, (grenade.RoundId, at));
        if (kills > 0) Companion.ThinkSoon();
    }

    private void OnDud(LauncherGrenade grenade, Health struck, Vector3 at)
    {
        if (!IsSpawned || struck.team == Team.Players) return;
        var way = grenade.Velocity.Direction();
        struck.ApplyDamage(new DamageInfo
        {
            amount = DudDamage, point = at, direction = way, attacker = Object, origin = Transform.Position, attackerTeam = Team.Players, kind = DamageKind.Melee,
        });
    }
}
