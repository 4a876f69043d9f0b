namespace Quellor;

/// <summary>
/// A card for each companion at the upper right, one below the other, with his order beside his name. <see cref="HudRules.CompanionCards"/> says
/// whether there are any.
/// </summary>
[Order(late: PlayerHud.LateOrder + 7)]
public sealed class CompanionCards : Component
{
    /// <summary>Where the first hangs, from the upper right corner, and what is between two.</summary>
    private const float Right = 40f, Top = 140f, Gap = 8f;

    private readonly List<PartnerCardView> _cards = [];
    private PlayerHud? _hud;

    protected override void OnStarted() => _hud = Object.Get<PlayerHud>();

    protected override void OnLateUpdate()
    {
        if (_hud.Live()?.Root.Live() is not { } root) return;
        var (shown, top) = (0, PartnerCard.Below(Top + HudEdges.Top, PartnerCardView.Height));
        foreach (var companion in CompanionAI.All)
        {
            if (companion.IsTeam || !companion.IsLedBy(PlayerCombat.Local)) continue;
            if (shown == _cards.Count) _cards.Add(new PartnerCardView(root, GameSettings.CompanionColor));
            var card = _cards[shown++];
            card.Show(true);
            card.PlaceFreely(new Vector2(-Right - HudEdges.Right, -top));
            card.Introduce(companion, companion.Combatant.callsign, TeamHud.OrderWord(companion));
            card.Tell(companion.Health, companion.Object.Get<Downable>(), Vector3.Distance(Transform.Position, companion.Transform.Position));
            top += PartnerCardView.Height + Gap;
        }

        for (; shown < _cards.Count; shown++) _cards[shown].Show(false);
    }

    protected override void OnDestroyed()
    {
        foreach (var card in _cards) card.Destroy();
    }
}
