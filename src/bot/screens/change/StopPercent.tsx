/*
 * Sets, changes or removes the percentage of gain or loss at which a bot ends. `side` chooses the
 * texts and the stop, and for the stop loss of a martingale, tabs switch between the whole bot and
 * its open position, which have separate stops. The typed percentage is checked against what the
 * bot has earned so far, and a problem blocks the button. Saving and removing use the same
 * request, and the sheet closes once it is accepted.
 */
import { useState } from 'react';
import { useTranslators } from '@/base/texts/numbers';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { changePercentStop, type PercentStops, percentStopsOf } from '@/bot/change/percentStops';
import { botInWork } from '@/bot/change/changeBot';
import { isPositive } from '@/bot/isPositive';
import { checkStopPercents } from '@/bot/rebalance/stopPercent';
import { useBusy } from '@/component/change/busy';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useValuedBot } from '@/trade_api/live/valuedBots';
import { Figures } from '../running/pieces/Figures';
import { Matter } from '../running/pieces/Matter';
import { Notes } from '../running/pieces/Notes';
import type { BotFormProps } from '../running/pieces/openBotSheet';

/**
 * `as const` keeps the text keys as literal types instead of plain strings.
 */
const words = {
  takeProfit: {
    title: 'running_stop_tp_title',
    button: 'running_stop_tp_button',
    label: 'bot_stop_gain',
    note: 'running_stop_tp_note',
  },
  stopLoss: {
    title: 'running_stop_sl_title',
    button: 'running_stop_sl_button',
    label: 'bot_stop_loss',
    note: 'running_stop_sl_note',
  },
} as const;

interface Props extends BotFormProps {
  /**
   * The stop for the open position isn't a side of its own: it is reached through the tabs of
   * `stopLoss`.
   */
  side: 'takeProfit' | 'stopLoss';
}

/** Ends a bot once it has gained or lost a share of its investment. */
const StopPercent = ({ order, side, onDone }: Props) => {
  const { $st, $num } = useTranslators();
  const isBusy = useBusy(botInWork(order));
  const stops = percentStopsOf(order);
  // Opens on the tab for the open position if that stop is set, even if the one for the whole bot
  // is set as well.
  const [isOpenOnly, setOpenOnly] = useState(side === 'stopLoss' && stops?.unrealizedStopLoss !== undefined);
  // The field of the bot's stops that this sheet reads and writes. It follows the tab.
  const stop: keyof PercentStops = isOpenOnly ? 'unrealizedStopLoss' : side;
  // Empty if this stop isn't set, and then there is no button for removing it.
  const set = stops?.[stop] ?? '';
  const [percent, setPercent] = useState(set);
  const { totalProfitPercent, unrealizedProfitPercent } = useValuedBot(order.id)?.exchangeMTGOrder ?? {};
  // Has to match the tab, as a stop on the open position is measured by the unrealized profit
  // alone. The value is in percent, and the percent style multiplies by 100, so the row divides
  // first: 12.5 becomes 0.125 and is shown as 12.5% with a plus sign. It is undefined while the
  // bot's value isn't known.
  const earned = isOpenOnly ? unrealizedProfitPercent : totalProfitPercent;
  // The percentage is passed under the name of the side, so both tabs of the stop loss are checked
  // as `stopLoss`, each with its own `earned`.
  const problem = checkStopPercents({ [side]: percent, earned });
  const { title, button, label, note } = words[side];
  // Takes the percentage as an argument because removing sends an empty text, whatever is in the
  // field.
  const send = async (wanted: string) => {
    const { end } = await changePercentStop(order, stop, wanted);
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={$st(title)}
      onClose={onDone}
      actions={[
        ...(set
          ? [{ text: $st('running_stop_remove'), onPress: () => void send(''), disabled: isBusy }]
          : []),
        {
          text: $st(button),
          // Removing has its own button, so this one requires a positive percentage that differs
          // from the one already set.
          onPress: () => void send(percent),
          loading: isBusy,
          disabled: !isPositive(percent) || percent === set || problem !== undefined,
        },
      ]}
    >
      <Matter>
        {side === 'stopLoss' && order.orderType === ExchangeOrderType.martingale && (
          <SliderTopBar
            items={[{ title: $st('martingale_stop_whole') }, { title: $st('martingale_stop_open') }]}
            index={isOpenOnly ? 1 : 0}
            onSelected={(index) => setOpenOnly(index === 1)}
          />
        )}
        <TradeInputV2
          label={$st(label)}
          value={percent}
          onTextChanged={setPercent}
          precision={2}
          suffix="%"
          isWrong={problem !== undefined}
        />
        <Notes notes={[problem !== undefined && { text: problem, isWarning: true }]} />
        <Figures
          rows={[
            {
              title: $st(isOpenOnly ? 'bot_card_floating' : 'bot_stop_earned'),
              value:
                earned === undefined
                  ? undefined
                  : $num(new SafeDecimal(earned).div(100), {
                      style: 'percent',
                      precision: 2,
                      sign: 'always',
                    }),
            },
          ]}
        />
        <Notes notes={[isOpenOnly && { text: $st('martingale_stop_open_text') }, { text: $st(note) }]} />
      </Matter>
    </SheetFrame>
  );
};
export default StopPercent;
