/*
 * Boils layers, triggers and mover down to a mask and flags in the constructor, so that Sees can
 * refuse most cheaply by layer and asks the mover last.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>Which shapes a query sees.</summary>
internal readonly struct QueryFilter(int mask, Triggers triggers = Triggers.Ignore, Collider? mover = null)
{
    /// <summary>
    /// A mover narrows the mask: 0b0110 and partners 0b0011 leave 0b0010.
    /// </summary>
    private readonly int _mask = mover is null ? mask : mask & Physics.PartnersOf(mover.Object.Layer);
    private readonly bool _triggers = triggers == Triggers.Include;
    private readonly Collider? _mover = mover;
    private readonly bool _bumps = mover is not null;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Sees(in QueryShape shape) =>
        (shape.LayerBit & _mask) != 0 && (!shape.IsTrigger || _triggers) && (!_bumps || !_mover!.PassesThrough(shape.Owner));
}
