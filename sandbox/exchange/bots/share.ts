// Describes how simulated bots are shared.

import type { JsonObject } from '../../market/wire';

/** How a bot is shared with other users. */
export interface Share {
  id: string;
  settings: JsonObject;
  /** Shown in the list of bots to copy. Otherwise only users with the link can see it. */
  isListed?: boolean;
  /** Time of publication. Undefined for bots that were published when they started. */
  listedTime?: number;
  /** Set by moderators. `isOnTop` and `isPinnedForExperts` pin the bot in the general and the experts' feed. */
  isOnTop?: boolean;
  isPinnedForExperts?: boolean;
  isHidden?: boolean;
  /** Only users invited by the owner can copy it. */
  isInviteOnly?: boolean;
  /** Coins among which a copy distributes its money. Without them, it only trades the leader's coin. */
  coins?: readonly { base: string; ratio: string; signal_param?: string }[];
}
