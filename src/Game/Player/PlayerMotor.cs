namespace Quellor;

/// <summary>Moves the player's body.</summary>
[Pending("Character motor")]
public sealed partial class PlayerMotor : Component
{
    /// <summary>Neither moves nor looks.</summary>
    public bool Frozen { get; set; }
}
