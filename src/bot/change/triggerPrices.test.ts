import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { changeOrderTriggerPrices, type TriggerChange } from './stops/triggerRequests';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

/** Payout coins after both stops. Requests contain only that of the changed stop. */
const models = { lossStopSellModel: 'TO_QUOTE', profitStopSellModel: 'TO_USDT' };
// The expected request is an object for futures grids, and a list for other bots.
test.each<[string, Omit<TriggerChange, 'orderId'>, object]>([
  [
    'removes the stop-loss of a futures grid',
    { orderType: 'future_grid_v4', priceType: 'stop-loss', triggerPrices: '', limitPrice: '9' },
    // The limit price is removed with the stop, whatever the form contains.
    { list: [{ type: 'stop-loss', value: '', limit_price: null }] },
  ],
  [
    'sets both stop prices of a neutral grid',
    {
      orderType: 'future_grid_v4',
      priceType: 'stop-loss',
      triggerPrices: '1e-7',
      highTriggerPrices: '9',
      limitPrice: '1',
      limitHighPrice: '10',
      trend: 'no_trend',
      stopType: 'price_limit',
    },
    {
      list: [
        {
          type: 'stop-loss',
          value: '0.0000001',
          limit_price: '1',
          stop_high_price: '9',
          limit_high_price: '10',
          stop_type: 'price_limit',
        },
      ],
    },
  ],
  [
    'sets the delay before a grid sells at a loss',
    { orderType: 'grid_v5', priceType: 'stop-loss', triggerPrices: '5', stopDelay: '30', ...models },
    [{ type: 'stop-loss', price: '5', stop_delay: 30, loss_stop_sell_model: 'TO_QUOTE' }],
  ],
  [
    'sets the take-profit of an older grid',
    { orderType: 'gridV3', priceType: 'stop-profit', triggerPrices: '5', stopDelay: '30', ...models },
    // The service of older grids takes the delay as text.
    [{ type: 'stop-profit', price: '5', stop_delay: '30', profit_stop_sell_model: 'TO_USDT' }],
  ],
])('%s', async (_, request, sent) => {
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({}));
  await firstValueFrom(changeOrderTriggerPrices({ orderId: '1', ...request }));
  const body = post.mock.lastCall?.[0].data;
  expect(typeof body === 'string' ? JSON.parse(body) : body).toEqual(sent);
});
