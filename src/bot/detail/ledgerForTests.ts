import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createClock } from '../../../sandbox/core/clock';
import { type Holding, ledgerAccountsOf } from '../../../sandbox/exchange/bots/bot';
import { createExchange } from '../../../sandbox/exchange/exchange';
import { formatMoney, type Money } from '../../../sandbox/exchange/money';
import { createMarket } from '../../../sandbox/market/market';

// An exchange with demo bots, whose ledger contains every payment. Tests compare the profits that the app displays with it.

setDependenciesForTests('http://127.0.0.1:9');
export const clock = createClock(Date.UTC(2026, 5, 1));
// Freezes the time, so that prices stay the same until a test moves it.
clock.set(clock.now(), true);
const market = createMarket(1);
export const exchange = createExchange({ clock, market });

export const toNumber = (amount: Money) => Number(formatMoney(amount));
const sumOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0);

/** Price of a coin in another one. `NaN` if no pair has both. */
export const priceOf = (coin: string, target: string, time = clock.now()): number => {
  if (coin === target) return 1;
  const [pair, reverse] = [market.find(`${coin}/${target}`), market.find(`${target}/${coin}`)];
  if (pair) return Number(market.price(pair, time).toFixed(pair.decimals));
  return reverse ? 1 / priceOf(target, coin, time) : Number.NaN;
};

/** What a bot has paid out so far, minus what the user has paid in. */
const netPayoutOf = (holding: Holding, coin: string): number => {
  const botAccounts = new Set(ledgerAccountsOf(holding));
  const userAccount = `${holding.userId}/spot`;
  const payouts = exchange.ledger.journal.map(({ from, to, coin: movedCoin, amount, time, why }) => {
    const isWithinBot = botAccounts.has(from) && botAccounts.has(to);
    const isOfOthers = !botAccounts.has(from) && !botAccounts.has(to);
    if (isWithinBot || isOfOthers) return 0;
    const value = () => toNumber(amount) * priceOf(movedCoin, coin, time);
    if (to === userAccount) return value();
    // While a copy runs, its displayed profit includes what its leader has already received of it.
    if (why === 'profit_share' && holding.status === 'open') return value();
    return from === userAccount ? -value() : 0;
  });
  return sumOf(payouts);
};

/** Current value of a running bot: its coins, and the unrealized profit of its perpetual positions. */
const currentValueOf = (holding: Holding, coin: string): number => {
  const coins = ledgerAccountsOf(holding).flatMap((account) => exchange.ledger.coinsOf(account));
  const positions = exchange.positions.heldBy(holding.ledgerAccount);
  return sumOf([
    ...coins.map(([heldCoin, amount]) => toNumber(amount) * priceOf(heldCoin, coin)),
    ...positions.map(({ pair, entry, size }) => {
      const profitPerCoin = priceOf(pair.base, pair.quote) - toNumber(entry);
      return profitPerCoin * toNumber(size) * priceOf(pair.quote, coin);
    }),
  ]);
};

/**
 * Loss of an ended bot that the exchange covers. It has lent the user the investment as a bonus, and gets back only what is left.
 * `netPayoutOf` counts the loss nevertheless, as the bonus goes through the user's account.
 */
const coveredLossOf = ({ id, loan }: Holding): number => {
  if (!loan) return 0;
  const repaid = exchange.ledger.journal.find(({ why, of }) => why === 'loan' && of === id)?.amount ?? 0n;
  return toNumber(loan.amount - repaid);
};

/** Profit of a bot, calculated from the ledger only. */
export const profitInLedger = (holding: Holding, coin: string): number =>
  netPayoutOf(holding, coin) +
  (holding.status === 'open' ? currentValueOf(holding, coin) : coveredLossOf(holding));
