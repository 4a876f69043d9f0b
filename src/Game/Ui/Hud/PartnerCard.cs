namespace Quellor;

/// <summary>Who says everything also says at the upper right how the other player is, and how far away.</summary>
[Order(late: PlayerHud.LateOrder + 6)]
public sealed class PartnerCard : Component
{
    /// <summary>Seconds in which the card calms down after news.</summary>
    private const float Settles = 0.4f;

    /// <summary>Its corner, and how far the news above may reach before they push it down.</summary>
    private const float Right = 40f, Top = 140f, RoomAbove = 50f;

    /// <summary>A display less wide has no room for it beside a banner, only below.</summary>
    internal const float Narrow = 1600f;

    private const float BelowBanner = 340f;

    private const float Gap = 8f;

    private static float _at = float.MaxValue;

    private PlayerHud? _hud;
    private PartnerCardView? _view;
    private (PlayerCombat Partner, string Name, int Rank) _shown;
    private (ChipState State, int Metres) _said;
    private float _pulse, _lower;

    /// <summary>Where something of this height at the right edge stands clear of it; both from the upper edge.</summary>
    public static float Below(float top, float height) => top < _at + PartnerCardView.Height && top + height > _at ? _at + PartnerCardView.Height + Gap : top;

    protected override void OnStarted() => _hud = Object.Get<PlayerHud>();

    protected override void OnLateUpdate()
    {
        if (_hud.Live()?.Root.Live() is not { } root) return;
        var partner = HudPrefs.Mode == HudMode.Full && !SignalJamField.IsUp && GameSession.I.Live() is not { IsGameOver: true } ? SquadStatus.HumanPartner(PlayerCombat.Local) : null;
        _view?.Show(partner.Exists());
        _at = float.MaxValue;
        if (!partner.Exists()) return;
        if (_view?.Exists != true || _view.Accent != GameSettings.CoopPartnerColor)
        {
            _view?.Destroy();
            (_view, _shown, _said) = (new PartnerCardView(root, GameSettings.CoopPartnerColor), default, default);
        }

        _lower = Maths.MoveTowards(_lower, Math.Max(0f, KillFeed.Reach - RoomAbove), 400f * Clock.UnscaledDelta);
        var top = root.Size.X < Narrow ? Math.Max(BelowBanner, Top + _lower) : Top + _lower;
        _at = top + HudEdges.Top;
        _view.Place(new Vector2(-Right - HudEdges.Right, -_at));
        Fill(_view, partner);
    }

    protected override void OnDestroyed() => _view?.Destroy();

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _at = float.MaxValue;

    private void Fill(PartnerCardView view, PlayerCombat partner)
    {
        var (health, down) = (partner.health.Live(), partner.Object.Get<Downable>());
        var name = GameSettings.ReadCallsign(partner.Object.Get<Combatant>()?.callsign);
        var rank = partner.Object.Get<PlayerNet>()?.OwnerStats.rank ?? 0;
        if (_shown != (partner, name, rank))
        {
            if (_shown.Partner != partner) (_pulse, _said) = (1f, (ChipState.Fine, -1));
            _shown = (partner, name, rank);
            view.Introduce(name.ToUpperInvariant(), rank > 0 ? Profile.RankShort(rank) : "");
        }

        var state = SquadStripRules.StateOf(health is { IsDead: true }, health is { IsDowned: true }, down is { IsBeingRevived: true });
        var metres = Maths.RoundToInt(Vector3.Distance(Transform.Position, partner.Transform.Position));
        if (_said != (state, metres))
        {
            if (_said.State != state) _pulse = 1f;
            _said = (state, metres);
            view.Say(Words(state, metres), Tone(state));
        }

        _pulse = Maths.MoveTowards(_pulse, 0f, Clock.Delta / Settles);
        view.Pulse(_pulse);
        var (left, colour) = Bar(state, health, down);
        view.SetHealth(left, colour);
    }

    private static string Words(ChipState state, int metres) => state switch
    {
        ChipState.Down => $"DOWN - REVIVE  ·  {metres}m",
        ChipState.Reviving => $"BEING REVIVED  ·  {metres}m",
        ChipState.Out => "OUT UNTIL NEXT WAVE",
        _ => $"IN THE FIGHT  ·  {metres}m",
    };

    private static Color Tone(ChipState state) => state switch { ChipState.Down => UiKit.Danger, ChipState.Reviving => UiKit.Ok, _ => UiKit.Ink.WithAlpha(0.8f) };

    /// <summary>What is left of his health, of his time on the ground, or of the way back to his feet.</summary>
    private static (float Left, Color Colour) Bar(ChipState state, Health? health, Downable? down) => state switch
    {
        ChipState.Out => (0f, UiKit.Dim),
        ChipState.Reviving => (down!.ReviveProgress, UiKit.Ok),
        ChipState.Down when down.Exists() => (down.BleedoutFraction, Color.Lerp(UiKit.Danger, Color.White, 0.4f * Maths.PingPong(3f * Clock.Time, 1f))),
        _ => health?.Fraction is not { } left ? (1f, UiKit.Ink) : (left, left < 0.35f ? UiKit.Danger : UiKit.Ink),
    };
}
