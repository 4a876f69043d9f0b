/*
 * Ties the keys of HudIcons to shapes and sees that they become textures. Register gives Assets
 * one painter for each key, and a painter turns its shape into pixels only when it is called.
 * HookMaps queues a request for each icon once the map catalog has loaded, and PaintAll makes the
 * same requests at once. All three walk the table All, so a new icon needs just a row there.
 * Register puts HudIcons.Folder before the key, while HudIcons.Get is given the bare key.
 */
using static Quellor.Content.IconShape;

namespace Quellor.Content;

/// <summary>
/// The icons of display and shops: full shapes parted by even gaps, guns and tools lying, gear standing. Each is painted when it is first
/// wanted. <c>./shots hud-icons</c> shows them all.
/// </summary>
internal static partial class HudIconSet
{
    /// <summary>
    /// Width and height of a painted icon in pixels. One grid unit is 128 / 24, about 5.3 pixels,
    /// so the usual gap of 1.3 comes out near 7. Paint scales distances by the same ratio, which
    /// keeps the soft rim one pixel wide at another size, but the pixels to compute grow with the
    /// square.
    /// </summary>
    private const int Side = 128;

    /// <summary>
    /// Builds the whole table and its shapes at each read, so walk it once instead of looking keys
    /// up in a loop. A key set twice raises no error; the later row wins. Keys that share a shape
    /// are still painted one by one, each under its own name. In the rows, Moved mostly comes last
    /// so that its shift is not scaled. WithBadge clears a disc of radius 7.4 at 17.2, 6.8 and sets
    /// the badge at 0.54 of its size around 17.4, 6.8; the rifle, enlarged by 1.2 beforehand, ends
    /// at about 0.65.
    /// </summary>
    private static Dictionary<string, IconShape> All => new()
    {
        // Stations on the map
        [HudIcons.Weapons]           = Rifle,
        [HudIcons.Handgun]           = Pistol,
        [HudIcons.Equipment]         = Case,
        [HudIcons.Support]           = Radio,
        [HudIcons.Mods]              = Wrench,
        [HudIcons.Perks]             = Star(12f, 11.3f, 5, 10.8f, 4.9f),
        [HudIcons.Squad]             = Squad,
        [HudIcons.MarkerHandgun]     = Pistol,
        [HudIcons.MarkerWeapons]     = Rifle,
        [HudIcons.MarkerEquipment]   = Case,
        [HudIcons.MarkerSupport]     = Radio,

        // Signs
        [HudIcons.Lock]              = Padlock,
        [HudIcons.Chevron]           = Chevron,
        [HudIcons.ChevronArrow]      = Chevron,
        [HudIcons.ItemCash]          = Coin,
        [HudIcons.Warning]           = Area((12f, 22.5f), (23.5f, 2f), (0.5f, 2f)) - Line(2.4f, (12f, 15.5f), (12f, 9.5f)) - Disc(12f, 5.8f, 1.5f),

        // Pages of the menu
        [HudIcons.Settings]          = Gear,
        [HudIcons.Flag]              = Line(2.2f, (5f, 1.8f), (5f, 22.2f)) + Area((7.4f, 20.8f), (21.4f, 20.8f), (17.4f, 15.6f), (21.4f, 10.4f), (7.4f, 10.4f)),
        [HudIcons.Medal]             = (Disc(12f, 8f, 6.8f) - Star(12f, 8f, 5, 4.2f, 1.9f)).Over(Area((4.4f, 22.4f), (9.2f, 22.4f), (13.6f, 12f), (9f, 12f)) + Area((19.6f, 22.4f), (14.8f, 22.4f), (10.4f, 12f), (15f, 12f))),
        [HudIcons.Crown]             = Area((1.8f, 18.6f), (7.2f, 13.4f), (12f, 21.4f), (16.8f, 13.4f), (22.2f, 18.6f), (19.8f, 7f), (4.2f, 7f)) + Box(3.9f, 2.4f, 20.1f, 5.2f, 0.5f),
        [HudIcons.Rank]              = Plate - Line(2.4f, (7.2f, 12.2f), (12f, 16.8f), (16.8f, 12.2f)) - Line(2.4f, (7.2f, 6.8f), (12f, 11.4f), (16.8f, 6.8f)),

        // What one carries
        [HudIcons.HudFrag]           = Frag,
        [HudIcons.ItemFrag]          = Frag,
        [HudIcons.HudFlash]          = Flashbang,
        [HudIcons.ItemFlash]         = Flashbang,
        [HudIcons.HudC4]             = C4,
        [HudIcons.ItemC4]            = C4,
        [HudIcons.HudClaymore]       = Claymore,
        [HudIcons.ItemClaymore]      = Claymore,
        [HudIcons.HudRocket]         = Launcher,
        [HudIcons.ItemRocket]        = Launcher,
        [HudIcons.HudSentry]         = Sentry,
        [HudIcons.ItemSentry]        = Sentry,
        [HudIcons.HudGrenadeSentry]  = GrenadeSentry,
        [HudIcons.ItemGrenadeSentry] = GrenadeSentry,
        [HudIcons.ItemSentryArmor]   = WithBadge(Sentry, Plate),
        [HudIcons.ItemArmor]         = Vest,
        [HudIcons.ItemRevive]        = SecondWind,
        [HudIcons.RiotShield]        = RiotShield,

        [HudIcons.HudArmor]          = Plate - Line(1.4f, (12f, 21f), (12f, 3f)),

        // What one calls
        [HudIcons.HudAirStrike]      = Jet,
        [HudIcons.ItemAirStrike]     = Jet,
        [HudIcons.HudMissile]        = Missile,
        [HudIcons.ItemMissile]       = Missile,
        [HudIcons.Missile]           = Missile,
        [HudIcons.HudCarePackage]    = Parachute,
        [HudIcons.ItemCarePackage]   = Parachute,
        [HudIcons.CarePackage]       = Parachute,
        [HudIcons.ItemTeamRifle]     = WithBadge(Soldier, Rifle.Scaled(1.2f)),
        [HudIcons.ItemTeamShield]    = WithBadge(Soldier, RiotShield),
        [HudIcons.ItemTeamSupport]   = WithBadge(Soldier, Plus),

        // Rounds
        [HudIcons.Ammo]              = Round(5f) + Round(12f) + Round(19f),
        [HudIcons.ItemRoundsAp]      = ArmorPiercing,
        [HudIcons.ItemRoundsInc]     = Incendiary,

        // Perks
        [HudIcons.PerkFlak]          = Plate - Star(12f, 12.4f, 8, 6.6f, 3.2f),
        [HudIcons.PerkBandolier]     = Bandolier,
        [HudIcons.PerkTwin]          = Pistol.Scaled(0.62f).Moved(-3f, 5.2f) + Pistol.Mirrored().Scaled(0.62f).Moved(3f, -6f),
        [HudIcons.PerkSnapSight]     = Reticle,
        [HudIcons.PerkSteadyHands]   = Hand,
        [HudIcons.PerkFleetFoot]     = Boot + Speed,
        [HudIcons.PerkLongStride]    = Runner,
        [HudIcons.PerkIronNerve]     = Heart,
        [HudIcons.PerkQuickhands]    = Magazine + Speed,
        [HudIcons.PartnerArmor]      = WithBadge(Vest, Plus),
        [HudIcons.PartnerKit]        = WithBadge(Backpack, Plus),

        // What brings one down
        [HudIcons.KillerSoldier]     = Soldier,
        [HudIcons.KillerHeavy]       = Juggernaut,
        [HudIcons.KillerDrone]       = Drone,
        [HudIcons.KillerGas]         = GasCan,
        [HudIcons.KillerHelicopter]  = Helicopter,
        [HudIcons.KillerHound]       = Hound,
        [HudIcons.KillerObserver]    = Binoculars,
        [HudIcons.KillerFall]        = Fall,

        // Buttons on the glass
        [HudIcons.Fire]              = Bullet,
        [HudIcons.Aim]               = Reticle,
        [HudIcons.Reload]            = Turn + Magazine.Scaled(0.5f),
        [HudIcons.Reset]             = Turn.Mirrored(),
        [HudIcons.Jump]              = Jump,
        [HudIcons.Crouch]            = Crouch,
        [HudIcons.Sprint]            = Runner,
        [HudIcons.Swap]              = Arrow.Moved(0f, 5f) + Arrow.Mirrored().Moved(0f, -5f),
        [HudIcons.Melee]             = Knife,
        [HudIcons.Use]               = Hand,
        [HudIcons.Revive]            = Plus,
        [HudIcons.Launcher]          = FatRound,
        [HudIcons.Detonator]         = Detonator,
        [HudIcons.Place]             = Arrow.Turned(90f).Scaled(0.8f).Moved(0f, 3f) + Line(2.4f, (4f, 2.6f), (20f, 2.6f)),
        [HudIcons.Boost]             = Chevron.Turned(-90f).Scaled(0.8f).Moved(0f, 4f) + Chevron.Turned(-90f).Scaled(0.8f).Moved(0f, -4f),
        [HudIcons.Tilt]              = Tilted,
        [HudIcons.Pause]             = Box(5f, 3f, 10f, 21f, 0.8f) + Box(14f, 3f, 19f, 21f, 0.8f),
        [HudIcons.Ready]             = Line(3.6f, (3.6f, 12f), (9.4f, 5.6f), (20.4f, 18f)),
        [HudIcons.Score]             = Box(3f, 16.4f, 21f, 20.4f) + Box(3f, 10f, 21f, 14f) + Box(3f, 3.6f, 21f, 7.6f),
        [HudIcons.Close]             = Line(3.4f, (4.6f, 4.6f), (19.4f, 19.4f)) + Line(3.4f, (19.4f, 4.6f), (4.6f, 19.4f)),
        [HudIcons.Plus]              = Plus,
        [HudIcons.Minus]             = Box(2f, 9.4f, 22f, 14.6f),
        [HudIcons.UpDown]            = Arrow.Scaled(0.62f).Turned(-90f).Moved(0f, 5.4f) + Arrow.Scaled(0.62f).Turned(90f).Moved(0f, -5.4f),
    };

    /// <summary>
    /// Runs in the CodeLoaded phase and is cheap for its place there: it composes shapes, which are
    /// only nested functions, and computes no pixel.
    /// </summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // The loop makes a fresh key and shape for each round, so each painter holds its own pair
        // and not the last one. The shape lives on in the painter after the table itself is
        // dropped. The key without its folder also becomes the texture's name.
        foreach (var (key, shape) in All) Assets.Define(HudIcons.Folder + key, () => shape.Paint(Side, key));
    }

    /// <summary>A card of new unlocks shows many at once, each of which takes some milliseconds to paint.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ =>
    {
        // One job for each icon, so the painting is split into small pieces and not done in a
        // single long one. A job holds only its key and goes through HudIcons.Get, as any other
        // user of the icon does. The shapes built by reading All here are thrown away; only the
        // names are needed.
        foreach (var key in All.Keys) WarmUp.Add(() => HudIcons.Get(key));
    });

    /// <summary>The same where no loading picture waits for it.</summary>
    internal static void PaintAll()
    {
        // The textures returned are dropped, as the call is made for the painting it sets off. The
        // requests run one after another on the caller's time, so with some milliseconds for each
        // icon the whole table is a noticeable wait.
        foreach (var key in All.Keys) HudIcons.Get(key);
    }

    /// <summary>With a second thing at the lower right.</summary>
    private static IconShape WithBadge(IconShape shape, IconShape badge) => shape - Disc(17.2f, 6.8f, 7.4f) + badge.Scaled(0.54f).Moved(5.4f, -5.2f);
}
