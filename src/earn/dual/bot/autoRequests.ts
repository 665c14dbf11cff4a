import { map, type Observable } from 'rxjs';
import { askWithBody, type Fields, hosts } from '@/trade_api/requests';
import { bothTokens, earnService } from '../../requests/olderService';
import { readRedeemed, type RedeemReply } from '../DCMV2';
import type { DCAutoSubOrderType, DualAutoBotOrder, DualAutoConf, TradeCycleType } from './autoTerms';

const { ask, send: tell } = earnService('dual_auto');

export interface DualAutoConfig {
  support_coins?: { base: string; quote: string; currencies: string[] }[];
}

export type TransferWay = 'in' | 'out';
interface TransferLimits {
  min_amount: string;
  max_amount: string;
}

/** The service of bots that put their money into one dual investment after the other. */
export const DCAutoApi = {
  /** What such bots can be made for. */
  config: (isV2 = false) =>
    earnService('dual_auto', isV2 ? 'FMHostV2' : 'FM_HOST').ask<DualAutoConfig>('config/'),
  invest: (body: Fields, once?: string) => tell<{ hm_order_id: string }>('invest/', body, once),
  order: (hm_order_id: string) => ask<DualAutoBotOrder>('invest/', { hm_order_id }),
  /** Ends a bot with the investment that runs. */
  close: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('close/', { hm_order_id, hm_order_type }, once),
  /** A bot that was to close goes on. */
  cancelClose: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('close/cancel/', { hm_order_id, hm_order_type }, once),
  cancelTransfer: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('transfer/cancel/', { hm_order_id, hm_order_type }, once),
  /** Ends the investment that runs before its time, and the bot with it. */
  redeem: (
    request: {
      hm_order_id: string;
      hm_order_type: string;
      redeem_amount: string;
      ignore_check_profit?: boolean;
    },
    once?: string,
  ): Observable<RedeemReply> => tell<RedeemReply>('redeem/', request, once).pipe(readRedeemed),
  /** How much can join a bot, or leave it, in the coin that was put in first. */
  transferLimits: (way: TransferWay, hm_order_id: string): Observable<TransferLimits> =>
    askWithBody(`${hosts().FM_HOST}/dual_auto/invest/invest_${way}_check/`, { hm_order_id }, bothTokens),
  transfer: (way: TransferWay, hm_order_id: string, amount: string, once?: string) =>
    tell<unknown>(`invest/invest_${way}/`, { hm_order_id, amount }, once),
  modifyParams: (
    changed: {
      hm_order_id: string;
      hm_order_type: string;
      sub_order_type: DCAutoSubOrderType;
      conf: DualAutoConf;
    },
    once?: string,
  ) => tell('params/', changed, once),
  modifyOrderNote: (hm_order_id: string, hm_order_type: string, note: string, once?: string) =>
    tell('note/', { hm_order_id, hm_order_type, note }, once),
  getShareOrder: (name: string) => ask<DualAutoBotOrder>('share/', { name }),
};

/** What has moved in a bot, the newest first. A round has an "open" and, once it has ended, one of the others. */
export interface DualTrade {
  type: (typeof TradeCycleType)[keyof typeof TradeCycleType];
  round?: number;
  coin: string;
  amount: string;
  /** The interest of the round, in that coin. */
  income?: string;
  time: number;
  client_order_id?: string;
}

interface OriginOrders {
  list?: DualAutoBotOrder[];
  /** The sums over them. */
  total_static?: Fields;
}
/** The orders behind a bot that buys and sells in cycles. */
export const BCBotApi = {
  originOrderFromBot: (hm_order_id: string) => ask<DualAutoBotOrder>('origin_order/', { hm_order_id }),
  originOrdersFromBot: (hm_order_id: string): Observable<OriginOrders> =>
    ask<OriginOrders | undefined>('origin_orders/', { hm_order_id }).pipe(map((orders) => orders ?? {})),
  trade: (hm_order_id: string) => ask<{ list: DualTrade[] }>('trades/', { hm_order_id }),
  /** What a bot was worth from day to day. */
  worthLine: (hm_order_id: string) =>
    ask<{ list: { timestamp: number; amount: string }[] }>('invest/cycle/balances_line/', { hm_order_id }),
};
