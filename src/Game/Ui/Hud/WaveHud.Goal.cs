namespace Quellor;

// Shortly before a map's gun is earned, the breaks say how far it is.
public sealed partial class WaveHud
{
    private const float GoalEvery = 0.5f;

    private UiText _goalText = null!;
    private float _goalAt;
    private int _goalKey = -1;

    /// <summary>A run that began later earns no gun, nor does a map above the player's rank. For whoever joined late, the run may end before he has come so far.</summary>
    /// <returns>True when it says something else now.</returns>
    private bool FindGoal(WaveDirector director)
    {
        if (Clock.UnscaledTime < _goalAt) return false;
        _goalAt = Clock.UnscaledTime + GoalEvery;
        var map = MapCatalog.ForScene(Scenes.Active.Name);
        var index = MapRewardRules.MapIndex(map?.id);
        var waves = MapRewardRules.WavesToReward(MapRewardGuns.Bits, index, Math.Max(1, ProgressionTracker.Credited(director.CurrentWave)), out var gold);
        var earns = !CheckpointRun.Active && index >= 0 && MapRewardRules.MayEarn(Profile.Rank, map!.unlockRank);
        var key = earns && MapRewardRules.GoalIsNear(waves) && director.CurrentWave + waves <= ClimbTuning.FinalWave + 1 ? waves + (gold ? 16 : 0) : -1;
        if (key == _goalKey) return false;
        _goalKey = key;
        if (key >= 0) _goalText.Text = MapRewardRules.GoalText(waves, gold, map!.displayName);
        return true;
    }
}
