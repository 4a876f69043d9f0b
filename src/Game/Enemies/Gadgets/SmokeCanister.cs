/*
 * Throws a can with a pale trail which, when it bursts, opens a smoke screen there under its own
 * ThrownId.
 */
namespace Quellor;

/// <summary>Opens into a <see cref="SmokeScreen"/>.</summary>
public sealed class SmokeCanister : Canister
{
    public static void Create(int id, Vector3 origin, Vector3 velocity) => Launch<SmokeCanister>("SmokeCanister", id, origin, velocity);

    protected override Color TrailColour => new(0.8f, 0.8f, 0.82f, 0.55f);

    protected override void Burst(Vector3 ground) => SmokeScreen.Open(ground, canister: ThrownId);
}
