/*
 * Shows the range of a paused spot grid, the current price and the coins that the grid holds, and
 * resumes it when the user confirms. The sheet only builds the change; `changeSetting` runs it
 * with the request, the test for success and the final message that it gets from here.
 */
import { $st as textNow } from '@/base/texts/translate';
import { useTranslators } from '@/base/texts/numbers';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { changeSetting } from '@/bot/change/changeSetting';
import { runningGridOf } from '@/bot/grid/outOfRange/adjustSpotGrid';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { setGridResume } from '@/trade_api/bots/botActions';
import { ChangeSheet } from '../../../pieces/ChangeSheet';
import { CurrentPrice } from '../../../pieces/CurrentPrice';
import { Figures } from '../../../pieces/Figures';
import { Notes } from '../../../pieces/Notes';
import type { BotFormProps } from '../../../pieces/openBotSheet';
import { rangeText } from '../../../pieces/rangeText';

/** Has a resting spot grid trade again. */
const GridOrderResume = ({ order, onDone }: BotFormProps) => {
  const { $st, $num } = useTranslators();
  const symbol = useSymbolWithDefault(order.symbol);
  // `amount` is no quantity: it is the precision with which the base coin's amount is displayed.
  const { baseDisplay, quoteDisplay, amount } = symbol;
  // Can be empty, in which case the rows for the range and the holdings have no value, while the
  // price is still displayed.
  const grid = runningGridOf(order);
  const resume = () =>
    changeSetting(order, {
      what: 'resume',
      choice: {},
      send: (_, once) => setGridResume(order.id, order.orderType, once),
      // Any status other than paused counts as resumed, so this doesn't depend on which one
      // follows.
      isSo: ({ innerStatus }) => innerStatus !== OrderInnerStatus.paused,
      done: textNow('running_resume_done'),
    });
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={$st('running_resume_title')}
      action={$st('running_resume_button')}
      onSend={resume}
    >
      <Figures
        rows={[
          {
            title: $st('running_range'),
            value: grid && rangeText($num, symbol, grid.low, grid.high),
          },
          {
            title: $st('grid_current_price'),
            value: <CurrentPrice base={order.base} quote={order.quote} shown={symbol} />,
          },
          {
            title: $st('running_resume_holds'),
            value:
              grid &&
              `${$num(grid.baseAmount, { precision: amount, coin: baseDisplay })}\n${$num(grid.quoteAmount, { precision: 8, coin: quoteDisplay })}`,
          },
        ]}
      />
      <Notes notes={[{ text: $st('running_resume_spot_note') }]} />
    </ChangeSheet>
  );
};
/**
 * `showGridOrderResume` loads this module with `import()`, and takes the form from its default
 * export.
 */
export default GridOrderResume;
