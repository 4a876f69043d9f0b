namespace Quellor;

/// <summary>
/// The squad in one row below the wave: the partner first, then the own companions, then his. Each chip has a face, a name whose letters
/// tell of health and armour, and the seconds that somebody on the ground has left.
/// </summary>
[Order(late: PlayerHud.LateOrder + 15)]
public sealed partial class SquadStrip : Component
{
    private const float Left = 10f;

    /// <summary>Seconds for which whoever speaks may take breath before he has said it all.</summary>
    private const float Breath = 3f;

    /// <summary>How far the darkness reaches beyond the row before it is gone.</summary>
    private static readonly Vector2 Fade = new(80f, 28f);

    private static readonly Vector2 TopLeft = Vector2.UnitY;

    private readonly List<Mate> _mates = new(6);
    private readonly List<Chip> _chips = new(6);
    private UiRect? _row;
    private UiImage _backing = null!;
    private AwayTracker _partnerAway;

    /// <summary>Of the news that he is away, while it waits for its turn; 0 for none.</summary>
    private int _awayTicket;
    private float _font, _speaksUntil;

    /// <summary>What is known of one mate in this frame.</summary>
    /// <param name="Seconds">Until he bleeds out, or -1.</param>
    /// <param name="Companion">Null for the partner.</param>
    private readonly record struct Mate(string Name, ChipKind Kind, ChipState State, int Seconds, CompanionDef? Companion, float Health, float Armor, bool Talks = false);

    /// <summary>Where the next piece below may begin, in canvas units from the top.</summary>
    public static float BottomY => PlayerHud.Local.Live()?.Object.Get<SquadStrip>() is { } strip && strip._row.Live() is { Object.ActiveSelf: true } row
        ? row.Position.Y - SquadStripRules.Height(strip._font)
        : WaveHud.StackBottomY - HudEdges.Top;

    /// <summary>A finger there, in pixels, means the squad. A row of letters is lower than a fingertip.</summary>
    public static bool Covers(Vector2 at)
    {
        if (PlayerHud.Local.Live()?.Object.Get<SquadStrip>()?._row.Live() is not { Object.Active: true } row) return false;
        const float finger = 60f;
        return row.Contains(at, Math.Max(0f, 0.5f * (finger - row.Size.Y)));
    }

    protected override void OnLateUpdate()
    {
        if (PlayerHud.Local.Live()?.Column.Live() is not { } root) return;
        if (!_row.Exists() || _row.Parent != root)
        {
            _row = UiKit.Rect("SquadStrip", root, TopLeft, TopLeft, Vector2.Zero, new Vector2(300f, 26f));
            _backing = UiKit.Image("Backing", _row, TopLeft, TopLeft, Vector2.Zero, Vector2.Zero, Color.Black.WithAlpha(0.5f), HudArt.Shade);
            _chips.Clear();
        }

        Gather();
        // Whoever needs help or says something is always shown.
        var calls = false;
        foreach (var mate in _mates)
        {
            if (mate.Talks) _speaksUntil = Clock.UnscaledTime + Breath;
            calls |= mate.State is ChipState.Down or ChipState.Reviving;
        }

        calls |= Clock.UnscaledTime < _speaksUntil;
        var visible = GameSession.I.Live() is not { IsGameOver: true } && SquadStripRules.Visible(HudPrefs.Mode, _mates.Count, calls)
            && Object.Get<Scoreboard>() is not { IsUp: true };
        if (_row.Object.ActiveSelf != visible) _row.Object.SetActive(visible);
        if (!visible) return;
        var font = SquadStripRules.Font(HudScale.K, Screen.Height, HudScale.PhoneClass);
        if (font != _font)
            foreach (var chip in _chips) chip.Style(font);
        _font = font;
        while (_chips.Count < _mates.Count) _chips.Add(new Chip(_row, _chips.Count, font));
        Place(root);
    }

    private void Place(UiRect root)
    {
        Span<float> widths = stackalloc float[_mates.Count];
        for (var i = 0; i < _mates.Count; i++) widths[i] = _chips[i].Show(_mates[i]);
        var height = SquadStripRules.Height(_font);
        var top = WaveHud.StackBottomY - HudEdges.Top - SquadStripRules.TopGap;
        var inset = Math.Max(HudEdges.ColumnLeft + WaveHud.PanelX, HudEdges.LeftInsetFor(root.Size.Y + top - height, root.Size.Y + top));
        var named = SquadStripRules.NamesFit(widths, height, root.Size.X, Math.Min(ButtonsFrom(root, top, height), Math.Min(PromotionHud.UnlocksFrom, WaveRewardOffer.CardFrom)) - inset);
        var x = 0f;
        for (var i = 0; i < _chips.Count; i++) x += _chips[i].Place(i < _mates.Count, x, named, height);
        _row!.SizeDelta = new Vector2(x, height);
        _backing.Rect.Position = new Vector2(-Fade.X, Fade.Y);
        _backing.Rect.SizeDelta = new Vector2(x, height) + 2f * Fade;
        var at = new Vector2(inset - Left, top);
        if (_row.Position != at) _row.Position = at;
    }

    /// <summary>Where the first button beside the row begins, or the screen ends.</summary>
    private static float ButtonsFrom(UiRect column, float top, float height)
    {
        var scale = column.Scale.X;
        var from = (column.Parent!.Size.X - column.Position.X) / scale;
        var high = column.Parent.Size.Y + column.Position.Y + top * scale;
        foreach (var button in HudPlacement.KeepOut)
            if (button.y0 < high && button.y1 > high - height * scale) from = Math.Min(from, (button.x0 - column.Position.X) / scale);
        return from;
    }

    private void Gather()
    {
        _mates.Clear();
        if (PlayerCombat.Local.Live() is not { } own || !GameSession.I.Exists()) return;
        var partner = SquadStatus.HumanPartner(own);
        if (partner.Exists()) _mates.Add(Partner(partner));
        AddCompanions(ledBy: own, ChipKind.Companion);
        if (partner.Exists()) AddCompanions(ledBy: partner, ChipKind.PartnerCompanion);
    }

    private Mate Partner(PlayerCombat partner)
    {
        var (net, health) = (partner.Object.Get<PlayerNet>(), partner.health!);
        var silent = net is { IsSilent: true };
        var away = silent || net is { IsAway: true };
        var name = GameSettings.ReadCallsign(partner.Object.Get<Combatant>()?.callsign);
        TellAway(net, away, silent, name);
        var state = StateOf(health, partner.Object.Get<Downable>(), out var seconds);
        return new Mate(name, ChipKind.Human, state != ChipState.Fine ? state : silent ? ChipState.Silent : _partnerAway.Shown(Clock.UnscaledTime) ? ChipState.Paused : state, seconds, null, health.Fraction, ArmorOf(health), !silent && VoiceChat.I.PartnerTalking);
    }

    private void TellAway(PlayerNet? partner, bool away, bool silent, string name)
    {
        var now = Clock.UnscaledTime;
        away &= GameSession.I is { IsGameOver: false };
        _partnerAway.Tick(away, now);
        if (!away) _awayTicket = 0;
        else if (_awayTicket == 0)
        {
            if (!_partnerAway.AnnounceDue(now, silent)) return;
            _awayTicket = SayAway(partner, name);
            if (_awayTicket == 0) _partnerAway.Announced(shown: false, now);
        }
        else if (HudCentre.Showing(_awayTicket) || !HudCentre.Live(_awayTicket))
        {
            // Only what came onto the screen has been told.
            _partnerAway.Announced(HudCentre.Showing(_awayTicket), now);
            _awayTicket = 0;
        }
    }

    /// <summary>He may be back, or gone, when it can be read.</summary>
    private static int SayAway(PlayerNet? partner, string name) =>
        PlayerHud.Local!.ShowNotice(Loc.AsTyped(name.ToUpperInvariant()) + " IS AWAY", () => partner.Live() is not ({ IsSilent: true } or { IsAway: true }));

    /// <summary>In the order of their places in the squad.</summary>
    private void AddCompanions(PlayerCombat ledBy, ChipKind kind)
    {
        var leader = CompanionAI.ClientIdOf(ledBy);
        foreach (var one in CompanionAI.All)
            if (one.IsSpawned && !one.IsTeam && one.LeaderClientId == leader)
                _mates.Add(new Mate(one.Combatant.callsign, kind, StateOf(one.Health, one.Downable, out var seconds), seconds, one.Def, one.Health.Fraction, ArmorOf(one.Health)));
    }

    private static float ArmorOf(Health health) => health.Armor / EquipmentStation.ArmorCap;

    private static ChipState StateOf(Health health, Downable? down, out int seconds)
    {
        var revived = down.Live() is { IsBeingRevived: true };
        seconds = health.IsDowned && !revived && down.Exists() ? (int)MathF.Ceiling(Math.Max(0f, down.BleedoutRemaining)) : -1;
        return SquadStripRules.StateOf(health.IsDead, health.IsDowned, revived);
    }
}
