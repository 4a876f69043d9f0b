namespace Quellor;

/// <summary>Whom a player can still count on: the other player, or else his own companions.</summary>
public static class SquadStatus
{
    public enum State : byte { None, Up, Downed, Dead }

    private const float SearchEvery = 1f;

    private static PlayerCombat? _cachedFor, _partner;
    private static float _nextScan;

    /// <param name="player">Who asks.</param>
    /// <param name="isCompanion">The answer is about the best off of his companions.</param>
    public static State Partner(PlayerCombat? player, out bool isCompanion)
    {
        isCompanion = false;
        if (!player.Exists()) return State.None;
        if (HumanPartner(player) is { } partner) return Of(partner.health);
        var best = State.None;
        foreach (var one in CompanionAI.All)
        {
            if (one.IsTeam || !one.IsLedBy(player)) continue;
            isCompanion = true;
            var state = Of(one.Health);
            if (best == State.None || state < best) best = state;
        }

        return best;
    }

    /// <summary>Cheap enough for every frame: while there is none, one is looked for once a second.</summary>
    public static PlayerCombat? HumanPartner(PlayerCombat? player)
    {
        if (!player.Exists()) return null;
        if (_cachedFor != player) (_cachedFor, _partner, _nextScan) = (player, null, 0f);
        if (_partner.Exists()) return _partner;
        _partner = null;
        if (Clock.UnscaledTime < _nextScan) return null;
        _nextScan = Clock.UnscaledTime + SearchEvery;
        foreach (var body in Combatant.PlayerSide)
            if (body.isHuman && body.Object.Get<PlayerCombat>() is { } other && other != player) return _partner = other;
        return null;
    }

    public static State Of(Health? health) => !health.Exists() ? State.None : health.IsDead ? State.Dead : health.IsDowned ? State.Downed : State.Up;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_cachedFor, _partner, _nextScan) = (null, null, 0f);
}
