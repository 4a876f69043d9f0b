namespace Quellor;

/// <summary>Where a riot shield is.</summary>
public enum ShieldState : byte { None, Slung, Raised, Arm }

/// <summary>What a riot shield allows, and what the player's keys make of it.</summary>
public static class RiotShieldRules
{
    private const float SmgSpread = 1.25f;

    public static bool IsOnArm(ShieldState state) => state is ShieldState.Raised or ShieldState.Arm;

    /// <summary>One hand is enough for it.</summary>
    public static bool OneHanded(WeaponClass gun) => gun is WeaponClass.Sidearm or WeaponClass.SMG;

    public static float SpreadScale(WeaponClass gun, bool onArm) => onArm && gun == WeaponClass.SMG ? SmgSpread : 1f;

    /// <param name="onArm">The player wants it there rather than on his back.</param>
    /// <param name="raises">He holds the key that raises it.</param>
    /// <param name="handIsBusy">His other hand loads or throws, and he leans aside for it.</param>
    public static ShieldState Wanted(bool onArm, bool raises, bool handIsBusy, bool downed, bool inMenu) =>
        !onArm || downed ? ShieldState.Slung : raises && !handIsBusy && !inMenu ? ShieldState.Raised : ShieldState.Arm;

    /// <summary>Changing guns means changing to and from the shield; aiming means raising it. The rest is left to the gun.</summary>
    /// <returns>1 when it has just been taken on the arm, -1 on the back, else 0.</returns>
    public static int Filter(ref InputFrame frame, ref bool onArm, out bool raises)
    {
        raises = false;
        var change = 0;
        if (onArm && (frame.swapPressed || frame.slotPressed == 2)) change = -1;
        else if (!onArm && (frame.swapPressed || frame.slotPressed == 1)) change = 1;
        if (change != 0 || onArm) (frame.swapPressed, frame.slotPressed) = (false, 0);
        if (change != 0) onArm = change > 0;
        if (!onArm) return change;
        raises = frame.aimHeld;
        frame.aimHeld = false;
        return change;
    }
}
