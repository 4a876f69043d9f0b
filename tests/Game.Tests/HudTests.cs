/*
 * Runs the heads-up display inside a live match and checks what it draws. Most tests call Begin,
 * which starts the match and fills _player, then cause an event through combat, health, wallet or
 * options, step Loop by a chosen time and read the resulting UI elements by object name through
 * Element and Said. Time moves in these tests by the StepFor calls, so their lengths are part of
 * what is asserted. The palette comparison loads the scene itself, and the grenade icon test needs
 * only a bare canvas.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>The display over a running match.</summary>
public sealed class HudTests : GameTest
{
    /// <summary>
    /// Null until Begin has run. xUnit builds a new instance for each test case, so no player is
    /// carried over from another test.
    /// </summary>
    private PlayerCombat _player = null!;

    [Fact]
    public void Choices_show_in_the_same_frame()
    {
        Begin();
        var hud = PlayerHud.Local!;
        var money = Element("Money").Object.Get<UiRect>()!;
        var above = money.Position.Y;
        HudPrefs.SetMode(HudMode.Full);
        // A single frame of 1/60 s is all the display gets to move the money after the mode
        // changes.
        Loop.StepFor(1f / 60f);
        Assert.True(money.Position.Y > above);
        // The root may be scaled, but its height times its scale must still fill the canvas, to
        // two decimals.
        Assert.Equal(hud.CanvasRoot.Size.Y, hud.Root.Size.Y * hud.Root.Scale.Y, 2);

        // Health is lowered first so that the glass has its low-health sprite; switching blood off
        // must then swap that sprite within one frame.
        _player.health!.ServerSetCurrent(10f);
        Loop.StepFor(0.1f);
        var glass = Element("Grit").Object.Get<UiImage>()!;
        var blood = glass.Sprite;
        Options.Blood.Set(false);
        Loop.StepFor(1f / 60f);
        Assert.NotSame(blood, glass.Sprite);
    }

    [Fact]
    public void The_numbers_are_those_of_the_player()
    {
        Begin();
        _player.health!.ApplyDamage(new DamageInfo { amount = 28f, kind = DamageKind.Fall });
        _player.wallet!.Add(210, PayKind.Revive);
        Loop.StepFor(3f, 1f / 30f);
        // The expected texts are built from the player's values after the 3 s, so no fixed sums
        // are assumed. Health is rounded up: 71.2 would have to read 72.
        Assert.Equal(($"{MathF.Ceiling(_player.health.Current)}", $"${_player.wallet.Money}", $"{_player.Current!.Mag}"), (Said("HpText"), Said("Money"), Said("Mag")));
    }

    /// <summary>One blast may finish two challenges.</summary>
    [Fact]
    public void Two_payments_at_once_stand_one_below_the_other()
    {
        Begin();
        _player.wallet!.Add(300, PayKind.Revive);
        _player.wallet.Add(300, PayKind.Revive);
        Loop.StepFor(0.5f, 1f / 30f);
        var lines = Scenes.FindAll<LocText>().FindAll(static text => text.Text == "+$300  REVIVE");
        Assert.Equal(2, lines.Count);
        // Equal payments must stay two lines and not merge into one of $600. A distance of 20 to
        // 30 keeps them from covering each other without drifting apart.
        Assert.InRange(MathF.Abs(lines[0].Rect.Position.Y - lines[1].Rect.Position.Y), 20f, 30f);
    }

    [Fact]
    public void The_mark_of_a_kill_outlasts_the_next_hit()
    {
        Begin();
        _player.RaiseShotLanded(new ShotReport { hits = 1, kills = 1 }, confirmed: true);
        Loop.StepFor(0.15f);
        // The plain hit lands 0.15 s after the kill, while the kill's mark is still due to be
        // seen.
        _player.RaiseShotLanded(new ShotReport { hits = 1 }, confirmed: true);
        Loop.StepFor(0.05f);
        var mark = Element("Hit").Object;
        var shown = mark.GetInChildren<UiImage>()!.Color;
        // Read 0.2 s after the kill. The alpha is copied from the shown colour, so a fade in
        // progress cannot fail the comparison.
        Assert.Equal(GameSettings.HitMarkerColor(true, false).WithAlpha(shown.A), shown);
        Loop.StepFor(0.25f);
        // By now 0.45 s have passed since the kill and 0.3 s since the later hit, and the mark
        // must be off.
        Assert.False(mark.ActiveSelf);
    }

    /// <summary>For these eyes, yellow is the mark of a kill, and blue that of a headshot.</summary>
    [Theory]
    [InlineData(GameSettings.Palette.Default, RoundsKind.Incendiary, true)]
    [InlineData(GameSettings.Palette.Protanopia, RoundsKind.Incendiary, false)]
    [InlineData(GameSettings.Palette.Deuteranopia, RoundsKind.ArmorPiercing, false)]
    public void Special_rounds_tint_the_mark_of_a_hit_only_where_it_looks_like_no_other(GameSettings.Palette palette, RoundsKind rounds, bool tinted)
    {
        Begin();
        Options.Palette.Set((int)palette);
        _player.Current!.LoadRounds(rounds);
        _player.RaiseShotLanded(new ShotReport { hits = 1 }, confirmed: true);
        Loop.StepFor(0.05f);
        var shown = Element("Hit").Object.GetInChildren<UiImage>()!.Color;
        // Untinted means the plain ink colour at whatever alpha the mark has now; any other colour
        // counts as a tint.
        Assert.Equal(tinted, shown != UiKit.Ink.WithAlpha(shown.A));
    }

    [Fact]
    public void Who_has_chosen_a_palette_reads_the_name_over_a_boss_in_the_colour_of_enemies()
    {
        Begin();
        // Keeps the player from being hurt while a boss stands 8 units ahead.
        _player.health!.Invulnerable.Hold(this);
        EnemyPool.Spawn(EnemyRole.MercenaryCaptain, _player.Transform.Position + 8f * _player.Transform.Forward);
        Loop.StepFor(0.3f);
        var name = Scenes.FindObject("BossPlates")!.GetInChildren<UiText>()!;
        Assert.Equal((true, BossFeel.Ink(EnemyRole.MercenaryCaptain)), (name.Enabled, name.Color));
        Options.Palette.Set((int)GameSettings.Palette.Deuteranopia);
        Loop.StepFor(0.1f);
        // The name was already on screen in the boss's own ink, so this proves that a live plate
        // is recoloured, not just a new one.
        Assert.Equal(GameSettings.EnemyColor, name.Color);
    }

    /// <summary>The player looks down bit by bit, so that the name rises through all that is written there.</summary>
    [Fact]
    public void The_name_over_a_boss_never_lies_across_the_news()
    {
        Begin();
        _player.health!.Invulnerable.Hold(this);
        EnemyPool.Spawn(EnemyRole.MercenaryCaptain, _player.Transform.Position + 8f * _player.Transform.Forward).Enabled = false;
        // The banner's 10 s outlast the test, which needs 1 s here and 25 steps of 0.1 s below,
        // 3.5 s in all.
        PlayerHud.Local!.ShowBanner("SNIPER ACE AT CAR PARK GATE", "Hides in smoke; laser, wall shot", 10f);
        Loop.StepFor(1f);
        var (name, title, seen) = (Scenes.FindObject("BossPlates")!.GetInChildren<UiText>()!, Element("Banner").Object.GetInChildren<UiText>()!, 0);
        for (var pitch = 0f; pitch < 25f; pitch++)
        {
            _player.motor!.SetLook(_player.motor.Yaw, pitch);
            Loop.StepFor(0.1f);
            // A hidden name has no place to check, so this pitch is passed over and not counted.
            if (!name.Enabled) continue;
            seen++;
            var (low, news) = (name.Rect.CanvasBounds().Y, title.Rect.CanvasBounds().Center.Y);
            // The band is lopsided because low is an edge of the name while news is the middle of
            // the title. With news at 300, low may not lie from 266 to 314.
            Assert.True(low > news + 14f || low < news - 34f, $"{pitch} degrees: {low:0} beside {news:0}");
        }

        // Guards against an empty pass: of the 25 pitches from 0 to 24, the name must be seen at
        // 12 or more and hidden at one or more.
        Assert.InRange(seen, 12, 24);
    }

    [Fact]
    public void A_palette_that_is_chosen_in_a_match_colours_all_that_it_would_have_from_the_start()
    {
        Play();
        Options.Palette.Set((int)GameSettings.Palette.Tritanopia);
        Loop.StepFor(1f);
        var changed = Colours();
        // The second match starts with the palette already chosen. Both readings come 2 s after
        // their load, so anything that changes with time is compared at the same age.
        Play();
        Loop.StepFor(1f);
        Assert.Equal(Colours(), changed);

        static void Play()
        {
            Scenes.LoadNow("Zirodidez");
            Loop.StepFor(1f);
        }

        static string[] Colours()
        {
            List<UiGraphic> shown = [];
            PlayerHud.Local!.CanvasRoot.Object.GetInChildren(shown);
            // Parent and object names go before each colour so that a failure tells which graphic
            // differs. The arrays are compared in order, so both matches must also yield the same
            // graphics in the same sequence.
            return [.. shown.Select(static one => $"{one.Transform.Parent!.Object.Name}/{one.Object.Name}: {one.Color}")];
        }
    }

    /// <summary>The host's word on a hit takes 0.3 s to a distant guest, whose own game has mostly known what it would say.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_late_word_on_armour_shows_only_when_it_is_news(bool known)
    {
        Begin();
        _player.RaiseShotLanded(new ShotReport { hits = 1, reduced = known }, confirmed: false);
        var mark = Element("Hit").Object;
        Loop.StepFor(0.3f);
        // The mark of the unconfirmed shot has to be gone first, or the next check could not tell
        // a new mark from the old one.
        Assert.False(mark.ActiveSelf);
        PlayerHud.Local!.ConfirmReduced();
        // No step lies between, so ConfirmReduced must act at once: the mark returns if the shot
        // was reported as not reduced, and stays off if that was known.
        Assert.Equal(!known, mark.ActiveSelf);
    }

    /// <summary>While one buys, messages are gone and money stays; what comes meanwhile is gone too.</summary>
    [Fact]
    public void A_shop_silences_messages_but_not_the_numbers()
    {
        Begin();
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(0.1f);
        // Made after the silence began, so it shows that elements are still looked for while the
        // hold lasts, not only when it starts.
        var late = UiKit.Rect("KillFeed", PlayerHud.Local!.Root, default, default, default, new Vector2(10f));
        Loop.StepFor(0.7f);
        Assert.All(["Toast", "ToastIcon", "ToastBand"], name => Assert.False(IsSeen(Element(name)), name));
        Assert.Equal((false, true), (IsSeen(late), IsSeen(Element("Money"))));
        PlayerHud.Silenced.Release(this);
        Loop.StepFor(0.1f);
        Assert.Equal((true, true), (IsSeen(Element("Toast")), IsSeen(late)));

        // Looks at the canvas and not at the object, so an element can be silenced while its
        // object stays active.
        static bool IsSeen(UiRect element) => element.Canvas!.Enabled;
    }

    [Fact]
    public void Hands_full_of_grenades_show_one_icon_and_a_number()
    {
        var root = Canvas.Create("Canvas", 0).Rect;
        var stack = new HudIconStack("Frags", root, null, Color.White);
        stack.Set(3, "[G]");
        var three = stack.Width;
        stack.Set(6, "[G]");
        // The pattern takes names of exactly two characters that begin with I, so "I3" would match
        // and "Icon" would not. One such image may be enabled at a count of 6.
        Assert.Single(Scenes.FindAll<UiImage>().FindAll(image => image.Enabled && image.Object.Name is ['I', _]));
        Assert.Equal("x6", Said("Count"));
        Assert.True(stack.Width < three + 30f);
        stack.Set(0, "[G]");
        // At zero the stack must give up its room as well as its icon.
        Assert.Equal((false, 0f), (stack.Visible, stack.Width));
    }

    /// <summary>They stand in the room that is kept for them, without gaps beside them.</summary>
    [Theory]
    [InlineData("de", "IN DER HAND", "FEUERN")]
    [InlineData("es", "EN MANO",     "DISPARAR")]
    public void Words_beside_a_raised_launcher_are_as_large_as_in_English(string language, string up, string fires)
    {
        Begin();
        Loc.Choice = language;
        _player.Object.Get<PlayerEquipment>()!.OwnerTakeRocketLauncher();
        Loop.StepFor(3f, 1f / 30f);
        var words = Scenes.FindAll<UiText>().FindAll(text => text.Enabled && (text.Text == up || text.Text == fires));
        // Assert.All passes on an empty list, so the count must first prove that both words are on
        // screen in the chosen language.
        Assert.Equal(2, words.Count);
        // A drawn size below the set size would mean that the longer word had been shrunk to fit.
        Assert.All(words, static text => Assert.Equal(text.FontSize, text.DrawnFontSize));
    }

    private void Begin()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        _player = PlayerCombat.Local!;
        // Removed once the match is running, so that the test's own calls are what drives the
        // player.
        _player.Object.Get<ScriptedPlayer>()!.Destroy();
    }

    /// <summary>
    /// Takes the first rect of that name if there are several, and throws if there is none, so a
    /// missing element fails the test here.
    /// </summary>
    private static UiRect Element(string name) => Scenes.FindAll<UiRect>().First(element => element.Object.Name == name);

    private static string Said(string name) => Element(name).Object.Get<UiText>()!.Text;
}
