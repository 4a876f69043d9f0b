namespace Quellor;

// Straight to one of the pages from which matches begin, as if the player had chosen his way there.
public sealed partial class MainMenu
{
    public Page Shown =>
        Find<MapPage>().Exists() ? Page.Maps : Find<HostPage>().Exists() ? Page.Host : Find<JoinPage>().Exists() ? Page.Join : Find<ProfilePage>().Exists() ? Page.Profile : Page.Hub;

    public void ShowPage(Page page)
    {
        if (page == Page.Maps && Find<HostPage>() is { } lobby)
        {
            lobby.ChooseMap();
            return;
        }

        // Others may lead him on while he types, has a friend's menu open, is asked by somebody else or sees the credits. Below the next page, any of these would
        // lift it above the loading screen.
        Find<PadKeypad>()?.Close();
        Find<FriendMenuPopup>()?.Close();
        Find<JoinRequestPopup>()?.Close();
        Find<CreditsRoll>()?.Close();
        Find<MapPage>()?.Close();
        // Lobbies lead there, too, and what is still open below them can't be opened.
        Find<PrestigePage>()?.Close();
        Find<CompanionPicker>()?.Close();
        if (page == Shown) return;
        Find<MenuPage>()?.Close();
        if (page != Page.Hub) HubEntry.All.First(entry => entry.Name == (page != Page.Maps ? page.ToString() : PhoneHubOn ? "MapCard" : "Solo")).Choose();
    }
}
