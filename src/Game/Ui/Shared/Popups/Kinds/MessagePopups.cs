/*
 * Turns messages from the server, and a question about a bingo joker, into popups. A model wraps
 * the raw message, a factory pairs that model with the DynamicContentType whose element shows it,
 * and the manager's methods open the result. Given a null model, those methods log an error and
 * open nothing.
 */
using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Ui.Shared;

/// <summary>What the server has to say. Its texts are keys when they begin with "#".</summary>
public sealed class BackendPopupModel(BackendPopup message) : UpdatableModel
{
    /// <summary>
    /// Read from the message at each call, with null turned into "", so the factory and the element
    /// can use the texts unchecked.
    /// </summary>
    public string Id => message.id ?? "";
    public string Title => message.title ?? "";
    public string Description => message.description ?? "";
    public AssetBundleEntryModel? Icon { get; set; } = AssetBundleEntryModel.Create(message.icon);

    public void SetAssetBundleEntry(AssetBundleEntryModel entry) => Icon = entry;
}

/// <summary>How a season of duels has ended for the player.</summary>
public sealed class EndOfDuelSeasonModel(EndOfDuelSeasonMessage message) : IModel
{
    public int Place => message.place;
    public int BaseLegendaryTrophies => message.baseLegendaryTrophies;
    public int FinalLegendaryTrophies => message.finalLegendaryTrophies;
    public int BaseTrophies => message.baseTrophies;
    public int FinalTrophies => message.finalTrophies;
}

public partial class BasePopupModel
{
    public static BasePopupModel CreateInGameMessagePopupModel(BackendPopupModel inModel)
    {
        // The title key stays empty here and the title is set afterwards, because the server's
        // title may be plain text or a "#" key, which GetHashedPhrasel takes.
        var popup = With(DynamicContentType.InGameMessage, "", PopupType.Dialog, [MainOk("ok")], inModel);
        popup.Title = Phrasel.GetHashedPhrasel(inModel.Title);
        popup.CustomScale = new Vector3(1.3f, 1.3f, 1);
        return popup;
    }

    public static BasePopupModel CreateEndOfDuelSeasonPopupModel(EndOfDuelSeasonModel endOfDuelSeasonModel) =>
        With(
            DynamicContentType.EndOfDuelSeason,
            "leagueEndPopupTitle",
            PopupType.Info,
            null,
            endOfDuelSeasonModel,
            canClose: true
        );

    /// <summary>
    /// No model goes along: the element ignores it and saves the checkbox itself, apart from
    /// okAction.
    /// </summary>
    public static BasePopupModel CreateBingoJokerPopupModel(Action okAction) =>
        With(
            DynamicContentType.BingoJoker,
            "bingo_joker_popup_title",
            PopupType.Dialog,
            [Ok("bingo_joker_popup_confirm_button", okAction)],
            canClose: true
        );
}

public partial class PopupsManager
{
    public void OpenInGamePopup(BackendPopupModel? model)
    {
        if (model is null)
            Log.Error("BackendPopupModel is null.");
        else
            OpenPopup(BasePopupModel.CreateInGameMessagePopupModel(model));
    }

    public void OpenEndOfDuelSeasonPopup(EndOfDuelSeasonModel? model)
    {
        // Opens with Replace, whereas the in-game message above uses OpenPopup's default, Add.
        if (model is null)
            Log.Error("EndOfDuelSeasonModel is null.");
        else
            OpenPopup(BasePopupModel.CreateEndOfDuelSeasonPopupModel(model), ChangeStateFlag.Replace);
    }
}
