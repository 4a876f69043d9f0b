namespace Quellor.Content;

/// <summary>Two thumbs on the glass, which do what somebody else wants with the buttons that are there.</summary>
[Order(update: -110)]
public sealed class Thumbs : Component
{
    private const int Nowhere = -1;

    private static readonly (TouchKey Key, Func<InputFrame, bool> Wanted)[] Wishes =
    [
        (TouchKey.Fire, static frame => frame.fireHeld || frame.firePressed), (TouchKey.Reload, static frame => frame.reloadPressed), (TouchKey.Jump, static frame => frame.jumpPressed),
        (TouchKey.Crouch, static frame => frame.crouchPressed), (TouchKey.Swap, static frame => frame.swapPressed), (TouchKey.Melee, static frame => frame.meleePressed),
        (TouchKey.Use, static frame => frame.interactHeld), (TouchKey.Grenade, static frame => frame.grenadePressed || frame.grenadeHeld),
        (TouchKey.Gadget, static frame => frame.grenadePressed || frame.grenadeHeld), (TouchKey.Ready, static frame => frame.restartPressed), (TouchKey.Pause, static frame => frame.pausePressed),
    ];

    private readonly Dictionary<TouchKey, int> _held = [];
    private TouchControls _glass = null!;
    private PlayerCombat _player = null!;
    private int _walking = Nowhere, _looking = Nowhere;
    private Vector2 _stickAt, _lookAt;
    private float _speed;

    /// <summary>Whose wishes they follow; null for <see cref="Wants"/>.</summary>
    [Live]
    public ScriptedPlayer? Mind { get; set; }

    public InputFrame Wants { get; set; }

    private static float PixelsPerMm => Device.Profile.Dpi / 25.4f;

    /// <summary>Touches a place and lets go in the next frame.</summary>
    public static void Tap(Vector2 at)
    {
        var finger = TouchScreen.Land(at);
        TouchScreen.Lift(finger);
    }

    protected override void OnCreated()
    {
        _player = Object.Get<PlayerCombat>()!;
        _glass = Object.Get<TouchControls>()!;
    }

    protected override void OnUpdate()
    {
        var wants = Wants;
        Mind?.Fill(ref wants);
        Walk(wants.move);
        Turn(wants.lookDegrees);
        foreach (var (key, wanted) in Wishes) Hold(key, wanted(wants));
    }

    protected override void OnDestroyed()
    {
        foreach (var finger in (int[])[_walking, _looking, .. _held.Values]) TouchScreen.Lift(finger);
    }

    private void Hold(TouchKey key, bool wanted)
    {
        if (_held.TryGetValue(key, out var finger))
        {
            if (wanted && _glass.ButtonRectPx(key) is not null) return;
            TouchScreen.Lift(finger);
            _held.Remove(key);
        }
        else if (wanted && _glass.ButtonRectPx(key) is { } place) _held[key] = TouchScreen.Land(place.Center);
    }

    private void Walk(Vector2 way)
    {
        if (way.LengthSquared() < 0.01f)
        {
            if (_walking != Nowhere) TouchScreen.Lift(_walking);
            _walking = Nowhere;
            return;
        }

        var side = TouchLayout.LeftHanded ? 0.83f : 0.17f;
        if (_walking == Nowhere) _walking = TouchScreen.Land(_stickAt = new Vector2(side * Screen.Width, 0.3f * Screen.Height));
        TouchScreen.Move(_walking, _stickAt + way * (0.17f * Screen.Height));
    }

    private void Turn(Vector2 degrees)
    {
        var middle = new Vector2(0.5f * Screen.Width, 0.5f * Screen.Height);
        if (_looking == Nowhere || Vector2.Distance(_lookAt, middle) > 0.4f * Screen.Height)
        {
            if (_looking != Nowhere) TouchScreen.Lift(_looking);
            _looking = TouchScreen.Land(_lookAt = middle);
            return;
        }

        var aimed = _player.AdsBlend;
        var way = degrees / (TouchAim1020.DegPerMm(aimed) * TouchAim1020.Boost(_speed, aimed));
        _speed = FeelV4Look.SmoothLookSpeed(_speed, way.Length() / Math.Max(Clock.UnscaledDelta, 1e-4f), Clock.UnscaledDelta);
        TouchScreen.Move(_looking, _lookAt += way * PixelsPerMm);
    }
}
