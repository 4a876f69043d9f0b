namespace Quellor;

/// <summary>What somebody finds who comes back into a running match.</summary>
public static class RejoinRules
{
    private const string WasDead = "You were down and out when you left: back in when the wave is cleared.", WasDown = "You were down when you left: hold on for a revive.";

    /// <summary>The squad leaves with the last wave, and nobody comes back.</summary>
    private const string WasDeadAtLast = "You were down and out when you left.";

    /// <summary>What the dead don't carry any more: guns stay, perks are gone, and pouches are nearly empty.</summary>
    public static void StripCarried(RunSaveKit kit)
    {
        (kit.claymores, kit.c4, kit.sentries, kit.sentryIsGrenade, kit.supportSlot) = (0, 0, 0, false, -1);
        (kit.shield, kit.rocket, kit.rocketsLeft) = (false, false, 0);
        kit.frags = kit.flashbangs = 1;
        kit.perks.Clear();
    }

    /// <param name="last">No wave comes after this one.</param>
    public static string BackLine(bool down, bool dead, bool last = false) => dead ? last ? WasDeadAtLast : WasDead : down ? WasDown : "Your cash, armour and kit are back.";

    /// <summary>After the wave he stands again, and nobody needs to read it any more.</summary>
    public static bool HoldsUntilWaveEnd(string line) => line is WasDead or WasDeadAtLast or WasDown;
}
