namespace Quellor.Engine;

/// <summary>Counts faults, so that one that comes every frame doesn't push all others out of the log.</summary>
public sealed class CrashGate
{
    private const int MaxSignatures = 256;

    private readonly Dictionary<string, int> _seen = [];

    /// <param name="count">How often this one has come by now.</param>
    /// <returns>Whether to write it down: the first few times, then at 10, 100, 1000 and so on.</returns>
    public bool Note(string signature, out int count)
    {
        count = _seen.GetValueOrDefault(signature) + 1;
        // Whoever makes endless new faults has long been understood.
        if (count == 1 && _seen.Count >= MaxSignatures) return false;
        _seen[signature] = count;
        return count <= CrashReportRules.RepeatsLogged || IsRound(count);
    }

    private static bool IsRound(int count)
    {
        while (count % 10 == 0) count /= 10;
        return count == 1;
    }
}
