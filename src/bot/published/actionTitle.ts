import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import type { FeedEntry } from './actions';

const titles = {
  create: 'copy_bot_action_share',
  open: 'copy_bot_action_open',
  close: 'copy_bot_action_close',
  invest_in: 'copy_bot_action_invest_in',
} as const;
/** A plan is paid for with each purchase: nobody opens or closes it with a sum. */
const planTitles = {
  ...titles,
  open: 'copy_bot_action_open_enhanced_aip',
  close: 'copy_bot_action_close_enhanced_aip',
} as const;
const isKnown = (action: string): action is keyof typeof titles => Object.hasOwn(titles, action);

interface Told {
  /** Who has done it, as they are called in a sentence. */
  someone: string;
  isLeader: boolean;
  /** Of the bot. */
  type: string;
}

/** What somebody has done with a published bot. */
export const actionTitle = (
  { action, isLarge }: Pick<FeedEntry, 'action' | 'isLarge'>,
  { someone, isLeader, type }: Told,
): string => {
  if (!isKnown(action)) return $st('copy_bot_action_other', { someone });
  if (action === 'invest_in' && isLarge) return $st('copy_enhance_aip_large_amount_invest', { someone });
  if (isLeader && action === 'open') return $st('copy_bot_action_start', { someone });
  if (isLeader && action === 'close') return $st('copy_bot_action_end', { someone });
  return $st((type === 'enhanced_aip' ? planTitles : titles)[action], { someone });
};

/** The same with the money that it moved, for who sees no list of amounts beside it; empty where only something was said. */
export const actionWithAmount = (
  entry: Pick<FeedEntry, 'action' | 'isLarge' | 'isInCents' | 'amount' | 'coin'>,
  told: Told,
): string => {
  if (!entry.action) return '';
  const title = actionTitle(entry, told);
  if (entry.amount === undefined) return title;
  const amount = $num(entry.amount, { precision: entry.isInCents ? 2 : 8, rounding: 'floor' });
  return `${title} · ${amount} ${coinName(entry.coin)}`;
};
