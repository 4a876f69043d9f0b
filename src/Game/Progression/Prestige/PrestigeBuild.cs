namespace Quellor;

/// <summary>Where a player has put his points: a level for each track.</summary>
public sealed partial class PrestigeBuild
{
    /// <summary>Points from which a build counts as strong as any.</summary>
    private const float FullPower = 58f;

    private readonly int[] _levels = new int[PrestigeWebData.TrackCount];

    public ReadOnlySpan<int> Levels => _levels;

    /// <summary>Points in it.</summary>
    public int Spent => _levels.Sum();

    /// <summary>The path with the most points, of equal ones the first.</summary>
    public PrestigePath MainPath => Enum.GetValues<PrestigePath>().MaxBy(path => PrestigeWebData.RowsOf(path).Sum(Level));

    /// <summary>0 to 1.</summary>
    public float Power => Math.Min(1f, Spent / FullPower);

    /// <summary>0 for what is no track.</summary>
    public int Level(PrestigeTrack track) => PrestigeWebData.IsTrack(track) ? _levels[(int)track] : 0;

    /// <summary>What all tracks together give of something; 0 where none does.</summary>
    public float Total(PrestigeStat stat)
    {
        var total = 0f;
        for (var track = PrestigeTrack.PlayerHealth; track <= PrestigeTrack.SentryArmor; track++)
            if (PrestigeWebData.StatOf(track) == stat) total += PrestigeWebData.Amount(track, Level(track));
        return total;
    }

    public bool IsMaxed(PrestigeTrack track) => Level(track) >= PrestigeWebData.MaxLevelOf(track);

    /// <param name="points">Not spent yet.</param>
    /// <param name="why">Empty when it can.</param>
    public bool CanBuy(PrestigeTrack track, int points, int playerLevel, out string why)
    {
        why = !PrestigeWebData.IsTrack(track) ? "Unknown stat."
            : IsMaxed(track) ? "Maxed."
            : Level(track) >= PrestigeWebData.BarLock(track, playerLevel) ? $"LEVEL {PrestigeWebData.LevelOpening(track, Level(track) + 1)}"
            : points < 1 ? "Needs 1 point." : "";
        return why.Length == 0;
    }

    public bool Buy(PrestigeTrack track, int points, int playerLevel)
    {
        if (!CanBuy(track, points, playerLevel, out _)) return false;
        _levels[(int)track]++;
        return true;
    }

    /// <summary>Buys levels up to a mark. Returns how many it were.</summary>
    public int FillTo(PrestigeTrack track, int mark, int points, int playerLevel)
    {
        var bought = 0;
        while (Level(track) < mark && Buy(track, points - bought, playerLevel)) bought++;
        return bought;
    }

    public void Clear() => Array.Clear(_levels);

    /// <summary>Takes over levels that somebody wrote down or sent, as far as they keep to the rules. True when all did.</summary>
    /// <param name="points">The most that may be in it. What is too much goes from the highest track, of equal ones from the least useful.</param>
    public bool Load(ReadOnlySpan<int> levels, int points)
    {
        Clear();
        var clean = levels.Length <= _levels.Length;
        for (var i = 0; i < Math.Min(levels.Length, _levels.Length); i++)
        {
            _levels[i] = Math.Clamp(levels[i], 0, PrestigeWebData.MaxLevelOf((PrestigeTrack)i));
            clean &= _levels[i] == levels[i];
        }

        for (var over = Spent - Math.Max(0, points); over > 0; over--)
        {
            var highest = PrestigeWebData.AutoOrder[^1];
            for (var i = PrestigeWebData.AutoOrder.Length - 2; i >= 0; i--)
                if (Level(PrestigeWebData.AutoOrder[i]) > Level(highest)) highest = PrestigeWebData.AutoOrder[i];
            _levels[(int)highest]--;
            clean = false;
        }

        return clean;
    }
}
