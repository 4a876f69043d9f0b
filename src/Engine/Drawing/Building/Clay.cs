namespace Quellor.Engine;

/// <summary>
/// Soft shapes that flow into one another, as hands and folds do. Put limbs together, then <see cref="Onto"/> lays a skin of small faces around
/// them. That takes some milliseconds: it is for the few things that are seen from close by.
/// </summary>
/// <param name="grain">Length of a face in metres.</param>
public sealed class Clay(float grain)
{
    private readonly List<Limb> _limbs = [];

    private readonly record struct Limb(Vector3 From, Vector3 Along, float Radius, float Taper, float Soft, Color Paint, Vector3 Flat, float Share, int Bone)
    {
        /// <summary>Metres to its surface, negative inside.</summary>
        public float Distance(Vector3 point)
        {
            var length = Along.LengthSquared();
            var part = length > 0f ? Maths.Clamp01(Vector3.Dot(point - From, Along) / length) : 0f;
            var away = point - (From + Along * part);
            var radius = Radius + Taper * part;
            if (Share >= 1f) return away.Length() - radius;
            // Thinner in one direction: measured in a space where it is round, and scaled back.
            var across = Flat * Vector3.Dot(away, Flat);
            var round = away + across * (1f / Share - 1f);
            var steep = (away + across * (1f / (Share * Share) - 1f)).Length();
            var from = round.Length();
            return steep < 1e-7f ? -radius * Share : from * (from - radius) / steep;
        }
    }

    /// <summary>Adds a limb with round ends; one point makes a ball.</summary>
    /// <param name="soft">Metres over which it flows into what is there already; 0 leaves a crease.</param>
    /// <param name="flat">The direction in which it is thinner, and by what share.</param>
    /// <param name="bone">What it hangs on; near a joint the skin goes with both bones.</param>
    public Clay Add(Vector3 from, Vector3 to, float fromRadius, float toRadius, Color paint, float soft = 0f, (Vector3 Way, float Share)? flat = null, int bone = 0)
    {
        var (way, share) = flat ?? (Vector3.UnitY, 1f);
        _limbs.Add(new Limb(from, to - from, fromRadius, toRadius - fromRadius, soft, paint, Vector3.Normalize(way), share, bone));
        return this;
    }

    /// <summary>Adds the skin to a mesh, in its present part and placing.</summary>
    public MeshBuilder Onto(MeshBuilder mesh)
    {
        var box = Bounds.Empty;
        foreach (var limb in _limbs)
        {
            var reach = new Vector3(Math.Max(limb.Radius, limb.Radius + limb.Taper) + grain * 2f);
            box = box.With(limb.From - reach).With(limb.From + reach).With(limb.From + limb.Along - reach).With(limb.From + limb.Along + reach);
        }

        var cells = box.Size / grain;
        int wide = (int)cells.X + 2, high = (int)cells.Y + 2, deep = (int)cells.Z + 2;
        var field = new float[wide * high * deep];
        int At(int x, int y, int z) => (z * high + y) * wide + x;
        Parallel.For(0, deep, z =>
        {
            for (var y = 0; y < high; y++)
                for (var x = 0; x < wide; x++) field[At(x, y, z)] = Distance(box.Min + new Vector3(x, y, z) * grain);
        });

        // A vertex in every cell that the surface passes through, and a face across every edge that it cuts.
        var vertices = new int[field.Length];
        var before = (mesh.Paint, mesh.EdgePaint, mesh.Bone);
        for (var z = 0; z < deep - 1; z++)
            for (var y = 0; y < high - 1; y++)
                for (var x = 0; x < wide - 1; x++)
                    vertices[At(x, y, z)] = Crossed(field, At(x, y, z), wide, wide * high) ? Vertex(mesh, box.Min + new Vector3(x + 0.5f, y + 0.5f, z + 0.5f) * grain) : -1;
        (mesh.Paint, mesh.EdgePaint, mesh.Bone) = before;

        Span<int> steps = [1, wide, wide * high];
        for (var z = 1; z < deep - 1; z++)
            for (var y = 1; y < high - 1; y++)
                for (var x = 1; x < wide - 1; x++)
                    for (var axis = 0; axis < 3; axis++)
                    {
                        var here = At(x, y, z);
                        if (field[here] < 0f == field[here + steps[axis]] < 0f) continue;
                        int u = steps[(axis + 1) % 3], v = steps[(axis + 2) % 3];
                        var outwards = Vector3.Zero;
                        outwards[axis] = field[here] < 0f ? 1f : -1f;
                        mesh.Facing(vertices[here], vertices[here - u], vertices[here - u - v], outwards);
                        mesh.Facing(vertices[here], vertices[here - u - v], vertices[here - v], outwards);
                    }

        return mesh;
    }

    private static bool Crossed(float[] field, int corner, int row, int layer)
    {
        var inside = field[corner] < 0f;
        return inside != field[corner + 1] < 0f || inside != field[corner + row] < 0f || inside != field[corner + row + 1] < 0f || inside != field[corner + layer] < 0f
            || inside != field[corner + layer + 1] < 0f || inside != field[corner + layer + row] < 0f || inside != field[corner + layer + row + 1] < 0f;
    }

    /// <summary>Drawn from the middle of a cell onto the surface.</summary>
    private int Vertex(MeshBuilder mesh, Vector3 point)
    {
        var normal = Vector3.UnitY;
        for (var i = 0; i < 3; i++)
        {
            normal = Slope(point);
            point -= normal * Math.Clamp(Distance(point), -grain, grain);
        }

        mesh.Paint = PaintAt(point);
        if (_limbs.Exists(limb => limb.Bone != 0)) mesh.Bone = BonesAt(point);
        return mesh.Add(point, normal, MeshBuilder.Project(point, normal));
    }

    private Vector3 Slope(Vector3 point)
    {
        var step = grain * 0.25f;
        return new Vector3(
            Distance(point + new Vector3(step, 0f, 0f)) - Distance(point - new Vector3(step, 0f, 0f)),
            Distance(point + new Vector3(0f, step, 0f)) - Distance(point - new Vector3(0f, step, 0f)),
            Distance(point + new Vector3(0f, 0f, step)) - Distance(point - new Vector3(0f, 0f, step))).Direction();
    }

    private float Distance(Vector3 point)
    {
        var nearest = float.MaxValue;
        foreach (ref readonly var limb in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_limbs))
        {
            var own = limb.Distance(point);
            var meet = limb.Soft > 0f ? Math.Max(0f, limb.Soft - Math.Abs(nearest - own)) / limb.Soft : 0f;
            nearest = Math.Min(nearest, own) - meet * meet * limb.Soft * 0.25f;
        }

        return nearest;
    }

    /// <summary>The paint of the nearest limb; where two are equally near, their paints mix.</summary>
    private Color PaintAt(Vector3 point)
    {
        var (nearest, sum, weight) = (float.MaxValue, default(Vector4), 0f);
        foreach (var limb in _limbs) nearest = Math.Min(nearest, limb.Distance(point));
        foreach (var limb in _limbs)
        {
            var share = MathF.Exp((nearest - limb.Distance(point)) / (grain * 0.2f));
            sum += new Vector4(limb.Paint.R, limb.Paint.G, limb.Paint.B, limb.Paint.A) * share;
            weight += share;
        }

        sum /= weight;
        return new Color(sum.X, sum.Y, sum.Z, sum.W);
    }

    /// <summary>The bones of the nearest limbs, up to four.</summary>
    private BoneWeights BonesAt(Vector3 point)
    {
        var nearest = float.MaxValue;
        foreach (var limb in _limbs) nearest = Math.Min(nearest, limb.Distance(point));
        Span<(int Bone, float Weight)> bones = stackalloc (int, float)[4];
        foreach (var limb in _limbs)
        {
            var weight = MathF.Exp((nearest - limb.Distance(point)) / (grain * 1.4f));
            if (weight < 0.02f) continue;
            var place = 0;
            // One bone may carry several limbs; the nearest of them counts.
            while (place < 3 && bones[place].Weight > 0f && bones[place].Bone != limb.Bone) place++;
            if (weight > bones[place].Weight) bones[place] = (limb.Bone, weight);
        }

        var sum = bones[0].Weight + bones[1].Weight + bones[2].Weight + bones[3].Weight;
        return new BoneWeights((byte)bones[0].Bone, (byte)bones[1].Bone, (byte)bones[2].Bone, (byte)bones[3].Bone, new Vector4(bones[0].Weight, bones[1].Weight, bones[2].Weight, bones[3].Weight) / sum);
    }
}
