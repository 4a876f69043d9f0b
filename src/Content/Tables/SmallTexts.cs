namespace Quellor.Content;

/// <summary>Texts that have to be drawn much smaller than the English ones: there is a shorter word for most.</summary>
public static class SmallTexts
{
    private const float Least = 0.85f;

    /// <summary>Walks through every page in every language.</summary>
    public static IEnumerable<(string Language, string Text, float Size)> Find()
    {
        ContentRoot.AddGame();
        Loop.Begin();
        Screen.Resize(1920, 1080);
        Profile.AddXP(Profile.XpForRank(60));
        HashSet<(string, string)> told = [];
        foreach (var type in EveryScreen.All)
        {
            HashSet<string> small = [];
            foreach (var language in Loc.Codes.Where(Loc.HasTable))
            {
                Loc.Choice = language;
                var canvas = EveryScreen.Open(type).Transform.Find("Canvas")!.Object;
                for (var tabs = canvas.GetInChildren<MenuTabs>()?.Object.Transform.Children.Count ?? 1; tabs > 0; tabs--)
                {
                    List<LocText> texts = [];
                    canvas.GetInChildren(texts);
                    foreach (var text in texts)
                    {
                        var size = text.DrawnFontSize / (text.BestFit ? text.MaxFontSize : text.FontSize);
                        // What is small in English too has its reason there.
                        if (text.Raw || text.Text.Length < 2 || size >= Least || small.Contains(text.Text)) continue;
                        if (language == "en") small.Add(text.Text);
                        else if (told.Add((language, text.Text))) yield return (language, text.Text.ReplaceLineEndings(" "), size);
                    }

                    InputDevices.Tap("key/e");
                    Loop.StepFor(0.5f);
                }
            }
        }
    }
}
