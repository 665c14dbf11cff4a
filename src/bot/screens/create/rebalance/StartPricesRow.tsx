/*
 * Lets the user set an optional trigger price for each pair and shows the prices that are set. The
 * row opens a sheet that edits its own copy of the prices as text. When the user confirms, each
 * positive price gets a direction based on the latest market price, and the complete set goes
 * through `answer` to the parent. If a direction can't be determined, nothing is passed on and a
 * message appears.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getConditionDirection } from '@/bot/grid/request';
import { isPositive } from '@/bot/isPositive';
import type { StartPrices } from '@/bot/rebalance/request';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { latestPrice } from '@/market/ticker/latestPrice';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { PriceText } from '@/market/views/pair/PriceText';

interface Props {
  pairs: readonly ExchangeSymbol[];
  /**
   * By the symbol of the pair. A pair without a trigger price has no entry.
   */
  prices: StartPrices;
  onChange: (prices: StartPrices) => void;
}

interface CellProps {
  pair: ExchangeSymbol;
  value: string;
  onChange: (price: string) => void;
}

const StartPriceField = ({ pair, value, onChange }: CellProps) => {
  const style = useStyle(styles);
  const st = useStr();
  // Subscribes even though the page below is inactive.
  const ticker = useRowTicker(pair, true);
  // The market price below the input is for orientation only. The direction is computed from
  // `latestPrice` on submit, not from this ticker.
  return (
    <View style={style.cell}>
      <PriceInput symbol={pair} label={pair.baseDisplay} value={value} onTextChanged={onChange} />
      <View style={style.line}>
        <Text style={style.note}>{st('bot_card_price')}</Text>
        <PriceText symbol={pair} ticker={ticker} />
      </View>
    </View>
  );
};

/** Sheet to edit the prices. Changes are discarded if the user leaves it. */
const StartPricesSheet = ({ pairs, prices, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Copies only the price texts, not the directions: the market can have crossed a price since it
  // was set, so `submit` determines each direction again. The initializer runs once, so a later
  // change of `prices` can't overwrite what the user is typing.
  const [enteredPrices, setEnteredPrices] = useState<Partial<Record<string, string>>>(() =>
    Object.fromEntries(Object.entries(prices).map(([key, start]) => [key, start?.price])),
  );
  const submit = () => {
    // Clearing a field is how a trigger price is removed, as only positive prices are kept. Prices
    // of coins that are no longer in `pairs` are dropped as well, since the result is built from
    // the pairs.
    const pairsWithPrice = pairs.filter(({ symbol }) => isPositive(enteredPrices[symbol]));
    const entries = pairsWithPrice.flatMap((pair) => {
      const price = enteredPrices[pair.symbol] ?? '';
      // Whether the price must rise or fall to the trigger. Undefined if the current price is unknown.
      const direction = getConditionDirection(price, latestPrice(pair));
      // The empty array leaves the pair out, which makes `entries` shorter than `pairsWithPrice`.
      // The comparison below relies on this.
      return direction ? [[pair.symbol, { price, direction }] as const] : [];
    });
    // All prices are taken over or none. With three prices and one unknown market price, 2 entries
    // face 3 pairs and the message appears. Without any price, both lengths are 0 and an empty
    // object is passed on, which removes all triggers.
    if (entries.length === pairsWithPrice.length) onChange(Object.fromEntries(entries));
    else toast(st('trade_query_ticker_error'));
  };
  return (
    <SheetFrame title={st('rebalance_start_prices')} actions={[{ text: st('trade_enter'), onPress: submit }]}>
      <Text style={style.note}>{st('sr_trigger_price_setting_desc')}</Text>
      {pairs.map((pair) => (
        <StartPriceField
          key={pair.symbol}
          pair={pair}
          value={enteredPrices[pair.symbol] ?? ''}
          onChange={(price) => setEnteredPrices((last) => ({ ...last, [pair.symbol]: price }))}
        />
      ))}
    </SheetFrame>
  );
};

/** Optional trigger prices of the coins. The basket starts when the first of them is reached. */
export const StartPricesRow = ({ pairs, prices, onChange }: Props) => {
  const st = useStr();
  const num = useNum();
  // Lists the prices in the order of `pairs`, which the parent sorts by share.
  const priceTexts = pairs.flatMap((pair) => {
    const price = prices[pair.symbol]?.price;
    return isPositive(price)
      ? [`${pair.baseDisplay} ${num(price, { ...priceFormat(pair), coin: pair.quoteDisplay })}`]
      : [];
  });
  // Without prices, `join` gives an empty text, so the row says that the bot starts now. The sheet
  // works with the pairs and prices from the moment it was opened, and its answer replaces all
  // start prices at once.
  return (
    <ChoiceRow
      title={st('rebalance_start_prices')}
      value={priceTexts.join(', ') || st('rebalance_start_now')}
      onPress={() =>
        showQuestion<StartPrices>(presentInSheet(), ({ answer }) => (
          <StartPricesSheet {...{ pairs, prices }} onChange={answer} />
        )).subscribe(onChange)
      }
    />
  );
};

const styles = createStyles((t) => ({
  cell: { marginTop: 12, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  note: { ...font.label, color: t.secondary },
}));
