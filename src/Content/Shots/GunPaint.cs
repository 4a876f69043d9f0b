/*
 * Lays out painted guns in a grid and yields a picture name for each set. Build makes the camera
 * and two shadowless suns once; Play then calls Show for every picture, which clears the last set,
 * builds the new one, and fits spacing and field of view to the largest gun in it. A single gun
 * therefore fills the picture by the same path as a full grid.
 */
namespace Quellor.Content;

/// <summary>Every camouflage and every skin, on guns that stand in rows.</summary>
public sealed class GunPaint : Shot
{
    private const int Columns = 3;

    /// <summary>
    /// Roots of the guns now on show; Show destroys them before it builds the next set.
    /// </summary>
    private readonly List<SceneObject> _shown = [];
    private Camera _eye = null!;

    public override string Name => "gun-paint";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        _eye = new SceneObject("Eye") { Tag = "Main" }.Add<Camera>();
        (_eye.Background, _eye.DrawsSky, _eye.Fog, _eye.Near, _eye.Ambient) = (Color.Hex("#a3a8a8"), false, false, 0.02f, Color.Hex("#777e88"));
        foreach (var (angles, strength) in (ReadOnlySpan<(Vector3, float)>)[(new(42f, 130f, 0f), 2.2f), (new(20f, -60f, 0f), 0.8f)])
        {
            var light = new SceneObject("Light").Add<Light>();
            light.Transform.Angles = angles;
            (light.Kind, light.Intensity, light.Shadows) = (LightKind.Sun, strength, false);
        }
    }

    public override IEnumerable<string> Play()
    {
        foreach (var gun in (string[])["Kestrel", "Pike9", "Bison", "Mauler"])
        {
            // One more than Camos.Count, because look 0 is shown as well as 1 up to Count.
            Show([.. Enumerable.Range(0, Camos.Count + 1).Select(camo => (gun, camo))]);
            yield return gun;
        }

        string[] skins = [.. GunSkinCatalog.Weapons()];
        Show([.. skins.Take(5).Select(static gun => (gun, GunSkinRules.SkinCode))]);
        yield return "skins-1";
        // Whatever follows the first five; with five or fewer in the catalogue this set would be
        // empty.
        Show([.. skins.Skip(5).Select(static gun => (gun, GunSkinRules.SkinCode))]);
        yield return "skins-2";
        Show([("Kestrel", 1)]);
        yield return "close-camo";
        Show([("Harrier", GunSkinRules.SkinCode)]);
        yield return "close-skin";
    }

    private void Show((string Gun, int Look)[] guns)
    {
        foreach (var old in _shown) old.DestroyNow();
        _shown.Clear();
        // Rows are rounded up: 7 guns give (7 + 2) / 3 = 3. Fewer guns than Columns narrow the
        // grid, so one gun gets one column.
        var (rows, columns, widest, highest) = ((guns.Length + Columns - 1) / Columns, Math.Min(Columns, guns.Length), 0f, 0f);
        var made = new List<(GunArt Art, Bounds Size)>();
        foreach (var (name, look) in guns)
        {
            var gun = EnemyLoadout.W(name)!;
            var stand = new SceneObject(name);
            _shown.Add(stand);
            var art = GunArt.Build(ArtRegistry.I!.Weapon(gun)!, stand.Transform, Layers.Default, castShadows: false, gun.weaponClass != WeaponClass.Sidearm, gun);
            // Measured before the gun is turned and placed; length runs along Z and height along
            // Y.
            var size = GunArt.LocalBounds(art.root);
            art.ApplyCamo(look);
            made.Add((art, size));
            (widest, highest) = (Math.Max(widest, size.Size.Z), Math.Max(highest, size.Size.Y));
        }

        var (wide, high) = (widest * 1.08f, highest * 1.25f + widest * 0.06f);
        for (var i = 0; i < made.Count; i++)
        {
            // Seen from the right and a little from above and behind.
            var turn = Look.Euler(-16f, 0f) * Look.Yaw(72f);
            // The turned centre of the bounds is taken off, so that the middle of the gun, not its
            // origin, sits in its cell.
            made[i].Art.root.SetLocalPose(new Vector3((i % columns - (columns - 1) * 0.5f) * wide, ((rows - 1) * 0.5f - i / columns) * high, 0f) - Vector3.Transform(made[i].Size.Center, turn), turn);
        }

        const float away = 6f;
        // Fits the taller of the grid's height and its width divided by the aspect. A need of 3 at
        // distance 6 gives 2 * atan(1.5 / 6), about 28 degrees.
        _eye.FieldOfView = 2f * MathF.Atan(Math.Max(high * rows, wide * columns / _eye.Aspect) * 0.5f / away) * Maths.RadiansToDegrees;
        _eye.Transform.Position = new Vector3(0f, 0f, -away);
        Run(0.05f);
    }
}
