namespace Quellor;

/// <summary>The smallest arrangement shows a button when it is of use, and makes it glow when the player meets it for the first time.</summary>
public static class SimpleTouchRules
{
    public const float PulseSeconds = 3f;

    public static readonly string[] LayoutNames = ["SIMPLE", "ADVANCED"];

    /// <summary>The player may never have seen it before.</summary>
    public static bool Appears(string id) => id is "Swap" or "Use" or "Ready" or "Launcher";

    /// <param name="since">Seconds since it was first seen.</param>
    public static float Pulse(float since) => since is < 0f or >= PulseSeconds ? 0f : 0.35f + 0.65f * (0.5f - 0.5f * MathF.Cos(2f * MathF.PI * since));

    public static HashSet<string> ParseSeen(string text) => [.. text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)];

    public static string SerializeSeen(IEnumerable<string> ids) => string.Join(',', ids.Order(StringComparer.Ordinal));
}
