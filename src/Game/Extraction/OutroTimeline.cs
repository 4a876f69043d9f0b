namespace Quellor;

/// <summary>What the last film shows when. All seconds count from the moment at which the squad gets out.</summary>
public static class OutroTimeline
{
    public enum Shot { Run, Aboard, Lift, Door, Face, Departure }

    /// <summary>Whoever runs is in the cabin; it lifts off.</summary>
    public const float BoardAt = 4.2f, LiftAt = 7.4f;

    public const float LiftShot = 7f, DoorShot = 10f, FaceShot = 12f, DepartureShot = 14.6f;

    /// <summary>The title comes, and goes before the report.</summary>
    public const float TitleAt = 15.2f, TitleEnds = 17.9f, ReportAt = 18.6f;

    private const float TitleFade = 0.6f;

    /// <summary>So much longer the picture keeps still for the host's word.</summary>
    public const float ReportGrace = 6f;

    /// <summary>Nobody skips before, in so many seconds the camera glides away, and so long the title stands at least.</summary>
    public const float SkipAfter = 0.8f, SkipBlend = 0.8f, SkipTitleHold = 1.2f;

    public static Shot ShotAt(float time) => time switch
    {
        < BoardAt => Shot.Run,
        < LiftShot => Shot.Aboard,
        < DoorShot => Shot.Lift,
        < FaceShot => Shot.Door,
        < DepartureShot => Shot.Face,
        _ => Shot.Departure,
    };

    /// <param name="skippedAt">Negative when nobody has.</param>
    /// <param name="releasedAt">The report came; negative before.</param>
    public static float TitleAlpha(float time, float skippedAt, float releasedAt)
    {
        var from = skippedAt < 0f ? TitleAt : Math.Min(skippedAt, TitleAt);
        return Smooth((time - from) / TitleFade) * (1f - Smooth((time - TitleEnds) * 2f)) * (releasedAt < 0f ? 1f : 1f - Smooth((time - releasedAt) * 2f));
    }

    /// <summary>How far the bars are in.</summary>
    public static float Letterbox(float time, float releasedAt) => Smooth(2f * time) * (releasedAt < 0f ? 1f : 1f - Smooth((time - releasedAt) / 0.85f));

    /// <summary>When the report may come up.</summary>
    /// <param name="skippedAt">Negative when nobody has.</param>
    public static float ReportDue(float skippedAt) => skippedAt < 0f ? ReportAt : Math.Min(ReportAt, skippedAt + SkipTitleHold);

    /// <summary>Below the title: the map, and how long it took.</summary>
    public static string SubLine(string map, float seconds)
    {
        map = map.ToUpperInvariant();
        return seconds <= 0f ? map : map.Length == 0 ? ClimbRecords.Clock(seconds) : $"{map}  ·  {ClimbRecords.Clock(seconds)}";
    }

    private static float Smooth(float part) => Maths.SmoothStep(0f, 1f, part);
}
