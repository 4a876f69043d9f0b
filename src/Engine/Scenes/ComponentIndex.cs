/*
 * Keeps one list per exact component type and answers searches for a base class or interface from
 * a cached set of those lists. Both dictionaries share the same list objects, so what is added or
 * removed later shows in cached searches too.
 */
namespace Quellor.Engine;

/// <summary>All components by their exact type, so that looking for a type doesn't walk the whole scene.</summary>
internal sealed class ComponentIndex
{
    private readonly Dictionary<Type, List<Component>> _byType = [];
    private readonly Dictionary<Type, List<List<Component>>> _matches = [];

    public void Add(Component component)
    {
        var type = component.GetType();
        if (!_byType.TryGetValue(type, out var list))
        {
            _byType[type] = list = [];
            // A new type must join searches already cached: after one for Component, the first
            // Diorama's list would otherwise stay unseen.
            foreach (var (wanted, lists) in _matches)
                if (wanted.IsAssignableFrom(type)) lists.Add(list);
        }

        list.Add(component);
    }

    public void Remove(Component component)
    {
        // An emptied list stays in place, since cached searches still point to it.
        if (_byType.TryGetValue(component.GetType(), out var list)) IdOrder.Remove(list, component);
    }

    public T? First<T>(bool includeInactive) where T : class
    {
        Component? best = null;
        // Matches are grouped by type, so the lowest Id is sought across all lists.
        foreach (var list in Lists(typeof(T)))
            foreach (var component in list)
                if (IsWanted(component, includeInactive) && (best is null || component.Id < best.Id)) best = component;
        return best as T;
    }

    public void All<T>(List<T> results, bool includeInactive) where T : class
    {
        // Appends grouped by type, not by Id across types.
        foreach (var list in Lists(typeof(T)))
            foreach (var component in list)
                if (IsWanted(component, includeInactive)) results.Add((T)(object)component);
    }

    public void Clear()
    {
        _byType.Clear();
        // Kept matches would point to lists that Add no longer fills.
        _matches.Clear();
    }

    private static bool IsWanted(Component component, bool includeInactive) =>
        !component.Destroyed && (includeInactive || component.Object.Active);

    private List<List<Component>> Lists(Type wanted)
    {
        if (_matches.TryGetValue(wanted, out var lists)) return lists;
        lists = [];
        foreach (var (type, list) in _byType)
            if (wanted.IsAssignableFrom(type)) lists.Add(list);
        return _matches[wanted] = lists;
    }
}
