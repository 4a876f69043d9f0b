namespace Quellor;

/// <summary>
/// The mercenary. He fires long, aimed bursts and changes his magazine standing up. While his medic lives, the shot that should kill him only
/// lays him down, once; without the medic he roars and comes closer.
/// </summary>
public sealed partial class HiredGun : BossMove
{
    private const byte Aims = 1, Fires = 2, Loads = 3, Rages = 4;

    private const float AimFor = 0.8f, FireFor = 2.4f, LoadFor = 2f, RageFor = 1.4f;
    private const float FirstAfter = 4f, Pause = 9f, PauseAlone = 6f, PauseAfterRage = 2f;

    /// <summary>Metres to somebody at whom he aims.</summary>
    private const float Nearest = 5f, Farthest = 30f;

    /// <summary>Metres up to which he comes, alone, and from which he runs there.</summary>
    private const float PushesTo = 11f, RunsFrom = 18f;

    private const float KnowsToAim = 1.5f, KnowsToFire = 1.2f;

    /// <summary>Degrees, and by how much he misses somebody who has taken enough.</summary>
    private const float Spread = 1.5f, WideBy = 1.6f;

    internal const float QuietMost = 16f;

    /// <summary>Of his health: what he lies down with, and what his medic brings him back to. Seconds that he has, lying there.</summary>
    private const float DownWith = 0.12f, UpWith = 0.3f, Bleeds = 12f;

    private readonly Replicated<bool> _healed = new();
    private readonly DamageWindow _dealt = new(most: 45f, seconds: 1.12f);
    private float _nextAt, _holdUntil;
    private bool _wasDown, _isAlone;
    private DamageInfo _wound;

    /// <summary>His medic's injection works.</summary>
    public bool IsHealed
    {
        get => _healed.Value && !Enemy.IsDead;
        internal set => _healed.Value = value;
    }

    public override string StateWord => Enemy.IsWounded ? "DOWN" : Phase == Loads ? "RELOADING" : Phase == Rages ? "ENRAGED" : "";

    public override bool IsDangerous => Phase is Aims or Fires;

    public override bool HoldsMelee => Phase != 0;

    public override (int State, float Seconds) Ending => (BodyStates.BossSpin, 1.3f);

    [Live]
    private EnemyAI? Medic => Enemy.BossEscort.FirstOrDefault(static man => man is { IsDead: false, IsSpawned: true } && man.Exists() && man.BossMove is FieldMedic);

    /// <summary>Between his bursts he and his medic together do no more than this.</summary>
    internal (DamageWindow, float) Quiet => (_dealt, QuietMost);

    public override void Begin(EnemyArchetype type)
    {
        (_nextAt, _holdUntil, _wasDown, _isAlone, _healed.Value, Phase) = (Clock.Time + FirstAfter, 0f, false, false, false, 0);
        _dealt.Clear();
        Enemy.Restraint = Quiet;
    }

    public override bool Steer(float distance)
    {
        if (Phase != 0 || BeginsToAim(distance) || Clock.Time < _holdUntil)
        {
            Enemy.Doing = EnemyAI.State.Engage;
            Enemy.Walk.Halt();
        }
        else if (_isAlone && distance > PushesTo) ComeOn(distance, mayRun: distance > RunsFrom);
        else Enemy.ThinkAsSoldier(distance);
        return true;
    }

    public override bool Act(float delta)
    {
        if (Phase == 0) return false;
        Enemy.Walk.Halt();
        if (IsDangerous && KnownShot(Phase == Aims ? KnowsToAim : KnowsToFire) is { } aim)
        {
            KeepUpWith(aim, delta);
            Enemy.ShowAim(aim);
        }

        switch (Phase)
        {
            case Aims when PhaseTime >= AimFor:
                Phase = Fires;
                break;
            case Fires:
                if (PhaseTime >= FireFor || Enemy.Gun is not { } gun) Phase = Loads;
                else Fire(gun);
                break;
            case Loads when PhaseTime >= LoadFor:
                End(Rest(_isAlone ? PauseAlone : Pause));
                break;
            case Rages when PhaseTime >= RageFor:
                End(PauseAfterRage);
                break;
        }

        return true;
    }

    /// <summary>With his medic near, death has to ask twice.</summary>
    public override bool Survives(DamageInfo hit)
    {
        var health = Enemy.Health!;
        if (_wasDown || Enemy.WoundedActive || health.IsDead || health.Current > 0f || Medic is null) return false;
        (_wasDown, _wound) = (true, hit with { headshot = false });
        health.Heal(DownWith * health.max);
        Object.Get<Wounds>()!.GoDown(hit, Bleeds);
        return true;
    }

    public override void Interrupted(Interruption why)
    {
        if (IsDangerous && why is Interruption.Blinded or Interruption.NoTarget) Phase = Loads;
        else if (why >= Interruption.Wounded) (Phase, _healed.Value) = (0, false);
    }

    protected internal override void Orphans(EnemyAI escort) => (escort.BossMove as FieldMedic)?.Mourn();

    /// <summary>He stands still for his medic.</summary>
    internal void Hold(float seconds) => _holdUntil = Math.Max(_holdUntil, Clock.Time + seconds);

    /// <summary>His medic has got him back on his feet.</summary>
    internal void Revive()
    {
        Object.Get<Wounds>()!.Revive(UpWith);
        _nextAt = Clock.Time + FirstAfter;
    }

    /// <summary>His medic is dead.</summary>
    internal void Mourn()
    {
        (_isAlone, _holdUntil, _healed.Value) = (true, 0f, false);
        if (Enemy.IsDead) return;
        if (Enemy.IsWounded)
        {
            Enemy.Health!.Kill(_wound);
            PlayerNet.ServerDiedLater(_wound.attacker, _wound.weapon);
            return;
        }

        Phase = Rages;
        Enemy.CancelMelee();
        Enemy.Walk.Halt();
    }

    private bool BeginsToAim(float distance)
    {
        if (Clock.Time < _nextAt || distance is < Nearest or > Farthest || Enemy is not { Gun: { } gun, SeesTarget: true, Target.IsTargetable: true }) return false;
        Phase = Aims;
        Enemy.CancelMelee();
        Enemy.ReleaseCover();
        gun.CancelReload();
        gun.SetAmmo(gun.MagSize, Math.Max(gun.MagSize, gun.Reserve));
        return true;
    }

    private void Fire(WeaponInstance gun)
    {
        gun.ReleaseTrigger();
        if (!gun.CanFireNow(Clock.PreciseTime)) return;
        var eye = Enemy.EyePoint;
        var aim = KnownShot(KnowsToFire) ?? eye + Transform.Forward * 12f;
        var distance = Vector3.Distance(eye, aim);
        if (distance < 0.5f) return;
        var target = Enemy.Target.Live();
        if (target is not null && !_dealt.Allows(target, ThreatTuning.PlayerShotDamage(gun.data.DamageAt(distance) * gun.damageScale)))
            aim += Vector3.Cross(aim - eye, Vector3.UnitY).Direction() * (Dice.Rules.Chance(0.5f) ? WideBy : -WideBy);
        if (Enemy.FireAt(gun, aim, Spread, out var report) && target is not null) _dealt.Add(target, report.damageDealt);
    }

    private void End(float pause) => (Phase, _nextAt) = (0, Clock.Time + pause);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<HiredGun>(EnemyRole.MercMedic);
}
