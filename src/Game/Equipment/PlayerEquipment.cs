namespace Quellor;

/// <summary>What a player has just done with a piece of gear.</summary>
public enum EquipmentUse { Frag = 0, Claymore = 1, Flashbang = 4 }

/// <summary>
/// What a player throws and plants. The owner counts, holds and aims; the host checks every request, decides what happens and tells everybody;
/// each peer shows it. One file beside this one for each piece of gear.
/// </summary>
public sealed partial class PlayerEquipment : NetworkComponent
{
    /// <summary>Seconds after which a use is released if the arms don't do it: from its beginning, and from the end of a hold.</summary>
    private const float ReleaseFallback = 0.8f, ReleaseAfterHold = 0.35f;

    private const int MostRefusalsLogged = 6;

    /// <summary>Metres from the player within which a request must begin, and the fastest throw that the host believes.</summary>
    private const float Reach = 3f, FastestThrow = 22f;

    /// <summary>What the host lets a player keep after a death.</summary>
    private const int LeftAfterDeath = 1;

    private static readonly RemoteCall<PlayerEquipment, int> ExplosiveKills = new(SendTo.Owner, (gear, kills) => gear.CreditKills(kills));
    private static readonly RemoteCall<PlayerEquipment, int> LoseCarried = new(SendTo.Owner, (gear, left) => gear.ResetCarried(left));
    private static readonly RemoteCall<PlayerEquipment, bool> SecondWind = new(SendTo.Owner, (gear, _) => gear.TellSecondWind());
    private static readonly List<PlayerEquipment> Everybody = [];

    private readonly Replicated<bool> _selfRevive = new();
    private PlayerCombat? _combat;
    private EquipmentUse? _pending;
    private float _pendingTimer;
    private float _throwCooldown;
    private CoopGuardRules.Credit _gearCredit;
    private int _refusals;
    private int _lastId;

    /// <summary>The hands begin to throw or plant. Whoever shows them calls <see cref="ReleasePending"/> when they let go.</summary>
    public Signal<EquipmentUse> Used { get; } = new();

    public bool HasPendingRelease => _pending is not null;

    /// <summary>Gets up alone once.</summary>
    public bool HasSelfRevive => _selfRevive.Value;

    private Health? Health => _combat.Live()?.health.Live();

    public bool ServerConsumeSelfRevive()
    {
        if (!IsServer || !_selfRevive.Value) return false;
        _selfRevive.Value = false;
        return true;
    }

    public void ServerGrantSelfRevive()
    {
        if (IsServer) _selfRevive.Value = true;
    }

    public void ServerSecondWindUsed() => SecondWind.Send(this, true);

    /// <summary>Host: the player comes back from the dead with next to nothing.</summary>
    public void ServerLoseCarried()
    {
        if (!IsServer) return;
        _selfRevive.Value = false;
        ServerSetStock(LeftAfterDeath, LeftAfterDeath, 0);
        LoseCarried.Send(this, LeftAfterDeath);
    }

    /// <summary>The hands let go: what was begun flies or stands now, or as soon as a hold ends.</summary>
    public void ReleasePending()
    {
        if (_pending is not { } use) return;
        if (IsHoldingThrow)
        {
            _releaseDeferred = true;
            return;
        }

        _pending = null;
        switch (use)
        {
            case EquipmentUse.Frag: SendFrag(); break;
            case EquipmentUse.Flashbang: SendFlash(); break;
            default: SendClaymore(); break;
        }
    }

    protected override void OnCreated() => _combat = Object.Get<PlayerCombat>();

    protected override void OnSpawned()
    {
        Everybody.Add(this);
        if (IsServer && !IsOwner) ShowMinesTo(OwnerId);
        _selfRevive.Changed += OnKit;
        if (MapCatalog.ForScene(Scenes.Active.Name) is { } map) SetStartKit(map.startFrags, map.startFlashbangs, map.startClaymores);
        if (IsServer) ServerSetStock(Frags, Flashbangs, Claymores);
    }

    protected override void OnDespawned()
    {
        Everybody.Remove(this);
        _selfRevive.Changed -= OnKit;
        _pending = null;
        EndHold();
        PutAway();
        ClearThrown();
        ClearClaymores();
        _preview?.Dispose();
    }

    protected override void OnUpdate()
    {
        if (!IsSpawned) return;
        if (IsServer) ServerTickClaymores(Clock.Delta);
        if (!IsOwner || _combat.Live() is not { } player || player.input.Live() is not { } input) return;
        _throwCooldown -= Clock.Delta;
        TickPending();
        TickHold(input.Frame);
        TickHeld(input.Frame);
        if (player.Disabled || Health is { IsAlive: false } || player.IsSwapping) return;
        var frame = input.Frame;
        if (frame.grenadePressed && _throwCooldown <= 0f) Begin(EquipmentUse.Frag);
        if (frame.claymorePressed) ClaymoreKey();
        if (frame.flashPressed && _throwCooldown <= 0f) Begin(EquipmentUse.Flashbang);
    }

    protected override void OnLateUpdate()
    {
        if (!IsSpawned || !IsOwner || !_combat.Exists()) return;
        ShowGhost();
        ShowPreview();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Everybody.Clear();

    private void BeginRelease(EquipmentUse use)
    {
        EndHold();
        ReleasePending();
        (_pending, _pendingTimer) = (use, ReleaseFallback);
        StartHold(use);
        Used.Raise(use);
        if (!Used.Heard) ReleasePending();
    }

    private void TickPending()
    {
        if (_pending is null) return;
        if (Health is { IsDead: true })
        {
            _pending = null;
            EndHold();
        }
        else if (!IsHoldingThrow && (_pendingTimer -= Clock.Delta) <= 0f)
        {
            ReleasePending();
        }
    }

    /// <summary>Host: may this client use its gear now? The host's own player may, with numbers that make sense.</summary>
    private bool GearOk(EquipmentUse use, Vector3 a, Vector3 b)
    {
        if (!Maths.IsFinite(a) || !Maths.IsFinite(b)) return false;
        if (!IsSpawned || OwnerId == 0) return true;
        if (Health is { IsDead: true }) return false;
        var left = _stock.GetValueOrDefault(use);
        if (left > 0 && CoopGuardRules.Take(ref _gearCredit, Clock.Time, CoopGuardRules.GearCost, CoopGuardRules.GearCap))
        {
            _stock[use] = left - 1;
            return true;
        }

        if (_refusals++ < MostRefusalsLogged) Log.Info($"[CoopGuard] refused a request from client {OwnerId}: {(left > 0 ? "gear rate" : "gear that was never bought")}");
        return false;
    }

    private bool FromHere(Vector3 at) => CoopGuardRules.Within(at - Transform.Position, Reach);

    /// <summary>Host: kills by something that this player has left behind.</summary>
    private void CreditExplosiveKills(int kills)
    {
        if (kills > 0 && _combat.Exists()) ExplosiveKills.Send(this, kills);
    }

    private void CreditKills(int kills) => _combat.Live()?.RaiseShotLanded(new ShotReport { hits = 1, kills = kills }, confirmed: true);

    private void OnKit(bool before, bool now)
    {
        if (now && IsOwner) _combat.Live()?.ShowToast("Second Wind kit ready");
    }

    private void TellSecondWind() => _combat.Live()?.ShowToast($"SECOND WIND - FULL HEALTH, {Downable.SecondWindShieldSeconds:0} s SHIELD");

    /// <summary>Something can't be done: a low buzz, and why.</summary>
    private void Deny(string why, float volume = 0.5f)
    {
        _combat!.OwnerSound(Sfx.Deny, volume);
        _combat.ShowToast(why);
    }

    /// <summary>What everybody sees, hears and feels of a blast.</summary>
    public static void Blast(Vector3 at, float scale, bool claymore)
    {
        Fx.Explosion(at, scale);
        if (claymore && SoundBank.Named("Explosions/claymore__near") is { } crack) AudioPlayer.PlayBlast(crack, at, 1f, Dice.Effects.Range(0.95f, 1.03f));
        else AudioPlayer.Play3D(Sfx.Explosion, at, 1f, Dice.Effects.Range(0.9f, 1.05f), 120f);
        CamShake.At(at, 0.55f, 18f);
    }
}
