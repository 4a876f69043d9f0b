namespace Quellor;

/// <summary>What a late wave is about.</summary>
public enum WaveTheme : byte
{
    None, Blitz, SniperNest, ShieldWall, GasAttack, AirRaid, Stealth, HeavyArmour, DogHunt, Horde, Siege, Command, Demolition, NightRaid,
    CombinedArms, DroneSwarm,
}

/// <summary>How hard a themed wave is for its place in the run.</summary>
public enum WaveBeat : byte { Normal, Hard, Spike, Breather, Boss, GunLine }

/// <summary>One wave of a map's plan. The first theme spends first and names the wave first.</summary>
public readonly record struct WaveRow(int wave, WaveBeat beat, WaveTheme a, WaveTheme b, WaveTheme c)
{
    public int Count => (a == WaveTheme.None ? 0 : 1) + (b == WaveTheme.None ? 0 : 1) + (c == WaveTheme.None ? 0 : 1);

    public WaveTheme[] Themes => Array.FindAll([a, b, c], theme => theme != WaveTheme.None);

    public bool Has(WaveTheme theme) => a == theme || b == theme || c == theme;
}

/// <summary>One kind of enemy that a theme may bring.</summary>
public readonly record struct KitRow
{
    public EnemyRole role { get; init; }

    /// <summary>Members of one placement, for a lone player with a companion.</summary>
    public int count { get; init; }

    public SpawnTactic tactic { get; init; }
    public bool elite { get; init; }
    public EnemyVariant variant { get; init; }
    public int from { get; init; }

    /// <summary>Placements that the theme makes before it spends freely.</summary>
    public int min { get; init; }

    /// <summary>Most placements at wave 22, and at wave 99.</summary>
    public int max22 { get; init; }

    public int max99 { get; init; }

    /// <summary>The push of its first placement, 0 to 3; -1 for an announced push of its own.</summary>
    public int push { get; init; }

    /// <summary>Comes only when the wave has no other theme.</summary>
    public bool single { get; init; }

    /// <summary>On maps with a plan of their own it comes only from this wave on.</summary>
    public int fromOwnOrder { get; init; }

    public bool Bomber => variant == EnemyVariant.Bomber;

    public float Cost => count * (Bomber ? WaveThemes.BomberCost : WaveThemes.Weight(role, elite, variant));

    public int MaxAt(int wave) => Maths.RoundToInt(Maths.Lerp(max22, max99, WaveThemes.Progress(wave)));

    public GroupDef Group() => new(role, count, tactic, elite, variant);
}

/// <summary>A theme: how it feels, and whom it brings.</summary>
public sealed class ThemeDef(WaveTheme id, string name)
{
    public WaveTheme id { get; } = id;

    /// <summary>Shown as the wave's name.</summary>
    public string name { get; } = name;

    /// <summary>What it throws at the players. Like the next, it is for whoever reads the themes: no screen shows it.</summary>
    public string threat { get; init; } = "";

    /// <summary>How it is beaten.</summary>
    public string counter { get; init; } = "";

    /// <summary>In the order in which the theme spends.</summary>
    public KitRow[] kit { get; init; } = [];

    /// <summary>Shares of riflemen, breachers and stalkers among the plain soldiers.</summary>
    public float std { get; init; } = 1f;

    public float rsh { get; init; }
    public float flk { get; init; }

    /// <summary>Factor on the number of plain soldiers.</summary>
    public float rifles { get; init; } = 1f;

    /// <summary>Added to the enemies allowed at once.</summary>
    public int aliveDelta { get; init; }

    /// <summary>Seconds between pushes, and between two enemies.</summary>
    public float gap { get; init; } = 7f;

    public float interval { get; init; } = 0.5f;
    public int bodyCapExtra { get; init; }
    /// <summary>Haze, Rush or Pack, of which a wave with several themes has the first; Swarm only as long as the theme is alone. No other has an effect here.</summary>
    public WaveModifier modifier { get; init; }

    /// <summary>Directions from which the last push comes.</summary>
    public int climaxDirections { get; init; } = 2;

    /// <summary>Factor on how much the whole wave can take and deal.</summary>
    public float scale { get; init; } = 1f;

    /// <summary>First wave with a mortar team, and with a troop helicopter; 0 for never.</summary>
    public int mortarFrom { get; init; }

    public int heliFrom { get; init; }

    /// <summary>The mortar team comes also when other themes share the wave.</summary>
    public bool mortarInMix { get; init; } = true;

    public bool noGunship { get; init; }
    public bool noWardens { get; init; }
}
