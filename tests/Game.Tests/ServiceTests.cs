using System.Text.Json;
using Quellor.Contract;

namespace Quellor.Game.Tests;

public sealed class ServiceTests : GameTest
{
    [Fact]
    public void NoAnswerIsARefusalOfItsOwn()
    {
        Answer<Room> none = default;
        Assert.Equal((false, OnlineError.RequestTimedOut), (none.Ok, none.Error));
        Assert.Throws<InvalidOperationException>(() => none.Value);
        Assert.Equal("""{"error":"LobbyFull"}""", JsonSerializer.Serialize(new Refusal(OnlineError.LobbyFull), JsonSerializerOptions.Web));
    }

    [Theory]
    [InlineData(OnlineError.RequestTimedOut, JoinFail.Transient)]
    [InlineData(OnlineError.ServiceUnavailable, JoinFail.Transient)]
    [InlineData(OnlineError.NoService, JoinFail.Offline)]
    [InlineData(OnlineError.NetworkError, JoinFail.Offline)]
    [InlineData(OnlineError.LobbyNotFound, JoinFail.NotFound)]
    [InlineData(OnlineError.LobbyFull, JoinFail.Full)]
    [InlineData(OnlineError.LobbyLocked, JoinFail.Locked)]
    [InlineData(OnlineError.TooOld, JoinFail.Other)]
    public void AFailedJoinIsToldByItsCause(OnlineError error, JoinFail cause) => Assert.Equal(cause, JoinRecovery.Classify(error));
}
