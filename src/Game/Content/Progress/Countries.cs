using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>A country that a player can say to come from.</summary>
public sealed class CountryContentModel(CountryProto proto)
{
    const string AnyCountry = "--";

    public int Id => proto.id;
    public string TranslationId => proto.translationId;
    public string CountryCode => proto.countryCode;
    public AssetBundleEntryModel? FlagBundle { get; } =
        proto.flagBundle is { } flag
            ? AssetBundleEntryModel.Create(flag)
            : AssetBundleEntryModel.GetFlagAssetBundleEntry(proto.countryCode);

    /// <summary>Stands for no particular country.</summary>
    public bool IsAnyCountry => CountryCode == AnyCountry;

    /// <summary>The one that the player has named, or the one that stands for any.</summary>
    public static CountryContentModel? PlayerCountry =>
        LiveContent.AllCountries.FirstOrDefault(c =>
            c.CountryCode.Equals(Game.Instance.PlayerManager.Player.Profile.Country, StringComparison.OrdinalIgnoreCase)
        ) ?? LiveContent.AllCountries.FirstOrDefault(c => c.IsAnyCountry);
}

/// <summary>A picture that a clan can take as its sign.</summary>
public sealed class ClanAvatarContentModel(ClanAvatarProto proto)
{
    public int Id => proto.id;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
}
