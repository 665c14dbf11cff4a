import { map, type Observable } from 'rxjs';
import { change } from '@/component/change/change';
import { findSent } from '@/component/change/findSent';
import type { End } from '@/component/change/tellEnd';
import { useBaseRequest } from '@/network/cache/useBaseRequest';
import { askWithBody, type Fields, hosts } from '@/trade_api/requests';
import { bothTokens, earnService } from '../../requests/olderService';
import { refreshDual } from '../refreshDual';
import type { DCAutoSubOrderType, DualAutoBotOrder, DualAutoConf } from './autoTerms';

const { ask, send: tell } = earnService('dual_auto');

export interface DualAutoConfig {
  support_coins?: { base: string; quote: string; currencies: string[] }[];
}

/** The service of bots that put their money into one dual investment after the other. */
export const DCAutoApi = {
  /** What such bots can be made for. */
  config: (isV2 = false) =>
    earnService('dual_auto', isV2 ? 'FMHostV2' : 'FM_HOST').ask<DualAutoConfig>('config/'),
  invest: (body: Fields, once?: string) => tell<{ hm_order_id: string }>('invest/', body, once),
  order: (hm_order_id: string) => ask<DualAutoBotOrder>('order/', { hm_order_id }),
  /** Ends a bot with the investment that runs. */
  close: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('close/', { hm_order_id, hm_order_type }, once),
  /** A bot that was to close goes on. */
  cancelClose: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('close/cancel/', { hm_order_id, hm_order_type }, once),
  cancelTransfer: (hm_order_id: string, hm_order_type: string, once?: string) =>
    tell('transfer/cancel/', { hm_order_id, hm_order_type }, once),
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
  trade: (hm_order_id: string) => ask<{ list: Fields[] }>('trades/', { hm_order_id }),
};

/** More money for a bot that buys and sells. */
interface InvestIn extends Fields {
  hm_order_id: string;
  amount: string;
}
interface InvestInCheck {
  min_amount: string;
  max_amount: string;
}
const buyAndSellInvestInCheck = (request: InvestIn) =>
  askWithBody<InvestInCheck>(`${hosts().FM_HOST}/dual_auto/invest/invest_in_check/`, request, bothTokens);
const buyAndSellInvestIn = (request: InvestIn, once?: string) =>
  tell<{ hm_order_id: string }>('invest/invest_in/', request, once);

/** What can be added, asked anew once the user stops typing. */
export const useBuyAndSellInvestInCheck = (requestParams: InvestIn, shouldRequest = true) =>
  useBaseRequest({
    requestApi: buyAndSellInvestInCheck,
    requestParams,
    shouldRequest,
    debounceOptions: { wait: 1000, leading: true },
  });

/** Adds money to a running bot. After a lost answer, its record tells whether the money has arrived. */
export const investIn = (request: InvestIn, tellEnd?: (end: End) => void): Promise<End> =>
  change({
    thing: `dual_auto/${request.hm_order_id}`,
    what: 'invest in',
    choice: request,
    steps: (choice, { send }) =>
      send<unknown>(
        (once) => buyAndSellInvestIn(choice, once),
        (sent) =>
          BCBotApi.trade(choice.hm_order_id).pipe(
            map(({ list }) =>
              // Its trades have no ids: times stand for them.
              findSent(
                list,
                sent,
                { id: 'time', ownId: 'client_order_id', time: 'time' },
                { type: 'transfer_in', amount: choice.amount },
              ),
            ),
          ),
      ),
    tell: (end) => {
      refreshDual();
      tellEnd?.(end);
    },
  });
