/*
 * Shows the most traded pairs in groups, or a loading animation while there is no group to show.
 * Each render derives the candidates from the catalogue, takes a ticker snapshot for them and lets
 * `hotGroups` filter, rank and cut them. The order of groups and rows is therefore settled here,
 * while a row only displays the rank it is given.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { ForwardArrow } from '@/component/icon/arrows';
import { LottieLoadingView } from '@/component/loading/LottieLoadingView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { useTickerSnapshot } from '@/market/screens/list/useTickerSnapshot';
import { HotCoinElement } from './HotCoinElement';
import { hotCandidates, hotGroups } from './hotCoins';

interface Props {
  /** The page is visible, so prices are updated. */
  isLive: boolean;
  /**
   * Passed on unchanged to the rows, which call it with their own pair. `HotPairs` passes
   * `openPair` here.
   */
  onPress: (symbol: ExchangeSymbol) => void;
}

const RankingsLink = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  // `hitSlop` also accepts touches up to 12 points outside the small text and arrow.
  return (
    <TouchableOpacity
      role="link"
      hitSlop={12}
      onPress={() => navigate('CoinRankPage')}
      style={style.rankings}
    >
      <Text style={style.link}>{st('ranking_title')}</Text>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

/** Most traded pairs, shown while the search text is empty. */
export const FavHotSpotCoins = ({ isLive, onPress }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const candidates = hotCandidates(useSymbolDataV2());
  // Ranking compares the volumes of all candidates, so the snapshot covers the three joined lists
  // and not just the pairs that end up on the screen.
  const tickers = useTickerSnapshot({ symbols: Object.values(candidates).flat(), isActive: isLive });
  // Waits until all groups have prices, but not longer than the timeout.
  const groups = hotGroups(candidates, tickers, useLoadTimeout().isLate);
  // This return must stay below the hooks, because React needs the same hooks in the same order in
  // each render.
  if (!groups.length) return <LottieLoadingView size={24} style={style.loading} />;
  // Groups without traded pairs are already gone, so the link belongs to the first group shown,
  // not to a fixed one: without spot pairs, it moves to the futures title. The symbols arrive
  // sorted by volume, so index 0 becomes rank 1.
  return groups.map(({ group, title, symbols }) => (
    <View key={group} style={style.group}>
      <View style={style.line}>
        <Text role="heading" style={style.title}>
          {st(title)}
        </Text>
        {group === groups[0]?.group && <RankingsLink />}
      </View>
      {symbols.map((symbol, index) => (
        <HotCoinElement
          key={symbol.symbol}
          symbol={symbol}
          rank={index + 1}
          isLive={isLive}
          onPress={onPress}
        />
      ))}
    </View>
  ));
};

const styles = createStyles((t) => ({
  loading: { marginTop: 48 },
  group: { paddingBottom: 8 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  link: { fontSize: 14, color: t.secondary },
  rankings: { flexDirection: 'row', alignItems: 'center', marginEnd: 12 },
  title: { paddingHorizontal: 16, paddingVertical: 12, fontSize: 14, fontWeight: '600', color: t.accent },
}));
