import type { ReactElement } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VolatileText } from '@/component/text/VolatileText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { SymbolSortKey } from '@/market/selection/sorting';
import type { Ticker } from '@/market/ticker/Ticker';
import { ChangeBadge } from '@/market/views/pair/ChangeBadge';
import { DateUtils } from '@/network/date/DateUtils';

// Lists of pairs can be sorted by several columns (`columns`). Their rows only have space for one of these values at the end,
// which the user selects in a menu (`lastColumns`).

/** Data that the last column of a row can show. */
export interface PairRowData {
  item: ExchangeSymbol;
  /** The row is visible, so that its values are updated. */
  visible: boolean;
  /** Price change as a fraction. */
  change?: number;
  /**
   * Despite its name, the next funding rate of a perpetual as a fraction, shown below the price change. "unknown" shows "--".
   * Undefined for pairs without one, which only show the price change.
   */
  futuresIndex?: number | 'unknown';
}

const Change = ({ item, change, visible }: PairRowData) => (
  <ChangeBadge pairKey={item.symbol} change={change} isLive={visible} />
);

/** Price change, and the funding rate below it. */
const FundingRate = (props: PairRowData) => {
  const { change, futuresIndex: fundingRate } = props;
  const style = useStyle(styles);
  const num = useNum();
  if (fundingRate === undefined) return <Change {...props} />;
  const hasValue = change !== undefined && Number.isFinite(change);
  return (
    <View style={style.figures}>
      <VolatileText value={hasValue ? change : 0} style={style.change}>
        {hasValue ? num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }) : '--'}
      </VolatileText>
      <Text style={style.rate}>
        {fundingRate === 'unknown' ? '--' : num(fundingRate, { style: 'percent', precision: 4, pad: true })}
      </Text>
    </View>
  );
};

const OnlineAge = ({ item }: PairRowData) => {
  const style = useStyle(styles);
  const st = useStr();
  const age = DateUtils.formatOnlieAtToLatest({
    onlineAt: item.online_at,
    // The function passes ids of texts such as "3 d ago". Their type is only `string`, for which `st` requires a default text as
    // its last argument.
    $st: (id, values) => st(id, values, id),
  });
  return (
    <View style={style.figures}>
      <Text style={style.rate}>{age || '--'}</Text>
    </View>
  );
};

/** Data for sorting pairs. The maps are keyed by pair, such as "BTC/USDT". */
export interface SortingData {
  tickerMap?: ReadonlyMap<string, Ticker>;
  /** Funding rates as displayed, with the opposite sign for coin-margined pairs. */
  futuresIndexMap?: ReadonlyMap<string, number>;
  /** Market capitalization of the base coins. */
  marketCaps?: ReadonlyMap<string, number | undefined>;
  /** Price for sorting by price: `latest` in the quote coin, `fiat` in dollars. */
  priceKey?: 'latest' | 'fiat';
}

interface Column {
  title: PlainMessageId;
  /** Value for sorting; undefined if unknown. */
  sortValueOf: (pair: ExchangeSymbol, data: SortingData) => number | string | undefined;
}

/** Volume in dollars, so that pairs with different quote coins can be compared. */
const dollarVolume = (pair: ExchangeSymbol, { tickerMap }: SortingData) => {
  const ticker = tickerMap?.get(pair.symbol);
  // Coin-margined pairs are displayed with dollars as their quote coin, so their volume is already in dollars.
  if (!ticker || SymbolUtils.isFuturesCMSymbol(pair)) return ticker?.quoteVol;
  // `fiat` is the price in dollars, so `fiat / latest` is the dollar value of the quote coin.
  return (Number(ticker.quoteVol) * ticker.fiat) / ticker.latest;
};

/**
 * Columns by which lists can be sorted. Sorting by `pair` compares the displayed names. `vol` is the volume in dollars, `baseVol`
 * and `quoteVol` are in that coin.
 */
export const columns: Record<Exclude<SymbolSortKey, 'pair'>, Column> & { pair: Pick<Column, 'title'> } = {
  pair: { title: 'word_pair' },
  price: {
    title: 'word_price',
    sortValueOf: ({ symbol }, { tickerMap, priceKey = 'latest' }) => tickerMap?.get(symbol)?.[priceKey],
  },
  changed: {
    title: 'word_change',
    sortValueOf: ({ symbol }, { tickerMap }) => tickerMap?.get(symbol)?.changePercent,
  },
  vol: { title: 'market_column_volume', sortValueOf: dollarVolume },
  baseVol: {
    title: 'market_column_volume',
    sortValueOf: ({ symbol }, { tickerMap }) => tickerMap?.get(symbol)?.baseVol,
  },
  quoteVol: {
    title: 'market_column_volume',
    sortValueOf: ({ symbol }, { tickerMap }) => tickerMap?.get(symbol)?.quoteVol,
  },
  marketCap: {
    title: 'word_market_cap',
    sortValueOf: ({ symbol }, { marketCaps }) => marketCaps?.get(symbol),
  },
  fundingFee: {
    title: 'market_column_funding',
    sortValueOf: ({ symbol }, { futuresIndexMap }) => futuresIndexMap?.get(symbol),
  },
  onlineAt: { title: 'market_column_listed', sortValueOf: ({ online_at }) => online_at },
};

interface LastColumn {
  /** Text of the menu option. */
  option: PlainMessageId;
  Figures: (props: PairRowData) => ReactElement;
  isOfFutures: boolean;
}

/** Options for the last column of the rows. */
export const lastColumns = {
  changed: { option: 'market_option_change', Figures: Change, isOfFutures: false },
  fundingFee: { option: 'market_option_funding', Figures: FundingRate, isOfFutures: true },
  onlineAt: { option: 'market_option_listed', Figures: OnlineAge, isOfFutures: false },
} satisfies Partial<Record<SymbolSortKey, LastColumn>>;
export type DynamicSortKey = keyof typeof lastColumns;

export const lastColumnsOf = ({ isFutures }: { isFutures: boolean }): DynamicSortKey[] =>
  Object.values(SymbolSortKey)
    .filter((key): key is DynamicSortKey => key in lastColumns)
    .filter((key) => isFutures || !lastColumns[key].isOfFutures);

const styles = createStyles((t) => ({
  figures: { minWidth: 80, alignItems: 'flex-end', gap: 2 },
  change: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rate: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
}));
