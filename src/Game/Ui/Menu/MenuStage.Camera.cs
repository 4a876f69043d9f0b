namespace Quellor;

// The camera's way from spot to spot: it rises and steps back a little in between, as somebody who walks around does.
public sealed partial class MenuStage
{
    private const float Rise = 0.18f, StepBack = 0.25f;

    /// <summary>Width to height.</summary>
    private const float UsualShape = 16f / 9f;

    /// <summary>Metres by which the hand sways.</summary>
    private const float Sway = 0.16f;

    private Spot? _to;
    private float _moved = 1f;
    private Vector3 _fromPosition;
    private Quaternion _fromRotation;
    private float _fromFov;
    private Vector3 _fromBlur;

    /// <summary>Where a hand that doesn't sway would hold it.</summary>
    private Vector3 _steadyPosition;
    private Quaternion _steadyRotation = Quaternion.Identity;

    /// <summary>The camera is on its way to another spot.</summary>
    public bool Travels => _moved < 1f;

    /// <param name="name">Of a page. One without a spot of its own shows the hub's.</param>
    public void GoTo(string name, bool instant = false)
    {
        if (!cam.Exists() || Find(name) is not { } spot || (spot == _to && !instant)) return;
        (_fromPosition, _fromRotation, _fromFov) = (_steadyPosition, _steadyRotation, cam.FieldOfView);
        _fromBlur = _to is null ? Blur(spot) : Vector3.Lerp(_fromBlur, Blur(_to), Maths.Smoother(_moved));
        _moved = instant || _to is null ? 1f : 0f;
        _to = spot;
        Evaluate(Clock.UnscaledTime);
    }

    public Spot? Find(string name)
    {
        foreach (var spot in spots)
            if (spot.name.Equals(name, StringComparison.OrdinalIgnoreCase)) return spot;
        return Array.Find(spots, static spot => spot.name == "Hub") ?? spots.FirstOrDefault();
    }

    /// <summary>On a screen that is high for its width, one sees more above and below, and as much at the sides as everywhere: menus stand there.</summary>
    private static float Fitted(float fov)
    {
        var narrow = UsualShape * Screen.Height / Math.Max(1, Screen.Width);
        return narrow <= 1f ? fov : 2f * MathF.Atan(MathF.Tan(fov * 0.5f * Maths.DegreesToRadians) * narrow) / Maths.DegreesToRadians;
    }

    private static Vector3 Blur(Spot spot) => new(spot.blurStart, spot.blurEnd, spot.blurRadius);

    private void Evaluate(float time)
    {
        if (_to is null || !cam.Exists() || !_to.pose.Exists()) return;
        var part = Maths.Smoother(_moved);
        var turn = Quaternion.Slerp(_fromRotation, _to.pose.Rotation, part);
        var place = Vector3.Lerp(_fromPosition, _to.pose.Position, part);
        if (_moved < 1f) place += (Vector3.UnitY * Rise - turn.Forward() * StepBack) * MathF.Sin(MathF.PI * part);

        (_steadyPosition, _steadyRotation) = (place, turn);
        var hand = drift * (LowTier ? 0.6f : 1f);
        var sway = new Vector3(Wander(0.07f, 1.3f), Wander(0.05f, 7.1f) * 0.5f, Wander(0.04f, 3.7f) * 0.6f) * (Sway * hand);
        var tilt = Look.Euler(Wander(0.09f, 5.5f) * 0.8f * hand, Wander(0.06f, 9.2f) * 1.3f * hand, Wander(0.05f, 2.4f) * 0.35f * hand);
        cam.Transform.SetPose(place + Vector3.Transform(sway, turn), turn * tilt);
        cam.FieldOfView = Maths.Lerp(_fromFov, Fitted(_to.fov), part);
        if (volume.Live()?.Profile is not { } picture) return;
        var blur = Vector3.Lerp(_fromBlur, Blur(_to), part);
        (picture.FocusStart, picture.FocusEnd, picture.FocusRadius) = (blur.X, Math.Max(blur.X + 0.5f, blur.Y), LowTier ? 0f : blur.Z);

        float Wander(float pace, float row) => Noise.At(pace * time, row) - 0.5f;
    }
}
