import type { ExchangeOrder } from './ExchangeOrder';

const followingTypes: ReadonlySet<string | undefined> = new Set([
  'copy_trade',
  'rebalance_copy_trade',
  'webshare',
]);

/** Whether a copy type means that the leader gets a share of the profit. */
export const isCopyType = (copyType: string | undefined): boolean => followingTypes.has(copyType);

/** Types of bots that were only created with the settings of another bot, for example of one in a ranking. */
const independentTypes: ReadonlySet<string | undefined> = new Set([
  'copy_again',
  'ratio_rank',
  'home_rank',
  'reverse',
]);

/** Whether a bot is a copy that follows the bot of another user, the leader, who gets a share of its profit. */
export const isFollow = ({
  copyFrom,
  copyType,
  exchangeCopyBotOrder: copyBot,
}: Pick<ExchangeOrder, 'copyFrom' | 'copyType' | 'exchangeCopyBotOrder'>): boolean => {
  if (copyFrom === undefined) return false;
  if (isCopyType(copyType)) return true;
  // Copies of lead traders also follow them if their type is missing or unknown.
  return copyBot !== undefined && !independentTypes.has(copyType);
};
