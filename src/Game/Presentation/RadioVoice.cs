namespace Quellor;

/// <summary>The one radio channel of the local player: recorded lines, one at a time, the urgent ones first.</summary>
[Pending("Radio voice queue")]
public static class RadioVoice
{
    /// <summary>What is left of the music while somebody speaks, 0 to 1.</summary>
    public static float MusicDuck => 1f;

    /// <summary>What is left of the ambience while somebody speaks, 0 to 1.</summary>
    public static float AmbienceDuck => 1f;

    public static bool Speaking => false;
}
