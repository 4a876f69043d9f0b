using System.Globalization;

namespace Quellor;

/// <summary>The waves beyond 100: those of 51 to 100 again in an order of their own, against enemies who grow tougher without end.</summary>
public static class NightmareRules
{
    public const int FinalWave = ClimbTuning.FinalWave;
    public const int StartWave = FinalWave + 1;

    public const int StartCash = 30_000;

    public const int MaxWave = 100_000;
    public const string Word = "NIGHTMARE";

    public const string UnlockLine = "NIGHTMARE UNLOCKED";

    private const int SourceFrom = 51;
    private const int SourceCount = 50;
    private const double StepPerWave = 0.02;
    private const double MaxMult = 10_000;
    private const float WaveXpFactor = 0.6f;
    private const string DefaultMap = "zirodidez";

    private static (string map, int number, int[] order) _block = ("", -1, []);

    public static bool IsWave(int wave) => wave > FinalWave;

    public static bool IsStart(int wave) => wave == StartWave;

    /// <summary>The wave whose content comes again.</summary>
    public static int SourceWave(string? mapId, int wave)
    {
        if (!IsWave(wave)) return wave;
        var past = Math.Min(wave, MaxWave) - StartWave;
        return Block(string.IsNullOrEmpty(mapId) ? DefaultMap : mapId, past / SourceCount)[past % SourceCount];
    }

    /// <summary>The wave whose curves such a wave uses.</summary>
    public static int TierWave(string? mapId, int wave) => SourceWave(mapId, wave);

    /// <summary>How much tougher everybody is.</summary>
    public static float Mult(int wave) => IsWave(wave) ? (float)Math.Min(Math.Pow(1 + StepPerWave, Math.Min(wave, MaxWave) - FinalWave), MaxMult) : 1f;

    /// <summary>Their shots hit harder too, but none becomes deadlier than the cap. Blasts stay as they are.</summary>
    public static float HitOnPlayerSide(float damage, int wave, bool explosion, float cap) =>
        damage <= 0f || explosion || !IsWave(wave) ? damage : Math.Min(damage * Mult(wave), Math.Max(damage, cap));

    public static int WaveXp(float usual) => (int)MathF.Round(Math.Max(0f, usual) * WaveXpFactor, MidpointRounding.AwayFromZero);

    /// <summary>What is kept of a map: 0 while it is locked, 100 once it is open, else the best wave.</summary>
    public static int Sanitize(int stored) => stored < FinalWave ? 0 : Math.Min(stored, MaxWave);

    public static bool IsUnlocked(int stored) => Sanitize(stored) >= FinalWave;

    public static int Best(int stored) => Sanitize(stored) is > FinalWave and var best ? best : 0;

    public static int Raise(int stored, int wave) => Math.Max(Sanitize(stored), Sanitize(wave));

    /// <summary>It opens for whoever gets out of wave 100 without a partner's help.</summary>
    public static bool UnlockOnClear(int wave, bool soloAllAlong, bool extracted) => wave == FinalWave && soloAllAlong && extracted;

    public static string ReportLine(int best) => best < 1 ? Word : string.Create(CultureInfo.InvariantCulture, $"{Word}  ·  BEST WAVE {best}");

    /// <summary>Every fifty waves bring each source wave once. No block begins with the wave that ended the one before.</summary>
    private static int[] Block(string map, int number)
    {
        if (_block.number == number && _block.map == map) return _block.order;
        var order = Shuffle(map, number);
        if (number > 0 && order[0] == Shuffle(map, number - 1)[^1]) (order[0], order[SourceCount / 2]) = (order[SourceCount / 2], order[0]);
        _block = (map, number, order);
        return order;
    }

    private static int[] Shuffle(string map, int number)
    {
        int[] order = [.. Enumerable.Range(SourceFrom, SourceCount)];
        var state = ((uint)number ^ StableHash.Of(map)) * 16777619u;
        for (var i = 0; i < 8; i++) Step(ref state);
        for (var i = SourceCount - 1; i > 0; i--)
        {
            var other = (int)(Step(ref state) % (uint)(i + 1));
            (order[i], order[other]) = (order[other], order[i]);
        }

        return order;
    }

    /// <summary>A generator of its own, so that every machine and version shuffles alike.</summary>
    private static uint Step(ref uint state)
    {
        state = state * 747796405u + 2891336453u;
        var mixed = (state ^ (state >> (int)((state >> 28) + 4))) * 277803737u;
        return mixed ^ (mixed >> 22);
    }
}
