namespace Quellor;

/// <summary>What one carries besides guns, in the order in which the wheel shows it, from the top.</summary>
public enum GadgetSlot { Frag, Flash, C4, Claymore, Sentry, Support, Rocket }

/// <summary>How much there is of one kind.</summary>
/// <param name="Alt">There is more to it than the number: a charge that lies out, or a sentry that throws grenades.</param>
public readonly record struct GadgetEntry(int Count, bool Alt, bool Locked, SupportKind? Support)
{
    public bool Usable => !Locked && (Count >= 1 || Alt);
}

/// <summary>What the wheel wants done in this frame.</summary>
public readonly record struct GadgetCommand(GadgetSlot Slot, bool Pressed, bool Held)
{
    public bool Any => Pressed || Held;
}

/// <summary>What is true of every gadget.</summary>
public static class GadgetWheelRules
{
    public const int SlotCount = 7;

    /// <summary>How far a stick is pushed to open the wheel, and at least to point at something.</summary>
    public const float PadOpenStick = 0.55f, PadPickStick = 0.4f;

    /// <summary>The wheel on the glass: how large its places are, and what lies free between them.</summary>
    public const float TouchItem = 116f, TouchGap = 16f;

    /// <summary>What comes next when one has run out.</summary>
    private static readonly GadgetSlot[] AdvanceOrder = [GadgetSlot.Frag, GadgetSlot.Flash, GadgetSlot.C4, GadgetSlot.Support, GadgetSlot.Claymore, GadgetSlot.Sentry, GadgetSlot.Rocket];

    /// <summary>It is taken into the hand, and then placed or fired.</summary>
    public static bool IsHandItem(GadgetSlot slot) => slot is GadgetSlot.Claymore or GadgetSlot.Sentry or GadgetSlot.Rocket;

    /// <summary>How far the places lie from the middle, so that neither they nor what is in the middle touch each other.</summary>
    public static float RingRadius(float item, float gap, float middle) =>
        Math.Max((item + gap) / (2f * MathF.Sin(MathF.PI / SlotCount)), (item + middle) * 0.5f + gap);

    /// <summary>Degrees, counted from the right against the clock.</summary>
    public static float SlotAngle(int slot) => 90f - slot * 360f / SlotCount;

    /// <summary>-1 for a stick that is let go.</summary>
    public static int SlotFromStick(Vector2 stick)
    {
        if (stick.LengthSquared() < PadPickStick * PadPickStick) return -1;
        var angle = MathF.Atan2(stick.Y, stick.X) * Maths.RadiansToDegrees;
        var (best, least) = (0, float.MaxValue);
        for (var slot = 0; slot < SlotCount; slot++)
        {
            var off = MathF.Abs(Maths.DeltaAngle(angle, SlotAngle(slot)));
            if (off < least - 0.001f) (best, least) = (slot, off);
        }

        return best;
    }

    public static GadgetSlot Advance(GadgetSlot ready, ReadOnlySpan<GadgetEntry> entries)
    {
        if (entries[(int)ready].Usable) return ready;
        foreach (var slot in AdvanceOrder)
            if (entries[(int)slot].Usable) return slot;
        return ready;
    }

    public static string Name(GadgetSlot slot, in GadgetEntry entry) => slot switch
    {
        GadgetSlot.Frag => "FRAG",
        GadgetSlot.Flash => "FLASHBANG",
        GadgetSlot.C4 => entry is { Alt: true, Count: 0 } ? "C4 REMOTE" : "C4",
        GadgetSlot.Claymore => "CLAYMORE",
        GadgetSlot.Sentry => entry.Alt ? "GRENADE SENTRY" : "SENTRY GUN",
        GadgetSlot.Support => entry.Support switch { SupportKind.CarePackage => "CARE PACKAGE", SupportKind.GuidedMissile => "GUIDED MISSILE", _ => "AIR STRIKE" },
        _ => "ROCKET LAUNCHER",
    };

    /// <summary>Why it can't be had.</summary>
    public static string DenyText(GadgetSlot slot, in GadgetEntry entry, int unlockRank) => entry.Locked ? $"{Name(slot, entry)} unlocks at rank {unlockRank}" : slot switch
    {
        GadgetSlot.Frag => "No frags - buy more at the equipment armory",
        GadgetSlot.Flash => "No flashbangs - buy more at the equipment armory",
        GadgetSlot.C4 => "No C4 - buy more at the equipment armory",
        GadgetSlot.Claymore => "No claymores - buy more at the equipment armory",
        GadgetSlot.Sentry => "No sentry - buy one at the equipment armory",
        GadgetSlot.Support => "No air support - buy one at the support armory",
        _ => "No rocket launcher - buy one at the equipment armory",
    };
}
