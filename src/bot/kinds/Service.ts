/** What can be asked of a kind of bot. Two services share these out among them. */
export type Duty =
  | 'create'
  | 'detail'
  | 'transfer'
  | 'cancel'
  | 'transferPages'
  | 'transfer_history'
  | 'trigger_price'
  | 'names'
  | 'idle_funds'
  | 'pauses'
  | 'gridSettings'
  | 'openOrders'
  | 'closed_exchange_orders'
  | 'history_chart'
  | 'adjustRecords'
  | 'adjustPages';

/** Which of the two services keeps a kind of bot, and how it wants to be asked. */
export interface Service {
  /** What the newer service does. All else is with the older one. */
  duties: readonly Duty[];
  /** What proves who starts one: the account alone, or also the right to trade coins or futures. */
  startedWith: 'account' | 'spot' | 'futures';
  /** Whoever asks for one proves the right to trade futures too. */
  isGuarded: boolean;
  /**
   * Where and how it is closed: at the address of all classic bots, or at its own; there by its id, without naming it once
   * more, with a word on what becomes of its coins, or signed and without any word.
   */
  closing: 'classic' | 'byId' | 'unnamed' | 'sellModel' | 'signed';
  /** It is read, named and closed where groups are. */
  isGroup: boolean;
  /** It wants counts and delays as numbers, not as texts. */
  takesNumbers: boolean;
  /** Its stops can have a limit, and its pause a price. */
  takesLimits: boolean;
  /** As what it takes more money for a running one. */
  takesMoneyAs: 'transfer' | 'adjustment' | 'purchase';
  /**
   * It can end at a gain or a loss in percent: also by what its running round has lost alone, with a kind beside each level, or
   * with the level alone.
   */
  percentStops: 'ofRounds' | 'byKind' | 'plain' | undefined;
  /** What a running one buys, how often and for how much, can be changed. */
  takesPlans: boolean;
  /** It tells between which amounts a copy can be, and where that would be liquidated. */
  tellsLimits: boolean;
}

export const older: Service = {
  duties: [],
  startedWith: 'account',
  isGuarded: false,
  closing: 'byId',
  isGroup: false,
  takesNumbers: false,
  takesLimits: false,
  takesMoneyAs: 'transfer',
  percentStops: undefined,
  takesPlans: false,
  tellsLimits: false,
};
export const classic: Service = { ...older, closing: 'classic' };

/** It keeps a kind from its creation on, and its money. What else it does differs by kind. */
export const newer: Service = { ...older, duties: ['create', 'detail', 'transfer'] };
