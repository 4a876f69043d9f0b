/*
 * Reports null tests on engine objects that were stored earlier, in whatever form they are
 * written: ==, is null, ?., ?? or ??=. Check runs on each such operation and lets Tested pick out
 * the value that is held against null. EngineTypes then says whether that value is an engine
 * object, and IsFresh follows it back through locals, lists and arrays to where it came from. A
 * field or property without [Live] at the end of that way is what leads to a warning.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Quellor.Analysers;

/// <summary>
/// A destroyed engine object reads as missing, but it isn't null. So what was stored earlier must be asked with <c>Exists()</c> or
/// <c>Live()</c>; a null test is right only for what a method has just looked up, and for members marked <c>[Live]</c>.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedIsNotNull : DiagnosticAnalyzer
{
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
        // Checks may run on several threads at once. Check is static and only reads the
        // EngineTypes made for this compilation, so nothing needs a lock.
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            var types = new EngineTypes(start.Compilation);
            start.RegisterOperationAction(
                found => Check(found, types),
                OperationKind.Binary, OperationKind.IsPattern, OperationKind.ConditionalAccess, OperationKind.Coalesce, OperationKind.CoalesceAssignment);
        });
    }

    private static void Check(OperationAnalysisContext context, EngineTypes types)
    {
        if (Tested(context.Operation) is not { } tested || !types.IsEngineObject(tested.Type) || IsFresh(tested, types)) return;
        // Meshes, textures and the like are made once and kept; only what belongs to a scene goes by itself.
        if (context.Operation is ICoalesceAssignmentOperation && !types.BelongsToScene(tested.Type)) return;
        // Goes by the simple name of the class, whatever its namespace: null tests directly inside
        // a class called Existence are not reported.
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

    /// <summary>
    /// Sees through "not", so "is null" and "is not null" count alike. An empty "{ }" counts only
    /// when it matches the very type that goes in; with a narrower type it asks for the kind of
    /// object and is left alone.
    /// </summary>
    private static bool TestsNull(IPatternOperation pattern) => pattern switch
    {
        IConstantPatternOperation constant => IsNull(constant.Value),
        INegatedPatternOperation negated => TestsNull(negated.Pattern),
        IRecursivePatternOperation { PropertySubpatterns.IsEmpty: true, DeconstructionSubpatterns.IsEmpty: true } anything =>
            SymbolEqualityComparer.Default.Equals(anything.MatchedType, anything.InputType),
        _ => false,
    };

    /// <summary>True for what can't have been destroyed since somebody got hold of it.</summary>
    private static bool IsFresh(IOperation value, EngineTypes types) => value switch
    {
        IArrayElementReferenceOperation element => IsFresh(element.ArrayReference, types),
        IPropertyReferenceOperation { Property.IsIndexer: true, Instance: { } list } => IsFresh(list, types),
        IFieldReferenceOperation field => types.IsLive(field.Field),
        IPropertyReferenceOperation property => types.IsLive(property.Property),
        IConditionalAccessOperation access => IsFresh(Plain(access.WhenNotNull), types),
        ILocalReferenceOperation local => Initial(local) is not { } initial || IsFresh(initial, types),
        _ => true,
    };

    /// <summary>
    /// Gives the value a local was declared with, or null if it has none, as for a foreach
    /// variable, which IsFresh then takes as fresh. After "var enemy = _enemy", a test of enemy
    /// leads back to the field and is reported unless that is [Live]. Later assignments are not
    /// followed.
    /// </summary>
    private static IOperation? Initial(ILocalReferenceOperation local)
    {
        var declaration = local.Local.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax();
        return declaration is not null && local.SemanticModel?.GetOperation(declaration) is IVariableDeclaratorOperation { Initializer.Value: var value } ? Plain(value) : null;
    }

    /// <summary>
    /// Takes off casts, also those the compiler adds, so that the type asked about is the one the
    /// value was declared with. Without this, an object cast for a comparison would no longer look
    /// like an engine object.
    /// </summary>
    private static IOperation Plain(IOperation operation)
    {
        while (operation is IConversionOperation conversion) operation = conversion.Operand;
        return operation;
    }

    /// <summary>
    /// HasValue must be asked too, because Value is also null for an operation that is no constant
    /// at all.
    /// </summary>
    private static bool IsNull(IOperation operation) => operation.ConstantValue is { HasValue: true, Value: null };
}
