// Calculates the value of simulated balances.

import { cardBalancesOf } from '../../card/cardBalances';
import { dualAutoBot } from '../../earn/dual/auto/dualAutoKind';
import { earnRowsOf } from '../../earn/staking/earnBalances';
import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import type { Holding, Kind } from '../bots/bot';
import type { Holdings } from '../bots/holdings';
import { type ExchangeCore, usdPriceOf } from '../core';
import { demoCoin, futuresLedgerAccount } from '../futures/position';
import type { Positions } from '../futures/positions';
import { costInBase, earnsBase } from '../kinds/spotGrid/gridFunds';
import { divide, formatMoney, minOf, type Money, multiply, parseMoney, sumOf } from '../money';
import { botBalancesOf, type CoinBalance, coinBalancesOf } from './coinBalances';
import { isSpot } from './spotRows';

/** What the value of a user's balances is calculated from. */
export interface BalanceSources extends ExchangeCore {
  holdings: Holdings;
  positions: Positions;
}

/** Bot types that balances list as copy trades. */
const copyTypes: ReadonlySet<string> = new Set(['copy_bot', 'smart_copy']);

/** Value in US dollars, with the unrealized profit of open positions. */
export const worthOf = (sources: BalanceSources, held: readonly CoinBalance[]): Money =>
  sumOf(held, ({ coin, amount, gain }) => multiply(usdPriceOf(sources, coin), amount + gain));

/** Balances of the futures account without demo money. */
export const futuresBalancesOf = (sources: BalanceSources, userId: string) =>
  coinBalancesOf(sources, futuresLedgerAccount(userId)).filter(({ coin }) => coin !== demoCoin);

/** Groups of bots in balances. "lending" has everything on the earn tab: savings, staking, loans and dual investments. */
type Group = 'trading_bot' | 'copy_trade' | 'lending';
const groupOf = ({ type, isBot }: Kind): Group => {
  if (isBot === false) return 'lending';
  return copyTypes.has(type) ? 'copy_trade' : 'trading_bot';
};

const oneWayTypes: ReadonlySet<string> = new Set([
  'stopLimit',
  'stop_limit_pro',
  'trailingBuy',
  'trailingSell',
  'twap',
]);
/** Whether a bot only buys or only sells, so that later price changes aren't its profit. */
const hasNoProfit = ({ kind: { type }, request }: Holding) =>
  oneWayTypes.has(type) ||
  String(request.smart_type).endsWith('_only') ||
  // Without a price to buy at, it sells coins that the user already had.
  (type === 'trailingStop' && !parseMoney(request.buy));

/** Converts an amount of `from` to `coin`. Between the coins of the bot's pair, it uses the pair's price, as the bot does. */
const convert = (sources: BalanceSources, pair: Pair, coin: string, from: string, amount: Money) => {
  if (from === coin) return amount;
  if (from === pair.base && coin === pair.quote) return multiply(sources.priceOf(pair), amount);
  if (from === pair.quote && coin === pair.base) return divide(amount, sources.priceOf(pair));
  return divide(multiply(usdPriceOf(sources, from), amount), usdPriceOf(sources, coin));
};

/**
 * Amount of a bot's base coins. If the bot must sell them at an agreed price below the market, it is reduced to the coins that
 * are worth the proceeds at the market price.
 */
const amountAtAgreedPrice = (sources: BalanceSources, { bot, pair }: Holding, amount: Money): Money => {
  const [agreedPrice, price] = [bot.agreedSellPrice?.(), sources.priceOf(pair)];
  return agreedPrice !== undefined && agreedPrice < price
    ? divide(multiply(amount, agreedPrice), price)
    : amount;
};
/** Balances of a bot, valued at its agreed price. Includes money that the exchange has lent. */
const allBalancesOf = (sources: BalanceSources, holding: Holding): CoinBalance[] =>
  botBalancesOf(sources, holding).map((balance) =>
    balance.coin === holding.pair.base
      ? { ...balance, amount: amountAtAgreedPrice(sources, holding, balance.amount) }
      : balance,
  );

/** The user's part of a bot's balances. */
const balancesOf = (sources: BalanceSources, holding: Holding): CoinBalance[] => {
  const [balances, { loan }] = [allBalancesOf(sources, holding), holding];
  if (!loan) return balances;
  // The exchange gets back its loan and all profit.
  if (loan.isProfitForExchange) return [];
  return balances.map((balance) =>
    balance.coin === loan.coin
      ? { ...balance, amount: balance.amount - minOf(loan.amount, balance.amount + balance.gain) }
      : balance,
  );
};

/** Investment and profit of a bot for dual investments, in the coin that was invested first, whichever coin it holds now. */
const dualBotInvestmentOf = (
  sources: BalanceSources,
  holding: Holding,
  record: JsonObject,
  held: readonly CoinBalance[],
) => {
  const { pair } = holding;
  const coin = String(record.coin);
  const toInvestedCoin = (from: string, amount: Money) => convert(sources, pair, coin, from, amount);
  const baseAmount = amountAtAgreedPrice(sources, holding, parseMoney(record.hold_base_amount) ?? 0n);
  const quoteAmount = parseMoney(record.hold_currency_amount) ?? 0n;
  const invested = parseMoney(record.amount) ?? 0n;
  const profit = toInvestedCoin(pair.base, baseAmount) + toInvestedCoin(pair.quote, quoteAmount) - invested;
  // Deposits that wait for the next round are in `held`, but not in the record, so they add to the investment instead of the
  // profit.
  const value = sumOf(held, ({ coin: heldCoin, amount }) => toInvestedCoin(heldCoin, amount));
  return {
    investment_token: coin,
    investment_amount: formatMoney(value - profit),
    profit: formatMoney(profit),
  };
};

/** Investment and profit of a deposit, a loan or a single dual investment. `held` are its balances, worth `dollarValue`. */
const earnInvestmentOf = (
  sources: BalanceSources,
  record: JsonObject,
  dollarValue: Money,
  held: readonly CoinBalance[],
) => {
  const coins = held.filter(({ amount }) => amount !== 0n);
  const profit = parseMoney(record.accrued) ?? 0n;
  // A dual investment can be settled in the other coin. Several coins are a loan: only its value after debts is the user's.
  const [{ coin, amount } = { coin: String(record.coin), amount: 0n }] = coins;
  const netAmount = coins.length > 1 ? divide(dollarValue, usdPriceOf(sources, String(record.coin))) : amount;
  return {
    investment_token: coins.length > 1 ? record.coin : coin,
    investment_amount: formatMoney(netAmount - profit),
    profit: record.accrued,
  };
};

/**
 * Investment and profit of a bot, in the coin that the app shows them in: usually the quote coin. `held` are its balances, worth
 * `dollarValue`.
 */
const investmentOf = (
  sources: BalanceSources,
  holding: Holding,
  dollarValue: Money,
  held: readonly CoinBalance[],
) => {
  const { bot, kind, pair, history, request } = holding;
  const record: JsonObject = { ...bot.record() };
  if (kind === dualAutoBot) return dualBotInvestmentOf(sources, holding, record, held);
  if (groupOf(kind) === 'lending') return earnInvestmentOf(sources, record, dollarValue, held);
  const isInBase = earnsBase(kind.type, request, pair);
  // Locked grids, which keep the user's coins until a date, are counted in dollars, at the value when they were locked.
  const isInDollars = request.locked_order === true;
  const coin = isInDollars ? 'USDT' : isInBase ? pair.base : pair.quote;
  const inDollars = isInDollars ? parseMoney(record.usdt_investment) : undefined;
  const inBase = isInBase ? costInBase(record, sources.priceOf(pair)) : undefined;
  // Amounts in `history` are in the quote coin, which is `coin` here if neither of the others applies.
  const invested = inDollars ?? inBase ?? sumOf(history.invested, ({ amount }) => amount);
  const toInvestmentCoin = (from: string, amount: Money) => convert(sources, pair, coin, from, amount);
  const value = sumOf(held, ({ coin: heldCoin, amount, gain }) => toInvestmentCoin(heldCoin, amount + gain));
  const paidOut = toInvestmentCoin(
    pair.quote,
    sumOf(history.paidOut, ({ amount }) => amount),
  );
  // `invested` includes a loan, `value` doesn't.
  const totalValue = holding.loan
    ? sumOf(allBalancesOf(sources, holding), ({ coin: heldCoin, amount, gain }) =>
        toInvestmentCoin(heldCoin, amount + gain),
      )
    : value;
  const profit = hasNoProfit(holding) ? 0n : totalValue + paidOut - invested;
  // Investment and profit add up to the bot's value, so profit that was paid out reduces the investment.
  return {
    investment_token: coin,
    investment_amount: formatMoney(value - profit),
    profit: formatMoney(profit),
  };
};

/** The user's running bots, loans and dual investments. */
const runningBotsOf = ({ holdings }: BalanceSources, userId: string) =>
  holdings.of(userId).filter(({ status }) => status === 'open');

/** Savings, staking and arbitrage products. They are not bots: their coins are in other ledger accounts. */
const earnProductsOf = (sources: BalanceSources, userId: string) =>
  earnRowsOf(sources.ledger, userId).map(({ row, held }) => ({
    row,
    held: [held],
    value: worthOf(sources, [held]),
    group: 'lending' as const,
    isLent: false,
  }));

/**
 * Running bots and earn products of a user, with their balances and value. `isLent`: runs with money of the exchange, which also
 * gets the profit, so nothing of it is the user's.
 */
export const botsOf = (sources: BalanceSources, userId: string) => [
  ...runningBotsOf(sources, userId).map((holding) => {
    const { id, kind } = holding;
    const held = balancesOf(sources, holding);
    const value = worthOf(sources, held);
    const row = { hm_order_id: id, hm_order_type: kind.type, ...investmentOf(sources, holding, value, held) };
    return { row, held, value, group: groupOf(kind), isLent: holding.loan?.isProfitForExchange };
  }),
  ...earnProductsOf(sources, userId),
];

/** Value of all balances of a user, by account. */
export const totalsOf = (sources: BalanceSources, userId: string) => {
  const spot = sources.ledger
    .holdingsOf(userId)
    .filter(({ ledgerAccount }) => isSpot(ledgerAccount))
    .map(({ coin, amount }) => ({ coin, amount, gain: 0n }));
  const [spotValue, futures] = [worthOf(sources, spot), worthOf(sources, futuresBalancesOf(sources, userId))];
  const bots =
    sumOf(runningBotsOf(sources, userId), (holding) => worthOf(sources, balancesOf(sources, holding))) +
    sumOf(earnProductsOf(sources, userId), ({ value }) => value);
  const cards = worthOf(sources, cardBalancesOf(sources.ledger, userId));
  return { spot: spotValue, futures, bots, cards, all: spotValue + futures + bots + cards };
};
