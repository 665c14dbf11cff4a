import { Refusal } from '../../../account/Refusal';
import { hour } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import type { Item } from '../../../market/wire';
import type { Kind, OpenOrder } from '../../bots/bot';
import { debtsOf, house } from '../../ledger';
import { cut, least, type Money, money, over, readMoney, smallest, sumOf, textOf, times } from '../../money';
import { pageOf } from '../../pages';
import { boughtWith, spotFee } from '../../spot/trade';
import { minOrderSize, tooLittle } from '../shares';
import { fundsOf } from './gridFunds';
import { evenLadders } from './ladders';
import { spotGrid } from './spotGrid';

const one = money(1);
/** Of the loan, for each hour that has begun. */
const interestRate = money('0.00001');
/** Decimals of what is lent and paid for it. */
const loanDecimals = 8;

/** For which coins there are loans. */
const lentFor: ReadonlySet<string> = new Set(['BTC', 'ETH', 'SOL']);
/** What each part of somebody's money may become with a loan, and the part of all this that the debt may reach. */
const lending = { leverage_ratios: [1.5, 2, 3, 5], liquidation_bar: '0.95' };
const liquidationBar = money(lending.liquidation_bar);

const isLentFor = ({ kind, base, quote }: Pair) => kind === 'spot' && quote === 'USDT' && lentFor.has(base);

/** The loans on offer, by pair. */
export const lendingOf = (pairs: readonly Pair[]) =>
  Object.fromEntries(pairs.filter(isLentFor).map(({ base, quote }) => [`${base}_${quote}`, lending]));

const rateOf = ({ leverage }: Item) => readMoney(leverage) ?? 0n;
const isShort = ({ trend }: Item) => trend === 'short';

/**
 * A spot grid with borrowed money: dollars for a rising price, coins for a falling one. A leverage grid trades with the
 * loan and the user's own money, a loan grid with the loan alone, for which the user's own stands. Its interest is added to
 * the debt each hour. Where what it holds hardly pays its debt any more, it is closed.
 */
export const loanGrid = (type: 'gridLoan' | 'gridLeverage' | 'gridLeverageShort'): Kind => {
  const grid = spotGrid(type);
  const isLoan = type === 'gridLoan';
  return {
    type,
    terms: (request, pair, core) => {
      const rate = rateOf(request);
      const whole = isLoan ? rate + one : rate;
      if (!isLentFor(pair) || !lending.leverage_ratios.some((ratio) => money(ratio) === whole))
        throw new Refusal(-3001, 'no such loan');
      const price = readMoney(request.condition) || core.priceOf(pair);
      const cost = evenLadders(request, pair).least(price, minOrderSize(core, pair.quote));
      // Coins that are borrowed or put in may have to be sold first.
      const minimum = over(over(cost, one - spotFee.maker), rate) + 1n;
      const funds = fundsOf(request, pair);
      if (funds.length > 1) throw new Refusal(-1, 'a loan stands on one coin');
      const value = sumOf(funds, ([coin, amount]) => (coin === pair.quote ? amount : times(price, amount)));
      if (value < minimum) throw tooLittle(minimum);
      const [top, bottom] = [readMoney(request.top) ?? 0n, readMoney(request.bottom) ?? 0n];
      if (isShort(request) ? price <= bottom : price >= top)
        throw new Refusal(-3001, 'the price has left the range');
      return { funds, least: minimum };
    },
    start: (desk, request) => {
      const { id, pair, ledgerAccount, core } = desk;
      const { ledger } = core;
      const { base, quote } = pair;
      const coin = isShort(request) ? base : quote;
      const own = fundsOf(request, pair);
      const margin = new Map(isLoan ? own : []);
      const owed = () => -ledger.balance(debtsOf(ledgerAccount), coin);
      let loan = 0n;

      /** At this price, all that it holds is worth just what it must be for its debt; 0 where there is none. */
      const lastPrice = (coins = desk.balance(base), cash = desk.balance(quote)): Money => {
        const needed = over(owed(), liquidationBar);
        const [worth, amount] = isShort(request) ? [cash, needed - coins] : [needed - cash, coins];
        return worth > 0n && amount > 0n ? over(worth, amount) : 0n;
      };
      /** The same, with all that the grid will trade on the way there. */
      const estimate = (orders: readonly OpenOrder[]): Money => {
        let [coins, cash] = [desk.balance(base), desk.balance(quote)];
        for (const { side, price, amount } of orders) {
          if ((side === 'sell') !== isShort(request)) continue;
          const last = lastPrice(coins, cash);
          if (last && (side === 'sell' ? last <= price : last >= price)) return last;
          const value = times(price, amount);
          const fee = times(value, spotFee.maker);
          coins += side === 'buy' ? amount : -amount;
          cash += (side === 'buy' ? -value : value) - fee;
        }
        return lastPrice(coins, cash);
      };
      let stopWatching: (() => void) | undefined;
      const watchDebt = () => {
        stopWatching?.();
        stopWatching = desk.whileHolding((leave) => {
          const price = lastPrice();
          if (!price) return undefined;
          return desk.atPrice(isShort(request) ? 'above' : 'below', price, () => {
            leave();
            desk.end('force_liquidation', { close_sell_model: 'TO_QUOTE' });
          });
        });
      };
      const payInterest = () => {
        const interest = cut(times(loan, interestRate), loanDecimals);
        ledger.charge(debtsOf(ledgerAccount), coin, interest, 'interest', id);
        watchDebt();
        desk.at(desk.now() + hour, payInterest);
      };

      const take = () => {
        const price = desk.price();
        const worth = sumOf(own, ([name, amount]) => (name === quote ? amount : times(price, amount)));
        const lent = times(worth, isLoan ? rateOf(request) : rateOf(request) - one);
        loan = cut(coin === quote ? lent : over(lent, price), loanDecimals);
        ledger.lend(ledgerAccount, coin, loan, id);
        payInterest();
      };
      const bot = grid.start(
        { ...desk, balance: (name) => desk.balance(name) - (margin.get(name) ?? 0n) },
        request,
        {
          take,
          repay: (trade) => {
            margin.clear();
            const [price, missing] = [desk.price(), owed() - desk.balance(coin)];
            const step = smallest(pair.amountDecimals);
            const upTo = (amount: Money) => cut(amount + step, pair.amountDecimals);
            const tag = 'close_position';
            if (missing > 0n && coin === base) {
              const most = boughtWith(pair, desk.balance(quote), price);
              if (most) trade('buy', least(upTo(missing), most), price, { tag });
            } else if (missing > 0n) {
              const needed = upTo(over(missing, times(price, one - spotFee.maker)));
              trade('sell', least(needed, desk.balance(base)), price, { tag });
            }
            ledger.move(
              ledgerAccount,
              debtsOf(ledgerAccount),
              coin,
              least(owed(), desk.balance(coin)),
              'loan',
              id,
            );
            // What a falling price has left unpaid is lost to the lender.
            ledger.move(house, debtsOf(ledgerAccount), coin, owed(), 'loan', id);
          },
        },
      );

      const { trigger_price, modify_slippage } = bot.actions ?? {};
      return {
        ...bot,
        record: () => {
          const record: Item = { ...bot.record() };
          const coins = (readMoney(record.base_amount) ?? 0n) + (margin.get(base) ?? 0n);
          const cash = (readMoney(record.quote_amount) ?? 0n) + (margin.get(quote) ?? 0n);
          const debtIn = (name: string) => (name === coin ? owed() : 0n);
          return {
            ...record,
            base_amount: textOf(coins),
            quote_amount: textOf(cash),
            // Without what it owes: the app values it by these.
            latest_base_amount: textOf(coins - debtIn(base)),
            latest_quote_amount: textOf(cash - debtIn(quote)),
            loan_coin: coin,
            loan_amount: textOf(loan),
            [`estimate_liquidation_price_${isShort(request) ? 'up' : 'down'}`]: textOf(
              cut(owed() ? estimate(bot.orders?.() ?? []) : 0n, pair.decimals),
            ),
          };
        },
        // The money that a lender counts on stays where it is.
        extractable: undefined,
        actions: trigger_price && modify_slippage && { trigger_price, modify_slippage },
        lists: {
          incomes: (query) => {
            const paid = ledger.journal.filter(({ why, of }) => why === 'interest' && of === id);
            const rows = paid.map(({ time, amount }) => ({
              interest: textOf(amount),
              coin,
              timestamp: time,
            }));
            return pageOf(rows.toReversed(), query);
          },
        },
      };
    },
  };
};
