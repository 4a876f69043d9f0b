namespace Quellor;

// The gun: where it hangs, how the hands hold it, and how its magazine is changed.
public sealed partial class ArmedBody
{
    /// <summary>Where fresh magazines are, seen from the hips, and from the body's place when it lies.</summary>
    private static readonly Vector3 Pouch = new(-0.16f, 0.04f, 0.13f), LyingPouch = new(-0.18f, 0.12f, -0.1f);

    /// <summary>Part of a gun's usual time that a reload takes at least: with rounds left, a better gun and quick hands.</summary>
    private const float Quickest = 0.45f;

    private Vector3 _fit, _carryFit;
    private bool _magazineDropped;

    /// <summary>What he carries. While it is put away both hands are free.</summary>
    public GunArt? Gun { get; private set; }

    /// <summary>Where the right wrist goes.</summary>
    public Vector3? RightGrip => InHands is { } gun ? GunHold.RightWrist(gun) : null;

    public Vector3? LeftGrip => InHands is { } gun ? GunHold.LeftWrist(gun, Puppet) : null;

    /// <summary>Metres between each wrist and the places at which it may hold the gun, or -1 without one.</summary>
    public (float Left, float Right) GripGaps => InHands is { } gun ? GunHold.Gaps(gun, Puppet) : (-1f, -1f);

    private GunArt? InHands => Gun is { } gun && gun.root.Exists() && gun.root.Object.Active ? gun : null;

    /// <summary>A gun on the pivot; nobody holds it yet.</summary>
    public GunArt? Make(WeaponData? looks, bool twoHanded) =>
        ArtRegistry.I?.Weapon(looks) is { } model ? GunArt.Build(model, GunPivot, Layers.Default, castShadows: true, twoHanded, looks) : null;

    /// <param name="fit">Metres from its usual place; left out, the stock ends at the shoulder.</param>
    public void Take(GunArt? gun, Vector3? fit = null)
    {
        Gun = gun;
        (_fit, _carryFit) = (fit ?? Vector3.Zero, Vector3.Zero);
        if (gun is { TwoHanded: true } && fit is null) _fit = GunHold.Fit(gun, out _carryFit);
    }

    /// <summary>Metres by which the gun is moved from its pivot's place.</summary>
    /// <param name="carried">How far it is across the chest, 0 to 1.</param>
    public Vector3 GunOffset(float carried) => _fit + (GunHold.CarryDrop + _carryFit) * carried;

    /// <summary>Changes the magazine, or pushes in one shell after the other.</summary>
    /// <param name="heard">False for whoever sees his own hands do it.</param>
    /// <param name="tube">He loads what hangs under the barrel.</param>
    public void Reload(WeaponData? weapon, bool heard = true, bool tube = false)
    {
        var shells = weapon is { reloadPerShell: true };
        Legs.PlayReload(weapon.Live()?.reloadTime ?? 2.2f);
        _magazineDropped = shells || tube || !heard || weapon is { FiresMagazine: true };
        if (heard) AudioPlayer.Play3D(shells ? Sfx.BoltRack : Sfx.MagOut, _owner.Position + Vector3.UnitY * 1.2f, 0.4f, 1f, 22f);
    }

    /// <summary>The gun is loaded, or he has left off: then there is nothing to hear.</summary>
    public void EndReload(WeaponData? weapon, bool heard)
    {
        var done = Legs.Reload01 is < 0f or > Quickest;
        Legs.StopReload();
        if (heard && done) AudioPlayer.Play3D(weapon is { reloadPerShell: true } ? Sfx.BoltRack : Sfx.MagIn, _owner.Position + Vector3.UnitY * 1.2f, 0.45f, 1f, 25f);
    }

    /// <summary>What the limbs want: feet on the ground, the face where it aims, both hands around the gun.</summary>
    public HumanoidPuppet.Frame Hold(Vector3 aim)
    {
        var reloads = Legs.UpperIsReload;
        var frame = new HumanoidPuppet.Frame
        {
            twist = -Legs.Lag, lean = Legs.Lean, stanceWidth = Legs.stance, footIK = Legs.Footing, aimDir = aim, headW = 0.6f,
            rightHand = RightGrip, leftHand = LeftGrip, rightHandOff = reloads ? 0f : Legs.UpperWeight,
        };
        if (InHands is not { } gun || frame.rightHandOff > 0.5f) return frame;
        GunHold.Close(ref frame, gun, GunPivot);
        if (ReloadHand(gun) is not { } busy) return frame;
        (frame.leftHand, frame.palmL, frame.handDirL) = (busy, Vector3.Zero, Vector3.Zero);
        return frame;
    }

    /// <summary>The left hand's way to the pouch and back with a new magazine, or null while none is changed.</summary>
    private Vector3? ReloadHand(GunArt gun)
    {
        if (Legs.Reload01 is not (>= 0f and var part)) return null;
        if (part >= LocomotionDriver.MagazineOut && !_magazineDropped)
        {
            _magazineDropped = true;
            MagDrops.Drop(gun.magazine, Velocity * 0.5f);
        }

        var pouch = Vector3.Lerp(Hips.TransformPoint(Pouch), _owner.TransformPoint(LyingPouch), Legs.ProneWeight);
        return LocomotionDriver.ReloadHand(part, GunHold.LeftWrist(gun, Puppet), GunHold.Magazine(gun), pouch, gun.root.Up);
    }
}
