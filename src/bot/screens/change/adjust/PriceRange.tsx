/*
 * Edits the upper and lower price limit for one coin of a bot. The range read from the order
 * serves as the starting value of the fields and as the baseline for detecting a change. Saving is
 * possible only while the edited range differs from that baseline and isn't inverted.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { changePriceRange, isRangeInverted, isSameRange, priceRangeOf } from '@/bot/change/adjust/priceRange';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { coinName } from '@/market/pair/coinName';

/** Changes the price range in which a martingale buys one of its coins. Empty fields mean no limit. */
const PriceRange = ({ order, base, onDone }: BotFormProps & { base: string }) => {
  const st = useStr();
  const symbol = useSymbolWithDefault(`${base}/${order.quote}`);
  // Read from the order at each render, whereas the state below takes it only once. A later update
  // of the order therefore moves the baseline, but doesn't overwrite what the user has typed.
  const currentRange = priceRangeOf(order, base);
  const [range, setRange] = useState(currentRange);
  const { top, bottom } = range;
  const isInvalid = isRangeInverted(range);
  // Both fields share this, so an inverted range marks both of them, as either limit could be the
  // one to correct.
  const field = { precision: symbol.precision, suffix: symbol.quoteDisplay, isError: isInvalid };
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_price_range_title', { coin: coinName(base) })}
      action={st('word_save')}
      isDisabled={isInvalid || isSameRange(range, currentRange)}
      onSend={() => changePriceRange(order, base, range)}
    >
      <TradeInputV2
        {...field}
        label={st('bot_card_high')}
        value={top}
        onTextChanged={(price) => setRange({ top: price, bottom })}
      />
      <TradeInputV2
        {...field}
        label={st('bot_card_low')}
        value={bottom}
        onTextChanged={(price) => setRange({ top, bottom: price })}
      />
      <Notes notes={[isInvalid && { text: st('bot_price_range_wrong'), isWarning: true }]} />
      <ParamsList data={[currentPriceRow({ base, quote: order.quote }, symbol)]} />
      <Notes notes={[{ text: st('bot_price_range_note') }]} />
    </ChangeSheet>
  );
};
export default PriceRange;
