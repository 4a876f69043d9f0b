/*
 * Keeps one see-through model for reuse. Show builds it when there is none or the kind has
 * changed, then moves, scales and tints it. Hide only switches it off, so the next Show of the
 * same kind needs no rebuild.
 */
namespace Quellor;

/// <summary>A see-through sentry: where one would stand, or which one would make room.</summary>
internal sealed class SentryGhost(string name)
{
    private readonly Material _look = new(name) { Shading = Shading.Unlit, Blend = Blend.Alpha, Queue = 12 };
    private SceneObject? _model;
    private (bool Grenade, bool Armored) _kind;

    public void Show(bool grenade, bool armored, Vector3 at, float yaw, Color tint, float scale = 1f)
    {
        if (!_model.Exists() || _kind != (grenade, armored)) Build(grenade, armored);
        _model!.SetActive(true);
        _model.Transform.SetPose(at, Look.Yaw(yaw));
        _model.Transform.LocalScale = new Vector3(scale);
        _look.Color = tint;
    }

    public void Hide()
    {
        if (_model.Exists() && _model.ActiveSelf) _model.SetActive(false);
    }

    public void Destroy()
    {
        if (_model.Exists()) _model.Destroy();
        _model = null;
    }

    private void Build(bool grenade, bool armored)
    {
        Destroy();
        _kind = (grenade, armored);
        _model = Templates.Find(SentryView.ModelOf(grenade))?.Spawn() ?? new SceneObject(_look.Name);
        // The plates go on before the renderers are gathered, so that they too get the shared
        // look, whose one colour tints the whole ghost.
        if (armored && _model.Transform.Find("Yaw") is { } yaw && yaw.Find("Pitch") is { } pitch) SentryView.Wear(yaw, pitch, grenade);
        var parts = new List<MeshRenderer>();
        _model.GetInChildren(parts);
        foreach (var part in parts) (part.Materials, part.Shadows) = ([_look], ShadowMode.Off);
    }
}
