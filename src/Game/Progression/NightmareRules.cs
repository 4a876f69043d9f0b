namespace Quellor;

/// <summary>The waves beyond 100.</summary>
[Pending("Nightmare waves")]
public static class NightmareRules
{
    public static bool IsWave(int wave) => false;

    public static int SourceWave(string? mapId, int wave) => ClimbTuning.FinalWave;

    /// <summary>The wave whose curves such a wave uses.</summary>
    public static int TierWave(string? mapId, int wave) => ClimbTuning.FinalWave;

    public static float Mult(int wave) => 1f;

    public static float HitOnPlayerSide(float damage, int wave, bool explosion, float cap) => damage;
}
