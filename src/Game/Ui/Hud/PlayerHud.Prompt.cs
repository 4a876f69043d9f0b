/*
 * Works out each frame what the use button, or whatever the hands are busy with, would do, and
 * shows it as one centred row below the crosshair. BuildPrompt creates the graphics once; after
 * that TickPrompt asks a chain of small methods, each of which returns a Prompt or null to pass
 * the question on. The winner goes to SetPrompt, which writes texts and places only when the
 * content differs from the remembered _prompt, while colour and progress bar are set in every
 * frame. Methods that assemble strings keep the last result with the inputs it was made from.
 */
namespace Quellor;

// Below the crosshair: what the use button does right now, with its key.
public sealed partial class PlayerHud
{
    /// <summary>
    /// Negative is down from the screen's centre. PromptFoot gives 43 + 120 = 163, which is the
    /// lower edge of the bar: its top hangs at -158 and it is 5 tall.
    /// </summary>
    private const float PromptY = -120f, PromptHeight = 43f;
    private const float PromptBarLength = 180f;

    private static readonly Vector2 PictureSize = new(104f, 49f);

    /// <summary>Seconds before a grenade goes off in the hand.</summary>
    private const float FuseAlarm = 0.9f;

    /// <summary>By how many charges are out.</summary>
    private static readonly string[] Detonations = ["Detonate C4", "Detonate 2 C4", "Detonate 3 C4", "Detonate 4 C4", "Detonate 5 C4", "Detonate 6 C4"];

    /// <summary>
    /// Has to stay below Detonations: static initialisers run in the order of the text, so above it
    /// this would convert a null array.
    /// </summary>
    private static readonly string[] TapDetonations = Array.ConvertAll(Detonations, static line => "Tap DETONATE  -  " + line);

    private UiText _promptText = null!;
    private UiText _promptLead = null!;
    private HudKeyPlate _promptKey = null!;
    private UiImage _promptBack = null!;
    private UiImage _promptBar = null!;
    private UiImage _promptBarBack = null!;
    private UiRawImage _promptPicture = null!;

    /// <summary>Guns are as dark as the row.</summary>
    private UiImage _promptPictureBack = null!;
    private PlayerEquipment? _equipment;
    /// <summary>
    /// What the row was last laid out for. Ink and bar are left out on purpose, since they may
    /// change without moving anything.
    /// </summary>
    private (string line, string? key, string lead, Texture? picture, string language) _prompt = ("", null, "", null, "");
    private (string Said, string Upper) _closed = ("", "");
    private (string? Key, string Line) _freeYourself = ("", "");
    /// <summary>
    /// The line made by SentryCarryRules.Prompt together with the five answers it was made from;
    /// Carrying makes a new one only when one of them differs.
    /// </summary>
    private (bool Touch, bool Valid, bool Replaces, bool Moved, string? Cancel, string Line) _sentryLine = (false, false, false, false, "", "");

    /// <summary>How far below the crosshair it reaches with its bar; 0 while there is nothing to say.</summary>
    public float PromptFoot => _prompt.line.Length > 0 ? PromptHeight - PromptY : 0f;

    /// <param name="Line">What happens.</param>
    /// <param name="Key">The text of the key that does it, if it should be shown.</param>
    /// <param name="Lead">Before the key: hold or press.</param>
    /// <param name="Ink">Its colour.</param>
    /// <param name="Bar">Progress below, 0 to 1.</param>
    /// <param name="Picture">At the beginning of the row.</param>
    private readonly record struct Prompt(string Line, string? Key, string Lead, Color Ink, float Bar, Texture? Picture = null);

    private void BuildPrompt()
    {
        // Hangs by its top edge, so the 46 of a plain line reaches from -113 to -159, and the 50
        // that SetPrompt gives a row with key or picture reaches -163.
        _promptBack = UiKit.Image("PromptBack", Root, Middle, new(0.5f, 1f), new(0f, -113f), new(400f, 46f), Color.Black.WithAlpha(0.75f), HudArt.CentreBand);
        _promptText = UiKit.Text("Prompt", Root, Middle, new(0.5f, 1f), new(0f, PromptY), new(800f, 34f), 26, TextAlign.Top, UiKit.Ink);
        _promptLead = UiKit.Text("PromptLead", Root, Middle, new(0f, 1f), new(0f, PromptY), new(200f, 34f), 26, TextAlign.TopLeft, UiKit.Ink);
        _promptKey = new HudKeyPlate(Root, "PromptKey", Middle, new(0f, 0.5f), 36f, 22);
        _promptBarBack = UiKit.Image("PromptBg", Root, Middle, new(0.5f, 1f), new(0f, -158f), new(PromptBarLength, 5f), Color.Black.WithAlpha(0.5f), UiKit.White);
        // A child of its background, so hiding that hides both. Anchor and pivot are at the left
        // end, which makes it grow to the right from width 0.
        _promptBar = UiKit.Image("PromptBar", _promptBarBack.Rect, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(0f, 5f), UiKit.Accent, UiKit.White);
        _promptPictureBack = UiKit.Image("GunPickupLight", Root, Middle, new(0f, 0.5f), Vector2.Zero, PictureSize, UiKit.Ink.WithAlpha(0.42f), HudArt.CentreBand);
        _promptPicture = UiKit.Rect("GunPickupIcon", Root, Middle, new(0f, 0.5f), Vector2.Zero, PictureSize).Object.Add<UiRawImage>();
        (_promptPicture.Color, _promptPicture.IsTarget) = (Color.White.WithAlpha(0.9f), false);
        MarkRoom.KeepOff(_promptText.Rect);
        MarkRoom.KeepOff(_promptLead.Rect);
        Show(_promptPicture, false);
        Show(_promptPictureBack, false);
        Show(_promptBack, false);
        Show(_promptLead, false);
        Show(_promptBarBack, false);
    }

    /// <summary>What the hands are doing comes before what they could do.</summary>
    private void TickPrompt()
    {
        if (!_equipment.Exists()) _equipment = Object.Get<PlayerEquipment>();
        // The order is the priority: each method is asked only if those before it returned null.
        // The final default has a null Line and a Bar of 0, which becomes an empty text and a
        // hidden bar.
        var now = health!.IsDead ? default : Pinned() ?? Throwing() ?? Planting() ?? Detonating() ?? Carrying() ?? Offered() ?? default;
        SetPrompt(now.Line ?? "", now.Key, now.Lead ?? "", now.Picture);
        // Outside SetPrompt, because progress moves while the line stays the same and would
        // otherwise never reach the screen. A Bar of 0.25 is 45 units wide.
        _promptText.Color = now.Ink;
        Show(_promptBarBack, now.Bar > 0f);
        _promptBar.Rect.SizeDelta = new Vector2(PromptBarLength * now.Bar, 5f);
    }

    private Prompt? Pinned()
    {
        if (!combat!.DogPinned) return null;
        var key = GameSettings.KeyText("Melee", "key/v");
        // Builds the text only when the key's name differs from the remembered one, not in every
        // frame of the struggle.
        if (_freeYourself.Key != key) _freeYourself = (key, GameSettings.Prompts == GameSettings.PromptScheme.Touch ? "TAP KILL!" : $"PRESS {key}  -  KILL THE DOG!");
        return new Prompt(_freeYourself.Line, null, "", WarnInk, combat.DogPinLeft01);
    }

    private Prompt? Throwing()
    {
        if (_equipment.Live() is not { ThrowPreviewActive: true } gear) return null;
        // The -1 stands for a grenade that isn't cooking: it fails the test for the alarm colour
        // and is clamped to an empty, hidden bar. While cooking, 0.5 seconds left gives the
        // warning colour, and exactly 0.9 doesn't yet.
        var fuse = gear.Cooking ? gear.FragFuseLeft : -1f;
        return new Prompt(gear.ThrowHoldPrompt, null, "", fuse is >= 0f and < FuseAlarm ? WarnInk : UiKit.Ink, Maths.Clamp01(fuse / ThrownGrenade.Fuse));
    }

    private Prompt? Planting()
    {
        // A bad spot is answered first and without a key, so the row never offers a press that it
        // says can't work.
        if (_equipment.Live() is not { IsHoldingClaymore: true } gear) return null;
        if (!gear.ClaymoreSpotValid) return new Prompt("Can't place a claymore here", null, "", WarnInk, 0f);
        return GameSettings.Prompts == GameSettings.PromptScheme.Touch
            ? new Prompt("Tap PLACE to plant the claymore", null, "", UiKit.Ink, 0f)
            : new Prompt("Plant claymore", GameSettings.KeyText("Fire", "mouse/leftButton"), "Press", UiKit.Ink, 0f);
    }

    private Prompt? Detonating()
    {
        if (_equipment.Live() is not { IsHoldingDetonator: true } gear) return null;
        var charges = gear.C4OutCount;
        if (charges == 0) return new Prompt("No C4 out", null, "", UiKit.Ink, 0f);
        var touch = GameSettings.Prompts == GameSettings.PromptScheme.Touch;
        // One charge takes entry 0 and six take entry 5; more than six still read as 6. Zero has
        // returned above, or the index would be -1.
        var line = (touch ? TapDetonations : Detonations)[Math.Min(charges, Detonations.Length) - 1];
        return new Prompt(line, touch ? null : GameSettings.KeyText("Fire", "mouse/leftButton"), "Press", UiKit.Ink, 0f);
    }

    /// <summary>A sentry in the hands.</summary>
    private Prompt? Carrying()
    {
        if (_equipment.Live() is not { IsCarryingSentry: true } gear) return null;
        var scheme = GameSettings.Prompts;
        var (touch, valid, replaces, moved) = (scheme == GameSettings.PromptScheme.Touch, gear.CarrySpotValid, gear.CarryReplaces, gear.CarriesMovedSentry);
        var cancel = touch ? null : scheme == GameSettings.PromptScheme.Gamepad ? GameSettings.KeyText("Crouch", "pad/east") : GameSettings.KeyText("Aim", "mouse/rightButton");
        // The text of the cancel key is compared too, so a new binding or another device changes
        // the line even if the spot doesn't.
        if (_sentryLine is var said && (said.Touch, said.Valid, said.Replaces, said.Moved, said.Cancel) != (touch, valid, replaces, moved, cancel))
            _sentryLine = (touch, valid, replaces, moved, cancel, SentryCarryRules.Prompt(touch, valid, replaces, moved, cancel));
        // Without a key SetPrompt hides the lead as well, so "Press" is seen only on a valid spot
        // and not with touch.
        return new Prompt(_sentryLine.Line, valid && !touch ? GameSettings.KeyText("Fire", "mouse/leftButton") : null, "Press", valid ? UiKit.Ink : WarnInk, 0f);
    }

    /// <summary>The key throws a grenade back first, and says so above.</summary>
    private Prompt? Offered() => GrenadeIndicator.OffersThrowBack && combat!.InteractProgress <= 0f ? null : Moving() ?? Using() ?? PickingUp();

    /// <summary>
    /// Gives way to a focused interactable, which Using then describes, and to aiming once the
    /// sights are halfway up.
    /// </summary>
    private Prompt? Moving() => _equipment.Live() is { SentryPickupFocused: true } gear && !combat!.FocusedInteractable.Exists() && combat.AdsBlend < 0.5f
        ? new Prompt(GameSettings.Prompts == GameSettings.PromptScheme.Touch ? "Move sentry  (hold MOVE)" : "Move sentry", GameSettings.KeyText("Interact", "key/e"), "Hold", UiKit.Ink, gear.SentryPickupProgress) : null;

    private Prompt? Using()
    {
        if (combat!.FocusedInteractable.Live() is not { } station) return null;
        // A closed station ends the search here, so a weapon lying beside it isn't offered
        // meanwhile.
        if (!station.IsOpen) return new Prompt(ClosedUpper(station.ClosedPrompt), null, "", UiKit.Dim, 0f);
        // The key depends on there being an offer, the colour on the money: what is too expensive
        // stays readable with its key, only dimmed.
        return new Prompt(station.Prompt(combat), station.HasOffer(combat) ? GameSettings.KeyText("Interact", "key/e") : null, "Hold",
            wallet!.CanAfford(station.Cost(combat)) ? UiKit.Ink : UiKit.Dim, combat.InteractProgress);
    }

    private static Prompt? PickingUp()
    {
        if (WeaponDropVisuals.Local?.Offered is not { } offer) return null;
        var scheme = GameSettings.Prompts;
        // An offer without a verb is shown with its picture but no key.
        var key = offer.Verb is null || scheme == GameSettings.PromptScheme.Touch ? null : GameSettings.KeyText("Interact", "key/f");
        return new Prompt(offer.Line, key, scheme == GameSettings.PromptScheme.Gamepad ? "Hold" : "Press", UiKit.Ink, 0f, WeaponThumbs.Get(offer.Gun));
    }

    /// <summary>Asked for in every frame, and nearly always the same.</summary>
    private string ClosedUpper(string closed)
    {
        if (closed != _closed.Said) _closed = (closed, closed.ToUpperInvariant());
        return _closed.Upper;
    }

    /// <summary>One centred row: picture, lead, key, line.</summary>
    private void SetPrompt(string line, string? keyText, string lead, Texture? picture)
    {
        // The language is part of the comparison, so switching it measures and places the row
        // again though line and key are the same.
        var now = (line, keyText, lead, picture, Loc.Lang);
        if (_prompt == now) return;
        _prompt = now;
        _promptText.Text = line;
        var withKey = line.Length > 0 && HudKeyPlate.Strip(keyText) is not null;
        // Returns the width of the plate, needed below to place the line after it; null as the
        // text leaves it without a key.
        var plate = _promptKey.Set(withKey ? keyText : null, GameSettings.Prompts == GameSettings.PromptScheme.Gamepad);
        Show(_promptLead, withKey);
        Show(_promptBack, line.Length > 0);
        Show(_promptPicture, picture is not null);
        Show(_promptPictureBack, picture is not null);
        _promptPicture.Texture = picture;
        if (!withKey && picture is null)
        {
            // Alignment and pivot must be put back to the centre, since a row with key or picture
            // leaves the text hanging from its left end.
            _promptText.Align = TextAlign.Top;
            _promptText.Rect.Place(Middle, new(0.5f, 1f), new(0f, PromptY), new(800f, 34f));
            _promptBack.Rect.SizeDelta = new Vector2(_promptText.PreferredWidth + 180f, 46f);
            return;
        }

        const float gap = 12f;
        _promptLead.Text = lead;
        // Offsets from the row's left end. With a picture, a lead 60 wide, a plate of 36 and a
        // line of 200 they are 116, 188 and 236, the total is 436, and the line runs from 18 to
        // 218. Lead and line get their texts before this because their widths are measured here.
        var first = picture is null ? 0f : PictureSize.X + gap;
        var second = withKey ? first + _promptLead.PreferredWidth + gap : first;
        var third = withKey ? second + plate + gap : second;
        var total = third + _promptText.PreferredWidth;
        _promptPictureBack.Rect.Position = _promptPicture.Rect.Position = new Vector2(-total * 0.5f, PromptY - 16f);
        _promptLead.Rect.Position = new Vector2(-total * 0.5f + first, PromptY);
        _promptKey.Position = new Vector2(-total * 0.5f + second, PromptY - 15f);
        _promptText.Align = TextAlign.TopLeft;
        _promptText.Rect.Place(Middle, new(0f, 1f), new(-total * 0.5f + third, PromptY), new(800f, 34f));
        _promptBack.Rect.SizeDelta = new Vector2(total + 180f, 50f);
    }
}
