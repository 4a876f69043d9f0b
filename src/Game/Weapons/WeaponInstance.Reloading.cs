namespace Quellor;

/// <summary>Reloads: a magazine, shell by shell, or in batches. Runs in <see cref="Tick"/>.</summary>
public sealed partial class WeaponInstance
{
    /// <summary>The first shell takes this much longer than those that follow.</summary>
    private const float FirstShellScale = 1.4f;

    private float _reloadTimer;
    private float _reloadDuration;
    private bool _magSeated;
    private int _batchShells;
    private int _batchLoaded;
    private float _batchScale = 1f;

    public Signal ReloadStarted { get; } = new();
    public Signal ShellLoaded { get; } = new();

    /// <summary>The new magazine sits; the bolt is still to be closed.</summary>
    public Signal MagInserted { get; } = new();

    /// <summary>Also when a refill ended the reload.</summary>
    public Signal ReloadFinished { get; } = new();

    public bool IsReloading { get; private set; }

    public bool CanReload => !IsReloading && Mag < MagSize && Reserve > 0;

    public float ReloadProgress => IsReloading ? 1f - _reloadTimer / CurrentReloadDuration : 0f;

    public float CurrentReloadDuration => Math.Max(0.01f, _reloadDuration);

    /// <summary>The running or last reload began with an empty magazine.</summary>
    public bool LastReloadWasEmpty { get; private set; } = true;

    public bool BatchReloading => IsReloading && data.rewardMech == RewardGunMech.GrenadeLauncher;

    /// <summary>Where the hands are in the clip of a batch reload, in seconds; -1 without one.</summary>
    public float RewardClipTime => BatchReloading ? RewardGunRules.LauncherClipTime(_batchShells, BatchTime) : -1f;

    /// <summary>The new rounds already count, though the hands are still busy.</summary>
    public bool FeelAmmoIn
    {
        get
        {
            if (data.rewardMech == RewardGunMech.GrenadeLauncher) return false;
            var own = RewardGunRules.BespokeAddPoint(data.rewardMech);
            if (own > 0f) return IsReloading && ReloadProgress >= own;
            return FeelV4Critic.AmmoIn(IsReloading, data.reloadPerShell, ReloadProgress, !LastReloadWasEmpty);
        }
    }

    private float BatchTime => (_reloadDuration - _reloadTimer) / _batchScale;

    public bool StartReload()
    {
        if (!CanReload) return false;
        CancelBurst();
        IsReloading = true;
        _magSeated = false;
        LastReloadWasEmpty = IsEmpty;
        _reloadDuration = ReloadTime * (data.reloadPerShell ? FirstShellScale : HandlingScale());
        if (BatchReloading) PlanBatch();
        _reloadTimer = _reloadDuration;
        ReloadStarted.Raise();
        return true;
    }

    /// <summary>Stops without a word. What is in stays in: single shells, and a magazine that has clicked.</summary>
    public void CancelReload()
    {
        if (IsReloading && _magSeated) FillFromMagazine();
        IsReloading = false;
    }

    public void FinishReload()
    {
        if (!IsReloading) return;
        CancelReload();
        ReloadFinished.Raise();
    }

    /// <summary>Lets a player who acts skip the end of a reload whose rounds already count.</summary>
    public bool FeelFinishReloadEarly()
    {
        if (!FeelAmmoIn) return false;
        SeatMagazine();
        FinishReload();
        return true;
    }

    private float HandlingScale() =>
        realisticHandling ? Math.Max(0.1f, LastReloadWasEmpty ? data.emptyReloadScale : data.tacticalReloadScale) : 1f;

    private void PlanBatch()
    {
        _batchShells = Math.Min(MagSize - Mag, Reserve);
        _batchLoaded = 0;
        _batchScale = Math.Max(0.05f, ReloadTime / RewardGunRules.LauncherClip);
        _reloadDuration = Math.Max(0.05f, RewardGunRules.LauncherReloadTime(_batchShells) * _batchScale);
    }

    private void TickReload(float delta)
    {
        _reloadTimer -= delta;
        if (BatchReloading) LoadBatch();
        else if (data.reloadPerShell) LoadShells();
        else if (ReloadProgress >= RewardGunRules.SeatPoint(data.rewardMech, !LastReloadWasEmpty, 0.8f, 0.62f)) SeatMagazine();

        if (_reloadTimer <= 0f) FinishReload();
    }

    private void LoadBatch()
    {
        var due = RewardGunRules.LauncherShellsIn(_batchShells, BatchTime);
        while (_batchLoaded < due && Mag < MagSize && Reserve > 0)
        {
            _batchLoaded++;
            LoadShell();
        }
    }

    private void LoadShells()
    {
        // What a long frame took too much counts for the next shell.
        while (IsReloading && _reloadTimer <= 0f && CanTakeMore)
        {
            LoadShell();
            if (CanTakeMore) _reloadTimer += _reloadDuration = ReloadTime;
        }
    }

    private bool CanTakeMore => Mag < MagSize && Reserve > 0;

    private void LoadShell()
    {
        Mag++;
        Reserve--;
        ShellLoaded.Raise();
    }

    private void SeatMagazine()
    {
        if (_magSeated) return;
        _magSeated = true;
        MagInserted.Raise();
    }

    /// <summary>Changing magazines with a round in the chamber keeps that round.</summary>
    private void FillFromMagazine() =>
        Fill(MagSize + (realisticHandling && !LastReloadWasEmpty && !data.revolver ? 1 : 0));
}
