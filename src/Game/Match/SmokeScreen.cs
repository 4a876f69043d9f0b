namespace Quellor;

/// <summary>A cloud that nobody sees through.</summary>
[Pending("Smoke screens")]
public sealed class SmokeScreen : Component
{
    public static int Count => 0;

    public static bool Blocks(Vector3 from, Vector3 to, SmokeScreen? except = null) => false;
}
