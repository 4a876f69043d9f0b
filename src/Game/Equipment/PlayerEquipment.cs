namespace Quellor;

/// <summary>What a player has just done with a piece of gear.</summary>
public enum EquipmentUse { Frag = 0, Claymore = 1, StrikeMarker = 2, Sentry = 3, Flashbang = 4, C4 = 5, Detonate = 6 }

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

    /// <summary>Seconds by which a bad line holds up a shot, when it has to be sent twice or three times.</summary>
    private const float LateAtMost = 1.5f;

    /// <summary>What the host lets a player keep after a death.</summary>
    private const int LeftAfterDeath = 1;

    private static readonly RemoteCall<PlayerEquipment, Tally> ExplosiveKills = new(SendTo.Owner, (gear, kills) => gear.CreditKills(kills));
    private static readonly RemoteCall<PlayerEquipment, int> LoseCarried = new(SendTo.Owner, (gear, left) => gear.ResetCarried(left));
    private static readonly RemoteCall<PlayerEquipment, bool> SecondWind = new(SendTo.Owner, static (_, _) => TellSecondWind());
    private static readonly List<PlayerEquipment> Everybody = [];

    private readonly Replicated<bool> _selfRevive = new();
    private readonly Replicated<int> _shown = new(-1, WrittenBy.Owner);
    private PlayerCombat? _combat;
    private EquipmentUse? _pending;
    private float _pendingTimer;
    private float _throwCooldown;
    private CoopGuardRules.Credit _gearCredit, _supportCredit;
    private int _refusals;
    private int _lastId;

    /// <summary>The hands begin to throw or plant. Whoever shows them calls <see cref="ReleasePending"/> when they let go.</summary>
    public Signal<EquipmentUse> Used { get; } = new();

    /// <summary>What the left hand holds up, for all to see.</summary>
    public EquipmentUse? InHand => _shown.Value >= 0 ? (EquipmentUse)_shown.Value : null;

    /// <summary>Something has been begun, and is still in the hand.</summary>
    public bool HasPendingRelease => _pending is not null;

    /// <summary>The hands hold or steer something that is no gun.</summary>
    public bool HasHands => Held != HeldGear.None || HasPendingRelease || IsCarryingSentry || FlyingMissile;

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
        ServerSetStock(LeftAfterDeath, LeftAfterDeath, 0, 0);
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
            case EquipmentUse.C4: SendC4(); break;
            case EquipmentUse.StrikeMarker: SendMarker(); break;
            default: SendClaymore(); break;
        }
    }

    protected override void OnCreated() => _combat = Object.Get<PlayerCombat>();

    protected override void OnSpawned()
    {
        Everybody.Add(this);
        UnderShotgunWeapon.Register();
        RocketLauncherWeapon.Register();
        Object.GetOrAdd<PlayerLauncher>();
        Object.GetOrAdd<PlayerShield>();
        SentryWeapon.Register();
        if (IsServer && !IsOwner) ShowStandingTo(OwnerId);
        _selfRevive.Changed += OnKit;
        if (MapCatalog.ForScene(Scenes.Active.Name) is { } map) SetStartKit(map.startFrags, map.startFlashbangs, map.startClaymores);
        if (!IsServer) return;
        StandingThing.Renewed.Listen(this, ShowCratesTo);
        ServerSetStock(Frags, Flashbangs, Claymores, C4);
        // What was cleared without him brings him nothing, however often he leaves and comes back.
        RewardedWave = WaveDirector.I.Live()?.WavesCleared ?? 0;
        CareDropSpot.Prepare();
    }

    protected override void OnDespawned()
    {
        Everybody.Remove(this);
        _selfRevive.Changed -= OnKit;
        _pending = null;
        EndHold();
        PutAway();
        _detonateAt = -1f;
        ClearThrown();
        ClearCharges();
        ClearMarkers();
        ClearClaymores();
        ClearRockets();
        ClearSentries();
        ClearCrates();
        ClearMissile();
        _preview?.Dispose();
    }

    protected override void OnUpdate()
    {
        if (!IsSpawned) return;
        if (IsServer)
        {
            NotePlace();
            ServerTickClaymores(Clock.Delta);
            ServerTickSentries(Clock.Delta);
            ServerTickStrikes();
            ServerTickCrates();
            ServerTickMissile(Clock.Delta);
        }

        if (!IsOwner || _combat.Live() is not { } player || player.input.Live() is not { } input) return;
        _throwCooldown -= Clock.Delta;
        TickShield();
        TickRocket();
        TickPending();
        TickHold(input.Frame);
        var sentryKeyUsed = _carry.Tick(input.Frame);
        TickHeld(input.Frame);
        if (player.Disabled || Health is { IsAlive: false } || player.IsSwapping || player.DogPinned) return;
        var frame = input.Frame;
        // The key that has just bought something may be pressed twice, and the shelf has closed with the first.
        if ((frame.grenadePressed || ArmoryMenu.BuyKeyPressed) && player.Object.Get<ArmoryMenu>() is { JustSold: true }) return;
        // Of two keys at once only one counts: the hands hold one thing.
        if (frame.grenadePressed && _throwCooldown <= 0f) Begin(EquipmentUse.Frag);
        else if (frame.claymorePressed) ClaymoreKey();
        else if (frame.sentryPressed && !sentryKeyUsed && _throwCooldown <= 0f) SentryKey();
        else if (frame.strikePressed && _throwCooldown <= 0f) SupportKey();
        else if (frame.flashPressed && _throwCooldown <= 0f) Begin(EquipmentUse.Flashbang);
        else if (frame.c4Pressed) C4Key();
    }

    protected override void OnLateUpdate()
    {
        if (!IsSpawned || !IsOwner || !_combat.Exists()) return;
        _shown.Value = _pending is { } use ? (int)use : Held switch { HeldGear.Claymore => (int)EquipmentUse.Claymore, HeldGear.Detonator => (int)EquipmentUse.Detonate, _ => -1 };
        if (_carry.Focus.Exists()) _combat.Live()!.input!.interactAvailable = true;
        ShowGhost();
        _carry.Show();
        ShowPreview();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Everybody.Clear();

    private void BeginRelease(EquipmentUse use)
    {
        EndHold();
        ReleasePending();
        // The left hand leaves the gun.
        _combat!.Current?.CancelReload();
        _combat.Current?.CancelLauncherReload();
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

    /// <summary>Somebody else's game asks, and can claim anything.</summary>
    private bool IsGuest => IsSpawned && OwnerId != 0;

    /// <summary>Host: may this player use its gear now, and here?</summary>
    private bool MayUse(EquipmentUse use, Vector3 at, Vector3 way)
    {
        if (!MayAct(at, way)) return false;
        if (!IsGuest) return true;
        if (_stock.GetValueOrDefault(use) is not (> 0 and var left)) return Refuse("gear that was never bought");
        if (!CoopGuardRules.Take(ref _gearCredit, Clock.Time, CoopGuardRules.GearCost, CoopGuardRules.GearCap)) return Refuse("gear rate");
        _stock[use] = left - 1;
        return true;
    }

    /// <summary>Host: the same for what the support armory sells.</summary>
    private bool MayCall(SupportKind kind, Vector3 at, Vector3 way)
    {
        if (!MayAct(at, way)) return false;
        if (!IsGuest) return true;
        if (!_bought.Contains(kind)) return Refuse("support that was never bought");
        if (!CoopGuardRules.Take(ref _supportCredit, Clock.Time, CoopGuardRules.SupportCost, CoopGuardRules.SupportCap)) return Refuse("support rate");
        return _bought.Remove(kind);
    }

    /// <summary>Numbers that make no sense are refused before anything is made of them.</summary>
    private bool MayAct(Vector3 at, Vector3 way) =>
        Maths.IsFinite(at) && Maths.IsFinite(way) && IsInReach(at) && !(IsGuest && Health is { IsDead: true });

    /// <summary>Host: it is time for another round from a launcher. One that was held up, or that came while this machine stood still, arrives together with the next.</summary>
    /// <param name="next">When it will be.</param>
    /// <param name="pause">Seconds from one to the next.</param>
    private static bool MayFire(ref float next, float pause)
    {
        if (Clock.Time < next - LateAtMost) return false;
        next = Math.Max(next, Clock.Time) + pause;
        return true;
    }

    /// <summary>The moment of the host's clock that this player sees.</summary>
    private static double SeenNow => NetworkManager.Current?.SeenTime ?? 0;

    /// <summary>Host: what a guest has just launched strikes whomever it strikes for him.</summary>
    /// <param name="seen">When he fired.</param>
    private void Backdate<T>(Dictionary<int, T> rounds, double seen) where T : LaunchedRound
    {
        if (IsGuest && rounds.GetValueOrDefault(_lastId).Live() is { } round) round.SeenLate = Math.Max(0, Clock.RealTime - seen);
    }

    private bool Refuse(string why)
    {
        if (_refusals++ < MostRefusalsLogged) Log.Info($"[CoopGuard] refused a request from client {OwnerId}: {why}");
        return false;
    }

    /// <summary>Host: kills by something that this player has left behind.</summary>
    internal void CreditExplosiveKills(int kills)
    {
        if (kills > 0 && _combat.Exists()) ExplosiveKills.Send(this, kills);
    }

    /// <param name="killer">Whoever is no player counts for himself.</param>
    internal static void CreditExplosiveKills(SceneObject? killer, int kills)
    {
        if (kills > 0) killer.Live()?.GetInParents<PlayerEquipment>()?.CreditExplosiveKills(kills);
    }

    private void CreditKills(int kills) => _combat.Live()?.RaiseShotLanded(new ShotReport { hits = 1, kills = kills }, confirmed: true);

    /// <summary>Things of a kind that the whole squad has. The buy menu asks a few times a second, so it makes nothing to be thrown away.</summary>
    private static int CountOf(Func<PlayerEquipment, int> things)
    {
        var count = 0;
        foreach (var gear in Everybody) count += things(gear);
        return count;
    }

    /// <summary>Host: somebody's mine or charge is within so many metres, or a sentry stood there that is carried and may be put back.</summary>
    internal static bool AnyPlanted(Vector3 point, float radius)
    {
        foreach (var gear in Everybody)
        {
            foreach (var mine in gear._placed)
                if (Vector3.Distance(mine.At, point) < radius) return true;
            foreach (var charge in gear._charges.Values)
                if (charge.Exists() && Vector3.Distance(charge.Transform.Position, point) < radius) return true;
            foreach (var sentry in gear._sentries)
                if (sentry.View.Carried && Vector3.Distance(sentry.Place.At, point) < radius) return true;
        }

        return false;
    }

    /// <summary>Host: who joins late was not there when they were planted.</summary>
    private static void ShowStandingTo(ulong newcomer)
    {
        foreach (var gear in Everybody)
        {
            gear.ShowClaymoresTo(newcomer);
            foreach (var sentry in gear._sentries) gear.ShowSentryTo(sentry, newcomer);
            gear.ShowSmokeTo(newcomer);
            gear.ShowCratesTo(newcomer);
            gear.ShowChargesTo(newcomer);
        }
    }

    private void OnKit(bool before, bool now)
    {
        if (now && IsOwner) _combat.Live()?.ShowToast("Second Wind kit ready");
    }

    /// <summary>Whoever reads it later, because he was in a menu, would count on more of the shield than is left.</summary>
    private static void TellSecondWind()
    {
        const float isTrueFor = 2f;
        var late = Clock.Time + isTrueFor;
        PlayerHud.Local.Live()?.ShowToast($"SECOND WIND - FULL HEALTH, {Downable.SecondWindShieldSeconds:0} s SHIELD", outdated: () => Clock.Time >= late);
    }

    private static void DestroyAll<T>(Dictionary<int, T> things) where T : Component
    {
        foreach (var thing in things.Values)
            if (thing.Exists()) thing.Object.Destroy();
        things.Clear();
    }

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
