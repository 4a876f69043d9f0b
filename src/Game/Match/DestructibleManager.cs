namespace Quellor;

/// <summary>
/// Owns everything on the map that can be broken. The host decides; what is broken travels as one bit a thing,
/// so whoever joins late sees the same map. Runs before the wave director.
/// </summary>
[Order(update: -40, late: 400)]
public sealed partial class DestructibleManager : NetworkComponent
{
    public const int MaxItems = 128;
    private const int DefaultLayer = 14;

    private static readonly RemoteCall<DestructibleManager, (byte id, Seconds fuse)> IgniteCall = new(SendTo.Clients, (manager, lit) => manager.OnIgnited(lit.id, lit.fuse));

    private readonly Replicated<ulong> _brokenLo = new();
    private readonly Replicated<ulong> _brokenHi = new();
    private readonly List<Destructible> _live = new(16);
    private readonly List<Destructible> _detonate = new(8);
    private ulong _appliedLo;
    private ulong _appliedHi;

    public static DestructibleManager? I { get; private set; }

    public static int Layer => Layers.Index("Destructible") is >= 0 and var layer ? layer : DefaultLayer;

    /// <summary>In the order of the map; at most <see cref="MaxItems"/> take part.</summary>
    public Destructible[] items = [];

    public bool restockExplosives = true;

    /// <summary>Blasts that nobody reported are found by the damage they did.</summary>
    public bool explosionEventFallback = true;

    public int Count => Math.Min(items.Length, MaxItems);

    public Destructible? Get(int id) => id >= 0 && id < Count ? items[id].Live() : null;

    public bool IsBroken(int id) => Get(id) is { isBroken: true };

    /// <summary>A drum or a canister stands here, or stood here until it burst, so a blast from here is its own.</summary>
    public static bool BurstsAt(Vector3 place) => I.Live() is { } manager
        && Array.Exists(manager.items, item => item.Exists() && DestructibleTuning.Explodes(item.kind) && Vector3.DistanceSquared(item.Center, place) < 0.01f);

    protected override void OnCreated()
    {
        I = this;
        if (items.Length > MaxItems) Log.Warn($"[Destructibles] {items.Length} items, only the first {MaxItems} are networked.");
        for (var i = 0; i < Count; i++)
        {
            var item = items[i];
            if (!item.Exists()) continue;
            item.id = i;
            item.hp = DestructibleTuning.MaxHp(item.kind);
            item.isBroken = item.burning = false;
        }
    }

    protected override void OnStarted()
    {
        LinkLights();
        DestructibleFx.Prewarm();
        if (!Net.IsRunning) BeginServer();
    }

    protected override void OnSpawned()
    {
        _brokenLo.Changed += OnLoChanged;
        _brokenHi.Changed += OnHiChanged;
        if (IsServer)
        {
            (_brokenLo.Value, _brokenHi.Value) = (_appliedLo, _appliedHi);
            BeginServer();
            return;
        }

        for (var i = 0; i < Count; i++)
            if (items[i].Live()?.health.Live() is { } health) health.IsMirror = true;
        ApplyWord(0, _brokenLo.Value, fx: false);
        ApplyWord(1, _brokenHi.Value, fx: false);
    }

    protected override void OnDespawned()
    {
        _brokenLo.Changed -= OnLoChanged;
        _brokenHi.Changed -= OnHiChanged;
        EndServer();
    }

    protected override void OnUpdate()
    {
        if (_live.Count == 0) return;
        _detonate.Clear();
        for (var i = _live.Count - 1; i >= 0; i--)
            if (!_live[i].Exists() || !Tick(_live[i])) _live.RemoveAt(i);
        // After the walk: a blast lights further things.
        foreach (var item in _detonate) Detonate(item);
    }

    /// <summary>Moods and weather switch lights on again; a broken lamp stays dark.</summary>
    protected override void OnLateUpdate()
    {
        if ((_appliedLo | _appliedHi) == 0) return;
        for (var i = 0; i < Count; i++)
            if (items[i].Live() is { isBroken: true, kind: DestructibleKind.Light, flickerUntil: <= 0f } item) SetLight(item, on: false, 1f);
    }

    protected override void OnDestroyed()
    {
        EndServer();
        foreach (var item in _live) DestructibleFx.StopBurn(item);
        _live.Clear();
        if (ReferenceEquals(I, this)) I = null;
    }

    /// <summary>True while there is something left to do with it each frame.</summary>
    private bool Tick(Destructible item)
    {
        if (item.burning && !item.isBroken)
        {
            DestructibleFx.Burn(item, Clock.Delta);
            if (_serverActive)
            {
                if (Clock.Time >= item.fuseAt) _detonate.Add(item);
                return true;
            }

            if (Clock.Time < item.burnEndsAt) return true;
            DestructibleFx.StopBurn(item);
            item.burning = false;
            return item.flickerUntil > 0f;
        }

        if (item.flickerUntil <= 0f) return false;
        if (Clock.Time < item.flickerUntil)
        {
            SetLight(item, Dice.Effects.Value > 0.55f, Dice.Effects.Range(0.3f, 1f));
            return true;
        }

        item.flickerUntil = 0f;
        SetLight(item, on: false, 1f);
        return false;
    }

    private void AddLive(Destructible item)
    {
        if (!_live.Contains(item)) _live.Add(item);
    }

    private void OnIgnited(byte id, float fuse)
    {
        if (Get(id) is { isBroken: false, burning: false } item) Light(item, fuse);
    }

    private void Light(Destructible item, float fuse)
    {
        item.burning = true;
        item.fuseAt = Clock.Time + fuse;
        item.burnEndsAt = item.fuseAt + 1.5f;
        DestructibleFx.StartBurn(item);
        AddLive(item);
    }

    private void OnLoChanged(ulong before, ulong now)
    {
        if (!IsServer) ApplyWord(0, now, fx: true);
    }

    private void OnHiChanged(ulong before, ulong now)
    {
        if (!IsServer) ApplyWord(1, now, fx: true);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        I = null;
        RecentBlasts.Clear();
    }
}
