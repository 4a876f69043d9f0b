namespace Quellor;

/// <summary>Flames, shards and sounds of things that burn and break.</summary>
[Pending("Effects of destructibles")]
public static class DestructibleFx
{
    public static void Prewarm() { }

    public static void StartBurn(Destructible item) { }

    public static void Burn(Destructible item, float delta) { }

    public static void StopBurn(Destructible item) { }

    public static void PlayBreak(Destructible item) { }
}
