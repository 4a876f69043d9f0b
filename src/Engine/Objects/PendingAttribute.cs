namespace Quellor.Engine;

/// <summary>
/// Marks a member whose feature is still to come: it answers "no", "none" or nothing, and never pretends to have worked.
/// <c>./test</c> lists what is left by feature.
/// </summary>
[AttributeUsage(AttributeTargets.All, AllowMultiple = true)]
public sealed class PendingAttribute(string feature) : Attribute
{
    public string Feature { get; } = feature;
}
