/*
 * Decides whether a grenade makes a soldier drop what it is doing, and carries out the dive.
 * Player grenades go on a list that the soldiers share; GrenadeFlee prunes it, asks Threat for the
 * nearest danger, and then dives or runs. A dive lives in _diveT: ReactUpdate calls DiveStep while
 * that is not negative, and GrenadeFlee keeps its hold on a soldier that dives.
 */
namespace Quellor;

// A grenade that lands near: run, or jump when there is no time to run.
public sealed partial class EnemyAI
{
    private const float GrenadeReactChance = 0.55f, GrenadeFleeReaction = 0.45f, PlayerFragFleeScale = 0.95f;
    private const float SameFloor = 3f, FeltWithin = 2.5f, EnemyFragFleeRadius = 5.5f;
    private const float DiveRange = 3.5f, DiveFuseLeft = 1f, DiveDistance = 2.6f, DiveMinRoom = 1.4f;
    /// <summary>
    /// In seconds from its start a dive slides from 0.12 to 0.52, lies until 1.4, and is over at
    /// 1.9.
    /// </summary>
    private const float DiveLaunch = 0.12f, DiveAir = 0.4f, DiveDownEnd = 1.4f, DiveGetUp = 0.5f;

    private static readonly List<PlayerFrag> PlayerFrags = new(8);
    private static long _fragTickFrame = -1;

    /// <summary>
    /// Seconds since the dive began; negative when there is none.
    /// </summary>
    private float _diveT = -1f;
    private float _diveDist;
    private Vector3 _diveDir;
    private Transform? _fleeThreat;
    private bool _fleeReact;
    private float _fleeUntil;

    private readonly record struct PlayerFrag(Transform Thrown, float SeenAt, float BoomAt, float Radius);

    /// <summary>Host: a player has thrown something that soldiers run from.</summary>
    public static void TrackPlayerGrenade(Transform thrown, float fuseSeconds, float radius)
    {
        // A second call for the same grenade keeps the first SeenAt, so the reaction delay doesn't
        // start again.
        if (!Net.IsServer || PlayerFrags.Exists(one => one.Thrown == thrown)) return;
        PlayerFrags.Add(new PlayerFrag(thrown, Clock.Time, Clock.Time + Math.Max(fuseSeconds, 0.1f), radius));
    }

    private static void TickPlayerFrags()
    {
        // The list is static, so the first soldier to ask in a frame prunes it for the others.
        // This has to come before Threat, which reads the position of the grenades on it.
        if (_fragTickFrame == Clock.Frame) return;
        _fragTickFrame = Clock.Frame;
        PlayerFrags.RemoveAll(static one => !one.Thrown.Exists() || Clock.Time > one.BoomAt + 0.2f);
    }

    /// <summary>True when fleeing takes the place of thinking.</summary>
    private bool GrenadeFlee()
    {
        if (!Reacts || Archetype!.Is(EnemyTraits.Lumbers) || ProneHeld || _meleeWindupLeft > 0f) return false;
        if (_diveT >= 0f) return true;
        TickPlayerFrags();
        if (Threat() is not { } threat) return Clock.Time < _fleeUntil;
        // The dice fall once per grenade. Thrown again at each thought, a chance of 0.55 would
        // soon make nearly everybody run.
        if (threat.Thrown != _fleeThreat)
        {
            _fleeThreat = threat.Thrown;
            _fleeReact = Dice.Rules.Chance(GrenadeReactChance);
        }

        if (!_fleeReact) return Clock.Time < _fleeUntil;
        var position = Transform.Position;
        var away = (position - threat.Thrown.Position).Flat();
        // Within 0.1 m of the grenade there is no useful direction away from it, so it goes
        // backwards.
        away = away.LengthSquared() < 0.01f ? -Transform.Forward.Flat().Direction() : away.Direction();
        var near = (position - threat.Thrown.Position).Flat().Length();
        if ((near < DiveRange || threat.BoomAt - Clock.Time < DiveFuseLeft) && TryStartDive(away)) return true;
        var point = position + away * 8f + Side() * Dice.Rules.Range(-2f, 2f);
        ReleaseCover();
        Go(Navigation.Sample(point, 3f, out var onGround) ? onGround : point, run: true);
        _state = State.Advance;
        // Renewed while the threat lasts, so that it runs on for 0.6 s after losing sight of the
        // grenade.
        _fleeUntil = Clock.Time + 0.6f;
        return true;
    }

    private PlayerFrag? Threat()
    {
        PlayerFrag? nearest = null;
        var least = float.MaxValue;
        foreach (var frag in PlayerFrags)
        {
            var at = frag.Thrown.Position;
            var distance = (at - Transform.Position).Flat().Length();
            if (Clock.Time - frag.SeenAt < GrenadeFleeReaction || distance > PlayerFragFleeScale * frag.Radius || distance >= least) continue;
            if (Math.Abs(at.Y - Transform.Position.Y) > SameFloor || (distance > FeltWithin && !Combatant.CanSee(EyePoint, at + Vector3.UnitY * 0.15f))) continue;
            (nearest, least) = (frag, distance);
        }

        // The least distance carries over from the first loop, so one of these wins only when it
        // is strictly nearer than the nearest player grenade.
        foreach (var grenade in EnemyGrenade.Live)
        {
            var at = grenade.Position;
            var distance = (at - Transform.Position).Flat().Length();
            if (grenade.Consumed || grenade.Age < GrenadeFleeReaction || distance > EnemyFragFleeRadius || distance >= least) continue;
            if (distance > FeltWithin && !Combatant.CanSee(EyePoint, at + Vector3.UnitY * 0.15f)) continue;
            (nearest, least) = (new PlayerFrag(grenade.Transform, grenade.SpawnTime, grenade.FuseEnd, EnemyFragFleeRadius), distance);
        }

        return nearest;
    }

    private bool TryStartDive(Vector3 away)
    {
        if (!OnMesh || IsFlashed) return false;
        // Keeps 0.2 m from the edge of the mesh. An edge at 1.5 m leaves 1.3 m, too little to
        // dive; one at 2 m gives a dive of 1.8 m.
        var room = Navigation.Ray(Transform.Position, Transform.Position + away * DiveDistance, out var edge) ? edge.Distance - 0.2f : DiveDistance;
        if (room < DiveMinRoom) return false;
        (_diveDir, _diveT, _diveDist) = (away, 0f, Math.Min(room, DiveDistance));
        Transform.Rotation = Look.Along(away);
        _agent!.ResetPath();
        Halt();
        ReleaseCover();
        CancelMelee();
        GrenadeCancel();
        SetRole(RsDuck, false);
        SetRole(RsDive, true);
        _fleeUntil = 0f;
        _state = State.Advance;
        return true;
    }

    private bool DiveStep(float delta)
    {
        _diveT += delta;
        if (OnMesh)
        {
            Halt();
            // The air time is fixed and the speed follows from the distance: 2.6 m in 0.4 s is 6.5
            // m/s, and a shorter dive is slower.
            if (_diveT is > DiveLaunch and <= DiveLaunch + DiveAir) _agent!.Move(_diveDir * (_diveDist / DiveAir * delta));
        }

        // The flag falls before _diveT is reset, so the frame stays held for another 0.5 s while
        // it gets up.
        if (_diveT >= DiveDownEnd) SetRole(RsDive, false);
        StopRanged(delta);
        if (_diveT < DiveDownEnd + DiveGetUp) return true;
        _diveT = -1f;
        _thinkTimer = 0f;
        _reactionLeft = Math.Max(_reactionLeft, 0.3f);
        return false;
    }
}
