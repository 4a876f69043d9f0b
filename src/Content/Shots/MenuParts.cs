/*
 * Shows the building blocks of menu pages together and in use. Play opens PartsPage over the menu,
 * types into its text field by way of the keyboard, then opens the keypad and a very long dialog
 * in turn. PartsPage puts a row of tiles on top and two columns below: words, buttons and notes on
 * the left, tabs over a scrolling list on the right. The tabs and the list work together through
 * Turn, which fills the list anew for the chosen tab.
 */
using System.Globalization;

namespace Quellor.Content;

/// <summary>Everything that pages of menus are made of, on one page that can be copied from.</summary>
public sealed class MenuPartsBoard : Shot
{
    public override string Name => "parts";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Run(0.5f);
        MenuScreen.Open<PartsPage>();
        Run(1f);
        yield return "page";
        // These keys walk from the entry chosen at the start to the text field and open it. They
        // depend on the layout of PartsPage, so moving its tiles or columns may lead them
        // elsewhere.
        Press("key/rightArrow");
        Press("key/downArrow");
        Press("key/enter");
        Run(0.5f);
        yield return "typing";
        // Ends the typing first, so that the keypad does not open over a field that still takes
        // keys.
        InputDevices.Tap("key/escape");
        Run(0.3f);
        PadKeypad.Open("CALLSIGN", "OWL", PadKeypad.CallsignChars, 14, static _ => { });
        Run(0.5f);
        yield return "keypad";
        MenuScreen.Find<PadKeypad>()!.Close();
        // The sentence has 55 characters with its last space, so 60 of them make 3,300: a test of
        // how the dialog copes with too much text.
        ConfirmDialog.AskArt("A LONG STORY", string.Concat(Enumerable.Repeat("It goes on and on, and nobody knows where it will end. ", 60)), "AGREE", "DECLINE", null, null, danger: false,
            static art => art.Icon(MenuKit.RankInsignia(40), 150f));
        Run(0.5f);
        yield return "long-dialog";

        static void Press(string key)
        {
            InputDevices.Tap(key);
            Run(0.1f);
        }
    }

    private sealed class PartsPage : MenuScreen
    {
        private MenuTabs _tabs = null!;
        private MenuList _list = null!;

        protected override string Title => "PARTS";

        protected override void ReadKeys() => _tabs.ReadKeys();

        protected override void Build()
        {
            var tiles = Body.Grid(5);
            for (var i = 1; i <= 5; i++)
            {
                var tile = tiles.Tile($"Tile{i}", 170f, static () => { }).Object.Get<UiRect>()!;
                // Counts from 0 to 1,250 times the tile's number, and each tile starts a tenth of
                // a second after the one before: the third waits 0.3 and ends at "3,750".
                CountUp.On(tile.Fact($"REWARD {i}"), static value => value.ToString("N0", CultureInfo.InvariantCulture)).Run(0, i * 1_250, wait: 0.1f * i);
                tile.Text(UiTheme.TypeRole.Body, "What one gets for it");
                // Each mark is shown on tiles of its own: 1 is done, 2 is new, 4 and 5 are locked,
                // and 3 stays plain for comparison.
                if (i == 1) tile.Tag("DONE");
                if (i == 2) tile.NewDot();
                if (i > 3) tile.LockMark();
            }

            Body.Gap(2f);
            var halves = Body.Line(gap: 64f);
            var left = halves.Column(width: 640f);
            left.Heading("WORDS AND BUTTONS");
            TextField.Create(left, "CALLSIGN", PadKeypad.CallsignChars, 14, static _ => { });
            var status = StatusLine.Create(left);
            status.Usual = "What is always true";
            var buttons = left.Grid(2);
            buttons.Button("SAY", () => status.Say("What has just happened"), primary: true);
            buttons.Button("ASK", static () => ConfirmDialog.Ask("SURE?", "", "YES", "NO", null, null, danger: true));
            left.Item("A ROW OF PLAIN WORDS", static () => { });
            ProgressBar.Create(left).Part = 0.6f;
            WaitNote.Create(left.Card("A CARD"), "NOTHING HERE YET", Online.Friends.Read, static _ => false);

            var right = halves.Column();
            _tabs = MenuTabs.Create(right, ["A TAB", "ANOTHER"], Turn);
            var lines = right.AddChild("Lines");
            lines.Grow = 1f;
            _list = MenuList.Create(lines);
            // Turn needs both _tabs and _list, so the first filling waits until both are made.
            Turn(0);
            Hints.Set(MenuTabs.Hint, KeyHintBar.Select, KeyHintBar.Back(Back));
        }

        private void Turn(int tab)
        {
            _tabs.Show(tab);
            // Without this, each change of tab would add twenty more lines below the old ones.
            _list.Clear();
            for (var i = 1; i <= 20; i++) _list.Content.Pair($"LINE {i}", $"{i * (7 + tab)}");
        }
    }
}
