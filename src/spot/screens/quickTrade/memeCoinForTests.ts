/*
 * Gives the tests of quick trades a coin and pair from the sandbox, and reads back the orders
 * placed for it.
 */
import { firstValueFrom } from 'rxjs';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { memeCoins } from '../../../../sandbox/market/coins';

/** A meme coin of the sandbox. */
export const coin = memeCoins[0]?.name ?? '';
export const symbol = pairForTests(`${coin}/USDT`, { amount: 4, precisionCost: 2, precision: 8 });

/** Open and past orders of the coin. */
export const ordersOf = async () => {
  const pair = { base: coin, quote: 'USDT' };
  const lists = await Promise.all(
    [true, false].map((isOpen) => firstValueFrom(_convertOrderObservable(pair, isOpen))),
  );
  // Open orders come first. `isRunning` is copied into each order, since the merged list no longer
  // shows which query returned it.
  return lists.flat().map(({ exchangeCustomOrder: order, isRunning }) => ({ ...order, isRunning }));
};
