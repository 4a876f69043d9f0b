namespace Quellor;

/// <summary>One run as the report at its end tells it.</summary>
public sealed class RunSummary
{
    public string mapName = "";
    public int wave;
    public bool newBest;
    public int previousBest;
    public int bestWave;
    public int wavesCleared;
    public int kills;
    public int headshots;
    public int shots;
    public int hits;
    public int moneyEarned;
    public float seconds;
    public int xpGained;

    /// <summary>The part of the experience that came from boosts, and the boost's name.</summary>
    public int xpBonus;
    public string xpBoost = "";

    public int xpAtStart;
    public int xpEnd;

    /// <summary>What ended the run for this player.</summary>
    public KillerRecord killer;

    public bool extracted;
    public float extractSeconds;
    public float extractPreviousBest;
    public bool extractNewBest;

    /// <summary>On this map, this one counted.</summary>
    public int extractions;

    /// <summary>What this one means for the next badge, if there is anything to say.</summary>
    public string extractTip = "";

    /// <summary>Says that a new badge waits, behind the usual tip.</summary>
    public string allCleared = "";

    public int startWave = 1;

    /// <summary>The highest card that the run has opened on the map page; 0 for none.</summary>
    public int checkpointUnlocked;

    /// <summary>0 for a run that ended before them.</summary>
    public int nightmareBest;

    /// <summary>Null without a human partner.</summary>
    public PartnerSummary? partner;

    /// <summary>0 to 1; -1 without a shot.</summary>
    public float Accuracy => shots < 1 ? -1f : Maths.Clamp01((float)hits / shots);
}
