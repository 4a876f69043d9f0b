using System.Globalization;

namespace Quellor;

/// <summary>Numbers as text, without making the common ones anew each time.</summary>
internal static class Numbers
{
    private static readonly string[] Small = [.. Enumerable.Range(0, 1000).Select(number => number.ToString(CultureInfo.InvariantCulture))];

    public static string Of(int number) => number is >= 0 and < 1000 ? Small[number] : number.ToString(CultureInfo.InvariantCulture);
}
