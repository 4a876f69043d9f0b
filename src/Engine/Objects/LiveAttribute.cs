namespace Quellor.Engine;

/// <summary>
/// Marks a property or field that never gives a destroyed object: it looks it up each time, or the object can't go before its owner.
/// Only there may one test with null instead of <see cref="Existence.Exists"/>; the analyser relies on it.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class LiveAttribute : Attribute;
