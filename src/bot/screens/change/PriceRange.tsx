/*
 * Edits the two prices between which a martingale buys one of its coins. Both the input and the
 * bot's record are held as a `Range` of texts, so one comparison serves to disable the button
 * while nothing has changed and to recognise the wanted range in a later record of the bot.
 * `ChangeSheet` draws the frame and calls `save` when its button is tapped.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import { changeSetting } from '@/bot/change/changeSetting';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { configureMartingaleStopPriceRange } from '@/trade_api/bots/portfolioSettings';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { ChangeSheet } from '../pieces/ChangeSheet';
import { CurrentPrice } from '../pieces/CurrentPrice';
import { Figures } from '../pieces/Figures';
import { Notes } from '../pieces/Notes';
import type { BotFormProps } from '../pieces/openBotSheet';

/**
 * Texts as typed. An empty one means that this end has no limit.
 */
interface Range {
  top: string;
  bottom: string;
}

/**
 * A missing price and 0 both become an empty field. `toFixed` avoids exponents: 0.0000001 stays as
 * it is instead of turning into "1e-7".
 */
const text = (price = 0) => (price ? new SafeDecimal(price).toFixed() : '');

/**
 * If the order has no martingale data, or no coin with this base, both ends are empty.
 */
const rangeOf = ({ exchangeMTGOrder }: ExchangeOrder, base: string): Range => {
  const coin = exchangeMTGOrder?.coins.find((one) => one.base === base);
  return { top: text(coin?.stopScalingPrice), bottom: text(coin?.stopScalingPriceBottom) };
};

/**
 * Compares numbers instead of texts, so "1.50" equals "1.5", and an empty end equals "0".
 */
const areSame = (a: Range, b: Range) =>
  Number(a.top) === Number(b.top) && Number(a.bottom) === Number(b.bottom);

/** Between which prices a martingale buys one of its coins. An empty end has no limit. */
const PriceRange = ({ order, base, onDone }: BotFormProps & { base: string }) => {
  const st = useStr();
  const symbol = useSymbolWithDefault(`${base}/${order.quote}`);
  // Read from the order on each render, whereas the state below takes it only as its starting
  // value. Typed text therefore survives an update of the bot.
  const set = rangeOf(order, base);
  const [range, setRange] = useState(set);
  const { top, bottom } = range;
  // Needs both ends, because an open end can't conflict with the other. Equal prices are wrong
  // too: with a top of 100, a bottom of 100 is refused and 99 is fine.
  const isUpsideDown =
    Number(top) > 0 && Number(bottom) > 0 && new SafeDecimal(bottom).greaterThanOrEqualTo(top);
  // The base is part of `what`, which keeps changes to different coins of the same bot apart.
  const save = () =>
    changeSetting(order, {
      what: `priceRange/${base}`,
      choice: range,
      send: (wanted, once) =>
        configureMartingaleStopPriceRange(
          order.id,
          base,
          { stop_scaling_price: wanted.top, stop_scaling_price_bottom: wanted.bottom },
          once,
        ),
      // Tells whether a record of the bot already contains the wanted range.
      isSo: (latest, wanted) => areSame(rangeOf(latest, base), wanted),
      done: st('running_stop_set'),
    });
  // Shared by both fields, so both are marked when the prices conflict, as either of them could be
  // the one to correct.
  const field = { precision: symbol.precision, suffix: symbol.quoteDisplay, isWrong: isUpsideDown };
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_price_range_title', { coin: coinName(base) })}
      action={st('bot_price_range_button')}
      isDisabled={isUpsideDown || areSame(range, set)}
      onSend={save}
    >
      <TradeInputV2
        {...field}
        label={st('running_range_top')}
        value={top}
        onTextChanged={(typed) => setRange({ top: typed, bottom })}
      />
      <TradeInputV2
        {...field}
        label={st('running_range_bottom')}
        value={bottom}
        onTextChanged={(typed) => setRange({ top, bottom: typed })}
      />
      <Notes notes={[isUpsideDown && { text: st('bot_price_range_wrong'), isWarning: true }]} />
      <Figures
        rows={[
          {
            title: st('grid_current_price'),
            value: <CurrentPrice base={base} quote={order.quote} shown={symbol} />,
          },
        ]}
      />
      <Notes notes={[{ text: st('bot_price_range_note') }]} />
    </ChangeSheet>
  );
};
export default PriceRange;
