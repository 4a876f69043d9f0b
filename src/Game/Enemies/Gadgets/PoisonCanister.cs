namespace Quellor;

/// <summary>Opens into a <see cref="PoisonCloud"/>.</summary>
public sealed class PoisonCanister : Canister
{
    /// <summary>Host: who has thrown it.</summary>
    public SceneObject? Owner { get; set; }

    protected override Color TrailColour => new(0.62f, 0.9f, 0.1f, 0.55f);

    public static void Create(int id, Vector3 origin, Vector3 velocity) => Launch<PoisonCanister>("PoisonCanister", id, origin, velocity);

    protected override void Burst(Vector3 ground) => PoisonCloud.Open(ground, Owner, ThrownId);
}
