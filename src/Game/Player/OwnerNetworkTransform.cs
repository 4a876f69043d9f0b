namespace Quellor;

/// <summary>A place that is told by whoever the object belongs to.</summary>
public sealed class OwnerNetworkTransform : NetworkTransform
{
    protected override WrittenBy Writer => WrittenBy.Owner;
}
