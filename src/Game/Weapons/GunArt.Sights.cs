namespace Quellor;

// The line that a gun is aimed along: through the scope it was built with, over iron sights, or through the optic on its rail.
public sealed partial class GunArt
{
    /// <summary>The most that a crooked pair of sights is turned level, in degrees.</summary>
    private const float MaxSightTurn = 3f;

    /// <summary>Room that the cheek needs below the line of sight.</summary>
    private const float EyeClearance = 0.015f;

    /// <summary>How much brighter than white paper they are.</summary>
    private const float ReticleGlow = 1.4f;

    private static readonly HashSet<string> VariantWarned = [];

    /// <summary>A telescope that belongs to the gun.</summary>
    private readonly Transform? _scope;

    /// <summary>The parts of placed sights that fold down for an optic.</summary>
    private readonly List<Transform> _leaves = [];

    private GunsmithArt.SightVariants? _variants;
    private MeshRenderer? _body;
    private Vector3 _ironRear;
    private Vector3? _ironFront;

    /// <summary>The point that goes to the middle of the view while aiming.</summary>
    public Vector3 SightPoint { get; private set; }

    /// <summary>Turns the sight line onto the barrel's direction.</summary>
    public Quaternion SightTurn { get; private set; } = Quaternion.Identity;

    /// <summary>Height of the window of a reflex sight; 0 without one.</summary>
    public float OpticWindow { get; private set; }

    /// <summary>The tip of the front sight; null for guns that are aimed without one.</summary>
    public Vector3? IronFront => _ironFront;

    /// <summary>Of the marks in all optics: red, or what the player's eyes tell better from the world.</summary>
    public static Color ReticleColor => GameSettings.CurrentPalette == 0 ? new Color(1f, 0.07f, 0.045f) : GameSettings.CrosshairColor;

    public bool HasSightVariant => _variants is not null;

    /// <summary>The sights are out of an optic's way.</summary>
    public bool ShowingOpticReady => _variants is not null && _body!.Mesh == _variants.opticReady;

    /// <summary>
    /// How far forward the eye may come behind a reflex sight until the gun itself gets in the way of the window. In the gun's space;
    /// minus infinity without such a sight.
    /// </summary>
    public float OpticEyeLimitZ
    {
        get
        {
            if (OpticWindow <= 0f || (_variants?.top ?? _sockets?.top) is not { } top) return float.NegativeInfinity;
            var farthest = SightPoint.Z - 0.6f;
            for (var eye = SightPoint.Z - 0.06f; eye > farthest; eye -= 0.005f)
                if (IsClear(top, eye)) return eye;
            return farthest;
        }
    }

    /// <summary>Gives the mark in a reflex sight its colour, and its size on the screen, which is the same on every gun.</summary>
    /// <param name="fov">Degrees that the gun is seen under while aiming.</param>
    public void ShowReticle(float fov)
    {
        if (OpticWindow <= 0f || _mounts[Optic].Live()?.FindDeep("Reticle") is not { } mark) return;
        if (mark.Object.TryGet<MeshRenderer>(out var lit)) lit.Override = new MaterialOverride(Color: ReticleColor.Times(ReticleGlow), Own: SightVariantMath.PixelAngle(fov));
    }

    /// <param name="top">Of the whole model.</param>
    private void FindSights(WeaponData? data, float top)
    {
        _body = root.Object.Get<MeshRenderer>();
        var gunsmith = GunsmithArt.I;
        var variants = gunsmith?.VariantFor(_name);
        var path = SightVariantMath.Choose(
            variants is not null, variants?.irons.Exists() ?? false, variants?.opticReady.Exists() ?? false,
            _body.Live()?.Mesh.Live()?.Parts.Length ?? 0, variants?.irons.Parts.Length ?? 0, variants?.opticReady.Parts.Length ?? 0, data.Live()?.hasScope ?? false, out var reason);
        if (path == SightVariantMath.Path.Refused) WarnVariantOnce(_name, reason);
        if (path == SightVariantMath.Path.Variant) (_variants, _ironRear, _ironFront) = (variants, variants!.rearAperture, variants.frontPostTip);
        else if (_sockets is { irons: true } own) (_ironRear, _ironFront) = (own.ironRear, own.ironFront);
        else if (_scope.Exists()) _ironRear = LocalBounds(_scope, root).Center;
        else PlaceIrons(gunsmith, top);
        AimOverIrons();
    }

    /// <summary>Puts the folding sights on a bare rail.</summary>
    private void PlaceIrons(GunsmithArt? gunsmith, float top)
    {
        _ironRear = new Vector3(0f, top - 0.004f, _railPoint.Z);
        if (!TwoHanded || _unsighted || gunsmith?.ironRear is not { } rear || _sockets is null) return;
        var seats = IronSeats.On(_sockets, frontZ);
        (_ironRear, _ironFront) = (seats.Peep, seats.Tip);
        Place(rear, seats.Rear);
        if (seats.Front is { } at && gunsmith.ironFront is { } front) Place(front, at);
    }

    private void Place(Template iron, Vector3 at)
    {
        var made = iron.Spawn(parent: root).Transform;
        made.SetLocalPose(at, Quaternion.Identity);
        if (made.FindDeep("Leaf") is { } leaf) _leaves.Add(leaf);
    }

    /// <summary>Sights up for the naked eye, out of the way for an optic.</summary>
    private void ShowSights()
    {
        var optic = SightVariantMath.MaskHasOptic(AttachmentMask);
        if (_variants is not null) _body!.Mesh = SightVariantMath.BodyFor(optic) == SightVariantMath.Body.Irons ? _variants.irons : _variants.opticReady;
        foreach (var leaf in _leaves) leaf.LocalRotation = Look.Euler(optic ? -90f : 0f, 0f);
        if (_scope.Exists()) _scope.Object.SetActive(!optic);
    }

    private void AimOverIrons()
    {
        OpticWindow = 0f;
        var cap = _variants is { maxTurn: > 0f } own ? own.maxTurn : MaxSightTurn;
        SightPoint = _ironRear;
        SightTurn = _ironFront is { } front ? SightVariantMath.LevelTurn(_ironRear, front, cap, out _) : Quaternion.Identity;
    }

    /// <summary>Room for the cheek, and a free way from the eye to the lower edge of the window.</summary>
    private bool IsClear(GunsmithArt.TopProfile top, float eye)
    {
        for (var z = eye - 0.04f; z <= eye + 0.03f; z += top.Step)
            if (top.TopAt(z) > SightPoint.Y - EyeClearance) return false;
        var length = SightPoint.Z - eye;
        for (var z = eye + 0.03f; z < SightPoint.Z - 0.005f; z += top.Step)
            if (top.TopAt(z) > SightPoint.Y - OpticWindow * 0.5f * (z - eye) / length - 0.003f) return false;
        return true;
    }

    private static void WarnVariantOnce(string art, string reason)
    {
        if (VariantWarned.Add(art)) Log.Warn($"[SightRebuild] {art}: sight variants not used ({reason}); built with the older sight path.");
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        VariantWarned.Clear();
        Coats.Clear();
    }
}
