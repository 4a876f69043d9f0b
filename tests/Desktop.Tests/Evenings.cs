using static Quellor.Desktop.Tests.PlayerAtKeys;
using static SDL.SDL_Scancode;

namespace Quellor.Desktop.Tests;

/// <summary>What a player does from the start of the game until he closes its window.</summary>
internal static class Evenings
{
    /// <summary>The file in which a host leaves his room's code for his friend.</summary>
    public const string CodeVariable = "QUELLOR_TEST_CODE";

    private static bool _walksBack = true;

    private static string CodeFile => Environment.GetEnvironmentVariable(CodeVariable)!;

    private static bool TakesText => Scenes.FindFirst<TextField>() is { Input.Usable: true };

    private static bool NamesPort => Scenes.FindAll<UiText>().Any(static text => text.Text.Contains($"UDP port {ServicePlace.Chosen!.Port + 1} ", StringComparison.Ordinal));

    private static int Players => Scenes.FindAll<PlayerCombat>().Count();

    private static bool InMatch => !LoadingScreen.Visible && PlayerCombat.Local.Live() is { health: { IsAlive: true }, Disabled.Value: false };

    public static IEnumerable<Sight> Named(string name) => name switch
    {
        nameof(First) => First(),
        nameof(GoesOn) => GoesOn(),
        nameof(Hosts) => Hosts(),
        nameof(Joins) => Joins(),
        nameof(FindsThePortClosed) => FindsThePortClosed(),
        _ => throw new ArgumentOutOfRangeException(nameof(name), name, null),
    };

    /// <summary>Somebody new: his name, PLAY, the lesson, some fighting. The run waits for him after wave 1.</summary>
    public static IEnumerable<Sight> First()
    {
        Keys.ShrinkWindow();
        yield return new("the welcome", static () => MenuScreen.Top is FirstRunPanel && TakesText);
        Keys.Write("Ada");
        yield return new("his name", static () => Scenes.FindFirst<TextField>()!.Text == "ADA");
        yield return Press(SDL_SCANCODE_RETURN, "the menu", static () => MenuScreen.Top is MainMenu && GameSettings.Callsign == "ADA");
        yield return Press(SDL_SCANCODE_RETURN, "the loading picture", static () => LoadingScreen.Visible);
        yield return Press(SDL_SCANCODE_SPACE, "his own eyes", static () => InMatch);
        Keys.Hold(SDL_SCANCODE_W, true);
        yield return new("wave 1", static () => WaveDirector.I is { Phase: WavePhase.Active }, LookAround, Every: 0.1);
        Keys.Hold(SDL_SCANCODE_W, false);
        yield return new("an enemy who is hit", static () => EnemyAI.Alive.Any(static enemy => enemy.Health!.Fraction < 1f) || SquadTally.CompanionKills > 0, Shoot, Every: 0);
        Keys.Trigger(false);
        // The rest of the wave would show nothing new.
        WaveDirector.I!.CompleteWave();
        yield return new("the saved run", static () => RunSave.Peek(MatchConfig.mapId) is { wavesCleared: 1 });
        Keys.CloseWindow();
    }

    public static IEnumerable<Sight> GoesOn()
    {
        Keys.ShrinkWindow();
        yield return new("the question after the last run", static () => ConfirmDialog.IsOpen && Scenes.FindAll<LocText>().Any(static text => text.Text == "CONTINUE YOUR RUN?"), static () =>
        {
            // The day's supply comes before it.
            if (MenuScreen.Top is not (null or MainMenu)) Keys.Tap(SDL_SCANCODE_ESCAPE);
        });
        yield return Press(SDL_SCANCODE_RETURN, "the loading picture", static () => LoadingScreen.Visible);
        yield return Press(SDL_SCANCODE_SPACE, "the break before wave 2", static () => InMatch && WaveDirector.I is { CurrentWave: 2 });
        Keys.CloseWindow();
    }

    public static IEnumerable<Sight> Hosts()
    {
        Keys.ShrinkWindow();
        yield return Choose("Host", "his room's code", static () => NetSession.I.Live() is { Kind: SessionKind.OnlineHost, HostRoomCode.Length: > 0 });
        File.WriteAllText(CodeFile + ".next", NetSession.I!.HostRoomCode);
        File.Move(CodeFile + ".next", CodeFile);
        yield return new("his friend", static () => LobbyPresence.Partner is { Ready: true });
        yield return Press(SDL_SCANCODE_RETURN, "the loading picture", static () => LoadingScreen.Visible);
        yield return Press(SDL_SCANCODE_SPACE, "his friend on the map", static () => InMatch && Players == 2);
        // That is how his friend knows that he is there, however late he looks.
        yield return new("his friend's good-bye", static () => Players == 1, WalkToAndFro, Every: 1.5);
        Keys.CloseWindow();
    }

    public static IEnumerable<Sight> Joins()
    {
        Keys.ShrinkWindow();
        yield return new("his friend's code", static () => File.Exists(CodeFile));
        yield return Choose("Join", "the way to his friend", static () => MenuScreen.Top is JoinPage && TakesText);
        Keys.Write(File.ReadAllText(CodeFile));
        yield return Press(SDL_SCANCODE_RETURN, "the lobby", static () => NetworkManager.Current is { IsConnectedClient: true });
        yield return Press(SDL_SCANCODE_R, "being ready", static () => LobbyPresence.LocalReady);
        yield return Press(SDL_SCANCODE_SPACE, "both on the map", static () => InMatch && Players == 2);
        var friend = Scenes.FindAll<PlayerCombat>().Single(static player => player != PlayerCombat.Local).Transform;
        var from = friend.Position;
        yield return new("his friend's first steps", () => Vector3.Distance(from, friend.Position) > 1.5f);
        Keys.CloseWindow();
    }

    /// <summary>He wants to host, and then to go to a friend.</summary>
    public static IEnumerable<Sight> FindsThePortClosed()
    {
        Keys.ShrinkWindow();
        yield return Choose("Host", "the name of the closed port", static () => ConfirmDialog.IsOpen && NamesPort);
        yield return Press(SDL_SCANCODE_ESCAPE, "the menu", static () => MenuScreen.Top is MainMenu);
        yield return Choose("Join", "the way to his friend", static () => MenuScreen.Top is JoinPage && TakesText);
        Keys.Write(File.ReadAllText(CodeFile));
        yield return Press(SDL_SCANCODE_RETURN, "the name of the closed port again", static () => NamesPort);
        Keys.CloseWindow();
    }

    /// <summary>Down the first page to a row, and into it. Whatever else opens there on its own is closed.</summary>
    private static Sight Choose(string row, string until, Func<bool> isThere) => new(until, isThere, () =>
    {
        if (MenuScreen.Top is MainMenu) Keys.Tap(UiEvents.Selected?.Name == row ? SDL_SCANCODE_RETURN : SDL_SCANCODE_DOWN);
        else if (MenuScreen.Top is not (HostPage or JoinPage)) Keys.Tap(SDL_SCANCODE_ESCAPE);
    });

    /// <summary>The lesson waits for each of these.</summary>
    private static void LookAround()
    {
        Keys.Turn(new Vector2(150f, 0f));
        Keys.Trigger(Clock.Frame % 2 == 0);
    }

    private static void WalkToAndFro()
    {
        _walksBack = !_walksBack;
        Keys.Hold(SDL_SCANCODE_W, !_walksBack);
        Keys.Hold(SDL_SCANCODE_S, _walksBack);
    }

    private static void Shoot()
    {
        var eyes = PlayerCombat.Local!;
        if (EnemyAI.Alive.MinBy(enemy => Vector3.DistanceSquared(enemy.Transform.Position, eyes.Transform.Position)) is not { } enemy) return;
        var way = enemy.Combatant!.ChestPoint - eyes.rig!.AimOrigin;
        var off = new Vector2(Maths.DeltaAngle(eyes.motor!.Yaw, Look.YawOf(way)), MathF.Asin(way.Direction().Y) * Maths.RadiansToDegrees + eyes.motor.Pitch);
        Keys.Turn(off * 4f);
        Keys.Trigger(Clock.Frame % 2 == 0);
        if (eyes.Current is { IsEmpty: true }) Keys.Tap(SDL_SCANCODE_R);
    }
}
