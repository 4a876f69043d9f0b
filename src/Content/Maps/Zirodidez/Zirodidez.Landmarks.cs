/*
 * Builds the tall structures round the rim of the port, and two heaps of salt, from procedural
 * meshes. BuildOutskirts is the entry and hands foot positions in map coordinates to the builders.
 * Silo, Chimney and LampTower model their steel or brick round a local origin, and the kit then
 * moves the result to the foot. What is seen and what is solid are made separately, so a change of
 * shape has to be carried over to the collider. Rust serves as a colouring callback, while
 * Railing, Ladder and Truss append to the MeshBuilder they are given.
 */
namespace Quellor.Content;

/// <summary>What rises over the walls, so that one always knows where one is.</summary>
public sealed partial class Zirodidez
{
    private void BuildOutskirts()
    {
        _kit.Group("Landmarks");
        Silo(new Vector3(43f, 0f, -38.5f), 3.5f, 16f);
        Chimney(new Vector3(-26.5f, 0f, 45.4f));
        LampTower(new Vector3(-44f, 0f, 18.5f), 15f);
        Crane(new Vector3(-20.25f, Quay, -39.75f), yaw: 180f);
        Gantry();
        // Taken repeats this heap's footprint with a margin of 0.3, which keeps litter from being
        // strewn into it, so move both together.
        _kit.Mound("Salt mound", (-33f, -27f), (-31.5f, -26f), 2.6f, Salt);
        _kit.Mound("Salt mound", (36f, 43f), (35.5f, 39f), 2.2f, Salt);
    }

    /// <summary>
    /// The profile is a chain of (radius, height) pairs turned about the y axis. Its upper points
    /// are measured down from height, so the roof keeps its shape when the silo grows: at 16 the
    /// wall ends at 13.6, the ledge at 13.9 and the tip at 15.65. The spout's lower end and the
    /// sign use fixed heights and don't follow.
    /// </summary>
    private void Silo(Vector3 foot, float radius, float height)
    {
        var body = new MeshBuilder();
        body.Lathe([new(radius, 0f), new(radius, 0.5f), new(radius - 0.12f, 0.55f), new(radius - 0.12f, height - 2.4f), new(radius, height - 2.35f), new(radius, height - 2.1f), new(radius * 0.55f, height - 0.7f), new(0f, height - 0.35f)], 24);
        body.Repaint((at, _, color) => Rust(at, color, height));
        var made = _kit.Put("Silo", body.Build("Silo"), _kit.Palette.Plates, foot);
        // A plain 14-sided cylinder up to height - 1 replaces the lathed outline as convex hull;
        // at a height of 16 the tip rises 0.65 above it.
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, height - 1f, 0f), radius, 14).Build("Silo"), true));

        var fittings = new MeshBuilder().Painted(Color.Hex("#6b7376"), Color.Hex("#9fa8aa"));
        // At a height of 16 the hoops sit at 2.9, 5.5, 8.1 and 10.7, since 13.3 fails the test
        // against 13. The wall is inset by 0.12 and a hoop by 0.09, so it stands out by 0.03.
        for (var y = 2.9f; y < height - 3f; y += 2.6f) fittings.Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.14f, 0f), radius - 0.09f, 24, caps: false);
        Railing(fittings, radius + 0.35f, height - 2.1f);
        Ladder(fittings, new Vector3(-radius - 0.1f, 0f, 0f), height - 2f);
        fittings.Painted(Color.Hex("#7d5b45")).Tube([new(0f, height - 0.5f, 0f), new(0f, height + 1.3f, 0f), new(-1.2f, height + 2f, 0f), new(-7f, 9.5f, 3.4f), new(-7f, 8.2f, 3.4f)], 0.32f, 8);
        _kit.Backdrop("Silo fittings", fittings.Build("Silo fittings"), _kit.Palette.Painted, foot, shadows: true);
        // A sign's yaw points into the surface it hangs on: 135 is south-east, while the offset
        // leads north-west from the silo's axis.
        _kit.Sign("7", foot + new Vector3(-1f, 0f, 1f).Direction() * (radius - 0.05f) + new Vector3(0f, 10.4f, 0f), 135f, 2.3f, Color.Hex("#39525a"));
    }

    private void Chimney(Vector3 foot)
    {
        const float Height = 34f;
        var body = new MeshBuilder();
        body.BevelBox(new Vector3(0f, 1.3f, 0f), new Vector3(3.6f, 2.6f, 3.6f), 0.08f);
        // The last three points turn inwards and go down by 1, which leaves an open flue with a
        // floor at 33 instead of a flat lid.
        body.Lathe([new(1.75f, 2.6f), new(1.5f, 4f), new(1.42f, 10f), new(1.3f, 18f), new(1.2f, 25f), new(1.1f, 32f), new(1.28f, 32.4f), new(1.28f, 33.5f), new(1f, Height), new(0.85f, Height), new(0.85f, Height - 1f), new(0f, Height - 1f)], 16, 20f);
        // Above 24 the stack is banded in steps of 3.4, and even steps get the reddish tint:
        // height 25 gives 0 and is tinted, 28 gives 1 and gets rust, 32 gives 2 and is tinted
        // again.
        body.Repaint((at, _, color) => at.Y > 24f && (int)((at.Y - 24f) / 3.4f) % 2 == 0 ? new Color(1f, 0.62f, 0.5f) : Rust(at, color, 60f));
        var made = _kit.Put("Brick chimney", body.Build("Brick chimney"), _kit.Palette.Brick, foot);
        // Base and shaft have a collider each, because one convex hull round both would fill the
        // step between the wide block and the slim stack.
        made.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, 1.3f, 0f), new Vector3(3.6f, 2.6f, 3.6f)));
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Cylinder(new Vector3(0f, 2.6f, 0f), new Vector3(0f, 33.5f, 0f), 1.52f, 14, 1.1f).Build("Brick chimney"), true));
        var rings = new MeshBuilder { Paint = Color.Hex("#3f3d3c") };
        // The radii follow the taper of the lathed stack and add about 0.02. At height 8 the stack
        // measures about 1.45 and the ring 1.47, so a new profile needs new radii here.
        foreach (var (y, radius) in (ReadOnlySpan<(float, float)>)[(8f, 1.47f), (14f, 1.38f), (20f, 1.29f), (26f, 1.21f)]) rings.Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.16f, 0f), radius, 16, caps: false);
        // The lean follows the taper: the upper end is at height 30.6 and x 1.17, just outside the
        // stack's 1.12.
        Ladder(rings, new Vector3(1.55f, 2.6f, 0f), 28f, lean: 0.38f);
        _kit.Backdrop("Chimney rings", rings.Build("Chimney rings"), _kit.Palette.Painted, foot, shadows: true);
        _kit.Beacon(foot + new Vector3(0f, Height + 0.2f, 0f));
    }

    /// <summary>Four legs on a concrete foot, flood lights on top.</summary>
    private void LampTower(Vector3 foot, float height)
    {
        var block = new Piece("Concrete foot");
        // The foot is modelled in map coordinates, hence foot in both corners, whereas the frame
        // below is modelled round the origin and moved by Put.
        block.Bevelled(foot + new Vector3(-1.5f, 0f, -1.5f), foot + new Vector3(1.5f, 1.1f, 1.5f), 0.08f).Stand(_kit.Root, _kit.Palette.Concrete);
        var frame = new MeshBuilder { Paint = Color.Hex("#a4553c") };
        // Gives the middle of a leg at height y. Corners 0 to 3 run round the square, so corner +
        // 1 is a neighbour and not the one across. The half width shrinks from 1.2 at the ground
        // to 0.6 at the top. One cable in Cables ends on corner 1 at height 13.5, so moving the
        // tower leaves it hanging.
        Vector3 Leg(int corner, float y)
        {
            var half = Maths.Lerp(1.2f, 0.6f, y / height);
            return new Vector3(corner is 0 or 3 ? -half : half, y, corner < 2 ? -half : half);
        }

        for (var corner = 0; corner < 4; corner++)
        {
            var next = (corner + 1) % 4;
            frame.Cylinder(Leg(corner, 1f), Leg(corner, height), 0.09f, 5, caps: false);
            for (var y = 1.1f; y < height - 1f; y += 2.8f)
            {
                // The last diagonal would overshoot: from 12.3 it would climb to 15.1, so it is
                // cut at the tower's height of 15.
                frame.Cylinder(Leg(corner, y), Leg(next, Math.Min(y + 2.8f, height)), 0.045f, 4, caps: false);
                frame.Cylinder(Leg(corner, y), Leg(next, y), 0.045f, 4, caps: false);
            }
        }

        frame.Painted(Color.Hex("#59626a"), Color.Hex("#97a1a6")).BevelBox(new Vector3(0f, height, 0f), new Vector3(1.9f, 0.12f, 1.9f), 0.02f);
        frame.Cylinder(new Vector3(0f, height, 0f), new Vector3(0f, height + 1f, 0f), 0.04f, 5, caps: false);
        foreach (var side in (ReadOnlySpan<float>)[-0.6f, 0.6f]) frame.Box(new Vector3(0.92f, height + 0.24f, side), new Vector3(0.06f, 0.4f, 0.2f));
        Ladder(frame, new Vector3(1.2f, 1f, 0f), height - 1f, lean: 0.22f);
        var made = _kit.Put("Tower steel", frame.Build("Lamp tower"), _kit.Palette.Painted, foot);
        made.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, height, 0f), new Vector3(1.9f, 0.12f, 1.9f)));
        const float Part = 3f;
        // A leaning leg is covered by upright boxes, five of 3 each at a height of 15, and the leg
        // shifts by just 0.12 within one. The lambda captures the loop variables themselves, so it
        // relies on Add calling it before the loop moves on.
        for (var corner = 0; corner < 4; corner++)
            for (var y = Part * 0.5f; y < height; y += Part)
                made.Add<BoxCollider>(box => (box.Center, box.Size) = (Leg(corner, y), new Vector3(0.24f, Part, 0.24f)));
        foreach (var side in (ReadOnlySpan<float>)[-0.6f, 0.6f]) _kit.WallLamp(foot + new Vector3(1f, height + 0.35f, side), 90f, 45f, 24f);
        _kit.Beacon(foot + new Vector3(0f, height + 1.1f, 0f));
    }

    private static Color Rust(Vector3 at, Color color, float height)
    {
        // Height is scaled far less than x and z, which draws the patches out into vertical
        // streaks.
        var patch = Noise.Layered(at.X * 0.5f + at.Z * 0.7f + 13f, at.Y * 0.16f + 5f, 3);
        // Rust sets in where patch passes 0.5, is full at 0.7, and grows with height. A patch of
        // 0.6 at half height gives 0.5 * 0.7 = 0.35, which the next line turns into a blend of
        // about 0.26.
        var rusty = Maths.SmoothStep(0f, 1f, (patch - 0.5f) * 5f) * (0.4f + 0.6f * Maths.Clamp01(at.Y / height));
        return Color.Lerp(color.Times(0.82f + 0.18f * patch), new Color(0.72f, 0.47f, 0.33f), rusty * 0.75f);
    }

    private static void Railing(MeshBuilder shape, float radius, float y)
    {
        shape.Cylinder(new Vector3(0f, y - 0.08f, 0f), new Vector3(0f, y, 0f), radius, 24);
        // Sixteen posts at 22.5 degrees make a full turn, and step 16 falls on step 0 again, so
        // the last rail closes the ring. Change count and angle together.
        for (var i = 0; i < 16; i++)
        {
            Vector3 At(int step, float up) => Look.Yaw(step * 22.5f).Forward() * (radius - 0.05f) + Vector3.UnitY * (y + up);
            shape.Cylinder(At(i, 0f), At(i, 1.05f), 0.025f, 4, caps: false);
            foreach (var up in (ReadOnlySpan<float>)[0.55f, 1.05f]) shape.Cylinder(At(i, up), At(i + 1, up), 0.022f, 4, caps: false);
        }
    }

    /// <param name="lean">How much farther west than its foot its upper end is.</param>
    private static void Ladder(MeshBuilder shape, Vector3 foot, float height, float lean = 0f)
    {
        foreach (var side in (ReadOnlySpan<float>)[-0.22f, 0.22f]) shape.Cylinder(foot + new Vector3(0f, 0f, side), foot + new Vector3(-lean, height, side), 0.025f, 4, caps: false);
        // Rungs shift west in proportion to their height, which keeps them between the leaning
        // rails. They span z, so the ladder is climbed along x.
        for (var y = 0.4f; y < height; y += 0.6f) shape.Box(foot + new Vector3(-lean * y / height, y, 0f), new Vector3(0.03f, 0.03f, 0.44f));
    }

    /// <summary>Three chords with zigzag ties between them.</summary>
    private static void Truss(MeshBuilder shape, Vector3 from, Vector3 to, float deep, Color paint)
    {
        shape.Painted(paint);
        var along = to - from;
        // From here to Pop, z runs along the truss and the origin is at from. Without the Pop,
        // whatever is added to the shape later would land in this frame too.
        shape.Push(from, Look.Along(along));
        var length = along.Length();
        Vector3 Chord(int chord, float z) => chord switch { 0 => new Vector3(-deep * 0.45f, 0f, z), 1 => new Vector3(deep * 0.45f, 0f, z), _ => new Vector3(0f, deep, z) };
        for (var chord = 0; chord < 3; chord++)
        {
            shape.Cylinder(Chord(chord, 0f), Chord(chord, length), 0.08f, 5, caps: false);
            // Ties start every 1.5 and the last is cut at the end. No tie starts within 0.5 of the
            // end, which avoids a stub: at length 10 the last runs from 9 to 10.
            for (var z = 0f; z < length - 0.5f; z += 1.5f) shape.Cylinder(Chord(chord, z), Chord((chord + 1) % 3, Math.Min(z + 1.5f, length)), 0.04f, 4, caps: false);
        }

        shape.Pop();
    }
}
