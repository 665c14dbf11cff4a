/*
 * Shows a page of perpetuals with their next funding rate and their annualized return. Funding
 * rates arrive as a stream, `toArbitrageRate` converts them for the selected period, rows without
 * a listed spot pair are dropped, and the rest is sorted while rendering. `isCoinMargined` selects
 * the stream, affects the conversion and decides what a tap on a row opens. The period and the
 * sort order are local state, so they start afresh when the page is mounted again.
 */
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { use, useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ListButton } from '@/component/choice/ListButton';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageHeader } from '@/component/page/PageHeader';
import { useIsMarketLoaded, useSymbolAll, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { CMFundingRatePublish$, FundingRatePublish$ } from '@/market/quotation/funding/FundingRatePublish';
import { useLatestValue } from '@/market/quotation/useLatestValue';
import { MarketContextHolder } from '@/market/selection/MarketContextHolder';
import { SortMethod } from '@/market/selection/sorting';
import { openPair } from '@/market/views/pair/openPair';
import { PairName } from '@/market/views/pair/PairName';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { SortItemView } from '@/market/views/SortItemView';
import {
  AnnualizedType,
  daysOf,
  type ArbitrageRate,
  sortArbitrageRates,
  toArbitrageRate,
} from './arbitrageRates';

/**
 * Also the order of the menu. A new period must stand at the position that equals its enum value,
 * and needs a number of days in `daysOf`, which the note and the menu both read.
 */
const periods = [
  AnnualizedType.enumAnnualized7Day,
  AnnualizedType.enumAnnualized30Day,
  AnnualizedType.enumAnnualized180Day,
];

/** A perpetual, shown by the spot pair that arbitrage buys, with its next funding rate and the annual return. */
const ArbitrageRateRow = ({ rate, isCoinMargined }: { rate: ArbitrageRate; isCoinMargined: boolean }) => {
  const style = useStyle(styles);
  const num = useNum();
  const { spot, next, annualized } = rate;
  // Supplies the names to display. The row falls back to `spot.base` and `spot.quote` where it has
  // none.
  const spotSymbol = useSymbolInfo(`${spot.base}/${spot.quote}`);
  // Looked up by the perpetual's own symbol, not by the spot pair, because `open` needs the
  // perpetual itself for the trading page.
  const perpetual = useSymbolInfo(rate.symbol);
  // A missing return counts as 0, and 0 adds no colour, so both keep the accent colour of
  // `yearly`. A return of 0.05 gets `positive` and -0.05 gets `negative`, which override it
  // because they come later in the style array.
  const colorOf = (value = 0) => {
    if (value === 0) return undefined;
    return value > 0 ? style.positive : style.negative;
  };
  const open = () => {
    // Coin-margined perpetuals open their trading page. If the catalogue lacks the perpetual, the form for a bot opens instead.
    if (isCoinMargined && perpetual) {
      // Without the return below, the form for a bot would open on top of the trading page.
      openPair(perpetual);
      return;
    }
    // Both are arbitrage bots: `cm_fsa` trades coin-margined perpetuals, `fsa` USDT-margined ones.
    navigate('CreateBotDetails', { botType: isCoinMargined ? 'cm_fsa' : 'fsa', initSymbol: spot });
  };
  // A missing return is shown as `--`, while a return of 0 is shown as a number. The colour
  // doesn't tell the two apart.
  return (
    <TouchableOpacity role="link" onPress={open} style={style.row}>
      <View style={style.pair}>
        <PairName
          coin={spotSymbol?.baseDisplay ?? spot.base}
          quote={spotSymbol?.quoteDisplay ?? spot.quote}
        />
      </View>
      <Text style={style.next}>{num(next, { style: 'percent', precision: 4, pad: true })}</Text>
      <Text style={[style.yearly, colorOf(annualized)]}>
        {annualized === undefined ? '--' : num(annualized, { style: 'percent', precision: 2, pad: true })}
      </Text>
    </TouchableOpacity>
  );
};

interface Props {
  title: string;
  /** Lists coin-margined perpetuals instead of USDT-margined ones. */
  isCoinMargined: boolean;
}

/**
 * Lists what users can earn by arbitrage, by pair: they buy a coin and short its perpetual, so that the price doesn't matter, and
 * receive the funding rate.
 */
export const ArbitrageRateList = ({ title, isCoinMargined }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Kept here and not in the rows, because a new period changes the return of every row and with
  // it their order, as well as the note in the header.
  const [period, setPeriod] = useState(AnnualizedType.enumAnnualized7Day);
  // No page provides these two contexts at present: the list starts with the highest return, and isn't filtered.
  const [method, setMethod] = useState(use(MarketContextHolder.feeRateSortMethodContext).method);
  // The search in the symbols is case-sensitive, so the text is converted first: `btc` finds
  // symbols that contain `BTC`. An empty text lets every symbol pass.
  const filter = use(MarketContextHolder.filterContext).toUpperCase();
  // One key for each of the two streams that the callback below can return. The key and the
  // callback must depend on the same prop.
  const streamKey = String(isCoinMargined);
  const fundingRates = useLatestValue(streamKey, usePageActive(), () =>
    isCoinMargined ? CMFundingRatePublish$ : FundingRatePublish$,
  );
  const { symbolMap } = useSymbolAll();
  // The filter below drops rows whose spot pair isn't in `symbolMap`. Before the catalogue has
  // loaded, that could empty the list, and the page would say that there are no rates instead of
  // showing the placeholder.
  const isSpotLoaded = useIsMarketLoaded();
  // An empty list means that nothing is loaded yet.
  const isLoaded = fundingRates !== undefined && fundingRates.length > 0 && isSpotLoaded;
  // Calculated on each render, so new rates, another period and a changed filter take effect
  // without a copy to keep in step. Before the first rates this is an empty list, which `isLoaded`
  // tells apart from one emptied by the filter.
  const rates = (fundingRates ?? [])
    .map((rate) => toArbitrageRate(rate, period, isCoinMargined))
    // Arbitrage also needs the spot pair.
    .filter(({ symbol, spot }) => symbol.includes(filter) && symbolMap.has(`${spot.base}/${spot.quote}`));
  // Tapping the heading of the return switches from descending to ascending, and from any other
  // method to descending. An unsorted list can therefore not be reached by tapping.
  return (
    <View style={style.page}>
      <PageHeader title={title} />
      <View style={style.header}>
        <Text style={style.note}>{st('arbitrage_rates_note', { days: daysOf[period] })}</Text>
        <ListButton
          // The values of the enum are also the indexes in `periods`.
          defaultIndex={period}
          items={periods.map((option) => ({ title: st('arbitrage_rates_days', { days: daysOf[option] }) }))}
          onItemSelect={(index) => setPeriod(periods[index] ?? period)}
          icon={ArrowLeftRight}
        />
      </View>
      <View style={style.columns}>
        <Text style={[style.column, style.pair]}>{st('word_pair')}</Text>
        <Text style={[style.column, style.next]}>{st('arbitrage_rates_next')}</Text>
        <View style={style.last}>
          <SortItemView
            title={st('arbitrage_rates_yearly')}
            method={method}
            onPress={() => setMethod(method === SortMethod.desc ? SortMethod.asc : SortMethod.desc)}
          />
        </View>
      </View>
      <RefreshFlatList
        data={sortArbitrageRates(rates, method)}
        keyExtractor={({ symbol }) => symbol}
        renderItem={({ item }) => <ArbitrageRateRow rate={item} isCoinMargined={isCoinMargined} />}
        refreshState={isLoaded ? RefreshState.Idle : RefreshState.HeaderRefreshing}
        ListEmptyComponent={
          isLoaded ? <EmptyComponent text={st('arbitrage_rates_none')} /> : <MarketsPlaceholder />
        }
      />
    </View>
  );
};

/**
 * The headings are laid out apart from the rows, and line up only because the sizes agree: both
 * have a padding of 16 and share `pair` and `next`, and `last` is as wide as `yearly`, 96. Change
 * these together.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  header: { minHeight: 50, flexDirection: 'row', alignItems: 'center', gap: 16, paddingHorizontal: 16 },
  note: { flex: 1, ...font.label, color: t.secondary },
  columns: { minHeight: 40, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  column: { ...font.label, color: t.secondary },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  pair: { flex: 1 },
  next: {
    width: 88,
    textAlign: 'right',
    ...font.label,
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  last: { width: 96, alignItems: 'flex-end' },
  yearly: {
    width: 96,
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  positive: { color: t.increase },
  negative: { color: t.decrease },
}));
