namespace Quellor.Content;

/// <summary>Holds a place and lets them come. Only the last two of a wave are sought out when the fight has died down, as anybody would.</summary>
public class HoldingPlayer : ScriptedPlayer
{
    private const int FewLeft = 2;
    private const float Bored = 15f;

    private int _left;
    private float _since;

    /// <summary>The place to hold.</summary>
    protected Vector3 Home { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        Home = Post;
    }

    protected override void Decide()
    {
        var left = WaveDirector.I!.EnemiesRemaining;
        if (left != _left) (_left, _since) = (left, Clock.Time);
        Post = left <= FewLeft && EnemyAI.Alive.Count > 0 && Clock.Time - _since > Bored ? PlaceToMeet(EnemyAI.Alive[0]) : Home;
    }
}
