namespace Quellor;

/// <summary>What fills both hands of a player, so that there is none left for a gun.</summary>
public enum CarriedGear : byte { None, Sentry, GrenadeSentry, Missile }

/// <summary>
/// What a player's hands do, for all to see. What is over in a moment is counted, from 3 on to 0 again, so that nobody misses it and nobody
/// sees it twice.
/// </summary>
/// <param name="Fires">The gun jumps as often as it fires.</param>
/// <param name="Throws">How often something has left his hand.</param>
/// <param name="Blows">How often he has struck with the knife.</param>
/// <param name="Plants">How often he has put something down.</param>
public readonly record struct HandActs(bool Fires = false, int Throws = 0, int Blows = 0, int Plants = 0);

/// <summary>
/// How hands travel and how they move on other screens. All that changes with the gun in hand goes in one number, so that it arrives together:
/// attachments in bits 0 to 11, gear from 12 on, acts from 16 on, paint from 24 on.
/// </summary>
public static class NetAnimRules
{
    private const int GearShift = 12, GearMask = 0xf, ActShift = 16, CountMask = 3;

    /// <summary>Seconds for which a shot counts as firing: as long as the fastest change that others are told of.</summary>
    private const float FiringHold = 0.15f;

    private const float ShortestSwap = 0.3f, LongestSwap = 1.2f, LowerShare = 0.35f, ShortestWay = 0.12f;

    /// <param name="held">What <see cref="GunSkinRules.PackHeld"/> says of the gun.</param>
    public static int Pack(int held, CarriedGear gear, in HandActs acts) => held | (int)gear << GearShift
        | ((acts.Fires ? 1 : 0) | (acts.Throws & CountMask) << 2 | (acts.Blows & CountMask) << 4 | (acts.Plants & CountMask) << 6) << ActShift;

    public static int AttachmentsOf(int word) => word & (1 << GearShift) - 1;

    public static CarriedGear GearOf(int word) => (CarriedGear)(word >> GearShift & GearMask) is var gear and <= CarriedGear.Missile ? gear : CarriedGear.None;

    public static HandActs ActsOf(int word)
    {
        var acts = word >> ActShift;
        return new HandActs((acts & 1) != 0, acts >> 2 & CountMask, acts >> 4 & CountMask, acts >> 6 & CountMask);
    }

    /// <param name="frame">Seconds that this frame has taken. Others are told of each shot in the one after it, however late that comes.</param>
    public static bool FiringNow(float now, float lastShot, float frame) => now - lastShot is >= 0f and var since && since < Math.Max(FiringHold, 1.5f * frame);

    /// <summary>Seconds in which a gun goes down, and in which the next one comes up.</summary>
    public static (float Lower, float Raise) SwapTimes(float equipTime)
    {
        var whole = Math.Clamp(equipTime, ShortestSwap, LongestSwap);
        var lower = Math.Max(ShortestWay, LowerShare * whole);
        return (lower, Math.Max(ShortestWay, whole - lower));
    }

    /// <summary>Seconds from one jump of a firing gun to the next. Nobody pulls a trigger faster than four times a second for long.</summary>
    public static float KickInterval(bool automatic, float fireInterval) => Math.Max(fireInterval > 0f ? fireInterval : 0.12f, automatic ? 0.05f : 0.25f);

    public static float KickScale(float recoilVertical) => Math.Clamp(recoilVertical / 1.5f, 0.4f, 1.6f);

    /// <summary>Tells what is new in a count; the first look only learns where it stands.</summary>
    public struct Counter
    {
        private int? _last;

        /// <summary>How often it has happened since the last look; four times look like none.</summary>
        public int New(int count)
        {
            var before = _last ?? count;
            _last = count;
            return count - before & CountMask;
        }
    }
}
