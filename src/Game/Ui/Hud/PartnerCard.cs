namespace Quellor;

/// <summary>Who says everything also says at the upper right how the other player is, and how far away.</summary>
[Order(late: PlayerHud.LateOrder + 6)]
public sealed class PartnerCard : Component
{
    /// <summary>Its corner, and how far the news above may reach before they push it down.</summary>
    private const float Right = 40f, Top = 140f, RoomAbove = 50f;

    /// <summary>A display less wide has no room for it beside a banner, only below.</summary>
    internal const float Narrow = 1600f;

    private const float BelowBanner = 340f;

    private const float Gap = 8f;

    private static float _at = float.MaxValue;

    private PlayerHud? _hud;
    private PartnerCardView? _view;
    private float _lower;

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
            _view = new PartnerCardView(root, GameSettings.CoopPartnerColor);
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
        var name = GameSettings.ReadCallsign(partner.Object.Get<Combatant>()?.callsign);
        var net = partner.Object.Get<PlayerNet>();
        var rank = net?.OwnerStats.rank ?? 0;
        view.Introduce(partner, name, rank > 0 ? Profile.RankShort(rank) : "");
        view.Tell(partner.health.Live(), partner.Object.Get<Downable>(), Vector3.Distance(Transform.Position, partner.Transform.Position),
            net switch { { IsSilent: true } => ChipState.Silent, { AwayShown: true } => ChipState.Paused, _ => ChipState.Fine });
    }
}
