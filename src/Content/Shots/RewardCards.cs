/*
 * Pictures the reward offer on two maps, then in several sizes, languages and makes of pad, and at
 * last after a choice. Changes of size and pad reuse the offer that is open, while a new map or
 * language calls Clear, which ends a wave and waits for new choices.
 */
namespace Quellor.Content;

/// <summary>The free reward after a wave, with the controls of every device, before a bright and a dark map.</summary>
public sealed class RewardCards : Shot
{
    private static readonly (int Width, int Height)[] Screens = [(1280, 720), (960, 1040), (3440, 1440)];

    public override string Name => "gifts-match";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Profile.AddXP(Profile.XpForRank(12));
        foreach (var map in (string[])["Dustline", "Nightweir"])
        {
            GameSession.SquadInstead = [];
            Scenes.LoadNow(map);
            Run(1f);
            Clear(5);
            yield return $"card-{map.ToLowerInvariant()}";
        }

        var (width, height) = (Screen.Width, Screen.Height);
        foreach (var screen in Screens)
        {
            Screen.Resize(screen.Width, screen.Height);
            Run(0.2f);
            yield return $"card-{screen.Width}";
        }

        Screen.Resize(width, height);
        var wave = 5;
        // English comes last and gets no picture: its turn leaves the game in English, with a
        // fresh offer for the pads. The waves are 10, 15 and 20.
        foreach (var code in (string[])["es", "ru", "en"])
        {
            Loc.Choice = code;
            Clear(wave += 5);
            if (code != "en") yield return $"card-{code}";
        }

        GameSettings.PromptsOverride = GameSettings.PromptScheme.Gamepad;
        foreach (var make in (PadGlyphMode[])[PadGlyphMode.Xbox, PadGlyphMode.PlayStation])
        {
            ControllerSettings.SetGlyphs(make);
            Run(0.2f);
            yield return $"card-{make.ToString().ToLowerInvariant()}";
        }

        GameSettings.PromptsOverride = null;
        InputDevices.Tap(GameSettings.KeyFor("Reward2", ""));
        Run(0.5f);
        yield return "card-taken";
    }

    private static void Clear(int wave)
    {
        WaveDirector.I!.StartWave(wave);
        Run(0.5f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        // Waits for the offer at most 300 times 0.1, or 30 seconds; after that Play goes on
        // without one.
        for (var tries = 0; tries < 300 && WaveRewardOffer.Choices.Count == 0; tries++) Run(0.1f);
        Run(0.5f);
    }
}
