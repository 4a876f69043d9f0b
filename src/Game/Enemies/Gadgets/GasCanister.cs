/*
 * Gives the shared canister flight its name, trail colour and gas.
 */
namespace Quellor;

/// <summary>Opens into a <see cref="GasCloud"/>.</summary>
public sealed class GasCanister : Canister
{
    private const float Radius = 5f, Seconds = 8f, Grace = 1f;

    public static void Create(int id, Vector3 origin, Vector3 velocity) => Launch<GasCanister>("GasCanister", id, origin, velocity);

    protected override Color TrailColour => new(0.7f, 0.8f, 0.35f, 0.5f);

    /// <summary>
    /// The id goes along so that each peer removes its own can as the cloud opens.
    /// </summary>
    protected override void Burst(Vector3 ground) => GasCloud.Open(ground, Radius, Seconds, Grace, hurtsEnemies: false, ThrownId);
}
