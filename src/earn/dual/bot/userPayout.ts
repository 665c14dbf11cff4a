import type { Figure } from '@/bot/card/BotPresentation';
import { profitFigure } from '@/bot/card/figureTexts';
import { type CoinValue, isNumber, investedCoinOf, valueAsNumber } from '@/earn/dual/figures';
import type { DualRedemption } from '@/earn/dual/orders/orderTerms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isCycleBot } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { getBTDTotalReceived as payoutOfOneTimeBot, getTotalReceived as payoutOfCycleBot } from './botPayout';
import { summarizeBot, totalProfitInCurrency } from './botSummary';
import { redeemProfitOfCycleBot, redeemProfitOfOneTimeBot } from './redemptionProfit';
import { getOrderCalculatingIndex as valuationPriceOf } from './valuationPrice';

// What a dual investment bot pays to its user. If the bot is a copy of another user's bot, that user (the leader) gets a share of
// the profit.
//
// Cycle bots buy and sell in turns, and can hold both coins of their pair: `base`, and the quote coin `currency`. One-time bots end
// with their first purchase or sale.

/** The leader's share of the profit of a copied bot; 0 for a loss, and `NaN` if unknown. */
export const leaderShareOf = ({ copy_from, share_ratio }: DualAutoBotOrder, profit: number): number =>
  copy_from ? Math.max(0, profit) * Number(share_ratio) : 0;

/** Whether the bot is a copy, and the leader's profit share is unknown. */
export const isLeaderShareUnknown = ({ copy_from, share_ratio }: DualAutoBotOrder): boolean =>
  Boolean(copy_from) && !isNumber(share_ratio);

/**
 * Total profit of the bot before the leader's share, and its coin, if the current round is redeemed now. `price`: current price of
 * the base coin.
 */
const profitAfterRedemption = (bot: DualAutoBotOrder, redemption: DualRedemption, price?: string) => {
  const round = bot.current_invest;
  const redeemedBot = { ...bot, current_invest: round && { ...round, redemption } };
  if (isCycleBot(bot)) {
    const { redeemProfit } = redeemProfitOfCycleBot(redeemedBot, price);
    return { profit: valueAsNumber({ value: redeemProfit }), coin: bot.currency };
  }
  const { redeemProfit } = redeemProfitOfOneTimeBot(redeemedBot);
  // In the coin that was invested at the start.
  return {
    profit: valueAsNumber({ value: redeemProfit }),
    coin: investedCoinOf(bot, bot.origin_dual_type).coin,
  };
};

/** The user's total profit if the current round is redeemed now. `price`: current price of the base coin. */
export const totalProfitAfterRedemption = (
  bot: DualAutoBotOrder,
  redemption: DualRedemption,
  price?: string,
): Figure => {
  const { profit, coin } = profitAfterRedemption(bot, redemption, price);
  return profitFigure('', profit - leaderShareOf(bot, profit), coin);
};

/** The leader's share if the current round is redeemed now, in the coin of the payout. */
export const leaderShareAfterRedemption = (
  payoutCoin: string,
  bot: DualAutoBotOrder,
  redemption: DualRedemption,
  price?: string,
): number => {
  const { profit, coin } = profitAfterRedemption(bot, redemption, price);
  const leaderShare = leaderShareOf(bot, profit);
  if (!leaderShare || coin === payoutCoin) return leaderShare;
  return coin === bot.currency ? leaderShare / Number(price) : leaderShare * Number(price);
};

/**
 * Payout of a closed bot, after the leader's profit share, which is taken from the quote coin first. Cycle bots can pay out
 * both coins. Empty if an amount or the leader's share is unknown.
 */
export const payoutOfBot = (closedBot: DualAutoBotOrder): Pick<CoinValue, 'value' | 'unit'>[] => {
  // A bot stops investing first, and pays out a little later. The leader's share is calculated at the price of the payout,
  // `close_price`, but the functions below read `stop_run_price`.
  const bot = { ...closedBot, stop_run_price: closedBot.close_price ?? closedBot.stop_run_price };
  const { hold_base_amount, hold_currency_amount } = bot;
  // One of two amounts alone would look like the whole payout.
  if (isCycleBot(bot) && ![hold_base_amount, hold_currency_amount].every(isNumber)) return [];
  const { currency, base } = isCycleBot(bot) ? payoutOfCycleBot(bot) : payoutOfOneTimeBot(bot);
  // No current price is needed: the record of a closed bot contains its own.
  const price = valuationPriceOf(bot, undefined);
  /** Leader's share that isn't deducted yet, in the quote coin. */
  let owedToLeader = leaderShareOf(bot, totalProfitInCurrency(bot, summarizeBot(bot, price), price));
  // The order matters: only what the payout in the quote coin doesn't cover is taken from the base coin.
  return [currency, base].flatMap((payout) => {
    if (!payout || !isNumber(payout.value)) return [];
    if (Number.isNaN(owedToLeader)) return [];
    if (owedToLeader === 0) return [payout];
    const coinPrice = payout.unit === bot.currency ? 1 : Number(price);
    const deductedAmount = Math.min(Number(payout.value), owedToLeader / coinPrice);
    owedToLeader -= deductedAmount * coinPrice;
    return [{ unit: payout.unit, value: new SafeDecimal(payout.value).minus(deductedAmount).toFixed() }];
  });
};
