import { type BotRecords, kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getInnerOrder, innerNamesOf } from '@/bot/read/innerRecords';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { _calcCMFSAProfit, _calcFSAProfit } from './arbitrageProfit';
import { _calcTrailingStopProfit, calcSmartTradeProfit } from './conditionalProfit';
import { percentOf } from './figures';
import { _calcGridV4FuturesHedgeGridProfit, _calcGridV4FuturesProfit } from './futuresGridProfit';
import { OrderGroupUtils } from './groupProfit';
import { ownGainOf, withOwnGain } from './leadersShare';
import {
  _calcMTGProfit,
  _calcSRProfit,
  OrderFSTCalcProfitUtils,
  updateFutureOrderPercentValue,
} from './portfolioProfit';
import type { Prices } from './prices';
import {
  _calcGridProfitByEarnBase,
  _calcGridProfitByEarnQuote,
  _calcGridV4Profit,
  _calcGridV5Profit,
} from './spotGridProfit';

interface Moment {
  order: ExchangeOrder;
  /** Of the pair; what the bot closed at once it has ended. No number while nobody knows it. */
  price: number;
  prices?: Prices;
}
type BotRecord = keyof BotRecords;
type Calculate<Name extends BotRecord> = (record: BotRecords[Name], moment: Moment) => BotRecords[Name];

/** Older grids count their profit in either coin of their pair. */
const calcGrid = <Grid extends GridOrder>(grid: Grid, { order, price }: Moment): Grid => {
  const calc = grid.earnCoin === order.base ? _calcGridProfitByEarnBase : _calcGridProfitByEarnQuote;
  return calc(grid, order.innerStatus, price);
};

const arbitrageMoment = ({ order, price, prices }: Moment, swapBase?: string, swapQuote?: string) => ({
  isRunning: order.isRunning,
  spotPrice: price,
  swapPrice: prices?.get(`${swapBase}/${swapQuote}`)?.latest,
});
const portfolioMoment = ({ order: { isRunning, quote }, prices }: Moment) => ({ isRunning, quote, prices });

/** Records that come with their profit, or have none. The profit of all others is worked out below. */
type Told =
  | 'exchangeReverseFSAOrder'
  | 'exchangeMTGFuturesOrder'
  | 'exchangeStopLimitOrder'
  | 'exchangeSLProOrder'
  | 'exchangeAIPOrder'
  | 'exchangeEnhancedAipOrder'
  | 'exchangeTWAPOrder'
  | 'exchangeFinancialOrder'
  | 'exchangeBitfinexCertificateOrder';
type Calculators = { [Name in BotRecord]: Calculate<Name> };

const calculators: Partial<Calculators> = {
  exchangeGridOrder: calcGrid,
  exchangeGridClassicOrder: calcGrid,
  exchangeGridProOrder: calcGrid,
  exchangeIGOrder: calcGrid,
  exchangeShortGridOrder: calcGrid,
  exchangeLoanGridOrder: calcGrid,
  exchangeLeverageGridOrder: calcGrid,
  exchangeLeverageShortGridOrder: calcGrid,
  exchangeFutureGridOrder: calcGrid,
  exchangeGridV3Order: calcGrid,
  exchangeGridV4Order: (grid, { order, price }) =>
    _calcGridV4Profit(grid, order.innerStatus, price, order.isRunning),
  exchangeGridV5Order: (grid, { order, price }) =>
    _calcGridV5Profit(grid, order.innerStatus, price, order.isRunning),
  exchangeGridV4FuturesOrder: (grid, { order: { innerStatus, isRunning, msg }, price }) =>
    _calcGridV4FuturesProfit(grid, { innerStatus, isRunning, msg, price }),
  exchangeGridV4FuturesHedgeGridOrder: (hedge, { price }) => _calcGridV4FuturesHedgeGridProfit(hedge, price),
  exchangeTrailingStopLimitOrder: (record, { order, price }) => {
    const valued = _calcTrailingStopProfit(
      order.isRunning ? { ...record, latestPrice: price } : record,
      order.state,
    );
    return { ...valued, profit: ownGainOf(order, valued.profit) };
  },
  exchangeSmartTradeOrder: (record, { order, price }) => {
    const valued = calcSmartTradeProfit(record, { isRunning: order.isRunning, price });
    const paid = valued.average_buy_price * valued.buy_amount;
    return {
      ...valued,
      profitPercent: percentOf(ownGainOf(order, (paid * valued.profitPercent) / 100), paid),
    };
  },
  exchangeFSAOrder: (record, moment) =>
    _calcFSAProfit(record, arbitrageMoment(moment, record.swapBase, record.swapQuote)),
  exchangeCMFSAOrder: (record, moment) =>
    _calcCMFSAProfit(record, arbitrageMoment(moment, record.swapBase, record.swapQuote)),
  exchangeSROrder: (record, moment) => _calcSRProfit(record, portfolioMoment(moment)),
  exchangeMTGOrder: (record, moment) => _calcMTGProfit(record, portfolioMoment(moment)),
  exchangeSCOrder: updateFutureOrderPercentValue,
  exchangeGroupOrder: (group, { order, prices }) =>
    prices ? OrderGroupUtils.__calcOrderGroupProfitImp(group, prices, { isOver: !order.isRunning }) : group,
  exchangeCopyBotOrder: (record, { order, prices }) =>
    prices
      ? {
          ...record,
          group_info: withOwnGain(
            order,
            OrderGroupUtils.__calcOrderGroupProfitImp(record.group_info, prices, {
              isOver: !order.isRunning,
              isCopy: true,
            }),
          ),
        }
      : record,
  exchangeFSTOrder: (record, moment) =>
    OrderFSTCalcProfitUtils._calcFutureSmartTradeProfit(record, portfolioMoment(moment)),
} satisfies Omit<Calculators, Told>;

const calculate = <Name extends BotRecord>(name: Name, moment: Moment): Partial<BotRecords> => {
  const record = moment.order[name] as BotRecords[Name] | undefined;
  const calc = calculators[name];
  return record && calc ? { [name]: withOwnGain(moment.order, calc(record, moment)) } : {};
};

/** At which price a bot has ended; 0 where the latest one counts, nothing for kinds that don't tell. */
const closedPriceOf = (order: ExchangeOrder): number | undefined => {
  const record = getInnerOrder(order);
  return record && 'closedPrice' in record ? Number(record.closedPrice) : undefined;
};

/** Whether latest prices still change what a bot has gained. */
export const isPriced = (order: ExchangeOrder): boolean =>
  order.isRunning || kindOf(order.orderType)?.trades === 'bots' || closedPriceOf(order) === 0;

/**
 * The order with its profits worked out at a price, as a new record. Prices of further coins, by pair, serve bots that hold
 * several. What hangs on a price that nobody knows is no number, and reads "--" wherever it is shown.
 */
export const calcGridOrderProfit = (
  order: ExchangeOrder,
  price: number | undefined,
  prices?: Prices,
): ExchangeOrder => {
  // Whatever the price is now, what has ended is worth what it closed at.
  const closed = order.isRunning ? undefined : closedPriceOf(order);
  const now = price || (isPriced(order) ? Number.NaN : 0);
  const moment = { order, prices, price: closed === undefined || closed === 0 ? now : closed };
  let valued = order;
  for (const name of innerNamesOf(order.orderType)) valued = { ...valued, ...calculate(name, moment) };
  return valued;
};
