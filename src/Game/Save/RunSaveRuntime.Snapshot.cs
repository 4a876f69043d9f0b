/*
 * Builds the record that a save is written from, out of what the host's live objects hold at this
 * moment. Snapshot takes the host's share from HostsShare, has AddPartner put the second player
 * behind it, then adds the sections and lets the codec check the whole. Capture reads one player
 * and serves host and partner alike; the kit is left to its callers. The host and the wave
 * director must exist before Snapshot is called.
 */
namespace Quellor;

// The run as it stands now, as the host sees it.
public sealed partial class RunSaveRuntime
{
    /// <summary>Saves a run for nobody, behind the picture of the map that loads: the end of the first wave is as quick as any.</summary>
    public static void MakeReady() => WarmUp.Add(static () =>
    {
        if (I.Live() is not { _isGuest: false, _map: not null } runtime || runtime.HostPlayer.Live() is not { } host) return;
        var file = runtime.HostsShare(host);
        // The director's own count is overwritten, so that the rehearsal has a run with one wave
        // behind it.
        file.wavesCleared = 1;
        RunSave.CaptureSections(file);
        RunSave.Rehearse(file);
        // A local ledger: what is claimed here for run 1 is dropped with it.
        var ledger = "";
        for (var wave = 1; wave <= 2; wave++) RunSaveRules.ClaimWave(ref ledger, runId: 1, wave);
    });

    /// <summary>
    /// Null when the codec refuses the file. The number it took from _seq is used up all the same,
    /// so numbers may skip but don't repeat.
    /// </summary>
    private RunSaveFile? Snapshot()
    {
        var host = HostPlayer!;
        var file = HostsShare(host);
        file.seq = ++_seq;
        // Before the damage is encoded, which goes by the list of players and would otherwise lack
        // the partner.
        AddPartner(file, host);
        file.SetSection(RunSaveRules.DamageSectionKey, RunSaveRules.EncodeDamage(file.players));
        file.SetSection(RunSaveRules.BadgeSectionKey, Numbers.Of(WaveDirector.I!.BadgeLevel));
        SetPass(file, inWave: WaveDirector.I!.Phase == WavePhase.Active);
        RunSave.CaptureSections(file);
        if (RunSaveCodec.Validate(file)) return file;
        Log.Error("[RunSave] The run holds something that no file can");
        return null;
    }

    private RunSaveFile HostsShare(PlayerCombat host)
    {
        var director = WaveDirector.I!;
        var file = new RunSaveFile
        {
            gameVersion = RunSave.GameVersion, runId = RunSave.RunId, mapId = _map!.id, wavesCleared = director.WavesCleared, mode = (byte)(Net.HasRemotePeers ? 1 : 0),
            savedAtUtcTicks = Clock.UtcNow.Ticks, elapsed = Math.Max(0f, ProgressionTracker.I.Live()?.Elapsed ?? 0f), resumesLeft = _anyCleared || _resumed is not null ? 1 : 0,
            paceBias = director.RunSavePace,
        };
        SquadTally.Capture(file);
        // The host has to be first: resuming looks for him in place 0 and for the partner in place
        // 1.
        file.players.Add(Capture(host));
        (file.players[0].kit, file.players[0].hasKit) = RunSave.CaptureKit(host) is { } kit ? (kit, true) : (null, false);
        RunSave.KeepBuild(file.players[0], PrestigeWeb.NetBuild, PrestigeWeb.OwnerToken);
        return file;
    }

    /// <summary>
    /// A changed copy goes into the file; _pass itself stays as it is.
    /// </summary>
    private void SetPass(RunSaveFile file, bool inWave) => file.SetSection(RunSaveRules.ResumeSectionKey, RunSaveRules.EncodeResumeState(_pass with { inWave = inWave }));

    private RunSavePlayer Capture(PlayerCombat player)
    {
        var body = player.Object;
        var saved = new RunSavePlayer { present = true, callsign = RunSaveCodec.CleanText(body.Get<Combatant>()?.callsign) };
        if (player.wallet.Live() is { } wallet) (saved.money, saved.lifetimeEarned) = (Math.Min(wallet.Money, RunSaveFormat.MaxMoney), Math.Min(wallet.LifetimeEarned, RunSaveFormat.MaxCount));
        // Whoever isn't alive is saved with half of his full health and no armour: 50 of 100.
        // Nobody is saved below 1.
        if (player.health.Live() is { } health)
            (saved.health, saved.armor) = health.IsAlive ? (Math.Max(1f, health.Current), health.Armor) : (Math.Max(1f, health.max * 0.5f), 0f);
        if (body.Get<PlayerNet>()?.ServerStats is { } stats) (saved.kills, saved.headshots, saved.downs, saved.revives) = (stats.kills, stats.headshots, stats.downs, stats.revives);
        saved.damage = DamageShare.Of(body.Get<PlayerNet>());
        body.Get<PlayerEquipment>()?.RunSaveCaptureHost(saved);

        // They come in the order of their places.
        foreach (var companion in CompanionAI.All)
        {
            if (companion.Leader != player || companion.IsTeam || companion.IsLeftBehind) continue;
            var (kind, tier, armor) = ((int)companion.kind, companion.UpgradeTier, companion.Health.IsAlive ? companion.Health.Armor : 0f);
            // Only the first one's gun is kept. The others go into the squad list until it is
            // full, and any beyond that are left out.
            if (!saved.hasCompanion) (saved.hasCompanion, saved.companionKind, saved.companionTier, saved.companionArmor, saved.companionGun) = (true, kind, tier, armor, companion.Primary?.data.Name ?? "");
            else if (saved.squad.Count < RunSaveFormat.MaxSquadExtra) saved.squad.Add(new RunSaveCompanion { kind = kind, tier = tier, armor = armor });
        }

        // A partner may be here now and not when the run goes on. There may be no room for those whom the player has replaced since.
        if (saved.hasCompanion && player == HostPlayer)
            foreach (var (kind, armor) in _session.ArmorAtHome.OrderBy(static one => !Array.Exists(CompanionRoster.Slots(), place => place.filled && place.kind == one.Key)))
                if (saved.squad.Count < RunSaveFormat.MaxSquadExtra) saved.squad.Add(new RunSaveCompanion { kind = (int)kind, tier = saved.companionTier, armor = armor });
        // His companions may still be waiting in _squads to be restored. Without this, a save made
        // meanwhile would lose them. The squad list is shared with the waiting entry, not copied.
        if (!saved.hasCompanion && _squads.Find(waits => waits.leader == player).saved is { } kept)
            (saved.hasCompanion, saved.companionKind, saved.companionTier, saved.companionArmor, saved.companionGun, saved.squad) = (true, kept.companionKind, kept.companionTier, kept.companionArmor, kept.companionGun, kept.squad);
        return saved;
    }
}
