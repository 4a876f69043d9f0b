namespace Quellor;

/// <summary>Whether blood is shown.</summary>
public static class GoreRules
{
    public static bool BloodEnabled => Options.Blood;

    public static bool Saved
    {
        get => Options.Blood;
        set => Options.Blood.Set(value);
    }
}
