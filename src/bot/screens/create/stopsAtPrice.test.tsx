import { act, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GridStopType } from '@/base/trade/orderTypes';
import type { BotFormProps } from '@/bot/create/BotKind';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { findBotKind } from './botKinds';
import FuturesGridForm from './futuresGrid/FuturesGridForm';
import HedgeGridForm from './hedgeGrid/HedgeGridForm';
import * as requests from './hedgeGrid/hedgeRequest';
import * as estimates from './hedgeGrid/useHedgeInfo';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));
afterEach(() => vi.restoreAllMocks());

const pushPrice = (p: number) =>
  act(() =>
    getTickerSocket().handleTickerData([
      // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price.
      { e: 'velkor.v2', b: 'BTC.PERP', q: 'USDT', p, u: p, c: 0, h: 1, l: 1, v: 1, w: 1 },
    ]),
  );

const leg = { isCustom: true, range: { bottom: '50000', top: '90000', row: '10' }, gridType: 'arithmetic' };

test.each([
  // The stop-loss at 45,000 is below the first price, but above the second.
  ['future_grid_v4', FuturesGridForm, 60_000, 40_000, /must be below the current price/],
  // The first price is already below the stop-loss, which is another error. From the second, the price would reach the liquidation
  // price of 46,000 before the stop-loss.
  ['future_hedge_grid', HedgeGridForm, 44_000, 47_000, /may be liquidated/],
] as const)(
  'the form for %s validates the stop-loss against the live price',
  (type, Form, initialPrice, nextPrice, errorText) => {
    // For the hedge grid. The other form takes its settings from `seed`.
    vi.spyOn(requests, 'hedgeDraftFrom').mockReturnValue({
      long: { ...leg, tab: 'long', leverage: 2, invest: '100' },
      extraMargin: '',
      stopLoss: { stop_type: GridStopType.price, price: '45000' },
    });
    vi.spyOn(estimates, 'useHedgeInfo').mockReturnValue({
      liquidationPrices: { up: 'never', down: { at: '46000' } },
      warning: '',
      isLoading: false,
    });
    const order = convertToExchangeOrder({
      hm_order_id: '1',
      hm_order_type: 'future_grid_v4',
      base: 'BTC.PERP',
      quote: 'USDT',
      status: 'open',
      hm_order_data: {
        top: '90000',
        bottom: '50000',
        row: 10,
        trend: 'long',
        leverage: 2,
        loss_stop: '45000',
      },
    });
    const props: BotFormProps = {
      kind: findBotKind(type)!,
      symbol: pairForTests('BTC.PERP/USDT'),
      seed: order && { order },
      params: {},
      start: vi.fn(),
    };
    pushPrice(initialPrice);
    render(
      <PhoneForTests>
        <Form {...props} />
      </PhoneForTests>,
    );
    expect(screen.queryByText(errorText)).toBeNull();
    pushPrice(nextPrice);
    expect(screen.getByText(errorText)).toBeTruthy();
  },
);
