import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { CateType, GridFuturesCustomType, GridFuturesInvestmentFrom } from '@/bot/terms';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { MultiRichUtils } from '@/futures/propTrading/multiRich';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { isDollar } from '@/network/edition/dollarCoins';

type Order = Pick<ExchangeOrder, 'exchangeGridV4FuturesOrder'>;

/**
 * Whether a futures grid is coin-margined: it pays with the coin instead of dollars. Such a grid trades dollars at a price in the
 * coin. The app displays 1 ÷ price, the usual price of the coin in dollars.
 */
export const isFuturesCMModeByOrder = ({ exchangeGridV4FuturesOrder: grid }: Order): boolean =>
  grid?.mode === GridFuturesMode.coin_m;

/** Whether a grid is coin-margined and has no borrowed coin. Users can then also add margin in dollars. */
export const isPureCMModeByOrder = (order: Order): boolean => {
  const loanCategories: unknown[] = [CateType.LOAN_GRID, CateType.LEVERAGE_GRID];
  return (
    isFuturesCMModeByOrder(order) && !loanCategories.includes(order.exchangeGridV4FuturesOrder?.cate_type)
  );
};

/**
 * A futures grid pays out its quote coin. Returns whether users can have it sold for USDT instead: not if it is a dollar coin
 * already, nor if it is demo money, which can't be sold.
 */
export const canPayOutDollars = (quote: string): boolean => !isDollar(quote) && !isVirtualSymbol(quote);

/**
 * Whether a grid sells short only coins that it also holds, so that it can't be liquidated. It still trades, unlike a fully hedged
 * grid (`isFullyHedgingByOrder`).
 */
export const isCoveredByCoins = ({ customType }: Pick<FuturesGridOrder, 'customType'>): boolean =>
  customType === GridFuturesCustomType.hedging;

/** Whether a grid's short position covers all of its coins. Such a grid never trades. */
export const isFullyHedgingByOrder = ({ exchangeGridV4FuturesOrder: grid }: Order): boolean =>
  grid?.cate_type === CateType.FULLY_HEDGING;

/**
 * Whether a bonus funds the whole grid or one-click position. The bonus is returned at the end, so no funds can be added to a grid
 * or withdrawn before.
 */
export const isPaidByBonus = ({
  exchangeGridV4FuturesOrder: grid,
  exchangeFSTOrder: position,
}: ExchangeOrder): boolean =>
  grid?.investment_from === GridFuturesInvestmentFrom.FUTURE_GRID_BONUS || position?.is_bonus === true;

/** Whether a position trades with funds of the exchange, which also keeps them and their profit when it ends. */
export const isPropTraded = ({ exchangeFSTOrder: position }: ExchangeOrder): boolean =>
  MultiRichUtils.isRichOrder(position?.investment_from);
