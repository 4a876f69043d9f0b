/*
 * Builds the voice controls of the pause menu once and then repaints them from VoiceChat. Create
 * lays out two rows of buttons and a note, and a press only calls into VoiceChat, so nothing here
 * keeps whether the microphone is on or the partner is muted. Refresh reads that state back and
 * sets labels, looks and visibility, which is why a press shows only at the next Refresh.
 */
namespace Quellor;

/// <summary>The voices of a match, below its facts: the own microphone, how loud the partner is, and what can be done about him.</summary>
public sealed class PauseVoicePanel : Component
{
    private UiButton _mic = null!, _volume = null!, _mute = null!, _block = null!, _report = null!;
    private UiRect _own = null!, _partner = null!;
    private LocText _note = null!;

    /// <summary>Fills a column or a card.</summary>
    public static PauseVoicePanel Create(UiRect column)
    {
        column.Object.Name = "Voice";
        // Sits on the column's own object, so that hiding it in Refresh takes the whole column
        // away.
        var panel = column.Object.Add<PauseVoicePanel>();
        panel._own = column.Grid(2, 10f);
        panel._mic = Button(panel._own, "Mic", Once(static () => VoiceChat.I.PressMic()));
        panel._volume = Button(panel._own, "Volume", VoiceChat.CycleVolume);
        panel._partner = column.Grid(3, 10f);
        panel._mute = Button(panel._partner, "Mute", Once(static () => VoiceChat.I.PressMute()));
        panel._block = Button(panel._partner, "Block", static () => VoiceChat.I.PressBlock());
        panel._report = Button(panel._partner, "Report", static () => VoiceChat.I.PressReport());
        panel._note = column.Text(UiTheme.TypeRole.Caption);
        return panel;

        // The same button would take it back.
        static Action Once(Action pressed) => () =>
        {
            UiEvents.TurnPage();
            pressed();
        };

        static UiButton Button(UiRect row, string name, Action pressed)
        {
            // The label is blank only until the first Refresh paints it.
            var button = row.Button(" ", pressed);
            button.Object.Name = name;
            button.Object.Get<UiRect>()!.SizeDelta = new Vector2(0f, MenuKit.TouchUnits(52f, MenuKit.FingerMm));
            return button;
        }
    }

    /// <summary>Where keys lead from its left edge.</summary>
    public UiSelectable Beside { set => _mic.Left = _mute.Left = value; }

    /// <summary>Each frame while the menu is open; also hides it where nobody talks.</summary>
    public void Refresh()
    {
        // PauseMenu calls this, not the panel's own update, so it can bring the object back after
        // hiding it. Without voice it returns before it reads VoiceChat.I.
        var available = VoiceChat.Avail;
        Object.SetActive(available != VoiceAvail.None);
        if (available == VoiceAvail.None) return;
        var (voice, online) = (VoiceChat.I, available == VoiceAvail.Online);
        var partner = online && VoiceChat.PartnerId.Length > 0;
        _own.Object.SetActive(online);
        _partner.Object.SetActive(partner);
        // A note from VoiceChat wins over the standing line, which needs a partner. It takes the
        // danger colour only while online; otherwise it stays dim.
        _note.Text = voice.Note is { Length: > 0 } note ? note : partner ? "VOICE IS NOT RECORDED" : "";
        _note.Color = voice.Note.Length > 0 && online ? UiKit.Danger : UiTheme.InkDim;
        Paint(_mic, voice.MicOn ? voice.SelfTalking ? "MIC ON  •" : "MIC ON" : "MIC OFF", voice.MicOn ? ButtonLook.Owned : ButtonLook.Secondary);
        Paint(_volume, $"VOICE {VoiceRules.LevelName(VoiceChat.Loudness)}", VoiceRules.IncomingMuted(VoiceChat.Loudness) ? ButtonLook.Secondary : ButtonLook.Primary);
        // A block counts as silence too: a partner who is blocked but not muted reads MUTED and
        // BLOCKED at once.
        var silent = voice.PartnerMuted || voice.PartnerBlocked;
        Paint(_mute, silent ? "MUTED" : "MUTE", silent ? ButtonLook.Selected : ButtonLook.Secondary);
        Paint(_block, voice.PartnerBlocked ? "BLOCKED" : "BLOCK", voice.PartnerBlocked ? ButtonLook.Danger : ButtonLook.Secondary);
        Paint(_report, Loc.Sense("REPORT", "PLAYER"), ButtonLook.Secondary);
    }

    private static void Paint(UiButton button, string label, ButtonLook look)
    {
        MenuKit.LabelOf(button).Text = label;
        button.Object.Get<RaisedButton>()!.SetLook(look);
    }
}
