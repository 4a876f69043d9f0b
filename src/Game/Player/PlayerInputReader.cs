namespace Quellor;

/// <summary>Turns the devices into one <see cref="InputFrame"/> a frame, before anybody else runs.</summary>
[Pending("Input reader and action map")]
[Order(update: -100)]
public sealed partial class PlayerInputReader : Component
{
    public InputFrame Frame;
}
