namespace Quellor.Service;

/// <summary>The service's own time, which tests move. Not a registered TimeProvider, as the grains' machinery would live by that one, too.</summary>
public sealed class ServiceClock(TimeProvider time)
{
    private readonly long _began = time.GetTimestamp();

    /// <summary>Since the service began. It goes on evenly also when somebody puts the machine's clock right; each machine has its own.</summary>
    public TimeSpan Running => time.GetElapsedTime(_began);

    public DateTimeOffset GetUtcNow() => time.GetUtcNow();
}
