/*
 * Fills in the texts players read about the roles, on rows that already stand in the shared Types
 * table. FillWords hands its literals to three local functions, which look a row up by role and
 * write the arrival card, the warning before a wave and the tips for the next try. Build calls it
 * as the last of the Fill methods, and a role without a row makes the lookup throw. The rows
 * stored in Own enter Types only afterwards, so they must bring their own words.
 */
using static Quellor.ArrivalRule;
using static Quellor.EnemyIntel;

namespace Quellor.Content;

// What players are told: who somebody is when he first turns up, what the commander says before a wave, and what to do better next time.
internal static partial class EnemyTable
{
    private static void FillWords()
    {
        // The braces are an object initializer, which runs after the constructor and so has the
        // last word on intro. He is the only one here for whom it is turned off.
        Card(EnemyRole.Standard,   new("raider",   "Raider",   NewContact, "Fires in bursts from cover") { intro = false });
        Card(EnemyRole.Rusher,     new("breacher", "Breacher", NewContact, "Rushes you with a shotgun"));
        Card(EnemyRole.Flanker,    new("stalker",  "Stalker",  NewContact, "Flanks by side routes"));
        Card(EnemyRole.Marksman,   new("spotter",  "Spotter",  NewContact, "Laser, then an aimed shot"));
        Card(EnemyRole.Armored,    new("warden",   "Warden",   NewContact, "Armored, fires on the move"));
        // The bare Heavy comes in through the using static lines and fills the place where the gun
        // crew gives a text of its own. The enemy himself is always written EnemyRole.Heavy.
        Card(EnemyRole.Heavy,      new("bulwark",  "Bulwark",  Heavy,      "Slow armored gunner", FirstInRun, 2.4f));
        // The text after the closing brace is the last argument of Card and goes into the row's
        // plural, not into the card.
        Card(EnemyRole.Hornet,     new("hornet",   "Hornet",   NewContact, "Drone that dives where you stand", Never, 0.8f) { silent = true, air = true }, "Hornet drones");
        Card(EnemyRole.Sapper,     new("sapper",   "Sapper",   NewContact, "Mines doors and armories"));
        Card(EnemyRole.Censer,     new("censer",   "Censer",   NewContact, "Gasses anyone standing still"));
        Card(EnemyRole.Bastion,    new("bastion",  "Bastion",  NewContact, "Front shield, slow to turn"), "Bastion shields");
        Card(EnemyRole.Kite,       new("gunship",  "Gunship",  Air,        "Searchlight, then a gun run", FirstInRun, 5f) { air = true });
        Card(EnemyRole.Hound,      new("hound",    "Hound",    NewContact, "Crouches, then lunges", Never, 0.8f), "Hound packs");
        Card(EnemyRole.Observer,   new("observer", "Observer", NewContact, "Calls mortars on what it sees"), "Mortar observers");
        Card(EnemyRole.Shroud,     new("shroud",   "Shroud",   NewContact, "Smoke, then a flashbang"), "Shroud smoke teams");
        Card(EnemyRole.Medic,      new("medic",    "Medic",    NewContact, "Revives downed enemies") { counter = "Kill it first" });
        Card(EnemyRole.Jammer,     new("jammer",   "Signal jammer", NewContact, "Kills minimap, blinds sentries 15 m") { counter = "Hunt it down" });
        Card(EnemyRole.Leader,     new("leader",   "Squad leader", NewContact, "Red smoke, then an air strike") { counter = "Leave the smoke or get under a roof" });
        Card(EnemyRole.MortarCrew, new("mortar",   "Mortar team", NewContact, "Shells open ground") { counter = "Exit red zone, get inside, kill crew" });
        Card(EnemyRole.GunCrew,    new("guncrew",  "Heavy gun crew", "GUN CREW", "Sets up a shielded machine gun", Every, 2.2f) { counter = "Kill them early, flank or explosives", isCrew = true });

        // Urgencies run from 90 down to 10 and no two are alike, so comparing two roles gives one
        // winner. A new warning should take a free number, such as 65 to stand between the Hound
        // and the Shroud.
        Warning(EnemyRole.Kite,     90, "Gunship on the board.");
        Warning(EnemyRole.Observer, 80, "Mortar observer out there. Break line of sight or take the observer out.");
        Warning(EnemyRole.Hound,    70, "Dogs in the mix. Watch for the crouch, then sidestep.");
        Warning(EnemyRole.Shroud,   60, "Smoke teams pushing. Hear a pin, look away and move.");
        Warning(EnemyRole.Bastion,  55, "Shield troops pushing. Hold their front, hit them from the side.");
        Warning(EnemyRole.Censer,   50, "Gas grenadiers in the mix. Don't sit still.");
        Warning(EnemyRole.Sapper,   45, "Sappers in the mix. Watch your footing.");
        Warning(EnemyRole.Hornet,   40, "Drone packs airborne. Sidestep the dives.");
        Warning(EnemyRole.Marksman, 30, "Spotters on the long lanes. Use cover.");
        Warning(EnemyRole.Flanker,  20, "Expect them to work your flanks.");
        Warning(EnemyRole.Rusher,   10, "Breachers pushing close. Keep your distance.");

        //   role                   for whom it has shot                          for whom it has struck down
        Tip(EnemyRole.Rusher,     "Shoot Breachers early, keep your distance");
        Tip(EnemyRole.Flanker,    "Keep a wall at your back");
        Tip(EnemyRole.Marksman,   "Red laser? Break line of sight");
        // With two texts the fields differ: the first becomes tip, the second closeTip. The Hornet
        // below gives one, so both of its fields hold the same sentence.
        Tip(EnemyRole.Heavy,      "Hide when its gun spins up",                   "Keep your distance from the Bulwark");
        Tip(EnemyRole.Hornet,     "Sidestep the drone's dive, or shoot it first");
        Tip(EnemyRole.Sapper,     "Hunt Sappers down first");
        Tip(EnemyRole.Censer,     "Rush Censers, stay out of the gas");
        Tip(EnemyRole.Bastion,    "Hit the Bastion from the side or below",       "Flank the Bastion, never close in");
        Tip(EnemyRole.Kite,       "Searchlight on you? Get under a solid roof");
        Tip(EnemyRole.Hound,      "Shoot Hounds when the red streak shows");
        Tip(EnemyRole.Observer,   "Kill the Observer to stop the shells");
        Tip(EnemyRole.Shroud,     "Look away from flashes, keep your distance",   "Back off from the smoke's edge");
        Tip(EnemyRole.Medic,      "Kill the medic first");
        Tip(EnemyRole.Jammer,     "Hunt the jammer to clear your minimap");
        Tip(EnemyRole.Leader,     "Leave the red smoke or find a roof");
        Tip(EnemyRole.MortarCrew, "Leave red zones, then find the pit");
        Tip(EnemyRole.GunCrew,    "Flank heavy guns or use explosives");

        // The lookup only reads the dictionary and the write goes to the row object it returns, so
        // a role without a row throws KeyNotFoundException instead of being added. A second call
        // for a role replaces both fields.
        static void Card(EnemyRole role, EnemyIntel card, string several = "") => (Types[role].intel, Types[role].plural) = (card, several);

        // Roles not named above, such as Standard and Armored, keep the urgency and the warning
        // their rows came with.
        static void Warning(EnemyRole role, int urgency, string line) => (Types[role].urgency, Types[role].warning) = (urgency, line);

        // The fallback acts on null alone, which is what struck holds when the argument is left
        // out.
        static void Tip(EnemyRole role, string shot, string? struck = null) => (Types[role].tip, Types[role].closeTip) = (shot, struck ?? shot);
    }
}
