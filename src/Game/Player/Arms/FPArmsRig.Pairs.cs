namespace Quellor;

// A gun in each hand. The left one goes with the right one, so every movement of the set serves both.
public sealed partial class FPArmsRig
{
    /// <summary>A hand that holds its grip less than this does something else, far below its gun.</summary>
    private const float Holds = 0.35f;

    /// <summary>Degrees by which the one that fires jumps more than the other.</summary>
    private const float Jump = 3.5f;

    private GunArt? _second;
    private Template? _secondModel;

    /// <summary>The gun is one of a pair.</summary>
    public bool IsPair { get; private set; }

    /// <summary>There is a gun in each hand. A shield leaves room for one.</summary>
    public bool AkimboSet => IsPair && !ShieldGunSet;

    public bool HasAkimboSet => HasClipNamed("idle_akimbo") && HasClipNamed("reload_akimbo");

    /// <summary>The last shot was the left one's.</summary>
    public bool AkimboFiresLeft { get; set; }

    /// <summary>Where the left one's bullets and cases come out; null without one, and while that hand throws.</summary>
    public Transform? AkimboMuzzle => InLeftHand?.muzzle.Live();

    public Transform? AkimboEject => InLeftHand?.eject.Live();

    private GunArt? InLeftHand => AkimboSet && _second is { } second && second.root.Live() is { Object.ActiveSelf: true } ? second : null;

    /// <summary>The left gun, seen from the right one.</summary>
    private Frame Beside => new(_config.akimboLPos, _config.akimboLRot);

    /// <param name="model">The gun for the left hand; null takes it away. Comes before <see cref="BindGun"/>.</param>
    public void SetAkimbo(Template? model)
    {
        (IsPair, AkimboFiresLeft) = (model is not null && HasAkimboSet, false);
        if (IsPair && _secondModel != model)
        {
            if (_second is { } old && old.root.Exists()) old.root.Object.Destroy();
            _second = GunArt.Build(model!, rGrip, _layer, castShadows: false, twoHanded: false, data: null);
            _secondModel = model;
        }

        PlaceSecond();
    }

    private void PlaceSecond()
    {
        if (_second is not { } second || !second.root.Exists()) return;
        var shown = AkimboSet && !_gunHidden && _left.OnGrip > Holds;
        Show(second.root, shown);
        if (!shown) return;
        var back = AkimboFiresLeft ? SlideKick : 0f;
        // A hand that comes from a throw brings it along.
        var (at, turn) = new Frame(rGrip.LocalPosition, rGrip.LocalRotation).To(_left.Held.Of(_left.Grip.To(Beside)));
        second.root.SetLocalPose(at, turn * Look.Euler(-Jump * back, 0f));
        if (second.magazine.Exists()) Show(second.magazine, _magazine == MagState.OnGun);
        if (second.slide.Exists()) second.slide.LocalPosition = second.slideRest - Vector3.UnitZ * SlideTravel * Math.Max(back, MagEmpty ? 1f : 0f);
    }

    /// <summary>Both at once, as they fall.</summary>
    private void DropBoth()
    {
        foreach (var magazine in (ReadOnlySpan<Transform?>)[_art?.magazine, _second?.magazine])
            if (magazine.Exists()) MagazineDropped.Raise(magazine);
        _magazine = MagState.Gone;
    }
}
