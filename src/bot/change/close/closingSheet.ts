import { byBotType } from '@/bot/byBotType';
import type { Figure } from '@/bot/card/BotPresentation';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isFinancialExchangeGroupOrder } from '@/bot/profit/groupProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { SpotGridBot } from '@/bot/read/gridOf';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import {
  type CloseOption,
  optionsOfCoins,
  optionsOfFuturesGrid,
  optionsOfSpotGrid,
  saleOnly,
} from './closeOptions';
import { closingNotesOf } from './closingNotes';
import { loanRow, reverseArbitrageRows, slippageRow, summaryRows } from './closingRows';
import { expectedPayout, expectedSidePayout } from './expectedPayout';
import type { Rates } from './fundsCalculation';
import { sideClosingRows } from './hedgeClosing';
import { payoutRows } from './payoutRows';

/** Contents of the sheet in which the user confirms the closing of a bot. */
export interface ClosingSheet {
  /** Always shown, whichever option is selected. */
  rows: readonly Figure[];
  /** The first option is preselected. A single one needs no choice. */
  options: readonly CloseOption[];
  notes: readonly string[];
}

/** For bots without options, whose payout is shown with their other rows. */
const onlyPayoutRows = (bot: ExchangeOrder, rates: Rates, side?: HedgeSide): Figure[] => {
  const payout = side ? expectedSidePayout(bot, side, rates) : expectedPayout(bot, rates);
  return payout ? payoutRows(bot, payout, rates, side) : [];
};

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
const sheetContents = byBotType<SheetContent>({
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
  reverse_fsa: { options: undefined, rows: reverseArbitrageRows },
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
