namespace Quellor;

/// <summary>
/// Something that players use by holding the use key: stations, crates, downed comrades. The host charges, <see cref="ServerApply"/> runs
/// there, and <see cref="Apply"/> gives the player's own machine what was bought, or hands the money back.
/// </summary>
public abstract class Interactable : Component
{
    /// <summary>Seconds for which a decision made while the key was held stays good.</summary>
    protected const float LatchLifetime = 10f;

    private string? _closedText;
    private (string? Label, int Wave) _closedSeen;

    /// <summary>Those that are switched on, in the order in which they were.</summary>
    public static List<Interactable> All { get; } = [];

    /// <summary>Seconds that the key is held.</summary>
    public float holdTime = 0.3f;

    /// <summary>Cleared waves from which it is open; 0 is from the start.</summary>
    public int opensAfterWave;

    /// <summary>A row of an armory's menu, not a thing in the world.</summary>
    public bool menuOnly;

    /// <summary>The armory that sells it.</summary>
    public Interactable? menuOwner;

    /// <summary>Without a director every station is open.</summary>
    public static int WavesCleared => WaveDirector.I.Live() is { } director ? Math.Max(0, director.WavesCleared) : int.MaxValue;

    /// <summary>An offer opens and closes with its armory.</summary>
    public bool IsOpen
    {
        get
        {
            var station = this;
            while (station.menuOwner.Exists()) station = station.menuOwner;
            return station.opensAfterWave < 1 || WavesCleared >= station.opensAfterWave;
        }
    }

    public string ClosedPrompt
    {
        get
        {
            var label = ClosedLabel;
            if (_closedText is not null && _closedSeen == (label, opensAfterWave)) return _closedText;
            _closedSeen = (label, opensAfterWave);
            return _closedText = $"{label ?? "Station"} - opens after wave {opensAfterWave}";
        }
    }

    /// <summary>What peers call it: its place, in steps of 0.1 m.</summary>
    public int Key
    {
        get
        {
            var at = Transform.Position;
            return unchecked(Step(at.X) * 73856093 ^ Step(at.Y) * 19349663 ^ Step(at.Z) * 83492791);

            static int Step(float metres) => (int)Math.Clamp(Math.Round((double)(metres * 10f)), int.MinValue, int.MaxValue);
        }
    }

    public static Interactable? FindByKey(int key)
    {
        foreach (var station in All)
            if (station.Exists() && station.Key == key) return station;
        return null;
    }

    /// <summary>Its name while it is closed.</summary>
    public virtual string? ClosedLabel => null;

    /// <summary>What holding the key will do; may be empty.</summary>
    public abstract string Prompt(PlayerCombat? user);

    /// <summary>There is something to hold the key for; otherwise the prompt just tells how things stand.</summary>
    public virtual bool HasOffer(PlayerCombat? user) => CanInteract(user);

    /// <summary>Asked in every frame of a hold; several stations remember here what they offered.</summary>
    public virtual bool CanInteract(PlayerCombat? user) => true;

    public virtual int Cost(PlayerCombat? user) => 0;

    /// <summary>The least that the host takes from a client, whatever that says.</summary>
    public virtual int MinCost(PlayerCombat? user) => Cost(user);

    /// <summary>The host's last word before money moves.</summary>
    public virtual bool ServerRefuses(PlayerCombat? user) => false;

    /// <summary>On the host, once it has refused somebody to whom his own machine has promised it.</summary>
    public virtual void ServerRefused(PlayerCombat user) { }

    /// <summary>A client that asks twice in quick succession meant it once.</summary>
    public virtual bool OneAtATime => false;

    /// <summary>The host itself hands over what was paid for, so no client can ask the money back.</summary>
    public virtual bool ServerDelivers => false;

    /// <summary>On the buyer's own machine. Gives the money back when the purchase no longer makes sense.</summary>
    public abstract void Apply(PlayerCombat user);

    /// <summary>On the host, right after the charge.</summary>
    public virtual void ServerApply(PlayerCombat user) { }

    /// <summary>On the host, once a client says that it has got what it paid for. Without this it may not use it.</summary>
    public virtual void ServerConfirmed(PlayerNet buyer, int paid) { }

    /// <summary>Works as long as the key is held, instead of once at the end.</summary>
    public virtual bool IsContinuous => false;

    public virtual float ContinuousProgress => 0f;

    /// <summary>On the host: somebody began or stopped to hold.</summary>
    public virtual void ServerHold(PlayerCombat user, bool holding) { }

    protected override void OnEnabled()
    {
        if (!All.Contains(this)) All.Add(this);
    }

    protected override void OnDisabled() => All.Remove(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => All.Clear();
}
