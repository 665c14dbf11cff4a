/*
 * Shows one of two forms for a hedge, for its margin or for its profit. Both take the amount from
 * `useTransferForm`, ask the server for a preview of it, and pass that preview to
 * `useHedgeLiquidation` for rows and warnings about the liquidation. `AmountSheet` displays the
 * result and calls `onSend`, which creates the callbacks with `trackTransfer` and hands them to
 * the request. The margin form works in both directions, while the profit form only withdraws and
 * also takes off the leader's share of a copied bot.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { TransferType } from '@/base/trade/orderTypes';
import {
  useCheckInfo as useProfitPreview,
  useHedgeGridMarginCheckInfo as useMarginPreview,
} from '@/bot/change/money/hedgeTransfers';
import { marginRequestOf, transferMargin } from '@/bot/change/money/margin';
import { profitRequestOf, withdrawProfit } from '@/bot/change/money/withdrawProfit';
import { dueToLeaderAtWithdrawal } from '@/bot/copy/amountDueToLeader';
import { readableAmount, readableFee } from '@/bot/detail/records/readableAmounts';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { isFollow } from '@/bot/read/follows';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { FuturesFunds } from '@/bot/screens/components/FuturesFunds';
import { coinName } from '@/market/pair/coinName';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { receivedAmountText } from './receivedAmountText';
import { showWithdrawnProfit } from './showWithdrawnProfit';
import { trackTransfer } from './trackTransfer';
import { transferHistoryLink } from './transferHistoryLink';
import { useHedgeLiquidation } from './useHedgeLiquidation';
import { useTransferForm } from './useTransferForm';

/**
 * Indexed by the direction of the form, so both entries need the same keys. `as const` keeps the
 * text keys as literal types.
 */
const marginTexts = {
  in: {
    max: 'trade_available_margin',
    note: 'margin_setting_add_note',
    done: 'bot_money_added',
    failed: 'margin_setting_additional_failed',
  },
  out: {
    max: 'margin_setting_reduced_margin_available',
    note: 'margin_setting_reduce_note',
    done: 'bot_money_taken',
    failed: 'bot.margin.withdraw.error.desc',
  },
} as const;

/** Adds margin to a hedge, or withdraws it: the user selects the direction with tabs. */
const HedgeMargin = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  // `available` is the money that can be added. It is undefined until it has loaded, which the row
  // for the maximum shows as loading.
  const { direction, isAdding, amount, setAmount, actionWith, available, tabs } = useTransferForm(order);
  const texts = marginTexts[direction];
  const coin = coinName(order.quote);
  const decimals = getFuturesCoinPrecision(order.quote);
  const preview = useMarginPreview(order, { direction, amount });
  // The maximum withdrawal has a request of its own, with the amount 0, so that it stays visible while the other preview loads.
  const maxPreview = useMarginPreview(order, { direction, amount: '0' });
  // An addition is limited by the user's own money, a withdrawal by what the server lets the hedge
  // give up. Either can be undefined while it loads.
  const maxAmount = isAdding ? available : maxPreview.info?.max_amount;
  // Gets the preview for the typed amount, not the one for the maximum, so the rows belong to the
  // transfer that would be sent.
  const liquidation = useHedgeLiquidation(order, preview);
  const amountText = num(amount, { coin });
  return (
    <AmountSheet
      id={order.id}
      title={st('margin_setting_title')}
      onClose={onDone}
      tabs={tabs}
      amount={{
        label: st('bot_money_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        max: maxAmount,
      }}
      dedupeKey={marginRequestOf(order, { direction, amount })}
      preview={preview}
      rows={[
        {
          title: st(texts.max),
          value: maxAmount && num(maxAmount, { precision: decimals, coin }),
          isLoading: isAdding ? available === undefined : maxPreview.isLoading,
        },
        ...liquidation.rows,
      ]}
      notes={[...liquidation.warnings, { text: st(texts.note) }]}
      link={transferHistoryLink(order, 'margin', onDone)}
      action={actionWith(amountText)}
      onSend={() => {
        // The texts are made when the user sends, so the success message names the amount that was
        // sent even if the form changes afterwards.
        const { onAccepted, onOutcome } = trackTransfer(
          {
            type: TransferType.margin,
            direction,
            coin,
            done: st(texts.done, { amount: amountText }),
            failed: st(texts.failed),
          },
          onDone,
        );
        // The promise isn't awaited, as the result arrives through the two callbacks. Direction
        // and amount are the same as in `dedupeKey` above, so the key describes this very request.
        void transferMargin(order, { direction, amount }, onAccepted, onOutcome);
      }}
    >
      {isAdding && <FuturesFunds coin={order.quote} {...{ amount, available }} />}
    </AmountSheet>
  );
};

/** Number of decimals of profits, and the smallest amount with them. */
const profitDecimals = 8;
/**
 * Must match `profitDecimals`: 1e-8 is 0.00000001, one unit of the eighth decimal.
 */
const minProfit = 1e-8;

/** Withdraws profit from a hedge. */
const HedgeProfit = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  // Profit can't be added, so the form starts with `out`, and its tabs aren't used.
  const { amount, setAmount, actionWith } = useTransferForm(order, { initialDirection: 'out' });
  const coin = coinName(order.quote);
  const preview = useProfitPreview(order, amount);
  // The maximum has a request of its own, with the amount 0, so that it stays visible while the other preview loads.
  const maxPreview = useProfitPreview(order, '0');
  const maxAmount = maxPreview.info?.max_amount;
  // False until the maximum has loaded, so the note doesn't flash up early. The text "0" is truthy
  // and then counts as no profit, as does "0.000000009", whereas "0.00000001" can still be
  // withdrawn.
  const hasNoProfit = Boolean(maxAmount) && Number(maxAmount) < minProfit;
  const liquidation = useHedgeLiquidation(order, preview);
  const amountText = readableAmount(num, amount, coin);
  // Users who copy a bot pay a share of the withdrawn profit to its owner, the leader. The share depends on the price. It is `NaN`
  // while unknown, which blocks the withdrawal.
  const liveBot = useBotWithProfit(order.id) ?? order;
  // Whether there is a leader is read from the order itself, while the size of the share is
  // computed from the live bot, if there is one.
  const hasLeaderShare = isFollow(order);
  // The user's own bots get 0 and not an undefined value, so the check with `isNaN` never blocks
  // them. For copies, the problem is only shown for an amount above 0, so an empty field causes no
  // message.
  const leaderAmount = hasLeaderShare ? dueToLeaderAtWithdrawal(liveBot, amount) : new SafeDecimal(0);
  // If 10 are withdrawn and the leader gets 1, this text names 9. The button still names the whole
  // 10, as that is the amount requested.
  const receivedText = hasLeaderShare
    ? receivedAmountText(order, readableAmount(num, new SafeDecimal(amount).minus(leaderAmount), coin))
    : amountText;
  return (
    <AmountSheet
      id={order.id}
      title={st('redeem_grid_profit')}
      onClose={onDone}
      amount={{
        label: st('bot_money_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals: profitDecimals,
        max: maxAmount,
      }}
      dedupeKey={profitRequestOf(order, amount)}
      blockingProblem={Number(amount) > 0 && leaderAmount.isNaN() ? st('copy_share_not_told') : undefined}
      preview={preview}
      rejectionText={st('grid_futures_cur_profit_check_error')}
      rows={[
        {
          title: st('margin_setting_reduced_margin_available'),
          value: maxAmount && num(maxAmount, { precision: profitDecimals, coin }),
          isLoading: maxPreview.isLoading,
        },
        hasLeaderShare && {
          title: st('copy_leaders_share'),
          value: Number(amount) > 0 ? readableFee(num, leaderAmount, coin) : undefined,
        },
        ...liquidation.rows,
      ]}
      notes={[...liquidation.warnings, hasNoProfit && { text: st('grid_futures_can_not_withdraw_info') }]}
      link={transferHistoryLink(order, 'profit', onDone)}
      action={actionWith(amountText)}
      onSend={() => {
        // The success text and the celebration both use what the user receives after the leader's
        // share.
        const { onAccepted, onOutcome } = trackTransfer(
          {
            type: TransferType.profit,
            direction: 'out',
            coin,
            done: st('bot_money_taken', { amount: receivedText }),
            // A function, so nothing is shown at this point: `trackTransfer` gets it along with
            // the texts.
            celebrate: () => showWithdrawnProfit(order, receivedText),
            failed: st('bot_money_take_failed'),
          },
          onDone,
        );
        // Sends the whole amount, including the leader's share, which isn't subtracted here.
        void withdrawProfit(order, amount, onAccepted, onOutcome);
      }}
    />
  );
};

/** Moves margin or profit of a hedge: a futures bot with two grids, a long and a short one, which share the money. */
const HedgeMoney = ({ of, ...props }: BotFormProps & { of: 'margin' | 'profit' }) =>
  of === 'profit' ? <HedgeProfit {...props} /> : <HedgeMargin {...props} />;
/**
 * Each form is a component of its own, so the hooks of either run in a fixed order whatever `of`
 * is.
 */
export default HedgeMoney;
