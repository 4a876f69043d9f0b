namespace Quellor;

/// <summary>Who comes along, in one line, with shorter forms for narrow places.</summary>
public static class MenuSquadLine
{
    public const string Alone = "SOLO";

    /// <summary>The longest first.</summary>
    public static string[] Forms(bool solo)
    {
        var mates = Array.ConvertAll(CompanionRoster.Coming(solo), static mate => mate.displayName.ToUpperInvariant());
        return SquadForms(mates, solo ? null : GameSettings.CallsignInText(GameSettings.CallsignOfOther(PartnerCallsign())));
    }

    /// <summary>In a match he may have taken another name than he had on his card in the lobby, and who came into it has shown none.</summary>
    private static string PartnerCallsign()
    {
        if (SquadStatus.HumanPartner(PlayerCombat.Local) is { } partner && partner.Object.Get<PlayerNet>() is { SyncedCallsign: { Length: > 0 } name }) return name;
        return LobbyPresence.Partner?.Callsign ?? NetSession.I.Live()?.HostCallsign ?? "";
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
