import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { profitFigure } from '@/bot/card/figureTexts';
import { profitRequestOf, useProfitCheckInfo, withdrawProfit } from '@/bot/change/money/withdrawProfit';
import { dueToLeaderAtWithdrawal, isLockedGrid } from '@/bot/copy/amountDueToLeader';
import { receivedProfit } from '@/bot/copy/receivedProfit';
import { readableAmount, readableFee } from '@/bot/detail/records/readableAmounts';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { rateOf } from '@/bot/profit/prices';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import { toSheetRow } from '@/bot/screens/change/close/toSheetRow';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { CateType } from '@/bot/terms';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { lockedShares } from './lockedShares';
import { receivedAmountText } from './receivedAmountText';
import { showWithdrawnProfit } from './showWithdrawnProfit';
import { trackTransfer } from './trackTransfer';
import { transferHistoryLink } from './transferHistoryLink';

/** Profits have 8 decimals. */
const decimals = 8;
const dollar = 'USDT';

/** Maximum amount that the user can withdraw. The server returns it with the preview of any amount, here of 0. */
const useMaxAmount = (order: ExchangeOrder) => {
  const { info, isLoading, error } = useProfitCheckInfo(order);
  const maxAmount =
    info?.max_amount === undefined
      ? undefined
      : new SafeDecimal(info.max_amount).toDecimalPlaces(decimals, SafeDecimal.ROUND_FLOOR);
  return { maxAmount, isLoading, hasFailed: error !== undefined };
};

/**
 * Splits the profit that the user withdraws. For a copy of another trader's bot, this trader (the leader) gets a share. Locked
 * grids, whose funds can't be withdrawn before a set date, have `fixedShares` instead: for the user, a charity and the exchange.
 */
const splitProfit = (bot: ExchangeOrder, profit: string) => {
  if (isLockedGrid(bot)) {
    const fixedShares = lockedShares(profit);
    const [userShare] = fixedShares;
    return { received: new SafeDecimal(userShare.share), leaderAmount: new SafeDecimal(0), fixedShares };
  }
  const leaderAmount = dueToLeaderAtWithdrawal(bot, profit);
  return { received: new SafeDecimal(profit).minus(leaderAmount), leaderAmount, fixedShares: [] };
};

/** Moon grids, which have a preset, very wide range, also show the profit that they have made so far. */
const moonFigures = ({ exchangeGridV4FuturesOrder: grid, quote }: ExchangeOrder): Figure[] =>
  grid?.cate_type === CateType.FUTURES_MOON
    ? [
        profitFigure($st('bot_card_total'), grid.totalProfit, quote),
        profitFigure($st('bot_card_grid_profit'), grid.gridProfit, quote),
      ]
    : [];

/** Sheet that withdraws profit from a running futures grid. */
const WithdrawProfit = ({ order, grid, symbol, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  const [amount, setAmount] = useState('');
  const coin = symbol.quoteDisplay;
  // `order` has no profits. This is the same bot with its profits at the latest prices.
  const botWithProfit = useBotWithProfit(order.id) ?? order;
  const { maxAmount, ...maxQuery } = useMaxAmount(order);
  /** The server's check of the entered amount, with its effects. */
  const preview = useProfitCheckInfo(order, amount);
  const isTyped = new SafeDecimal(amount).greaterThan(0);
  // The shares of locked grids are also displayed in dollars, unless the coin is USDT itself.
  const hasDollarValue = grid.locked_order && order.quote !== dollar;
  const prices = useTickerBatch({ symbols: hasDollarValue ? [{ base: order.quote, quote: dollar }] : [] });
  const dollarPrice = hasDollarValue ? rateOf(prices, order.quote, dollar) : undefined;
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    titleAfter: st('grid_futures_withdrawed_es_liqui_price'),
  });
  // If nothing can be withdrawn, only this is shown. But withdrawing the whole profit also reduces the maximum to 0, and the form
  // has to stay until the outcome arrives. The typed amount tells these cases apart.
  if (maxAmount && !maxAmount.greaterThan(0) && !isTyped)
    return (
      <SheetFrame title={st('redeem_grid_profit')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
        {st('grid_futures_can_not_withdraw_info')}
      </SheetFrame>
    );
  const { received, leaderAmount, fixedShares } = splitProfit(botWithProfit, amount);
  const receivedText = receivedAmountText(order, readableAmount(num, received, coin));
  const dollarText = (share: string) =>
    dollarPrice &&
    num(new SafeDecimal(share).times(dollarPrice), { precision: 2, rounding: 'floor', coin: dollar });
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
        decimals,
        max: maxAmount?.toFixed(),
      }}
      dedupeKey={profitRequestOf(order, amount)}
      blockingProblem={isTyped && leaderAmount.isNaN() ? st('copy_share_not_told') : undefined}
      preview={preview}
      rows={[
        {
          title: st('margin_setting_reduced_margin_available'),
          explanation: st('withdraw_profit_most_text'),
          value: maxAmount && num(maxAmount, { coin }),
          isLoading: maxQuery.isLoading,
        },
        {
          title: st('profit_release_released_profit'),
          value: readableAmount(num, receivedProfit(order, grid.profitWithdrawn), coin),
        },
        ...moonFigures(botWithProfit).map(toSheetRow),
        isFollow(order) && {
          title: st('copy_leaders_share'),
          value: isTyped ? readableFee(num, leaderAmount, coin) : undefined,
        },
        ...fixedShares.map(({ title, share }) => ({
          title: st(title),
          value:
            share &&
            [readableAmount(num, share, coin), dollarText(share) && `≈ ${dollarText(share)}`]
              .filter(Boolean)
              .join('\n'),
        })),
        ...liquidation,
      ]}
      notes={[maxQuery.hasFailed && { text: st('running_check_failed'), isWarning: true }]}
      link={transferHistoryLink(order, 'profit', onDone)}
      action={
        isTyped
          ? st('margin_setting_reduce_button', { amount: readableAmount(num, amount, coin) })
          : st('redeem_grid_profit')
      }
      onSend={() => {
        const { onAccepted, onOutcome } = trackTransfer(
          {
            type: 'profit',
            direction: 'out',
            coin,
            done: st('bot_money_taken', { amount: receivedText }),
            celebrate: () => showWithdrawnProfit(order, receivedText),
            failed: st('bot_money_take_failed'),
          },
          onDone,
        );
        void withdrawProfit(order, amount, onAccepted, onOutcome);
      }}
    />
  );
};
export default WithdrawProfit;
