import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import {
  changePercentStop,
  hasOtherStop,
  type PercentStops,
  percentStopsOf,
} from '@/bot/change/stops/percentStops';
import { stopTextsOf } from '@/bot/futuresGrid/stopTexts';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { checkStopLoss, checkStopPercents } from '@/bot/rebalance/stopPercent';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { percentResultRows } from '@/bot/screens/components/stops/resultRows';
import { SignButton } from '@/bot/screens/components/stops/SignButton';
import { useChoice } from '@/component/form/FormScope';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { StopLevelSheet } from './StopLevelSheet';

interface Props extends BotFormProps {
  side: 'takeProfit' | 'stopLoss';
}

/** Sheet that sets the take-profit or stop-loss of a bot: the bot ends at this profit or loss, in percent of its investment. */
const StopPercent = ({ order, side, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const stops = percentStopsOf(order);
  /**
   * Spot martingales (`ofRounds`) trade in rounds, and have two kinds of stop-loss: one for the total loss, and one for that of the
   * current round, without the profits of earlier ones. Setting one removes the other.
   */
  const [isOpenRoundOnly, setOpenRoundOnly] = useChoice(
    'isOpenRoundOnly',
    side === 'stopLoss' && stops?.unrealizedStopLoss !== undefined,
  );
  const stop: keyof PercentStops = isOpenRoundOnly ? 'unrealizedStopLoss' : side;
  /** Percentage that is set now. Empty if there is none. */
  const savedPercent = stops?.[stop] ?? '';
  // For futures martingales, other apps can set a price or an amount instead of a percentage. It is shown as a text.
  const otherStopText = hasOtherStop(order, side) ? stopTextsOf(order)[side] : '';
  const [{ enteredPercent, isLoss }, setEntered] = useChoice('percent', {
    // Typed without a sign: `isLoss` has it.
    enteredPercent: savedPercent.replace('-', ''),
    // A positive stop-loss secures a part of the profit.
    isLoss: side === 'stopLoss' && !(Number(savedPercent) > 0),
  });
  /** The entered percentage with its sign, negative for a loss. */
  const percent = enteredPercent && `${isLoss ? '-' : ''}${enteredPercent}`;
  /** Profit in percent with which the stop is compared. `NaN` if unknown. */
  const profitPercentOf = (bot?: ExchangeOrder) => {
    const record = bot?.exchangeMTGOrder ?? bot?.exchangeSROrder;
    const roundPercent =
      record && 'unrealizedProfitPercent' in record ? record.unrealizedProfitPercent : undefined;
    const percentToCompare = isOpenRoundOnly ? roundPercent : record?.totalProfitPercent;
    return percentToCompare ?? Number.NaN;
  };
  const liveBot = useBotWithProfit(order.id);
  const currentProfitPercent = profitPercentOf(liveBot);
  /** Gain or loss at the entered level. Unknown with extra margin, which can be part of the investment. */
  const resultsAtStop = () => {
    const totals = liveBot && totalsOf(liveBot);
    if (!totals || !isPositive(enteredPercent) || isPositive(toOptionalText(botData(order).extra_margin)))
      return [];
    return percentResultRows({ ...totals, percent }, num);
  };
  /** Error text for the entered percentage, such as a take-profit below the current profit. */
  const problemOf = (bot?: ExchangeOrder) => {
    const profitPercent = profitPercentOf(bot);
    if (Number.isNaN(profitPercent)) return percent ? st('error_code_FIGURE_UNKNOWN') : undefined;
    if (side === 'takeProfit') return checkStopPercents({ takeProfit: percent, earned: profitPercent });
    return percent ? checkStopLoss(percent, profitPercent) : undefined;
  };
  return (
    <StopLevelSheet
      bot={liveBot}
      {...{ order, side, onDone }}
      currentLevel={savedPercent}
      otherStopText={otherStopText}
      typedLevel={enteredPercent}
      onLevelTyped={(text) => setEntered({ enteredPercent: text, isLoss })}
      newLevel={percent}
      sign={
        side === 'stopLoss' && (
          <SignButton isMinus={isLoss} onPress={() => setEntered({ enteredPercent, isLoss: !isLoss })} />
        )
      }
      unit="%"
      problemOf={problemOf}
      earned={{
        title: st(isOpenRoundOnly ? 'bot_card_floating' : 'bot_stop_earned'),
        value: num(new SafeDecimal(currentProfitPercent).div(100), {
          style: 'percent',
          precision: 2,
          sign: 'always',
        }),
      }}
      results={resultsAtStop()}
      notes={[
        // The text is about a loss.
        ...(isOpenRoundOnly && isLoss ? [st('martingale_stop_open_text')] : []),
        st(side === 'takeProfit' ? 'running_stop_tp_note' : 'running_stop_sl_note'),
      ]}
      onSend={(level, problemNow) => changePercentStop(order, stop, level, problemNow)}
    >
      {side === 'stopLoss' && kindOf(order.orderType)?.service.percentStops === 'ofRounds' && (
        <SliderTopBar
          items={[{ title: st('martingale_stop_whole') }, { title: st('martingale_stop_open') }]}
          index={isOpenRoundOnly ? 1 : 0}
          onSelected={(index) => setOpenRoundOnly(index === 1)}
        />
      )}
    </StopLevelSheet>
  );
};
export default StopPercent;
