namespace Quellor;

/// <summary>Slow blades are seen one by one, fast ones as a disc that shimmers.</summary>
internal sealed class Rotor
{
    /// <summary>Shares of full speed between which the blades blur.</summary>
    private const float BlursFrom = 0.3f, Blurred = 0.62f;

    /// <summary>Degrees a second at full speed, and of the disc, which would seem to stand still if it were as fast.</summary>
    private const float Blades = 1_900f, Disc = 610f;

    private static Material? _look;

    private readonly Transform _hub;
    private readonly Renderer? _blades;
    private readonly MeshRenderer _disc;

    private Rotor(Transform hub)
    {
        _hub = hub;
        _blades = hub.Object.Get<MeshRenderer>();
        _look ??= WarmUp.Add(new Material("RotorDisc") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.RotorDisc, TwoSided = true });
        var radius = _blades is MeshRenderer { Mesh: { } mesh } ? Math.Max(mesh.Bounds.Extents.X, mesh.Bounds.Extents.Z) : 1f;
        _disc = Primitives.Make("Disc", Primitives.Quad, _look, hub).Get<MeshRenderer>()!;
        _disc.Shadows = ShadowMode.Off;
        _disc.Transform.SetLocalPose(Vector3.UnitY * (-0.012f * radius), Look.Euler(90f, 0f));
        _disc.Transform.LocalScale = new Vector3(radius * 2f);
    }

    public static Rotor? Of(Transform? hub) => hub.Exists() ? new Rotor(hub) : null;

    /// <param name="power">Share of its full speed.</param>
    /// <param name="faster">Factor on that speed.</param>
    public void Turn(float power, float delta, float faster = 1f)
    {
        if (!_hub.Exists()) return;
        var blur = Maths.InverseLerp(BlursFrom, Blurred, power);
        _hub.LocalRotation *= Look.Yaw((blur >= 1f ? Disc : Blades * power) * faster * delta);
        if (_blades.Exists()) _blades.Enabled = blur < 1f;
        _disc.Enabled = blur > 0f;
        _disc.Override = new MaterialOverride(Color: Color.White.WithAlpha(blur));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _look = null;
}
