namespace Quellor;

/// <summary>A killing bullet may leave a rifleman on the ground: he crawls away, shoots with his pistol, calls for help and bleeds out.</summary>
public sealed class Wounds : EnemyAct
{
    /// <summary>How long it takes to get back to one's feet.</summary>
    public const float GetUpSeconds = 0.9f;

    private const float Chance = 0.2f, ChanceWithMedic = 0.35f, MaxHitFraction = 0.6f, GlobalGap = 4f, BleedMin = 15f, BleedMax = 19f, TendedExtra = 4f;
    private const int MinRemaining = 4, MaxConcurrent = 2;
    private const float CrawlSpeed = 0.35f, CrawlDistance = 2f, CrawlMaxTime = 6f, CrawlHeadClearance = 1f, TurnRate = 110f;
    private const float FirstShot = 1.4f, ShotMin = 1.1f, ShotMax = 1.7f, SidearmRange = 22f, AimErrorScale = 2.5f, DamageScale = 0.6f, FireCone = 25f;
    private const float GrenadesAfter = 4f;
    private const float ReviveHealth = 0.4f, ReviveChance = 0.6f, CallDelay = 1.5f, CallRetry = 1.5f, TooLate = 4.5f;

    private static readonly SharedRest Rest = new();

    private bool _once;
    private DamageInfo _wound;
    private float _time;
    private float _bleed;
    private float _nextShot;
    private float _crawlUntil;
    private bool _crawlPicked;
    private float _getUpLeft;
    private bool _callsForHelp;
    private float _nextCall;
    private WeaponInstance? _pistol;

    /// <summary>The comrade who is on his way, or kneels here already.</summary>
    public Helping? Helper { get; set; }

    /// <summary>Seconds until he is dead.</summary>
    public float BleedLeft => _bleed - _time;

    /// <summary>The wounded carry on with a pistol. A boss never lets go of his gun.</summary>
    private WeaponData? Sidearm => Enemy.IsBoss ? Enemy.FireWeapon : GameAssets.I?.Enemy(EnemyRole.Censer)?.weapon.Live() ?? GameAssets.I?.startingSidearm.Live();

    public override bool Survives(DamageInfo hit)
    {
        var health = Enemy.Health!;
        if (Enemy.WoundedActive || Enemy.IsTending || health.IsDead || health.Current > 0f || !MayCrawl(hit)) return false;
        health.Heal(1f);
        GoDown(hit);
        return true;
    }

    public override bool Holds(float delta)
    {
        if (!Enemy.WoundedActive) return false;
        if (Enemy.WoundGettingUp)
        {
            Enemy.Walk.Halt();
            _getUpLeft -= delta;
            if (_getUpLeft <= 0f) FinishGetUp();
            return true;
        }

        _time += delta;
        var tended = Enemy.WoundTended;
        if (_time >= _bleed + TendedExtra || (!tended && _time >= _bleed))
        {
            Enemy.Health!.Kill(_wound);
            PlayerNet.ServerDiedLater(_wound.attacker, _wound.weapon);
            return true;
        }

        _pistol?.Tick(delta);
        if (Enemy.ThinkIsDue(delta))
        {
            Enemy.LookAround();
            Crawl(tended);
            CallForHelp();
        }

        Fight(delta, tended);
        return true;
    }

    /// <summary>A comrade has brought him round.</summary>
    /// <param name="with">Share of his health.</param>
    public void Revive(float with = ReviveHealth)
    {
        if (!Enemy.IsWounded || Enemy.IsDead) return;
        Helper = null;
        var health = Enemy.Health!;
        health.Heal(Math.Max(0f, with * health.max - health.Current));
        _getUpLeft = GetUpSeconds;
        Enemy.ShowWound(WoundSign.GettingUp);
        Enemy.Walk.Halt();
    }

    public override void Interrupted(Interruption why)
    {
        if (why is not (Interruption.Died or Interruption.Removed)) return;
        if (Helper.Exists()) Helper.End(done: false);
        Helper = null;
    }

    private bool MayCrawl(DamageInfo hit) =>
        !_once && !EnemyAI.MatchOver && Enemy.Archetype!.Is(EnemyTraits.Crawls)
        && hit is { kind: DamageKind.Bullet, headshot: false } && hit.amount < MaxHitFraction * Enemy.Health!.max && Rest.IsOver
        && (WaveDirector.I.Live() is not { } director || director.EnemiesRemaining >= MinRemaining)
        && EnemyAI.Alive.Count(static enemy => enemy.IsWounded) < MaxConcurrent && Dice.Rules.Chance(Medicine.IsAtHand ? ChanceWithMedic : Chance);

    /// <param name="bleeds">Seconds that he has, if somebody of his own comes for him.</param>
    internal void GoDown(DamageInfo hit, float? bleeds = null)
    {
        _wound = hit with { headshot = false };
        _once = true;
        (_time, _bleed) = (0f, bleeds ?? Dice.Rules.Range(BleedMin, BleedMax));
        _nextShot = Clock.Time + FirstShot * Enemy.ReactionScale;
        (_crawlPicked, _crawlUntil) = (false, Clock.Time + CrawlMaxTime);
        Rest.Begin(GlobalGap);
        (_callsForHelp, _nextCall) = (bleeds is null && Dice.Rules.Chance(ReviveChance), Clock.Time + CallDelay);
        Enemy.Interrupt(Interruption.Wounded);
        Enemy.Doing = EnemyAI.State.Engage;
        Enemy.ShowWound(WoundSign.Down);
        if (!Enemy.IsBoss) WeaponDropServer.EnemyWounded(Enemy, hit);
        Enemy.Bark(EnemyVoice.Line.Wounded, 0.6f);
        Enemy.TellManDown();
    }

    /// <summary>A little way out of the fire, once.</summary>
    private void Crawl(bool tended)
    {
        var legs = Enemy.Walk;
        if (!legs.OnMesh) return;
        legs.Speed = CrawlSpeed;
        if (tended || Clock.Time >= _crawlUntil || (_crawlPicked && legs.IsNear(0.3f)))
        {
            legs.Halt();
            return;
        }

        if (_crawlPicked) return;
        _crawlPicked = true;
        var away = (Transform.Position - Enemy.ThreatPos()).Flat();
        if (away.LengthSquared() < 0.01f) return;
        away = away.Direction();
        var length = Navigation.Ray(Transform.Position, Transform.Position + away * 3f, out var edge) ? edge.Distance - CrawlHeadClearance : CrawlDistance;
        if (length > 0.5f) legs.Go(Transform.Position + away * length, run: false);
        else legs.Halt();
    }

    private void CallForHelp()
    {
        if (!_callsForHelp || Helper.Exists() || Clock.Time < _nextCall || _time >= _bleed - TooLate) return;
        _nextCall = Clock.Time + CallRetry;
        Helper = Helping.Answer(this);
        if (Helper.Exists()) _callsForHelp = false;
    }

    private void Fight(float delta, bool tended)
    {
        var flat = (Enemy.ThreatPos() - Transform.Position).Flat();
        Enemy.Walk.TurnTo(flat, TurnRate * delta);
        if (!Enemy.Target.Exists()) return;
        Enemy.AimAtTarget();
        var distance = flat.Length();
        if (tended || !Enemy.SeesTarget || Clock.Time < _nextShot || distance > SidearmRange) return;
        if (distance > 0.1f && Look.Angle(Transform.Forward.Flat(), flat) > FireCone) return;
        Enemy.Settle(delta);
        Shoot(distance);
    }

    private void Shoot(float distance)
    {
        if (_pistol is null)
        {
            if (Sidearm.Live() is not { } pistol) return;
            _pistol = new WeaponInstance(pistol) { damageScale = Enemy.Scaling.damage * DamageScale };
        }

        if (_pistol.Mag == 0 && !_pistol.IsReloading) _pistol.StartReload();
        _pistol.ReleaseTrigger();
        if (_pistol.IsReloading || !_pistol.CanFireNow(Clock.PreciseTime) || !Enemy.FireWith(_pistol, distance, AimErrorScale)) return;
        _nextShot = Clock.Time + Dice.Rules.Range(ShotMin, ShotMax) * (Enemy.Scaling.burstPause > 0f ? Enemy.Scaling.burstPause : 1f);
    }

    private void FinishGetUp()
    {
        Enemy.ShowWound(WoundSign.None);
        WeaponDropServer.EnemyRevived(Enemy);
        Enemy.StartAfresh();
        Object.Get<GrenadeThrowing>()?.Wait(GrenadesAfter);
    }
}
