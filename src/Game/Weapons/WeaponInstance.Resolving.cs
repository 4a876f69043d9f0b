namespace Quellor;

/// <summary>What the shot that is being resolved right now was fired with. One set for the process: shots are resolved one after another.</summary>
public sealed partial class WeaponInstance
{
    public static bool ResolvingSuppressed { get; private set; }

    public static int ResolvingTier { get; private set; } = 1;

    public static RoundsKind ResolvingRounds { get; private set; }

    /// <summary>Rounds of the highest tier go through armour plates.</summary>
    public static bool ResolvingArmorPiercing => ResolvingTier >= MaxTier;

    /// <summary>Holds while a shot is resolved; disposing puts back what held before, also when resolving failed.</summary>
    public static TierScope ResolveAs(int tier, bool suppressed, RoundsKind rounds)
    {
        var before = new TierScope(ResolvingTier, ResolvingSuppressed, ResolvingRounds);
        ResolvingTier = Math.Clamp(tier, 1, MaxTier);
        ResolvingRounds = RoundsRules.Valid(rounds) ? rounds : RoundsKind.None;
        ResolvingSuppressed |= suppressed;
        return before;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => new TierScope(1, false, RoundsKind.None).Dispose();

    public readonly struct TierScope(int previous, bool previousSuppressed, RoundsKind previousRounds) : IDisposable
    {
        public void Dispose()
        {
            ResolvingTier = Math.Max(1, previous);
            ResolvingSuppressed = previousSuppressed;
            ResolvingRounds = previousRounds;
        }
    }
}
