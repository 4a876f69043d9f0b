namespace Quellor.Engine;

/// <summary>Where the listener is, and which way it faces.</summary>
internal readonly record struct Ear(bool Exists, Vector3 Position, Vector3 Right, Vector3 Forward, Vector3 Velocity);

/// <summary>What distance, direction and motion make of a sound: loudness on each side, muffling, pitch.</summary>
internal record struct Hearing(float Left, float Right, float Cutoff, float Pitch)
{
    private const float SoundSpeed = 343f;

    /// <summary>Air takes the highs first: at this many metres half of the range is gone.</summary>
    private const float DullingDistance = 35f;

    /// <summary>The head shades what comes from behind.</summary>
    private const float BehindCutoff = 7_000f;

    /// <summary>A sound inside the head has no side; up to here it gains one.</summary>
    private const float SideDistance = 0.7f;

    public static readonly Hearing Nothing = new(0f, 0f, SoundListener.OpenCutoff, 1f);

    public static Hearing Flat(float volume, float pan, float cutoff) => Sides(volume, pan) with { Cutoff = cutoff };

    public static Hearing From(in Ear ear, Vector3 way, float distance, float volume, float spread, float cutoff)
    {
        if (distance < 1e-3f) return Flat(volume, 0f, cutoff);
        way /= Math.Max(distance, SideDistance);
        var narrow = 1f - Math.Clamp(spread, 0f, 360f) / 180f;
        var heard = Sides(volume, Vector3.Dot(way, ear.Right) * narrow);
        var behind = Math.Max(0f, -Vector3.Dot(way, ear.Forward));
        var far = distance / DullingDistance;
        var air = SoundListener.OpenCutoff / (1f + far * MathF.Sqrt(far));
        return heard with { Cutoff = Math.Min(cutoff, Math.Min(air, Maths.Lerp(SoundListener.OpenCutoff, BehindCutoff, behind))) };
    }

    public static Hearing Mix(in Hearing flat, in Hearing there, float part) => new(
        Maths.Lerp(flat.Left, there.Left, part),
        Maths.Lerp(flat.Right, there.Right, part),
        Maths.Lerp(flat.Cutoff, there.Cutoff, part),
        Maths.Lerp(1f, there.Pitch, part));

    /// <param name="away">Metres a second by which the way grows.</param>
    public static float DopplerPitch(float away) => Math.Clamp(SoundSpeed / Math.Max(SoundSpeed + away, 1f), 0.5f, 2f);

    /// <summary>In the middle both sides are at full loudness; on the way to one of them the other fades.</summary>
    private static Hearing Sides(float volume, float pan)
    {
        var angle = (Math.Clamp(pan, -1f, 1f) + 1f) * MathF.PI / 4f;
        var (right, left) = MathF.SinCos(angle);
        return new Hearing(volume * Math.Min(1f, left * MathF.Sqrt(2f)), volume * Math.Min(1f, right * MathF.Sqrt(2f)), SoundListener.OpenCutoff, 1f);
    }
}
