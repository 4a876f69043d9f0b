namespace Quellor.Benchmarks;

/// <summary>
/// One subject that is measured. Every subclass is found by itself; <c>./bench name</c> runs it.
/// Prefer figures that hold on a noisy machine: ratios, multiples of the calibration loop, bytes, counts.
/// </summary>
public abstract class Bench
{
    public abstract string Name { get; }

    /// <summary>Others at work don't change what it finds.</summary>
    public virtual bool MindsNobody => false;

    /// <summary>The one part that is wanted, from the command line; null for all.</summary>
    public string? Only { get; set; }

    public abstract void Run(Report report);
}

/// <summary>Collects the rows of a benchmark: name, value, unit, goal, and whether it was reached.</summary>
public sealed class Report(string subject)
{
    /// <summary>True when a row fell short of its goal.</summary>
    public bool Short { get; private set; }

    /// <summary>Nothing was measured.</summary>
    public bool IsEmpty { get; private set; } = true;

    /// <summary>A figure without a goal.</summary>
    public void Row(string name, double value, string unit) => Print(name, value, unit, "", "");

    /// <summary>Several figures as a row of a table, the way the pages in docs have it.</summary>
    public void TableRow(string row)
    {
        IsEmpty = false;
        Console.WriteLine(row);
    }

    /// <summary>A figure that should stay at or below its goal.</summary>
    public void AtMost(string name, double value, string unit, double goal) => Judge(name, value, unit, "<=", goal, value <= goal);

    /// <summary>A figure that should reach its goal.</summary>
    public void AtLeast(string name, double value, string unit, double goal) => Judge(name, value, unit, ">=", goal, value >= goal);

    private void Judge(string name, double value, string unit, string sign, double goal, bool reached)
    {
        Short |= !reached;
        Print(name, value, unit, $"{sign} {Format(goal)}", reached ? "ok" : "short");
    }

    private void Print(string name, double value, string unit, string goal, string verdict)
    {
        IsEmpty = false;
        Console.WriteLine($"{subject + " " + name,-52} {Format(value),10} {unit,-14} {goal,-12} {verdict}".TrimEnd());
    }

    private static string Format(double value) => Math.Abs(value) >= 100 || value == Math.Floor(value) ? $"{value:0}" : $"{value:0.###}";
}
