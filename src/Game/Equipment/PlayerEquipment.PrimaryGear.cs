namespace Quellor;

// What takes the place of the long gun: who gives it, and what becomes of that gun.
public sealed partial class PlayerEquipment
{
    /// <summary>The host lets the gun lie that has to go now.</summary>
    private static readonly RemoteCall<PlayerEquipment, bool> MakesRoom = new(SendTo.Host, static (gear, _) => WeaponDropServer.GrantDropPermit(gear._combat));

    /// <summary>This peer says what the player carries.</summary>
    private bool Carries => (!IsSpawned || IsOwner) && _combat.Exists();

    /// <summary>A crate of them is of use.</summary>
    public bool HasRoomForRockets => !HasShield && _launcher is not { IsFull: true };

    /// <summary>The long gun waits until both rockets are gone.</summary>
    public void OwnerTakeRocketLauncher()
    {
        if (!Carries || HasShield) return;
        if (HasRocketLauncher)
        {
            OwnerRocketCrate();
            return;
        }

        _launcher = _combat!.Loaded(RocketLauncherWeapon.Data);
        _rocketEmptyAt = -1f;
        _rocketState.Value = (byte)RocketState.Raised;
        _stowed = _combat.HoldPrimary(_launcher);
        var comesBack = _stowed is { } gun ? $" - your {gun.DisplayName} comes back when they're fired" : "";
        _combat.ShowToast($"Rocket launcher up ({RocketLauncherWeapon.Rounds} rockets){comesBack}. {GameSettings.ShieldSwitchText(rocket: true)} to switch");
    }

    /// <summary>A crate of rockets: the launcher, or new rounds for it.</summary>
    public void OwnerRocketCrate()
    {
        if (!Carries || HasShield) return;
        if (_launcher is not { } launcher)
        {
            OwnerTakeRocketLauncher();
            return;
        }

        launcher.RefillAll();
        _rocketEmptyAt = -1f;
    }

    /// <summary>The long gun is laid at the player's feet for it.</summary>
    public void OwnerTakeShield()
    {
        if (!Carries || HasShield) return;
        var dropped = _combat!.HoldPrimary(null);
        if (HasRocketLauncher) dropped = DropRocket(restore: false);
        TakeShield();
        if (IsSpawned) MakesRoom.Send(this, true);
        WeaponDropVisuals.DropSwapped(_combat, dropped);
        var feet = dropped is { } gun ? $"your {gun.DisplayName} is at your feet. {(ShieldIsHeld ? "Hold" : "Press")}" : ShieldIsHeld ? "hold" : "press";
        _combat.ShowToast($"Riot shield on your arm - {feet} {ShieldBlockText} to block, {GameSettings.ShieldSwitchText()} to sling");
    }

    /// <summary>Owner: whoever dies keeps neither.</summary>
    private void LosePrimaryGear()
    {
        if (!Carries) return;
        if (HasRocketLauncher) DropRocket(restore: true);
        OwnerDropShield(told: false);
    }

    /// <summary>Owner: a long gun has come into the hands, and what held its place has to go.</summary>
    /// <param name="replaced">What the new gun pushed out.</param>
    /// <returns>What is to lie at the player's feet.</returns>
    internal WeaponInstance? MakeRoomFor(WeaponInstance? replaced)
    {
        if (HasShield)
        {
            OwnerDropShield(told: true);
            return replaced;
        }

        if (replaced is null || replaced != _launcher) return replaced;
        var stowed = DropRocket(restore: false);
        _combat!.ShowToast(stowed is { } gun ? $"Rocket launcher dropped - your {gun.DisplayName} is at your feet" : "Rocket launcher dropped");
        return stowed;
    }
}
