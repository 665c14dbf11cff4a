import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotFace';
import { coinName, gain, money, said, unknown } from '@/bot/card/figureTexts';
import { type Figure as Sum, isNumber, sideOf } from '@/earn/dual/figures';
import { DualCoinType, type DualRedemption, DualSettlementStatus } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { sumsOfOne, sumsOfCycles } from './autoCards';
import { getBTDTotalReceived, getTotalReceived, leftCycles, leftOne } from './autoFigures';
import { getBCEndTime, getOrderCalculatingIndex, isSearching } from './autoState';
import { DCAutoStrategyState, DCAutoSubOrderType, type DualAutoBotOrder } from './autoTerms';

// What the cards of such bots tell, and their own page: one source for all of them. `price` is that of the base coin now.

const { cycle_buy, adv_cycle_buy } = DCAutoSubOrderType;
/** It buys and sells in turns. All others end with their first exchange. */
const isCycling = ({ sub_order_type: kind }: DualAutoBotOrder) =>
  kind === cycle_buy || kind === adv_cycle_buy;

const toNumber = ({ value }: Pick<Sum, 'value'>) => (isNumber(value) ? Number(value) : NaN);
const gained = (title: string, sum: Sum, ratio: string) =>
  gain(title, toNumber(sum), sum.unit, isNumber(ratio) ? Number(ratio) * 100 : undefined);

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
  const total = gained($st(known), totalProfit, totalProfitRatio.value);
  if (!isPromise(bot)) return total;
  // Nothing of it is earned yet, which has to be seen where its title isn't.
  const title = $st('dual_bot_expected');
  return { ...total, title, since: title, tone: 'plain' };
};

/** What is in it. */
export const investedInBot = (bot: DualAutoBotOrder): Figure => {
  const { value, unit } = (isCycling(bot) ? sumsOfCycles(bot) : sumsOfOne(bot)).investment;
  return money($st('bot_card_invested'), Number(value), unit);
};

/** The same beside other bots, in the coin that prices are in; nothing while it can't be told. */
export const gainOfBot = (bot: DualAutoBotOrder, price: string | undefined) => {
  const { totalProfit, totalProfitRatio } = isCycling(bot) ? sumsOfCycles(bot, price) : sumsOfOne(bot, price);
  const profit = toNumber(totalProfit) * (totalProfit.unit === bot.currency ? 1 : Number(price));
  const percent = Number(totalProfitRatio.value) * 100;
  return Number.isFinite(profit) && Number.isFinite(percent) ? { profit, percent } : undefined;
};

/** What the leader of a copied bot gets of its gain, and nothing of a loss. Not a number while that isn't known. */
const leadersPartOf = ({ copy_from, share_ratio }: DualAutoBotOrder, profit: number): number =>
  copy_from ? Math.max(0, profit) * Number(share_ratio) : 0;

const leftBy = (bot: DualAutoBotOrder, redemption: DualRedemption, price?: string) => {
  const round = bot.current_invest;
  const left = { ...bot, current_invest: round && { ...round, redemption } };
  const isCycle = isCycling(bot);
  const { redeemProfit, redeemProfitRate } = isCycle ? leftCycles(left, price, true) : leftOne(left, true);
  const { coin } = isCycle ? { coin: bot.currency } : sideOf(bot, bot.origin_dual_type);
  return { profit: toNumber({ value: redeemProfit }), rate: redeemProfitRate, coin };
};

/** What all of a bot's investments come to, if the one that runs is left now. */
export const totalOfLeaving = (...left: Parameters<typeof leftBy>): Figure => {
  const { profit, rate, coin } = leftBy(...left);
  return { ...gain('', profit, coin), percent: rate };
};

/** Whether the leader of a copied bot gets something that nobody tells. */
export const hasUnknownLeader = ({ copy_from, share_ratio }: DualAutoBotOrder): boolean =>
  Boolean(copy_from) && !isNumber(share_ratio);

/** What of that goes to the leader of a copied bot, in the coin that is paid out. */
export const owedAtLeaving = (paidIn: string, ...left: Parameters<typeof leftBy>): number => {
  const [bot, , price] = left;
  const { profit, coin } = leftBy(...left);
  const part = leadersPartOf(bot, profit);
  if (!part || coin === paidIn) return part;
  return coin === bot.currency ? part / Number(price) : part * Number(price);
};

/** What is in it, and what its profit is made of. */
export const sumsOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure[] => {
  const rounds = said($st('bot_card_rounds'), bot.round === undefined ? undefined : $num(bot.round));
  if (!isCycling(bot)) {
    const { profitAPR } = sumsOfOne(bot, price);
    return [investedInBot(bot), yearly(bot, profitAPR), rounds];
  }
  const { totalProfitApy, arbitrageInterest: interest, baseVolatile } = sumsOfCycles(bot, price);
  return [
    investedInBot(bot),
    yearly(bot, totalProfitApy),
    rounds,
    // As long as it holds no coins with a price, all of its profit is interest.
    ...(isNumber(baseVolatile.value)
      ? [
          // With what its coins were exchanged for: its rounds alone have paid another sum.
          gained($st('dual_bot_rounds_gain'), interest, interest.ratio.value),
          gained($st('dual_bot_price_gain'), baseVolatile, baseVolatile.ratio.value),
        ]
      : []),
  ];
};

/** What its investment waits for, and until when. */
export const roundOfBot = (bot: DualAutoBotOrder): Figure[] => {
  const { current_invest: round, strategy_state } = bot;
  return round && strategy_state !== DCAutoStrategyState.closed && !isSearching(bot)
    ? [
        {
          title: $st(round.dual_type === DualCoinType.base ? 'dual_bot_sells_at' : 'dual_bot_buys_at'),
          value: $num(round.strike),
        },
        said($st('dual_order_ends'), DateUtils.dateFormatter(round.expire_time, 'MONTH_MINUTE')),
      ]
    : [];
};

/**
 * What a bot has handed back to its user at its end: cycles can leave some of both coins. Its leader got a part of the gain,
 * of the money first.
 */
export const receivedFrom = (ended: DualAutoBotOrder): Pick<Sum, 'value' | 'unit'>[] => {
  // What was left early comes back a little later, and its leader is paid at the price of then.
  const bot = { ...ended, stop_run_price: ended.close_price ?? ended.stop_run_price };
  const { hold_base_amount, hold_currency_amount } = bot;
  // What is known of one coin alone would read as if that were all.
  if (isCycling(bot) && ![hold_base_amount, hold_currency_amount].every(isNumber)) return [];
  const { currency, base } = isCycling(bot) ? getTotalReceived(bot) : getBTDTotalReceived(bot);
  const price = getOrderCalculatingIndex(bot, undefined);
  let owed = leadersPartOf(bot, gainOfBot(bot, price)?.profit ?? NaN);
  return [currency, base].flatMap((sum) => {
    if (!sum || !isNumber(sum.value)) return [];
    if (!owed) return Number.isNaN(owed) ? [] : [sum];
    const worth = sum.unit === bot.currency ? 1 : Number(price);
    const paid = Math.min(Number(sum.value), owed / worth);
    owed -= paid * worth;
    return [{ unit: sum.unit, value: new SafeDecimal(sum.value).minus(paid).toFixed() }];
  });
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
