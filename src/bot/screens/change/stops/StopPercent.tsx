import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { changePercentStop } from '@/bot/change/stops/changePercentStop';
import { hasOtherStop, type PercentStops, percentStopsOf } from '@/bot/change/stops/percentStops';
import { stopTextsOfBot } from '@/bot/futuresGrid/stopTexts';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { checkStopLoss, checkTakeProfit } from '@/bot/rebalance/stopPercent';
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

/** Profit in percent with which the stop is compared: that of the current round, or the total one. `NaN` if unknown. */
const profitPercentOf = (
  bot: ExchangeOrder | undefined,
  { isOpenRoundOnly }: { isOpenRoundOnly: boolean },
) => {
  const record = bot?.exchangeMTGOrder ?? bot?.exchangeSROrder;
  const roundPercent =
    record && 'unrealizedProfitPercent' in record ? record.unrealizedProfitPercent : undefined;
  return (isOpenRoundOnly ? roundPercent : record?.totalProfitPercent) ?? Number.NaN;
};

/**
 * Sheet that sets the take-profit or stop-loss of a bot. The bot ends at a profit or loss in percent of its investment, the level
 * of the stop: "5" is a profit of 5%, "-5" a loss.
 */
const StopPercent = ({ order, side, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const stops = percentStopsOf(order);
  // Spot martingales trade in rounds, and have two kinds of stop-loss: one for the total loss, and one for that of the current
  // round, without the profits of earlier ones. Setting one removes the other.
  const [isOpenRoundOnly, setOpenRoundOnly] = useChoice(
    'isOpenRoundOnly',
    side === 'stopLoss' && stops?.unrealizedStopLoss !== undefined,
  );
  const stop: keyof PercentStops = isOpenRoundOnly ? 'unrealizedStopLoss' : side;
  /** The level that is set now. Empty if there is none. */
  const currentLevel = stops?.[stop] ?? '';
  // The user types the level without its sign, which `isLoss` contains. Both start with the current level. They don't change when
  // the user switches between the two kinds of stop-loss.
  const [{ enteredPercent: typedLevel, isLoss }, setEntered] = useChoice('percent', {
    enteredPercent: currentLevel.replace('-', ''),
    // A positive stop-loss secures a part of the profit.
    isLoss: side === 'stopLoss' && !isPositive(currentLevel),
  });
  const newLevel = typedLevel && `${isLoss ? '-' : ''}${typedLevel}`;
  const botWithProfit = useBotWithProfit(order.id);
  /** Gain or loss at the entered level. Unknown with extra margin, which can be part of the investment. */
  const resultsAtStop = () => {
    const totals = botWithProfit && totalsOf(botWithProfit);
    if (!totals || !isPositive(typedLevel) || isPositive(toOptionalText(botData(order).extra_margin)))
      return [];
    return percentResultRows({ ...totals, percent: newLevel }, num);
  };
  /**
   * Error text for the entered level, such as a take-profit below the current profit. `StopLevelSheet` calls this with the
   * displayed bot, and right before the request with the latest one.
   */
  const problemOf = (bot?: ExchangeOrder) => {
    if (!newLevel) return undefined;
    const profitPercent = profitPercentOf(bot, { isOpenRoundOnly });
    if (Number.isNaN(profitPercent)) return st('error_code_FIGURE_UNKNOWN');
    return side === 'takeProfit'
      ? checkTakeProfit(newLevel, profitPercent)
      : checkStopLoss(newLevel, profitPercent);
  };
  return (
    <StopLevelSheet
      bot={botWithProfit}
      {...{ order, side, currentLevel, typedLevel, newLevel, problemOf, onDone }}
      // For futures martingales, other apps can set a price or an amount instead of a percentage. It is shown as a text.
      otherStopText={hasOtherStop(order, side) ? stopTextsOfBot(order)[side] : ''}
      onLevelTyped={(text) => setEntered({ enteredPercent: text, isLoss })}
      sign={
        side === 'stopLoss' && (
          <SignButton
            isMinus={isLoss}
            onPress={() => setEntered({ enteredPercent: typedLevel, isLoss: !isLoss })}
          />
        )
      }
      unit="%"
      earned={{
        title: st(isOpenRoundOnly ? 'bot_card_floating' : 'bot_stop_earned'),
        value: num(new SafeDecimal(profitPercentOf(botWithProfit, { isOpenRoundOnly })).div(100), {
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
      {/* `withRoundStop`: the bot has both kinds of stop-loss. */}
      {side === 'stopLoss' && kindOf(order.orderType)?.service.percentStopFormat === 'withRoundStop' && (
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
