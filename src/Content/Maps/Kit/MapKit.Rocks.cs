namespace Quellor.Content;

/// <summary>Rock faces and boulders.</summary>
internal sealed partial class MapKit
{
    /// <summary>What people have done to the faces that follow.</summary>
    public RockWork RockWork { get; set; }

    /// <summary>From low angles, beds and cracks of the rock's own picture would look like the grain of wood wherever it lies level.</summary>
    private static readonly SurfaceEffect Ledges = new("earth on ledges", """
        float lumps = noise(at.xz * 1.7), level_ = smoothstep(0.76, 0.92, normalize(facing).y + 0.06 * (lumps - 0.5));
        #ifdef FAST
        vec3 earth = 0.42 * paint.rgb * (0.8 + 0.3 * lumps);
        #else
        vec3 earth = 0.42 * paint.rgb * (0.7 + 0.3 * lumps + 0.25 * noise(at.xz * 9.0));
        #endif
        s.color = mix(s.color, earth, 0.85 * level_);
        s.normal = normalize(mix(s.normal, normalize(facing), 0.8 * level_));
        """) { Merges = true };

    /// <summary>Rock with earth on whatever is level.</summary>
    public static Material Rock(string tone)
    {
        var made = Surfaces.Rock(tone);
        made.Effect = Ledges;
        return made;
    }

    /// <summary>A rock face at the edge of something. One bumps into its plain front, whatever the rock does; over people's heads shots meet the rock itself.</summary>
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
        var holes = gaps.ToArray();
        var ledges = Compass(faces) * RockFace.MostOut;
        Piece body = new(name), bar = new("Bar");
        foreach (var (from, to) in Upright(x, z, y, alongX, holes))
            if (carries) body.Solid(from, to);
            else Front(body, bar, from, to, alongX ? 0 : 2);
        new RockFace(body.Shape, faces, x, z, y, carries, holes, RockWork).Build();
        // Dust lies on its ledges, and little light gets into its corners.
        body.Shape.Repaint(static (at, normal, color) =>
        {
            float light = 0.84f + 0.3f * Noise.Layered((at.X + at.Z) * 0.13f + 5f, at.Y * 0.3f, 2), dust = Maths.Clamp01(normal.Y * 3f - 1.2f);
            return color * new Color(light, light * (0.985f - 0.04f * dust), light * (0.96f - 0.1f * dust));
        }).Occlude(1.1f, 0.5f);
        var made = body.Stand(_group, material);
        var rock = made.Get<MeshRenderer>()!.Mesh!;
        // Shots leave their marks on what stands out before the plain front, not out of sight behind it.
        new SceneObject(name, made.Transform) { Layer = GameLayers.Planted }.Add<MeshCollider>(hull => hull.Mesh = rock);
        if (carries) return;
        bar.Stand(made.Transform).Layer = GameLayers.PlayerClip;
        made.Add<MeshCollider>(hull => hull.Mesh = OverHeads(rock));

        // Where blocks have come off, only players feel a plain front, before all ledges: nobody is to climb up there.
        void Front(Piece low, Piece high, Vector3 from, Vector3 to, int along)
        {
            const float Step = 2f;
            for (Vector3 near = from, far = to; near[along] < to[along]; near[along] = far[along])
            {
                // As far as people stand about equally high before it.
                far[along] = near[along];
                float heads = OverAll(near), next = heads;
                for (; far[along] < to[along] && next == heads; next = OverAll(far)) far[along] = Math.Min(to[along], far[along] + Step);
                if (near.Y < heads) low.Solid(near, far with { Y = Math.Min(far.Y, heads) });
                if (far.Y > heads) high.Solid(Vector3.Min(near, near + ledges) with { Y = Math.Max(near.Y, heads) }, Vector3.Max(far, far + ledges));
            }

            float OverAll(Vector3 at)
            {
                var end = at;
                end[along] = Math.Min(to[along], at[along] + Step);
                return MathF.Ceiling(2f * Math.Max(Heads(at), Math.Max(Heads((at + end) * 0.5f), Heads(end)))) * 0.5f;
            }
        }

        float Heads(Vector3 at) => RockFace.OverHeads + Math.Max(y.Floor, RockWork.Standing?.Invoke(at + Compass(faces)) ?? y.Floor);

        // From behind it stops shots, too: helicopters come over the edge.
        Mesh OverHeads(Mesh mesh)
        {
            List<int> corners = [];
            for (var i = 0; i < mesh.Indices.Length; i += 3)
            {
                int a = mesh.Indices[i], b = mesh.Indices[i + 1], c = mesh.Indices[i + 2];
                Vector3 first = mesh.Positions[a], second = mesh.Positions[b], third = mesh.Positions[c];
                if (Math.Max(first.Y, Math.Max(second.Y, third.Y)) > Heads((first + second + third) / 3f)) corners.AddRange([a, b, c, a, c, b]);
            }

            return new Mesh { Name = mesh.Name, Positions = mesh.Positions, Indices = [.. corners] }.Changed();
        }
    }

    /// <summary>Stones that came off a face lie at its foot, in heaps where much came down. They are small enough to be walked over.</summary>
    /// <param name="material">That of the face.</param>
    public void Scree(Material material, params ReadOnlySpan<(Vector2 From, Vector2 To, float Floor, Vector2 Away)> feet)
    {
        var shape = new MeshBuilder();
        foreach (var (from, to, floor, away) in feet)
        {
            var length = Vector2.Distance(from, to);
            for (var at = _looks.Range(0f, 0.8f); at < length;)
            {
                var heap = Maths.Clamp01(Noise.At(at * 0.22f + from.X, from.Y) * 3f - 1.1f);
                float size = 0.1f + (0.22f + 0.5f * heap) * _looks.Value * _looks.Value, light = _looks.Range(0.72f, 1f);
                var foot = Vector2.Lerp(from, to, at / length) + away * (0.2f + (0.3f + 0.8f * heap) * _looks.Value * _looks.Value);
                shape.Painted(new Color(light, light * 0.98f, light * 0.95f)).Push(new Vector3(foot.X, floor + size * 0.1f, foot.Y), Look.Euler(_looks.Range(-50f, 50f), _looks.Range(0f, 360f), _looks.Range(-50f, 50f)))
                    .Frustum(new Vector2(size, size * 0.7f), new Vector2(size * _looks.Range(0.3f, 0.8f), size * 0.4f), size * 0.8f, 0f, size * _looks.Range(-0.2f, 0.2f)).Pop();
                at += _looks.Range(0.15f, 1.5f - 1.1f * heap);
            }
        }

        Backdrop("Scree", shape.Build("Scree"), material, shadows: true);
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
