using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

/// <summary>Something that is pinned to the board of a clan.</summary>
public sealed record ClanBoardMessageModel(int Id, PlayerProfileModel Author, TimeModel MessageTime, string Message)
    : IModel
{
    /// <summary>Its author is one of the best of the week.</summary>
    public bool IsChampion { get; init; }
}

/// <summary>What those who lead the clan want everybody to know, the oldest first.</summary>
public sealed class ClanBoardModel : UpdatableModel
{
    public IReadOnlyList<ClanBoardMessageModel> Messages { get; private set; } = [];

    /// <summary>What the player is writing, and has not pinned yet.</summary>
    public string Draft { get; set; } = "";
    public static int MessageLimit => LiveContent.ClanSettings.BoardMessageLimit;
    public bool HasRoom => Messages.Count < MessageLimit;

    public void Update(ClanBoardReply reply)
    {
        Messages =
        [
            .. reply
                .messages.GroupBy(each => each.id, (_, same) => same.Last())
                .Select(each => (each.id, Author: new PlayerProfileModel(each.author!), Record: each))
                .Select(each => new ClanBoardMessageModel(
                    each.id,
                    each.Author,
                    TimeModel.FromSecondsFromNowPast(each.Record.secondsSinceCreation),
                    each.Author.IsCurrentPlayer ? each.Record.message ?? "" : ClanTexts.Read(each.Record.message)
                )
                {
                    IsChampion = each.Record.isChampion,
                })
                .OrderBy(each => each.Id),
        ];
        NotifyChanged();
    }
}
