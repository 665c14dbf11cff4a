import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { liqBeforeStopLoss } from '@/bot/change/liqBeforeStopLoss';
import { reducePosition, useReducePositionDetailInfo } from '@/bot/change/position/reduce';
import { checkInfoReason } from '@/bot/change/position/reduceRequests';
import { useAmountAndShare } from '@/bot/orderSize/useAmountAndShare';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { useSettledValue } from '@/change/useSettledValue';
import { AlertOb } from '@/component/alert/AlertOb';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { useChoice } from '@/component/form/FormScope';
import { marginFormat } from '@/market/pair/marginFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { reportPositionChange, riskConfirmations } from './riskConfirmations';
import { TriggerPrice } from './TriggerPrice';
import { useTriggerPrice } from './useTriggerPrice';

/** Reduces the position of a futures grid and returns its margin, immediately or at a price. */
const FuturesReduce = ({ order, grid, symbol, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  const [amount, setAmount] = useChoice('amount', '');
  // `isWaiting`: the position is reduced at a trigger price (`condition`), not immediately. `conflictingStop`: a stop that would
  // end the bot before that price is reached.
  const { isWaiting, condition, conflictingStop, ...trigger } = useTriggerPrice({
    order,
    grid,
    symbol,
    displayedPair,
  });
  const { baseDisplay: coin, quoteDisplay: quote, amount: decimals } = symbol;
  const isTyped = new SafeDecimal(amount).greaterThan(0);
  const isComplete = isTyped && trigger.isComplete;
  /** Only for `max_amount`, which is the same for any amount. */
  const limits = useReducePositionDetailInfo(order, { amount: '0' });
  const reduction = { amount, condition };
  const preview = useReducePositionDetailInfo(order, isComplete ? reduction : undefined);
  const { info } = preview;
  /** Undefined if the server would reject the reduction: its estimates are meaningless then. */
  const estimate = info?.check_result ? info : undefined;
  /** Part of the investment that returns to the balance, before its profit or loss. */
  const returnedInvestment = estimate?.estimate_investment;
  /**
   * Returns the amount that the user could read, not one that appeared right before the tap. `useSettledValue` compares the first
   * argument, and returns the second: here, both are the same.
   */
  const getDisplayedInvestment = useSettledValue(returnedInvestment, returnedInvestment, amount);
  const isLoading = isComplete && preview.isLoading;
  const maxAmount = limits.info?.max_amount;
  // A conflicting stop-loss is removed before the change, so there is nothing to warn about.
  const isLiquidatedFirst = conflictingStop !== 'stop-loss' && liqBeforeStopLoss(grid, estimate);
  const field = { text: amount, onChange: setAmount, decimals };
  const { share, setShare } = useAmountAndShare(field, { balance: maxAmount ?? 0 });
  /** Slider or buttons, as the user prefers. */
  const kind = useAppPreferences('percentageRateSetting');
  const position = new SafeDecimal(grid.position).abs();
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    info: estimate,
    titleAfter: st('bot_reduce_liquidation'),
  });
  const amountText = num(amount, { precision: decimals, coin });
  const inQuote = { ...marginFormat(order.quote), coin: quote };
  const moneyText = (value?: string) => value && num(value, inQuote);

  const send = async () => {
    const outcome = await reducePosition(
      order,
      reduction,
      // Asks for a confirmation if the loss leaves nothing to pay out.
      () =>
        AlertOb({
          title: st('gf_reduce_position_loss_gte_investment_error'),
          okText: st('bot_reduce'),
        }),
      reportPositionChange(conflictingStop, $st(isWaiting ? 'bot_reduce_waits' : 'bot_reduce_done')),
      { ...riskConfirmations(conflictingStop), displayedInvestment: getDisplayedInvestment() },
    );
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <AmountSheet
      id={order.id}
      title={st('bot_reduce_title')}
      onClose={onDone}
      tabs={trigger.tabs}
      amount={{
        label: st('bot_reduce_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        max: maxAmount,
        problem: info?.check_result === false ? checkInfoReason(info) : undefined,
      }}
      // Without its trigger price, a waiting reduction would have the same key as an immediate one.
      dedupeKey={trigger.lacksPrice ? undefined : reduction}
      preview={preview}
      rows={[
        {
          title: st('running_resume_position'),
          value: num(position, { precision: decimals, coin }),
        },
        {
          title: st('bot_reduce_part'),
          value:
            isTyped && !position.isZero()
              ? num(new SafeDecimal(amount).div(position), { style: 'percent', precision: 2 })
              : undefined,
        },
        {
          title: st('bot_reduce_most'),
          value: maxAmount && num(maxAmount, { precision: decimals, coin }),
          isLoading: limits.isLoading,
        },
        { title: st('bot_reduce_investment'), value: moneyText(returnedInvestment), isLoading },
        {
          title: st('bot_reduce_pnl'),
          value: estimate?.estimate_pnl && num(estimate.estimate_pnl, { ...inQuote, sign: 'always' }),
          tone: estimate && (Number(estimate.estimate_pnl) < 0 ? 'fall' : 'rise'),
          isLoading,
        },
        { title: st('word_you_get_about'), value: moneyText(estimate?.estimate_return), isLoading },
        ...liquidation,
      ]}
      notes={[
        isLiquidatedFirst && { text: st('running_liquidation_before_stop'), isWarning: true },
        // `invest_out_triggers`: reductions that wait for their price.
        isWaiting && grid.invest_out_triggers.length > 0 && { text: st('bot_reduce_replaces') },
        { text: st('bot_reduce_note') },
      ]}
      action={isTyped ? st('bot_reduce_button', { amount: amountText }) : st('bot_reduce')}
      onSend={() => void send()}
    >
      <FractionPicker
        label={st('bot_reduce_amount')}
        {...{ share, kind }}
        disabled={!Number(maxAmount)}
        onChange={setShare}
      />
      {isWaiting && <TriggerPrice {...trigger.field} />}
    </AmountSheet>
  );
};
export default FuturesReduce;
