/*
 * Builds two farm machines as single meshes, out of boxes, cylinders and one extruded side view.
 * Tractor and Harvester each fill one MeshBuilder from the body outwards, let Wheels add both
 * axles, and finish with occlusion against a floor at y = 0. Order matters in the chains: a colour
 * set by Painted holds for all shapes until the next one, and each Push needs its Pop, or later
 * parts land in a moved frame.
 */
namespace Quellor.Content;

/// <summary>Machines of a farm. They stand along z, around their foot, and look towards +z.</summary>
internal static class FarmMachines
{
    private static readonly Color Rubber = Color.Hex("#1d1d1c"), Glass = Color.Hex("#26343a"), Iron = Color.Hex("#4b4a45"), Bright = Color.Hex("#908d82");

    /// <summary>3.3 m long, 1.9 wide and 2.4 high.</summary>
    public static Mesh Tractor()
    {
        Color blue = Color.Hex("#39607a"), light = Color.Hex("#86a8bb");
        var shape = new MeshBuilder().Painted(blue, light).BevelBox(new Vector3(0f, 1.12f, 0.75f), new Vector3(0.72f, 0.62f, 1.7f), 0.06f);
        shape.Painted(Iron, Bright).BevelBox(new Vector3(0f, 0.7f, 0.2f), new Vector3(0.5f, 0.42f, 2.7f), 0.04f).BevelBox(new Vector3(0f, 1.1f, 1.61f), new Vector3(0.6f, 0.52f, 0.04f), 0.01f);
        // Six bars from y = 0.92 to 1.32, their backs on the front of the plate at z = 1.63.
        for (var i = 0; i < 6; i++) shape.Painted(Color.Hex("#232625")).Box(new Vector3(0f, 0.92f + i * 0.08f, 1.64f), new Vector3(0.5f, 0.03f, 0.02f));
        shape.Painted(Color.Hex("#e9dfc2"));
        foreach (var x in (ReadOnlySpan<float>)[-0.24f, 0.24f]) shape.Cylinder(new Vector3(x, 1.34f, 1.6f), new Vector3(x, 1.34f, 1.66f), 0.07f, 10);
        // The pipe starts at 1.4, just under the top of the bonnet at 1.43, so no gap shows at its
        // foot.
        shape.Painted(Iron).Cylinder(new Vector3(0.28f, 1.4f, 1f), new Vector3(0.28f, 2.3f, 1f), 0.045f, 8);
        // A cab of four posts, mudguards, a seat.
        shape.Painted(blue, light).BevelBox(new Vector3(0f, 2.36f, -0.72f), new Vector3(1.36f, 0.1f, 1.4f), 0.04f);
        foreach (var x in (ReadOnlySpan<float>)[-0.6f, 0.6f])
        {
            // Posts reach from 1.15 to 2.35, a little into the roof, whose underside is at 2.31.
            foreach (var z in (ReadOnlySpan<float>)[-1.32f, -0.1f]) shape.BevelBox(new Vector3(x, 1.75f, z), new Vector3(0.07f, 1.2f, 0.07f), 0.015f);
            shape.BevelBox(new Vector3(x * 1.2f, 1.52f, -0.85f), new Vector3(0.42f, 0.07f, 1.25f), 0.03f);
            // Tilted in a frame of its own around its middle, then popped, so the next side starts
            // straight again.
            shape.Push(new Vector3(x * 1.2f, 1.28f, -0.16f), Look.Euler(-58f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.42f, 0.06f, 0.62f), 0.02f).Pop();
        }

        // The pane is 1.14 wide between posts that stand 1.13 apart, so its edges sink into them.
        shape.Painted(Glass, Color.Hex("#5b7078")).Box(new Vector3(0f, 1.95f, -0.1f), new Vector3(1.14f, 0.74f, 0.02f));
        shape.Painted(Color.Hex("#2b2a27")).BevelBox(new Vector3(0f, 1.24f, -0.8f), new Vector3(0.5f, 0.14f, 0.46f), 0.05f).BevelBox(new Vector3(0f, 1.5f, -1.04f), new Vector3(0.5f, 0.5f, 0.1f), 0.04f).Box(new Vector3(0f, 1.04f, -0.8f), new Vector3(0.2f, 0.28f, 0.2f));
        // Big wheels behind, small ones in front. These and the lamps give the length: -0.85 -
        // 0.78 = -1.63 to 1.66, about 3.3 m.
        Wheels(shape, -0.85f, 0.78f, 0.76f, 0.36f);
        Wheels(shape, 1.2f, 0.42f, 0.62f, 0.22f);
        return shape.Occlude(0.4f, 0.5f, floor: 0f).Build("Tractor");
    }

    /// <summary>A combine that stopped in the middle of a row: 7 m long with its reel, 4 wide, 3.4 high.</summary>
    public static Mesh Harvester()
    {
        Color red = Color.Hex("#a8402c"), light = Color.Hex("#d98a72"), cream = Color.Hex("#d8cca8");
        var shape = new MeshBuilder();
        // A quarter turn lays the side view along z: a point at 3.5 ends up at z = -3.5, one at
        // -0.5 at z = 0.5. The shift of -0.95 is half the depth of 1.9 and centres the body.
        shape.Push(new Vector3(-0.95f, 0f, 0f), Look.Yaw(90f));
        // The side view runs along -x here, front first.
        shape.Painted(red, light).Extrude([new(3.4f, 1.25f), new(3.5f, 2.2f), new(2.9f, 2.75f), new(0.2f, 2.9f), new(-0.4f, 2.7f), new(-0.5f, 1.15f), new(1.4f, 0.85f)], 1.9f, 0.06f).Pop();
        shape.Painted(cream, Color.White).BevelBox(new Vector3(0f, 3f, -1.5f), new Vector3(2.1f, 0.55f, 1.9f), 0.06f);
        shape.Painted(Iron, Bright).BevelBox(new Vector3(0f, 3.28f, -1.5f), new Vector3(1.7f, 0.08f, 1.5f), 0.02f);
        // The cab sits high behind the reel.
        shape.Painted(cream, Color.White).BevelBox(new Vector3(0f, 3.3f, 0.75f), new Vector3(1.6f, 0.12f, 1.5f), 0.04f).BevelBox(new Vector3(0f, 2.02f, 0.8f), new Vector3(1.5f, 0.2f, 1.3f), 0.03f);
        // Posts run from 2.1 to 3.3 and so end inside the cab's floor and roof.
        foreach (var x in (ReadOnlySpan<float>)[-0.7f, 0.7f])
            foreach (var z in (ReadOnlySpan<float>)[0.18f, 1.38f]) shape.BevelBox(new Vector3(x, 2.7f, z), new Vector3(0.08f, 1.2f, 0.08f), 0.015f);
        shape.Painted(Glass, Color.Hex("#5b7078")).Box(new Vector3(0f, 2.7f, 1.38f), new Vector3(1.34f, 1.1f, 0.03f));
        foreach (var x in (ReadOnlySpan<float>)[-0.71f, 0.71f]) shape.Box(new Vector3(x, 2.7f, 0.78f), new Vector3(0.03f, 1.1f, 1.1f));
        // Feeder, header and reel.
        shape.Painted(red, light).Push(new Vector3(0f, 0.98f, 1.35f), Look.Euler(24f, 0f)).BevelBox(Vector3.Zero, new Vector3(1.1f, 0.6f, 1.7f), 0.04f).Pop();
        // Still in the red of the feeder above, since Pop restores the frame and the next Painted
        // comes only after the side plates.
        shape.BevelBox(new Vector3(0f, 0.62f, 2.3f), new Vector3(4f, 0.9f, 0.14f), 0.03f).BevelBox(new Vector3(0f, 0.2f, 2.75f), new Vector3(4f, 0.1f, 0.95f), 0.02f);
        foreach (var x in (ReadOnlySpan<float>)[-1.97f, 1.97f]) shape.BevelBox(new Vector3(x, 0.5f, 2.8f), new Vector3(0.1f, 0.7f, 1.2f), 0.03f);
        shape.Painted(Iron, Bright);
        foreach (var x in (ReadOnlySpan<float>)[-1.95f, 1.95f]) shape.BevelBox(new Vector3(x, 0.95f, 2.67f), new Vector3(0.06f, 0.1f, 0.8f), 0.01f);
        // Axle of the reel. Bats and spokes below repeat its y = 0.95 and z = 3, so move all of
        // them together.
        shape.Painted(cream, Color.White).Cylinder(new Vector3(-1.97f, 0.95f, 3f), new Vector3(1.97f, 0.95f, 3f), 0.05f, 6);
        for (var bat = 0; bat < 6; bat++)
        {
            // A spoke 0.52 long in the plane of y and z. Bats stand 60 degrees apart from 12 on,
            // and the lowest one hangs at about y = 0.46, clear of the header's floor at 0.25.
            var way = Look.Euler(bat * 60f + 12f, 0f).Forward() * 0.52f;
            shape.BevelBox(new Vector3(0f, 0.95f, 3f) + way, new Vector3(3.8f, 0.07f, 0.07f), 0.01f);
            // Spokes go without caps, as their ends are hidden in the axle and the bat.
            foreach (var x in (ReadOnlySpan<float>)[-1.8f, 0f, 1.8f]) shape.Cylinder(new Vector3(x, 0.95f, 3f), new Vector3(x, 0.95f, 3f) + way, 0.02f, 4, caps: false);
        }

        // The spout for the grain, folded back, and an exhaust.
        shape.Painted(cream, Color.White).Tube([new(1.05f, 1.7f, -0.4f), new(1.16f, 3.1f, -0.4f), new(1.16f, 3.05f, -3.4f)], 0.15f, 8);
        // Its upper end, at 3.4, is the highest point of the machine.
        shape.Painted(Iron).Cylinder(new Vector3(-0.7f, 2.8f, -2.6f), new Vector3(-0.7f, 3.4f, -2.6f), 0.07f, 8);
        Wheels(shape, 0.7f, 0.84f, 1.2f, 0.5f);
        Wheels(shape, -2.6f, 0.5f, 0.85f, 0.3f);
        // Joins the rear axle to the body: it reaches from 0.46, just under the axle's middle at
        // 0.5, up to 1.14, past the body's underside at about 1.09.
        shape.Painted(Iron, Bright).BevelBox(new Vector3(0f, 0.8f, -2.6f), new Vector3(0.34f, 0.68f, 0.3f), 0.03f);
        return shape.Occlude(0.5f, 0.5f, floor: 0f).Build("Harvester");
    }

    /// <summary>
    /// Adds one axle with a wheel at each end. Here half is the distance from the middle to the
    /// middle of a tyre, and the axle lies at the height of the radius, so the wheels stand on y =
    /// 0.
    /// </summary>
    private static void Wheels(MeshBuilder shape, float z, float radius, float half, float wide)
    {
        shape.Painted(Iron).Cylinder(new Vector3(-half, radius, z), new Vector3(half, radius, z), 0.08f, 8, caps: false);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Both carry the sign of the side, which mirrors the wheel. For the tractor's rear
            // axle, 0.76 and 0.36 give tyres from 0.58 to 0.94.
            float outer = side * (half + wide * 0.5f), inner = side * (half - wide * 0.5f);
            // The tyre is 4 % smaller than the radius to leave room for the cleats: with 0.78 it
            // is 0.749, and the cleats reach about 0.78.
            shape.Painted(Rubber).Cylinder(new Vector3(inner, radius, z), new Vector3(outer, radius, z), radius * 0.96f, 18);
            // Cleats.
            for (var i = 0; i < 18; i++)
                shape.Push(new Vector3((inner + outer) * 0.5f, radius, z), Look.Euler(i * 20f, 0f)).Push(new Vector3(0f, radius * 0.97f, 0f), Look.Yaw(i % 2 == 0 ? 28f : -28f)).Box(Vector3.Zero, new Vector3(wide * 0.9f, 0.05f, 0.06f)).Pop().Pop();
            // The hub starts 3 cm inside the tyre and stands 1.4 cm proud of it, so the two faces
            // never share a plane and flicker.
            shape.Painted(Color.Hex("#c8a23c"), Color.Hex("#ecd48a")).Cylinder(new Vector3(outer - side * 0.03f, radius, z), new Vector3(outer + side * 0.014f, radius, z), radius * 0.54f, 12);
        }
    }
}
