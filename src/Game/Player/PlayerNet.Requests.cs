namespace Quellor;

// What a client asks of the host: shots, blows, stations. The host's own player takes the same way without the wire.
public sealed partial class PlayerNet
{
    /// <summary>Seconds in which a second use of a one-at-a-time station counts as the same, and in which a charge can be given back.</summary>
    private const float DuplicateWindow = 1.5f, RefundWindow = 10f;

    /// <summary>Seconds for which shots of a pistol that was lent may still be on their way.</summary>
    private const float StillLent = 1.5f;

    private const int MostRefusalsLogged = 6;

    private static readonly RemoteCall<PlayerNet, ShotRequest> Shot = new(SendTo.Host, (player, shot) => player.ServerShot(shot));

    private static readonly RemoteCall<PlayerNet, (int weapon, Tally hits, Tally kills, Tally headKills, bool headshot, HitPoints damage, bool reduced)> Confirm = new(SendTo.Owner, (player, told) =>
        player.Confirmed(told.weapon, new ShotReport { hits = told.hits, kills = told.kills, headKills = told.headKills, headshot = told.headshot, damageDealt = told.damage, reduced = told.reduced }));

    private static readonly RemoteCall<PlayerNet, BlowRequest> Melee = new(SendTo.Host, (player, blow) => player.ServerBlow(blow));
    private static readonly RemoteCall<PlayerNet, Tally> BlowLanded = new(SendTo.Owner, (player, kills) => player._combat.Live()?.FeelBlow(new ShotReport { hits = 1, kills = kills }));
    private static readonly RemoteCall<PlayerNet, (ulong body, int key, int cost)> Interact = new(SendTo.Host, (player, use) => player.ServerUse(Find(use.body, use.key), use.cost));
    private static readonly RemoteCall<PlayerNet, (ulong body, int key, bool holding)> Hold = new(SendTo.Host, (player, use) => player.ServerHold(Find(use.body, use.key), use.holding));
    private static readonly RemoteCall<PlayerNet, (bool delivered, bool less)> Applied = new(SendTo.Host, (player, got) => player.ServerApplied(got.delivered, got.less));
    private static readonly RemoteCall<PlayerNet, (ulong body, int key)> ApplyHere = new(SendTo.Owner, (player, use) => player.Deliver(Find(use.body, use.key)));
    private static readonly RemoteCall<PlayerNet, (RunTotal amount, PayKind kind, string value)> Earned = new(SendTo.Owner, (player, pay) => player._wallet.Live()?.MirrorEarned(pay.amount, new PayReason(pay.kind, pay.value)));
    private static readonly RemoteCall<PlayerNet, bool> Denied = new(SendTo.Owner, (player, _) => player._wallet.Live()?.MirrorDenied());

    private readonly Dictionary<int, float> _lastOneAtATime = [];

    /// <summary>What the client has paid for and not yet taken. It answers each purchase once, in order, and then nothing can be given back.</summary>
    private readonly Queue<(Interactable Station, int Paid, int Least, float Time)> _onTheWay = [];
    private CoopGuardRules.Credit _shotCredit, _meleeCredit;
    private GunLedger? _guns;
    private float _neededSidearm = -99f;
    private int _refusals;

    /// <summary>What the use that is being applied has cost; -1 otherwise.</summary>
    public int ServerChargedNow { get; private set; } = -1;

    /// <summary>On the host, of a client's player.</summary>
    public GunLedger Guns
    {
        get
        {
            if (_guns is not null) return _guns;
            _guns = new GunLedger();
            foreach (var gun in _combat.Live()?.startingWeapons ?? []) _guns.Fill(gun);
            if (MapStartKit.LongGunFor(MapCatalog.ForScene(Scenes.Active.Name)) is { } given) _guns.Fill(given);
            return _guns;
        }
    }

    public void RequestMelee(Vector3 origin, Vector3 direction)
    {
        if (!IsServer) Melee.Send(this, new BlowRequest(origin, direction, NetworkManager.Current?.SeenTime ?? 0));
        else if (_combat!.ServerMelee(origin, direction) is { hits: > 0 } report) _combat.FeelBlow(report);
    }

    public void RequestInteract(Interactable station)
    {
        var cost = station.Cost(_combat);
        if (IsServer) ServerInteract(station, cost);
        else Interact.Send(this, (BodyOf(station), station.Key, cost));
    }

    public void RequestHold(Interactable station, bool holding)
    {
        if (IsServer) station.ServerHold(_combat!, holding);
        else Hold.Send(this, (BodyOf(station), station.Key, holding));
    }

    private void SendShot(ShotRequest shot) => Shot.Send(this, shot with { seen = NetworkManager.Current?.SeenTime ?? 0 });

    private void ServerShot(in ShotRequest shot)
    {
        if (Ballistics.WeaponByIndex(shot.weapon) is not { } gun || IsDead || !ShotAllowed(gun, shot.aim)) return;
        var mark = shot.make.Tier;
        if (!Guns.Fire(gun, ref mark) && !IsLent(gun))
        {
            Refuse("gun or rounds that were never bought");
            return;
        }

        var aim = shot.aim with { Way = shot.aim.Way.Direction(), Spread = shot.aim.Spread > 0f ? shot.aim.Spread : 0f };
        if (!CoopGuardRules.Within(aim.Muzzle - aim.From, CoopGuardRules.ShotReach)) aim = aim with { Muzzle = aim.From };
        var make = new ShotMake(mark, shot.make.Rounds, shot.make.Suppressed);
        ShotReport report;
        using (LagRewind.To(shot.seen)) report = Ballistics.FireShot(new Gunshot(gun, aim, make, Object, Team.Players, shot.seed));
        NoiseBus.Emit(aim.From, NoiseBus.ShotRadius(gun) * (make.Suppressed ? 0.35f : 1f), Team.Players);
        PlayerCombat.RaiseGunshot(_combat);
        if (report.kills > 0 || report.hits > 0) Confirm.Send(this, (shot.weapon, report.hits, report.kills, report.headKills, report.headshot, report.damageDealt, report.reduced));
    }

    /// <summary>A sidearm that somebody has because he is down, or carries what needs a gun for one hand. He fires it until he hears that he is up.</summary>
    private bool IsLent(WeaponData gun) => gun == GameAssets.I?.startingSidearm && (NeedsSidearm || Clock.Time - _neededSidearm < StillLent);

    private bool NeedsSidearm => _combat.Live()?.health.Live() is { IsDowned: true } || _gear.Live() is { HasShield: true } or { HasRocketLauncher: true };

    /// <summary>Host: somebody has died of what was done before, or to a comrade: of a fire, a wound, or a health that they shared. It counts for the player who did it, or whose sentry did.</summary>
    /// <param name="gun">That did it, if it was one.</param>
    internal static void ServerDiedLater(SceneObject? by, WeaponData? gun)
    {
        if (gun.Exists() && by.Live()?.Get<PlayerNet>() is { } player) Confirm.Send(player, (Ballistics.WeaponIndex(gun), 0, 1, 0, false, 1f, false));
        else PlayerEquipment.CreditExplosiveKills(by, 1);
    }

    private void Confirmed(int weapon, ShotReport report)
    {
        // By now he may have another one in hand.
        if (_combat.Live() is { } player && Ballistics.WeaponByIndex(weapon) is { } gun && player.HasHad(gun)) report.gun = gun;
        if (report.kills > 0) _combat.Live()?.RaiseShotLanded(report, confirmed: true);
        else if (report is { reduced: true, headshot: false }) Object.Get<PlayerHud>()?.ConfirmReduced();
    }

    private void ServerBlow(in BlowRequest blow)
    {
        if (IsDead || !Maths.IsFinite(blow.Way) || blow.Way.LengthSquared() < 1e-6f) return;
        if (!FromHere(blow.From, "melee origin")) return;
        if (!CoopGuardRules.Take(ref _meleeCredit, Clock.Time, CoopGuardRules.MeleeCost, CoopGuardRules.MeleeCap))
        {
            Refuse("melee rate");
            return;
        }

        ShotReport report;
        using (LagRewind.To(blow.Seen)) report = _combat!.ServerMelee(blow.From, blow.Way.Direction());
        if (report.hits > 0) BlowLanded.Send(this, report.kills);
    }

    /// <summary>What moves is known by its body, as its place differs between peers; 0 for the rest.</summary>
    private static ulong BodyOf(Interactable station) => station.Object.Get<NetworkObject>() is { IsSpawned: true } body ? body.ObjectId : 0;

    private static Interactable? Find(ulong body, int key) => body == 0 ? Interactable.FindByKey(key) : NetworkObject.Find(body).Live()?.Object.Get<Interactable>();

    private void ServerUse(Interactable? station, int claimed)
    {
        if (station.Exists() && InReach(station)) ServerInteract(station, claimed);
    }

    private void ServerHold(Interactable? station, bool holding)
    {
        if (station.Exists() && (!holding || InReach(station))) station.ServerHold(_combat!, holding);
    }

    private void ServerInteract(Interactable station, int claimed)
    {
        if (!_combat.Exists() || _combat.health.Live() is not { IsAlive: true } || !station.IsOpen) return;
        if (station.ServerRefuses(_combat))
        {
            station.ServerRefused(_combat);
            return;
        }

        var key = station.Key;
        var guarded = !IsOwner && station.OneAtATime;
        if (guarded && _lastOneAtATime.TryGetValue(key, out var last) && Clock.Time - last < DuplicateWindow) return;
        var least = IsOwner ? station.Cost(_combat) : station.MinCost(_combat);
        var cost = IsOwner ? least : Math.Max(least, claimed);
        if (!_wallet!.TrySpend(cost)) return;
        if (guarded) _lastOneAtATime[key] = Clock.Time;
        ServerChargedNow = cost;
        try
        {
            station.ServerApply(_combat);
        }
        finally
        {
            ServerChargedNow = -1;
        }

        if (!IsOwner)
        {
            _onTheWay.Enqueue((station, cost, least, Clock.Time));
            ApplyHere.Send(this, (BodyOf(station), key));
        }
        else if (!_combat.OwnerApply(station))
        {
            GiveBack(cost);
        }
    }

    private void Deliver(Interactable? station)
    {
        Applied.Send(this, (_combat!.OwnerApply(station), _combat.GotLess));
        RunSaveRuntime.I.Live()?.KitChanged();
    }

    private void ServerApplied(bool delivered, bool less)
    {
        if (!_onTheWay.TryDequeue(out var charge) || !charge.Station.Exists()) return;
        // Whatever he asks for from now on, he asks for knowing that he has this.
        _lastOneAtATime.Remove(charge.Station.Key);
        if (delivered)
        {
            charge.Station.ServerConfirmed(this, charge.Paid);
            if (less) GiveBack(charge.Paid - charge.Least);
        }
        else if (!charge.Station.ServerDelivers && Clock.Time - charge.Time <= RefundWindow) GiveBack(charge.Paid);
    }

    /// <summary>Host: what was charged for things that have never reached the player. Who has lost the line gets it back.</summary>
    internal int Undelivered
    {
        get
        {
            var paid = 0;
            foreach (var charge in _onTheWay)
                if (charge.Station.Exists() && !charge.Station.ServerDelivers) paid += charge.Paid;
            return paid;
        }
    }

    private void GiveBack(int amount) => _wallet!.SetMoney(_wallet.money + amount);

    private bool IsDead => _combat.Live()?.health.Live() is not { IsDead: false };

    private bool ShotAllowed(WeaponData gun, in ShotAim aim)
    {
        if (!Maths.IsFinite(aim.Way) || aim.Way.LengthSquared() < 1e-6f)
        {
            Refuse("shot origin");
            return false;
        }

        if (!FromHere(aim.From, "shot origin")) return false;
        if (CoopGuardRules.Take(ref _shotCredit, Clock.Time, CoopGuardRules.ShotCost(gun.FireInterval, gun.BurstInterval, gun.IsBurst), CoopGuardRules.ShotCap)) return true;
        Refuse("shot rate");
        return false;
    }

    private bool FromHere(Vector3 origin, string reason)
    {
        var feet = origin - Vector3.UnitY * CoopGuardRules.ChestHeight;
        if (CoopGuardRules.OriginOk(feet - PlayerEquipment.PlaceBeside(Object, feet), SinceServerMove)) return true;
        Refuse(reason);
        return false;
    }

    private bool InReach(Interactable station)
    {
        var at = station.Transform.Position;
        if (CoopGuardRules.Within(at - PlayerEquipment.PlaceBeside(Object, at), CoopGuardRules.InteractReach)) return true;
        Refuse("interact reach");
        return false;
    }

    private void Refuse(string reason)
    {
        if (_refusals++ < MostRefusalsLogged) Log.Info($"[CoopGuard] refused a request from client {OwnerId}: {reason}");
    }

    private void TellEarned(int amount, PayReason reason)
    {
        if (!IsOwner) Earned.Send(this, (amount, reason.Kind, reason.Value));
    }

    private void TellDenied()
    {
        if (!IsOwner) Denied.Send(this, true);
    }
}
