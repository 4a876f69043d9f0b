namespace Quellor;

/// <summary>A spring that may swing to and fro before it comes to rest.</summary>
public struct Spring3
{
    private const float LongestStep = 0.02f;
    private const int MostSteps = 4;

    /// <summary>How far it is from rest, and how fast it moves.</summary>
    public Vector3 x, v;

    /// <param name="omega">Stiffness.</param>
    /// <param name="zeta">Damping: 1 doesn't overshoot, less swings longer.</param>
    public void Step(float dt, float omega, float zeta)
    {
        if (!float.IsFinite(dt)) return;
        var steps = dt <= LongestStep ? 1 : Math.Min((int)MathF.Ceiling(dt / LongestStep), MostSteps);
        var h = dt / steps;
        for (var i = 0; i < steps; i++)
        {
            v += (v * (-2f * zeta * omega) - x * (omega * omega)) * h;
            x += v * h;
        }
    }
}
