namespace Quellor;

/// <summary>The few words that one hears of a team, on the one radio channel.</summary>
public static class TeamVoice
{
    /// <summary>Metres from which somebody is only heard over the radio.</summary>
    private const float RadioBeyond = 35f;

    private const float Volume = 0.95f, ClickVolume = 0.35f, StaleAfter = 3.5f;
    private const int Urgency = 75;
    private const string NameColour = "DBCC57";

    /// <summary>Seconds until a team that meets the enemy is heard again: there is one way to say it.</summary>
    private const float EngagingAgainAfter = 60f;

    private static float _engagedAt = -99f;

    /// <summary>He has met the enemy.</summary>
    internal static void Engaging(TeamSoldier soldier)
    {
        if (Clock.Time - _engagedAt < EngagingAgainAfter) return;
        _engagedAt = Clock.Time;
        Say("Voice/ally__engaging", "Engaging enemy!", soldier.Callsign, () => soldier.Live()?.Transform.Position, radio: false);
    }

    /// <summary>Somebody has to say it when no companion does.</summary>
    internal static void Cavalry(Vector3 at, TeamKind kind) => Say("Voice/ally__cavalry", "Send in the cavalry!", TeamDefs.Of(kind).displayName, () => at, radio: true);

    private static void Say(string key, string words, string who, Func<Vector3?> place, bool radio)
    {
        if (SoundBank.Named(key) is not { } clip) return;
        if (!RadioVoice.Talk(Urgency, clip.Length + 0.05f, StaleAfter, Speak)) Speak();

        void Speak()
        {
            if (place() is not { } at) return;
            var volume = Volume * SoundBank.Trim(key);
            if (radio || AudioPlayer.ListenerDistance(at) > RadioBeyond)
            {
                AudioPlayer.Play2D(SoundBank.Named("Radio/squelch__open"), ClickVolume);
                AudioPlayer.Play2D(clip, 0.75f * volume);
            }
            else AudioPlayer.Play3D(clip, at + Vector3.UnitY * 1.6f, volume, 1f, 60f);

            Subtitles.Show(who, NameColour, words, clip.Length + 0.8f);
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _engagedAt = -99f;
}
