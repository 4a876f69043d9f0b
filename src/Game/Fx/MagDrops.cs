/*
 * Drop checks the quality settings, takes a copy from a pool that one scene object holds, and
 * starts it with the look and pose of the gun's magazine. OnLateUpdate then steps the active
 * copies: each falls and bounces, turns onto its broad side once it meets a floor slowly enough,
 * rests, shrinks and is switched off. A copy that is switched off stays in the list for the next
 * drop. Its place in the list matters, since copies beyond the present limit are neither reused
 * nor kept visible.
 */
namespace Quellor;

/// <summary>
/// Empty magazines that fall out of guns, bounce, and lie there for a while. Each is a copy of the gun's own one, moved by a few lines of its own
/// physics: one ray a frame while it falls. Copies are used again.
/// </summary>
public sealed class MagDrops : Component
{
    private const float Gravity = -11.2815f;

    /// <summary>Seconds in which one lies down on its side, and in which it vanishes in the end.</summary>
    private const float SettleTime = 0.09f, ShrinkTime = 0.6f;

    /// <summary>
    /// Only floor hits count; at the next one after these it settles, however fast it comes.
    /// </summary>
    private const int MostBounces = 2;

    private static MagDrops? _instance;

    private readonly List<Dropped> _all = new(16);

    public static MagDrops I => _instance.Live() ?? (_instance = new SceneObject("[MagDrops]").Add<MagDrops>());

    /// <summary>Lets go of a magazine where it is.</summary>
    public static void Drop(Transform? magazine, Vector3 velocity)
    {
        if (magazine.Exists()) Drop(magazine, magazine.Position, magazine.Rotation, velocity);
    }

    /// <summary>Lets go of a magazine.</summary>
    /// <param name="magazine">Stays as it is; a copy falls.</param>
    public static void Drop(Transform? magazine, Vector3 position, Quaternion rotation, Vector3 velocity)
    {
        if (!FxQuality.DroppedMags || FxQuality.MaxDroppedMags <= 0 || magazine.Live()?.Object.Get<MeshRenderer>() is not { Mesh: not null } looks) return;
        I.Free().Start(looks, position, rotation, velocity);
    }

    protected override void OnLateUpdate()
    {
        // A slow frame moves it by 0.05 seconds at most, but its age runs on Clock.Time and isn't
        // held back.
        var delta = Math.Min(Clock.Delta, 0.05f);
        var life = Math.Max(1f, FxQuality.DroppedMagLife);
        // When the limit drops from 8 to 4, those at index 4 and above are switched off in their
        // next step.
        for (var i = 0; i < _all.Count; i++)
            if (_all[i].IsActive) _all[i].Step(delta, life, i < FxQuality.MaxDroppedMags && FxQuality.DroppedMags);
    }

    protected override void OnDestroyed()
    {
        if (_instance == this) _instance = null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;

    /// <summary>One that has vanished, a new one, or the oldest.</summary>
    private Dropped Free()
    {
        var most = Math.Max(1, FxQuality.MaxDroppedMags);
        Dropped? oldest = null;
        // Looks only below the limit, because a copy above it would be switched off again at once.
        for (var i = 0; i < Math.Min(most, _all.Count); i++)
        {
            if (!_all[i].IsActive) return _all[i];
            if (oldest is null || _all[i].Born < oldest.Born) oldest = _all[i];
        }

        // Not null here: most is at least 1, so the loop has seen at least one copy, and all it
        // saw were active.
        if (_all.Count >= most) return oldest!;
        _all.Add(new Dropped(Transform));
        return _all[^1];
    }

    private sealed class Dropped
    {
        private readonly Transform _transform;
        private readonly MeshRenderer _renderer;
        private Vector3 _scale, _velocity, _spin;
        private int _bounces;
        /// <summary>
        /// Below 0 it falls, from 0 to 1 it is lying down, and at 1 it rests and casts no more
        /// rays.
        /// </summary>
        private float _settling;
        private (Vector3 Place, Quaternion Turn) _from, _to;

        public Dropped(Transform parent)
        {
            var made = new SceneObject("DroppedMag", parent);
            (_transform, _renderer) = (made.Transform, made.Add<MeshRenderer>());
        }

        public float Born { get; private set; }

        public bool IsActive => _transform.Object.ActiveSelf;

        /// <summary>From its origin, which is where it hung, to its middle.</summary>
        private Vector3 Center => _renderer.LocalBounds.Center * _scale;

        private Vector3 Size => _renderer.LocalBounds.Size * _scale;

        /// <summary>
        /// Half the shortest side, at least 4 mm: 0.03 by 0.12 by 0.06 gives 0.015.
        /// </summary>
        private float HalfThickness => Math.Max(0.004f, Math.Min(Size.X, Math.Min(Size.Y, Size.Z)) * 0.5f);

        public void Start(MeshRenderer looks, Vector3 position, Quaternion rotation, Vector3 velocity)
        {
            (_renderer.Mesh, _renderer.Materials) = (looks.Mesh, looks.Materials);
            _renderer.Shadows = FxQuality.Debris > 0f ? ShadowMode.On : ShadowMode.Off;
            // Kept apart from LocalScale, which shrinking overwrites, so that each step shrinks
            // from the full size.
            _scale = looks.Transform.Scale;
            _transform.SetPose(position, rotation);
            _transform.LocalScale = _scale;
            _velocity = velocity;
            _spin = new Vector3(Dice.Effects.Range(-260f, 260f), Dice.Effects.Range(-120f, 120f), Dice.Effects.Range(-420f, 420f));
            (_bounces, _settling, Born) = (0, -1f, Clock.Time);
            _transform.Object.SetActive(true);
        }

        public void Step(float delta, float life, bool wanted)
        {
            var left = life - (Clock.Time - Born);
            if (!wanted || left <= 0f || _transform.Position.Y < -500f)
            {
                _transform.Object.SetActive(false);
                return;
            }

            // With 0.3 seconds left it has half its size.
            if (left < ShrinkTime) _transform.LocalScale = _scale * (left / ShrinkTime);
            if (_settling < 0f) Fall(delta);
            else if (_settling < 1f) LieDown(delta);
        }

        private void Fall(float delta)
        {
            _velocity.Y += Gravity * delta;
            var way = _velocity * delta;
            var (distance, thin) = (way.Length(), HalfThickness);
            var middle = Vector3.Transform(Center, _transform.Rotation);
            // The ray starts at the middle of the mesh, not at its origin, and reaches half a
            // thickness beyond this frame's way, so a surface is met before the mesh sinks into
            // it.
            if (distance < 0.00001f || !Physics.Ray(_transform.Position + middle, way / distance, distance + thin, Combatant.EnvMask, out var hit))
            {
                _transform.SetPose(_transform.Position + way, _transform.Rotation * Look.Euler(_spin * delta));
                return;
            }

            // Negative when it moves into the surface.
            var into = Vector3.Dot(_velocity, hit.Normal);
            var isFloor = hit.Normal.Y > 0.3f;
            if (_bounces == 0 || into < -1.5f)
                AudioPlayer.Play3D(SoundBank.MagDrop(SurfaceLookup.Classify(hit.Collider)), hit.Point, _bounces == 0 ? 0.32f : 0.18f, Dice.Effects.Range(0.9f, 0.97f), 16f);
            if (isFloor && (into >= -1.6f || _bounces >= MostBounces))
            {
                Settle(hit.Point, hit.Normal, thin);
                return;
            }

            // Puts the middle half a thickness off the surface; middle is taken away because
            // Position is the origin.
            _transform.Position = hit.Point + hit.Normal * thin - middle;
            if (!isFloor)
            {
                // Takes away 1.3 times the part that goes into the wall: -2 becomes 0.6 outwards,
                // and the speed along the wall stays.
                _velocity -= hit.Normal * into * 1.3f;
                return;
            }

            // On a level floor (1, -4, 0) becomes (0.45, 1.12, 0). It comes down again at about
            // 1.12, slower than 1.6, and settles.
            _velocity = (_velocity - hit.Normal * into) * 0.45f - hit.Normal * into * 0.28f;
            _spin = _spin * 0.45f + Dice.Effects.InsideSphere() * 180f;
            _bounces++;
        }

        /// <summary>Onto its broad side, whichever way it came down.</summary>
        private void Settle(Vector3 ground, Vector3 up, float thin)
        {
            var size = Size;
            var thinnest = size.X <= size.Y && size.X <= size.Z ? Vector3.UnitX : size.Y <= size.Z ? Vector3.UnitY : Vector3.UnitZ;
            var side = Vector3.Transform(thinnest, _transform.Rotation);
            // Either broad side will do; the one that already points up more keeps the turn within
            // 90 degrees.
            if (Vector3.Dot(side, up) < 0f) side = -side;
            var turn = Look.FromTo(side, up) * _transform.Rotation;
            _from = (_transform.Position, _transform.Rotation);
            // The offset to the middle is turned by the final rotation, so that the middle ends
            // right above the point that was hit.
            _to = (ground + up * thin - Vector3.Transform(Center, turn), turn);
            _settling = 0f;
        }

        private void LieDown(float delta)
        {
            _settling = Math.Min(1f, _settling + delta / SettleTime);
            // Quick at first and slow at the end: halfway through the time, three quarters of the
            // turn are done.
            var part = 1f - (1f - _settling) * (1f - _settling);
            _transform.SetPose(Vector3.Lerp(_from.Place, _to.Place, part), Quaternion.Slerp(_from.Turn, _to.Turn, part));
        }
    }
}
