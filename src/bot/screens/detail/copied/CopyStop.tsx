/*
 * Lets a user set, change or remove one stop of a copy, chosen by `side`. The typed level passes
 * two checks on every render, one against the invested amount and one against what the copy has
 * earned so far, and a problem from either disables the confirm button. Both buttons go through
 * the same request, and the sheet closes itself only when that request is accepted.
 */
import { useState } from 'react';
import { useTranslators } from '@/base/texts/numbers';
import { coinName } from '@/bot/card/figureTexts';
import { botInWork } from '@/bot/change/changeBot';
import { stopProblem } from '@/bot/copy/stopProblem';
import { changeCopyStop, type CopyStopSide, copyStopsOf } from '@/bot/detail/copyStops';
import { gainOf } from '@/bot/detail/gainOf';
import { isPositive } from '@/bot/isPositive';
import { useBusy } from '@/component/change/busy';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useValuedBot } from '@/trade_api/live/valuedBots';
import { Figures } from '../../running/pieces/Figures';
import { Matter } from '../../running/pieces/Matter';
import { Notes } from '../../running/pieces/Notes';
import type { BotFormProps } from '../../running/pieces/openBotSheet';

const words = {
  takeProfit: { title: 'running_stop_tp_title', button: 'running_stop_tp_button', label: 'bot_stop_gain' },
  stopLoss: { title: 'running_stop_sl_title', button: 'running_stop_sl_button', label: 'bot_stop_loss' },
} as const;

/** Ends a copy once it has gained or lost a sum, whatever its leader does. */
const CopyStop = ({ order, side, onDone }: BotFormProps & { side: CopyStopSide }) => {
  const { $st, $num } = useTranslators();
  const isBusy = useBusy(botInWork(order));
  // An empty value means that no stop is set, which also hides the remove button. The stored level
  // is compared with the typed one later, so an unchanged level can't be sent again.
  const set = copyStopsOf(order)[side];
  const [level, setLevel] = useState(set);
  const valued = useValuedBot(order.id);
  const earned = valued && gainOf(valued)?.profit;
  const coin = coinName(order.quote);
  const invested = String(order.exchangeCopyBotOrder?.group_info.quote_type_investment ?? '');
  // A loss is typed as a positive number, so the profit is negated for it. With -25 earned, a
  // stop-loss of 20 gives 20 <= 25 and counts as reached, while 30 doesn't. Until the live value
  // is known, nothing counts as reached.
  const isReached = earned !== undefined && Number(level) <= (side === 'takeProfit' ? earned : -earned);
  // The check for an empty level is needed because `Number('')` is 0, which would count as reached
  // for any copy in profit.
  const problem =
    stopProblem(side, { amount: invested, takeProfit: '', stopLoss: '', [side]: level }, true) ??
    (level && isReached ? $st('running_stop_profit_reached') : undefined);
  const { title, button, label } = words[side];
  // An empty string removes the stop. After any other end than `accepted` the sheet stays open and
  // keeps the typed level.
  const send = async (wanted: string) => {
    const { end } = await changeCopyStop(order, side, wanted);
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
          onPress: () => void send(level),
          loading: isBusy,
          disabled: !isPositive(level) || level === set || problem !== undefined,
        },
      ]}
    >
      <Matter>
        <TradeInputV2
          label={$st(label)}
          value={level}
          onTextChanged={setLevel}
          precision={2}
          suffix={coin}
          isWrong={problem !== undefined}
        />
        <Notes notes={[problem !== undefined && { text: problem, isWarning: true }]} />
        <Figures
          rows={[
            {
              title: $st('bot_stop_earned'),
              value: earned === undefined ? undefined : $num(earned, { precision: 2, sign: 'always', coin }),
            },
          ]}
        />
        <Notes notes={[{ text: $st('copy_stop_note') }]} />
      </Matter>
    </SheetFrame>
  );
};
export default CopyStop;
