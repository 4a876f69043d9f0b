/*
 * Follows a host and a guest through one match and hands back a name for each state that the
 * display has to show. The two swap parts halfway: the guest goes down first, and is then raised
 * to help the host. Each state builds on the one before, so pauses, menus and the mode are undone
 * before the next one starts.
 */
namespace Quellor.Content;

/// <summary>Two players on the first map: one pauses while the match goes on, one is down, and the other is shown the way to him.</summary>
public sealed class HudTeam : Shot
{
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    public override string Name => "hud-team";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        using var partner = TwoPlayers.Begin("Zirodidez");
        var (host, guest) = (PlayerCombat.Local!, GameSession.I!.players.First(player => player != PlayerCombat.Local));
        host.motor!.Teleport(Yard, 90f);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Yard + new Vector3(14f, 0f, 3f), 270f);
        host.health!.ApplyDamage(new DamageInfo { amount = 45f, kind = DamageKind.Fall });
        Partner.Play(1f);
        yield return "mate";
        // Kept so that the full mode can be switched on for a single card and taken back, here and
        // once more below.
        var mode = HudPrefs.Mode;
        HudPrefs.SetMode(HudMode.Full);
        Partner.Play(0.6f);
        yield return "card";
        HudPrefs.SetMode(mode);
        GameSession.I.SetPaused(true);
        Partner.Play(0.5f);
        yield return "paused";
        var note = SilenceNote.Create(new SceneObject("Silence").Transform);
        note.Show(12, 60);
        Partner.Play(0.1f);
        yield return "silent-host";
        // Taken away before the settings open, so that the two don't cover each other.
        note.Hide();
        SettingsMenu.Open();
        Partner.Play(0.5f);
        yield return "settings";
        SettingsMenu.CloseIfOpen();
        GameSession.I.SetPaused(false);
        foreach (var amount in (float[])[70f, 200f]) guest.health!.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Team.Enemies });
        Partner.Play(1f);
        yield return "mate-down";
        HudPrefs.SetMode(HudMode.Full);
        Partner.Play(0.7f);
        yield return "card-down";
        HudPrefs.SetMode(mode);
        // The guest lies about where the host looked at yaw 90, so a yaw of -60 turns him well
        // over 130 degrees away.
        host.motor.SetLook(-60f, 0f);
        Partner.Play(0.3f);
        yield return "mate-behind";
        // The guest has to be up before the host falls, because he is the one who lifts him at the
        // end.
        guest.health!.Revive(0.4f);
        foreach (var amount in (float[])[40f, 200f]) host.health.ApplyDamage(new DamageInfo { amount = amount, attackerTeam = Team.Enemies });
        Partner.Play(2f);
        yield return "down";
        GameSession.I.SetPaused(true);
        Partner.Play(0.5f);
        yield return "down-paused";
        // Both answers have no action, so the question is there just to be seen.
        ConfirmDialog.Ask("END THE MATCH FOR BOTH?", "XP IS KEPT", "END MATCH", "CANCEL", null, null, danger: true);
        Partner.Play(0.5f);
        yield return "down-question";
        GameSession.I.SetPaused(false);
        Partner.Play(0.3f);
        // Help is a hold that takes time: the guest is set down one metre from the host, begins it
        // with a single call, and 1.8 s of play carry it to the picture.
        guest.Object.Get<PlayerNet>()!.ServerTeleport(host.Transform.Position + Vector3.UnitX, 270f);
        Partner.Play(0.3f);
        host.Object.Get<Downable>()!.ServerHumanHold(guest, true);
        Partner.Play(1.8f);
        yield return "revived";
    }
}
