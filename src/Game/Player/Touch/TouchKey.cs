namespace Quellor;

/// <summary>What there are buttons for. The tables of <see cref="TouchHudLayout"/> call them by these names.</summary>
public enum TouchKey
{
    Fire, LeftFire, Ads, Reload, Jump, Crouch, Swap, Melee, Launcher, Use,
    Gadget, Grenade, Flashbang, C4, Claymore, Sentry, Support,
    Cmd, Ready, Pause, Boost, Tilt,
}
