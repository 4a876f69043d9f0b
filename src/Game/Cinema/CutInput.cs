namespace Quellor;

/// <summary>A press that ends a film early, and nothing else: meanwhile the player's hands are empty.</summary>
public static class CutInput
{
    /// <summary>By these, people take pictures, record, and go to another window.</summary>
    private static readonly string[] KeysOfOthers = ["printScreen", "leftAlt", "rightAlt", .. Enumerable.Range(1, 12).Select(static number => $"f{number}")];

    /// <summary>A press in a menu is meant for that menu, also the one that closes it; and one for another program doesn't mean the film.</summary>
    public static bool AnyPress => InputDevices.AnyPressedThisFrame && !IsForOthers && !ConfirmDialog.IsOpen && GameSession.I.Live() is not { PauseTakesKeys: true };

    /// <summary>With the key beside ALT, any other one is the system's.</summary>
    private static bool IsForOthers => Keyboard.Held("leftMeta") || Keyboard.Held("rightMeta") || Array.Exists(KeysOfOthers, Keyboard.Pressed);

    public static string SkipHint => GameSettings.Prompts switch
    {
        GameSettings.PromptScheme.Gamepad => "ANY BUTTON  SKIP",
        GameSettings.PromptScheme.Touch => "TAP TO SKIP",
        _ => "ANY KEY  SKIP",
    };

    /// <summary>Empties what a player wants for as long as it is held. What is still pressed afterwards has to be let go before it fires.</summary>
    public sealed class Block : IInputSource
    {
        private PlayerInputReader? _reader;

        /// <param name="player">Null lets the hands go again.</param>
        public void Hold(PlayerCombat? player)
        {
            var reader = player.Live()?.input.Live();
            if (reader == _reader) return;
            _reader.Live()?.extraSources.Remove(this);
            _reader = reader;
            reader?.extraSources.Add(this);
        }

        public void Fill(ref InputFrame frame) => frame = default;
    }
}
