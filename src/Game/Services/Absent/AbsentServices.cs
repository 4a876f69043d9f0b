/*
 * Builds a complete OnlineServices with no backend behind it, so callers can use the same
 * interfaces and meet a refusal instead of a null. Make hands one new object per interface to
 * OnlineServices, and their asynchronous methods all return through No, which does no work and
 * waits for nothing. The objects share no state and need no order of calls. What can be read
 * without a task gives an empty, false or null value that agrees with those refusals.
 */
namespace Quellor;

/// <summary>No service at all: whatever is asked is refused at once, as <see cref="OnlineError.NoService"/>.</summary>
public static class AbsentServices
{
    /// <summary>
    /// Each call makes new objects with signals of their own, so a listener on one set hears
    /// nothing from another.
    /// </summary>
    public static OnlineServices Make() => new(new Accounts(), new Rooms(), new Relay(), new Friends(), new Saves(), new Games(), new Scripts(), new Web());

    /// <summary>
    /// The type argument of FromResult is needed: it converts the error to an Answer&lt;T&gt;
    /// first. Inferred, the result would be a Task&lt;OnlineError&gt;, which is no
    /// Task&lt;Answer&lt;T&gt;&gt;. The task is already completed, so an await on it goes on
    /// without yielding, and the refusal arrives as a value, not as an exception.
    /// </summary>
    private static Task<Answer<T>> No<T>() => Task.FromResult<Answer<T>>(OnlineError.NoService);

    private sealed class Accounts : IAccounts
    {
        public string Player => "";
        public string Device => "";
        /// <summary>
        /// Exists so that listeners can attach without a null check; nothing in this class raises
        /// it.
        /// </summary>
        public Signal SignedOut { get; } = new();
        public Task<Answer<Account>> SignIn() => No<Account>();
        public Task<Answer<Account>> SignInWith(string code) => No<Account>();
        public Task<Answer<Account>> Link(string code) => No<Account>();
        public Task<Answer<Account>> Rename(string name) => No<Account>();
        /// <summary>
        /// Nothing to undo: no sign-in succeeds here, and Player is empty before and after.
        /// </summary>
        public void SignOut() { }
        public string[] KnownAt() => [];
        public Task<Answer<Done>> DeleteAt(string address) => No<Done>();
    }

    private sealed class Rooms : IRooms
    {
        /// <summary>
        /// Agrees with the two signals below, which this class never raises.
        /// </summary>
        public bool HasEvents => false;
        public Signal<Room> Changed { get; } = new();
        public Signal<string> Gone { get; } = new();
        public Task<Answer<Room>> Create(NewRoom room) => No<Room>();
        public Task<Answer<Room>> Join(string code, Dictionary<string, string>? own) => No<Room>();
        public Task<Answer<Room>> JoinById(string id, Dictionary<string, string>? own) => No<Room>();
        public Task<Answer<Room>> Read(string id) => No<Room>();
        /// <summary>
        /// A refusal, not an empty array, so "could not ask" stays distinct from "has no rooms".
        /// </summary>
        public Task<Answer<Room[]>> Mine() => No<Room[]>();
        public Task<Answer<Room>> Change(string id, RoomChange change) => No<Room>();
        public Task<Answer<Done>> Remove(string id, string player) => No<Done>();
        public Task<Answer<Done>> Delete(string id) => No<Done>();
        public Task<Answer<Room[]>> Find(string k, string? st) => No<Room[]>();
    }

    private sealed class Relay : IRelay
    {
        public Signal<RelayPartner> Partner { get; } = new();
        public Task<Answer<Region[]>> Regions() => No<Region[]>();
        public Task<Answer<RegionQuality[]>> Measure(Region[] regions) => No<RegionQuality[]>();
        public Task<Answer<RelayPlace>> Host(string? region) => No<RelayPlace>();
        public Task<Answer<RelayPlace>> Join(string code) => No<RelayPlace>();
        public Task<Answer<Done>> Reach(RelayPlace place) => No<Done>();
        public Task<Answer<Done>> Probe(string code) => No<Done>();
    }

    private sealed class Friends : IFriends
    {
        public bool HasEvents => false;
        public Signal Changed { get; } = new();
        public Signal<string, string> Said { get; } = new();
        public Task<Answer<Relations>> Read() => No<Relations>();
        public Task<Answer<Befriended>> AddByName(string name) => No<Befriended>();
        public Task<Answer<Befriended>> Add(string player) => No<Befriended>();
        public Task<Answer<Done>> Decline(string player) => No<Done>();
        public Task<Answer<Done>> Remove(string player) => No<Done>();
        public Task<Answer<Done>> Block(string player) => No<Done>();
        public Task<Answer<Done>> Unblock(string player) => No<Done>();
        public Task<Answer<Done>> Show(bool online, string activity) => No<Done>();
        public Task<Answer<Done>> Send(string player, string text) => No<Done>();
    }

    private sealed class Saves : ICloudSaves
    {
        /// <summary>
        /// Can be read before any call, whereas Read, Write and Delete show the absence only in
        /// their answers.
        /// </summary>
        public bool IsAvailable => false;
        public Task<Answer<CloudSave>> Read(string key) => No<CloudSave>();
        public Task<Answer<string>> Write(string key, string text, string? writeLock) => No<string>();
        public Task<Answer<Done>> Delete(string key) => No<Done>();
    }

    private sealed class Games : IGamesService
    {
        public bool IsAvailable => false;
        public GamesPlayer? Player => null;
        public Task<Answer<GamesPlayer>> SignIn(bool ask) => No<GamesPlayer>();
        public Task<Answer<string>> AccountCode() => No<string>();
        public Task<Answer<Done>> Send(string board, long score, TimeSpan age) => No<Done>();
        public Task<Answer<BoardPage>> Read(string board, BoardSpan span, bool around, int count) => No<BoardPage>();
        public Task<Answer<Done>> Achieve(string achievement, int steps) => No<Done>();
    }

    private sealed class Scripts : IScripts
    {
        /// <summary>
        /// CloudRetryRules doesn't count NoService as transient, so Retry(NoService, 1, 3) is false
        /// although tries are left: the first refusal is final.
        /// </summary>
        public Task<Answer<string>> Call(string script, string action, string args) => No<string>();
    }

    private sealed class Web : IWeb
    {
        /// <summary>
        /// Fits Check, which gives an error and no time.
        /// </summary>
        public bool KeepsTime => false;
        public Task<Answer<DateTime>> Check() => No<DateTime>();
        public Task<Answer<string>> Versions() => No<string>();
    }
}
