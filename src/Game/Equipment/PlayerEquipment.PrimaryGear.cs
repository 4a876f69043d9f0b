namespace Quellor;

// What takes the place of the long gun.
public sealed partial class PlayerEquipment
{
    [Pending("Riot shield and rocket launcher")]
    public bool HasShield => false;

    [Pending("Riot shield and rocket launcher")]
    public bool HasRocketLauncher => false;

    [Pending("Riot shield and rocket launcher")]
    public void OwnerTakeShield() { }

    [Pending("Riot shield and rocket launcher")]
    public void OwnerTakeRocketLauncher() { }

    /// <summary>For a crate of them.</summary>
    [Pending("Riot shield and rocket launcher")]
    public bool HasRoomForRockets => false;

    /// <summary>A crate of rockets: the launcher, or two more rounds for it.</summary>
    [Pending("Riot shield and rocket launcher")]
    public void OwnerRocketCrate() { }
}
