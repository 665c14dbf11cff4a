import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { OrderGroupUtils } from '@/bot/profit/groupProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { dualBotIn } from '@/earn/dual/bot/dualBotIn';
import { canBeGrouped, groupRefusal, saveGroup } from './botGroups';

exchangeForTests();

const running = async (type: string) => {
  const page = queryAllBotOrdersV5({ status: 'running', orderTypes: [type], include_dual_auto: true });
  const { orders } = await firstValueFrom(page);
  return orders;
};

test('a dual investment bot joins a group, and keeps its worth there', async () => {
  const bot = (await running('dual_auto')).find((one) => Number(dualBotIn(one)?.hold_currency_amount) > 0);
  const [plan] = await running('twap');
  if (!bot || !plan) throw new Error('Too few run');
  expect([canBeGrouped(bot), groupRefusal(bot)]).toEqual([true, undefined]);
  const order_list = [bot, plan].map(({ id, orderType }) => ({ hm_order_id: id, hm_order_type: orderType }));
  expect(await saveGroup({ name: 'Both', order_list })).toMatchObject({ end: 'accepted' });
  const [group] = await running('order_group');
  const prices = new Map(['BTC', 'ETH', 'SOL'].map((coin) => [`${coin}/USDT`, { latest: 1 }]));
  const record = group && OrderGroupUtils._calcOrderGroupProfit(group, prices).exchangeGroupOrder;
  const { hold_currency_amount: held, currency } = dualBotIn(bot) ?? {};
  expect(record?.sub_order_list).toContainEqual(
    expect.objectContaining({
      currency,
      current_portfolio_list: [{ base: currency, amount: expect.closeTo(Number(held), 6) }],
    }),
  );
});

test.each([
  ['USDT', undefined],
  ['BTC', 'no_support_bb_cycle_order'],
])('one that is counted in %s: %s', (currency, refusal) => {
  const data = { hm_order_id: '1', sub_order_type: 'adv_cycle_buy', base: 'ETH', currency };
  const bot = convertToExchangeOrder({ hm_order_type: 'dual_auto', hm_order_data: data });
  expect(bot && groupRefusal(bot)).toBe(refusal);
});
