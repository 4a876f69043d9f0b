namespace Quellor;

/// <summary>What the display needs to know of the match.</summary>
public static class HudWave
{
    public static bool Active => Phase == WavePhase.Active;

    public static bool Complete => Phase == WavePhase.WaveComplete;

    private static WavePhase? Phase => WaveDirector.I.Live() is { IsSpawned: true } director ? director.Phase : null;
}
