/*
 * Builds guns in several settings and yields a picture name for each: racks by class, dressed
 * guns, soldiers, a bench, and then each weapon near, held and aimed. Build makes one camera and
 * two lamps that stay for the whole run. Every picture method first clears the objects of the one
 * before, puts its own into _shown, places the camera, lets a moment run and returns the name.
 * Rack and Each take any list of guns, so a derived class can show its own.
 */
namespace Quellor.Content;

/// <summary>Every gun: on a rack by class, then as its owner sees it, held and aimed.</summary>
public class Guns : Shot
{
    /// <summary>
    /// Objects of the present picture only. Anything a picture method creates has to be added here,
    /// or it stays in view for the following ones; camera and lamps are left out on purpose of
    /// surviving Clear.
    /// </summary>
    private readonly List<SceneObject> _shown = [];
    private Camera _eyes = null!;

    public override string Name => "guns";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (_eyes.Background, _eyes.DrawsSky, _eyes.Fog) = (Color.Hex("#7f8488"), false, false);
        _eyes.Ambient = Color.Hex("#7c828b");
        _eyes.Near = 0.02f;
        Lamp("Key", new Vector3(42f, -35f, 0f), 5_400f, 2.0f);
        Lamp("Rim", new Vector3(35f, 140f, 0f), 8_500f, 1.4f);
    }

    public override IEnumerable<string> Play()
    {
        yield return Rack("sidearms", 3, 0.50f, 0.26f, WeaponClass.Sidearm);
        yield return Rack("close", 3, 1.08f, 0.36f, WeaponClass.SMG, WeaponClass.Shotgun);
        yield return Rack("rifles", 3, 1.26f, 0.40f, WeaponClass.Rifle, WeaponClass.LMG);
        yield return Rack("marksman", 2, 1.62f, 0.42f, WeaponClass.Marksman);
        yield return Gunsmith();
        yield return Soldiers();
        yield return Bench();
        foreach (var name in (string[])["Kestrel", "Osprey", "Warthog", "Wasp"])
            foreach (var sight in (Attachment[])[Attachment.RedDot, Attachment.Holo, Attachment.Scope]) yield return Hold(EnemyLoadout.W(name)!, aimed: true, sight);
        yield return Hold(EnemyLoadout.W("Pike9")!, aimed: true, Attachment.RedDot);
        foreach (var view in Each(GameAssets.I!.weapons)) yield return view;
    }

    protected IEnumerable<string> Each(IEnumerable<WeaponData> guns)
    {
        // Lazy: each gun is built only when its picture is asked for, and the caller must take
        // that picture before moving on, since the next step clears it.
        foreach (var gun in guns)
        {
            yield return Near(gun);
            yield return Hold(gun, aimed: false);
            yield return Hold(gun, aimed: true);
        }
    }

    private string Rack(string name, int columns, float across, float down, params WeaponClass[] classes) => Rack(name, columns, across, down, GameAssets.I!.weapons.Where(gun => classes.Contains(gun.weaponClass)));

    protected string Rack(string name, int columns, float across, float down, IEnumerable<WeaponData> guns)
    {
        Clear();
        _eyes.Transform.SetPose(new Vector3(0f, 0f, -5f), Quaternion.Identity);
        // Takes the larger of three and a half rows and the width turned into height at 16:9.
        // Sidearms: 0.26 * 3.5 = 0.91 against 0.50 * 3 * 9 / 16 = 0.84, so height decides, and 2 *
        // atan(0.455 / 5) is about 10.4 degrees.
        _eyes.FieldOfView = 2f * MathF.Atan(Math.Max(down * 3.5f, across * columns * 9f / 16f) * 0.5f / 5f) * Maths.RadiansToDegrees;
        var place = 0;
        foreach (var gun in guns) Hang(Make(gun), place++, columns, across, down);

        Run(0.1f);
        return name;
    }

    /// <summary>In the hands of those who use them against us.</summary>
    private string Soldiers()
    {
        Clear();
        string[] guns = ["Kestrel", "Wasp", "Mauler", "Bison", "Longreach", "Pike9"];
        for (var i = 0; i < guns.Length; i++)
        {
            // Six bodies spaced 0.92 apart run from -2.3 to 2.3, so the row is centred; another
            // count needs another offset.
            var body = Templates.Find("Body_Soldier_01")!.Spawn(new Vector3(i * 0.92f - 2.3f, -1f, 0f), Look.Yaw(150f));
            var animator = body.Get<Animator>()!;
            animator.Controller = Assets.Load<AnimationController>("Human");
            // Alternates 0 and 1 along the row, so both values of the pose are seen.
            animator.Set(Animator.Hash("Aim"), i % 2);
            EnemyLooks.GiveGun!(animator.Skeleton!, EnemyLoadout.W(guns[i]));
            _shown.Add(body);
        }

        _eyes.Transform.SetPose(new Vector3(0f, 0f, -5f), Quaternion.Identity);
        _eyes.FieldOfView = 34f;
        Run(0.6f);
        return "soldiers";
    }

    /// <summary>As they are sold.</summary>
    private string Bench()
    {
        Clear();
        var ground = Primitives.Make("Ground", Primitives.Quad, new Material("Ground") { Color = Color.Hex("#77736a") }, null);
        // A quarter turn about X lays the upright quad flat as the floor.
        ground.Transform.SetPose(Vector3.Zero, Look.Euler(90f, 0f));
        ground.Transform.LocalScale = new Vector3(12f);
        _shown.Add(ground);
        var place = new SceneObject("Place");
        _shown.Add(place);
        GunBench.Place(place.Transform, new Vector3(0f, 0f, 0f), 180f, "Kestrel", "Mauler", "Wasp");
        _eyes.Transform.Position = new Vector3(-0.5f, 1.62f, -1.7f);
        _eyes.Transform.LookAt(new Vector3(0.1f, 0.95f, 0f));
        _eyes.FieldOfView = 62f;
        Run(0.1f);
        return "bench";
    }

    /// <summary>From as close as one gets at a rack.</summary>
    private string Near(WeaponData gun)
    {
        Clear();
        var art = Make(gun);
        var size = GunArt.LocalBounds(art.root);
        // The turn by 90 degrees brings the gun's length from Z onto X, which is why the centre's
        // Z is taken off X. Its middle then lies at the origin, where the camera looks.
        art.root.SetPose(new Vector3(-size.Center.Z, -size.Center.Y, 0f), Look.Yaw(90f));
        _eyes.FieldOfView = 30f;
        // The direction is fixed and only the distance grows with the gun. Length 0.8 and height
        // 0.3 give max(0.8, 0.48) * 1.25 + 0.12 = 1.12; the 0.12 keeps small guns from coming too
        // close.
        _eyes.Transform.Position = new Vector3(0.35f, 0.25f, -0.9f).Direction() * (Math.Max(size.Size.Z, size.Size.Y * 1.6f) * 1.25f + 0.12f);
        _eyes.Transform.LookAt(Vector3.Zero);
        Run(0.1f);
        return $"near-{gun.Name}";
    }

    /// <summary>The same guns with everything that fits them.</summary>
    private string Gunsmith()
    {
        Clear();
        _eyes.Transform.SetPose(new Vector3(0f, 0f, -5f), Quaternion.Identity);
        _eyes.FieldOfView = 24.9f;
        (string Gun, Attachment[] Parts)[] dressed =
        [
            ("Kestrel", [Attachment.RedDot, Attachment.Suppressor, Attachment.Foregrip]), ("Kestrel", [Attachment.Holo, Attachment.Compensator, Attachment.Laser, Attachment.ExtendedMag]),
            ("Goshawk", [Attachment.Scope, Attachment.Launcher]), ("Shrike", [Attachment.RedDot, Attachment.Shotgun]), ("Keeneye", [Attachment.LongScope, Attachment.Foregrip]),
            ("Mantis", [Attachment.Holo, Attachment.Suppressor, Attachment.Laser]), ("Pike9", [Attachment.RedDot, Attachment.Suppressor, Attachment.Laser]), ("Harrier", [Attachment.RedDot, Attachment.Suppressor]),
            ("Osprey", [Attachment.Scope, Attachment.Foregrip]),
        ];
        for (var i = 0; i < dressed.Length; i++)
        {
            var art = Make(EnemyLoadout.W(dressed[i].Gun)!);
            // Builds a bit mask, one bit per part: values 1 and 3 give 2 + 8 = 10. Adding equals
            // combining only while no part is listed twice, as a double would carry into the next
            // bit.
            art.ApplyAttachments(dressed[i].Parts.Sum(part => 1 << (int)part));
            Hang(art, i, 3, 1.20f, 0.70f);
        }

        Run(0.1f);
        return "gunsmith";
    }

    private GunArt Make(WeaponData gun)
    {
        // Built without a parent and recorded at once, so the next Clear removes it.
        var art = GunArt.Build(ArtRegistry.I!.Weapon(gun)!, null, Layers.Default, castShadows: true, gun.weaponClass != WeaponClass.Sidearm, gun);
        _shown.Add(art.root.Object);
        return art;
    }

    private static void Hang(GunArt art, int place, int columns, float across, float down)
    {
        // Centres the gun's bounds on its cell, with Z standing for X because of the turn by 90
        // degrees.
        var middle = GunArt.LocalBounds(art.root).Center;
        // Whole division gives the row: 0, 1 and 2 lie at +down, 0 and -down, so the grid is
        // centred for three rows and a fourth would hang below. Place 4 of 3 columns is the middle
        // of the middle row.
        var at = new Vector3((place % columns - (columns - 1) * 0.5f) * across, down * (1f - place / columns), 0f);
        art.root.SetPose(at - new Vector3(middle.Z, middle.Y, 0f), Look.Yaw(90f));
    }

    /// <summary>As in a match, with the real hands.</summary>
    private string Hold(WeaponData gun, bool aimed, Attachment part = Attachment.None)
    {
        Clear();
        // The hands hang from the camera, which other pictures leave elsewhere, so it goes back to
        // the origin first.
        _eyes.Transform.SetPose(Vector3.Zero, Quaternion.Identity);
        var hands = new SceneObject("Hands", _eyes.Transform).Add<WeaponViewModel>();
        _shown.Add(hands.Object);
        var held = new WeaponInstance(gun);
        // Mounted before Show, so that the view model is given the weapon with its sight already
        // on.
        if (part != Attachment.None) held.Mount(part, 0);
        hands.Show(held, 0.01f);
        // Poses 90 steps of 1/60 s, 1.5 s in all, so that the hands settle before the aimed field
        // of view is read and the picture taken.
        for (var i = 0; i < 90; i++) hands.Pose(1f / 60f, aimed ? 1f : 0f, Vector2.Zero, -1f);
        _eyes.FieldOfView = aimed ? hands.AimedFieldOfView : 52f;
        Run(0.05f);
        // The part is added to the name so that a gun aimed with a sight, ending in -RedDot for
        // example, doesn't share its name with the plain aimed picture.
        return (aimed ? "aimed-" : "held-") + gun.Name + (part == Attachment.None ? "" : $"-{part}");
    }

    private void Clear()
    {
        foreach (var old in _shown) old.DestroyNow();
        _shown.Clear();
    }

    private static void Lamp(string name, Vector3 angles, float kelvin, float intensity)
    {
        var light = new SceneObject(name).Add<Light>();
        // Only the lamp named Key casts shadows; giving it another name would switch them off.
        light.Transform.Angles = angles;
        (light.Kind, light.Color, light.Intensity, light.Shadows) = (LightKind.Sun, Color.Kelvin(kelvin), intensity, name == "Key");
    }
}
