namespace Quellor;

// What is heard of a body that is hit and falls. The pauses are common to all, so that a grenade among many doesn't pile up cries.
public sealed partial class SoldierBody
{
    private const float PainChance = 0.35f, PainGapMin = 4f, PainGapMax = 6f, PainGapAny = 0.8f;
    private const float GroanChance = 0.5f, GroanGap = 0.6f;
    private const float ThudGap = 0.06f;

    private static float _nextPainVoiceAny;
    private static float _nextDeathGroan;
    private static float _lastBodyFall;

    private float _nextPainVoice;
    private bool _bodyFallDone;

    /// <summary>He cries in the voice in which he shouts.</summary>
    private float Pitch => Mind.Live() is { } man ? EnemyVoice.PitchOf(man) : 1f;

    private void PainVoice()
    {
        if (Clock.Time < Math.Max(_nextPainVoice, _nextPainVoiceAny) || Health is not { Current: > 0f } || !Dice.Effects.Chance(PainChance)) return;
        if (SoundBank.Named("Voice/pain__hit") is not { } cry) return;
        _nextPainVoice = Clock.Time + Dice.Effects.Range(PainGapMin, PainGapMax);
        _nextPainVoiceAny = Clock.Time + PainGapAny;
        AudioPlayer.Play3D(cry, Transform.Position + Vector3.UnitY * 1.6f, 0.8f, Pitch * Dice.Effects.Range(0.98f, 1.02f), 40f);
    }

    private void DeathVoice()
    {
        var mouth = Transform.Position + Vector3.UnitY;
        if (!_death.IsHeadshot && Clock.Time >= _nextDeathGroan && Dice.Effects.Chance(GroanChance) && SoundBank.Named("Voice/death__enemy") is { } groan)
        {
            AudioPlayer.Play3D(groan, mouth, 0.7f, Pitch, 40f);
            _nextDeathGroan = Clock.Time + GroanGap;
        }
        else AudioPlayer.Cue3D("Body/death__enemy", Sfx.Downed, mouth, 0.35f, 1.4f);
    }

    /// <summary>Once a body; of several at the same moment one is heard.</summary>
    private void PlayBodyFall(Vector3 at)
    {
        if (_bodyFallDone) return;
        _bodyFallDone = true;
        if (Clock.Time - _lastBodyFall < ThudGap) return;
        _lastBodyFall = Clock.Time;
        AudioPlayer.Play3D(Sfx.BodyFall, at, 0.6f, Dice.Effects.Range(0.9f, 1.1f), 40f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetVoices()
    {
        _nextPainVoiceAny = _nextDeathGroan = 0f;
        _lastBodyFall = -1f;
    }
}
