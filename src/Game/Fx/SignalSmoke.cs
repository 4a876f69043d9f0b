namespace Quellor;

/// <summary>A column of coloured smoke that shows from afar where something is about to happen.</summary>
[Pending("Signal smoke")]
public sealed class SignalSmoke : Component
{
    public static void Create(Vector3 ground, float duration)
    {
    }
}
