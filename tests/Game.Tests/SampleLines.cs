/*
 * Puts short engine calls into two components: one sets holds on health and player, waits for a
 * room and builds a small canvas, the other sends a remote call. On the crate, IgniteRpc goes
 * through Ignite to Burn, which lowers the replicated health.
 */
using Quellor.Contract;
using Seconds = Quellor.Told<float, Quellor.Quantities.InSeconds>;

namespace Quellor.Game.Tests;

/// <summary>Around the short samples of docs/, so that the compiler reads them, too.</summary>
internal sealed class SampleLines(Health health, PlayerCombat player, SampleLines.IMenu menu) : Component
{
    internal interface IMenu
    {
        bool IsOpen { get; }
    }

    public void Wish()
    {
        health.Invulnerable.Hold(this);
        health.IncomingScale.Hold(this, 0.5f);
        health.HitScale.Hold(this, hit => hit.headshot ? 2f : 1f);
        player.Disabled.HoldWhile(this, menu.IsOpen);
        SoundListener.Duck.Release(this);
        if (health.Invulnerable) return;
        Log.Info("Mortal.");
    }

    public async void Ask(string code)
    {
        var room = await Wait.For(this, Online.Rooms.Join(code), seconds: 15);
        // Value is read only when Ok is true and Error only when it is not, so both outcomes end
        // in one status line.
        SetStatus(room.Ok ? room.Value.Host : JoinRecovery.FailLine(room.Error, rejoin: false));
    }

    public void Draw()
    {
        var canvas = Canvas.Create("Pause", order: 100);
        var plate = canvas.Rect.AddChild<UiImage>("Plate");
        plate.Rect.Place(anchor: new Vector2(0.5f), pivot: new Vector2(0.5f), position: Vector2.Zero, size: new Vector2(600f, 400f));
        var title = plate.Rect.AddChild<UiText>("Title");
        title.Rect.Stretch(left: 24f, right: 24f);
        (title.Text, title.FontSize, title.Align) = ("PAUSED", 48f, TextAlign.Center);
        plate.Object.Add<UiButton>().Clicked += Resume;
    }

    private static void Resume() => Log.Info("On.");

    private static void SetStatus(string text) => Log.Info(text);
}

public sealed class Crate : NetworkComponent
{
    private static readonly RemoteCall<Crate, (Seconds fuse, Vector3 from)> Ignite = new(SendTo.Everyone, (crate, said) => crate.Burn(said.fuse, said.from));

    private readonly Replicated<int> _health = new(100);

    public void IgniteRpc(float fuse, Vector3 from) => Ignite.Send(this, (fuse, from));

    /// <summary>
    /// The cast drops the fraction of the sum: a fuse of 1.5 and a from of (3, 4, 0), which is 5
    /// long, make 6.5, so 100 becomes 94.
    /// </summary>
    private void Burn(float fuse, Vector3 from) => _health.Value -= (int)(fuse + from.Length());
}
