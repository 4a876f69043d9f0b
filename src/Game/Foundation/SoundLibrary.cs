namespace Quellor;

/// <summary>
/// The catalogue of recorded clips: which keys there are, and which of them serve each effect and each gun.
/// Authored content, found by the name "SoundLibrary"; the game works without.
/// </summary>
public sealed partial class SoundLibrary
{
    private static SoundLibrary? _instance;
    private static bool _loaded;

    public ClipSet[] sets = [];
    public SfxMap[] sfx = [];
    public KeyTrim[] trims = [];
    public PitchBend[] bends = [];
    public GunVoice[] guns = [];
    public WeaponVoice[] weapons = [];

    /// <summary>A gun voice for each weapon class, for weapons not listed above.</summary>
    public string[] classDefaults = [];

    /// <summary>Pairs: a lower-case part of a weapon's name, then a gun voice. For weapons created at run time.</summary>
    public string[] keywordGuns = [];

    /// <summary>Pairs: a key that is asked for, then the key whose clips serve it.</summary>
    public string[] aliases = [];

    private Dictionary<string, SoundClip[]>? _byKey;
    private readonly Dictionary<Sfx, SfxMap> _bySfx = [];
    private readonly Dictionary<string, GunVoice> _byGun = [];
    private readonly Dictionary<string, WeaponVoice> _byWeapon = [];
    private readonly Dictionary<string, float> _byTrim = [];

    /// <summary>The library, or null when the game has none.</summary>
    public static SoundLibrary? I
    {
        get
        {
            if (_loaded) return _instance;
            _loaded = true;
            return _instance = Assets.Load<SoundLibrary>("SoundLibrary");
        }
    }

    /// <summary>The clips of a key, or null.</summary>
    public SoundClip[]? Clips(string? key)
    {
        Index();
        return string.IsNullOrEmpty(key) ? null : _byKey!.GetValueOrDefault(key);
    }

    public bool Has(string? key) => Clips(key) is not null;

    /// <summary>Any clip of the key.</summary>
    public SoundClip? Pick(string? key) => Clips(key) is { } clips ? clips[Dice.Effects.Range(0, clips.Length)] : null;

    /// <summary>Any clip of all these keys, each as likely as the next.</summary>
    public SoundClip? Pick(string[] keys)
    {
        var total = 0;
        foreach (var key in keys) total += Clips(key)?.Length ?? 0;
        if (total == 0) return null;
        var left = Dice.Effects.Range(0, total);
        foreach (var key in keys)
        {
            if (Clips(key) is not { } clips) continue;
            if (left < clips.Length) return clips[left];
            left -= clips.Length;
        }

        return null;
    }

    public SfxMap? Map(Sfx effect)
    {
        Index();
        return _bySfx.GetValueOrDefault(effect);
    }

    /// <summary>The other sound that serves this effect at this pitch, if there is one.</summary>
    public PitchBend? Bend(Sfx effect, float pitch)
    {
        foreach (var bend in bends)
            if (bend.sfx == effect && bend.minPitch <= pitch && pitch <= bend.maxPitch && Has(bend.key)) return bend;
        return null;
    }

    /// <summary>How loud the clips of a key are played.</summary>
    public float Trim(string key)
    {
        Index();
        return _byTrim.GetValueOrDefault(key, 1f);
    }

    public GunVoice? Gun(string? id)
    {
        Index();
        return string.IsNullOrEmpty(id) ? null : _byGun.GetValueOrDefault(id);
    }

    /// <summary>The voice of a weapon: its own, which a gold one shares, that of the gun it is modelled on, or that of its class.</summary>
    public GunVoice? VoiceFor(WeaponData? weapon, out float pitch, out float volume)
    {
        Index();
        (pitch, volume) = (1f, 1f);
        var scale = 1f;
        // A chain of stand-ins that leads back to itself ends after a few steps.
        for (var steps = 0; weapon is not null && !_byWeapon.ContainsKey(weapon.Name) && weapon.rewardArtProxy.Live() is { } proxy && proxy != weapon && steps < 8; steps++)
        {
            scale *= VoicePitch(weapon.rewardMech);
            weapon = proxy;
        }

        if (weapon is null) return null;
        var voice = BoundVoice(weapon, ref pitch, ref volume) ?? KeywordVoice(weapon.Name) ?? ClassVoice((int)weapon.weaponClass);
        pitch *= scale;
        return voice;
    }

    /// <summary>Builds the look-ups from the authored tables, once.</summary>
    public void Index()
    {
        if (_byKey is not null) return;
        _byKey = [];
        foreach (var set in sets)
            if (set.key.Length > 0 && set.clips.Length > 0) _byKey[set.key] = set.clips;
        for (var i = 0; i + 1 < aliases.Length; i += 2)
            if (aliases[i].Length > 0 && _byKey.TryGetValue(aliases[i + 1], out var clips)) _byKey.TryAdd(aliases[i], clips);
        foreach (var map in sfx) _bySfx[map.sfx] = map;
        foreach (var gun in guns)
            if (gun.id.Length > 0) _byGun[gun.id] = gun;
        foreach (var weapon in weapons)
            if (weapon.weapon.Length > 0) _byWeapon[weapon.weapon] = _byWeapon[RewardGunRules.GoldAsset(weapon.weapon)] = weapon;
        foreach (var trim in trims)
            if (trim.key.Length > 0) _byTrim[trim.key] = trim.volume;
    }

    private GunVoice? BoundVoice(WeaponData weapon, ref float pitch, ref float volume)
    {
        if (!_byWeapon.TryGetValue(weapon.Name, out var bound) || Gun(bound.gun) is not { } voice) return null;
        var ratio = bound.soundPitchAtBuild > 0.01f ? weapon.soundPitch / bound.soundPitchAtBuild : 1f;
        pitch = Math.Clamp(bound.pitch * MathF.Sqrt(Math.Max(ratio, 0.05f)), 0.7f, 1.35f);
        volume = bound.volume;
        return voice;
    }

    private GunVoice? KeywordVoice(string weapon)
    {
        for (var i = 0; i + 1 < keywordGuns.Length; i += 2)
            if (keywordGuns[i].Length > 0 && weapon.Contains(keywordGuns[i], StringComparison.OrdinalIgnoreCase) && Gun(keywordGuns[i + 1]) is { } voice) return voice;
        return null;
    }

    private GunVoice? ClassVoice(int weaponClass) => (uint)weaponClass < (uint)classDefaults.Length ? Gun(classDefaults[weaponClass]) : null;

    private static float VoicePitch(RewardGunMech mech) => mech == RewardGunMech.AkimboIncendiary ? 0.9f : 1f;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_instance, _loaded) = (null, false);
}
