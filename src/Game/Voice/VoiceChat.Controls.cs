using System.Globalization;

namespace Quellor;

// What the player does about voices.
public sealed partial class VoiceChat
{
    /// <summary>Whom to write to, and the page of rules, if whoever runs the service names them.</summary>
    private (string Mail, string Rules) _service = ("", "");

    /// <summary>Nothing is seen of it until the service answers, so the player may press again.</summary>
    private bool _reports, _asksRules;

    /// <summary>Switches the microphone. Before the first time, the player is told how people talk here.</summary>
    public void PressMic()
    {
        if (MicOn) StopSpeaking();
        else if (RulesAccepted) OpenMic();
        else AskRules();
    }

    public static void CycleVolume() => Loudness.Set(VoiceRules.NextLevel(Loudness));

    /// <summary>For this room only.</summary>
    public void PressMute()
    {
        if (PartnerId is not { Length: > 0 } player) return;
        if (!_muted.Remove(player)) _muted.Add(player);
        _partner.Silence();
    }

    public void PressBlock()
    {
        if (PartnerId is not { Length: > 0 } player) return;
        if (IsBlocked(player)) ConfirmDialog.Ask("UNBLOCK?", "", "UNBLOCK", "CANCEL", () => SetBlocked(player, false), null, danger: false);
        else ConfirmDialog.Ask("BLOCK THIS PLAYER?", "UNBLOCK ANY TIME IN SETTINGS > SOUND", "BLOCK", "CANCEL", () => SetBlocked(player, true), null, danger: true);
    }

    public void SetBlocked(string player, bool on)
    {
        if (on) VoiceRules.AddId(_blocked, player);
        else _blocked.Remove(player);
        if (!on && SocialFriends.I.IsBlocked(player))
            SocialFriends.I.Unblock(player, static (done, line) =>
            {
                if (!done && !GameSession.NeedsHands) ConfirmDialog.News(line);
            });
        if (on)
        {
            _partner.Silence();
            // Whom he won't hear doesn't hear him either, unless he speaks up again.
            if (player == PartnerId) StopSpeaking();
        }

        Save();
    }

    /// <summary>Also those who are blocked as friends.</summary>
    /// <param name="failed">Told once, however many of them it can't be done for.</param>
    public void UnblockAll(Action<string> failed)
    {
        var told = false;
        _blocked.Clear();
        Save();
        foreach (var person in SocialFriends.I.Blocked.ToArray())
            SocialFriends.I.Unblock(person.PlayerId, (done, line) =>
            {
                if (done || told || GameSession.NeedsHands) return;
                told = true;
                failed(line);
            });
    }

    /// <summary>Copies the facts, and opens a mail where there is somebody to write to.</summary>
    public async void PressReport()
    {
        if (_reports) return;
        var callsign = VoiceRules.CleanCallsign(PlayerCombat.Local.Live() is { } own ? SquadStatus.HumanPartner(own).Live()?.Object.Get<Combatant>()?.callsign : null);
        var time = Clock.UtcNow.ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
        var (player, report) = (PartnerId, VoiceRules.Report(time, PartnerId, callsign, NetSession.I.Live()?.RoomCode ?? "", _room, GameSettings.Callsign));
        Device.Clipboard = report;
        _reports = true;
        await Wait.For(this, AskService(), 5f);
        _reports = false;
        var mail = _service.Mail;
        // Without a program for mail he can still write to somebody.
        if (mail.Length > 0) Device.Clipboard = $"{mail}\n{report}";
        if (GameSession.NeedsHands) return;
        if (mail.Length > 0 && !Device.OpenPage(VoiceRules.ReportMail(mail, report))) Log.Warn("[VoiceChat] Opening the report e-mail failed");
        ConfirmDialog.Notice(Loc.Sense("REPORT", "PLAYER"), $"{(mail.Length > 0 ? $"E-MAIL {mail}\n" : "")}PLAYER {GameSettings.CallsignInText(callsign)}   ID {(player.Length > 0 ? player : "unknown")}\nCOPIED  ·  DESCRIBE WHAT HAPPENED", "OK", null);
    }

    private async void AskRules()
    {
        if (_asksRules) return;
        _asksRules = true;
        await Wait.For(this, AskService(), 2f);
        _asksRules = false;
        // Whoever fights again by then keeps his hands free.
        if (ConfirmDialog.IsOpen || GameSession.I.Live() is not { IsPaused: true }) return;
        const string Title = "VOICE CHAT", Body = "LIVE VOICE, NOT RECORDED. NO INSULTS, THREATS, HATE OR SEXUAL TALK. MUTE, BLOCK OR REPORT IN PAUSE.";
        if (_service.Rules.Length == 0) ConfirmDialog.Ask(Title, Body, "OK", "CANCEL", Accept, null, danger: false);
        else ConfirmDialog.AskArt(Title, Body, "OK", "CANCEL", Accept, null, danger: false, art => MenuKit.Button(art, "Rules", "RULES", new(0.5f), new(0.5f), default, art.Width, primary: false, ReadRules));

        void ReadRules()
        {
            UiEvents.TurnPage(); // A double click opens one page of the web.
            Device.OpenPage(_service.Rules);
        }

        void Accept()
        {
            RulesAccepted.Set(true);
            OpenMic();
        }
    }

    private async Task<bool> AskService()
    {
        // As a guest at a friend's service he has met his partner there, and only its owner can tell who that is.
        var said = await Wait.For(this, (NetSession.I.Live()?.Meeting ?? Online.All).Web.Versions(), 5f);
        if (!said.Ok || VersionInfo.Read(said.Value) is not { } people) return false;
        _service = (people.Mail, people.Rules);
        return true;
    }

    /// <summary>As the player's machines have agreed on it.</summary>
    internal void ReadBlocked() => _blocked = VoiceRules.ParseIds(Preferences.GetString(BlockedKey));

    private void Save()
    {
        Preferences.Set(BlockedKey, string.Join(';', _blocked));
        Preferences.Flush();
        CloudSync.RequestUpload();
        // What they have sent shows there, and how many they are in the settings.
        SocialFriends.I.Rebuild();
    }
}
