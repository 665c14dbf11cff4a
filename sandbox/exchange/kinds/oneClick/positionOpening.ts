import { Refusal } from '../../../account/Refusal';
import type { Item } from '../../../market/wire';
import type { Desk } from '../../bots/bot';
import { chase, levelToWire, priceOfLevel, readLevel } from '../../futures/bookLevel';
import { tiersOf } from '../../futures/tiers';
import { type Money, readMoney, textOf } from '../../money';

const betweenParts = 5000;

interface Opening {
  desk: Desk;
  isBuy: boolean;
  /** What the position will be worth. */
  value: Money;
  /** Opens a part of it, at its limit; at the market without one. */
  open: (part: 'half' | 'rest' | 'all', price?: Money) => void;
}

/** How a position waits for its first trade: at a limit, which may follow the book, or for a trigger. */
export const awaitOpening = (settings: Item, { desk, isBuy, value, open }: Opening) => {
  const mode = String(settings.mode).toLowerCase();
  const isLimit = mode === 'limit';
  let state: 'Waiting' | 'PartialFilled' | 'Filled' = 'Filled';
  let stopWaiting: (() => void) | undefined;
  let stopChase: (() => void) | undefined;
  const rest = () => {
    stopWaiting?.();
    stopChase?.();
  };

  const finish = (part: 'rest' | 'all', price?: Money) => {
    rest();
    state = 'Filled';
    open(part, price);
  };
  const reach = (price: Money) => {
    const isLarge = value > (tiersOf(desk.pair)[0]?.most ?? 0n) / 5n;
    if (!isLimit || !isLarge) return finish('all', isLimit ? price : undefined);
    rest();
    state = 'PartialFilled';
    stopWaiting = desk.at(desk.now() + betweenParts, () => finish('rest', price));
    return open('half', price);
  };
  /** A limit is reached from the better side, a trigger from where the price is now. */
  const waitFor = (price: Money) => {
    stopWaiting?.();
    const isAbove = isLimit ? !isBuy : price > desk.price();
    stopWaiting = desk.atPrice(isAbove ? 'above' : 'below', price, () => reach(price));
  };

  const level = isLimit ? readLevel(settings, desk.pair, isBuy) : undefined;
  const wanted = readMoney(settings.price) ?? (level && priceOfLevel(desk.core, level));
  if (wanted && (isLimit || mode === 'trigger')) {
    state = 'Waiting';
    if (level?.isChasing) {
      stopChase = chase(desk.core, level, (price) => {
        settings.price = textOf(price);
        waitFor(price);
        desk.changed();
      });
    } else waitFor(wanted);
  } else open('all');

  return {
    state: () => state,
    isLimit,
    /** The level of the book that gives the price, as orders tell of it. */
    level: level && levelToWire(level),
    move: (price: unknown) => {
      const given = readMoney(price);
      if (state !== 'Waiting' || !given) throw new Refusal(-3004, 'the position is open');
      stopChase?.();
      settings.price = price;
      waitFor(given);
    },
    /** What has not been bought is called off. */
    callOff: () => {
      rest();
      state = 'Filled';
    },
  };
};
