import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isBeyondOpeningLimit, openingLimitOf, skipOpeningLimit } from '@/bot/change/start/openingLimit';
import { fractionOf } from '@/bot/create/formNumbers';
import { isPositive } from '@/bot/isPositive';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { useLatestPrice } from '@/market/ticker/latestPrice';

/**
 * Starts a waiting grid immediately. A grid can have an opening limit, the worst price at which it starts by itself. While the
 * price is beyond that limit, the grid waits.
 */
const QuickenSheet = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  /** Maximum slippage of the initial trade, in percent. */
  const [percent, setPercent] = useState('0.5');
  // Undefined once the grid has started, as `order` is updated while the sheet is open.
  const limit = openingLimitOf(order);
  const price = useLatestPrice(order);
  // When the grid starts, its record loses the limit, but the form stays until the response arrives. Without a limit, any price is
  // within it, and the form would say so. It therefore uses the limit from when the sheet opened.
  const recordWhenOpened = order.recordWhenOpened ?? order;
  // Both are false without a price.
  const isBeyondLimit = price !== undefined && isBeyondOpeningLimit(recordWhenOpened, price);
  const isWithinLimit = price !== undefined && !isBeyondLimit;
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_quicken_title')}
      action={st('bot_quicken_button')}
      alreadyDoneText={limit === undefined && st('running_start_done')}
      isDisabled={!isPositive(percent) || limit === undefined || !price || isWithinLimit}
      onSend={() => skipOpeningLimit(order, fractionOf(percent))}
    >
      <Notes
        notes={[
          isWithinLimit && { text: st('bot_quicken_within') },
          isBeyondLimit && { text: st('bot_quicken_warning'), isWarning: true },
        ]}
      />
      <ParamsList
        data={[
          {
            title: st('bot_quicken_limit'),
            value: limit && num(limit, { ...priceFormat(symbol), coin: symbol.quoteDisplay }),
          },
          currentPriceRow(order, symbol),
        ]}
      />
      <TradeInputV2
        label={st('bot_quicken_percent')}
        value={percent}
        onTextChanged={setPercent}
        precision={2}
        maxValue={5}
        suffix="%"
        isError={!isPositive(percent)}
      />
    </ChangeSheet>
  );
};
export default QuickenSheet;
