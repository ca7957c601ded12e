using Tarnhook.Features.Clans;
using Tarnhook.Features.PowerScore;

namespace Tarnhook.Ui.Shared;

/// <summary>A clan itself, where clans stand beside each other.</summary>
public sealed class SimpleCustomClanController : SimpleClanBaseController<ClanModel>
{
    readonly PowerScoreController powerScoreController = new();
    readonly SimpleClanModel simpleClanModel = new();

    protected override SimpleClanModel ClanModel
    {
        get
        {
            simpleClanModel.Update(Model.Id, Model.Name, Model.Avatar, Model.Frame);
            return simpleClanModel;
        }
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (View.powerScoreView.Live is { } powerScore)
            SetupChild(powerScoreController, powerScore, new PowerScorePointsModel(Model.PowerScore));
    }
}
