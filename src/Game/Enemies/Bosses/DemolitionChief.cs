namespace Quellor;

/// <summary>
/// He lobs charges at the players' feet and blows them when somebody comes near, a remote held high. Shooting a charge makes it pop, hurting
/// him spoils either. What he does when little is left of him stands in the file beside this one.
/// </summary>
public sealed partial class DemolitionChief : BossMove
{
    private const byte Throws = 1, Detonates = 2, Runs = 3;

    /// <summary>Seconds: until the charge leaves his hand, of which the last are the swing, and until the others blow.</summary>
    private const float ThrowTime = 0.5f, SwingTime = 0.12f, RemoteTime = 1f;

    private const float FirstAfter = 5f, ThrowPause = 6f, SpoiltThrow = 3f, NoWay = 2f, TryAgain = 1f;
    private const float BlowPause = 2f, SpoiltBlow = 4f;

    /// <summary>Metres to the target.</summary>
    private const float Nearest = 6f, Farthest = 22f;

    /// <summary>Charges he has out at most, and the share of his strength that one hit must take to spoil a throw.</summary>
    private const int MostCharges = 2;
    private const float SpoilShare = 0.2f;

    /// <summary>Metres to an armed charge at which he blows it, and seconds without a throw after which two are reason enough.</summary>
    private const float BlowsWithin = 5f, BlowsAfter = 8f;

    private const float KnowsFor = 2f, TurnRate = 300f;

    private static readonly Posture ChargeAloft = new() { LeftHand = new Vector3(-0.3f, 1.16f, -0.12f), InLeftHand = "BossChargeInHand", Bend = -12f, Turn = -14f };
    private static readonly Posture Swing = new() { LeftHand = new Vector3(-0.16f, 0.86f, 0.6f), InLeftHand = "BossChargeInHand", Bend = 18f, Turn = 16f };
    private static readonly Posture RemoteAloft = new() { LeftHand = new Vector3(-0.2f, 1.22f, 0.1f), InLeftHand = "BossRemote", Bend = -6f };

    private float _nextThrow, _nextBlow, _lastThrow;
    private Vector3 _aim;

    /// <summary>Every peer: his charges are about to go off.</summary>
    public bool IsDetonating => Phase == Detonates && !Enemy.IsDead;

    public override (int State, float Seconds) Ending => (BodyStates.BossRunsDown, 0.9f);

    /// <summary>A charge flies up from his hand and falls back into it.</summary>
    protected override Posture Greeting => new() { Bend = -4f, GunUp = 20f, LeftHand = new Vector3(-0.24f, 0.70f + 0.20f * MathF.Abs(MathF.Sin(5f * ArrivedFor)), 0.40f), InLeftHand = "BossChargeInHand" };

    public override Posture Posture => Phase switch
    {
        Throws => PhaseTime < ThrowTime - SwingTime ? ChargeAloft : Swing,
        Detonates => RemoteAloft,
        Runs => VestAlight,
        _ => base.Posture,
    };

    /// <param name="armed">Charges that can be blown.</param>
    /// <param name="nearest">Metres from them to the nearest player.</param>
    /// <param name="idle">Seconds since the last throw.</param>
    public static bool WantsToBlow(int armed, float nearest, float idle) => armed > 0 && (nearest <= BlowsWithin || (idle >= BlowsAfter && armed > 1));

    public override void Begin(EnemyArchetype type)
    {
        (_nextThrow, _nextBlow, _lastThrow) = (Clock.Time + FirstAfter, 0f, -99f);
        Phase = 0;
    }

    public override bool Steer(float distance)
    {
        if (Phase == 0 && !BeginsToBlow() && !BeginsToThrow(distance)) return false;
        return KeepsAtIt();
    }

    public override bool Act(float delta)
    {
        if (Phase == 0) return false;
        Enemy.Walk.Halt();
        if (Phase == Throws)
        {
            if (KnownFeet() is { } feet) _aim = feet;
            Enemy.Walk.TurnTo(_aim - Transform.Position, TurnRate * delta);
            if (PhaseTime >= ThrowTime) Throw();
        }
        else if (PhaseTime >= RemoteTime)
        {
            BossC4.ServerDetonate(Enemy);
            (Phase, _nextBlow) = (0, Clock.Time + Rest(BlowPause));
        }

        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (Phase == Detonates && hit.attackerTeam == Team.Players && BossTop.SpoilAmount(1f, BossTopLive.IsFromPlayer(hit), BossTopLive.Pressure) > 0f) SpoilBlow();
        else if (Phase == Throws && IsSpoiltAtOnceBy(hit, SpoilShare)) SpoilThrow();
        if (Enemy.Health is { Current: > 0f, Fraction: <= LastStandAt }) _mustArm = true;
    }

    public override void Interrupted(Interruption why)
    {
        if (Phase == Throws) SpoilThrow();
        else if (Phase == Detonates) SpoilBlow();
        else if (Phase == Runs) RunInterrupted(why);
        if (why >= Interruption.Died) BossC4.ServerDisarm(Enemy);
    }

    private void SpoilThrow() => (Phase, _nextThrow) = (0, Clock.Time + SpoiltThrow);

    private void SpoilBlow() => (Phase, _nextBlow) = (0, Clock.Time + SpoiltBlow);

    private bool BeginsToBlow()
    {
        if (Clock.Time < _nextBlow || !WantsToBlow(BossC4.CountOf(Enemy, armed: true), BossC4.NearestPlayerTo(Enemy), Clock.Time - _lastThrow)) return false;
        Phase = Detonates;
        return true;
    }

    private bool BeginsToThrow(float distance)
    {
        if (Clock.Time < _nextThrow || distance is < Nearest or > Farthest || BossC4.CountOf(Enemy) >= MostCharges) return false;
        if (!Enemy.Target!.IsTargetable || KnownFeet() is not { } feet) return false;
        _nextThrow = Clock.Time + TryAgain;
        if (ChargeArc.Plan(Hand, feet) is null) return false;
        (Phase, _aim) = (Throws, feet);
        Enemy.ReleaseCover();
        Enemy.Bark(EnemyVoice.Line.PlantingCharge);
        return true;
    }

    private Vector3? KnownFeet() => KnownAim(KnowsFor) - Vector3.UnitY * (Enemy.Target.Live()?.chestHeight ?? 0f);

    /// <summary>Where the raised charge is.</summary>
    private Vector3 Hand
    {
        get
        {
            var size = EnemySize.Visual(Enemy.Archetype);
            return EnemyGrenade.ClearOf(Enemy.EyePoint, Transform.Position + (Vector3.UnitY * 1.95f - Transform.Right * 0.25f) * size);
        }
    }

    private void Throw()
    {
        Phase = 0;
        if (ChargeArc.Plan(Hand, _aim) is not { } arc)
        {
            _nextThrow = Clock.Time + NoWay;
            return;
        }

        (_lastThrow, _nextThrow) = (Clock.Time, Clock.Time + Rest(ThrowPause));
        BossC4.Throw(Enemy, arc);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<DemolitionChief>(EnemyRole.DemolitionChief);
}
