namespace Quellor;

// Whom to fight and where he may be: by sight, by noise, by where a bullet came from.
public sealed partial class EnemyAI
{
    private const float HintInterval = 6f;
    private const float HintOffset = 8f;
    private const float SuppressRadius = 1.5f;
    private const float NearMissRadius = 1f;
    private const float SightBonusWithin = 30f;
    private const float BulwarkPeopleRange = 30f;
    private const float RecentDamage = 4f;

    /// <summary>From the first of these waves on soldiers go for players rather than for their companions; from the second on players seem so many metres nearer.</summary>
    private const float PlayersFirstFrom = 15f, PlayersFirstFully = 25f, PlayersSeemNearer = 12f;
    private const float GlanceSeconds = 1.5f;
    private const float FlashMin = 1f, FlashMax = 2.5f;

    private const float StandingEye = 1.6f, CrouchedEye = 1.3f, WoundedEye = 0.8f, WoundedChest = 0.2f, ProneEyeUp = 0.38f, ProneEyeAhead = 0.3f;

    /// <summary>Metres before the end of a way, to a sentry that may close it, and seconds for which he goes after one that is farther away.</summary>
    private const float WayEnds = 1.5f, ClearsWithin = 4f, ClearsFor = 120f;

    /// <summary>Seconds until he looks again what may close his way, and metres from a sentry to the ground on either side of it.</summary>
    private const float LooksForItEvery = 1f, BesideIt = 1.3f;

    /// <summary>Metres from which he tears it down, seconds between two blows, and what one does to it.</summary>
    private const float TearsWithin = 2.6f, TearsEvery = 1f, TearsOff = 60f;

    private Combatant? _target;
    private Combatant? _inTheWay;
    private float _looksForItAt, _clearsUntil, _nextTear;
    private Combatant? _pressureTarget;
    private bool _hasLastKnown;
    private bool _lastKnownReached;
    private Vector3 _lastKnownPos;
    private float _lastKnownTime = -99f;
    private float _nextHintTime;

    /// <summary>Since it has last seen the target.</summary>
    private int _hints;

    /// <summary>Whom it fights; known on the host.</summary>
    public Combatant? Target => _target;

    /// <summary>The target was in sight at the last look.</summary>
    public bool SeesTarget { get; private set; }

    public float LastSeenTime { get; private set; } = -99f;

    public Vector3 LastSeenPlace { get; private set; }

    /// <summary>Where it sees and shoots from. Where others find its head, its <see cref="Combatant"/> tells.</summary>
    public Vector3 EyePoint => IsProne && _prone.Live() is not { IsChanging: true } ? ProneEye
        : Transform.Position + Vector3.UnitY * ((IsWounded ? WoundedEye : Archetype?.eyeHeight ?? StandingEye) * EnemySize.Visual(Archetype) - (Combatant.Live()?.Lowered ?? 0f));

    internal Vector3 ProneEye => Transform.Position + Vector3.UnitY * ProneEyeUp * EnemySize.Visual(Archetype) + Transform.Forward * ProneEyeAhead;

    /// <summary>Heads straight for somebody, whatever it would choose itself.</summary>
    public void SetPressureTarget(Combatant? target) => _pressureTarget = target;

    /// <summary>A bullet of the players' side went by here.</summary>
    public static void SuppressAlong(Vector3 origin, Vector3 end, float amount)
    {
        var line = end - origin;
        if (!Net.IsServer || amount <= 0f || line.LengthSquared() < 0.0001f) return;
        foreach (var enemy in Alive.Backwards())
        {
            if (enemy.IsDead || enemy.Health.Live() is not { } health || health.LastDamageTime >= Clock.Time) continue;
            var chest = enemy.Combatant.Live()?.ChestPoint ?? enemy.Transform.Position + Vector3.UnitY * 1.3f;
            var part = Maths.Clamp01(Vector3.Dot(chest - origin, line) / line.LengthSquared());
            var gap = Vector3.Distance(chest, origin + line * part);
            if (gap >= SuppressRadius) continue;
            enemy.Suppress(amount * (1f - 0.6f * gap / SuppressRadius));
            enemy.HearNoise(origin, float.PositiveInfinity, Team.Players);
            if (gap >= NearMissRadius) continue;
            foreach (var act in enemy._acts) act.NearMiss();
        }
    }

    public void Suppress(float amount)
    {
        if (!IsServer || IsDead || Archetype is not { } type || amount <= 0f) return;
        Suppression = Maths.Clamp01(Suppression + Maths.Clamp01(type.suppressionScale) * amount);
    }

    public void HearNoise(Vector3 position, float radius, Team team)
    {
        if (!IsServer || !IsSpawned || IsDead || Archetype is null || SeesTarget || team == Team.Enemies) return;
        var distance = Vector3.Distance(Transform.Position, position);
        if (distance > radius) return;
        var guess = Around(position, Dice.Rules.Range(0f, 0.1f * distance));
        // Shots are heard at the height of a head. Whoever stands on a crate under a ceiling isn't on the floor above it.
        SetLastKnown(Navigation.Sample(guess - Vector3.UnitY * 1.5f, 4f, out var onGround) ? onGround : guess);
        Glance(_lastKnownPos);
    }

    /// <summary>Host: a blinding flash nearby.</summary>
    /// <param name="closeness">0 at the edge of its reach, 1 at its centre.</param>
    public void ReactFlash(float closeness, float minSeconds = FlashMin, float maxSeconds = FlashMax)
    {
        var seconds = minSeconds + (maxSeconds - minSeconds) * Maths.Clamp01(closeness);
        if (Archetype?.Is(EnemyTraits.Lumbers) == true) seconds *= 0.5f;
        foreach (var act in _acts) act.Blinded(seconds);
    }

    /// <summary>Where the target is, or was seen within this many seconds.</summary>
    public Vector3? RecentlySeen(float seconds) =>
        !_target.Exists() ? null : SeesTarget ? _target.Transform.Position : Clock.Time - LastSeenTime < seconds ? LastSeenPlace : null;

    /// <summary>It has learned within this many seconds where the target may be.</summary>
    public bool KnowsPlaceSince(float seconds) => _hasLastKnown && Clock.Time - _lastKnownTime <= seconds;

    /// <summary>Somebody of the players' side is this near, whatever the height.</summary>
    public static bool PlayerSideWithin(Vector3 point, float radius)
    {
        foreach (var body in Combatant.PlayerSide)
            if (body.IsActive && (body.Transform.Position - point).Flat().LengthSquared() < radius * radius) return true;
        return false;
    }

    private static Vector3 Around(Vector3 point, float radius) => point + Vector3.Transform(Vector3.UnitZ, Look.Yaw(Dice.Rules.Range(0f, 360f))) * radius;

    internal void Glance(Vector3 at)
    {
        _lookPoint = at;
        _lookUntil = Clock.Time + GlanceSeconds;
    }

    private void SetLastKnown(Vector3 point)
    {
        _lastKnownPos = point;
        _hasLastKnown = true;
        _lastKnownReached = false;
        _lastKnownTime = Clock.Time;
    }

    internal float ReactionScale => Scaling.reaction > 0f ? Scaling.reaction : 1f;

    private float ReactionDelay() => (Archetype?.reactionTime ?? 0.5f) * ReactionScale * Dice.Rules.Range(0.85f, 1.25f);

    /// <summary>Where the danger is.</summary>
    public Vector3 ThreatPos()
    {
        if (_target.Exists() && SeesTarget) return _target.Transform.Position;
        if (_hasLastKnown) return _lastKnownPos;
        return _target.Exists() ? _target.Transform.Position : Transform.Position + Transform.Forward * 10f;
    }

    /// <summary>Whoever watches from afar hears where the target may be, when he has long seen nothing of it.</summary>
    internal void KeepTrack()
    {
        if (!KnowsPlaceSince(LastKnownLifetime) && Clock.Time >= _nextHintTime) CoarseHint();
    }

    /// <summary>Whoever has lost the target gets a rough idea now and then, from the third time on a better one each time: nobody walks past a hiding place for ever.</summary>
    private void CoarseHint()
    {
        _nextHintTime = Clock.Time + HintInterval;
        if (!_target.Exists()) return;
        var offset = HintOffset / Math.Max(1, _hints++);
        var guess = Around(_target.Transform.Position, Dice.Rules.Range(0.4f * offset, offset));
        SetLastKnown(Navigation.Sample(guess, 6f, out var onGround) ? onGround : guess);
    }

    /// <summary>The lowest score wins: near, in sight, the one who hurt me, the one I'm already fighting.</summary>
    private Combatant? PickTarget(EnemyArchetype type)
    {
        if (InTheWay() is { } closed) return closed;
        var sparesStructures = BulwarkSparesSentries || BossSparesSentries;
        if (_pressureTarget.Live() is { IsTargetable: true } pressed && !(pressed.isStructure && sparesStructures)) return pressed;
        var eye = EyePoint;
        var playersFirst = IsBoss ? 0f : PlayersSeemNearer * Maths.Clamp01(((WaveDirector.I.Live()?.CurveWave ?? 0) - PlayersFirstFrom) / (PlayersFirstFully - PlayersFirstFrom));
        Combatant? best = null;
        var least = float.MaxValue;
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.IsActive || body.Hidden) continue;
            var distance = Vector3.Distance(Transform.Position, body.Transform.Position);
            var score = distance;
            if (body.IsDowned) score += 40f;
            if (body == _target) score -= 6f;
            if (body.isHuman) score -= playersFirst + Misses(body);
            foreach (var act in _acts) score -= act.Prefers(body);
            if (HurtBy(body) && !(type.Is(EnemyTraits.Lumbers) && IsBehind(body))) score -= 12f;
            if (distance < SightBonusWithin && score - 10f < least && Combatant.CanSee(eye, body.ChestPoint)) score -= 10f;
            if (score >= least) continue;
            best = body;
            least = score;
        }

        if (sparesStructures || !CanTargetStructures) return best;
        foreach (var built in Combatant.Structures)
        {
            if (!built.IsTargetable) continue;
            var distance = Vector3.Distance(Transform.Position, built.Transform.Position);
            var score = distance;
            if (built == _target) score -= 6f;
            foreach (var act in _acts) score -= act.Prefers(built);
            if (built.engaging == Combatant && HurtLately) score -= type.sentryGrudge;
            if (distance < SightBonusWithin && score - 10f < least && Combatant.CanSee(eye, built.ChestPoint)) score -= 10f;
            if (score >= least) continue;
            best = built;
            least = score;
        }

        return best;
    }

    /// <summary>Whoever can't get any further gets rid of the sentry that closes his way first: nobody is safe behind a door or on a roof that he has closed with one.</summary>
    private Combatant? InTheWay()
    {
        if (Clock.Time < _looksForItAt) return _inTheWay.Live() is { IsTargetable: true } known ? known : null;
        _looksForItAt = Clock.Time + LooksForItEvery;
        var isStuck = !Flies && Walk.FindsOnlyPart && Walk.IsNear(WayEnds);
        var closed = isStuck ? NearestBuilt(built => Vector3.Distance(built.Transform.Position, Transform.Position) < ClearsWithin) : null;
        // One that is farther away can wait while there is somebody to fight.
        if (closed is null && (isStuck || _inTheWay.Exists()) && !HasSomebodyToFight())
            closed = Clock.Time < _clearsUntil && _inTheWay.Live() is { IsTargetable: true } far ? far : isStuck ? NearestBuilt(Closes) : null;
        if (closed != _inTheWay) _clearsUntil = Clock.Time + ClearsFor;
        return _inTheWay = closed;
    }

    private Combatant? NearestBuilt(Func<Combatant, bool> suits) =>
        Combatant.Structures.Where(static built => built.IsTargetable).Where(suits).MinBy(built => Vector3.DistanceSquared(built.Transform.Position, Transform.Position));

    /// <summary>From afar, with bullets.</summary>
    private bool Shoots => Archetype!.burstMax > 0;

    /// <summary>Somebody in sight whom he can shoot at, or walk up to.</summary>
    private bool HasSomebodyToFight()
    {
        var (at, eye, reach) = (Transform.Position, EyePoint, Shoots ? Archetype!.engageRange : 0f);
        return Combatant.PlayerSide.Exists(body => body.IsTargetable && Combatant.CanSee(eye, body.ChestPoint)
            && (Vector3.Distance(at, body.Transform.Position) <= reach || Navigation.Joins(at, body.Transform.Position)));
    }

    /// <summary>Fire, gas and teeth do nothing to a sentry, so whoever stands before the one in his way lays hands on it.</summary>
    private void TearDown()
    {
        if (Clock.Time < _nextTear || _inTheWay.Live() is not { IsTargetable: true } built || built != _target || Vector3.Distance(built.Transform.Position, Transform.Position) > TearsWithin) return;
        _nextTear = Clock.Time + TearsEvery;
        Strike(built, TearsOff, (built.ChestPoint - EyePoint).Direction());
        NetFxRelay.PlayForAll(Sfx.ArmorHit, built.ChestPoint, 0.8f);
    }

    /// <summary>He can walk to one side of it, and from the other side to whom he is after.</summary>
    private bool Closes(Combatant built)
    {
        if (!_target.Exists()) return false;
        var (here, there) = (false, false);
        for (var yaw = 0f; yaw < 360f; yaw += 45f)
        {
            var beside = built.Transform.Position + Look.Yaw(yaw).Forward() * BesideIt;
            here |= Navigation.Joins(Transform.Position, beside);
            there |= Navigation.Joins(beside, _target.Transform.Position);
        }

        return here && there;
    }

    private bool HurtLately => Health.Exists() && Clock.Time - Health.LastDamageTime < RecentDamage;

    private bool HurtBy(Combatant body) => HurtLately && Health!.LastDamage.attacker == body.Object;

    private bool IsBehind(Combatant body) => Vector3.Dot(Transform.Forward, body.Transform.Position - Transform.Position) < 0f;

    /// <summary>A heavy has better things to do than to shoot at sentries while people are near.</summary>
    public bool BulwarkSparesSentries
    {
        get
        {
            if (Archetype?.Is(EnemyTraits.Lumbers) != true) return false;
            foreach (var body in Combatant.PlayerSide)
                if (body.IsActive && !body.IsDowned
                    && Vector3.DistanceSquared(body.Transform.Position, Transform.Position) <= BulwarkPeopleRange * BulwarkPeopleRange) return true;
            return false;
        }
    }

    /// <summary>A boss comes for people, as long as any of them stands.</summary>
    public bool BossSparesSentries => BossMove is not null && Combatant.PlayerSide.Exists(static body => body.IsActive);

    public bool CanTargetStructures => Archetype?.Is(EnemyTraits.SparesStructures) == false || Variant == EnemyVariant.Bomb;
}
