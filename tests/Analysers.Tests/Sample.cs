using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Quellor.Analysers.Tests;

/// <summary>Code that a rule is tried on: lines that end in "//!" must be reported, and no others.</summary>
internal static class Sample
{
    public static async Task Check(string code, DiagnosticAnalyzer rule)
    {
        var references = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(path => Path.GetFileName(path).StartsWith("System.", StringComparison.Ordinal)).Select(path => MetadataReference.CreateFromFile(path));
        var compilation = CSharpCompilation.Create("Sample", [CSharpSyntaxTree.ParseText(code)], references,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable));
        Assert.Empty(compilation.GetDiagnostics().Where(fault => fault.Severity == DiagnosticSeverity.Error));
        var found = await compilation.WithAnalyzers([rule]).GetAnalyzerDiagnosticsAsync();
        var expected = code.Split('\n').Index().Where(line => line.Item.TrimEnd().EndsWith("//!", StringComparison.Ordinal)).Select(line => line.Index + 1);
        Assert.Equal(expected, found.Select(fault => fault.Location.GetLineSpan().StartLinePosition.Line + 1).Distinct().Order());
    }
}
