namespace Quellor;

/// <summary>
/// Brant's launcher: in his hands, or on his back while he uses the gun for those who come too close. The right hand takes one over the
/// shoulder and brings the other.
/// </summary>
public sealed class ShoulderedLauncher : BodyProp
{
    private const float KickBack = 0.09f, KickRise = 11f, KickFades = 5f;

    /// <summary>Kilograms.</summary>
    private const float Mass = 5f;

    private static readonly Vector3 BackPlace = new(0.05f, 1.36f, -0.36f);
    private static readonly Quaternion BackTurn = Look.Along(new Vector3(-0.42f, -1f, 0f), new Vector3(1f, -0.42f, 0f));

    private CompanionLauncher? _kit;
    private GunArt? _launcher;
    private BackMount _mount;
    private float _kick;
    private bool _gunUp;

    /// <summary>Seconds since he began to change weapons, or -1.</summary>
    private float _swap = -1f;

    /// <summary>For bodies on stages: he has put the launcher away.</summary>
    public bool stowed;

    public override GunArt? Instead => _launcher is not null && HandHas == Weapon.Launcher ? _launcher : null;

    public override bool TakesHands => HandHas == Weapon.None;

    public override bool InOneHand => _swap >= 0f;

    private bool Wanted => _kit.Live()?.IsGunUp ?? stowed;

    private Weapon HandHas => _swap < 0f ? _gunUp ? Weapon.Gun : Weapon.Launcher
        : _gunUp ? _swap < AnimHookup.ToSmgLauncherOnBack ? Weapon.Launcher : _swap < AnimHookup.ToSmgInHands ? Weapon.None : Weapon.Gun
        : _swap < AnimHookup.ToLauncherGrab ? Weapon.Gun : Weapon.Launcher;

    private enum Weapon { None, Gun, Launcher }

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
        (_swap, _gunUp) = (-1f, Wanted);
    }

    public override void Pose(ArmedBody body, ref HumanoidPuppet.Frame frame, float delta)
    {
        if (_swap >= 0f && (_swap += delta) >= AnimHookup.SwapLength) _swap = -1f;
        if (Wanted != _gunUp) Change(body);
        if (_kick == 1f) body.Legs.PlayUpperOneShot(BodyStates.LauncherFire, AnimHookup.LauncherFireLength - AnimHookup.LaunchAt, AnimHookup.LaunchAt, 0.08f);
        _kick = Maths.MoveTowards(_kick, 0f, KickFades * delta);
        // Without a weapon to hold, the hands help somebody up.
        body.Legs.SetUpperHold(_gunUp || !body.GunPivot.Object.Active ? 0 : body.Aims ? BodyStates.LauncherAim : BodyStates.LauncherIdle, 0, 0f, 0.2f);
    }

    public override void Place(ArmedBody body)
    {
        if (_launcher is null) return;
        var inHands = body.Gun == _launcher && body.GunPivot.Object.Active;
        var parent = inHands ? body.GunPivot : body.Root;
        if (_launcher.root.Parent != parent) _launcher.root.SetParent(parent, keepWorld: false);
        if (inHands) _launcher.root.SetLocalPose(new Vector3(0f, 0f, -KickBack * _kick), Look.Euler(-KickRise * _kick, 0f));
        else _launcher.root.SetPose(_mount.Position, _mount.Rotation);
    }

    /// <summary>Out of his hands it has fallen already, as every gun does.</summary>
    public override void Fall(Ragdoll corpse)
    {
        if (_launcher is { } launcher && launcher.root.Parent != corpse.Transform) corpse.AddProp(launcher.root, GunArt.LocalBounds(launcher.root), Mass);
        _launcher = null;
    }

    /// <summary>Whoever lies or kneels beside somebody changes them without a movement.</summary>
    private void Change(ArmedBody body)
    {
        _gunUp = Wanted;
        _swap = body.Legs.BaseHold == 0 ? 0f : -1f;
        if (_swap >= 0f) body.Legs.PlayUpperOneShot(_gunUp ? BodyStates.SwapToSMG : BodyStates.SwapToLauncher, AnimHookup.SwapLength, 0f, 0.08f);
    }
}
