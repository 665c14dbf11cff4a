import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, profitFigure, textFigure } from '@/bot/card/figureTexts';
import { presentationOf } from '@/bot/card/presentations';
import { reinvestedFigure, totalFigure } from '@/bot/card/totalFigures';
import { receivedProfit } from '@/bot/copy/receivedProfit';
import { type BotTotals, totalsOf } from '@/bot/profit/totals';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { heldCoins } from '@/bot/read/heldCoins';
import { slippageOf } from './closeFields';
import type { Rates } from './fundsCalculation';
import { debtOf } from './fundsOfLoanGrids';

// Rows of the closing sheet that are the same for each option. `closingSheet.ts` selects them by type of bot.

/** Profit that was withdrawn earlier, in the quote coin. */
const withdrawnProfitOf = (bot: ExchangeOrder, totals: BotTotals): number => {
  // `totals` are in the base coin for some older spot grids. The record of a spot grid always has the amount in the quote coin.
  const spotGrid = gridOf(bot);
  return spotGrid ? spotGrid.profitWithdrawn : totals.withdrawnProfit;
};

/**
 * Investment and total profit. The payout isn't simply their sum: the further rows explain the difference, such as added margin,
 * and profit that the user has received before.
 */
export const summaryRows = (bot: ExchangeOrder, { addedMargin }: Rates): Figure[] => {
  const invested = presentationOf(bot)
    ?.figures(bot)
    .find(({ about }) => about === 'invested');
  const investedRow = invested ? [invested] : [];
  const totals = totalsOf(bot, addedMargin);
  if (!totals) return investedRow;
  const totalProfit = totalFigure(bot);
  const amountRow = (title: string, amount: number) =>
    amount === 0 ? [] : [amountFigure(title, amount, bot.quote)];
  return [
    ...investedRow,
    ...(totalProfit ? [totalProfit] : []),
    // `NaN` while loading. The row is left out then, as most bots have no added margin.
    ...(Number.isNaN(totals.addedMargin)
      ? []
      : amountRow($st('grid_futures_dynamic_margin'), totals.addedMargin)),
    ...amountRow($st('bot_close_taken_out'), receivedProfit(bot, withdrawnProfitOf(bot, totals)).toNumber()),
    // Paid out when one of the two grids of a hedge was closed.
    ...amountRow($st('hedge_close_returned'), totals.returned),
    ...reinvestedFigure(bot),
    // Profit of parts of the position that were closed earlier.
    ...(totals.reducedProfit === 0
      ? []
      : [profitFigure($st('bot_close_reduced'), totals.reducedProfit, bot.quote)]),
  ];
};

/** Debt including interest, which is repaid first. */
export const loanRow = (bot: ExchangeOrder): Figure[] => {
  const debt = debtOf(bot);
  return debt ? [amountFigure($st('bot_close_loan'), debt.amount, debt.coin)] : [];
};

/** Maximum slippage when selling. The coins of a basket bot can have different ones. */
export const slippageRow = (bot: ExchangeOrder): Figure[] => {
  const { exchangeSROrder: basket } = bot;
  const limits = basket ? heldCoins(basket).map(({ closeSlippage }) => closeSlippage) : [slippageOf(bot)];
  const sorted = limits.flatMap((limit) => limit ?? []).toSorted((a, b) => a - b);
  if (!sorted.length) return [];
  const range = new Set([sorted[0], sorted.at(-1)]);
  const text = [...range].map((limit) => $num(limit, { style: 'percent', precision: 2 })).join(' – ');
  return [textFigure($st('trading_bot_advanced_slippage_control'), text)];
};

/** Estimated fee rate for closing a reverse arbitrage, as a fraction. */
const closingFeeRate = 0.0009;

/** An arbitrage that earns funding. All amounts of a reverse one are in the base coin. */
export const reverseArbitrageRows = ({
  exchangeReverseFSAOrder: record,
  base,
}: BotOf<'reverse_fsa'>): Figure[] => {
  const { investment, profit: funding, profitPercent: fundingPercent, totalProfit } = record;
  // Paid when the bot closes, on all that it then has.
  const closingFee = (investment + totalProfit) * closingFeeRate;
  // Fees paid so far, as a negative amount.
  const { accumulatedFee } = record;
  // From the open positions, and from closed parts of the coin's and the perpetual's position.
  const priceProfit = record.unRealizedProfit + record.spotRealizedPnl + record.swapRealizedPnl;
  return [
    amountFigure($st('aipcard_investment'), investment, base),
    profitFigure($st('copy_bot_current_fsa_profit'), funding, base, fundingPercent),
    profitFigure($st('copy_bot_close_order_fee'), accumulatedFee - closingFee, base),
    profitFigure($st('copy_bot_mine_bot_price_limit_pnl_est'), priceProfit, base),
  ];
};
