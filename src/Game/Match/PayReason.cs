namespace Quellor;

/// <summary>What money is for.</summary>
public enum PayKind : byte
{
    /// <summary>Only its words say.</summary>
    Other,

    Kill, Headshot, Melee, Assist, AllyKill, TeamKill,
    Revive,

    // The lines of the report at a wave's end, from top to bottom.
    Time, Wave, Kills, Headshots, Accuracy, DamageTaken, NoDowns, Comeback,
}

/// <summary>A payment's reason: the display goes by the kind, and shows the words.</summary>
/// <param name="Value">What stands behind the label: "12" makes "WAVE 12".</param>
public readonly record struct PayReason(PayKind Kind, string Value = "")
{
    private static readonly string[] Labels =
    [
        "", "KILL", "HEADSHOT", "MELEE", "ASSIST", "ALLY KILL", "TEAM KILL", "REVIVE",
        "TIME", "WAVE", "KILLS", "HEADSHOTS", "ACCURACY", "DAMAGE TAKEN", "NO DOWNS", "COMEBACK",
    ];

    public string Label => (int)Kind < Labels.Length ? Labels[(int)Kind] : "";

    /// <summary>Earned blow by blow in the fight.</summary>
    public bool IsForFighting => Kind is >= PayKind.Kill and <= PayKind.TeamKill;

    public bool IsReportLine => Kind >= PayKind.Time;

    public static implicit operator PayReason(PayKind kind) => new(kind);

    public override string ToString() => Label.Length > 0 && Value.Length > 0 ? $"{Label} {Value}" : Label + Value;
}
