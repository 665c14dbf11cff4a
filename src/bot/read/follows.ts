import type { ExchangeOrder } from './ExchangeOrder';

const copied: ReadonlySet<string | undefined> = new Set(['copy_trade', 'rebalance_copy_trade', 'webshare']);

/** Whether a bot that was made in this way owes a share to the owner of the one that it was made from. */
export const isCopyType = (copyType: string | undefined): boolean => copied.has(copyType);

/** Made after another bot, and on its own since. */
const again: ReadonlySet<string | undefined> = new Set(['copy_again', 'ratio_rank', 'home_rank', 'reverse']);

/** A copy bot that was made from another one has a leader also where the app doesn't know what the copying is called. */
export const isFollow = ({
  copyFrom,
  copyType,
  exchangeCopyBotOrder: copyBot,
}: Pick<ExchangeOrder, 'copyFrom' | 'copyType' | 'exchangeCopyBotOrder'>): boolean =>
  copyFrom !== undefined && (isCopyType(copyType) || (copyBot !== undefined && !again.has(copyType)));
