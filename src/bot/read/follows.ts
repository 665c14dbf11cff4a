import type { ExchangeOrder } from './ExchangeOrder';

const followingTypes: ReadonlySet<string | undefined> = new Set([
  'copy_trade',
  'rebalance_copy_trade',
  'webshare',
]);

/** Whether a copy type means that the leader gets a share of the profit. */
export const isCopyType = (copyType: string | undefined): boolean => followingTypes.has(copyType);

/** Copy types that only use the settings of another bot. */
const independentTypes: ReadonlySet<string | undefined> = new Set([
  'copy_again',
  'ratio_rank',
  'home_rank',
  'reverse',
]);

/** Whether a bot follows a leader. For bots with an `exchangeCopyBotOrder`, unknown copy types count as following. */
export const isFollow = ({
  copyFrom,
  copyType,
  exchangeCopyBotOrder: copyBot,
}: Pick<ExchangeOrder, 'copyFrom' | 'copyType' | 'exchangeCopyBotOrder'>): boolean =>
  copyFrom !== undefined &&
  (isCopyType(copyType) || (copyBot !== undefined && !independentTypes.has(copyType)));
