namespace Quellor;

/// <summary>What the bodies of dogs are made of: a model and all that it can do.</summary>
/// <param name="Model">A skeleton with the parts "Body" and "Signal".</param>
public sealed record HoundConfig(Template Model, HoundConfig.Move[] Moves)
{
    public static HoundConfig? I => Assets.Load<HoundConfig>("HoundConfig");

    /// <param name="Speed">Metres a second at which the paws of a gait don't slide; 0 for everything else.</param>
    public readonly record struct Move(Clip Clip, float Speed);
}
