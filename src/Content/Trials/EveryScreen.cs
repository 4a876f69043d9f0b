/*
 * Lists the concrete menu screens by reflection and opens any of them from a fresh main menu. Open
 * loads that scene, lets the game run briefly, then either runs the screen's row in Prepared or
 * calls the generic MenuScreen.Open. After more game time it checks that the wanted screen is on
 * top, so a row has to leave its screen there.
 */
using System.Reflection;

namespace Quellor.Content;

/// <summary>
/// Opens any <see cref="MenuScreen"/> that the game has. A new one is found by itself; one that needs to be told something first gets a row in <see cref="Prepared"/>.
/// </summary>
public static class EveryScreen
{
    /// <summary>
    /// Looked up by exact type and run after the main menu has loaded. The empty row for MainMenu
    /// keeps it from being opened a second time.
    /// </summary>
    private static readonly Dictionary<Type, Action> Prepared = new()
    {
        [typeof(MainMenu)] = static () => { },
        [typeof(ConfirmDialog)] = static () => ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", null, null, danger: true),
        [typeof(PadKeypad)] = static () => PadKeypad.Open("CALLSIGN", "OWL", PadKeypad.CallsignChars, 14, static _ => { }),
        [typeof(PauseMenu)] = static () =>
        {
            var pause = PauseMenu.Create(new SceneObject("Session").Transform);
            pause.Chosen.Listen(pause, _ => pause.Hide());
            pause.Show(PauseMenu.Role.Solo, "SOLO", frozen: true);
        },
        [typeof(GameOverPanel)] = static () => GameOverPanel.Create(new SceneObject("Session").Transform).Show(new RunSummary { wave = 3, xpEnd = 900 }, host: true, skipBeat: true),
        [typeof(GunSkinRewardCard)] = static () => GunSkinRewardCard.Show(EnemyLoadout.W("Kestrel")!),
        [typeof(LiveRuzChallengesPage)] = static () =>
        {
            // A fixed time comes before Refresh, so that what it works out doesn't hang on the day
            // of the run.
            Clock.SetUtc(new DateTime(2027, 1, 4, 12, 0, 0, DateTimeKind.Utc));
            LiveRuz.Refresh();
            LiveRuz.MarkLoginShown();
            MenuScreen.Open<LiveRuzChallengesPage>();
        },
        [typeof(ArmoryMenu)] = static () =>
        {
            // Replaces the main menu, as this screen needs a local player and a weapons shelf in
            // the scene. First throws if there is no such shelf.
            Scenes.LoadNow("Zirodidez");
            Loop.StepFor(0.5f);
            ArmoryMenu.For(PlayerCombat.Local!).Open(Interactable.All.OfType<Armory>().First(static shelf => shelf.kind == ArmoryKind.Weapons));
        },
    };

    /// <summary>
    /// IsSubclassOf is false for MenuScreen itself, so the base is left out too.
    /// </summary>
    public static IEnumerable<Type> All => typeof(MenuScreen).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(MenuScreen)) && !type.IsAbstract);

    public static MenuScreen Open(Type type)
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        // The type is known only at run time, hence reflection. Single throws if MenuScreen gets a
        // second public static Open, and the two nulls must match its parameters.
        if (Prepared.TryGetValue(type, out var prepared)) prepared();
        else typeof(MenuScreen).GetMethods(BindingFlags.Public | BindingFlags.Static).Single(static method => method.Name == nameof(MenuScreen.Open)).MakeGenericMethod(type).Invoke(null, [null, null]);
        Loop.StepFor(0.8f);
        // Compares exact types, so a derived screen or a dialog on top counts as a failure.
        return MenuScreen.Top is { } top && top.GetType() == type ? top : throw new InvalidOperationException($"{type.Name} doesn't open: {MenuScreen.Top?.GetType().Name ?? "nothing"} is there.");
    }
}
