/*
 * Keeps the running components of one world in three step lists and runs a list on request. Add
 * files a component under each repeated step that it has, and also queues it when its start has
 * yet to run. RunFixed, RunUpdates and RunLate share one path: start the newcomers, then walk the
 * list. A list can change in the middle of a walk, because additions wait for the next Merge and
 * removals only blank a slot.
 */
namespace Quellor.Engine;

/// <summary>The running components of the scene or of one <see cref="Diorama"/>, sorted for each of the three repeated steps.</summary>
internal sealed class Updates
{
    private readonly StepList _fixed = new(Step.FixedUpdate, steps => steps.UpdateOrder);
    private readonly StepList _frame = new(Step.Update, steps => steps.UpdateOrder);
    private readonly StepList _late = new(Step.LateUpdate, steps => steps.LateOrder);
    private readonly List<Component> _unstarted = [];

    /// <summary>Those of the scene.</summary>
    public static Updates Main { get; } = new();

    /// <summary>Those that this component moves with.</summary>
    public static Updates Of(Component component) => component.Object.Diorama?.Updates ?? Main;

    public void Add(Component component)
    {
        if (!component.Started) _unstarted.Add(component);
        if (component.Steps.Has(Step.FixedUpdate)) _fixed.Add(component);
        if (component.Steps.Has(Step.Update)) _frame.Add(component);
        if (component.Steps.Has(Step.LateUpdate)) _late.Add(component);
    }

    /// <summary>
    /// Leaves _unstarted alone: StartNewcomers passes over a component that no longer runs.
    /// </summary>
    public void Remove(Component component)
    {
        if (component.Steps.Has(Step.FixedUpdate)) _fixed.Remove(component);
        if (component.Steps.Has(Step.Update)) _frame.Remove(component);
        if (component.Steps.Has(Step.LateUpdate)) _late.Remove(component);
    }

    public void RunFixed() => Run(_fixed);

    public void RunUpdates() => Run(_frame);

    public void RunLate() => Run(_late);

    private void Run(StepList list)
    {
        StartNewcomers();
        list.Run();
    }

    /// <summary>Newcomers start before the next step of any kind, in order; those that a start brings along start in the same go.</summary>
    private void StartNewcomers()
    {
        // A start may call Add, so the queue is copied and emptied first, and the loop goes round
        // until no start brings another.
        while (_unstarted.Count > 0)
        {
            var batch = _unstarted.ToArray();
            _unstarted.Clear();
            Array.Sort(batch, StepList.ByUpdateOrder);
            foreach (var component in batch)
            {
                // The queue can hold a component twice, if it was removed and added again before
                // its start, or one that has stopped or changed worlds since.
                if (component.Started || !component.Running || Of(component) != this) continue;
                // Set before the step runs, so that an Add during it doesn't queue the component
                // again.
                component.Started = true;
                component.Steps.Run(component, Step.Started);
            }
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Main._fixed.Clear();
        Main._frame.Clear();
        Main._late.Clear();
        Main._unstarted.Clear();
    }
}

/// <summary>
/// Components in running order. Those that come while the list runs wait for its next run; those that go are skipped at once.
/// </summary>
internal sealed class StepList(Step step, Func<ComponentSteps, int> order)
{
    public static readonly Comparison<Component> ByUpdateOrder = (a, b) => Compare(a, b, a.Steps.UpdateOrder, b.Steps.UpdateOrder);

    [Live]
    private readonly List<Component?> _running = [];
    private readonly List<Component> _incoming = [];
    private readonly HashSet<Component> _members = [];
    private bool _gaps;

    public void Add(Component component)
    {
        if (_members.Add(component)) _incoming.Add(component);
    }

    public void Remove(Component component)
    {
        if (!_members.Remove(component)) return;
        if (_incoming.Remove(component)) return;
        var at = _running.IndexOf(component);
        if (at < 0) return;
        // The slot stays, since Run may be walking the list by index; Merge closes the gap.
        _running[at] = null;
        _gaps = true;
    }

    public void Run()
    {
        Merge();
        var count = _running.Count;
        for (var i = 0; i < count; i++)
            if (_running[i] is { } component) component.Steps.Run(component, step);
    }

    public void Clear()
    {
        _running.Clear();
        _incoming.Clear();
        _members.Clear();
        _gaps = false;
    }

    private void Merge()
    {
        if (_gaps)
        {
            // Has to come before the sort, which reads the Steps of its entries. Removal keeps the
            // order, so without newcomers no sort is needed.
            _running.RemoveAll(component => component is null);
            _gaps = false;
        }

        if (_incoming.Count == 0) return;
        _running.AddRange(_incoming);
        _incoming.Clear();
        _running.Sort((a, b) => Compare(a!, b!, order(a!.Steps), order(b!.Steps)));
    }

    /// <summary>
    /// Lower numbers run first. List.Sort may swap equals, so of two with order 5 the one with the
    /// smaller Id goes first.
    /// </summary>
    private static int Compare(Component a, Component b, int orderA, int orderB) =>
        orderA != orderB ? orderA.CompareTo(orderB) : a.Id.CompareTo(b.Id);
}
