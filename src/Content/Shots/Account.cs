/*
 * Plays the account tab against a simulated online service and yields a name for each picture.
 * Play steers the service through _line.Fault and through copies that Put writes straight into the
 * world, then lets CloudSync react. Asked pictures a dialog and Pages pictures the whole profile
 * section, page by page. Both first give the answer that the last Asked left in _answer, so a
 * question is answered one step after its picture, and the order of the calls decides what that
 * answer meets.
 */
using Quellor.Contract;

namespace Quellor.Content;

/// <summary>The account tab without a service and with one, in all that may become of the copy there, and every question about it.</summary>
public sealed class Account : Shot
{
    private readonly SimulatedWorld _world = new();
    private SimulatedLine _line = null!;

    public override string Name => "account";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        GameSettings.SetCallsign("KESTREL");
        Profile.AddXP(Profile.XpForRank(17) - Profile.XP);
        Profile.RecordRun("Zirodidez", 31, 40, 12, 30);
        foreach (var page in Pages("alone")) yield return page;

        Preferences.Set("quellor.cloud.player", "|whom the service has forgotten");
        _line = new SimulatedLine { Delay = 0.05f, Fault = OnlineError.NetworkError };
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        CloudSync.SignIn();
        yield return Asked("no-line");
        _line.Fault = OnlineError.None;
        // Asked has only set the scene; the picture is taken at the yield, so the dialog gets
        // three more seconds before it.
        var forgotten = Asked("forgotten", "No");
        Run(3f);
        yield return forgotten;
        // Set before Pages, because Pages begins by clicking "No" and whatever follows from that
        // has to meet the fault.
        _line.Fault = OnlineError.NetworkError;
        foreach (var page in Pages("signed-out")) yield return page;
        _line.Fault = OnlineError.None;
        CloudSync.SignIn();
        Run(4f);
        foreach (var page in Pages("on")) yield return page;

        CloudSync.ShowJoinCode();
        yield return Asked("code");
        CloudSync.Join("22222222");
        yield return Asked("wrong-code");

        // Plants a copy that differs from the local one in level and is one tick later, so that
        // restoring and saving both have something to ask about.
        var ahead = CloudSync.BuildLocal(flush: true);
        ahead.progress = ahead.progress with { level = 42 };
        ahead.savedUtcTicks++;
        Put(CloudSyncRules.Write(ahead));
        CloudSync.Restore();
        yield return Asked("restore", "No");
        CloudSync.SaveNow();
        yield return Asked("replace");
        yield return Asked("saved");
        foreach (var page in Pages("replaced")) yield return page;
        CloudSync.BringBack();
        yield return Asked("bring-back", "No");
        Put("""{"schema":2}""");
        CloudSync.SaveNow();
        yield return Asked("newer");
        foreach (var page in Pages("newer")) yield return page;

        PrivacyData.Ask();
        // The fault is in place before the next Asked clicks "Yes" on the deletion, which leads to
        // "unreachable"; the "No" to that leads to "deleted".
        _line.Fault = OnlineError.NetworkError;
        yield return Asked("delete");
        yield return Asked("unreachable", "No");
        yield return Asked("deleted", "");
        ConfirmDialog.CloseAll();
    }

    /// <summary>
    /// The lock is read just before the write, so the write carries the current one.
    /// </summary>
    private void Put(string text) => _world.WriteSave("ann", CloudSync.CloudKey, text, _world.ReadSave("ann", CloudSync.CloudKey).Lock);

    /// <summary>Shows what is asked, and answers it when the picture is taken.</summary>
    private string Asked(string name, string answer = "Yes")
    {
        // Answers the previous dialog, not the one about to be pictured. The button is found by
        // its object's name, and without an open dialog the answer is dropped.
        if (_answer.Length > 0 && ConfirmDialog.IsOpen) Scenes.FindObject(_answer)!.Get<UiButton>()!.Click();
        _answer = answer;
        Run(1.5f);
        return name;
    }

    private string _answer = "";

    private IEnumerable<string> Pages(string state)
    {
        if (_answer.Length > 0 && ConfirmDialog.IsOpen) Scenes.FindObject(_answer)!.Get<UiButton>()!.Click();
        _answer = "";
        Run(0.5f);
        SettingsMenu.Open(section: "PROFILE");
        var list = Scenes.FindFirst<SettingsMenu>()!.Object.GetInChildren<UiScroll>()!;
        list.Offset = 0f;
        var page = 1;
        float shown;
        do
        {
            Run(0.3f);
            shown = list.Offset;
            yield return $"{state}-{page++}";
            // Steps of 0.9 of the view let neighbouring pages overlap. With a view of 800 and a
            // range of 1000 the offsets are 0, 720 and 1000; the next step moves nothing, and the
            // loop ends after three pages.
            list.Offset = Math.Min(list.Offset + list.View.Height * 0.9f, list.Range);
        }
        while (list.Offset > shown + 1f);
        SettingsMenu.CloseIfOpen();
        Run(0.3f);
    }
}
