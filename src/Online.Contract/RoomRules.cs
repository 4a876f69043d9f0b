namespace Quellor.Contract;

/// <summary>What may become of a room, and what it shows to whom. Whoever keeps rooms asks here, so all keep them alike.</summary>
public static class RoomRules
{
    /// <summary>Without 0, 1, I and O, which look like one another; so no code is a word that means something else, either.</summary>
    public const string CodeLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

    public const int CodeLength = 6;

    public const int MostMembers = 8;

    /// <summary>What the host writes inside under this and a member's id is for that member alone, and goes with him.</summary>
    public const string OnlyFor = "@";

    /// <summary>Characters of each of its lists.</summary>
    public const int LongestData = 4096;

    /// <summary>The same of a card, and of what others say of themselves there. Everybody who looks for players reads many of them again and again.</summary>
    private const int LongestCard = 512;

    /// <summary>What each entry takes up beside its letters.</summary>
    private const int Entry = 6;

    public static Answer<Room> Open(string id, string code, string host, NewRoom wanted)
    {
        if (wanted.Most is < 1 or > MostMembers || !Fits(wanted.Data, wanted.Private) || !Fits(wanted.Inside)) return OnlineError.BadRequest;
        return new Room(id, code, host, wanted.Most, wanted.Private, false, [new Member(host, [])], new(wanted.Data), new(wanted.Inside ?? []), 1);
    }

    /// <summary>Who is in already may come again, even when it is full or locked.</summary>
    public static Answer<Room> Join(Room room, string player, Dictionary<string, string>? own)
    {
        if (!Fits(own, room.Private)) return OnlineError.BadRequest;
        if (IsIn(room, player)) return own is null ? room : Change(room, player, new RoomChange(Own: own));
        if (room.Locked) return OnlineError.LobbyLocked;
        if (room.Members.Length >= room.Most) return OnlineError.LobbyFull;
        return room with { Members = [.. room.Members, new Member(player, new(own ?? []))], Change = room.Change + 1 };
    }

    public static Answer<Room> Change(Room room, string player, RoomChange change)
    {
        var forHost = change.Data is not null || change.Inside is not null || change.Locked is not null;
        if (!IsIn(room, player) || (forHost && player != room.Host)) return OnlineError.Forbidden;
        if (!forHost && change.Own is null) return room;
        var changed = room with
        {
            Data = Over(room.Data, change.Data),
            Inside = ReadBy(room.Members, Over(room.Inside, change.Inside)),
            Members = [.. room.Members.Select(one => one.Player == player ? one with { Data = Over(one.Data, change.Own) } : one)],
            Locked = change.Locked ?? room.Locked,
            Change = room.Change + 1,
        };
        return Fits(changed.Data, room.Private) && Fits(changed.Inside) && changed.Members.All(one => Fits(one.Data, room.Private)) ? changed : OnlineError.BadRequest;
    }

    /// <summary>A room without members is no more. The host's part passes to whoever came next.</summary>
    public static Answer<Room> Remove(Room room, string by, string player)
    {
        if (by != player && by != room.Host) return OnlineError.Forbidden;
        if (!IsIn(room, player)) return OnlineError.PlayerNotFound;
        Member[] left = [.. room.Members.Where(one => one.Player != player)];
        var passesOn = player == room.Host && left.Length > 0;
        // What the old host has said to others is none of the new one's business.
        return room with { Members = left, Inside = ReadBy(passesOn ? [] : left, room.Inside), Host = passesOn ? left[0].Player : room.Host, Change = room.Change + 1 };
    }

    public static bool IsIn(Room room, string player) => Array.Exists(room.Members, one => one.Player == player);

    public static bool IsFound(Room room, string k, string? st) =>
        !room.Private && room.Data.GetValueOrDefault("k") == k && (st is null || room.Data.GetValueOrDefault("st") == st);

    public static Room SeenBy(Room room, string player) => player == room.Host ? room : IsIn(room, player) ? room with { Inside = ReadBy([new Member(player, null)], room.Inside) } : room with
    {
        Code = null,
        Inside = null,
        Members = [.. room.Members.Select(one => one with { Data = null })],
    };

    private static Dictionary<string, string> ReadBy(Member[] members, Dictionary<string, string>? inside) =>
        new((inside ?? []).Where(one => !one.Key.StartsWith(OnlyFor, StringComparison.Ordinal) || Array.Exists(members, member => one.Key == OnlyFor + member.Player)));

    private static bool Fits(Dictionary<string, string>? data, bool isPrivate = true) =>
        data is null || data.Values.All(static text => text is not null) && data.Sum(static one => one.Key.Length + one.Value.Length + Entry) <= (isPrivate ? LongestData : LongestCard);

    private static Dictionary<string, string> Over(Dictionary<string, string>? old, Dictionary<string, string>? change)
    {
        var all = new Dictionary<string, string>(old ?? []);
        foreach (var (key, value) in change ?? []) all[key] = value;
        return all;
    }
}
