import { afterEach, beforeEach } from 'vitest';
import { type NewPosition, openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { fetchOneClickOrder } from './oneClickChanges';
import type { OneClickOrder } from './OneClickOrder';

/** Server time at the start of each test. */
export const startTime = Date.UTC(2026, 5, 1);

/** Starts a sandbox for each test of a file, with the demo user signed in. */
export const oneClickSandboxForTests = () => {
  let sandbox: Sandbox;
  beforeEach(async () => {
    sandbox = await startSandbox({ startTime });
    setDependenciesForTests(sandbox.origin, signedIn);
  });
  afterEach(() => {
    syncServerTime(Date.now());
    return sandbox.close();
  });
  const simulate: Sandbox['simulate'] = (name, to) => sandbox.simulate(name, to);
  return {
    simulate,
    /** Multiplies the current price. */
    movePrice: async (factor: number) => {
      await sandbox.movePrice('BTC', factor);
    },
    stopClock: () => sandbox.clock.set(sandbox.clock.now(), true),
  };
};

export const symbol = pairForTests('BTC.PERP/USDT');
export const newPosition: NewPosition = {
  symbol,
  side: 'BUY',
  leverage: 10,
  investInfo: { invest: '100' },
  available: '1000',
  mode: 'Market',
};
/** Replaces the message about the outcome of a change. */
export const silent = () => {};
export const openPosition = async (more: Partial<NewPosition> = {}): Promise<OneClickOrder> => {
  // Without the leverage tiers, the position is rejected.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const outcome = await openOneClick({ ...newPosition, ...more }, silent);
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  return fetchOneClickOrder(outcome.reply.hm_order_id);
};
/** Profit of an ended position, whose `quote_amount` is the final balance. */
export const profitOf = ({ quote_amount, quote_invest }: OneClickOrder) =>
  Number(quote_amount) - Number(quote_invest);
