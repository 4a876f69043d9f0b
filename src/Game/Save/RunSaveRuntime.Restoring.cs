using System.Globalization;

namespace Quellor;

// A saved run goes on. Until the host has all of his back, the file stays as it was; from then on it can't be gone on with twice.
public sealed partial class RunSaveRuntime
{
    /// <summary>Seconds.</summary>
    private const float RestoreTimeout = 20f, FailedLeaveDelay = 3f;

    /// <summary>Whose companions aren't here yet. Those of a player who comes back dead wait for the next wave.</summary>
    private readonly List<(PlayerCombat leader, RunSavePlayer saved)> _squads = [];
    private readonly bool[] _given = new bool[RunSaveFormat.MaxPlayers];

    private RunSaveFile? _resumed;
    private RunSaveKit? _localKit;
    private string _localNote = "";
    private float _restoreDeadline;
    private bool _restoring;

    /// <summary>It didn't work. The file is left alone.</summary>
    private bool _failed;

    private bool _breakSet;

    private void BeginRestoring(RunSaveFile resumed)
    {
        (_resumed, _restoring, _seq, _restoreDeadline) = (resumed, true, resumed.seq, Clock.UnscaledTime + RestoreTimeout);
        _pass = RunSaveRules.AfterResume(resumed.Section(RunSaveRules.ResumeSectionKey));
        for (var slot = 0; slot < resumed.players.Count; slot++) resumed.players[slot].damage = RunSaveRules.DecodeDamage(resumed.Section(RunSaveRules.DamageSectionKey), slot);
        _partner = resumed.Player(1);
        if (_partner is not null) _partner.companionGun = resumed.Section(RunSaveRules.CompanionGunSectionKey) ?? "";
        (_partnerKit, _partnerCounts) = (_partner?.kit, SavedJoin(resumed));
        (_partnerRewarded, _partnerPlayer) = (SavedReward(resumed), resumed.Section(RunSaveRules.PartnerSectionKey));
    }

    private void OnJoined(Combatant fighter)
    {
        if (_isGuest || _ended || fighter.Object.Get<PlayerCombat>() is not { } player) return;
        if (OwnerOf(player) is not 0 and var client) Welcome(player, client);
        // A new run has begun: only now is the old one given up.
        else if (_resumed is null) RunSave.GiveUp(_map);
        else if (_resumed.Player(0) is { } saved && !_given[0]) GiveSlot(player, 0, saved);
    }

    /// <summary>Host: this player is the one who was saved here.</summary>
    private void GiveSlot(PlayerCombat player, int slot, RunSavePlayer saved)
    {
        _given[slot] = true;
        var note = PutBack(player, saved);
        if (slot == 0)
        {
            (_localKit, _localNote) = (saved.kit, note);
            return;
        }

        _partnerSince = SavedJoin(_resumed!);
        // The host may have gone on alone, and news may have to wait until a wave is over.
        var cleared = Math.Max(_resumed!.wavesCleared, WaveDirector.I.Live() is { Phase: WavePhase.Active } director && !IsLastWave ? director.CurrentWave : WavesCleared);
        // Who comes into the last wave has none before him.
        var isIn = IsLastWave && WaveDirector.I.Live() is { Phase: WavePhase.Active };
        SendSavedKit(player, saved, "RUN RESUMED", isIn ? RejoinRules.BackLine(down: false, dead: false) : ResumedLine(RunSaveRules.ResumeWave(cleared), hasKit: true, note));
        // Somebody else may have had his place since the run went on.
        if (SavedReward(_resumed) is not { } rewarded || player.Object.Get<PlayerEquipment>() is not { } gear) return;
        gear.RewardedWave = rewarded;
        gear.ServerAskAgain();
    }

    private static int SavedJoin(RunSaveFile file) => Math.Max(CheckpointRun.StartWave, RunSaveRules.DecodeJoin(file.Section(RunSaveRules.JoinSectionKey)));

    private static int? SavedReward(RunSaveFile file) => int.TryParse(file.Section(RunSaveRules.RewardSectionKey), out var wave) ? wave : null;

    /// <summary>Host: all that the host keeps of a player is as it was. What he carries, his own game has to put on him.</summary>
    /// <param name="falls">He goes down again, and may lose what is in his pouch: mines that stood about don't go there.</param>
    /// <returns>What became of the things that stood about.</returns>
    private string PutBack(PlayerCombat player, RunSavePlayer saved, bool falls = false)
    {
        var kit = saved.kit;
        var prices = RunSave.GamePrices(player, kit?.perks.Contains((int)Perk.Bandolier) == true);
        if (falls) prices = prices with { claymoreCap = 0, c4Cap = 0 };
        var refund = RunSaveRules.Settle(saved, kit, prices, out var note);
        if (kit is not null) refund += RunSave.RefundUnknownGuns(kit);
        saved.money = (int)Math.Min((long)saved.money + refund, RunSaveFormat.MaxMoney);
        if (player.wallet.Live() is { } wallet)
        {
            // The squad may have been paid before he was known again.
            var since = wallet.LifetimeEarned;
            wallet.SetMoney(saved.money + since);
            wallet.RestoreLifetimeEarned(saved.lifetimeEarned + since);
        }

        PrestigeHooks.ServerResumed(player, saved.health, saved.armor);
        if (saved.selfRevive) player.Object.Get<PlayerEquipment>()?.ServerGrantSelfRevive();
        player.Object.Get<PlayerNet>()?.ServerRestoreStats(saved.kills, saved.headshots, saved.downs, saved.revives);
        DamageShare.Restore(player.Object.Get<PlayerNet>(), saved.damage);
        if (saved.hasCompanion) _squads.Add((player, saved));
        return note;
    }

    private void TickRestoring()
    {
        if (_restoring) TickLocalKit();
        if (_breakSet || WaveDirector.I.Live() is not { Phase: WavePhase.Intermission } director) return;
        _breakSet = true;
        director.RunSavePace = _resumed!.paceBias;
        director.RunSaveExtendBreak();
        // A partner who was in before the break began can only be asked now.
        if (_given[1] && SavedReward(_resumed) is not null)
            foreach (var player in _session.players)
                if (player.Exists() && OwnerOf(player) != 0) player.Object.Get<PlayerEquipment>()?.ServerAskAgain();
        RunSave.DeliverSections();
    }

    private void TickSquads()
    {
        for (var i = _squads.Count - 1; i >= 0; i--)
            if (_squads[i] is var (leader, saved) && (!leader.Exists() || RestoreSquad(leader, saved))) _squads.RemoveAt(i);
    }

    private void TickLocalKit()
    {
        if (_given[0] && PlayerCombat.Local.Live() is { slots.Count: > 0 } player)
        {
            if (_localKit is not null)
            {
                RunSave.ApplyKit(player, _localKit);
                ProgressionTracker.I.Live()?.RestoreRun(_localKit, CheckpointRun.StartWave);
            }

            FinishRestoring();
        }
        else if (Clock.UnscaledTime > _restoreDeadline)
        {
            Log.Warn("[RunSave] The saved run could not be restored in time; the save is left untouched");
            (_restoring, _failed, _localKit, _leaveAt) = (false, true, null, Clock.UnscaledTime + FailedLeaveDelay);
            Tell("RESUME FAILED", "Back to the menu: resume again. Your saved run is untouched.");
        }
    }

    /// <summary>What was given back stands in the file at once, so nobody is given it again.</summary>
    private void FinishRestoring()
    {
        _restoring = false;
        var file = _resumed!;
        file.seq = ++_seq;
        SetPass(file, inWave: false);
        // A disk that refuses it still has the run as it was.
        _hasFile = RunSave.Write(file);
        (_held, _heldAt) = (file, Clock.UnscaledTime);
        Func<bool>? outdated = null;
        if (RunSaveRules.WavesToPass(_pass) is > 0 and var waves)
        {
            // Whoever is ready at once reads only the first notice before the wave.
            Tell("SAFE RESUME USED", waves == 1 ? RunSaveRules.OneWaveToPass : RunSaveRules.WavesToPassText(waves));
            outdated = static () => HudWave.Active;
        }

        var next = RunSaveRules.ResumeWave(file.wavesCleared);
        Tell("RUN RESUMED", ResumedLine(next, _localKit is not null, _localNote), outdated);
        // Whoever left with the end of the wave before has never read it.
        WaveDirector.ForetellLaunchers(next);
        _localKit = null;
    }

    internal static string ResumedLine(int wave, bool hasKit, string note) => string.Create(CultureInfo.InvariantCulture,
        $"Wave {wave} is next.{(!hasKit ? " Your saved kit could not be restored." : note.Length > 0 ? $" {char.ToUpperInvariant(note[0])}{note[1..]}." : "")}");

    /// <summary>Each companion gets what one of his kind had. Who is new is no worse off than the best. False while nobody is there.</summary>
    private bool RestoreSquad(PlayerCombat leader, RunSavePlayer saved)
    {
        var squad = CompanionAI.SquadOf(leader);
        if (squad.Count == 0) return false;
        // His leader may carry none as dear any more, but a riot shield and a pistol.
        squad.Find(one => (int)one.kind == saved.companionKind)?.RunSaveArm(RunSave.FindWeapon(saved.companionGun));
        var best = Math.Max(saved.companionTier, saved.squad.Count == 0 ? 0 : saved.squad.Max(static one => one.tier));
        Restore(saved.companionKind, saved.companionTier, saved.companionArmor, orFirst: true);
        foreach (var one in saved.squad) Restore(one.kind, one.tier, one.armor, orFirst: false);
        foreach (var one in squad) one.RunSaveRestore(best, null);
        return true;

        void Restore(int kind, int tier, float armor, bool orFirst)
        {
            if ((squad.Find(one => (int)one.kind == kind) ?? (orFirst ? squad.Find(IsNew) : null)) is not { } companion)
            {
                // With a partner most of them are at home.
                if (leader == HostPlayer) _session.ArmorAtHome[(CompanionKind)kind] = armor;
                return;
            }

            squad.Remove(companion);
            // Everybody wears his own, also where it was shot off in a wave that is over, and who has been chosen in another's place since.
            companion.RunSaveRestore(tier, Math.Max(armor, companion.Health.Armor));
        }

        bool IsNew(CompanionAI one) => !saved.squad.Exists(other => other.kind == (int)one.kind);
    }
}
