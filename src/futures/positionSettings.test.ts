import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { changedFields } from '@/change/changedFieldsForTests';
import { hour } from '@/network/clock/spans';
import { positionSettingsOf, toCustomAsset } from './account/customAsset';
import type { Exit } from './exits/exit';
import { serializeExits } from './exits/serializeExits';
import { OneClickAPI, type OneClickRequest } from './oneClick/OneClickAPI';
import { oneClickSettingsOf } from './oneClick/OneClickPosition';
import { postCustomOrder } from './open/manual/postOrder';
import { changeFutures, queryFutures } from './requests';

const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

type Leg = OneClickRequest['hm_order_data']['portfolio'][0];
const openOneClick = async (leg: Partial<Leg>, exits: readonly Exit[] = []) => {
  const { hm_order_id } = await firstValueFrom(
    OneClickAPI.createOrder({
      quote: 'USDT',
      hm_order_data: {
        quote_invest: '200',
        tp_sl_params: serializeExits(exits),
        portfolio: [{ base: 'BTC.PERP', leverage: '2', side: 'BUY', mode: 'Market', ...leg }],
      },
    }),
  );
  return hm_order_id;
};

const readOrders = () => firstValueFrom(OneClickAPI.getActiveOrders());
const readPositions = async () =>
  toCustomAsset(await firstValueFrom(queryFutures('/account'))).positions.map(
    (position) => [position.position_id, positionSettingsOf(position)] as const,
  );

// Fails for a new field of a record that changes by itself: mark it as `live`. Otherwise, users could never change such a position.
test('the settings of positions and waiting openings stay the same for days if nobody changes them', async () => {
  const stop: Exit = { mode: 'sl', by: 'percent', value: '80' };
  const openings = [
    // The take-profit begins to follow the price, but is too far away to close.
    await openOneClick({}, [{ mode: 'tp', by: 'trailing', value: '50', from: '1' }, stop]),
    await openOneClick({ mode: 'Limit', price: '30000' }, [stop]),
    await openOneClick({ mode: 'Trigger', price: '150000' }),
    // Opens during the test.
    await openOneClick({ mode: 'Limit', price: '68000' }),
  ];
  const symbol = 'BTC.PERP/USDT';
  await firstValueFrom(changeFutures('/symbol_config/isolated_mode', { symbol, isolated_mode: 'ISOLATED' }));
  for (const pair of [symbol, 'ETH.PERP/USDT'])
    await firstValueFrom(
      postCustomOrder({
        symbol: pair,
        side: 'BUY',
        position_side: 'BOTH',
        type: 'MARKET_QTY',
        amount: '0.01',
      }),
    );
  // Forms display orders of the list. Changes compare them with the record of the single order.
  const displayed = (await readOrders()).filter(({ hm_order_id }) => openings.includes(hm_order_id));
  const displayedPositions = await readPositions();
  expect([displayed.length, displayedPositions.length >= 2]).toEqual([openings.length, true]);
  const changed = new Set<string>();
  for (let step = 0; step < 8; step++) {
    // Rises by 3% and falls again, in addition to the usual movements.
    for (const coin of ['BTC', 'ETH']) await simulate('price', { coin, factor: step % 2 ? 1 / 1.03 : 1.03 });
    await simulate('clock', { shift: 6 * hour });
    const positions = new Map(await readPositions());
    const pairs = [
      ...displayedPositions.map(([id, settings]) => [settings, positions.get(id)]),
      ...(await Promise.all(
        displayed.map(async (order) =>
          [order, await firstValueFrom(OneClickAPI.getOrder(order))].map(oneClickSettingsOf),
        ),
      )),
    ];
    for (const [before, after] of pairs) for (const name of changedFields(before, after)) changed.add(name);
  }
  expect([...changed]).toEqual([]);
  // The limit order at 68,000 has become a position.
  const latest = await Promise.all(displayed.map((order) => firstValueFrom(OneClickAPI.getOrder(order))));
  expect(latest.filter((order) => order.is_waiting_limit)).toHaveLength(1);
  // No other change depends on the user's note.
  const [order] = latest;
  if (!order) throw new Error('There is no position');
  await firstValueFrom(OneClickAPI.editOrderNote({ orderId: order.hm_order_id, note: 'Sell in spring' }));
  const noted = await firstValueFrom(OneClickAPI.getOrder(order));
  expect([noted.note, oneClickSettingsOf(noted)]).toEqual(['Sell in spring', oneClickSettingsOf(order)]);
}, 60_000);
