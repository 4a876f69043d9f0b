/*
 * Describes five town gates, each a GateFace that ties a name to a method building its mesh and a
 * function choosing its material from a palette. The builders share one frame: the opening is
 * centred on x 0, the ground is y 0, and ornaments face negative z. GateWide sets where the posts
 * stand, GateHigh where the lintel begins, and GateClear roughly how far down the hangings come.
 * Colours are set on the MeshBuilder and stay until the next Painted call, so the order of the
 * chained calls matters.
 */
namespace Quellor.Content;

/// <summary>Gates that only this town has. See <see cref="GateFace"/> for the room that they have.</summary>
public sealed partial class Dustline
{
    private const float GateWide = 3.2f, GateHigh = 3f, GateClear = 2.35f;

    private static readonly Color Red = Color.Hex("#a53b2a"), Iron = Color.Hex("#56544e"), Clay = Color.Hex("#c99f6c"), PaleClay = Color.Hex("#e2c596");

    /// <summary>
    /// The palette is an argument because these fields are static and belong to no single map's
    /// kit. The builders are handed over as methods, not as finished meshes.
    /// </summary>
    private static readonly GateFace
        OldGate = new("Clay arch", ClayArch, static palette => palette.Plaster, 4.25f, 0.35f),
        BorderGate = new("Border gate", BorderPosts, static palette => palette.Concrete),
        TruckGate = new("Service gate", ServiceBay, static palette => palette.Sheet, LampOut: 0.41f),
        ParkingGate = new("Parking gate", ParkingPortal, static palette => palette.Concrete),
        RiverGate = new("Sluice gate", Sluice, static palette => palette.Brick, 4.4f, 0.35f);

    /// <summary>Clay pillars and a band of tiles; a carpet hangs half-way down.</summary>
    private static Mesh ClayArch()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The pillar is 0.82 wide around 1.98, so it spans 1.57 to 2.39. The lintel below ends
            // at 1.65 and so is buried in it on both sides.
            var middle = side * (GateWide * 0.5f + 0.38f);
            shape.Painted(Clay, PaleClay).BevelBox(new Vector3(middle, 1.9f, 0.02f), new Vector3(0.82f, 3.8f, 0.66f), 0.06f);
            // Three steps crown the pillar, whose top is 3.8: the first block fills 3.8 to 4.04,
            // and each later one is 0.28 narrower. They keep the pillar's colour because no
            // Painted call comes between.
            for (var step = 0; step < 3; step++) shape.BevelBox(new Vector3(middle, 3.92f + step * 0.24f, 0.02f), new Vector3(0.86f - step * 0.28f, 0.24f, 0.6f), 0.03f);
            // The pillar's face is at z -0.31 and a tile is 0.03 thick around -0.32, so half of it
            // is sunk in and no gap shows behind.
            for (var i = 0; i < 7; i++) shape.Painted(i % 2 == 0 ? Teal : Ivory).Push(new Vector3(middle, 0.75f + i * 0.42f, -0.32f), Look.Euler(0f, 0f, 45f)).Box(Vector3.Zero, new Vector3(0.22f, 0.22f, 0.03f)).Pop();
        }

        shape.Painted(Clay, PaleClay).BevelBox(new Vector3(0f, GateHigh + 0.4f, 0.02f), new Vector3(GateWide + 0.1f, 0.84f, 0.6f), 0.05f);
        for (var i = 0; i < 11; i++) shape.Painted(i % 2 == 0 ? Teal : Saffron).Push(new Vector3(-1.5f + i * 0.3f, GateHigh + 0.42f, -0.29f), Look.Euler(0f, 0f, 45f)).Box(Vector3.Zero, new Vector3(0.19f, 0.19f, 0.03f)).Pop();
        // Eight widths of 0.4 fill the opening from -1.6 to 1.6. The offset only lifts, by 0, 0.03
        // or 0.06, so the uneven hem never drops below GateClear and the upper edge vanishes into
        // the lintel.
        for (var i = 0; i < 8; i++) shape.Painted(i % 2 == 0 ? Red : Ivory).Box(new Vector3(-1.4f + i * 0.4f, (GateHigh + GateClear) * 0.5f + 0.03f * (i % 3), 0.02f), new Vector3(0.4f, GateHigh - GateClear, 0.03f));
        return shape.Build("Clay arch");
    }

    /// <summary>Posts in the colours of the other country, and a lattice that was pushed aside.</summary>
    private static Mesh BorderPosts()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            for (var i = 0; i < 9; i++) shape.Painted(i % 2 == 0 ? Red : Ivory).Box(new Vector3(side * (GateWide * 0.5f + 0.2f), 0.21f + i * 0.42f, 0.02f), new Vector3(0.46f, 0.42f, 0.62f));
            // The lattice has its origin at the post's outer side. Multiplying each x by side
            // mirrors it, so both halves stretch away from the opening.
            shape.Painted(Iron, Ivory).Push(new Vector3(side * (GateWide * 0.5f + 0.5f), 0f, -0.32f));
            foreach (var y in (ReadOnlySpan<float>)[0.2f, 2.6f]) shape.Box(new Vector3(side * 0.89f, y, 0f), new Vector3(2.02f, 0.08f, 0.07f));
            // The last bar ends at 5 * 0.32 + 0.3 = 1.9, just where the rails end. The two slants
            // lie 0.03 apart in z, so they pass each other instead of cutting through.
            for (var i = 0; i < 6; i++) shape.Cylinder(new Vector3(side * i * 0.32f, 0.2f, 0f), new Vector3(side * (i * 0.32f + 0.3f), 2.6f, 0f), 0.022f, 4, caps: false).Cylinder(new Vector3(side * (i * 0.32f + 0.3f), 0.2f, 0.03f), new Vector3(side * i * 0.32f, 2.6f, 0.03f), 0.022f, 4, caps: false);
            shape.Pop();
        }

        // The striped bar is 0.18 high around 2.47, so its underside at 2.38 stays above
        // GateClear.
        for (var i = 0; i < 8; i++) shape.Painted(i % 2 == 0 ? Red : Ivory).Box(new Vector3(-1.4f + i * 0.4f, GateClear + 0.12f, 0.04f), new Vector3(0.4f, 0.18f, 0.1f));
        return shape.Painted(Iron, Ivory).BevelBox(new Vector3(0f, GateHigh + 0.1f, 0.02f), new Vector3(GateWide + 0.9f, 0.2f, 0.5f), 0.02f).Build("Border gate");
    }

    /// <summary>The back of a workshop: tyres around the posts, strips of rubber above.</summary>
    private static Mesh ServiceBay()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(Iron, Ivory).BevelBox(new Vector3(side * (GateWide * 0.5f + 0.1f), 1.6f, 0.02f), new Vector3(0.24f, 3.2f, 0.5f), 0.02f);
            // Each tyre is 0.22 high, the same as the step, so five make a closed stack of 1.1.
            // The outline returns to its first point, which gives the ring its inner wall.
            for (var i = 0; i < 5; i++) shape.Painted(i % 2 == 0 ? Color.Hex("#262422") : Ivory).Push(new Vector3(side * (GateWide * 0.5f + 0.4f), i * 0.22f, -0.36f)).Lathe([new(0.17f, 0f), new(0.31f, 0.02f), new(0.34f, 0.11f), new(0.31f, 0.2f), new(0.17f, 0.22f), new(0.17f, 0f)], 12).Pop();
        }

        shape.Painted(Red, Ivory).BevelBox(new Vector3(0f, GateHigh + 0.28f, -0.06f), new Vector3(GateWide + 1.3f, 0.56f, 0.6f), 0.03f).Painted(Ivory).Box(new Vector3(0f, GateHigh + 0.14f, -0.37f), new Vector3(GateWide + 1.2f, 0.07f, 0.02f));
        // The added length is shared by both ends, so the lower edges step through 2.35, 2.32 and
        // 2.29. Every other strip sits 0.02 further back, which keeps neighbours out of one plane.
        for (var i = 0; i < 13; i++) shape.Painted(Color.Hex(i % 2 == 0 ? "#3b3a37" : "#4c4a45")).Box(new Vector3(-1.5f + i * 0.25f, (GateHigh + GateClear) * 0.5f, 0.02f + 0.02f * (i % 2)), new Vector3(0.24f, GateHigh - GateClear + 0.06f * (i % 3), 0.02f));
        return shape.Build("Service gate");
    }

    /// <summary>Bare concrete, arrows, and a tube that tells how high a van may be.</summary>
    private static Mesh ParkingPortal()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#a89c84"), Color.Hex("#d0c4aa"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The colour is set again for each side, since the stripes of the first pillar leave
            // the builder on Iron.
            shape.Painted(Color.Hex("#a89c84"), Color.Hex("#d0c4aa")).BevelBox(new Vector3(side * (GateWide * 0.5f + 0.28f), 1.75f, 0f), new Vector3(0.62f, 3.5f, 0.7f), 0.04f);
            // The bands are 0.03 larger than the pillar both ways and so stand 0.015 proud of it.
            // Four of 0.3 reach up to 1.2.
            for (var i = 0; i < 4; i++) shape.Painted(i % 2 == 0 ? Saffron : Iron).Box(new Vector3(side * (GateWide * 0.5f + 0.28f), 0.15f + i * 0.3f, 0f), new Vector3(0.65f, 0.3f, 0.73f));
        }

        shape.Painted(Indigo, Ivory).BevelBox(new Vector3(0f, GateHigh + 0.3f, 0f), new Vector3(GateWide + 0.1f, 0.62f, 0.64f), 0.03f);
        foreach (var x in (ReadOnlySpan<float>)[-1f, 0f, 1f]) shape.Painted(Ivory).Triangle(new(x - 0.2f, GateHigh + 0.45f, -0.33f), new(x + 0.2f, GateHigh + 0.45f, -0.33f), new(x, GateHigh + 0.15f, -0.33f), -Vector3.UnitZ);
        // With a radius of 0.08 around 2.47 the tube's underside is at 2.39. The closing
        // Painted(Iron) colours the rods that follow, which run from inside the tube into the
        // lintel.
        shape.Painted(Saffron).Cylinder(new Vector3(-1.5f, GateClear + 0.12f, -0.1f), new Vector3(1.5f, GateClear + 0.12f, -0.1f), 0.08f, 8).Painted(Iron);
        foreach (var x in (ReadOnlySpan<float>)[-1.3f, 1.3f]) shape.Cylinder(new Vector3(x, GateClear + 0.15f, -0.1f), new Vector3(x, GateHigh + 0.1f, -0.1f), 0.015f, 4, caps: false);
        return shape.Build("Parking gate");
    }

    /// <summary>Planks between dressed stones, lifted by a wheel that nobody turns any more.</summary>
    private static Mesh Sluice()
    {
        var shape = new MeshBuilder();
        for (var row = 0; row < 8; row++)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                shape.Painted(Clay.Times(0.8f + 0.07f * (row * 3 % 4)), PaleClay).BevelBox(new Vector3(side * (GateWide * 0.5f + (row % 2 == 0 ? 0.36f : 0.28f)), 0.24f + row * 0.48f, 0f), new Vector3(row % 2 == 0 ? 0.78f : 0.62f, 0.47f, 0.72f), 0.04f);
        shape.Painted(Clay, PaleClay).BevelBox(new Vector3(0f, GateHigh + 0.42f, 0f), new Vector3(GateWide + 0.1f, 0.8f, 0.6f), 0.05f);
        for (var i = 0; i < 8; i++) shape.Painted(Bark.Times(0.8f + 0.1f * (i % 3))).Box(new Vector3(-1.4f + i * 0.4f, (GateClear + GateHigh) * 0.5f, 0.02f), new Vector3(0.38f, GateHigh - GateClear, 0.08f));
        shape.Painted(Iron, Ivory).Box(new Vector3(0f, GateClear + 0.1f, -0.04f), new Vector3(GateWide, 0.1f, 0.06f));
        // The rods stand at z -0.4, clear of the lintel's face at -0.3. The small boxes reach from
        // -0.43 to -0.01 and so join each rod to the planks.
        foreach (var x in (ReadOnlySpan<float>)[-0.9f, 0.9f]) shape.Cylinder(new Vector3(x, GateClear, -0.4f), new Vector3(x, GateHigh + 0.9f, -0.4f), 0.045f, 6).Box(new Vector3(x, GateClear + 0.1f, -0.22f), new Vector3(0.09f, 0.08f, 0.42f));
        return shape.Build("Sluice gate");
    }
}
