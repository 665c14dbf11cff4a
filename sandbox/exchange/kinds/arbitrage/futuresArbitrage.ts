import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { Item } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { type ExchangeCore, requirePair } from '../../core';
import type { Positions } from '../../futures/positions';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  zeroIfNegative,
} from '../../money';
import { affordableAmount } from '../../spot/trade';
import { minQuantity } from '../futuresTerms';
import {
  checkValue,
  endOnLiquidation,
  leverageOf,
  moveMoney,
  openPositionBook,
  positionLists,
  readTransfer,
} from '../positionBook';
import { aboveMaximumError, belowMinimumError } from '../shares';
import { createHalves } from './halves';
import { createIncomes } from './incomes';

export const investmentOf = ({ investment }: Item): Money => parseMoney(investment) ?? 0n;

const checkInvestment = (request: Item, pair: Pair, core: ExchangeCore) => {
  const price = core.priceOf(pair);
  const minimum = multiply(minQuantity(core, pair, price), price) * 4n;
  const investment = investmentOf(request);
  if (investment < minimum) throw belowMinimumError(minimum);
  return { least: minimum, funds: [[pair.quote, investment]] as [string, Money][] };
};

/** Buys a coin and shorts the same amount as futures. The prices cancel out, and the funding remains as profit. */
export const arbitrage = (positions: Positions): Kind => ({
  type: 'fsa',
  terms: (request, pair, core) => {
    const perpetual = requirePair(core, `${pair.base}.PERP`, pair.quote);
    const leverage = leverageOf(request, perpetual);
    checkValue(perpetual, leverage, (investmentOf(request) * BigInt(leverage)) / BigInt(leverage + 1));
    const gap = divide(core.priceOf(perpetual), core.priceOf(pair)) - money(1);
    const limit = parseMoney(request.price_diff_limit);
    if (limit !== undefined && gap < limit)
      throw new RejectedRequestError(-3003, 'the prices are too far apart');
    return checkInvestment(request, pair, core);
  },
  start: (desk, request) => {
    const { pair } = desk;
    const perpetual = requirePair(desk.core, `${pair.base}.PERP`, pair.quote);
    const leverage = leverageOf(request, perpetual);
    const book = openPositionBook(positions, desk, leverage, perpetual);
    let [investment, spotCost, spotRealised, spotFees, swapFees, withdrawn] = [0n, 0n, 0n, 0n, 0n, 0n];
    let closedPrice = 0n;
    const coins = () => desk.balance(pair.base);
    const lists = positionLists(desk, [book], () => extractable());
    const incomes = createIncomes(desk, lists.incomes);

    /** Buys and shorts the same additional amount. */
    const increase = (margin: Money) => {
      const decimals = Math.min(pair.amountDecimals, perpetual.amountDecimals);
      const spending = (margin * BigInt(leverage)) / BigInt(leverage + 1);
      const amount = roundDown(affordableAmount(pair, spending, desk.price()), decimals);
      if (!amount) throw new RejectedRequestError(-3002, 'too little');
      const bought = desk.trade('buy', amount, undefined, { tag: 'open_position' });
      const { fee } = book.trade({ size: -amount, tag: 'open_position' });
      incomes.note([
        [investment ? 'add_position' : 'open_position', pair.quote, margin],
        ['add_position_fee', pair.quote, -bought.fee - fee],
      ]);
      spotCost += bought.value;
      spotFees += bought.fee;
      swapFees += fee;
      investment += margin;
    };
    const reduce = (part: Money) => {
      const held = coins();
      const amount = part < held ? roundDown(part, perpetual.amountDecimals) : held;
      if (!amount) return;
      const sold = desk.trade('sell', amount, undefined, { tag: 'close_position' });
      const cost = (spotCost * amount) / held;
      spotCost -= cost;
      spotRealised += sold.value - cost;
      const fee = book.close(amount)?.fee ?? 0n;
      spotFees += sold.fee;
      swapFees += fee;
      incomes.note([
        [amount === held ? 'close_position' : 'reduce_position', pair.base, -amount],
        ['reduce_position_fee', pair.quote, -sold.fee - fee],
      ]);
    };
    increase(investmentOf(request));
    const halves = createHalves(desk);
    const stopListening = endOnLiquidation(positions, desk, [book]);
    const extractable = () => {
      const withdrawable = book.funding() - withdrawn;
      const free = desk.balance(pair.quote);
      return withdrawable > 0n ? (withdrawable < free ? withdrawable : free) : 0n;
    };
    return {
      record: () => ({
        ...request,
        ...halves.record(),
        swap_base: perpetual.base,
        swap_quote: perpetual.quote,
        swap_exchange: perpetual.market,
        leverage: String(leverage),
        investment: formatMoney(investment),
        spot_position: formatMoney(coins()),
        spot_open_price: formatMoney(coins() ? divide(spotCost, coins()) : 0n),
        swap_position: formatMoney(book.size()),
        swap_open_price: formatMoney(book.entry()),
        swap_init_margin: formatMoney(desk.balance(pair.quote)),
        spot_realized_pnl: formatMoney(spotRealised),
        swap_realized_pnl: formatMoney(book.settled() + swapFees - book.funding()),
        spot_fee: formatMoney(spotFees),
        swap_fee: formatMoney(swapFees),
        total_funding_fee: formatMoney(book.funding()),
        grid_profit: formatMoney(book.funding()),
        profit_withdrawn: formatMoney(withdrawn),
        liquidated_price: formatMoney(book.lastPrice(desk.balance(pair.quote))),
        closed_price: formatMoney(closedPrice),
      }),
      close: () => {
        stopListening();
        closedPrice = desk.price();
        reduce(coins());
        book.close();
      },
      extractable,
      lists: { ...lists, incomes: incomes.list },
      actions: {
        transfer: (body) => {
          const { type, amount } = readTransfer(body);
          if (type === 'profit') {
            if (amount > 0n || -amount > extractable()) throw aboveMaximumError(extractable());
            withdrawn -= amount;
            incomes.note([['transfer_out_profit', pair.quote, amount]]);
            return moveMoney(positions, desk, type, amount);
          }
          if (type === 'margin') {
            const cash = desk.balance(pair.quote);
            const spare = minOf(book.spareOf(cash + zeroIfNegative(book.gain())), cash);
            if (-amount > spare) throw aboveMaximumError(spare);
            incomes.note([[amount > 0n ? 'transfer_in_margin' : 'transfer_out_margin', pair.quote, amount]]);
            return moveMoney(positions, desk, type, amount);
          }
          halves.check();
          const { least: smallest } = checkInvestment(request, pair, desk.core);
          if (amount < 0n) {
            if (-amount >= investment) throw aboveMaximumError(investment);
            return halves.change('out', -amount, smallest, (part) => {
              reduce((coins() * part) / investment);
              investment -= part;
              return moveMoney(positions, desk, type, -part);
            });
          }
          const moved = moveMoney(positions, desk, type, amount);
          halves.change('in', amount, smallest, increase);
          return moved;
        },
        interrupt: () => {
          const { way, amount } = halves.interrupt();
          if (way === 'in') moveMoney(positions, desk, 'investment', -amount);
        },
      },
    };
  },
});
