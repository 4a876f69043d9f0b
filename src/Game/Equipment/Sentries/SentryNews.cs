namespace Quellor;

/// <summary>How a sentry stands, as clients are told.</summary>
/// <param name="Yaw">Degrees, as is its pitch.</param>
/// <param name="Heat">0 to 1.</param>
internal readonly record struct SentryNews(int Id, float Yaw, float Pitch, bool Locked, int Hp, float Heat, bool Busy) : INetworkRecord<SentryNews>
{
    private const float SameDegrees = 0.5f, SameHeat = 0.09f;

    /// <summary>Steps of a degree, and of full heat.</summary>
    private const float Degrees = 50f, Heats = 255f;

    public void Write(NetWriter to)
    {
        to.PackedInt(Id);
        to.Short((short)(Maths.DeltaAngle(0f, Yaw) * Degrees));
        to.Short((short)(Pitch * Degrees));
        to.Byte((byte)((Locked ? 1 : 0) | (Busy ? 2 : 0)));
        to.PackedInt(Hp);
        to.Byte((byte)(Heat * Heats));
    }

    public static SentryNews Read(NetReader from)
    {
        var (id, yaw, pitch, flags) = (from.PackedInt(), from.Short() / Degrees, from.Short() / Degrees, from.Byte());
        return new SentryNews(id, yaw, pitch, (flags & 1) != 0, from.PackedInt(), from.Byte() / Heats, (flags & 2) != 0);
    }

    /// <summary>Nobody would see the difference.</summary>
    public bool Like(in SentryNews other) =>
        Locked == other.Locked && Hp == other.Hp && Busy == other.Busy && Math.Abs(Heat - other.Heat) <= SameHeat
        && Math.Abs(Maths.DeltaAngle(Yaw, other.Yaw)) <= SameDegrees && Math.Abs(Pitch - other.Pitch) <= SameDegrees;
}
