/*
 * Checks that static fields don't keep the objects of an ended scene alive, while what persists is
 * left in them. Leave stores a new object in one of the static holders and returns only a weak
 * reference to its collider. The test then loads the next scene or lets time pass, collects
 * garbage and asks whether the collider is gone. The fields are shared by the whole class, so each
 * test relies on their being emptied.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine.Tests;

public sealed class LeftoversTests : EngineTest
{
    private static readonly Signal News = new();
    private static readonly Held<bool> Quiet = Held.Flag();
    private static readonly RayHit[] Hits = new RayHit[4];
    private static readonly (float Score, SceneObject? What)[] Found = new (float, SceneObject?)[4];
    private static readonly Dictionary<SceneObject, int> Marks = [];

    private static SceneObject? _last;

    [Theory]
    [InlineData("a signal")]
    [InlineData("a wish")]
    [InlineData("a hit")]
    [InlineData("a candidate")]
    [InlineData("a table")]
    [InlineData("a field")]
    [InlineData("another object")]
    public void What_a_scene_leaves_in_static_fields_goes_with_the_next_scene(string holder)
    {
        // Needed before anything is stored: the fields to be emptied belong to this test assembly.
        LoadHooks.AddAssembly(typeof(LeftoversTests).Assembly);
        Scenes.Define<Empty>();
        // The first load makes sure that the object is born in a scene that the second load ends.
        Scenes.LoadNow("Empty");
        var memory = Leave(holder);
        Scenes.LoadNow("Empty");
        Loop.StepFor(0.1f);
        GC.Collect();
        Assert.False(memory.TryGetTarget(out _));
    }

    [Fact]
    public void A_long_scene_lets_go_of_what_ended_in_it()
    {
        LoadHooks.AddAssembly(typeof(LeftoversTests).Assembly);
        var memory = Leave("a hit");
        EndAll();
        // No other scene is loaded here, so the clearing must come from time alone; 65 seconds in
        // steps of 0.1 are long enough for it.
        Loop.StepFor(65f, 0.1f);
        GC.Collect();
        Assert.False(memory.TryGetTarget(out _));
    }

    [Fact]
    public void What_outlives_the_scene_is_remembered()
    {
        LoadHooks.AddAssembly(typeof(LeftoversTests).Assembly);
        Scenes.Define<Empty>();
        var (keeper, heard) = (new SceneObject("Keeper").Persist(), 0);
        News.Listen(keeper, () => heard++);
        // The listener, the wish, the table entry and the field all hang on the keeper, so each
        // must survive the load together with it.
        Quiet.Hold(keeper);
        (Marks[keeper], _last) = (5, keeper);
        Scenes.LoadNow("Empty");
        News.Raise();
        Assert.Equal((1, true, 5, keeper), (heard, Quiet.Value, Marks[keeper], _last));
        // It outlives scenes, so it would stay for later tests if it weren't destroyed here.
        keeper.DestroyNow();
    }

    /// <summary>Apart, so that no local variable of the test holds it.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference<Component> Leave(string holder)
    {
        var thing = new SceneObject("Thing");
        var body = thing.Add<BoxCollider>();
        switch (holder)
        {
            // The listener catches body in its closure, so the signal holds the collider through
            // the delegate, not only through its owner.
            case "a signal": News.Listen(thing, () => body.Size = Vector3.One); break;
            case "a wish": Quiet.Hold(body); break;
            // Not the first slot, and inside a struct: the whole array has to be looked through.
            // The candidate below does the same with a tuple.
            case "a hit": Hits[2] = new RayHit { Collider = body }; break;
            case "a candidate": Found[3] = (0.5f, thing); break;
            case "a table": Marks[thing] = 1; break;
            case "a field": _last = thing; break;
            case "another object": Kept.Object = thing; break;
        }

        // Points to the collider and not to its object, since an object kept by a plain reference
        // may stay as long as its parts are let go.
        return new WeakReference<Component>(body);
    }

    /// <summary>
    /// Apart for the same reason as Leave: the list of colliders must not live on in the frame of
    /// the test.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void EndAll() => Scenes.FindAll<BoxCollider>().ForEach(static body => body.Object.DestroyNow());

    private static class Kept
    {
        /// <summary>Held for good; what it carried isn't.</summary>
        public static object? Object { get; set; }
    }

    private sealed class Empty : SceneDefinition
    {
        public override string Name => "Empty";

        public override void Build() { }
    }
}
