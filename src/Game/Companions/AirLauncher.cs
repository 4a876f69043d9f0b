namespace Quellor;

/// <summary>A launcher on her back whose rockets follow aircraft, and nothing else. It comes up when one is in sight and a rocket is nearly ready.</summary>
public sealed class AirLauncher : CompanionKit
{
    private const float Farthest = 90f, Nearest = 6f;

    /// <summary>Seconds to raise it, and for which it stays up after a shot.</summary>
    private const float RaisesIn = 0.8f, StaysUp = 1.2f;

    /// <summary>Seconds for which somebody out of sight still counts, after which she gives up, and until she tries again.</summary>
    private const float Remembers = 1f, GivesUpAfter = 3.8f, TriesAgainAfter = 2f;

    private const float AimedWithin = 12f, TurnsBy = 160f;

    /// <summary>The share that others close by get. The fuse is a distance: a rocket turns after its target from the start.</summary>
    private const float SplashShare = 0.5f, SplashRadius = 3f, Fuse = 1.5f, HitWithin = 2f;

    private static readonly RemoteCall<AirLauncher, (int id, Vector3 origin, Vector3 velocity, ulong target)> Launched =
        new(SendTo.Everyone, (kit, shot) => kit.Fly(shot.id, shot.origin, shot.velocity, shot.target));

    private static readonly RemoteCall<AirLauncher, (int id, Vector3 at)> Burst = new(SendTo.Everyone, (kit, burst) =>
    {
        if (kit._flying.Remove(burst.id, out var rocket) && rocket.Exists()) rocket.Remove();
        Fx.Explosion(burst.at, 0.7f);
        AudioPlayer.Play3D(Sfx.Explosion, burst.at, 0.85f, Dice.Effects.Range(1.1f, 1.25f), 140f);
    });

    /// <summary>Metres within which enemies hear a launch.</summary>
    private const float Loudness = 60f;

    /// <summary>Seconds between two rockets.</summary>
    public float every = 6f;

    /// <summary>For so many seconds it stays up once nothing flies any more; 0 puts it down between two rockets, and when no shot comes about.</summary>
    public float stays;

    /// <summary>What a rocket does to an aircraft.</summary>
    public float damage = 420f;

    private readonly Replicated<bool> _up = new();
    private readonly Dictionary<int, RocketProjectile> _flying = [];

    private float _lastContact = -99f, _raisedAt = -99f, _lastShot = -99f, _readyAt;
    private int _lastId;

    public bool IsUp => _up.Value;

    /// <summary>Raised on every peer when a rocket leaves it.</summary>
    public Signal Fired { get; } = new();

    public override bool HoldsGun => IsUp || (IsNearlyReady && Companion.ReadyTarget is { enemy.Flies: true });

    private bool IsNearlyReady => !StaysOnHerBack && (stays > 0f || Clock.Time >= _readyAt - RaisesIn);

    /// <summary>She is with somebody who is down, or told to shoot somebody on the ground: that is done with the gun.</summary>
    private bool StaysOnHerBack => Companion.Goal == CompanionGoal.Revive || Companion.Focus is { Flies: false };

    public override void Begin() => _readyAt = Clock.Time + 2f;

    public override void Broken(CompanionBreak why) => _up.Value = false;

    /// <summary>Rotors are loud, and nobody knows them better.</summary>
    public override bool ListensFor(EnemyAI enemy) => enemy.Flies;

    /// <summary>Drones before everything else.</summary>
    public override float Preference(CompanionAI.Track track) => !track.enemy.Flies || track.distance > Farthest || !(IsUp || IsNearlyReady) ? 0f : track.type.IsDrone ? 6f : 4f;

    public override void Think()
    {
        var now = Clock.Time;
        foreach (var track in Companion.Tracks)
            if (track.enemy.Exists() && track.enemy.Flies && !track.enemy.IsDead && track.distance <= Farthest && now - track.lastSeen < Remembers) _lastContact = now;
        if (stays <= 0f && IsUp && now - _raisedAt > GivesUpAfter && now - _lastShot > GivesUpAfter) (_lastContact, _readyAt) = (-99f, Math.Max(_readyAt, now + TriesAgainAfter));
        Raise(Companion.HandsFree && Companion.Goal != CompanionGoal.Revive && Object.Get<CompanionMedkits>() is not { HoldsGun: true }
            && (now - _lastShot < StaysUp || (now - _lastContact < Math.Max(Remembers, stays) && IsNearlyReady)));
        if (!IsUp || now < Math.Max(_readyAt, _raisedAt + RaisesIn) || Companion.ReadyTarget is not { enemy.Flies: true } target) return;

        var origin = Companion.Eye + Transform.Right * 0.15f;
        var way = target.body.ChestPoint - origin;
        if (way.Length() is < Nearest or > Farthest || Look.Angle(Companion.AimDirection, way) > AimedWithin + MathF.Atan2(target.body.hullRadius, way.Length()) * Maths.RadiansToDegrees) return;
        if (Companion.FriendInLine(origin, way.Direction(), Math.Min(way.Length(), 15f)))
        {
            _readyAt = now + 0.5f;
            return;
        }

        (_lastShot, _readyAt) = (now, now + every);
        Companion.TellFired(target.body.ChestPoint);
        NoiseBus.Emit(origin, Loudness, Team.Players);
        Launched.Send(this, (++_lastId, origin, way.Direction() * RocketProjectile.Speed, target.enemy.ObjectId));
    }

    private void Raise(bool up)
    {
        if (up == IsUp) return;
        _up.Value = up;
        if (up) _raisedAt = Clock.Time;
        Companion.HoldFire();
    }

    private void Fly(int id, Vector3 origin, Vector3 velocity, ulong targetId)
    {
        foreach (var (old, gone) in _flying)
            if (!gone.Exists()) _flying.Remove(old);
        var target = NetworkObject.Find(targetId).Live();
        var mouth = Object.Get<AirTube>()?.Mouth ?? origin;
        var rocket = RocketProjectile.Spawn(id, origin, velocity, mouth, Transform, IsServer ? OnBurst : null);
        rocket.OnlyAircraft = true;
        rocket.SetHoming(target?.Transform, Fuse + (target?.Object.Get<Combatant>()?.hullRadius ?? 0f), TurnsBy);
        _flying[id] = rocket;
        AudioPlayer.Cue3D("Weapons/mortar__launch", Sfx.Explosion, mouth, 0.85f, 1.3f, 80f);
        Fx.MuzzleSmoke(mouth, velocity.Direction(), null);
        Fired.Raise();
    }

    /// <summary>Whoever it came close to gets all of it, other aircraft beside it half.</summary>
    private void OnBurst(LaunchedRound rocket, Vector3 at)
    {
        if (!IsSpawned) return;
        var full = damage * Companion.LeaderScale;
        var (hit, nearest) = ((EnemyAI?)null, HitWithin);
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Flies && !enemy.IsDead && SkinDistance(enemy, at) is var distance && distance <= nearest) (hit, nearest) = (enemy, distance);
        foreach (var enemy in EnemyAI.Alive.Backwards())
            if (enemy.Flies && !enemy.IsDead && (enemy == hit || SkinDistance(enemy, at) <= SplashRadius)) Harm(enemy, at, rocket.Velocity.Direction(), enemy == hit ? full : SplashShare * full);

        Burst.Send(this, (rocket.RoundId, at));
        Companion.ThinkSoon();
    }

    private static float SkinDistance(EnemyAI enemy, Vector3 at) => enemy.Combatant.Live() is { } body ? Math.Max(0f, Vector3.Distance(body.ChestPoint, at) - body.hullRadius) : float.MaxValue;

    private void Harm(EnemyAI enemy, Vector3 at, Vector3 way, float amount) => enemy.Health!.ApplyDamage(new DamageInfo
    {
        amount = amount * enemy.Archetype!.damageTaken * Explosions.FriendlyBlast(enemy.Combatant!), point = at, direction = way, attacker = Object, origin = Transform.Position,
        attackerTeam = Team.Players, kind = DamageKind.Explosion,
    });
}
