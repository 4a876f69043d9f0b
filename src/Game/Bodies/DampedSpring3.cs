namespace Quellor;

/// <summary>A push that dies away: kicked out of rest, it swings out once and comes back without overshooting. Exact at any frame rate.</summary>
public struct DampedSpring3
{
    /// <summary>Kicked to this many times its stiffness, a spring at rest peaks at 1.</summary>
    private const float KickPerPeak = MathF.E;

    /// <summary>How far it is from rest, and how fast it moves.</summary>
    public Vector3 x, v;

    public readonly bool Settled => x.LengthSquared() < 1e-6f && v.LengthSquared() < 1e-5f;

    /// <param name="omega">Stiffness: the peak comes after 1 / omega seconds.</param>
    public void Step(float dt, float omega)
    {
        var passed = omega * dt;
        var left = MathF.Exp(-passed);
        var drift = v + x * omega;
        x = (x + drift * dt) * left;
        v = (v - drift * passed) * left;
    }

    /// <summary>Adds a push that swings out to about <paramref name="peak"/>; however many come, never beyond <paramref name="maxPeak"/>.</summary>
    public void Kick(Vector3 peak, float omega, float maxPeak)
    {
        v += peak * (omega * KickPerPeak);
        var most = omega * maxPeak * KickPerPeak;
        if (v.LengthSquared() > most * most) v = v.Direction() * most;
    }

    public void Reset() => x = v = Vector3.Zero;
}
