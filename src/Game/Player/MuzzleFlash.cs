namespace Quellor;

/// <summary>The flame at the muzzle of the gun in the view, and the light that it throws on the gun and on the world.</summary>
public sealed class MuzzleFlash
{
    private static readonly Color Fire = new(1f, 0.72f, 0.38f);

    private readonly SceneObject _flame;
    private readonly Light _world;
    private readonly Light _near;

    private MuzzleFlash(SceneObject flame, Light world, Light near) => (_flame, _world, _near) = (flame, world, near);

    /// <summary>Null when the content has no flame.</summary>
    public static MuzzleFlash? Create(Transform view)
    {
        if (Templates.Find("MuzzleFlame") is not { } template) return null;
        var flame = template.Spawn(parent: view);
        flame.SetLayer(GameLayers.ViewModel);
        flame.SetActive(false);
        return new MuzzleFlash(flame, Lamp(view, 7f, ~(1 << GameLayers.ViewModel)), Lamp(view, 0.9f, 1 << GameLayers.ViewModel));
    }

    public void Show(Transform muzzle, float size)
    {
        _flame.SetActive(true);
        _flame.Transform.SetParent(muzzle, keepWorld: false);
        _flame.Transform.SetLocalPose(Vector3.Zero, Look.Euler(0f, 0f, Dice.Effects.Range(0f, 360f)));
        _flame.Transform.LocalScale = new Vector3(size, size, size * Dice.Effects.Range(0.8f, 1.25f));
        _world.Transform.Position = muzzle.Position + muzzle.Forward * 0.3f;
        _near.Transform.Position = muzzle.Position + muzzle.Forward * 0.03f;
    }

    public void Hide()
    {
        if (_flame.Exists()) _flame.SetActive(false);
    }

    public void Glow(float strength)
    {
        var on = strength > 0.001f;
        if (_world.Enabled != on) _world.Enabled = _near.Enabled = on;
        (_world.Intensity, _near.Intensity) = (strength * 2.2f, strength * 0.5f);
    }

    private static Light Lamp(Transform view, float range, int mask)
    {
        var lamp = new SceneObject("Flash light", view).Add<Light>();
        (lamp.Range, lamp.Mask, lamp.Color, lamp.Enabled) = (range, mask, Fire, false);
        return lamp;
    }
}
