import { Refusal } from '../../../account/Refusal';
import type { Pair } from '../../../market/pairs';
import type { Item } from '../../../market/wire';
import type { Desk } from '../../bots/bot';
import { cut, type Money, money, over, smallest, textOf, times } from '../../money';
import { spotFee, withFee } from '../../spot/trade';

const one = money(1);

/**
 * The prices at which a grid trades, the lowest first. Between two neighbours lies a part: bought at the lower one, sold at
 * the higher one.
 */
export interface Ladder {
  line: (index: number) => Money | undefined;
  /** The coins that are held while so many parts, from the lowest, are money. */
  held: (parts: number) => Money;
  /** How many parts are money at a price. */
  partsAt: (price: Money) => number;
  /** How many parts there are, or are worth showing. */
  count: number;
}

export interface Ladders {
  /** The least that one costs whose orders are at least so large, in the quote coin. */
  least: (price: Money, order: Money) => Money;
  /** The largest one that a budget pays for. */
  build: (price: Money, budget: Money) => Ladder;
}

/** Each turn must earn more than its fees. */
const check = (lines: readonly Money[]) => {
  const { maker } = spotFee;
  if (lines.some((line, i) => times(line, one - maker) <= withFee(lines[i - 1] ?? 0n)))
    throw new Refusal(-3001, 'invalid grid range');
};

/** A part must be large enough to be traded. */
const leastPart = (pair: Pair, price: Money, order: Money) => {
  const [amount, step] = [over(order, price), smallest(pair.amountDecimals)];
  return amount > step ? amount : step;
};

/** The same amount in each part, between two prices. */
export const evenLadders = ({ top, bottom, row, grid_type }: Item, pair: Pair): Ladders => {
  const [high, low, lineCount] = [Number(top), Number(bottom), Number(row)];
  if (!(low > 0 && high > low && Number.isInteger(lineCount) && lineCount >= 2 && lineCount <= 1000))
    throw new Refusal(-3001, 'invalid grid range');
  const count = lineCount - 1;
  const step = grid_type === 'geometric' ? (high / low) ** (1 / count) : (high - low) / count;
  const lines = Array.from({ length: lineCount }, (_, i) =>
    money((grid_type === 'geometric' ? low * step ** i : low + step * i).toFixed(pair.decimals)),
  );
  check(lines);

  // The line next to the price has no order: purchases wait below it, sales above. Halfway, that is the upper one.
  const partsAt = (price: Money) => {
    const above = lines.findIndex((line) => line >= price);
    if (above < 0) return count;
    const [upper = 0n, lower] = [lines[above], lines[above - 1]];
    return lower !== undefined && price - lower < upper - price ? above - 1 : above;
  };
  /** What one coin in each part costs. */
  const costOfParts = (price: Money) => {
    const parts = partsAt(price);
    const kept = lines.slice(0, parts).reduce((sum, line) => sum + line, 0n);
    return withFee(price * BigInt(count - parts) + kept);
  };
  return {
    least: (price, order) => times(costOfParts(price), leastPart(pair, lines[0] ?? one, order)),
    build: (price, budget) => {
      const quantity = cut(over(budget, costOfParts(price)), pair.amountDecimals);
      const held = (parts: number) => quantity * BigInt(count - parts);
      return { line: (index) => lines[index], held, partsAt, count };
    },
  };
};

/** How many sales ahead an endless ladder shows. */
const shownAhead = 20;

/** Coins of the same worth at every price, however high it rises: each step up sells what is too much. */
export const endlessLadders = ({ bottom, profit_per_grid, grid_type }: Item, pair: Pair): Ladders => {
  const [low, step] = [Number(bottom), 1 + Number(profit_per_grid)];
  if (!(low > 0 && step > 1 && step <= 2)) throw new Refusal(-3001, 'invalid grid range');
  const lines: Money[] = [];
  const line = (index: number): Money => {
    const known = lines[index];
    if (known !== undefined) return known;
    const rise = grid_type === 'arithmetic' ? 1 + (step - 1) * index : step ** index;
    const made = money((low * rise).toFixed(pair.decimals));
    lines[index] = made;
    return made;
  };
  check([line(0), line(1)]);

  const partsAt = (price: Money) => {
    let parts = 0;
    while (line(parts) <= price) {
      parts += 1;
      if (parts > 2000) throw new Refusal(-3001, 'invalid grid range');
    }
    return parts;
  };
  const heldFor = (worth: Money) => (parts: number) => cut(over(worth, line(parts)), pair.amountDecimals);
  const costOf = (worth: Money, price: Money) => {
    const [held, parts] = [heldFor(worth), partsAt(price)];
    let cost = times(held(parts), price);
    for (let i = 0; i < parts; i += 1) cost += times(held(i) - held(i + 1), line(i));
    return withFee(cost);
  };
  return {
    least: (price, order) => {
      // A part is about this share of what the coins are worth.
      const [next, later] = [line(partsAt(price)), line(partsAt(price) + 1)];
      const share = over(later - next, later);
      return costOf(over(times(leastPart(pair, price, order), next), share), price);
    },
    build: (price, budget) => {
      let worth = budget;
      const part = times(price, smallest(pair.amountDecimals));
      // Amounts are cut to the pair's decimals: what that costs too much is taken off again.
      for (let cost = costOf(worth, price); cost > budget; cost = costOf(worth, price))
        worth = times(worth, over(budget, cost)) - part;
      return { line, held: heldFor(worth), partsAt, count: partsAt(price) + shownAhead };
    },
  };
};

/** Lets a range go with a price that has left it upwards, where its settings want that. Gives the ways to call that off. */
export const moveWithPrice = (desk: Desk, settings: Item, lay: () => void): (() => void)[] => {
  const { decimals } = desk.pair;
  const [high, low] = [Number(settings.top), Number(settings.bottom)];
  const further = 1 + Number(settings.moving_trailing_up_param || 0);
  if (!high || further === 1) return [];
  const move = () => {
    const factor = (Number(textOf(desk.price())) / high) * further;
    settings.top = (high * factor).toFixed(decimals);
    settings.bottom = (low * factor).toFixed(decimals);
    lay();
    desk.changed();
  };
  return [desk.atPrice('above', money((high * further).toFixed(decimals)), move)];
};
