// Simulates spot grids with borrowed money.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { hour } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Kind, OpenOrder } from '../../bots/bot';
import { debtAccountOf, houseAccount } from '../../ledger';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  smallestStep,
  sumOf,
} from '../../money';
import { pageOf } from '../../pages';
import { affordableAmount, spotFee } from '../../spot/trade';
import { belowMinimumError, minOrderSize } from '../shares';
import { fundsOf } from './gridFunds';
import { evenLadders } from './ladders';
import { spotGrid } from './spotGrid';

const one = money(1);
/** Hourly interest rate. The first hour is charged at the start. */
const interestRate = money('0.00001');
/** Decimals of loans and interest. */
const loanDecimals = 8;

/** Base coins whose pairs support loans. */
const loanCoins: ReadonlySet<string> = new Set(['BTC', 'ETH', 'SOL']);
/** Available ratios of total to own money. `liquidation_bar` is the highest ratio of debt to total value. */
const loanTerms = { leverage_ratios: [1.5, 2, 3, 5], liquidation_bar: '0.95' };
const liquidationBar = money(loanTerms.liquidation_bar);

const hasLoans = ({ kind, base, quote }: Pair) => kind === 'spot' && quote === 'USDT' && loanCoins.has(base);

/** Loan conditions by pair. */
export const lendingOf = (pairs: readonly Pair[]) =>
  Object.fromEntries(pairs.filter(hasLoans).map(({ base, quote }) => [`${base}_${quote}`, loanTerms]));

/** Ratio of the loan to the user's own money for loan grids, and of the total to own money for leverage grids. */
const rateOf = ({ leverage }: JsonObject) => parseMoney(leverage) ?? 0n;
const isShort = ({ trend }: JsonObject) => trend === 'short';

/**
 * A spot grid with borrowed money: USDT for a long grid, coins for a short one. It is liquidated when its value hardly covers the
 * debt.
 *
 * - Leverage grids trade with the loan and the user's own money.
 * - Loan grids only trade the loan. The user's money is the collateral.
 */
export const loanGrid = (type: 'gridLoan' | 'gridLeverage' | 'gridLeverageShort'): Kind => {
  const grid = spotGrid(type);
  const isLoan = type === 'gridLoan';
  return {
    type,
    terms: (request, pair, core) => {
      const rate = rateOf(request);
      const totalRatio = isLoan ? rate + one : rate;
      if (!hasLoans(pair) || !loanTerms.leverage_ratios.some((ratio) => money(ratio) === totalRatio))
        throw new RejectedRequestError(-3001, 'no such loan');
      // `condition` is the price at which the grid starts. Without one, it starts immediately.
      const price = parseMoney(request.condition) || core.priceOf(pair);
      const cost = evenLadders(request, pair).minInvestment(price, minOrderSize(core, pair.quote));
      // Grids of both kinds trade `rate` times the user's money. A part of it may have to be exchanged first, which costs a fee.
      // Adds the smallest unit, as divisions round down.
      const minimum = divide(divide(cost, one - spotFee.maker), rate) + 1n;
      const funds = fundsOf(request, pair);
      if (funds.length > 1) throw new RejectedRequestError(-1, 'a loan stands on one coin');
      const value = sumOf(funds, ([coin, amount]) =>
        coin === pair.quote ? amount : multiply(price, amount),
      );
      if (value < minimum) throw belowMinimumError(minimum);
      const [top, bottom] = [parseMoney(request.top) ?? 0n, parseMoney(request.bottom) ?? 0n];
      if (isShort(request) ? price <= bottom : price >= top)
        throw new RejectedRequestError(-3001, 'the price has left the range');
      return { funds, minInvestment: minimum };
    },
    start: (desk, request) => {
      const { id, pair, ledgerAccount, core } = desk;
      const { ledger } = core;
      const { base, quote } = pair;
      const coin = isShort(request) ? base : quote;
      const ownFunds = fundsOf(request, pair);
      const collateral = new Map(isLoan ? ownFunds : []);
      const debt = () => -ledger.balance(debtAccountOf(ledgerAccount), coin);
      let loan = 0n;

      /** Price at which the grid is liquidated if it has these balances; 0 if there is none. */
      const liquidationPriceFor = (coins = desk.botBalance(base), cash = desk.botBalance(quote)): Money => {
        // Value of the balances at the liquidation, in the borrowed coin.
        const requiredValue = divide(debt(), liquidationBar);
        // Solves one of these equations for the price:
        //   long, USDT borrowed:    coins × price + cash = requiredValue
        //   short, coins borrowed:  coins + cash / price = requiredValue
        const [quoteAmount, baseAmount] = isShort(request)
          ? [cash, requiredValue - coins]
          : [requiredValue - cash, coins];
        return quoteAmount > 0n && baseAmount > 0n ? divide(quoteAmount, baseAmount) : 0n;
      };
      /** Liquidation price including the grid orders that are filled on the way. Expects the nearest orders first. */
      const estimateLiquidationPrice = (orders: readonly OpenOrder[]): Money => {
        let [coins, cash] = [desk.botBalance(base), desk.botBalance(quote)];
        for (const { side, price, amount } of orders) {
          // A long grid buys while the price falls towards the liquidation price, a short one sells while it rises.
          if ((side === 'sell') !== isShort(request)) continue;
          const liquidationPrice = liquidationPriceFor(coins, cash);
          if (liquidationPrice && (side === 'sell' ? liquidationPrice <= price : liquidationPrice >= price))
            return liquidationPrice;
          const value = multiply(price, amount);
          const fee = multiply(value, spotFee.maker);
          coins += side === 'buy' ? amount : -amount;
          cash += (side === 'buy' ? -value : value) - fee;
        }
        return liquidationPriceFor(coins, cash);
      };
      let stopWatching: (() => void) | undefined;
      /** Ends the grid at its liquidation price. Call it again after changes of the debt; trades are taken into account. */
      const watchDebt = () => {
        stopWatching?.();
        stopWatching = desk.watchHoldings((cancelWatch) => {
          const price = liquidationPriceFor();
          if (!price) return undefined;
          return desk.atPrice(isShort(request) ? 'above' : 'below', price, () => {
            cancelWatch();
            desk.end('force_liquidation', { close_sell_model: 'TO_QUOTE' });
          });
        });
      };
      const payInterest = () => {
        const interest = roundDown(multiply(loan, interestRate), loanDecimals);
        ledger.charge(debtAccountOf(ledgerAccount), coin, interest, 'interest', id);
        watchDebt();
        desk.at(desk.now() + hour, payInterest);
      };

      /** Takes the loan when the grid opens. */
      const take = () => {
        const price = desk.price();
        const ownValue = sumOf(ownFunds, ([name, amount]) =>
          name === quote ? amount : multiply(price, amount),
        );
        const loanValue = multiply(ownValue, isLoan ? rateOf(request) : rateOf(request) - one);
        loan = roundDown(coin === quote ? loanValue : divide(loanValue, price), loanDecimals);
        ledger.lend(ledgerAccount, coin, loan, id);
        payInterest();
      };
      const bot = grid.start(
        // The grid doesn't trade the collateral.
        { ...desk, botBalance: (name) => desk.botBalance(name) - (collateral.get(name) ?? 0n) },
        request,
        {
          take,
          // Repays the loan when the grid ends.
          repay: (trade) => {
            // From now on, the grid's balances include the collateral, so that it is converted with them.
            collateral.clear();
            const [price, missingAmount] = [desk.price(), debt() - desk.botBalance(coin)];
            const step = smallestStep(pair.amountDecimals);
            const roundUp = (amount: Money) => roundDown(amount + step, pair.amountDecimals);
            const tag = 'close_position';
            if (missingAmount > 0n && coin === base) {
              const maxAmount = affordableAmount(pair, desk.botBalance(quote), price);
              if (maxAmount) trade('buy', minOf(roundUp(missingAmount), maxAmount), price, { tag });
            } else if (missingAmount > 0n) {
              const amountToSell = roundUp(divide(missingAmount, multiply(price, one - spotFee.maker)));
              trade('sell', minOf(amountToSell, desk.botBalance(base)), price, { tag });
            }
            ledger.move(
              ledgerAccount,
              debtAccountOf(ledgerAccount),
              coin,
              minOf(debt(), desk.botBalance(coin)),
              'loan',
              id,
            );
            // The lender bears debts that the balance does not cover.
            ledger.move(houseAccount, debtAccountOf(ledgerAccount), coin, debt(), 'loan', id);
          },
        },
      );

      const { trigger_price, modify_slippage } = bot.actions ?? {};
      return {
        ...bot,
        record: () => {
          const record: JsonObject = { ...bot.record() };
          const coins = (parseMoney(record.base_amount) ?? 0n) + (collateral.get(base) ?? 0n);
          const cash = (parseMoney(record.quote_amount) ?? 0n) + (collateral.get(quote) ?? 0n);
          const debtIn = (name: string) => (name === coin ? debt() : 0n);
          return {
            ...record,
            base_amount: formatMoney(coins),
            quote_amount: formatMoney(cash),
            // Minus debts: the app values the bot by these fields.
            latest_base_amount: formatMoney(coins - debtIn(base)),
            latest_quote_amount: formatMoney(cash - debtIn(quote)),
            loan_coin: coin,
            loan_amount: formatMoney(loan),
            [`estimate_liquidation_price_${isShort(request) ? 'up' : 'down'}`]: formatMoney(
              roundDown(debt() ? estimateLiquidationPrice(bot.orders?.() ?? []) : 0n, pair.decimals),
            ),
          };
        },
        // Profit is collateral and can't be withdrawn.
        extractable: undefined,
        // Of the actions of spot grids, only these two are supported.
        actions: trigger_price && modify_slippage && { trigger_price, modify_slippage },
        lists: {
          incomes: (query) => {
            // `of` is the id of the bot that paid.
            const interestPayments = ledger.journal.filter(({ why, of }) => why === 'interest' && of === id);
            const rows = interestPayments.map(({ time, amount }) => ({
              interest: formatMoney(amount),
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
