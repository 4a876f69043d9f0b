namespace Quellor;

// Whether the player is the last one on his feet.
public sealed partial class PlayerHud
{
    /// <summary>Share of health below which the fight comes before everything.</summary>
    private const float BadlyHurt = 0.35f;

    private LastStandBanner _lastStand = null!;

    public bool IsLastStanding { get; private set; }

    /// <inheritdoc cref="LastStandBanner.Foot"/>
    public float LastStandFoot => _lastStand.Foot;

    /// <summary>Nobody wants to hear of a new rank now.</summary>
    public bool InTrouble => IsLastStanding || health.Live() is not { IsAlive: true, Fraction: > BadlyHurt } || SquadStatus.Partner(combat, out _) is SquadStatus.State.Downed or SquadStatus.State.Dead || BossIsHere;

    private static bool BossIsHere
    {
        get
        {
            foreach (var enemy in EnemyAI.Alive)
                if (enemy is { IsBoss: true, IsDead: false }) return true;
            return false;
        }
    }

    /// <summary>A partner who is only down may still be reached; companions who are down leave one alone.</summary>
    private void TickLastStand(float delta)
    {
        var partner = SquadStatus.Partner(combat, out var isCompanion);
        IsLastStanding = health.Live() is { IsAlive: true } && GameSession.I.Live() is not { IsGameOver: true }
            && (partner == SquadStatus.State.Dead || (isCompanion && partner == SquadStatus.State.Downed)) && !GameSession.OthersStand(health!);
        // A new rank stands in the same place.
        if (IsLastStanding) PromotionHud.YieldLockup();
        var situation = _equipment.Live() is { HasSelfRevive: true } ? LastStandBanner.Situation.HasSecondWind
            : partner == SquadStatus.State.Downed ? LastStandBanner.Situation.PartnerDowned : LastStandBanner.Situation.PartnerDead;
        _lastStand.Tick(delta, IsLastStanding, situation, TopRoom, _bannerGroup.Alpha > 0.05f ? _bannerBand.Rect.SizeDelta.Y - _banner.Position.Y : 0f, TopTaken);
    }
}
