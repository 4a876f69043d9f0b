namespace Quellor;

/// <summary>What shares come to where they take something away.</summary>
public static class PrestigeRules
{
    private const float Least = 0.05f;
    private const int PriceStep = 50;

    /// <summary>Never nothing.</summary>
    public static float Less(float share) => Math.Max(Least, 1f - share);

    /// <summary>Prices stay round.</summary>
    public static int Price(int price, float share, int step = PriceStep) => share == 0f || price < 1 ? price : Math.Max(step, Maths.RoundToInt(Less(share) * price / step) * step);
}
