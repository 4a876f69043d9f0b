namespace Quellor.Engine;

/// <summary>
/// Plays an <see cref="AnimationController"/> on the skeleton of its object. Once a frame, after the updates and before the
/// late updates, it gives every bone a fresh pose, whether anyone sees the body or not. Names are passed as <see cref="Hash"/>.
/// </summary>
public sealed class Animator : Component
{
    private static readonly List<Animator> All = [];
    private static readonly PoseMix Mix = new();
    private static readonly MotionParts Parts = new();
    private static Quaternion[] _rotations = [];
    private static Vector3[] _moves = [];

    private readonly List<string> _happenings = [];
    private AnimationController? _controller;
    private LayerPlay[] _layers = [];
    private float[] _values = [];

    /// <summary>An event of a clip has come, with its text. The fresh pose is there already.</summary>
    public event Action<string>? ClipEvent;

    /// <summary>Setting another one starts all layers anew with the parameters' first values.</summary>
    public AnimationController? Controller
    {
        get => _controller;
        set
        {
            if (ReferenceEquals(_controller, value)) return;
            _controller = value;
            _layers = value is null ? [] : [.. value.Layers.Select(layer => new LayerPlay(layer))];
            _values = value is null ? [] : [.. value.Defaults];
            if (_layers.Length > 0) _layers[0].Weight = 1f;
        }
    }

    /// <summary>On the same object.</summary>
    public Skeleton? Skeleton => field.Exists() ? field : field = Object.Get<Skeleton>();

    /// <summary>Factor on the pace of everything.</summary>
    public float Speed { get; set; } = 1f;

    /// <summary>Moves only when <see cref="Advance"/> is called.</summary>
    public bool ByHand { get; set; }

    /// <summary>How states, layers and parameters are named in calls. Never 0, which means none.</summary>
    public static int Hash(string name) => (int)StableHash.Of(name);

    public float Get(int parameter) => _controller?.ParameterIndex(parameter) is >= 0 and var index ? _values[index] : 0f;

    public bool Is(int parameter) => Get(parameter) > 0.5f;

    /// <summary>Parameters that the controller doesn't have are ignored.</summary>
    public void Set(int parameter, float value)
    {
        if (_controller?.ParameterIndex(parameter) is >= 0 and var index) _values[index] = value;
    }

    public void Set(int parameter, bool value) => Set(parameter, value ? 1f : 0f);

    /// <summary>Glides there: after <paramref name="damping"/> seconds about two thirds of the way are done.</summary>
    public void Set(int parameter, float value, float damping, float delta)
    {
        if (_controller?.ParameterIndex(parameter) is not (>= 0 and var index)) return;
        _values[index] += (value - _values[index]) * (damping <= 0f ? 1f : Maths.Approach(1f / damping, delta));
    }

    /// <summary>Goes over to a state within some seconds, starting some seconds into it. False when there is no such state.</summary>
    public bool CrossFade(int state, float seconds, int layer = 0, float start = 0f)
    {
        if (layer >= _layers.Length || _layers[layer].Layer.Find(state) is not { } found) return false;
        _layers[layer].FadeTo(found, seconds, start, this, Parts);
        return true;
    }

    /// <summary>The hash of the state that a layer is in, or on its way to; 0 before the first pose.</summary>
    public int State(int layer = 0) => layer < _layers.Length ? _layers[layer].State?.Hash ?? 0 : 0;

    /// <summary>Rounds of that state's motion so far: 0.5 is its middle, 1 its end.</summary>
    public float StateTime(int layer = 0) => layer < _layers.Length ? _layers[layer].Phase : 0f;

    public bool InTransition(int layer = 0) => layer < _layers.Length && _layers[layer].Fading;

    public float LayerWeight(int layer) => layer < _layers.Length ? _layers[layer].Weight : 0f;

    public void SetLayerWeight(int layer, float weight)
    {
        if (layer > 0 && layer < _layers.Length) _layers[layer].Weight = Maths.Clamp01(weight);
    }

    /// <summary>Moves time on and poses the body at once.</summary>
    public void Advance(float seconds)
    {
        var skeleton = Skeleton;
        if (_layers.Length == 0 || !skeleton.Exists()) return;
        var layout = skeleton.Layout;
        if (_rotations.Length < layout.Count)
        {
            _rotations = new Quaternion[layout.Count];
            _moves = new Vector3[layout.Count];
        }

        for (var i = 0; i < _layers.Length; i++)
        {
            Mix.Begin(layout.Count);
            _layers[i].Advance(seconds * Speed, this, layout, Mix, Parts, _happenings);
            if (i == 0) Lay(layout);
            else if (_layers[i].Weight > 0f) LayOver(layout, _layers[i]);
        }

        for (var i = 0; i < layout.Count; i++)
            skeleton.Bones[i].SetLocalPose(layout.RestPositions[i] + _moves[i] * layout.Scale, _rotations[i]);
        skeleton.Posed();
        Tell();
    }

    protected override void OnEnabled() => All.Add(this);

    protected override void OnDisabled() => All.Remove(this);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Loop.On(FramePhase.Animation, "Animators", StepAll);

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics() => All.Clear();

    internal static void StepAll()
    {
        for (var i = 0; i < All.Count; i++)
        {
            var body = All[i];
            if (body.ByHand || !Diorama.Moves(body)) continue;
            try
            {
                body.Advance(Clock.Delta);
            }
            catch (Exception fault)
            {
                // One broken body doesn't freeze those behind it.
                Log.Error($"[Animator] \"{body.Object.Name}\" can't be posed and stands still from now on: {fault}");
                body.Enabled = false;
                i--;
            }
        }
    }

    private static void Lay(BoneLayout layout)
    {
        for (var i = 0; i < layout.Count; i++)
        {
            _rotations[i] = Mix.Turn(i, layout);
            _moves[i] = Mix.Move(i);
        }
    }

    private static void LayOver(BoneLayout layout, LayerPlay layer)
    {
        var mask = layer.Layer.Mask?.For(layout);
        for (var i = 0; i < layout.Count; i++)
        {
            var weight = layer.Weight * Math.Min(1f, Mix.Weight(i)) * (mask is null ? 1f : mask[i]);
            if (weight <= 0f) continue;
            if (layer.Layer.Adds)
            {
                _rotations[i] *= Quaternion.Lerp(Quaternion.Identity, Mix.Turn(i, layout), weight);
                _moves[i] += Mix.Move(i) * weight;
                continue;
            }

            _rotations[i] = Quaternion.Lerp(_rotations[i], Mix.Turn(i, layout), weight);
            _moves[i] = Vector3.Lerp(_moves[i], Mix.Move(i), weight);
        }
    }

    private void Tell()
    {
        if (_happenings.Count == 0) return;
        for (var i = 0; i < _happenings.Count; i++) Event.Raise(ClipEvent, _happenings[i], nameof(ClipEvent));
        _happenings.Clear();
    }
}
