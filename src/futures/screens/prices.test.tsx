import { act, renderHook, waitFor } from '@testing-library/react';
import { defer, firstValueFrom, NEVER, of } from 'rxjs';
import { beforeEach, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { type PriceTrial, testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { fetchPosition, refetchAccount } from '@/futures/account/livePosition';
import { noExits } from '@/futures/exits/exit';
import * as oneClickRequests from '@/futures/oneClick/OneClickAPI';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { ownBalance } from '@/futures/open/investmentSource';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import type { Data } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import * as slippage from '@/order/submit/checkSlippage';
import { hasNoUnknownValues } from '@/order/terms';
import { emptyEntry, type OrderEntry } from './open/manual/orderEntry';
import { useSubmit } from './open/manual/useSubmit';
import { emptyEntry as emptyOpening } from './open/oneClick/openingEntry';
import { useOpening } from './open/oneClick/useOpening';
import { useReversePositionAction } from './reverse/useReversePositionAction';

/** `whileOpen` runs while the confirmation is open. */
const sheet = vi.hoisted(() => ({ whileOpen: async (): Promise<unknown> => undefined }));
const confirmLater = () => defer(() => sheet.whileOpen().then(() => true));
vi.mock('@/order/views/confirmOrder', () => ({ confirmOrder: () => confirmLater() }));
vi.mock('@/component/alert/showQuestion', async (load) => ({
  ...(await load<object>()),
  showQuestion: () => confirmLater(),
}));

const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});
const { movePrice } = shareExchangeForTests({ isEnableManualAccount: true });
beforeEach(() => SetAppPreferences('enableFuturesCloseSlippageConfirm', false));

interface DisplayedPrice {
  latestPrice: number;
  /** Returns a multiple of the latest price: `priceTimes(0.97)` is 3 % below it. */
  priceTimes: (factor: number) => string;
}
type Submit = (price: DisplayedPrice) => Promise<unknown>;

/** Creates a test case for `testNothingSentAtWorsePrice`. It runs `submit`, and changes the price while the confirmation is open. */
const trialOf = (submit: Submit, worse: PriceTrial['worse']): PriceTrial => ({
  worse,
  act: async (changePrice) => {
    sheet.whileOpen = changePrice;
    const latestPrice = await firstValueFrom(querySymbolTicker(symbol.base, symbol.quote));
    return submit({ latestPrice, priceTimes: (factor) => (latestPrice * factor).toFixed(0) });
  },
});
/** Expects that nothing is sent after a rise by 5 %. */
const stopsIfPriceRises = (submit: Submit) => trialOf(submit, 1.05);
/** Expects that nothing is sent after a fall by 5 %. */
const stopsIfPriceFalls = (submit: Submit) => trialOf(submit, 0.95);

const placeOrder = (order: Data) =>
  firstValueFrom(postCustomOrder({ symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH', ...order }));

const submitManualOrder = async (typed: Partial<Omit<OrderEntry, 'hasExits'>>) => {
  const entry: OrderEntry = {
    ...emptyEntry('market'),
    amount: '100',
    triggerPriceType: 'LASTPRICE',
    hasExits: false,
    ...typed,
  };
  const form = renderHook(() => useSubmit({ symbol, entry, title: 'Buy', change: () => {} }));
  await waitFor(() => {
    const { isReady, form: filled } = form.result.current;
    if (!isReady || !filled?.curPrice) throw new Error('The form is still loading');
  });
  await act(() => form.result.current.submit());
  form.unmount();
};

const openOneClickPosition = async ({ latestPrice }: DisplayedPrice) => {
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const form = renderHook(() =>
    useOpening({
      symbol,
      displayedPair: symbol,
      investInfo: { invest: '100' },
      leverage: 10,
      entry: emptyOpening('Market'),
      exits: noExits,
      exitProblem: () => undefined,
      source: ownBalance,
      available: '1000',
      slippageOf: () => '0.005',
      latestPrice,
      onOpened: () => {},
    }),
  );
  await act(() => form.result.current('BUY', 'Buy'));
  form.unmount();
};

const addToPosition = ({ latestPrice }: DisplayedPrice) => {
  const leg = { base: symbol.base, quote: symbol.quote, side: 'BUY', leverage: '10' };
  const order = transferOrderAPIToUI({ hm_order_id: '1', status: 'open', quote_invest: '100', ...leg });
  vi.spyOn(oneClickRequests.OneClickAPI, 'getOrder').mockReturnValue(of(order));
  vi.spyOn(oneClickRequests, 'precheckAddPosition').mockReturnValue(of({}));
  // Opens a confirmation, during which the price changes.
  const warning = { about: 'slippage', ask: confirmLater };
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(warning));
  return addToOneClickPosition(order, '50', undefined, { latestPrice });
};

/** Raises the limit of a purchase from 10 % to 2 % below the latest price. */
const raiseLimit = async ({ priceTimes }: DisplayedPrice) => {
  await placeOrder({ type: 'LIMIT', price: priceTimes(0.9), amount: '0.01' });
  const [placed] = (await firstValueFrom(getActiveOrders())).rows;
  if (!placed || !hasNoUnknownValues(placed)) throw new Error('There is no order');
  const edited = { price: priceTimes(0.98), amount: '0.01' };
  // `askUserToVerify` is only called for large orders, which the server holds back.
  return editOrder(placed, edited, symbol, { confirm: confirmLater, askUserToVerify: () => NEVER });
};

const reversePosition = async () => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(symbol);
  // Keeps the account loaded, in which `fetchPosition` finds the position.
  const subscription = customAssets.values$.subscribe();
  await placeOrder({ type: 'MARKET_QTY', amount: '0.01' });
  await refetchAccount();
  const [row] = await fetchFuturesListForTests('/account', 'positions');
  const position = await fetchPosition(String(row?.position_id));
  if (!position) throw new Error('There is no position');
  const { result, unmount } = renderHook(() => useReversePositionAction(position));
  await act(() => result.current.reversePositionAction());
  unmount();
  subscription.unsubscribe();
};

// Also expects that nothing is sent if the price fails to load ("gone") or never arrives ("hanging") during the confirmation.
testNothingSentAtWorsePrice(
  {
    'a purchase at the market': stopsIfPriceRises(() => submitManualOrder({ kind: 'market' })),
    // Orders below the price get worse when it falls: they would be filled or triggered at once.
    'a split order': stopsIfPriceFalls(({ priceTimes }) =>
      submitManualOrder({ kind: 'grid', low: priceTimes(0.97), high: priceTimes(0.99), count: '3' }),
    ),
    'a trigger below the price': stopsIfPriceFalls(({ priceTimes }) =>
      submitManualOrder({ kind: 'trigger', triggerPrice: priceTimes(0.97) }),
    ),
    'a one-click position at the market': stopsIfPriceRises(openOneClickPosition),
    'an addition to a one-click position': stopsIfPriceRises(addToPosition),
    'an order whose price is changed': {
      // After the fall, the new limit is above the market price, so the order would be filled at once.
      ...stopsIfPriceFalls(raiseLimit),
      // Sent even without a current price, as the limit protects the user.
      despite: ['gone', 'hanging'],
    },
    'a position that is reversed': stopsIfPriceFalls(reversePosition),
  },
  async (factor) => {
    await movePrice('BTC', factor);
  },
);
