namespace Quellor.Content;

// What others make of them: companions, rounds, the announcer, and whoever they have killed.
internal static partial class EnemyTable
{
    /// <summary>The first sheet: whoever stands in it is there.</summary>
    private static void FillRegard()
    {
        //                                 to companions             armour-  catches when it has            picture
        //     role                        danger call               piercing fire   fallen                  as a killer
        Regard(EnemyRole.Standard,         1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.Rusher,           1.2f, EnemyCall.Rusher,   false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.Flanker,          1f,   EnemyCall.Flanker,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.Marksman,         1.1f, EnemyCall.Marksman, false,   true,  EnemyNews.Down,         HudIcons.PerkSnapSight);
        Regard(EnemyRole.Armored,          1.4f, EnemyCall.Contact,  true,    true,  EnemyNews.Down,         HudIcons.KillerHeavy);
        Regard(EnemyRole.Heavy,            3f,   EnemyCall.Heavy,    true,    false, EnemyNews.BigOneDown,   HudIcons.KillerHeavy);
        Regard(EnemyRole.Hornet,           0.9f, EnemyCall.Contact,  false,   false, EnemyNews.Nothing,      HudIcons.KillerDrone);
        Regard(EnemyRole.Sapper,           1.3f, EnemyCall.Contact,  false,   true,  EnemyNews.Neutralised,  HudIcons.HudC4);
        Regard(EnemyRole.Censer,           1.6f, EnemyCall.Contact,  false,   true,  EnemyNews.Down,         HudIcons.KillerGas);
        Regard(EnemyRole.Bastion,          1.3f, EnemyCall.Contact,  false,   true,  EnemyNews.Down,         HudIcons.RiotShield);
        Regard(EnemyRole.Kite,             2.2f, EnemyCall.Contact,  true,    false, EnemyNews.ShotDown,     HudIcons.KillerHelicopter);
        Regard(EnemyRole.Hound,            1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerHound);
        Regard(EnemyRole.Observer,         1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerObserver);
        Regard(EnemyRole.Shroud,           1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.Medic,            1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.Jammer,           1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.Leader,           1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.MortarCrew,       1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.GunCrew,          1f,   EnemyCall.Contact,  true,    true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.SniperAce,        2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.GunTrio,          2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.Warlord,          2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.MercenaryCaptain, 2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.DemolitionChief,  2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.MacheteBerserker, 1f,   EnemyCall.Contact,  false,   true,  EnemyNews.Nothing,      HudIcons.KillerSoldier);
        Regard(EnemyRole.FlameJuggernaut,  2.5f, EnemyCall.Contact,  false,   false, EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.Houndmaster,      2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.PlagueDoctor,     2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.SiegeShield,      2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.ShadowCell,       2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.MercMedic,        2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.CombatMedic,      2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.MinigunBrute,     2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.ShotgunTwins,     2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.ShotgunTwinB,     2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.DroneOperator,    2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.AttackHelicopter, 2.5f, EnemyCall.Contact,  true,    false, EnemyNews.BigOneDown,   HudIcons.KillerHelicopter);
        Regard(EnemyRole.DoorGunChopper,   2.5f, EnemyCall.Contact,  true,    false, EnemyNews.BigOneDown,   HudIcons.KillerHelicopter);
        Regard(EnemyRole.RocketHeli,       2.5f, EnemyCall.Contact,  true,    false, EnemyNews.BigOneDown,   HudIcons.KillerHelicopter);
        Regard(EnemyRole.SignalJammerBoss, 2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);
        Regard(EnemyRole.MortarCommander,  2.5f, EnemyCall.Contact,  false,   true,  EnemyNews.BigOneDown,   HudIcons.KillerSoldier);

        // Who is how much worse, and when.
        Types[EnemyRole.Rusher].menace = new(charging: 0.6f);
        Types[EnemyRole.Heavy].menace = new(near: 0.4f);
        Types[EnemyRole.Marksman].menace = new(far: 0.25f);
        Types[EnemyRole.Sapper].menace = new(special: 0.7f);
        Types[EnemyRole.Censer].menace = new(special: 0.5f);
        Types[EnemyRole.Hound].menace = new(pinning: 3f);

        Types[EnemyRole.Heavy].front = EnemyFront.Plates;
        Types[EnemyRole.Bastion].front = EnemyFront.Shield;
        Types[EnemyRole.SiegeShield].front = EnemyFront.Wall;

        foreach (var (role, pick) in (ReadOnlySpan<(EnemyRole, float)>)
        [
            (EnemyRole.Heavy, 1.2f), (EnemyRole.Observer, 1.2f), (EnemyRole.Marksman, 1f), (EnemyRole.Censer, 0.8f), (EnemyRole.Sapper, 0.6f),
            (EnemyRole.Armored, 0.4f), (EnemyRole.Rusher, -0.3f), (EnemyRole.Hound, -0.3f), (EnemyRole.Hornet, -0.3f),
        ])
            Types[role].marksmansPick = pick;

        Types[EnemyRole.Marksman].shotCause = DeathCause.AimedShot;
        Types[EnemyRole.Kite].shotCause = DeathCause.GunRun;
        Types[EnemyRole.Bastion].meleeCause = DeathCause.ShieldBash;
        Types[EnemyRole.Heavy].meleeCause = DeathCause.Stomp;
        Types[EnemyRole.Hornet].blastCause = DeathCause.DroneDive;
        Types[EnemyRole.Sapper].blastCause = DeathCause.SapperCharge;
        Types[EnemyRole.Censer].blastCause = DeathCause.Gas;
        Types[EnemyRole.Kite].blastCause = DeathCause.GunshipCrash;

        Types[EnemyRole.Hound].blast = new("BOMB DOG", "Shoot dogs far away, run from the beeps");
        Types[EnemyRole.Observer].blast = new("MORTAR BARRAGE", "Leave the red smoke, then kill the Observer", HudIcons.KillerObserver);
        Types[EnemyRole.Leader].blast = new("AIR STRIKE", "Leave the red smoke or find a roof");
        Types[EnemyRole.MortarCrew].blast = new("MORTAR TEAM", "Leave red zones, then kill the mortar crew");

        Types[EnemyRole.Hornet].sightedLine = RadioLine.EnemyUavOverhead;
        (Types[EnemyRole.Marksman].sightedLine, Types[EnemyRole.Marksman].fallenLine) = (RadioLine.TakeOutThatSniper, RadioLine.SniperDown);

        Types[EnemyRole.Heavy].namedVariants = [EnemyVariant.Explosive];
        Types[EnemyRole.Sapper].namedVariants = [EnemyVariant.Mines];
        Types[EnemyRole.Hound].namedVariants = [EnemyVariant.Bomb];
        Types[EnemyRole.Kite].namedVariants = [EnemyVariant.RocketKite, EnemyVariant.Militia];

        static void Regard(EnemyRole role, float danger, EnemyCall call, bool armoured, bool burns, EnemyNews news, string picture) =>
            Types.Add(role, new EnemyArchetype { role = role, danger = danger, call = call, armoured = armoured, burns = burns, news = news, picture = picture });
    }
}
