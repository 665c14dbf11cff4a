// Simulates spot grids with borrowed money.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { divide, formatMoney, type Money, money, multiply, parseMoney, roundDown, sumOf } from '../../money';
import { spotFee } from '../../spot/trade';
import { belowMinimumError, minOrderSize } from '../shares';
import { fundsOf } from './gridFunds';
import { createGridLiquidation, liquidationBar } from './gridLiquidation';
import { createGridLoan } from './gridLoan';
import { evenLadders } from './ladders';
import { spotGrid } from './spotGrid';

const one = money(1);

/** Base coins whose pairs support loans. */
const loanCoins: ReadonlySet<string> = new Set(['BTC', 'ETH', 'SOL']);
/** Available ratios of total to own money. `liquidation_bar` is the highest ratio of debt to total value. */
const loanTerms = { leverage_ratios: [1.5, 2, 3, 5], liquidation_bar: liquidationBar };

const hasLoans = ({ kind, base, quote }: Pair) => kind === 'spot' && quote === 'USDT' && loanCoins.has(base);

/** Loan conditions by pair. */
export const lendingOf = (pairs: readonly Pair[]) =>
  Object.fromEntries(pairs.filter(hasLoans).map(({ base, quote }) => [`${base}_${quote}`, loanTerms]));

/** Ratio of the traded money to the user's own, for both kinds of grids. */
const tradedRatioOf = ({ leverage }: JsonObject) => parseMoney(leverage) ?? 0n;
const isShort = ({ trend }: JsonObject) => trend === 'short';
/** Value in the quote coin. */
const valueOf = (funds: readonly [coin: string, amount: Money][], { quote }: Pair, price: Money) =>
  sumOf(funds, ([coin, amount]) => (coin === quote ? amount : multiply(price, amount)));

/**
 * A spot grid with borrowed money: USDT for a long grid, coins for a short one. It is liquidated when its value hardly covers the
 * debt.
 *
 * - Leverage grids trade with the loan and the user's own money.
 * - Loan grids only trade the loan. The user's money is the collateral.
 */
export const loanGrid = (type: 'gridLoan' | 'gridLeverage' | 'gridLeverageShort'): Kind => {
  const grid = spotGrid(type);
  const isLoanOnly = type === 'gridLoan';
  /** Ratio of the loan to the user's own money. */
  const loanRatioOf = (request: JsonObject) =>
    isLoanOnly ? tradedRatioOf(request) : tradedRatioOf(request) - one;
  return {
    type,
    terms: (request, pair, core) => {
      const totalRatio = loanRatioOf(request) + one;
      if (!hasLoans(pair) || !loanTerms.leverage_ratios.some((ratio) => money(ratio) === totalRatio))
        throw new RejectedRequestError(-3001, 'no such loan');
      // `condition` is the price at which the grid starts. Without one, it starts immediately.
      const price = parseMoney(request.condition) || core.priceOf(pair);
      const gridCost = evenLadders(request, pair).minInvestment(price, minOrderSize(core, pair.quote));
      // A part of the money may have to be exchanged first, which costs a fee.
      const minTradedValue = divide(gridCost, one - spotFee.maker);
      // Adds the smallest unit, as divisions round down.
      const minimum = divide(minTradedValue, tradedRatioOf(request)) + 1n;
      const funds = fundsOf(request, pair);
      if (funds.length > 1) throw new RejectedRequestError(-1, 'a loan stands on one coin');
      if (valueOf(funds, pair, price) < minimum) throw belowMinimumError(minimum);
      const [top, bottom] = [parseMoney(request.top) ?? 0n, parseMoney(request.bottom) ?? 0n];
      if (isShort(request) ? price <= bottom : price >= top)
        throw new RejectedRequestError(-3001, 'the price has left the range');
      return { funds, minInvestment: minimum };
    },
    start: (desk, request) => {
      const { pair } = desk;
      const { base, quote } = pair;
      const loanCoin = isShort(request) ? base : quote;
      const ownFunds = fundsOf(request, pair);
      const collateral = new Map(isLoanOnly ? ownFunds : []);
      const loan = createGridLoan(desk, loanCoin, () => liquidation.watch());
      const liquidation = createGridLiquidation(desk, { isShort: isShort(request), debt: loan.debt });

      const bot = grid.start(
        // The grid doesn't trade the collateral.
        { ...desk, botBalance: (name) => desk.botBalance(name) - (collateral.get(name) ?? 0n) },
        request,
        {
          take: () => {
            const price = desk.price();
            const loanValue = multiply(valueOf(ownFunds, pair, price), loanRatioOf(request));
            loan.take(loanCoin === quote ? loanValue : divide(loanValue, price));
          },
          repay: (trade) => {
            // From now on, the grid's balances include the collateral, so that it is converted with them.
            collateral.clear();
            loan.repay(trade);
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
          const debtIn = (name: string) => (name === loanCoin ? loan.debt() : 0n);
          const liquidationPrice = liquidation.estimatePrice(bot.orders?.() ?? []);
          return {
            ...record,
            base_amount: formatMoney(coins),
            quote_amount: formatMoney(cash),
            // Minus debts: the app values the bot by these fields.
            latest_base_amount: formatMoney(coins - debtIn(base)),
            latest_quote_amount: formatMoney(cash - debtIn(quote)),
            loan_coin: loanCoin,
            loan_amount: formatMoney(loan.amount()),
            [`estimate_liquidation_price_${isShort(request) ? 'up' : 'down'}`]: formatMoney(
              roundDown(liquidationPrice, pair.decimals),
            ),
          };
        },
        // Profit is collateral and can't be withdrawn.
        extractable: undefined,
        // Of the actions of spot grids, only these two are supported.
        actions: trigger_price && modify_slippage && { trigger_price, modify_slippage },
        lists: { incomes: loan.interestList },
      };
    },
  };
};
