using System.Diagnostics.CodeAnalysis;

namespace Quellor;

/// <summary>What the table of reward guns says, and how one finds a gun in it.</summary>
public static partial class RewardGunRules
{
    public const string GoldSuffix = "_Gold";

    /// <summary>One gun. Metres, degrees and seconds; damage a pellet.</summary>
    public readonly record struct Spec()
    {
        /// <summary>Its name in tables and saves; the gold one has <see cref="GoldSuffix"/> behind it.</summary>
        public string asset { get; init; } = "";

        public string display { get; init; } = "";

        /// <summary>Id of the map that pays it.</summary>
        public string map { get; init; } = "";

        /// <summary>The gun for sale whose voice and handling it borrows.</summary>
        public string proxy { get; init; } = "";

        /// <summary>What makes it worth earning, in a word or two, and shorter still.</summary>
        public string ability { get; init; } = "";

        public string abilityShort { get; init; } = "";

        public RewardGunMech mech { get; init; }

        public WeaponClass cls { get; init; }

        /// <summary>Factor on the damage of bullets, for guns that would fall behind what the armory sells.</summary>
        public float worth { get; init; } = 1f;

        public float damage { get; init; }

        public float minDamage { get; init; }

        public float falloffStart { get; init; }

        public float falloffEnd { get; init; }

        public float range { get; init; }

        public float head { get; init; }

        public int pellets { get; init; }

        public float rpm { get; init; }

        public bool automatic { get; init; }

        public int mag { get; init; }

        public int reserve { get; init; }

        /// <summary>Rounds that one refill gives; 0 for all of them.</summary>
        public int resupply { get; init; }

        public float reload { get; init; }

        public float hipSpread { get; init; }

        public float adsSpread { get; init; }

        public float adsFov { get; init; }

        public float move { get; init; }

        public float recoilV { get; init; }

        public float recoilH { get; init; }

        public float shake { get; init; }

        public bool scope { get; init; }

        /// <summary>Targets that a round goes through, and the share of its damage that each leaves.</summary>
        public int pierce { get; init; }

        public float pierceKeep { get; init; }

        /// <summary>A hit on the head ends whoever has at most this health.</summary>
        public float headshotLethalMaxHp { get; init; }

        public float bossMult { get; init; }

        public float chargeTime { get; init; }

        public float spinUp { get; init; }

        /// <summary>Share of its pace that the carrier keeps while it fires.</summary>
        public float firingMove { get; init; }

        public float projectileSpeed { get; init; }

        public float projectileGravity { get; init; }

        public float splash { get; init; }

        public float splashDamage { get; init; }

        /// <summary>Way after which a projectile can burst.</summary>
        public float armDistance { get; init; }

        public int altAmmo { get; init; }

        public float lockTime { get; init; }

        public float lockRange { get; init; }

        public float lockCone { get; init; }

        public float reloadUpgradeFloor { get; init; }

        public float seekRange { get; init; }

        public float seekCone { get; init; }

        public float seekTurn { get; init; }

        public float zapRadius { get; init; }

        public float zapTick { get; init; }

        public float zapDamage { get; init; }

        public int zapTargets { get; init; }

        public float orbLife { get; init; }
    }

    public static string? AbilityOf(string? asset, bool shortForm)
    {
        var normal = NormalAsset(asset);
        var index = normal is null ? -1 : Array.FindIndex(Guns, gun => gun.asset == normal);
        return index < 0 ? null : shortForm ? Guns[index].abilityShort : Guns[index].ability;
    }

    public static bool IsGoldAsset(string? asset) => asset is not null && asset.EndsWith(GoldSuffix, StringComparison.Ordinal);

    [return: NotNullIfNotNull(nameof(asset))]
    public static string? NormalAsset(string? asset) => IsGoldAsset(asset) ? asset![..^GoldSuffix.Length] : asset;

    public static string GoldAsset(string asset) => Golden[asset];

    private static readonly Phrases<string> Golden = new(static asset => asset + GoldSuffix);
}
