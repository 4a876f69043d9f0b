namespace Quellor;

// What warns of death is heard through the noise of a fight: all else steps back for a moment.
public sealed partial class AudioPlayer
{
    /// <summary>Share of its loudness that the rest keeps, and seconds until it has stepped back and returned.</summary>
    private const float Kept = 0.6f, StepsBackIn = 0.06f, ReturnsIn = 0.4f;

    private float _room = 1f, _roomUntil = -99f;

    /// <summary>Makes room for a warning that sounds for this long. Where the player wants no effects, nothing steps back for them.</summary>
    /// <returns>By how much louder it is to be played, as it steps back with the rest.</returns>
    public static float MakeRoom(float seconds)
    {
        if (GameSettings.EffectsVolume > 0f) I._roomUntil = Math.Max(I._roomUntil, Clock.Time + seconds);
        return 1f / Kept;
    }

    private void StepBack(float delta)
    {
        // In a pause only music and menus are heard.
        var warns = Clock.Time < _roomUntil && !SoundListener.Paused;
        _room = Maths.MoveTowards(_room, warns ? Kept : 1f, (1f - Kept) * delta / (warns ? StepsBackIn : ReturnsIn));
        SoundListener.Duck.Hold(this, _room);
    }
}
