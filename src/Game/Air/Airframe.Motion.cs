namespace Quellor;

// Weight: it lags behind its own motion, banks into turns, dips its nose to go, lifts it to stop, and sways when it is hit.
public sealed partial class Airframe
{
    private const float SwayStiffness = 6f, SwayDamping = 0.35f, LeansWithin = 3f;
    private const float SteepestNose = 17f, SteepestTail = -14f, SteepestBank = 30f;

    /// <summary>Metres above the ground up to which its wind is felt, and seconds between two puffs.</summary>
    private const float WashReaches = 30f, WashEvery = 0.05f, WashSeen = 110f;

    private Spring3 _sway;
    private Quaternion _lean = Quaternion.Identity;
    private Vector3 _last;
    private bool _moved;
    private Vector3 _push;

    /// <summary>How much it bobs in the air: nothing yet as it leaves the ground.</summary>
    private float _bobs = 1f;

    private float _nextWash;

    /// <summary>Smoothed, in metres a second.</summary>
    public Vector3 Velocity { get; private set; }

    /// <summary>Puts it somewhere and lets it lean as it gets there. Call it once a frame.</summary>
    /// <param name="heading">Where its nose should point, without any lean.</param>
    /// <param name="nose">Degrees by which its nose is lower than its motion alone would have it.</param>
    public void Fly(Vector3 place, Quaternion heading, float delta, float nose = 0f)
    {
        if (delta <= 0f) return;
        if (!_moved) (_moved, _last) = (true, place);
        var before = Velocity;
        Velocity = Vector3.Lerp(Velocity, (place - _last) / delta, Maths.Approach(6f, delta));
        _push = Vector3.Lerp(_push, (Velocity - before) / delta, Maths.Approach(4f, delta));
        _last = place;
        var back = Quaternion.Conjugate(heading);
        var (speed, push) = (Vector3.Transform(Velocity, back), Vector3.Transform(_push, back));
        var lean = Look.Euler(nose + Math.Clamp(0.8f * speed.Z + 1.5f * push.Z, SteepestTail, SteepestNose), 0f, Math.Clamp(-0.7f * speed.X - 2.2f * push.X, -SteepestBank, SteepestBank));
        _lean = Quaternion.Slerp(_lean, lean, Maths.Approach(LeansWithin, delta));
        _sway.Step(delta, SwayStiffness, SwayDamping);
        _bobs = Maths.MoveTowards(_bobs, 1f, delta);
        Transform.SetPose(place + Vector3.UnitY * (0.18f * _bobs * MathF.Sin(1.3f * Clock.Time + Object.Number % 64)), heading * _lean * Look.Euler(_sway.x));
    }

    /// <summary>It stands on its wheels.</summary>
    public void Stand(Vector3 place, Quaternion heading, float delta)
    {
        (_moved, _last, Velocity, _push, _bobs) = (true, place, Vector3.Zero, Vector3.Zero, 0f);
        _lean = Quaternion.Slerp(_lean, Quaternion.Identity, Maths.Approach(LeansWithin, delta));
        // What is left of its bob in the air goes with the lean.
        Transform.SetPose(Vector3.Lerp(Transform.Position, place, Maths.Approach(LeansWithin, delta)), heading * _lean);
    }

    /// <summary>Something strikes it.</summary>
    /// <param name="degrees">A second, about each axis.</param>
    public void Jolt(Vector3 degrees) => _sway.v += degrees;

    private void Wash()
    {
        if (!Washes || Clock.Time < _nextWash || Power < 0.5f) return;
        _nextWash = Clock.Time + WashEvery;
        var at = Transform.Position;
        if (Fx.ViewerDistance(at) > WashSeen || !Physics.Ray(at, -Vector3.UnitY, WashReaches, Combatant.EnvMask, out var ground)) return;
        Fx.RotorWash(ground.Point, ground.Normal, 1f - ground.Distance / WashReaches);
    }
}
