import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { coinName } from '@/market/pair/coinName';
import type { BotFeedEntry } from './actions';

/** Texts by action. `create`: the bot was published, `open`: it was started or copied, `invest_in`: money was added to it. */
const titles = {
  create: 'copy_bot_action_share',
  open: 'copy_bot_action_open',
  close: 'copy_bot_action_close',
  invest_in: 'copy_bot_action_invest_in',
} as const;
/** Followers join and leave recurring plans, instead of copying a bot and closing the copy. */
const planTitles = {
  ...titles,
  open: 'copy_bot_action_open_enhanced_aip',
  close: 'copy_bot_action_close_enhanced_aip',
} as const;
const isKnown = (action: string): action is keyof typeof titles => Object.hasOwn(titles, action);

interface ActionContext {
  /** Display name for use in a sentence. */
  someone: string;
  isLeader: boolean;
  /** Bot type. */
  type: string;
}

/** Describes what its leader or a follower did with a published bot, such as "Ann has copied the bot". */
export const actionTitle = (
  { action, isLarge }: Pick<BotFeedEntry, 'action' | 'isLarge'>,
  { someone, isLeader, type }: ActionContext,
): string => {
  if (!isKnown(action)) return $st('copy_bot_action_other', { someone });
  if (action === 'invest_in' && isLarge) return $st('copy_enhance_aip_large_amount_invest', { someone });
  if (isLeader && action === 'open') return $st('copy_bot_action_start', { someone });
  if (isLeader && action === 'close') return $st('copy_bot_action_end', { someone });
  return $st((type === 'enhanced_aip' ? planTitles : titles)[action], { someone });
};

/** Like `actionTitle`, with the amount, for views that don't show it separately. Empty for posts without an action. */
export const actionWithAmount = (
  entry: Pick<BotFeedEntry, 'action' | 'isLarge' | 'isPlanPayment' | 'amount' | 'coin'>,
  context: ActionContext,
): string => {
  if (!entry.action) return '';
  const title = actionTitle(entry, context);
  if (entry.amount === undefined) return title;
  const amount = $num(entry.amount, { precision: entry.isPlanPayment ? 2 : 8, rounding: 'floor' });
  return `${title} · ${amount} ${coinName(entry.coin)}`;
};
