import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { liqBeforeStopLoss } from '@/bot/change/liqBeforeStopLoss';
import { reducePosition, useReducePositionDetailInfo } from '@/bot/change/position/reduce';
import { checkInfoReason } from '@/bot/change/position/reduceRequests';
import { useAmountAndShare } from '@/bot/orderSize/useAmountAndShare';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { useSettledText } from '@/change/useSettledValue';
import { AlertOb } from '@/component/alert/AlertOb';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { useChoice } from '@/component/form/FormScope';
import { marginFormat } from '@/market/pair/marginFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { reportPositionChange, riskConfirmations } from './riskConfirmations';
import { TriggerPrice } from './TriggerPrice';
import { useTriggerPrice } from './useTriggerPrice';

/** Largest amount by which the user can reduce the position. */
const useMaxAmount = (order: ExchangeOrder) => {
  // The server returns the maximum with each preview, so this one is for an amount of 0.
  const { info, isLoading } = useReducePositionDetailInfo(order, { amount: '0' });
  return { maxAmount: info?.max_amount, isLoadingMax: isLoading };
};

/** The server's preview of a reduction, with what the user gets back. Not requested without a `reduction`. */
const useReductionPreview = (
  order: ExchangeOrder,
  reduction: { amount: string; condition?: string } | undefined,
) => {
  const preview = useReducePositionDetailInfo(order, reduction);
  const { info } = preview;
  return {
    preview,
    /** Undefined if the server would reject the reduction: its estimates are meaningless then. */
    estimate: info?.check_result ? info : undefined,
    rejectionText: info?.check_result === false ? checkInfoReason(info) : undefined,
  };
};

/** Asks for a confirmation if the loss leaves nothing to pay out. */
const confirmLoss = () =>
  AlertOb({ title: $st('gf_reduce_position_loss_gte_investment_error'), okText: $st('bot_reduce') });

/** Reduces the position of a futures grid and returns its margin, immediately or at a price. */
const FuturesReduce = ({ order, grid, symbol, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  const [amount, setAmount] = useChoice('amount', '');
  // `isWaiting`: the position is reduced at a trigger price (`condition`), not immediately. `conflictingStop`: a stop that would
  // end the bot before that price is reached. After a confirmation, the change removes this stop.
  const { isWaiting, condition, conflictingStop, ...trigger } = useTriggerPrice({
    order,
    grid,
    symbol,
    displayedPair,
  });
  const { baseDisplay: coin, quoteDisplay: quote, amount: decimals } = symbol;
  const isTyped = new SafeDecimal(amount).greaterThan(0);
  const { maxAmount, isLoadingMax } = useMaxAmount(order);
  const reduction = { amount, condition };
  const isComplete = isTyped && trigger.isComplete;
  const { preview, estimate, rejectionText } = useReductionPreview(order, isComplete ? reduction : undefined);
  const { isLoading } = preview;
  // If the estimate changes right before the tap, the user has agreed to the previous one.
  const getReadInvestment = useSettledText(estimate?.estimate_investment, amount);
  const keepsStopLoss = conflictingStop !== 'stop-loss';
  /** The bot would be liquidated before it reaches its stop-loss. */
  const isLiquidatedFirst = keepsStopLoss && liqBeforeStopLoss(grid, estimate);
  const field = { text: amount, onChange: setAmount, decimals };
  const { share, setShare } = useAmountAndShare(field, { balance: maxAmount ?? 0 });
  /** Slider or buttons to choose a share of the position, as the user prefers. */
  const shareControl = useAppPreferences('percentageRateSetting');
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
      confirmLoss,
      reportPositionChange(conflictingStop, $st(isWaiting ? 'bot_reduce_waits' : 'bot_reduce_done')),
      { ...riskConfirmations(conflictingStop), displayedInvestment: getReadInvestment() },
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
        problem: rejectionText,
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
          isLoading: isLoadingMax,
        },
        { title: st('bot_reduce_investment'), value: moneyText(estimate?.estimate_investment), isLoading },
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
        share={share}
        kind={shareControl}
        disabled={!Number(maxAmount)}
        onChange={setShare}
      />
      {isWaiting && <TriggerPrice {...trigger.field} />}
    </AmountSheet>
  );
};
export default FuturesReduce;
