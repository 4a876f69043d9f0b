namespace Quellor.Engine;

/// <summary>
/// While a scene or a template is being built, components wait until everything is there;
/// then they are created and enabled by order number, so that look-ups find one another.
/// </summary>
internal static class Building
{
    private static readonly Stack<List<Component>> Open = new();

    /// <summary>Runs a builder, then wakes what it built.</summary>
    public static void Run(Action build)
    {
        var waiting = new List<Component>();
        Open.Push(waiting);
        try
        {
            build();
        }
        finally
        {
            Open.Pop();
            Wake(waiting);
        }
    }

    /// <summary>Keeps the component back if a build is going on.</summary>
    public static bool Defer(Component component)
    {
        if (Open.Count == 0) return false;
        Open.Peek().Add(component);
        return true;
    }

    private static void Wake(List<Component> waiting)
    {
        // A build inside a build: the outer one wakes all.
        if (Open.Count > 0)
        {
            Open.Peek().AddRange(waiting);
            return;
        }

        waiting.Sort(StepList.ByUpdateOrder);
        foreach (var component in waiting) component.Refresh();
    }
}
