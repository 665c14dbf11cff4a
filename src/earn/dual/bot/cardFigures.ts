import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotFace';
import { coinName, gain, money, num, said, unknown } from '@/bot/card/figureTexts';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import { type Figure as Sum, isNumber, sideOf } from '../figures';
import { DualCoinType, type DualRedemption, DualSettlementStatus } from '../terms';
import { useBTDCalculatedData as sumsOfOne, useCalculatedData as sumsOfCycles } from './autoCards';
import { getBCEndTime } from './autoState';
import {
  getBTDTotalReceived,
  getTotalReceived,
  useAutoCycleRedeemProfit as leftCycles,
  useDCAutoRedeemProfit as leftOne,
} from './autoFigures';
import { DCAutoStrategyState, DCAutoSubOrderType, type DualAutoBotOrder } from './autoTerms';

// What the cards of such bots tell, and their own page: one source for all of them. `price` is that of the base coin now.

const { cycle_buy, adv_cycle_buy } = DCAutoSubOrderType;
/** It buys and sells in turns. All others end with their first exchange. */
const isCycling = ({ sub_order_type: kind }: DualAutoBotOrder) =>
  kind === cycle_buy || kind === adv_cycle_buy;

const toNumber = ({ value }: Pick<Sum, 'value'>) => (isNumber(value) ? Number(value) : NaN);
const gained = (title: string, sum: Sum, ratio: string) =>
  gain(title, toNumber(sum), sum.unit, isNumber(ratio) ? Number(ratio) * 100 : undefined);

const day = 86_400_000;
/** What came of a few hours says nothing about a year. */
const yearly = (bot: DualAutoBotOrder, rate: string) =>
  said($st('bot_card_yearly'), (getBCEndTime(bot) ?? now()) - bot.create_time < day ? undefined : rate);

/** The interest of a round counts from its beginning: until its end, a profit with it is a promise. */
const isPromise = ({ current_invest: round, strategy_state }: DualAutoBotOrder) =>
  strategy_state !== DCAutoStrategyState.closed && round?.settlement_state === DualSettlementStatus.UNSETTLED;

/** All that a bot has brought. Of one that ends with an exchange that is interest: its coins can be worth less by then. */
export const totalOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure => {
  const isCycle = isCycling(bot);
  const { totalProfit, totalProfitRatio } = isCycle ? sumsOfCycles(bot, price) : sumsOfOne(bot, price);
  const known = isCycle ? 'bot_card_total' : 'dual_bot_interest';
  return gained($st(isPromise(bot) ? 'dual_bot_expected' : known), totalProfit, totalProfitRatio.value);
};

const invested = ({ value, unit }: Sum) => money($st('bot_card_invested'), Number(value), unit);

/** The same beside other bots, in the coin that prices are in; nothing while it can't be told. */
export const gainOfBot = (bot: DualAutoBotOrder, price: string | undefined) => {
  const { totalProfit, totalProfitRatio } = isCycling(bot) ? sumsOfCycles(bot, price) : sumsOfOne(bot, price);
  const profit = toNumber(totalProfit) * (totalProfit.unit === bot.currency ? 1 : Number(price));
  const percent = Number(totalProfitRatio.value) * 100;
  return Number.isFinite(profit) && Number.isFinite(percent) ? { profit, percent } : undefined;
};

/** What all of a bot's investments come to, if the one that runs is left now. */
export const totalOfLeaving = (bot: DualAutoBotOrder, redemption: DualRedemption, price?: string): Figure => {
  const round = bot.current_invest;
  const left = { ...bot, current_invest: round && { ...round, redemption } };
  const isCycle = isCycling(bot);
  const { redeemProfit, redeemProfitRate } = isCycle ? leftCycles(left, price, true) : leftOne(left, true);
  const { coin } = isCycle ? { coin: bot.currency } : sideOf(bot, bot.origin_dual_type);
  return {
    ...gain('', isNumber(redeemProfit) ? Number(redeemProfit) : NaN, coin),
    percent: redeemProfitRate,
  };
};

/** What is in it, and what its profit is made of. */
export const sumsOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure[] => {
  const rounds = said($st('bot_card_rounds'), bot.round === undefined ? undefined : num(bot.round));
  if (!isCycling(bot)) {
    const { investment, profitAPR } = sumsOfOne(bot, price);
    return [invested(investment), yearly(bot, profitAPR), rounds];
  }
  const { investment, totalProfitApy, arbitrageInterest: interest, baseVolatile } = sumsOfCycles(bot, price);
  return [
    invested(investment),
    yearly(bot, totalProfitApy),
    rounds,
    // As long as it holds no coins with a price, all of its profit is interest.
    ...(isNumber(baseVolatile.value)
      ? [
          gained($st('dual_bot_interest'), interest, interest.ratio.value),
          gained($st('dual_bot_price_gain'), baseVolatile, baseVolatile.ratio.value),
        ]
      : []),
  ];
};

/** What its investment waits for, and until when. */
export const roundOfBot = ({ current_invest: round, strategy_state }: DualAutoBotOrder): Figure[] =>
  round && strategy_state !== DCAutoStrategyState.closed
    ? [
        {
          title: $st(round.dual_type === DualCoinType.base ? 'dual_bot_sells_at' : 'dual_bot_buys_at'),
          value: num(round.strike),
        },
        said($st('dual_order_ends'), DateUtils.dateFormatter(round.expire_time, 'MONTH_MINUTE')),
      ]
    : [];

/** What a bot has handed back at its end: cycles can leave some of both coins. */
export const receivedFrom = (bot: DualAutoBotOrder): Sum[] => {
  const { currency, base } = isCycling(bot) ? getTotalReceived(bot) : getBTDTotalReceived(bot);
  return [currency, base].flatMap((sum) => (sum && isNumber(sum.value) ? [sum] : []));
};

/**
 * What the coins have gained or lost by their price that a bot holds between buying and selling; nothing where they are worth
 * next to nothing.
 */
export const heldByBot = (bot: DualAutoBotOrder, price: string | undefined): Figure[] => {
  const { base, currency, hold_base_amount: held, auto_static } = bot;
  if (!isCycling(bot) || !isNumber(held) || !isNumber(price) || Number(held) * Number(price) <= 0.01)
    return [];
  const { totalProfit } = sumsOfCycles(bot, price);
  const profit = toNumber(totalProfit) - Number(auto_static?.income);
  const { value, unit, tone, percent } = gain(
    '',
    profit,
    currency,
    (profit / Number(auto_static?.investment)) * 100,
  );
  return [
    { title: $st('copy_bot_buy_and_sell_holing_coin_profit'), value, unit, tone },
    money($st('copy_buy_and_sell_total_hold_coin', { coin: coinName(base) }), Number(held), base),
    { title: $st('holing_coin_profit_ratio'), value: percent ?? unknown, tone },
  ];
};
