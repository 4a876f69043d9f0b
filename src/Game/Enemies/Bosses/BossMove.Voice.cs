namespace Quellor;

// Each boss has a voice of his own.
public abstract partial class BossMove
{
    /// <summary>Metres at which his cries are still heard.</summary>
    private const float Heard = 80f;

    /// <summary>What he cries: when he comes, before an attack, and last of all.</summary>
    protected enum Cry : byte { Call, Attack, Death }

    /// <summary>So that two of a kind can be told apart.</summary>
    protected virtual float VoicePitch => 1f;

    /// <summary>On this peer. Who has no recordings of his own shouts like any soldier, only deeper.</summary>
    protected void Shout(Cry cry)
    {
        var key = $"Boss/{GetType().Name}__{cry switch { Cry.Call => "call", Cry.Attack => "attack", _ => "death" }}";
        if (SoundBank.Named(key) is { } own) AudioPlayer.Play3D(own, Enemy.EyePoint, SoundBank.Trim(key), VoicePitch * Dice.Effects.Range(0.97f, 1.04f), Heard, Transform);
        else AudioPlayer.Cue3D("Voice/effort__shout", Sfx.Downed, Enemy.EyePoint, 1f, 0.75f, Heard, 0.75f, Transform);
    }
}
