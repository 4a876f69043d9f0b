namespace Quellor.Content;

/// <summary>Trees and rocks, around their foot. Leaves and needles carry their colours in their vertices; <see cref="Snowed"/> covers anything.</summary>
internal static class Nature
{
    /// <summary>About 1 m in each direction, its lowest part below the ground.</summary>
    public static Mesh Rock(int seed)
    {
        var dice = new Dice(seed + 70);
        var mesh = new MeshBuilder().Ellipsoid(Vector3.Zero, new Vector3(0.62f, 0.62f, 0.62f), 16).Build("Rock");
        // Lopsided, or it would stay a dome however much comes off.
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var at = mesh.Positions[i];
            mesh.Positions[i] = at * (0.82f + 0.5f * Noise.Layered(at.X * 2.1f + at.Y * 1.3f + seed * 5f, at.Z * 2.1f - at.Y * 0.9f + 20f, 2));
        }

        // Split off by planes, as frost does it.
        for (var cut = 0; cut < 30; cut++)
        {
            // Large pieces first, then the edges between them.
            var way = dice.OnSphere();
            var far = cut < 9 ? dice.Range(0.32f, 0.48f) : dice.Range(0.44f, 0.56f);
            for (var i = 0; i < mesh.Positions.Length; i++)
                if (Vector3.Dot(mesh.Positions[i], way) is var out_ && out_ > far) mesh.Positions[i] -= way * (out_ - far);
        }

        for (var i = 0; i < mesh.Positions.Length; i++) mesh.Positions[i] += new Vector3(0f, 0.3f, 0f);
        return Faceted(mesh, static (at, normal) =>
        {
            var light = 0.62f + 0.3f * Maths.Clamp01(at.Y) + 0.12f * normal.Y;
            return new Color(light, light * 0.98f, light * 0.95f);
        });
    }

    /// <summary>A trunk that forks, without leaves.</summary>
    public static Mesh Trunk(float height, int seed, Color bark)
    {
        var shape = new MeshBuilder().Painted(bark);
        var (lean, branches) = Grow(height, seed);
        var (fork, top) = Stem(height, lean);
        var thick = 0.09f + 0.012f * height;
        shape.Loft([(new(0f, -0.1f, 0f), thick * 1.75f), (new(0f, 0.14f, 0f), thick * 1.22f), (new(0f, 0.5f, 0f), thick), (fork * 0.6f, thick * 0.84f), (fork, thick * 0.7f), (top, 0.02f)], 9);
        // Roots run out into the ground.
        for (var i = 0; i < 5; i++)
        {
            var way = Look.Yaw(i * 72f + seed * 31f + 17f * MathF.Sin(i * 2.3f + seed)).Forward() * thick;
            shape.Loft([(way * 0.7f + Vector3.UnitY * 0.2f, thick * 0.6f), (way * 1.8f + Vector3.UnitY * 0.02f, thick * 0.42f), (way * (3f + i % 2) - Vector3.UnitY * 0.06f, thick * 0.16f)], 5, caps: false);
        }

        foreach (var (from, elbow, tip, way) in branches)
        {
            // It begins well below, within the trunk, and leaves it at a narrow angle, nearly as wide as it but never wider.
            var trunk = Maths.Lerp(thick * 0.7f, 0.02f, Maths.Clamp01((from.Y - fork.Y) / (top.Y - fork.Y)));
            var bend = Math.Min(thick * 0.22f, trunk * 0.6f);
            shape.Loft([(from - Vector3.UnitY * (trunk * 2.5f), trunk * 0.8f), (elbow, bend), (tip, 0.008f)], 5);
            foreach (var twig in Twigs(from, elbow, way)) shape.Loft([(elbow, bend * 0.6f), (twig, 0.005f)], 4, caps: false);
        }

        return shape.Build("Tree trunk");
    }

    /// <summary>The leaves on the branches of <see cref="Trunk"/> of the same height and seed, to be worn with <see cref="Foliage.Leaves"/>.</summary>
    public static Mesh Crown(float height, int seed, Color leaves)
    {
        var dice = new Dice(seed + 31);
        var shape = new Foliage();
        var (lean, branches) = Grow(height, seed);
        var heart = new Vector3(0f, 0.62f * height, 0f) + lean * 0.6f;
        Leaf(new Vector3(0f, height * 0.96f, 0f) + lean, 0.105f);
        foreach (var (from, elbow, tip, way) in branches)
        {
            Leaf(tip, dice.Range(0.085f, 0.12f));
            Leaf(Vector3.Lerp(elbow, tip, 0.4f), dice.Range(0.07f, 0.1f));
            foreach (var twig in Twigs(from, elbow, way)) Leaf(twig, dice.Range(0.065f, 0.1f));
        }

        return shape.Build("Tree crown", crown: true);

        void Leaf(Vector3 at, float size) => Clump(shape, dice, at, height * size, heart, leaves.Times(0.84f + 0.45f * Maths.Clamp01((at.Y / height - 0.5f) * 1.8f)), 8);
    }

    /// <summary>Where the trunk bends, and where it ends.</summary>
    private static (Vector3 Fork, Vector3 Top) Stem(float height, Vector3 lean) => (new Vector3(0f, height * 0.5f, 0f) + lean * 0.5f, new Vector3(0f, height * 0.95f, 0f) + lean);

    /// <summary>Where branches leave the trunk, bend and end, and the direction they take.</summary>
    private static (Vector3 Lean, (Vector3 From, Vector3 Elbow, Vector3 Tip, Vector3 Way)[] Branches) Grow(float height, int seed)
    {
        var dice = new Dice(seed);
        var lean = new Vector3(dice.Range(-0.3f, 0.3f), 0f, dice.Range(-0.3f, 0.3f));
        var (fork, top) = Stem(height, lean);
        var branches = new (Vector3, Vector3, Vector3, Vector3)[10];
        for (var i = 0; i < branches.Length; i++)
        {
            var way = Look.Yaw(i * 137f + dice.Range(-20f, 20f)).Forward();
            var up = Maths.Lerp(0.4f, 0.88f, (float)i / branches.Length);
            var from = up < 0.5f ? fork * (up / 0.5f) : Vector3.Lerp(fork, top, (up - 0.5f) / 0.45f);
            var reach = height * 0.31f * (1f - i * 0.06f);
            var elbow = from + way * (reach * 0.5f) + Vector3.UnitY * (reach * 0.35f);
            branches[i] = (from, elbow, elbow + way * (reach * 0.5f) + Vector3.UnitY * (reach * 0.55f), way);
        }

        return (lean, branches);
    }

    private static Vector3[] Twigs(Vector3 from, Vector3 elbow, Vector3 way)
    {
        var reach = (elbow - from).Flat().Length() * 0.9f;
        return [elbow + (Vector3.Transform(way, Look.Yaw(-46f)) + Vector3.UnitY * 0.6f) * reach, elbow + (Vector3.Transform(way, Look.Yaw(42f)) + Vector3.UnitY * 0.7f) * reach];
    }

    /// <summary>A bush about 1 m wide and high, to be worn with <see cref="Foliage.Leaves"/>.</summary>
    public static Mesh Bush(int seed, Color leaves)
    {
        var dice = new Dice(seed);
        var shape = new Foliage();
        for (var i = 0; i < 7; i++)
        {
            var out_ = Look.Yaw(i * 137.5f).Forward() * (i == 0 ? 0f : dice.Range(0.2f, 0.34f));
            var at = out_ + Vector3.UnitY * (i == 0 ? 0.62f : dice.Range(0.18f, 0.45f));
            Clump(shape, dice, at, dice.Range(0.2f, 0.28f), new Vector3(0f, 0.1f, 0f), leaves.Times(0.95f + 0.5f * at.Y), 9);
        }

        return shape.Build("Bush");
    }

    /// <summary>Leaves around a point: all that one sees of a bush in the distance.</summary>
    /// <param name="heart">They are lit as if they grew out of here.</param>
    public static void Clump(Foliage shape, Dice dice, Vector3 middle, float size, Vector3 heart, Color leaves, int cards)
    {
        for (var k = 0; k < cards; k++)
        {
            var around = dice.OnSphere();
            var at = middle + around * new Vector3(size, size * 0.75f, size) * 0.62f;
            // Cards lie on the clump rather than stick out of it.
            var way = (around + dice.OnSphere() * 0.55f).Direction();
            var across = Vector3.Cross(way, dice.OnSphere()).Direction();
            var wide = size * dice.Range(0.8f, 1.1f);
            var lit = ((at - heart).Direction() * 1.1f + around * 0.6f + Vector3.UnitY * 0.3f).Direction();
            shape.Twig(at, across * wide, Vector3.Cross(across, way).Direction() * wide, dice.Range(0, 4), lit, leaves.Times(0.9f + 0.2f * around.Y + dice.Range(-0.08f, 0.08f)));
        }
    }

    /// <summary>A fir or spruce with its trunk.</summary>
    public static Mesh Conifer(float height, int seed, Color needles)
    {
        var dice = new Dice(seed);
        var shape = new MeshBuilder().Painted(Color.Hex("#4a3a2e")).Cylinder(new Vector3(0f, -0.1f, 0f), new Vector3(0f, height * 0.9f, 0f), height * 0.022f, 6, 0.02f);
        const int Tiers = 8, Spikes = 10;
        for (var tier = 0; tier < Tiers; tier++)
        {
            float low = height * (0.12f + 0.84f * tier / Tiers), tall = height * 0.24f * (1f - tier * 0.05f), wide = height * 0.23f * MathF.Pow(1f - (float)tier / Tiers, 0.85f) + 0.08f;
            var turn = dice.Range(0f, 360f);
            for (var i = 0; i < Spikes; i++)
            {
                Vector3 Rim(float step, float reach, float drop) => Look.Yaw(turn + step * 360f / Spikes).Forward() * (wide * reach) + Vector3.UnitY * (low - drop);
                var top = Vector3.UnitY * (low + tall);
                Vector3 a = Rim(i, 0.72f, 0f), b = Rim(i + 0.5f, dice.Range(0.95f, 1.15f), wide * 0.16f), c = Rim(i + 1f, 0.72f, 0f);
                shape.Paint = needles.Times(dice.Range(0.72f, 1f) * (0.75f + 0.3f * tier / Tiers));
                Facet(top, a, b);
                Facet(top, b, c);
                // From below one looks up into needles, as far as the trunk.
                shape.Paint = needles.Times(0.6f);
                shape.Triangle(a, b, c, -Vector3.UnitY);
                shape.Triangle(a, c, Vector3.UnitY * (low + tall * 0.2f), -Vector3.UnitY);
            }
        }

        return shape.Build("Conifer");

        void Facet(Vector3 p, Vector3 q, Vector3 r)
        {
            var normal = Vector3.Cross(q - p, r - p).Direction();
            shape.Triangle(p, q, r, normal.Y < 0f ? -normal : normal);
        }
    }

    /// <summary>The same with snow on all that looks up.</summary>
    /// <param name="depth">0 a dusting, 1 all white.</param>
    public static Mesh Snowed(Mesh mesh, float depth)
    {
        var snow = new Color(0.93f, 0.95f, 0.98f);
        var colors = mesh.Colors.Length > 0 ? (uint[])mesh.Colors.Clone() : [.. Enumerable.Repeat(Color.White.ToBytes(), mesh.Positions.Length)];
        for (var i = 0; i < colors.Length; i++)
        {
            var lies = Maths.Clamp01((mesh.Normals[i].Y - 0.8f + depth * 0.75f) * 4f);
            colors[i] = Color.Lerp(Color.FromBytes(colors[i]), snow, lies).ToBytes();
        }

        return new Mesh { Name = mesh.Name + " in snow", Positions = mesh.Positions, Normals = mesh.Normals, Coordinates = mesh.Coordinates, Colors = colors, Indices = mesh.Indices, Parts = mesh.Parts }.Changed();
    }

    /// <summary>Every triangle flat and of one colour.</summary>
    private static Mesh Faceted(Mesh mesh, Func<Vector3, Vector3, Color> paint)
    {
        var shape = new MeshBuilder();
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 a = mesh.Positions[mesh.Indices[i]], b = mesh.Positions[mesh.Indices[i + 1]], c = mesh.Positions[mesh.Indices[i + 2]], across = Vector3.Cross(b - a, c - a);
            if (across.Length() < 1e-6f) continue;
            var normal = across.Direction();
            shape.Paint = paint((a + b + c) / 3f, normal);
            shape.Triangle(a, b, c, normal);
        }

        return shape.Build(mesh.Name);
    }

    /// <summary>One of a forest far away: a few triangles, and rounder where more tiers say that it stands nearer.</summary>
    /// <param name="tips">What lies on its upper branches: snow, or the light of the sky.</param>
    public static void FarFir(MeshBuilder shape, Vector3 foot, float height, Color needles, Color tips, int tiers)
    {
        var (sides, isNear, first) = (tiers > 3 ? 7 : 4, tiers > 3, tiers > 2 ? 1 : 0);
        // A skirt down to the ground would look cut off, so there is a trunk below, also where the ground falls away.
        if (first > 0) shape.Painted(needles.Times(0.4f)).Cylinder(foot - Vector3.UnitY * (height * 0.1f), foot + Vector3.UnitY * (height * 0.2f), height * 0.02f, sides, caps: false);
        for (var i = first; i < tiers; i++)
        {
            var up = (float)(i - first) / (tiers - first);
            float low = height * (0.1f + 0.82f * up), wide = height * (0.2f - 0.15f * up), top = Math.Min(height, low + height * 1.4f / (tiers - first));
            shape.Paint = Color.Lerp(needles.Times(0.6f), tips, 0.08f + 0.17f * i);
            if (isNear) Branches(foot + Vector3.UnitY * low, foot + Vector3.UnitY * top, wide * 1.2f, i * 23f + foot.X * 40f);
            else shape.Cylinder(foot + Vector3.UnitY * (i == 0 ? height * -0.06f : low), foot + Vector3.UnitY * top, wide, sides, 0.05f, caps: i > 0);
        }

        // As many triangles as a cone has, but with tips that hang down between gaps.
        void Branches(Vector3 from, Vector3 top, float wide, float turn)
        {
            for (var k = 0; k < sides; k++)
            {
                Vector3 Rim(float step, float reach, float drop) => from + Look.Yaw(turn + step * 360f / sides).Forward() * (wide * reach) - Vector3.UnitY * (wide * drop);
                Vector3 a = Rim(k, 0.62f, 0f), b = Rim(k + 0.5f, 1f + 0.16f * MathF.Sin(turn + k * 2.4f), 0.24f), c = Rim(k + 1f, 0.62f, 0f);
                var way = Look.Yaw(turn + (k + 0.5f) * 360f / sides).Forward();
                shape.Triangle(top, a, b, (way + Vector3.UnitY * 0.5f + (a - c) * 0.3f).Direction()).Triangle(top, b, c, (way + Vector3.UnitY * 0.5f + (c - a) * 0.3f).Direction());
            }
        }
    }
}
