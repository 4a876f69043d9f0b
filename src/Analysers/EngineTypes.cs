/*
 * Answers what the analysers ask about a type: whether it is an engine object, a component or part
 * of a scene, and whether a member is marked as live. The symbols are looked up once, when an
 * instance is made, and hold only for that compilation.
 */
using Microsoft.CodeAnalysis;

namespace Quellor.Analysers;

/// <summary>The engine's types that the rules speak of, as the code that is being compiled sees them.</summary>
internal sealed class EngineTypes(Compilation compilation)
{
    /// <summary>
    /// Null when the compiled code doesn't know the engine; DerivesFrom then answers false for it.
    /// </summary>
    private readonly INamedTypeSymbol? _engineObject = Find(compilation, "EngineObject");
    private readonly INamedTypeSymbol? _live = Find(compilation, "LiveAttribute");
    private readonly INamedTypeSymbol? _component = Find(compilation, "Component");
    private readonly INamedTypeSymbol?[] _sceneThings = [Find(compilation, "SceneObject"), Find(compilation, "Transform"), Find(compilation, "Component")];

    public bool IsEngineObject(ITypeSymbol? type) => DerivesFrom(type, _engineObject);

    public bool IsComponent(ITypeSymbol? type) => DerivesFrom(type, _component);

    /// <summary>True for what is destroyed with its scene.</summary>
    public bool BelongsToScene(ITypeSymbol? type) => _sceneThings.Any(thing => DerivesFrom(type, thing));

    /// <summary>
    /// Reads only the marks on the member itself, so an override has to carry its own.
    /// </summary>
    public bool IsLive(ISymbol member) => member.GetAttributes().Any(mark => SymbolEqualityComparer.Default.Equals(mark.AttributeClass, _live));

    private static INamedTypeSymbol? Find(Compilation compilation, string name) => compilation.GetTypeByMetadataName("Quellor.Engine." + name);

    private static bool DerivesFrom(ITypeSymbol? type, INamedTypeSymbol? ancestor)
    {
        if (ancestor is null) return false;
        // A type parameter has no base type to climb, so its constraints are asked instead: with
        // "where T : Component", T counts as a component.
        if (type is ITypeParameterSymbol parameter) return parameter.ConstraintTypes.Any(constraint => DerivesFrom(constraint, ancestor));
        for (; type is not null; type = type.BaseType)
            if (SymbolEqualityComparer.Default.Equals(type, ancestor)) return true;
        return false;
    }
}
