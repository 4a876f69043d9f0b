namespace Quellor;

// While rewards are offered, each has a key, and a pad button that is reached by holding the shift.
public sealed partial class PlayerInputReader
{
    private static readonly string[] RewardNames = ["Reward1", "Reward2", "Reward3"];

    private InputAction[] _rewards = null!, _padRewards = null!;
    private InputAction _rewardLater = null!;

    /// <summary>While this is set, the controls of the first, second and third reward offer 0, 1 or 2 to it; true takes the press.</summary>
    public static Func<int, bool>? ShiftFacePick { get; set; }

    private void BuildRewards()
    {
        _rewards = Array.ConvertAll(RewardNames, name => Action(name, GameSettings.KeyFor(name, ""), ""));
        _padRewards = Array.ConvertAll(RewardNames, name => new InputAction($"{name}Pad", Pad(GameSettings.PadFor(name, GameSettings.PadDefault(name)!))));
        _rewardLater = Action("RewardLater", "key/f8", "");
    }

    private void ReadRewards(ref InputFrame frame)
    {
        if (ShiftFacePick is not { } pick || UiOwnsInput) return;
        frame.laterHeld = _rewardLater.Held;
        for (var i = 0; i < _rewards.Length; i++)
        {
            var byPad = _padShift.Held && _padRewards[i].Pressed;
            if (!(byPad || _rewards[i].Pressed) || !pick(i)) continue;
            if (byPad) SwallowPadPress(ref frame);
            return;
        }
    }

    /// <summary>What the same button does without the shift must not happen, now or when it is let go.</summary>
    private void SwallowPadPress(ref InputFrame frame)
    {
        frame.jumpPressed = frame.swapPressed = frame.reloadPressed = frame.launcherPressed = false;
        _shiftUsed = _launcherFired = true;
        _useHeldFor = float.NegativeInfinity;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => ShiftFacePick = null;
}
