using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Quellor.Analysers;

/// <summary>
/// A destroyed engine object reads as missing, but it isn't null. So what was stored earlier must be asked with <c>Exists()</c> or
/// <c>Live()</c>; a null test is right only for what a method has just looked up.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedIsNotNull : DiagnosticAnalyzer
{
    private const string ObjectType = "Quellor.Engine.EngineObject";
    private const string LiveAttribute = "Quellor.Engine.LiveAttribute";

    private static readonly DiagnosticDescriptor Rule = new(
        "QUELLOR1",
        "A destroyed object is not null",
        "'{0}' may have been destroyed since it was stored, which this null test doesn't see: ask Exists() or take Live()",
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
            if (start.Compilation.GetTypeByMetadataName(ObjectType) is not { } engineObject) return;
            var live = start.Compilation.GetTypeByMetadataName(LiveAttribute);
            start.RegisterOperationAction(
                found => Check(found, engineObject, live),
                OperationKind.Binary, OperationKind.IsPattern, OperationKind.ConditionalAccess, OperationKind.Coalesce, OperationKind.CoalesceAssignment);
        });
    }

    private static void Check(OperationAnalysisContext context, INamedTypeSymbol engineObject, INamedTypeSymbol? live)
    {
        if (Tested(context.Operation) is not { } tested || !IsEngineObject(tested.Type, engineObject) || IsFresh(tested, live)) return;
        if (context.ContainingSymbol.ContainingType?.Name == "Existence") return;
        context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), tested.Syntax.ToString()));
    }

    /// <summary>What an operation compares with null, if that is what it does.</summary>
    private static IOperation? Tested(IOperation operation) => operation switch
    {
        IBinaryOperation { OperatorKind: BinaryOperatorKind.Equals or BinaryOperatorKind.NotEquals } comparison =>
            IsNull(comparison.RightOperand) ? Plain(comparison.LeftOperand) : IsNull(comparison.LeftOperand) ? Plain(comparison.RightOperand) : null,
        IIsPatternOperation match when TestsNull(match.Pattern) => Plain(match.Value),
        IConditionalAccessOperation access => Plain(access.Operation),
        ICoalesceOperation coalesce => Plain(coalesce.Value),
        ICoalesceAssignmentOperation assignment => Plain(assignment.Target),
        _ => null,
    };

    private static bool TestsNull(IPatternOperation pattern) => pattern switch
    {
        IConstantPatternOperation constant => IsNull(constant.Value),
        INegatedPatternOperation negated => TestsNull(negated.Pattern),
        IRecursivePatternOperation { MatchedType: var type, InputType: var input } => SymbolEqualityComparer.Default.Equals(type, input),
        _ => false,
    };

    /// <summary>True for what can't have been destroyed in the meantime.</summary>
    private static bool IsFresh(IOperation value, INamedTypeSymbol? live) => value switch
    {
        IArrayElementReferenceOperation => false,
        IMemberReferenceOperation stored and (IFieldReferenceOperation or IPropertyReferenceOperation) =>
            stored.Member.GetAttributes().Any(mark => SymbolEqualityComparer.Default.Equals(mark.AttributeClass, live)),
        IConditionalAccessOperation access => IsFresh(Plain(access.WhenNotNull), live),
        ILocalReferenceOperation local => Initial(local) is not { } initial || IsFresh(initial, live),
        _ => true,
    };

    private static IOperation? Initial(ILocalReferenceOperation local)
    {
        var declaration = local.Local.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax();
        return declaration is not null && local.SemanticModel?.GetOperation(declaration) is IVariableDeclaratorOperation { Initializer.Value: var value } ? Plain(value) : null;
    }

    private static IOperation Plain(IOperation operation)
    {
        while (operation is IConversionOperation conversion) operation = conversion.Operand;
        return operation;
    }

    private static bool IsNull(IOperation operation) => operation.ConstantValue is { HasValue: true, Value: null };

    private static bool IsEngineObject(ITypeSymbol? type, INamedTypeSymbol engineObject)
    {
        if (type is ITypeParameterSymbol parameter) return parameter.ConstraintTypes.Any(constraint => IsEngineObject(constraint, engineObject));
        for (; type is not null; type = type.BaseType)
            if (SymbolEqualityComparer.Default.Equals(type, engineObject)) return true;
        return false;
    }
}
