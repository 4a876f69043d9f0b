namespace Quellor.Engine;

/// <summary>
/// What a kind of body can do: layers of named states, what each plays, and how one leads to another.
/// Written once in code and shared; each body's <see cref="Animator"/> keeps its own place in it.
/// </summary>
public sealed class AnimationController(string name)
{
    private readonly List<AnimationLayer> _layers = [];
    private readonly List<float> _defaults = [];
    private readonly Dictionary<int, int> _parameters = [];

    public string Name { get; } = name;

    public IReadOnlyList<AnimationLayer> Layers => _layers;

    internal IReadOnlyList<float> Defaults => _defaults;

    /// <summary>A number that code sets on each body. Switches are numbers too: 0 or 1.</summary>
    public AnimationController Parameter(string parameter, float value = 0f)
    {
        _parameters[Animator.Hash(parameter)] = _defaults.Count;
        _defaults.Add(value);
        return this;
    }

    /// <summary>Later layers lie over earlier ones. The first one's weight is always 1, the others begin at 0.</summary>
    /// <param name="mask">The bones it may move; all when not given.</param>
    /// <param name="adds">Its clips don't replace what lies below them but add what changes in them, as a blow does to a runner.</param>
    public AnimationLayer Layer(string layer, BoneMask? mask = null, bool adds = false)
    {
        var made = new AnimationLayer(layer, mask, adds);
        _layers.Add(made);
        return made;
    }

    internal int ParameterIndex(int hash) => _parameters.GetValueOrDefault(hash, -1);
}

/// <summary>States of which a body is in one at a time.</summary>
public sealed class AnimationLayer(string name, BoneMask? mask, bool adds)
{
    private readonly Dictionary<int, AnimationState> _byHash = [];
    private readonly List<AnimationState> _states = [];

    public string Name { get; } = name;

    public BoneMask? Mask { get; } = mask;

    public bool Adds { get; } = adds;

    /// <summary>A body starts in the first.</summary>
    public IReadOnlyList<AnimationState> States => _states;

    /// <summary>Without a motion the layer shows nothing of its own while in this state.</summary>
    public AnimationState State(string state, Motion? motion = null)
    {
        var made = new AnimationState(state, motion);
        _states.Add(made);
        _byHash[made.Hash] = made;
        _byHash[Animator.Hash($"{Name}.{state}")] = made;
        return made;
    }

    /// <summary>By the hash of "State" or "Layer.State", or null.</summary>
    public AnimationState? Find(int hash) => _byHash.GetValueOrDefault(hash);
}

/// <summary>Something a body does, by name.</summary>
public sealed class AnimationState(string name, Motion? motion)
{
    internal readonly record struct Passage(int Target, float Fade, float After, Func<Animator, bool>? When);

    internal List<Passage> Passages { get; } = [];

    public string Name { get; } = name;

    public int Hash { get; } = Animator.Hash(name);

    public Motion? Motion { get; } = motion;

    /// <summary>Names of parameters: one multiplies the pace, one plays left for right, one shifts where in the cycle the body is.</summary>
    internal int Rate { get; private set; }

    internal int Mirror { get; private set; }

    internal int Shift { get; private set; }

    public AnimationState Follow(string? rate = null, string? mirror = null, string? shift = null)
    {
        if (rate is not null) Rate = Animator.Hash(rate);
        if (mirror is not null) Mirror = Animator.Hash(mirror);
        if (shift is not null) Shift = Animator.Hash(shift);
        return this;
    }

    /// <summary>Leads on by itself once this share of the motion has been played.</summary>
    public AnimationState Then(string next, float fade, float after = 1f)
    {
        Passages.Add(new Passage(Animator.Hash(next), fade, after, null));
        return this;
    }

    /// <summary>Leads on as soon as the body's parameters say so.</summary>
    public AnimationState When(Func<Animator, bool> condition, string next, float fade)
    {
        Passages.Add(new Passage(Animator.Hash(next), fade, 0f, condition));
        return this;
    }
}
