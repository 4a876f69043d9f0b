using System.Globalization;

namespace Quellor;

/// <summary>Numbers as text, without making the common ones anew each time.</summary>
internal static class Numbers
{
    private static readonly string[] Small = [.. Enumerable.Range(0, 1000).Select(number => number.ToString(CultureInfo.InvariantCulture))];
    private static readonly string[] ShortWays = [.. Small.Take(200).Select(number => number + "m")];

    public static string Of(int number) => number is >= 0 and < 1000 ? Small[number] : number.ToString(CultureInfo.InvariantCulture);

    /// <summary>With marks between the thousands: all money and kills are written so.</summary>
    public static string Sum(int number) => number is >= 0 and < 1000 ? Small[number] : number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>"12m".</summary>
    public static string Metres(float distance) =>
        Maths.RoundToInt(distance) is var metres && metres >= 0 && metres < ShortWays.Length ? ShortWays[metres] : Of(metres) + "m";
}
