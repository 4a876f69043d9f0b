using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// The way an object has come in the last moments. <see cref="LeaveBehind"/> lets it outlive what drew it.
/// </summary>
public sealed class Trail : Ribbon
{
    private static readonly List<Trail> Trails = [];

    private readonly List<Vector3> _points = [];
    private readonly List<float> _times = [];
    private float _time;
    private bool _leftBehind;

    /// <summary>Seconds until a piece has faded.</summary>
    public float Life { get; set; } = 0.5f;

    /// <summary>Metres between two points.</summary>
    public float Step { get; set; } = 0.1f;

    public override Bounds LocalBounds
    {
        get
        {
            var bounds = Bounds.Empty;
            foreach (var point in _points) bounds = bounds.With(point);
            return _points.Count == 0 ? new Bounds() : bounds.Grown(Width * 0.5f);
        }
    }

    public override Bounds Bounds => LocalBounds;

    /// <summary>Its object stays where it is, on its own, until the last piece has faded. Nothing is added any more.</summary>
    public void LeaveBehind()
    {
        Transform.SetParent(null);
        _leftBehind = true;
    }

    public void Clear()
    {
        _points.Clear();
        _times.Clear();
    }

    internal override void Collect(DrawList list, in DrawView view)
    {
        if (!view.ForShadows) Draw(list, view, CollectionsMarshal.AsSpan(_points));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Trails.Add(this);
        Clear();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Trails.Remove(this);
    }

    /// <summary>The oldest point first; the last one follows the object until it is a step away from the one before.</summary>
    private void Follow(float delta)
    {
        _time += delta;
        var gone = 0;
        while (gone < _times.Count && _times[gone] < _time - Life) gone++;
        _points.RemoveRange(0, gone);
        _times.RemoveRange(0, gone);
        if (_leftBehind)
        {
            if (_points.Count == 0) Object.Destroy();
            return;
        }

        var place = Transform.Position;
        if (_points.Count < 2 || Vector3.Distance(_points[^2], place) >= Step)
        {
            _points.Add(place);
            _times.Add(_time);
        }

        _points[^1] = place;
        _times[^1] = _time;
    }

    private static void FollowAll()
    {
        for (var i = Trails.Count - 1; i >= 0; i--) Trails[i].Follow(Clock.Delta);
    }

    [LoadHook(LoadPhase.CodeLoaded, -60)]
    internal static void HookLoop() => Loop.On(FramePhase.BeforeDraw, "Trails", FollowAll, -50);

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static new void ResetStatics() => Trails.Clear();
}
