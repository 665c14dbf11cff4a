/*
 * Runs the hook against a replaced `sendQuery`, so no server is needed. The real module stays in
 * place otherwise, because the query also calls its `hosts`.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { NEVER, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { sendQuery } from '@/network/request/requests';
import { useMTGFuturesAI } from './suggestions';

vi.mock('@/network/request/requests', async (load) => ({ ...(await load<object>()), sendQuery: vi.fn() }));
beforeEach(() => setDependenciesForTests('http://127.0.0.1'));

test('converts suggestions to form values, skips incomplete ones, and removes all when the direction changes', async () => {
  const option = {
    risk_type: 'prudent',
    price_scale_param: '0.015',
    take_profit_ratio: 0.01,
    safety_orders: 5,
  };
  // The short query stays pending with `NEVER`, so leftover long suggestions would show up after
  // the change of direction.
  vi.mocked(sendQuery).mockImplementation((_url, query) =>
    query?.trend === 'long'
      ? of({ options: [option, { risk_type: 'broken' }, { ...option, safety_orders: undefined }] })
      : NEVER,
  );
  const pair = pairForTests('BTC.PERP/USDT');
  const { result, rerender } = renderHook((trend: string) => useMTGFuturesAI(pair, trend), {
    initialProps: 'long',
  });
  // An array in `toMatchObject` must have the same length, so this also proves that both
  // incomplete options were dropped.
  await waitFor(() =>
    expect(result.current.info).toMatchObject([{ priceScale: '1.5', takeProfit: '1', safetyOrders: '5' }]),
  );
  rerender('short');
  expect(result.current.info).toBeUndefined();
});
