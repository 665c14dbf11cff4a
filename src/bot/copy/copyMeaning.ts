import { listingOf } from '@/bot/list/listings';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isTraderCopy } from '@/bot/read/smartCopyRecord';

/**
 * Text that explains what a copy does. Only copies of lead traders repeat the leader's changes and end with the leader's bot; all
 * others run on their own. Copies of signals share nothing else with the leader's bot: the user chooses the other settings.
 * Undefined for smart copies that follow a trader instead.
 */
export const copyMeaningOf = ({ orderType, exchangeSCOrder }: ExchangeOrder) => {
  if (isTraderCopy(exchangeSCOrder)) return undefined;
  const copySource = listingOf(orderType)?.copySource;
  if (copySource === 'trader') return 'copy_follow_text';
  return copySource === 'signals' ? 'copy_signal_text' : 'copy_once_text';
};
