import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { listingOf } from '@/bot/list/listings';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isCopyType } from '@/bot/read/follows';

// Which bots other users can copy. Bots of some types can be published for this. Futures grids can't, but other users can copy them
// by a link that their owner shares.

/** False for copies, and for the strategies of a copy bot or lead bot. Other users can't copy them separately. */
const isIndependent = ({ copyType, copy_bot_order_id }: ExchangeOrder): boolean =>
  !isCopyType(copyType) && copy_bot_order_id === undefined;

/** Whether a bot can be published while it is running. */
export const supportsPublishing = (bot: ExchangeOrder): boolean =>
  listingOf(bot.orderType)?.isPublishable === true && isIndependent(bot);

/** Whether other users can copy a bot while it is running, published or by its link. */
export const canBeCopied = (bot: ExchangeOrder): boolean =>
  supportsPublishing(bot) || (bot.orderType === ExchangeOrderType.gridV4Futures && isIndependent(bot));

/** Whether other users can still copy a bot after it has closed. Copies of a lead trader's bot close with it. */
export const canBeCopiedAfterClose = (
  { orderType }: Pick<ExchangeOrder, 'orderType'>,
  terms: { canCopyAfterClose?: boolean },
): boolean => terms.canCopyAfterClose === true && listingOf(orderType)?.copySource !== 'trader';
