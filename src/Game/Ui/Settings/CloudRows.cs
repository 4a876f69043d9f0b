/*
 * Adds the rows for the cloud save, the privacy policy and deletion to the account tab, once, when
 * the code is loaded. The rows hold functions that read CloudSync, PrivacyData and the online
 * player anew, so they change or vanish without being added again. The private Add serves the
 * plain cloud actions, which share their colour and waiting text.
 */
namespace Quellor;

/// <summary>What the account tab offers about the copy with the service, and about deleting everything.</summary>
internal static class CloudRows
{
    private static readonly Color On = new(0.55f, 0.86f, 0.45f);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        AccountRow.Add(new(AccountSection.CloudSave, 10, "Cloud save", "Your online service keeps a copy of your progress.")
        {
            Value = static () => CloudSync.StatusText, Press = CloudSync.SaveNow, Tint = StateColor, Shown = static () => CloudSync.Supported,
        });
        // Value and Copies read the same name, so what is copied is what stands there. Without a
        // name the row is hidden, rather than offering an empty text.
        AccountRow.Add(new(AccountSection.CloudSave, 15, "Friend code", "Friends add you with it. Press to copy.")
        {
            Value = static () => NameThere, Copies = static () => NameThere, Shown = static () => CloudSync.Linked && NameThere.Length > 0,
        });
        // Shown only while not linked, whereas saving, restoring and adding a machine need the
        // link, so it never stands beside them.
        Add(20, "Sign in", "Nothing is saved with your online service now.", "SIGN IN", CloudSync.SignIn, static () => CloudSync.Supported && !CloudSync.Linked);
        Add(30, "Save to cloud", "It also saves by itself after each match.", "SAVE NOW", CloudSync.SaveNow, static () => CloudSync.Linked);
        Add(40, "Restore from cloud", "Replaces the progress on this machine with the cloud save.", "RESTORE", CloudSync.Restore, static () => CloudSync.Linked);
        Add(50, "Add another machine", "Shows eight characters to type there.", "SHOW CODE", CloudSync.ShowJoinCode, static () => CloudSync.Linked);
        // Reads as empty each time, so no earlier code is shown; what is typed goes to
        // CloudSync.Join.
        AccountRow.Add(new(AccountSection.CloudSave, 60, "Join my other machine", "Type the eight characters that it shows.")
        {
            Typed = new(RoomRules.CodeLetters, PassportCode.Length, static () => "", CloudSync.Join), Shown = static () => CloudSync.Supported,
        });
        Add(70, "Bring back what was replaced", "The last progress that was replaced, here or in the cloud.", "BRING BACK", CloudSync.BringBack, static () => CloudSync.CanBringBack);
        // InMatch keeps this row over a paused match, where IsShown hides rows without it.
        AccountRow.Add(new(AccountSection.Privacy, 20, "Privacy policy", "What your online service stores about you.") { Press = PrivacyData.OpenPolicy, Shown = static () => UpdateHub.Said.Privacy.Length > 0, InMatch = true });
        AccountRow.Add(new(AccountSection.Privacy, 90, "Delete my data", "Here, and on every online service you have used.")
        {
            Value = static () => PrivacyData.Busy ? "DELETING..." : "DELETE", Press = PrivacyData.Ask, Tint = static () => UiKit.Danger,
        });
    }

    /// <summary>
    /// Empty when no player is known or HasName refuses him, which also hides the friend code.
    /// </summary>
    private static string NameThere => Online.Games.Player is { } known && StoreGamesServices.HasName(known) ? known.Name : "";

    /// <summary>
    /// While CloudSync is busy, all rows made here read WAIT instead of their own action.
    /// </summary>
    private static void Add(int order, string label, string note, string action, Action press, Func<bool> shown) => AccountRow.Add(new(AccountSection.CloudSave, order, label, note)
    {
        Value = () => CloudSync.Busy ? "WAIT" : action, Press = press, Shown = shown, Tint = static () => UiTheme.Accent,
    });

    /// <summary>
    /// States not named here, such as being signed out, get the dim colour.
    /// </summary>
    private static Color StateColor() => CloudSync.Ui switch
    {
        CloudUi.SigningIn or CloudUi.Syncing => UiTheme.Accent,
        CloudUi.On => On,
        CloudUi.UpdateNeeded => UiKit.Danger,
        _ => UiTheme.InkDim,
    };
}
