namespace Quellor;

/// <summary>
/// A wall that walks. He slams it down, and over its rim come three rounds: one where somebody stands, one where he would run to, and one more.
/// Neither bullets nor flashes reach him from the front. Go around him while he loads, or throw something behind him.
/// </summary>
public sealed partial class SiegeShield : BossMove
{
    private const byte Plants = 1, Lobs = 2, Loads = 3, Strikes = 4;

    private const float PlantFor = 1f, RoundEvery = 0.6f, LoadFor = 2.4f, Pause = 3f, FirstAfter = 1.5f, PauseWhenBroken = 2f;
    private const int Rounds = 3;

    /// <summary>Metres to somebody at whom he fires, and to which he walks up.</summary>
    private const float Nearest = 6f, Farthest = 38f, WalksUpTo = 1.9f;

    private const float KnowsFor = 4f;

    /// <summary>Degrees a second: walking, with the wall on the ground, while he loads, and when he strikes.</summary>
    private const float Turns = 70f, TurnsPlanted = 45f, TurnsLoading = 27f, TurnsStriking = 90f;

    /// <summary>Seconds by which he leads a runner, metres by which the second round cuts off his way, and by which any may miss.</summary>
    private const float Lead = 0.35f, CutOff = 2.8f, Scatter = 0.6f;

    private const float Runs = 0.6f;

    /// <summary>No round lands nearer to himself.</summary>
    private const float SelfClear = 4.6f;

    /// <summary>What one volley does to somebody, at most.</summary>
    private const float MostOfVolley = 75f;

    private const float FrontBlastShare = 0.45f, InFront = 0.42f;

    private static readonly SlowBlow Knock = new(Within: 2.4f, Takes: 0.8f, Lands: 0.5f, Reach: 2.7f, HalfArc: 55f, Damage: 28f, Shove: 2.2f, Pause: 2.5f);

    private readonly Dictionary<Combatant, float> _taken = [];
    private float _nextAt, _nextRound, _side = 1f;
    private int _fired;
    private Vector3 _place;

    public override string StateWord => Phase == Loads ? "RELOADING" : "";

    public override bool IsDangerous => Phase != Loads;

    /// <summary>He strikes in a way of his own.</summary>
    public override bool HoldsMelee => true;

    public override (int State, float Seconds) Ending => (BodyStates.BossLeans, 1.9f);

    protected override float ArrivesFor => 2.6f;

    public override void Begin(EnemyArchetype type) => (_nextAt, Phase) = (Clock.Time + FirstAfter, 0);

    public override bool Steer(float distance)
    {
        Enemy.ReleaseCover();
        Enemy.Doing = Phase == 0 ? EnemyAI.State.Advance : EnemyAI.State.Engage;
        if (Phase != 0 || BeginsToStrike(Knock, Strikes, distance) || BeginsToFire() || (Enemy.SeesTarget && distance <= WalksUpTo)) Enemy.Walk.Halt();
        else Enemy.Pursue(distance, mayRun: false);
        return true;
    }

    /// <summary>Every frame is his own. What he has begun waits while there is nobody to fire at.</summary>
    public override bool ActAlone(float delta)
    {
        if (base.ActAlone(delta)) return true;
        if (Enemy.Target.Live() is not { } target) return false;
        if (Phase != 0) Enemy.Walk.Halt();
        if (Enemy.SeesTarget) _place = target.Transform.Position;
        Enemy.PitchGun(0f);
        Turn(delta);
        switch (Phase)
        {
            case Plants when PhaseTime >= PlantFor:
                (Phase, _fired, _nextRound) = (Lobs, 0, Clock.Time);
                break;
            case Lobs when Clock.Time >= _nextRound:
                _nextRound = Clock.Time + RoundEvery;
                if (_fired < Rounds) Lob(_fired++, target);
                else Phase = Loads;
                break;
            case Loads when PhaseTime >= LoadFor:
                (Phase, _nextAt) = (0, Clock.Time + Rest(Pause));
                break;
            case Strikes:
                Strike(Knock);
                break;
        }

        return true;
    }

    public override float HitScale(in DamageInfo hit)
    {
        if (hit.kind != DamageKind.Explosion || hit.attackerTeam == Team.Enemies) return 1f;
        var from = (hit.origin - Transform.Position).Flat();
        return from.Length() > AtHisFeet && Vector3.Dot(from.Direction(), Transform.Forward.Flat().Direction()) >= InFront ? FrontBlastShare : 1f;
    }

    /// <summary>Rounds that have left his gun come down, whatever becomes of him.</summary>
    public override void Interrupted(Interruption why)
    {
        if (why >= Interruption.MatchOver) Phase = 0;
        else if (Phase is Plants or Strikes && why != Interruption.Blinded) (Phase, _nextAt) = (0, Math.Max(_nextAt, Clock.Time + PauseWhenBroken));
    }

    /// <summary>What is left of a round's damage to somebody whom this volley has hurt already.</summary>
    internal float Spares(Combatant body, float amount)
    {
        var taken = _taken.GetValueOrDefault(body);
        amount = Math.Clamp(MostOfVolley - taken, 0f, amount);
        _taken[body] = taken + amount;
        return amount;
    }

    private void Turn(float delta)
    {
        if (Phase == 0 && !Enemy.SeesTarget)
        {
            Enemy.Walk.TurnsBody = true;
            return;
        }

        if (Phase == Strikes && HasStruck) return;
        Enemy.Walk.TurnTo(_place - Transform.Position, Phase switch { Plants or Lobs => TurnsPlanted, Loads => TurnsLoading, Strikes => TurnsStriking, _ => Turns } * delta);
    }

    private bool BeginsToFire()
    {
        if (Clock.Time < _nextAt || KnownAim(KnowsFor) is not { } aim) return false;
        var way = (aim - Transform.Position).Flat();
        if (way.Length() is < Nearest or > Farthest) return false;
        var runs = Vector3.Dot(Enemy.Target!.Velocity, Vector3.Cross(Vector3.UnitY, way.Direction()));
        _side = Math.Abs(runs) > Runs ? Math.Sign(runs) : Dice.Rules.Chance(0.5f) ? 1f : -1f;
        _place = Enemy.LastSeenPlace;
        _taken.Clear();
        Phase = Plants;
        return true;
    }

    private void Lob(int round, Combatant target)
    {
        if (EnemyAI.MatchOver) return;
        var way = (_place - Transform.Position).Flat();
        var across = way.Length() > 0.1f ? Vector3.Cross(Vector3.UnitY, way.Direction()) : Transform.Right;
        var at = _place + (Enemy.SeesTarget && round < 2 ? target.Velocity.Flat() * Lead : Vector3.Zero) + (round == 1 ? across * (_side * CutOff) : Vector3.Zero);
        var aside = Dice.Rules.InsideCircle() * Scatter;
        at += new Vector3(aside.X, 0f, aside.Y);
        var away = (at - Transform.Position).Flat();
        if (away.Length() < SelfClear) at = Transform.Position + (away.Length() > 0.1f ? away.Direction() : Transform.Forward) * SelfClear + Vector3.UnitY * (at.Y - Transform.Position.Y);
        if (Physics.Ray(at + Vector3.UnitY * 2.5f, -Vector3.UnitY, 8f, Combatant.EnvMask, out var ground)) at = ground.Point;
        Enemy.Body.Live()?.Kick();
        SiegeRound.Fire(GunPoint, at, Enemy);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<SiegeShield>(EnemyRole.SiegeShield);
}
