import { act, renderHook, waitFor } from '@testing-library/react';
import { defer, firstValueFrom, NEVER, of } from 'rxjs';
import { beforeEach, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { type PriceTrial, tryAllPrices } from '@/change/pricesForTests';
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

/**
 * Creates a test case in which the price changes during the confirmation. `submit` places the order; its argument `at` returns a
 * multiple of the current price: `at(0.97)` is 3 % below it. For `worse` and `despite`, see `PriceTrial`.
 */
const trialOf = (
  worse: PriceTrial['worse'],
  submit: (at: (factor: number) => string, price: number) => Promise<unknown>,
  { despite }: Pick<PriceTrial, 'despite'> = {},
): PriceTrial => ({
  worse,
  despite,
  act: async (whileReading) => {
    sheet.whileOpen = whileReading;
    const price = await firstValueFrom(querySymbolTicker(symbol.base, symbol.quote));
    return submit((factor) => (price * factor).toFixed(0), price);
  },
});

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

// Nothing may be sent if the price fails to load ("gone"), never arrives ("hanging") or gets worse during the confirmation.
tryAllPrices(
  {
    'a purchase at the market': trialOf(1.05, () => submitManualOrder({ kind: 'market' })),
    // Orders below the price get worse when it falls: they would be filled or triggered at once.
    'a split order': trialOf(0.95, (at) =>
      submitManualOrder({ kind: 'grid', low: at(0.97), high: at(0.99), count: '3' }),
    ),
    'a trigger below the price': trialOf(0.95, (at) =>
      submitManualOrder({ kind: 'trigger', triggerPrice: at(0.97) }),
    ),
    'a one-click position at the market': trialOf(1.05, async (_, latestPrice) => {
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
    }),
    'an addition to a one-click position': trialOf(1.05, (_, latestPrice) => {
      const leg = { base: symbol.base, quote: symbol.quote, side: 'BUY', leverage: '10' };
      const order = transferOrderAPIToUI({ hm_order_id: '1', status: 'open', quote_invest: '100', ...leg });
      vi.spyOn(oneClickRequests.OneClickAPI, 'getOrder').mockReturnValue(of(order));
      vi.spyOn(oneClickRequests, 'precheckAddPosition').mockReturnValue(of({}));
      // Opens a confirmation, during which the price changes.
      const warning = { about: 'slippage', ask: confirmLater };
      vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(warning));
      return addToOneClickPosition(order, '50', undefined, { latestPrice });
    }),
    // Sent even if the current price fails to load ("gone") or never arrives ("hanging"), as the limit protects the user. Not sent
    // after a fall by 5 %: the new limit, 2 % below the old price, is then above the market, so the order would be filled at once.
    'an order whose price is changed': trialOf(
      0.95,
      async (at) => {
        await placeOrder({ type: 'LIMIT', price: at(0.9), amount: '0.01' });
        const [placed] = (await firstValueFrom(getActiveOrders())).rows;
        if (!placed || !hasNoUnknownValues(placed)) throw new Error('There is no order');
        const edited = { price: at(0.98), amount: '0.01' };
        // `askUserToVerify` is only called for large orders, which the server holds back.
        return editOrder(placed, edited, symbol, { confirm: confirmLater, askUserToVerify: () => NEVER });
      },
      { despite: ['gone', 'hanging'] },
    ),
    'a position that is reversed': trialOf(0.95, async () => {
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
    }),
  },
  async (factor) => {
    await movePrice('BTC', factor);
  },
);
