namespace Quellor;

/// <summary>What is known of the fire button on the glass, and of the gun behind it.</summary>
/// <param name="Mode">With which guns the button aims.</param>
/// <param name="Busy">Something else than a gun has the trigger, or a menu the hands.</param>
/// <param name="Gun">Null for none.</param>
/// <param name="Up">The sight is at the eye, and a pull of the trigger would fire.</param>
/// <param name="Loading">No round is in it until that is done.</param>
/// <param name="Dragged">Millimetres that the finger has moved in this frame.</param>
public readonly record struct FireAimInput(FireAimMode Mode, bool Busy, object? Gun, WeaponCategory Category, bool Automatic, bool Down, bool Pressed, bool Up, bool Loading, bool Empty, float Dragged, float Now);

/// <summary>What became of the button in this frame.</summary>
public readonly record struct FireAimOut(bool Aim, bool Held, bool Pressed);

/// <summary>
/// A thumb that fires can't aim as well, so the fire button does both. With a marksman's gun it raises the sight, and the shot falls when the
/// finger lifts; other guns fire at once.
/// </summary>
public sealed class FireAimRules
{
    /// <summary>Seconds for which the sight stays up after the last touch, and for which a shot waits until it is up.</summary>
    private const float StaysUp = 0.3f, MostWait = 1.25f;

    /// <summary>A shorter and stiller touch was none.</summary>
    private const float BrushTime = 0.08f, BrushMm = 1.5f;

    private Touch _touch;
    private object? _gun;
    private float _since, _dragged;

    /// <summary>Nothing was in the way since the touch began.</summary>
    private bool _mayAim;

    private float _upUntil = -1f, _waitsSince = -1f;

    private enum Touch : byte
    {
        None,

        /// <summary>The shot falls when it lifts.</summary>
        Aims,

        /// <summary>An ordinary trigger.</summary>
        Fires,

        /// <summary>It began before something came in its way, and does nothing until it lifts.</summary>
        Spent,
    }

    private bool Waits => _waitsSince >= 0f;

    /// <summary>One frame.</summary>
    public FireAimOut Step(in FireAimInput now)
    {
        var ready = now is { Busy: false, Gun: not null, Loading: false };
        var late = now is { Busy: false, Gun: not null, Mode: not FireAimMode.Off, Category: WeaponCategory.Marksman, Automatic: false };
        if (now.Busy) (_mayAim, _upUntil) = (false, -1f);
        if (Waits && (!ready || !late || now.Empty || now.Gun != _gun || now.Now - _waitsSince > MostWait)) _waitsSince = -1f;
        if (_touch == Touch.Aims && (!late || now.Gun != _gun)) _touch = Touch.Spent;

        if (now.Pressed) (_touch, _gun, _mayAim, _since, _dragged) = (late ? Touch.Aims : Touch.Fires, now.Gun, !now.Busy, now.Now, 0f);
        _dragged += now.Dragged;
        if (!now.Down)
        {
            if (_touch == Touch.Aims && ready && !now.Empty) Lift(now);
            _touch = Touch.None;
        }

        var shot = Waits && now.Up;
        if (_mayAim && (_touch is Touch.Aims or Touch.Fires || Waits)) _upUntil = now.Now + StaysUp;
        if (shot) _waitsSince = -1f;
        // An empty gun hears of the press, and loads.
        return new FireAimOut(
            ready && now.Now < _upUntil && (now.Mode == FireAimMode.All || (now.Mode == FireAimMode.Marksman && now.Category == WeaponCategory.Marksman)),
            shot || _touch == Touch.Fires, shot || (now.Pressed && (_touch == Touch.Fires || now.Empty)));
    }

    public void Reset() => (_touch, _gun, _upUntil, _waitsSince) = (Touch.None, null, -1f, -1f);

    private void Lift(in FireAimInput now)
    {
        if (now.Now - _since < BrushTime && _dragged < BrushMm) _upUntil = -1f;
        else if (!Waits) _waitsSince = now.Now;
    }
}
