import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel, ExchangeOrderType } from '@/base/trade/orderTypes';
import { byKind } from '@/bot/byKind';
import type { Figure } from '@/bot/card/BotPresentation';
import { botData } from '@/bot/card/botState';
import { amountFigure, priceText, profitFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import { presentationOf } from '@/bot/card/presentations';
import { getContainerActiveChildren } from '@/bot/card/presentations/containers';
import { loanOf } from '@/bot/card/presentations/loanGrids';
import { reinvestedFigure, totalFigure } from '@/bot/card/totalFigures';
import { amountDueToLeader, profitAfterShareRow, receivedProfit } from '@/bot/copy/amountDueToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { canPayOutDollars, isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { kindOf } from '@/bot/kinds/kinds';
import { isFinancialExchangeGroupOrder } from '@/bot/profit/groupProfit';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { gridCoinOf, gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import { heldCoins } from '@/bot/read/heldCoins';
import { isFuturesCopy } from '@/bot/read/portfolioRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { toTimestamp } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';
import { isDollar } from '@/network/edition/dollarCoins';
import { slippageOf } from './closeFields';
import {
  type ClosePayout,
  closePayout,
  debtOf,
  feeInProfitCoin,
  type PayoutAmount,
  type Rates,
  sidePayout,
} from './closePayout';
import { closingOf } from './closings';
import { sideClosingRows } from './hedgeClosing';

/** An option for the coins of a bot that closes. */
export interface CloseModeTerms {
  key: BotOrderCloseModel;
  title: string;
  text?: string;
  /** The payout and its fees. */
  rows: readonly Figure[];
}

export interface CloseTerms {
  /** Always shown, whichever option is selected. */
  rows: readonly Figure[];
  /** The first option is preselected. A single one needs no choice. */
  modes: readonly CloseModeTerms[];
  notes: readonly string[];
}

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;
const amountWithCoin = (value: number, coin: string) => {
  const { value: text, unit } = amountFigure('', value, coin);
  return `${text} ${unit}`;
};
const priceWithCoin = (price: number, pair: { base: string; quote: string }) =>
  `${priceText(price, pair)} ${coinName(pair.quote)}`;
/** "--" if one of the amounts is unknown. */
const sumsText = (sums: readonly PayoutAmount[]) =>
  sums.some(({ amount }) => Number.isNaN(amount))
    ? unknownText
    : sums.map(({ coin, amount }) => amountWithCoin(amount, coin)).join(' + ');

const titleOfResult = (bot: ExchangeOrder) =>
  $st(isPaidByBonus(bot) ? 'bot_close_after_bonus' : 'word_you_get_about');

/** What the leader takes from a copy that keeps several coins, whose payout is only known to the server. */
const leaderRow = (bot: ExchangeOrder, fee: number): Figure[] => {
  const amountDue = amountDueToLeader(bot, fee);
  return amountDue === 0 ? [] : [amountFigure($st('copy_leaders_share'), amountDue ?? Number.NaN, bot.quote)];
};

/** Fees, the leader's share, and the payout. */
const resultRows = (
  bot: ExchangeOrder,
  { sums, fee }: ClosePayout,
  rates: Rates,
  side?: HedgeSide,
): Figure[] => [
  // Bots with a term have no closing fee. Their `fee` is negative: the interest that they earn until the end of the term.
  ...(closingOf(bot.orderType).endsByTerm
    ? [profitFigure($st('bot_close_interest'), -fee, bot.quote)]
    : fee > 0
      ? [profitFigure($st('copy_bot_close_order_fee'), -fee, bot.quote)]
      : []),
  // With a `side`, only one grid of a hedge closes. The leader's share is due when the whole bot closes.
  ...(side ? [] : profitAfterShareRow(bot, feeInProfitCoin(bot, fee, rates))),
  ...(sums.length
    ? [{ ...textFigure(titleOfResult(bot), sumsText(sums)), about: 'returned' as const }]
    : leaderRow(bot, fee)),
];

const optionOf = (
  bot: ExchangeOrder,
  rates: Rates,
  key: BotOrderCloseModel,
  title: string,
): CloseModeTerms => {
  const payout = closePayout(bot, rates, key);
  const payoutText = payout && sumsText(payout.sums);
  return {
    key,
    title,
    text:
      payoutText && payoutText !== unknownText ? $st('bot_close_about', { amount: payoutText }) : undefined,
    rows: payout ? resultRows(bot, payout, rates) : [],
  };
};

const sellOption = (
  bot: ExchangeOrder,
  rates: Rates,
  key: BotOrderCloseModel,
  coin: string,
): CloseModeTerms => optionOf(bot, rates, key, $st('bot_close_into', { coin: coinName(coin) }));

/** Adds the sold amount and its price to the description. */
const withSaleText = (mode: CloseModeTerms, sold: string, price: string): CloseModeTerms =>
  mode.text ? { ...mode, text: `${$st('bot_close_sale', { amount: sold, price })}\n${mode.text}` } : mode;

const modesOfFuturesGrid = (bot: ExchangeOrder, rates: Rates): CloseModeTerms[] => {
  if (!canPayOutDollars(bot.quote)) return [];
  const [result] = closePayout(bot, rates)?.sums ?? [];
  const sold = result ? amountWithCoin(result.amount, bot.quote) : unknownText;
  return [
    sellOption(bot, rates, TO_QUOTE, bot.quote),
    withSaleText(
      sellOption(bot, rates, TO_USDT, 'USDT'),
      sold,
      priceWithCoin(rates.dollarPrice, { base: bot.quote, quote: 'USDT' }),
    ),
  ];
};

const modesOfGrid = (bot: SpotGridBot, rates: Rates): CloseModeTerms[] => {
  const grid = gridOf(bot);
  const { baseAmount, latestPrice } = grid;
  const hasLoan = loanOf(bot) !== undefined;
  // `TO_QUOTE` pays out the coin in which the grid counts: for some older grids, that is the base coin.
  const coin = gridCoinOf(bot, grid);
  const converted = sellOption(bot, rates, TO_QUOTE, coin);
  const keepTitle = $st('bot_close_keep', { coin: `${coinName(bot.base)} + ${coinName(bot.quote)}` });
  const unsold = optionOf(bot, rates, NOT_SELL, keepTitle);
  return [
    ...(isDollar(bot.quote) ? [] : [sellOption(bot, rates, TO_USDT, 'USDT')]),
    coin === bot.base || hasLoan || !baseAmount
      ? converted
      : withSaleText(converted, amountWithCoin(baseAmount, bot.base), priceWithCoin(latestPrice, bot)),
    hasLoan ? { ...unsold, text: $st('bot_close_after_loan') } : unsold,
  ];
};

/** The only option of copies and groups that hold perpetuals or earn products, and so have no coins to keep. */
const saleOnly = (bot: ExchangeOrder, rates: Rates): CloseModeTerms[] => [
  sellOption(bot, rates, TO_QUOTE, bot.quote),
];

/** Options of bots that hold several coins. */
const modesOfCoins = (bot: ExchangeOrder, rates: Rates): CloseModeTerms[] => {
  const keepOption = optionOf(bot, rates, NOT_SELL, $st('bot_close_keep_coins'));
  const text =
    keepOption.text ?? (bot.copy_bot_order_id === undefined ? $st('bot_close_keep_coins_text') : undefined);
  return [...saleOnly(bot, rates), { ...keepOption, text }];
};

/** Investment and total profit, with the amounts that explain the difference to the payout. */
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
    // `NaN` while loading: most bots have none.
    ...(Number.isNaN(totals.addedMargin)
      ? []
      : amountRow($st('grid_futures_dynamic_margin'), totals.addedMargin)),
    // Spot grids pay out profit in the quote coin, even if they count in the base coin.
    ...amountRow(
      $st('bot_close_taken_out'),
      receivedProfit(bot, gridOf(bot)?.profitWithdrawn ?? totals.withdrawnProfit).toNumber(),
    ),
    ...amountRow($st('hedge_close_returned'), totals.returned),
    ...reinvestedFigure(bot),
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
  const range = new Set([sorted[0], sorted.at(-1)]);
  return sorted.length
    ? [
        textFigure(
          $st('trading_bot_advanced_slippage_control'),
          [...range].map((limit) => $num(limit, { style: 'percent', precision: 2 })).join(' – '),
        ),
      ]
    : [];
};

/** Payout rows for bots without options. */
const payoutRows = (bot: ExchangeOrder, rates: Rates, side?: HedgeSide): Figure[] => {
  const payout = side ? sidePayout(bot, side, rates) : closePayout(bot, rates);
  return payout ? resultRows(bot, payout, rates, side) : [];
};

/** Fee rate for closing a reverse arbitrage, as a fraction. */
const closingFee = 0.0009;

/** What the closing sheet shows for a type of bot. */
interface SheetContent {
  /** Options for the funds of the bot. Undefined if the request contains none: spot bots then keep their coins. */
  modes: ((bot: ExchangeOrder, rates: Rates) => CloseModeTerms[]) | undefined;
  /** Investment, profit, and the amounts that explain the difference to the payout. `side`: only one grid of a hedge closes. */
  rows: (bot: ExchangeOrder, rates: Rates, side?: HedgeSide) => Figure[];
}

const plainBot = { modes: undefined, rows: summaryRows };
const coinHolder = { modes: modesOfCoins, rows: summaryRows };
const spotGrid = {
  modes: modesOfGrid,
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
    modes: modesOfFuturesGrid,
    rows: (bot, rates) => [...summaryRows(bot, rates), ...slippageRow(bot)],
  },
  future_hedge_grid: {
    modes: undefined,
    rows: (bot, rates, side) => (side ? sideClosingRows(bot, rates, side) : summaryRows(bot, rates)),
  },
  martingale: coinHolder,
  futures_martingale: plainBot,
  smart_rebalance: {
    modes: modesOfCoins,
    rows: (bot, rates) => [...summaryRows(bot, rates), ...slippageRow(bot)],
  },
  smart_copy: {
    modes: (bot, rates) => (isFuturesCopy(bot.exchangeSCOrder) ? saleOnly : modesOfCoins)(bot, rates),
    rows: summaryRows,
  },
  aip: coinHolder,
  enhanced_aip: coinHolder,
  twap: plainBot,
  fsa: plainBot,
  cm_fsa: plainBot,
  // Its investment and profit are in the base coin.
  reverse_fsa: {
    modes: undefined,
    rows: ({ exchangeReverseFSAOrder: legs, base }) => {
      const { investment, profit, profitPercent, accumulatedFee, totalProfit } = legs;
      // Both fees are negative: those paid so far, and the one for closing.
      const fee = accumulatedFee - (investment + totalProfit) * closingFee;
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
    modes: (bot, rates) =>
      (isFinancialExchangeGroupOrder(bot.exchangeGroupOrder) ? saleOnly : modesOfCoins)(bot, rates),
    rows: summaryRows,
  },
  copy_bot: coinHolder,
  dual_auto: plainBot,
  bitfinex_certificate: plainBot,
});

/** Whether the bot is a group with running bots that continue until the end of their term. */
const hasTermsInside = (bot: ExchangeOrder) =>
  getContainerActiveChildren(bot).some(({ hmOrderType }) => closingOf(hmOrderType).endsByTerm);

/** Warnings about other bots that are closed as well: those in a group, and the copies of a lead trader's bot. */
export const alsoClosedNotes = (bots: readonly ExchangeOrder[]): string[] => [
  ...(bots.some(({ orderType }) => kindOf(orderType)?.trades === 'bots')
    ? [$st('order_group_cancel_content_gridv4_futures')]
    : []),
  ...(bots.some(hasTermsInside) ? [$st('bot_close_group_terms')] : []),
  ...(bots.some((bot) => bot.exchangeCopyBotOrder && !isFollow(bot)) ? [$st('bot_close_copies')] : []),
];

/** Time at which a loan ends if it is closed now, and is renewed otherwise. Undefined for other bots. */
export const loanEndOf = (bot: ExchangeOrder) => toTimestamp(botData(bot).next_recur_timestamp);

/** One-click positions are listed among the bots, but users don't know them as bots. */
export const isPosition = ({ orderType }: ExchangeOrder) => orderType === ExchangeOrderType.futuresLite;

/** Text id of the button that closes a bot. */
export const closeButtonOf = (bot: ExchangeOrder) =>
  isPosition(bot) ? 'bot_close_position' : 'bot_close_confirm';

const noteOf = (bot: ExchangeOrder, side?: HedgeSide): string | undefined => {
  if (side) return $st('hedge_close_side_risk');
  if (isPosition(bot)) return undefined;
  if (!closingOf(bot.orderType).endsByTerm) return $st('bot_close_note');
  return $st('bitfinex_lending_close_bot_hint', {
    endDate: DateUtils.dateFormatter(loanEndOf(bot), 'YEAR_MINUTE'),
  });
};

const unknownRates: Rates = {
  price: Number.NaN,
  dollarPrice: Number.NaN,
  spotFee: Number.NaN,
  spotTakerFee: Number.NaN,
  futuresFee: Number.NaN,
};

/** For coins that can't be sold at present: recommends to keep them, and moves that option to the front, which preselects it. */
export const withKeepingAdvised = (modes: readonly CloseModeTerms[]): CloseModeTerms[] => [
  ...modes
    .filter(({ key }) => key === NOT_SELL)
    .map((mode) => ({ ...mode, title: `${mode.title} · ${$st('word_recommended')}` })),
  ...modes.filter(({ key }) => key !== NOT_SELL),
];

/** The exchange closes larger positions by several orders. */
const isAboveOrderLimit = ({ exchangeGridV4FuturesOrder: grid, base, quote }: ExchangeOrder) => {
  // `dumping` limits the quantity of market orders.
  const { max } = SymbolDataProvider.getSymbol(base, quote)?.limit?.dumping ?? {};
  return grid !== undefined && Number(max) > 0 && Math.abs(grid.position) > Number(max);
};

/** Contents of the closing sheet. Without `rates`, amounts that depend on prices are "--". */
export const closeTermsOf = (bot: ExchangeOrder, rates = unknownRates, side?: HedgeSide): CloseTerms => {
  const { modes: modesOf, rows: rowsOf } = sheetContents(bot.orderType) ?? plainBot;
  const modes = modesOf?.(bot, rates) ?? [];
  const note = noteOf(bot, side);
  return {
    rows: [...rowsOf(bot, rates, side), ...(modes.length ? [] : payoutRows(bot, rates, side))],
    modes,
    notes: [
      ...(isAboveOrderLimit(bot) ? [$st('bot_close_large')] : []),
      ...alsoClosedNotes([bot]),
      // A strategy of the user's own lead bot.
      ...(bot.copy_bot_order_id === undefined ? [] : [$st('bot_close_strategy_money')]),
      ...(note === undefined ? [] : [note]),
    ],
  };
};
