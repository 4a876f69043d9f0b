namespace Quellor;

/// <summary>
/// A wall that walks. He slams it down, and over its rim come three rounds: one where somebody stands, one where he would run to, and one more.
/// No bullet reaches him from the front, and no flash from anywhere. Go around him while he loads, or throw something behind him.
/// </summary>
public sealed partial class SiegeShield() : HeavyMove(Strikes, Knock, nearest: 6f, farthest: 38f, knowsFor: 4f, walksUpTo: 1.9f)
{
    private const byte Lobs = 2, Loads = 3, Strikes = 4;

    private const float PlantFor = 1f, RoundEvery = 0.6f, LoadFor = 2.4f, Pause = 3f, FirstAfter = 1.5f, PauseWhenBroken = 2f;
    private const int Rounds = 3;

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
    private float _nextRound, _side = 1f;
    private int _fired;

    public override string StateWord => Phase == Loads ? "RELOADING" : "";

    public override bool IsDangerous => Phase != Loads;

    public override (int State, float Seconds) Ending => (BodyStates.BossLeans, 1.9f);

    protected override float ArrivesFor => 2.6f;

    protected override float TurnRate => Phase switch { Plants or Lobs => TurnsPlanted, Loads => TurnsLoading, Strikes => TurnsStriking, _ => Turns };

    protected override float GruntPitch => 0.78f;

    public override void Begin(EnemyArchetype type)
    {
        RestFor(FirstAfter);
        Phase = 0;
    }

    protected override void Greeted() => RestFor(FirstAfter);

    /// <summary>What he has begun waits while there is nobody to fire at.</summary>
    protected override void Work(Combatant target, float delta)
    {
        Enemy.PitchGun(0f);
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
                Phase = 0;
                RestFor(Rest(Pause));
                break;
        }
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
        else if (Phase is Plants or Strikes && why != Interruption.Blinded)
        {
            Phase = 0;
            RestFor(PauseWhenBroken);
        }
    }

    /// <summary>What is left of a round's damage to somebody whom this volley has hurt already.</summary>
    internal float Spares(Combatant body, float amount)
    {
        var taken = _taken.GetValueOrDefault(body);
        amount = Math.Clamp(MostOfVolley - taken, 0f, amount);
        _taken[body] = taken + amount;
        return amount;
    }

    /// <summary>The second round cuts off the way that somebody runs.</summary>
    protected override void Plan(Vector3 aim)
    {
        var runs = Vector3.Dot(Enemy.Target!.Velocity, Vector3.Cross(Vector3.UnitY, (aim - Transform.Position).Flat().Direction()));
        _side = Math.Abs(runs) > Runs ? Math.Sign(runs) : Dice.Rules.Chance(0.5f) ? 1f : -1f;
        _taken.Clear();
    }

    private void Lob(int round, Combatant target)
    {
        if (EnemyAI.MatchOver) return;
        var way = (Place - Transform.Position).Flat();
        var across = way.Length() > 0.1f ? Vector3.Cross(Vector3.UnitY, way.Direction()) : Transform.Right;
        var at = Place + (Enemy.SeesTarget && round < 2 ? target.Velocity.Flat() * Lead : Vector3.Zero) + (round == 1 ? across * (_side * CutOff) : Vector3.Zero);
        var aside = Dice.Rules.InsideCircle() * Scatter;
        at += new Vector3(aside.X, 0f, aside.Y);
        var away = (at - Transform.Position).Flat();
        if (away.Length() < SelfClear) at = Transform.Position + (away.Length() > 0.1f ? away.Direction() : Transform.Forward) * SelfClear + Vector3.UnitY * (at.Y - Transform.Position.Y);
        if (Physics.Ray(at + Vector3.UnitY * 2.5f, -Vector3.UnitY, 8f, Combatant.EnvMask, out var ground)) at = ground.Point;
        Enemy.Body.Live()?.Kick();
        SiegeRound.Fire(EnemyGrenade.ClearOf(Enemy.EyePoint, GunPoint), at, Enemy);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<SiegeShield>(EnemyRole.SiegeShield);
}
