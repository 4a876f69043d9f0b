/*
 * Fills the refinery hall with machines and stock, starting from BuildWorks. The machines are
 * placed so that they meet: the belt's upper end is over the packing hopper, and the brine tanks'
 * pipes run into one another. Drum, hopper and belt legs are modelled in map coordinates as a
 * Piece, while belt and tanks are modelled locally and then moved into place. Paint is a state of
 * the builder and holds for the shapes added after it, so the order of the Painted calls matters.
 */
namespace Quellor.Content;

/// <summary>What the refinery did with its salt: it ran from the pans over a belt through the drum that dried it, into sacks.</summary>
public sealed partial class Zirodidez
{
    private static readonly Color Rusty = Color.Hex("#9a6a4c"), Worn = Color.Hex("#c9ab8c"), Faded = Color.Hex("#3f7078"), Iron = Color.Hex("#5a6264");

    private void BuildWorks()
    {
        _kit.Group("Works");
        DryingDrum(new Vector3(-0.4f, 1.95f, 20.2f), 5.6f, 0.95f);
        PackingTower(new Vector3(-6.9f, 0f, 20f));
        // The upper end at 4.55 is above the hopper's top at 4 and within its 1.9 square round
        // (-6.9, 20). Move the hopper and this end has to follow.
        Belt(new Vector3(-11.9f, 0.9f, 24.7f), new Vector3(-7.4f, 4.55f, 20.5f));
        // The tanks are 3.2 apart because a tank's pipe reaches 3.2 east at height + 1.5: the
        // first one's ends over the middle of the second at 5.9.
        foreach (var x in (ReadOnlySpan<float>)[-0.6f, 2.6f]) BrineTank(new Vector3(x, 0f, 34.4f), 1.15f, 4.4f);
        // Takes over from the second tank, whose pipe ends at x 5.8. Starting at 5.7 overlaps the
        // two and hides the joint.
        _kit.Backdrop("Brine pipe", new MeshBuilder().Painted(Faded).Tube([new(5.7f, 5.9f, 34.4f), new(6f, 5.9f, 34.3f), new(6.1f, 5.95f, 34f), new(6.1f, 6.6f, 32f)], 0.12f, 8).Build("Brine pipe"), _kit.Palette.Plates, shadows: true);
        TravellingHook(3.3f);

        _kit.SackStack("Salt sacks", (-11f, -9f), (18.6f, 19.6f), 1.3f, Surfaces.Sack());
        _kit.SackStack("Salt sacks", (-23.3f, -21.3f), (18.9f, 20.4f), 1.75f, Surfaces.Sack());
        _kit.SackStack("Salt sacks", (-20.7f, -18.7f), (18.7f, 19.7f), 0.9f, Surfaces.Sack());

        // The fitters' corner.
        _kit.PutOpen("Wood bench", Props.Desk(), _kit.Palette.Wood, new Vector3(14.1f, 0f, 20.3f), 90f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(14.3f, 0f, 22.2f), 270f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(12.4f, 0f, 18.65f), 180f);
        _kit.PutSolid("Crate", Props.CrateStack(), _kit.Palette.Wood, new Vector3(13.2f, 0f, 29.4f), 12f);
    }

    /// <summary>A long drum on rollers, with its furnace at the east end and a chimney through the roof.</summary>
    /// <param name="west">The middle of its west end.</param>
    private void DryingDrum(Vector3 west, float length, float radius)
    {
        var drum = new Piece("Drying drum steel");
        // The east end is 0.1 lower, so the drum slopes towards the furnace.
        var east = west + new Vector3(length, -0.1f, 0f);
        drum.Shape.Painted(Rusty).Cylinder(west, east, radius, 24);
        drum.Shape.Painted(Iron);
        // The hoops at 0.22 and 0.78 are the ones that run on rollers; the loop below uses the
        // same two shares.
        foreach (var share in (ReadOnlySpan<float>)[0.03f, 0.22f, 0.5f, 0.78f])
        {
            var at = Vector3.Lerp(west, east, share);
            drum.Shape.Cylinder(at, at + new Vector3(0.16f, 0f, 0f), radius + 0.08f, 24);
        }

        // The solid box is level and takes its height from the west end, leaving the slope of 0.1
        // out of account.
        drum.Solid(new Vector3(west.X, west.Y - radius, west.Z - radius), new Vector3(east.X, west.Y + radius, west.Z + radius));
        foreach (var share in (ReadOnlySpan<float>)[0.22f, 0.78f])
        {
            // A hoop is 0.16 wide and starts at its share, so 0.08 more puts the cradle under its
            // middle.
            var x = Maths.Lerp(west.X, east.X, share) + 0.08f;
            // Set anew on each round, since the rollers leave the paint at Iron.
            drum.Shape.Painted(new Color(0.42f, 0.41f, 0.39f), new Color(0.6f, 0.59f, 0.56f));
            drum.Bevelled(new Vector3(x - 0.3f, 0f, west.Z - 0.9f), new Vector3(x + 0.3f, 0.72f, west.Z + 0.9f), 0.04f);
            drum.Shape.Painted(Iron);
            // Roller height and spacing are fixed numbers that suit an axis near 1.95 and a radius
            // of 0.95. With another drum they would float below it or cut into it.
            foreach (var side in (ReadOnlySpan<float>)[-0.55f, 0.55f]) drum.Shape.Cylinder(new Vector3(x - 0.14f, 0.9f, west.Z + side), new Vector3(x + 0.14f, 0.9f, west.Z + side), 0.2f, 12);
        }

        var furnace = new Vector3(east.X + 0.1f, 0f, west.Z);
        drum.Shape.Painted(Faded, Worn);
        // The housing begins exactly at the drum's east end, as furnace lies 0.1 beyond it and the
        // corner goes back by 0.1.
        drum.Bevelled(furnace + new Vector3(-0.1f, 0f, -1.05f), furnace + new Vector3(0.75f, 3.1f, 1.05f), 0.05f);
        drum.Shape.Painted(Iron, Worn).BevelBox(furnace + new Vector3(0.77f, 1.3f, 0f), new Vector3(0.08f, 0.8f, 0.9f), 0.02f);
        drum.Shape.Painted(Rusty).Cylinder(furnace + new Vector3(0.3f, 3.1f, 0f), furnace + new Vector3(0.3f, 11.6f, 0f), 0.24f, 12);
        drum.StandAsSeen(_kit.Root, _kit.Palette.Painted);
    }

    /// <summary>A hopper on legs, with a sack below its mouth.</summary>
    private void PackingTower(Vector3 foot)
    {
        // Heights from the floor up: Mouth is the funnel's lower end, Shoulder where it meets the
        // box, Top the box's upper edge. Half is the distance of the legs from the middle.
        const float Half = 1f, Mouth = 1.55f, Shoulder = 2.7f, Top = 4f;
        var tower = new Piece("Packing hopper steel");
        tower.Shape.Painted(Iron, Worn);
        foreach (var x in (ReadOnlySpan<float>)[-Half, Half])
            foreach (var z in (ReadOnlySpan<float>)[-Half, Half])
                tower.Bevelled(foot + new Vector3(x - 0.07f, 0f, z - 0.07f), foot + new Vector3(x + 0.07f, Shoulder + 0.3f, z + 0.07f), 0.015f);
        tower.Shape.Painted(Faded, Worn).BevelBox(foot + new Vector3(0f, (Shoulder + Top) * 0.5f, 0f), new Vector3(1.9f, Top - Shoulder, 1.9f), 0.03f);
        // A cylinder with four sides makes the funnel. The turn of 45 degrees sets its flat sides
        // parallel to the box, and a corner radius of 1.3 gives a half width of about 0.92 against
        // the box's 0.95.
        tower.Shape.Push(foot, Look.Yaw(45f)).Cylinder(new Vector3(0f, Mouth, 0f), new Vector3(0f, Shoulder, 0f), 0.22f, 4, Half * 1.3f).Pop();
        tower.Solid(foot + new Vector3(-0.95f, Mouth + 0.4f, -0.95f), foot + new Vector3(0.95f, Top, 0.95f));
        tower.Shape.Painted(Iron, Worn);
        tower.Bevelled(foot + new Vector3(-0.45f, 0f, -0.45f), foot + new Vector3(0.45f, 0.35f, 0.45f), 0.02f);
        tower.StandAsSeen(_kit.Root, _kit.Palette.Painted);
        // The quarter turn about z stands the sack on end, between the plinth at 0.35 and the
        // funnel's mouth at 1.55.
        _kit.Backdrop("Open sack", new MeshBuilder().Push(new Vector3(0f, 0.78f, 0f), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI * 0.5f)).Append(Props.Sack(0.8f, 0.5f, 0.42f)).Pop().Build("Open sack"), Surfaces.Sack(), foot, shadows: true);
    }

    /// <summary>Carries salt up, over the heads of whoever walks below its upper end.</summary>
    private void Belt(Vector3 low, Vector3 high)
    {
        // The mesh is built along z from 0 to length, then set at low and turned to face high. The
        // two ends mustn't coincide or lie straight above one another, as the legs need a sideways
        // direction.
        var way = high - low;
        var length = way.Length();
        var mesh = new MeshBuilder().Painted(Faded, Worn);
        foreach (var x in (ReadOnlySpan<float>)[-0.36f, 0.36f]) mesh.BevelBox(new Vector3(x, 0f, length * 0.5f), new Vector3(0.07f, 0.24f, length), 0.015f);
        mesh.Painted(new Color(0.13f, 0.13f, 0.13f)).Box(new Vector3(0f, 0.06f, length * 0.5f), new Vector3(0.64f, 0.03f, length - 0.1f));
        mesh.Painted(Iron);
        for (var z = 0.15f; z < length; z += 0.7f) mesh.Cylinder(new Vector3(-0.33f, -0.02f, z), new Vector3(0.33f, -0.02f, z), 0.06f, 8);
        mesh.Painted(Color.Hex("#ebe6dc"));
        // Heaps of salt cover the lower 70 % of the belt, and the sine shifts them by up to 0.03
        // to either side so that they don't form a strict row.
        for (var z = 0.4f; z < length * 0.7f; z += 0.55f) mesh.Ellipsoid(new Vector3(0.03f * MathF.Sin(z * 9f), 0.08f, z), new Vector3(0.2f, 0.07f, 0.3f), 8);
        var built = mesh.Build("Belt steel");
        var belt = _kit.Put("Belt steel", built, _kit.Palette.Painted, low);
        belt.Transform.Rotation = Look.Along(way);
        // The bounds come from the mesh before it is turned, so the box slopes along with the belt
        // instead of enclosing it upright.
        belt.Add<BoxCollider>(box => (box.Center, box.Size) = (built.Bounds.Center, built.Bounds.Size));
        // What holds its upper half.
        var middle = Vector3.Lerp(low, high, 0.62f);
        var legs = new Piece("Belt steel legs");
        legs.Shape.Painted(Iron, Worn);
        // The cross product with the vertical is level and square to the belt. A length of 0.36
        // puts the legs right under the side beams, which are at 0.36 as well.
        var across = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)) * 0.36f;
        // The legs stay upright and start at height 0, so the belt has to stand on the hall's
        // floor. With the ends given above they stop at about 3.11, just under the belt's middle
        // line of 3.16.
        foreach (var foot in (ReadOnlySpan<Vector3>)[middle - across, middle + across])
            legs.Bevelled(new Vector3(foot.X - 0.05f, 0f, foot.Z - 0.05f), new Vector3(foot.X + 0.05f, middle.Y - 0.05f, foot.Z + 0.05f), 0.01f);
        legs.Stand(_kit.Root, _kit.Palette.Painted);
    }

    private void BrineTank(Vector3 foot, float radius, float height)
    {
        var tank = new MeshBuilder().Painted(new Color(0.8f, 0.78f, 0.7f));
        tank.Lathe([new(radius, 0f), new(radius, height), new(radius * 0.55f, height + 0.35f), new(0f, height + 0.42f)], 22, 25f);
        tank.Painted(Rusty);
        foreach (var y in (ReadOnlySpan<float>)[0.25f, height * 0.5f, height - 0.2f]) tank.Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.09f, 0f), radius + 0.03f, 22, caps: false);
        // Starts inside the cone, below its tip at height + 0.42, so the pipe seems to grow out of
        // the roof.
        tank.Painted(Faded).Tube([new(0f, height + 0.3f, 0f), new(0f, height + 1.2f, 0f), new(0.4f, height + 1.5f, 0f), new(3.2f, height + 1.5f, 0f)], 0.12f, 8);
        tank.Tube([new(0f, 0.5f, -radius), new(0f, 0.5f, -radius - 0.25f), new(0f, 0.1f, -radius - 0.3f)], 0.09f, 7);
        tank.Painted(Iron);
        foreach (var x in (ReadOnlySpan<float>)[-0.2f, 0.2f]) tank.Box(new Vector3(x, height * 0.5f, -radius - 0.12f), new Vector3(0.04f, height, 0.04f));
        // Rungs begin at 0.9 and follow every 0.32 on the south side, between the two rails of the
        // line above.
        for (var y = 0.9f; y < height; y += 0.32f) tank.Box(new Vector3(0f, y, -radius - 0.12f), new Vector3(0.4f, 0.03f, 0.03f));
        _kit.Put("Brine tank", tank.Build("Brine tank"), _kit.Palette.Plates, foot)
            .Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, height + 0.3f, 0f), radius, 12).Build("Brine tank"), true));
    }

    /// <summary>A beam that runs below the roof, with a hook on chains.</summary>
    private void TravellingHook(float x)
    {
        var hook = new MeshBuilder().Painted(Color.Hex("#d69a2c"), Color.Hex("#f0cf86"));
        // Positions are map coordinates, since the mesh is put down without an offset. Beam and
        // trolley hang from HallEaves, but the hook stays at fixed heights, so raising the eaves
        // makes the chains longer.
        hook.BevelBox(new Vector3(x, HallEaves - 0.9f, 25.4f), new Vector3(0.34f, 0.52f, 6.4f), 0.03f);
        hook.BevelBox(new Vector3(x, HallEaves - 1.3f, 26.2f), new Vector3(0.6f, 0.34f, 0.8f), 0.04f);
        hook.Painted(Iron);
        // The chains start 0.2 apart and meet at 4.6, inside the red block, whose top is at 4.67.
        foreach (var z in (ReadOnlySpan<float>)[26.1f, 26.3f]) hook.Cylinder(new Vector3(x, HallEaves - 1.4f, z), new Vector3(x, 4.6f, 26.2f), 0.025f, 5, caps: false);
        hook.Painted(Color.Hex("#b8402c"), Worn).BevelBox(new Vector3(x, 4.5f, 26.2f), new Vector3(0.2f, 0.34f, 0.26f), 0.03f);
        hook.Painted(Iron).Tube([new(x, 4.35f, 26.2f), new(x, 4.1f, 26.2f), new(x, 3.95f, 26.08f), new(x, 4f, 25.94f), new(x, 4.1f, 25.92f)], 0.04f, 6);
        _kit.Backdrop("Travelling hook", hook.Build("Travelling hook"), _kit.Palette.Painted, shadows: true);
    }
}
