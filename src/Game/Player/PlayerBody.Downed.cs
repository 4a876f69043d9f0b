namespace Quellor;

// A partner on the ground: he falls on his back, keeps fighting with a pistol, and pushes himself along until somebody gets him up.
public sealed partial class PlayerBody
{
    /// <summary>Seconds from the feet to the ground.</summary>
    private const float FallTime = AnimHookup.DownedFallLength;

    /// <summary>Seconds from the belly to the back.</summary>
    private const float RollTime = 0.5f;

    /// <summary>Degrees that he can aim up and down from there.</summary>
    private const float DownedHighest = -40f, DownedLowest = 15f;

    private readonly DownedCrawl _crawl = new();
    private float _lies, _crawls;

    /// <summary>Nobody is helping him yet, and he has a gun for one hand: he draws it while he falls.</summary>
    private bool FightsDown => _wasDown && _pair.Part == RevivePairBody.Role.None && (_lies < 1f || _gun is { TwoHanded: false });

    private void ShowDowned(bool down)
    {
        var (legs, fell) = (_body!.Legs, down && !_wasDown);
        if (_wasDown != down && !down && _pair.Part == RevivePairBody.Role.None) legs.PlayDownedStandUp();
        _wasDown = down;
        if (!down || _pair.Part != RevivePairBody.Role.None) return;
        if (fell && legs.ProneWeight < 0.5f) legs.PlayDownedFall();
        else if (FightsDown && legs.BaseHold != BodyStates.DownedAim) legs.PlayDownedAim(fell ? RollTime : 0.25f);
        else if (!FightsDown && legs.BaseHold != BodyStates.DownedLoop) legs.PlayDownedLoop(0f, 0.25f);
    }

    private void Crawl(ref HumanoidPuppet.Frame frame, float delta)
    {
        var lies = _wasDown && _pair.Part == RevivePairBody.Role.None;
        _lies = Maths.MoveTowards(_lies, lies ? 1f : 0f, delta / FallTime);
        // Heels and hands look for the ground once he lies.
        _crawls = _lies < 1f ? 0f : Maths.MoveTowards(_crawls, 1f, delta / 0.25f);
        if (_lies < 1f) _crawl.Reset();
        if (_lies is > 0f and < 1f) _crawl.Fall(_body!, Transform, ref frame);
        // Who gets up props himself on the left hand.
        if (_lies > 0f && !lies) (frame.leftHand, frame.fistL) = (null, false);
        if (_lies >= 1f) _crawl.Pose(_body!, Transform, ref frame, _crawls, FightsDown, delta);
    }
}
