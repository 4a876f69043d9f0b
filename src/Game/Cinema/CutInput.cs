namespace Quellor;

/// <summary>A press that ends a film early, and nothing else: meanwhile the player's hands are empty.</summary>
public static class CutInput
{
    /// <summary>A press in a menu is meant for that menu, also the one that closes it.</summary>
    public static bool AnyPress => InputDevices.AnyPressedThisFrame && !ConfirmDialog.IsOpen && GameSession.I.Live() is not { PauseTakesKeys: true };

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
