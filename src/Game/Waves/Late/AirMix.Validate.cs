/*
 * Holds the finished plan of the current map against the rules that the planner should keep, and
 * returns each breach as text. Every wave is read again through WaveDefinitions, so that the
 * gunships counted by Slot can be compared with the letters from Plan. A breach only adds a line;
 * the plan stays as it is.
 */
using System.Globalization;

namespace Quellor;

// What has to hold of a plan, however the waves change.
public static partial class AirMix
{
    private const int KiteDebut = 6;

    /// <summary>One line for each rule that the current map's plan breaks.</summary>
    public static List<string> Validate()
    {
        var faults = new List<string>();
        var plan = Plan();
        // The last wave that had gunships, which need not be wave - 1, since waves without any are
        // passed over. 0 means that none has come yet.
        var before = 0;
        for (var wave = 1; wave < plan.Length; wave++)
        {
            void Check(bool sound, FormattableString fault)
            {
                if (!sound) faults.Add(string.Create(CultureInfo.InvariantCulture, $"wave {wave}: ") + fault.ToString(CultureInfo.InvariantCulture));
            }

            // Apply splits groups but keeps role and total, so a wave counts the same before and
            // after it.
            var slot = Slot.Of(WaveDefinitions.Get(wave));
            if (plan[wave] is not { } mix)
            {
                Check(slot.slots == 0, $"{slot.slots} air slots, no plan");
                continue;
            }

            Check(mix.Length == slot.slots, $"plan {mix} for {slot.slots} slots");
            Check(wave != KiteDebut || mix == "K", $"the first gunship comes alone, got {mix}");
            Check(wave >= RocketDebut || mix.All(letter => letter == 'K'), $"a new air unit before its debut ({mix})");
            Check(wave >= MilitiaDebut || !mix.Contains('M'), $"Militia before its debut");
            Check(wave != RocketDebut || mix.Contains('R'), $"the Rocket Kite debut has no Rocket Kite ({mix})");
            Check(wave != MilitiaDebut || mix.Contains('M'), $"the Militia debut has no Militia ({mix})");
            Check(mix.Count(letter => letter == 'M') <= 1, $"two Militia choppers");
            Check(wave < RocketDebut || !SetPiece(wave, slot) || (mix.Contains('K') && mix.Contains('R')), $"an air set piece without both the minigun and the rockets ({mix})");
            Check(!slot.boss || wave == ClimbTuning.FinalWave || mix.All(letter => letter == 'K'), $"a boss wave with a new air unit ({mix})");
            Check(before == 0 || plan[before] != mix, $"the same air mix as wave {before} ({mix})");
            before = wave;
        }

        return faults;
    }
}
