namespace Quellor;

/// <summary>What is seen of a sentry gun.</summary>
[Pending("Sentries")]
public sealed partial class SentryView : Component
{
    public static bool AnyLive => false;

    public static bool IsSentryGun(WeaponData? gun) => false;
}
