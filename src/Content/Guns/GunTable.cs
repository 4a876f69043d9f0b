/*
 * Puts together the data of the guns from separate sheets. Build makes one GunBook, passes it
 * through the Fill methods in turn and returns what the book has gathered. The sheets are joined
 * by the gun's name alone, so a gun needs the same spelling in each of them, and in
 * GunShapes.Recipes for its model. Six sheets have a row for each gun; the last one sets single
 * fields on a few guns, after the rows that it builds on.
 */
namespace Quellor.Content;

/// <summary>
/// The 29 guns of the armory, as a designer reads them: one sheet a subject, one row a gun, in the order of the armory.
/// Metres, degrees and seconds throughout. What the numbers amount to stands in docs/guns.md.
/// </summary>
internal static partial class GunTable
{
    /// <summary>
    /// Makes a new book for each call and keeps nothing between calls.
    /// </summary>
    public static WeaponData[] Build()
    {
        var guns = new GunBook();
        // The market comes first because it sets each gun's shown name, class and price; the other
        // sheets add to guns known by the same name.
        FillMarket(guns);
        FillBullets(guns);
        FillFire(guns);
        FillAim(guns);
        FillRecoil(guns);
        FillSound(guns);
        // Runs last, so that no sheet follows that could set its fields again.
        FillSpecialities(guns);
        return guns.All;
    }

    /// <summary>
    /// The promises quote numbers from the other sheets, such as the Pike9's fifteen rounds in
    /// FillFire. Change such a number and the text here has to change with it.
    /// </summary>
    private static void FillMarket(GunBook guns)
    {
        //         name          shown as             class                  price ammo  what it promises
        guns.Sell("Pike9",      "Pike-9",            WeaponClass.Sidearm,     300,  60, "Always there: fifteen honest rounds when the rifle runs dry");
        // The promised fastest draw is the 0.20 in FillFire, the lowest of that column.
        guns.Sell("Dirk6",      "Dirk-6",            WeaponClass.Sidearm,     400,  70, "In hand before you think: fastest draw, soft and quick");
        guns.Sell("Glaive10",   "Glaive-10",         WeaponClass.Sidearm,     900, 110, "Hits like a rifle, eight times");
        guns.Sell("Poleaxe44",  "Poleaxe-44",        WeaponClass.Sidearm,    1500, 140, "Six heavy rounds that reach across the yard");
        guns.Sell("Halberd5",   "Halberd-5",         WeaponClass.Sidearm,    2300, 190, "One body hit, one man down. Five times");
        guns.Sell("Gnat",       "Gnat MP",           WeaponClass.Sidearm,     600,  90, "A burst of luck for one free hand");
        guns.Sell("Gadfly",     "Gadfly MP",         WeaponClass.Sidearm,    1000, 110, "The steady machine pistol: holds its line to 15 m");
        // The two seconds are rounded up: 32 rounds at 1150 a minute take about 1.7 s.
        guns.Sell("Skeeter",    "Skeeter MP",        WeaponClass.Sidearm,    1600, 130, "Empties a room and itself in two seconds");
        guns.Sell("Wasp",       "Wasp SMG",          WeaponClass.SMG,         900, 140, "Cheap, fast, everywhere: the first upgrade");
        guns.Sell("Mantis",     "Mantis SMG",        WeaponClass.SMG,        1800, 170, "Calm at a run: the SMG that still hits at 25 m");
        guns.Sell("Locust",     "Locust PDW",        WeaponClass.SMG,        2700, 200, "Forty rounds and hardly any kick");
        // 42 rounds at 1150 a minute last about 2.2 s. The Skeeter fires as fast, but it is a
        // sidearm, so the claim holds within this class.
        guns.Sell("Cicada",     "Cicada SMG",        WeaponClass.SMG,        3200, 230, "The fastest SMG there is: forty-two rounds in two seconds");
        guns.Sell("Kestrel",    "Kestrel AR",        WeaponClass.Rifle,      1500, 200, "Does everything well: the rifle the others are measured by");
        // Three rounds a pull is the burstCount of 3 in FillSpecialities. Near by, three hits come
        // to 3 x 36 = 108.
        guns.Sell("Harrier",    "Harrier AR",        WeaponClass.Rifle,      2200, 220, "Three rounds a pull, one man a pull");
        guns.Sell("Osprey",     "Osprey AR",         WeaponClass.Rifle,      2900, 250, "Heavier rounds, heavier kick: fewer hits for armor");
        guns.Sell("Goshawk",    "Goshawk BR",        WeaponClass.Rifle,      3600, 290, "Battle rifle: two hits at any distance that matters");
        // The pattern to be learned shows in FillRecoil: little climb, 0.38, but 1.40 aside.
        guns.Sell("Shrike",     "Shrike AR",         WeaponClass.Rifle,      4100, 290, "Fast and flat: rewards those who learned its pattern");
        guns.Sell("Bison",      "Bison LMG",         WeaponClass.LMG,        2800, 340, "Sixty rounds to hold a doorway");
        guns.Sell("Warthog",    "Warthog LMG",       WeaponClass.LMG,        3700, 420, "A hundred fast rounds: the crowd stops here");
        guns.Sell("Mammoth",    "Mammoth LMG",       WeaponClass.LMG,        4900, 500, "Slow, enormous: goes through plywood and whoever is behind it");
        guns.Sell("Mauler",     "Mauler 12",         WeaponClass.Shotgun,    1000, 130, "Pump, and the doorway is yours");
        guns.Sell("Thresher",   "Thresher 12",       WeaponClass.Shotgun,    2300, 220, "Automatic shells for packs and drones");
        // Heaviest by the sum of its pellets: 9 x 24 = 216 near by, against 8 x 20 = 160 for the
        // Mauler.
        guns.Sell("Ravager",    "Ravager 12",        WeaponClass.Shotgun,    3200, 250, "The heaviest shell there is, as fast as you can shoot");
        // 25 m is the middle of its range of falling damage, from 14 to 36 m in FillBullets.
        guns.Sell("Winnower",   "Winnower 12",       WeaponClass.Shotgun,    5200, 330, "A choked barrel: buckshot that still kills at 25 m");
        guns.Sell("Homestead",  "Homestead Bolt",    WeaponClass.Marksman,   1200, 150, "Grandfather's rifle: one careful shot, one man");
        guns.Sell("Longreach",  "Longreach DMR",     WeaponClass.Marksman,   2400, 240, "Sees and reaches farther than they can aim");
        guns.Sell("Keeneye",    "Keeneye DMR",       WeaponClass.Marksman,   3300, 270, "Follow-up shots for those who hit heads");
        guns.Sell("Farwatch",   "Farwatch SR",       WeaponClass.Marksman,   5000, 380, "Ends heavy things from the far side of the map");
        guns.Sell("Crosswind",  "Crosswind Carbine", WeaponClass.Marksman,   4500, 300, "A marksman's rounds at a rifleman's pace");
    }

    /// <summary>
    /// Near damage counts up to the first distance and far damage from the second; the third is the
    /// reach. In each row the distances rise and far damage is below near damage, and a new row
    /// should keep to that. Head multiplies: the Pike9's 28 becomes 56.
    /// </summary>
    private static void FillBullets(GunBook guns)
    {
        //                      damage  from to   reach head  pellets
        //           name       near far  m   m   m
        guns.Bullets("Pike9",     28, 18, 14, 34,  90, 2.0);
        guns.Bullets("Dirk6",     25, 15, 10, 26,  80, 2.0);
        guns.Bullets("Glaive10",  36, 24, 14, 34,  90, 2.0);
        guns.Bullets("Poleaxe44", 69, 57, 25, 60, 120, 1.9);
        // Near by, one body hit does 124; from 50 m it does 92. The promise of one hit for one man
        // therefore depends on distance.
        guns.Bullets("Halberd5", 124, 92, 20, 50, 110, 1.9);
        guns.Bullets("Gnat",      18, 10,  8, 20,  60, 1.6);
        guns.Bullets("Gadfly",    22, 13, 10, 25,  70, 1.6);
        guns.Bullets("Skeeter",   19, 11,  9, 22,  60, 1.6);
        guns.Bullets("Wasp",      24, 14, 12, 28,  90, 1.7);
        guns.Bullets("Mantis",    30, 19, 16, 32,  90, 1.7);
        guns.Bullets("Locust",    26, 18, 18, 38, 100, 1.7);
        // Equal to the Locust near by, 26, but the damage starts to fall at 11 m instead of 18.
        guns.Bullets("Cicada",    26, 16, 11, 26,  80, 1.7);
        guns.Bullets("Kestrel",   33, 23, 22, 50, 130, 1.8);
        guns.Bullets("Harrier",   36, 27, 28, 60, 140, 1.8);
        guns.Bullets("Osprey",    39, 29, 26, 58, 140, 1.8);
        guns.Bullets("Goshawk",   52, 42, 35, 80, 160, 1.9);
        guns.Bullets("Shrike",    32, 23, 24, 52, 130, 1.8);
        guns.Bullets("Bison",     34, 25, 25, 55, 130, 1.6);
        guns.Bullets("Warthog",   31, 23, 22, 50, 120, 1.6);
        guns.Bullets("Mammoth",   46, 36, 30, 70, 150, 1.6);
        // With pellets, the damage is that of one pellet. All eight together do 160 near by and 56
        // far off.
        guns.Bullets("Mauler",    20,  7,  9, 24,  40, 1.3, pellets: 8);
        guns.Bullets("Thresher",  17,  6,  8, 22,  38, 1.3, pellets: 8);
        guns.Bullets("Ravager",   24,  7,  9, 24,  40, 1.3, pellets: 9);
        guns.Bullets("Winnower",  17,  9, 14, 36,  55, 1.4, pellets: 9);
        guns.Bullets("Homestead",105, 95, 60,140, 220, 2.4);
        guns.Bullets("Longreach", 58, 48, 55,130, 220, 2.2);
        guns.Bullets("Keeneye",   60, 50, 45,100, 200, 2.2);
        // The near damage holds to 100 m. A hit to the head near by comes to 320 x 2.6 = 832.
        guns.Bullets("Farwatch", 320,290,100,220, 300, 2.6);
        guns.Bullets("Crosswind", 52, 40, 38, 85, 180, 2.2);
    }

    /// <summary>
    /// The flag after the rate tells whether the gun keeps firing while the trigger is held. In
    /// each row the spare rounds are a whole number of magazines, such as 120 = 8 x 15 for the
    /// Pike9, so a larger magazine calls for a new spare count too.
    /// </summary>
    private static void FillFire(GunBook guns)
    {
        //        name        rounds/min    magazine spare reload  draw
        guns.Fire("Pike9",     400, false,   15,  120, 1.50, 0.30);
        guns.Fire("Dirk6",     560, false,   12,   96, 1.25, 0.20);
        guns.Fire("Glaive10",  360, false,    8,   64, 1.70, 0.36);
        guns.Fire("Poleaxe44", 240, false,    6,   48, 1.60, 0.42);
        guns.Fire("Halberd5",  150, false,    5,   35, 1.90, 0.46);
        guns.Fire("Gnat",      950, true,    20,  160, 1.50, 0.28);
        guns.Fire("Gadfly",    820, true,    24,  168, 1.60, 0.30);
        guns.Fire("Skeeter",  1150, true,    32,  224, 1.70, 0.32);
        guns.Fire("Wasp",      850, true,    28,  196, 1.90, 0.38);
        guns.Fire("Mantis",    700, true,    30,  210, 2.00, 0.40);
        guns.Fire("Locust",    860, true,    40,  240, 2.20, 0.38);
        guns.Fire("Cicada",   1150, true,    42,  294, 2.10, 0.40);
        guns.Fire("Kestrel",   640, true,    30,  180, 2.20, 0.46);
        // Not automatic, although it fires three rounds a pull: the burst is set in
        // FillSpecialities. At 574 a minute, rounds are about 0.105 s apart.
        guns.Fire("Harrier",   574, false,   30,  180, 2.20, 0.46);
        guns.Fire("Osprey",    600, true,    30,  180, 2.40, 0.50);
        guns.Fire("Goshawk",   450, true,    20,  140, 2.50, 0.54);
        guns.Fire("Shrike",    800, true,    35,  210, 2.15, 0.44);
        guns.Fire("Bison",     620, true,    60,  240, 3.40, 0.70);
        // A full magazine would last about 7.5 s at this rate, longer than the 4.5 s that
        // FillSpecialities sets as its limit.
        guns.Fire("Warthog",   800, true,   100,  300, 4.40, 0.80);
        guns.Fire("Mammoth",   520, true,   100,  300, 5.00, 0.90);
        // The short reload is the time for one shell, because FillSpecialities sets
        // reloadPerShell. Six shells take about 3.1 s. The Ravager's 0.50 is read the same way.
        guns.Fire("Mauler",     75, false,    6,   42, 0.52, 0.48);
        guns.Fire("Thresher",  230, true,    10,   60, 2.40, 0.52);
        guns.Fire("Ravager",   150, false,    7,   49, 0.50, 0.56);
        // Without reloadPerShell, the 2.60 is for the whole magazine, unlike the Mauler and the
        // Ravager.
        guns.Fire("Winnower",  165, false,    8,   48, 2.60, 0.54);
        guns.Fire("Homestead",  48, false,    5,   45, 2.80, 0.55);
        guns.Fire("Longreach", 190, false,   10,   70, 2.60, 0.58);
        guns.Fire("Keeneye",   240, false,   10,   80, 2.60, 0.55);
        guns.Fire("Farwatch",   56, false,    5,   35, 3.20, 0.75);
        guns.Fire("Crosswind", 320, false,   15,  105, 2.30, 0.48);
    }

    /// <summary>
    /// Speed is a factor on walking, with 1.00 leaving it as it is. Each shot adds to the spread up
    /// to the most, and the spread falls back by the given amount a second. Leaving out what falls
    /// back, the Pike9 reaches its most after four shots: 4 x 0.55 = 2.2.
    /// </summary>
    private static void FillAim(GunBook guns)
    {
        // A player's aimed gun strays no farther than FeelV4Accuracy allows its class; a higher number under "aimed" is for companions only.
        //                    to aim view  speed  spread: hip aimed a shot most back/s moving
        guns.Aim("Pike9",      0.15, 58, 1.00,  1.7, 0.20,  0.55, 2.2,  7,  0.8);
        // Above 1.00 in speed, so whoever holds it moves faster than with the Pike9.
        guns.Aim("Dirk6",      0.11, 60, 1.03,  1.5, 0.24,  0.45, 2.2,  8,  0.6);
        guns.Aim("Glaive10",   0.17, 57, 0.99,  1.8, 0.18,  0.80, 2.6,  6,  0.9);
        guns.Aim("Poleaxe44",  0.20, 54, 0.98,  2.2, 0.12,  1.30, 3.0,  5,  1.1);
        guns.Aim("Halberd5",   0.23, 52, 0.96,  2.5, 0.12,  2.00, 3.6,  4,  1.3);
        guns.Aim("Gnat",       0.13, 60, 1.01,  2.6, 0.35,  0.28, 2.8,  7,  0.8);
        guns.Aim("Gadfly",     0.15, 59, 1.00,  2.3, 0.28,  0.24, 2.4,  7,  0.8);
        guns.Aim("Skeeter",    0.14, 60, 1.00,  2.8, 0.38,  0.26, 3.0,  7,  0.9);
        guns.Aim("Wasp",       0.17, 56, 0.99,  2.0, 0.30,  0.26, 2.2,  4,  0.8);
        guns.Aim("Mantis",     0.18, 55, 0.99,  1.8, 0.22,  0.24, 2.0,  4,  0.6);
        guns.Aim("Locust",     0.17, 55, 0.98,  1.9, 0.22,  0.20, 1.9,  4,  0.7);
        guns.Aim("Cicada",     0.17, 56, 0.98,  2.3, 0.32,  0.22, 2.6,  4,  0.9);
        guns.Aim("Kestrel",    0.22, 50, 0.95,  2.4, 0.16,  0.34, 2.5,  6,  1.2);
        guns.Aim("Harrier",    0.22, 48, 0.95,  2.4, 0.10,  0.30, 2.3,  7,  1.2);
        guns.Aim("Osprey",     0.25, 48, 0.94,  2.7, 0.16,  0.42, 2.9,  6,  1.4);
        guns.Aim("Goshawk",    0.27, 46, 0.93,  3.0, 0.10,  0.60, 3.0,  6,  1.6);
        guns.Aim("Shrike",     0.20, 50, 0.96,  2.3, 0.14,  0.28, 2.5,  6,  1.1);
        guns.Aim("Bison",      0.34, 50, 0.87,  3.6, 0.24,  0.22, 2.6,  4,  1.8);
        guns.Aim("Warthog",    0.38, 50, 0.84,  3.9, 0.26,  0.20, 2.8,  4,  2.0);
        // The slowest to carry and to raise: a fifth of the speed is lost, and aiming takes 0.44
        // s.
        guns.Aim("Mammoth",    0.44, 48, 0.80,  4.4, 0.24,  0.32, 3.2,  4,  2.4);
        guns.Aim("Mauler",     0.21, 58, 0.95,  3.2, 2.00,  0.30, 0.8,  4,  0.4);
        guns.Aim("Thresher",   0.24, 58, 0.93,  3.6, 2.40,  0.35, 1.4,  4,  0.5);
        guns.Aim("Ravager",    0.26, 58, 0.92,  3.6, 2.40,  0.40, 1.2,  4,  0.5);
        // The choke shows here: 0.90 when aimed, where the other shotguns have 2.00 or more.
        guns.Aim("Winnower",   0.25, 55, 0.94,  2.2, 0.90,  0.25, 0.8,  4,  0.4);
        guns.Aim("Homestead",  0.28, 42, 0.94,  3.6, 0.03,  2.00, 2.0,  3,  2.2);
        // A narrow view of 20 degrees goes with hasScope in FillSpecialities. The Farwatch with
        // its 14 is the other scoped gun; the rest stay at 40 or wider.
        guns.Aim("Longreach",  0.32, 20, 0.92,  3.6, 0.03,  0.90, 2.4,  4,  2.2);
        guns.Aim("Keeneye",    0.27, 40, 0.93,  3.2, 0.04,  0.80, 2.4,  5,  2.0);
        guns.Aim("Farwatch",   0.42, 14, 0.86,  5.0, 0.01,  3.00, 3.0,  3,  3.0);
        guns.Aim("Crosswind",  0.21, 44, 0.96,  2.7, 0.05,  0.60, 2.4,  6,  1.5);
    }

    /// <summary>
    /// Returns is the share of the climb that comes back by itself. At 0.80, the Pike9's 1.20
    /// leaves 0.24 for the player to pull down.
    /// </summary>
    private static void FillRecoil(GunBook guns)
    {
        //                       up  aside returns shakes
        guns.Recoil("Pike9",     1.20, 0.35, 0.80, 0.14);
        guns.Recoil("Dirk6",     0.85, 0.30, 0.85, 0.10);
        guns.Recoil("Glaive10",  1.70, 0.45, 0.78, 0.20);
        guns.Recoil("Poleaxe44", 2.90, 0.60, 0.75, 0.30);
        guns.Recoil("Halberd5",  4.20, 0.80, 0.80, 0.40);
        // From here on the automatic guns pull aside more than up, apart from the Thresher. The
        // one-shot guns climb more than they stray, except for the Harrier with its bursts.
        guns.Recoil("Gnat",      0.55, 0.95, 0.65, 0.09);
        guns.Recoil("Gadfly",    0.34, 0.75, 0.70, 0.09);
        guns.Recoil("Skeeter",   0.55, 1.05, 0.62, 0.09);
        guns.Recoil("Wasp",      0.38, 0.85, 0.68, 0.10);
        guns.Recoil("Mantis",    0.28, 0.62, 0.72, 0.11);
        guns.Recoil("Locust",    0.28, 0.55, 0.74, 0.08);
        guns.Recoil("Cicada",    0.46, 1.00, 0.66, 0.09);
        guns.Recoil("Kestrel",   0.44, 0.90, 0.70, 0.16);
        guns.Recoil("Harrier",   0.48, 0.60, 0.76, 0.15);
        guns.Recoil("Osprey",    0.64, 1.00, 0.68, 0.20);
        guns.Recoil("Goshawk",   1.10, 1.15, 0.72, 0.26);
        guns.Recoil("Shrike",    0.38, 1.40, 0.70, 0.15);
        guns.Recoil("Bison",     0.48, 0.95, 0.62, 0.18);
        guns.Recoil("Warthog",   0.43, 0.95, 0.60, 0.18);
        // About twice the climb of the two other machine guns, which its slower 520 rounds a
        // minute spread over more time.
        guns.Recoil("Mammoth",   0.87, 1.35, 0.60, 0.26);
        guns.Recoil("Mauler",    2.80, 0.70, 0.75, 0.42);
        guns.Recoil("Thresher",  1.70, 1.40, 0.68, 0.30);
        guns.Recoil("Ravager",   3.40, 0.95, 0.72, 0.48);
        guns.Recoil("Winnower",  2.60, 0.60, 0.75, 0.38);
        guns.Recoil("Homestead", 3.80, 0.50, 0.85, 0.38);
        guns.Recoil("Longreach", 2.50, 0.50, 0.85, 0.28);
        guns.Recoil("Keeneye",   2.20, 0.45, 0.85, 0.26);
        // The highest climb, but also the highest return: of 5.20, only 0.52 stays.
        guns.Recoil("Farwatch",  5.20, 0.70, 0.90, 0.55);
        guns.Recoil("Crosswind", 1.70, 0.42, 0.80, 0.22);
    }

    /// <summary>
    /// A quieter gun is also a way to be noticed less, so a change to loud changes play and not
    /// only sound. The column may pass 1: the Ravager has 1.05 and the Farwatch 1.15.
    /// </summary>
    private static void FillSound(GunBook guns)
    {
        // How a gun's shots sound is bound in SoundCatalogue: pitch, body and decay only make the plain shot that is heard without recordings.
        // How loud it is also tells from how far enemies hear it. To whoever fires them, submachine guns and machine pistols are never softer
        // than FeelV4Punch says. Tracers are the share of single shots; bursts, automatic fire and pellets have rules of their own, and
        // Fx.ShouldTrace limits each class.
        //                      pitch body  decay loud  tracers
        guns.Sound("Pike9",     1.25, 0.40, 0.15, 0.62, 0.15);
        // The lowest loudness of the sheet, so its shots carry least far to enemies.
        guns.Sound("Dirk6",     1.42, 0.32, 0.12, 0.55, 0.10);
        guns.Sound("Glaive10",  1.08, 0.55, 0.18, 0.70, 0.20);
        guns.Sound("Poleaxe44", 0.88, 0.78, 0.28, 0.85, 0.35);
        guns.Sound("Halberd5",  0.76, 0.90, 0.34, 0.95, 0.50);
        guns.Sound("Gnat",      1.50, 0.30, 0.10, 0.56, 0.25);
        guns.Sound("Gadfly",    1.38, 0.36, 0.12, 0.58, 0.25);
        guns.Sound("Skeeter",   1.58, 0.28, 0.09, 0.58, 0.25);
        guns.Sound("Wasp",      1.28, 0.42, 0.13, 0.64, 0.30);
        guns.Sound("Mantis",    1.16, 0.48, 0.15, 0.66, 0.30);
        guns.Sound("Locust",    1.34, 0.38, 0.12, 0.60, 0.30);
        guns.Sound("Cicada",    1.46, 0.34, 0.10, 0.64, 0.30);
        guns.Sound("Kestrel",   1.00, 0.60, 0.22, 0.80, 0.45);
        guns.Sound("Harrier",   1.06, 0.56, 0.20, 0.78, 0.50);
        guns.Sound("Osprey",    0.92, 0.68, 0.24, 0.84, 0.45);
        guns.Sound("Goshawk",   0.84, 0.76, 0.28, 0.90, 0.60);
        guns.Sound("Shrike",    1.12, 0.54, 0.18, 0.78, 0.45);
        guns.Sound("Bison",     0.90, 0.72, 0.24, 0.88, 0.60);
        guns.Sound("Warthog",   0.98, 0.66, 0.20, 0.88, 0.60);
        guns.Sound("Mammoth",   0.74, 0.90, 0.30, 1.00, 0.70);
        // The shotguns have no share of tracers here, since their pellets follow rules of their
        // own.
        guns.Sound("Mauler",    0.78, 0.90, 0.34, 0.95, 0.00);
        guns.Sound("Thresher",  0.88, 0.80, 0.26, 0.92, 0.00);
        guns.Sound("Ravager",   0.68, 1.00, 0.38, 1.05, 0.00);
        guns.Sound("Winnower",  0.80, 0.86, 0.32, 0.95, 0.00);
        guns.Sound("Homestead", 0.82, 0.80, 0.40, 0.95, 0.90);
        guns.Sound("Longreach", 0.88, 0.74, 0.34, 0.92, 0.80);
        guns.Sound("Keeneye",   0.94, 0.70, 0.30, 0.88, 0.80);
        // Lowest pitch, longest decay, highest loudness and a share of 1.00: its shots give the
        // shooter away more than those of the other guns.
        guns.Sound("Farwatch",  0.62, 1.00, 0.50, 1.15, 1.00);
        guns.Sound("Crosswind", 1.00, 0.64, 0.26, 0.84, 0.70);
    }

    /// <summary>What sets single guns apart.</summary>
    private static void FillSpecialities(GunBook guns)
    {
        // Goes with the false in FillFire: a pull starts a burst and not steady fire.
        guns["Harrier"].burstCount = 3;
        // Changes what reload means in FillFire: 0.52 and 0.50 are then seconds for one shell, not
        // for a magazine.
        guns["Mauler"].reloadPerShell = guns["Ravager"].reloadPerShell = true;
        // The same two guns are built with Revolver in GunShapes; a new revolver needs both.
        guns["Poleaxe44"].revolver = guns["Halberd5"].revolver = true;
        // Belongs to the two narrowest views in FillAim, 20 and 14 degrees.
        guns["Longreach"].hasScope = guns["Farwatch"].hasScope = true;
        // In seconds. At 520 rounds a minute, 7 s is about 60 rounds, so the limit comes well
        // before the magazine of 100 is empty.
        guns["Mammoth"].sustainedFireLimit = 7f;
        // Shorter than the Mammoth's, but at 800 a minute it also comes to 60 rounds. A new rate
        // of fire shifts that balance unless the limit moves with it.
        guns["Warthog"].sustainedFireLimit = 4.5f;
    }
}
