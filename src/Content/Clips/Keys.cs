using System.Runtime.InteropServices;

namespace Quellor.Content;

/// <summary>Stances at moments, and the movement that leads through them. A stance consists of nothing but numbers.</summary>
internal static class Keys
{
    /// <summary>What lies between the keys at a moment. It comes to rest only where a number turns back, and never overshoots.</summary>
    public static T At<T>((float Time, T Stance)[] keys, float time) where T : unmanaged
    {
        if (time <= keys[0].Time) return keys[0].Stance;
        if (time >= keys[^1].Time) return keys[^1].Stance;
        var next = Array.FindIndex(keys, key => key.Time > time);
        var result = keys[next - 1].Stance;
        var numbers = MemoryMarshal.Cast<T, float>(MemoryMarshal.CreateSpan(ref result, 1));
        var span = keys[next].Time - keys[next - 1].Time;
        var t = (time - keys[next - 1].Time) / span;
        for (var i = 0; i < numbers.Length; i++)
        {
            float a = Number(keys, next - 1, i), way = Number(keys, next, i) - a, leave = Slope(keys, next - 1, i) * span, arrive = Slope(keys, next, i) * span;
            numbers[i] = a + t * (leave + t * (3f * way - 2f * leave - arrive + t * (leave + arrive - 2f * way)));
        }

        return result;
    }

    /// <summary>How fast a number passes a key.</summary>
    private static float Slope<T>((float Time, T Stance)[] keys, int key, int number) where T : unmanaged
    {
        if (key == 0 || key == keys.Length - 1) return 0f;
        float Way(int from) => (Number(keys, from + 1, number) - Number(keys, from, number)) / (keys[from + 1].Time - keys[from].Time);
        float before = Way(key - 1), after = Way(key);
        return before * after <= 0f ? 0f : 2f * before * after / (before + after);
    }

    private static float Number<T>((float Time, T Stance)[] keys, int key, int number) where T : unmanaged =>
        MemoryMarshal.Cast<T, float>(MemoryMarshal.CreateReadOnlySpan(ref keys[key].Stance, 1))[number];
}
