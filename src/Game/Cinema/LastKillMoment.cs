namespace Quellor;

/// <summary>How time and view go when the last enemy of a wave falls; real seconds since then.</summary>
public static class LastKillMoment
{
    public const float Length = In + Hold + Out, PushFov = -4.5f, PushLength = In + Hold + PushOut;

    private const float In = 0.1f, Hold = 0.32f, Out = 0.38f, Floor = 0.25f;
    private const float PushIn = 0.16f, PushOut = 0.53f;

    /// <summary>How fast time runs.</summary>
    public static float Scale(float time)
    {
        if (time is <= 0f or >= Length) return 1f;
        return 1f - (1f - Floor) * (time < In ? Maths.Rise(0f, In, time) : 1f - Maths.Rise(0f, Out, time - In - Hold));
    }

    /// <summary>How far the view has turned towards him, 0 to 1.</summary>
    public static float Push(float time)
    {
        if (time is <= 0f or >= PushLength) return 0f;
        return time < PushIn ? Maths.Rise(0f, PushIn, time) : 1f - Maths.Rise(0f, PushOut, time - In - Hold);
    }
}
