namespace Quellor;

// Asking somebody to let this player join: he enters that card, says who he is, and reads the answer there.
public sealed partial class OnlinePresence
{
    private readonly Dictionary<string, double> _asked = [];
    private OpenAsk? _ask;

    /// <summary>One question, with all that it hears; the next one has its own.</summary>
    private sealed class OpenAsk(PresenceEntry whom, double sentAt)
    {
        public PresenceEntry Whom => whom;

        public double AcceptedAt { get; private set; }

        public double Left => Math.Max(0, OnlinePresenceRules.AskDeadline(sentAt, AcceptedAt) - Clock.RealTime);

        public AskOutcome? Outcome { get; set; }

        /// <summary>Of the room that he is let into.</summary>
        public string Code { get; private set; } = "";

        /// <summary>Either the card is no more, or he was put out of it. Only a look at it tells, and whoever was put out isn't told: he waits in vain.</summary>
        public bool MayBeGone { get; private set; }

        public void See(Room room)
        {
            if (room.Id != whom.LobbyId || Outcome is not null) return;
            var word = OnlinePresenceRules.CleanWord(room.Inside?.GetValueOrDefault(RoomRules.OnlyFor + Me));
            Outcome = OnlinePresenceRules.ReadAnswer(word);
            if (Outcome == AskOutcome.Accepted) Code = word;
            else if (word == OnlinePresenceRules.AnswerOk && AcceptedAt <= 0) AcceptedAt = Clock.RealTime;
        }

        public void SeeGone(string id) => MayBeGone |= id == whom.LobbyId;

        public void SeeAgain(Answer<Room> card)
        {
            MayBeGone = false;
            if (card.Ok) See(card.Value);
            else if (card.Error == OnlineError.LobbyNotFound) Outcome ??= AcceptedAt > 0 ? AskOutcome.NoAnswer : AskOutcome.Offline;
        }
    }

    /// <summary>Whom this player is asking now.</summary>
    public PresenceEntry? Asking => _ask?.Whom;

    /// <summary>He has said yes, and opens his room.</summary>
    public bool AskAccepted => _ask is { AcceptedAt: > 0 };

    public double AskSecondsLeft => _ask?.Left ?? 0;

    public AskState StateOf(PresenceEntry entry) =>
        OnlinePresenceRules.CanAsk(entry, Device.AppVersion, Me, VoiceChat.I.IsBlocked(entry.PlayerId), _asked.TryGetValue(entry.PlayerId, out var at) ? Clock.RealTime - at : -1);

    /// <param name="done">Told what came of it, and the code of the room when that is <see cref="AskOutcome.Accepted"/>.</param>
    public async void Ask(PresenceEntry whom, Action<AskOutcome, string> done)
    {
        if (_ask is not null) return;
        if (StateOf(whom) is not AskState.Free and var state)
        {
            done(state == AskState.OtherVersion ? AskOutcome.Version : AskOutcome.Full, "");
            return;
        }

        var ask = _ask = new OpenAsk(whom, Clock.RealTime);
        _asked[whom.PlayerId] = Clock.RealTime;
        Changed.Raise();
        try
        {
            var said = new Dictionary<string, string> { [OnlinePresenceRules.KeyRequest] = OnlinePresenceRules.EncodeRequest(GameSettings.Callsign, Profile.Level, Device.AppVersion) };
            var room = await Wait.For(this, Online.Rooms.JoinById(whom.LobbyId, said), Patience);
            if (room.Ok) ask.See(room.Value);
            else ask.Outcome ??= room.Error switch
            {
                OnlineError.LobbyNotFound => AskOutcome.Offline,
                OnlineError.LobbyFull or OnlineError.LobbyLocked => AskOutcome.Busy,
                _ => AskOutcome.Failed,
            };
            while (ask.Outcome is null && ask.Left > 0)
            {
                // Answers come as events. Now and then the card is read all the same, as one may have been lost.
                var next = Clock.RealTime + (Online.Rooms.HasEvents ? OnlinePresenceRules.AskPoll : OnlinePresenceRules.AskPollWithoutEvents);
                await Wait.Until(this, () => ask.Outcome is not null || ask.MayBeGone || ask.Left <= 0 || Clock.RealTime >= next);
                if (ask.Outcome is null && ask.Left > 0) ask.SeeAgain(await Wait.For(this, Online.Rooms.Read(whom.LobbyId), Patience));
            }
        }
        finally
        {
            if (ask == _ask) _ask = null;
            _ = Online.Rooms.Remove(whom.LobbyId, Me);
            Changed.Raise();
        }

        var outcome = ask.Outcome ?? AskOutcome.NoAnswer;
        Log.Info($"[OnlinePresence] asked to join: {outcome}");
        done(outcome, ask.Code);
    }

    /// <summary>He is free at once, however long his service takes to hear of it.</summary>
    public void CancelAsk()
    {
        if (_ask is not { } ask) return;
        ask.Outcome ??= AskOutcome.Cancelled;
        _ask = null;
        Changed.Raise();
    }
}
