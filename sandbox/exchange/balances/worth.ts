import { cardsHeldOf } from '../../card/cardWorth';
import { dualAutoBot } from '../../earn/dual/auto/dualAutoKind';
import { earnRowsOf } from '../../earn/staking/earnWorth';
import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { Holding, Kind } from '../bots/bot';
import type { Holdings } from '../bots/holdings';
import { type Core, dollarsOf } from '../core';
import { futuresLedgerAccount, practiceCoin } from '../futures/position';
import type { Positions } from '../futures/positions';
import { costInBase, earnsBase } from '../kinds/spotGrid/gridFunds';
import { type Money, over, readMoney, sumOf, textOf, times } from '../money';
import { type Held, heldBy, heldByBot } from './held';
import { isSpot } from './spotRows';

/** What the money of users is counted from. */
export interface Books extends Core {
  holdings: Holdings;
  positions: Positions;
}

/** Bots that follow somebody else's form a group of their own in balances. */
const copies: ReadonlySet<string> = new Set(['copy_bot', 'smart_copy']);

export const worthOf = (books: Books, held: readonly Held[]): Money =>
  sumOf(held, ({ coin, amount, gain }) => times(dollarsOf(books, coin), amount + gain));

/** Money for practice is worth nothing. */
export const futuresHeldOf = (books: Books, userId: string) =>
  heldBy(books, futuresLedgerAccount(userId)).filter(({ coin }) => coin !== practiceCoin);

/** How the app groups what works with a user's money. */
type Group = 'trading_bot' | 'copy_trade' | 'lending';
const groupOf = ({ type, isBot }: Kind): Group => {
  if (isBot === false) return 'lending';
  return copies.has(type) ? 'copy_trade' : 'trading_bot';
};

const orders: ReadonlySet<string> = new Set([
  'stopLimit',
  'stop_limit_pro',
  'trailingBuy',
  'trailingSell',
  'twap',
]);
/** What only buys or only sells: how the price of its coins goes is none of its doing. */
const earnsNothing = ({ kind: { type }, request }: Holding) =>
  orders.has(type) ||
  String(request.smart_type).endsWith('_only') ||
  (type === 'trailingStop' && !readMoney(request.buy));

/** In one coin of a bot's pair, what is counted in another: by the price of that pair, as the bot itself counts. */
const inCoin = (books: Books, pair: Pair, coin: string, from: string, amount: Money) => {
  if (from === coin) return amount;
  if (from === pair.base && coin === pair.quote) return times(books.priceOf(pair), amount);
  if (from === pair.quote && coin === pair.base) return over(amount, books.priceOf(pair));
  return over(times(dollarsOf(books, from), amount), dollarsOf(books, coin));
};

/** Coins that must be sold for less than the market pays are worth no more than so many that needn't. */
const unboundOf = (books: Books, { bot, pair }: Holding, amount: Money): Money => {
  const [promised, price] = [bot.mustSellAt?.(), books.priceOf(pair)];
  return promised !== undefined && promised < price ? over(times(amount, promised), price) : amount;
};
const heldIn = (books: Books, holding: Holding): Held[] =>
  heldByBot(books, holding).map((one) =>
    one.coin === holding.pair.base ? { ...one, amount: unboundOf(books, holding, one.amount) } : one,
  );

/** What has been put in and what that has brought, in the coin in which it is counted: mostly the quote coin. */
const investmentOf = (books: Books, holding: Holding, value: Money, held: readonly Held[]) => {
  const { bot, kind, pair, history, request } = holding;
  const record: Item = { ...bot.record() };
  if (kind === dualAutoBot) {
    // It counts in the coin that was put in, whichever it holds. What is yet to go to work is no profit.
    const [coin, invested] = [String(record.coin), readMoney(record.amount) ?? 0n];
    const profit =
      inCoin(
        books,
        pair,
        coin,
        pair.base,
        unboundOf(books, holding, readMoney(record.hold_base_amount) ?? 0n),
      ) +
      inCoin(books, pair, coin, pair.quote, readMoney(record.hold_currency_amount) ?? 0n) -
      invested;
    const worth = sumOf(held, ({ coin: own, amount }) => inCoin(books, pair, coin, own, amount));
    return { investment_token: coin, investment_amount: textOf(worth - profit), profit: textOf(profit) };
  }
  if (groupOf(kind) === 'lending') {
    const coins = held.filter(({ amount }) => amount !== 0n);
    const profit = readMoney(record.accrued) ?? 0n;
    // What was put in may be another coin by now. Of what is owed as well, only the rest is the user's.
    const [{ coin, amount } = { coin: String(record.coin), amount: 0n }] = coins;
    const rest = coins.length > 1 ? over(value, dollarsOf(books, String(record.coin))) : amount;
    return {
      investment_token: coins.length > 1 ? record.coin : coin,
      investment_amount: textOf(rest - profit),
      profit: record.accrued,
    };
  }
  const isInBase = earnsBase(kind.type, request, pair);
  // Locked coins count in dollars, by what they were worth when they were locked.
  const isInDollars = request.locked_order === true;
  const coin = isInDollars ? 'USDT' : isInBase ? pair.base : pair.quote;
  const inDollars = isInDollars ? readMoney(record.usdt_investment) : undefined;
  const inBase = isInBase ? costInBase(record, books.priceOf(pair)) : undefined;
  const invested = inDollars ?? inBase ?? sumOf(history.invested, ({ amount }) => amount);
  const counted = (from: string, amount: Money) => inCoin(books, pair, coin, from, amount);
  const worth = sumOf(held, ({ coin: own, amount, gain }) => counted(own, amount + gain));
  const paidOut = counted(
    pair.quote,
    sumOf(history.paidOut, ({ amount }) => amount),
  );
  const profit = earnsNothing(holding) ? 0n : worth + paidOut - invested;
  // Together they are what the bot is worth: profit that has left it has given back so much of the investment.
  return { investment_token: coin, investment_amount: textOf(worth - profit), profit: textOf(profit) };
};

const runningOf = ({ holdings }: Books, userId: string) =>
  holdings.of(userId).filter(({ status }) => status === 'open');

/** Earn products keep money outside the bots' purses. */
const earningOf = (books: Books, userId: string) =>
  earnRowsOf(books.ledger, userId).map(({ row, held }) => ({
    row,
    held: [held],
    value: worthOf(books, [held]),
    group: 'lending' as const,
  }));

/** The running bots and earn products of a user, with what each holds and is worth. */
export const botsOf = (books: Books, userId: string) => [
  ...runningOf(books, userId).map((holding) => {
    const { id, kind } = holding;
    const held = heldIn(books, holding);
    const value = worthOf(books, held);
    const row = { hm_order_id: id, hm_order_type: kind.type, ...investmentOf(books, holding, value, held) };
    return { row, held, value, group: groupOf(kind) };
  }),
  ...earningOf(books, userId),
];

/** What all that a user has is worth, by who works with it. */
export const totalsOf = (books: Books, userId: string) => {
  const spot = books.ledger
    .holdingsOf(userId)
    .filter(({ ledgerAccount }) => isSpot(ledgerAccount))
    .map(({ coin, amount }) => ({ coin, amount, gain: 0n }));
  const [manual, futures] = [worthOf(books, spot), worthOf(books, futuresHeldOf(books, userId))];
  const bots =
    sumOf(runningOf(books, userId), (holding) => worthOf(books, heldIn(books, holding))) +
    sumOf(earningOf(books, userId), ({ value }) => value);
  const cards = worthOf(books, cardsHeldOf(books.ledger, userId));
  return { spot: manual, futures, bots, cards, all: manual + futures + bots + cards };
};
