namespace Quellor;

/// <summary>How far and how fast a fair client acts. The host tests every request against these; the limits leave room for a bad line.</summary>
public static partial class CoopGuardRules
{
    /// <summary>Metres from the player's chest to where a shot or blow may start, and from the player to a station.</summary>
    public const float ShotReach = 5f, InteractReach = 14f;

    public const float ChestHeight = 1f;

    /// <summary>Seconds after the host has moved a player in which places aren't tested.</summary>
    public const float TeleportGrace = 2.5f;

    /// <summary>Seconds by which a client may see the past when it fires. What a bad line has to send again comes that late, and all behind it.</summary>
    public const float RewindMax = 1.2f;

    /// <summary>Share of its interval that a shot costs, and the most that can be saved up.</summary>
    public const float ShotHeadroom = 0.5f, ShotCap = 1.5f;

    public const float MeleeCost = 0.3f, MeleeCap = 1.5f;
    public const float GearCost = 0.3f, GearCap = 1.5f;
    public const float SupportCost = 2f, SupportCap = 6f;

    /// <summary>Seconds that a player may spend on acting; they come back at one a second.</summary>
    public struct Credit
    {
        public float have;
        public float at;
        public bool started;
    }

    public static bool Within(Vector3 offset, float reach) => offset.LengthSquared() <= reach * reach;

    public static bool OriginOk(Vector3 offset, float sinceMove) =>
        Maths.IsFinite(offset) && (sinceMove is >= 0f and < TeleportGrace || Within(offset, ShotReach));

    public static bool Take(ref Credit credit, float now, float cost, float cap)
    {
        if (!float.IsFinite(now)) return false;
        if (!credit.started) credit = new Credit { have = cap, at = now, started = true };
        else if (now > credit.at) (credit.have, credit.at) = (Math.Min(cap, credit.have + now - credit.at), now);
        cost = cost > 0f ? cost : 0f;
        if (credit.have + 0.0001f < cost) return false;
        credit.have -= cost;
        return true;
    }

    public static float ShotCost(float fireInterval, float burstInterval, bool burst)
    {
        var interval = burst && burstInterval > 0f && burstInterval < fireInterval ? burstInterval : fireInterval;
        if (!(interval > 0f) || float.IsInfinity(interval)) interval = 0.05f;
        return Math.Max(0.02f, interval * ShotHeadroom);
    }

    /// <summary>Keeps valid perks only, and no more than a player can hold.</summary>
    public static int SanitizePerkMask(int mask, int valid, int most)
    {
        var kept = 0;
        for (var bit = 0; bit < 31 && most > 0; bit++)
        {
            if ((mask & valid & 1 << bit) == 0) continue;
            kept |= 1 << bit;
            most--;
        }

        return kept;
    }
}
