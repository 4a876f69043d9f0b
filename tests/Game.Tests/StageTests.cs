/*
 * Builds lobby stages and companion clips on bare canvases above the main menu and looks at what
 * stands on them. Each test loads the menu, lets it settle for a second, creates its stage and
 * steps the loop so that figures can appear and move. Results are read below the Root of the
 * CineStage, since the figures hang there. Look turns that whole tree into text, so that two
 * states of a scene can be compared as strings.
 */
namespace Quellor.Game.Tests;

/// <summary>The little stages whose pictures stand on pages.</summary>
public sealed class StageTests : GameTest
{
    /// <summary>
    /// The first round only sets the mark, because things made once and kept would count as left
    /// over. Rounds 1 to 3 must each end with as many components as the round before, inactive ones
    /// included. The companion is exchanged halfway, so the figure that was replaced has to go as
    /// well.
    /// </summary>
    [Fact]
    public void Closing_a_page_takes_all_of_its_stage_along()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Loop.Start("MainMenu");
        Loop.StepFor(1f);
        var before = 0;
        for (var i = 0; i < 4; i++)
        {
            var page = Canvas.Create("Page", 0);
            var lobby = LobbyStage.Create(page.Rect, LobbyStage.Layout.Pair);
            lobby.Set(LobbyStage.You, new(Present: true));
            lobby.Set(LobbyStage.YourCompanion, new(Present: true, Companion: CompanionKind.Grenadier));
            Loop.StepFor(0.5f);
            lobby.Set(LobbyStage.YourCompanion, new(Present: true, Companion: CompanionKind.Harrier));
            Loop.StepFor(0.5f);
            page.Object.Destroy();
            Loop.StepFor(0.1f);
            var left = Scenes.FindAll<Component>(includeInactive: true).Count;
            if (i > 0) Assert.Equal(before, left);
            before = left;
        }
    }

    [Theory]
    [InlineData(GunSkinRules.SkinCode)]
    [InlineData(3)]
    public void The_player_stands_there_with_his_gun_in_its_skin_or_camouflage(int paint)
    {
        Loop.Start("MainMenu");
        Loop.StepFor(1f);
        var gun = EnemyLoadout.W("Kestrel")!;
        // Both ways of painting are opened here, the skin by owning it and camouflage 3 by enough
        // kills, so that the choice below can succeed in either case.
        GunSkins.D.owned.Add(gun.Name);
        GunProgress.AddKills(gun, Camos.UnlockKills(3));
        Assert.True(paint == GunSkinRules.SkinCode ? GunSkins.Equip(gun) : GunProgress.SelectCamo(gun, paint));
        var lobby = LobbyStage.Create(Canvas.Create("Page", 0).Rect, LobbyStage.Layout.Pair);
        foreach (var place in (int[])[LobbyStage.You, LobbyStage.Partner]) lobby.Set(place, new(Present: true, Gun: gun));
        Loop.StepFor(0.5f);
        List<PlayerBody> people = [];
        lobby.Object.Get<CineStage>()!.Root.Object.GetInChildren(people);
        // Both hold the same gun, but the player's own choice of paint shows on his figure alone;
        // the partner's occupant names none and gets 0.
        Assert.Equal([paint, 0], people.Select(static one => one.Preview!.Value.Camo));
    }

    /// <summary>A host is ready as long as he is there.</summary>
    [Fact]
    public void Whoever_gets_ready_raises_his_gun_and_whoever_comes_so_keeps_it_down()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Loop.Start("MainMenu");
        Loop.StepFor(1f);
        var lobby = LobbyStage.Create(Canvas.Create("Page", 0).Rect, LobbyStage.Layout.Pair);
        Show(LobbyStage.You, new(Present: true, Ready: true));
        Assert.Equal(0, Aiming());
        Show(LobbyStage.Partner, new(Present: true, Unknown: true));
        // Going from unknown to ready counts as coming in ready, so no gun goes up. Only somebody
        // seen as present and not ready before can get ready.
        Show(LobbyStage.Partner, new(Present: true, Ready: true));
        Assert.Equal(0, Aiming());
        Show(LobbyStage.Partner, new(Present: true));
        Show(LobbyStage.Partner, new(Present: true, Ready: true));
        Assert.Equal(1, Aiming());
        // The raised gun is a passing gesture: it is seen 0.3 seconds after the change, and must
        // be down 1.5 seconds later.
        Loop.StepFor(1.5f);
        Assert.Equal(0, Aiming());

        void Show(int place, LobbyStage.Occupant who)
        {
            lobby.Set(place, who);
            Loop.StepFor(0.3f);
        }

        int Aiming()
        {
            List<CineFigure> people = [];
            lobby.Object.Get<CineStage>()!.Root.Object.GetInChildren(people);
            // Stance holds several flags in one number, so the one for aiming is masked out.
            return people.Count(static one => (one.Stance & PlayerNet.StanceAds) != 0);
        }
    }

    /// <summary>Whether somebody watches it, poses it or has seen enough.</summary>
    [Fact]
    public void A_scene_ends_the_same_however_one_gets_there()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Loop.Start("MainMenu");
        Loop.StepFor(1f);
        var page = Canvas.Create("Page", 0);
        var clip = CompanionClip.Create(page.Rect);
        foreach (var who in CompanionDefs.All)
        {
            clip.Idle(who.kind);
            Loop.StepFor(0.3f);
            var ends = new List<string>();
            foreach (var skips in new[] { false, true })
            {
                clip.Play(who.kind);
                // The two runs are left at different moments, 0.7 seconds for the one that is
                // skipped and 1.3 for the one watched on, so an end that depended on the time
                // played would differ.
                Loop.StepFor(skips ? 0.7f : 1.3f);
                if (skips) clip.Skip();
                // Steps frame by frame until the clip stops, for at most 600 frames or 10 seconds,
                // so a clip that never ends can't hang the test.
                for (var left = 600; clip.Playing && left > 0; left--) Loop.Step(1f / 60f);
                ends.Add(Look(clip));
            }

            // The third way plays nothing and jumps straight to the last moment.
            clip.PoseAt(clip.Length);
            ends.Add(Look(clip));
            Assert.Equal(ends[0], ends[1]);
            Assert.Equal(ends[0], ends[2]);
        }
    }

    /// <summary>Nobody sees him take his gun down first.</summary>
    [Fact]
    public void Whoever_is_chosen_next_stands_at_ease_from_his_first_picture_on()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Loop.Start("MainMenu");
        Loop.StepFor(1f);
        var clip = CompanionClip.Create(Canvas.Create("Page", 0).Rect);
        clip.Idle(CompanionKind.Marksman);
        Loop.StepFor(0.5f);
        clip.Idle(CompanionKind.Wren);
        Loop.Step(1f / 60f);
        var figure = clip.Object.Get<CineStage>()!.Root.Object.GetInChildren<CineFigure>()!;
        // The muzzle's height after a single frame is compared with that a second later. A gun
        // still being lowered would have moved it by more than 0.15.
        var first = figure.Muzzle.Y;
        Loop.StepFor(1f);
        Assert.Equal(figure.Muzzle.Y, first, 0.15f);
    }

    /// <summary>While somebody drags its edge, a window has another size in each frame.</summary>
    [Fact]
    public void A_scene_neither_hurries_nor_goes_while_the_window_changes_its_size()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Loop.Start("MainMenu");
        Loop.StepFor(1f);
        var clip = CompanionClip.Create(Canvas.Create("Page", 0).Rect);
        clip.Play(CompanionKind.Shield);
        // Thirty widths in thirty frames are only half a second of play, so the clip must still be
        // running.
        for (var width = 1000; width < 1030; width++) Resize(width);
        Assert.True(clip.Playing);

        clip.PoseAt(1f);
        // The clip is posed now and not playing, so its picture has to survive the change of size
        // without the help of a running scene.
        Resize(900);
        Assert.True(clip.Object.Get<UiRawImage>()!.Texture.Exists());

        static void Resize(int width)
        {
            Screen.Resize(width, 720);
            Loop.Step(1f / 60f);
        }
    }

    /// <summary>Everything on the stage and where it is, particles included.</summary>
    private static string Look(CompanionClip clip)
    {
        var all = new System.Text.StringBuilder();
        Add(clip.Object.Get<CineStage>()!.Root);
        return all.ToString();

        // Goes down the tree in the order of children. An inactive object is left out with
        // everything below it. Positions are cut to four decimals and written in the invariant
        // culture, so neither tiny rounding nor the language changes the text.
        void Add(Transform at)
        {
            if (!at.Object.Active) return;
            all.Append(System.Globalization.CultureInfo.InvariantCulture, $"{at.Object.Name} {at.LocalPosition:0.####} {at.LocalRotation} {(at.Object.Get<Particles>() is { } cloud ? $"{cloud.Count} {cloud.Bounds}" : "")}\n");
            foreach (var child in at.Children) Add(child);
        }
    }
}
