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

/** What a row can tell of its pair. */
export interface ShownFigures {
  item: ExchangeSymbol;
  /** The row can be seen: its figures move. */
  visible: boolean;
  /** How much the pair has risen or fallen, as a ratio. */
  change?: number;
  /** The next funding rate, where it is shown. */
  futuresIndex?: number | 'unknown';
}

const Change = ({ item, change, visible }: ShownFigures) => (
  <ChangeBadge pair={item.symbol} change={change} isLive={visible} />
);

const FundingRate = (props: ShownFigures) => {
  const { change, futuresIndex } = props;
  const style = useStyle(styles);
  const num = useNum();
  if (futuresIndex === undefined) return <Change {...props} />;
  const isKnown = change !== undefined && Number.isFinite(change);
  return (
    <View style={style.figures}>
      <VolatileText value={isKnown ? change : 0} style={style.change}>
        {isKnown ? num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }) : '--'}
      </VolatileText>
      <Text style={style.rate}>
        {futuresIndex === 'unknown' ? '--' : num(futuresIndex, { style: 'percent', precision: 4, pad: true })}
      </Text>
    </View>
  );
};

const OnlineAge = ({ item }: ShownFigures) => {
  const style = useStyle(styles);
  const st = useStr();
  const age = DateUtils.formatOnlieAtToLatest({
    onlineAt: item.online_at,
    $st: (id, values) => st(id, values, id),
  });
  return (
    <View style={style.figures}>
      <Text style={style.rate}>{age || '--'}</Text>
    </View>
  );
};

/** What is known of pairs when they are put in order. */
export interface KnownFigures {
  tickerMap?: ReadonlyMap<string, Ticker>;
  /** Funding rates, as they are shown. */
  futuresIndexMap?: ReadonlyMap<string, number>;
  /** What all pieces of the coins are worth. */
  marketCaps?: ReadonlyMap<string, number | undefined>;
  /** Which price counts. */
  priceKey?: 'latest' | 'fiat';
}

interface Column {
  title: PlainMessageId;
  /** By what it sorts the list; nothing where that isn't known. */
  figureOf: (pair: ExchangeSymbol, known: KnownFigures) => number | string | undefined;
}

/** What was traded in dollars: pairs of different quote coins can't be compared otherwise. */
const dollarVolume = (pair: ExchangeSymbol, { tickerMap }: KnownFigures) => {
  const ticker = tickerMap?.get(pair.symbol);
  if (!ticker || SymbolUtils.isFuturesCMSymbol(pair)) return ticker?.quoteVol;
  return (Number(ticker.quoteVol) * ticker.fiat) / ticker.latest;
};

/** What lists can be sorted by. */
export const columns: Record<Exclude<SymbolSortKey, 'pair'>, Column> & { pair: Pick<Column, 'title'> } = {
  pair: { title: 'word_pair' },
  price: {
    title: 'word_price',
    figureOf: ({ symbol }, { tickerMap, priceKey = 'latest' }) => tickerMap?.get(symbol)?.[priceKey],
  },
  changed: {
    title: 'word_change',
    figureOf: ({ symbol }, { tickerMap }) => tickerMap?.get(symbol)?.changePercent,
  },
  vol: { title: 'market_column_volume', figureOf: dollarVolume },
  baseVol: {
    title: 'market_column_volume',
    figureOf: ({ symbol }, { tickerMap }) => tickerMap?.get(symbol)?.baseVol,
  },
  quoteVol: {
    title: 'market_column_volume',
    figureOf: ({ symbol }, { tickerMap }) => tickerMap?.get(symbol)?.quoteVol,
  },
  marketCap: { title: 'word_market_cap', figureOf: ({ symbol }, { marketCaps }) => marketCaps?.get(symbol) },
  fundingFee: {
    title: 'market_column_funding',
    figureOf: ({ symbol }, { futuresIndexMap }) => futuresIndexMap?.get(symbol),
  },
  onlineAt: { title: 'market_column_listed', figureOf: ({ online_at }) => online_at },
};

interface LastColumn {
  /** In the menu that offers it. */
  option: PlainMessageId;
  Figures: (props: ShownFigures) => ReactElement;
  isOfFutures: boolean;
}

/** Which of them can stand at the end of the rows. */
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
