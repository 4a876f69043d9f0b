namespace Quellor;

/// <summary>What a reward card can offer. The numbers are sent between peers.</summary>
public enum WaveRewardKind { AmmoRefill, AirStrike, GuidedMissile, CarePackage, Sentry, GrenadeSentry, RifleTeam, ShieldTeam, Claymore, Frag, Flashbang }

/// <summary>Which rewards a cleared wave offers.</summary>
public static class WaveRewards
{
    /// <summary>How many come at once of what is thrown and planted.</summary>
    public const int Throwables = 2;

    /// <summary>The latest band that has begun by this wave, or null.</summary>
    public static WaveRewardBand? BandFor(int wave, IEnumerable<WaveRewardBand?>? bands)
    {
        WaveRewardBand? best = null;
        foreach (var band in bands ?? [])
            if (band is not null && band.fromWave <= wave && band.fromWave >= (best?.fromWave ?? int.MinValue)) best = band;
        return best;
    }

    /// <summary>Draws by weight, each reward once.</summary>
    /// <param name="chance">From 0 to less than 1, anew each time.</param>
    public static List<WaveRewardKind> Pick(WaveRewardBand? band, int count, Predicate<WaveRewardKind> usable, Func<float> chance)
    {
        var (picks, left) = (new List<WaveRewardKind>(3), Candidates(band, usable));
        while (picks.Count < count && left.Count > 0)
        {
            var (draw, at) = (chance() * left.Sum(static one => one.Weight), 0);
            while (at < left.Count - 1 && (draw -= left[at].Weight) >= 0f) at++;
            picks.Add(left[at].Kind);
            left.RemoveAt(at);
        }

        return picks;
    }

    /// <summary>One reward should be something that the player can't buy yet, if there is any: it takes the last place.</summary>
    public static void EnsureOneAhead(List<WaveRewardKind> picks, WaveRewardBand? band, Predicate<WaveRewardKind> ahead, Func<float> chance)
    {
        if (picks.Count == 0 || picks.Exists(ahead)) return;
        if (Pick(band, 1, kind => ahead(kind) && !picks.Contains(kind), chance) is [var other]) picks[^1] = other;
    }

    /// <param name="count">Of what is thrown and planted.</param>
    public static string Name(WaveRewardKind kind, int count) => kind switch
    {
        WaveRewardKind.AmmoRefill    => "Ammo refill",
        WaveRewardKind.AirStrike     => "Air strike",
        WaveRewardKind.GuidedMissile => "Guided missile",
        WaveRewardKind.CarePackage   => "Care package",
        WaveRewardKind.Sentry        => "Sentry gun",
        WaveRewardKind.GrenadeSentry => "Grenade sentry",
        WaveRewardKind.RifleTeam     => "Rifle Team drop",
        WaveRewardKind.ShieldTeam    => "Shield Team drop",
        WaveRewardKind.Claymore      => EquipmentStation.Amount(EquipmentKind.Claymores, count),
        WaveRewardKind.Frag          => EquipmentStation.Amount(EquipmentKind.Frags, count),
        WaveRewardKind.Flashbang     => EquipmentStation.Amount(EquipmentKind.Flashbang, count),
        _                            => kind.ToString(),
    };

    /// <summary>What the armories call the same thing; null for what nobody has to unlock.</summary>
    public static string? UnlockId(WaveRewardKind kind) => kind switch
    {
        WaveRewardKind.Claymore  => EquipmentStation.UnlockIdOf(EquipmentKind.Claymores),
        WaveRewardKind.Frag      => EquipmentStation.UnlockIdOf(EquipmentKind.Frags),
        WaveRewardKind.Flashbang => EquipmentStation.UnlockIdOf(EquipmentKind.Flashbang),
        _                        => SupportOf(kind) is { } support ? SupportStation.UnlockIdOf(support) : null,
    };

    /// <summary>Of <see cref="HudIcons"/>.</summary>
    public static string Icon(WaveRewardKind kind) => kind switch
    {
        WaveRewardKind.Claymore  => HudIcons.ItemClaymore,
        WaveRewardKind.Frag      => HudIcons.ItemFrag,
        WaveRewardKind.Flashbang => HudIcons.ItemFlash,
        _                        => SupportOf(kind) is { } support ? SupportStation.IconOf(support) : HudIcons.Ammo,
    };

    /// <summary>For what the support armory sells, too.</summary>
    public static SupportKind? SupportOf(WaveRewardKind kind) => kind switch
    {
        WaveRewardKind.AirStrike     => SupportKind.AirStrike,
        WaveRewardKind.GuidedMissile => SupportKind.GuidedMissile,
        WaveRewardKind.CarePackage   => SupportKind.CarePackage,
        WaveRewardKind.Sentry        => SupportKind.Sentry,
        WaveRewardKind.GrenadeSentry => SupportKind.GrenadeSentry,
        WaveRewardKind.RifleTeam     => SupportKind.RifleTeam,
        WaveRewardKind.ShieldTeam    => SupportKind.ShieldTeam,
        _                            => null,
    };

    private static List<(WaveRewardKind Kind, int Weight)> Candidates(WaveRewardBand? band, Predicate<WaveRewardKind> usable)
    {
        var found = new List<(WaveRewardKind Kind, int Weight)>();
        for (var i = 0; i < (band?.pool?.Count ?? 0); i++)
        {
            var weight = i < (band!.weights?.Count ?? 0) ? band.weights![i] : 1;
            if (weight < 1 || !Enum.TryParse<WaveRewardKind>(band.pool![i], ignoreCase: true, out var kind) || !Enum.IsDefined(kind)) continue;
            if (!found.Exists(one => one.Kind == kind) && usable(kind)) found.Add((kind, weight));
        }

        return found;
    }
}
