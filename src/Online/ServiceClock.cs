namespace Quellor.Service;

/// <summary>The service's own time, which tests move. Not a registered TimeProvider, as the grains' machinery would live by that one, too.</summary>
public sealed class ServiceClock(TimeProvider time)
{
    public DateTimeOffset GetUtcNow() => time.GetUtcNow();
}
