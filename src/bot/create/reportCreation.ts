import { DataReportTool } from '@/base/report/DataReportTool';
import { isPureCMModeByOrder } from '@/bot/futuresGrid/orderMode';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { StopSellModel } from '@/bot/terms';
import { toRecordList } from '@/network/answer/fields';
import { report } from '@/network/report/analytics';
import { isRecord } from '@/network/values';
import type { CreationResult, OrderRequest } from './createOrder';
import { formTermsOf } from './formTerms';

interface ReportedCoins {
  coins: string;
  quote: string;
}

/** Finds the traded pair in the parameters of the request's bot type. Undefined for bots with several coins. */
export const pairOfRequest = (request: OrderRequest): { base: string; quote: string } | undefined => {
  const { stopLimitParam, fsaParams } = request;
  const arbitrage = { base: fsaParams?.spotBase, quote: fsaParams?.spotQuote };
  const parts = [...Object.values(request), stopLimitParam?.customParam, arbitrage];
  const pair = parts.find((part) => isRecord(part) && part.base && part.quote);
  return isRecord(pair) ? { base: String(pair.base), quote: String(pair.quote) } : undefined;
};

/** Coins of a new bot for analytics. For portfolios, `coins` is a JSON list. */
const reportedCoinsOf = (request: OrderRequest, { orderType, orderData }: CreationResult): ReportedCoins => {
  if (formTermsOf(orderType).reportsAllCoins && isRecord(orderData)) {
    const { hm_order_data: data, quote } = orderData;
    const portfolio = toRecordList(isRecord(data) ? data.portfolio : undefined);
    return { coins: JSON.stringify(portfolio.map(({ base }) => base)), quote: String(quote ?? '') };
  }
  const { base: coins = '', quote = '' } = pairOfRequest(request) ?? {};
  return { coins, quote };
};

/**
 * Reports in which coin a coin-margined grid will pay out after its take-profit ("tp") or stop-loss ("sl"): "b" is its quote coin,
 * such as BTC, and "u" is USDT.
 */
const reportStopCoins = ({ gridProParam: sent }: OrderRequest, { orderData }: CreationResult) => {
  const bot = isRecord(orderData) ? convertToExchangeOrder(orderData) : undefined;
  if (!bot || !isPureCMModeByOrder(bot)) return;
  const stops = { tp: sent?.profit_stop_sell_model, sl: sent?.loss_stop_sell_model };
  for (const [stop, model] of Object.entries(stops)) {
    const coin = model === StopSellModel.TO_QUOTE ? 'b' : 'u';
    if (model) report(`futures_gridbot_create_${stop}_settle${coin}`, { source: 'app' });
  }
};

export const reportCreation = (request: OrderRequest, result: CreationResult) => {
  const { coins, quote } = reportedCoinsOf(request, result);
  DataReportTool.reportBotCreateEvent(coins, quote, result.orderType, request.copyType === 'ai');
  reportStopCoins(request, result);
};
