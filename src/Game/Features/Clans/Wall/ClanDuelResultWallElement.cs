using Tarnhook.Features.Duels;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Somebody shows how his duel has ended.</summary>
public sealed class ClanDuelResultWallMessage(ClanDuelResult info, PlayerProfileModel author)
    : ClanWallMessage(info.orderNo, info.secondsSinceCreation, author)
{
    public DuelModel Duel { get; } = new(Game.Instance, info);
    public string Message { get; } = author.IsCurrentPlayer ? info.message ?? "" : ClanTexts.Read(info.message);
}

/// <inheritdoc cref="ClanDuelResultWallMessage"/>
public sealed class ClanDuelResultWallElement : ClanPostElement
{
    public required ClanChatMsgShareDuelResult duelResult;
    public required Label text;

    public static readonly Template<ClanDuelResultWallElement> Post = new(
        "clans/duel",
        ui =>
        {
            ui.Place(Centre(Width, 276));
            var (face, button) = Face(ui, false);
            return new()
            {
                avatar = face,
                avatarButton = button,
                time = null,
                name = ui.Text(Top(40).Inset(112, 0, 700, 0), Skin.Text.Label.ToLeft),
                text = ui.Text(Top(40).Inset(390, 0, 90, 0), Skin.Text.Value.Sized(28).ToLeft),
                duelResult = ClanChatMsgShareDuelResult.Build(ui, Bottom(226).Inset(104, 0, 90, 0).Up(4)),
            };
        }
    );

    protected override void OnModelChanged(ClanWallMessage? oldModel, ClanWallMessage newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel is not ClanDuelResultWallMessage told)
            return;
        duelResult.Setup(told.Duel);
        text.Text = Label.Escape(told.Message);
    }
}
