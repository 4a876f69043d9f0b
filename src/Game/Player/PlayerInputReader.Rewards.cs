namespace Quellor;

// While rewards are offered, each has a key, and a pad button that is reached by holding the shift.
public sealed partial class PlayerInputReader
{
    private static readonly string[] RewardNames = ["Reward1", "Reward2", "Reward3"];

    private readonly bool[] _rewardHeld = new bool[RewardNames.Length];

    private string[] _rewardPaths = null!;
    private InputAction[] _rewards = null!, _padRewards = null!;
    private InputAction _rewardLater = null!;

    /// <summary>While this is set, the controls of the first, second and third reward offer 0, 1 or 2 to it; true takes the press.</summary>
    public static Func<int, bool>? ShiftFacePick { get; set; }

    private void BuildRewards()
    {
        _rewards = Array.ConvertAll(RewardNames, name => Action(name, GameSettings.KeyFor(name, ""), ""));
        _rewardPaths = Array.ConvertAll(RewardNames, static name => GameSettings.PadFor(name, GameSettings.PadDefault(name)!));
        _padRewards = Array.ConvertAll(_rewardPaths, path => new InputAction("RewardPad", Pad(path)));
        _rewardLater = Action("RewardLater", "key/f8", "");
    }

    private void TakeRewards()
    {
        for (var i = 0; i < _padRewards.Length; i++)
        {
            _rewardHeld[i] = (_padShift.Held && _padRewards[i].Pressed && !TurnsStrike(i) && Takes(i)) || (_rewardHeld[i] && _padRewards[i].Held);
            _shiftUsed |= _rewardHeld[i];
            Reserve(_rewardPaths[i], _rewardHeld[i]);
        }
    }

    private void ReadRewards(ref InputFrame frame)
    {
        frame.laterHeld = ShiftFacePick is not null && !UiOwnsInput && _rewardLater.Held;
        for (var i = 0; i < _rewards.Length; i++)
            if (_rewards[i].Pressed && Takes(i)) return;
    }

    /// <summary>Whoever aims an air strike may still hold the shift, and this button turns its run.</summary>
    private bool TurnsStrike(int reward) => _gear.Live() is { ThrowPreviewIsStrike: true } && _rewardPaths[reward] == GameSettings.PadFor("Reload", "pad/west");

    private bool Takes(int reward) => ShiftFacePick is { } pick && !UiOwnsInput && pick(reward);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => ShiftFacePick = null;
}
