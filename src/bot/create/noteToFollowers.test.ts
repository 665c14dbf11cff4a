/*
 * Covers notes at two levels: the value that `valueOfOrder` computes from a bare request, and the
 * way of a note from `createOrder` to the feed that guests read. The first needs no server; the
 * second runs against a sandbox and reads the same feed before and after the account's standing
 * changes, so its steps depend on their order.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { createOrder } from './createOrder';
import { valueOfOrder } from './noteToFollowers';

const { smartTrade, SR, gridV5 } = ExchangeOrderType;
const pair = { base: 'ETH', quote: 'USDT' };

// Experts are only asked for a note if the order is large enough.
test.each([
  [smartTrade, { smartTradeParams: { ...pair, buy: '2', amount: '3' } }, 6],
  [smartTrade, { smartTradeParams: { ...pair, buy: '0', amount: '50' } }, 50],
  [
    smartTrade,
    {
      smartTradeParams: { ...pair, smart_type: 'smart_trade_sell_only', buy: '0', trigger: '2', amount: '3' },
    },
    6,
  ],
  [SR, { smartRebalance: { investment: '100' } }, 100],
  [gridV5, { gridProParam: { quote_total_investment: '100' } }, undefined],
])('the value of an order of the type %s with %o is %s', (type, request, value) => {
  // The sale has a `buy` of "0" too, but is priced by `trigger`: 2 × 3 = 6. Read as a market
  // purchase, it would be worth just its amount, 3.
  expect(valueOfOrder(type, request)?.value.toNumber()).toBe(value);
});

test('guests read what an expert has written about a new bot', async () => {
  const { origin, close } = await startSandbox();
  // Needs the origin of the running sandbox, and has to precede `createOrder`, which isn't told
  // where to send its request.
  setDependenciesForTests(origin, signedIn);
  const setExpert = (isExpert: boolean) =>
    fetch(`${origin}/sandbox/community/standing`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ isExpert }),
    });
  const readFeed = async () => {
    const query = 'limit=50&type=find&query_langs=en';
    return (await fetch(`${origin}/kolApiHost/content_list?${query}`)).text();
  };
  await firstValueFrom(
    createOrder({
      gridProParam: {
        type: 'grid_v5',
        base: 'BTC',
        quote: 'USDT',
        top: '80000',
        bottom: '60000',
        row: 20,
        grid_type: 'arithmetic',
        trend: 'no_trend',
        earn_coin: 'USDT',
        base_total_investment: '0',
        quote_total_investment: '1000',
      },
      note: 'The dip',
    }),
  );
  // The bot and its note exist by now, so only the standing can keep the text out of the feed.
  expect(await readFeed()).not.toContain('The dip');
  await setExpert(true);
  expect(await readFeed()).toContain('The dip');
  await close();
});
