/*
 * Works out by reflection which steps a component type overrides, and runs them so that an
 * exception doesn't reach the caller. Of builds one entry per type on first request; components of
 * that type share it, with its order numbers and its record of reported failures. Run skips what
 * isn't overridden and hands the rest to Component.Take.
 */
using System.Reflection;

namespace Quellor.Engine;

/// <summary>The moments at which a component may act.</summary>
internal enum Step { Created, Enabled, Started, Update, LateUpdate, FixedUpdate, Disabled, Destroyed, Pause, Focus, Quit }

/// <summary>Place of a component type in the frame. Lower numbers run first; equal ones in the order in which they were made.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int update = 0, int late = 0) : Attribute
{
    public int Update { get; } = update;
    public int Late { get; } = late;
}

/// <summary>What is known of a component type: which steps it overrides, and when they run.</summary>
internal sealed class ComponentSteps
{
    private static readonly Dictionary<Type, ComponentSteps> Known = [];
    /// <summary>
    /// Indexed by step number, as GetNames sorts by value and the values run from 0 without gaps. A
    /// new step needs a matching On method in Component, or the constructor fails on a null lookup.
    /// </summary>
    private static readonly string[] MethodNames = [.. Enum.GetNames<Step>().Select(step => "On" + step)];

    private readonly bool[] _overridden = new bool[MethodNames.Length];
    private readonly bool[] _reported = new bool[MethodNames.Length];
    private readonly Type _type;

    private ComponentSteps(Type type)
    {
        _type = type;
        // The lookup finds the most derived version, so an override in a class between Component
        // and this type counts too.
        for (var i = 0; i < MethodNames.Length; i++)
            _overridden[i] = type.GetMethod(MethodNames[i], BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)!.DeclaringType != typeof(Component);
        var order = type.GetCustomAttribute<OrderAttribute>();
        UpdateOrder = order?.Update ?? 0;
        LateOrder = order?.Late ?? 0;
    }

    public int UpdateOrder { get; }

    public int LateOrder { get; }

    public static ComponentSteps Of(Type type)
    {
        if (!Known.TryGetValue(type, out var steps)) Known[type] = steps = new ComponentSteps(type);
        return steps;
    }

    public bool Has(Step step) => _overridden[(int)step];

    public void Run(Component component, Step step, bool value = false)
    {
        if (!_overridden[(int)step]) return;
        try
        {
            component.Take(step, value);
        }
        catch (Exception fault)
        {
            Report(component, step, fault);
        }
    }

    private void Report(Component component, Step step, Exception fault)
    {
        // The flag belongs to the type: if fifty of its components throw in Update, one line is
        // logged.
        if (_reported[(int)step]) return;
        _reported[(int)step] = true;
        Log.Error($"[{_type.Name}] {MethodNames[(int)step]} failed on \"{component.Object.Name}\": {fault}");
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        // The entries themselves stay, since components hold on to them.
        foreach (var steps in Known.Values) Array.Clear(steps._reported);
    }
}
