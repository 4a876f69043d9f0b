namespace Quellor;

/// <summary>What the announcer can say. The numbers are those of the recordings.</summary>
public enum RadioLine
{
    None, WatchYourSix, HostilesInbound, TakeOutThatSniper, TangoDown, AreaClear, GetToExtraction, EnemyHelicopterInbound, TargetNeutralized,
    EnemyUavOverhead, ArtilleryStrikeInbound, WatchYourAmmo, EnemyChopperDown, GoodWorkSoldier, SniperDown, LosingGround, EnemyOnTheMove,
    ObjectiveSecured, ObjectiveLost, CarePackageInbound, MissionAccomplished, AirSupportInbound, SecureThePerimeter, HoldYourPosition, FireAtWill,
    UnderAttack, EnteringHostileTerritory, OnYourOwn, AllClear, TroopsInContact, FortyMikeMike,
}

/// <summary>How urgent each line is, and how soon it may come again.</summary>
internal static class RadioLineRules
{
    /// <summary>No line repeats sooner, in seconds, save the two that matter most.</summary>
    private const float LineRepeat = 20f;

    /// <summary>By line: urgency (the higher wins), then seconds.</summary>
    private static readonly (int Priority, float Cooldown)[] Rows =
    [
        /* None                     */ (3, 4f),
        /* WatchYourSix             */ (6, 30f),
        /* HostilesInbound          */ (6, 4f),
        /* TakeOutThatSniper        */ (5, 25f),
        /* TangoDown                */ (3, 8f),
        /* AreaClear                */ (6, 4f),
        /* GetToExtraction          */ (3, 4f),
        /* EnemyHelicopterInbound   */ (8, 4f),
        /* TargetNeutralized        */ (3, 8f),
        /* EnemyUavOverhead         */ (5, 25f),
        /* ArtilleryStrikeInbound   */ (8, 12f),
        /* WatchYourAmmo            */ (4, 60f),
        /* EnemyChopperDown         */ (7, 4f),
        /* GoodWorkSoldier          */ (6, 4f),
        /* SniperDown               */ (5, 4f),
        /* LosingGround             */ (9, 20f),
        /* EnemyOnTheMove           */ (6, 4f),
        /* ObjectiveSecured         */ (3, 4f),
        /* ObjectiveLost            */ (3, 4f),
        /* CarePackageInbound       */ (5, 10f),
        /* MissionAccomplished      */ (6, 4f),
        /* AirSupportInbound        */ (7, 10f),
        /* SecureThePerimeter       */ (4, 4f),
        /* HoldYourPosition         */ (5, 4f),
        /* FireAtWill               */ (6, 4f),
        /* UnderAttack              */ (6, 4f),
        /* EnteringHostileTerritory */ (8, 4f),
        /* OnYourOwn                */ (10, 4f),
        /* AllClear                 */ (6, 4f),
        /* TroopsInContact          */ (6, 4f),
        /* FortyMikeMike            */ (4, 120f),
    ];

    public static int Priority(RadioLine line) => Row(line).Priority;

    public static float Cooldown(RadioLine line) =>
        line is RadioLine.OnYourOwn or RadioLine.LosingGround ? Row(line).Cooldown : Math.Max(Row(line).Cooldown, LineRepeat);

    /// <summary>The recording of a line, or null.</summary>
    public static SoundClip? Clip(RadioLine line) => line < RadioLine.AllClear
        ? At("Voice/radio__line", (int)line - 1)
        : At("Voice/radio__extra", line - RadioLine.AllClear);

    private static SoundClip? At(string key, int index) =>
        SoundBank.Lib?.Clips(key) is { } clips && (uint)index < (uint)clips.Length ? clips[index] : null;

    private static (int Priority, float Cooldown) Row(RadioLine line) => Rows[(int)line];
}
