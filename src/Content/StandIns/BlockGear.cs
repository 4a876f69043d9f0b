/*
 * Builds simple models from painted boxes, cylinders and spheres, looked up by name. Draw makes an
 * empty AircraftModel and hands it to the recipe stored in Things, which fills it in place; Names
 * tells callers which names have one. Shapes that stay put go into the model's Body, while parts
 * that turn or mark a point are added by name, placed relative to the part they hang on. Recipes
 * that differ mainly in size or paint share a helper such as Rocket, Can or Shield.
 */
namespace Quellor.Content;

/// <summary>
/// Plain gear for all that stands about, flies, lies in wait or stops bullets: nobody may be shot, blown up or held up by what he can't see.
/// Outline and colour say what it is, and the parts that move have the names that the game looks for.
/// </summary>
internal static class BlockGear
{
    private static readonly Color Olive = new(0.30f, 0.33f, 0.20f), Dark = new(0.10f, 0.10f, 0.11f), Steel = new(0.36f, 0.38f, 0.40f), Sand = new(0.52f, 0.45f, 0.32f), White = new(0.85f, 0.85f, 0.82f);
    private static readonly Color Yellow = new(0.85f, 0.80f, 0.20f), Red = new(0.80f, 0.16f, 0.08f), Green = new(0.35f, 0.70f, 0.15f), Blue = new(0.25f, 0.50f, 0.85f);

    /// <summary>
    /// Entries are set through the indexer, so a key given twice raises no error: the later recipe
    /// replaces the earlier one. Names must match exactly, upper and lower case included.
    /// </summary>
    private static readonly Dictionary<string, Action<AircraftModel>> Things = new()
    {
        [SentryView.ModelOf(grenade: false)] = static model => Sentry(model, radius: 0.03f, muzzle: 0.86f),
        [SentryView.ModelOf(grenade: true)] = static model => Sentry(model, radius: 0.08f, muzzle: 0.62f),
        [SentryView.ArmorOf(grenade: false)] = Armor,
        [SentryView.ArmorOf(grenade: true)] = Armor,
        [SupportArt.Crate] = static model => model.Body.Plated(Olive).Box(new(0f, 0.42f, 0f), new(1.1f, 0.8f, 0.8f)).Plated(Yellow).Box(new(0f, 0.42f, 0f), new(0.16f, 0.82f, 0.82f)),
        [SupportArt.Parachute] = Parachute,
        [SupportArt.DropPlane] = static model => model.Body.Plated(Steel).Capsule(new(0f, 0f, -7f), new(0f, 0f, 7f), 1.5f).Box(new(0f, 1.4f, 1f), new(23f, 0.3f, 2.4f)).Box(new(0f, 1.2f, -8f), new(8f, 0.2f, 1.5f)).Box(new(0f, 2.6f, -8f), new(0.2f, 3f, 1.6f)),
        [SupportArt.Missile] = static model => Rocket(model, 1.05f, 0.09f, White),
        [AircraftArt.Rocket] = static model => Rocket(model, 0.42f, 0.05f, Olive),
        ["Rocket"] = static model => Rocket(model, 0.27f, 0.04f, Olive),
        ["LauncherShell"] = static model => Rocket(model, 0.05f, 0.02f, Yellow),
        ["CrossbowBolt"] = static model => Bolt(model, 0.008f, Dark),
        ["CrossbowBolt_Explosive"] = static model => Bolt(model, 0.012f, Red),
        ["SiegeShell"] = static model => Rocket(model, 0.11f, 0.055f, Red),
        ["PlagueShell"] = static model => Rocket(model, 0.12f, 0.07f, Green),
        ["PlagueCan"] = static model => Rocket(model, 0.09f, 0.05f, Green),
        ["FragGrenade"] = static model => model.Body.Plated(Olive).Sphere(Vector3.Zero, 0.04f).Plated(Steel).Box(new(0f, 0.045f, 0f), new(0.02f, 0.03f, 0.02f)),
        ["StunGrenade"] = static model => Can(model, Steel, 1f),
        ["SignalGrenade"] = static model => Can(model, Yellow, 1.1f),
        ["SmokeCanister"] = static model => Can(model, White, 1.1f),
        ["GasCanister"] = static model => Can(model, Green, 1.4f),
        ["PoisonCanister"] = static model => Can(model, Green, 1.2f),
        ["SignalCanister"] = static model => Can(model, Red, 1.3f),
        ["BossBottle"] = static model => model.Body.Plated(Green).Cylinder(new(0f, -0.12f, 0f), new(0f, 0.08f, 0f), 0.05f).Cylinder(new(0f, 0.08f, 0f), new(0f, 0.18f, 0f), 0.02f).Plated(White).Box(new(0f, 0.2f, 0f), new(0.04f, 0.08f, 0.04f)),
        ["Claymore"] = static model => model.Body.Plated(Olive).Box(new(0f, 0.15f, 0f), new(0.26f, 0.13f, 0.04f)).Plated(Steel).Box(new(-0.09f, 0.05f, 0f), new(0.02f, 0.1f, 0.1f)).Box(new(0.09f, 0.05f, 0f), new(0.02f, 0.1f, 0.1f)),
        ["C4Charge"] = static model => Charge(model, Sand, Dark, 1f),
        ["BossCharge"] = static model => Charge(model, Olive, Red, 1.7f),
        ["SapperCharge"] = static model => Charge(model, Red, Dark, 1.6f),
        ["EnemyMine"] = static model => model.Body.Plated(Olive).Cylinder(Vector3.Zero, new(0f, 0.07f, 0f), 0.16f, 16).Plated(Red).Cylinder(new(0f, 0.07f, 0f), new(0f, 0.1f, 0f), 0.08f, 12),
        ["ArmorBox"] = static model => model.Body.Plated(Dark).Box(Vector3.Zero, new(0.3f, 0.36f, 0.08f)).Plated(Blue).Box(new(0f, 0.05f, 0f), new(0.31f, 0.06f, 0.1f)),
        ["MedkitCase"] = static model => model.Body.Plated(Red).Box(new(0f, 0.06f, 0f), new(0.36f, 0.12f, 0.25f)).Plated(White).Box(new(0f, 0.12f, 0f), new(0.16f, 0.01f, 0.05f)).Box(new(0f, 0.12f, 0f), new(0.05f, 0.01f, 0.16f)),
        ["MortarPit"] = MortarPit,
        ["HeavyGun"] = HeavyGun,
        ["TowerShield"] = static model => Shield(model, Steel, new(1f, 1.3f, 0.06f), 0.65f, grip: new(0.06f, 0.98f, -0.11f)),
        [RiotShield.Name] = static model => Shield(model, Dark, new(0.64f, 1.42f, 0.05f), 0f, RiotShield.Grip),
        [RiotShield.Guards] = static model => Shield(model, Red, new(0.64f, 1.42f, 0.05f), 0f, RiotShield.Grip),
        ["BallisticShield"] = static model => Shield(model, Yellow, new(0.6f, 1.38f, 0.05f), 0.02f, grip: new(0.02f, 0.04f, -0.1f)),
        ["TeamShield"] = static model => Shield(model, Blue, new(0.6f, 1.38f, 0.05f), 0.02f, grip: new(0.02f, 0.04f, -0.1f)),
        ["CaptainWall"] = static model => model.Body.Plated(Steel).Box(new(0f, 0.62f, 0f), new(1.7f, 1.25f, 0.08f)),
    };

    public static IEnumerable<string> Names => Things.Keys;

    /// <summary>
    /// A name without a recipe throws KeyNotFoundException, so look in Names first when unsure.
    /// Each call draws a new model.
    /// </summary>
    public static AircraftModel Draw(string name)
    {
        var model = new AircraftModel();
        Things[name](model);
        return model;
    }

    /// <summary>A gun on three legs.</summary>
    private static void Sentry(AircraftModel model, float radius, float muzzle)
    {
        var stand = model.Body.Plated(Olive).Cylinder(new(0f, 0.45f, 0f), new(0f, 0.93f, 0f), 0.07f);
        for (var leg = 0; leg < 3; leg++) stand.Cylinder(new(0f, 0.75f, 0f), Look.Yaw(60f + 120f * leg).Forward() * 0.5f, 0.03f, 8);
        // Turning Yaw carries the light and Pitch with it, and Pitch carries Barrel and Muzzle.
        // Heights add up along the chain: Pitch lies at 0.95 + 0.15 = 1.10. The muzzle point uses
        // the same distance as the barrel's far end, so it stays at the tip for either gun.
        model.Add("Yaw", new(0f, 0.95f, 0f), new MeshBuilder().Plated(Olive).Box(new(0f, 0.03f, 0f), new(0.3f, 0.06f, 0.16f)).Cylinder(new(0f, 0f, -0.155f), new(0f, 0.34f, -0.155f), 0.012f, 6))
            .Add("StatusLight", new(0f, 0.36f, -0.155f), new MeshBuilder().Plated(Color.White).Sphere(Vector3.Zero, 0.025f, 8), on: "Yaw")
            .Add("Pitch", new(0f, 0.15f, 0f), new MeshBuilder().Plated(Dark).Box(new(0f, 0f, -0.05f), new(0.13f, 0.16f, 0.5f)).Plated(Olive).Box(new(-0.2f, -0.04f, -0.02f), new(0.14f, 0.2f, 0.26f)), on: "Yaw")
            .Add("Barrel", Vector3.Zero, new MeshBuilder().Plated(Dark).Cylinder(new(0f, 0.02f, 0.2f), new(0f, 0.02f, muzzle), radius), on: "Pitch")
            .Add("Muzzle", new(0f, 0.02f, muzzle), on: "Pitch");
    }

    private static void Armor(AircraftModel model)
    {
        // Four plates leave a window for the barrel, from -0.10 to 0.12 in height. The thicker
        // barrel, radius 0.08 around height 0.02, fills -0.06 to 0.10 and so still fits.
        var shield = new MeshBuilder().Plated(Steel).Box(new(0f, -0.16f, 0.3f), new(0.6f, 0.12f, 0.02f)).Box(new(0f, 0.2f, 0.3f), new(0.6f, 0.16f, 0.02f)).Box(new(-0.22f, 0f, 0.3f), new(0.16f, 0.3f, 0.02f)).Box(new(0.22f, 0f, 0.3f), new(0.16f, 0.3f, 0.02f));
        // Neither part hangs on the other, so both heights count from the model's origin. They
        // repeat the sentry's axes, 1.1 for Pitch and 0.95 for Yaw, and must move when those do.
        model.Add("ArmorPitch", new(0f, 1.1f, 0f), shield)
            .Add("ArmorYaw", new(0f, 0.95f, 0f), new MeshBuilder().Plated(Steel).Box(new(-0.16f, -0.06f, 0f), new(0.02f, 0.13f, 0.25f)).Box(new(0.16f, -0.06f, 0f), new(0.02f, 0.13f, 0.25f)));
    }

    /// <summary>Its lines end over the crate.</summary>
    private static void Parachute(AircraftModel model)
    {
        var canopy = model.Body.Plated(Olive).Cylinder(new(0f, 5.4f, 0f), new(0f, 7f, 0f), 2.9f, 14, endRadius: 0.6f).Plated(Dark);
        // The lines fan out from one point to radius 2.8, a little inside the canopy's rim of 2.9.
        for (var line = 0; line < 6; line++) canopy.Cylinder(new(0f, 1.17f, 0f), Look.Yaw(60f * line).Forward() * 2.8f + Vector3.UnitY * 5.4f, 0.012f, 4);
    }

    /// <summary>Flies forward.</summary>
    private static void Rocket(AircraftModel model, float half, float radius, Color paint) => model.Body
        .Plated(paint).Cylinder(new(0f, 0f, -half), new(0f, 0f, half * 0.6f), radius).Plated(Red).Cylinder(new(0f, 0f, half * 0.6f), new(0f, 0f, half), radius, endRadius: radius * 0.2f)
        .Plated(Dark).Box(new(0f, 0f, -half * 0.8f), new(radius * 4f, radius * 0.2f, half * 0.3f)).Box(new(0f, 0f, -half * 0.8f), new(radius * 0.2f, radius * 4f, half * 0.3f));

    /// <summary>Its origin is near its tip.</summary>
    private static void Bolt(AircraftModel model, float radius, Color paint)
    {
        // Rocket draws from -0.17 to 0.17 around its middle; shifted back it reaches from -0.30 to
        // 0.04. This works because Rocket writes into the same body, and Pop must follow so that
        // nothing drawn later is shifted.
        model.Body.Push(Vector3.UnitZ * -0.13f);
        Rocket(model, 0.17f, radius, paint);
        model.Body.Pop();
    }

    /// <summary>
    /// Measures are for size 1 and the pushed scale multiplies them: the body, 0.126 long, becomes
    /// about 0.176 at 1.4.
    /// </summary>
    private static void Can(AircraftModel model, Color band, float size) => model.Body.Push(Vector3.Zero, scale: new Vector3(size))
        .Plated(Steel).Cylinder(new(0f, -0.066f, 0f), new(0f, 0.06f, 0f), 0.03f).Plated(band).Cylinder(new(0f, -0.03f, 0f), new(0f, 0.03f, 0f), 0.032f).Plated(Dark).Box(new(0f, 0.07f, 0f), new(0.02f, 0.03f, 0.02f)).Pop();

    private static void Charge(AircraftModel model, Color putty, Color tape, float size)
    {
        model.Body.Push(Vector3.Zero, scale: new Vector3(size)).Plated(putty).Box(new(0f, 0.024f, 0f), new(0.105f, 0.046f, 0.16f)).Plated(tape).Box(new(0f, 0.024f, 0f), new(0.11f, 0.052f, 0.03f)).Box(new(0f, 0.058f, 0f), new(0.05f, 0.024f, 0.07f)).Pop();
        // This part has a builder of its own, without the scale pushed on the body, so place and
        // radius are multiplied here. At 1.7 the light sits 0.1275 high with radius 0.0136.
        model.Add("Light", new Vector3(0.026f, 0.075f, 0.03f) * size, new MeshBuilder().Plated(Red).Sphere(Vector3.Zero, 0.008f * size, 8));
    }

    private static void MortarPit(AircraftModel model)
    {
        for (var bag = 0; bag < 10; bag++)
        {
            // Turns run from -126 to 126 degrees in steps of 28, which leaves 108 degrees open at
            // the back.
            var turn = 28f * (bag - 4.5f);
            // The centre lies at half the bag's height, so it rests on the ground. Inner corners
            // of neighbours just meet: half a bag is 0.38 wide, and 1.52 * tan(14°) is 0.379.
            // Without Pop the next bag would be placed from this one.
            model.Body.Plated(Sand).Push(Look.Yaw(turn).Forward() * 1.7f + Vector3.UnitY * 0.26f, Look.Yaw(turn)).Box(Vector3.Zero, new(0.76f, 0.52f, 0.36f)).Pop();
        }

        model.Body.Plated(Olive).Cylinder(new(0f, 0f, 0.16f), new(0f, 0.06f, 0.16f), 0.27f, 12);
        // The tube leans by 14 degrees at rest. Muzzle hangs on it at its full length, so it
        // shares the lean and ends up about 1.08 above the ground.
        model.Add("Tube", new(0f, 0.07f, 0.16f), new MeshBuilder().Plated(Dark).Cylinder(Vector3.Zero, new(0f, 1.04f, 0f), 0.06f), Look.Euler(14f, 0f)).Add("Muzzle", new(0f, 1.04f, 0f), on: "Tube");
    }

    private static void HeavyGun(AircraftModel model)
    {
        for (var leg = 0; leg < 3; leg++) model.Body.Plated(Olive).Cylinder(new(0f, 0.8f, 0f), Look.Yaw(60f + 120f * leg).Forward() * 0.7f, 0.035f, 8);
        // Gun turns about the top of the legs and carries the rest. The shield plates leave a slot
        // 0.2 wide for the box, which is 0.16 wide, and the grips lie 0.075 behind the box's rear
        // face.
        model.Add("Gun", new(0f, 0.8f, 0f), new MeshBuilder().Plated(Dark).Box(new(0f, 0.08f, -0.05f), new(0.16f, 0.2f, 0.7f)).Cylinder(new(0f, 0.08f, 0.3f), new(0f, 0.08f, 1.3f), 0.035f))
            .Add("Shield", Vector3.Zero, new MeshBuilder().Plated(Olive).Box(new(-0.3f, 0f, 0.3f), new(0.4f, 1f, 0.02f)).Box(new(0.3f, 0f, 0.3f), new(0.4f, 1f, 0.02f)), on: "Gun")
            .Add("Muzzle", new(0f, 0.08f, 1.3f), on: "Gun").Add("GripLeft", new(-0.085f, 0.1f, -0.475f), on: "Gun").Add("GripRight", new(0.085f, 0.1f, -0.475f), on: "Gun");
    }

    /// <summary>
    /// The middle is the height of the plate's centre over the origin: at 0.65, with a height of
    /// 1.3, the tower shield stands on its origin, while 0 puts the origin in the plate's centre.
    /// </summary>
    private static void Shield(AircraftModel model, Color paint, Vector3 size, float middle, Vector3 grip)
    {
        // The dark stripe is 0.01 deeper than the plate, so it stands out by 5 mm on both faces.
        model.Body.Plated(paint).Box(new(0f, middle, 0f), size).Plated(Dark).Box(new(0f, middle + size.Y * 0.32f, 0f), new(size.X * 0.5f, 0.1f, size.Z + 0.01f));
        model.Add("Grip", grip);
    }
}
