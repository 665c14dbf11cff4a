import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import {
  adjustGrid,
  adjustmentDedupeKeyOf,
  useAdjustParamsCheckInfo,
} from '@/bot/change/adjust/adjustFuturesGrid';
import { liqBeforeStopLoss } from '@/bot/change/liqBeforeStopLoss';
import { addFundsParams } from '@/bot/change/position/add';
import { checkInfoReason } from '@/bot/change/reasons';
import { sharedAdditionNotes } from '@/bot/copy/agreedShare';
import { isPureCMModeByOrder } from '@/bot/futuresGrid/orderMode';
import { AdjustParamsCheckReason } from '@/bot/futuresGrid/terms';
import { isPositive } from '@/bot/isPositive';
import { canCreateAgain, createAgain } from '@/bot/screens/change/actions/createAgain';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useTransferForm } from '@/bot/screens/change/money/useTransferForm';
import { InvestableBalance } from '@/bot/screens/components/InvestableBalance';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { reportPositionChange, riskConfirmations } from './riskConfirmations';
import { TriggerPrice } from './TriggerPrice';
import { useTriggerPrice } from './useTriggerPrice';

/** Returns the lower of two limits. Undefined while the first one is loading. */
const lowerLimit = (balance?: string, maxInvestment?: string) => {
  if (balance === undefined || !isPositive(maxInvestment)) return balance;
  return SafeDecimal.min(balance, maxInvestment).toFixed();
};

/** Adds money to a futures grid, immediately or at a price. The range stays the same. */
const FuturesAdd = ({ order, grid, symbol, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  const { amount, setAmount, isTyped, available } = useTransferForm(order);
  // The server calculates two previews. The first is only for the limits, which are the same for any amount, so it asks for 0.
  const limits = useAdjustParamsCheckInfo(order, addFundsParams(order, { investment: '0' })).info;
  // `isWaiting`: the money is added when the price reaches `condition`. `conflictingStop`: the stop-loss or take-profit, if the
  // price would reach it before `condition` and end the bot. After a confirmation, the change removes this stop.
  const { isWaiting, condition, conflictingStop, ...trigger } = useTriggerPrice({
    order,
    grid,
    symbol,
    displayedPair,
  });
  const coin = symbol.quoteDisplay;
  const decimals = getFuturesCoinPrecision(order.quote);

  const isComplete = isTyped && trigger.isComplete;
  const params = addFundsParams(order, { investment: amount, condition });
  // The second preview is for the entered amount: it returns problems, and the position afterwards.
  const preview = useAdjustParamsCheckInfo(order, isComplete ? params : undefined);
  const { info, isLoading } = preview;
  // Whether the bot would be liquidated before it reaches its stop-loss. Not checked if this change removes the stop-loss.
  const isLiquidatedFirst =
    conflictingStop !== 'stop-loss' && info?.check_result === true && liqBeforeStopLoss(grid, info);
  const minAmount = isPositive(limits?.min_investment) ? limits.min_investment : undefined;
  const maxAmount = lowerLimit(available, limits?.max_investment);
  // `AmountSheet` has its own error texts for amounts outside the limits.
  const isTooLow = minAmount !== undefined && new SafeDecimal(amount).lessThan(minAmount);
  const isTooHigh = maxAmount !== undefined && new SafeDecimal(amount).greaterThan(maxAmount);
  const isOutsideLimits = isTyped && (isTooLow || isTooHigh);
  /**
   * Amount to suggest if the position would lack margin: the entered one and the missing margin. It can still be too low, as a part
   * of it increases the position.
   */
  const sufficientAmount =
    info?.reason === AdjustParamsCheckReason.MARGIN_NOT_ENOUGH && isPositive(info.additional_investment)
      ? new SafeDecimal(amount)
          .plus(info.additional_investment)
          .toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL)
          .toFixed()
      : undefined;
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    titleAfter: st('grid_futures_deposited_es_liqui_price'),
  });
  // A new addition replaces the pending one.
  const hasPendingAddition = grid.invest_in_triggers.length > 0;
  const amountText = num(amount, { coin });
  const moneyText = (value?: string, rounding?: 'ceil' | 'floor') =>
    value && num(value, { precision: decimals, coin, rounding });
  const estimate = isComplete ? info : undefined;

  const linkOf = () => {
    if (sufficientAmount !== undefined)
      return {
        text: st('bot_add_suggested', { amount: num(sufficientAmount, { coin }) }),
        onPress: () => setAmount(sufficientAmount),
      };
    if (!canCreateAgain(order)) return undefined;
    // Users need another bot with the same settings if this one accepts no more money.
    const createSimilarBot = () => {
      onDone();
      createAgain(order);
    };
    return { text: st('bot_again'), onPress: createSimilarBot };
  };
  const send = async () => {
    if (!isWaiting && isPureCMModeByOrder(order)) report('add_quote_confirm', { source: 'app' });
    const doneNow = hasPendingAddition ? 'bot_add_done_instead' : 'bot_money_added';
    const done = isWaiting ? 'bot_add_waits' : doneNow;
    const outcome = await adjustGrid(
      order,
      params,
      reportPositionChange(conflictingStop, $st(done, { amount: amountText })),
      riskConfirmations(conflictingStop),
    );
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <AmountSheet
      id={order.id}
      title={st('bot_money_add')}
      onClose={onDone}
      tabs={trigger.tabs}
      amount={{
        label: st('bot_money_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        min: minAmount,
        max: maxAmount,
        problem: info?.check_result === false && !isOutsideLimits ? checkInfoReason(info) : undefined,
      }}
      // Without its trigger price, the change would look like an immediate one.
      dedupeKey={trigger.lacksPrice ? undefined : adjustmentDedupeKeyOf(params)}
      preview={preview}
      rows={[
        minAmount && { title: st('bot_money_least'), value: moneyText(minAmount, 'ceil') },
        maxAmount !== available && { title: st('bot_add_most'), value: moneyText(maxAmount, 'floor') },
        {
          title: st('futures_add_trades'),
          value: moneyText(estimate?.estimate_investment),
          isLoading: isComplete && isLoading,
        },
        {
          title: st('futures_add_reserve'),
          value: moneyText(estimate?.estimate_extra_margin),
          isLoading: isComplete && isLoading,
        },
        { title: st('bot_money_now'), value: num(grid.quote_investment, { precision: decimals, coin }) },
        {
          title: st('bot_money_after'),
          value: moneyText(info?.quote_investment_after),
          isLoading: isComplete && isLoading,
        },
        ...liquidation,
      ]}
      notes={[
        isLiquidatedFirst && { text: st('running_liquidation_before_stop'), isWarning: true },
        hasPendingAddition && { text: st('running_cancels_addition') },
        ...sharedAdditionNotes(order).map((text) => ({ text })),
      ]}
      link={linkOf()}
      action={isTyped ? st('margin_setting_add_button', { amount: amountText }) : st('bot_money_add')}
      onSend={() => void send()}
    >
      <InvestableBalance
        coin={order.quote}
        {...{ decimals, available }}
        value={amount}
        onChange={setAmount}
        onLeave={onDone}
      />
      {isWaiting && <TriggerPrice {...trigger.field} />}
    </AmountSheet>
  );
};
export default FuturesAdd;
