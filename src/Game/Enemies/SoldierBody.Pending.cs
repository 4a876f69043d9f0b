namespace Quellor;

// Places in the build and in the frame where gear of later roles comes in.
public sealed partial class SoldierBody
{
    [Pending("Enemy gear")]
    private void UpdateRoleGear(float delta, ref Vector3? leftHand) { }
}
