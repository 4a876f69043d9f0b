namespace Quellor.Content;

/// <summary>
/// What enemies shoot with. Their guns look like those of the armory, but hit far more softly: a careless player has seconds, not moments.
/// Metres, degrees, seconds, rounds a minute.
/// </summary>
internal static class EnemyGunTable
{
    public static Dictionary<string, WeaponData> Build()
    {
        var guns = new Dictionary<string, WeaponData>();
        // Most sound like the gun of the armory that they look like (EnemyLoadout.GunName); loudness counts for the others only. The voice is
        // the pitch of the plain shot that is heard without recordings.
        //                                        damage  from to   reach pellets              empty
        //   name             class               near far m   m    m          rpm automatic rounds reload  voice loudness
        Add("E_Pistol",       WeaponClass.Sidearm,   5,  3, 12, 30,  60, 1,   260, false,     12,  1.9f,   1.1f,  0.6f);
        Add("E_SmgLight",     WeaponClass.SMG,       4,  3, 10, 26,  60, 1,   720, true,      24,  2.3f,   1.2f,  0.65f);
        Add("E_Smg",          WeaponClass.SMG,       4,  3, 12, 28,  70, 1,   760, true,      28,  2.2f,   1.15f, 0.7f);
        Add("E_RaiderSmg",    WeaponClass.SMG,       5,  3, 12, 28,  70, 1,   820, true,      32,  2.1f,   1.1f,  0.7f);
        Add("E_Rifle",        WeaponClass.Rifle,     5,  4, 22, 50, 110, 1,   600, true,      28,  2.6f,   1f,    0.8f);
        Add("E_RifleHeavy",   WeaponClass.Rifle,     7,  5, 26, 58, 120, 1,   560, true,      28,  2.7f,   0.94f, 0.85f);
        Add("E_Marksman",     WeaponClass.Marksman, 22, 18, 40, 90, 160, 1,    90, false,      8,  2.9f,   0.86f, 1f);
        Add("E_Scatter",      WeaponClass.Shotgun, 2.5f, 1,  5, 15,  30, 7,    70, false,      6,  3.2f,   0.9f,  1f);
        Add("E_RaiderScatter", WeaponClass.Shotgun,  4,  2,  7, 17,  32, 7,    85, false,      7,  3f,     0.88f, 1f);
        Add("E_AutoScatter",  WeaponClass.Shotgun,   3,  2,  7, 17,  32, 7,   170, true,      10,  3f,     0.92f, 1f);
        Add("E_Breacher",     WeaponClass.Shotgun, 1.1f, 0.3f, 5, 11,  30, 7,   180, false,      3,  3f,     0.8f,  1f);
        Add("E_Static",       WeaponClass.Rifle,     5,  4, 22, 50, 110, 1,   600, true,      28,  2.6f,   1.05f, 0.6f);
        Add("E_Quiet",        WeaponClass.Rifle,     3,  2, 22, 50, 110, 1,   660, true,      40,  2.6f,   1.05f, 0.5f);
        Add("E_Lmg",          WeaponClass.LMG,       5,  4, 24, 55, 110, 1,   720, true,     120,  4.5f,   0.85f, 1f);
        Add("E_Belt",         WeaponClass.LMG,       2,  2, 24, 55, 110, 1,   720, true,     120,  4.5f,   0.85f, 1f);
        Add("E_Drum",         WeaponClass.LMG,       2,  2, 24, 55, 110, 1,   660, true,     150,  4.5f,   0.8f,  1f);
        Add("E_Marshal",      WeaponClass.LMG,       5,  4, 26, 60, 120, 1,   420, true,      60,  3.4f,   0.72f, 1f);
        Add("E_Hunter",       WeaponClass.Marksman, 40, 40, 90, 90, 160, 1,    60, false,      5,  3f,     0.75f, 1f);
        Add("E_Rotary",       WeaponClass.LMG,       5,  4, 24, 55, 110, 1,   720, true,     120,  4.5f,   0.85f, 1f);
        Add("E_Chain",        WeaponClass.LMG,       5,  4, 40, 80, 140, 1,  1200, true,     400, 4.5f,   0.7f,  1f);
        Add("E_DoorGun",      WeaponClass.LMG,       8,  7, 40, 80, 140, 1,   600, true,     200,  4.5f,   0.8f,  1f);
        Add("E_Stinger",      WeaponClass.SMG,       2,  2, 12, 28,  70, 1,   760, true,      32,  2.1f,   1.1f,  0.7f);
        Add("E_Carbine",      WeaponClass.Marksman,  9,  8, 35, 80, 140, 1,    75, false,      6,  2.8f,   0.8f,  1f);
        Add("E_Contract",     WeaponClass.LMG,    2f,   2f,   30, 60, 120, 1,   560, true,      60, 3.6f,   0.8f,  1f);
        Add("E_Thunderer",    WeaponClass.LMG,    1.15f, 1.15f, 40, 80, 120, 1,  1100, true,     400, 4.5f,   0.7f,  0f);
        // What is carried like a gun, but never fired.
        Add("E_Fumigator",    WeaponClass.Shotgun,   0,  0,  1,  1,   1, 1,    60, false,      9, 1f,     1f,    0f);
        Add("E_Bombard",      WeaponClass.Sidearm,   0,  0,  1,  2,   2, 1,    60, false,      1, 1f,     1f,    0f);
        Add("E_Machete",      WeaponClass.Sidearm,   0,  0,  1,  2,   2, 1,    60, false,      1, 1f,     1f,    0f);
        Add("E_Flamer",       WeaponClass.LMG,       0,  0,  4,  8,   8, 1,    60, true,     100, 4.5f,   0.7f,  1f);
        return guns;

        void Add(
            string name, WeaponClass kind, float near, float far, float from, float to, float reach, int pellets, float rpm, bool automatic, int rounds,
            float reload, float voice, float loudness) => guns.Add(name, new WeaponData(name)
            {
                displayName = name, weaponClass = kind, damage = near, minDamage = far, falloffStart = from, falloffEnd = to, range = reach, pellets = pellets,
                rpm = rpm, automatic = automatic, magSize = rounds, maxReserve = 100_000, reloadTime = reload, soundPitch = voice, soundVolume = loudness,
                headMultiplier = 1.2f, tracerChance = 0.6f, tracerColor = new Color(1f, 0.55f, 0.32f), hipSpread = kind == WeaponClass.Shotgun ? 4.5f : 0f,
            });
    }
}
