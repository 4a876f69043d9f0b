/*
 * Builds the models of gun attachments and registers each as a template with named points on it.
 * Register pairs a kind with a shape method and its points; Define wraps them in a recipe that
 * makes the mesh at the first use and shares it afterwards. Sets then looks the templates up by
 * the same names and skips kinds that have none, so it has to be read after Register. The shape
 * methods only add geometry to a MeshBuilder: x is to the side, y up, z along the barrel.
 */
namespace Quellor.Content;

/// <summary>
/// What can be put on a gun. Optics stand on their origin, muzzle devices begin at it, the rest hangs from it.
/// "Glass" is what one looks through, "Front" where a shot comes out, "Hold" where the left hand goes.
/// </summary>
internal static class AttachmentModels
{
    private static readonly Color Dark = Color.Hex("#2e3032"), Worn = Color.Hex("#55595c"), Rubber = Color.Hex("#1d1e1f");

    /// <summary>Sidearms carry everything a size smaller.</summary>
    public static GunsmithArt.ModelSet[] Sets =>
        [.. Attachments.All.Where(kind => Templates.Find(NameOf(kind)) is not null).Select(kind => new GunsmithArt.ModelSet(kind, Templates.Find(NameOf(kind)), sidearmScale: 0.8f))];

    /// <summary>
    /// Define and Sets both go through this name, RedDot giving Att_RedDot, so a template is found
    /// only while the two agree.
    /// </summary>
    private static string NameOf(Attachment kind) => $"Att_{kind}";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // The points are copied by hand from the shapes: here the height and depth of the window
        // that RedDot gives to Frame. Move one and the other must follow.
        Define(Attachment.RedDot, RedDot, ("Glass", new Vector3(0f, 0.030f, 0.012f)));
        Define(Attachment.Holo, Holo, ("Glass", new Vector3(0f, 0.034f, 0.018f)));
        Define(Attachment.Scope, () => Telescope(0.150f, 0.0165f), ("Glass", new Vector3(0f, 0.036f, -0.070f)));
        // The height is Telescope's axis, 0.0235 + 0.0185 = 0.042, and the glass lies 5 mm inside
        // the back end at -0.145.
        Define(Attachment.LongScope, () => Telescope(0.290f, 0.0235f), ("Glass", new Vector3(0f, 0.042f, -0.140f)));
        Define(Attachment.Suppressor, Suppressor, ("Front", new Vector3(0f, 0f, 0.165f)));
        Define(Attachment.Compensator, Compensator, ("Front", new Vector3(0f, 0f, 0.052f)));
        Define(Attachment.Foregrip, Foregrip, ("Hold", new Vector3(0f, -0.045f, 0f)));
        Define(Attachment.Laser, Laser, ("Front", new Vector3(0f, -0.014f, 0.034f)));
        Define(Attachment.Launcher, Launcher, ("Front", new Vector3(0f, -0.042f, 0.125f)), ("Hold", new Vector3(0f, -0.072f, 0.01f)));
        // The hand's point is 6 mm below the fore-end, whose underside is at -0.034 - 0.018 =
        // -0.052, and level with its middle along the barrel.
        Define(Attachment.Shotgun, Shotgun, ("Front", new Vector3(0f, -0.030f, 0.150f)), ("Hold", new Vector3(0f, -0.058f, 0.04f)));
    }

    private static void Define(Attachment kind, Func<MeshBuilder> shape, params (string Name, Vector3 At)[] points)
    {
        // One for each kind, as each call of Define has its own, shared by all things made from
        // that template.
        Mesh? mesh = null;
        Templates.Define(NameOf(kind), made =>
        {
            if (!mesh.Exists()) mesh = shape().Occlude(0.04f, 0.5f).Build(kind.ToString());
            var renderer = made.Add<MeshRenderer>();
            (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal);
            // Points become empty children of the model, to be found by name. This has to come
            // before the reticle, which hangs on "Glass"; a sight without that point would fail
            // there.
            foreach (var (name, at) in points) new SceneObject(name, made.Transform).Transform.LocalPosition = at;
            if (kind is Attachment.RedDot or Attachment.Holo) Reticles.AddTo(made.Transform.Find("Glass")!, kind == Attachment.Holo);
        });
    }

    /// <summary>
    /// Every shape begins with this paint, and it holds for all that follows until the next
    /// Painted.
    /// </summary>
    private static MeshBuilder Start() => new MeshBuilder().Painted(Dark, Worn);

    /// <summary>The clamp that holds a thing to a rail.</summary>
    private static MeshBuilder Foot(float length, float width = 0.026f) =>
        Start().BevelBox(new Vector3(0f, 0.004f, 0f), new Vector3(width, 0.010f, length), 0.002f)
            .Cylinder(new Vector3(width * 0.5f, 0.003f, 0f), new Vector3(width * 0.5f + 0.008f, 0.003f, 0f), 0.0055f, 10);

    /// <summary>
    /// The small rubber block sits on the right upright of the frame, at x 0.0165, which is (0.030
    /// + 0.003) / 2.
    /// </summary>
    private static MeshBuilder RedDot()
    {
        var made = Foot(0.042f);
        made.Cylinder(new Vector3(0f, 0.011f, -0.004f), new Vector3(0f, 0.016f, -0.004f), 0.010f, 12);
        Frame(made, 0.030f, 0.027f, 0.030f, 0.012f, 0.0030f);
        return made.Painted(Rubber).BevelBox(new Vector3(0.0165f, 0.022f, 0.004f), new Vector3(0.006f, 0.008f, 0.012f), 0.002f);
    }

    private static MeshBuilder Holo()
    {
        var made = Foot(0.056f, 0.030f);
        made.Skin([
            new(new Vector3(0f, 0.011f, -0.026f), new Vector3(0.0125f, 0f, 0f), new Vector3(0f, 0.0050f, 0f), 0.6f), new(new Vector3(0f, 0.012f, -0.020f), new Vector3(0.0150f, 0f, 0f), new Vector3(0f, 0.0058f, 0f), 0.7f),
            new(new Vector3(0f, 0.013f, 0.034f), new Vector3(0.0165f, 0f, 0f), new Vector3(0f, 0.0066f, 0f), 0.7f), new(new Vector3(0f, 0.012f, 0.038f), new Vector3(0.0145f, 0f, 0f), new Vector3(0f, 0.0050f, 0f), 0.6f)], 16);
        Frame(made, 0.042f, 0.031f, 0.034f, 0.018f, 0.0036f, 0.024f);
        made.Painted(Rubber);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) made.Cylinder(new Vector3(side * 0.012f, 0.013f, -0.006f), new Vector3(side * 0.0175f, 0.013f, -0.006f), 0.0034f, 14);
        return made;
    }

    /// <summary>An upright window frame.</summary>
    private static void Frame(MeshBuilder onto, float width, float height, float middle, float z, float thick, float depth = 0.014f)
    {
        // Each pass adds an upright and a bar: left and bottom, then right and top. The centres
        // lie half a thickness outside the opening, so width and height are the clear window.
        // Uprights run past the corners and bars end in the middle of them, so no corner is left
        // open.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            onto.BevelBox(new Vector3(side * (width + thick) * 0.5f, middle, z), new Vector3(thick, height + thick * 2f, depth), thick * 0.35f);
            onto.BevelBox(new Vector3(0f, middle + side * (height + thick) * 0.5f, z), new Vector3(width + thick, thick, depth), thick * 0.35f);
        }
    }

    private static MeshBuilder Telescope(float length, float radius)
    {
        // Keeps the underside of the front bell 0.0185 above the origin whatever its radius, so a
        // bigger scope sits higher instead of sinking into the rail.
        var y = radius + 0.0185f;
        float back = -length * 0.5f, front = length * 0.5f;
        var made = Foot(length * 0.45f);
        foreach (var at in (ReadOnlySpan<float>)[-length * 0.17f, length * 0.15f])
            made.BevelBox(new Vector3(0f, y * 0.5f, at), new Vector3(0.020f, y, 0.014f), 0.002f).Cylinder(new Vector3(0f, y, at - 0.007f), new Vector3(0f, y, at + 0.007f), 0.0170f, 16);
        // Places along the tube are parts of the length, but the thin middle is always 0.0142 in
        // radius. For a length of 0.150 it runs from -0.033 to 0.021; the radius given shapes only
        // the two ends.
        made.Loft([(new(0f, y, back), radius * 0.95f), (new(0f, y, back + length * 0.2f), radius * 0.95f), (new(0f, y, back + length * 0.28f), 0.0142f), (new(0f, y, front - length * 0.36f), 0.0142f), (new(0f, y, front - length * 0.2f), radius), (new(0f, y, front), radius)], 20);
        // The knobs above and on the right start inside the tube, 0.012 from its axis, so no gap
        // shows.
        made.Cylinder(new Vector3(0f, y + 0.012f, 0f), new Vector3(0f, y + 0.027f, 0f), 0.0095f, 14).Cylinder(new Vector3(0.012f, y, 0f), new Vector3(0.026f, y, 0f), 0.0090f, 14);
        // The lenses reach 0.6 mm past the ends of the tube, because faces in one plane would
        // flicker. They are narrower than the tube, which leaves a rim.
        made.Painted(Color.Hex("#20364a")).Cylinder(new Vector3(0f, y, front - 0.0004f), new Vector3(0f, y, front + 0.0006f), radius * 0.86f, 18);
        return made.Cylinder(new Vector3(0f, y, back - 0.0006f), new Vector3(0f, y, back + 0.0004f), radius * 0.80f, 18);
    }

    private static MeshBuilder Suppressor()
    {
        // Begins 14 mm behind the origin, so that the sleeve closes over the muzzle. The last
        // piece narrows from 0.0185 to 0.0160 as a chamfer.
        var made = Start().Cylinder(new Vector3(0f, 0f, -0.014f), new Vector3(0f, 0f, 0.010f), 0.0145f, 18).Cylinder(new Vector3(0f, 0f, 0.008f), new Vector3(0f, 0f, 0.162f), 0.0185f, 20)
            .Cylinder(new Vector3(0f, 0f, 0.162f), new Vector3(0f, 0f, 0.165f), 0.0185f, 20, 0.0160f);
        made.Painted(Dark.Times(0.7f));
        // Four raised rings, 2.5 mm wide, 6 mm apart and half a millimetre proud of the tube.
        for (var i = 0; i < 4; i++) made.Cylinder(new Vector3(0f, 0f, 0.020f + i * 0.006f), new Vector3(0f, 0f, 0.0225f + i * 0.006f), 0.0190f, 20);
        return made.Painted(Color.Hex("#08090a")).Cylinder(new Vector3(0f, 0f, 0.165f), new Vector3(0f, 0f, 0.1656f), 0.0060f, 12);
    }

    private static MeshBuilder Compensator()
    {
        var made = Start().Cylinder(new Vector3(0f, 0f, -0.012f), new Vector3(0f, 0f, 0.050f), 0.0150f, 8).Painted(Color.Hex("#08090a"));
        // Nothing is cut out: the ports are dark boxes, 6 mm long with 6 mm between them. The
        // second box goes through the whole width and so makes the port on either side.
        for (var i = 0; i < 3; i++)
        {
            made.Box(new Vector3(0f, 0.0125f, 0.012f + i * 0.012f), new Vector3(0.012f, 0.004f, 0.006f));
            made.Box(new Vector3(0f, 0f, 0.012f + i * 0.012f), new Vector3(0.0286f, 0.007f, 0.006f));
        }

        return made.Cylinder(new Vector3(0f, 0f, 0.050f), new Vector3(0f, 0f, 0.0506f), 0.0070f, 12);
    }

    private static MeshBuilder Foregrip()
    {
        var made = Start().BevelBox(new Vector3(0f, -0.005f, 0f), new Vector3(0.028f, 0.012f, 0.050f), 0.002f)
            .Loft([(new(0f, -0.010f, 0f), 0.0165f), (new(0f, -0.030f, 0f), 0.0140f), (new(0f, -0.070f, -0.002f), 0.0155f), (new(0f, -0.086f, -0.003f), 0.0150f)], 14);
        made.Painted(Rubber);
        // Ribs from -0.034 down to -0.073. Their radius of 0.0163 is more than that of the grip
        // anywhere along them, or they would vanish into it.
        for (var i = 0; i < 5; i++) made.Cylinder(new Vector3(0f, -0.034f - i * 0.009f, -0.001f), new Vector3(0f, -0.037f - i * 0.009f, -0.001f), 0.0163f, 14);
        return made;
    }

    /// <summary>
    /// Both tubes start 1 mm inside the front of the body, which ends at 0.031. Only the left one
    /// gets a red lens.
    /// </summary>
    private static MeshBuilder Laser() =>
        Start().BevelBox(new Vector3(0f, -0.004f, 0f), new Vector3(0.026f, 0.010f, 0.040f), 0.002f).BevelBox(new Vector3(0f, -0.016f, 0f), new Vector3(0.030f, 0.020f, 0.062f), 0.004f)
            .Cylinder(new Vector3(-0.006f, -0.014f, 0.030f), new Vector3(-0.006f, -0.014f, 0.035f), 0.0055f, 12).Cylinder(new Vector3(0.007f, -0.014f, 0.030f), new Vector3(0.007f, -0.014f, 0.034f), 0.0065f, 12)
            .Painted(Color.Hex("#d2352c")).Cylinder(new Vector3(-0.006f, -0.014f, 0.035f), new Vector3(-0.006f, -0.014f, 0.0356f), 0.0030f, 8);

    private static MeshBuilder Launcher()
    {
        // The barrel's top, at -0.042 + 0.025 = -0.017, reaches 3 mm into the mounting plate, and
        // the breech overlaps its back end by 5 mm, so the parts hold together.
        var made = Start().BevelBox(new Vector3(0f, -0.010f, 0.00f), new Vector3(0.028f, 0.020f, 0.190f), 0.003f)
            .Cylinder(new Vector3(0f, -0.042f, -0.060f), new Vector3(0f, -0.042f, 0.125f), 0.0250f, 20).BevelBox(new Vector3(0f, -0.036f, -0.085f), new Vector3(0.044f, 0.046f, 0.060f), 0.006f);
        made.Painted(Rubber);
        for (var i = 0; i < 7; i++) made.Cylinder(new Vector3(0f, -0.042f, -0.030f + i * 0.014f), new Vector3(0f, -0.042f, -0.022f + i * 0.014f), 0.0268f, 20);
        return made.Painted(Color.Hex("#08090a")).Cylinder(new Vector3(0f, -0.042f, 0.125f), new Vector3(0f, -0.042f, 0.1256f), 0.0205f, 18);
    }

    private static MeshBuilder Shotgun()
    {
        // The barrel starts 10 mm inside the receiver, which ends at -0.030.
        var made = Start().BevelBox(new Vector3(0f, -0.008f, 0f), new Vector3(0.026f, 0.016f, 0.170f), 0.003f).BevelBox(new Vector3(0f, -0.030f, -0.070f), new Vector3(0.036f, 0.042f, 0.080f), 0.005f)
            .Cylinder(new Vector3(0f, -0.030f, -0.040f), new Vector3(0f, -0.030f, 0.150f), 0.0135f, 16);
        made.Painted(Rubber, Worn).BevelBox(new Vector3(0f, -0.034f, 0.040f), new Vector3(0.042f, 0.036f, 0.085f), 0.008f);
        return made.Painted(Color.Hex("#08090a")).Cylinder(new Vector3(0f, -0.030f, 0.150f), new Vector3(0f, -0.030f, 0.1506f), 0.0100f, 14);
    }
}
