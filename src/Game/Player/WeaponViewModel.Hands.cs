namespace Quellor;

// What the hands are asked to do, and what comes of the moments of their clips.
public sealed partial class WeaponViewModel
{
    /// <summary>Share of a reload with rounds left after which the hands are done, and where the clips are then.</summary>
    private const float TacticalEnd = 0.86f, LongGunEnd = 1.3f, SidearmEnd = 0.75f;

    /// <summary>Degrees a second of barrels at full speed. More would look as if they stood still.</summary>
    private const float BarrelsTurn = 1_130f;

    private bool _struck, _reloads, _reloadDone, _used;

    /// <summary>How far the reload was in the last frame.</summary>
    private float _lastPart;

    /// <summary>The hands fill a revolver, with sounds of their own.</summary>
    public bool PlaysRevolverReload(WeaponData gun) => gun.revolver && _arms is { HasRevolverParts: true, ShieldGunSet: false };

    /// <summary>May a clip begin over what the hands are doing?</summary>
    private bool CanPlayOver(string next)
    {
        if (_arms!.Action is not { } now || now == next) return true;
        var soft = now is "fire" or "swap_in" or "put_away" || now.StartsWith("interact", StringComparison.Ordinal);
        return next switch
        {
            "fire" => soft || now == "reload",
            "reload" or "reload_ugl" or "interact_in" => soft,
            _ => true,
        };
    }

    /// <param name="blow">0 to 1 through a blow; -1 without one.</param>
    private void TickHands(float delta, float sprint, float blow)
    {
        if (_arms is not { } arms || _gun is not { } gun) return;
        HoldShield(delta);
        HoldGear();
        HoldThrow();
        if (blow >= 0f && !_struck)
        {
            CompleteSwap();
            // A shield on its way to the back leaves that hand to the knife.
            if (_slings) arms.SetShieldGunSet(_slings = false);
            arms.Play("melee", 0.08f, 1.6f, 0.05f);
        }

        _struck = blow >= 0f;
        Reload(gun);
        LoadTube(gun);
        UseThings();
        LetGo();
        if (_art?.barrels.Live() is { } barrels && _combat.Exists()) barrels.LocalRotation *= Look.Around(Vector3.UnitZ, BarrelsTurn * _combat.RewardSpin * delta);
        arms.MagEmpty = gun.IsEmpty;
        arms.SlideKick = MathF.Sin(_slideLeft / SlideTime * MathF.PI);
        arms.Tick(delta, sprint);
    }

    /// <summary>The clip goes with the reload, however long that takes.</summary>
    private void Reload(WeaponInstance gun)
    {
        var arms = _arms!;
        var reloading = gun.IsReloading && _next is null;
        if (!reloading) arms.Stop("reload", 0.15f);
        if (reloading && !_reloads) _reloadDone = false;
        _reloads = reloading;
        if (!reloading || _reloadDone || !CanPlayOver("reload")) return;

        arms.DropsMagazine = gun.LastReloadWasEmpty;
        var (part, length) = (gun.ReloadProgress, arms.ClipLength("reload"));
        // The clip begins anew for each shell, and a frame may leap over the moment at which the last one went in.
        if (part < _lastPart) arms.ShowRound(false);
        _lastPart = part;
        if (gun.RewardClipTime is >= 0f and var take)
        {
            arms.Drive("reload", take);
            return;
        }

        if (gun.data.reloadPerShell || RewardGunRules.SingleClip(gun.data.rewardMech) || gun.LastReloadWasEmpty || _art!.cylinder.Exists())
        {
            arms.Drive("reload", part * length);
            return;
        }

        if (part < TacticalEnd)
        {
            arms.Drive("reload", part / TacticalEnd * (arms.PistolSet || arms.ShieldGunSet ? SidearmEnd : LongGunEnd));
            return;
        }

        arms.Stop("reload", 0.22f);
        _reloadDone = true;
    }

    private void LoadTube(WeaponInstance gun)
    {
        _arms!.LoadsGrenade = gun.HasLauncher || gun.data.rewardMech == RewardGunMech.GrenadeLauncher;
        if (!gun.LauncherReloading || _next is not null) _arms.Stop("reload_ugl", 0.15f);
        else if (CanPlayOver("reload_ugl")) _arms.Drive("reload_ugl", gun.LauncherReloadProgress * _arms.ClipLength("reload_ugl"));
    }

    private void UseThings()
    {
        var uses = _combat.Live() is { } player && (player.HoldingInteract || player.IsReviving) && !_reloads;
        // They come back to it from a throw.
        if (uses && (!_used || _arms!.Action is null) && CanPlayOver("interact_in"))
        {
            CompleteSwap();
            _arms!.Play("interact_in", 0f, 1f, 0.08f, "interact_hold");
        }
        else if (!uses && _used && _arms!.Action is "interact_in" or "interact_hold")
        {
            _arms!.Play("interact_out", 0f, 1f, 0.06f);
        }

        _used = uses;
    }

    private void OnArmsEvent(string happening)
    {
        switch (happening)
        {
            case "swap_done": CompleteSwap(); break;
            case "grenade_release" or "claymore_place": _equipment.Live()?.ReleasePending(); break;
            case "cyl_open": Cue("GunMech/dryfire__all", Sfx.DryFire, 0.55f, 0.8f, 0.82f); break;
            case "cases_out":
                Cue("GunMech/casing__all", Sfx.Casing, 0.6f, 1f, Dice.Effects.Range(0.95f, 1.05f));
                DropCases();
                break;
            case "rounds_in": Cue("GunMech/shellin__all", Sfx.ShellIn, 0.8f, 1f, 1f); break;
            case "loader_drop" when _arms!.RevolverLoader.Live() is { } loader: DropMagazine(loader); break;
            case "cyl_close": Cue("GunMech/magin__pistol", Sfx.MagIn, 0.8f, 1.15f, 1.12f); break;
        }
    }

    private void Cue(string key, Sfx fallback, float volume, float madePitch, float recordedPitch)
    {
        if (_combat.Exists()) AudioPlayer.CueOwner(_combat, key, fallback, volume, madePitch, recordedPitch);
    }
}
