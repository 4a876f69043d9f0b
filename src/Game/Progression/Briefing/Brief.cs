namespace Quellor;

/// <summary>The family of a card, which gives it its sound and its layout.</summary>
public enum BriefKind : byte { Map, Gun, Attachment, Upgrade, Equipment, Support, Perk, Partner }

/// <summary>A number as a bar, beside that of something else.</summary>
/// <param name="Now">Of what is new, 0 to 1.</param>
/// <param name="Before">Of what it is compared with; below 0 without such a thing.</param>
public readonly record struct BriefStat(string Name, string Text, float Now, float Before)
{
    /// <summary>Less than this is no difference that anybody would see.</summary>
    public const float Least = 0.004f;

    public int Change => Before < 0f || MathF.Abs(Now - Before) <= Least ? 0 : Math.Sign(Now - Before);
}

/// <summary>One card of a briefing: what is new, what it is better at, and where to get it.</summary>
public sealed class Brief(UnlockKinds.Info info)
{
    public readonly UnlockKinds.Info info = info;

    public BriefKind kind = BriefKind.Perk;

    /// <summary>The small line above the title.</summary>
    public string kicker = "NEW UNLOCK";

    public string title = info.name, sub = info.type, body = "";

    /// <summary>Where to get it, and what it costs.</summary>
    public string where = "";

    /// <summary>What to press, and what happens then.</summary>
    public (string Head, string Text)[] steps = [];

    public List<(string Name, string Text)> facts = [];

    public BriefStat[] stats = [];

    /// <summary>The same thing before and after, not two things.</summary>
    public bool isChange;

    /// <summary>Whose bars those are that it is compared with.</summary>
    public string against = "";

    // Turns on the card, whichever of them there is.
    public WeaponData? gun;
    public int attachments;
    public Template? model;
    public CompanionDef? companion;

    public MapInfo? map;

    /// <summary>The map's gun that it tells of; null for what ranks bring.</summary>
    public (int Index, bool Gold)? reward;

    public string Icon => info.icon ?? HudIcons.Chevron;

    /// <summary>The rank that brought it.</summary>
    public int Rank => info.rank;
}
