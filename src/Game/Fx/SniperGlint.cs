namespace Quellor;

/// <summary>
/// The scope of a marksman flashes at whoever he aims at, before he fires. It grows with the distance, so that a careful player finds him
/// from anywhere; who isn't looked at sees nothing.
/// </summary>
[Order(late: 420)]
public sealed class SniperGlint : Component
{
    /// <summary>How directly the scope must point at the viewer to flash: the cosine of about 70 degrees.</summary>
    private const float LeastFacing = 0.35f;

    /// <summary>Metres of the flash for each metre from the viewer, and its limits.</summary>
    private const float PerMetre = 0.016f, Least = 0.14f, Most = 1.1f;

    /// <summary>Its rays reach this much further.</summary>
    private const float Rays = 2f;

    private MeshRenderer? _flash;
    private EnemyAI? _ai;
    private bool _bound;
    private float _phase;

    /// <param name="ai">Whose aim it follows; null hides it.</param>
    public void Bind(EnemyAI? ai)
    {
        (_ai, _bound) = (ai, ai.Exists());
        Hide();
    }

    protected override void OnLateUpdate()
    {
        if (!_bound) return;
        if (_ai.Live() is { IsDead: false, LaserOn: true } aiming && aiming.Body.Live() is { } body) Show(body.MuzzlePosition, aiming.LaserPoint, body.Transform.Forward);
        else Hide();
    }

    /// <param name="forward">Where the body looks, for a point that is too near to say it.</param>
    public void Show(Vector3 muzzle, Vector3 target, Vector3 forward)
    {
        var aim = Vector3.Distance(target, muzzle) > 0.1f ? Vector3.Normalize(target - muzzle) : forward;
        var scope = muzzle - aim * 0.5f + Vector3.UnitY * 0.07f;
        var toEyes = Camera.Main.Live() is { } eyes ? eyes.Transform.Position - scope : Vector3.Zero;
        var distance = toEyes.Length();
        var facing = distance > 0.01f ? Vector3.Dot(aim, toEyes / distance) : 0f;
        if (!_flash.Exists()) _flash = Build();
        _flash.Enabled = facing >= LeastFacing;
        if (!_flash.Enabled) return;
        _phase += Clock.Delta * 7f;
        var size = Math.Clamp(distance * PerMetre, Least, Most) * (0.45f + 0.55f * Maths.InverseLerp(LeastFacing, 1f, facing)) * (0.8f + 0.2f * MathF.Sin(_phase));
        // In front of the scope, not inside it.
        _flash.Transform.SetPose(scope + toEyes / distance * 0.12f, Look.Along(-toEyes, Vector3.UnitY));
        _flash.Transform.LocalScale = new Vector3(size * Rays);
    }

    private void Hide()
    {
        if (_flash.Exists()) _flash.Enabled = false;
    }

    private MeshRenderer Build()
    {
        var quad = Primitives.Make("ScopeGlint", Primitives.Quad, FxMaterials.Glint, Transform).Get<MeshRenderer>()!;
        (quad.Shadows, quad.Object.Layer) = (ShadowMode.Off, GameLayers.Glare);
        return quad;
    }
}
