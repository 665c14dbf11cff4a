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

const profitOf = (bot?: ExchangeOrder) => (bot && totalProfitOf(bot)?.profit) ?? Number.NaN;

/** Sets the profit or loss at which a copy ends, independently of its leader. */
const CopyStop = ({ order, side, onDone }: BotFormProps & { side: CopyStopSide }) => {
  const st = useStr();
  const num = useNum();
  /** Profit or loss in the quote coin, both as a positive number; empty if not set. */
  const currentLevel = copyStopsOf(order)[side] ?? '';
  const [typedLevel, setTypedLevel] = useState(currentLevel);
  // `order` has no profits.
  const liveBot = useBotWithProfit(order.id);
  const earned = profitOf(liveBot);
  const coin = coinName(order.quote);
  const investment = String(order.exchangeCopyBotOrder?.group_info.quote_type_investment ?? '');
  /** Error text if the profit is unknown, or has already reached the level, so that the copy would end immediately. */
  const resultProblem = (result: number) => {
    if (!typedLevel) return undefined;
    if (Number.isNaN(result)) return st('error_code_FIGURE_UNKNOWN');
    const isReached = Number(typedLevel) <= (side === 'takeProfit' ? result : -result);
    return isReached ? st('running_stop_profit_reached') : undefined;
  };
  const problemOf = (bot?: ExchangeOrder) =>
    copyStopProblem(
      side,
      { amount: investment, takeProfit: '', stopLoss: '', [side]: typedLevel },
      'amount',
    ) ?? resultProblem(profitOf(bot));
  return (
    <StopLevelSheet
      bot={liveBot}
      {...{ order, side, currentLevel, typedLevel, problemOf, onDone }}
      onLevelTyped={setTypedLevel}
      unit={coin}
      earned={{
        title: st('bot_stop_earned'),
        value: readableProfit(num, earned, coin, { coin }),
      }}
      notes={[st('copy_stop_note')]}
      onSend={(level, problemNow) => changeCopyStop(order, side, level, problemNow)}
    />
  );
};
export default CopyStop;
