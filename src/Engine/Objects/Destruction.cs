/*
 * Takes objects and components out of the game. Later queues a target with its due time, RunDue
 * works through the queue, and Now ends the target: a component by Finish, an object by End, which
 * goes down through its children.
 */
namespace Quellor.Engine;

/// <summary>Ends objects and components: at the end of the frame, after some game time, or at once.</summary>
public static class Destruction
{
    private static readonly List<(EngineObject Target, double Due)> Waiting = [];

    internal static void Later(EngineObject target, float after)
    {
        if (!target.Destroyed) Waiting.Add((target, after <= 0f ? double.MinValue : Clock.PreciseTime + after));
    }

    internal static void Now(EngineObject target)
    {
        switch (target)
        {
            case SceneObject sceneObject: End(sceneObject); break;
            case Component component:
                component.Finish();
                component.Object.Remove(component);
                break;
        }
    }

    /// <summary>Ends what is due. Things that a destroyed object destroys in turn go in the same frame.</summary>
    internal static void RunDue()
    {
        // Entries that stay move to the front: with A due, B later and C due, B lands in slot 0
        // and the other two slots are cut. Count is read anew each round, so entries added
        // meanwhile are reached too.
        var kept = 0;
        for (var i = 0; i < Waiting.Count; i++)
        {
            var (target, due) = Waiting[i];
            if (target.Destroyed) continue;
            if (due > Clock.PreciseTime) Waiting[kept++] = (target, due);
            else Now(target);
        }

        Waiting.RemoveRange(kept, Waiting.Count - kept);
    }

    private static void End(SceneObject target)
    {
        if (target.Destroyed || target.Ending) return;
        target.Ending = true;
        target.BeforeEnd?.Invoke();
        // Children end before the object's own components. The index is checked again because
        // steps run here may shorten the list.
        for (var i = target.Transform.Children.Count - 1; i >= 0; i--)
            if (i < target.Transform.Children.Count) End(target.Transform.Children[i].Object);
        for (var i = target.Components.Count - 1; i >= 0; i--)
            if (i < target.Components.Count) target.Components[i].Finish();
        target.Transform.Detach();
        // Set after the components' last steps, so during them the object still counts as
        // existing.
        target.Destroyed = true;
        target.Transform.Destroyed = true;
        Scenes.Forget(target);
        target.LetGo();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Waiting.Clear();
}
