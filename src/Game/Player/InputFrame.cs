namespace Quellor;

/// <summary>What one player wants in this frame, from whatever device.</summary>
public struct InputFrame
{
    /// <summary>x right, y forward; length at most 1.</summary>
    public Vector2 move;

    /// <summary>Degrees in this frame: x turns right, y looks up.</summary>
    public Vector2 lookDegrees;

    public bool fireHeld;
    public bool firePressed;
    public bool aimHeld;
    public bool reloadPressed;
    public bool interactHeld;
    public bool interactPressed;
    public bool jumpPressed;
    public bool crouchPressed;
    public bool crouchHeld;
    public bool pronePressed;
    public bool sprintHeld;
    public bool sprintPressed;
    public bool swapPressed;

    /// <summary>0 none, 1 the first slot, 2 the second.</summary>
    public int slotPressed;

    public bool grenadePressed;
    public bool claymorePressed;
    public bool sentryPressed;
    public bool strikePressed;
    public bool meleePressed;

    /// <summary>An order to the squad: 1 follow, 2 hold, 3 regroup, 4 defend here, 5 focus my target.</summary>
    public int commandPressed;

    public bool pausePressed;

    /// <summary>Votes ready between waves, and confirms on the report.</summary>
    public bool restartPressed;

    public bool scoreHeld;

    /// <summary>-1 left, 1 right.</summary>
    public float lean;

    public bool launcherPressed;
    public bool flashPressed;
    public bool c4Pressed;
    public bool grenadeHeld;
    public bool flashHeld;
    public bool strikeHeld;
    public bool c4Held;
    public float scroll;

    /// <summary>The player wants none of the rewards that are offered.</summary>
    public bool laterHeld;
}
