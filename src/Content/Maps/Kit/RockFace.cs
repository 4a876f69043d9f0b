namespace Quellor.Content;

/// <summary>
/// Rock as it stands where people have dug: beds one above the other, split into blocks that stand out or have come off, and a broken rim.
/// Few large facets, each with a piece of the rock's picture and a light of its own: a picture that ran on over them would look printed on.
/// </summary>
internal sealed class RockFace
{
    /// <summary>A little over its edge, where its neighbour's facets are of another size: nobody sees through.</summary>
    private const float Lap = 0.05f;

    /// <summary>People bump into the plain front of a face, so that much of it may stand out before them.</summary>
    public const float MostOut = 0.34f;

    /// <summary>Nobody touches what is that far above his feet: there whole blocks have come off.</summary>
    public const float OverHeads = 2.8f;

    private const float MostBack = 1.9f;

    /// <summary>Metres a side from which on a front that is even looks cut.</summary>
    private const float Plain = 1.2f;

    /// <summary>Metres above a gap in which the name of the gate hangs, and how far rock stands out there.</summary>
    private const float SignRoom = 2f, Flat = 0.03f;

    private readonly MeshBuilder _shape;
    private readonly bool _alongX, _carries;
    private readonly (float From, float To) _run;
    private readonly float _front, _thick, _dip;
    private readonly Storey _y;
    private readonly Vector3 _outwards;
    private readonly Gap[] _gaps;
    private readonly RockWork _work;
    private readonly Bed[] _beds;
    private readonly List<Vector2> _places = [];

    /// <summary>An upright edge of a block. Places on a face are given along it, upwards and outwards.</summary>
    private readonly record struct Side(Vector3 Foot, Vector3 Head);

    /// <param name="Shift">Where its piece of the picture begins.</param>
    /// <param name="Holes">Metres from one drill hole to the next; 0 where there are none.</param>
    private readonly record struct Block(float From, float To, Color Tone, Vector2 Shift, float Holes);

    private readonly record struct Bed(float Floor, float Top, Side[] Sides, Block[] Blocks);

    /// <param name="faces">Compass letter of the side that one looks at.</param>
    /// <param name="carries">Level ground begins at its upper edge.</param>
    public RockFace(MeshBuilder shape, char faces, (float From, float To) x, (float From, float To) z, Storey y, bool carries, Gap[] gaps, RockWork work)
    {
        (_shape, _alongX, _carries, _y, _gaps, _work, _outwards) = (shape, faces is 'N' or 'S', carries, y, gaps, work, MapKit.Compass(faces));
        (_run, _front) = (_alongX ? x : z, faces switch { 'N' => z.To, 'S' => z.From, 'E' => x.To, _ => x.From });
        _thick = _alongX ? z.To - z.From : x.To - x.From;
        var dice = new Dice((int)(_front * 37f + _run.From * 11f + y.Floor * 5f));
        var thick = Math.Clamp(y.Height / 4f, 1.4f, 3.4f);
        _dip = Math.Min(1f, thick / 3f);
        List<float> floors = [y.Floor];
        for (var up = y.Floor + thick * dice.Range(0.8f, 1.15f); up < y.Top - thick * 0.6f; up += thick * dice.Range(0.75f, 1.2f)) floors.Add(up);
        floors.Add(y.Top);
        _beds = new Bed[floors.Count - 1];
        for (var i = 0; i < _beds.Length; i++) _beds[i] = Split(floors[i], floors[i + 1], dice);
    }

    public void Build()
    {
        var from = _run.From;
        foreach (var gap in _gaps.OrderBy(static gap => gap.From))
        {
            Build((from, gap.From), _y);
            from = gap.To;
            if (gap.Y is not { } open) continue;
            if (open.Floor > _y.Floor) Build((gap.From, gap.To), (_y.Floor, open.Floor));
            if (open.Top < _y.Top) Build((gap.From, gap.To), (open.Top, _y.Top));
        }

        Build((from, _run.To), _y);
        var next = 0;
        _shape.Lay((_, _, _) => _places[next++]);
    }

    private void Build((float From, float To) part, Storey heights)
    {
        List<Side>? below = null;
        foreach (var bed in _beds)
        {
            if (bed.Top <= heights.Floor || bed.Floor >= heights.Top) continue;
            var sides = Cut(bed, part, heights);
            for (var i = 1; i < sides.Count; i++) Front(bed, sides[i - 1], sides[i]);
            if (below is not null) Ledge(bed, below, sides);
            if (part.From <= _run.From + 0.01f) End(bed, below?[0], sides[0], -1f);
            if (part.To >= _run.To - 0.01f) End(bed, below?[^1], sides[^1], 1f);
            below = sides;
        }

        if (below is null || heights.Top < _y.Top - 0.01f) return;
        for (var i = 1; i < below.Count; i++) Rim(below[i - 1].Head, below[i].Head);
    }

    private Bed Split(float floor, float top, Dice dice)
    {
        List<Side> sides = [];
        List<Block> blocks = [];
        float from = _run.From, slant = 0f, before = dice.Value * MostOut;
        while (from < _run.To)
        {
            var to = from + Math.Clamp((top - floor) * dice.Range(0.5f, 2.5f), 1.3f, 7f);
            if (to > _run.To - 1.2f) to = _run.To;
            // Some stand apart from their neighbours, others were never parted.
            var @out = dice.Chance(0.4f) ? Math.Clamp(before + dice.Range(-0.05f, 0.05f), 0.02f, MostOut) : before > MostOut * 0.5f ? dice.Range(0.02f, 0.13f) : dice.Range(0.2f, MostOut);
            float lean = dice.Range(0f, 0.12f), turn = dice.Range(-0.09f, 0.09f), lost = top < _y.Top ? 0f : _carries ? dice.Range(0f, 0.12f) : dice.Range(-0.5f, 0.2f + 0.13f * _y.Height) * dice.Value;
            float back = Back((from + to) * 0.5f, floor) * dice.Range(0.78f, 1.12f), next = to < _run.To ? dice.Range(-0.24f, 0.24f) * (top - floor) : 0f;
            Add(from, slant, 1f);
            Add(to, next, -1f);
            if (from > _run.From && to < _run.To && to - from > 1.9f && dice.Chance(0.45f)) Break();
            float light = dice.Range(0.85f, 1.07f), warm = dice.Range(0f, 0.09f);
            blocks.Add(new Block(from, to, new Color(light, light * (1f - 0.4f * warm), light * (1f - warm)), new Vector2(dice.Value, dice.Value) * 3.4f, _work.Drilled && dice.Chance(0.22f) ? dice.Range(0.5f, 0.9f) : 0f));
            (before, from, slant) = (@out, to, next);

            // One of its upper corners has come off.
            void Break()
            {
                var (left, right, isLeft, share) = (sides[^2], sides[^1], dice.Chance(0.5f), dice.Range(0.2f, 0.45f));
                if (!isLeft) share = 1f - share;
                sides[^1] = new Side(Vector3.Lerp(left.Foot, right.Foot, share), Vector3.Lerp(left.Head, right.Head, share));
                sides.Add(isLeft ? right : Broken(right));
                if (isLeft) sides[^3] = Broken(left);
            }

            Side Broken(Side corner)
            {
                var head = Vector3.Lerp(corner.Head, corner.Foot, dice.Range(0.15f, 0.45f));
                return corner with { Head = head with { Z = Math.Min(head.Z, Math.Max(0.02f, head.Z - 0.12f)) } };
            }

            void Add(float joint, float leans, float inwards)
            {
                var inset = joint > _run.From && joint < _run.To ? inwards * dice.Range(0.03f, 0.1f) : 0f;
                Vector3 foot = Corner(joint - leans * 0.5f + inset, floor, false), head = Corner(joint + leans * 0.5f + inset, top, true);
                sides.Add(new Side(foot, head with { Y = Math.Max(head.Y, foot.Y + 0.3f) }));

                Vector3 Corner(float on, float up, bool isHead)
                {
                    // It stands upright at its ends, where it meets another face.
                    var (calm, free) = Room(on, floor);
                    float end = Math.Min(on - _run.From, _run.To - on), stands = Math.Clamp(@out + turn * inwards - (isHead ? lean : 0f), 0.02f, MostOut);
                    stands = Maths.Lerp(Flat, stands, calm) - free * Maths.Clamp01(end / 4f) * back;
                    // All beds dip together.
                    var wave = calm * _dip * (1.3f * (Noise.At(on * 0.07f + _front, 0.5f) - 0.5f) + 0.3f * (Noise.At(on * 0.2f + up * 3.1f, up * 1.7f) - 0.5f));
                    if (!isHead) return new Vector3(on, up > _y.Floor ? up + wave : up, stands);
                    if (up < _y.Top) return new Vector3(on, up + wave - calm * dice.Range(0.16f, 0.4f), stands);
                    return new Vector3(on, up - (_carries ? 0.02f + 0.55f * stands : 0f) - calm * (lost + (_carries ? 0f : dice.Range(-0.3f, 0.3f))), stands);
                }
            }
        }

        BehindGates(sides, floor, top);
        return new Bed(floor, top, [.. sides], [.. blocks]);
    }

    /// <summary>Above and beside a gate rock lies flat: blocks are wider than the gate, and would bury its sign or its open leaves between their corners.</summary>
    private void BehindGates(List<Side> sides, float floor, float top)
    {
        const float BesideSign = 0.3f, Leaf = 2.2f, Apart = 0.08f;
        foreach (var gap in _gaps)
        {
            if (gap.Y is not { } open || top <= open.Floor || floor >= open.Top + SignRoom) continue;
            var beside = floor < open.Top ? Leaf : BesideSign;
            var (from, to) = (Math.Max(gap.From - beside, _run.From), Math.Min(gap.To + beside, _run.To));
            Side[] ends = [Even(from), Even(to)];
            sides.RemoveAll(side => Math.Max(side.Foot.X, side.Head.X) > from - Apart && Math.Min(side.Foot.X, side.Head.X) < to + Apart);
            sides.InsertRange(sides.Count(side => side.Foot.X < from), ends);
        }

        Side Even(float on)
        {
            var (foot, head) = Across(sides, on);
            return new Side(foot with { Z = Flat }, head with { Z = Flat });
        }
    }

    /// <summary>What of a bed lies within a part.</summary>
    private List<Side> Cut(Bed bed, (float From, float To) part, Storey heights)
    {
        var under = heights.Top < _y.Top - 0.01f;
        // Its neighbour ends in the same points: where one is higher, there would be a hole between them.
        List<Side> cut = [Across(bed.Sides, part.From, -Lap)];
        foreach (var side in bed.Sides)
            if (Math.Min(side.Foot.X, side.Head.X) > part.From + 0.08f && Math.Max(side.Foot.X, side.Head.X) < part.To - 0.08f) cut.Add(side);
        cut.Add(Across(bed.Sides, part.To, Lap));
        for (var i = 0; i < cut.Count; i++)
        {
            var (foot, head) = cut[i];
            var tall = Math.Max(0.01f, head.Y - foot.Y);
            cut[i] = new Side(Within(foot.Y < heights.Floor ? Vector3.Lerp(foot, head, Math.Min(1f, (heights.Floor - foot.Y) / tall)) : foot), Within(under && head.Y > heights.Top ? Vector3.Lerp(head, foot, (head.Y - heights.Top) / tall) : head));
        }

        return cut;

        // Where a bed ends inside of a gap, none of it may hang into it.
        Vector3 Within(Vector3 at) => at with { Y = Math.Clamp(at.Y, heights.Floor, under ? heights.Top : float.MaxValue) };
    }

    /// <param name="past">Metres beyond that place at which it then stands.</param>
    private static Side Across(IReadOnlyList<Side> sides, float on, float past = 0f)
    {
        var next = 1;
        while (next < sides.Count - 1 && (sides[next].Foot.X + sides[next].Head.X) * 0.5f < on) next++;
        var (a, b) = (sides[next - 1], sides[next]);
        return new Side(At(a.Foot, b.Foot), At(a.Head, b.Head));

        Vector3 At(Vector3 from, Vector3 to) => Vector3.Lerp(from, to, Maths.Clamp01((on - from.X) / Math.Max(0.01f, to.X - from.X))) with { X = on + past };
    }

    private void Front(Bed bed, Side a, Side b)
    {
        var block = BlockAt(bed, (a.Foot.X + b.Foot.X + a.Head.X + b.Head.X) * 0.25f);
        var wide = b.Foot.X - a.Foot.X;
        // What was made flat for a gate stays so.
        var isFlat = MathF.Abs(a.Foot.Z - Flat) + MathF.Abs(b.Foot.Z - Flat) < 0.001f;
        if (!_work.Drilled && !isFlat && wide > Plain && a.Head.Y - a.Foot.Y > Plain && Room((a.Foot.X + b.Foot.X) * 0.5f, bed.Floor).Calm > 0.5f)
        {
            Broken(a, b, block);
            return;
        }

        Field(a.Foot, b.Foot, b.Head, a.Head, block);
        if (block.Holes <= 0f || wide < 0.5f) return;
        // Half of each hole that was drilled to blast the rest off.
        var count = (int)(wide / block.Holes);
        for (var i = 0; i < count; i++)
        {
            // They weren't set with a ruler, and of some nothing is left.
            var own = block.Shift.X * (i + 3f) * 7.3f % 1f;
            if (own < 0.4f) continue;
            float share = (i + 0.2f + 0.6f * own) / count, deep = 0.1f + 0.8f * (own * 5f % 1f), half = 0.03f / wide;
            Field(On(share - half, deep), On(share + half, deep), On(share + half, 0.02f), On(share - half, 0.02f), block with { Tone = block.Tone.Times(0.76f) });
        }

        Vector3 On(float across, float down) => Vector3.Lerp(Vector3.Lerp(a.Head, b.Head, across), Vector3.Lerp(a.Foot, b.Foot, across), down) + new Vector3(0f, 0f, 0.012f);
    }

    /// <summary>Where nobody has cut it, rock comes off in shells: a large front has a ridge and a hollow, each side of which takes light in its own way.</summary>
    private void Broken(Side a, Side b, Block block)
    {
        // They are about equally high: a front that folds over itself has holes when seen from the side.
        var up = 0.3f + 0.4f * Chance(5f);
        Vector3 left = Within(0.22f + 0.2f * Chance(3f), up), right = Within(0.62f + 0.2f * Chance(7f), up + 0.14f * (Chance(11f) - 0.5f));
        // One of the two stands out, as far as people don't bump into it, and the other one lies back.
        var (ridge, hollow) = (0.12f + 0.14f * Chance(13f), -0.1f - 0.2f * Chance(17f));
        var isLeft = Chance(19f) > 0.5f;
        left.Z = Math.Min(MostOut, left.Z + (isLeft ? ridge : hollow));
        right.Z = Math.Min(MostOut, right.Z + (isLeft ? hollow : ridge));
        Field(a.Foot, b.Foot, right, left, block);
        Field(left, right, b.Head, a.Head, block with { Tone = block.Tone.Times(1.05f) });
        Face(a.Foot, left, a.Head, block with { Tone = block.Tone.Times(0.95f) });
        Face(b.Foot, b.Head, right, block with { Tone = block.Tone.Times(0.97f) });

        Vector3 Within(float across, float up) => Vector3.Lerp(Vector3.Lerp(a.Foot, b.Foot, across), Vector3.Lerp(a.Head, b.Head, across), up);

        float Chance(float kind)
        {
            var share = (block.Shift.X * 7.3f + a.Foot.X) * kind % 1f;
            return share < 0f ? share + 1f : share;
        }
    }

    /// <summary>Between the heads of one bed and the feet of the next, whose blocks are of other widths.</summary>
    private void Ledge(Bed bed, List<Side> below, List<Side> above)
    {
        int i = 0, k = 0;
        while (i < below.Count - 1 || k < above.Count - 1)
        {
            Vector3 a = below[i].Head, b = above[k].Foot;
            var lower = k == above.Count - 1 || (i < below.Count - 1 && below[i + 1].Head.X <= above[k + 1].Foot.X);
            var c = lower ? below[++i].Head : above[++k].Foot;
            var block = BlockAt(bed, (a.X + b.X + c.X) / 3f);
            block = block with { Tone = block.Tone.Times(0.9f) };
            Face(a, b, c, block, Vector3.Cross(c - (lower ? a : b), b - a));
        }
    }

    /// <summary>Its blocks have sides: one sees them where a face ends at a corner that stands out.</summary>
    private void End(Bed bed, Side? below, Side side, float way)
    {
        var (block, towards) = (bed.Blocks[way < 0f ? 0 : ^1], new Vector3(way, 0f, 0f));
        Upright(side.Foot, side.Head);
        if (below is { } lower) Upright(lower.Head, side.Foot);

        void Upright(Vector3 low, Vector3 high) => Field(low, low with { Z = -_thick - Lap }, high with { Z = -_thick - Lap }, high, block, towards);
    }

    /// <summary>Its upper side meets the ground that it carries, or runs back, so that nobody sees an edge of paper.</summary>
    private void Rim(Vector3 a, Vector3 b)
    {
        var turf = new Block(0f, 0f, new Color(0.9f, 0.87f, 0.78f), default, 0);
        if (_carries)
        {
            Field(a, b, Edge(b), Edge(a), turf);
            return;
        }

        Vector3 c = Near(a), d = Near(b);
        Field(a, b, d, c, turf);
        Field(c, d, Far(d), Far(c), turf);

        Vector3 Edge(Vector3 at) => new(at.X, _y.Top - 0.004f, 0f);

        Vector3 Near(Vector3 at) => new(at.X, Maths.Lerp(at.Y, _y.Top + 0.3f, 0.75f), at.Z - 1.3f);

        // A low one doesn't reach as far, or it would end in the air.
        Vector3 Far(Vector3 at)
        {
            var part = Math.Min(1f, _y.Height / 4f);
            return new Vector3(at.X, _y.Top + 1.6f * part * (part < 1f ? Maths.Clamp01(Math.Min(at.X - _run.From, _run.To - at.X) / 4f) : 1f), -7.5f * part);
        }
    }

    private static Block BlockAt(Bed bed, float on) => Array.Find(bed.Blocks, block => on < block.To) is { To: not 0f } found ? found : bed.Blocks[^1];

    private void Field(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Block block, Vector3 towards = default)
    {
        Face(a, b, c, block, towards);
        Face(a, c, d, block, towards);
    }

    /// <param name="towards">Where it looks. Without it, its corners go round against the clock as one sees it: a joint between two blocks may look a little backwards.</param>
    private void Face(Vector3 a, Vector3 b, Vector3 c, Block block, Vector3 towards = default)
    {
        var normal = Vector3.Cross(b - a, c - a).Direction();
        if (Vector3.Dot(normal, towards) < 0f) normal = -normal;
        // Between two blocks it takes light from the open: with none, a joint would pass for a hole.
        var aside = Maths.Clamp01(1.4f * MathF.Abs(normal.X) - 0.5f);
        _shape.Paint = block.Tone.Times(1f + 0.5f * aside);
        _shape.Triangle(World(a), World(b), World(c), Turned((normal + Vector3.UnitZ * (0.9f * aside)).Direction()));
        // Around edges the picture runs on, and isn't drawn out where the rock turns away.
        var turns = normal.Z > 0.8f ? Vector2.Zero : MathF.Abs(normal.Y) > MathF.Abs(normal.X) ? new Vector2(0f, MathF.Sign(normal.Y)) : new Vector2(MathF.Sign(normal.X), 0f);
        foreach (var at in (ReadOnlySpan<Vector3>)[a, b, c]) _places.Add(block.Shift + new Vector2(at.X, at.Y) - turns * at.Z);
    }

    private Vector3 World(Vector3 at) => (_alongX ? new Vector3(at.X, at.Y, _front) : new Vector3(_front, at.Y, at.X)) + _outwards * at.Z;

    private Vector3 Turned(Vector3 way) => (_alongX ? new Vector3(way.X, way.Y, 0f) : new Vector3(0f, way.Y, way.X)) + _outwards * way.Z;

    /// <summary>How far a bed stands back behind those below. Whoever stands before it has it upright before his eyes.</summary>
    private float Back(float on, float floor)
    {
        var above = floor - Math.Max(_y.Floor, _work.Standing?.Invoke(World(new Vector3(on, 0f, 1f))) ?? _y.Floor) - OverHeads;
        return _carries || above < 0f ? 0f : Math.Min(MostBack, 0.3f + 0.22f * above);
    }

    /// <summary>How far from gaps it is, and from the rooms behind them, which the rock must be thick enough to hide.</summary>
    private (float Calm, float Free) Room(float on, float floor)
    {
        const float RoomHalf = 6.2f, RoomTop = 4.6f;
        float calm = 1f, free = 1f;
        foreach (var gap in _gaps)
        {
            float aside = Math.Max(gap.From - on, on - gap.To), above = floor - SignRoom - (gap.Y?.Top ?? float.MaxValue);
            calm = Math.Min(calm, Maths.Clamp01(Math.Max(aside, above) / 1.6f));
            free = Math.Min(free, Maths.Clamp01(Math.Max(MathF.Abs(on - (gap.From + gap.To) * 0.5f) - RoomHalf, floor - (gap.Y?.Floor ?? _y.Floor) - RoomTop) / 2f));
        }

        return (calm, free);
    }
}
