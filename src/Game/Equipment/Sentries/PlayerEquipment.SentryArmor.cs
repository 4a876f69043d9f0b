namespace Quellor;

// The armoury's kit goes on the most damaged sentry without one.
public sealed partial class PlayerEquipment
{
    private static readonly RemoteCall<PlayerEquipment, int> SentryArmored = new(SendTo.Everyone, (gear, id) => gear.FindSentry(id)?.FitArmor(heard: true));

    /// <summary>The sentry that a kit would go on.</summary>
    public SentryView? ArmorKitTarget
    {
        get
        {
            Span<SentryArmorRules.Choice> choices = stackalloc SentryArmorRules.Choice[_sentryViews.Count];
            for (var i = 0; i < choices.Length; i++) choices[i] = new(_sentryViews[i].Carried || _sentryViews[i].Health.IsDead, _sentryViews[i].Armored, _sentryViews[i].Fraction);
            return SentryArmorRules.PickTarget(choices) is >= 0 and var index ? _sentryViews[index] : null;
        }
    }

    /// <summary>Why a kit can't be used; null when it can.</summary>
    public string? ArmorKitBlocked
    {
        get
        {
            if (ArmorKitTarget.Exists()) return null;
            if (Sentries > 0 || _sentryViews.Exists(static sentry => sentry.Carried)) return "Place your sentry first";
            return _sentryViews.Count switch { 0 => "No sentry deployed", 1 => "Your sentry is already armored", _ => "Your sentries are all armored" };
        }
    }

    public bool ServerCanFitArmor => IsServer && ArmorKitTarget.Exists();

    public bool ServerFitArmor()
    {
        if (!IsServer || ArmorKitTarget.Live() is not { } sentry) return false;
        SentryArmored.Send(this, sentry.SentryId);
        return true;
    }
}
