namespace Quellor;

/// <summary>What a player carries from one wave into the next, and what he did so far. Only he knows it exactly, so he tells it.</summary>
public sealed class RunSaveKit
{
    public List<RunSaveGun> guns = new(RunSaveFormat.MaxGuns);

    /// <summary>Place of the gun in hand.</summary>
    public int inHand;

    public int frags, flashbangs, claymores, c4;

    /// <summary>A sentry that waits to be set up.</summary>
    public int sentries;

    public bool sentryIsGrenade;

    /// <summary>A <see cref="SupportKind"/> that can be held; -1 for none.</summary>
    public int supportSlot = -1;

    public bool shield, rocket;
    public int rocketsLeft;
    public List<int> perks = new(RunSaveFormat.MaxPerks);
    public int kills, headshots, wavesCleared, xpGained, shots, hits, challenges;
    public float elapsed;
}

/// <summary>One gun to the last round.</summary>
public sealed class RunSaveGun
{
    /// <summary>The long gun, the second one, or the long gun that waits for the rocket launcher to be empty or lies where it was laid down for a shield.</summary>
    public const int Primary = 0, Secondary = 1, Stowed = 2;

    public int slot;
    public string id = "";
    public int tier = 1;
    public int upgradeSpend, attachmentMask;
    public int mag, reserve, tubeLoaded, tubeReserve;
    public bool scavenged;

    /// <summary>What is paid back should the gun no longer exist.</summary>
    public int value;

    /// <summary>A <see cref="RoundsKind"/>.</summary>
    public int rounds;

    public int roundsLeft;
}
