import { useEffect, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { GhostRows } from '@/component/list/GhostRows';
import { ForwardArrow } from '@/component/icon/arrows';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { dayLines } from '@/market/ticker/dayLines';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { useQuery } from '@/network/query/useQuery';
import { PerfReportKey, PerfReportTool } from '@/network/report/PerfReportTool';
import { useTickerRank } from '../../ranking/useTickerRank';
import { useFavouritePairs } from '../favourites/favouritePairs';
import { useTickerSnapshot } from '../list/useTickerSnapshot';
import { hotCandidates, mostTraded } from '../search/hot/hotCoins';
import { HomePairRow } from './HomePairRow';

const rows = 8;
/** An order that changes more often can't be read. */
const readableGap = 5000;

const groups = [
  ['hot', 'home_hot'],
  ['favourites', 'picker_favourites'],
  ['gainers', 'ranking_gainers'],
  ['losers', 'ranking_losers'],
] as const;
type Group = (typeof groups)[number][0];

/** The pairs of a group, the first ones only. */
const usePairsOf = (group: Group, isLive: boolean): readonly ExchangeSymbol[] => {
  const catalogue = useSymbolDataV2();
  const { symbolMap } = catalogue;
  const plain = hotCandidates(catalogue).spot_list;
  const traded = useTickerSnapshot({ symbols: plain, isActive: isLive && group === 'hot' });
  const isRanking = group === 'gainers' || group === 'losers';
  const tickers = useTickerBatch({ symbols: plain, isActive: isLive && isRanking, interval: readableGap });
  const ranked = useTickerRank(group === 'gainers', tickers, catalogue);
  const favourites = useFavouritePairs();
  if (group === 'hot') return mostTraded(plain, traded, rows);
  const pairs = isRanking ? ranked : favourites;
  return pairs.flatMap(({ base, quote }) => symbolMap.get(`${base}/${quote}`) ?? []).slice(0, rows);
};

/** The market at a glance, for the home page. */
export default function HomeMarkets() {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const isLive = usePageActive();
  const [chosen, choose] = useState<Group>('hot');
  const hasFavourites = useFavouritePairs().length > 0;
  const group = chosen === 'favourites' && !hasFavourites ? 'hot' : chosen;
  const pairs = usePairsOf(group, isLive);
  const shown = groups.filter(([key]) => key !== 'favourites' || hasFavourites);
  const { data: lines } = useQuery({
    ...dayLines(pairs),
    enabled: isLive && pairs.length > 0,
    keepLast: true,
  });
  const hasData = pairs.length > 0;
  useEffect(() => {
    if (hasData) PerfReportTool.stopTrace(PerfReportKey.LAUNCH_HOME_PAGE_DATA_SHOW);
  }, [hasData]);
  return (
    <View>
      <ScrollView
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={style.groups}
      >
        {shown.map(([key, title]) => (
          <TouchableOpacity
            key={key}
            role="tab"
            aria-selected={key === group}
            onPress={() => choose(key)}
            style={style.group}
          >
            <Text style={[style.title, key === group && style.chosen]}>{st(title)}</Text>
          </TouchableOpacity>
        ))}
      </ScrollView>
      {!hasData && <GhostRows />}
      {pairs.map((symbol) => (
        <HomePairRow key={symbol.symbol} symbol={symbol} line={lines?.get(symbol.symbol)} isLive={isLive} />
      ))}
      <TouchableOpacity role="link" onPress={() => navigate('CoinRankPage')} style={style.more}>
        <Text style={style.moreText}>{st('ranking_title')}</Text>
        <ForwardArrow size={16} color={secondary} />
      </TouchableOpacity>
    </View>
  );
}

const styles = createStyles((t) => ({
  groups: { gap: 20, paddingHorizontal: 16 },
  group: { minHeight: 44, justifyContent: 'center' },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.secondary },
  chosen: { color: t.accent },
  more: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 2 },
  moreText: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
