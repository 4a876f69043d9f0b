/*
 * Turns wave events into what a player sees, hears and feels. The host calls an Rpc method, which
 * packs its arguments into one tuple for a static RemoteCall; that runs the matching Show method
 * on everyone's machine, and the Show methods drive the local HUD, audio and events there. Ready
 * votes go the other way, from a player to the host, where VoteReady changes the intermission's
 * state. Most banners carry an outdated test, so that one which comes up late doesn't tell of
 * something already past.
 */
namespace Quellor;

// What the host says of a wave, and how each player sees and hears it.
public sealed partial class WaveDirector
{
    /// <summary>Seconds that the smoke at a gate outlasts the arrival.</summary>
    private const float SmokeStays = 6f;

    /// <summary>
    /// The message holds only the flag: VoteReady takes the voter from RemoteCall.Caller.
    /// CallRight.Anyone is needed because guests send it too.
    /// </summary>
    private static readonly RemoteCall<WaveDirector, bool> SetReady = new(SendTo.Host, (director, ready) => director.VoteReady(ready), right: CallRight.Anyone);

    private static readonly RemoteCall<WaveDirector, (WaveNumber wave, string title, WaveModifier modifier)> WaveStarted =
        new(SendTo.Everyone, (director, said) => director.ShowWaveStarted(said.wave, said.title, said.modifier));

    private static readonly RemoteCall<WaveDirector, (string directions, bool climax, string banner)> Push =
        new(SendTo.Everyone, (director, said) => director.ShowPush(said.directions, said.climax, said.banner));

    /// <summary>
    /// A missing gate travels as a plain Vector3 with hasGate false, and becomes null again on
    /// arrival.
    /// </summary>
    private static readonly RemoteCall<WaveDirector, (EnemyRole role, EnemyVariant variant, string landmark, Vector3 gate, bool hasGate, Seconds delay, bool arrived)> HeavyInbound =
        new(SendTo.Everyone, (director, said) => director.ShowHeavy(said.role, said.variant, said.landmark, said.hasGate ? said.gate : null, said.delay, said.arrived));

    private static readonly RemoteCall<WaveDirector, (WaveNumber wave, RunTotal bonus)> WaveCleared =
        new(SendTo.Everyone, (director, said) => director.ShowWaveCleared(said.wave, said.bonus));

    private void SetReadyRpc(bool ready) => SetReady.Send(this, ready);

    private void WaveStartedRpc(int wave, string title, WaveModifier modifier) => WaveStarted.Send(this, (wave, title, modifier));

    private void PushRpc(string directions, bool climax, string banner) => Push.Send(this, (directions, climax, banner));

    /// <summary>
    /// Only role and variant of the order are sent; its region index, tactic and elite flag stay
    /// behind.
    /// </summary>
    private void HeavyInboundRpc(SpawnOrder order, string landmark, Vector3 gate, bool hasGate, float delay, bool arrived) =>
        HeavyInbound.Send(this, (order.role, order.variant, landmark, gate, hasGate, delay, arrived));

    private void WaveClearedRpc(int wave, int bonus) => WaveCleared.Send(this, (wave, bonus));

    private void VoteReady(bool ready)
    {
        // A vote still under way when the phase changes is dropped here.
        if (!IsReadyPhase(Phase)) return;
        // Taking a vote back returns the seconds that readiness had cut off: 5 left and 20 cut off
        // become 25 and 0. Remove is true only for somebody who had voted, so a stray "not ready"
        // leaves the countdown alone.
        if (ready) _readyClients.Add(RemoteCall.Caller);
        else if (_readyClients.Remove(RemoteCall.Caller)) (_intermissionLeft, _cutOff) = (_intermissionLeft + _cutOff, 0f);
        RefreshReadyCount();
    }

    private void ShowWaveStarted(int wave, string title, WaveModifier modifier)
    {
        PlayerHud.Local.Live()?.ShowBanner($"WAVE {wave}", WaveThemes.BannerLine(wave, title, modifier), 3f);
        AudioPlayer.Play2D(Sfx.WaveStart, 0.8f, 1f);
        // ShowWaveCleared raises this again with None, which ends the modifier for whoever
        // listens.
        ModifierActivated.Raise(modifier);
    }

    private void ShowPush(string directions, bool climax, string banner)
    {
        // Raised for a push without any text too. StartPush leaves the banner empty when a heavy
        // or boss is announced, as ShowHeavy then brings its own.
        PushAnnounced.Raise(directions, climax);
        if (banner.Length > 0)
        {
            PlayerHud.Local.Live()?.ShowBanner(banner, directions, 3.5f);
            AudioPlayer.Cue2D("UI/alert__push", Sfx.Beep, 0.7f, 0.6f);
            AudioPlayer.Cue2D("UI/stinger__push", Sfx.WaveStart, 0.6f, 0.7f);
        }
        else if (climax)
        {
            PlayerHud.Local.Live()?.ShowToast(directions.Length > 0 ? "FINAL PUSH  " + directions : "FINAL PUSH", outdated: static () => !HudWave.Active);
            AudioPlayer.Cue2D("UI/alert__push", Sfx.Beep, 0.7f, 0.75f);
        }
    }

    private void ShowHeavy(EnemyRole role, EnemyVariant variant, string landmark, Vector3? gate, float delay, bool arrived)
    {
        var where = landmark.Length > 0 ? landmark.ToUpperInvariant() + " GATE" : "";
        // Comes before the boss branch, so bosses get it as well. The smoke needs a gate and
        // covers the whole wait: a delay of 5 gives 11 seconds.
        if (arrived) AudioPlayer.Cue2D("UI/alert__heavy", Sfx.Beep, 0.6f, 0.5f);
        else if (gate is { } at) SignalSmoke.Create(at, delay + SmokeStays, horn: true).StandsAlone = true;
        if (BossDefs.For(role) is { } boss)
        {
            ShowBoss(boss, where, delay, arrived);
            return;
        }

        var launcher = role == EnemyRole.Heavy && variant == EnemyVariant.Explosive;
        var name = (GameAssets.I?.Enemy(role)?.displayName ?? "").ToUpperInvariant();
        if (arrived)
        {
            if (launcher) name = "LAUNCHER HEAVY";
            // WhenFallen goes by role, so another of the same role still alive keeps the toast
            // valid.
            PlayerHud.Local.Live()?.ShowToast(where.Length > 0 ? $"{name} AT {where}" : $"{name} IS HERE", outdated: WhenFallen(role));
            return;
        }

        // Fixed once on receipt, while the text below is worked out from the clock when asked for,
        // so the seconds count down. With 0.3 left it still says 1, not 0.
        var comesAt = Clock.Time + delay;
        // The warning names a launcher in its second line, so the title is the same for both
        // variants.
        if (role == EnemyRole.Heavy) name = "HEAVY";
        PlayerHud.Local.Live()?.ShowBanner(where.Length > 0 ? $"{name} INBOUND - {where}" : $"{name} INBOUND",
            () => launcher ? "LAUNCHER HEAVY - EXPLOSIVES HIT IT TWICE AS HARD" : $"PREPARE: {Math.Max(1, Maths.RoundToInt(comesAt - Clock.Time))} s", 4f, Color.Clear, outdated: After(delay));
        // With a gate, the signal smoke already sounds a horn.
        if (gate is null) AudioPlayer.Cue2D("Device/klaxon__horn", Sfx.Deny, 0.8f, 0.6f);
    }

    /// <summary>Whoever comes from a shelf by then is told that he is here, not that he is on his way.</summary>
    private static Func<bool> After(float seconds)
    {
        // Worked out now, outside the lambda; inside it the deadline would move along with the
        // clock.
        var due = Clock.Time + seconds;
        return () => Clock.Time >= due;
    }

    /// <summary>Whoever steers a missile may have hit him by the time he can read.</summary>
    private static Func<bool> WhenFallen(EnemyRole role) => () => !EnemyAI.Alive.Exists(enemy => enemy.Archetype?.role == role);

    /// <summary>
    /// ShowHeavy has already played the arrival cue or set the smoke. Haptics, warning sound and
    /// radio belong to the warning alone.
    /// </summary>
    private void ShowBoss(BossDef boss, string where, float delay, bool arrived)
    {
        var name = boss.name.ToUpperInvariant();
        if (arrived)
        {
            PlayerHud.Local.Live()?.ShowBanner(where.Length > 0 ? $"{name} AT {where}" : $"{name} IS HERE", BossSchedule.JobAt(CurrentWave, boss), 4f, BossFeel.Ink(boss.role), outdated: WhenFallen(boss.role));
            return;
        }

        PlayerHud.Local.Live()?.ShowBanner($"{name} INBOUND", where, 4f, Color.Clear, outdated: After(delay));
        Haptics.BossArrival();
        AudioPlayer.Cue2D(boss.warnKey, Sfx.WaveStart, 0.6f, 0.6f);
        RadioVoice.Say(RadioLine.EnemyOnTheMove);
    }

    private void ShowWaveCleared(int wave, int bonus)
    {
        // As urgent as the report, which comes after it. Whoever shops until the next wave begins has that one to think of.
        PlayerHud.Local.Live()?.ShowBanner($"WAVE {wave} CLEARED", bonus >= 1 ? $"+${Numbers.Sum(bonus)}" : "", 3.5f, Color.Clear, CentrePrio.Reward, outdated: () => HasBegun(wave + 1));
        BossKillMoment.PlayWaveEnd();
        ModifierActivated.Raise(WaveModifier.None);
        // Not awaited: on a guest it may pause for a second while the lines below go on.
        ShowMapGun(wave);
        if (SpendingAdvice.IsDue(wave)) AdviseSpending();
        ForetellLaunchers(wave + 1);
    }

    /// <summary>There is still time to buy what helps.</summary>
    internal static void ForetellLaunchers(int next)
    {
        if (ClimbTuning.IsLauncherWave(TierOf(next)))
            SideNotice.Show("NEXT WAVE: LAUNCHER HEAVIES", "Rockets and C4 hit them twice as hard. A supply crate drops at the start.", HudIcons.ItemRocket, about: nameof(ForetellLaunchers), outdated: () => HasBegun(next));
    }

    /// <summary>A guest hears of the wave before his pay has come.</summary>
    private async void AdviseSpending()
    {
        await Wait.Seconds(this, 1f);
        // Looked up after the wait, since the player may be gone by then.
        if (PlayerCombat.Local.Live() is { } player) SpendingAdvice.Give(player);
    }

    /// <summary>Waits for the report of the wave behind it.</summary>
    private async void ShowMapGun(int wave)
    {
        // Read before the wait, so that the questions below concern the map on which the wave was
        // cleared.
        var scene = Scenes.Active.Name;
        wave = ProgressionTracker.Credited(wave);
        // A guest hears of the wave before its experience, which may bring him the rank that the gun waits for.
        if (!IsServer && MapRewardGuns.RankNeededNow(scene, wave) > 0) await Wait.Seconds(this, 1f);
        // Asked after the wait, so a rank gained meanwhile shows the gun as unlocked, not locked.
        // If neither case holds, nothing is shown.
        if (MapRewardGuns.EarnedNowTitle(scene, wave) is { } earned)
        {
            PlayerHud.Local.Live()?.ShowBanner($"{earned} UNLOCKED", "SECONDARY  ·  WEAPON ARMORY", 4f);
            AudioPlayer.Cue2D("UI/sting__levelup", Sfx.WaveEnd, 0.95f, 1.2f);
        }
        else if (MapRewardGuns.RankNeededNow(scene, wave) is > 0 and var rank) PlayerHud.Local.Live()?.ShowBanner("MAP GUN LOCKED", MapRewardRules.RankFirstText(rank), 4f);
    }
}
