import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { changeCopyStop, type CopyStopSide, copyStopsOf } from '@/bot/change/stops/copyStops';
import { copyStopProblem } from '@/bot/copy/copyStopProblem';
import { readableProfit } from '@/bot/detail/records/readableAmounts';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { coinName } from '@/market/pair/coinName';
import { StopLevelSheet } from './StopLevelSheet';

/** Total profit of the copy, negative for a loss. `NaN` if unknown. */
const profitOf = (bot?: ExchangeOrder) => (bot && totalProfitOf(bot)?.profit) ?? Number.NaN;

/** Sets the profit or loss at which a copy ends, independently of its leader. */
const CopyStop = ({ order, side, onDone }: BotFormProps & { side: CopyStopSide }) => {
  const st = useStr();
  const num = useNum();
  /** Profit or loss in the quote coin, both as a positive number; empty if not set. */
  const currentLevel = copyStopsOf(order)[side] ?? '';
  const [typedLevel, setTypedLevel] = useState(currentLevel);
  // `order` has no profits.
  const botWithProfit = useBotWithProfit(order.id);
  const coin = coinName(order.quote);
  /** Error text if the level is invalid, such as a loss above the investment. */
  const levelProblem = () => {
    const investment = String(order.exchangeCopyBotOrder?.group_info.quote_type_investment ?? '');
    const stops = { takeProfit: '', stopLoss: '', [side]: typedLevel };
    // The last argument is the unit of the level: an amount, not a percentage.
    return copyStopProblem(side, { amount: investment, ...stops }, 'amount');
  };
  /** Error text if the profit is unknown, or has already reached the level, so that the copy would end immediately. */
  const profitProblem = (profit: number) => {
    if (!typedLevel) return undefined;
    if (Number.isNaN(profit)) return st('error_code_FIGURE_UNKNOWN');
    const isReached = Number(typedLevel) <= (side === 'takeProfit' ? profit : -profit);
    return isReached ? st('running_stop_profit_reached') : undefined;
  };
  return (
    <StopLevelSheet
      bot={botWithProfit}
      {...{ order, side, currentLevel, typedLevel, onDone }}
      onLevelTyped={setTypedLevel}
      problemOf={(bot) => levelProblem() ?? profitProblem(profitOf(bot))}
      unit={coin}
      earned={{
        title: st('bot_stop_earned'),
        value: readableProfit(num, profitOf(botWithProfit), coin, { coin }),
      }}
      notes={[st('copy_stop_note')]}
      // `problemNow` calls `problemOf` with the latest profit, right before the request.
      onSend={(level, problemNow) => changeCopyStop(order, side, level, problemNow)}
    />
  );
};
export default CopyStop;
