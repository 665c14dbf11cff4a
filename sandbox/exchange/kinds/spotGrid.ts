/*
 * Turns a requested price range into lines and trades one fixed amount of coins for each part
 * between two neighbouring lines. `terms` checks the range and the smallest investment; `start`
 * derives the same lines again but does not repeat the check of the minimum. The functions inside
 * `start` share `parts`, the number of parts now held as money: a buy lowers it, a sale raises it,
 * and both then renew the watches around it. The record and the withdrawal of profit read the
 * totals that these trades leave.
 */
import { Refusal } from '../../account/Refusal';
import type { Item } from '../../market/wire';
import type { Kind } from '../holdings';
import { cut, type Money, money, over, readMoney, textOf, times } from '../money';
import { spotFee } from '../spot/trade';

const one = money(1);

/** The prices at which a grid buys and sells, the lowest first. */
const linesOf = ({ top, bottom, row, grid_type }: Item, decimals: number): Money[] => {
  const [high, low, count] = [Number(top), Number(bottom), Number(row)];
  // A missing or unreadable number becomes NaN, which fails these comparisons and so is refused
  // too.
  if (!(low > 0 && high > low && count >= 2 && count <= 500)) throw new Refusal(-3001, 'invalid grid range');
  // From 100 to 400 in 2 parts, a geometric step is the factor 2 (100, 200, 400), any other the
  // difference 150 (100, 250, 400).
  const step = grid_type === 'geometric' ? (high / low) ** (1 / count) : (high - low) / count;
  const lines = Array.from({ length: count + 1 }, (_, i) =>
    money((grid_type === 'geometric' ? low * step ** i : low + step * i).toFixed(decimals)),
  );
  const { maker } = spotFee;
  // Selling at a line must bring more than buying at the one before it cost, with both fees. The
  // lowest line is compared with 0, so it is refused if rounding made it 0.
  if (lines.some((line, i) => times(line, one - maker) <= times(lines[i - 1] ?? 0n, one + maker)))
    throw new Refusal(-3001, 'invalid grid range');
  return lines;
};

/** How many of its parts a grid holds as money: those whose line lies below the price. The others it holds as coins. */
const partsBelow = (lines: Money[], price: Money) => {
  const above = lines.findIndex((line) => line > price);
  return above < 0 ? lines.length - 1 : above;
};

/** What one coin in each part costs at a price. */
const costOfParts = (lines: Money[], price: Money) => {
  const kept_ = partsBelow(lines, price);
  // For those lines at 115, one part is bought at 115 and two wait at 100 and 110, which makes 325
  // before the fee.
  const bought = price * BigInt(lines.length - 1 - kept_);
  const kept = lines.slice(0, kept_).reduce((sum, line) => sum + line, 0n);
  return times(bought + kept, one + spotFee.maker);
};

const investmentOf = (request: Item) => readMoney(request.quote_total_investment) ?? 0n;

/**
 * A grid of prices: each time the price falls through a line it buys, each time it rises through the next one it sells
 * what it bought. It watches two lines at a time, however many it has.
 */
export const spotGrid = (type: string): Kind => ({
  type,
  terms: (request, pair, core) => {
    const lines = linesOf(request, pair.decimals);
    const price = readMoney(request.condition) || core.priceOf(pair);
    const smallest = money((10 ** -pair.amountDecimals).toFixed(pair.amountDecimals));
    const least = costOfParts(lines, price);
    // The amount of coins worth 1 in the quote coin at the lowest line, where a part is worth
    // least.
    const leastAmount = over(money(1), lines[0] ?? one);
    const minimum = times(least, leastAmount > smallest ? leastAmount : smallest);
    const investment = investmentOf(request);
    if (investment < minimum)
      throw new Refusal(-3002, `at least ${textOf(minimum)}`, { min_investment: textOf(minimum) });
    return { funds: [[pair.quote, investment]], least: minimum };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const lines = linesOf(request, pair.decimals);
    const investment = investmentOf(request);
    let [quantity, gridProfit, withdrawn, openPrice] = [0n, 0n, 0n, 0n];
    let [parts, trades] = [0, 0];
    let watched: (() => void)[] = [];

    const watch = () => {
      // Old watches must go first, or they would fire for lines that no longer match `parts`.
      for (const stop of watched) stop();
      const [below, above] = [lines[parts - 1], lines[parts + 1]];
      watched = [
        ...(below === undefined ? [] : [desk.atPrice('below', below, buy)]),
        ...(above === undefined ? [] : [desk.atPrice('above', above, sell)]),
      ];
    };
    const buy = () => {
      // Lowered before the trade, so that `lines[parts]` is the line just reached. A sale reads
      // its two lines before raising it.
      parts -= 1;
      desk.trade('buy', quantity, lines[parts]);
      trades += 1;
      watch();
      desk.changed();
    };
    const sell = () => {
      const [bought = 0n, sold = 0n] = [lines[parts], lines[parts + 1]];
      const { fee } = desk.trade('sell', quantity, sold);
      // Coins from the opening purchase also count as bought at the lower line, whatever they
      // cost. The buying fee is computed here because only the sale's fee is at hand.
      gridProfit += times(sold - bought, quantity) - fee - times(times(bought, quantity), spotFee.maker);
      parts += 1;
      trades += 1;
      watch();
      desk.changed();
    };
    const stops = [
      ['above', readMoney(request.profit_stop), 'stop_profit'],
      ['below', readMoney(request.loss_stop), 'stop_loss'],
    ] as const;
    const open = () => {
      openPrice = desk.price();
      parts = partsBelow(lines, openPrice);
      // One amount serves all parts, so the investment is divided by the cost of one coin in each.
      quantity = cut(over(investment, costOfParts(lines, openPrice)), pair.amountDecimals);
      const held = quantity * BigInt(lines.length - 1 - parts);
      if (held) desk.trade('buy', held, openPrice);
      // Set only on opening, so neither stop can end a grid that still waits for its condition.
      for (const [side, price, reason] of stops) if (price) desk.atPrice(side, price, () => desk.end(reason));
      watch();
    };

    const condition = readMoney(request.condition);
    if (condition) {
      const side = String(request.condition_direction) === '-1' ? 'below' : 'above';
      desk.atPrice(side, condition, () => {
        open();
        desk.changed();
      });
    } else open();

    // Once set by `close`, this replaces the live balances in the record.
    let beforeSale: { base: Money; quote: Money; price: Money } | undefined;
    const holdings = () => ({ base: desk.balance(pair.base), quote: desk.balance(pair.quote) });
    return {
      record: () => {
        const { base, quote } = beforeSale ?? holdings();
        const price = beforeSale?.price ?? 0n;
        return {
          condition_triggered: openPrice !== 0n,
          total_cost: textOf(investment),
          base_amount: textOf(base),
          quote_amount: textOf(quote),
          latest_base_amount: textOf(base),
          latest_quote_amount: textOf(quote),
          base_amount_before_sell: textOf(base),
          quote_amount_before_sell: textOf(quote),
          base_sell_price: textOf(price),
          quote_sell_price: price ? '1' : '0',
          closed_price: textOf(price),
          grid_profit: textOf(gridProfit),
          profit_withdrawn: textOf(withdrawn),
          open_price: textOf(openPrice),
          per_volume: textOf(quantity),
          trx_history: trades,
          exchange_order_count: lines.length - 1 + trades,
          closed_exchange_order_count: trades,
        };
      },
      close: ({ close_sell_model = 'NOT_SELL' }) => {
        const price = desk.price();
        // Must precede the sale, which changes the balances. It is also taken when the coins are
        // kept.
        beforeSale = { ...holdings(), price };
        const base = desk.balance(pair.base);
        if (close_sell_model !== 'NOT_SELL' && base) desk.trade('sell', base, price);
      },
      actions: {
        transfer: ({ type: what, direction, amount }) => {
          const given = readMoney(amount) ?? 0n;
          if (what !== 'profit' || direction !== 'out') throw new Refusal(-1, 'only profit can be taken out');
          if (given <= 0n || given > gridProfit - withdrawn) throw new Refusal(-3010, 'more than the profit');
          // `gridProfit` is a running total, not a separate balance, so the quote coins really
          // held limit the withdrawal too.
          if (given > desk.balance(pair.quote)) throw new Refusal(-3011, 'the profit is at work');
          withdrawn += given;
          const user = desk.purse.split('/')[0];
          desk.core.ledger.move(desk.purse, `${user}/spot`, pair.quote, given, 'profit', desk.id);
          return { transfer_id: desk.core.createId() };
        },
      },
    };
  },
});
