// Calculates the investment and profit of simulated bots.

import { dualAutoBot } from '../../earn/dual/auto/dualAutoKind';
import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import { type Holding, investedIn } from '../bots/bot';
import { usdPriceOf } from '../core';
import { costInBase, earnsBase } from '../kinds/spotGrid/gridFunds';
import { divide, formatMoney, type Money, multiply, parseMoney, sumOf } from '../money';
import { amountAtAgreedPrice, balancesWithLoanOf, type BotSources } from './botBalances';
import type { CoinBalance } from './coinBalances';

const oneWayTypes: ReadonlySet<string> = new Set([
  'stopLimit',
  'stop_limit_pro',
  'trailingBuy',
  'trailingSell',
  'twap',
]);
/** Whether a bot only buys or only sells. */
const isOneWay = ({ kind: { type }, request }: Holding) =>
  oneWayTypes.has(type) ||
  String(request.smart_type).endsWith('_only') ||
  // Without a price to buy at, it sells coins that the user already had.
  (type === 'trailingStop' && !parseMoney(request.buy));

/** Converts an amount of `from` to `coin`. Between the coins of the bot's pair, it uses the pair's price, as the bot does. */
const convert = (sources: BotSources, pair: Pair, coin: string, from: string, amount: Money) => {
  if (from === coin) return amount;
  if (from === pair.base && coin === pair.quote) return multiply(sources.priceOf(pair), amount);
  if (from === pair.quote && coin === pair.base) return divide(amount, sources.priceOf(pair));
  return divide(multiply(usdPriceOf(sources, from), amount), usdPriceOf(sources, coin));
};

/** The app adds up investment and profit to get the bot's value. Profit that was paid out therefore reduces the investment. */
const toInvestmentRecord = (coin: string, value: Money, profit: Money) => ({
  investment_token: coin,
  investment_amount: formatMoney(value - profit),
  profit: formatMoney(profit),
});

/** Investment and profit of a bot for dual investments, in the coin that was invested first, whichever coin it holds now. */
const dualBotInvestmentOf = (
  sources: BotSources,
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
  return toInvestmentRecord(coin, value, profit);
};

/** Investment and profit of a deposit, a loan or a single dual investment. `held` are its balances, worth `dollarValue`. */
const earnInvestmentOf = (
  sources: BotSources,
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

/** What was invested in a bot, including a loan of the exchange, and the coin in which the app shows it. */
const originalInvestmentOf = ({ priceOf }: BotSources, holding: Holding, record: JsonObject) => {
  const { kind, pair, request } = holding;
  // Locked grids keep the user's coins until a date. They are counted in dollars, at the value when they were locked.
  if (request.locked_order === true)
    return { coin: 'USDT', invested: parseMoney(record.usdt_investment) ?? investedIn(holding) };
  if (earnsBase(kind.type, request, pair))
    return { coin: pair.base, invested: costInBase(record, priceOf(pair)) };
  return { coin: pair.quote, invested: investedIn(holding) };
};

/** Investment and profit of a bot. `held` are the user's balances in it, worth `dollarValue`. */
export const investmentOf = (
  sources: BotSources,
  holding: Holding,
  dollarValue: Money,
  held: readonly CoinBalance[],
) => {
  const { bot, kind, pair, history, loan } = holding;
  const record: JsonObject = { ...bot.record() };
  if (kind === dualAutoBot) return dualBotInvestmentOf(sources, holding, record, held);
  if (kind.isBot === false) return earnInvestmentOf(sources, record, dollarValue, held);

  const { coin, invested } = originalInvestmentOf(sources, holding, record);
  const toShownCoin = (from: string, amount: Money) => convert(sources, pair, coin, from, amount);
  const valueOf = (balances: readonly CoinBalance[]) =>
    sumOf(balances, (balance) => toShownCoin(balance.coin, balance.amount + balance.gain));
  const value = valueOf(held);
  // Later price changes aren't the profit of such a bot.
  if (isOneWay(holding)) return toInvestmentRecord(coin, value, 0n);

  // `invested` includes a loan, `value` doesn't.
  const valueWithLoan = loan ? valueOf(balancesWithLoanOf(sources, holding)) : value;
  const paidOutProfit = sumOf(history.paidOut, ({ amount }) => amount);
  const profit = valueWithLoan + toShownCoin(pair.quote, paidOutProfit) - invested;
  return toInvestmentRecord(coin, value, profit);
};
