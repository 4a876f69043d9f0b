/*
 * Holds the rules for presence cards, requests, friend codes, invitations and displayed lines
 * against small cases, without loading a scene or asking a service. Ages and times are handed in
 * as numbers, so limits can be tested on both sides, such as 59 and 60 seconds. Cards and
 * activities pass through Write and then Read, so both must agree on the format.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>What stands on cards, in codes and in lines, by tables of cases.</summary>
public sealed class MeetingRulesTests : GameTest
{
    [Fact]
    public void A_card_is_read_as_it_was_written_and_nothing_else_gets_in()
    {
        var card = new PresenceCard(PresenceStatus.QuickRoom, "RAVEN", 12, "zirodidez", "abc234", Checkpoint: 20, CanHost: true, Coop: true);
        // Only the room code changes on the way, to capitals; the map's id stays in small letters.
        Assert.Equal(card with { RoomCode = "ABC234" }, Read(OnlinePresenceRules.Write(card, hidden: false, "1.0"))!.Card);
        // A card written by version 1.1 is no card at all to version 1.0.
        Assert.Null(OnlinePresenceRules.Read(Room(OnlinePresenceRules.Write(card, false, "1.1")), "1.0"));
        // The code of a room that isn't open to everybody stays at home.
        Assert.Equal("", Read(OnlinePresenceRules.Write(card with { Status = PresenceStatus.Hosting }, false, "1.0"))!.RoomCode);

        // Begins as a valid card, so each field below is judged by itself and one bad value
        // doesn't discard the rest.
        var forged = OnlinePresenceRules.Write(card, false, "1.0");
        (forged["st"], forged["cs"], forged["rk"], forged["cp"], forged["wv"], forged["mp"]) = ("q", "  a<b>b  c!d ", "-7", "15", "1e9", "<color>x");
        var read = Read(forged)!.Card;
        // Marks go, spaces shrink to one and letters grow: "  a<b>b  c!d " becomes "ABB CD". A
        // negative rank, checkpoint 15 and a wave of "1e9" all become 0, whereas checkpoint 20
        // passed above.
        Assert.Equal((PresenceStatus.Unknown, "ABB CD", 0, 0, 0, "colorx"), (read.Status, read.Callsign, read.Rank, read.Checkpoint, read.Wave, read.MapId));

        static PresenceEntry? Read(Dictionary<string, string> data) => OnlinePresenceRules.Read(Room(data), "1.0");
        static Room Room(Dictionary<string, string> data) => new("card", null, "ann", 4, false, false, [], data, null, 1);
    }

    /// <summary>
    /// A since of -1 means never asked. After 59 seconds it is still too soon, after 60 one may ask
    /// again.
    /// </summary>
    [Theory]
    [InlineData(PresenceStatus.Menu, true, -1, AskState.Free)]
    [InlineData(PresenceStatus.Menu, false, -1, AskState.CannotHost)]
    [InlineData(PresenceStatus.Hosting, true, 59, AskState.JustAsked)]
    [InlineData(PresenceStatus.Hosting, true, 60, AskState.Free)]
    [InlineData(PresenceStatus.InMatch, true, -1, AskState.InMatch)]
    [InlineData(PresenceStatus.Full, true, -1, AskState.Full)]
    public void Who_can_be_asked(PresenceStatus status, bool canHost, double since, AskState state)
    {
        var entry = new PresenceEntry("card", "bo", false, "1.0", new PresenceCard(status, "BO", 5, "", CanHost: canHost));
        Assert.Equal(state, OnlinePresenceRules.CanAsk(entry, "1.0", "ann", blocked: false, since));
        // Own goes before Blocked, and Blocked before whatever the card says, so the order of the
        // checks matters.
        Assert.Equal(AskState.Own, OnlinePresenceRules.CanAsk(entry, "1.0", "bo", blocked: true, since));
        Assert.Equal(AskState.Blocked, OnlinePresenceRules.CanAsk(entry, "1.0", "ann", blocked: true, since));
    }

    /// <summary>
    /// Asked at 100, one waits until 140. An "ok" isn't final: heard at 130, it moves the end to
    /// 175, which leaves the room 45 seconds to open. A room code is the yes itself.
    /// </summary>
    [Theory]
    [InlineData("ok", null, 175)]
    [InlineData("abc-234;", AskOutcome.Accepted, 140)]
    [InlineData("NO", AskOutcome.Declined, 140)]
    [InlineData(null, null, 140)]
    public void An_answer_is_final_or_leaves_time_for_the_room(string? said, AskOutcome? outcome, double deadline)
    {
        var word = OnlinePresenceRules.CleanWord(said);
        Assert.Equal((outcome, deadline), (OnlinePresenceRules.ReadAnswer(word), OnlinePresenceRules.AskDeadline(100, word == OnlinePresenceRules.AnswerOk ? 130 : 0)));
    }

    /// <summary>
    /// Without a mark the last four digits are the number, so "ALPHA12345" gives "ALPHA1#2345".
    /// Behind a mark four to six digits pass, while two or seven are refused. Earlier spaces become
    /// underscores; an empty name or a letter such as Ä yields "".
    /// </summary>
    [Theory]
    [InlineData("alpha one 1234", "ALPHA_ONE#1234")]
    [InlineData("ALPHA12345", "ALPHA1#2345")]
    [InlineData("alpha-123456", "ALPHA#123456")]
    [InlineData("ALPHA-1234567", "")]
    [InlineData("ALPHA#12", "")]
    [InlineData("#1234", "")]
    [InlineData("12345", "1#2345")]
    [InlineData("ÄLPHA#1234", "")]
    public void A_friend_code_is_taken_as_people_type_it(string typed, string code) => Assert.Equal(code, SocialFriendsRules.NormalizeCode(typed));

    /// <summary>What the game asks for comes back with digits, and isn't asked for again.</summary>
    [Theory]
    [InlineData("NIGHT-OWL 7", "NIGHT_OWL_7")]
    [InlineData("...", "OPERATOR")]
    public void A_code_follows_the_callsign(string callsign, string name)
    {
        // A callsign of which nothing usable is left falls back to OPERATOR.
        Assert.Equal(name, SocialFriendsRules.NameBase(callsign));
        Assert.False(SocialFriendsRules.NeedsRename($"{name}#4821", callsign));
        Assert.Equal($"{name}#4821", SocialFriendsRules.NormalizeCode($"{name}#4821"));
    }

    /// <summary>
    /// An invitation 200 seconds old is refused, and so is the same code again after 100. Another
    /// code is refused 10 seconds after the last but heard after 20. "OPENING" holds nothing up:
    /// the real code may follow it 3 seconds later.
    /// </summary>
    [Theory]
    [InlineData("ABC234", 0, "", -1, true)]
    [InlineData("ABC234", 200, "", -1, false)]
    [InlineData("ABC234", 0, "OPENING", 3, true)]
    [InlineData("ABC234", 0, "ABC234", 100, false)]
    [InlineData("XYZ234", 0, "ABC234", 10, false)]
    [InlineData("XYZ234", 0, "ABC234", 20, true)]
    [InlineData("", 0, "", -1, false)]
    public void Which_invitations_are_heard(string code, double age, string lastCode, double since, bool heard) =>
        Assert.Equal(heard, SocialFriendsRules.TakesInvite(code, age, lastCode, since));

    [Fact]
    public void A_friend_is_there_only_while_he_gives_signs_of_life()
    {
        var now = new DateTime(2026, 12, 24, 20, 0, 0, DateTimeKind.Utc);
        var at = new DateTimeOffset(now).ToUnixTimeSeconds();
        var activity = SocialFriendsRules.Write(new PresenceActivity("raven", 40, "playing co-op <b>", im: true));
        // Exactly 600 seconds of silence still count as online, 601 don't.
        Assert.Equal(new SocialPerson("bo", "RAVEN", 40, true, true, "PLAYING CO-OP B", now.AddSeconds(-600)), Person(true, activity, at - 600));
        Assert.False(Person(true, activity, at - 601).Online);
        Assert.False(Person(false, activity, at).Online);
        // An activity that can't be read costs only its details: the name comes from the friend
        // code before the "#", the rank is 0, and he stays online.
        Assert.Equal(("OWL", 0, true), Person(true, "no record", at) is var plain ? (plain.Callsign, plain.Rank, plain.Online) : default);

        SocialPerson Person(bool shown, string said, long seen) => SocialFriendsRules.Person(new Friend("bo", "OWL#1234", new Presence(shown, said, seen)), now);
    }

    [Fact]
    public void Who_has_no_name_is_told_apart()
    {
        // The ending comes from the player's id, so two without a name can be told apart.
        Assert.Equal("OPERATOR·MJ4R", FindCoopRules.Shown("", "abc"));
        Assert.Equal("RAVEN", FindCoopRules.Shown("RAVEN", "abc"));
        // Checkpoint 20 is shown as the wave that follows it, 21.
        Assert.Equal("HARBOR · TIER 2 · HARD · FROM WAVE 21", FindCoopRules.MapLine("Harbor", 2, "Hard", 20));
        // Hours are rounded down, but never below a minute: 0.001 h is 3.6 seconds and reads 1
        // MIN, 47.9 reads 47 H, and from 48 on days are shown.
        Assert.Equal(["OFFLINE · LAST SEEN 1 MIN AGO", "OFFLINE · LAST SEEN 47 H AGO", "OFFLINE · LAST SEEN 2 D AGO"],
            new[] { 0.001, 47.9, 48 }.Select(hours => FindCoopRules.FriendLine(false, false, "", hours)));
    }
}
