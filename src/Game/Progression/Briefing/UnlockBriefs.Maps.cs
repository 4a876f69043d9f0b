namespace Quellor;

// A new place, by four pictures of it.
public static partial class UnlockBriefs
{
    public const int RevealShots = 4;

    private const string Overview = "OVERVIEW";

    /// <summary>Where one holds out, what one sees from everywhere, and the way in.</summary>
    private static readonly Dictionary<string, (string Holdout, string Landmark, string Approach)> Places = new()
    {
        ["zirodidez"]  = ("YARD OFFICE",     "THE CONTAINER YARD",  "THE NORTH ROAD"),
        ["redline"]    = ("CONTROL TOWER",   "THE CRASH SITE",      "THE APRON"),
        ["dustline"]   = ("CUSTOMS HOUSE",   "THE FALLEN FLYOVER",  "MAIN STREET"),
        ["rimeyard"]   = ("TRAINSHED",       "THE TURNTABLE",       "THE MAIN LINE"),
        ["chaffmoor"]  = ("BUNKER",          "THE GRAIN ELEVATOR",  "THE HOLLOW WAY"),
        ["nightweir"]  = ("CONTROL GALLERY", "THE DAM",             "THE RIVER ROAD"),
        ["stillcrane"] = ("PODIUM BAY",      "THE TOWER CRANE",     "THE PIT"),
        ["panefall"]   = ("HARDWARE STORE",  "THE BROKEN DOME",     "THE SOUTH ARCADE"),
        ["emberloft"]  = ("STUDIO CABIN",    "THE WATER TOWER",     "THE PAD ROOF"),
        ["kilnscar"]   = ("CRUSHER HOUSE",   "THE DRAGLINE",        "THE CAUSEWAY"),
    };

    /// <summary>In a match, a guest goes where the host goes.</summary>
    public static bool IsGuest => GameSession.I.Exists() && Net.IsClientOnly;

    /// <summary>What a picture shows.</summary>
    public static string Caption(string mapId, int shot)
    {
        var (holdout, landmark, approach) = Places.GetValueOrDefault(mapId, ("", "LANDMARK", "THE APPROACH"));
        return shot switch { 0 => Overview, 1 => holdout.Length > 0 ? $"THE HOLDOUT  ·  {holdout}" : "THE HOLDOUT", 2 => landmark, _ => approach };
    }

    /// <summary>Those that there are; without any, the map's pictures from the menu, which show no place by name.</summary>
    public static List<(Texture Picture, string Caption)> Stills(string mapId)
    {
        var stills = new List<(Texture, string)>(RevealShots);
        for (var shot = 0; shot < RevealShots; shot++)
            if (Assets.Load<Texture>($"MapReveal/{mapId}_{shot}") is { } picture) stills.Add((picture, Caption(mapId, shot)));
        if (stills.Count > 0) return stills;
        foreach (var picture in (ReadOnlySpan<Texture?>)[MenuArt.Card(mapId), MenuArt.Graded(mapId)])
            if (picture is not null) stills.Add((picture, ""));
        return stills;
    }

    private static void TellMap(Brief brief, MapInfo map)
    {
        (brief.kind, brief.map) = (BriefKind.Map, map);
        (brief.kicker, brief.title) = (brief.Rank < 2 ? "YOUR FIRST OPERATION" : "NEW OPERATION", map.displayName.ToUpperInvariant());
        (brief.sub, brief.body) = (map.TierLabel + (map.players.Length > 0 ? $"   ·   {map.players}" : ""), map.description);
        if (Places.TryGetValue(map.id, out var place)) brief.facts.Add(("THE HOLDOUT", place.Holdout));
        // Among tiles, PLAY leads right into the map that was chosen last.
        var way = MainMenu.PhoneHubOn ? "MAIN MENU   ·   SELECT MAP" : "MAIN MENU   ·   PLAY";
        brief.where = IsGuest ? $"{way}   ·   AFTER THIS MATCH" : way;
    }
}
