/*
 * Decides for each shape whether a query sees it: by layer mask, by trigger setting and, if a
 * mover is given, by whether the two collide.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>Which shapes a query sees.</summary>
internal readonly struct QueryFilter(int mask, Triggers triggers = Triggers.Ignore, Collider? mover = null)
{
    private readonly int _mask = mask;
    private readonly bool _triggers = triggers == Triggers.Include;

    /// <summary>
    /// Owner is read only when there is a mover.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Sees(in QueryShape shape) =>
        (shape.LayerBit & _mask) != 0 && (!shape.IsTrigger || _triggers) && (mover is null || Physics.Collides(mover, shape.Owner!));
}
