import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { TransferType } from '@/base/trade/orderTypes';
import { stopLossWarning } from '@/bot/change/money/hedgeStopWarning';
import { useCheckInfo, useHedgeGridMarginCheckInfo } from '@/bot/change/money/hedgeTransfers';
import { marginTransfer, transferMargin } from '@/bot/change/money/margin';
import { profitTransfer, withdrawProfit } from '@/bot/change/money/withdrawProfit';
import { leaderProfitShare } from '@/bot/copy/amountDueToLeader';
import { readableAmount, readableFee } from '@/bot/detail/records/readableAmounts';
import { liquidationTip } from '@/bot/futuresGrid/hedge/hedgeWarnings';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { formatLiqPrice } from '@/bot/futuresGrid/liquidationText';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { FuturesFunds } from '@/bot/screens/components/FuturesFunds';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { receivedAmountText } from './receivedAmountText';
import { showWithdrawnProfit } from './showWithdrawnProfit';
import { trackTransfer } from './trackTransfer';
import { transferHistoryLink } from './transferHistoryLink';
import { useTransferForm } from './useTransferForm';

const { margin, profit } = TransferType;
const textsByOperation = {
  addMargin: {
    done: 'bot_money_added',
    failed: 'margin_setting_additional_failed',
  },
  withdrawMargin: {
    done: 'bot_money_taken',
    failed: 'bot.margin.withdraw.error.desc',
  },
  withdrawProfit: {
    done: 'bot_money_taken',
    failed: 'bot_money_take_failed',
  },
} as const;
/** Smallest unit of a coin. */
const minUnit = 1e-8;

interface PreviewedTransfer {
  isProfit: boolean;
  direction: 'in' | 'out';
  amount: string;
}

/** Preview of the transfer. Both hooks are always called; the one that gets no amount sends no request. */
const useMoneyPreview = (order: ExchangeOrder, { isProfit, direction, amount }: PreviewedTransfer) => {
  const marginPreview = useHedgeGridMarginCheckInfo(order, isProfit ? undefined : { direction, amount });
  const profitPreview = useCheckInfo(order, isProfit ? amount : undefined);
  return isProfit ? profitPreview : marginPreview;
};

/**
 * Sheet for three operations on a hedge: adding margin, withdrawing margin (both `of="margin"`), and withdrawing profit
 * (`of="profit"`). A hedge is a futures bot with two grids, a long and a short one, which share the money.
 */
const HedgeMoney = ({ order, of, onDone }: BotFormProps & { of: 'margin' | 'profit' }) => {
  const st = useStr();
  const num = useNum();
  const isProfit = of === 'profit';
  // Profit can only be withdrawn. For margin, tabs switch between adding and withdrawing.
  const { direction, isAdding, amount, setAmount, actionWith, available, tabs } = useTransferForm(
    order,
    isProfit ? 'out' : 'in',
  );
  const coin = coinName(order.quote);
  // Profits have 8 decimals.
  const decimals = isProfit ? 8 : getFuturesCoinPrecision(order.quote);
  const preview = useMoneyPreview(order, { isProfit, direction, amount });
  // The maximum is requested separately, with the amount 0, so that it stays visible while the other preview loads.
  const maxPreview = useMoneyPreview(order, { isProfit, direction, amount: '0' });
  const maxAmount = isAdding ? available : maxPreview.info?.max_amount;
  const hasNoProfit = isProfit && Boolean(maxAmount) && Number(maxAmount) < minUnit;
  const amountText = isProfit ? readableAmount(num, amount, coin) : num(amount, { coin });
  // Users who copy a bot pay a share of the withdrawn profit to its owner, the leader. The share depends on the price. It is `NaN`
  // while unknown, which blocks the withdrawal.
  const liveBot = useBotWithProfit(order.id) ?? order;
  const hasLeaderShare = isProfit && isFollow(order);
  const leaderAmount = hasLeaderShare ? leaderProfitShare(liveBot, amount) : new SafeDecimal(0);
  const receivedText = hasLeaderShare
    ? receivedAmountText(order, readableAmount(num, new SafeDecimal(amount).minus(leaderAmount), coin))
    : amountText;
  const hedge = order.exchangeGridV4FuturesHedgeGridOrder;
  // Liquidation prices of the two grids after the transfer.
  const {
    long_estimate_liquidation_price_after: longLiquidation,
    short_estimate_liquidation_price_after: shortLiquidation,
  } = preview.info ?? {};
  const warnings = hedge
    ? [liquidationTip(hedge, shortLiquidation, longLiquidation), stopLossWarning(hedge, preview.info).txt]
    : [];
  const pair = SymbolDataProvider.getSymbol(order.base, order.quote);
  const precision = pair && displayedDecimals(pair);
  const liquidationText = (liquidationPrice?: string) =>
    liquidationPrice &&
    formatLiqPrice({
      $num: num,
      originalPrice: toLiquidationPrice(liquidationPrice),
      quoteDisplay: coin,
      precision,
    });
  return (
    <AmountSheet
      id={order.id}
      title={st(isProfit ? 'redeem_grid_profit' : 'margin_setting_title')}
      onClose={onDone}
      tabs={isProfit ? undefined : tabs}
      amount={{
        label: st('bot_money_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        max: maxAmount,
      }}
      dedupeKey={isProfit ? profitTransfer(order, amount) : marginTransfer(order, { direction, amount })}
      blockingProblem={Number(amount) > 0 && leaderAmount.isNaN() ? st('copy_share_not_told') : undefined}
      preview={preview}
      rejectionText={isProfit ? st('grid_futures_cur_profit_check_error') : undefined}
      rows={[
        {
          title: st(isAdding ? 'trade_available_margin' : 'margin_setting_reduced_margin_available'),
          value: maxAmount && num(maxAmount, { precision: decimals, coin }),
          isLoading: isAdding ? available === undefined : maxPreview.isLoading,
        },
        hasLeaderShare && {
          title: st('copy_leaders_share'),
          value: Number(amount) > 0 ? readableFee(num, leaderAmount, coin) : undefined,
        },
        hedge?.long?.isRunning && {
          title: st('bot_hedge_long_liquidation'),
          explanation: st('running_liquidation_text'),
          value: liquidationText(longLiquidation),
          isLoading: preview.isLoading,
        },
        hedge?.short?.isRunning && {
          title: st('bot_hedge_short_liquidation'),
          explanation: st('running_liquidation_text'),
          value: liquidationText(shortLiquidation),
          isLoading: preview.isLoading,
        },
      ]}
      notes={[
        ...warnings.filter(Boolean).map((text) => ({ text, isWarning: true })),
        isProfit
          ? hasNoProfit && { text: st('grid_futures_can_not_withdraw_info') }
          : { text: st(isAdding ? 'margin_setting_add_note' : 'margin_setting_reduce_note') },
      ]}
      link={transferHistoryLink(order, of, onDone)}
      action={actionWith(amountText)}
      onSend={() => {
        const marginOperation = isAdding ? 'addMargin' : 'withdrawMargin';
        const { done, failed } = textsByOperation[isProfit ? 'withdrawProfit' : marginOperation];
        const { onAccepted, onOutcome } = trackTransfer(
          {
            type: isProfit ? profit : margin,
            direction,
            coin,
            done: st(done, { amount: receivedText }),
            celebrate: isProfit ? () => showWithdrawnProfit(order, receivedText) : undefined,
            failed: st(failed),
          },
          onDone,
        );
        if (isProfit) void withdrawProfit(order, amount, onAccepted, onOutcome);
        else void transferMargin(order, { direction, amount }, onAccepted, onOutcome);
      }}
    >
      {isAdding && <FuturesFunds coin={order.quote} {...{ amount, available }} />}
    </AmountSheet>
  );
};
export default HedgeMoney;
