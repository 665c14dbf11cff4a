/*
 * Chooses between three views: a skeleton while it is unknown whether there are favourites,
 * suggestions if there are none, and otherwise the list of favourite pairs. The list gets its
 * sorting and focus from the page, and resolves each favourite to a full pair through the symbol
 * map. Below the pairs are links for adding favourites and, for logged-in users, for arranging
 * them.
 */
import ListOrdered from 'lucide-react-native/icons/list-ordered';
import Plus from 'lucide-react-native/icons/plus';
import { Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { FavMenu } from '@/market/screens/favourites/FavMenuPopover';
import { useFavouritePairs, useSymbolsFavored } from '@/market/screens/favourites/favouritePairs';
import { RecommendFavCoins } from '@/market/screens/favourites/RecommendFavCoins';
import {
  DynamicTickerPageView as PairList,
  type TickerListProps,
} from '@/market/screens/list/DynamicTickerPageView';
import { TickerSkeleton } from '@/market/screens/list/row/TickerSkeleton';
import { TickerPageName } from '@/market/screens/list/TickerPageName';

interface LinkProps {
  icon: typeof Plus;
  title: string;
  onPress: () => void;
}

/**
 * The icon is renamed to `Icon` because JSX treats a lower-case tag as a built-in element and not
 * as a component.
 */
const Link = ({ icon: Icon, title, onPress }: LinkProps) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.link}>
      <Icon size={16} color={secondary} />
      <Text style={style.linkText}>{title}</Text>
    </TouchableOpacity>
  );
};

/** Tab with the user's favourites, or suggestions if there are none. */
export const FavouritesTab = (list: TickerListProps) => {
  // Only needed for the link to the ranking page, which opens with the sorting in use here.
  const { key, method } = list.sorting;
  /** Whether there are favourites. Undefined while loading. */
  const isFavored = useSymbolsFavored();
  // Only base and quote are used, so each favourite is looked up as `base/quote`. One that the map
  // lacks becomes an empty array, which `flatMap` drops: three favourites with one unknown pair
  // give two rows.
  const favourites = useFavouritePairs();
  const { symbolMap } = useSymbolDataV2();
  // The order is stored on the server only, so guests can't change it.
  const canReorder = useIsLogin();
  const st = useStr();
  const style = useStyle(styles);
  // Undefined must be tested first, because the next check would also accept it and show
  // suggestions during loading. Both returns stay below the hooks, which have to run in the same
  // order on each render.
  if (isFavored === undefined) return <TickerSkeleton />;
  if (!isFavored) return <RecommendFavCoins focused={list.focused} />;
  // The page's props are spread first, so the ones set here win.
  return (
    <PairList
      {...list}
      menuId={TickerPageName.PICKS}
      symbols={favourites.flatMap(({ base, quote }) => symbolMap.get(`${base}/${quote}`) ?? [])}
      favMenus={canReorder ? Object.values(FavMenu) : [FavMenu.changeFav]}
      below={
        <View style={style.links}>
          <Link
            icon={Plus}
            title={st('market_fav_more')}
            onPress={() => navigate('HomeSearchPage', { from: 'market', hideKol: true })}
          />
          {canReorder && favourites.length > 1 && (
            <Link
              icon={ListOrdered}
              title={st('market_fav_arrange')}
              onPress={() => navigate('EditFavSymbolsRankPage', { sortMethod: method, sortKey: key })}
            />
          )}
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 24 },
  link: { minHeight: 50, flexDirection: 'row', alignItems: 'center', gap: 4 },
  linkText: { ...font.body, color: t.secondary },
}));
