/*
 * Aims two guns in a running level and watches the overlay's Eyepiece: zero before aiming, the
 * full size after 0.8 seconds with the right button held, and zero again one step after a film
 * holds the HUD's opacity at zero. Both guns go through the same sequence, so a pass has to
 * release the button and destroy the film before the next begins.
 */
namespace Quellor.Game.Tests;

/// <summary>What one looks through while aiming.</summary>
public sealed class ScopeTests : GameTest
{
    /// <summary>Begins as films do, when the hands have had their turn.</summary>
    [Order(update: 1_040)]
    private sealed class Film : Component
    {
        protected override void OnUpdate() => PlayerHud.Opacity.Hold(this, 0f);
    }

    /// <summary>
    /// A missing overlay counts as not shown, so this can be asked before one exists.
    /// </summary>
    private static bool Shown => Scenes.FindFirst<ScopeOverlay>() is { } overlay && overlay.Eyepiece > 0f;

    [Fact]
    public void The_black_around_a_scope_comes_with_the_eye_and_goes_at_once()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Object.DestroyNow();
        var player = PlayerCombat.Local!;
        foreach (var (gun, optic, size) in ((string, Attachment, float)[])[("Farwatch", Attachment.None, 1080f), ("Goshawk", Attachment.Scope, 940f)])
        {
            player.AddWeapon(EnemyLoadout.W(gun), equip: true);
            if (optic != Attachment.None) player.MountAttachment(player.Current!, optic, 0);
            Loop.StepFor(1.5f, 1f / 60f);
            Assert.False(Shown);
            InputDevices.Feed("mouse/rightButton", 1f);
            Loop.StepFor(0.8f, 1f / 60f);
            Assert.Equal(size, Scenes.FindFirst<ScopeOverlay>()!.Eyepiece);
            var film = new SceneObject("Film").Add<Film>();
            // The button is still held and only one step passes, so a black that faded out over
            // several frames would fail here.
            Loop.Step(1f / 60f);
            Assert.False(Shown);
            film.Object.DestroyNow();
            InputDevices.ReleaseAll();
            Loop.StepFor(0.1f, 1f / 60f);
            Assert.False(Shown);
        }

        Assert.Empty(Errors);
    }
}
