/*
 * Renders the sheet that sets a paused spot grid trading again, with its range, the current price
 * and the amounts it holds. Unlike the futures sheet, it makes no check beforehand, so the button
 * depends only on whether a change to this bot is in progress. The request goes through
 * `changeBot`, and the sheet closes when that reports acceptance.
 */
import { map } from 'rxjs';
import { $st as textNow } from '@/base/texts/translate';
import { useTranslators } from '@/base/texts/numbers';
import { botInWork, changeBot } from '@/bot/futuresGrid/changeBot';
import { runningGridOf } from '@/bot/grid/outOfRange/adjustSpotGrid';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { setGridResume } from '@/trade_api/bots/botActions';
import { CurrentPrice } from '../pieces/CurrentPrice';
import { Figures } from '../pieces/Figures';
import { Matter } from '../pieces/Matter';
import { Notes } from '../pieces/Notes';
import type { BotFormProps } from '../pieces/openBotSheet';

/** Has a resting spot grid trade again. */
const GridOrderResume = ({ order, onDone }: BotFormProps) => {
  const { $st, $num } = useTranslators();
  const isBusy = useBusy(botInWork(order));
  const symbol = useSymbolWithDefault(order.symbol);
  // `precision` is for prices and `amount` for quantities of the base coin. The held quote amount
  // uses neither: it is given a fixed 8 places.
  const { baseDisplay, quoteDisplay, precision, amount } = symbol;
  // This can be undefined. The range and the holdings then have no value, but the sheet still
  // opens and can resume the bot, because the request needs only the order's id and type.
  const grid = runningGridOf(order);
  const resume = async () => {
    // The resume has no settings to choose, hence the empty object. `once` has to be handed on to
    // the request, and the server's answer is mapped to an empty object, so nothing from it
    // reaches `changeBot`.
    const { end } = await changeBot(
      order,
      'resume',
      {},
      (_, { send }) => send((once) => setGridResume(order.id, order.orderType, once).pipe(map(() => ({})))),
      tellEnd(textNow('running_resume_done')),
    );
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={$st('running_resume_title')}
      onClose={onDone}
      actions={[{ text: $st('running_resume_button'), onPress: () => void resume(), loading: isBusy }]}
    >
      <Matter>
        <Figures
          rows={[
            {
              title: $st('running_range'),
              value:
                grid &&
                `${$num(grid.low, { precision })} – ${$num(grid.high, { precision })} ${quoteDisplay}`,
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
      </Matter>
    </SheetFrame>
  );
};
export default GridOrderResume;
