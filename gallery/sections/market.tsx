/*
 * Shows live market data: a searchable list of pairs, and for a chosen pair its chart, order book
 * and latest trades. `Market` starts the market once, filters the symbols and keeps the search and
 * the chosen pair. Pressing a `PairRow` sets the chosen pair, which replaces the list with
 * `PairDetail`; its back row clears the choice again. Rows and details subscribe to their own data
 * through hooks, by base and quote.
 */
import { FlashList } from '@shopify/flash-list';
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CustomInput } from '@/component/form/CustomInput';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { VolatileText } from '@/component/text/VolatileText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { useOrderBookData } from '@/market/depth/useOrderBookData';
import { useTrades } from '@/market/depth/useTrades';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { startMarket } from '@/market/startMarket';
import { useTicker } from '@/market/ticker/useTicker';
import { IntervalChart } from '@/market/views/chart/IntervalChart';

/** Stays true when the section is opened again, as the market must start only once. */
let isStarted = false;

const PairRow = ({ symbol, onPress }: { symbol: ExchangeSymbol; onPress: () => void }) => {
  const style = useStyle(styles);
  const num = useNum();
  // `base` and `quote` identify the pair for the ticker and icon; the display names are only for
  // the label.
  const { base, quote, baseDisplay, quoteDisplay, precision } = symbol;
  // Can be missing, in which case both figures show `--` and `VolatileText` gets 0, which is
  // neither a rise nor a fall.
  const ticker = useTicker({ base, quote });
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      <IconCoinMarket target={base} />
      <Text style={style.name}>{`${baseDisplay} / ${quoteDisplay}`}</Text>
      <Text style={style.figure}>
        {ticker ? num(ticker.latest, { precision, pad: true, subscriptZeros: true }) : '--'}
      </Text>
      <VolatileText value={ticker?.changePercent ?? 0} style={style.change}>
        {ticker
          ? num(ticker.changePercent, { style: 'percent', precision: 2, pad: true, sign: 'always' })
          : '--'}
      </VolatileText>
    </TouchableOpacity>
  );
};

const PairDetail = ({ symbol, onBack }: { symbol: ExchangeSymbol; onBack: () => void }) => {
  const style = useStyle(styles);
  const num = useNum();
  // `precision` has the decimals of prices, `amount` those of quantities.
  const { base, quote, precision, amount } = symbol;
  // `book` may still be missing, hence the optional access below, which leaves both columns empty
  // until there is data. The price of a level is its React key, so a price may occur only once per
  // side.
  const book = useOrderBookData({ base, quote, limit: 8, focused: true });
  // Unlike the order book call, this one names an exchange. Each trade needs a unique `id`, as it
  // serves as the key.
  const trades = useTrades({ base, quote, exchange: getDefaultExchange(), maxCount: 8 });
  // Shared by the book and the trades, so that their prices have the same format. Quantities are
  // formatted separately, with the decimals in `amount` and without padding.
  const price = (value: number | string) => num(value, { precision, pad: true });
  // Only the sign passed to `VolatileText` matters here: bids and buys pass 1, asks and other
  // trades pass -1. The numbers aren't price changes.
  return (
    <View>
      <TouchableOpacity onPress={onBack} style={style.row}>
        <Text style={style.name}>{`← ${symbol.symbol}`}</Text>
      </TouchableOpacity>
      <IntervalChart base={base} quote={quote} precision={precision} />
      <View style={style.columns}>
        {(['bids', 'asks'] as const).map((side) => (
          // `VolatileText` colours a positive value as a rise, and a negative one as a fall.
          <View key={side} style={style.column}>
            {book?.[side].map((level) => (
              <View key={level.price} style={style.level}>
                <VolatileText value={side === 'bids' ? 1 : -1} style={style.small}>
                  {price(level.price)}
                </VolatileText>
                <Text style={[style.small, style.quiet]}>{num(level.quantity, { precision: amount })}</Text>
              </View>
            ))}
          </View>
        ))}
        <View style={style.column}>
          {trades.map((trade) => (
            <View key={trade.id} style={style.level}>
              <VolatileText value={trade.side === 'buy' ? 1 : -1} style={style.small}>
                {price(trade.price)}
              </VolatileText>
            </View>
          ))}
        </View>
      </View>
    </View>
  );
};

/** All pairs of the sandbox with live prices. */
export default function Market() {
  const style = useStyle(styles);
  const [search, setSearch] = useState('');
  // Undefined means that the list is shown.
  const [chosen, setChosen] = useState<ExchangeSymbol>();
  useEffect(() => {
    if (isStarted) return;
    // Set before the call, so that a further run of the effect, for instance after a new mount,
    // returns early.
    isStarted = true;
    startMarket();
  }, []);
  const { allSymbols } = useSymbolAll();
  // Both sides are put in lower case, so `btc` finds a symbol that contains `BTC`. An empty search
  // matches every symbol.
  const found = allSymbols.filter(({ symbol }) => symbol.toLowerCase().includes(search.toLowerCase()));
  // Has to stay below the hooks, which React requires to run in the same order at each render. The
  // search is kept in this component, so it is still there after going back from a pair.
  if (chosen) return <PairDetail symbol={chosen} onBack={() => setChosen(undefined)} />;
  // The label of the search field doubles as a counter of the matches. With
  // `maintainVisibleContentPosition` disabled, the list doesn't adjust its scroll offset to hold a
  // row in place when the search changes the data.
  return (
    <View style={style.page}>
      <CustomInput
        label={`${found.length} pairs`}
        value={search}
        onTextChanged={setSearch}
        style={style.search}
      />
      <FlashList
        data={found}
        maintainVisibleContentPosition={{ disabled: true }}
        keyExtractor={({ symbol }) => symbol}
        renderItem={({ item }) => <PairRow symbol={item} onPress={() => setChosen(item)} />}
      />
    </View>
  );
}

/**
 * `tabular-nums` gives digits the same width, so that live figures don't shift sideways as they
 * change. The fixed width of `change` keeps the prices before it aligned from row to row.
 */
const styles = createStyles((t) => ({
  page: { flex: 1 },
  search: { margin: 16 },
  row: { height: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  name: { flex: 1, fontSize: 14, color: t.accent },
  figure: { fontSize: 14, fontVariant: ['tabular-nums'], color: t.accent },
  change: { width: 72, fontSize: 13, fontVariant: ['tabular-nums'], textAlign: 'right' },
  columns: { flexDirection: 'row', gap: 12, padding: 16 },
  column: { flex: 1 },
  level: { flexDirection: 'row', justifyContent: 'space-between', height: 20 },
  small: { fontSize: 11, fontVariant: ['tabular-nums'] },
  quiet: { color: t.secondary },
}));
