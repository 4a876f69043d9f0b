/*
 * Drapes a see-through net over the ground and keeps it there while it moves, fades or changes
 * shape. Setters and shape methods store values and raise flags, so several changes before the
 * next fit cost one rebuild. Place and the late update both call FitIfDue, which lays the net,
 * measures the ground, fits heights, weaves the mesh and paints, in that order, because each step
 * reads what the one before it wrote. Nothing is drawn until a ring has both a shape and a place.
 * Rings share a pool of nets, one gathering of nearby colliders and one base material, from which
 * each net's own material is copied.
 */
namespace Quellor;

/// <summary>
/// A see-through marking that lies on the ground and follows it: where a blast reaches, where a throw lands, which way a charge runs.
/// Give it a shape and a look, then <see cref="Place"/> it, each frame if it moves; it measures the ground anew only when that matters.
/// </summary>
[Order(late: 410)]
public sealed class GroundRing : Component
{
    /// <summary>
    /// Metres along the up direction. The first ray starts 2.4 above the centre and the second 4.9
    /// above; both end 2.6 below it, so change these together.
    /// </summary>
    private const float CastUp = 2.4f, CastReach = 5f, RetryUp = 2.5f, RetryReach = 7.5f;
    /// <summary>
    /// Turned is a cosine: 0.9994 is a turn of about 2 degrees.
    /// </summary>
    private const float SegmentLength = 0.4f, Turned = 0.9994f;

    /// <summary>Metres that something must stand above the ground to be felt.</summary>
    private const float Bare = 0.015f;

    /// <summary>Rings that ended leave their nets to the next ones.</summary>
    private const int MostSpare = 24;

    private static readonly List<GroundRing> Rings = [];
    /// <summary>
    /// Shape and mesh must stay a pair. Lay reports no new triangles when the layout matches the
    /// shape's last one, and Weave then keeps the indices that the mesh already has.
    /// </summary>
    private static readonly Stack<(GroundRingShape, Mesh, Material)> Spare = new(MostSpare);
    /// <summary>
    /// Measure gathers into it before Below casts its rays, so those two belong together for one
    /// ring at a time.
    /// </summary>
    private static readonly Neighbourhood Near = new();
    private static Material? _look;

    private GroundRingShape _shape = null!;
    private Mesh _mesh = null!;
    private Material _material = null!;
    private MeshRenderer? _renderer;
    private (GroundRingShape.Kind Form, float Radius, float Feather, float Arc, float Length, float HalfWidth) _wanted;
    /// <summary>
    /// The pose last asked for, and the one at which the ground was last measured. Place compares
    /// them to decide on a new fit.
    /// </summary>
    private (Vector3 Centre, Vector3 Up, Vector3 Forward) _place = (default, Vector3.UnitY, Vector3.UnitZ), _fitted;
    /// <summary>
    /// The first three tell what has happened, the others what is still to do. Laying plans the
    /// corners anew, fitting measures the ground, painting hands values to the material.
    /// </summary>
    private bool _shaped, _placed, _built, _mustLay, _mustFit, _mustPaint = true;
    private float _lastFit = -99f;
    private float _fade = 1f, _fadeTo = 1f, _fadeRate;
    private bool _endsFaded;
    private Transform? _owner;
    /// <summary>
    /// Tells an owner that has gone from one that was never set; without it, a ring with no owner
    /// would end at once.
    /// </summary>
    private bool _owned;

    /// <summary>Least seconds between two measurements.</summary>
    public float RefitInterval { get; set; }

    /// <summary>Metres that it may move before the ground is measured again.</summary>
    public float MoveTolerance { get; set; } = 0.1f;

    /// <summary>Lies over small things instead of going under them.</summary>
    public bool Blanket { get; set; } = true;

    /// <summary>Factor on the number of corners.</summary>
    public float Detail
    {
        get;
        set
        {
            // Clamped before it is compared, so going from 3 to 5 lays nothing anew. The limits
            // give columns 1.6 to 0.2 metres apart, before the caps in GroundRingShape.
            value = Math.Clamp(value, 0.25f, 2f);
            if (field == value) return;
            field = value;
            _mustLay = _mustFit = true;
        }
    } = 1f;

    /// <summary>Without it the marking ends.</summary>
    public Transform? Owner
    {
        get => _owner.Live();
        set => (_owner, _owned) = (value, value.Exists());
    }

    public Color Tint { get; set => Repaint(ref field, value); } = new(1f, 0.2f, 0.1f);

    /// <summary>
    /// Multiplied by the running fade when painted, so setting it doesn't disturb a fade.
    /// </summary>
    public float Opacity { get; set => Repaint(ref field, Math.Max(0f, value)); } = 1f;

    public float EdgeGlow { get; set => Repaint(ref field, value); } = 1f;

    public float Fill { get; set => Repaint(ref field, value); } = 0.12f;

    public float Glow { get; set => Repaint(ref field, Maths.Clamp01(value)); } = 0.35f;

    /// <summary>Metres that the edge line is wide; below 0 it fades in all the way from the middle.</summary>
    public float Edge { get; set => Repaint(ref field, value); } = -1f;

    /// <summary>Share of a lane that is no longer drawn.</summary>
    public float Cut { get; set => Repaint(ref field, value); } = -1f;

    /// <summary>
    /// Takes effect at the next Paint, not at once.
    /// </summary>
    public bool Visible { get; set => Repaint(ref field, value); } = true;

    /// <summary>A second line inside: metres from the middle, opacity, dashes around it (0 for none), turns a second.</summary>
    public (float At, float Alpha, int Dashes, float Spin) SecondRing { get; set => Repaint(ref field, value); }

    /// <summary>Strength, and beats a second.</summary>
    public (float Strength, float Beats) Pulse { get; set => Repaint(ref field, value); }

    private static Material Look => _look ??= WarmUp.Add(
        new Material("GroundRing") { Shading = Shading.Unlit, Blend = Blend.Alpha, TwoSided = true, Queue = 10, Effect = SurfaceEffects.GroundRing });

    /// <summary>Its shader and the nets of a salvo are made while a map loads: the first rockets are in a hurry.</summary>
    public static void Prewarm()
    {
        // All six must be alive together: made and destroyed one by one, they would keep taking
        // the same net back from the pool.
        Span<GroundRing> salvo = [Create("Prewarm"), Create("Prewarm"), Create("Prewarm"), Create("Prewarm"), Create("Prewarm"), Create("Prewarm")];
        // Place builds the net right away, as the first fit doesn't wait for an interval.
        foreach (var ring in salvo) ring.SetDisc(2.6f).Place(Vector3.Zero);
        foreach (var ring in salvo) ring.Object.DestroyNow();
    }

    public static GroundRing Create(string name, Transform? parent = null) => new SceneObject(name, parent).Add<GroundRing>();

    /// <summary>
    /// An arc of 0 means a whole turn. The lane's sizes are passed along unchanged, as a disc has
    /// no use for them.
    /// </summary>
    public GroundRing SetDisc(float radius, float feather = 0f) => Shape(GroundRingShape.Kind.Disc, radius, feather, 0f, _wanted.Length, _wanted.HalfWidth);

    public GroundRing SetBand(float radius, float feather = 0f) => Shape(GroundRingShape.Kind.Band, radius, feather, 0f, _wanted.Length, _wanted.HalfWidth);

    /// <summary>A slice around the forward direction.</summary>
    public GroundRing SetSector(float radius, float degrees, float feather = 0f) =>
        Shape(GroundRingShape.Kind.Disc, radius, feather, degrees * Maths.DegreesToRadians, _wanted.Length, _wanted.HalfWidth);

    /// <summary>A strip that begins at the centre and runs forward.</summary>
    public GroundRing SetLane(float length, float halfWidth, float feather = 0f) => Shape(GroundRingShape.Kind.Lane, _wanted.Radius, feather, 0f, length, halfWidth);

    /// <summary>
    /// Without up it lies level; without forward it keeps its last direction, laid onto the new
    /// plane.
    /// </summary>
    public void Place(Vector3 centre, Vector3? up = null, Vector3? forward = null)
    {
        var above = (up ?? Vector3.UnitY).Direction(Vector3.UnitY);
        var ahead = (forward ?? _place.Forward).OnPlane(above);
        // A forward that runs along up leaves nothing on the plane. Z steps in when up is nearly
        // vertical, else Y, so the substitute can't be parallel to up as well.
        if (ahead.LengthSquared() < 1e-6f) ahead = (Math.Abs(above.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY).OnPlane(above);
        _place = (centre, above, Vector3.Normalize(ahead));
        _placed = true;
        // HasFront reads the shape as last laid, so the checks for an unbuilt or outdated net must
        // come first. A full circle may turn freely, since nobody would see it.
        if (!_built || _mustLay || Vector3.Dot(above, _fitted.Up) < Turned || (HasFront && Vector3.Dot(_place.Forward, _fitted.Forward) < Turned)
            || Vector3.DistanceSquared(centre, _fitted.Centre) > MoveTolerance * MoveTolerance) _mustFit = true;
        // What it hangs on may have turned since.
        if (!FitIfDue()) Transform.SetPose(centre, Quaternion.Identity);
        _material["ringPlace"] = new Vector4(centre, 1f);
    }

    /// <param name="destroy">Ends the marking once it can't be seen.</param>
    public void FadeTo(float opacity, float seconds, bool destroy = false)
    {
        // The rate is for the whole way from 0 to 1: from 1 to 0.5 with 2 seconds given takes 1
        // second.
        _fadeTo = Maths.Clamp01(opacity);
        _fadeRate = seconds > 0.001f ? 1f / seconds : 1e6f;
        // Ending needs a target of 0, and a later call without destroy revokes it.
        _endsFaded = destroy && _fadeTo <= 0f;
    }

    /// <summary>Something has broken there: markings nearby lie down anew.</summary>
    public static void GroundChanged(Vector3 at, float reach)
    {
        foreach (var ring in Rings)
        {
            // Two circles that touch: a disc of 2.6 reaches about 2.86 with its soft edge, so a
            // break with reach 3 counts up to 5.86 metres away.
            var far = ring._shape.Extent + reach;
            if (ring._built && Vector3.DistanceSquared(ring._fitted.Centre, at) <= far * far) ring._mustFit = true;
        }
    }

    protected override void OnCreated()
    {
        (_shape, _mesh, _material) = Spare.TryPop(out var spare) ? spare : (new GroundRingShape(), new Mesh { Name = "GroundRing" }, Look.Copy("GroundRing (own)"));
        // Stays off until Paint enables it, since a spare mesh still holds the net of the ring
        // before.
        _renderer = Object.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material, renderer.Shadows, renderer.Enabled) = (_mesh, _material, ShadowMode.Off, false));
        Rings.Add(this);
    }

    protected override void OnLateUpdate()
    {
        if (_owned && !_owner.Exists())
        {
            Object.Destroy();
            return;
        }

        // Catches up on what Place or a setter left over, such as a fit held back by
        // RefitInterval.
        FitIfDue();
        if (_fade != _fadeTo)
        {
            _fade = Maths.MoveTowards(_fade, _fadeTo, _fadeRate * Clock.Delta);
            _mustPaint = true;
            if (_fade <= 0f && _endsFaded) Object.Destroy();
        }

        Paint();
    }

    protected override void OnDestroyed()
    {
        Rings.Remove(this);
        // The net goes back whole, contents included. Beyond the limit, mesh and material are
        // destroyed instead.
        if (Spare.Count < MostSpare)
        {
            Spare.Push((_shape, _mesh, _material));
            return;
        }

        _mesh.Destroy();
        _material.Destroy();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Rings.Clear();
        Spare.Clear();
        _look = null;
    }

    /// <summary>A turn can be seen.</summary>
    private bool HasFront => _wanted.Form == GroundRingShape.Kind.Lane || !_shape.FullCircle;

    private GroundRing Shape(GroundRingShape.Kind form, float radius, float feather, float arc, float length, float halfWidth)
    {
        var wanted = (form, radius, feather, arc, length, halfWidth);
        // Compared with the last accepted shape, not the last request, so slow growth adds up:
        // from 2 metres, 2.006 is ignored and 2.012 is taken.
        if (_shaped && form == _wanted.Form && Math.Abs(radius - _wanted.Radius) < 0.01f && Math.Abs(feather - _wanted.Feather) < 0.001f && Math.Abs(arc - _wanted.Arc) < 0.001f
            && (form != GroundRingShape.Kind.Lane || (Math.Abs(length - _wanted.Length) < 0.05f && Math.Abs(halfWidth - _wanted.HalfWidth) < 0.01f))) return this;
        _wanted = wanted;
        _shaped = _mustLay = _mustFit = _mustPaint = true;
        return this;
    }

    private void Repaint<T>(ref T field, T value)
    {
        // An equal value raises no flag, so callers may set the same look each frame.
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        _mustPaint = true;
    }

    private bool FitIfDue()
    {
        // While the interval runs, the fit flag stays up and a later call does the work. The first
        // fit ignores the interval.
        if (!_mustFit || !_placed || !_shaped || (_built && Clock.Time - _lastFit < RefitInterval)) return false;
        var anew = _mustLay && _shape.Lay(_wanted.Form, _wanted.Radius, _wanted.Feather, _wanted.Arc, _wanted.Length, _wanted.HalfWidth, SegmentLength / Detail);
        // Must come before the flag is cleared: a newly laid net can change the sizes that Paint
        // divides by.
        _mustPaint |= _mustLay;
        _mustLay = _mustFit = false;
        Measure();
        _shape.Fit();
        Weave(anew);
        // No rotation, because Weave has already put the directions into the corners.
        Transform.SetPose(_place.Centre, Quaternion.Identity);
        _material["ringAhead"] = new Vector4(_place.Forward, _shape.Form == GroundRingShape.Kind.Lane ? _shape.Length : 0f);
        (_fitted, _built, _lastFit) = (_place, true, Clock.Time);
        // Comes after _built is set, as Paint does nothing without it, and shows a new ring in the
        // same frame.
        Paint();
        return true;
    }

    private void Measure()
    {
        var right = Vector3.Cross(_place.Up, _place.Forward);
        Near.Gather(Surroundings(right), Combatant.EnvMask);
        // This order matters: a twin has a lower index than its copy and is therefore already
        // measured. Equal heights at the twins keep the seam closed.
        for (var row = 0; row < _shape.Rows; row++)
            for (var column = 0; column < _shape.Columns; column++)
            {
                var i = column + row * _shape.Columns;
                // The middle is one point, and a circle ends where it began.
                var twin = row == 0 && column > 0 && _shape.Form == GroundRingShape.Kind.Disc ? 0
                    : _shape.FullCircle && column == _shape.Columns - 1 ? row * _shape.Columns
                    : i;
                (_shape.Ground[i], _shape.Clutter[i]) = twin != i ? (_shape.Ground[twin], _shape.Clutter[twin]) : Below(right, _shape.Plan[i], Blanket && _shape.Drapes(row));
            }
    }

    /// <summary>All that the net could lie on.</summary>
    private Bounds Surroundings(Vector3 right)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var spot in _shape.Plan) (low, high) = (Vector2.Min(low, spot), Vector2.Max(high, spot));
        var (top, bottom) = (_place.Up * (CastUp + RetryUp), _place.Up * (CastUp - CastReach));
        var all = Bounds.Empty;
        // Four corners of the plan, each taken at the top and bottom of the rays, so the box also
        // holds a tilted net.
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(low.X, low.Y), (low.X, high.Y), (high.X, low.Y), (high.X, high.Y)])
        {
            var corner = _place.Centre + right * x + _place.Forward * y;
            all = all.With(corner + top).With(corner + bottom);
        }

        // Room for the ball, which reaches past the outermost corners.
        return all.Grown(GroundRingShape.BlanketRadius);
    }

    /// <summary>
    /// Heights are metres along up from the centre. Ground is not a number where both rays miss.
    /// Clutter is not a number where the ball wasn't needed or met nothing, and Fit then uses the
    /// ground, since comparing with it is false.
    /// </summary>
    private (float Ground, float Clutter) Below(Vector3 right, Vector2 plan, bool drapes)
    {
        var from = _place.Centre + right * plan.X + _place.Forward * plan.Y + _place.Up * CastUp;
        var up = CastUp;
        // Starting low keeps a roof more than 2.4 metres up from being taken for the ground where
        // there is a floor beneath. The second try is for ground that rises above the first start.
        if (!Near.Ray(from, -_place.Up, CastReach, out var hit))
        {
            from += _place.Up * RetryUp;
            up += RetryUp;
            if (!Near.Ray(from, -_place.Up, RetryReach, out hit)) return (float.NaN, float.NaN);
        }

        // Started 2.4 up and hit after 2.7 gives -0.3: ground below the centre.
        var ground = up - hit.Distance;
        // Most of the ground is bare.
        var above = Bounds.Empty.With(from).With(hit.Point + _place.Up * (GroundRingShape.BlanketRadius + Bare)).Grown(GroundRingShape.BlanketRadius);
        // The ball is cast last, after the row and the box have ruled out corners that don't need
        // it.
        if (!drapes || !Near.MayReach(above) || !Near.SphereCast(from, GroundRingShape.BlanketRadius, -_place.Up, RetryReach, out var rest)) return (ground, float.NaN);
        // The distance is that of the ball's middle, so its radius comes off: 2.4 up and 2
        // travelled leaves 0.25.
        return (ground, up - rest.Distance - GroundRingShape.BlanketRadius);
    }

    private void Weave(bool anew)
    {
        // Another number of corners makes the old indices useless, so they are replaced even if
        // Lay found its triangles unchanged.
        if (_mesh.Positions.Length != _shape.Count)
        {
            _mesh.Positions = new Vector3[_shape.Count];
            _mesh.Colors = new uint[_shape.Count];
            _mesh.Normals = new Vector3[_shape.Count];
            anew = true;
        }

        var right = Vector3.Cross(_place.Up, _place.Forward);
        for (var i = 0; i < _shape.Count; i++)
        {
            // Relative to the centre, so Place can shift the net without weaving it. Fit has
            // filled gaps in the heights by now.
            _mesh.Positions[i] = right * _shape.Plan[i].X + _place.Forward * _shape.Plan[i].Y + _place.Up * (_shape.HeightAt(i) + GroundRingShape.Lift);
            _mesh.Normals[i] = _place.Up;
            _mesh.Colors[i] = Color.White.WithAlpha(_shape.Alpha[i]).ToBytes();
        }

        _mesh.Coordinates = _shape.Coordinates;
        if (anew) (_mesh.Indices, _mesh.Parts) = (_shape.Triangles, []);
        _mesh.Changed();
    }

    private void Paint()
    {
        // An unbuilt ring keeps its flag, so the first fit paints it.
        if (!_mustPaint || !_built) return;
        _mustPaint = false;
        // Lengths go out as shares of the radius or half width, the unit of the net's coordinates,
        // where 1 is the edge: a line of 0.1 on a radius of 2 becomes 0.05.
        var size = Math.Max(0.01f, _shape.Nominal);
        _material.Color = Tint.WithAlpha(Opacity * _fade);
        _material["ringShape"] = new Vector4(Edge < 0f ? 1f : Edge / size, _shape.Feather / size, EdgeGlow, Fill);
        _material["ringSecond"] = new Vector4(SecondRing.At / size, SecondRing.Alpha, SecondRing.Dashes, SecondRing.Spin);
        _material["ringSector"] = new Vector4(_shape.FullCircle || _shape.Form == GroundRingShape.Kind.Lane ? 0f : _shape.Arc, _shape.Radius, _shape.Feather, Cut);
        _material["ringPulse"] = new Vector4(Pulse.Strength, Pulse.Beats, Glow, size);
        // Switched off once practically invisible, so a faded ring isn't drawn.
        _renderer!.Enabled = Visible && Opacity * _fade > 0.002f;
    }
}
