import type { BotType } from '@/trade_api/kinds/kinds';
import type { BotDetail } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { OrderParams } from '../arbitrage/arbitrageParameters';
import { copyParameters } from './copied/copyParameters';
import { signalParameters } from './copied/signalParameters';
import {
  basketParameters,
  futuresGridParameters,
  hedgeParameters,
  martingaleParameters,
  spotGridParameters,
} from './parameters/parametersOf';
import { planParameters } from './parameters/planParameters';

const spotGrid: BotDetail = { hasCurve: true, openOrders: 'grid', parameters: spotGridParameters };
const martingale: BotDetail = { hasCurve: true, openOrders: 'round', parameters: martingaleParameters };
const plan: BotDetail = { hasCurve: true, parameters: planParameters };
const earning: BotDetail = { hasCurve: true };
const arbitrage: BotDetail = { hasCurve: true, parameters: OrderParams };
/** Its card tells all that it was told to do. */
const order: BotDetail = {};

/** What the page of each kind of bot holds. A forgotten kind does not compile. */
const botDetails: Record<BotType, BotDetail> = {
  grid: spotGrid,
  gridClassic: spotGrid,
  gridPro: spotGrid,
  gridV3: spotGrid,
  gridV4: spotGrid,
  grid_v5: spotGrid,
  ig: spotGrid,
  gridShort: spotGrid,
  gridLoan: spotGrid,
  gridLeverage: spotGrid,
  gridLeverageShort: spotGrid,
  gridFuture: spotGrid,
  future_grid_v4: { hasCurve: true, openOrders: 'grid', parameters: futuresGridParameters },
  future_hedge_grid: { hasCurve: true, openOrders: 'grid', parameters: hedgeParameters },
  martingale,
  futures_martingale: martingale,
  smart_rebalance: { hasCurve: true, hasHoldings: true, parameters: basketParameters },
  smart_copy: { hasCurve: true, parameters: signalParameters },
  aip: plan,
  enhanced_aip: plan,
  twap: order,
  fsa: arbitrage,
  cm_fsa: arbitrage,
  reverse_fsa: earning,
  stopLimit: order,
  stop_limit_pro: order,
  trailingStop: order,
  trailingBuy: order,
  trailingSell: order,
  smartTrade: order,
  futures_smart_trade: earning,
  futures_lite: order,
  order_group: order,
  copy_bot: { hasCurve: true, parameters: copyParameters },
  dual_auto: order,
  bitfinex_certificate: order,
};

const isKnown = (type: string): type is BotType => type in botDetails;

export const detailOf = ({ orderType }: Pick<ExchangeOrder, 'orderType'>): BotDetail =>
  isKnown(orderType) ? botDetails[orderType] : order;
