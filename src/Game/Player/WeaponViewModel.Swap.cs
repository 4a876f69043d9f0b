namespace Quellor;

// Changing guns: the old one goes down, the new one comes up.
public sealed partial class WeaponViewModel
{
    /// <summary>Shares of the time to take a gun in hand, and how long the clips for both ways are.</summary>
    private const float LowerShare = 0.45f, RaiseShare = 0.55f, SwapClip = 0.5f;

    /// <summary>Seconds in which the gun slips out of the hands when all is lost.</summary>
    private const float SlipTime = 0.35f;

    /// <summary>Metres below its place at which hands hold a gun out of view.</summary>
    private const float OutOfView = 0.3f;

    private float _slipped;

    private void Lower(WeaponInstance next)
    {
        _next = next;
        // It may be just coming up, or have made way for a mine: it goes on from there. The way down begins slowly.
        // One that goes down for a heavy gun hurries for a quick one, which fires as soon as it could be up.
        var start = _arms is null ? 0f : _arms.IsPlaying("swap_out") ? _arms.ActionTime : SwapClip * MathF.Sqrt(Maths.Clamp01(-_arms.GunShift.Y / OutOfView));
        if (_arms is null || !_arms.Play("swap_out", start, SwapClip / (LowerShare * _swapTime), 0.06f)) CompleteSwap();
    }

    private void Raise() => _arms?.Play("swap_in", 0f, SwapClip / (RaiseShare * _swapTime), 0.03f);

    /// <summary>The player wants to keep the gun after all: it comes back from where it is.</summary>
    private void RaiseAgain()
    {
        _next = null;
        if (_arms is null || !_arms.IsPlaying("swap_out")) return;
        _arms.Play("swap_in", SwapClip - _arms.ActionTime, SwapClip / (RaiseShare * _swapTime), 0.12f);
    }

    /// <summary>Whatever needs the hands now doesn't wait for the end of a change.</summary>
    private void CompleteSwap()
    {
        if (_next is { } gun) Take(gun);
    }

    private void TickSwap(float delta)
    {
        _slipped = GameSession.I.Live() is { IsGameOver: true } ? Math.Min(1f, _slipped + delta / SlipTime) : 0f;
        // Something has cut the lowering short, or the shield is on the back and leaves both hands to the gun.
        if (_next is null || _arms?.Action is "swap_out" or "sling") return;
        if (_slings) _arms!.SetShieldGunSet(_slings = false);
        CompleteSwap();
    }
}
