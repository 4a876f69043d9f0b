namespace Quellor;

/// <summary>Brant's launcher: in his hands, or on his back while he uses the gun for those who come too close.</summary>
public sealed class ShoulderedLauncher : BodyProp
{
    private const float KickBack = 0.09f, KickRise = 11f, KickFades = 5f;

    private static readonly Vector3 BackPlace = new(0.05f, 1.36f, -0.36f);
    private static readonly Quaternion BackTurn = Look.Along(new Vector3(-0.42f, -1f, 0f), new Vector3(1f, -0.42f, 0f));

    private CompanionLauncher? _kit;
    private GunArt? _launcher;
    private BackMount _mount;
    private float _kick;

    public override GunArt? Instead => _launcher is not null && _kit is not { IsGunUp: true } ? _launcher : null;

    protected override void OnStarted()
    {
        _kit = Object.Get<CompanionLauncher>();
        if (_kit.Exists()) _kit.Fired.Listen(this, Kick);
    }

    /// <summary>The shot is felt.</summary>
    public void Kick() => _kick = 1f;

    public override void Dress(ArmedBody body)
    {
        _launcher = Templates.Find("CompanionGrenadeLauncher") is { } art ? GunArt.Build(art, body.GunPivot, Layers.Default, castShadows: true, twoHanded: true, null) : null;
        _mount = new BackMount(body, BackPlace, BackTurn);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta) => _kick = Maths.MoveTowards(_kick, 0f, KickFades * delta);

    public override void Place(ArmedBody body)
    {
        if (_launcher is null) return;
        var inHands = body.Gun == _launcher && body.GunPivot.Object.Active;
        var parent = inHands ? body.GunPivot : body.Root;
        if (_launcher.root.Parent != parent) _launcher.root.SetParent(parent, keepWorld: false);
        if (inHands) _launcher.root.SetLocalPose(new Vector3(0f, 0f, -KickBack * _kick), Look.Euler(-KickRise * _kick, 0f));
        else _launcher.root.SetPose(_mount.Position, _mount.Rotation);
    }
}
