namespace Quellor;

/// <summary>Who comes along, in one line, with shorter forms for narrow places.</summary>
public static class MenuSquadLine
{
    public const string Alone = "SOLO";

    /// <summary>The longest first.</summary>
    public static string[] Forms(bool solo)
    {
        var mates = CompanionRoster.Slots().Where(static place => place.Comes).Select(static place => CompanionDefs.Get(place.kind).displayName.ToUpperInvariant()).ToArray();
        if (solo) return SquadForms(mates, null);
        // Each player brings his first.
        var host = Net.IsClientOnly ? NetSession.I.Live()?.HostCallsign : null;
        return SquadForms([.. mates.Take(1)], GameSettings.ReadCallsign(GameSettings.CallsignOfOther(host ?? "")));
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
