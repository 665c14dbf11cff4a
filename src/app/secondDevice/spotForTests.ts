import { firstValueFrom } from 'rxjs';
import { onTestFinished } from 'vitest';
import { spotPairForTests } from '@/market/catalogue/pairForTests';
import { toOptionalId } from '@/network/answer/fields';
import { cancelSpotLiteOrder, editSlippage } from '@/spot/oneClick/changeSpotLiteOrder';
import { createOneClickSpotOrder } from '@/spot/oneClick/createOneClickSpotOrder';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { readSpotLiteOrder, toOrder } from '@/spot/oneClick/spotLiteOrders';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In each trial, the user opens a form, another device changes the same record, and then the user confirms. `stoppedBy` lists the
// changes after which the user's request must not be sent. For the other fields see `trialsForTests`.

/** Slippage limits of the new order, of the user's edit and of the other device's: so small that the order stays open. */
const limits = { first: '0.0000001', chosen: '0.0000002', other: '0.0000003' };

const slippage: StartTrial = async ({ simulate, movePrice }) => {
  const form = { symbol: spotPairForTests, side: 'BUY', orderType: 'ONE_CLICK', curPrice: 50_000 } as const;
  // A small fall of the price would fill the order: it stands still until it has risen.
  await simulate('clock', { isFrozen: true });
  const { hm_order_id: id } = await firstValueFrom(
    createOneClickSpotOrder({ ...form, amount: '100' }, { slippage: limits.first }),
  );
  await movePrice('BTC', 1.01);
  await simulate('clock', { isFrozen: false });
  const readOrder = async () => {
    const { rows } = await firstValueFrom(SpotLiteApi.getOrders());
    const order = rows.find(({ hm_order_id }) => toOptionalId(hm_order_id) === id);
    if (!order) throw new Error('The order is gone');
    return toOrder(order);
  };
  onTestFinished(async () => cancelSpotLiteOrder(await readOrder()));
  const edit = async (chosen: string) => {
    const shown = await readOrder();
    // `speed` is only reported to analytics.
    return () => editSlippage(shown, { slippage: chosen, speed: chosen });
  };
  return {
    open: () => edit(limits.chosen),
    read: async () => ({ slippage: Number(readSpotLiteOrder(await readOrder()).slippage) }),
    expected: () => ({ slippage: Number(limits.chosen) }),
    stoppedBy: { 'the slippage': () => submit(edit(limits.other)) },
  };
};

/** `undefined`: the change relies on no displayed values. */
export const spotTrials: AreaTrials<'spot'> = {
  'spot.cancel': undefined,
  'spot.cancelOneClick': undefined,
  'spot.cancelStopLimit': undefined,
  'spot.create': undefined,
  'spot.createOneClick': undefined,
  'spot.createStopLimit': undefined,
  'spot.edit': undefined,
  'spot.quickTrade': undefined,
  'spot.sellLater': undefined,
  'spot.slippage': slippage,
};
