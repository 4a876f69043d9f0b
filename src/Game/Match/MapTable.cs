/*
 * Holds the fixed table of playable maps, one entry each, with the numbers that set a map's
 * difficulty, pay, unlocking and starting kit. It has no logic of its own: other classes take an
 * entry and read its fields. The scene loader turns a scene name into an entry and passes its id
 * to MapPackDelivery, which decides whether the map or a notice is loaded. MapStartKit works out
 * the long gun and the kit's text from the start fields and unlockRank. The id and sceneName are
 * therefore keys shared with tables elsewhere, and must change together with them.
 */
namespace Quellor;

/// <summary>The ten maps, easiest first. The order is part of the game: unlocks and pay follow it.</summary>
public static partial class MapCatalog
{
    /// <summary>
    /// Built once, when the class is initialized, and the same array and entries go to every
    /// caller, so a write to an entry would be seen everywhere. Down the list unlockRank,
    /// healthMult, bossHealthMult, rewardMult and startCash rise with each map, while tier and
    /// startArmor never fall; a new map has to fit in at its place. It also needs a row in
    /// PlayZones under its exact sceneName, as that lookup minds case, and its id in a pack if it
    /// is downloaded: an id found in no pack counts as ready, and its scene is loaded at once.
    /// </summary>
    public static MapInfo[] All { get; } =
    [
        new()
        {
            // This id is in no pack, so MapPackDelivery calls the map ready without any download.
            // Only this entry sets legacyGateLandmarks; the others leave it false. A startGun of
            // Sidearm makes MapStartKit.LongGunFor return null. Any other class is a filter rather
            // than a certain gun: Dustline, with SMG and unlockRank 20, gives the SMG of lowest
            // rank up to 20, and the cheaper one if two share that rank. Counts of zero are left
            // out of the kit's text: 2, 2 and 0 here read "2 FRAG · 2 FLASH", while Nightweir's 2,
            // 2 and 1 add "1 CLAYMORE".
            id = "zirodidez", sceneName = "Zirodidez", displayName = "Zirodidez", tier = 1, players = "1-2 PLAYERS", unlockRank = 1,
            description = "Abandoned coastal salt port: refinery hall, container stacks and an open quay.",
            haze = "Salt haze", legacyGateLandmarks = true,
            healthMult = 1f, bossHealthMult = 1f, rewardMult = 1f, specialLead = 0, threatLead = 0, fadeWaves = 0,
            lateTwist = LateTwist.None, twistSwaps = 0, noArtillery = false,
            startCash = 500, startArmor = 100f, startGun = WeaponClass.Sidearm, startFrags = 2, startFlashbangs = 2, startClaymores = 0,
        },
        new()
        {
            id = "redline", sceneName = "Redline", displayName = "Redline", tier = 2, players = "1-2 PLAYERS", unlockRank = 10,
            description = "Military airfield under siege: hangars, a control tower and long open runways.",
            haze = "Smoke haze",
            healthMult = 1.3f, bossHealthMult = 2f, rewardMult = 1.3f, specialLead = 0, threatLead = 1, fadeWaves = 0,
            lateTwist = LateTwist.None, twistSwaps = 0, noArtillery = false,
            startCash = 750, startArmor = 100f, startGun = WeaponClass.Sidearm, startFrags = 2, startFlashbangs = 2, startClaymores = 0,
        },
        new()
        {
            id = "dustline", sceneName = "Dustline", displayName = "Dustline", tier = 3, players = "2 PLAYERS REC.", unlockRank = 20,
            description = "Sun-bleached desert border town: tight streets, rooftops and a checkpoint.",
            haze = "Dust storm",
            healthMult = 1.6f, bossHealthMult = 3f, rewardMult = 1.6f, specialLead = 2, threatLead = 3, fadeWaves = 0,
            lateTwist = LateTwist.None, twistSwaps = 0, noArtillery = false,
            startCash = 1000, startArmor = 100f, startGun = WeaponClass.SMG, startFrags = 2, startFlashbangs = 2, startClaymores = 0,
        },
        new()
        {
            id = "rimeyard", sceneName = "Rimeyard", displayName = "Rimeyard", tier = 3, players = "2 PLAYERS REC.", unlockRank = 30,
            description = "Snowbound mountain railhead: a glass trainshed, a stranded train and rail tunnels in a narrow valley.",
            haze = "Snow squall",
            healthMult = 1.9f, bossHealthMult = 4f, rewardMult = 1.9f, specialLead = 2, threatLead = 3, fadeWaves = 0,
            lateTwist = LateTwist.None, twistSwaps = 0, noArtillery = false,
            startCash = 1250, startArmor = 150f, startGun = WeaponClass.SMG, startFrags = 2, startFlashbangs = 2, startClaymores = 0,
        },
        new()
        {
            id = "chaffmoor", sceneName = "Chaffmoor", displayName = "Chaffmoor", tier = 3, players = "2 PLAYERS REC.", unlockRank = 40,
            description = "Hedge-country farm co-op turned supply dump: an earth-bank bunker, a grain elevator and sunken lanes at misty dawn.",
            haze = "Ground mist",
            healthMult = 2.2f, bossHealthMult = 5f, rewardMult = 2.2f, specialLead = 2, threatLead = 4, fadeWaves = 0,
            lateTwist = LateTwist.None, twistSwaps = 0, noArtillery = false,
            startCash = 1500, startArmor = 150f, startGun = WeaponClass.Rifle, startFrags = 2, startFlashbangs = 2, startClaymores = 0,
        },
        new()
        {
            id = "nightweir", sceneName = "Nightweir", displayName = "Nightweir", tier = 4, players = "2 PLAYERS REC.", unlockRank = 50,
            description = "Hydro dam in a gorge at night, in the rain: hold the turbine hall's control gallery while the spillway roars.",
            haze = "Downpour",
            healthMult = 2.5f, bossHealthMult = 6f, rewardMult = 2.5f, specialLead = 3, threatLead = 4, fadeWaves = 0,
            lateTwist = LateTwist.Ambush, twistSwaps = 1, noArtillery = false,
            startCash = 2000, startArmor = 200f, startGun = WeaponClass.Rifle, startFrags = 2, startFlashbangs = 2, startClaymores = 1,
        },
        new()
        {
            id = "stillcrane", sceneName = "Stillcrane", displayName = "Stillcrane", tier = 4, players = "2 PLAYERS REC.", unlockRank = 60,
            description = "A tower block frozen mid-build in thick fog: hold an open floor with no walls while they come up the stairs and across the slab.",
            haze = "Whiteout",
            healthMult = 2.8f, bossHealthMult = 7f, rewardMult = 2.8f, specialLead = 3, threatLead = 5, fadeWaves = 0,
            lateTwist = LateTwist.Stairwell, twistSwaps = 1, noArtillery = false,
            startCash = 2250, startArmor = 200f, startGun = WeaponClass.Rifle, startFrags = 2, startFlashbangs = 2, startClaymores = 1,
        },
        new()
        {
            id = "panefall", sceneName = "Panefall", displayName = "Panefall", tier = 4, players = "2 PLAYERS REC.", unlockRank = 70,
            description = "A shopping arcade under a broken glass roof, cold clear morning: hold the hardware store while they come along the upper gallery.",
            haze = "Glass dust",
            healthMult = 3.1f, bossHealthMult = 8f, rewardMult = 3.1f, specialLead = 4, threatLead = 5, fadeWaves = 0,
            lateTwist = LateTwist.Gallery, twistSwaps = 2, noArtillery = true,
            startCash = 2500, startArmor = 200f, startGun = WeaponClass.Rifle, startFrags = 2, startFlashbangs = 2, startClaymores = 1,
        },
        new()
        {
            id = "emberloft", sceneName = "Emberloft", displayName = "Emberloft", tier = 5, players = "2 PLAYERS REC.", unlockRank = 80,
            description = "A block of old city rooftops at dusk, the streets below on fire: hold the studio cabin, then run for the pad.",
            haze = "Ember smoke",
            healthMult = 3.4f, bossHealthMult = 9f, rewardMult = 3.4f, specialLead = 4, threatLead = 5, fadeWaves = 0,
            lateTwist = LateTwist.Rooftops, twistSwaps = 2, noArtillery = false,
            startCash = 2750, startArmor = 200f, startGun = WeaponClass.Rifle, startFrags = 2, startFlashbangs = 2, startClaymores = 1,
        },
        new()
        {
            id = "kilnscar", sceneName = "Kilnscar", displayName = "Kilnscar", tier = 5, players = "2 PLAYERS REC.", unlockRank = 90,
            description = "A white limestone quarry in the late-afternoon heat: hold the crusher house while they come down the benches.",
            haze = "Lime dust",
            healthMult = 3.7f, bossHealthMult = 10f, rewardMult = 3.7f, specialLead = 4, threatLead = 5, fadeWaves = 0,
            lateTwist = LateTwist.Benches, twistSwaps = 3, noArtillery = false,
            startCash = 3000, startArmor = 200f, startGun = WeaponClass.Rifle, startFrags = 2, startFlashbangs = 2, startClaymores = 1,
        },
    ];
}
