namespace Quellor;

// A run with a partner lies on the host's disk, with a place for each of them. The partner tells what he carries, and has it back only when he is
// the one who was saved; anybody else begins with what the map gives.
public sealed partial class RunSaveRuntime
{
    /// <summary>Seconds.</summary>
    private const float PushEvery = 3f, PartnerSaveDelay = 0.5f, PatchWindow = 6f;

    /// <summary>Host: the partner as he was saved last. Should he have left, his place waits for him with the run, until somebody else takes it.</summary>
    private RunSavePlayer? _partner;

    /// <summary>Host: the wave from which the run counts for that one.</summary>
    private int _partnerCounts;

    /// <summary>Host: the last wave whose free reward that one has had; null when an older save doesn't tell.</summary>
    private int? _partnerRewarded;

    /// <summary>Host: as whom the online service knows that one; null where it knows nobody.</summary>
    private string? _partnerPlayer;

    /// <summary>Host: as the partner last told it, and the same in bytes, to see what is new.</summary>
    private RunSaveKit? _partnerKit;

    private byte[] _partnerKitBytes = [];

    /// <summary>Host: he has been given his saved kit, and what he says before he has put it on doesn't count.</summary>
    private bool _partnerKitSent;

    /// <summary>Host: nobody knows yet whether he is the saved one.</summary>
    private PlayerCombat? _unproven;

    /// <summary>Guest: what the host has kept, until there is a body to wear it.</summary>
    private (RunSaveKit kit, int lifetimeEarned)? _savedKit;

    private bool _hasSavedKitOn;
    private float _nextPush;

    /// <summary>Guest: as the host was told last. What he has set up or laid down since would be there twice, should he lose the line.</summary>
    private (PlayerEquipment.Pouch Pouch, WeaponInstance? Long, WeaponInstance? Second) _told;

    /// <summary>Guest: he has told with what he went into this wave. What he uses up in it he has again when it is begun anew.</summary>
    private bool _fights;

    /// <summary>Host.</summary>
    internal void ServerPartnerKit(PlayerNet partner, RunSaveKit? kit, bool restored, bool fights)
    {
        // Who isn't known yet would speak for the one whose place is kept. He says it again soon.
        if (_ended || kit is null || (_partnerKitSent && !restored) || _unproven.Live()?.Object.Get<PlayerNet>() == partner) return;
        partner.Guns.Check(kit);
        partner.Object.Get<PlayerEquipment>()?.RunSaveCheck(kit);
        var (elapsed, before) = (kit.elapsed, _partnerKitBytes);
        kit.elapsed = 0f;
        _partnerKitBytes = RunSaveCodec.EncodeKit(kit) ?? [];
        kit.elapsed = elapsed;
        _partnerKit = kit;
        if (!_hasFile || before.AsSpan().SequenceEqual(_partnerKitBytes)) return;
        if (BetweenWaves)
        {
            if (_saveAt < 0f) Schedule(Why.PartnerKit, PartnerSaveDelay);
        }
        else if (!fights && _held is { IsCoop: true, players: [_, var held] } && held.buildOwner == partner.OwnerToken
            && _held.wavesCleared == WaveDirector.I.Live()?.WavesCleared && Clock.UnscaledTime - _heldAt < PatchWindow && CanSave)
        {
            // The wave began before his word came.
            (held.kit, held.hasKit, _held.seq) = (kit, true, ++_seq);
            RunSave.Write(_held);
        }
    }

    /// <summary>Guest.</summary>
    /// <param name="build">The prestige perks that the host counts for him, if they aren't his own any more.</param>
    internal void TakeSavedKit(RunSaveKit? kit, int lifetimeEarned, int firstWave, string title, string line, PrestigeNetBuild build)
    {
        if (build.WasSent)
        {
            PrestigeWeb.SetMatchBuild(_session, build);
            Log.Info($"[RunSave] Resumed run: your prestige build from when the run was saved is kept for this match ({RunSave.Describe(build)}). The menu's builds are unchanged.");
        }

        if (kit is not null)
        {
            var since = ToldDeeds.Believe(RunSave.RunId, kit);
            _savedKit = (kit, lifetimeEarned);
            // At once: whoever comes back dead wears nothing yet, and the run may end before he does.
            if (ProgressionTracker.I.Live() is { } deeds)
            {
                deeds.RestoreRun(kit, Math.Max(since > 0 ? since : deeds.FirstWave, firstWave));
                ToldDeeds.Keep(RunSave.RunId, deeds.FirstWave, kit);
            }
        }

        Tell(title, line, RejoinRules.HoldsUntilWaveEnd(line) ? static () => !HudWave.Active : null);
        // Whoever left with the end of the wave before has never read it.
        if (WaveDirector.I.Live() is { Phase: WavePhase.Intermission, CurrentWave: var next }) WaveDirector.ForetellLaunchers(next);
    }

    /// <summary>Guest: he has bought something, and might lose the line at any moment.</summary>
    internal void KitChanged() => _nextPush = 0f;

    /// <summary>Host: a partner has come in.</summary>
    private void Welcome(PlayerCombat player, ulong client)
    {
        CheckpointRun.PartnerJoined();
        (_partnerFrom, _partnerId) = (NetworkManager.Current!.OriginOf(client), NetSession.I.Live()?.PartnerPlayer ?? "");
        // Whoever comes again under another name has what he had left. If he says who he is, he gets all of it back.
        if (_purses.TryGetValue(_partnerFrom, out var left) && player.wallet.Live() is { } wallet) wallet.SetMoney(Math.Min(wallet.Money, left));
        (_unproven, _partnerKit, _partnerKitSent, _partnerSince) = (player, null, false, WavesCleared + 1);
        // Alone, the host was told that a run from a later start is saved. With a partner it isn't.
        if (LeaveAfterWave) LastWave.Send(!CheckpointRun.Active, only: CheckpointRun.Active ? null : client);
    }

    /// <summary>Host: the place is kept for whoever he is at the online service, or without one for whoever holds the saved player's token. The host never tells it to anybody.</summary>
    private void TickPartner()
    {
        // Whoever goes in the frame in which he says who he is would take all that is kept for him along.
        if (_unproven.Live() is not { } player || player.Object.Get<PlayerNet>() is not { IsSpawned: true, OwnerToken: not 0 and var token } partner) return;
        // What he has earned makes his health and armour, and may come some frames after his name.
        if (PrestigeWeb.RemoteBuild(partner.OwnerId) is null) return;
        _unproven = null;
        if (_leavers.Remove(PlaceOf(token), out var left))
        {
            TakeBack(player, left);
            return;
        }

        if (_given[1] || _resumed?.Player(1) is not { } saved) return;
        // An old save doesn't tell whose it was. On another machine of his he has another token.
        if (!saved.hasBuild || saved.buildOwner == token || _partnerId.Length > 0 && _partnerId == _resumed.Section(RunSaveRules.PartnerSectionKey))
        {
            GiveSlot(player, 1, saved);
            return;
        }

        Log.Info($"[RunSave] Client {OwnerOf(player)} is not the partner this run was saved with and starts fresh");
    }

    private void SendSavedKit(PlayerCombat player, RunSavePlayer saved, string title, string line)
    {
        if (saved.kit is null || RunSaveCodec.EncodeKit(saved.kit) is not { } bytes || player.Object.Get<PlayerNet>() is not { } partner) return;
        (_partnerKit, _partnerKitSent) = (saved.kit, true);
        partner.Guns.Restore(saved.kit);
        player.Object.Get<PlayerEquipment>()?.RunSaveStock(saved.kit);
        var build = PrestigeWeb.RemoteBuild(partner.OwnerId) is { } now ? RunSave.SavedBuild(saved, now) : null;
        if (build is { } kept)
        {
            PrestigeWeb.SetRemoteBuild(partner.OwnerId, kept);
            PrestigeHooks.ServerApplySpawn(player);
            Log.Info($"[RunSave] Resumed run: client {partner.OwnerId} is the saved partner; their build from the save is in force for this match (level {kept.level}, {kept.milestones} milestones).");
        }

        partner.ReturnKit(bytes, saved.lifetimeEarned, _partnerSince, title, line, build ?? default);
    }

    private void AddPartner(RunSaveFile file, PlayerCombat host)
    {
        if (_session.players.Find(player => player.Exists() && player != host) is { } partner && partner != _unproven)
        {
            var saved = CapturePartner(partner);
            // The host may leave before his partner has what he has just bought. Once a wave has begun, word of that still gets into the file.
            if (BetweenWaves) PayBack(saved, partner);
            (_partner, _partnerCounts) = (saved, _partnerSince);
        }

        if (_partner is null) return;
        foreach (var left in _leavers.Values)
            if (left.Saved == _partner) left.CountTeam();
        file.players.Add(_partner);
        file.SetSection(RunSaveRules.RewardSectionKey, _partnerRewarded is { } rewarded ? Numbers.Of(rewarded) : null);
        file.SetSection(RunSaveRules.JoinSectionKey, RunSaveRules.EncodeJoin(_partnerCounts));
        // Also when nobody knows him: what the file lacks is taken over from the one that the run goes on from, and there it was somebody else.
        file.SetSection(RunSaveRules.PartnerSectionKey, _partnerPlayer ?? "");
        file.SetSection(RunSaveRules.CompanionGunSectionKey, _partner.companionGun);
    }

    private RunSavePlayer CapturePartner(PlayerCombat partner)
    {
        var saved = Capture(partner);
        (saved.kit, saved.hasKit) = (_partnerKit, _partnerKit is not null);
        (_partnerRewarded, _partnerPlayer) = (partner.Object.Get<PlayerEquipment>()?.RewardedWave, _partnerId.Length > 0 ? _partnerId : null);
        RunSave.KeepBuild(saved, PrestigeWeb.RemoteBuild(OwnerOf(partner)), partner.Object.Get<PlayerNet>()?.OwnerToken ?? 0);
        return saved;
    }

    /// <summary>What he has paid for and hasn't got.</summary>
    private static void PayBack(RunSavePlayer saved, PlayerCombat partner) =>
        saved.money = Math.Min(saved.money + (partner.Object.Get<PlayerNet>()?.Undelivered ?? 0), RunSaveFormat.MaxMoney);

    private void TickGuest()
    {
        // Who came back down, and dies before he has put it on.
        if (_savedKit is var (lost, _) && PlayerCombat.Local.Live() is { health.IsDead: true }) RejoinRules.StripCarried(lost);
        if (_savedKit is var (kit, lifetimeEarned) && PlayerCombat.Local.Live() is { slots.Count: > 0, health: { IsAlive: true } } player)
        {
            _savedKit = null;
            RunSave.ApplyKit(player, kit);
            player.wallet.Live()?.RestoreLifetimeEarned(lifetimeEarned);
            _hasSavedKitOn = true;
            PushKit();
        }
        else if (Clock.UnscaledTime >= _nextPush || PlayerCombat.Local.Live() is { } own && Carried(own) != _told)
        {
            PushKit();
        }
    }

    private static (PlayerEquipment.Pouch, WeaponInstance?, WeaponInstance?) Carried(PlayerCombat player) =>
        (player.Object.Get<PlayerEquipment>()?.InPouch ?? default, player.InLoadout(PlayerCombat.PrimarySlot), player.InLoadout(PlayerCombat.SecondarySlot));

    private void PushKit()
    {
        _nextPush = Clock.UnscaledTime + PushEvery;
        if (_savedKit is not null || PlayerCombat.Local.Live() is not { health: { IsDead: false } } player) return;
        _told = Carried(player);
        if (RunSave.CaptureKit(player) is not { } kit || RunSaveCodec.EncodeKit(kit) is not { } bytes) return;
        if (ProgressionTracker.I.Live() is { Finished: false } tracker) ToldDeeds.Keep(RunSave.RunId, tracker.FirstWave, kit);
        player.Object.Get<PlayerNet>()?.TellKit(bytes, _hasSavedKitOn, _fights);
        _fights = !BetweenWaves;
    }
}
