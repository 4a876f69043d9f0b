namespace Quellor;

/// <summary>Follows one body through the air, from the ground it left to the ground it lands on.</summary>
public sealed class FallTracker
{
    private const float SeamStill = 0.05f;
    private const float SeamTime = 0.3f;

    private float _lastY;
    private float _stillY;
    private float _stillTime;

    /// <summary>It has stood on ground since the last reset.</summary>
    public bool Primed { get; private set; }

    public bool Airborne { get; private set; }

    /// <summary>Height of the last ground.</summary>
    public float TakeoffY { get; private set; }

    public float AirTime { get; private set; }

    public void Reset()
    {
        Primed = Airborne = false;
        AirTime = _stillTime = 0f;
    }

    public float Fallen(float y) => Primed && Airborne ? TakeoffY - y : 0f;

    /// <summary>True in the frame in which it lands.</summary>
    /// <param name="dxz">Metres moved over ground since the last step.</param>
    public bool Step(float y, bool grounded, float groundY, float dxz, float dt, out float drop)
    {
        drop = 0f;
        dt = Math.Max(0f, dt);
        if (Primed && FallRules.LooksLikeTeleport(dxz, y - _lastY, dt)) Reset();
        _lastY = y;
        if (grounded) (_stillY, _stillTime) = (y, 0f);
        else if (HangsStill(y, dt)) groundY = y;
        else
        {
            if (!Primed) return false;
            Airborne = true;
            AirTime += dt;
            return false;
        }

        var landed = Primed && Airborne;
        if (landed) drop = TakeoffY - groundY;
        Primed = true;
        Airborne = false;
        AirTime = 0f;
        TakeoffY = groundY;
        return landed;
    }

    /// <summary>Where no ground is found: in a gap between two floors.</summary>
    private bool HangsStill(float y, float dt)
    {
        if (_stillTime > 0f && MathF.Abs(y - _stillY) <= SeamStill)
        {
            _stillTime += dt;
            return _stillTime >= SeamTime;
        }

        (_stillY, _stillTime) = (y, 0.000001f);
        return false;
    }
}
