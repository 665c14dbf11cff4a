import type { Item } from '../../../market/wire';
import { type Money, money, readMoney, textOf, times } from '../../money';

const one = money(1);

/** For which price a grid waits that buys its first coins only up to a limit, or sells them only down to one. */
export const awaitedPrice = (settings: Item, price: Money) => {
  const most = readMoney(settings.open_position_buy_limit) ?? 0n;
  const fewest = readMoney(settings.open_position_sell_limit) ?? 0n;
  if (price < fewest) return { side: 'above', level: fewest } as const;
  return most > 0n && price > most ? ({ side: 'below', level: most } as const) : undefined;
};

/** Lets it begin so far from the price now. */
export const widenLimit = (settings: Item, price: Money, slippage: unknown) => {
  const share = readMoney(slippage) ?? 0n;
  if (settings.open_position_buy_limit) settings.open_position_buy_limit = textOf(times(price, one + share));
  else settings.open_position_sell_limit = textOf(times(price, one - share));
};
