namespace Quellor;

/// <summary>
/// The perks that a player has trained in this run: two at most, and none after death. The owner decides, others read a mask.
/// </summary>
public sealed partial class PlayerPerks : NetworkComponent
{
    public const int MaxHeld = 2, MostExtraCarry = 2;

    private readonly Replicated<int> _mask = new(0, WrittenBy.Owner);
    private readonly List<Perk> _held = new(MaxHeld);
    private int _localMask;
    private Health? _health;
    private int _seenWave = -1;

    /// <summary>Perks went with his death, and he doesn't know yet: whoever lies dead sees no display.</summary>
    private bool _lost;

    /// <summary>In the order in which they were trained.</summary>
    public IReadOnlyList<Perk> Held => _held;

    public int Count => BitOperations.PopCount((uint)Mask);

    public bool IsFull => Count >= MaxHeld;

    public Perk Oldest => _held.Count > 0 ? _held[0] : Perk.None;

    /// <summary>One bit for each perk. What another peer says is never taken as it is.</summary>
    public int Mask => Decides ? _localMask : CoopGuardRules.SanitizePerkMask(_mask.Value, Perks.ValidMask, MaxHeld);

    private bool Decides => !IsSpawned || IsOwner;

    public bool Has(Perk perk) => (Mask & Perks.Bit(perk)) != 0;

    /// <param name="replace">Goes when there is no room; without it, the oldest.</param>
    /// <param name="replaced">The one that went.</param>
    /// <param name="exact">Only <paramref name="replace"/> may go.</param>
    public bool Grant(Perk perk, Perk replace, out Perk replaced, bool exact = false)
    {
        replaced = Perk.None;
        if (!Decides || (Perks.ValidMask & Perks.Bit(perk)) == 0 || _held.Contains(perk)) return false;
        if (_held.Count >= MaxHeld)
        {
            var at = _held.IndexOf(replace);
            if (at < 0 && exact) return false;
            at = Math.Max(at, 0);
            replaced = _held[at];
            _held.RemoveAt(at);
        }

        _held.Add(perk);
        Tell();
        return true;
    }

    /// <returns>How many there were.</returns>
    public int ClearAll()
    {
        if (!Decides) return 0;
        var count = _held.Count;
        _held.Clear();
        Tell();
        return count;
    }

    /// <summary>Owner: he has died.</summary>
    internal void Lose() => _lost |= ClearAll() > 0;

    protected override void OnCreated() => _health = Object.Get<Health>();

    protected override void OnEnabled()
    {
        if (!_health.Exists()) return;
        _health.Died.Listen(this, OnDied);
        _health.Revived.Listen(this, OnRevived);
    }

    protected override void OnDisabled()
    {
        if (!_health.Exists()) return;
        _health.Died.Forget(OnDied);
        _health.Revived.Forget(OnRevived);
    }

    protected override void OnSpawned()
    {
        if (IsOwner) _mask.Value = _localMask;
    }

    protected override void OnUpdate()
    {
        if ((Decides || IsServer) && WaveDirector.I.Live() is { } director && director.UpcomingWave != _seenWave) OnWave(director.UpcomingWave);
    }

    /// <summary>
    /// A bandolier is filled up a little as soon as a wave is cleared: whoever leaves then takes it along. The host notes what a client has got.
    /// </summary>
    private void OnWave(int wave)
    {
        var next = _seenWave >= 1 && wave > _seenWave;
        _seenWave = wave;
        if (!next || !Has(Perk.Bandolier) || Object.Get<PlayerEquipment>() is not { } gear || _health.Live() is { IsDead: true }) return;
        if (!Decides)
        {
            gear.ServerStock(EquipmentUse.Frag, 1);
            gear.ServerStock(EquipmentUse.Flashbang, 1);
            return;
        }

        var (frags, flashbangs) = (gear.Frags, gear.Flashbangs);
        gear.AddFrags(1);
        gear.AddFlashbangs(1);
        (frags, flashbangs) = (gear.Frags - frags, gear.Flashbangs - flashbangs);
        if (frags + flashbangs == 0 || Object.Get<PlayerCombat>() is not { } player) return;
        player.ShowToast($"Bandolier restock: +{frags} frag, +{flashbangs} flashbang");
        player.OwnerSound(Sfx.Buy, 0.35f);
    }

    private void Tell()
    {
        _localMask = 0;
        foreach (var perk in _held) _localMask |= Perks.Bit(perk);
        if (IsSpawned) _mask.Value = _localMask;
    }

    private void OnDied(DamageInfo hit) => Lose();

    private void OnRevived()
    {
        if (_lost) SideNotice.Show("CONDITIONING LOST", icon: HudIcons.Perks, outdated: () => Count > 0);
        _lost = false;
    }
}
