namespace Quellor;

/// <summary>Somebody who passes the time: looks around, and now and then checks the gun.</summary>
public sealed class StageFigure : Component
{
    private Animator? _body;
    private Transform? _head;
    private float _shift;
    private float _nextCheck;

    protected override void OnStarted()
    {
        _body = Object.Get<Animator>();
        _head = Object.Get<Skeleton>()?.Bone(HumanBone.Head);
        _shift = Dice.Effects.Range(0f, 100f);
        _nextCheck = Clock.UnscaledTime + Dice.Effects.Range(5f, 14f);
        if (!_body.Exists()) return;
        _body.Controller = Assets.Load<AnimationController>("Human");
        _body.CrossFade(BodyStates.Stand, 0f, start: _shift % 6f);
    }

    protected override void OnUpdate()
    {
        if (!_body.Exists() || Clock.UnscaledTime < _nextCheck) return;
        _nextCheck = Clock.UnscaledTime + Dice.Effects.Range(11f, 24f);
        _body.CrossFade(BodyStates.ReadyCheck, 0.3f);
    }

    /// <summary>The animator gives a fresh pose each frame, so this never adds up.</summary>
    protected override void OnLateUpdate()
    {
        if (!_head.Exists()) return;
        var time = Clock.UnscaledTime * 0.22f + _shift;
        // Eyes rest on something for a while, then wander on.
        var side = Maths.Rise(0.42f, 0.58f, Noise.At(time, 2.7f)) - 0.5f;
        _head.Rotation = Look.Around(Vector3.UnitY, side * 46f) * _head.Rotation;
    }
}
