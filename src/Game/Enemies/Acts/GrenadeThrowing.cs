namespace Quellor;

/// <summary>Soldiers carry a grenade or two for whoever hides too long. Few throw at once, and one sees them wind up.</summary>
public sealed class GrenadeThrowing : EnemyAct
{
    /// <summary>Seconds that the arm goes back.</summary>
    public const float Windup = 0.6f;

    private const float MinRange = 8f, MaxRange = 25f, StunMinRange = 6f, StunMaxRange = 20f;
    private const float HiddenSeconds = 5f, HideMoveTolerance = 3f, CampPressure = 0.35f, JustLost = 2f;
    private const float Scatter = 1.5f, Apart = 6f, FriendsWithin = 4f, SentryClusterRadius = 6f;
    private const float TokenWindow = 12f;
    private const int TokensSolo = 1, TokensCoop = 2, FromWave = 4;
    private const float FirstDelay = 4f, CheckInterval = 0.6f, AgainAfter = 10f, AgainAfterHit = 3f, DropAfter = 0.2f;

    /// <summary>When the last few began to throw. There are only so many at a time.</summary>
    private static readonly List<float> Throws = new(8);

    private int _fragsLeft;
    private int _stunsLeft;
    private EnemyGrenadeKind _kind;
    private float _windupLeft;
    private Vector3 _aim;
    private float _readyAt;
    private float _nextCheck;

    /// <summary>Since when the target has been out of sight in one place; -1 while it isn't.</summary>
    private float _hideSince = -1f;

    private Vector3 _hideAnchor;

    public override bool IsBusy => _windupLeft > 0f;

    private float FuseOfKind => _kind == EnemyGrenadeKind.Stun ? EnemyGrenade.StunFuse : EnemyGrenade.FragFuse;

    private static bool HasToken
    {
        get
        {
            Throws.RemoveAll(static began => Clock.Time - began > TokenWindow);
            var humans = 0;
            foreach (var body in Combatant.PlayerSide)
                if (body is { isHuman: true, IsActive: true }) humans++;
            return Throws.Count < (humans < 2 ? TokensSolo : TokensCoop);
        }
    }

    public override void Begin(EnemyArchetype type) =>
        (_fragsLeft, _stunsLeft, _readyAt) = (type.fragGrenades, type.stunGrenades, Clock.Time + FirstDelay);

    public override bool ThinkFirst()
    {
        if (_windupLeft > 0f)
        {
            Enemy.Walk.Halt();
            Enemy.Doing = EnemyAI.State.Engage;
            return true;
        }

        TrackHidden();
        return false;
    }

    public override void Think(float distance)
    {
        if (_fragsLeft + _stunsLeft < 1 || Clock.Time < _readyAt || Clock.Time < _nextCheck || Enemy.Target.Live() is not { IsTargetable: true } target) return;
        _nextCheck = Clock.Time + CheckInterval;
        if (WaveDirector.I.Live() is { CurrentWave: >= 1 and < FromWave } || Enemy.IsBusy || Enemy.LiesDown) return;
        var kind = _fragsLeft < 1 && !target.isStructure ? EnemyGrenadeKind.Stun : EnemyGrenadeKind.Frag;
        if (kind == EnemyGrenadeKind.Frag && _fragsLeft < 1) return;
        var flat = (target.Transform.Position - Transform.Position).Flat().Length();
        if (kind == EnemyGrenadeKind.Stun ? flat is < StunMinRange or > StunMaxRange : flat is < MinRange or > MaxRange) return;
        if ((target.isStructure ? SentryAim(target) : Flushes(target) ? target.Transform.Position : null) is not { } aim) return;
        if (!HasToken || AnotherNear(aim) || (kind == EnemyGrenadeKind.Frag && FriendsNear(aim))) return;

        var scatter = Dice.Rules.InsideCircle() * Scatter * (1f + Enemy.Suppression);
        aim += new Vector3(scatter.X, 0f, scatter.Y);
        if (Navigation.Sample(aim, 2f, out var onGround)) aim = onGround;
        if (!EnemyAI.PlanThrow(Enemy.HandPoint(), aim, out _))
        {
            _nextCheck = Clock.Time + 2f;
            return;
        }

        (_aim, _kind, _windupLeft) = (aim, kind, Windup);
        Throws.Add(Clock.Time);
        Enemy.TelegraphSpecial(true);
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
    }

    public override bool Act(float delta)
    {
        if (_windupLeft <= 0f) return false;
        Enemy.Walk.Halt();
        if (_windupLeft > delta)
        {
            _windupLeft -= delta;
            return true;
        }

        End();
        if (_kind == EnemyGrenadeKind.Frag) _fragsLeft = Math.Max(0, _fragsLeft - 1);
        else _stunsLeft = Math.Max(0, _stunsLeft - 1);
        (_hideSince, _readyAt) = (-1f, Clock.Time + AgainAfter);
        var hand = Enemy.HandPoint();
        EnemyAI.PlanThrow(hand, _aim, out var velocity);
        Enemy.LaunchGrenade(_kind, hand, velocity, FuseOfKind);
        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (_windupLeft <= 0f || hit.amount < 0.25f * Enemy.Health!.max) return;
        End();
        _readyAt = Clock.Time + AgainAfterHit;
    }

    /// <summary>What is already out of the pouch of somebody who falls drops to the ground, alive.</summary>
    public override void Interrupted(Interruption why)
    {
        if (why is Interruption.Wounded or Interruption.Died && _windupLeft > 0f && Windup - _windupLeft >= DropAfter && IsSpawned)
            Enemy.LaunchGrenade(_kind, Enemy.HandPoint(), Transform.Forward * 1.2f + Vector3.UnitY + Dice.Rules.InsideSphere() * 0.4f,
                _kind == EnemyGrenadeKind.Stun ? EnemyGrenade.StunFuse : EnemyGrenade.DropFuse);
        End();
    }

    /// <summary>Throws none for this long.</summary>
    public void Wait(float seconds) => _readyAt = Math.Max(_readyAt, Clock.Time + seconds);

    private void End()
    {
        if (_windupLeft <= 0f) return;
        _windupLeft = 0f;
        Enemy.TelegraphSpecial(false);
    }

    private void TrackHidden()
    {
        if (Enemy.SeesTarget) _hideSince = -1f;
        else if (_hideSince < 0f)
        {
            if (Clock.Time - Enemy.LastSeenTime <= JustLost) (_hideSince, _hideAnchor) = (Enemy.LastSeenTime, Enemy.LastSeenPlace);
        }
        else if ((Enemy.Target!.Transform.Position - _hideAnchor).Flat().Length() > HideMoveTolerance) _hideSince = -1f;
    }

    /// <summary>Somebody who sits behind the same wall for long gets something to think about.</summary>
    private bool Flushes(Combatant target)
    {
        var hiddenLong = _hideSince >= 0f && Clock.Time - _hideSince > HiddenSeconds;
        if (hiddenLong || WaveDirector.I.Live() is not { } director) return hiddenLong;
        return director.CampPressure(target) >= CampPressure && (Enemy.SeesTarget || Enemy.KnowsPlaceSince(10f));
    }

    /// <summary>Between two sentries that stand together, or at one that shoots at this soldier.</summary>
    private Vector3? SentryAim(Combatant sentry)
    {
        if (!Enemy.SeesTarget) return null;
        var at = sentry.Transform.Position;
        foreach (var other in Combatant.Structures)
        {
            if (other == sentry || !other.IsTargetable) continue;
            var apart = other.Transform.Position - at;
            if (Math.Abs(apart.Y) <= 1.5f && apart.Flat().Length() <= SentryClusterRadius) return at + apart * 0.5f;
        }

        return sentry.engaging == Enemy.Combatant ? at : null;
    }

    private static bool AnotherNear(Vector3 point)
    {
        foreach (var grenade in EnemyGrenade.Live)
            if (grenade is { Consumed: false } && Vector3.Distance(grenade.Position, point) < Apart) return true;
        return false;
    }

    private bool FriendsNear(Vector3 point)
    {
        foreach (var enemy in EnemyAI.Alive)
            if (enemy != Enemy && !enemy.IsDead && !enemy.Flies && (enemy.Transform.Position - point).Flat().Length() < FriendsWithin) return true;
        return false;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Throws.Clear();
}
