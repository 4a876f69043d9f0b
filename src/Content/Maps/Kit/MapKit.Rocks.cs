namespace Quellor.Content;

/// <summary>Rock faces and boulders.</summary>
internal sealed partial class MapKit
{
    /// <summary>A rock face at the edge of something. One bumps into its plain front, whatever the rock does.</summary>
    /// <param name="faces">Compass letter of the side that one looks at.</param>
    /// <param name="gaps">As in a wall. A gap without heights goes up to the sky.</param>
    public void Cliff(string name, (float From, float To) x, (float From, float To) z, Storey y, char faces, Material material, params ReadOnlySpan<Gap> gaps) =>
        Cliff(name, x, z, y, faces, material, carries: false, gaps);

    /// <summary>A rock face that carries level ground: it meets its edge, and doesn't lean back.</summary>
    public void Bench(string name, (float From, float To) x, (float From, float To) z, Storey y, char faces, Material material, params ReadOnlySpan<Gap> gaps) =>
        Cliff(name, x, z, y, faces, material, carries: true, gaps);

    private void Cliff(string name, (float From, float To) x, (float From, float To) z, Storey y, char faces, Material material, bool carries, ReadOnlySpan<Gap> gaps)
    {
        var alongX = faces is 'N' or 'S';
        var run = alongX ? x : z;
        var front = faces switch { 'N' => z.To, 'S' => z.From, 'E' => x.To, _ => x.From };
        var outwards = Compass(faces);
        var holes = gaps.ToArray();
        var body = new Piece(name);
        foreach (var (from, to) in Upright(x, z, y, alongX, holes))
        {
            body.Solid(from, to);
            var (left, right) = alongX ? (from.X, to.X) : (from.Z, to.Z);
            // A little over its edge, where the facets of its neighbour are of another size: nobody sees through.
            const float Lap = 0.05f;
            Rock(body.Shape, left - Lap, right + Lap, (from.Y, to.Y + (to.Y < y.Top - 0.01f ? Lap : 0f)));
        }

        // Corner by corner: facets of one colour each show as squares where the rock is flat.
        body.Shape.Repaint(static (at, _, _) =>
        {
            var light = 0.72f + 0.4f * Noise.Layered((at.X + at.Z) * 0.21f + 5f, at.Y * 0.5f, 3);
            return new Color(light, light * 0.985f, light * 0.96f);
        });
        // Where a face leans back, its texture runs on with it, or it would be drawn out.
        body.Shape.Lay((at, normal, old) => normal.Y > 0.85f ? old : new Vector2(alongX ? at.X : at.Z, at.Y - 0.6f * Vector3.Dot(at, outwards)));
        body.Stand(_group, material);

        void Rock(MeshBuilder shape, float left, float right, Storey part)
        {
            // High faces are mostly seen from afar.
            var field = Math.Max(0.95f, y.Height * 0.1f);
            int wide = Math.Max(1, (int)MathF.Ceiling((right - left) / field)), high = Math.Max(1, (int)MathF.Ceiling(part.Height / field));
            for (var i = 0; i < wide; i++)
                for (var k = 0; k < high; k++)
                {
                    Vector3 a = At(i, k), b = At(i + 1, k), c = At(i + 1, k + 1), d = At(i, k + 1);
                    Face(a, b, c);
                    Face(a, c, d);
                }

            // The top runs back, so that nobody sees an edge of paper.
            for (var i = 0; i < wide; i++)
                if (!carries && part.Top > y.Top - 0.01f) shape.Quad(At(i, high), At(i + 1, high), At(i + 1, high) - outwards * 7f + Vector3.UnitY * 1.6f, At(i, high) - outwards * 7f + Vector3.UnitY * 1.6f, (Vector3.UnitY * 2f + outwards).Direction());

            Vector3 At(int i, int k) => Place(Maths.Lerp(left, right, (float)i / wide), Maths.Lerp(part.Floor, part.Top, (float)k / high));

            void Face(Vector3 p, Vector3 q, Vector3 r)
            {
                var normal = Vector3.Cross(q - p, r - p).Direction();
                shape.Triangle(p, q, r, Vector3.Dot(normal, outwards) < 0f ? -normal : normal);
            }
        }

        // Ledges and clefts. In front of a gate's room the rock stays thick enough to hide it.
        Vector3 Place(float on, float up)
        {
            const float RoomHalf = 6.2f, RoomTop = 4.6f, SignRoom = 2f;
            float calm = 1f, free = 1f;
            foreach (var gap in holes)
            {
                float aside = Math.Max(gap.From - on, on - gap.To), above = up - SignRoom - (gap.Y?.Top ?? float.MaxValue);
                calm = Math.Min(calm, Maths.Clamp01(Math.Max(aside, above) / 1.6f));
                free = Math.Min(free, Maths.Clamp01(Math.Max(MathF.Abs(on - (gap.From + gap.To) * 0.5f) - RoomHalf, up - (gap.Y?.Floor ?? y.Floor) - RoomTop) / 2f));
            }

            var block = Noise.At(MathF.Round(on * 0.42f + Noise.At(up * 0.4f, 7f) * 1.5f) * 0.73f + 31f, MathF.Round(up * 0.55f + Noise.At(on * 0.2f, 3f) * 2f) * 0.61f);
            var grain = Noise.Layered(on * 0.6f + 11f, up * 0.8f, 2) - 0.5f;
            // It stands upright at its ends, where it meets another face.
            var lean = Maths.Clamp01((up - y.Floor) / Math.Max(1f, y.Height)) * Maths.Clamp01(Math.Min(on - run.From, run.To - on) / 3f);
            var depth = 0.03f + calm * (0.34f * block + 0.3f * grain + 0.1f) - (carries ? 0f : free * lean * (0.5f + 2.2f * block));
            if (carries) depth = Maths.Lerp(0.02f, depth, Maths.Clamp01((y.Top - up) / 0.9f));
            var at = alongX ? new Vector3(on, up, front) : new Vector3(front, up, on);
            return at + outwards * Math.Clamp(depth, -3f, 0.34f);
        }
    }

    /// <summary>A boulder of about this size, half sunk into the ground.</summary>
    public void Boulder(float x, float z, Vector3 size, float floor = 0f, Material? material = null)
    {
        var kind = _dice.Range(0, 4);
        var made = Put("Rock", Model($"Rock {kind}", () => Nature.Rock(kind)), material ?? Surfaces.Rock(), new Vector3(x, floor, z), _dice.Range(0f, 360f));
        made.Transform.LocalScale = size;
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (made.Get<MeshRenderer>()!.Mesh, true));
    }
}
