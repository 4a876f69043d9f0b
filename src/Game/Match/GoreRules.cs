namespace Quellor;

/// <summary>Whether blood is shown.</summary>
public static class GoreRules
{
    public static bool BloodEnabled => Options.Blood;
}
