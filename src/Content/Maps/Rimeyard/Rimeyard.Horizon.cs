namespace Quellor.Content;

/// <summary>Mountains on all sides.</summary>
public sealed partial class Rimeyard
{
    private void BuildHorizon()
    {
        _kit.Group("Far away");
    }
}
