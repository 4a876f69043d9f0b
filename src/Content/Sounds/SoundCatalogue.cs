/*
 * Builds the sound library and the tables that lead from game effects, gun types and weapon names
 * to recording keys. Register hands Build to Assets when the code is loaded; Build lets each group
 * of sounds add its recipes to one Recordings and copies the result into the library. Once the
 * first scene is there, PrepareCommon starts a thread that has the samples of the common folders
 * made ahead of time. The tables are tied together by plain strings, so a renamed key or gun id
 * has to be changed everywhere it is named.
 */
namespace Quellor.Content;

/// <summary>Puts all recordings in one library, and says which of them serve what.</summary>
internal static class SoundCatalogue
{
    /// <summary>
    /// One empty array shared by the effects that go through Map, which have no separate recording
    /// for far away.
    /// </summary>
    private static readonly string[] NoFar = [];
    private static readonly string[] FarBlasts = ["Explosions/explosion__far"];

    /// <summary>What a fight needs at once, in the order in which it is made ready.</summary>
    private static readonly string[] CommonFolders = ["UI", "Hits", "Foley", "GunMech", "Guns", "Impacts", "Bullets", "Casing", "Explosions", "Grenade", "Body", "Debris", "Boss"];

    /// <summary>
    /// Build is passed on as a method and not called here, so registering costs nothing by itself.
    /// </summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Assets.Define("SoundLibrary", Build);

    /// <summary>Makes the common recordings beside the game, so that no first shot comes late. Nobody needs them where nothing is heard.</summary>
    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void PrepareCommon()
    {
        // The library is taken into a local once, so the thread works through that very one,
        // whatever SoundBank.Lib holds later.
        if (Mixer.Output is null || SoundBank.Lib is not { } library) return;
        // As a background thread it doesn't keep the process alive when the game quits in the
        // middle of the work, and its low priority leaves the processor to the game first.
        new Thread(() => Prepare(library)) { Name = "Recordings", IsBackground = true, Priority = ThreadPriority.BelowNormal }.Start();
    }

    /// <summary>
    /// Reading the length of a clip's samples is enough to have them made; the number itself is
    /// thrown away. Folders that aren't in CommonFolders, such as Voice, Enemy and Ambience, are
    /// left until something plays them.
    /// </summary>
    internal static void Prepare(SoundLibrary library)
    {
        // The folders are the outer loop so that their order decides: all of UI is done before
        // Hits begins, however the sets are mixed in the library. The slash added to the name
        // keeps a folder from matching a longer one that starts alike.
        foreach (var folder in CommonFolders)
            foreach (var set in library.sets)
                if (set.key.StartsWith(folder + "/", StringComparison.Ordinal))
                    foreach (var clip in set.clips) _ = clip.Samples.Length;
    }

    /// <summary>
    /// Quick, because the Record calls store recipes and make no samples. Each call gives a new
    /// library with clips of its own, so samples made for one library don't serve another.
    /// </summary>
    internal static SoundLibrary Build()
    {
        // Passed through all the groups below, each of which adds to its list. The order of the
        // calls is the order of the sets in the library.
        var recordings = new Recordings();
        GunSounds.Record(recordings);
        MechanismSounds.Record(recordings);
        ImpactSounds.Record(recordings);
        FoleySounds.Record(recordings);
        BlastSounds.Record(recordings);
        InterfaceSounds.Record(recordings);
        VoiceSounds.Record(recordings);
        AirBossSounds.Record(recordings);
        DeviceSounds.Record(recordings);
        AmbienceSounds.Record(recordings);
        // The sets are copied out here, so a group that records after this point would be missing.
        // Aliases and keywordGuns are flat lists laid out in pairs, such as "sentry" with "lmg";
        // add or remove two entries at a time, or all that follow shift. ClassDefaults and the
        // second of each keyword pair are ids from GunVoices.
        return new SoundLibrary
        {
            sets = [.. recordings.Sets],
            sfx = Effects,
            bends = Bends,
            guns = GunVoices,
            weapons = WeaponVoices,
            aliases = ["GunMech/bolt__ar", "GunMech/bolt__rifle", "GunMech/magout__ar", "GunMech/magout__rifle", "Foley/step__concrete", "Foley/walk__concrete"],
            classDefaults = ["pistol", "smg", "ar", "shotgun", "dmr", "lmg"],
            keywordGuns = ["sentry", "lmg", "minigun", "minigun", "sniper", "sniper", "shotgun", "shotgun", "pistol", "pistol"],
        };
    }

    /// <summary>
    /// Map serves effects with one key and nothing for far away; the explosion and the two enemy
    /// shots have a far recording and are written out. Pitch ranges meet those in Bends edge to
    /// edge: the explosion keeps 0.5 to 1.3, with bends below and above it, and WeaponSwap stops at
    /// 1.4, where the menu step takes over. Move one edge and the other has to move with it.
    /// </summary>
    private static SoundLibrary.SfxMap[] Effects =>
    [
        Map(Sfx.HitMarker,      "Hits/hit__marker"),
        Map(Sfx.HeadshotMarker, "Hits/hit__head"),
        Map(Sfx.KillMarker,     "Hits/hit__kill"),
        Map(Sfx.DryFire,        "GunMech/dryfire__all"),
        Map(Sfx.MagOut,         "GunMech/magout__rifle"),
        Map(Sfx.MagIn,          "GunMech/magin__rifle"),
        Map(Sfx.BoltRack,       "GunMech/bolt__rifle"),
        Map(Sfx.ShellIn,        "GunMech/shellin__all"),
        Map(Sfx.WeaponSwap,     "GunMech/swap__all", to: 1.4f),
        Map(Sfx.Footstep,       "Foley/walk__concrete"),
        Map(Sfx.Land,           "Foley/land__rocks"),
        Map(Sfx.Hurt,           "Hits/player__hurt"),
        Map(Sfx.Buy,            "UI/ui__buy"),
        Map(Sfx.Deny,           "UI/ui__deny"),
        Map(Sfx.WaveStart,      "UI/stinger__wavestart"),
        Map(Sfx.WaveEnd,        "UI/stinger__waveend"),
        Map(Sfx.Pickup,         "UI/pickup__item"),
        Map(Sfx.Downed,         "Hits/player__downed"),
        Map(Sfx.ReviveDone,     "UI/ui__confirm"),
        new(Sfx.Explosion,      ["Explosions/explosion__near"], FarBlasts, 1f, 0.5f, 1.3f),
        Map(Sfx.Beep,           "Device/drone__beep"),
        new(Sfx.EnemyShot,      ["Guns/ar__near"], ["Guns/ar__far"], 0.9f, 0.5f, 2f),
        new(Sfx.HeavyShot,      ["Guns/br__near"], ["Guns/br__far"], 1f, 0.5f, 2f),
        Map(Sfx.Ricochet,       "Bullets/ricochet__hit"),
        Map(Sfx.FleshHit,       "Impacts/impact__flesh"),
        Map(Sfx.ArmorHit,       "Impacts/armor__hit"),
        Map(Sfx.UiClick,        "UI/ui__click"),
        Map(Sfx.UiConfirm,      "UI/ui__confirm"),
        Map(Sfx.UiBack,         "UI/ui__back"),
        Map(Sfx.ShieldHit,      "Body/shield__hit"),
        Map(Sfx.BodyFall,       "Body/body__fall"),
        Map(Sfx.Breath,         "Body/breath__calm"),
        Map(Sfx.Debris,         "Debris/debris__fall"),
        Map(Sfx.Casing,         "GunMech/casing__all"),
        Map(Sfx.GrenadeBounce,  "Grenade/bounce__hard"),
    ];

    /// <summary>Where an effect is asked for far from its own pitch, something else is meant: a small blast, a step in a menu.</summary>
    private static SoundLibrary.PitchBend[] Bends =>
    [
        new(Sfx.Explosion,  1.3f, 4f,   "Explosions/burst__small"),
        new(Sfx.Explosion,  0.1f, 0.5f, "Explosions/explosion__vehicle", 0.9f),
        new(Sfx.WeaponSwap, 1.4f, 3f,   "UI/ui__nav"),
    ];

    /// <summary>
    /// The id does double duty: WeaponVoices and the lists in Build refer to it, and Voice makes
    /// the keys of the shots from it. The last three are written out because their keys don't
    /// follow that pattern; "choke", for one, borrows the shots of "shotgun" and has no recordings
    /// under its own name.
    /// </summary>
    private static SoundLibrary.GunVoice[] GunVoices =>
    [
        //    id          mechanism                                     loudness
        Voice("pistol",   "pistol", "GunMech/bolt__pistol",             0.80f),
        Voice("magnum",   "pistol", "GunMech/bolt__pistol",             0.95f),
        Voice("mp",       "pistol", "GunMech/bolt__pistol",             0.72f),
        Voice("smg",      "rifle",  "GunMech/bolt__rifle",              0.76f),
        Voice("pdw",      "rifle",  "GunMech/bolt__rifle",              0.74f),
        Voice("ar",       "rifle",  "GunMech/bolt__rifle",              0.85f),
        Voice("br",       "rifle",  "GunMech/bolt__rifle",              0.92f),
        Voice("dmr",      "rifle",  "GunMech/bolt__rifle",              0.95f),
        Voice("sniper",   "rifle",  "GunMech/rack__rifle",              1.00f),
        Voice("shotgun",  "rifle",  "GunMech/pump__shotgun",            1.00f),
        Voice("drum",     "lmg",    "GunMech/chamber__shotgun",         0.92f),
        Voice("lmg",      "lmg",    "GunMech/bolt__lmg",                0.88f),
        Voice("minigun",  "lmg",    "GunMech/bolt__lmg",                0.80f),
        // Shot that loads itself: nothing is pumped.
        new("choke", "Guns/shotgun__near", "Guns/shotgun__far", "GunMech/magout__rifle", "GunMech/magin__rifle", "GunMech/chamber__shotgun", "Guns/shotgun__supp", "Guns/shotgun__suppfar"),
        new("launcher", "Guns/launcher__near", "", "GunMech/magout__lmg", "GunMech/shellin__all", "GunMech/chamber__shotgun", "", ""),
        new("crossbow", "Guns/crossbow__near", "", "GunMech/magout__rifle", "GunMech/magin__rifle", "GunMech/rack__rifle", "", ""),
    ];

    /// <summary>
    /// Weapons that share a gun voice are told apart by pitch alone: Dirk6 is the pistol at 1.14,
    /// Glaive10 the same pistol at 0.86. No two weapons on one voice have the same pitch here; keep
    /// it so when adding one. The second name must be an id from GunVoices.
    /// </summary>
    private static SoundLibrary.WeaponVoice[] WeaponVoices =>
    [
        Bind("Pike9",     "pistol",  1.00f), Bind("Dirk6",     "pistol",  1.14f), Bind("Glaive10", "pistol", 0.86f),
        Bind("Poleaxe44", "magnum",  1.00f), Bind("Halberd5",  "magnum",  0.84f),
        Bind("Gnat",      "mp",      1.12f), Bind("Gadfly",    "mp",      0.94f), Bind("Skeeter",  "mp",     1.02f),
        Bind("Wasp",      "smg",     1.10f), Bind("Mantis",    "smg",     0.92f), Bind("Cicada",   "smg",    1.20f), Bind("Locust", "pdw", 1.00f),
        Bind("Kestrel",   "ar",      1.00f), Bind("Harrier",   "ar",      1.08f), Bind("Osprey",   "ar",     0.88f), Bind("Shrike", "ar",  1.15f), Bind("Goshawk", "br", 1.00f),
        Bind("Bison",     "lmg",     1.06f), Bind("Warthog",   "lmg",     1.16f), Bind("Mammoth",  "lmg",    0.86f),
        Bind("Mauler",    "shotgun", 1.00f), Bind("Winnower",  "choke",   1.12f), Bind("Ravager",  "drum",   0.86f), Bind("Thresher", "drum", 1.06f),
        Bind("Homestead", "sniper",  1.14f), Bind("Farwatch",  "sniper",  0.92f), Bind("Longreach", "dmr",   0.94f), Bind("Keeneye", "dmr",  1.04f), Bind("Crosswind", "dmr", 1.16f),
        Bind("MG_GrenadeLauncher_Rimeyard", "launcher", 1f), Bind("MG_LockOn_Stillcrane", "launcher", 0.85f),
        Bind("E_Thunderer", "minigun", 0.8f),
        Bind("MG_Crossbow_Dustline",        "crossbow", 1f), Bind("MG_Minigun_Panefall",  "minigun",  1f),
    ];

    /// <summary>
    /// The defaults leave a wide pitch range, 0.4 to 2.6. Only WeaponSwap narrows it, to make room
    /// for its bend.
    /// </summary>
    private static SoundLibrary.SfxMap Map(Sfx effect, string key, float from = 0.4f, float to = 2.6f) => new(effect, [key], NoFar, 1f, from, to);

    /// <summary>
    /// Spells out the keys from two words. For "sniper" with size "rifle" the shots are
    /// Guns/sniper__near, __far, __supp and __suppfar, and the magazine is GunMech/magout__rifle
    /// and magin__rifle, shared with other guns of that size. The bolt is given in full because it
    /// differs within a size: the shotgun counts as "rifle" but is pumped.
    /// </summary>
    private static SoundLibrary.GunVoice Voice(string id, string size, string bolt, float volume) =>
        new(id, $"Guns/{id}__near", $"Guns/{id}__far", $"GunMech/magout__{size}", $"GunMech/magin__{size}", bolt, $"Guns/{id}__supp", $"Guns/{id}__suppfar", volume);

    /// <summary>Tuned by ear to the guns as they are, so a gun's own synthesised pitch isn't reckoned in.</summary>
    private static SoundLibrary.WeaponVoice Bind(string weapon, string gun, float pitch) => new(weapon, gun, pitch, 1f, 0f);
}
