import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { byKind } from '@/bot/byKind';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, profitFigure, textFigure } from '@/bot/card/figureTexts';
import { presentationOf } from '@/bot/card/presentations';
import { reinvestedFigure, totalFigure } from '@/bot/card/totalFigures';
import { receivedProfit } from '@/bot/copy/amountDueToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isFinancialExchangeGroupOrder } from '@/bot/profit/groupProfit';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import { heldCoins } from '@/bot/read/heldCoins';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import { slippageOf } from './closeFields';
import {
  type CloseOption,
  optionsOfCoins,
  optionsOfFuturesGrid,
  optionsOfSpotGrid,
  saleOnly,
} from './closeOptions';
import { closingNotesOf } from './closingNotes';
import { expectedPayout, expectedSidePayout } from './expectedPayout';
import type { Rates } from './fundsCalculation';
import { sideClosingRows } from './hedgeClosing';
import { payoutRows } from './payoutRows';
import { debtOf } from './remainingFunds';

/** Contents of the sheet in which the user confirms the closing of a bot. */
export interface ClosingSheet {
  /** Always shown, whichever option is selected. */
  rows: readonly Figure[];
  /** The first option is preselected. A single one needs no choice. */
  options: readonly CloseOption[];
  notes: readonly string[];
}

/**
 * Investment and total profit. The payout isn't simply their sum: the further rows explain the difference, such as added margin,
 * and profit that the user has received before.
 */
const summaryRows = (bot: ExchangeOrder, { addedMargin }: Rates): Figure[] => {
  const invested = presentationOf(bot)
    ?.figures(bot)
    .find(({ about }) => about === 'invested');
  const [total, totals] = [totalFigure(bot), totalsOf(bot, addedMargin)];
  if (!totals) return invested ? [invested] : [];
  const amountRow = (title: string, amount: number) =>
    amount === 0 ? [] : [amountFigure(title, amount, bot.quote)];
  return [
    ...(invested ? [invested] : []),
    ...(total ? [total] : []),
    // `NaN` while loading. The row is left out then, as most bots have no added margin.
    ...(Number.isNaN(totals.addedMargin)
      ? []
      : amountRow($st('grid_futures_dynamic_margin'), totals.addedMargin)),
    // Spot grids pay out profit in the quote coin, even if they count in the base coin.
    ...amountRow(
      $st('bot_close_taken_out'),
      receivedProfit(bot, gridOf(bot)?.profitWithdrawn ?? totals.withdrawnProfit).toNumber(),
    ),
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
const loanRow = (bot: ExchangeOrder): Figure[] => {
  const debt = debtOf(bot);
  return debt ? [amountFigure($st('bot_close_loan'), debt.amount, debt.coin)] : [];
};

/** Maximum slippage when selling. The coins of a basket bot can have different ones. */
const slippageRow = (bot: ExchangeOrder): Figure[] => {
  const { exchangeSROrder: basket } = bot;
  const limits = basket ? heldCoins(basket).map(({ closeSlippage }) => closeSlippage) : [slippageOf(bot)];
  const sorted = limits.flatMap((limit) => limit ?? []).toSorted((a, b) => a - b);
  if (!sorted.length) return [];
  const range = new Set([sorted[0], sorted.at(-1)]);
  const text = [...range].map((limit) => $num(limit, { style: 'percent', precision: 2 })).join(' – ');
  return [textFigure($st('trading_bot_advanced_slippage_control'), text)];
};

/** For bots without options, whose payout is shown with their other rows. */
const onlyPayoutRows = (bot: ExchangeOrder, rates: Rates, side?: HedgeSide): Figure[] => {
  const payout = side ? expectedSidePayout(bot, side, rates) : expectedPayout(bot, rates);
  return payout ? payoutRows(bot, payout, rates, side) : [];
};

/** Estimated fee rate for closing a reverse arbitrage, as a fraction. */
const closingFeeRate = 0.0009;

/** What the closing sheet shows for a type of bot. */
interface SheetContent {
  /**
   * What the user can do with the coins of the bot, such as selling them. Undefined if there is no choice. The closing request then
   * contains none, and spot bots pay out their coins unsold.
   */
  options: ((bot: ExchangeOrder, rates: Rates) => CloseOption[]) | undefined;
  /** Investment, profit, and the amounts that explain the difference to the payout. `side`: only one grid of a hedge closes. */
  rows: (bot: ExchangeOrder, rates: Rates, side?: HedgeSide) => Figure[];
}

const plainBot = { options: undefined, rows: summaryRows };
const coinHolder = { options: optionsOfCoins, rows: summaryRows };
const spotGrid = {
  options: optionsOfSpotGrid,
  rows: (bot: SpotGridBot, rates: Rates) => [
    ...summaryRows(bot, rates),
    ...loanRow(bot),
    ...slippageRow(bot),
  ],
};

/** A missing type is a compile error. */
const sheetContents = byKind<SheetContent>({
  grid: spotGrid,
  gridClassic: spotGrid,
  gridPro: spotGrid,
  gridV3: spotGrid,
  gridV4: spotGrid,
  grid_v5: spotGrid,
  ig: spotGrid,
  gridShort: spotGrid,
  gridLoan: spotGrid,
  gridLeverage: spotGrid,
  gridLeverageShort: spotGrid,
  // An older futures grid, whose record has the fields of a spot grid.
  gridFuture: spotGrid,
  future_grid_v4: {
    options: optionsOfFuturesGrid,
    rows: (bot, rates) => [...summaryRows(bot, rates), ...slippageRow(bot)],
  },
  future_hedge_grid: {
    options: undefined,
    rows: (bot, rates, side) => (side ? sideClosingRows(bot, rates, side) : summaryRows(bot, rates)),
  },
  martingale: coinHolder,
  futures_martingale: plainBot,
  smart_rebalance: {
    options: optionsOfCoins,
    rows: (bot, rates) => [...summaryRows(bot, rates), ...slippageRow(bot)],
  },
  smart_copy: {
    options: (bot, rates) => (isFuturesCopy(bot.exchangeSCOrder) ? saleOnly : optionsOfCoins)(bot, rates),
    rows: summaryRows,
  },
  aip: coinHolder,
  enhanced_aip: coinHolder,
  twap: plainBot,
  fsa: plainBot,
  cm_fsa: plainBot,
  // Its investment and profit are in the base coin.
  reverse_fsa: {
    options: undefined,
    rows: ({ exchangeReverseFSAOrder: legs, base }) => {
      const { investment, profit, profitPercent, accumulatedFee, totalProfit } = legs;
      // Both fees are negative: those paid so far, and the one for closing.
      const fee = accumulatedFee - (investment + totalProfit) * closingFeeRate;
      const priceDifferenceProfit = legs.unRealizedProfit + legs.spotRealizedPnl + legs.swapRealizedPnl;
      return [
        amountFigure($st('aipcard_investment'), investment, base),
        profitFigure($st('copy_bot_current_fsa_profit'), profit, base, profitPercent),
        profitFigure($st('copy_bot_close_order_fee'), fee, base),
        profitFigure($st('copy_bot_mine_bot_price_limit_pnl_est'), priceDifferenceProfit, base),
      ];
    },
  },
  stopLimit: plainBot,
  stop_limit_pro: plainBot,
  trailingStop: plainBot,
  trailingBuy: plainBot,
  trailingSell: plainBot,
  smartTrade: plainBot,
  futures_smart_trade: plainBot,
  futures_lite: plainBot,
  order_group: {
    options: (bot, rates) =>
      (isFinancialExchangeGroupOrder(bot.exchangeGroupOrder) ? saleOnly : optionsOfCoins)(bot, rates),
    rows: summaryRows,
  },
  copy_bot: coinHolder,
  dual_auto: plainBot,
  bitfinex_certificate: plainBot,
});

const unknownRates: Rates = {
  price: Number.NaN,
  dollarPrice: Number.NaN,
  spotFee: Number.NaN,
  spotTakerFee: Number.NaN,
  futuresFee: Number.NaN,
};

/** Contents of the closing sheet. Without `rates`, amounts that depend on prices are "--". */
export const closingSheetOf = (bot: ExchangeOrder, rates = unknownRates, side?: HedgeSide): ClosingSheet => {
  const { options: optionsOf, rows: rowsOf } = sheetContents(bot.orderType) ?? plainBot;
  const options = optionsOf?.(bot, rates) ?? [];
  return {
    rows: [...rowsOf(bot, rates, side), ...(options.length ? [] : onlyPayoutRows(bot, rates, side))],
    options,
    notes: closingNotesOf(bot, side),
  };
};
