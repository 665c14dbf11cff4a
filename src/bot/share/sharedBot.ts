import { map } from 'rxjs';
import type { AccountInfo } from '@/account/state/accountInfo';
import type { SharedOrder } from '@/bot/create/sharedOrder';
import { areSettingsHidden, type BotReference } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { flag, toOptionalText } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { getIsInviteOnly, getOrderInfoByShareId } from './shareRequests';

/**
 * Loads a bot that its owner has shared, by the id in the link. `parseOrder` is the bot itself. With `isPublished`, pages load its
 * trades and profits from the public service, as only the owner can use the other one.
 */
export const sharedBot = (shareId: string): ServerQuery<SharedOrder> => ({
  key: ['sharedBot', shareId],
  queryFn: () =>
    getOrderInfoByShareId(shareId).pipe(
      map((info) => ({ ...info, parseOrder: info.parseOrder && { ...info.parseOrder, isPublished: true } })),
    ),
});

/** Whether only users invited by the owner can copy a bot. */
export const isInviteOnly = ({ id, type }: BotReference): ServerQuery<boolean> => ({
  key: ['inviteOnly', type, id],
  queryFn: () =>
    getIsInviteOnly({ hm_order_id: id, orderType: type }).pipe(
      map(({ invite_only }) => flag().read(invite_only)),
    ),
});

/** Whether the owner of a shared bot has invited the user to the exchange. `recommender_uid` is the id of the user's inviter. */
export const IsInvitedUser = ({
  orderData,
  accountInfo,
}: {
  orderData: SharedOrder;
  accountInfo: Pick<AccountInfo, 'recommender_uid'>;
}): boolean => {
  const ownerId = toOptionalText(orderData.user_id);
  return Boolean(ownerId) && toOptionalText(accountInfo.recommender_uid) === ownerId;
};

/** Whether the settings are visible and can be used for a form. If the owner hides them, the server sends prices of 0. */
export const hasVisibleSettings = (order: ExchangeOrder): boolean => {
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = order;
  const grids = [gridOf(order), futures, hedge?.long, hedge?.short];
  return !areSettingsHidden(order) && grids.every((grid) => !grid || Number(grid.low) > 0);
};
