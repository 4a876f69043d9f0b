namespace Quellor;

/// <summary>A player's rocket launcher, as others see it.</summary>
public sealed class PlayerLauncher : ShoulderTube
{
    private PlayerEquipment? _gear;
    private PlayerNet? _net;

    /// <summary>For bodies on stages: it is on the back, or on the shoulder.</summary>
    public bool slung, raised;

    /// <summary>Where rockets are seen to leave it; null while nobody sees it.</summary>
    public Vector3? Mouth => Tube.Live() is { Object.Active: true } tube ? tube.FindDeep("Socket_Muzzle")?.Position : null;

    protected override string Model => "Gun_RocketLauncher";

    protected override bool Carried => _gear.Live()?.HasRocketLauncher ?? (slung || raised);

    /// <summary>Who steers a missile needs both hands.</summary>
    protected override bool Wanted => _gear.Live() is { } gear ? gear.RocketIsRaised && _net.Live() is not { Carries: not CarriedGear.None } : raised;

    protected override (Vector3 Middle, Vector3 Right, Vector3 Left) Places => (new(0f, 0.09f, -0.2f), new(0.034f, -0.030f, -0.070f), new(-0.040f, -0.030f, 0.215f));

    /// <summary>Behind the pack.</summary>
    protected override Vector3 BackPlace => new(-0.14f, 1.10f, -0.47f);

    public override void Dress(ArmedBody body)
    {
        (_gear, _net) = (Object.Get<PlayerEquipment>(), Object.Get<PlayerNet>());
        base.Dress(body);
        if (Tube.Exists()) Tube.Object.SetActive(Carried);
    }

    /// <summary>A rocket has left it.</summary>
    public void Fire() => Kick();
}
