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
import { showReleasedProfit } from './showReleasedProfit';
import { trackTransfer } from './trackTransfer';
import { transferHistoryLink } from './transferHistoryLink';
import { useTransferForm } from './useTransferForm';

const { margin, profit } = TransferType;
const textsByOperation = {
  addMargin: {
    done: 'bot_money_added',
    failed: 'margin_setting_additional_failed',
  },
  takeMargin: {
    done: 'bot_money_taken',
    failed: 'bot.margin.withdraw.error.desc',
  },
  takeProfit: {
    done: 'bot_money_taken',
    failed: 'bot_money_take_failed',
  },
} as const;
/** Smallest unit of a coin. */
const minUnit = 1e-8;

/** Preview of the transfer. Both hooks are always called; the one that gets no amount sends no request. */
const useMoneyCheck = (order: ExchangeOrder, way: keyof typeof textsByOperation, amount: string) => {
  const isProfit = way === 'takeProfit';
  const direction = way === 'addMargin' ? 'in' : 'out';
  const marginCheck = useHedgeGridMarginCheckInfo(order, isProfit ? undefined : { direction, amount });
  const profitCheck = useCheckInfo(order, isProfit ? amount : undefined);
  return isProfit ? profitCheck : marginCheck;
};

/** Adds margin to a hedge, or withdraws margin or profit. Its two grids share the money. */
const HedgeMoney = ({
  order,
  way: initialOperation,
  onDone,
}: BotFormProps & { way: 'addMargin' | 'takeProfit' }) => {
  const st = useStr();
  const num = useNum();
  const { direction, isAdding, amount, setAmount, actionWith, available, tabs } = useTransferForm(
    order,
    initialOperation === 'addMargin' ? 'in' : 'out',
  );
  // Tabs switch between adding and withdrawing margin.
  const way = initialOperation === 'takeProfit' ? initialOperation : isAdding ? 'addMargin' : 'takeMargin';
  const coin = coinName(order.quote);
  // Profits have 8 decimals.
  const decimals = way === 'takeProfit' ? 8 : getFuturesCoinPrecision(order.quote);
  const check = useMoneyCheck(order, way, amount);
  /** The maximum doesn't depend on the amount. */
  const maxCheck = useMoneyCheck(order, way, '0');
  const maxAmount = isAdding ? available : maxCheck.info?.max_amount;
  const hasNoProfit = way === 'takeProfit' && Boolean(maxAmount) && Number(maxAmount) < minUnit;
  const amountText = way === 'takeProfit' ? readableAmount(num, amount, coin) : num(amount, { coin });
  // The leader's share depends on the price.
  const liveBot = useBotWithProfit(order.id) ?? order;
  const hasLeaderShare = way === 'takeProfit' && isFollow(order);
  const leaderAmount = hasLeaderShare ? leaderProfitShare(liveBot, amount) : new SafeDecimal(0);
  const receivedText = hasLeaderShare
    ? receivedAmountText(order, readableAmount(num, new SafeDecimal(amount).minus(leaderAmount), coin))
    : amountText;
  const hedge = order.exchangeGridV4FuturesHedgeGridOrder;
  // Longs are liquidated when the price falls, shorts when it rises.
  const { long_estimate_liquidation_price_after: down, short_estimate_liquidation_price_after: up } =
    check.info ?? {};
  const warnings = hedge ? [liquidationTip(hedge, up, down), stopLossWarning(hedge, check.info).txt] : [];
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
      title={st(way === 'takeProfit' ? 'redeem_grid_profit' : 'margin_setting_title')}
      onClose={onDone}
      tabs={way === 'takeProfit' ? undefined : tabs}
      amount={{
        label: st('bot_money_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        max: maxAmount,
      }}
      dedupeKey={
        way === 'takeProfit' ? profitTransfer(order, amount) : marginTransfer(order, { direction, amount })
      }
      blockingProblem={Number(amount) > 0 && leaderAmount.isNaN() ? st('copy_share_not_told') : undefined}
      check={check}
      rejectionText={way === 'takeProfit' ? st('grid_futures_cur_profit_check_error') : undefined}
      rows={[
        {
          title: st(isAdding ? 'trade_available_margin' : 'margin_setting_reduced_margin_available'),
          value: maxAmount && num(maxAmount, { precision: decimals, coin }),
          isLoading: isAdding ? available === undefined : maxCheck.isLoading,
        },
        hasLeaderShare && {
          title: st('copy_leaders_share'),
          value: Number(amount) > 0 ? readableFee(num, leaderAmount, coin) : undefined,
        },
        hedge?.long?.isRunning && {
          title: st('bot_hedge_long_liquidation'),
          explanation: st('running_liquidation_text'),
          value: liquidationText(down),
          isLoading: check.isLoading,
        },
        hedge?.short?.isRunning && {
          title: st('bot_hedge_short_liquidation'),
          explanation: st('running_liquidation_text'),
          value: liquidationText(up),
          isLoading: check.isLoading,
        },
      ]}
      notes={[
        ...warnings.filter(Boolean).map((text) => ({ text, isWarning: true })),
        way === 'takeProfit'
          ? hasNoProfit && { text: st('grid_futures_can_not_withdraw_info') }
          : { text: st(isAdding ? 'margin_setting_add_note' : 'margin_setting_reduce_note') },
      ]}
      link={transferHistoryLink(order, way === 'takeProfit' ? 'profit' : 'margin', onDone)}
      action={actionWith(amountText)}
      onSend={() => {
        const { done, failed } = textsByOperation[way];
        const { onAccepted, onOutcome } = trackTransfer(
          {
            type: way === 'takeProfit' ? profit : margin,
            direction,
            coin,
            done: st(done, { amount: receivedText }),
            celebrate: way === 'takeProfit' ? () => showReleasedProfit(order, receivedText) : undefined,
            failed: st(failed),
          },
          onDone,
        );
        if (way === 'takeProfit') void withdrawProfit(order, amount, onAccepted, onOutcome);
        else void transferMargin(order, { direction, amount }, onAccepted, onOutcome);
      }}
    >
      {way === 'addMargin' && <FuturesFunds coin={order.quote} {...{ amount, available }} />}
    </AmountSheet>
  );
};
export default HedgeMoney;
