/*
 * Builds the meshes of two drones in code and registers their builder methods by name when the
 * load hook runs. Hornet and Bomber each fill the body of a new model, pass it to Arms for the
 * arms, motors and propellers, and then attach named parts at positions of their own. Strips makes
 * the lamps as a separate mesh without paint, which Carried colours by part name when it turns a
 * drone into a single mesh. Forward is +z and up is +y, and the reach given to Arms and to Strips
 * has to agree.
 */
using static Quellor.Content.AircraftPaint;
using static Quellor.Content.HelicopterParts;

namespace Quellor.Content;

/// <summary>Two drones: a racer with a charge strapped under it, and a carrier with long legs and a claw.</summary>
internal static class DroneModels
{
    private static readonly Color Carbon = Color.Hex("#232628"), Olive = Color.Hex("#5d6144"), Grey = Color.Hex("#596066");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        AircraftModel.Define(AircraftArt.Hornet, Hornet);
        AircraftModel.Define(AircraftArt.Bomber, Bomber);
    }

    /// <summary>Either of them as it is carried, its lamps painted on.</summary>
    public static MeshBuilder Carried(bool bomber) => (bomber ? Bomber() : Hornet()).Whole(new Dictionary<string, Color> { [AircraftArt.Lights] = bomber ? new Color(0.25f, 0.55f, 1f) : new Color(1f, 0.25f, 0.16f) });

    private static AircraftModel Hornet()
    {
        var model = new AircraftModel();
        var made = model.Body;
        made.Plated(Olive).BevelBox(new(0f, 0.04f, 0f), new(0.15f, 0.08f, 0.28f), 0.02f).Plated(Carbon).BevelBox(new(0f, 0.1f, -0.03f), new(0.12f, 0.06f, 0.18f), 0.02f).BevelBox(new(0f, -0.015f, 0f), new(0.17f, 0.02f, 0.34f), 0.006f);
        made.BevelBox(new(0f, 0.06f, 0.15f), new(0.08f, 0.07f, 0.06f), 0.015f).Glazed().Sphere(new(0f, 0.065f, 0.185f), 0.026f, 10);
        // A warhead in straps, its nose out in front.
        made.Plated(Olive).Loft([(new(0f, -0.1f, -0.2f), 0.035f), (new(0f, -0.1f, -0.12f), 0.075f), (new(0f, -0.1f, 0.12f), 0.078f), (new(0f, -0.1f, 0.27f), 0.02f)], 14);
        // The red band and the dark straps have radii of 0.081 and 0.082, just over the warhead's
        // widest 0.078, so they show on its surface instead of sinking into it.
        made.Plated(Red).Cylinder(new(0f, -0.1f, 0.1f), new(0f, -0.1f, 0.135f), 0.081f, 14);
        made.Plated(Dark).Cylinder(new(0f, -0.1f, -0.07f), new(0f, -0.1f, -0.05f), 0.082f, 14).Cylinder(new(0f, -0.1f, 0.03f), new(0f, -0.1f, 0.05f), 0.082f, 14);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) made.Tube([new(side * 0.05f, 0.1f, -0.12f), new(side * 0.12f, 0.27f, -0.24f)], 0.007f, 5);
        // Arms writes into the body as well as adding propellers, so it has to come before Occlude
        // for the arms to be part of what that call works on.
        Arms(model, 0.36f, 0.21f, Carbon, Red);
        made.Occlude(0.1f, 0.5f);
        // Strips already works in the drone's own coordinates, hence the zero offset. Its 0.36
        // repeats the reach passed to Arms above.
        return model.Add(AircraftArt.Eye, new(0f, 0.06f, 0.2f)).Add(AircraftArt.Lights, Vector3.Zero, Strips(0.36f, 0.09f));
    }

    private static AircraftModel Bomber()
    {
        var model = new AircraftModel();
        var made = model.Body;
        made.Plated(Grey).Skin([Rib(0.26f, 0.05f, 0.05f, 0.04f), Rib(0.18f, 0.05f, 0.12f, 0.075f), Rib(-0.12f, 0.06f, 0.14f, 0.085f), Rib(-0.26f, 0.05f, 0.06f, 0.04f)], 18);
        made.Plated(Carbon).BevelBox(new(0f, 0.15f, -0.03f), new(0.16f, 0.06f, 0.22f), 0.02f).BevelBox(new(0f, -0.05f, 0f), new(0.12f, 0.05f, 0.14f), 0.015f);
        made.Sphere(new(0f, -0.03f, 0.2f), 0.05f, 12).Glazed().Sphere(new(0f, -0.04f, 0.235f), 0.028f, 10);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.Plated(Carbon).Tube([new(side * 0.1f, 0f, 0.1f), new(side * 0.24f, -0.28f, 0.12f)], 0.013f, 6).Tube([new(side * 0.1f, 0f, -0.1f), new(side * 0.24f, -0.28f, -0.12f)], 0.013f, 6);
            made.Tube([new(side * 0.24f, -0.28f, 0.24f), new(side * 0.24f, -0.28f, -0.24f)], 0.015f, 6);
        }

        Arms(model, 0.5f, 0.29f, Grey, Color.Hex("#3b82d6"));
        made.Occlude(0.1f, 0.5f);
        var grenade = new MeshBuilder().Plated(Olive).Ellipsoid(Vector3.Zero, new(0.052f, 0.062f, 0.052f), 14).Plated(Steel).Cylinder(new(0f, 0.05f, 0f), new(0f, 0.085f, 0f), 0.016f, 8);
        // Each claw is drawn from its hinge at the origin, so turning the part swings it about
        // that point. At the grenade's middle height the claw's inner face is about 0.057 from the
        // centre, which just clears the grenade's 0.052.
        foreach (var (name, side) in (ReadOnlySpan<(string, float)>)[(AircraftArt.ClawLeft, -1f), (AircraftArt.ClawRight, 1f)])
            model.Add(name, new(side * 0.03f, -0.07f, 0f), new MeshBuilder().Plated(Steel).Tube([new(0f, 0f, 0f), new(side * 0.045f, -0.05f, 0f), new(side * 0.03f, -0.13f, 0f)], 0.012f, 6));
        return model.Add(AircraftArt.Grenade, new(0f, -0.15f, 0f), grenade).Add(AircraftArt.Eye, new(0f, -0.04f, 0.27f)).Add(AircraftArt.Lights, Vector3.Zero, Strips(0.5f, 0.1f));
    }

    private static void Arms(AircraftModel model, float reach, float blade, Color arm, Color tips)
    {
        for (var i = 0; i < 4; i++)
        {
            // The index picks a corner: 0 front left, 1 front right, 2 back left, 3 back right.
            // The vector is about 1 long, so reach is nearly the true arm length. Strips repeats
            // this formula and must change with it.
            var way = new Vector3(i % 2 == 0 ? -0.72f : 0.72f, 0f, i < 2 ? 0.7f : -0.7f);
            var end = way * reach + Vector3.UnitY * 0.02f;
            model.Body.Plated(arm).Tube([way * 0.08f, end], 0.02f, 8).Plated(Steel).Cylinder(end - Vector3.UnitY * 0.02f, end + Vector3.UnitY * 0.045f, 0.042f, 12);
            var propeller = new MeshBuilder().Plated(Dark).Cylinder(new(0f, -0.01f, 0f), new(0f, 0.018f, 0f), 0.016f, 8);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                // The tilt changes sign with the side, as it would if one blade were turned half
                // way round the hub. Each box is centred at half its length, so it runs from the
                // hub to blade.
                propeller.Plated(Rubber).Push(new(side * blade * 0.5f, 0f, 0f), Look.Euler(side * 12f, 0f)).BevelBox(Vector3.Zero, new(blade, 0.006f, 0.034f), 0.002f).Pop();
                propeller.Plated(tips).Push(new(side * blade * 0.94f, 0f, 0f), Look.Euler(side * 12f, 0f)).BevelBox(Vector3.Zero, new(blade * 0.12f, 0.008f, 0.035f), 0.002f).Pop();
            }

            // The motor ends 0.045 above the arm's end and the hub reaches 0.01 below its own
            // origin, so a lift of 0.06 leaves a gap of 0.005. The index is appended to the part
            // name, giving 0 to 3.
            model.Add(AircraftArt.Propeller + i, end + Vector3.UnitY * 0.06f, propeller);
        }
    }

    /// <summary>Bars of light under the arms and at the tail. What they say is up to whoever flies.</summary>
    private static MeshBuilder Strips(float reach, float tail)
    {
        var made = new MeshBuilder();
        for (var i = 0; i < 4; i++)
        {
            var way = new Vector3(i % 2 == 0 ? -0.72f : 0.72f, 0f, i < 2 ? 0.7f : -0.7f);
            // The bar climbs by 0.018 on its way out because the arm above it rises by 0.02; a
            // level bar would come away from the arm or vanish into it.
            made.Tube([way * (reach * 0.35f) - Vector3.UnitY * 0.022f, way * (reach * 0.9f) - Vector3.UnitY * 0.004f], 0.011f, 6);
            made.Sphere(way * reach - Vector3.UnitY * 0.012f, 0.026f, 8);
        }

        return made.BevelBox(new(0f, 0.06f, -tail - 0.08f), new(0.09f, 0.03f, 0.02f), 0.004f);
    }
}
