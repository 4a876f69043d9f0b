namespace Quellor;

/// <summary>The spring itself, solved exactly, so that it is stable at any frame rate.</summary>
public static partial class FeelV4Punch
{
    /// <summary>How far the spring swings out for a start velocity of 1.</summary>
    public static float PeakPerVelocity(float omega, float zeta)
    {
        var (w, z) = Sound(omega, zeta);
        if (z < 1.0)
        {
            var ring = w * Math.Sqrt(1.0 - z * z);
            var at = Math.Atan2(ring, w * z) / ring;
            return (float)(Math.Exp(-w * z * at) * Math.Sin(ring * at) / ring);
        }

        var (a, b) = Rates(w, z);
        var peak = Math.Log(b / a) / (b - a);
        return (float)((Math.Exp(-a * peak) - Math.Exp(-b * peak)) / (b - a));
    }

    /// <summary>The step of one frame; serves all axes of a spring.</summary>
    public static Coef CoefFor(float omega, float zeta, float delta)
    {
        if (!(delta > 0f)) return new Coef(1f, 0f, 0f, 1f);
        var (w, z) = Sound(omega, zeta);
        if (z < 1.0)
        {
            var decay = Math.Exp(-w * z * delta);
            var ring = w * Math.Sqrt(1.0 - z * z);
            var (sine, cosine) = Math.SinCos(ring * delta);
            var lag = w * z * sine / ring;
            return new Coef((float)(decay * (cosine + lag)), (float)(decay * sine / ring), (float)(-w * w * decay * sine / ring), (float)(decay * (cosine - lag)));
        }

        var (a, b) = Rates(w, z);
        double slow = Math.Exp(-a * delta), fast = Math.Exp(-b * delta), apart = b - a;
        return new Coef(
            (float)((b * slow - a * fast) / apart), (float)((slow - fast) / apart),
            (float)(a * b * (fast - slow) / apart), (float)((b * fast - a * slow) / apart));
    }

    public static void Apply(in Coef step, ref float position, ref float velocity) =>
        (position, velocity) = (step.Xx * position + step.Xv * velocity, step.Vx * position + step.Vv * velocity);

    /// <summary>Exactly critical damping would divide by zero.</summary>
    private static (double Omega, double Zeta) Sound(float omega, float zeta)
    {
        double z = Math.Max(0.01f, zeta);
        return (Math.Max(0.01f, omega), Math.Abs(z - 1.0) < 0.01 ? 1.01 : z);
    }

    private static (double Slow, double Fast) Rates(double omega, double zeta)
    {
        var root = Math.Sqrt(zeta * zeta - 1.0);
        return (omega * (zeta - root), omega * (zeta + root));
    }

    /// <summary>New position and velocity from the old ones: the first letter is what is made, the second what from.</summary>
    public readonly record struct Coef(float Xx, float Xv, float Vx, float Vv);
}
