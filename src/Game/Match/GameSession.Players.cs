namespace Quellor;

// Who plays, where they appear, and how they come back between waves.
public sealed partial class GameSession
{
    private const float MostStartingArmor = 250f;

    /// <summary>Seconds in which a partner who had lost the line has the map again.</summary>
    private const float LoadsAgainFor = 60f;

    /// <summary>Whether he is there: only the last word counts.</summary>
    private const string PartnerNews = "partner";

    private readonly HashSet<ulong> _spawnedFor = [];

    /// <summary>Host: who else has played in this match.</summary>
    private readonly HashSet<string> _partners = [];

    /// <summary>Host: a partner loads the map, who has come along or is on his way back from a lost line. Nobody was told that he was gone.</summary>
    private bool _partnerComes;

    /// <summary>Host: until then the run goes on for a partner who lived when he lost the line, and who loads the map on his way back.</summary>
    private float _holdsOutUntil;

    /// <summary>Host: this client's player has come in, and hasn't seen yet what stands about.</summary>
    public static Signal<ulong> Newcomer { get; } = new();

    /// <summary>Host: a partner has gone, and his body goes with the end of this call.</summary>
    public static Signal<PlayerCombat> Left { get; } = new();

    /// <summary>Host: a partner is in the session who has no body yet, as he doesn't have the map.</summary>
    internal static bool PartnerLoads
    {
        get
        {
            if (NetworkManager.Current is not { } manager) return false;
            foreach (var client in manager.ConnectedClients)
                if (client != 0 && !manager.PlayerOf(client).Exists() && NetSession.I.Live()?.WasReplaced(client) != true) return true;
            return false;
        }
    }

    private (Vector3 position, Quaternion rotation) SpawnPose(int index) => playerSpawns.Length == 0
        ? (Transform.Position, Transform.Rotation)
        : (playerSpawns[Math.Min(index, playerSpawns.Length - 1)].Position, playerSpawns[Math.Min(index, playerSpawns.Length - 1)].Rotation);

    /// <summary>Brings a client's player in, once.</summary>
    private void SpawnPlayerFor(ulong client)
    {
        if (_spawnedFor.Contains(client) || RefuseLateJoin(client) || NetworkManager.Current!.PlayerOf(client).Exists()) return;
        playerTemplate ??= Templates.Find("Player");
        if (playerTemplate is null)
        {
            Log.Error("[GameSession] No player template");
            return;
        }

        _spawnedFor.Add(client);
        var count = _spawnedFor.Count;
        var (position, rotation) = SpawnPose(count - 1);
        var body = playerTemplate.Spawn(position, rotation);
        body.Name = $"Player{count}";
        var player = body.Get<PlayerCombat>()!;

        if (MapCatalog.ForScene(Scenes.Active.Name) is { } map)
        {
            startingMoney = Math.Max(0, map.startCash);
            startingArmor = Math.Clamp(map.startArmor, 0f, MostStartingArmor);
        }

        var late = CheckpointRun.ServerPackage(MapCatalog.Current, out var cash);
        body.Get<Wallet>()?.SetMoney(late ? cash : startingMoney);
        if (body.Get<Health>() is { } health) health.AddArmor(late ? EquipmentStation.ArmorCap : startingArmor, MostStartingArmor);
        if (body.Get<Combatant>() is { } combatant) combatant.callsign = count == 1 ? GameSettings.DefaultCallsign : GameSettings.PartnerCallsign;
        body.Get<NetworkObject>()!.SpawnAsPlayer(client);
        players.Add(player);
        Enlist(body.Get<Combatant>()!);
        if (client != 0)
        {
            StandingThing.MakeWayFor(client);
            Newcomer.Raise(client);
        }

        var wasAlone = MatchConfig.mode == MatchMode.Solo;
        SettleMode();
        if (client != 0) GreetPartner(client, wasAlone);
        ServerEnsureCompanions(player);
    }

    /// <summary>Whoever was to come along may be gone before the host himself has the map.</summary>
    private void ExpectPartner()
    {
        if (NetSession.I.Live() is not { BringsPartner: true } session) return;
        _partnerComes = Net.HasRemotePeers;
        if (!_partnerComes) TellPartnerLeft(session);
    }

    private void GreetPartner(ulong client, bool wasAlone)
    {
        if (PlayerCombat.Local.Live() is { } host) KeepOneCompanion(host);
        var together = players.Count;
        var isBack = !_partners.Add(NetSession.I.Live()?.PlayerAt(client) ?? "");
        if (wasAlone) SideNotice.Show(isBack ? "PARTNER IS BACK" : "PARTNER JOINED", isBack ? "Co-op again: one companion each." : "Co-op now: one companion each.", HudIcons.Squad, PartnerNews, () => players.Count < together);
        _partnerComes = false;
    }

    /// <summary>Who hosts a room plays alone in it until somebody comes.</summary>
    private static void SettleMode()
    {
        if (Net.IsServer && NetSession.I.Live() is { Kind: SessionKind.LanHost or SessionKind.OnlineHost })
            MatchConfig.mode = Net.HasRemotePeers ? MatchMode.Coop : MatchMode.Solo;
    }

    private bool RefuseLateJoin(ulong client)
    {
        if (client == 0 || !IsDecided) return false;
        NetSession.I.Live()?.RefuseLateJoiner(client);
        return true;
    }

    private void OnClientLeft(ulong client)
    {
        var played = _spawnedFor.Remove(client);
        if (played && client != 0 && NetworkManager.Current?.PlayerOf(client).Live()?.Object.Get<PlayerCombat>() is { } leaver)
        {
            if (leaver.health.Live() is { IsDead: false } && NetSession.I.Live()?.WasReplaced(client) == true) _holdsOutUntil = Clock.Time + LoadsAgainFor;
            // Before what he leaves with is written down: he is paid for it.
            Downable.HelperLeaves(leaver);
            Left.Raise(leaver);
        }

        players.RemoveAll(player => !player.Exists() || player.Object.Get<NetworkObject>() is { } body && body.OwnerId == client && client != 0);
        SettleMode();
        if (client == 0 || NetSession.I.Live() is not { Leaving: false } session) return;
        if (session.WasReplaced(client))
        {
            _partnerComes |= played;
            return;
        }

        // Who drops out before he has the map, or has it only when the run is over, is gone all the same.
        if (!played && !_partnerComes) return;
        _partnerComes = false;
        if (IsDecided)
        {
            _leftAfterEnd = true;
            // The report of a run that was won may still be to come.
            if (_summary is not null) _summary.partner = PartnerSummary.Now();
            _gameOverPanel.Live()?.PartnerIsGone();
            return;
        }

        _partnerWentAt = Clock.Time;
        TellPartnerLeft(session);
    }

    private void TellPartnerLeft(NetSession session)
    {
        if (session.RelayLost)
        {
            TellPlayingSolo();
            return;
        }

        TellAlone("PARTNER LEFT", session switch
        {
            { HostRoomCode: "" } => "The match carries on without them.",
            { Kind: SessionKind.LanHost } => $"Rejoin at {session.HostRoomCode}.",
            _ => $"Rejoin with room code {session.HostRoomCode}.",
        });
    }

    /// <summary>Host: nobody gets to him any more.</summary>
    internal void TellPlayingSolo() => TellAlone("CONNECTION LOST", "Playing solo. Your companions take over.");

    /// <summary>Where the notice has to wait for the end of the wave, a word comes before it, after any warning: he fights alone already.</summary>
    private void TellAlone(string title, string sub)
    {
        // Whoever is in a menu reads it later, and may have his partner back by then.
        var stay = players.Count;
        if (SideNotice.WaitsForWave) PlayerHud.Local.Live()?.ShowReward(title, HudIcons.Get(HudIcons.Squad), IsBack);
        SideNotice.Show(title, sub, HudIcons.Squad, PartnerNews, IsBack);

        bool IsBack() => players.Count > stay;
    }

    private void OnWavePhase(WavePhase phase)
    {
        if (!IsServer) return;
        if (phase == WavePhase.WaveComplete) ServerRespawnDead();
        if (phase != WavePhase.Active) return;
        // Whoever has earned a larger squad on the way gets it with the next wave.
        EnsureAllCompanions();
        PrestigeHooks.ServerWaveBegins(WaveDirector.I.Live()?.CurrentWave ?? 0, players);
    }

    private void RespawnPlayer(PlayerCombat player, Health health)
    {
        health.Revive(1f);
        PrestigeHooks.ServerRespawned(player);
        player.Object.Get<PlayerEquipment>()?.ServerLoseCarried();
        var (position, rotation) = SpawnPose(0);
        if (player.Object.Get<PlayerNet>() is { } net) net.ServerTeleport(position, Look.YawOf(rotation.Forward()));
        else player.Transform.SetPose(position, rotation);
    }

    private void OnAnyRevived(Downable body)
    {
        if (body.LastReviverWasPlayer.Exists()) Economy.I.Live()?.AwardRevive(body.LastReviverWasPlayer, body.health);
    }
}
