using System.Globalization;

namespace Quellor;

/// <summary>What pages say of a companion, beside what his row in the table says: as strong as the player's prestige makes him.</summary>
public static class CompanionBriefs
{
    /// <summary>Metres by which one stays farther away than Wren before it is worth a word.</summary>
    private const float FarOff = 2f;

    /// <summary>Beside Wren, who has a bit of everything.</summary>
    public static BriefStat[] Stats(CompanionDef who)
    {
        var rows = CompanionBalance.Table();
        var (his, wren) = (rows[(int)who.kind], rows[0]);
        var alone = who == CompanionDefs.Wren;
        return
        [
            new("DAMAGE", Say($"{100f * his.Damage / Math.Max(1f, wren.Damage):0}%"), his.Bars.Damage, alone ? -1f : wren.Bars.Damage),
            new("TOUGHNESS", Say($"{Maths.Round(who.health * Share(PrestigeStat.CompanionHealth)) + who.armor:0}"), his.Bars.Toughness, alone ? -1f : wren.Bars.Toughness),
            new("REVIVE", Revives(who), his.Bars.Revive, alone ? -1f : wren.Bars.Revive),
        ];
    }

    /// <summary>A sentence a line.</summary>
    public static string ReviveLine(CompanionDef def)
    {
        if (def == CompanionDefs.Wren) return $"Gets you up in {Revives(def)}.\nThe fastest of all.";
        var line = $"Gets you up in {Revives(def)} (Wren: {Revives(CompanionDefs.Wren)}).";
        return def.followPreferred <= CompanionDefs.Wren.followPreferred + FarOff ? line
            : $"{line}\n{(def.voiceFemale ? "She has further to run to reach you." : "He has further to run to reach you.")}";
    }

    private static string Revives(CompanionDef who) => PrestigeWebData.Secs(who.ReviveSeconds / Share(PrestigeStat.CompanionRevive));

    /// <summary>Of what somebody has without any prestige.</summary>
    private static float Share(PrestigeStat stat) => 1f + (PrestigeWeb.Local?.Total(stat) ?? 0f);

    private static string Say(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
