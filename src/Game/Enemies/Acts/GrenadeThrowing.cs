namespace Quellor;

/// <summary>Soldiers carry a grenade or two for whoever hides too long. Few throw at once, and one sees them wind up.</summary>
public class GrenadeThrowing : EnemyAct
{
    /// <summary>Seconds that the arm goes back.</summary>
    public const float Windup = 0.6f;

    /// <summary>Metres to the target for a stun grenade that is thrown from afar.</summary>
    private const float StunMinRange = 6f, StunMaxRange = 20f;

    private const float MinRange = 8f, MaxRange = 25f;
    private const float HiddenSeconds = 5f, HideMoveTolerance = 3f, JustLost = 2f;
    private const float Scatter = 1.5f, Apart = 6f, SentryClusterRadius = 6f;
    private const float TokenWindow = 12f;
    private const int TokensSolo = 1, TokensCoop = 2, FromWave = 4;
    private const float FirstDelay = 4f, AgainAfter = 10f, AgainAfterSmoke = 3f, AgainAfterHit = 3f, DropAfter = 0.2f;

    /// <summary>When the last few began to throw. There are only so many at a time.</summary>
    private static readonly List<float> Throws = new(8);

    private Plan _plan;
    private float _windupLeft;
    private float _readyAt;
    private float _nextCheck;

    /// <summary>Since when the target has been out of sight in one place; -1 while it isn't.</summary>
    private float _hideSince = -1f;

    private Vector3 _hideAnchor;

    /// <summary>What is thrown.</summary>
    protected enum Load : byte { Frag, Stun, Smoke }

    /// <param name="Aim">Where it should come down.</param>
    protected readonly record struct Plan(Load Load, Vector3 Aim);

    public override bool IsBusy => _windupLeft > 0f;

    /// <summary>Seconds between two looks for a reason to throw, and until the next after one for which there was no way.</summary>
    protected virtual float ChecksEvery => 0.6f;

    protected virtual float TriesAgainAfter => 2f;

    protected int Frags { get; private set; }

    protected int Stuns { get; private set; }

    protected int Smokes { get; set; }

    /// <summary>Seconds for which the target has kept out of sight in one place.</summary>
    protected float HiddenFor => _hideSince < 0f ? 0f : Clock.Time - _hideSince;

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
        (Frags, Stuns, Smokes, _readyAt) = (type.fragGrenades, type.stunGrenades, type.smokeGrenades, Clock.Time + FirstDelay);

    public override bool ThinkFirst()
    {
        if (_windupLeft > 0f) return KeepsAtIt();

        TrackHidden();
        return false;
    }

    public override void Think(float distance)
    {
        if (Frags + Stuns + Smokes < 1 || Clock.Time < _readyAt || Clock.Time < _nextCheck || Enemy.Target.Live() is not { IsTargetable: true } target) return;
        _nextCheck = Clock.Time + ChecksEvery;
        if (Enemy.IsBusy || Enemy.LiesDown || Choose(target, Maths.FlatDistance(target.Transform.Position, Transform.Position)) is not { } plan || !HasToken) return;
        if (!WayIsFree(plan, out _, out _))
        {
            _nextCheck = Clock.Time + TriesAgainAfter;
            return;
        }

        (_plan, _windupLeft) = (plan, Windup);
        Throws.Add(Clock.Time);
        Enemy.Show(EnemySign.Smoke, plan.Load == Load.Smoke);
        Enemy.TelegraphSpecial(true);
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
        Enemy.Bark(plan.Load switch { Load.Frag => EnemyVoice.Line.GrenadeOut, Load.Stun => EnemyVoice.Line.StunOut, _ => EnemyVoice.Line.SmokeOut });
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
        // Somebody has stepped into the way, or a door has closed: it stays in the hand.
        if (!WayIsFree(_plan, out var hand, out var velocity))
        {
            Wait(TriesAgainAfter);
            return true;
        }

        (_hideSince, _readyAt) = (-1f, Clock.Time + (_plan.Load == Load.Smoke ? AgainAfterSmoke : AgainAfter));
        Launch(hand, velocity, dropped: false);
        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        // A killing hit lets it fall.
        if (_windupLeft <= 0f || hit.amount < 0.25f * Enemy.Health!.max || Enemy.Health.Current <= 0f) return;
        End();
        _readyAt = Clock.Time + AgainAfterHit;
    }

    /// <summary>What is already out of the pouch of somebody who falls drops to the ground, alive.</summary>
    public override void Interrupted(Interruption why)
    {
        if (why is Interruption.Wounded or Interruption.Died && _windupLeft > 0f && Windup - _windupLeft >= DropAfter && IsSpawned)
            Launch(Enemy.HandPoint(), Transform.Forward * 1.2f + Vector3.UnitY + Dice.Rules.InsideSphere() * 0.4f, dropped: true);
        End();
    }

    /// <summary>Throws none for this long.</summary>
    public void Wait(float seconds) => _readyAt = Math.Max(_readyAt, Clock.Time + seconds);

    /// <summary>Whether there is a reason to throw something now, and where to.</summary>
    /// <param name="flat">Metres to the target over the ground.</param>
    protected virtual Plan? Choose(Combatant target, float flat)
    {
        if (WaveDirector.I.Live() is { CurrentWave: >= 1 and < FromWave }) return null;
        var load = Frags < 1 && !target.isStructure ? Load.Stun : Load.Frag;
        if ((load == Load.Frag ? Frags : Stuns) < 1) return null;
        if (load == Load.Stun ? flat is < StunMinRange or > StunMaxRange : flat is < MinRange or > MaxRange) return null;
        if ((target.isStructure ? SentryAim(target) : Flushes ? target.Transform.Position : null) is not { } aim || AnotherNear(aim, Apart)) return null;
        return new Plan(load, OnGround(aim, Scatter * (1f + Enemy.Suppression)));
    }

    /// <summary>A place near the one that is aimed at.</summary>
    protected static Vector3 OnGround(Vector3 aim, float scatter)
    {
        var aside = Dice.Rules.InsideCircle() * scatter;
        aim += new Vector3(aside.X, 0f, aside.Y);
        return Navigation.Sample(aim, 2f, out var onGround) ? onGround : aim;
    }

    protected static bool AnotherNear(Vector3 point, float distance)
    {
        foreach (var grenade in EnemyGrenade.Live)
            if (grenade is { Consumed: false } && Vector3.Distance(grenade.Position, point) < distance) return true;
        return false;
    }

    private bool WayIsFree(in Plan plan, out Vector3 hand, out Vector3 velocity)
    {
        hand = Enemy.HandPoint();
        return plan.Load switch
        {
            Load.Frag => Enemy.PlanGrenade(hand, plan.Aim, EnemyGrenade.FragFuse, hurts: true, out velocity),
            Load.Stun => Enemy.PlanGrenade(hand, plan.Aim, EnemyGrenade.StunFuse, hurts: false, out velocity),
            _ => EnemyAI.PlanThrow(hand, plan.Aim, out velocity),
        };
    }

    private void Spend()
    {
        switch (_plan.Load)
        {
            case Load.Frag: Frags--; break;
            case Load.Stun: Stuns--; break;
            default: Smokes--; break;
        }
    }

    private void Launch(Vector3 hand, Vector3 velocity, bool dropped)
    {
        Spend();
        if (_plan.Load == Load.Smoke) SmokeScreen.Throw(hand, velocity);
        else if (_plan.Load == Load.Stun) Enemy.LaunchGrenade(EnemyGrenadeKind.Stun, hand, velocity, EnemyGrenade.StunFuse);
        else Enemy.LaunchGrenade(EnemyGrenadeKind.Frag, hand, velocity, dropped ? EnemyGrenade.DropFuse : EnemyGrenade.FragFuse);
    }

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
    private bool Flushes => HiddenFor > HiddenSeconds;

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

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Throws.Clear();
}
