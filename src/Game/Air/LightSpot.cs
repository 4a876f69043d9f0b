namespace Quellor;

/// <summary>A light as the eye sees it: always turned to the viewer, and from afar never too small to be seen. Its owner shows it every frame.</summary>
public sealed class LightSpot
{
    private static Material? _look;

    private readonly MeshRenderer _quad;

    public LightSpot(Transform carrier, string name)
    {
        _look ??= WarmUp.Add(new Material("LightSpot") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = FxTextures.Glow });
        _quad = Primitives.Make(name, Primitives.Quad, _look, carrier).Get<MeshRenderer>()!;
        (_quad.Shadows, _quad.Enabled) = (ShadowMode.Off, false);
    }

    /// <param name="size">Metres.</param>
    /// <param name="perMetre">The least size for each metre from the viewer.</param>
    /// <param name="colour">Parts above 1 bloom.</param>
    /// <param name="before">Metres by which it stands out towards the viewer, so that its lamp doesn't cover it.</param>
    public void Show(Vector3 at, float size, float perMetre, Color colour, float before = 0.15f)
    {
        if (!_quad.Exists()) return;
        _quad.Enabled = Camera.Main is not null && colour.R + colour.G + colour.B > 0.01f;
        if (!_quad.Enabled) return;
        var eyes = Camera.Main!.Transform;
        var way = eyes.Position - at;
        var distance = Math.Max(way.Length(), 0.01f);
        _quad.Transform.SetPose(at + way / distance * Math.Min(before, distance * 0.5f), Look.Along(-way, eyes.Up));
        size = Math.Max(size, distance * perMetre);
        var carried = _quad.Transform.Parent?.Scale.Y ?? 1f;
        _quad.Transform.LocalScale = new Vector3(size / Math.Max(carried, 0.01f));
        _quad.Override = new MaterialOverride(Color: colour);
    }

    public void Hide()
    {
        if (_quad.Exists()) _quad.Enabled = false;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _look = null;
}
