namespace Quellor;

// Binoculars, a handset, an outstretched arm; and far away, two men who let rounds fall into a tube.
public sealed partial class MortarCommander
{
    /// <summary>Seconds between two rounds of his crew, and until each leaves the tube.</summary>
    private const float LoadsEvery = 1.6f, Thumps = 0.9f;

    private const int Shells = 3;
    private const float ManWithin = 6f;

    private static readonly Color Smoke = new(1f, 0.16f, 0.06f);

    private static readonly Posture Looks = new() { Binoculars = true, GunAway = true };
    private static readonly Posture Calls = new() { Bend = 4f, GunAway = true, LeftHand = new Vector3(-0.235f, 0.65f, 0.27f), InLeftHand = "BossHandset" };

    /// <summary>One follows his arm, and knows whom he means.</summary>
    private static readonly Posture Shows = new() { Bend = 4f, Turn = 16f, GunAway = true, LeftHand = new Vector3(-0.20f, 0.56f, 0.74f) };

    private float _loadsFrom = -99f;
    private int _fired = Shells;
    private BossSign? _sign;

    /// <summary>His call as it is heard on the air, wherever he is.</summary>
    private SoundSource? _call;

    public override Posture Posture => Phase switch
    {
        Spots => Looks,
        Radios => Calls,
        Points => Shows,
        Draws => new Posture { GunUp = 20f },
        _ when IsArriving => ArrivedFor < 2f ? Looks : Shows,
        _ => new Posture { GunAway = !_armed.Value },
    };

    public override (int State, float Seconds) Ending => (BodyStates.BossSalute, 2.4f);

    protected override void ShowPhase(byte before, byte now)
    {
        if (now == Spots) (_loadsFrom, _fired) = (-99f, Shells);
        if (now == Draws) AudioPlayer.Cue3D("Weapons/heavygun__ready", Sfx.WeaponSwap, GunPoint, 0.6f, 1.5f, 30f, 1.4f);
        if (before == Radios && now != Points) FallSilent();
        if (now != Radios) return;
        (_loadsFrom, _fired) = (Clock.Time, 0);
        Shout(Cry.Attack);
        AudioPlayer.Cue3D("Boss/mortarcommander__radio", Sfx.Beep, Enemy.EyePoint, 1f, 0.8f, 60f, by: Transform);
        if (!_call.Exists()) _call = Object.Add<SoundSource>(static air => air.Clip = SoundBank.Named("Boss/mortarcommander__radio"));
        _call.Volume = 0.35f * GameSettings.EffectsVolume;
        _call.Play();
        RadioVoice.Say(RadioLine.ArtilleryStrikeInbound);
    }

    protected override void ShowDeath()
    {
        base.ShowDeath();
        FallSilent();
    }

    protected override void ShowFrame(float delta)
    {
        var calls = !Enemy.IsDead && Phase is Spots or Radios or Points;
        // Over his head it hides neither face nor hands.
        (_sign ??= new BossSign(Transform, Smoke)).Show(Phase == Points ? FistPoint : Enemy.EyePoint + Vector3.UnitY * 0.8f, calls ? 0.6f : 0f);
        if (_fired < Shells && !Enemy.IsDead) WorkMortar();
    }

    /// <summary>Each round is seen and heard where the mortar stands, as long as somebody is left there.</summary>
    private void WorkMortar()
    {
        var leaves = _loadsFrom + _fired * LoadsEvery + Thumps - Clock.Time;
        if (MortarPit.Near(_pit.Value) is not { } pit || !IsManned())
        {
            _fired = Shells;
            return;
        }

        pit.Load(leaves);
        if (leaves > 0f) return;
        pit.Fire();
        _fired++;
    }

    private void FallSilent()
    {
        if (_call.Exists()) _call.Stop();
    }

    private bool IsManned()
    {
        foreach (var man in EnemyAI.Alive)
            if (man.Archetype is { role: EnemyRole.MortarCrew } && Vector3.Distance(man.Transform.Position, _pit.Value) < ManWithin) return true;
        return false;
    }
}
