namespace Quellor;

/// <summary>
/// The last thing that input passes. While a menu has the hands, and in the frame after, nothing reaches the weapons;
/// a trigger that was pulled meanwhile has to be let go first.
/// </summary>
public sealed class GameplayInputGate
{
    private PressLatch _fire;
    private PressLatch _aim;
    private bool _wasUiBlocked;

    /// <summary>The trigger is down, whatever became of it.</summary>
    public bool RawFireDown { get; private set; }

    /// <summary>The same of the key that uses things.</summary>
    public bool RawUseDown { get; private set; }

    public bool Settling { get; private set; }

    /// <param name="uiIsUp">Not only until a moment ago: a trigger that has been pulled since then acts as soon as the hands are free.</param>
    public void Run(ref InputFrame frame, List<IInputSource> sources, bool uiOwnsInput, bool uiIsUp)
    {
        Settling = uiOwnsInput || _wasUiBlocked;
        _wasUiBlocked = uiOwnsInput;
        var fire = frame.fireHeld || frame.firePressed;
        var aim = frame.aimHeld;
        var use = frame.interactHeld;
        if (Settling) StripGameplay(ref frame);
        for (var i = 0; i < sources.Count; i++)
        {
            sources[i].Fill(ref frame);
            fire |= frame.fireHeld || frame.firePressed;
            aim |= frame.aimHeld;
            use |= frame.interactHeld;
            if (Settling) StripGameplay(ref frame);
        }

        (RawFireDown, RawUseDown) = (fire, use);
        var consumed = !Settling && fire && !frame.fireHeld && !frame.firePressed;
        if (_fire.Step(uiIsUp || consumed, fire)) frame.fireHeld = frame.firePressed = false;
        if (_aim.Step(uiIsUp, aim)) frame.aimHeld = false;
    }

    /// <summary>Takes out whatever the hands and legs would do. Walking, looking, using and the buttons of the match stay.</summary>
    public static void StripGameplay(ref InputFrame frame)
    {
        frame.fireHeld = frame.firePressed = frame.aimHeld = frame.reloadPressed = frame.swapPressed = frame.meleePressed = frame.launcherPressed = false;
        frame.jumpPressed = frame.crouchPressed = frame.crouchHeld = frame.pronePressed = false;
        frame.grenadePressed = frame.grenadeHeld = frame.flashPressed = frame.flashHeld = frame.c4Pressed = frame.c4Held = false;
        frame.claymorePressed = frame.sentryPressed = frame.strikePressed = frame.strikeHeld = false;
        frame.slotPressed = 0;
    }

    public void Reset()
    {
        _fire.Reset();
        _aim.Reset();
        _wasUiBlocked = RawFireDown = RawUseDown = Settling = false;
    }
}
