namespace Quellor.Service;

/// <summary>
/// Whatever players ask for by its name. They can make names up without end, and each that was asked for takes up memory for a quarter of an hour; where nothing
/// stands behind one, it is let go of soon.
/// </summary>
internal abstract class AskedByName : Grain
{
    private static readonly TimeSpan Soon = TimeSpan.FromSeconds(5);

    /// <summary>There is no such player, no such room.</summary>
    protected abstract bool IsNothing { get; }

    public override Task OnActivateAsync(CancellationToken stop)
    {
        this.RegisterGrainTimer(LetGo, new GrainTimerCreationOptions(Soon, Timeout.InfiniteTimeSpan));
        return Task.CompletedTask;
    }

    private Task LetGo()
    {
        if (IsNothing) DeactivateOnIdle();
        return Task.CompletedTask;
    }
}
