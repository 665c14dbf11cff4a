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
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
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

/** Returns the lower of two limits. Undefined while the balance is loading. */
const lowerLimit = (balance?: string, maxInvestment?: string) => {
  if (balance === undefined || !isPositive(maxInvestment)) return balance;
  return SafeDecimal.min(balance, maxInvestment).toFixed();
};

/** Limits for the amount: the server's minimum and maximum, and the user's balance. */
const useAmountLimits = (order: ExchangeOrder, balance: string | undefined) => {
  // A preview for an amount of 0, as it contains the same limits for any amount.
  const { info } = useAdjustParamsCheckInfo(order, addFundsParams(order, { investment: '0' }));
  return {
    min: isPositive(info?.min_investment) ? info.min_investment : undefined,
    max: lowerLimit(balance, info?.max_investment),
  };
};

const isWithinLimits = (amount: string, { min, max }: ReturnType<typeof useAmountLimits>): boolean => {
  const isTooLow = min !== undefined && new SafeDecimal(amount).lessThan(min);
  const isTooHigh = max !== undefined && new SafeDecimal(amount).greaterThan(max);
  return !isTooLow && !isTooHigh;
};

/**
 * Amount to suggest if the position would lack margin: the entered one and the missing margin. It can still be too low, as a part
 * of it increases the position.
 */
const sufficientAmountOf = (
  amount: string,
  info: ReturnType<typeof useAdjustParamsCheckInfo>['info'],
  decimals: number,
): string | undefined =>
  info?.reason === AdjustParamsCheckReason.MARGIN_NOT_ENOUGH && isPositive(info.additional_investment)
    ? new SafeDecimal(amount)
        .plus(info.additional_investment)
        .toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL)
        .toFixed()
    : undefined;

/** Adds money to a futures grid, immediately or at a price. The range stays the same. */
const FuturesAdd = ({ order, grid, symbol, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  const { amount, setAmount, isTyped, available } = useTransferForm(order);
  const limits = useAmountLimits(order, available);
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
  const params = addFundsParams(order, { investment: amount, condition });
  // The server's preview of this addition: whether it is possible, and the position afterwards. Empty until the form is complete.
  const preview = useAdjustParamsCheckInfo(order, isTyped && trigger.isComplete ? params : undefined);
  const { info, isLoading } = preview;
  const keepsStopLoss = conflictingStop !== 'stop-loss';
  /** The bot would be liquidated before it reaches its stop-loss. */
  const isLiquidatedFirst = keepsStopLoss && info?.check_result === true && liqBeforeStopLoss(grid, info);
  const sufficientAmount = sufficientAmountOf(amount, info, decimals);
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
        ...limits,
        // For amounts outside the limits, `AmountSheet` has its own texts.
        problem:
          info?.check_result === false && isWithinLimits(amount, limits) ? checkInfoReason(info) : undefined,
      }}
      // Without its trigger price, the change would look like an immediate one.
      dedupeKey={trigger.lacksPrice ? undefined : adjustmentDedupeKeyOf(params)}
      preview={preview}
      rows={[
        limits.min && { title: st('bot_money_least'), value: moneyText(limits.min, 'ceil') },
        // The balance is visible below the amount, so only a lower maximum is shown here.
        limits.max !== available && { title: st('bot_add_most'), value: moneyText(limits.max, 'floor') },
        { title: st('futures_add_trades'), value: moneyText(info?.estimate_investment), isLoading },
        { title: st('futures_add_reserve'), value: moneyText(info?.estimate_extra_margin), isLoading },
        { title: st('bot_money_now'), value: num(grid.quote_investment, { precision: decimals, coin }) },
        { title: st('bot_money_after'), value: moneyText(info?.quote_investment_after), isLoading },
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
