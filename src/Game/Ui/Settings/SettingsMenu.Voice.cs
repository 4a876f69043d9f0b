/*
 * Adds the voice chat rows that end the sound tab. Texts are asked for through functions, so a
 * refresh shows the present state.
 */
namespace Quellor;

/// <summary>Talking to a partner: how loud he is, whether the microphone hears the player, and who is blocked.</summary>
public sealed partial class SettingsMenu
{
    private void VoiceRows()
    {
        Section("VOICE CHAT");
        Percent("Voice chat", "Your co-op partner.", VoiceChat.Loudness);
        // The row's functions need the test, and the test needs the row. The variable is therefore
        // declared first and filled after, and the text falls back to Idle until then.
        MicTest test = null!;
        var said = Press("Microphone test", "Speak, and see whether it hears you.", () => test?.Says ?? MicTest.Idle, () => test.Toggle());
        test = said.Rect.Parent!.Object.Add<MicTest>(made => made.Show(said));
        Press("Blocked players", "They can't talk to you, invite you or ask to join you.", BlockedText, () =>
        {
            // With nobody blocked, a press does nothing.
            if (VoiceChat.I.BlockedCount > 0) ConfirmDialog.Ask("UNBLOCK ALL?", "", "UNBLOCK", "CANCEL", () => VoiceChat.I.UnblockAll(static line => ConfirmDialog.News(line)), null, danger: false);
        });
        SocialFriends.I.Changed.Listen(said, Refresh);
    }

    private static string BlockedText() => VoiceChat.I.BlockedCount is > 0 and var count ? $"{Numbers.Of(count)}  UNBLOCK ALL" : "NONE";
}
