/*
 * Lays flat quads on surfaces as bullet holes, blood splats, scorches and pools, one preallocated
 * MarkRing for each kind. BuildMarks has to come first, since the ring fields start out null. Hole
 * and Spread probe the ground with rays and pass the mark to MarkRing.Place; splats wait in a
 * queue until they are due. AgeMarks empties that queue and drives growth, fading and expiry, so
 * marks stand still unless it keeps being called.
 */
namespace Quellor;

// Holes, splats, scorches, pools: quads in rings of fixed size. The next mark always takes the oldest place.
public sealed partial class Fx
{
    private const float SplatLife = 24f;
    private const float ScorchLife = 50f;

    private readonly List<(Vector3 at, Vector3 normal, float due, float size)> _pendingSplats = new(24);
    private MarkRing _holes = null!;
    private MarkRing _splats = null!;
    private MarkRing _scorches = null!;
    private MarkRing _pools = null!;
    private Material[] _holeConcrete = null!, _holeMetal = null!, _holeWood = null!, _holeSoft = null!, _holeGlass = null!;

    /// <summary>
    /// 30 seconds at Debris 0, 45 at 0.5, 60 at 1.
    /// </summary>
    private static float PoolLife => Maths.Lerp(30f, 60f, FxQuality.Debris);

    private void BuildMarks()
    {
        _holeConcrete = Mark("FX_HoleConcrete", FxTextures.HoleConcrete);
        _holeMetal = Mark("FX_HoleMetal", FxTextures.HoleMetal);
        _holeWood = Mark("FX_HoleWood", FxTextures.HoleWood);
        _holeSoft = Mark("FX_HoleDirt", FxTextures.HoleSoft);
        _holeGlass = Mark("FX_HoleGlass", FxTextures.HoleGlass);
        // Concrete is only the look the quads start with; Hole hands over the right one for its
        // surface. 96 is the hard ceiling, which MaxBulletHoles can only lower.
        _holes = new MarkRing(Transform, "BulletHoles", 96, _holeConcrete, fade: 4f);
        _splats = new MarkRing(Transform, "BloodSplats", 32, Mark("FX_BloodSplat", FxTextures.Splat), fade: 3f) { SpreadSeconds = 0.3f, From = 0.55f };
        _scorches = new MarkRing(Transform, "Scorches", 10, Mark("FX_Scorch", FxTextures.Scorch), fade: 6f);
        _pools = new MarkRing(Transform, "BloodPools", 16, Mark("FX_BloodPool", FxTextures.Pool), fade: 4f) { SpreadSeconds = 4f, From = 0.15f };
    }

    private static Material[] Mark(string name, Texture texture) => [FxMaterials.Mark(name, texture)];

    private void QueueSplat(Vector3 at, Vector3 normal, float delay, float size)
    {
        // A full queue drops the new splat, so the list never outgrows its first capacity. The
        // surface is tested when the splat falls due, not here.
        if (GoreRules.BloodEnabled && _pendingSplats.Count < 24) _pendingSplats.Add((at, normal, Now + delay, size));
    }

    private void AgeMarks()
    {
        // Runs backwards because RemoveAt shifts the entries behind it.
        for (var i = _pendingSplats.Count - 1; i >= 0; i--)
        {
            var splat = _pendingSplats[i];
            if (splat.due > Now) continue;
            _pendingSplats.RemoveAt(i);
            if (LiesOnSurface(splat.at, splat.normal, 0.35f * splat.size)) _splats.Place(splat.at, splat.normal, splat.size, SplatLife, 0.006f);
        }

        _holes.Age();
        _scorches.Age();
        // With blood off, a splat that the loop above has just placed is cleared in this same
        // call, so the queue still drains.
        if (GoreRules.BloodEnabled)
        {
            _splats.Age();
            _pools.Age();
            return;
        }

        // Whoever has had enough of it sees none from now on.
        _splats.Clear();
        _pools.Clear();
    }

    private void Hole(Vector3 at, Vector3 normal, SurfaceType surface)
    {
        if (surface is SurfaceType.Water or SurfaceType.Flesh) return;
        var (look, least, most) = surface switch
        {
            SurfaceType.Metal => (_holeMetal, 0.06f, 0.085f),
            SurfaceType.Wood => (_holeWood, 0.09f, 0.12f),
            SurfaceType.Dirt or SurfaceType.Salt => (_holeSoft, 0.14f, 0.19f),
            SurfaceType.Glass => (_holeGlass, 0.16f, 0.24f),
            _ => (_holeConcrete, 0.11f, 0.15f),
        };
        var size = Rand(least, most);
        // No room means no hole, whereas Spread shrinks its mark. A hole of 0.08 needs support
        // 0.028 out from its centre.
        if (LiesOnSurface(at, normal, 0.35f * size)) _holes.Place(at, normal, size, FxQuality.BulletHoleLife, 0.003f, look, FxQuality.MaxBulletHoles);
    }

    /// <summary>Places a large mark, smaller where there is no room for it.</summary>
    private static void Spread(MarkRing ring, in RayHit floor, float size, float life, float lift, int limit = int.MaxValue)
    {
        while (size > 0.5f && !LiesOnSurface(floor.Point, floor.Normal, 0.35f * size)) size *= 0.7f;
        // The last size is placed untested once it is 0.5 or less: 1.2 shrinks to 0.84, 0.59 and
        // 0.41, and 0.41 goes down whatever lies under its rim.
        ring.Place(floor.Point, floor.Normal, size, life, lift, limit: limit);
    }

    /// <summary>A mark that reaches beyond an edge would hang in the air.</summary>
    private static bool LiesOnSurface(Vector3 at, Vector3 normal, float reach)
    {
        // Crossing with an axis nearly parallel to the normal would give almost nothing, so floors
        // and ceilings use X and the rest Y.
        var across = Vector3.Cross(normal, Math.Abs(normal.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY).Direction() * reach;
        var along = Vector3.Cross(normal, across);
        var above = at + normal * 0.04f;
        // Three points 120 degrees apart on a circle of radius reach; the first miss saves the
        // remaining rays.
        return Lies(across) && Lies(-0.5f * across + 0.87f * along) && Lies(-0.5f * across - 0.87f * along);

        // Starts 0.04 above the surface and ends 0.04 below it, which forgives small bumps but not
        // a step or an edge.
        bool Lies(Vector3 off) => Physics.Ray(above + off, -normal, 0.08f, Ballistics.ShotMask, out _);
    }

    /// <summary>Marks of one kind.</summary>
    private sealed class MarkRing
    {
        /// <summary>
        /// Spreads the ray tests over many calls: a ring of 96 is gone through once in 32.
        /// </summary>
        private const int LooksEachFrame = 3;

        private readonly MeshRenderer[] _quads;
        /// <summary>
        /// Time of placing, or -1 for a free slot; the other arrays mean nothing while it is -1.
        /// </summary>
        private readonly float[] _born;
        private readonly float[] _life;
        private readonly float[] _size;
        private readonly float _fade;
        /// <summary>
        /// The slot to fill next, and the slot last tested for support.
        /// </summary>
        private int _cursor, _looked;

        public MarkRing(Transform parent, string name, int count, Material[] look, float fade)
        {
            var root = new SceneObject(name, parent);
            (_quads, _born, _life, _size, _fade) = (new MeshRenderer[count], new float[count], new float[count], new float[count], fade);
            Array.Fill(_born, -1f);
            for (var i = 0; i < count; i++)
            {
                var quad = new SceneObject(name, root.Transform);
                _quads[i] = quad.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Materials, renderer.Shadows) = (Primitives.Quad, look, ShadowMode.Off));
                quad.SetActive(false);
            }
        }

        /// <summary>Share of its size that a new mark has, and how long it takes to grow.</summary>
        public float From { get; init; } = 1f;

        /// <summary>
        /// Zero turns growth off, and the mark then keeps size * From for good; a From below 1
        /// therefore needs this set.
        /// </summary>
        public float SpreadSeconds { get; init; }

        /// <summary>
        /// The slot adds up to 0.0028 to lift, so holes at 0.003 stay below splats at 0.006.
        /// </summary>
        public void Place(Vector3 at, Vector3 normal, float size, float life, float lift, Material[]? look = null, int limit = int.MaxValue)
        {
            limit = Math.Clamp(limit, 1, _quads.Length);
            // A cursor beyond a lowered limit starts over: at 50 with limit 32 it takes slot 0.
            // Marks beyond the limit live out their time.
            var slot = _cursor < limit ? _cursor : 0;
            _cursor = (slot + 1) % limit;
            var quad = _quads[slot];
            if (look is not null && quad.Materials != look) quad.Materials = look;
            // Otherwise a reused quad would keep the faded alpha of its last mark.
            quad.Override = default;
            quad.Object.SetActive(true);
            // Neighbours lie at depths of their own, or they would flicker.
            quad.Transform.SetPose(at + normal * (lift + slot % 8 * 0.0004f), Look.Along(-normal, Math.Abs(normal.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY) * Look.Around(Vector3.UnitZ, Dice.Effects.Range(0f, 360f)));
            quad.Transform.LocalScale = new Vector3(size * From);
            (_born[slot], _life[slot], _size[slot]) = (Now, life, size);
        }

        public void Age()
        {
            for (var i = 0; i < LooksEachFrame; i++) DropIfLoose(_looked = (_looked + 1) % _quads.Length);
            for (var i = 0; i < _quads.Length; i++)
            {
                if (_born[i] < 0f) continue;
                var age = Now - _born[i];
                if (age >= _life[i])
                {
                    Drop(i);
                    continue;
                }

                // The extra 0.2 seconds let a late call still set the full size.
                if (SpreadSeconds > 0f && age < SpreadSeconds + 0.2f)
                {
                    // Fast at first, then slowing: a splat (From 0.55, 0.3 seconds) has 0.89 of
                    // its size after 0.15.
                    var left = 1f - Maths.Clamp01(age / SpreadSeconds);
                    _quads[i].Transform.LocalScale = new Vector3(_size[i] * (From + (1f - From) * (1f - left * left)));
                }

                // A splat with life 24 and fade 3 starts to fade after 21 seconds and is at half
                // alpha at 22.5.
                if (age > _life[i] - _fade) _quads[i].Override = new MaterialOverride(Color: Color.White.WithAlpha((_life[i] - age) / _fade));
            }
        }

        public void Clear()
        {
            for (var i = 0; i < _quads.Length; i++)
                if (_born[i] >= 0f) Drop(i);
        }

        /// <summary>What it was on may have been broken or carried away.</summary>
        private void DropIfLoose(int i)
        {
            // Place turned the quad's forward into the surface, so this ray runs from 0.05 in
            // front of it to 0.05 behind.
            var at = _quads[i].Transform;
            if (_born[i] >= 0f && !Physics.Ray(at.Position - at.Forward * 0.05f, at.Forward, 0.1f, Ballistics.ShotMask, out _)) Drop(i);
        }

        private void Drop(int i)
        {
            _born[i] = -1f;
            _quads[i].Object.SetActive(false);
        }
    }
}
