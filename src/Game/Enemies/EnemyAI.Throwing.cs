namespace Quellor;

// Soldiers carry a grenade or two for whoever hides too long. Few throw at once, and one sees them wind up.
public sealed partial class EnemyAI
{
    private const float GrenadeWindup = 0.6f;
    private const float GrenadeMinRange = 8f, GrenadeMaxRange = 25f, StunMinRange = 6f, StunMaxRange = 20f;
    private const float GrenadeHiddenSeconds = 5f, GrenadeHideMoveTolerance = 3f, GrenadeCampPressure = 0.35f;
    private const float GrenadeScatter = 1.5f, GrenadeApart = 6f, GrenadeFriendsWithin = 4f, SentryClusterRadius = 6f;
    private const float GrenadeTokenWindow = 12f;
    private const int GrenadeTokensSolo = 1, GrenadeTokensCoop = 2, GrenadeFromWave = 4;
    private const float GrenadeFirstDelay = 4f, GrenadeCheckInterval = 0.6f, GrenadeAgainAfter = 10f, GrenadeDropAfter = 0.2f;
    private const float LaunchSpeedCap = 21f;

    /// <summary>When the last few began to throw. There are only so many at a time.</summary>
    private static readonly List<float> GrenadeThrowTimes = new(8);

    private static int _nextGrenadeId = 1;

    private int _fragsLeft;
    private int _stunsLeft;
    private EnemyGrenadeKind _windupKind;
    private float _grenadeWindupLeft;
    private Vector3 _grenadeAim;
    private float _grenadeReadyTime;
    private float _nextGrenadeCheck;
    private float _lastSeenTime = -99f;
    private Vector3 _lastSeenPos;

    /// <summary>Since when the target has been out of sight in one place; -1 while it isn't.</summary>
    private float _hideSince = -1f;

    private Vector3 _hideAnchor;

    /// <summary>The arm goes back, as everybody sees.</summary>
    public bool GrenadeWindingUp => SpecialWindingUp && Archetype is { fragGrenades: > 0 } or { stunGrenades: > 0 };

    public float GrenadeWindup01 => GrenadeWindingUp ? Maths.Clamp01(SpecialWindupTime / GrenadeWindup) : 0f;

    public int GrenadesLeft => _fragsLeft + _stunsLeft;

    public static int NextGrenadeId() => _nextGrenadeId++;

    private void GrenadeInit(EnemyArchetype type)
    {
        _grenadeReadyTime = Clock.Time + GrenadeFirstDelay;
        (_fragsLeft, _stunsLeft) = (type.fragGrenades, type.stunGrenades);
    }

    /// <summary>True when a grenade, one's own or another's, takes the place of thinking.</summary>
    private bool GrenadeThinkPre()
    {
        if (_grenadeWindupLeft > 0f)
        {
            Halt();
            _state = State.Engage;
            return true;
        }

        TrackHidden();
        return GrenadeFlee();
    }

    private void TrackHidden()
    {
        if (!_target.Exists() || _hasLos) _hideSince = -1f;
        else if (_hideSince < 0f)
        {
            if (Clock.Time - _lastSeenTime <= 2f) (_hideSince, _hideAnchor) = (_lastSeenTime, _lastSeenPos);
        }
        else if ((_target.Transform.Position - _hideAnchor).Flat().Length() > GrenadeHideMoveTolerance) _hideSince = -1f;
    }

    private void GrenadeThinkPost(EnemyArchetype type)
    {
        if (GrenadesLeft < 1 || Clock.Time < _grenadeReadyTime || Clock.Time < _nextGrenadeCheck || _target.Live() is not { IsTargetable: true } target) return;
        _nextGrenadeCheck = Clock.Time + GrenadeCheckInterval;
        if (WaveDirector.I.Live() is { CurrentWave: >= 1 and < GrenadeFromWave } || _meleeWindupLeft > 0f || _specialTele != 0 || ProneHeld) return;
        var kind = _fragsLeft < 1 && !target.isStructure ? EnemyGrenadeKind.Stun : EnemyGrenadeKind.Frag;
        if (kind == EnemyGrenadeKind.Frag && _fragsLeft < 1) return;
        var distance = (target.Transform.Position - Transform.Position).Flat().Length();
        if (kind == EnemyGrenadeKind.Stun ? distance is < StunMinRange or > StunMaxRange : distance is < GrenadeMinRange or > GrenadeMaxRange) return;
        if ((target.isStructure ? SentryAim(target) : Flushes(target) ? target.Transform.Position : null) is not { } aim) return;
        if (!GrenadeTokenFree() || GrenadeNear(aim, GrenadeApart) || (kind == EnemyGrenadeKind.Frag && EnemiesNear(aim, GrenadeFriendsWithin))) return;

        var scatter = Dice.Rules.InsideCircle() * GrenadeScatter * (1f + _suppression);
        aim += new Vector3(scatter.X, 0f, scatter.Y);
        if (Navigation.Sample(aim, 2f, out var onGround)) aim = onGround;
        if (!PlanThrow(HandPoint(), aim, out _))
        {
            _nextGrenadeCheck = Clock.Time + 2f;
            return;
        }

        (_grenadeAim, _windupKind, _grenadeWindupLeft) = (aim, kind, GrenadeWindup);
        GrenadeThrowTimes.Add(Clock.Time);
        SetSpecialTele(TeleSpecial);
        ReleaseCover();
        Halt();
    }

    /// <summary>Somebody who sits behind the same wall for long gets something to think about.</summary>
    private bool Flushes(Combatant target)
    {
        var hiddenLong = _hideSince >= 0f && Clock.Time - _hideSince > GrenadeHiddenSeconds;
        if (hiddenLong || WaveDirector.I.Live() is not { } director) return hiddenLong;
        return director.CampPressure(target) >= GrenadeCampPressure && (_hasLos || (_hasLastKnown && Clock.Time - _lastKnownTime <= 10f));
    }

    /// <summary>Between two sentries that stand together, or at one that shoots at this soldier.</summary>
    private Vector3? SentryAim(Combatant sentry)
    {
        if (!_hasLos) return null;
        var at = sentry.Transform.Position;
        foreach (var other in Combatant.Structures)
        {
            if (other == sentry || !other.IsTargetable) continue;
            var apart = other.Transform.Position - at;
            if (Math.Abs(apart.Y) <= 1.5f && apart.Flat().Length() <= SentryClusterRadius) return at + apart * 0.5f;
        }

        return sentry.engaging == Combatant ? at : null;
    }

    private static bool GrenadeTokenFree()
    {
        GrenadeThrowTimes.RemoveAll(static began => Clock.Time - began > GrenadeTokenWindow);
        var humans = 0;
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsActive: true }) humans++;
        return GrenadeThrowTimes.Count < (humans < 2 ? GrenadeTokensSolo : GrenadeTokensCoop);
    }

    private static bool GrenadeNear(Vector3 point, float radius)
    {
        foreach (var grenade in EnemyGrenade.Live)
            if (grenade is { Consumed: false } && Vector3.Distance(grenade.Position, point) < radius) return true;
        return false;
    }

    private bool EnemiesNear(Vector3 point, float radius)
    {
        foreach (var enemy in Alive)
            if (enemy != this && !enemy.IsDead && enemy.Archetype?.Is(EnemyTraits.Flies) != true && (enemy.Transform.Position - point).Flat().Length() < radius) return true;
        return false;
    }

    /// <summary>Where a thrown thing leaves the hand, never inside a wall.</summary>
    public Vector3 HandPoint() =>
        EnemyGrenade.ClearOf(EyePoint, Transform.Position + Vector3.UnitY * (1.75f * EnemySize.Visual(Archetype)) + Transform.Forward * 0.3f + Transform.Right * 0.25f);

    /// <summary>True while an arm is up and holds the frame.</summary>
    private bool UpdateGrenadeWindup(float delta)
    {
        if (_grenadeWindupLeft <= 0f) return false;
        Halt();
        if (_grenadeWindupLeft > delta)
        {
            _grenadeWindupLeft -= delta;
            return true;
        }

        GrenadeCancel();
        if (_windupKind == EnemyGrenadeKind.Frag) _fragsLeft = Math.Max(0, _fragsLeft - 1);
        else _stunsLeft = Math.Max(0, _stunsLeft - 1);
        (_hideSince, _grenadeReadyTime) = (-1f, Clock.Time + GrenadeAgainAfter);
        var hand = HandPoint();
        PlanThrow(hand, _grenadeAim, out var velocity);
        LaunchGrenade(_windupKind, hand, velocity, _windupKind == EnemyGrenadeKind.Stun ? EnemyGrenade.StunFuse : EnemyGrenade.FragFuse);
        return true;
    }

    private void GrenadeCancel()
    {
        if (_grenadeWindupLeft <= 0f) return;
        _grenadeWindupLeft = 0f;
        SetSpecialTele(0);
    }

    private void GrenadeDamaged(DamageInfo hit)
    {
        if (_grenadeWindupLeft <= 0f || hit.amount < 0.25f * Health!.max) return;
        GrenadeCancel();
        _grenadeReadyTime = Clock.Time + 3f;
    }

    /// <summary>What was already out of the pouch falls to the ground, alive.</summary>
    private void GrenadeDied()
    {
        if (_grenadeWindupLeft > 0f && GrenadeWindup - _grenadeWindupLeft >= GrenadeDropAfter && IsSpawned)
            LaunchGrenade(_windupKind, HandPoint(), Transform.Forward * 1.2f + Vector3.UnitY + Dice.Rules.InsideSphere() * 0.4f,
                _windupKind == EnemyGrenadeKind.Stun ? EnemyGrenade.StunFuse : EnemyGrenade.DropFuse);
        GrenadeCancel();
    }

    /// <summary>Host: a grenade of this enemy flies, for everybody.</summary>
    internal void LaunchGrenade(EnemyGrenadeKind kind, Vector3 origin, Vector3 velocity, float fuse, float fastest = LaunchSpeedCap)
    {
        var speed = velocity.Length();
        LaunchGrenadeRpc(NextGrenadeId(), kind, Team.Enemies, origin, speed > fastest ? velocity * (fastest / speed) : velocity, fuse, 0);
    }

    /// <summary>Where the target is, or was seen within this many seconds.</summary>
    internal Vector3? RecentlySeen(float seconds) =>
        _target.Exists() && _hasLos ? _target.Transform.Position : _target.Exists() && Clock.Time - _lastSeenTime < seconds ? _lastSeenPos : null;

    /// <summary>Everybody sees that something special is coming.</summary>
    internal void TelegraphSpecial(bool on) => SetSpecialTele(on ? TeleSpecial : (byte)0);

    private void SetSpecialTele(byte tele)
    {
        if (_specialTele == tele) return;
        _specialTele = tele;
        CommitTelegraph();
    }
}
