/*
 * Dresses the control tower, inside and out, and builds the radar mast. DressTower has the
 * checkers, facade, desks and chairs made, then sets roof gear, signs, lamps and furniture itself;
 * Desks in turn draws its screens through Scope and Strips and lays the wind rose on the floor.
 * Geometry is gathered in a MeshBuilder or a Piece and then handed to _kit. A builder keeps state
 * between calls: paint holds until the next Painted, and a Push holds until its Pop. RadarMast
 * takes its foot from the caller and shares Obstacle with the tower.
 */
namespace Quellor.Content;

/// <summary>What makes the tower a tower: checkers that pilots look for, aerials, and the desks from which they were led down.</summary>
public sealed partial class Redline
{
    private void DressTower()
    {
        Checkered();
        DressFacade();
        Desks();
        Chairs();
        var brim = new MeshBuilder().Painted(Ivory, Color.White);
        float middleX = (CabX.From + CabX.To) * 0.5f, middleZ = (CabZ.From + CabZ.To) * 0.5f, wide = CabX.To - CabX.From, deep = CabZ.To - CabZ.From;
        // The added 1.3 gives an overhang of 0.65 on each side. In height the brim spans CabTop +
        // 0.28 to CabTop + 0.44, so it swallows the upper edge of the checkers, which end at
        // CabTop + 0.4.
        brim.BevelBox(new Vector3(middleX, CabTop + 0.36f, middleZ), new Vector3(wide + 1.3f, 0.16f, deep + 1.3f), 0.05f);
        brim.Painted(Color.Hex("#5f676a"), Ivory).BevelBox(new Vector3(-20.6f, CabTop + 0.9f, 36.4f), new Vector3(1.6f, 0.9f, 1.1f), 0.04f);
        _kit.Put("Roof brim", brim.Build("Roof brim"), _kit.Palette.Painted, Vector3.Zero);

        var aerials = new MeshBuilder { Paint = Color.Hex("#8d9599") };
        foreach (var (x, z, high) in (ReadOnlySpan<(float, float, float)>)[(-21.6f, 41.6f, 6.4f), (-14.4f, 41.7f, 4.2f), (-21.7f, 35.2f, 3.4f), (-14.3f, 35.3f, 5f)])
        {
            aerials.Cylinder(new Vector3(x, CabTop + 0.4f, z), new Vector3(x, CabTop + 0.4f + high, z), 0.045f, 5, 0.015f);
            // Three crossbars sit at 0.55, 0.7 and 0.85 of the aerial's height and shrink upwards:
            // 0.95, 0.7 and 0.45 wide.
            for (var i = 1; i < 4; i++) aerials.Box(new Vector3(x, CabTop + 0.4f + high * (0.4f + i * 0.15f), z), new Vector3(1.2f - i * 0.25f, 0.03f, 0.03f));
        }

        // The dome's centre is at 1.75 and its half height is 1.1, so it reaches down to 0.65 and
        // sinks into the drum, whose top is at 1. No gap shows between them.
        aerials.Painted(Ivory).Cylinder(new Vector3(-17.6f, CabTop + 0.4f, 39.6f), new Vector3(-17.6f, CabTop + 1f, 39.6f), 0.5f, 12).Ellipsoid(new Vector3(-17.6f, CabTop + 1.75f, 39.6f), new Vector3(1.15f, 1.1f, 1.15f), 16);
        _kit.Backdrop("Aerials", aerials.Build("Aerials"), _kit.Palette.Painted, shadows: true);
        // Sits on the first aerial of the list, whose tip is at CabTop + 0.4 + 6.4 = CabTop + 6.8.
        // Move or resize that aerial and this position has to follow by hand.
        Obstacle(1, new Vector3(-21.6f, CabTop + 6.9f, 41.6f));
        _kit.Sign("REDLINE", new Vector3(-20.25f, 6.42f, BaseZ.From - 0.04f), 0f, 0.9f, Ivory);
        _kit.Sign("TOWER", new Vector3(BaseX.To + 0.04f, 5f, 40.6f), 270f, 0.7f, Ivory);

        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-19.8f, 37f), (-16.2f, 40f)]) _kit.HangingLamp(new Vector3(x, TowerTop + 2.42f, z), CabTop, 6f, 7f);
        foreach (var (floor, z) in (ReadOnlySpan<(float, float)>)[(0f, 34f), (0f, 40.5f), (TowerStorey, 34f)]) _kit.HangingLamp(new Vector3(-18f, floor + 2.5f, z), floor + 3.36f, 14f, 8.5f, floorAbove: true);
        _kit.TubeLamp(new Vector3(-18.5f, TowerTop - 0.33f, 41.6f), 90f, AmbientFlicker.Mode.Starter, 11, 7f, 9f);
        _kit.WallLamp(new Vector3(-20f, 2.72f, BaseZ.From - 0.12f), 180f);
        _kit.SackStack("Sandbag nest", (-26.5f, -24.4f), (30.5f, 31.2f), (TowerTop, TowerTop + 0.9f), Surfaces.Sandbag());
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(-22.6f, 0f, 43.2f) + new Vector3(4f, 0f, 0f), 180f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(-14.25f, 0f, 39.6f), 270f);
        // The first chair in Chairs is pushed in at this desk by its own fixed coordinates; move
        // both together.
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-14.5f, TowerStorey, 33f), 90f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(-21.8f, TowerStorey, 30.8f), 0f);
    }

    /// <summary>Cables, gutters and coolers on bare concrete, and a red band that says how far the paint reached.</summary>
    private void DressFacade()
    {
        var (west, east, south, north) = (BaseX.From, BaseX.To, BaseZ.From, BaseZ.To);
        var shape = new MeshBuilder();
        // The band on the south wall comes in two lengths and leaves x from -18.8 to -15.2 bare.
        // Its boxes are 0.03 thick and centred 0.015 off the wall, so the back lies on the wall
        // plane and the face stands 0.03 proud.
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(west, -18.8f), (-15.2f, east)])
            shape.Painted(RedPaint, RedPaint.Times(1.2f)).Box(new Vector3((from + to) * 0.5f, 4.05f, south - 0.015f), new Vector3(to - from, 0.34f, 0.03f));
        shape.Box(new Vector3(west - 0.015f, 4.05f, (south + north) * 0.5f), new Vector3(0.03f, 0.34f, north - south));
        Color steel = Color.Hex("#7f898b"), bright = Color.Hex("#c2c9c8");
        // Each entry is one pipe: two on the south wall, one on the west, one on the east. The
        // flag tells whether the wall runs along x, and so which way the brackets turn: 0.22 along
        // the wall and 0.16 out from it.
        foreach (var (x, z, wide) in (ReadOnlySpan<(float, float, bool)>)[(west + 0.5f, south - 0.09f, true), (east - 0.35f, south - 0.09f, true), (west - 0.09f, 37.6f, false), (east + 0.09f, 43.2f, false)])
        {
            shape.Painted(steel, bright).Cylinder(new Vector3(x, 0.15f, z), new Vector3(x, TowerTop + 0.2f, z), 0.07f, 8, caps: false);
            for (var y = 0.8f; y < TowerTop; y += 1.6f) shape.Box(new Vector3(x, y, z), wide ? new Vector3(0.22f, 0.05f, 0.16f) : new Vector3(0.16f, 0.05f, 0.22f));
        }

        // Every cooler is layered outwards so that no two faces share a plane: the case ends 0.45
        // off the wall, the dark disc at 0.462, and the bars cover 0.463 to 0.473. Change the
        // depth of the case and the other two must move with it.
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-24.4f, 5.1f), (-23.3f, 5.1f), (-14.6f, 2.9f)])
        {
            shape.Painted(Color.Hex("#b8bab2"), Color.White).BevelBox(new Vector3(x, y, south - 0.24f), new Vector3(0.86f, 0.62f, 0.42f), 0.04f);
            shape.Painted(Color.Hex("#33393a")).Cylinder(new Vector3(x - 0.12f, y, south - 0.455f), new Vector3(x - 0.12f, y, south - 0.462f), 0.24f, 14);
            for (var i = 0; i < 5; i++) shape.Painted(Color.Hex("#8f9590")).Box(new Vector3(x - 0.12f, y - 0.2f + i * 0.1f, south - 0.468f), new Vector3(0.46f, 0.012f, 0.01f));
        }

        // Cables sag from the coolers to a box by the door.
        shape.Painted(Dark).Tube([new(-23.3f, 4.8f, south - 0.06f), new(-23.2f, 3.4f, south - 0.06f), new(-23f, 2.2f, south - 0.06f), new(-22.95f, 1.7f, south - 0.06f)], 0.022f, 5);
        // The box's top is at 1.45 + 0.35 = 1.8, above the cable's lower end at 1.7, so the cable
        // runs into it and shows no loose end. The amber plate that follows stands just proud of
        // the front, which is 0.23 off the wall.
        shape.Painted(steel, bright).BevelBox(new Vector3(-22.95f, 1.45f, south - 0.12f), new Vector3(0.5f, 0.7f, 0.22f), 0.03f);
        shape.Painted(Amber).Box(new Vector3(-22.95f, 1.5f, south - 0.234f), new Vector3(0.2f, 0.2f, 0.01f));
        // Repaint comes last, since it works on the colours already laid down; fittings added
        // after it would miss the weathering.
        _kit.Cladding("Facade fittings", shape.Repaint(Weathered).Build("Facade fittings"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>A red lamp that blinks where something stands in the way of aircraft.</summary>
    private void Obstacle(int number, Vector3 at) =>
        _kit.Backdrop($"ObsLight_{number}", new MeshBuilder().Sphere(Vector3.Zero, 0.17f, 8).Build("Obstacle light"), Surfaces.Glowing(Color.Hex("#ff3a22"), 6f), at);

    private void Checkered()
    {
        // Tiles are 0.05 thick and centred Proud outside the wall plane, so they show 0.045 and
        // bury 0.005. That keeps them from flickering against the wall.
        const float Side = 0.5f, Proud = 0.02f;
        var red = new MeshBuilder { Paint = RedPaint };
        var white = new MeshBuilder { Paint = Ivory };
        // The counts are fixed and not worked out from the cab: 18 tiles of 0.5 cover 9 units
        // along x, and 16 cover 8 along z. A cab of another size needs other counts, or the
        // pattern stops short of a corner or runs past it.
        for (var i = 0; i < 18; i++)
            for (var row = 0; row < 2; row++)
            {
                // Neighbours along a row and between the two rows differ in parity, which makes
                // the check. Opposite walls get the same colour at the same i.
                var shape = (i + row) % 2 == 0 ? red : white;
                // The rows are centred at CabTop - 0.2 and CabTop + 0.2 and are 0.4 high, so they
                // meet exactly at CabTop.
                var up = CabTop - 0.2f + row * 0.4f;
                float x = CabX.From + (i + 0.5f) * Side, z = CabZ.From + (i + 0.5f) * Side;
                foreach (var at in (ReadOnlySpan<float>)[CabZ.From - Proud, CabZ.To + Proud]) shape.Box(new Vector3(x, up, at), new Vector3(Side, 0.4f, 0.05f));
                // The x walls are done by now for this tile; the z walls are two tiles shorter and
                // stop here.
                if (i >= 16) continue;
                foreach (var at in (ReadOnlySpan<float>)[CabX.From - Proud, CabX.To + Proud]) shape.Box(new Vector3(at, up, z), new Vector3(0.05f, 0.4f, Side));
            }

        _kit.Backdrop("Checkers", red.Join(white).Build("Checkers"), _kit.Palette.Painted);
    }

    /// <summary>Along the eastern panes, low enough to shoot over. Some screens still show the field.</summary>
    private void Desks()
    {
        // Solid gives the boxes one collides with and Shape what is seen; the two are set
        // separately, so a change to one needs the same change to the other.
        var desk = new Piece("Desk_Metal");
        var glow = new MeshBuilder();
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(35.3f, 37.9f), (39.1f, 41.7f)])
        {
            // With x at 0.72 inside the eastern wall and the solid reaching to x + 0.38, a gap of
            // 0.34 stays between desk and panes.
            float middle = (from + to) * 0.5f, x = CabX.To - 0.72f;
            desk.Solid(new Vector3(x - 0.4f, TowerTop, from), new Vector3(x + 0.38f, TowerTop + 0.74f, to));
            desk.Shape.Painted(Color.Hex("#5a6364"), Color.Hex("#8b928e")).BevelBox(new Vector3(x + 0.05f, TowerTop + 0.32f, middle), new Vector3(0.6f, 0.64f, to - from - 0.1f), 0.03f);
            desk.Shape.Painted(Color.Hex("#7c8482"), Color.Hex("#a3a8a2")).Push(new Vector3(x, TowerTop + 0.68f, middle), Look.Euler(0f, 0f, 7f)).BevelBox(Vector3.Zero, new Vector3(0.8f, 0.07f, to - from), 0.02f).Pop();
            for (var i = 0; i < 3; i++)
            {
                // Three panels at 0.45, 1.3 and 2.15 along a desk 2.6 long, which leaves 0.45 from
                // the outer centres to either end. They take the same 7 degree tilt as the desk
                // top, and so must the glow.
                var at = new Vector3(x + 0.04f, TowerTop + 0.735f, from + 0.45f + i * 0.85f);
                desk.Shape.Painted(Color.Hex("#1d2122")).Push(at, Look.Euler(0f, 0f, 7f)).Box(Vector3.Zero, new Vector3(0.46f, 0.02f, 0.62f)).Pop();
                // The middle panel stays dark; the first shows a scope, the last the strips.
                if (i == 1) continue;
                // Scope and Strips draw flat around the origin, and this frame carries them to the
                // panel. The lift of 0.012 brings the picture's surface to about 0.018 above the
                // panel's middle, clear of its face at 0.01.
                glow.Push(at + new Vector3(0f, 0.012f, 0f), Look.Euler(0f, 0f, 7f));
                if (i == 0) Scope(glow);
                else Strips(glow);
                glow.Pop();
            }
        }

        desk.Stand(_kit.Root, _kit.Palette.Painted);
        WindRose(new Vector3(-18.6f, TowerTop + 0.008f, 38.5f));
        // Both desks' screens share one mesh. The material is unlit so that they look lit in a
        // dark cab, and its grey holds them below full brightness.
        _kit.Backdrop("Screens", glow.Build("Screens"), new Material("Screens") { Shading = Shading.Unlit, Color = new Color(0.75f, 0.75f, 0.75f) });
    }

    /// <summary>Pushed in at two desks: people would walk through any that stands free.</summary>
    private void Chairs()
    {
        var chairs = new MeshBuilder();
        // Positions are absolute: the first chair belongs to the desk on the upper storey, the
        // second stands at ground level far to the west.
        foreach (var (at, yaw) in (ReadOnlySpan<(Vector3, float)>)[(new(-14.66f, TowerStorey, 33f), 90f), (new(-46.94f, 0f, 21.5f), 270f)])
        {
            chairs.Push(at, Look.Yaw(yaw)).Painted(Color.Hex("#33383a"), Color.Hex("#80888a"));
            chairs.BevelBox(new Vector3(0f, 0.46f, 0f), new Vector3(0.46f, 0.08f, 0.46f), 0.03f).BevelBox(new Vector3(0f, 0.77f, -0.24f), new Vector3(0.42f, 0.56f, 0.06f), 0.03f).Cylinder(new Vector3(0f, 0.05f, 0f), new Vector3(0f, 0.44f, 0f), 0.035f, 6);
            // Five feet, 72 degrees apart, slope from the column down to a circle of radius 0.28.
            for (var i = 0; i < 5; i++) chairs.Cylinder(new Vector3(0f, 0.08f, 0f), Look.Yaw(i * 72f).Forward() * 0.28f + new Vector3(0f, 0.04f, 0f), 0.025f, 4);
            chairs.Pop();
        }

        _kit.Backdrop("Office chairs", chairs.Build("Office chairs"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>Runways inside rings of distance, the beam, and what is still in the air.</summary>
    private static void Scope(MeshBuilder glow)
    {
        Color dim = Color.Hex("#2c8a5c"), bright = Color.Hex("#8dffbc");
        glow.Painted(Color.Hex("#0b2a20")).Box(Vector3.Zero, new Vector3(0.36f, 0.012f, 0.5f)).Painted(dim);
        // A ring is 16 straight dashes, 22.5 degrees apart. One step covers about 0.393 of the
        // radius and a dash is 0.4 of it, so the dashes just meet. The outer ring, at 0.16, stays
        // inside the plate's half width of 0.18.
        foreach (var far in (ReadOnlySpan<float>)[0.08f, 0.16f])
            for (var i = 0; i < 16; i++) glow.Push(Vector3.UnitY * 0.007f, Look.Yaw(i * 22.5f)).Box(Vector3.UnitZ * far, new Vector3(far * 0.4f, 0.003f, 0.004f)).Pop();
        foreach (var (yaw, aside) in (ReadOnlySpan<(float, float)>)[(20f, 0f), (20f, 0.03f), (74f, 0f)]) glow.Push(Vector3.UnitY * 0.007f, Look.Yaw(yaw)).Box(Vector3.UnitX * aside, new Vector3(0.006f, 0.003f, 0.1f)).Pop();
        // The beam is centred at 0.08 and 0.16 long, so it runs from the middle to the outer ring.
        // It lies 0.002 above rings and runways and is drawn over them.
        glow.Painted(bright).Push(Vector3.UnitY * 0.009f, Look.Yaw(128f)).Box(Vector3.UnitZ * 0.08f, new Vector3(0.006f, 0.003f, 0.16f)).Pop();
        // Each contact is a dot with a short tail beside it, offset the same way for all four. The
        // last lies beyond the outer ring but still on the plate.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-0.1f, 0.09f), (0.06f, 0.13f), (-0.05f, -0.12f), (0.12f, -0.19f)]) glow.Box(new Vector3(x, 0.008f, z), new Vector3(0.012f, 0.003f, 0.012f)).Box(new Vector3(x + 0.018f, 0.008f, z + 0.026f), new Vector3(0.006f, 0.003f, 0.03f));
    }

    /// <summary>One row for each flight that was due: its name, and its way. Coarse enough to be rows from across the cab.</summary>
    private static void Strips(MeshBuilder glow)
    {
        glow.Painted(Color.Hex("#2e1d0c")).Box(Vector3.Zero, new Vector3(0.36f, 0.012f, 0.5f));
        for (var i = 0; i < 4; i++)
        {
            // The rows step from 0.13 down to -0.131 across the plate. Since i * 7 % 4 yields 0,
            // 3, 2, 1, the second bars are 0.2, 0.275, 0.25 and 0.225 long, uneven without any
            // random numbers.
            float x = 0.13f - i * 0.087f, way = 0.2f + i * 7 % 4 * 0.025f;
            glow.Painted(i == 0 ? Color.Hex("#ffd79a") : Color.Hex("#c98a42"));
            // Subtracting half the length pins one end of the second bar at 0.07, so all rows
            // start level and only their far ends differ.
            glow.Box(new Vector3(x, 0.008f, 0.165f), new Vector3(0.036f, 0.003f, 0.09f)).Box(new Vector3(x, 0.008f, 0.07f - way * 0.5f), new Vector3(0.036f, 0.003f, way));
        }
    }

    /// <summary>Painted on the floor of the cab, so that everybody there means the same north.</summary>
    private void WindRose(Vector3 middle)
    {
        const float Radius = 1.7f;
        var rose = new MeshBuilder();
        for (var i = 0; i < 36; i++)
        {
            // Corners are counted in steps of 10 degrees, so 36 segments close the ring; the last
            // one's step 36 is 360 degrees and meets step 0.
            Vector3 At(int step, float away) => Look.Yaw(step * 10f).Forward() * away;
            rose.Paint = i % 2 == 0 ? Ivory : RedPaint;
            rose.Quad(At(i, Radius), At(i + 1, Radius), At(i + 1, Radius + 0.14f), At(i, Radius + 0.14f), Vector3.UnitY);
        }

        for (var i = 0; i < 8; i++)
        {
            // Even points are the four main directions, 1.58 long; odd ones are the diagonals,
            // about 1.05 long and narrower.
            var (tip, wide) = i % 2 == 0 ? (Radius - 0.12f, 0.3f) : (Radius * 0.62f, 0.2f);
            Vector3 point = Look.Yaw(i * 45f).Forward() * tip, left = Look.Yaw(i * 45f - 45f).Forward() * wide, right = Look.Yaw(i * 45f + 45f).Forward() * wide;
            // The long points lie on the short ones.
            rose.Push(new Vector3(0f, i % 2 == 0 ? 0.001f : 0f, 0f));
            // Each point is split along its middle into a full and a darkened half, which makes it
            // look folded. Only i = 0, the north, is red.
            rose.Painted(i == 0 ? RedPaint : Ivory).Triangle(Vector3.Zero, left, point, Vector3.UnitY);
            rose.Painted((i == 0 ? RedPaint : Ivory).Times(0.55f)).Triangle(Vector3.Zero, point, right, Vector3.UnitY);
            rose.Pop();
        }

        _kit.Backdrop("Wind rose", rose.Build("Wind rose"), _kit.Palette.Marking, middle);
        // The letters lie outside the ring, which ends at 1.84, and each is turned by the yaw at
        // which it stands.
        foreach (var (letter, yaw) in (ReadOnlySpan<(string, float)>)[("N", 0f), ("E", 90f), ("S", 180f), ("W", 270f)])
            GroundWord(letter, middle + Look.Yaw(yaw).Forward() * (Radius + 0.42f) - Vector3.UnitY * 0.004f, yaw, 0.34f, Ivory);
    }

    /// <summary>The radar's mast on the uplink deck. Its head turns.</summary>
    private void RadarMast(Vector3 foot)
    {
        const float High = 5.4f;
        var mast = new MeshBuilder().Painted(RedPaint);
        // Six bands of 0.9 each, ivory at the foot and red at the top.
        for (var i = 0; i < 6; i++) mast.Painted(i % 2 == 0 ? Ivory : RedPaint).Cylinder(foot + Vector3.UnitY * (High * i / 6f), foot + Vector3.UnitY * (High * (i + 1) / 6f), 0.16f, 8, caps: false);
        // Its ladder, without which pale bands vanish before pale walls.
        mast.Painted(Color.Hex("#3a4245"));
        foreach (var side in (ReadOnlySpan<float>)[-0.2f, 0.2f]) mast.Box(foot + new Vector3(-0.2f, High * 0.5f, side), new Vector3(0.045f, High, 0.045f));
        for (var y = 0.3f; y < High; y += 0.3f) mast.Box(foot + new Vector3(-0.2f, y, 0f), new Vector3(0.03f, 0.03f, 0.4f));
        _kit.Backdrop("Mast", mast.Build("Mast"), _kit.Palette.Painted, shadows: true);
        // Its spindle rises behind the slats and carries the lamp.
        const float Lamp = 2.1f;
        var head = new MeshBuilder().Painted(Color.Hex("#5c6467"), Ivory).Cylinder(Vector3.Zero, new Vector3(0f, Lamp, 0f), 0.24f, 10, 0.05f);
        for (var i = -4; i <= 4; i++)
        {
            // Nine panels make a curved dish: the depth grows with the square of i, from 0 in the
            // middle to 0.72 at the ends, while each panel turns 8 degrees more than the last.
            float x = i * 0.62f, back = i * i * 0.045f;
            // Slats in a frame: a closed sheet would catch the wind, and burn in the low sun.
            head.Painted(Color.Hex("#8d8a80"), Color.Hex("#b5b0a2")).Push(new Vector3(x, 1.15f, 0.5f - back), Look.Euler(-12f, i * 8f));
            foreach (var side in (ReadOnlySpan<float>)[-0.3f, 0.3f]) head.Box(new Vector3(side, 0f, 0f), new Vector3(0.05f, 1.2f, 0.07f));
            // Slats are 0.075 high at a spacing of 0.14, which leaves gaps of 0.065. At 0.64 they
            // are a little wider than the panels' spacing of 0.62, so neighbours join.
            for (var slat = -4; slat <= 4; slat++) head.Box(new Vector3(0f, slat * 0.14f, 0f), new Vector3(0.64f, 0.075f, 0.03f));
            head.Pop();
        }

        head.Painted(Color.Hex("#5c6467")).Cylinder(new Vector3(0f, 0.4f, 0f), new Vector3(0f, 1f, 0.45f), 0.08f, 6).Cylinder(new Vector3(0f, 0.4f, 0f), new Vector3(0f, 0.9f, -1.1f), 0.05f, 5).Box(new Vector3(0f, 0.95f, -1.1f), new Vector3(1.4f, 0.16f, 0.16f));
        // The head is modelled around its own spindle and only then set on the mast, so that a
        // turn about the object's upright axis keeps it centred. It must not be static, because it
        // moves.
        _kit.Backdrop("Radar", head.Build("Radar"), _kit.Palette.Painted, foot + Vector3.UnitY * High, shadows: true).Get<MeshRenderer>()!.Static = false;
        _kit.Sound("Ambience/radar__turn", foot + Vector3.UnitY * High, 0.3f, 30f);
        // The lamp is an object of its own at the spindle's tip. It lies on the axis, so it stays
        // in place while the head turns.
        Obstacle(4, foot + Vector3.UnitY * (High + Lamp));
    }
}
