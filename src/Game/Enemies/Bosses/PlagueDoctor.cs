namespace Quellor;

/// <summary>
/// He carries nothing that fires bullets. From afar his shells walk gas towards whoever stays where he is, near by he throws three cans at once,
/// and when he is badly hurt he goes up in fog and slips away. A flash makes him drop what he was about to throw.
/// </summary>
public sealed partial class PlagueDoctor : BossMove
{
    private const byte Volley = 1, Cans = 2, Vents = 3, Slips = 4;

    private const float VolleyFirst = 2.5f, CansFirst = 4f, VolleyPause = 7f, CansPause = 7f, PauseWhenBroken = 3f;
    private const float PlantFor = 0.7f, ShellEvery = 0.8f, VolleyFor = 2.9f, CansFor = 1f, VentFor = 1.1f, SlipFor = 3.5f;

    /// <summary>Metres to somebody at whom he fires shells, or throws cans.</summary>
    private const float ShellsFrom = 12f, ShellsTo = 35f, CansFrom = 4f, CansTo = 12f;

    private const float KnowsToFire = 4f, KnowsToThrow = 2f;

    /// <summary>Metres within which he walks around somebody while he has nothing to throw, and at which he keeps. From whoever comes nearer than a can flies he backs away as any soldier does.</summary>
    private const float ProwlsWithin = 16f, ProwlsFrom = 6f, ProwlsTo = 10f;

    /// <summary>Degrees a second beyond those that he turns anyway.</summary>
    private const float AimRate = 200f;

    /// <summary>Metres between two cans, and that a shell keeps from himself.</summary>
    private const float CansApart = 6.2f, SelfClear = 6f;

    /// <summary>Share of his health at which he vanishes, how large the fog is, for how long it stands, and how far he goes in it.</summary>
    private const float VanishesAt = 0.35f, FogRadius = 9f, FogSeconds = 10f, SlipsBy = 5f, SlipsAside = 70f;

    /// <summary>By how much each shell falls short of the target.</summary>
    private static readonly float[] WalksIn = [5f, 2.5f, 0f];

    private float _nextVolley, _nextCans;
    private int _shells;
    private bool _hasVanished;
    private Vector3 _aim, _goal;

    public override bool IsDangerous => Phase is Volley or Cans or Vents;

    public override bool IsBusy => Phase is Volley or Cans or Vents || IsArriving;

    public override bool HoldsMelee => IsDangerous;

    public override (int State, float Seconds) Ending => (BodyStates.BossChokes, 2.1f);

    public override void Begin(EnemyArchetype type) => (_nextVolley, _nextCans, _hasVanished, Phase) = (Clock.Time + VolleyFirst, Clock.Time + CansFirst, false, 0);

    public override bool Steer(float distance)
    {
        if (IsDangerous)
        {
            Enemy.Doing = EnemyAI.State.Engage;
            Enemy.Walk.Halt();
            return true;
        }

        if (!_hasVanished && Enemy.Health!.Fraction <= VanishesAt) Begin(Vents);
        else if (Phase == Slips)
        {
            Enemy.ReleaseCover();
            Enemy.Doing = EnemyAI.State.Advance;
            Enemy.Walk.Go(_goal, run: false);
        }
        else if (Clock.Time >= _nextVolley && Within(KnowsToFire, ShellsFrom, ShellsTo)) Begin(Volley);
        else if (Clock.Time >= _nextCans && Within(KnowsToThrow, CansFrom, CansTo)) Begin(Cans);
        else if (distance > CansFrom && IsKeptOut) ComeOn(distance, mayRun: false);
        else if (distance is < CansFrom or > ProwlsWithin || !Prowls(distance, ProwlsFrom, ProwlsTo)) Enemy.ThinkAsSoldier(distance);
        return true;
    }

    /// <summary>He never runs.</summary>
    public override float Pace(float speed) => Math.Min(speed, Enemy.Archetype!.walkSpeed);

    public override bool Act(float delta)
    {
        if (IsDangerous) Enemy.Walk.Halt();
        if (Phase is Volley or Cans)
        {
            if (Enemy.SeesTarget) _aim = Ground(Enemy.Target!.ChestPoint);
            Enemy.Walk.TurnTo(_aim - Transform.Position, AimRate * delta);
            Enemy.ShowAim(_aim);
        }

        switch (Phase)
        {
            case Volley:
                while (_shells < WalksIn.Length && PhaseTime >= PlantFor + ShellEvery * _shells) Fire(WalksIn[_shells++]);
                if (PhaseTime >= VolleyFor) (Phase, _nextVolley) = (0, Clock.Time + Rest(VolleyPause));
                break;
            case Cans when PhaseTime >= CansFor:
                ThrowCans();
                (Phase, _nextCans) = (0, Clock.Time + Rest(CansPause));
                break;
            case Vents when PhaseTime >= VentFor:
                Vanish();
                break;
            case Slips when PhaseTime >= SlipFor:
                Phase = 0;
                break;
        }

        return IsDangerous;
    }

    /// <summary>Nothing keeps his fog in once it comes.</summary>
    public override void Interrupted(Interruption why)
    {
        if (Phase == Volley) (Phase, _nextVolley) = (0, Clock.Time + PauseWhenBroken);
        else if (Phase == Cans) (Phase, _nextCans) = (0, Clock.Time + PauseWhenBroken);
        else if (why >= Interruption.MatchOver) Phase = 0;
    }

    private void Begin(byte step)
    {
        (Phase, _shells) = (step, 0);
        _hasVanished |= step == Vents;
        if (KnownAim(KnowsToFire) is { } aim) _aim = Ground(aim);
        Enemy.CancelMelee();
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
    }

    /// <summary>He sees somebody through a pane, or no more than his head over a wall: that keeps the gas out.</summary>
    private bool IsKeptOut => Enemy is { SeesTarget: true, Target: { } target } && !Combatant.CanReach(Enemy.EyePoint, target.ChestPoint);

    private bool Within(float seconds, float from, float to) => KnownAim(seconds) is { } aim && Maths.FlatDistance(aim, Transform.Position) is var distance && distance >= from && distance <= to;

    private Vector3 Ground(Vector3 point) => Physics.Ray(point + Vector3.UnitY * 0.3f, -Vector3.UnitY, 4f, Combatant.EnvMask, out var floor) ? floor.Point : point - Vector3.UnitY * (Enemy.Target.Live()?.chestHeight ?? 1.2f);

    /// <param name="shortBy">Metres.</param>
    private void Fire(float shortBy)
    {
        if (EnemyAI.MatchOver) return;
        var way = (_aim - Transform.Position).Flat();
        var spot = _aim - way.Direction() * Math.Min(shortBy, Math.Max(way.Length() - SelfClear, 0f));
        Enemy.Body.Live()?.Kick();
        PlagueShell.Fire(EnemyGrenade.ClearOf(Enemy.EyePoint, GunPoint), Ground(spot + Vector3.UnitY * 0.5f), Enemy);
    }

    private void ThrowCans()
    {
        if (EnemyAI.MatchOver) return;
        var way = (_aim - Transform.Position).Flat();
        var across = Vector3.Cross(Vector3.UnitY, way.Length() > 0.1f ? way.Direction() : Transform.Forward.Flat().Direction());
        var hand = EnemyGrenade.ClearOf(Enemy.EyePoint, FistPoint + Vector3.UnitY * 0.2f);
        for (var i = -1; i <= 1; i++) PlagueCan.Throw(hand, Ground(_aim + across * (i * CansApart) + Vector3.UnitY * 0.5f), 0.06f * (i + 1), Enemy);
    }

    /// <summary>Away from whoever he fought, a little to one side.</summary>
    private void Vanish()
    {
        PlagueCloud.OpenFog(Transform.Position, FogRadius, FogSeconds, Enemy);
        var away = Enemy.Target.Live() is { } target ? (Transform.Position - target.Transform.Position).Flat() : -Transform.Forward.Flat();
        away = Vector3.Transform(away.Length() > 0.1f ? away.Direction() : -Transform.Forward.Flat().Direction(), Look.Yaw(Dice.Rules.Range(-SlipsAside, SlipsAside)));
        _goal = Navigation.Sample(Transform.Position + away * SlipsBy, 3f, out var ground) && !SpawnPockets.Contains(ground) ? ground : Transform.Position;
        Phase = Slips;
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<PlagueDoctor>(EnemyRole.PlagueDoctor);
}
