namespace Quellor;

// The gun in the hands: where they find its parts, and the parts that follow what the hands do.
public sealed partial class FPArmsRig
{
    /// <summary>Pistol grips lean back by this many degrees.</summary>
    private const float GripLean = 18f;

    /// <summary>Metres that a slide or a bolt runs back, and a pump.</summary>
    private const float SlideTravel = 0.036f, BoltTravel = 0.070f, PumpTravel = 0.075f;

    /// <summary>Degrees by which the handle of a bolt is lifted.</summary>
    private const float BoltLift = 55f;

    /// <summary>Shares a second by which a pump or a bolt closes when the hands leave it halfway.</summary>
    private const float Closes = 16f;

    /// <summary>Metres from the middle of a fist to its upper edge.</summary>
    private const float HalfFist = 0.048f;

    /// <summary>Wider magazines are carried from below.</summary>
    private const float WidestInFist = 0.05f;

    /// <summary>On the bolt, and from its knob to the middle of the fist around it.</summary>
    private static readonly Vector3 Knob = new(0.054f, -0.033f, -0.019f), BelowKnob = new(0.010f, -0.034f, -0.004f);

    /// <summary>What lies along the top of a gun is taken from above, the fingers to the right.</summary>
    private static readonly Quaternion FromAbove = Look.Along(Vector3.UnitX, -Vector3.UnitZ);

    private GunArt? _art;
    private MagState _magazine;
    private Frame _magazineInHand = Frame.Zero;
    private float _charge = -1f, _release = -1f, _boltUp = -1f, _boltBack = -1f, _boltForward = -1f, _boltDown = -1f;
    private bool _pump, _bolt;

    /// <summary>How far slide, pump or bolt is back, and how far the handle of a bolt is lifted, 0 to 1.</summary>
    private float _back, _lifted;

    /// <summary>What is loaded is seen, and flies away with the shot. The next one is in before the gun counts it.</summary>
    private bool _firesMagazine, _refilled;

    /// <summary>Where a magazine is while it is changed.</summary>
    public enum MagState { OnGun, Held, Gone, New }

    /// <summary>An empty one has been let go; it is where it should fall from.</summary>
    public Signal<Transform> MagazineDropped { get; } = new();

    /// <summary>The gun is empty: a pistol's slide stands open.</summary>
    public bool MagEmpty { get; set; }

    /// <summary>An empty magazine falls, one with rounds is put away.</summary>
    public bool DropsMagazine { get; set; }

    /// <summary>How far a shot has thrown the slide back, 0 to 1.</summary>
    public float SlideKick { get; set; }

    /// <summary>Puts another gun into the hands. They hold it as its model says.</summary>
    public void BindGun(GunArt art, WeaponData data)
    {
        ResetItems();
        (_art, PistolSet, _pump, _bolt, MagEmpty, SlideKick) = (art, !art.TwoHanded, data.IsPump, data.IsBolt, false, 0f);
        (_back, _lifted) = (0f, 0f);
        if (art.root.Parent != rGrip) art.root.SetParent(rGrip, keepWorld: false);
        art.root.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        (_firesMagazine, _refilled) = (data.FiresMagazine, false);
        SetGunClips(_config.MapGunFor(KindOf(art, data)));
        FindPlaces(art);
    }

    /// <summary>Its grip may have moved, with what hangs under the barrel.</summary>
    public void FindPlaces(GunArt art)
    {
        var lean = Look.Euler(GripLean, 0f);
        _right.Grip = new Frame(art.gripR.LocalPosition, lean);
        (_right.OnTheGrip, _right.Around, _right.Below, _right.OnTheMagazine, _right.Open) = (_config.rightGrip!, _config.rightFist!, _config.rightFist!, _config.rightFist!, _config.rightOpen!);
        _left.Grip = art.TwoHanded ? new Frame(art.gripL.LocalPosition, Quaternion.Identity) : _right.Grip;
        _left.OnTheGrip = !art.TwoHanded ? _config.leftWrap! : art.HasGrip ? _config.leftFist! : _config.leftCup!;
        (_left.Around, _left.Below, _left.Open) = (_config.leftFist!, _config.leftPalm!, _config.leftOpen!);
        if (IsPair) (_left.Grip, _left.OnTheGrip) = (Beside.Of(_right.Grip), _config.leftGrip!);
        var port = art.eject.LocalPosition;
        _left.Port = new Frame(new Vector3(0f, -0.035f, port.Z), Quaternion.Identity);
        _left.Bolt = new Frame(art.TwoHanded ? new Vector3(-0.040f, 0.012f, 0.060f) : new Vector3(0f, 0.020f, -0.030f), Quaternion.Identity);
        _left.Drum = art.cylinder.Exists() ? new Frame(art.cylinderRest + new Vector3(-0.030f, -0.014f, -0.030f), Quaternion.Identity) : _left.Port;
        _left.Breech = new Frame(art.gripL.LocalPosition + new Vector3(0f, -0.010f, -0.080f), Quaternion.Identity);
        FindMagazine(art);
    }

    /// <summary>How a gun is worked, if it isn't as most of its set are.</summary>
    private static string? KindOf(GunArt art, WeaponData data) =>
        data.heavyGear ? "rocket" : data.rewardMech switch { RewardGunMech.Crossbow => "crossbow", RewardGunMech.GrenadeLauncher => "drum", RewardGunMech.LockOn => "rocket", _ => null } ?? (data.IsPump ? "pump" : data.IsBolt ? "bolt" : data.reloadPerShell ? "shells" : art.cylinder.Exists() ? "revolver" : art.MagazineOnTop ? "top" : null);

    private void FindMagazine(GunArt art)
    {
        _left.OnTheMagazine = _config.leftFist!;
        if (!art.magazine.Exists()) return;
        // Measured in its place, wherever it may be just now.
        var own = GunArt.LocalBounds(art.magazine);
        var size = new Bounds(own.Min * art.magazine.LocalScale + art.magRest, own.Max * art.magazine.LocalScale + art.magRest);
        if (art.MagazineOnTop)
        {
            _left.Magazine = new Frame(size.Center, FromAbove);
        }
        else if (PistolSet || size.Size.X > WidestInFist)
        {
            _left.OnTheMagazine = _config.leftPalm!;
            _left.Magazine = new Frame(size.Center with { Y = size.Min.Y }, Quaternion.Identity);
        }
        else
        {
            // Above the magazine's foot if it is long enough, and always below the gun.
            _left.Magazine = new Frame(size.Center with { Y = Math.Min(Math.Min(size.Center.Y, size.Min.Y + HalfFist), size.Max.Y - HalfFist) }, Quaternion.Identity);
        }

        _magazineInHand = _left.Magazine.To(new Frame(art.magRest, Quaternion.Identity));
    }

    /// <summary>What the present clip says of bolts and slides, read once.</summary>
    private void ReadMarks() => (_charge, _release, _boltUp, _boltBack, _boltForward, _boltDown) =
        (EventTime("charge_grab"), EventTime("charge_release"), EventTime("bolt_up"), EventTime("bolt_back"), EventTime("bolt_forward"), EventTime("bolt_down"));

    private void PlaceItems()
    {
        PlaceHeld();
        PressButton();
        if (_art is not { } art || !art.root.Exists()) return;
        PlaceMagazine(art);
        PlaceSlide(art);
        if (art.cylinder.Exists()) PlaceDrum(art);
        PlaceSecond();
    }

    private void PlaceMagazine(GunArt art)
    {
        if (!art.magazine.Exists()) return;
        _refilled &= MagEmpty;
        Show(art.magazine, _magazine != MagState.Gone && (_magazine != MagState.OnGun || !_firesMagazine || !MagEmpty || _refilled));
        if (_magazine == MagState.OnGun)
        {
            art.magazine.SetLocalPose(art.magRest, Quaternion.Identity);
            return;
        }

        // It stays in the gun until the hand is there, which may be late when the hand comes from a throw.
        var held = Frame.Mix(new Frame(art.magRest, Quaternion.Identity), new Frame(rGrip.LocalPosition, rGrip.LocalRotation).To(_left.Held.Of(_magazineInHand)), 1f - _left.OnGrip);
        art.magazine.SetLocalPose(held.At, held.Turn);
    }

    private void WorkSlide(float delta)
    {
        var (time, closes) = (ActionTime, _pump || _bolt ? Closes * delta : 1f);
        _back = Math.Max(Worked(time), _back - closes);
        _lifted = Math.Max(_boltUp < 0f ? 0f : Part(time, _boltUp, _boltUp + 0.10f) * (1f - Part(time, _boltDown - 0.10f, _boltDown)), _lifted - closes);
    }

    private void PlaceSlide(GunArt art)
    {
        if (!art.slide.Exists()) return;
        var back = _back;
        if (_pump)
        {
            art.slide.LocalPosition = art.slideRest - Vector3.UnitZ * PumpTravel * back;
            // The hand that works it goes along.
            _left.Grip = _left.Grip with { At = art.gripL.LocalPosition - Vector3.UnitZ * PumpTravel * back };
            return;
        }

        if (_bolt)
        {
            art.slide.SetLocalPose(art.slideRest - Vector3.UnitZ * BoltTravel * back, Look.Euler(0f, 0f, BoltLift * _lifted));
            _right.Bolt = new Frame(art.slide.LocalPosition + Vector3.Transform(Knob, art.slide.LocalRotation) + BelowKnob, Look.Euler(GripLean, 0f));
            return;
        }

        if (MagEmpty && PistolSet) back = _release >= 0f && ActionTime > _release ? back : 1f;
        art.slide.LocalPosition = art.slideRest - Vector3.UnitZ * SlideTravel * Math.Max(back, AkimboFiresLeft ? 0f : SlideKick);
    }

    /// <summary>How far the hands have pulled slide, pump or bolt back, 0 to 1.</summary>
    private float Worked(float time)
    {
        if (_action < 0) return 0f;
        if (_charge >= 0f && _release > _charge)
            return time < _release ? Part(time, _charge, _charge + 0.8f * (_release - _charge)) : 1f - Maths.Clamp01((time - _release) / 0.03f);
        if (_boltBack < 0f || _boltForward <= _boltBack) return 0f;
        var start = _boltUp >= 0f && _boltUp < _boltBack ? _boltUp + 0.10f : _boltBack - 0.10f;
        var end = _boltDown > _boltForward ? _boltDown - 0.10f : _boltForward + 0.10f;
        return Part(time, start, _boltBack) * (1f - Part(time, _boltForward, end));
    }

    /// <summary>Things that hands had taken are back in their places.</summary>
    private void ResetItems()
    {
        _magazine = MagState.OnGun;
        HideHeld();
        if (_art is not { } art || !art.root.Exists()) return;
        if (art.magazine.Exists())
        {
            art.magazine.SetLocalPose(art.magRest, Quaternion.Identity);
            Show(art.magazine, true);
        }

        if (art.cylinder.Exists()) RestDrum(art);
    }

    private void Handle(string happening)
    {
        switch (happening)
        {
            case "mag_grab" when _magazine == MagState.OnGun: _magazine = MagState.Held; break;
            case "mag_drop" when _magazine != MagState.Gone: DropMagazine(); break;
            case "mag_drop_both": DropBoth(); break;
            case "drum_turn": TurnDrum(); break;
            case "mag_gone": _magazine = MagState.Gone; break;
            case "mag_new": _magazine = MagState.New; break;
            case "mag_attach": (_magazine, _refilled) = (MagState.OnGun, true); break;
            default: HandleHeld(happening); break;
        }
    }

    private void DropMagazine()
    {
        if (!DropsMagazine || _art?.magazine.Live() is not { } magazine) return;
        MagazineDropped.Raise(magazine);
        _magazine = MagState.Gone;
    }

    private static void Show(Transform part, bool shown)
    {
        if (part.Object.ActiveSelf != shown) part.Object.SetActive(shown);
    }

    /// <summary>How much of a step is done that lasts from one time to another.</summary>
    private static float Part(float time, float from, float to) => Maths.SmoothStep(0f, 1f, (time - from) / (to - from));
}
