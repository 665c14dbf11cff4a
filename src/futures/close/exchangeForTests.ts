import { day } from '@/network/clock/spans';
import { createClock } from '../../../sandbox/core/clock';
import type { World } from '../../../sandbox/core/service';
import { exchangeOf } from '../../../sandbox/exchange/exchange';
import { houseAccount } from '../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../sandbox/exchange/money';
import { feesOf } from '../../../sandbox/exchange/services/fees';
import { createMarket } from '../../../sandbox/market/market';
import type { CloseResult } from './closeResult';

/** Id of the user who opens positions. */
export const user = '1';
/** Id of the user whose positions are copied. */
export const leader = '2';
export const closingFee = { rates: feesOf('BTC.PERP/USDT'), feeType: 'taker' } as const;

/** Creates an exchange with two users and a stopped clock. */
export const openExchange = () => {
  const world: World = { clock: createClock(Date.UTC(2026, 5, 1)), market: createMarket(1) };
  world.clock.set(world.clock.now(), true);
  const exchange = exchangeOf(world);
  const { ledger, market } = exchange;
  for (const ledgerAccount of [`${user}/spot`, `${user}/trader`, `${leader}/spot`])
    for (const [coin, amount] of [
      ['USDT', 50_000],
      ['BTC', 2],
      // The demo currency.
      ['VAVERU', 10_000],
    ] as const)
      ledger.move(houseAccount, ledgerAccount, coin, money(amount), 'deposit');
  return {
    world,
    exchange,
    /** Balance change of a user's ledger account by the selected journal entries. */
    paidInto: (ledgerAccount: string, isCounted: (entry: (typeof ledger.journal)[number]) => boolean) =>
      ledger.journal.filter(isCounted).reduce((sum, { from, to, amount }) => {
        const sign = Number(to === ledgerAccount) - Number(from === ledgerAccount);
        return sum + sign * Number(formatMoney(amount));
      }, 0),
    /** Multiplies prices by a factor, and moves time on by half a month. */
    step: (factor: number) => {
      for (const coin of ['BTC', 'ETH']) market.stepCoin(coin, factor, world.clock.now());
      world.clock.shift(15 * day);
      exchange.catchUp();
    },
  };
};

export type TestExchange = ReturnType<typeof openExchange>;
export type Side = 'BUY' | 'SELL';

/** A position of `user`. */
export interface TestPosition {
  /** Closes a quarter of the position. */
  closePart: () => void;
  /** Result that the closing sheet displays for the rest of the position. */
  displayedResult: () => CloseResult;
  close: () => void;
  /** Total profit in the record of the ended position. */
  recordedProfit: () => number;
  /** Payouts from the ledger to the user, less the invested amount. */
  paidAmount: () => number;
}
