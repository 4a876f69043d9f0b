namespace Quellor;

// Two guns of one's own: anything but a sidearm in the first place, anything at all in the second.
public sealed partial class PlayerCombat
{
    public const int MaxSlots = 2, PrimarySlot = 0, SecondarySlot = 1;

    private readonly WeaponInstance?[] _loadout = new WeaponInstance?[MaxSlots];

    /// <summary>Every gun that was ever at hand. It may be given away before the last whom it has wounded is dead.</summary>
    private readonly HashSet<WeaponData> _had = [];

    /// <summary>The guns that can be taken in hand, in order.</summary>
    public readonly List<WeaponInstance> slots = [];

    /// <summary>What the player begins with.</summary>
    public WeaponData[] startingWeapons = [];

    /// <summary>The gun now in hand, or one in hand that has changed.</summary>
    public Signal<WeaponInstance> WeaponChanged { get; } = new();

    /// <summary>Index into <see cref="slots"/>.</summary>
    public int CurrentSlot { get; private set; }

    public WeaponInstance? Current => CurrentSlot < slots.Count ? slots[CurrentSlot] : null;

    /// <summary>The gun that the last purchase pushed out, to be laid at the player's feet.</summary>
    public WeaponInstance? LastReplaced { get; private set; }

    public static bool IsPrimaryWeapon(WeaponData? gun) => gun.Exists() && gun.weaponClass != WeaponClass.Sidearm && !gun.RewardSecondaryOnly;

    public static bool SlotAccepts(int slot, WeaponData? gun) => gun.Exists() && (slot == SecondarySlot || (slot == PrimarySlot && IsPrimaryWeapon(gun)));

    public WeaponInstance? InLoadout(int slot) => slot is >= 0 and < MaxSlots ? _loadout[slot] : null;

    public int LoadoutSlotOf(WeaponInstance? gun) => gun is null ? -1 : Array.IndexOf(_loadout, gun);

    /// <summary>The long gun that comes back when the rocket launcher is empty. The player has it, but not at hand.</summary>
    internal WeaponInstance? Waiting => _gear.Live()?.RunSaveStowedPrimary;

    /// <summary>At hand, or waiting for its place.</summary>
    public bool Carries(WeaponInstance gun) => slots.Contains(gun) || gun == Waiting;

    public bool Owns(WeaponData? gun, out WeaponInstance? owned)
    {
        owned = gun is not null && Waiting is { } waiting && waiting.data == gun ? waiting : null;
        foreach (var carried in _loadout)
            if (gun is not null && carried?.data == gun) owned = carried;
        return owned is not null;
    }

    internal bool HasHad(WeaponData gun) => _had.Contains(gun);

    public void Equip(int slot, bool force = false)
    {
        if (slots.Count == 0) return;
        slot = Math.Clamp(slot, 0, slots.Count - 1);
        if (!force && slot == CurrentSlot) return;
        Current?.CancelReload();
        CurrentSlot = slot;
        var gun = slots[slot];
        var scale = perks.Live()?.EquipTimeScale ?? 1f;
        _swapTimer = gun.data.equipTime * scale;
        if (viewModel.Exists()) viewModel.Show(gun, scale);
        OwnerSound(Sfx.WeaponSwap, 0.6f);
        WeaponChanged.Raise(gun);
    }

    public void EquipLoadout(int loadoutSlot)
    {
        if (InLoadout(loadoutSlot) is { } gun) Equip(slots.IndexOf(gun));
    }

    /// <summary>The place that a new gun would take; -1 when none suits it.</summary>
    public int SlotFor(WeaponData? gun)
    {
        var first = -1;
        var inHand = -1;
        for (var slot = 0; slot < MaxSlots; slot++)
        {
            if (!SlotAccepts(slot, gun)) continue;
            if (_loadout[slot] is not { data.heavyGear: false } carried) return slot;
            if (first < 0) first = slot;
            if (carried == Current) inHand = slot;
        }

        // A second long gun replaces the sidearm rather than the first one.
        if (IsPrimaryWeapon(gun) && _loadout[SecondarySlot] is { } second && !IsPrimaryWeapon(second.data)) return SecondarySlot;
        return inHand >= 0 ? inHand : first;
    }

    public WeaponInstance? WouldReplace(WeaponData? gun) => Owns(gun, out _) ? null : InLoadout(SlotFor(gun));

    /// <summary>Gives the player a gun, or fills the one already carried.</summary>
    /// <param name="equip">Takes it in hand, also into a free place.</param>
    /// <param name="replace">The gun to give up for it, when its place suits.</param>
    public void AddWeapon(WeaponData? gun, bool equip = false, WeaponInstance? replace = null)
    {
        LastReplaced = null;
        if (!gun.Exists()) return;
        if (Owns(gun, out var owned))
        {
            owned!.RefillAll();
            if (equip && slots.Contains(owned)) Equip(slots.IndexOf(owned));
            return;
        }

        var slot = LoadoutSlotOf(replace);
        if (!SlotAccepts(slot, gun)) slot = SlotFor(gun);
        if (slot < 0) return;
        var made = Loaded(gun);
        var before = _loadout[slot];
        LastReplaced = MakeRoom(slot, before);
        Place(made, slot, equip || before is not null);
    }

    /// <summary>Puts something else in the place of the long gun, or nothing.</summary>
    /// <returns>What was there.</returns>
    public WeaponInstance? HoldPrimary(WeaponInstance? gun)
    {
        var before = _loadout[PrimarySlot];
        before?.CancelReload();
        var inHand = Current == before ? null : Current;
        _loadout[PrimarySlot] = gun;
        RebuildSlots(inHand);
        if (slots.Count == 0) LendSpare(null);
        // What was paid for may come a moment after he has fallen. He fights on with the pistol.
        else if ((gun is not null && health.Live() is not { IsDowned: true }) || inHand is null) Equip(gun is null ? CurrentSlot : slots.IndexOf(gun), force: true);
        return before;
    }

    /// <summary>Exactly these, as a saved run had them.</summary>
    internal void RestoreLoadout(WeaponInstance? primary, WeaponInstance? secondary, int inHand)
    {
        (_lent, _spare, _returnTo) = (null, null, null);
        (_loadout[PrimarySlot], _loadout[SecondarySlot]) = (primary, secondary);
        RebuildSlots(InLoadout(inHand));
        if (slots.Count == 0) LendSpare(null);
        else Equip(CurrentSlot, force: true);
    }

    /// <param name="free">Nothing has to be given up for it.</param>
    public int PickupSlotFor(WeaponData? gun, out bool free)
    {
        free = false;
        for (var slot = 0; slot < MaxSlots; slot++)
            if (SlotAccepts(slot, gun) && _loadout[slot] is not { data.heavyGear: false })
            {
                free = true;
                return slot;
            }

        var inHand = LoadoutSlotOf(Current);
        if (inHand < 0) return -1;
        return SlotAccepts(inHand, gun) ? inHand : SlotAccepts(SecondarySlot, gun) ? SecondarySlot : -1;
    }

    public bool TakePickup(WeaponInstance? gun, out WeaponInstance? replaced)
    {
        replaced = null;
        if (gun is null || OnLastStand || Owns(gun.data, out _)) return false;
        var slot = PickupSlotFor(gun.data, out _);
        if (slot < 0) return false;
        if (!gun.realisticHandling) HookWeapon(gun);
        replaced = MakeRoom(slot, _loadout[slot]);
        Place(gun, slot, equip: true);
        return true;
    }

    public WeaponInstance? UpgradeWeapon(WeaponData? gun, int paid)
    {
        if (!Owns(gun, out var owned) || !owned!.Upgrade(paid)) return null;
        if (owned == Current) WeaponChanged.Raise(owned);
        else if (slots.Contains(owned)) Equip(slots.IndexOf(owned));
        return owned;
    }

    public bool MountAttachment(WeaponInstance gun, Attachment attachment, int paid)
    {
        if (!Carries(gun) || !gun.Mount(attachment, paid)) return false;
        if (gun != Current) return true;
        if (viewModel.Exists()) viewModel.SetAttachments(gun.AttachmentMask);
        WeaponChanged.Raise(gun);
        return true;
    }

    /// <summary>Some gun lacks rounds that can be bought.</summary>
    public bool NeedsAmmo
    {
        get
        {
            foreach (var gun in slots)
                if (TakesAmmo(gun)) return true;
            return Waiting is { IsFull: false } || Slung is { IsFull: false };
        }
    }

    /// <summary>It lacks rounds that can be bought. What is lent behind a shield may have to last for waves; what is lent on the ground is soon gone.</summary>
    public bool TakesAmmo(WeaponInstance gun) => gun is { IsFull: false, data.heavyGear: false } && !(OnLastStand && gun == _lent);

    /// <returns>Rounds added.</returns>
    public int RefillAllAmmo()
    {
        var added = Filled(Waiting);
        foreach (var gun in slots) added += Filled(gun);
        if (_spare != _lent) added += Filled(_spare);
        return added;

        static int Filled(WeaponInstance? gun)
        {
            if (gun is not { data.heavyGear: false }) return 0;
            var before = gun.TotalAmmo;
            gun.RefillAll();
            return gun.TotalAmmo - before;
        }
    }

    private void Place(WeaponInstance gun, int slot, bool equip)
    {
        var inHand = Current;
        var before = _loadout[slot];
        before?.CancelReload();
        _loadout[slot] = gun;
        RebuildSlots(inHand == before ? null : inHand);
        if (!equip) return;
        // It stays in hand: what was to come back after a loan doesn't any more.
        _returnTo = null;
        Equip(slots.IndexOf(gun), force: true);
    }

    /// <summary>A launcher or a shield gives way to a new long gun.</summary>
    private WeaponInstance? MakeRoom(int slot, WeaponInstance? before) => slot == PrimarySlot && _gear.Exists() ? _gear.MakeRoomFor(before) : before;

    private void RebuildSlots(WeaponInstance? inHand)
    {
        slots.Clear();
        foreach (var gun in _loadout)
            if (gun is not null) slots.Add(gun);
        if (_lent is not null) slots.Add(_lent);
        foreach (var gun in slots) _had.Add(gun.data);
        CurrentSlot = inHand is null ? 0 : Math.Max(0, slots.IndexOf(inHand));
    }

    /// <summary>A gun that joins the player is handled with care, and heard.</summary>
    private void HookWeapon(WeaponInstance gun)
    {
        gun.realisticHandling = true;
        gun.perks = perks;
        LevelReward(gun);
        gun.ReloadStarted.Listen(this, () => MechSound(gun, GunMech.MagOut, 0.7f));
        gun.ShellLoaded.Listen(this, () => MechSound(gun, GunMech.ShellIn, 0.7f, Dice.Effects.Range(0.95f, 1.05f)));
        gun.MagInserted.Listen(this, () => MechSound(gun, GunMech.MagIn, 0.8f));
        gun.ReloadFinished.Listen(this, () =>
        {
            if (gun.data.reloadPerShell) MechSound(gun, GunMech.Bolt, 0.8f);
            else if (gun.LastReloadWasEmpty) MechSound(gun, GunMech.Bolt, 0.85f, 0.9f);
        });
        gun.DryFire.Listen(this, () =>
        {
            // The click is all that comes of this pull.
            _tapTime = -1f;
            MechSound(gun, GunMech.DryFire, 0.8f);
        });
        gun.LowAmmo.Listen(this, () => OwnerSound(Sfx.DryFire, 0.22f, 1.75f));
        gun.Overheated.Listen(this, () =>
        {
            AudioPlayer.CueOwner(this, "Weapons/overheat__hiss", Sfx.Land, 0.6f, 2.4f);
            OwnerSound(Sfx.BoltRack, 0.5f, 0.7f);
        });
    }

    /// <summary>A revolver is heard when its drum opens and closes, not before.</summary>
    private void MechSound(WeaponInstance gun, GunMech kind, float volume, float pitch = 1f)
    {
        if (kind == GunMech.DryFire || viewModel.Live()?.PlaysRevolverReload(gun.data) != true) AudioPlayer.PlayOwner(this, SoundBank.Mech(gun.data, kind), volume, pitch);
    }
}
