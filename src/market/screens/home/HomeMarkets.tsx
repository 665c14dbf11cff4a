/*
 * Shows the first pairs of one group, which the user picks with the pills. The chosen key selects
 * a group, its symbols and sorting give the pairs, and these decide which day lines are loaded for
 * the rows. Skeleton rows fill the space until there are pairs. Whether the page is active is
 * passed to the pairs, the query and the rows alike, so that they can pause together.
 */
import Plus from 'lucide-react-native/icons/plus';
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { PerfReportKey } from '@/base/report/PerfReportKey';
import { navigate, navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SectionTitle } from '@/component/layout/SectionTitle';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useFavouritePairs } from '@/market/screens/favourites/favouritePairs';
import { userOrder } from '@/market/screens/list/listSorting';
import { dayLines } from '@/market/ticker/dayLines';
import { useQuery } from '@/network/query/useQuery';
import { PerfReportTool } from '@/network/report/PerfReportTool';
import { HomePairRow, rowHeight } from './HomePairRow';
import { favourites, hot, useFirstPairs, usePairGroups } from './pairGroups';

/**
 * Used for the number of pairs, the skeleton rows and the minimum height, which must agree so that
 * the section doesn't jump when data arrives.
 */
const rows = 5;
/** With fewer favourites, the section starts with popular pairs. */
const minFavourites = 3;

/** Section of the home page with the most important pairs. */
export default function HomeMarkets() {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const isLive = usePageActive();
  // With 2 favourites the section starts with `hot`, with 3 with the favourites. The list is also
  // empty until the account is loaded, which gives false.
  const hasEnoughFavourites = useFavouritePairs().length >= minFavourites;
  // Set only once: otherwise adding a favourite in this list would switch to another one.
  const [chosen, setChosen] = useState(hasEnoughFavourites ? favourites.key : hot.key);
  const groups = usePairGroups();
  // Groups without pairs are hidden, so the chosen one can be missing.
  const group = groups.find(({ key }) => key === chosen) ?? groups.find(({ key }) => key === hot.key);
  // Taken from the group shown rather than from `chosen`: if the favourites are hidden and `hot`
  // stands in, the title must open the spot tab.
  const isFavourites = group?.key === favourites.key;
  // If `hot` is missing too, the empty list leads to the skeleton rows.
  const pairs = useFirstPairs(group?.symbols ?? [], group?.sorting ?? userOrder, {
    focused: isLive,
    count: rows,
  });
  // After a change of pairs, the previous lines stay until the new ones are loaded. Rows look up
  // their line by symbol, so a pair without one gets `undefined` instead of the line of another
  // pair.
  const { data: lines } = useQuery({
    ...dayLines(pairs),
    enabled: isLive && pairs.length > 0,
    keepPreviousData: true,
  });
  const hasData = pairs.length > 0;
  // Ends the launch trace once pairs have been rendered. Depending on the boolean instead of
  // `pairs` avoids a call each time the pairs change.
  useEffect(() => {
    if (hasData) PerfReportTool.stopTrace(PerfReportKey.LAUNCH_HOME_PAGE_DATA_SHOW);
  }, [hasData]);
  // The button for more favourites takes the place after the last pair, such as the fourth of
  // five. It is left out while there are no pairs, as the skeleton fills all five places.
  return (
    <View>
      <SectionTitle
        title={st('home_markets')}
        onPress={() => navigateTo('MARKET', { tab: isFavourites ? 'PICKS' : 'spot_main' })}
      />
      <ChoicePills
        choices={groups.map(({ key, title }) => ({ key, title: st(title) }))}
        chosen={group?.key}
        onChoose={setChosen}
        style={style.groups}
      />
      <View style={style.rows}>
        {!hasData && <SkeletonRows count={rows} rowHeight={rowHeight} />}
        {pairs.map((symbol) => (
          <HomePairRow key={symbol.symbol} symbol={symbol} line={lines?.get(symbol.symbol)} isLive={isLive} />
        ))}
        {isFavourites && hasData && pairs.length < rows && (
          <TouchableOpacity onPress={() => navigate('HomeSearchPage', { hideKol: true })} style={style.more}>
            <View style={style.plus}>
              <Plus size={20} color={secondary} />
            </View>
            <Text style={style.moreText}>{st('market_fav_more')}</Text>
          </TouchableOpacity>
        )}
      </View>
    </View>
  );
}

const styles = createStyles((t) => ({
  groups: { marginTop: -8 },
  rows: { minHeight: rows * rowHeight },
  more: {
    minHeight: rowHeight,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  plus: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  moreText: { ...font.body, color: t.secondary },
}));
