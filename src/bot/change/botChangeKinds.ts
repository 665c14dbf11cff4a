/**
 * The app's own names of changes. A tap with the same kind and the same values as a request without a response is a retry. Don't
 * rename kinds: pending requests are stored with them.
 */
export type BotChangeKind =
  /** Adds funds to a spot grid. */
  | 'add'
  /** Changes the range or the funds of a futures grid. */
  | 'adjust'
  /** Adds funds to a recurring plan, which buys coins with them at once. */
  | 'buy once'
  | 'cancel triggers'
  | 'close position'
  /** Changes the trigger price. */
  | 'condition'
  | 'leverage'
  | 'openRound'
  | 'pause'
  /** Changes the price range of a spot grid. */
  | 'range'
  | 'reduce'
  | 'reinvest'
  | 'start'
  | 'stop-loss'
  | 'stop-profit'
  /** Moves funds into or out of all other bots. */
  | 'transfer';

/** A kind, with a suffix if it has several variants: `transfer/margin`. */
export type KindOrVariant<Kind extends string> = Kind | `${Kind}/${string}`;
