import { firstValueFrom, of } from 'rxjs';
import { queries } from '@/network/query/queries';
import { placeSpotOrder } from '@/spot/orders/placeSpotOrder';
import { getCardAddressStatus, saveBillingAddress } from '@/wallet/cardPurchase/cardService';
import { changeBillingAddress } from '@/wallet/cardPurchase/changeBillingAddress';
import { convertSmallBalances, smallBalances } from '@/wallet/conversion/smallBalances';
import type { AreaTrials, StartTrial } from './trialsForTests';

// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form.
// If the user relied on the old value (`outdatedBy`), nothing may be sent. `trialsForTests` describes the details.

const readLink = async () => {
  const rows = await queries.fetch({ ...smallBalances('USDT'), staleTime: 0 });
  return rows.find(({ coin }) => coin === 'LINK') ?? { amount: '0', received: '0' };
};

const buyLink = async () => {
  const order = { base: 'LINK', quote: 'USDT', side: 'buy', type: 'market', spending: '5' } as const;
  await firstValueFrom(placeSpotOrder({ marketParam: order }));
};

const convertSmall: StartTrial = async ({ movePrice }) => {
  if (!Number((await readLink()).amount)) await buyLink();
  // Halves the price: LINK bought twice would be worth too much to be converted as a small balance.
  await movePrice('LINK', 0.5);
  return {
    open: async () => {
      const { amount, received } = await readLink();
      const choice = { coins: ['LINK'], target: 'USDT', amounts: { LINK: amount }, received };
      // The user confirms immediately.
      return () => convertSmallBalances(choice, of(true), () => {});
    },
    read: async () => ({ amount: (await readLink()).amount }),
    expected: () => ({ amount: '0' }),
    outdatedBy: { 'the balance': buyLink },
  };
};

const readHolder = async () => {
  const { firstname, lastname } = await firstValueFrom(getCardAddressStatus());
  return { firstname, lastname };
};

const billing: StartTrial = async () => {
  const address = { country: 'IE', city: 'Dublin', address: '1 Main Street', postal_code: 'D01' };
  const rename = (name: object) => firstValueFrom(saveBillingAddress({ ...address, ...name }));
  await rename({ firstname: 'Anna', lastname: 'Smith' });
  return {
    open: async () => {
      const seen = await readHolder();
      return () => changeBillingAddress({ ...address, ...seen, firstname: 'Ann' }, seen, () => {});
    },
    read: readHolder,
    expected: (before) => ({ ...before, firstname: 'Ann' }),
    outdatedBy: {
      'the edited name': () => rename({ firstname: 'Hannah', lastname: 'Smith' }),
      'the other name': () => rename({ firstname: 'Anna', lastname: 'Jones' }),
    },
  };
};

/** `undefined`: the change relies on no displayed values. */
export const walletTrials: AreaTrials<'wallet'> = {
  'wallet.announce': undefined,
  'wallet.applyForBank': undefined,
  'wallet.billing': { card: billing, bank: undefined },
  'wallet.cancelWithdrawal': undefined,
  'wallet.convert': undefined,
  'wallet.convertSmall': convertSmall,
  'wallet.costPrice': undefined,
  'wallet.forgetCard': undefined,
  'wallet.move': undefined,
  'wallet.pay': undefined,
  'wallet.release': undefined,
  'wallet.sell': undefined,
  'wallet.withdraw': undefined,
};
