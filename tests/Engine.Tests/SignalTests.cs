/*
 * Checks who hears a Signal when it is raised: listeners end with their owner, or with the run if
 * they have none. Changes made during a raise count from the next one, and a listener that throws
 * is reported without stopping the others.
 */
namespace Quellor.Engine.Tests;

public sealed class SignalTests : EngineTest
{
    private readonly Signal<int> _signal = new();
    private readonly List<string> _heard = [];

    [Fact]
    public void Listening_ends_with_its_owner_and_who_fails_stops_nobody()
    {
        var first = new SceneObject("First");
        var second = new SceneObject("Second");
        Action<int> once = value => _heard.Add($"first {value}");
        _signal.Listen(first, once);
        // The same delegate for the same owner a second time: "first 1" is still heard once.
        _signal.Listen(first, once);
        _signal.Listen(second, _ => throw new InvalidOperationException("Broken"));
        _signal.Listen(second, value => _heard.Add($"second {value}"));
        _signal.Raise(1);
        first.DestroyNow();
        _signal.Raise(2);
        Assert.Equal(["first 1", "second 1", "second 2"], _heard);
        // The broken listener is called in both raises and reported each time.
        Assert.Equal(2, Errors.Count(line => line.Contains("Broken")));
    }

    [Fact]
    public void Who_joins_or_leaves_while_it_is_raised_counts_from_the_next_time_on()
    {
        var owner = new SceneObject("Owner");
        void Late(int value) => _heard.Add($"late {value}");
        // Raise(2) adds Late again. Delegates to the same method and target are equal, so it is
        // neither heard twice nor missed by Forget.
        _signal.Listen(owner, _ => _signal.Listen(owner, Late));
        _signal.Raise(1);
        _signal.Raise(2);
        _signal.Forget(Late);
        owner.DestroyNow();
        _signal.Raise(3);
        Assert.Equal(["late 2"], _heard);
    }

    /// <summary>A signal that outlives a whole match would else keep everybody who ever listened to it.</summary>
    [Fact]
    public void Who_is_gone_is_let_go()
    {
        // The list is made in a function of its own, so no local variable here keeps it alive
        // during the collection.
        var gone = Listened();
        _signal.Raise(1);
        GC.Collect();
        Assert.False(gone.IsAlive);

        WeakReference Listened()
        {
            var owner = new SceneObject("Owner");
            var heard = new List<int>();
            _signal.Listen(owner, heard.Add);
            owner.DestroyNow();
            return new WeakReference(heard);
        }
    }

    [Fact]
    public void What_has_no_owner_listens_until_the_run_ends()
    {
        _signal.ListenAlways(value => _heard.Add($"{value}"));
        _signal.Raise(1);
        LoadHooks.Run(LoadPhase.StaticReset);
        _signal.Raise(2);
        Assert.Equal(["1"], _heard);
    }
}
