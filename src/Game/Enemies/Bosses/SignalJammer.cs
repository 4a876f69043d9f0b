namespace Quellor;

/// <summary>
/// While he lives, nothing electronic is what it should be: radars show noise, marks vanish, the air crackles the louder the nearer he is. Now and
/// then the lamp on his mast blinks and something whines, and then everything is dead for a moment. He keeps close, and never stays in one place.
/// </summary>
public sealed partial class SignalJammer : BossMove
{
    private const byte Whines = 1, Pulses = 2;

    /// <summary>Seconds for which he charges.</summary>
    internal const float ChargeFor = 1.4f;

    /// <summary>Seconds until the field is up, and until he first charges; how long a pulse lasts, and from one to the next charge.</summary>
    private const float FieldAfter = 1.5f, FirstAfter = 6f, PulseFor = 2.5f, Pause = 12f;

    /// <summary>What his rifle does to somebody within a moment, at most.</summary>
    private const float MostDealt = 49.8f;

    private const float ArriveFor = 2.8f, ArrivalPulseAt = 1.6f;

    /// <summary>He harms by what he takes from people: his rounds do less than those of others.</summary>
    private const float RoundWorth = 0.8f;

    private readonly Replicated<bool> _field = new();
    private readonly DamageWindow _dealt = new(MostDealt, seconds: 1.12f);
    private float _nextCharge, _pulsesUntil;
    private bool _sentThem;

    /// <summary>On every peer: radars and marks fail because of him.</summary>
    public bool Jams => _field.Value && !Enemy.IsDead;

    /// <summary>On every peer: he is about to send a pulse.</summary>
    public bool IsCharging => Phase == Whines && !Enemy.IsDead;

    /// <summary>On every peer: nothing works now, wherever it is.</summary>
    public bool IsPulsing => Phase == Pulses && !Enemy.IsDead;

    /// <summary>His pulse hurts nobody.</summary>
    public override bool IsDangerous => false;

    public override string StateWord => Phase switch { Whines => "CHARGING", Pulses => "JAMMING", _ => "" };

    public override (int State, float Seconds) Ending => (BodyStates.BossSpin, 1.3f);

    /// <summary>He works while he sends.</summary>
    public override bool IsBusy => IsArriving;

    protected override float ArrivesFor => ArriveFor;

    /// <summary>A pulse belongs to it, and nobody is to lose his radar to somebody whom he doesn't know of.</summary>
    protected override float GreetsWithin => 45f;

    public override void Begin(EnemyArchetype type)
    {
        (_nextCharge, _pulsesUntil, _sentThem, _field.Value) = (Clock.Time + FirstAfter, 0f, false, false);
        _dealt.Clear();
        Enemy.Restraint = (_dealt, MostDealt);
        BeginWays();
        if (Enemy.FireWeapon.Live() is { } gun) Enemy.Arm(gun, RoundWorth);
        Phase = 0;
    }

    /// <summary>Always the first to be asked in a frame, so that a pulse ends in time, whatever has been done to him.</summary>
    public override bool Holds(float delta)
    {
        if (!_field.Value && Age >= FieldAfter) _field.Value = true;
        switch (Phase)
        {
            case Pulses when Clock.Time >= _pulsesUntil:
                Phase = 0;
                break;
            case Whines when PhaseTime >= ChargeFor:
            case 0 when IsArriving && Passes(ArrivedFor, ArrivalPulseAt):
                Pulse();
                break;
            case 0 when Clock.Time >= _nextCharge && !IsArriving:
                Phase = Whines;
                break;
        }

        return false;
    }

    public override bool Steer(float distance)
    {
        if (!_sentThem)
        {
            // His men go first.
            foreach (var man in Enemy.BossEscort) man.SetPressureTarget(Enemy.Target);
            _sentThem = true;
        }

        Come(distance);
        return true;
    }

    public override void Died(DamageInfo hit) => Fail();

    public override void Interrupted(Interruption why)
    {
        EndHop();
        if (why >= Interruption.MatchOver) Fail();
    }

    private void Pulse()
    {
        (_pulsesUntil, _nextCharge, _field.Value) = (Clock.Time + PulseFor, Clock.Time + Rest(Pause), true);
        Phase = Pulses;
    }

    private void Fail() => (Phase, _field.Value) = (0, false);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<SignalJammer>(EnemyRole.SignalJammerBoss);
}
