namespace Quellor;

/// <summary>A glare that tells from anywhere what a boss is about to do: from some metres on it seems equally large however far away he is.</summary>
public sealed class BossSign
{
    private const float PerMetre = 0.1f, FullFrom = 15f, LeastShare = 0.25f;

    /// <summary>Before a bright sky only a rich colour is seen.</summary>
    public static readonly Color Orange = new(1f, 0.2f, 0.02f);

    private static Material? _look;

    private readonly MeshRenderer _glare;
    private readonly Color _color;

    public BossSign(Transform carrier, Color color)
    {
        _color = color;
        _glare = Primitives.Make("Sign", Primitives.Quad, _look ??= WarmUp.Add(new Material("BossSign") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.Glow }), carrier).Get<MeshRenderer>()!;
        (_glare.Shadows, _glare.Enabled, _glare.Object.Layer) = (ShadowMode.Off, false, GameLayers.Glare);
    }

    /// <param name="strength">0 hides it, 1 is its full size.</param>
    public void Show(Vector3 at, float strength)
    {
        if (!_glare.Exists()) return;
        _glare.Enabled = strength > 0.01f && Camera.Main.Exists();
        if (!_glare.Enabled) return;
        var away = at - Camera.Main!.Transform.Position;
        var distance = Math.Max(away.Length(), 0.1f);
        _glare.Transform.SetPose(at - away / distance * 0.15f, Look.Along(away, Vector3.UnitY));
        _glare.Transform.LocalScale = new Vector3(distance * PerMetre * Math.Clamp(distance / FullFrom, LeastShare, 1f) * strength * (0.85f + 0.15f * MathF.Sin(22f * Clock.Time)) / Math.Max(_glare.Transform.Parent!.Scale.Y, 0.01f));
        _glare.Override = new MaterialOverride(Color: new Color(1.5f * _color.R, 1.5f * _color.G, 1.5f * _color.B));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _look = null;
}
