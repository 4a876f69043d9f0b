namespace Quellor;

/// <summary>
/// Walks behind his shield bearers and fights with other people's hands: he lifts a flare pistol, and a golden flare calls fresh men and makes
/// all around him hit harder for a while. Whoever hurts him while his arm is up spoils it.
/// </summary>
public sealed partial class Warlord : BossMove
{
    private const byte Raises = 1, Rallies = 2, Spoilt = 3;
    private const float RaiseFor = 1f, SpoiltFor = 1.5f;
    private const float FirstAfter = 8f, PauseWhenSpoilt = 6f, PauseWhenBroken = 3f, KnowsFor = 6f;

    /// <summary>Seconds between two flares, and the same once he has little health left.</summary>
    private static readonly (float Least, float Most) Pause = (18f, 22f), PauseInRage = (14f, 16f);

    private const float RagesBelow = 0.4f;

    /// <summary>Share of his counter health, and damage, that spoil it.</summary>
    private const float SpoiltBy = 0.02f, SpoiltAtMost = 50f;

    private const float BoostReach = 25f, Boost = 1.25f, BoostFor = 8f;
    private const int MostCalled = 3, MostOfHis = 6, OverCap = 3;

    /// <summary>Men who answer his flares in all. More would come as fast as a squad that has others to fight can shoot them.</summary>
    private const int Reserves = 15;

    /// <summary>His arm straight up: nobody else on the field does that.</summary>
    private static readonly Posture ArmUp = new() { Bend = -10f, GunUp = -20f, LeftHand = new Vector3(-0.2f, 1.35f, 0.08f), InLeftHand = "FlarePistol" };

    private static readonly Posture Curses = new() { Bend = 18f, Turn = -12f, LeftHand = new Vector3(-0.3f, 0.5f, 0.35f), InLeftHand = "FlarePistol" };

    private readonly List<(EnemyAI Who, float Until)> _boosted = new(16);
    private readonly List<EnemyAI> _called = new(8);
    private float _nextAt;
    private int _left;

    public override bool IsDangerous => Phase is Raises or Rallies;

    public override string StateWord => Phase switch { Raises => "CALLING", Rallies => "RALLY", Spoilt => "INTERRUPTED", _ => "" };

    public override bool IsBusy => Phase == Raises || IsArriving;

    /// <summary>He points out whom he wants dead.</summary>
    protected override Posture Greeting => new() { Bend = 4f, Turn = 14f, GunUp = -30f, LeftHand = new Vector3(-0.08f, 0.90f, 0.68f) };

    public override Posture Posture => Phase switch { Raises => ArmUp, Spoilt => Curses, _ => base.Posture };

    public override (int State, float Seconds) Ending => (BodyStates.BossSalute, 2.9f);

    public override void Begin(EnemyArchetype type) => (_nextAt, _left, Phase) = (Clock.Time + FirstAfter, Reserves, 0);

    public override bool Steer(float distance)
    {
        CallGuardsBack();
        if (Phase == Raises)
        {
            Enemy.Doing = EnemyAI.State.Engage;
            return true;
        }

        if (Clock.Time >= _nextAt && KnownAim(KnowsFor) is not null)
        {
            Phase = Raises;
            Enemy.CancelMelee();
            // No shells come.
            Enemy.Bark(EnemyVoice.Line.FireMission, take: 2);
            Enemy.Walk.Halt();
            return true;
        }

        return FollowsGuards();
    }

    public override bool Act(float delta)
    {
        if (Phase == Raises)
        {
            Enemy.Walk.Halt();
            if (PhaseTime >= RaiseFor) Rally();
            return true;
        }

        if (PhaseTime >= (Phase == Rallies ? BoostFor : SpoiltFor) && Phase != 0) Phase = 0;
        return false;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (Phase != Raises || !IsSpoiltBy(hit, SpoiltBy, SpoiltAtMost)) return;
        Fizzles.Send(this, HandPoint);
        Spoil(PauseWhenSpoilt);
    }

    public override void Interrupted(Interruption why)
    {
        if (Phase == Raises && why == Interruption.Blinded) Spoil(PauseWhenSpoilt);
        else if (Phase == Raises) (Phase, _nextAt) = (0, Clock.Time + PauseWhenBroken);
        if (why < Interruption.Died) return;
        Phase = 0;
        foreach (var (who, _) in _boosted) who.Live()?.Strength.Release(this);
        _boosted.Clear();
    }

    protected internal override void Orphans(EnemyAI escort) => escort.SetApproachPoint(null);

    private void Spoil(float pause) => (Phase, _nextAt) = (Spoilt, Clock.Time + pause);

    private void Rally()
    {
        var pause = Enemy.Health!.Fraction < RagesBelow ? PauseInRage : Pause;
        (_nextAt, Phase) = (Clock.Time + Dice.Rules.Range(pause.Least, pause.Most), Rallies);
        foreach (var man in EnemyAI.Alive)
            if (man != Enemy && !man.IsDead && Vector3.Distance(man.Transform.Position, Transform.Position) <= BoostReach) Strengthen(man);
        _called.RemoveAll(static man => !man.Exists() || man.IsDead);
        var came = 0;
        if (WaveDirector.I.Live() is { } director)
        {
            var room = Math.Min(Math.Min(MostOfHis - _called.Count, _left), director.BossAliveCap - EnemyAI.Alive.Count + OverCap);
            var men = room < 1 ? [] : director.ServerRallyReinforce(Math.Min(room, MostCalled));
            _called.AddRange(men);
            _left -= men.Count;
            came = men.Count;
        }

        Calls.Send(this, (HandPoint, came > 0));
    }

    private void Strengthen(EnemyAI man)
    {
        man.Strength.Hold(this, Boost);
        _boosted.RemoveAll(boost => boost.Who == man);
        _boosted.Add((man, Clock.Time + BoostFor));
    }

    private void EndBoosts()
    {
        for (var i = _boosted.Count - 1; i >= 0; i--)
        {
            var (who, until) = _boosted[i];
            if (who.Exists() && !who.IsDead && Clock.Time < until) continue;
            who.Live()?.Strength.Release(this);
            _boosted.RemoveAt(i);
        }
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<Warlord>(EnemyRole.Warlord);
}
