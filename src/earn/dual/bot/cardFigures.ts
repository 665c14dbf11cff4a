import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, profitFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import { type Figure as Sum, isNumber, isPositive, sideOf, yearText } from '@/earn/dual/figures';
import { DualCoinType, type DualRedemption, DualSettlementStatus, isBeingPlaced } from '@/earn/dual/terms';
import { coinName } from '@/market/pair/coinName';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';
import { fixedWidthFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { summarizeCycleBot, summarizeOneTimeBot } from './autoCards';
import {
  getBTDTotalReceived,
  getCurrentArbitrage,
  getTotalReceived,
  redeemProfitOfCycleBot,
  redeemProfitOfOneTimeBot,
} from './autoFigures';
import { getBCEndTime, getOrderCalculatingIndex, isBetweenInvestments, isRedeemed } from './autoState';
import { DCAutoStrategyState, DCAutoSubOrderType, type DualAutoBotOrder } from './autoTerms';

// Values on the cards and the page of a dual investment bot. `Figure` has formatted texts, `Sum` an amount for calculations.
// `price` is the current price of the base coin. In names, `BC` stands for bots that buy and sell in cycles, `BTD` for those that
// end with their first conversion.

const { cycle_buy, adv_cycle_buy } = DCAutoSubOrderType;
/** Whether the bot buys and sells in cycles. All others end with their first conversion. */
const isCycling = ({ sub_order_type: kind }: DualAutoBotOrder) =>
  kind === cycle_buy || kind === adv_cycle_buy;

const toNumber = ({ value }: Pick<Sum, 'value'>) => (isNumber(value) ? Number(value) : NaN);
/** `part`: the fraction of the profit to show. */
const toProfitFigure = (title: string, sum: Sum, ratio: string, part = 1) =>
  profitFigure(
    title,
    toNumber(sum) * part,
    sum.unit,
    isNumber(ratio) ? Number(ratio) * 100 * part : undefined,
  );

/** Whether the profit includes interest that is only paid at the end of the round. */
const isProfitPending = (bot: DualAutoBotOrder) =>
  bot.strategy_state !== DCAutoStrategyState.closed &&
  !isBetweenInvestments(bot) &&
  bot.current_invest?.settlement_state === DualSettlementStatus.UNSETTLED;

/**
 * Title of a profit that includes pending interest. Only rounds that sell the base coin value it at the current price. Others can buy it
 * above that price at their end, a loss that their profit doesn't include.
 */
const pendingTitleOf = (bot: DualAutoBotOrder) => {
  if (!isCycling(bot)) return 'earn_expected_interest';
  return bot.current_invest?.dual_type === DualCoinType.base
    ? 'dual_bot_expected'
    : 'dual_bot_rounds_expected';
};

/** The leader's share of the profit of a copied bot; 0 for a loss, and `NaN` if unknown. */
const leaderShareOf = ({ copy_from, share_ratio }: DualAutoBotOrder, profit: number): number =>
  copy_from ? Math.max(0, profit) * Number(share_ratio) : 0;

const summaryOf = (bot: DualAutoBotOrder, price: string | undefined) =>
  isCycling(bot) ? summarizeCycleBot(bot, price) : summarizeOneTimeBot(bot, price);

/**
 * The user's part of the total profit, as a fraction. While a copy runs, nothing is deducted, as the leader's share is due at its
 * end.
 */
const userPartOf = (bot: DualAutoBotOrder, profit: number): number =>
  bot.strategy_state === DCAutoStrategyState.closed && profit ? 1 - leaderShareOf(bot, profit) / profit : 1;

/** The user's yearly return since the start. Shown only after a day: extrapolated from a few hours, it means nothing. */
export const yearlyReturnOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure => {
  const summary = summaryOf(bot, price);
  const rate = 'profitAPR' in summary ? summary.profitAPR : summary.totalProfitApy;
  const isTooEarly = (getBCEndTime(bot) ?? now()) - bot.create_time < day;
  const userRate = isNumber(rate) ? Number(rate) * userPartOf(bot, toNumber(summary.totalProfit)) : undefined;
  return textFigure($st('bot_card_yearly'), isTooEarly ? undefined : yearText(userRate));
};

/**
 * Total profit. For bots that end with a conversion it is interest only, as the price of their coins can fall until then. After an
 * early redemption, it includes the loss by the price.
 */
export const totalProfitOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure => {
  const { totalProfit, totalProfitRatio } = summaryOf(bot, price);
  const total = toProfitFigure(
    $st(isCycling(bot) || isRedeemed(bot) ? 'bot_card_total' : 'dual_bot_interest'),
    totalProfit,
    totalProfitRatio.value,
    userPartOf(bot, toNumber(totalProfit)),
  );
  if (!isProfitPending(bot)) return total;
  // The profit includes interest that isn't paid yet. Both `title` and `since` say so, as some views hide the title.
  const title = $st(pendingTitleOf(bot));
  return { ...total, title, since: title, tone: 'plain' };
};

export const investmentOfBot = (bot: DualAutoBotOrder): Figure => {
  const { value, unit } = (isCycling(bot) ? summarizeCycleBot(bot) : summarizeOneTimeBot(bot)).investment;
  return amountFigure($st('bot_card_invested'), Number(value), unit);
};

/** Total profit in the quote currency, before the leader's share. */
const quoteTotalOf = (
  { currency }: DualAutoBotOrder,
  { totalProfit }: ReturnType<typeof summaryOf>,
  price: string | undefined,
): number => toNumber(totalProfit) * (totalProfit.unit === currency ? 1 : Number(price));

/** Profit in the quote currency, to compare bots with each other. Undefined if unknown. */
export const quoteProfitOfBot = (bot: DualAutoBotOrder, price: string | undefined) => {
  const summary = summaryOf(bot, price);
  const total = quoteTotalOf(bot, summary, price);
  const userPart = userPartOf(bot, total);
  const profit = total * userPart;
  const percent = Number(summary.totalProfitRatio.value) * 100 * userPart;
  return Number.isFinite(profit) && Number.isFinite(percent) ? { profit, percent } : undefined;
};

const profitAfterRedemption = (bot: DualAutoBotOrder, redemption: DualRedemption, price?: string) => {
  const round = bot.current_invest;
  const redeemedBot = { ...bot, current_invest: round && { ...round, redemption } };
  const isCycle = isCycling(bot);
  // `true` is `enabled`: without it, these functions only return "--".
  const { redeemProfit, redeemProfitRate } = isCycle
    ? redeemProfitOfCycleBot(redeemedBot, price, true)
    : redeemProfitOfOneTimeBot(redeemedBot, true);
  // Cycle bots calculate in the quote currency, others in the coin that was invested at the start.
  const { coin } = isCycle ? { coin: bot.currency } : sideOf(bot, bot.origin_dual_type);
  return { profit: toNumber({ value: redeemProfit }), rate: redeemProfitRate, coin };
};

/**
 * The user's total profit if the current investment is redeemed now. Takes the bot, the terms of the redemption, and the current
 * price.
 */
export const totalProfitAfterRedemption = (
  ...redeemedBot: Parameters<typeof profitAfterRedemption>
): Figure => {
  const { profit, coin } = profitAfterRedemption(...redeemedBot);
  return profitFigure('', profit - leaderShareOf(redeemedBot[0], profit), coin);
};

/** Whether the bot is a copy, and the leader's profit share is unknown. */
export const isLeaderShareUnknown = ({ copy_from, share_ratio }: DualAutoBotOrder): boolean =>
  Boolean(copy_from) && !isNumber(share_ratio);

/** The leader's share after early redemption, in the coin of the payout. */
export const leaderShareAfterRedemption = (
  payoutCoin: string,
  ...redeemedBot: Parameters<typeof profitAfterRedemption>
): number => {
  const [bot, , price] = redeemedBot;
  const { profit, coin } = profitAfterRedemption(...redeemedBot);
  const leaderShare = leaderShareOf(bot, profit);
  if (!leaderShare || coin === payoutCoin) return leaderShare;
  return coin === bot.currency ? leaderShare / Number(price) : leaderShare * Number(price);
};

/** Base coins of a bot, and their average cost. Closed bots have paid them out, so only the cost remains. Empty without any. */
const holdingFigures = (
  { base, strategy_state }: DualAutoBotOrder,
  { amount, avgCost, unit }: ReturnType<typeof summarizeCycleBot>['baseHolding'],
): Figure[] =>
  isPositive(amount) && isNumber(avgCost)
    ? [
        ...(strategy_state === DCAutoStrategyState.closed
          ? []
          : [amountFigure($st('dual_bot_holds'), Number(amount), base)]),
        {
          title: $st('spot_coin_average_price'),
          value: $num(avgCost, fixedWidthFormat(avgCost)),
          unit: coinName(unit),
        },
      ]
    : [];

/** Interest that the current round pays at its end. Empty between two rounds, and until the whole round is invested. */
const roundInterest = (
  bot: DualAutoBotOrder,
  interest: ReturnType<typeof summarizeCycleBot>['currentArbitrage'],
): Figure[] =>
  isProfitPending(bot) && !(bot.current_invest && isBeingPlaced(bot.current_invest))
    ? [{ ...toProfitFigure($st('dual_bot_current_interest'), interest, interest.ratio.value), tone: 'plain' }]
    : [];

/** Investment, yearly return, rounds, coins, and the components of the profit. */
export const detailFiguresOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure[] => {
  const rounds = textFigure($st('bot_card_rounds'), bot.round === undefined ? undefined : $num(bot.round));
  if (!isCycling(bot)) {
    const { baseHolding } = summarizeOneTimeBot(bot, price);
    return [
      investmentOfBot(bot),
      yearlyReturnOfBot(bot, price),
      rounds,
      ...roundInterest(bot, getCurrentArbitrage(bot)),
      ...holdingFigures(bot, baseHolding),
    ];
  }
  const {
    arbitrageInterest: interest,
    baseVolatile,
    baseHolding,
    currentArbitrage,
  } = summarizeCycleBot(bot, price);
  return [
    investmentOfBot(bot),
    yearlyReturnOfBot(bot, price),
    rounds,
    // Without base coins, the whole profit comes from the rounds, and the total already shows it.
    ...(isNumber(baseVolatile.value)
      ? [
          // Not only interest: includes the difference between buying and selling prices.
          toProfitFigure(
            $st(isProfitPending(bot) ? 'dual_bot_rounds_expected' : 'dual_bot_rounds_gain'),
            interest,
            interest.ratio.value,
          ),
          toProfitFigure($st('dual_bot_price_gain'), baseVolatile, baseVolatile.ratio.value),
        ]
      : []),
    ...roundInterest(bot, currentArbitrage),
    ...holdingFigures(bot, baseHolding),
  ];
};

/** Strike price and end of the current round. Empty between two rounds. */
export const roundFiguresOfBot = (bot: DualAutoBotOrder): Figure[] => {
  const { current_invest: round, strategy_state } = bot;
  return round && strategy_state !== DCAutoStrategyState.closed && !isBetweenInvestments(bot)
    ? [
        {
          title: $st(round.dual_type === DualCoinType.base ? 'dual_bot_sells_at' : 'dual_bot_buys_at'),
          value: $num(round.strike),
        },
        textFigure($st('dual_order_ends'), DateUtils.dateFormatter(round.expire_time, 'MONTH_MINUTE')),
      ]
    : [];
};

/**
 * Payout of a closed bot, after the leader's profit share, which is taken from the quote currency first. Cycle bots can pay out
 * both coins. Empty if an amount or the leader's share is unknown.
 */
export const payoutOfBot = (closedBot: DualAutoBotOrder): Pick<Sum, 'value' | 'unit'>[] => {
  // After early redemption, the payout comes a little later. The leader's share is calculated at the price then, `close_price`.
  const bot = { ...closedBot, stop_run_price: closedBot.close_price ?? closedBot.stop_run_price };
  const { hold_base_amount, hold_currency_amount } = bot;
  // One of two amounts alone would look like the whole payout.
  if (isCycling(bot) && ![hold_base_amount, hold_currency_amount].every(isNumber)) return [];
  const { currency, base } = isCycling(bot) ? getTotalReceived(bot) : getBTDTotalReceived(bot);
  // No current price is needed: the record of a closed bot contains its own.
  const price = getOrderCalculatingIndex(bot, undefined);
  let remainingShare = leaderShareOf(bot, quoteTotalOf(bot, summaryOf(bot, price), price));
  return [currency, base].flatMap((sum) => {
    if (!sum || !isNumber(sum.value)) return [];
    if (!remainingShare) return Number.isNaN(remainingShare) ? [] : [sum];
    const coinPrice = sum.unit === bot.currency ? 1 : Number(price);
    const deductedAmount = Math.min(Number(sum.value), remainingShare / coinPrice);
    remainingShare -= deductedAmount * coinPrice;
    return [{ unit: sum.unit, value: new SafeDecimal(sum.value).minus(deductedAmount).toFixed() }];
  });
};

/**
 * Unrealized profit of the coins that a cycle bot holds between buying and selling. Empty if they are worth less than a cent.
 */
export const unrealizedProfitOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure[] => {
  const { base, currency, hold_base_amount: baseAmount, auto_static } = bot;
  if (
    !isCycling(bot) ||
    !isNumber(baseAmount) ||
    !isNumber(price) ||
    Number(baseAmount) * Number(price) <= 0.01
  )
    return [];
  const { totalProfit } = summarizeCycleBot(bot, price);
  // `income` values the held coins at the price of their purchase, so the remainder comes from price changes since then.
  const profit = toNumber(totalProfit) - Number(auto_static?.income);
  const { value, unit, tone, percent } = profitFigure(
    '',
    profit,
    currency,
    (profit / Number(auto_static?.investment)) * 100,
  );
  return [
    { title: $st('copy_bot_buy_and_sell_holing_coin_profit'), value, unit, tone },
    amountFigure(
      $st('copy_buy_and_sell_total_hold_coin', { coin: coinName(base) }),
      Number(baseAmount),
      base,
    ),
    { title: $st('holing_coin_profit_ratio'), value: percent ?? unknownText, tone },
  ];
};
