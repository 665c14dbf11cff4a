import { firstValueFrom } from 'rxjs';
import { onTestFinished } from 'vitest';
import { spotPairForTests } from '@/market/catalogue/pairForTests';
import { toOptionalId } from '@/network/answer/fields';
import { cancelSpotLiteOrder, editSlippage } from '@/spot/oneClick/changeSpotLiteOrder';
import { createOneClickSpotOrder } from '@/spot/oneClick/createOneClickSpotOrder';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { readSpotLiteOrder, toOrder } from '@/spot/oneClick/spotLiteOrders';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In the trial, a user opens a form on one device, another device changes the same order, and then the user confirms the form.
// Nothing may be sent, as the form shows an old value. So the user opens it again, and confirms the same choice. A `StartTrial`
// function returns the parts of the trial:
// - `open` opens the form with the stored values, and fills it in. It returns the function of its button.
// - `outdatedBy` contains the changes by the other device. `submit` opens its form and confirms it at once.
// - `read` returns the stored values. In the end, they must be as `expected`.

/** Slippage limits of the new order, of the user's edit and of the other device's: so small that the order stays open. */
const limits = { first: '0.0000001', chosen: '0.0000002', other: '0.0000003' };

const slippage: StartTrial = async ({ simulate, movePrice }) => {
  const form = { symbol: spotPairForTests, side: 'BUY', orderType: 'ONE_CLICK', curPrice: 50_000 } as const;
  // The order would be filled if the price fell. While the clock is frozen, the price doesn't change. It then rises by 1%, so that
  // the order stays open.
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
    outdatedBy: { 'the slippage': () => submit(edit(limits.other)) },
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
