import Plus from 'lucide-react-native/icons/plus';
import { Text } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { RecommendFavCoins } from '../favourites/RecommendFavCoins';
import { useSymbolsFavored } from '../favourites/useSymbolsFavored';
import { DynamicTickerPageView, type TickerListProps } from '../list/DynamicTickerPageView';
import { FavMenu } from '../list/favMenu/FavMenu';
import { TickerSkeleton } from '../list/row/TickerSkeleton';
import { TickerPageName } from '../list/TickerPageName';
import { useFavouritePairs } from '../picker/list/favouritePairs';

const AddPair = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity
      onPress={() => navigate('HomeSearchPage', { from: 'market', hideKol: true })}
      style={style.add}
    >
      <Plus size={16} color={secondary} />
      <Text style={style.addText}>{st('market_fav_more')}</Text>
    </TouchableOpacity>
  );
};

/** The user's own pairs, or some to begin with. */
export const FavouritesTab = (list: TickerListProps) => {
  const isFavored = useSymbolsFavored();
  const favourites = useFavouritePairs();
  const { symbolMap } = useSymbolDataV2();
  // Only the servers keep an order.
  const menus = useIsLogin() ? Object.values(FavMenu) : [FavMenu.changeFav];
  if (isFavored === undefined) return <TickerSkeleton />;
  if (!isFavored) return <RecommendFavCoins focused={list.focused} />;
  return (
    <DynamicTickerPageView
      {...list}
      menuId={TickerPageName.PICKS}
      symbols={favourites.flatMap(({ base, quote }) => symbolMap.get(`${base}/${quote}`) ?? [])}
      favMenus={menus}
      below={<AddPair />}
    />
  );
};

const styles = createStyles((t) => ({
  add: { height: 50, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  addText: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
