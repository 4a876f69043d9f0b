/*
 * Shows a run's results while the player holds the key, and decides when they are read anew. Each
 * late update checks whether the board is wanted, builds the panel on first need, moves _shown
 * towards 1 or 0 and lets Slide apply it. Four times a second Refresh fills _lines with the player
 * and, if there is one, a human partner or else the companions, then hands them to the rows. Times
 * are unscaled, so a slowed game clock doesn't hold it up.
 */
using System.Globalization;

namespace Quellor;

/// <summary>What everybody did in this run, for as long as the player holds the key.</summary>
[Order(late: PlayerHud.LateOrder + 23)]
public sealed partial class Scoreboard : Component
{
    private const float RefreshEvery = 0.25f;

    private static readonly Color CompanionAccent = new(0.1f, 0.85f, 0.8f);

    /// <summary>
    /// As many as there are rows. Entries past the current count may be left over from an earlier
    /// refresh, so they must not be read.
    /// </summary>
    private readonly Line[] _lines = new Line[2];
    private readonly List<string> _names = new(4);
    private PlayerHud? _hud;
    private PlayerCombat? _self;
    private float _shown, _nextRefresh;

    /// <param name="Name">In capitals.</param>
    /// <param name="Tag">Beside the name: a rank, or that he is no player.</param>
    /// <param name="Rank">0 for companions.</param>
    /// <param name="Money">-1 for whoever has none of his own.</param>
    /// <param name="IsSquad">Several companions, who share the room of one player.</param>
    private readonly record struct Line(
        string Name, string Tag, int Rank, int Kills, int Headshots, int Revives, int Downs, int Money, Color Accent, SquadStatus.State State, bool IsSelf = false, bool IsSquad = false);

    /// <summary>It tells of the squad, so that nothing else has to.</summary>
    public bool IsUp => _shown > 0f;

    /// <summary>
    /// Without a live input it is not wanted, whereas a missing game session doesn't forbid it.
    /// </summary>
    private bool IsWanted => _self.Live()?.input.Live() is { Frame.scoreHeld: true } && !SettingsMenu.IsOpen && !ConfirmDialog.IsOpen && !PlayerHud.Silenced
        && GameSession.I.Live() is not ({ IsPaused: true } or { IsGameOver: true });

    protected override void OnStarted() => (_hud, _self) = (Object.Get<PlayerHud>(), Object.Get<PlayerCombat>());

    protected override void OnLateUpdate()
    {
        var wanted = IsWanted;
        // After the key is let go this keeps running until _shown is 0, so that the board can fade
        // and be switched off.
        if ((!wanted && _shown <= 0f) || _hud.Live()?.Root.Live() is not { } root) return;
        if (!_panel.Exists()) Build(root);
        // At 9 a second, a full fade takes about 0.11 seconds.
        _shown = Maths.MoveTowards(_shown, wanted ? 1f : 0f, 9f * Clock.UnscaledDelta);
        Slide();
        // The next opening then refreshes at once instead of showing old figures. During the fade
        // the last ones stay.
        if (!wanted) _nextRefresh = 0f;
        else if (Clock.UnscaledTime >= _nextRefresh)
        {
            _nextRefresh = Clock.UnscaledTime + RefreshEvery;
            Refresh();
        }
    }

    protected override void OnDestroyed()
    {
        // The panel hangs under the display's root and not under this component, so it is removed
        // by hand.
        if (_panel.Exists()) _panel.Object.Destroy();
    }

    private void Refresh()
    {
        var partner = SquadStatus.HumanPartner(_self);
        _lines[0] = Of(_self!, isSelf: true);
        var count = 1;
        // A human partner takes the second row, and companions are then neither listed nor counted
        // in the squad's sums.
        if (partner is not null) _lines[count++] = Of(partner, isSelf: false);
        else if (Companions() is { } squad) _lines[count++] = squad;
        int kills = 0, headshots = 0;
        foreach (var line in _lines.AsSpan(0, count)) (kills, headshots) = (kills + line.Kills, headshots + line.Headshots);

        var scene = Scenes.Active.Name;
        var map = MapCatalog.ForScene(scene);
        _meta.Text = $"{(map?.displayName ?? scene).ToUpperInvariant()}   ·   WAVE {Math.Max(1, WaveDirector.I.Live()?.CurrentWave ?? 1)}";
        var run = ProgressionTracker.I.Live();
        (_clockLabel.Text, _clock.Text) = (run is { JoinedLater: true } ? "YOUR TIME" : "RUN TIME", Time(run?.Elapsed ?? 0f));
        // 7 headshots in 20 kills give 35%. With no kills the rate is left out, which also avoids
        // dividing by zero.
        _footLeft.Text = $"SQUAD KILLS  {Numbers.Sum(kills)}{(kills > 0 ? $"     HEADSHOT RATE  {Maths.RoundToInt(100f * headshots / kills)}%" : "")}";
        _footRight.Text = (partner is null ? "SOLO" : "CO-OP") + (NightmareUnlocks.BestInMatch(map) is > 0 and var best ? $"     BEST WAVE  {best}" : "");
        for (var i = 0; i < _rows.Length; i++) _rows[i].Show(i < count ? _lines[i] : null);
    }

    private static Line Of(PlayerCombat player, bool isSelf)
    {
        var net = player.Object.Get<PlayerNet>();
        var stats = net?.ServerStats ?? default;
        var rank = isSelf ? Profile.Level : net?.OwnerStats.rank ?? 0;
        var name = isSelf ? GameSettings.Callsign : GameSettings.SanitizeCallsign(player.Object.Get<Combatant>()?.callsign).ToUpperInvariant();
        // An unknown rank of 0 gives no tag, but is passed on as 1, since 0 would draw the
        // companions' icon.
        return new Line(GameSettings.ReadCallsign(name), rank > 0 ? Profile.RankShort(rank) : "", Math.Max(1, rank), stats.kills, stats.headshots, stats.revives, stats.downs,
            player.wallet.Live()?.Money ?? 0, isSelf ? UiTheme.Accent : GameSettings.CoopPartnerColor, SquadStatus.Of(player.health), isSelf);
    }

    /// <summary>All of them in one line.</summary>
    private Line? Companions()
    {
        _names.Clear();
        foreach (var one in CompanionAI.All)
            if (!one.IsTeam && one.IsLedBy(_self)) _names.Add(one.Def.displayName.ToUpperInvariant());
        // Null keeps the second row hidden.
        if (_names.Count == 0) return null;
        var alone = _names.Count == 1;
        return new Line(string.Join("  ·  ", _names), alone ? "AI PARTNER" : "", 0,
            SquadTally.CompanionKills, SquadTally.CompanionHeadshots, SquadTally.CompanionRevives, SquadTally.CompanionDowns, -1, CompanionAccent, SquadStatus.Partner(_self, out _), IsSquad: !alone);
    }

    /// <summary>Seconds that are over: 0:59 until the minute is full.</summary>
    internal static string Time(float seconds)
    {
        // The cast cuts fractions off, so 59.9 gives 0:59. Negative, infinite and NaN values count
        // as 0.
        var whole = float.IsFinite(seconds) ? Math.Max(0, (int)seconds) : 0;
        // Hours appear only from 3600 on: 754 gives 12:34, and 3725 gives 1:02:05.
        return string.Create(CultureInfo.InvariantCulture, $"{(whole < 3600 ? $"{whole / 60}" : $"{whole / 3600}:{whole / 60 % 60:00}")}:{whole % 60:00}");
    }
}
