namespace Quellor;

// Each finger belongs to whatever it landed on, until it lifts. One that holds a button may go on to look around.
public sealed partial class TouchControls
{
    /// <summary>Millimetres around a companion's figure that still mean him, and how far and long a finger may rest there.</summary>
    private const float ReachMm = 7f, TapMm = 2f, TapTime = 0.3f;

    private readonly Dictionary<int, AimFinger> _aiming = [];
    private readonly LookPad _look = new();

    /// <summary>Fingers on the display: for the scores, and for nothing else.</summary>
    private int _onRadar = -1;

    private bool _elsewhere, _votes;

    /// <summary>Pixels that the looking fingers have moved in this frame, and the seconds that took.</summary>
    private Vector2 _dragged;

    private float _dragTime;

    /// <param name="Speed">Millimetres a second.</param>
    /// <param name="Travel">Pixels since it landed.</param>
    private record struct AimFinger(float Speed, Vector2 Travel, bool Moved);

    private static float PixelsPerMm => TouchAim1020.PickDpi(
        Device.Profile.Dpi, Device.Profile.MeasuredDpi.X, Device.Profile.MeasuredDpi.Y, Screen.Width, Screen.Height, TouchLayout.FallbackDpi) / 25.4f;

    /// <summary>A finger there, in pixels, presses a button, and nothing that lies below it.</summary>
    public static bool Covers(Vector2 at)
    {
        if (PlayerCombat.Local.Live()?.Object.Get<TouchControls>() is not { _stage: Stage.Fight } glass) return false;
        foreach (var button in glass._claims)
            if (button.Visible && button.Rect.Contains(at)) return true;
        return false;
    }

    /// <param name="blind">What lands now can't have seen the buttons.</param>
    /// <param name="returns">Fingers that are down already go on.</param>
    private void Follow(bool blind, bool returns)
    {
        (_dragged, _dragTime, _elsewhere, _votes) = (Vector2.Zero, Clock.UnscaledDelta, false, false);
        foreach (var button in _claims) button.Drag = Vector2.Zero;
        foreach (var finger in TouchScreen.Fingers)
        {
            if (finger.Phase == FingerPhase.Began && !blind) Claim(finger);
            else if (returns && finger.Phase != FingerPhase.Began && finger.IsDown) GoOn(finger);
            if (finger.IsDown) Move(finger);
            else Lift(finger);
        }

        foreach (var button in _claims)
        {
            button.Tick();
            if (button.DragRotatesView) _dragged += button.Drag;
        }
    }

    /// <summary>The first that wants it has it.</summary>
    private void Claim(Finger finger)
    {
        var (id, at) = (finger.Id, finger.StartPosition);
        _aiming[id] = default;
        foreach (var button in _claims)
            if (button.TryClaim(id, at))
            {
                _elsewhere |= !ReferenceEquals(button, this[TouchKey.Gadget]) && _ring?.Has(button) != true;
                if (!ReferenceEquals(button, this[TouchKey.Cmd]) && !_orders.Has(button)) _orders.Toggle(false);
                return;
            }

        _elsewhere = true;
        if (_stage == Stage.Fight)
        {
            if (WaveHud.IsReadyRow(at))
            {
                // Nothing there says that a second tap would take the vote back.
                _votes = WaveDirector.I.Live() is { LocalReady: false };
                return;
            }

            if (_now.Squad && SquadStrip.Covers(at))
            {
                _orders.Toggle(!_orders.Expanded);
                return;
            }

            _orders.Toggle(false);
            if (WaveRewardOffer.Covers(at)) return;
            if (RadarHud.Covers(at))
            {
                _onRadar = id;
                return;
            }

            if (_stick.TryClaim(id, at)) return;
        }

        _look.TryClaim(id, at, anywhere: _stage == Stage.Missile);
    }

    /// <summary>A thumb that has stayed down while the buttons were away, or steered a missile, walks or looks on from where it lies. What it held before has to be pressed anew.</summary>
    private void GoOn(Finger finger)
    {
        _aiming[finger.Id] = default;
        if (_stage != Stage.Fight || !_stick.TryClaim(finger.Id, finger.Position)) _look.TryClaim(finger.Id, finger.Position, anywhere: _stage == Stage.Missile);
    }

    private void Move(Finger finger)
    {
        if (_stick.Owns(finger.Id))
        {
            _stick.Move(finger.Position);
            return;
        }

        if (!_aiming.TryGetValue(finger.Id, out var aim)) return;
        var moves = finger.Delta != Vector2.Zero;
        // The glass may tell late of the first movement, which then took all the time since the finger landed.
        if (moves && !aim.Moved) _dragTime = Math.Max(_dragTime, (float)(finger.Time - finger.StartTime));
        aim = new AimFinger(TouchAim1020.FingerSpeed(aim.Speed, finger.Delta.Length() / PixelsPerMm, Clock.UnscaledDelta), aim.Travel + finger.Delta, aim.Moved || moves);
        if (_look.Owns(finger.Id)) _dragged += finger.Delta;
        else if (HeldBy(finger.Id) is { } button)
        {
            button.Drag += finger.Delta;
            // Not before it has been pressed: a quick finger may land and leave within a frame.
            if (button is { DragRotatesView: false, IsDown: true } && LetsThrough(button) && TouchAim1020.DragsThrough(aim.Travel.Length() / PixelsPerMm, _look.IsFree))
            {
                button.Release();
                _look.Take(finger.Id);
                _dragged += aim.Travel;
            }
        }

        _aiming[finger.Id] = aim;
    }

    private void Lift(Finger finger)
    {
        if (_look.Owns(finger.Id))
        {
            if (finger.Phase == FingerPhase.Ended)
            {
                var aim = _aiming[finger.Id];
                _dragged += finger.Delta * TouchAim1020.LiftScale(finger.Delta.Length() / PixelsPerMm, aim.Speed, Clock.UnscaledDelta);
                if (_stage == Stage.Fight && finger.Time - finger.StartTime <= TapTime && aim.Travel.Length() <= TapMm * PixelsPerMm && _now.Squad && IsOwnCompanion(finger.Position)) _orders.Toggle(true);
            }

            _look.Release();
        }
        else if (_stick.Owns(finger.Id)) _stick.Release();
        else if (_onRadar == finger.Id) _onRadar = -1;
        else HeldBy(finger.Id)?.Release();
        _aiming.Remove(finger.Id);
    }

    private TouchButton? HeldBy(int finger)
    {
        foreach (var button in _claims)
            if (button.Owns(finger)) return button;
        return null;
    }

    /// <summary>Under the thumb that looks, and done with as soon as it is pressed.</summary>
    private bool LetsThrough(TouchButton button) =>
        ReferenceEquals(button, this[TouchKey.Reload]) || ReferenceEquals(button, this[TouchKey.Jump]) || ReferenceEquals(button, this[TouchKey.Swap])
        || ReferenceEquals(button, this[TouchKey.Melee]) || ReferenceEquals(button, this[TouchKey.Launcher]);

    private bool IsOwnCompanion(Vector2 at)
    {
        if (_player.rig.Live()?.cam.Live() is not { } eye) return false;
        foreach (var companion in CompanionAI.All)
        {
            if (!companion.IsLedBy(_player)) continue;
            var place = companion.Transform.Position;
            Vector3 feet = eye.WorldToScreen(place + 0.3f * Vector3.UnitY), head = eye.WorldToScreen(place + 1.9f * Vector3.UnitY);
            if (feet.Z <= 0.5f || head.Z <= 0.5f) continue;
            var (from, way) = (new Vector2(feet.X, feet.Y), new Vector2(head.X - feet.X, head.Y - feet.Y));
            var share = Maths.Clamp01(Vector2.Dot(at - from, way) / Math.Max(1f, way.LengthSquared()));
            if (Vector2.Distance(at, from + way * share) <= ReachMm * PixelsPerMm) return true;
        }

        return false;
    }

    /// <summary>No finger holds anything any more.</summary>
    private void LetGo()
    {
        _aiming.Clear();
        _look.Release();
        (_onRadar, _aimToggled, _tilted) = (-1, false, null);
        _trigger.Reset();
        Wheel.Fold();
        GyroAim.Rest();
        if (!_canvas.Exists()) return;
        _stick.Release();
        _orders.Toggle(false);
        foreach (var button in _claims)
        {
            button.Release();
            button.Tick();
        }
    }
}
