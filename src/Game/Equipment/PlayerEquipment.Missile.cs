/*
 * Answers no whenever asked whether the player is flying a missile.
 */
namespace Quellor;

public sealed partial class PlayerEquipment
{
    [Pending("Air support")]
    public bool FlyingMissile => false;
}
