namespace Quellor;

/// <summary>Smoke and gas. Whoever hears of it late sees it as it hangs there by then.</summary>
public abstract class StandingCloud : StandingThing
{
    /// <summary>Seconds at a time, and how long the oldest puff lives.</summary>
    private const float PlaysThrough = 1f / 15f, OldestPuff = 6f;

    protected override bool RunsOut => true;

    protected abstract void Step(float delta);

    /// <summary>One that opens in the middle of a frame is drawn before it takes its first step.</summary>
    protected override void OnStarted() => Step(0f);

    /// <summary>Lets it have stood for a while. Puffs of long ago are gone, so only the last seconds are played through.</summary>
    protected void CatchUp(float age, params ReadOnlySpan<Particles> layers)
    {
        if (age > OldestPuff) Step(age - OldestPuff);
        for (var left = Math.Min(age, OldestPuff); left > 0f; left -= PlaysThrough)
        {
            Step(PlaysThrough);
            foreach (var layer in layers) layer.Advance(PlaysThrough);
        }
    }
}
