namespace Quellor;

// Who has come to this player's card and wants to join him.
public sealed partial class OnlinePresence
{
    /// <summary>Seconds in which everybody has read why he may not join.</summary>
    private const double ReadsAnswer = 8;

    /// <summary>Seconds between two who are put out: a player may say only so much to the service, however many come and go.</summary>
    private const double PutsOutEvery = 0.25;

    /// <summary>Seconds until an answer is said again that hasn't reached the service.</summary>
    private const float AnswersAgainAfter = 2f;

    private readonly Dictionary<string, Asker> _askers = [];

    /// <summary>When each was heard last, and for how many seconds he isn't heard again.</summary>
    private readonly Dictionary<string, (double At, double Quiet)> _lastAsked = [];
    private double _nextPutOut;

    private sealed class Asker(double since)
    {
        public double Since { get; } = since;

        /// <summary>Empty until he is answered.</summary>
        public string Answer { get; private set; } = "";

        public double AnsweredAt { get; private set; }

        public JoinRequest? Request { get; set; }

        /// <summary>He has come too early, and may wait until then.</summary>
        public double HeardAt { get; set; }

        /// <summary>There are few places. Whoever gets no answer would only keep others from asking.</summary>
        public bool IsInTheWay(double now) => (this is { Answer: "", Request: null } && now >= HeardAt) || IsStale(now);

        /// <summary>Whoever was accepted may stay until he has had his time to come; whoever was refused needs his place no longer.</summary>
        private bool IsStale(double now) =>
            Answer.Length == 0 ? now - Since > OnlinePresenceRules.StaleAsker
            : OnlinePresenceRules.ReadAnswer(Answer) is null or AskOutcome.Accepted ? now - Since > OnlinePresenceRules.StaleAsker + OnlinePresenceRules.AcceptedWait
            : now - AnsweredAt > ReadsAnswer;

        public void Tell(string answer) => (Answer, AnsweredAt) = (answer, Clock.RealTime);
    }

    /// <summary>Those whom the player has to decide about, the longest waiting first.</summary>
    public IEnumerable<JoinRequest> Requests => _askers.Count == 0 ? [] : _askers.Values.Where(static one => one is { Answer: "", Request: not null }).Select(static one => one.Request!).OrderBy(static one => one.SeenAt);

    /// <param name="word">One of the rules' answers, or the code of the room to join.</param>
    public void Answer(string player, string word)
    {
        if (_card is not { } card || !_askers.TryGetValue(player, out var asker)) return;
        asker.Tell(word);
        Send(card.Id, player, asker);
        Changed.Raise();
    }

    /// <summary>Until the service has it, or he is gone. A line that breaks for a moment would take a yes with it, and he would wait in vain.</summary>
    private async void Send(string card, string player, Asker asker)
    {
        var word = asker.Answer;
        while (_card?.Id == card && _askers.GetValueOrDefault(player) == asker && asker.Answer == word)
        {
            // Others may stand at the card, too: what he is told may be the code of a room with one free place.
            var said = await Wait.For(this, Online.Rooms.Change(card, new RoomChange(Inside: new() { [RoomRules.OnlyFor + player] = word })), Patience);
            if (JoinRecovery.Classify(said.Error) is not (JoinFail.Transient or JoinFail.Offline)) return;
            await Wait.RealSeconds(this, AnswersAgainAfter);
        }
    }

    /// <summary>The player himself has said no. From then on he is asked half as often by whoever goes on.</summary>
    public void TurnAway(string player)
    {
        if (_lastAsked.TryGetValue(player, out var last)) _lastAsked[player] = last with { Quiet = 2 * last.Quiet };
        Answer(player, OnlinePresenceRules.AnswerNo);
    }

    public void AnswerAll(string word)
    {
        foreach (var request in Requests.ToArray()) Answer(request.PlayerId, word);
    }

    /// <summary>Each frame.</summary>
    private void KeepPlacesFree(double now)
    {
        if (_askers.Count == 0 || now < _nextPutOut || _card is not { } card) return;
        foreach (var asker in _askers.Values)
        {
            if (!asker.IsInTheWay(now)) continue;
            SeeAskers(card);
            return;
        }
    }

    private void SeeAskers(Room card)
    {
        var now = Clock.RealTime;
        foreach (var (player, said) in card.Members)
        {
            if (player == Me) continue;
            if (!_askers.TryGetValue(player, out var asker)) _askers[player] = asker = new Asker(now);
            if (asker is { Answer: "", Request: null }) Consider(player, asker, said?.GetValueOrDefault(OnlinePresenceRules.KeyRequest), now);
            if (now < _nextPutOut || !asker.IsInTheWay(now)) continue;
            _nextPutOut = now + PutsOutEvery;
            _askers.Remove(player);
            _ = Online.Rooms.Remove(card.Id, player);
        }

        var gone = _askers.Keys.Where(player => !RoomRules.IsIn(card, player)).ToArray();
        foreach (var player in gone) _askers.Remove(player);
        if (card.Members.Length > 1 || gone.Length > 0) Changed.Raise();
    }

    /// <summary>Whoever is blocked gets no answer, nor does somebody who asks again and again.</summary>
    private void Consider(string player, Asker asker, string? said, double now)
    {
        if (OnlinePresenceRules.DecodeRequest(said) is not var (callsign, rank, version) || VoiceChat.I.IsBlocked(player)) return;
        var (last, quiet) = _lastAsked.GetValueOrDefault(player, (double.NegativeInfinity, OnlinePresenceRules.AskCooldown / 2));
        var due = last + OnlinePresenceRules.AskCooldown;
        if (now < due)
        {
            // Whoever would have given up by then leaves his place to others.
            if (due - now < OnlinePresenceRules.AskWait) asker.HeardAt = due;
            return;
        }

        if (now - last < quiet)
        {
            Answer(player, OnlinePresenceRules.AnswerNo);
            return;
        }

        _lastAsked[player] = (now, quiet);
        if (OnlinePresenceRules.AutoAnswer(version, Device.AppVersion, _wanted.Status, _wanted.CanHost) is { } word) Answer(player, word);
        else asker.Request = new JoinRequest(player, callsign, rank, now);
    }
}
