namespace Quellor;

// What the card says of whoever it is about. Texts are written only when they change.
public sealed partial class PartnerCardView
{
    /// <summary>Seconds in which the card calms down after news.</summary>
    private const float Settles = 0.4f;

    private (Component Who, string Name, string Tag, string Language) _shown;
    private (ChipState State, int Metres, bool Last) _said;
    private float _pulse;

    /// <param name="tag">Beside the name; empty for none.</param>
    public void Introduce(Component who, string name, string tag)
    {
        // The tag's plate is as wide as its word, and the language may change in a match.
        var shown = (who, name, tag, Loc.Lang);
        if (_shown == shown) return;
        if (_shown.Who != who) (_pulse, _said) = (1f, (ChipState.Fine, -1, false));
        _shown = shown;
        Write(name.ToUpperInvariant(), tag);
    }

    /// <summary>Each frame: how he is, and how far away.</summary>
    /// <param name="onFeet">How he is while he is on his feet.</param>
    public void Tell(Health? health, Downable? down, float distance, ChipState onFeet = ChipState.Fine)
    {
        var state = SquadStripRules.StateOf(health is { IsDead: true }, health is { IsDowned: true }, down is { IsBeingRevived: true });
        if (state == ChipState.Fine) state = onFeet;
        var metres = Maths.RoundToInt(distance);
        var last = WaveDirector.I.Live() is { CurrentWave: ClimbTuning.FinalWave };
        if (_said != (state, metres, last))
        {
            if (_said.State != state) _pulse = 1f;
            _said = (state, metres, last);
            (_status.Text, _status.Color) = (Words(state, metres, last), Tone(state));
        }

        _pulse = Maths.MoveTowards(_pulse, 0f, Clock.Delta / Settles);
        Pulse(_pulse);
        var (left, colour) = Bar(state, health, down);
        SetHealth(left, colour);
    }

    private static string Words(ChipState state, int metres, bool last) => state switch
    {
        ChipState.Down => $"DOWN - REVIVE  ·  {metres}m",
        ChipState.Reviving => $"BEING REVIVED  ·  {metres}m",
        ChipState.Out => last ? "OUT" : "OUT UNTIL NEXT WAVE",
        ChipState.Paused => $"PAUSED  ·  {metres}m",
        ChipState.Silent => $"NO SIGNAL  ·  {metres}m",
        _ => $"IN THE FIGHT  ·  {metres}m",
    };

    private static Color Tone(ChipState state) => state switch { ChipState.Down => UiKit.Danger, ChipState.Reviving => UiKit.Ok, _ => UiKit.Ink.WithAlpha(0.8f) };

    /// <summary>What is left of his health, of his time on the ground, or of the way back to his feet.</summary>
    private static (float Left, Color Colour) Bar(ChipState state, Health? health, Downable? down) => state switch
    {
        ChipState.Out => (0f, UiKit.Dim),
        ChipState.Reviving => (down!.ReviveProgress, UiKit.Ok),
        ChipState.Down when down.Exists() => (down.BleedoutFraction, Color.Lerp(UiKit.Danger, Color.White, 0.4f * Maths.PingPong(3f * Clock.Time, 1f))),
        _ => health?.Fraction is not { } left ? (1f, UiKit.Ink) : (left, left < 0.35f ? UiKit.Danger : UiKit.Ink),
    };
}
