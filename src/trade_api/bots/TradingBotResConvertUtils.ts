import { queryGridProBalanceSequenceHandle } from './balanceChart';
import { queryGridPairedCloseOrderListV2Handle } from './exchangeOrders';

/** Reads what the servers tell of a bot, also for those who ask elsewhere than its owner does: of published and copied bots. */
export const TradingBotResConvertUtils = {
  queryGridProBalanceSequenceHandle,
  queryGridPairedCloseOrderListV2Handle,
};
