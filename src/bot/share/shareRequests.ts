import { map, type Observable } from 'rxjs';
import { queryOrderShare, type SharedOrder } from '@/bot/create/sharedOrder';
import { isOrderType } from '@/bot/read/innerRecords';
import { defineRecord, id, rawValue, toRecordOrEmpty } from '@/network/answer/fields';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';

/** Errors for a shared bot whose type isn't supported, or whose record is invalid. */
export const FEErrorType = {
  FE_ORDER_TYPE_UNSUPPORT: 'FE_ORDER_TYPE_UNSUPPORT',
  FE_ORDER_CONVERT_ERROR: 'FE_ORDER_CONVERT_ERROR',
} as const;

/** Terms for copying a bot. All of them are sent, so pass unchanged values as they were received. */
interface ShareSettings {
  hm_order_id: string;
  hm_order_type: string;
  /** The leader's share of the profit of copies, as a fraction. */
  share_ratio: unknown;
  fee_rate: unknown;
  /** The leader has the right to hide the settings of the bot. */
  allow_parameter_hidden: unknown;
  /** The settings are hidden. */
  parameter_hidden: unknown;
  extra_data: unknown;
  /** The bot can still be copied after it has ended. */
  enable_follow_closed: unknown;
}

const readShareSettings = defineRecord({
  fee_rate: rawValue,
  allow_parameter_hidden: rawValue,
  parameter_hidden: rawValue,
  extra_data: rawValue,
  enable_follow_closed: rawValue,
  // The server's spelling.
  share_ratio: { from: 'shared_ration', read: rawValue.read },
  shared_id: id('unique_id'),
  // Whether the leader can receive a share of the profit. If omitted, this is allowed.
  enable_share_ratio: { read: (value: unknown) => value ?? true },
});

/** Requests for all terms of copying a bot, not only the profit share. Despite the name, for bots of any type. */
export const GridV4FuturesShareRatio = {
  /** Returns the terms, with the id of the public link (`shared_id`). Creates both if the bot has none. */
  getOrderShareInfo: (hm_order_id: string, hm_order_type: string) =>
    sendQuery(`${hosts().kolFApi}/fetch_or_create_trading_bot_order_v2`, {
      hm_order_id,
      hm_order_type,
    }).pipe(map(readShareSettings)),
  submitOrderShareInfo: (settings: ShareSettings, requestId?: string) =>
    sendChange(`${hosts().kolFApi}/trading_bot_order`, { ...settings }, { once: requestId }),
};

/**
 * Loads a bot that another user has shared, by the id in its link. The field `parseOrder` of the result is the bot, converted for
 * the app. Fails with an `FEErrorType` if this version of the app can't show it.
 */
export const getOrderInfoByShareId = (sharedId: string): Observable<SharedOrder> =>
  queryOrderShare(sharedId).pipe(
    map((info) => {
      const isKnown = isOrderType(toRecordOrEmpty(info.hm_order).hm_order_type);
      if (!isKnown) throw { code: FEErrorType.FE_ORDER_TYPE_UNSUPPORT };
      if (!info.parseOrder) throw { code: FEErrorType.FE_ORDER_CONVERT_ERROR };
      return info;
    }),
  );

/** Despite its name, returns a record. Its flag `invite_only` is set if only invited users can copy the bot. */
export const getIsInviteOnly = ({ hm_order_id, orderType }: { hm_order_id: string; orderType: string }) =>
  sendQuery(`${hosts().tradingBotApiHost}/${orderType}/${hm_order_id}/invest_only_check/`).pipe(
    map(toRecordOrEmpty),
  );
