namespace Quellor;

/// <summary>
/// A gun model at work: in the view, in a soldier's hands, on a rack, on the ground. <see cref="Build"/> spawns the gun's template and finds
/// its named parts; from then on attachments come and go. In the gun's own space +z is the muzzle, +y is up, and its origin lies above the grip.
/// </summary>
public sealed partial class GunArt
{
    private readonly string _name;
    private readonly GunsmithArt.Sockets? _sockets;
    private readonly GunFit.Fix _fit;
    private readonly Vector3 _bareMuzzle, _bareGripL, _bareMagazine;
    private readonly Vector3 _railPoint, _underPoint;
    private readonly int _layer;
    private readonly bool _castShadows, _heavy;

    private GunArt(Transform root, string name, int layer, bool castShadows, bool twoHanded, WeaponData? data)
    {
        this.root = root;
        (_name, _layer, _castShadows, TwoHanded) = (name, layer, castShadows, twoHanded);
        _heavy = data.Live()?.weaponClass is WeaponClass.Marksman or WeaponClass.LMG;
        _fit = GunFit.For(name);
        _sockets = GunsmithArt.I?.SocketsFor(name);
        var size = LocalBounds(root);
        frontZ = size.Max.Z;

        muzzle = PointAt("Muzzle", new Vector3(0f, size.Center.Y, frontZ));
        gripR = PointAt("GripR", new Vector3(0f, -0.075f, -0.015f));
        gripL = PointAt("GripL", twoHanded ? new Vector3(0f, -0.01f, Math.Clamp(frontZ * 0.5f, 0.18f, 0.42f)) : new Vector3(-0.025f, -0.075f, 0f));
        eject = PointAt("Eject", new Vector3(0.02f, size.Center.Y, 0.05f));
        magazine = root.Find("Mag");
        slide = root.Find("Slide") ?? root.Find("Bolt");
        cylinder = root.Find("Cylinder");
        _scope = root.Find("Scope");
        _bipod = root.Find("Bipod");
        _ownGrip = root.Find("Foregrip").Exists();

        _railPoint = _sockets?.rail ?? new Vector3(0f, size.Max.Y - 0.004f, Math.Clamp(frontZ * 0.18f, 0.03f, 0.15f));
        _underPoint = _sockets?.under ?? gripL.LocalPosition;
        _bareMuzzle = muzzle.LocalPosition;
        _bareGripL = gripL.LocalPosition;
        _bareMagazine = magRest = magazine.Live()?.LocalPosition ?? Vector3.Zero;
        slideRest = slide.Live()?.LocalPosition ?? Vector3.Zero;
        FindSights(data);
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

    public readonly Transform? magazine, slide, cylinder;

    public readonly Vector3 slideRest;

    /// <summary>Place of the magazine when nobody reloads.</summary>
    public Vector3 magRest;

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

    /// <summary>A point that the model brings along, or a new one at a likely place.</summary>
    private Transform PointAt(string name, Vector3 likely)
    {
        if (root.Find(name) is { } authored) return authored;
        var made = new SceneObject(name, root).Transform;
        made.SetLocalPose(likely, Quaternion.Identity);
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
