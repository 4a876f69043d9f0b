using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Quellor.Analysers;

/// <summary>
/// Code that asks for an enemy by the name of his role knows nothing of the next one: whatever it wants to know stands in his row. Whoever
/// only names a role, to bring him or to look him up, is fine. <c>.editorconfig</c> says where else roles may be asked for.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class AskTheRow : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "QUELLOR3",
        "An enemy's row says what he is like",
        "This asks for {0} by name, and a new enemy like him is forgotten here: ask for a trait or a value of his row (EnemyArchetype)",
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
            if (start.Compilation.GetTypeByMetadataName("Quellor.EnemyRole") is { } role)
                start.RegisterOperationAction(found => Check(found, role), OperationKind.FieldReference);
        });
    }

    private static void Check(OperationAnalysisContext context, INamedTypeSymbol role)
    {
        var named = ((IFieldReferenceOperation)context.Operation).Field;
        if (!SymbolEqualityComparer.Default.Equals(named.ContainingType, role) || !named.IsConst || !IsCompared(context.Operation)) return;
        context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), named.Name));
    }

    private static bool IsCompared(IOperation named)
    {
        var by = named.Parent;
        while (by is IConversionOperation) by = by.Parent;
        return by switch
        {
            IPatternOperation or ICaseClauseOperation => true,
            IBinaryOperation comparison => comparison.Type?.SpecialType == SpecialType.System_Boolean,
            _ => false,
        };
    }
}
