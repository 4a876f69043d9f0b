/*
 * Builds larger fixtures of a map from a footprint and a height range, or, for the vessel, from a
 * foot point, a radius and a height. What consists of blocks is gathered in a Piece, which has to
 * be complete before Stand puts it into the map's group. The round things are turned as a mesh
 * about their own middle, placed with Put and given a MeshCollider here. The methods don't call
 * one another, but the sacks draw from _dice, as other builders of the map do, so a changed order
 * of calls changes what later ones look like.
 */
namespace Quellor.Content;

/// <summary>Roofs on posts, galleries, heaps, vessels.</summary>
internal sealed partial class MapKit
{
    /// <summary>A roof on four posts.</summary>
    /// <param name="y">From their feet to the roof.</param>
    public void Canopy(string name, (float From, float To) x, (float From, float To) z, Storey y)
    {
        // Posts are centred 0.1 m inside the footprint and reach 0.07 m to each side, so they end
        // 0.03 m within it, while the roof juts out 0.2 m. y.Top is the roof's underside.
        var posts = new Piece(name + " steel");
        foreach (var px in (ReadOnlySpan<float>)[x.From + 0.1f, x.To - 0.1f])
            foreach (var pz in (ReadOnlySpan<float>)[z.From + 0.1f, z.To - 0.1f])
                posts.Bevelled(new Vector3(px - 0.07f, y.Floor, pz - 0.07f), new Vector3(px + 0.07f, y.Top, pz + 0.07f), 0.015f);
        posts.Stand(_group, Palette.Trim);
        var top = new Piece(name + " roof");
        top.Block(new Vector3(x.From - 0.2f, y.Top, z.From - 0.2f), new Vector3(x.To + 0.2f, y.Top + 0.12f, z.To + 0.2f));
        top.Stand(_group, Palette.Roof);
    }

    /// <summary>A steel floor on posts that one walks under.</summary>
    /// <param name="y">From the foot of its posts to the floor.</param>
    /// <param name="rails">See <see cref="Rails"/>.</param>
    public void Gallery(string name, (float From, float To) x, (float From, float To) z, Storey y, string rails, params ReadOnlySpan<Hole> holes)
    {
        const float Plate = 0.16f, Step = 3.8f;
        var piece = new Piece(name);
        // One walks at y.Top; the plate takes its 0.16 m from the headroom below. Holes go through
        // its whole thickness, but the posts aren't moved out of their way.
        piece.Block(new Vector3(x.From, y.Top - Plate, z.From), new Vector3(x.To, y.Top, z.To), Cut(holes, (y.Top - Plate, y.Top)));
        piece.Shape.Painted(new Color(0.8f, 0.82f, 0.84f), Color.White);
        foreach (var pz in (ReadOnlySpan<float>)[z.From + 0.13f, z.To - 0.13f])
        {
            // Counts the gaps between posts, not the posts: 10 m / 3.8 rounds to 3, which gives 4
            // posts on each side. At least 1 keeps the division by it valid.
            var count = Math.Max(1, (int)MathF.Round((x.To - x.From) / Step));
            for (var i = 0; i <= count; i++)
            {
                var px = Maths.Lerp(x.From + 0.13f, x.To - 0.13f, (float)i / count);
                piece.Bevelled(new Vector3(px - 0.08f, y.Floor, pz - 0.08f), new Vector3(px + 0.08f, y.Top - Plate, pz + 0.08f), 0.015f);
            }
        }

        piece.Stand(_group, Palette.Steel);
        Rails(x, z, y.Top, rails);
    }

    /// <summary>A wall or block of sacks. Its name says of what they are full.</summary>
    /// <param name="sacks"><see cref="Surfaces.Sandbag"/> or <see cref="Surfaces.Sack"/>.</param>
    public void SackStack(string name, (float From, float To) x, (float From, float To) z, Storey y, Material sacks)
    {
        const float Long = 0.75f, Tall = 0.22f, Deep = 0.5f;
        var piece = new Piece(name);
        piece.Solid(new Vector3(x.From, y.Floor, z.From), new Vector3(x.To, y.Top, z.To));
        var shape = piece.Shape;
        shape.TextureScale = 0f;
        var turned = z.To - z.From > x.To - x.From;
        // Every other row ends farther in.
        var core = new Vector3(x.To - x.From, y.Height * 0.9f, z.To - z.From) - new Vector3(turned ? 0.3f : 0.7f, 0f, turned ? 0.7f : 0.3f);
        // Fills the middle that the loop leaves without sacks, 0.35 m behind the ends and 0.15 m
        // behind the long sides. A stack no deeper than 0.3 m has no room for it.
        if (core is { X: > 0f, Z: > 0f }) shape.Painted(Color.Hex("#8a8272")).Box(new Vector3((x.From + x.To) * 0.5f, y.Floor + core.Y * 0.5f, (z.From + z.To) * 0.5f), core);
        shape.TextureScale = 1f;
        var sack = Props.Sack(Long + 0.02f, Deep + 0.02f, Tall + 0.02f);
        // Sacks lie along the longer side.
        int along = Fit(turned ? z : x, Long), across = Fit(turned ? x : z, Deep), rows = Fit((y.Floor, y.Top), Tall);
        for (var row = 0; row < rows; row++)
            for (var i = 0; i < along; i++)
                for (var k = 0; k < across; k++)
                {
                    // Sacks enclosed on all four sides and from above are left out. This comes
                    // before the dice are rolled, so another condition here would also change
                    // every later roll.
                    if (i > 0 && i < along - 1 && k > 0 && k < across - 1 && row < rows - 1) continue;
                    var shift = row % 2 == 0 ? 0f : 0.22f;
                    // The last sack shifts the other way, so that both ends draw in equally: of 4
                    // sacks in an odd row, the first is centred at 0.72 / 4 = 0.18 and the last at
                    // 3.28 / 4 = 0.82.
                    float a = (i + 0.5f + (i == along - 1 ? -shift : shift)) / along, b = (k + 0.5f) / across;
                    var light = _dice.Range(0.72f, 0.92f);
                    shape.Paint = new Color(light, light * 0.97f, light * 0.9f);
                    shape.Push(
                        new Vector3(Maths.Lerp(x.From, x.To, turned ? b : a), y.Floor + (row + 0.5f) * Tall, Maths.Lerp(z.From, z.To, turned ? a : b)),
                        Look.Yaw((turned ? 90f : 0f) + _dice.Range(-6f, 6f))).Append(sack).Pop();
                }

        piece.Stand(_group, sacks);

        // Sacks keep their size and only their spacing gives: 2 m / 0.75 rounds to 3, set 0.67 m
        // apart, so they overlap a little.
        static int Fit((float From, float To) range, float one) => Math.Max(1, (int)MathF.Round((range.To - range.From) / one));
    }

    /// <summary>A heap, too steep to walk on. Its name says of what.</summary>
    public void Mound(string name, (float From, float To) x, (float From, float To) z, Storey y, Material material)
    {
        var size = new Vector3(x.To - x.From, y.Height, z.To - z.From) * 0.5f;
        var heap = new MeshBuilder { Paint = new Color(0.97f, 0.97f, 0.98f) };
        // The profile has a radius of 1 and is stretched to the footprint, but its heights are
        // already metres, hence the scale of 1 upwards. It follows about 1 - r²: at 0.6 that is
        // 0.64, here 0.66.
        heap.Push(Vector3.Zero, scale: new Vector3(size.X, 1f, size.Z)).Lathe([new(1f, 0f), new(0.82f, y.Height * 0.34f), new(0.6f, y.Height * 0.66f), new(0.36f, y.Height * 0.88f), new(0.16f, y.Height * 0.98f), new(0f, y.Height)], 28, 80f).Pop();
        var mesh = heap.Build(name);
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var at = mesh.Positions[i];
            mesh.Coordinates[i] = new Vector2(Down(at.X, size.X), Down(at.Z, size.Z));
            // Depends on the place alone, so corners that share a position move together and no
            // seam opens. Height is left as it is, which keeps the foot on the floor.
            var bulge = 0.86f + 0.14f * Noise.Layered(at.X * 0.9f + x.From, at.Z * 0.9f + at.Y, 2);
            mesh.Positions[i] *= new Vector3(bulge, 1f, bulge);
        }

        var made = Put(name, mesh, material, new Vector3((x.From + x.To) * 0.5f, y.Floor, (z.From + z.To) * 0.5f));
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, false));

        // Metres from its top down the slope, which is a parabola: laid straight over it, the texture would be drawn out where it is steep.
        float Down(float aside, float half) => aside * new Vector2(1f, y.Height * aside / (half * half)).Length();
    }

    /// <summary>A riveted vessel on feet, with a pipe that leads west and a flue.</summary>
    public void Boiler(Vector3 foot, float radius, float height)
    {
        var shape = new MeshBuilder();
        // The straight side runs from 0.35 m to 0.9 m below the top, so height has to exceed 1.25
        // m or the outline folds back on itself.
        shape.Painted(new Color(0.72f, 0.58f, 0.48f)).Lathe([new(radius * 0.8f, 0f), new(radius, 0.35f), new(radius, height - 0.9f), new(radius * 0.75f, height - 0.25f), new(0f, height)], 20, 25f);
        shape.Painted(new Color(0.5f, 0.42f, 0.38f));
        foreach (var y in (ReadOnlySpan<float>)[0.7f, height * 0.5f, height - 1.1f]) shape.Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.12f, 0f), radius + 0.04f, 20, caps: false);
        shape.Painted(new Color(0.62f, 0.64f, 0.62f));
        shape.Tube([new(0f, height - 0.1f, 0f), new(0f, height + 2f, 0f), new(-0.5f, height + 2.6f, 0f), new(-5f, height + 2.6f, 0f)], 0.2f, 8);
        shape.Tube([new(0f, height * 0.6f, -radius), new(0f, height * 0.6f, -radius - 0.6f), new(0f, height + 1f, -radius - 0.9f), new(0f, height + 7f, -radius - 0.9f)], 0.13f, 7);
        var made = Put("Boiler tank", shape.Build("Boiler tank"), Palette.Plates, foot);
        // A plain hull without bands and pipes: a convex one around the pipes would also block the
        // empty air under the one that reaches 5 m west.
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Lathe([new(radius, 0f), new(radius, height - 0.9f), new(0f, height)], 12).Build("Boiler tank"), true));
    }
}
