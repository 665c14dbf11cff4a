/*
 * Checks the rules behind shared links: when settings are visible, which terms a copy gets, who
 * counts as invited, and which return a message contains. The first two tests publish a running
 * bot on the simulated exchange and read it back by its share id, as another user would. The last
 * two pass literal records to functions that send no requests.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, from, type ObservableInput } from 'rxjs';
import { expect, test } from 'vitest';
import type { AccountInfo } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { profitShareOf } from '@/bot/copy/agreedShare';
import { describeCopy } from '@/bot/copy/orderActions';
import { createOrder } from '@/bot/create/createOrder';
import { listingOf } from '@/bot/list/listings';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { leaderTermsOf } from '@/bot/published/publishedBot';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import type { Data } from '@/network/answer/fields';
import { day, hour } from '@/network/clock/spans';
import { useLockedOrderShareHistory } from './invitations';
import { hasVisibleSettings, IsInvitedUser, sharedBot } from './sharedBot';
import { messageOf } from './sharePublishedBot';
import { GridV4FuturesShareRatio } from './shareRequests';

exchangeForTests();

/**
 * Takes the first value of a promise or an observable, as a `queryFn` can return either.
 */
const get = <Value,>(source: ObservableInput<Value>) => firstValueFrom(from(source));

test('does not use settings that the owner hides', async () => {
  const { orders } = await get(queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }));
  const [own] = orders;
  if (!own) throw new Error('No grid is running');
  // This request creates the public link if the bot has none, so the bot needn't have been shared
  // before.
  const { shared_id } = await get(GridV4FuturesShareRatio.getOrderShareInfo(own.id, own.orderType));
  // The same bot is published twice with different terms. `queryFn` is called directly, so the
  // second round can't get the first one's record from the query cache.
  for (const isHidden of [false, true]) {
    await publishForTests(own, { share: '10', isHidden });
    const { parseOrder } = await get(sharedBot(String(shared_id)).queryFn());
    // If the bot is missing, the value is undefined, which fails in both rounds.
    expect(parseOrder && hasVisibleSettings(parseOrder)).toBe(!isHidden);
    // Without the server's flag, hidden settings are recognized by their prices of 0.
    const originOrderData = { hm_order_data: {} };
    expect(parseOrder && hasVisibleSettings({ ...parseOrder, originOrderData })).toBe(!isHidden);
  }
});

test('a copy started from the link of a futures grid has the displayed profit share, and is listed for the owner', async () => {
  const { orders } = await get(queryAllBotOrdersV5({ status: 'running', orderTypes: ['future_grid_v4'] }));
  const [own] = orders;
  if (!own) throw new Error('No grid is running');
  const { id, orderType: type } = own;
  await publishForTests(own, { share: '20', isHidden: false });
  const { shared_id } = await get(GridV4FuturesShareRatio.getOrderShareInfo(id, type));
  const { parseOrder: order } = await get(sharedBot(String(shared_id)).queryFn());
  const copyType = listingOf(type)?.sharedAs;
  // The form takes a percentage and the terms hold a fraction, so '20' is read back as 0.2.
  expect(profitShareOf({ copyType, order })).toMatchObject({ leaderShare: 0.2 });

  const { payload } = await get(describeCopy({ hm_order_type: type, copy_hm_order_id: id, amount: '400' }));
  const settings = payload.hm_order_data as Data;
  const request = { gridProParam: { ...settings, type }, copyType, copyFrom: id };
  // The last argument is the id of the request.
  const { orderId } = await get(createOrder(request, 'from a link'));
  // The list is loaded again, so that the checks use the stored record of the copy and not the
  // values that were sent.
  const after = await get(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  const copy = after.orders.find((bot) => bot.id === orderId);
  expect(copy && [isFollow(copy), leaderTermsOf(copy).leaderShare]).toEqual([true, 0.2]);
  const { result } = renderHook(() => useLockedOrderShareHistory({ id }));
  // The totals are undefined until the first page has loaded. The copy above is the only one
  // counted, so the total is its investment of 400.
  await waitFor(() => expect(result.current).toMatchObject({ userCount: 1, amount: '400' }));
});

// Ids can arrive as numbers or texts, so 7 must match '7'. If both ids are missing they are equal
// too, but that must not count as an invitation.
test.each<[Data, AccountInfo, boolean]>([
  [{ user_id: 7 }, { recommender_uid: '7' }, true],
  [{ user_id: '7' }, { recommender_uid: '8' }, false],
  [{}, { recommender_uid: '' }, false],
  [{}, {}, false],
])('checks whether the sharer of %o has invited %o: %s', (orderData, accountInfo, isInvited) => {
  expect(IsInvitedUser({ orderData, accountInfo })).toBe(isInvited);
});

// Yearly return, and total returns in the bot's coin and in dollars.
const returns = { apr: '0.5', rota: '0.1', rota_usdt: '0.2' };
// The optional last value is the age of the bot, two days if omitted. For a grid that invests BTC,
// 0.2 in dollars beats 0.1 in the coin, so the message has 20%. With 0.1 for both, neither is
// higher and the coin's return is used. If the coin's return is missing, the one in dollars is
// taken. Without any return, the message is only the link.
test.each<[string, string, Data, RegExp, number?]>([
  ['grid_v5', 'USDT', returns, /Calm.? on Velkor: \+50\.00% a year\nLINK$/],
  // Instead of the yearly return, grids that invest a coin show the higher total return, and copy bots the one in their coin.
  ['grid_v5', 'BTC', returns, /Calm.*in USDT: \+20\.00%\nLINK$/],
  ['grid_v5', 'BTC', { ...returns, rota_usdt: '0.1' }, /in BTC: \+10\.00%\nLINK$/],
  ['grid_v5', 'BTC', { rota_usdt: '0.2' }, /in USDT: \+20\.00%\nLINK$/],
  ['copy_bot', 'USDT', returns, /in USDT: \+10\.00%\nLINK$/],
  ['grid_v5', 'USDT', {}, /^LINK$/],
  // Some servers extrapolate a loss beyond the investment.
  ['grid_v5', 'USDT', { apr: '-1.8' }, /Velkor: [-−]100\.00% a year/],
  // A few hours are too short for a yearly return.
  ['grid_v5', 'USDT', returns, /in USDT: \+10\.00%\nLINK$/, hour],
  ['futures_lite', 'USDT', returns, /in USDT: \+10\.00%\nLINK$/],
])(
  'the message for sharing a %s in %s with %o contains its best return',
  (type, coin, known, text, age = 2 * day) => {
    const bot = { type: type as 'grid_v5', name: 'Calm', coin };
    // The order only decides whether there is a yearly rate, so its pair stays the same in each
    // row. The type, name and coin in the message come from `bot`.
    const order = convertToExchangeOrder({
      hm_order_id: '1',
      hm_order_type: type,
      base: 'BTC',
      quote: 'USDT',
      status: 'open',
      create_time: Date.now() - age,
      hm_order_data: { status: 'running' },
    });
    if (!order) throw new Error(`${type} is no bot`);
    expect(messageOf({ ...bot, order }, known, 'LINK')).toMatch(text);
  },
);
