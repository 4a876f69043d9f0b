namespace Quellor.Engine;

/// <summary>Which way particles face, how large they are, and in which order they are drawn.</summary>
public sealed partial class Particles
{
    /// <summary>
    /// Where pixels are dear, only this share of the puffs of smoke is drawn, each as thick as those it stands for: most of the small ones,
    /// fewer of those that fill the picture.
    /// </summary>
    private const float MostPuffs = 0.6f, FewestPuffs = 0.4f;

    /// <summary>How wide a puff may be before there are fewer, measured at a metre's distance.</summary>
    private const float WidePuff = 0.4f;

    /// <summary>Metres. See <see cref="InSlices"/>.</summary>
    private const float SliceDepth = 4f;

    /// <summary>
    /// What reaches the near and the far side of a cloud. Its puffs take light from one another; what is left far in has more of the sky's blue.
    /// </summary>
    private static readonly Vector4 NearSide = new(0.86f, 0.86f, 0.86f, 1f), FarSide = new(0.2f, 0.23f, 0.29f, 1f);

    private static float[] _distances = new float[256];
    private static int[] _order = new int[256];

    public override Bounds LocalBounds => Count > 0 ? new Bounds(_low, _high) : new Bounds();

    /// <summary>Particles live in world space.</summary>
    public override Bounds Bounds => LocalBounds;

    internal override void Collect(DrawList list, in DrawView view)
    {
        if (Count == 0 || view.ForShadows || !Material.Exists()) return;
        var bounds = Bounds;
        if (!view.Frustum.Sees(bounds.Center, bounds.Extents)) return;
        SeenIn = DrawnFrames;
        if (Shape == ParticleShape.Mesh) CollectMeshes(list, view);
        else CollectQuads(list, view, bounds.Center);
    }

    private void CollectQuads(DrawList list, in DrawView view, Vector3 center)
    {
        var thins = RenderQuality.Fast && Material!.Shading == Shading.Smoke;
        var order = SortedFrom(view, thins);
        if (order.IsEmpty) return;
        if (!InSlices || Material!.Blend == Blend.Additive)
        {
            Fill(list.AddParticles(order.Length, Material!, Object.Layer, Vector3.Distance(center, view.Eye) - SortBias), order, thins, view);
            return;
        }

        while (!order.IsEmpty)
        {
            var (slice, count) = (SliceOf(order[0], view.Eye), 1);
            while (count < order.Length && SliceOf(order[count], view.Eye) == slice) count++;
            Fill(list.AddParticles(count, Material, Object.Layer, slice * SliceDepth - SortBias), order[..count], thins, view);
            order = order[count..];
        }
    }

    private int SliceOf(int particle, Vector3 eye) => (int)(Vector3.Distance(_particles[particle].Position, eye) / SliceDepth);

    private void Fill(Span<ParticleInstance> target, ReadOnlySpan<int> order, bool thins, in DrawView view)
    {
        var tint = new Vector4((Override.Color ?? Material!.Color).ToLinear(), (Override.Color ?? Material!.Color).A);
        for (var i = 0; i < order.Length; i++)
        {
            ref readonly var particle = ref _particles[order[i]];
            var part = particle.Age / particle.Life;
            var size = particle.Size * (_size?.At(part).X ?? 1f);
            if (view.Spread > 0f)
            {
                var widest = MaxOnScreen * view.Spread * Vector3.Distance(particle.Position, view.Eye);
                if (size.X > widest) size *= widest / size.X;
            }

            var (across, along) = Sides(particle, size, view);
            var tile = SheetPlays > 0 ? (int)(Math.Min(part, 0.9999f) * SheetPlays * SheetSide * SheetSide) % (SheetSide * SheetSide) : particle.Tile;
            target[i] = new ParticleInstance
            {
                Place = new Vector4(particle.Position, tile), Across = new Vector4(across, SheetSide), Along = new Vector4(along, Ground is { } ground ? Math.Max(particle.Position.Y - ground, 0.001f) : 0f),
                Tint = particle.Tint * tint * (_color?.At(part) ?? Vector4.One),
            };
            if (Cloud is { } cloud) target[i].Tint *= LightIn(cloud, particle.Position, view.Lightwards);
            if (thins) target[i].Tint.W = ThickerOf(particle, target[i].Tint.W, view.Eye);
        }
    }

    /// <summary>How much of the light reaches this place in a cloud.</summary>
    private static Vector4 LightIn(in Bounds cloud, Vector3 place, Vector3 lightwards)
    {
        var facing = Vector3.Dot((place - cloud.Center) / cloud.Extents, lightwards);
        return Vector4.Lerp(FarSide, NearSide, Maths.Clamp01(0.5f + 0.5f * facing));
    }

    private (Vector3 Across, Vector3 Along) Sides(in Particle particle, Vector3 size, in DrawView view)
    {
        if (Shape == ParticleShape.Stretched && WayOf(particle) is var way && way.LengthSquared() > 1e-6f)
        {
            var speed = way.Length();
            var forward = way / speed;
            var side = Vector3.Cross(forward, particle.Position - view.Eye).Direction();
            return (forward * (speed * Stretch.X + size.X * Stretch.Y), side * size.X);
        }

        if (Shape == ParticleShape.Flat)
        {
            var turn = Quaternion.CreateFromYawPitchRoll(particle.Angles.Y, particle.Angles.X, particle.Angles.Z);
            return (turn.Right() * size.X, turn.Up() * size.X);
        }

        var (sine, cosine) = MathF.SinCos(particle.Angles.Z);
        return ((view.Right * cosine + view.Up * sine) * size.X, (view.Up * cosine - view.Right * sine) * size.Y);
    }

    private void CollectMeshes(DrawList list, in DrawView view)
    {
        var look = DrawList.LookOf(Material!, Override);
        var own = look.Tint;
        for (var i = 0; i < Count; i++)
        {
            ref readonly var particle = ref _particles[i];
            var mesh = particle.Tile < Meshes.Length ? Meshes[particle.Tile] : null;
            if (!mesh.Exists()) continue;
            var part = particle.Age / particle.Life;
            var size = particle.Size * (_size?.At(part).X ?? 1f);
            look.SetPose(Matrix4x4.CreateScale(size)
                * Matrix4x4.CreateFromYawPitchRoll(particle.Angles.Y, particle.Angles.X, particle.Angles.Z) * Matrix4x4.CreateTranslation(particle.Position));
            look.Tint = own * particle.Tint * (_color?.At(part) ?? Vector4.One);
            list.AddInstance(mesh, Material!, Object.Layer, look, Math.Max(size.X, Math.Max(size.Y, size.Z)), Vector3.Distance(particle.Position, view.Eye), view);
        }
    }

    /// <summary>Far ones first, unless light is only added up.</summary>
    /// <param name="thins">Leaves out puffs that others stand for. It is always the same ones.</param>
    private ReadOnlySpan<int> SortedFrom(in DrawView view, bool thins)
    {
        var eye = view.Eye;
        if (_order.Length < Count)
        {
            _order = new int[Count * 2];
            _distances = new float[Count * 2];
        }

        var count = 0;
        for (var i = 0; i < Count; i++)
            if ((!thins || RankOf(_particles[i]) < ShareOf(_particles[i], eye)) && IsSeen(_particles[i], view)) _order[count++] = i;
        if (Material!.Blend != Blend.Additive)
        {
            for (var i = 0; i < count; i++) _distances[i] = -Vector3.DistanceSquared(_particles[_order[i]].Position, eye);
            Array.Sort(_distances, _order, 0, count);
        }

        return _order.AsSpan(0, count);
    }

    /// <summary>Whether any of it may be in the picture. Most of what a fight throws about lies behind whoever looks, or behind walls.</summary>
    private bool IsSeen(in Particle particle, in DrawView view)
    {
        const float HalfDiagonal = 0.71f;
        var size = particle.Size * (_size?.At(particle.Age / particle.Life).X ?? 1f);
        var reach = Math.Max(size.X, size.Y) * HalfDiagonal;
        if (Shape == ParticleShape.Stretched) reach += 0.5f * (WayOf(particle).Length() * Stretch.X + size.X * Stretch.Y);
        return view.Sees(particle.Position, new Vector3(reach));
    }

    /// <summary>Which way particles drift goes by their chance: its later digits tell nothing of that.</summary>
    private static float RankOf(in Particle particle) => particle.Chance * 64f % 1f;

    private float ShareOf(in Particle particle, Vector3 eye)
    {
        var wide = particle.Size.X * (_size?.At(particle.Age / particle.Life).X ?? 1f) / Math.Max(Vector3.Distance(particle.Position, eye), 0.1f);
        return Math.Clamp(MostPuffs * WidePuff / Math.Max(wide, 1e-3f), FewestPuffs, MostPuffs);
    }

    /// <summary>As opaque as all that this puff stands for. Those about to be left out fade, so that none goes with a jerk.</summary>
    private float ThickerOf(in Particle particle, float opacity, Vector3 eye)
    {
        const float Fades = 0.05f;
        var share = ShareOf(particle, eye);
        return (1f - MathF.Pow(1f - Math.Clamp(opacity, 0f, 1f), 1f / share)) * Math.Min(1f, (share - RankOf(particle)) / Fades);
    }
}
