/*
 * Builds the wire forms for tuples of two to eight items. Items flattens a tuple type into its
 * item types, and Build then picks the OfTuple overload with that many type parameters. Each
 * overload writes its items with Put and reads them back with Take in the same order.
 */
namespace Quellor.Engine;

/// <summary>The arguments of a call travel as a tuple: one after the other, nothing between them.</summary>
internal static partial class WireForms
{
    /// <summary>The types in a tuple; an eighth sits in a tuple of its own.</summary>
    private static Type[] Items(Type tuple)
    {
        var items = tuple.GetGenericArguments();
        // At run time a tuple of eight is seven items plus a nested ValueTuple that holds the
        // eighth; opening the nested one gives eight plain types to match the last overload.
        return items.Length == 8 ? [.. items[..7], .. items[7].GetGenericArguments()] : items;
    }

    /// <summary>
    /// A tuple literal is evaluated from left to right, so the Take calls must stand in the order
    /// of the Put calls. The last number counts one byte an item: two floats give 2, not 8.
    /// </summary>
    private static WireForm<(A, B)> OfTuple<A, B>() =>
        new((to, all) => { to.Put(all.Item1); to.Put(all.Item2); }, from => (from.Take<A>(), from.Take<B>()), 2);

    private static WireForm<(A, B, C)> OfTuple<A, B, C>() =>
        new((to, all) => { to.Put(all.Item1); to.Put(all.Item2); to.Put(all.Item3); }, from => (from.Take<A>(), from.Take<B>(), from.Take<C>()), 3);

    private static WireForm<(A, B, C, D)> OfTuple<A, B, C, D>() =>
        new((to, all) => { to.Put(all.Item1); to.Put(all.Item2); to.Put(all.Item3); to.Put(all.Item4); }, from => (from.Take<A>(), from.Take<B>(), from.Take<C>(), from.Take<D>()), 4);

    private static WireForm<(A, B, C, D, E)> OfTuple<A, B, C, D, E>() =>
        new((to, all) => { to.Put(all.Item1); to.Put(all.Item2); to.Put(all.Item3); to.Put(all.Item4); to.Put(all.Item5); }, from => (from.Take<A>(), from.Take<B>(), from.Take<C>(), from.Take<D>(), from.Take<E>()), 5);

    private static WireForm<(A, B, C, D, E, F)> OfTuple<A, B, C, D, E, F>() =>
        new((to, all) => { to.Put(all.Item1); to.Put(all.Item2); to.Put(all.Item3); to.Put(all.Item4); to.Put(all.Item5); to.Put(all.Item6); }, from => (from.Take<A>(), from.Take<B>(), from.Take<C>(), from.Take<D>(), from.Take<E>(), from.Take<F>()), 6);

    private static WireForm<(A, B, C, D, E, F, G)> OfTuple<A, B, C, D, E, F, G>() =>
        new((to, all) => { to.Put(all.Item1); to.Put(all.Item2); to.Put(all.Item3); to.Put(all.Item4); to.Put(all.Item5); to.Put(all.Item6); to.Put(all.Item7); }, from => (from.Take<A>(), from.Take<B>(), from.Take<C>(), from.Take<D>(), from.Take<E>(), from.Take<F>(), from.Take<G>()), 7);

    /// <summary>
    /// The compiler turns Item8 into Rest.Item1, so the nested item reads like the others.
    /// </summary>
    private static WireForm<(A, B, C, D, E, F, G, H)> OfTuple<A, B, C, D, E, F, G, H>() =>
        new((to, all) => { to.Put(all.Item1); to.Put(all.Item2); to.Put(all.Item3); to.Put(all.Item4); to.Put(all.Item5); to.Put(all.Item6); to.Put(all.Item7); to.Put(all.Item8); }, from => (from.Take<A>(), from.Take<B>(), from.Take<C>(), from.Take<D>(), from.Take<E>(), from.Take<F>(), from.Take<G>(), from.Take<H>()), 8);
}
