namespace Quellor;

/// <summary>
/// The flash at the muzzle of the gun in the view: a star that faces the player, up to three tongues of fire along the barrel and two to its
/// sides, each shot another one; and the light that it throws on the gun and on the world.
/// </summary>
public sealed class MuzzleFlash
{
    private const int Tongues = 3, Vents = 2;

    private const float WorldReach = 7f;

    private static readonly Color Fire = new(1f, 0.72f, 0.38f);

    /// <summary>The four pictures of a sheet, each on a square of its own: upright before the eye, or lying along +z.</summary>
    private static readonly Mesh[] Stars = Tiles(static (x, y) => new Vector3(x - 0.5f, y - 0.5f, 0f)), Sides = Tiles(static (x, y) => new Vector3(x - 0.5f, 0f, y));

    private static readonly Material StarFire = Burning("Muzzle star", FxTextures.MuzzleStar), SideFire = Burning("Muzzle tongue", FxTextures.MuzzleSide);

    private readonly Transform _view;
    private readonly SceneObject _root;
    private readonly MeshRenderer _star;
    private readonly MeshRenderer[] _tongues, _vents;
    private readonly Light _world, _near;
    private int _nearFrames;
    private float _nearPeak;

    public MuzzleFlash(Transform view)
    {
        _view = view;
        _root = new SceneObject("Flash", view);
        _star = Quad("FlashCore", StarFire);
        _tongues = [.. Enumerable.Range(0, Tongues).Select(_ => Quad("FlashTongue", SideFire))];
        _vents = [.. Enumerable.Range(0, Vents).Select(_ => Quad("FlashVent", SideFire))];
        _root.SetLayer(GameLayers.ViewModel);
        _root.SetActive(false);
        _world = Lamp("FlashLight", view, WorldReach, ~(1 << GameLayers.ViewModel));
        _near = Lamp("FlashLightVM", view, FeelV4Punch.VmLightRange, 1 << GameLayers.ViewModel);
    }

    /// <param name="size">Factor on the usual size of this gun's flash.</param>
    /// <param name="vented">The muzzle device blows to both sides.</param>
    internal void Show(Transform muzzle, in Fx.MuzzleLook look, float size, float bright, bool vented)
    {
        var dice = Dice.Effects;
        _root.SetActive(true);
        _root.Transform.SetParent(muzzle, keepWorld: false);
        _root.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);

        var star = size * look.Star * dice.Range(0.85f, 1.25f) * 1.3f;
        Place(_star, Stars, new Vector3(0f, 0f, 0.12f * star), Look.Euler(0f, 0f, dice.Range(0f, 360f)), new Vector3(star, star, 1f), bright);
        var roll = dice.Range(0f, 360f);
        var shown = Math.Min(Tongues, dice.Range(look.Least, look.Most + 1));
        for (var i = 0; i < Tongues; i++)
        {
            _tongues[i].Object.SetActive(i < shown);
            if (i >= shown) continue;
            var length = size * look.Tongue * dice.Range(0.7f, 1.2f) * 1.15f;
            var turn = Look.Euler(0f, 0f, roll + 180f / shown * i + dice.Range(-12f, 12f)) * Look.Euler(0f, look.Spread * dice.Range(-1f, 1f) * 40f);
            Place(_tongues[i], Sides, Vector3.Zero, turn, new Vector3(size * look.Width * dice.Range(0.9f, 1.35f) * 1.2f, 1f, length), bright);
        }

        vented |= dice.Chance(look.Vent);
        for (var i = 0; i < Vents; i++)
        {
            _vents[i].Object.SetActive(vented);
            if (!vented) continue;
            var length = size * look.Tongue * dice.Range(0.3f, 0.45f);
            Place(_vents[i], Sides, new Vector3(0f, 0f, -0.012f), Look.Euler(0f, i == 0 ? 78f : -78f) * Look.Euler(0f, 0f, 90f), new Vector3(size * look.Width * dice.Range(0.45f, 0.65f), 1f, length), bright);
        }

        _world.Transform.Position = muzzle.Position + muzzle.Forward * 0.3f;
    }

    /// <summary>It doesn't stay on the muzzle: the left gun of a pair goes when another pair comes.</summary>
    public void Hide()
    {
        if (!_root.Exists()) return;
        _root.SetActive(false);
        _root.Transform.SetParent(_view, keepWorld: false);
    }

    /// <summary>Lights the gun and the hands for two frames.</summary>
    public void LightGun(float peak) => (_nearFrames, _nearPeak) = (FeelV4Punch.VmLightFrames, peak);

    /// <summary>Each frame.</summary>
    /// <param name="world">Strength of the light on everything but the gun.</param>
    public void Glow(Transform muzzle, float world)
    {
        Shine(_world, world * 2f);
        Shine(_near, _nearFrames <= 0 ? 0f : _nearPeak * (_nearFrames == FeelV4Punch.VmLightFrames ? 1f : FeelV4Punch.VmLightSecondFrame));
        if (_nearFrames-- > 0) _near.Transform.Position = muzzle.Position + muzzle.Forward * 0.03f;
    }

    private static void Shine(Light lamp, float strength)
    {
        var on = strength > 0.001f;
        if (lamp.Enabled != on) lamp.Enabled = on;
        lamp.Intensity = strength;
    }

    private static void Place(MeshRenderer quad, Mesh[] pictures, Vector3 at, Quaternion turn, Vector3 size, float bright)
    {
        quad.Mesh = pictures[Dice.Effects.Range(0, 4)];
        quad.Override = new MaterialOverride(Color: quad.Material!.Color.Times(bright));
        quad.Transform.SetLocalPose(at, turn);
        quad.Transform.LocalScale = size;
    }

    private MeshRenderer Quad(string name, Material material)
    {
        var quad = new SceneObject(name, _root.Transform).Add<MeshRenderer>();
        (quad.Material, quad.Shadows) = (material, ShadowMode.Off);
        return quad;
    }

    private static Material Burning(string name, Texture picture) =>
        WarmUp.Add(new Material(name) { Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Texture = picture, Color = new Color(2.4f, 2f, 1.55f) });

    private static Mesh[] Tiles(Func<float, float, Vector3> at)
    {
        var made = new Mesh[4];
        for (var tile = 0; tile < 4; tile++)
        {
            var corner = new Vector2(tile % 2, tile / 2) * 0.5f;
            ReadOnlySpan<Vector2> corners = [Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.UnitY];
            var (positions, coordinates) = (new Vector3[4], new Vector2[4]);
            for (var i = 0; i < 4; i++) (positions[i], coordinates[i]) = (at(corners[i].X, corners[i].Y), corner + corners[i] * 0.5f);
            made[tile] = new Mesh
            {
                Name = "Flash", Positions = positions, Coordinates = coordinates, Normals = [.. positions.Select(_ => -Vector3.UnitZ)], Colors = [.. positions.Select(_ => Color.White.ToBytes())],
                Indices = [0, 3, 2, 0, 2, 1], Parts = [new SubMesh(0, 6)],
            }.Changed();
        }

        return made;
    }

    private static Light Lamp(string name, Transform view, float range, int mask)
    {
        var lamp = new SceneObject(name, view).Add<Light>();
        (lamp.Range, lamp.Mask, lamp.Color, lamp.Enabled) = (range, mask, Fire, false);
        return lamp;
    }
}
