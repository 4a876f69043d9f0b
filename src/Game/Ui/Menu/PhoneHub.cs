/*
 * Shows the hub's entries as touch tiles and lays them out around the rank panel. OnCreated makes
 * one tile for each entry and fixes its kind; Refresh hides or updates them, and calls Arrange
 * only when the set of shown tiles or the room has changed. PhoneHubLayout works out the places,
 * and Arrange hands them out by kind.
 */
namespace Quellor;

/// <summary>The entries of the first page as tiles for fingers.</summary>
public sealed class PhoneHub : HubView
{
    private readonly List<PhoneTile> _tiles = [];
    private UiRect _place = null!;
    private UiRect _rank = null!;
    private (int Shown, Vector2 Room) _arrangedFor;

    public override UiSelectable First => _tiles[0].Button;

    /// <param name="place">All that a finger can reach.</param>
    /// <param name="rank">Says how far the player has come; it finds its place between the tiles.</param>
    public static PhoneHub Create(UiRect place, UiRect rank) => place.Object.Add<PhoneHub>(hub => (hub._place, hub._rank) = (place, rank));

    public override void Refresh()
    {
        var shown = 0;
        for (var i = 0; i < _tiles.Count; i++)
        {
            var there = _tiles[i].Entry.IsShown;
            _tiles[i].Object.SetActive(there);
            if (!there) continue;
            // One bit for each shown tile: tiles 0 and 2 alone give 5. An int has 32 bits, which
            // bounds how many tiles can be told apart.
            shown |= 1 << i;
            _tiles[i].Refresh();
        }

        if (_arrangedFor == (shown, _place.Size)) return;
        _arrangedFor = (shown, _place.Size);
        Arrange();
    }

    protected override void OnCreated()
    {
        var coop = 0;
        foreach (var entry in HubEntry.All)
        {
            // Small entries become tools before their group counts, so they use up no co-op place.
            // With MostCoop at 2, the third larger co-op entry becomes a tool.
            var kind = entry.IsSmall ? TileKind.Tool : entry.Group switch
            {
                HubGroup.Play => _tiles.Count == 0 ? TileKind.Play : TileKind.Card,
                HubGroup.Coop => ++coop <= PhoneHubLayout.MostCoop ? TileKind.Coop : TileKind.Tool,
                HubGroup.Program => TileKind.Tool,
                HubGroup.Rise => TileKind.Rise,
                _ => TileKind.Page,
            };
            _tiles.Add(PhoneTile.Create(_place, entry, kind));
        }
    }

    private void Arrange()
    {
        // Hidden tiles are left out, so Refresh must set what is active before this runs.
        var (cards, coop, pages, tools, rises) = (Of(TileKind.Card), Of(TileKind.Coop), Of(TileKind.Page), Of(TileKind.Tool), Of(TileKind.Rise));
        // The last tool is the one in the corner.
        tools.Reverse();
        var plan = PhoneHubLayout.Build(_place.Size, PhoneHubLayout.MinTarget(MenuKit.MmPerUnit), new(cards.Count, coop.Count, pages.Count, tools.Count, rises.Count));
        if (!plan.Fits) Log.Warn($"[PhoneHub] {_tiles.Count} tiles are too many for {_place.Size}.");
        _rank.Place(Vector2.Zero, Vector2.Zero, plan.Rank.Min, plan.Rank.Size);
        // PLAY's place goes to the first tile whatever its kind, so the first entry should be a
        // large one of the Play group.
        _tiles[0].Place(plan.Play);
        Put(cards, plan.Cards);
        Put(coop, plan.Coop);
        Put(pages, plan.Tiles);
        Put(tools, plan.Tools);
        Put(rises, plan.Rises);

        List<PhoneTile> Of(TileKind kind) => _tiles.FindAll(tile => tile.Kind == kind && tile.Object.ActiveSelf);

        static void Put(List<PhoneTile> tiles, Rect[] places)
        {
            // The plan was built from the counts of these same lists, so each place has its tile.
            for (var i = 0; i < places.Length; i++) tiles[i].Place(places[i]);
        }
    }
}
