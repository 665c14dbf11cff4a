import { stringEnum } from '@/network/stringEnum';

// Four fields of the server describe the state of a dual investment bot. The functions in `autoState` combine them. Such a bot makes
// one dual investment after another. Each is called a round.

/**
 * Values of `strategy_state`, which is what the bot is doing. `investIn`: an investment is being placed. All except `closed`, such
 * as "running", count as running.
 */
export const DCAutoStrategyState = stringEnum('init', 'investIn', 'closed');
/**
 * Values of `true_strategy_state`. `waitRelease`: the bot has ended, and its payout is pending. `strategy_state` doesn't show this.
 */
export const TrueDCAutoStrategyState = stringEnum('running', 'waitRelease');
/**
 * Values of `sub_state`, which is the reason for the bot's end, or `running`.
 * - `changed`: ended with the first conversion
 * - `undeal_closed`: closed for lack of suitable products
 * - `user_closed`: closed by the user. Until the end of the round, the bot still runs
 * - `redeem_closed`: redeemed early
 */
export const DCAutoOrderSubState = stringEnum(
  'running',
  'changed',
  'undeal_closed',
  'user_closed',
  'redeem_closed',
);
/** Values of `prepare_state`. `prepare_close`: the server is processing a request to close the bot at the end of the round. */
export const DCAutoPrepareState = stringEnum('none', 'prepare_close');
