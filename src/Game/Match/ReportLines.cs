namespace Quellor;

/// <summary>The lines of the report at a wave's end. They travel as the reasons of payments.</summary>
public static class ReportLines
{
    public const string Time = "TIME";
    public const string Wave = "WAVE";
    public const string Kills = "KILLS";
    public const string Headshots = "HEADSHOTS";
    public const string Accuracy = "ACCURACY";
    public const string DamageTaken = "DAMAGE TAKEN";
    public const string NoDowns = "NO DOWNS";
    public const string Comeback = "COMEBACK";

    /// <summary>Before each line that earned nothing, in the reason of the wave's bonus.</summary>
    public const char InfoSeparator = '|';

    public static readonly string[] Order = [Time, Wave, Kills, Headshots, Accuracy, DamageTaken, NoDowns, Comeback];

    public static int Count => Order.Length;

    public static string Label(int index) => Order[index];

    public static string Make(string label, string? value) => string.IsNullOrEmpty(value) ? label : $"{label} {value}";

    /// <summary>Which line a reason is, or -1: a plain "KILL" is none.</summary>
    public static int IndexOf(string? reason)
    {
        if (string.IsNullOrEmpty(reason)) return -1;
        return Array.FindIndex(Order, label => reason.StartsWith(label, StringComparison.Ordinal)
            && (reason.Length == label.Length || reason[label.Length] is ' ' or InfoSeparator));
    }

    public static string Value(string row, int index) => row.Length > Label(index).Length ? row[(Label(index).Length + 1)..] : "";
}
