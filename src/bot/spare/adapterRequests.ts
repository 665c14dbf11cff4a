// Spare: part of this area's interface, but no page uses it at present. Pages import single requests instead.
//
// An adapter is an object with all requests for one account, so that a caller needs nothing else for trading. `TradeAPIImpl` adds the
// account.

import { defer, type Observable, of, switchMap, take } from 'rxjs';
import * as botActions from '@/bot/change/botActions';
import * as fundRequests from '@/bot/change/money/fundRequests';
import * as portfolioSettings from '@/bot/change/portfolioSettings';
import * as triggerRequests from '@/bot/change/stops/triggerRequests';
import * as aiStrategies from '@/bot/create/aiStrategies';
import * as botQuestions from '@/bot/create/checks/botLimits';
import * as feeRates from '@/bot/create/checks/feeRateRequests';
import * as gridChecks from '@/bot/create/checks/gridChecks';
import * as marketQueries from '@/bot/create/checks/marketQueries';
import * as creation from '@/bot/create/createOrder';
import { queryOrderShare } from '@/bot/create/sharedOrder';
import * as exchangeOrders from '@/bot/detail/records/exchangeOrders';
import * as pairedOrders from '@/bot/detail/records/pairedOrders';
import * as portfolioRecords from '@/bot/detail/records/portfolioRequests';
import * as botRecords from '@/bot/detail/records/recordRequests';
import { queryBotOrderCountV2 } from '@/bot/list/botCounts';
import * as leaderNotifications from '@/bot/list/leaderNotifications';
import * as botLists from '@/bot/list/listRequests';
import { queryLeverageSupportedConfig } from '@/bot/loanGrid/leverages';
import { queryMultiCoinsSignalList } from '@/community/strategies/marketSignalRequests';
import * as signals from '@/community/strategies/strategyRequests';
import * as deposits from '@/earn/spare/coinDeposits';
import * as markets from '@/market/spare/outsideMarkets';
import * as outsidePermission from '@/market/spare/outsidePermission';
import * as outsideRequests from '@/market/spare/outsideRequests';
import { querySymbolTickerPrice } from '@/market/spare/tickers';
import * as tickers from '@/market/ticker/askTickers';
import * as botBalances from '@/spot/orders/botBalances';
import * as spotOrders from '@/spot/orders/orderRequests';
import {
  createCustomOrder,
  createMarketOrder,
  type CustomParam,
  type MarketParam,
} from '@/spot/orders/placeSpotOrder';
import * as spotBalances from '@/spot/spare/balanceRequests';
import * as spotLists from '@/spot/spare/orderLists';
import * as spotPairs from '@/spot/spare/pairRequests';
import * as spotStreams from '@/spot/spare/priceStreams';
import * as botForms from './botForms';
import * as botHistory from './botHistory';
import * as botPool from './botPool';
import * as spareBots from './bots';
import * as classicBots from './classicBots';
import * as copies from './copies';
import * as ordersOfBots from './ordersOfBots';
import * as strategyAlerts from './strategyAlerts';
import * as suggestedGrids from './suggestedGrids';

interface AnyOrderRequest extends creation.OrderRequest {
  marketParam?: MarketParam;
  customParam?: CustomParam;
  /** False skips the check before a spot order. */
  filter?: boolean;
}

/** Creates a spot order or a bot of any type. `check` runs before a spot order; its first value starts the order. */
export const createOrder = (
  request: AnyOrderRequest,
  requestId?: string,
  check: (request: AnyOrderRequest) => Observable<unknown> = of,
): Observable<creation.CreationResult> => {
  const { marketParam, customParam, note, filter } = request;
  const create = () => {
    if (marketParam) return createMarketOrder(marketParam, requestId);
    return customParam
      ? createCustomOrder(customParam, note, requestId)
      : creation.createOrder(request, requestId);
  };
  const isChecked = filter !== false && (marketParam ?? customParam) !== undefined;
  return isChecked ? check(request).pipe(take(1), switchMap(create)) : defer(create);
};

/** No two of these modules export the same name. */
export const adapterRequests = {
  // The user's bots: lists, records and changes.
  ...botLists,
  queryBotOrderCountV2,
  ...classicBots,
  ...leaderNotifications,
  ...botRecords,
  ...portfolioRecords,
  ...pairedOrders,
  ...exchangeOrders,
  ...botHistory,
  ...ordersOfBots,
  ...botBalances,
  ...botActions,
  ...fundRequests,
  ...triggerRequests,
  ...portfolioSettings,
  ...spareBots,

  // New bots: suggestions, checks and creation.
  ...aiStrategies,
  ...suggestedGrids,
  ...botPool,
  ...copies,
  queryOrderShare,
  ...botForms,
  ...botQuestions,
  ...gridChecks,
  ...feeRates,
  queryLeverageSupportedConfig,
  ...creation,
  // Replaces the function of `creation` that only creates bots.
  createOrder,

  // Signals of experts.
  ...signals,
  queryMultiCoinsSignalList,
  ...strategyAlerts,

  // Markets and prices.
  ...marketQueries,
  ...tickers,
  querySymbolTickerPrice,
  ...markets,
  ...outsidePermission,
  ...outsideRequests,

  // Spot orders and deposits.
  ...spotOrders,
  ...spotLists,
  ...spotBalances,
  ...spotPairs,
  ...spotStreams,
  ...deposits,
};
