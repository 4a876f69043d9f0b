namespace Quellor.Engine;

/// <summary>
/// What one layer of one body plays. A state that is faded to lies over those it leaves, which go on moving
/// underneath until it covers them; so a fade may begin in the middle of another one.
/// </summary>
internal sealed class LayerPlay(AnimationLayer layer)
{
    private const int Most = 4;

    private readonly Playing[] _playing = new Playing[Most];
    private int _count;

    private struct Playing
    {
        public AnimationState State;

        /// <summary>Rounds of the motion: 1.5 is in the middle of the second.</summary>
        public float Phase;

        /// <summary>For clips that run at their own pace.</summary>
        public float Seconds;

        public float Cover;
        public float FadePerSecond;
    }

    public AnimationLayer Layer { get; } = layer;

    public float Weight { get; set; }

    public AnimationState? State => _count > 0 ? _playing[_count - 1].State : null;

    public float Phase => _count > 0 ? _playing[_count - 1].Phase : 0f;

    public bool Fading => _count > 1;

    /// <param name="start">Seconds into the state's motion.</param>
    public void FadeTo(AnimationState state, float seconds, float start, Animator body, MotionParts parts)
    {
        if (seconds <= 0f) _count = 0;
        if (_count == Most)
        {
            // The lowest one is nearly covered by now.
            Array.Copy(_playing, 1, _playing, 0, Most - 1);
            _playing[0].Cover = 1f;
            _count--;
        }

        parts.Gather(state.Motion, body);
        _playing[_count] = new Playing
        {
            State = state, Phase = start / parts.Length, Seconds = start,
            Cover = _count == 0 ? 1f : 0f, FadePerSecond = _count == 0 ? 0f : 1f / seconds,
        };
        _count++;
    }

    /// <summary>Moves time on, follows the passages between states, and adds every clip's share to the mix.</summary>
    public void Advance(float delta, Animator body, BoneLayout bones, PoseMix mix, MotionParts parts, List<string> happenings)
    {
        if (_count == 0) FadeTo(Layer.States[0], 0f, 0f, body, parts);
        FollowPassages(body, parts);
        for (var i = 0; i < _count; i++) _playing[i].Cover = Math.Min(1f, _playing[i].Cover + _playing[i].FadePerSecond * delta);
        DropCovered();
        var left = 1f;
        for (var i = _count - 1; i >= 0; i--)
        {
            ref var playing = ref _playing[i];
            parts.Gather(playing.State.Motion, body);
            var pace = playing.State.Rate == 0 ? 1f : body.Get(playing.State.Rate);
            var before = playing.Phase;
            playing.Phase += delta * pace / parts.Length;
            playing.Seconds += delta * pace;
            if (i == _count - 1 && delta > 0f) Hear(parts.Heaviest(), before, playing.Phase, happenings);
            Show(playing, left * playing.Cover, body, bones, mix, parts);
            left *= 1f - playing.Cover;
        }
    }

    private void Show(in Playing playing, float weight, Animator body, BoneLayout bones, PoseMix mix, MotionParts parts)
    {
        var mirrored = playing.State.Mirror != 0 && body.Get(playing.State.Mirror) > 0.5f;
        var shift = playing.State.Shift == 0 ? 0f : body.Get(playing.State.Shift);
        for (var i = 0; i < parts.Count; i++)
        {
            var (clip, share, ownPace) = parts[i];
            var phase = ownPace ? playing.Seconds / clip.Length : playing.Phase;
            phase = clip.Loop ? Maths.Repeat(phase + shift, 1f) : Math.Min(phase, 1f);
            clip.AddTo(mix, bones, phase * clip.Length, weight * share, mirrored, Layer.Adds);
        }
    }

    private void FollowPassages(Animator body, MotionParts parts)
    {
        ref readonly var top = ref _playing[_count - 1];
        foreach (var passage in top.State.Passages)
        {
            if (passage.When is null ? top.Phase < passage.After : !passage.When(body)) continue;
            if (Layer.Find(passage.Target) is { } next) FadeTo(next, passage.Fade, 0f, body, parts);
            return;
        }
    }

    private void DropCovered()
    {
        for (var i = _count - 1; i > 0; i--)
        {
            if (_playing[i].Cover < 1f) continue;
            Array.Copy(_playing, i, _playing, 0, _count - i);
            _count -= i;
            return;
        }
    }

    /// <summary>Finds the events of the clip that leads, between two moments of its state.</summary>
    private static void Hear(Clip? clip, float before, float now, List<string> happenings)
    {
        if (clip is null || clip.Events.Length == 0) return;
        foreach (var happening in clip.Events)
        {
            var at = happening.Time / clip.Length;
            var heard = clip.Loop
                ? MathF.Floor(now - at) > MathF.Floor(before - at) || (before == 0f && at == 0f)
                : (before < at || (before == 0f && at == 0f)) && now >= at;
            if (heard) happenings.Add(happening.Text);
        }
    }
}
