namespace Quellor;

/// <summary>
/// A gun model at work: in the view, in a soldier's hands, on a rack, on the ground. <see cref="Build"/> spawns the gun's template and finds
/// its named parts; from then on attachments come and go. In the gun's own space +z is the muzzle, +y is up, and its origin lies above the grip.
/// </summary>
public sealed partial class GunArt
{
    /// <summary>From the barrel's end to the point where flashes start.</summary>
    private const float BeforeBarrel = 0.01f;

    private readonly string _name;
    private readonly GunsmithArt.Sockets? _sockets;
    private readonly GunFit.Fix _fit;
    private readonly Vector3 _bareMuzzle, _bareGripL, _bareMagazine;
    private readonly Vector3 _railPoint, _underPoint;
    private readonly int _layer;
    private readonly bool _castShadows, _heavy, _unsighted;

    private GunArt(Transform root, string name, int layer, bool castShadows, bool twoHanded, WeaponData? data)
    {
        this.root = root;
        (_name, _layer, _castShadows, TwoHanded) = (name, layer, castShadows, twoHanded);
        _unsighted = data.Live()?.RewardNoAdsSight ?? false;
        _heavy = data.Live()?.weaponClass is WeaponClass.Marksman or WeaponClass.LMG;
        _fit = GunFit.For(name);
        _sockets = GunsmithArt.I?.SocketsFor(name);
        foreach (var part in root.Children)
        {
            if (!magazine.Exists() && IsMagazine(part.Object.Name)) magazine = part;
            else if (!_scope.Exists() && IsCalled(part, "_Sight", "Scope", "Reddot")) _scope = part;
            else if (!slide.Exists() && IsCalled(part, "Slide", "Bolt", "Charge")) slide = part;
            else if (IsCalled(part, "Bipod")) _bipod = part;
        }

        (cylinder, ejector, rounds) = (Ending(root, "_Cylinder"), Ending(root, "_Ejector"), Ending(root, "_Rounds"));
        (loader, loaderRounds) = (Ending(root, "_Loader"), Ending(root, "_LoaderRounds"));
        loader.Live()?.Object.SetActive(false);
        barrels = Ending(root, "_Barrels");

        var size = LocalBounds(root);
        frontZ = size.Max.Z;
        var bore = Socket("Muzzle")?.Y ?? (slide.Exists() ? LocalBounds(slide, root).Center.Y - 0.012f : size.Center.Y + 0.24f * size.Extents.Y);
        var half = Math.Clamp(frontZ * 0.5f, 0.18f, 0.42f);
        muzzle = Point("Muzzle", new Vector3(_fit.bore.X, bore + _fit.bore.Y, frontZ + BeforeBarrel));
        gripR = Point("GripR", Socket("GripR") ?? new Vector3(0f, -0.04f, -0.01f));
        gripL = Point("GripL", Socket("GripL") ?? (twoHanded ? new Vector3(0f, bore - 0.05f, half) : new Vector3(-0.025f, -0.06f, 0f)));
        eject = Point("Eject", Socket("Eject") ?? new Vector3(0.02f, size.Center.Y, 0.05f));
        _ownGrip = root.Find("Foregrip").Exists();

        _railPoint = _sockets?.rail ?? new Vector3(0f, size.Max.Y - 0.004f, Math.Clamp(frontZ * 0.18f, 0.03f, 0.15f));
        _underPoint = _sockets?.under ?? (twoHanded ? new Vector3(0f, bore - 0.03f, half) : new Vector3(0f, bore - 0.028f, Math.Max(frontZ - 0.06f, 0.02f)));
        _bareMuzzle = muzzle.LocalPosition;
        _bareGripL = gripL.LocalPosition;
        _bareMagazine = magRest = magazine.Live()?.LocalPosition ?? Vector3.Zero;
        (slideRest, cylinderRest, ejectorRest) = (RestOf(slide), RestOf(cylinder), RestOf(ejector));
        _weapon = data.Live()?.Name ?? "";
        FindPainted();
        FindSights(data, size.Max.Y);
        SetUp(root.Object);
        var found = new List<Renderer>();
        root.Object.GetInChildren(found, includeInactive: true);
        renderers = [.. found];
    }

    public readonly Transform root;

    /// <summary>Where bullets and flashes come out; moves with a suppressor.</summary>
    public readonly Transform muzzle;

    public readonly Transform gripR;

    /// <summary>Where the left hand holds; moves with what is mounted under the barrel.</summary>
    public readonly Transform gripL;

    /// <summary>Where empty cases fly from, to the right.</summary>
    public readonly Transform eject;

    public readonly Transform? magazine, slide;

    /// <summary>Of revolvers: the drum with its ejector and its rounds, and what brings the next rounds, which is hidden until then.</summary>
    public readonly Transform? cylinder, ejector, rounds, loader, loaderRounds;

    /// <summary>They turn, all together.</summary>
    public readonly Transform? barrels;

    /// <summary>Where the moving parts are when nobody works them.</summary>
    public readonly Vector3 slideRest, cylinderRest, ejectorRest;

    /// <summary>Place of the magazine when nobody reloads.</summary>
    public Vector3 magRest;

    /// <summary>The magazine lies on the gun instead of hanging below it.</summary>
    public bool MagazineOnTop => magRest.Y > muzzle.LocalPosition.Y;

    /// <summary>How far the model reaches forward.</summary>
    public readonly float frontZ;

    public readonly Renderer[] renderers;

    public bool TwoHanded { get; }

    /// <param name="art">Usually <c>ArtRegistry.I.Weapon(data)</c>.</param>
    public static GunArt Build(Template art, Transform? parent, int layer, bool castShadows, bool twoHanded, WeaponData? data)
    {
        var made = art.Spawn(parent: parent);
        made.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        return new GunArt(made.Transform, art.Name, layer, castShadows, twoHanded, data);
    }

    /// <summary>The box around every mesh below, seen from a transform.</summary>
    /// <param name="space">The root itself when left out.</param>
    public static Bounds LocalBounds(Transform root, Transform? space = null)
    {
        var meshes = new List<MeshRenderer>();
        root.Object.GetInChildren(meshes, includeInactive: true);
        var box = Bounds.Empty;
        var into = (space ?? root).WorldToLocal;
        foreach (var mesh in meshes)
        {
            var own = mesh.LocalBounds.Moved(mesh.Transform.LocalToWorld * into);
            box = box.With(own.Min).With(own.Max);
        }

        return meshes.Count == 0 ? new Bounds() : box;
    }

    /// <summary>Guns that have several number them.</summary>
    private static bool IsMagazine(string name) =>
        name.EndsWith("_Mag", StringComparison.Ordinal) || (char.IsAsciiDigit(name[^1]) && name.AsSpan().TrimEnd("0123456789").EndsWith("_Mag_"));

    private static bool IsCalled(Transform part, params ReadOnlySpan<string> words)
    {
        foreach (var word in words)
            if (part.Object.Name.Contains(word, StringComparison.Ordinal)) return true;
        return false;
    }

    private static Transform? Ending(Transform at, string end)
    {
        if (at.Object.Name.EndsWith(end, StringComparison.Ordinal)) return at;
        foreach (var child in at.Children)
            if (Ending(child, end) is { } found) return found;
        return null;
    }

    private static Vector3 RestOf(Transform? part) => part.Live()?.LocalPosition ?? Vector3.Zero;

    /// <summary>A place that the model names.</summary>
    private Vector3? Socket(string name) => root.Find($"Socket_{name}") is { } socket ? socket.LocalPosition : null;

    private Transform Point(string name, Vector3 at)
    {
        var made = new SceneObject(name, root).Transform;
        made.SetLocalPose(at, Quaternion.Identity);
        return made;
    }

    /// <summary>Every part gets the layer and the shadow of the whole gun.</summary>
    private void SetUp(SceneObject part)
    {
        part.SetLayer(_layer);
        var meshes = new List<MeshRenderer>();
        part.GetInChildren(meshes, includeInactive: true);
        foreach (var mesh in meshes) mesh.Shadows = _castShadows ? ShadowMode.On : ShadowMode.Off;
    }
}
