import { firstValueFrom, NEVER, of, type Subscription } from 'rxjs';
import { afterEach, beforeEach } from 'vitest';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp } from '@/change/recovery/followUps';
import { customAssets } from '@/futures/account/futuresAccount';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { symbolSettingsOf } from '@/futures/account/symbolSettings';
import type { Exit } from '@/futures/exits/exit';
import { exitsFollowUp, type OrderWithExits } from '@/futures/exits/exitsFollowUp';
import { createFutureOrder } from '@/futures/open/manual/createFutureOrder';
import { distantOrderForTests } from '@/futures/open/manual/distantOrderForTests';
import type { FutureUIOrderParams } from '@/futures/open/manual/futuresOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { batchCreateCustomOrders } from '@/futures/open/manual/sendSplitOrder';
import { calculateSplitOrder } from '@/futures/open/manual/splitOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryFutures } from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { hasNoUnknownValues } from '@/order/terms';
import { signedIn } from '../../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../../sandbox/startSandbox';

// For tests of futures orders with a take-profit or stop-loss ("exits"): places orders, moves the price, and reads what is open.

export const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });

let sandbox: Sandbox;
let initialPrice: number;
const fetchPrice = () => firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));

/** Starts a new sandbox for each test of a file. The functions below use it. */
export const startSandboxForEachTest = () => {
  let account: Subscription;
  beforeEach(async () => {
    sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
    setDependenciesForTests(sandbox.origin, signedIn);
    syncServerTime(sandbox.clock.now());
    account = customAssets.values$.subscribe();
    initialPrice = await fetchPrice();
  });
  afterEach(() => {
    account.unsubscribe();
    syncServerTime(Date.now());
    return sandbox.close();
  });
};
export const simulate = (...fault: Parameters<Sandbox['simulate']>) => sandbox.simulate(...fault);

/** A fraction of the initial price. */
export const priceAt = (fraction: number) => (initialPrice * fraction).toFixed(1);
/** Moves the price to a fraction of the initial one. */
export const movePriceTo = async (fraction: number) => {
  await sandbox.movePrice('BTC', (initialPrice * fraction) / (await fetchPrice()));
};

export const fetchPositions = async () =>
  toCustomAsset(await firstValueFrom(queryFutures('/account'))).positions;
export const fetchPositionSize = async () => {
  const [position] = await fetchPositions();
  return new SafeDecimal(position?.positionQuantity ?? 0).toFixed();
};
export const fetchOpenOrders = async () =>
  (await firstValueFrom(getActiveOrders({ symbol: symbol.symbol }))).rows.filter(hasNoUnknownValues);
/** Pending exits of orders and positions, and trigger orders. */
export const fetchTriggers = () => firstValueFrom(queryPendingTriggers(symbol.symbol));

/** Size of the position that the user opens with `trade`. */
export const ownQuantity = '0.01234';
/** Buys or sells at the market price. */
export const trade = (side: 'BUY' | 'SELL') =>
  firstValueFrom(
    postCustomOrder({
      symbol: symbol.symbol,
      side,
      position_side: 'BOTH',
      type: 'MARKET_QTY',
      amount: ownQuantity,
    }),
  );

/** The user confirms the change of an order. No order is large enough to need a verification. */
export const editDialogs = { confirm: () => of(true), askUserToVerify: () => NEVER };
export const orderHandlers = { askUserToVerify: () => NEVER, onOutcome: () => {} };

/** Sets exits for a new order, by default a stop-loss 20 % below the initial price. */
export const setExitsAfter = (
  placed: OrderWithExits['placed'],
  exits: Exit[] = [{ mode: 'sl', by: 'price', value: priceAt(0.8) }],
) => createFollowUp(exitsFollowUp, { placed, exits });

/** A purchase of 0.01 coins, 5 % below the initial price. */
export const purchaseForm = (fields: Partial<FutureUIOrderParams> = {}): FutureUIOrderParams => ({
  ...distantOrderForTests(symbol),
  price: priceAt(0.95),
  curPrice: priceAt(1),
  ...fields,
});
/** Places the order of `purchaseForm`, with a stop-loss. */
export const placePurchase = (fields?: Partial<FutureUIOrderParams>) =>
  createFutureOrder(purchaseForm(fields), {
    ...orderHandlers,
    confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
    followUp: (form) => setExitsAfter({ as: 'order', form }),
  });
/** Large enough to be filled in two parts, five seconds apart. */
export const placeLargePurchase = () => placePurchase({ amount: '0.4', available: '40000' });

/** Size of each of the four parts of a split order: 0.01284 in total. */
export const partSize = '0.00321';
/** Places a purchase in four parts, from 5 to 10 % below the initial price. Each part gets the exits. */
export const placeSplitPurchase = async (exits?: Exit[]) => {
  const terms = {
    asset: toCustomAsset(await firstValueFrom(queryFutures('/account'))),
    settings: await queries.fetch(symbolSettingsOf(symbol.symbol)),
    tiers: await queries.fetch(leverageTiersOf(symbol.symbol)),
    fee: DEFAULT_FEE_RATE,
  };
  const range = { low: priceAt(0.9), high: priceAt(0.95), count: 4, steps: 'arithmetic' } as const;
  const splitOrder = calculateSplitOrder(
    { symbol, side: 'BUY', investSide: 'base', amount: partSize, ...range },
    { curPrice: initialPrice, markPrice: initialPrice },
    terms,
  );
  return batchCreateCustomOrders(splitOrder, {
    ...orderHandlers,
    precondition: noPrecondition('There is only one device'),
    followUp: (orders) => setExitsAfter({ as: 'split', orders }, exits),
  });
};
