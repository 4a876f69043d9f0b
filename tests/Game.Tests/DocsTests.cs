/*
 * Collects the csharp blocks from the Markdown pages in docs and fails if a line of them is
 * missing from the Sample*.cs files in two source folders. A second test starts the Depot map and
 * checks that the player stands on its ground without errors.
 */
using System.Text.RegularExpressions;

namespace Quellor.Game.Tests;

/// <summary>What docs/ shows as code is code: each line of it stands in a file that is compiled.</summary>
public sealed partial class DocsTests : GameTest
{
    [Fact]
    public void Samples_are_compiled()
    {
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(root.FullName, "Quellor.slnx"))) root = root.Parent!;
        string[] folders = [Path.Combine(root.FullName, "src", "Content", "Shots"), Path.Combine(root.FullName, "tests", "Game.Tests")];
        var compiled = folders.SelectMany(static folder => Directory.EnumerateFiles(folder, "Sample*.cs")).SelectMany(File.ReadLines).Select(Bare).ToHashSet();
        var shown = Directory.EnumerateFiles(Path.Combine(root.FullName, "docs"), "*.md").SelectMany(static page => Sample().Matches(File.ReadAllText(page)))
            .SelectMany(static sample => sample.Groups[1].Value.Split('\n')).Select(Bare).ToList();
        // A pattern that found no sample would leave nothing to compare, and the next check would
        // pass for nothing.
        Assert.NotEmpty(shown);
        Assert.Equal("", string.Join('\n', shown.Where(line => !compiled.Contains(line))));

        // Indentation and a note after two spaces may differ between page and code: "  Run();  //
        // go" and "Run();" are equal here.
        static string Bare(string line) => (line.Contains("  // ") ? line[..line.IndexOf("  // ", StringComparison.Ordinal)] : line).Trim();
    }

    [Fact]
    public void The_small_map_can_be_played()
    {
        Loop.Start("Depot");
        Loop.StepFor(1f);
        Assert.NotNull(PlayerCombat.Local);
        Assert.InRange(PlayerCombat.Local.Transform.Position.Y, -0.1f, 0.2f);
        Assert.Empty(Errors);
    }

    [GeneratedRegex("```csharp\n(.*?)```", RegexOptions.Singleline)]
    private static partial Regex Sample();
}
