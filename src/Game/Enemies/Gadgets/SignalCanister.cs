namespace Quellor;

/// <summary>A squad leader's red smoke on its way. Where it comes to lie, a <see cref="LeaderStrike"/> falls.</summary>
public sealed class SignalCanister : Canister
{
    private ulong _leader;
    private float _scale;

    /// <summary>Where it will come down, as far as anybody can tell.</summary>
    public Vector3 Lands { get; private set; }

    /// <summary>Seconds that it needs until there.</summary>
    public float Flight { get; private set; } = 1f;

    /// <summary>Of those, how many have gone by.</summary>
    public float FlownFor => Math.Min(FlyingFor ?? Flight, Flight);

    protected override Color TrailColour => new(0.9f, 0.25f, 0.18f, 0.6f);

    public static void Create(int id, ulong leader, Vector3 origin, Vector3 velocity, float scale)
    {
        Launch<SignalCanister>("SignalCanister", id, origin, velocity);
        if (Find(id) is SignalCanister can) (can._leader, can._scale, (can.Lands, can.Flight)) = (leader, scale, Foretell(origin, velocity));
    }

    private static (Vector3, float) Foretell(Vector3 origin, Vector3 velocity)
    {
        Span<Vector3> way = stackalloc Vector3[(int)(LongestFlight / ThrowFlight.Step) + 2];
        var path = new ThrowFlight(ThrowForm.Can, origin, velocity) { SolidGlass = true }.Foretell(LongestFlight, way);
        return (path.End, (path.Count - 1) * ThrowFlight.Step);
    }

    protected override void Burst(Vector3 ground) => LeaderStrike.Landed(ThrownId, _leader, ground, _scale);
}
