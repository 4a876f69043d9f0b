namespace Quellor;

/// <summary>The trigger: when the gun may fire, what a shot costs, and the heat of the barrel. Times are game time, precise enough for a rhythm after days, too.</summary>
public sealed partial class WeaponInstance
{
    /// <summary>Seconds beyond its interval that a round of a burst may come late.</summary>
    private const float BurstGrace = 0.25f;

    /// <summary>Seconds before an empty gun clicks again.</summary>
    private const float ClickPause = 0.25f;

    /// <summary>Heat at which an overheated barrel fires again.</summary>
    private const float OverheatRecoverTo = 0.4f;

    private double _nextFireTime;
    private double _lastShotTime = -10;
    private float _sinceShot = 10f;
    private float _frame;
    private float _overheatTimer;
    private bool _triggerReleased = true;

    /// <summary>After every shot.</summary>
    public Signal<ShotReport> Fired { get; } = new();

    /// <summary>The trigger was pulled on an empty magazine.</summary>
    public Signal DryFire { get; } = new();

    /// <summary>After a shot that leaves the last fifth of the magazine.</summary>
    public Signal LowAmmo { get; } = new();

    public Signal Overheated { get; } = new();

    /// <summary>Degrees of spread that the last shots have added.</summary>
    public float Bloom { get; private set; }

    /// <summary>Heat of the barrel; at 1 it locks up.</summary>
    public float Heat01 { get; private set; }

    public bool IsOverheated => _overheatTimer > 0f;

    /// <summary>Rounds of the running burst that are still to come.</summary>
    public int BurstShotsLeft { get; private set; }

    public bool BurstActive => BurstShotsLeft > 0;

    /// <summary>The last shot began a pull of the trigger; false for the rounds of a burst that follow.</summary>
    public bool LastShotWasTriggerPull { get; private set; }

    /// <summary>When the last shot was due by the gun's own rhythm: up to a frame before it was fired.</summary>
    public double LastShotDue { get; private set; }

    public bool CanFireNow(double time)
    {
        ExpireBurst(time);
        if (time < _nextFireTime) return false;
        return BurstActive || (data.automatic && !data.IsBurst) || _triggerReleased;
    }

    /// <summary>Fires when the gun is ready. Call it every frame while the trigger is held.</summary>
    public bool TryFire(double time, in ShotAim aim, SceneObject? shooter, Team team, out ShotReport report)
    {
        report = default;
        var inBurst = BurstActive;
        if (!HasRoundReady(time, ref inBurst)) return false;

        var make = new ShotMake(Tier, Rounds, Suppressed);
        Mag--;
        if (Rounds != RoundsKind.None && --RoundsLeft <= 0) ClearRounds();
        var interval = (data.IsBurst ? data.BurstInterval : data.FireInterval) * (perks.Live()?.FireIntervalScale ?? 1f);
        Schedule(time, interval);
        if (data.IsBurst) CountBurst(time, inBurst);
        if (!inBurst) _triggerReleased = false;
        LastShotWasTriggerPull = !inBurst;
        _lastShotTime = time;

        report = Ballistics.FireShot(new Gunshot(data, aim, make, shooter, team, Gunshot.AnySeed(), damageScale));
        if (team == Team.Players) NoiseBus.Emit(aim.From, NoiseBus.ShotRadius(data) * NoiseScale, team);
        _sinceShot = 0f;
        Bloom = Math.Min(data.maxBloom, Bloom + data.bloomPerShot);
        var overheated = Warm(interval);
        Fired.Raise(report);
        if (realisticHandling && Mag >= 1 && Mag <= LowAmmoThreshold) LowAmmo.Raise();
        if (overheated) Overheated.Raise();
        return true;
    }

    /// <summary>Takes a round for a projectile that somebody else launches.</summary>
    public bool TrySpendShot(double time)
    {
        var inBurst = false;
        if (!HasRoundReady(time, ref inBurst)) return false;
        Mag--;
        Schedule(time, data.FireInterval);
        _triggerReleased = false;
        _lastShotTime = time;
        _sinceShot = 0f;
        LastShotWasTriggerPull = true;
        Fired.Raise(default);
        return true;
    }

    public void ReleaseTrigger() => _triggerReleased = true;

    /// <summary>The next pull fires at once.</summary>
    public void AllowImmediate(double time)
    {
        _triggerReleased = true;
        _nextFireTime = Math.Min(_nextFireTime, time);
    }

    public void DelayNext(float seconds) => _nextFireTime += seconds;

    public void CancelBurst()
    {
        if (!BurstActive) return;
        BurstShotsLeft = 0;
        _nextFireTime = Math.Max(_nextFireTime, _lastShotTime + data.burstDelay);
    }

    /// <summary>Drops rounds of a burst that come too late, as after a long frame.</summary>
    public void ExpireBurst(double time)
    {
        if (BurstActive && time - _lastShotTime > data.BurstInterval + Math.Max(BurstGrace, _frame)) CancelBurst();
    }

    /// <summary>Every frame while the gun is held.</summary>
    public void Tick(float delta)
    {
        _frame = delta;
        Bloom = Maths.MoveTowards(Bloom, 0f, delta * (realisticHandling ? FeelV4Accuracy.BloomRecovery(data) : data.bloomRecovery));
        Cool(delta);
        if (IsReloading) TickReload(delta);
    }

    /// <summary>Every frame while the gun is carried, but not held.</summary>
    public void TickHolstered(float delta)
    {
        CancelBurst();
        Cool(delta);
    }

    private bool HasRoundReady(double time, ref bool inBurst)
    {
        if (!CanFireNow(time) || IsOverheated) return false;
        inBurst &= BurstActive;
        if (IsReloading)
        {
            if (IsEmpty || !(data.reloadPerShell || data.rewardMech == RewardGunMech.GrenadeLauncher)) return false;
            CancelReload();
        }

        if (!IsEmpty) return true;
        if (inBurst)
        {
            CancelBurst();
            return false;
        }

        if (_triggerReleased) DryFire.Raise();
        _triggerReleased = false;
        _nextFireTime = time + ClickPause;
        return false;
    }

    /// <summary>
    /// A held trigger keeps an exact rhythm whatever the frame rate; after a pause the rhythm starts anew, and so it does with a new pull that doesn't come
    /// within a frame: nobody works the bolt in advance. What a long frame had no room for is lost.
    /// </summary>
    private void Schedule(double time, float interval)
    {
        var isHeld = !_triggerReleased || BurstActive;
        var grace = isHeld ? Math.Max(interval, _frame) : _frame;
        LastShotDue = time - _nextFireTime <= grace ? _nextFireTime : isHeld ? time - _frame : time;
        _nextFireTime = LastShotDue + interval;
    }

    private void CountBurst(double time, bool inBurst)
    {
        BurstShotsLeft = IsEmpty ? 0 : (inBurst ? BurstShotsLeft : data.burstCount) - 1;
        if (!BurstActive) _nextFireTime = Math.Max(_nextFireTime, time + data.burstDelay);
    }

    /// <returns>True when this shot overheated the barrel.</returns>
    private bool Warm(float interval)
    {
        if (!realisticHandling || data.weaponClass != WeaponClass.LMG || data.sustainedFireLimit <= 0f) return false;
        Heat01 = Math.Min(1f, Heat01 + interval / data.sustainedFireLimit);
        if (Heat01 < 1f) return false;
        _overheatTimer = Math.Max(0.1f, data.overheatLockout);
        return true;
    }

    private void Cool(float delta)
    {
        _sinceShot += delta;
        if (IsOverheated)
        {
            _overheatTimer -= delta;
            Heat01 = Math.Max(OverheatRecoverTo, Heat01 - (1f - OverheatRecoverTo) * delta / Math.Max(0.1f, data.overheatLockout));
        }
        else if (Heat01 > 0f && _sinceShot > 0.2f)
        {
            Heat01 = Math.Max(0f, Heat01 - delta / (0.6f * Math.Max(0.5f, data.sustainedFireLimit)));
        }
    }
}
