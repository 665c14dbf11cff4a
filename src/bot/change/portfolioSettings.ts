import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type Fields, hosts, rawToken, sendChange } from '@/network/request/requests';

// Requests that change the settings of running bots with several coins. Servers recognize repetitions by `requestId`.

const { SR, cm_fsa, martingale } = ExchangeOrderType;
export const portfolioUrl = (type: string, id: string, action: string) =>
  `${hosts().TRADE_HOST}/orders/${type}/${id}/${action}/`;

/**
 * Changes the coins of a portfolio. `percent` is a fraction. `isAllocatedOut`: small remaining balances of removed coins are paid
 * out.
 */
export const smartRebalanceUpdatePortfolio = (
  id: string,
  portfolio: readonly { base: string; percent: string | number }[],
  isAllocatedOut = false,
  requestId?: string,
) =>
  sendChange(
    portfolioUrl(SR, id, 'update_portfolio'),
    { portfolio, allocate_out: isAllocatedOut },
    { ...rawToken, once: requestId },
  );

/** Pays out the remaining balances of removed coins, which are too small to be traded. */
export const allocateSRSmallBalance = (id: string, requestId?: string): Observable<boolean> =>
  sendChange(
    portfolioUrl(SR, id, 'transfer'),
    // The server requires a coin, but pays out all of them.
    { type: 'allocate_out', direction: 'out', coin: '_' },
    { ...rawToken, once: requestId },
  ).pipe(map(() => true));

/** Changes when and how a portfolio is rebalanced. */
export const modifySRRules = (rule: Fields, type: string, id: string, requestId?: string) =>
  sendChange(portfolioUrl(type, id, 'update_rebalance_param'), rule, { ...rawToken, once: requestId });

/**
 * Switches the automatic sale of an arbitrage's funding income. Unlike the others here, this endpoint expects "Bearer " before
 * the access token, so it has no `rawToken`.
 */
export const patchFSAAutoSettle = (auto_settlement: boolean, id: string, requestId?: string) =>
  sendChange(
    `${hosts().TRADE_HOST}/orders/${cm_fsa}/${id}/`,
    { auto_settlement },
    { method: 'patch', once: requestId },
  );

const changeMartingale = (id: string, action: string, body: Fields, requestId?: string) =>
  sendChange(portfolioUrl(martingale, id, action), body, { ...rawToken, once: requestId });

/**
 * Sets the price range in which a martingale continues to buy a coin. An empty price removes the limit, for which the server
 * expects 0; an omitted one stays as it is.
 */
export const configureMartingaleStopPriceRange = (
  id: string,
  base: string,
  range: { stop_scaling_price?: string; stop_scaling_price_bottom?: string },
  requestId?: string,
) => {
  const prices = Object.entries(range)
    .filter(([, price]) => price !== undefined)
    .map(([name, price]) => [name, price || '0']);
  return changeMartingale(id, 'stop_scaling_price', { base, ...Object.fromEntries(prices) }, requestId);
};

/** Settings of a martingale that consist of a single value. Despite the name, most are percentages. */
export const MartingaleParamPriceType = {
  takeProfitPercentage: 'takeProfitPercentage',
  stopLossPercentage: 'stopLossPercentage',
  /** Loss of the current round only. */
  stopLossBaseUnrealizedProfit: 'stopLossBaseUnrealizedProfit',
  /** Upper price limit for buying a coin. No page uses this, as `configureMartingaleStopPriceRange` sets both limits. */
  stopScalePrice: 'stopScalePrice',
} as const;
export type MartingaleParamPriceType = keyof typeof MartingaleParamPriceType;

/** Request fields of each percentage. The two types of stop-loss exclude each other: setting one removes the other. */
const percentages: Partial<Record<MartingaleParamPriceType, (value: string | null) => Fields>> = {
  takeProfitPercentage: (value) => ({ stop_profit_percentage: value }),
  stopLossPercentage: (value) => ({ stop_loss_percentage: value, unrealized_stop_loss_percentage: null }),
  stopLossBaseUnrealizedProfit: (value) => ({
    stop_loss_percentage: null,
    unrealized_stop_loss_percentage: value,
  }),
};

/**
 * Sets one of these values, or removes it with `null`. Percentages are sent as fractions: the stop-loss "-0.2" closes the bot at a
 * loss of 20%. They apply to the whole bot, so `base` is only used for `stopScalePrice`.
 */
export const setMartingaleStopPrice = (
  id: string,
  base: string,
  type: MartingaleParamPriceType,
  value: string | null,
  requestId?: string,
) =>
  type === 'stopScalePrice'
    ? changeMartingale(id, 'stop_scaling_price', { base, stop_scaling_price: value ?? '0' }, requestId)
    : changeMartingale(id, 'update_stop_percentage', percentages[type]?.(value) ?? {}, requestId);
