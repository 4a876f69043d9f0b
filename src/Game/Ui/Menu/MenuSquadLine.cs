namespace Quellor;

/// <summary>Who comes along, in one line, with shorter forms for narrow places.</summary>
public static class MenuSquadLine
{
    public const string Alone = "SOLO";

    /// <summary>The longest first.</summary>
    public static string[] Forms(bool solo)
    {
        var mates = Array.ConvertAll(CompanionRoster.Coming(solo), static mate => mate.displayName.ToUpperInvariant());
        return SquadForms(mates, solo ? null : GameSettings.CallsignInText(GameSettings.CallsignOfOther(LobbyPresence.Partner?.Callsign ?? Unseen())));
    }

    /// <summary>Who came into a running match has shown no card in the lobby.</summary>
    private static string Unseen()
    {
        if (Net.IsClientOnly) return NetSession.I.Live()?.HostCallsign ?? "";
        return SquadStatus.HumanPartner(PlayerCombat.Local) is { } partner ? partner.Object.Get<PlayerNet>()?.SyncedCallsign ?? "" : "";
    }

    /// <param name="partner">A human one; his name is never cut.</param>
    public static string[] SquadForms(string[] names, string? partner)
    {
        var head = partner is null ? "SQUAD: " : $"WITH: {partner}";
        if (names.Length == 0) return [partner is null ? Alone : head];
        if (partner is not null) head += " · ";
        return [head + Cut(int.MaxValue), head + Cut(4), head + Cut(1)];

        string Cut(int letters) => string.Join(" · ", names.Select(name => name[..Math.Min(letters, name.Length)]));
    }
}
