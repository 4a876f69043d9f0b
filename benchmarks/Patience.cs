using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>Waits for players in processes of their own. What the whole machine stood still for doesn't count: nobody could do anything meanwhile.</summary>
internal static class Patience
{
    /// <summary>Seconds between two looks, at most.</summary>
    private const double Longest = 0.5;

    /// <returns>Seconds until it was so; infinity when it wasn't within these.</returns>
    public static async Task<double> Until(Func<bool> condition, double seconds)
    {
        var waited = 0.0;
        while (!condition())
        {
            if (waited >= seconds) return double.PositiveInfinity;
            var looked = Stopwatch.GetTimestamp();
            await Task.Delay(100);
            waited += Math.Min(Stopwatch.GetElapsedTime(looked).TotalSeconds, Longest);
        }

        return waited;
    }

    public static Task For(double seconds) => Until(static () => false, seconds);
}
