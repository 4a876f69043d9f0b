/*
 * Puts enemy roles and variants into words for the player, and lists which of them a wave brings
 * by walking the groups of its pushes.
 */
namespace Quellor;

// What players call the enemies, alone and in numbers.
public sealed partial class WaveTitleCard
{
    public static string Name(EnemyRole role) => GameAssets.I?.Enemy(role)?.displayName ?? "Raider";

    public static string Name(EnemyAI? enemy)
    {
        if (enemy.Live() is not { Archetype: { } type } live) return Name(EnemyRole.Standard);
        // The first two arms win whatever namedVariants holds. A variant listed there needs an arm
        // in VariantName too, as the null of its default arm would pass through here.
        return live.Variant switch
        {
            EnemyVariant.Sentinel => "Sentinel",
            EnemyVariant.Operator => "Elite operator",
            var variant when type.namedVariants.Contains(variant) => VariantName(variant)!,
            _ => type.displayName,
        };
    }

    /// <summary>
    /// Without a plural of its own, "Raider" becomes "Raiders".
    /// </summary>
    public static string Plural(EnemyRole role) => EnemyArchetype.Of(role).plural is { Length: > 0 } many ? many : Name(role) + "s";

    public static string? VariantName(EnemyVariant variant) => variant switch
    {
        EnemyVariant.Bomb => "Bomb dog",
        EnemyVariant.Explosive => "Launcher heavy",
        EnemyVariant.Mines => "Mine layer",
        EnemyVariant.RocketKite => "Rocket gunship",
        EnemyVariant.Militia => "Militia chopper",
        _ => null,
    };

    /// <summary>Fills the list with each role of a wave once, in the order of their coming.</summary>
    public static void RolesIn(int wave, List<EnemyRole> found) => Collect(wave, found, static group => group.role);

    /// <inheritdoc cref="RolesIn"/>
    public static void VariantsIn(int wave, List<EnemyVariant> found)
    {
        Collect(wave, found, static group => group.variant);
        // One removal is enough, since Collect adds no value twice.
        found.Remove(EnemyVariant.None);
    }

    private static void Collect<T>(int wave, List<T> found, Func<GroupDef, T> kind)
    {
        found.Clear();
        // Waves below 1 count as wave 1. Empty groups are skipped, and groups of kinds A, B, A
        // give A, B.
        foreach (var push in WaveDefinitions.Get(Math.Max(1, wave)).pushes)
            foreach (var group in push.groups)
                if (group.count > 0 && kind(group) is var one && !found.Contains(one)) found.Add(one);
    }
}
