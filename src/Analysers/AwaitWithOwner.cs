/*
 * Reports, while code is compiled, an await of a task inside a component. Initialize has the
 * engine's types looked up once for each compilation and hands them to Check, which runs on each
 * await. Check reports only when both hold: the awaited value is a task, and the class around the
 * await derives from the engine's component.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Quellor.Analysers;

/// <summary>
/// A component that awaits a task by itself goes on after it was destroyed, and waits for ever when no answer comes. <c>Wait.For</c> does neither.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class AwaitWithOwner : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "QUELLOR2",
        "A component awaits a task through Wait.For",
        "'{0}' may come after this component was destroyed, or never: await Wait.For(this, ..., seconds)",
        "Correctness",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            var types = new EngineTypes(start.Compilation);
            start.RegisterOperationAction(found => Check(found, types), OperationKind.Await);
        });
    }

    private static void Check(OperationAnalysisContext context, EngineTypes types)
    {
        var awaited = ((IAwaitOperation)context.Operation).Operation;
        if (!IsTask(awaited.Type) || !types.IsComponent(context.ContainingSymbol.ContainingType)) return;
        context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), awaited.Syntax.ToString()));
    }

    /// <summary>
    /// Goes by name and namespace, so Task and Task&lt;T&gt; both count, and so does what
    /// ConfigureAwait returns. The dot in "System." lets in System.Threading.Tasks but no Task of
    /// another library; without a type the answer is false.
    /// </summary>
    private static bool IsTask(ITypeSymbol? type) =>
        type?.Name is "Task" or "ValueTask" or "ConfiguredTaskAwaitable" or "ConfiguredValueTaskAwaitable" &&
        type.ContainingNamespace.ToDisplayString().StartsWith("System.", StringComparison.Ordinal);
}
