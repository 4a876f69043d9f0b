namespace Quellor;

// Sidearms that are lent: to whoever goes down without one, to whoever holds a shield and has no gun for one hand, and to whoever has
// put away all he had.
public sealed partial class PlayerCombat
{
    private const int LastStandReserveMags = 2;

    /// <summary>In the hand list behind the player's own guns.</summary>
    private WeaponInstance? _lent;

    /// <summary>Keeps its rounds as long as there is a shield or a launcher that asks for it.</summary>
    private WeaponInstance? _spare;

    /// <summary>What was in hand before.</summary>
    private WeaponInstance? _returnTo;

    private bool _oneHanded, _wasDown;

    /// <summary>On the ground with a pistol that isn't the player's own.</summary>
    public bool OnLastStand => _lent is not null && _wasDown;

    /// <summary>What was lent beside a shield, while that hangs on the back. With it, it comes up again as it was left.</summary>
    internal WeaponInstance? Slung => _spare != _lent && OwnForOneHand is null ? _spare : null;

    private WeaponInstance? OwnForOneHand => Array.Find(_loadout, static own => own is not null && RiotShieldRules.OneHanded(own.data.weaponClass));

    /// <summary>A gun that was lent for a while.</summary>
    public bool IsLoan(WeaponInstance gun) => gun.data.heavyGear || gun == _lent || gun == _spare;

    [Live]
    private static WeaponData? LentSidearm => GameAssets.I?.startingSidearm.Live();

    private void TickLoans(bool downed)
    {
        if (downed != _wasDown)
        {
            _wasDown = downed;
            if (downed) EnterLastStand();
            else ReturnLoan();
        }
        // Whoever has fired the last round of his own pistol would lie there with nothing.
        else if (downed && _lent is null && Current is { IsTotallyEmpty: true } own && own.CanFireNow(Clock.PreciseTime)) EnterLastStand();

        if (downed || IsDead) return;
        var gear = _gear.Live();
        if (gear is not ({ HasShield: true } or { HasRocketLauncher: true })) _spare = null;
        var shield = gear is { ShieldOnArm: true };
        var unarmed = _loadout[PrimarySlot] is null && _loadout[SecondarySlot] is null;
        // Who has nothing else keeps what was lent.
        if (!shield && !unarmed && (_oneHanded || _lent is not null)) ReturnLoan();
        _oneHanded = shield;
        if (shield) HoldInOneHand();
    }

    /// <summary>The gun in hand if it needs no second one, else the first that doesn't, else a lent one.</summary>
    private void HoldInOneHand()
    {
        if (Current is { } gun && gun != _lent && RiotShieldRules.OneHanded(gun.data.weaponClass))
        {
            // He may just have got one of his own.
            RemoveLent();
            return;
        }

        if (OwnForOneHand is not { } fitting)
        {
            LendSpare("Riot shield: {0} in your gun hand");
            // Rounds for the other gun, or a better tier, have just put that one into his hands.
            if (_lent is { } pistol) Equip(slots.IndexOf(pistol));
            return;
        }

        _returnTo ??= Current;
        RemoveLent();
        Equip(slots.IndexOf(fitting), force: true);
    }

    private void EnterLastStand()
    {
        AdsBlend = 0f;
        if (LauncherActive) LowerLauncher();
        if (_lent is not null) ReturnLoan();
        if (Current is { data.weaponClass: WeaponClass.Sidearm, IsTotallyEmpty: false }) return;
        var before = Current;
        if (slots.FindIndex(static gun => gun is { data.weaponClass: WeaponClass.Sidearm, IsTotallyEmpty: false }) is >= 0 and var own)
        {
            Equip(own);
            _returnTo = before;
        }
        else if (LentSidearm is { } sidearm)
        {
            var pistol = Loaded(sidearm);
            pistol.TrimReserve(LastStandReserveMags * pistol.MagSize);
            Lend(pistol);
            // Whoever was in a menu may have been helped up by the time he can read.
            if (Local == this) PlayerHud.Local.Live()?.ShowToast($"Last stand: {sidearm.displayName}", outdated: () => !OnLastStand);
        }
    }

    /// <param name="said">To the player, with the gun's name; null for nothing.</param>
    private void LendSpare(string? said)
    {
        if (_lent is not null || LentSidearm is not { } sidearm) return;
        if (_spare is null && said is not null) ShowToast(string.Format(null, said, sidearm.displayName));
        Lend(_spare ??= Loaded(sidearm));
    }

    internal WeaponInstance Loaded(WeaponData data)
    {
        var gun = new WeaponInstance(data);
        HookWeapon(gun);
        // More than a new one has on its own: whoever has it may have perks, or have made it grow.
        gun.SetAmmo(gun.MagSize, gun.MaxReserve);
        return gun;
    }

    private void Lend(WeaponInstance gun)
    {
        _returnTo ??= Current;
        _returnTo?.CancelReload();
        _lent = gun;
        RebuildSlots(gun);
        Equip(slots.IndexOf(gun), force: true);
    }

    /// <summary>Takes back what was lent, and the gun in hand that was there before.</summary>
    private void ReturnLoan()
    {
        var hadLent = Current is { } held && held == _lent;
        RemoveLent();
        var back = _returnTo is { } before ? slots.IndexOf(before) : -1;
        _returnTo = null;
        if (slots.Count > 0 && (back >= 0 || hadLent)) Equip(Math.Max(back, 0), force: hadLent || back != CurrentSlot);
    }

    private void RemoveLent()
    {
        if (_lent is not { } gun) return;
        gun.CancelReload();
        _lent = null;
        RebuildSlots(Current == gun ? null : Current);
    }
}
