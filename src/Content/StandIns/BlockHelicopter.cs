/*
 * Draws one helicopter whose shape depends on the name in two ways only: whether it has stub wings
 * with pods, and how many men sit in it. Draw puts the fixed hull into the body, then adds rotors,
 * gun and mounting points as named parts, with Cross and Man supplying meshes. A name it doesn't
 * know gets wings and no men.
 */
using static Quellor.Content.HelicopterParts;

namespace Quellor.Content;

/// <summary>One plain helicopter for all whose own model is missing. It has every part that any of them needs; men only sit in the doors of those that carry some.</summary>
internal static class BlockHelicopter
{
    private static readonly Color Hull = new(0.26f, 0.28f, 0.26f), Glass = new(0.05f, 0.07f, 0.09f), Shade = new(0.12f, 0.12f, 0.13f);
    private static readonly Color Cloth = new(0.30f, 0.32f, 0.24f), Skin = new(0.45f, 0.30f, 0.22f);

    public static AircraftModel Draw(string name)
    {
        var model = new AircraftModel();
        var body = model.Body.Plated(Hull);
        body.Capsule(new(0f, 0f, -1.9f), new(0f, 0f, 3.1f), 0.92f, 12).Box(new(0f, 0.3f, -4.6f), new(0.55f, 0.6f, 6f)).Box(new(0f, 1.1f, -7.3f), new(0.18f, 1.8f, 1.1f));
        body.Plated(Glass).Ellipsoid(new(0f, 0.45f, 2.6f), new(0.65f, 0.55f, 0.95f), 12);
        body.Plated(Shade).Cylinder(new(0f, 0.85f, 0.4f), new(0f, 1.45f, 0.4f), 0.18f, 8);
        // The same two names are listed again where seats are counted; a new helicopter with open
        // doors needs an entry in both places.
        var isOpen = name is AircraftArt.MilitiaChopper or AircraftArt.DoorGunChopper;
        if (!isOpen) body.Box(new(0f, -0.25f, 0.2f), new(3.8f, 0.14f, 1f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            body.Box(new(side * 0.6f, -1.35f, 0.3f), new(0.08f, 0.08f, 3.2f)).Box(new(side * 0.6f, -1.05f, 0.3f), new(0.06f, 0.6f, 0.06f));
            // The pod reaches from -0.5 to 1.1 along z, so its middle is the rack's place at 0.3.
            // PodLeft and PodRight lie at 0.3 + 0.9 = 1.2, just ahead of its front.
            if (!isOpen) body.Cylinder(new(side * 1.6f, -0.5f, -0.5f), new(side * 1.6f, -0.5f, 1.1f), 0.19f, 8);
        }

        // Parts added without a mesh are bare points. They are there for each name, so the racks
        // exist even where no pods are drawn. Cross lies flat, hence the extra turn for the tail
        // rotor.
        model.Add(AircraftArt.MainRotor, new(0f, 1.45f, 0.4f), Cross(5.75f, 0.35f)).Add(AircraftArt.TailRotor, new(-0.2f, 1.2f, -7.4f), Cross(1.1f, 0.2f), Sideways)
            .Add(AircraftArt.Turret, new(0f, -0.95f, 3.3f), new MeshBuilder().Plated(Shade).Sphere(Vector3.Zero, 0.225f, 10))
            .Add(AircraftArt.Gun, Vector3.Zero, new MeshBuilder().Plated(Shade).Cylinder(Vector3.Zero, new(0f, 0f, 1.2f), 0.06f, 8), on: AircraftArt.Turret)
            .Add(AircraftArt.Muzzle, new(0f, 0f, 1.25f), on: AircraftArt.Gun)
            .Add(AircraftArt.RackLeft, new(-1.6f, -0.5f, 0.3f)).Add(AircraftArt.RackRight, new(1.6f, -0.5f, 0.3f))
            .Add(AircraftArt.PodLeft, new(0f, 0f, 0.9f), on: AircraftArt.RackLeft).Add(AircraftArt.PodRight, new(0f, 0f, 0.9f), on: AircraftArt.RackRight)
            .Add(AircraftArt.DoorLeft, new(-1.1f, -0.5f, 0f)).Add(AircraftArt.DoorRight, new(1.1f, -0.5f, 0f))
            .Add(AircraftArt.Lamp, new(0f, -0.8f, 3.2f)).Add(AircraftArt.Beacon, new(0f, 2f, -7.3f)).Add(AircraftArt.Exhaust, new(0f, 0.9f, -1.1f));
        var seats = name switch { AircraftArt.MilitiaChopper => 4, AircraftArt.DoorGunChopper => 2, _ => 0 };
        for (var seat = 0; seat < seats; seat++)
        {
            // Two on either side; where there are only two, one.
            var side = seat * 2 < seats ? -1f : 1f;
            // With four seats, 0 and 1 are at -x and 2 and 3 at +x, the even one in front at 0.72.
            // The turn makes each man face out of his own side.
            model.Add(AircraftArt.Seat + seat, new(side * 1f, -0.6f, seats == 2 ? 0f : seat % 2 == 0 ? 0.72f : -0.78f), Man(), Look.Yaw(side * 90f));
        }

        return model;
    }

    private static MeshBuilder Cross(float reach, float wide) =>
        new MeshBuilder().Plated(Shade).Box(Vector3.Zero, new(2f * reach, 0.05f, wide)).Box(Vector3.Zero, new(wide, 0.05f, 2f * reach));

    /// <summary>Sits and looks to +z, his rifle on his knees.</summary>
    private static MeshBuilder Man() => new MeshBuilder().Plated(Cloth).Capsule(new(0f, 0.2f, 0.02f), new(0f, 0.5f, 0.06f), 0.2f, 10).Box(new(0f, 0.05f, 0.3f), new(0.36f, 0.16f, 0.6f))
        .Box(new(0f, -0.2f, 0.55f), new(0.34f, 0.44f, 0.14f)).Plated(Skin).Sphere(new(0f, 0.78f, 0.12f), 0.13f, 10).Plated(Shade).Cylinder(new(0f, 0.435f, 0.1f), new(0f, 0.435f, 1.02f), 0.03f, 6);
}
