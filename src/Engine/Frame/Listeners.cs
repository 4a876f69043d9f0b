namespace Quellor.Engine;

/// <summary>Who listens to a <see cref="Signal"/>, and for how long.</summary>
public abstract class Listeners<TListener> : Listeners where TListener : Delegate
{
    /// <summary>Replaced, never changed: who joins or leaves while the signal is being raised counts from the next time on.</summary>
    private Place[] _places = [];

    /// <summary>False when nobody would hear it.</summary>
    public bool Heard => Places.Length > 0;

    /// <summary>Those who listen now. Nobody who is gone is held in memory beyond the next time that anybody asks.</summary>
    private protected Place[] Places
    {
        get
        {
            ForgetDestroyed();
            return _places;
        }
    }

    /// <summary>Until the owner is destroyed. Listening once more with the same method changes nothing.</summary>
    public void Listen(EngineObject owner, TListener listener) => Add(new Place(owner, listener));

    /// <summary>Until the run ends: for what belongs to no object.</summary>
    public void ListenAlways(TListener listener)
    {
        Add(new Place(null, listener));
        EndWithRun(this);
    }

    /// <summary>For whoever stops listening while its owner lives on.</summary>
    public void Forget(TListener listener) => _places = Array.FindAll(Places, place => !place.Listener.Equals(listener));

    private protected override void ForgetDestroyed()
    {
        if (Array.Exists(_places, static place => place.Gone)) _places = Array.FindAll(_places, static place => !place.Gone);
    }

    private protected override void ForgetOwnerless() => _places = Array.FindAll(_places, place => place.Owned);

    private protected static void Report(Place place, Exception fault) =>
        Log.Error($"[Signal] {place.Listener.Method.DeclaringType?.Name}.{place.Listener.Method.Name} failed: {fault}");

    private void Add(Place added)
    {
        if (!Array.Exists(Places, place => place.Listener.Equals(added.Listener))) _places = [.. _places, added];
    }

    private protected readonly struct Place(EngineObject? owner, TListener listener)
    {
        public TListener Listener { get; } = listener;

        public bool Owned { get; } = owner is not null;

        public bool Gone => Owned && !owner.Exists();
    }
}

/// <summary>Remembers which signals must forget somebody when a run ends.</summary>
public abstract class Listeners : IRemembersOwners
{
    private static readonly List<Listeners> Ownerless = [];

    private protected Listeners() { }

    void IRemembersOwners.ForgetGone() => ForgetDestroyed();

    private protected abstract void ForgetDestroyed();

    private protected abstract void ForgetOwnerless();

    private protected static void EndWithRun(Listeners signal)
    {
        if (!Ownerless.Contains(signal)) Ownerless.Add(signal);
    }

    /// <summary>Before the hooks through which a new run begins to listen.</summary>
    [LoadHook(LoadPhase.StaticReset, -900)]
    private static void Reset()
    {
        foreach (var signal in Ownerless) signal.ForgetOwnerless();
        Ownerless.Clear();
    }
}
