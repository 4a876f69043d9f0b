/*
 * Supplies the paints, cross-sections and ready-made pieces from which aircraft models are put
 * together. Most pieces are drawn into a builder that the caller passes in, while Rotor and Gunner
 * return new ones to be attached as parts. Glazed and Plated switch the part and paint for the
 * shapes that follow, so a piece that uses them leaves its last paint behind, and the caller has
 * to set its own again. Lengths run along z with the front at +z, and Sideways lays shapes with an
 * upright axis across the aircraft.
 */
using static Quellor.Content.AircraftPaint;

namespace Quellor.Content;

/// <summary>What most helicopters have, each in its own size.</summary>
internal static class HelicopterParts
{
    /// <summary>Into and out of glass.</summary>
    public static MeshBuilder Glazed(this MeshBuilder made) => made.InPart(1).Painted(Color.Hex("#18242b"), Color.Hex("#2c4049"));

    /// <summary>
    /// Goes back to part 0 after glass, which is part 1, so one call is enough to leave either
    /// state. The second colour is the paint made 1.25 times as bright.
    /// </summary>
    public static MeshBuilder Plated(this MeshBuilder made, Color paint) => made.InPart(0).Painted(paint, paint.Times(1.25f));

    /// <summary>A cross-section of a fuselage.</summary>
    public static MeshBuilder.Section Rib(float z, float y, float halfWidth, float halfHeight, float square = 0.4f) =>
        new(new Vector3(0f, y, z), new Vector3(halfWidth, 0f, 0f), new Vector3(0f, halfHeight, 0f), square);

    /// <summary>Blades that sag a little under their own weight, on a hub with its hinges.</summary>
    public static MeshBuilder Rotor(int blades, float radius, float chord, Color tips)
    {
        var made = new MeshBuilder();
        // The hub grows with the radius but keeps a fixed minimum, so small rotors still get a
        // visible one: 0.225 for a radius of 5.9 and 0.094 for 1.2.
        made.Plated(Dark).Cylinder(new(0f, -0.12f, 0f), new(0f, 0.1f, 0f), radius * 0.028f + 0.06f, 14).Cylinder(new(0f, 0.1f, 0f), new(0f, 0.17f, 0f), radius * 0.02f + 0.05f, 12, endRadius: 0.04f);
        for (var blade = 0; blade < blades; blade++)
        {
            // Multiplying by 360f before dividing keeps fractions for blade counts that don't
            // divide 360. Push and Pop frame each blade, so every turn is measured from the hub's
            // own position and not from the blade before.
            made.Push(Vector3.Zero, Look.Yaw(blade * 360f / blades));
            made.Plated(Steel).BevelBox(new(radius * 0.06f, 0f, 0f), new(radius * 0.12f, 0.08f, 0.1f), 0.02f);
            made.Plated(Dark).Skin([Air(0.1f, 0.6f), Air(0.14f, 1f), Air(0.5f, 1f), Air(0.93f, 1f)], 10);
            // The coloured tip starts where the dark blade ends, at 0.93 of the radius, and is a
            // trace wider there so that it covers the seam.
            made.Plated(tips).Skin([Air(0.93f, 1.004f), Air(0.985f, 0.94f), Air(1f, 0.55f)], 10);
            made.Pop();
        }

        return made;

        // The sag grows with the square of the distance: at radius 5.9 it is about 0.05 half way
        // out and 0.21 at the tip. The blade's pitch eases off outwards as 1.4 - out01 shrinks,
        // and part scales chord and thickness but not that pitch.
        MeshBuilder.Section Air(float out01, float part) => new(
            new Vector3(radius * out01, -0.035f * radius * out01 * out01, 0f), new Vector3(0f, 0.012f * (1.4f - out01), chord * 0.5f * part), new Vector3(0f, 0.022f * part, 0f), 0.2f);
    }

    /// <summary>Turns an axis that points up into one that points to the left side.</summary>
    public static readonly Quaternion Sideways = Look.Euler(0f, 0f, 90f);

    public static void Turbine(MeshBuilder made, Vector3 front, float length, float radius, Color paint)
    {
        made.Plated(paint).Loft([(front + new Vector3(0f, 0f, 0.04f), radius * 0.82f), (front, radius), (front - new Vector3(0f, 0f, length * 0.7f), radius * 1.02f), (front - new Vector3(0f, 0f, length), radius * 0.7f)], 18);
        made.Plated(Rubber).Cylinder(front + new Vector3(0f, 0f, 0.05f), front + new Vector3(0f, 0f, 0.06f), radius * 0.66f, 16);
        made.Plated(Steel).Cylinder(front + new Vector3(0f, 0f, 0.05f), front + new Vector3(0f, 0f, 0.2f), radius * 0.24f, 12, endRadius: 0.02f);
        // The sign of front.X tells which way the exhaust bends: out to the left below zero, to
        // the right above, and straight back at zero. The pipe begins at 0.94 of the length,
        // inside the casing, so the joint is hidden.
        var (side, back) = (Math.Sign(front.X), front - new Vector3(0f, 0f, length * 0.94f));
        var end = back + new Vector3(side * 0.34f, 0.1f, -0.42f);
        // Without caps the pipe stays open at the end, and the dark disc that follows sits inside
        // it at nine tenths of the way, so one looks into a black hole and not through the engine.
        made.Plated(Color.Hex("#4a3f38")).Loft([(back, radius * 0.62f), ((back + end) * 0.5f + new Vector3(side * 0.02f, 0.02f, 0f), radius * 0.6f), (end, radius * 0.56f)], 14, caps: false);
        made.Plated(Rubber).Cylinder(Vector3.Lerp(back, end, 0.9f), Vector3.Lerp(back, end, 0.92f), radius * 0.52f, 14);
    }

    /// <summary>A surface that tapers outwards.</summary>
    public static void Wing(MeshBuilder made, Vector3 root, Vector3 tip, float chord, float tipChord, float thick)
    {
        var way = (tip - root).Direction();
        // The thickness stands at right angles to the span, so a drooping wing isn't flattened.
        // Root and tip must differ, and not just in z, or there is no such direction. With 0.3 in
        // place of 0.5, the tip is 60 percent as thick in proportion as the root.
        var up = Vector3.Cross(Vector3.UnitZ, way).Direction();
        made.Skin([new(root, new Vector3(0f, 0f, chord * 0.5f), up * (thick * 0.5f), 0.45f), new(tip, new Vector3(0f, 0f, tipChord * 0.5f), up * (thick * 0.3f), 0.45f)], 14);
    }

    public static void Wheel(MeshBuilder made, Vector3 from, Vector3 hub, float radius)
    {
        made.Plated(Steel).Tube([from, Vector3.Lerp(from, hub, 0.55f), hub], 0.05f, 8);
        // Lathe turns its profile about the upright axis, so Sideways lays the tyre on its side to
        // roll forwards. The hub cap below is 0.105 to each side against the tyre's 0.1 and so
        // shows on both faces.
        made.Plated(Rubber).Push(hub, Sideways).Lathe([new(0f, -0.09f), new(radius * 0.8f, -0.1f), new(radius, -0.05f), new(radius, 0.05f), new(radius * 0.8f, 0.1f), new(0f, 0.09f)], 18).Pop();
        made.Plated(Steel).Push(hub, Sideways).Cylinder(new(0f, -0.105f, 0f), new(0f, 0.105f, 0f), radius * 0.42f, 12).Pop();
    }

    /// <summary>A bundle of tubes that looks forward.</summary>
    public static void RocketPod(MeshBuilder made, Vector3 middle, float radius, float length, int tubes, Color paint)
    {
        var (front, back) = (middle + new Vector3(0f, 0f, length * 0.5f), middle - new Vector3(0f, 0f, length * 0.5f));
        made.Plated(paint).Loft([(back, radius * 0.55f), (back + new Vector3(0f, 0f, 0.25f), radius), (front - new Vector3(0f, 0f, 0.06f), radius), (front, radius * 0.96f)], 18);
        made.Plated(Red).Cylinder(front - new Vector3(0f, 0f, 0.3f), front - new Vector3(0f, 0f, 0.2f), radius * 1.015f, 18);
        made.Plated(Rubber).Cylinder(front + new Vector3(0f, 0f, 0.004f), front + new Vector3(0f, 0f, 0.008f), radius * 0.2f, 10);
        for (var tube = 0; tube < tubes; tube++)
        {
            var (sin, cos) = MathF.SinCos(tube * MathF.Tau / tubes);
            // The tubes sit on a circle at 0.64 of the radius and are 0.25 wide to each side, so
            // they reach 0.89 and stay within the rim at 0.96. Up to seven fit side by side; with
            // eight, neighbours would be about 0.49 apart and overlap.
            var at = front + new Vector3(cos, sin, 0f) * (radius * 0.64f);
            made.Plated(Steel).Cylinder(at, at + new Vector3(0f, 0f, 0.03f), radius * 0.25f, 10);
            // The dark mouth lies 0.001 in front of the steel tube's end, so the two faces don't
            // share a plane and flicker.
            made.Plated(Rubber).Cylinder(at + new Vector3(0f, 0f, 0.031f), at + new Vector3(0f, 0f, 0.033f), radius * 0.2f, 10);
        }
    }

    /// <summary>A man who sits in a door, his legs outside, his rifle on his knee. He looks to +z; the origin is where he sits.</summary>
    public static MeshBuilder Gunner(Color cloth, Color vest, Color scarf)
    {
        var made = new MeshBuilder();
        made.Plated(cloth);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.Capsule(new(side * 0.1f, 0.06f, 0f), new(side * 0.15f, 0.09f, 0.44f), 0.085f, 10).Capsule(new(side * 0.15f, 0.08f, 0.46f), new(side * 0.16f, -0.36f, 0.5f), 0.065f, 10);
            // Cloth is set again after the boot because the next leg, and the torso after the
            // loop, take whatever paint is current.
            made.Plated(Rubber).BevelBox(new(side * 0.16f, -0.44f, 0.55f), new(0.1f, 0.1f, 0.27f), 0.03f).Plated(cloth);
        }

        made.Skin([Torso(0.02f, 0f, 0.17f, 0.12f), Torso(0.25f, 0.03f, 0.16f, 0.115f), Torso(0.5f, 0.08f, 0.21f, 0.125f), Torso(0.6f, 0.1f, 0.1f, 0.09f)], 14);
        made.Plated(vest).Skin([Torso(0.2f, 0.03f, 0.18f, 0.145f), Torso(0.48f, 0.085f, 0.2f, 0.155f)], 14);
        foreach (var pouch in (ReadOnlySpan<float>)[-0.11f, 0f, 0.11f]) made.BevelBox(new(pouch, 0.28f, 0.19f), new(0.09f, 0.13f, 0.06f), 0.015f);
        // Both hands on the rifle.
        made.Plated(cloth).Capsule(new(0.22f, 0.52f, 0.08f), new(0.26f, 0.3f, 0.16f), 0.055f, 8).Capsule(new(0.26f, 0.3f, 0.16f), new(0.08f, 0.37f, 0.33f), 0.045f, 8);
        made.Capsule(new(-0.22f, 0.52f, 0.08f), new(-0.22f, 0.33f, 0.3f), 0.055f, 8).Capsule(new(-0.22f, 0.33f, 0.3f), new(-0.02f, 0.4f, 0.58f), 0.045f, 8);
        made.Plated(Color.Hex("#a57a5c")).Ellipsoid(new(0f, 0.75f, 0.13f), new(0.085f, 0.115f, 0.1f), 14).Cylinder(new(0f, 0.58f, 0.1f), new(0f, 0.7f, 0.12f), 0.05f, 10);
        made.Plated(scarf).Ellipsoid(new(0f, 0.8f, 0.12f), new(0.1f, 0.095f, 0.115f), 14).Ellipsoid(new(0f, 0.67f, 0.14f), new(0.1f, 0.06f, 0.11f), 12);
        made.Plated(Dark).BevelBox(new(0f, 0.42f, 0.42f), new(0.05f, 0.09f, 0.42f), 0.012f).BevelBox(new(0.01f, 0.4f, 0.13f), new(0.045f, 0.12f, 0.22f), 0.015f).Cylinder(new(0f, 0.435f, 0.6f), new(0f, 0.435f, 1.02f), 0.016f, 8);
        made.BevelBox(new(0f, 0.31f, 0.4f), new(0.03f, 0.17f, 0.07f), 0.01f).Cylinder(new(0f, 0.5f, 0.3f), new(0f, 0.5f, 0.55f), 0.024f, 10);
        // He is added as a part of his own, outside the aircraft's body, so the body's Occlude
        // doesn't reach him and he gets one here at his own scale.
        return made.Occlude(0.12f, 0.5f);

        // Unlike a rib, this section lies flat, with its depth along z, so the torso is built by
        // stacking sections upwards in y. Moving z forward with height makes him lean.
        static MeshBuilder.Section Torso(float y, float z, float wide, float deep) => new(new Vector3(0f, y, z), new Vector3(wide, 0f, 0f), new Vector3(0f, 0f, deep), 0.25f);
    }
}
